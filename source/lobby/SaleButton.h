#pragma once
#include "core/OfferRecords.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

struct OfferFinishedEventArgs;
struct OfferItem;
enum class ScenarioLocation;

// A button in the lobby that is visible while there is an offer for its location.
class OfferDoor : public Component {
public:
    void OnOfferClick();

protected:
    void OnCreated() override;
    void OnEnabled() override { Check(); }
    void OnDisabled() override { Hide(); }

    virtual void Show(const OfferItem&) { door->SetActive(true); }
    virtual void Hide() { if(door) door->SetActive(false); }
    virtual bool IsShown() const { return door->IsActiveSelf(); }

    Optional<SceneObject> door;

private:
    void Check();
    Routine KeepChecking(); // until there is an offer, and again after it has expired
    void OnOfferFinished(const OfferFinishedEventArgs&) { Check(); }
    void OnConfigsWasUpdated() { if(!IsShown()) Check(); }

    ScenarioLocation location = {};

    BOOST_DESCRIBE_CLASS(OfferDoor, (Component), (OnOfferClick), (door), (location))
};

// The lobby's button for a sale. Each sale has its own icon.
class SaleButton : public OfferDoor {
protected:
    void Show(const OfferItem& offer) override;
    void Hide() override;
    bool IsShown() const override { return bool(view); }

private:
    Task<> ShowIcon(PrefabData wanted);

    std::optional<PrefabData> icon; // shown, or being loaded
    Ref<SceneObject> view;

    BOOST_DESCRIBE_CLASS(SaleButton, (OfferDoor), (), (), ())
};

}
