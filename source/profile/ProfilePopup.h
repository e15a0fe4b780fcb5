#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/Sprite.h"
#include "engine/TextInput.h"
#include "model/Looks.h"
#include "ui/PopupController.h"

namespace bingo {

// An avatar, frame or dauber to choose: tapped it is the player's, once it is paid.
class LookView : public Component {
public:
    Event<const Look&> Chosen, BuyClicked;
    void Initialize(const Look& look, const std::string& avatar); // a frame is shown around the avatar
    void OnChooseClick() { Chosen(Look(look)); } // the view may go meanwhile
    void OnBuyClick() { BuyClicked(Look(look)); }

private:
    Look look;
    Ref<Sprite> thing, face, currency;
    Ref<Label> number, price, level;
    Ref<SceneObject> tick, lock, buy;

    BOOST_DESCRIBE_CLASS(LookView, (Component), (OnChooseClick, OnBuyClick), (), (thing, face, currency, number, price, level, tick, lock, buy))
};

class CollectionsTab;
class Tabs;

// The player's card, and what he can make of himself.
class ProfilePopupController : public AnimatedPopupController {
public:
    void Hide(bool animate) override;
    void OnFlagClick() { ChooseFlag().Forget(); }

protected:
    void OnCreated() override;

private:
    void ShowTab(int tab);
    Task<> ChooseFlag();
    void ShowCard();
    void ShowLooks(LookKind kind);
    void SaveName();
    void OnChosen(const Look& look);
    void OnBuyClicked(const Look& look) { Buy(look).Forget(); }
    Task<> Buy(Look look);

    Held<Looks> looks;
    Ref<Tabs> tabs;
    Ref<CollectionsTab> collections;
    Ref<SceneObject> card, choices;
    Template<LookView> choice;
    Ref<Sprite> flag;
    Ref<TextInput> playerName;
    Ref<Label> country, level, experience, rounds, cards, bingos, days;
    Ref<ProgressBar> progress;

    BOOST_DESCRIBE_CLASS(ProfilePopupController, (AnimatedPopupController), (OnFlagClick), (), (tabs, collections, card, choices, choice, flag, playerName, country,
        level, experience, rounds, cards, bingos, days, progress))
};
Ref<ProfilePopupController> ShowProfilePopup();

// The player's level, wherever it is shown, leads to his card.
class ProfileDoor : public Component {
public:
    void OnProfileClick();
    BOOST_DESCRIBE_CLASS(ProfileDoor, (Component), (OnProfileClick), (), ())
};

}
