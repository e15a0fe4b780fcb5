#pragma once
#include "core/OfferRecords.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

struct OfferFinishedEventArgs;
struct OfferItem;
enum class ScenarioLocation;

// A door of the lobby that is there while its place has something for the player.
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
    Routine KeepChecking(); // until there is something, and again when its time is over
    void OnOfferFinished(const OfferFinishedEventArgs&) { Check(); }
    void OnConfigsWasUpdated() { if(!IsShown()) Check(); }

    ScenarioLocation location = {};

    BOOST_DESCRIBE_CLASS(OfferDoor, (Component), (OnOfferClick), (door), (location))
};

// A sale in the lobby: each brings a door of its own.
class SaleButton : public OfferDoor {
protected:
    void Show(const OfferItem& offer) override;
    void Hide() override;
    bool IsShown() const override { return bool(view); }

private:
    Task<> ShowIcon(PrefabData wanted);

    std::optional<PrefabData> icon; // shown, or on its way
    Ref<SceneObject> view;

    BOOST_DESCRIBE_CLASS(SaleButton, (OfferDoor), (), (), ())
};

}
