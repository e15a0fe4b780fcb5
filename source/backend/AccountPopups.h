#pragma once
#include "backend/Device.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "model/PlayerData.h"
#include "ui/MessagePopup.h"

namespace bingo {

// Asks how the player would like to sign in. It can't be closed without an answer.
class LoginPopupController : public AnimatedPopupController {
public:
    enum class Choice { None, Guest, Facebook, AppleId };
    Choice Selected() const { return choice; }

    void Show() override;
    void OnGuestClick() { Select(Choice::Guest); }
    void OnFacebookClick() { Select(Choice::Facebook); }
    void OnAppleIdClick() { Select(Choice::AppleId); }

protected:
    void OnHidden() override;
    void OnCloseClicked() override {}

private:
    void Select(Choice way);

    Ref<SceneObject> appleIdButton; // only where the platform has accounts
    Choice choice = Choice::None;

    BOOST_DESCRIBE_CLASS(LoginPopupController, (AnimatedPopupController), (OnGuestClick, OnFacebookClick, OnAppleIdClick), (), (appleIdButton))
};
Ref<LoginPopupController> ShowLoginPopup();

// Errors with accounts elsewhere, and the question whether the player really wants to log out there.
Ref<MessagePopupController> ShowFacebookConnectErrorPopup();
Ref<MessagePopupController> ShowSingInWithAppleErrorPopup();
Ref<MessagePopupController> ShowFacebookLogoutPopup();

// One of two profiles, with what the player would keep of it.
class PlayerStatsView : public Component {
public:
    void Initialize(const PlayerData& player, const std::string& device);
    Event<> Selected;
    void OnSelectClick() { Selected(); }

private:
    Ref<Label> deviceLabel, levelLabel, levelLabelVIP, coinsLabel, bingosLabel, powerUpsLabel, puzzlesLabel;
    Ref<Label> keysLabel, extraTimesLabel, magicBallsLabel, eliteSpinsLabel, starsLabel;
    Ref<ProgressBar> expProgressBar, expProgressBarVIP;
    Ref<SceneObject> vipView; // hidden where the game has no club

    BOOST_DESCRIBE_CLASS(PlayerStatsView, (Component), (OnSelectClick), (),
        (deviceLabel, levelLabel, levelLabelVIP, coinsLabel, bingosLabel, powerUpsLabel, puzzlesLabel, keysLabel, extraTimesLabel, magicBallsLabel,
        eliteSpinsLabel, starsLabel, expProgressBar, expProgressBarVIP, vipView))
};

// The player has played on two devices, and has more of something on each. He chooses the profile that he keeps.
class ComparePlayersPopupController : public AnimatedPopupController {
public:
    enum class Choice { None, Local, Server };

    void Setup(const PlayerData& localPlayer, const Device& localDevice, const PlayerData& secondPlayer, const Device& secondDevice);
    Choice SelectedPlayer() const { return choice; }

private:
    void OnLocalSelected() { Select(Choice::Local); }
    void OnSecondSelected() { Select(Choice::Server); }
    void Select(Choice player);
    void OnCloseClicked() override {}

    Ref<PlayerStatsView> player1View, player2View;
    Choice choice = Choice::None;

    BOOST_DESCRIBE_CLASS(ComparePlayersPopupController, (AnimatedPopupController), (), (), (player1View, player2View))
};
Ref<ComparePlayersPopupController> ShowComparePlayersPopup(const PlayerData& localPlayer, const Device& localDevice, const PlayerData& secondPlayer,
    const Device& secondDevice);

// The account is in use on another device. Asks whether the player wants to play here instead; if not, the game closes.
class ConnectionConflictPopupController : public AnimatedPopupController {
public:
    void Setup(const std::string& model, const std::string& platform) { deviceLabel->SetText(fmt::format("{} ({})", model, platform)); }
    bool IsNeedToUseLocalSession() const { return answer.value_or(false); }
    bool IsAnswered() const { return answer.has_value(); }
    void OnYesClick() { Answer(true); }
    void OnNoClick() { Answer(false); }

private:
    void Answer(bool here);
    void OnCloseClicked() override {}

    Ref<Label> deviceLabel;
    std::optional<bool> answer;

    BOOST_DESCRIBE_CLASS(ConnectionConflictPopupController, (AnimatedPopupController), (OnYesClick, OnNoClick), (), (deviceLabel))
};
Ref<ConnectionConflictPopupController> ShowConnectionConflictPopup(const std::string& model, const std::string& platform);

}
