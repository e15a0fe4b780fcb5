#pragma once
#include "engine/Grid.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/Sprite.h"
#include "engine/Toggle.h"
#include "ui/PopupController.h"

namespace bingo {

class MessagePopupController;
class Tabs;

// The game's menu: sound and speed, the player's accounts, and help. In a round, it also has a button to leave.
class SettingsPopupController : public AnimatedPopupController {
public:
    Event<> WayOutChosen; // the lower button

    void Initialize(const std::string& wayOut);
    void OnWayOutClick();

    void OnSwitched();
    void OnGameSpeedClick();

    void OnProfileClick();
    void OnCountryClick() { ChooseCountry().Forget(); }
    void OnFriendsClick();
    void OnFacebookClick(); // signs in or out
    void OnAppleIdClick();
    void OnRestorePurchasesClick();
    void OnSubscriptionClick();
    void OnDeleteAccountClick();

    void OnHowToPlayClick();
    void OnSupportClick();
    void OnTermsClick();
    void OnPrivacyPolicyClick();
    void OnPrivacyOptionsClick();

protected:
    void OnCreated() override;

private:
    void ShowPage(int page);
    void ShowPlayer();
    void ShowAccounts();
    Task<> ChooseSpeed();
    Task<> ChooseCountry();

    Ref<Tabs> tabs;
    std::vector<Ref<SceneObject>> pages;
    Ref<Toggle> music, sound, voice, rhymes;
    Ref<Label> speedName, playerName, level, country, version, wayOutLabel;
    Ref<Sprite> flag;
    Ref<ProgressBar> progress;
    Ref<SceneObject> wayOutButton, privacyOptionsButton, friendsButton, facebookButton, appleIdButton, subscriptionButton, isVIP;
    Ref<Grid> account;
    Ref<Label> facebookAction, friendRequests;

    BOOST_DESCRIBE_CLASS(SettingsPopupController, (AnimatedPopupController),
        (OnWayOutClick, OnSwitched, OnGameSpeedClick, OnProfileClick, OnCountryClick, OnFriendsClick, OnFacebookClick, OnAppleIdClick,
        OnRestorePurchasesClick, OnSubscriptionClick, OnDeleteAccountClick, OnHowToPlayClick, OnSupportClick, OnTermsClick,
        OnPrivacyPolicyClick, OnPrivacyOptionsClick), (), (tabs, pages, music, sound, voice, rhymes, speedName, playerName, level, country,
        version, wayOutLabel, flag, wayOutButton, privacyOptionsButton, friendsButton, facebookButton, appleIdButton, subscriptionButton,
        progress, isVIP, account, facebookAction, friendRequests))
};
// wayOut: the text of the button to leave; empty: no button.
Ref<SettingsPopupController> ShowSettingsPopup(const std::string& wayOut = "");

// How fast the balls come, from the next round on.
class GameSpeedPopupController : public AnimatedPopupController {
public:
    static constexpr int Fastest = 5;
    static const char* NameOf(int speed);

    void OnMinusClick();
    void OnPlusClick();
    void OnTitleClick() { Press('t'); }
    void OnSpeedClick();

protected:
    void OnCreated() override;

private:
    void SetSpeed(int value);
    void Press(char button);

    int speed = 0;
    std::string pressed; // the last buttons; a secret sequence opens the developers' panel
    std::vector<Ref<Sprite>> speedButtons; // the speed is the number of lit ones
    Ref<Label> speedName;
    BOOST_DESCRIBE_CLASS(GameSpeedPopupController, (AnimatedPopupController), (OnMinusClick, OnPlusClick, OnTitleClick, OnSpeedClick), (),
        (speedButtons, speedName))
};
Ref<GameSpeedPopupController> ShowGameSpeedPopup();
Ref<MessagePopupController> ShowCantChangeGameSpeed();

}
