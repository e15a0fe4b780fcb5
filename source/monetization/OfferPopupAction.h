#pragma once
#include "core/RewardDictionary.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Toggle.h"
#include "core/OfferRecords.h"

namespace bingo {

using namespace engine;

class ActionsFactory;

// The result of an action. The screen that offered the action decides what follows.
struct OfferActionEventArgs {
    RewardDictionary Reward = {};
    int UserAction = 0;      // 1: the player did something; 2: he doesn't want to see this again
    int Converted = 0;       // 1: he has received or bought what was offered
    bool UserSkipAd = false; // he left a video before its reward was earned
    std::optional<OfferProduct> Product = {};
    boost::json::object Context = {}; // for the popup that thanks the player
    std::string AdProvider = {}, AdPlacement = {}, AdType = {}, AdResponseId = {}; // of an advertisement

    bool Successful() const { return UserAction == 1 && Converted == 1; }
};

// One thing that an offer or a shop item can do. It is a component of the view, and finds its parts there by the names in its
// context. Its texts come from the context, too.
class OfferPopupAction : public Component {
public:
    Event<const OfferActionEventArgs&> Processed; // can be raised twice: a purchase can fail, and then succeed

    virtual bool TakesProduct() const { return false; }
    virtual void Show();       // once, when all actions of the view are there
    virtual void TimeOut() {}  // the offer has ended while it was on the screen
    const RewardDictionary& Reward() const { return reward; }

protected:
    virtual void Build(const ActionsFactory&) {} // binds its parts
    void OnProcessed(OfferActionEventArgs result);

    // ---- What the context says
    const boost::json::value* Find(std::string_view key) const { return data.context.if_contains(key); }
    std::string Text(std::string_view key) const; // empty without one
    const boost::json::value& Required(std::string_view key) const;

    // ---- Parts of the view. A missing part is null, and the step that needs it is left out.
    // The object whose name stands in the context under this key.
    Ref<SceneObject> FindObject(std::string_view key, const std::string& otherwise = "") const;
    template<class T> Ref<T> FindPart(std::string_view key) const
    {
        auto object = FindObject(key);
        return object ? object->GetBelow<T>() : Ref<T>();
    }
    template<class T, class C> Ref<Button> InitializeButton(std::string_view key, T* target, void (C::*operation)()) const
    {
        auto button = FindPart<Button>(key);
        if(button) button->click.Add(target, operation);
        return button;
    }
    Ref<Label> InitializeLabel(std::string_view key, const std::string& text) const;
    void InitializeAdditionalLabels() const; // "CoinsLabelId" with "CoinsLabelText", and so on

    ActionData data;
    RewardDictionary reward;
    std::optional<OfferProduct> product;
    std::int64_t productExpirationTime = -1; // Unix seconds

private:
    friend class ActionsFactory;
    Ref<Toggle> dontShowAgainCheckBox;
};

}
