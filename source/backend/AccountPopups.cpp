/*
 * Opens the popups for signing in, comparing two profiles and resolving a session on another
 * device. Each popup keeps the player's answer in a field and then hides itself, so the code that
 * opened it can read the answer afterwards. Close clicks do nothing in the sign-in, comparison and
 * conflict popups, which leaves their buttons as the way to answer.
 */
#include "backend/AccountPopups.h"
#include "backend/SignInWithAppleManager.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/PuzzlesUtility.h"
#include "monetization/VIPManager.h"
#include "ui/LoadingScreen.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(LoginPopupController);
REGISTER(PlayerStatsView);
REGISTER(ComparePlayersPopupController);
REGISTER(ConnectionConflictPopupController);

// ---- How to sign in

Ref<LoginPopupController> ShowLoginPopup()
{
    return PopupsManager::Instance()->Open<LoginPopupController>("Login", PopupMode::Unique);
}

void LoginPopupController::Show()
{
    // The button is switched before the base class shows the popup, so it doesn't appear and then
    // vanish.
    appleIdButton->SetActive(SignInWithAppleManager::Instance()->IsSignInWithAppleAvailable());
    AnimatedPopupController::Show();
    LoadingScreen::Instance()->ShowPopupSplash();
}

void LoginPopupController::OnHidden()
{
    // Balances the splash that Show put up; without it the splash would stay after the popup.
    LoadingScreen::Instance()->HidePopupSplash();
    AnimatedPopupController::OnHidden();
}

void LoginPopupController::Select(Choice way)
{
    // The choice is stored before hiding starts, so whoever reacts to the hiding finds it set and
    // not None.
    choice = way;
    HideInternal(true);
}

Ref<MessagePopupController> ShowFacebookConnectErrorPopup()
{
    return ShowErrorMessagePopup("Cannot connect to Facebook.  Please try again.", "Ok", "Error!");
}

Ref<MessagePopupController> ShowSingInWithAppleErrorPopup()
{
    return ShowErrorMessagePopup("Cannot sign in with Apple.  Please try again.", "Ok", "Error!");
}

Ref<MessagePopupController> ShowFacebookLogoutPopup()
{
    return PopupsManager::Instance()->Open<MessagePopupController>("FacebookLogout", PopupMode::Unique);
}

// ---- Two profiles

Ref<ComparePlayersPopupController> ShowComparePlayersPopup(const PlayerData& localPlayer, const Device& localDevice, const PlayerData& secondPlayer,
    const Device& secondDevice)
{
    // The lambda captures by reference, so the profiles and devices must live until Open has run
    // it.
    return PopupsManager::Instance()->Open<ComparePlayersPopupController>("ComparePlayer", PopupMode::Unique,
        [&](auto& popup) { popup.Setup(localPlayer, localDevice, secondPlayer, secondDevice); });
}

void PlayerStatsView::Initialize(const PlayerData& player, const std::string& device)
{
    auto& levels = GameContext::BingoConfig->LevelsConfig;
    auto& experience = player.Experience;
    auto show = [](Ref<Label> label, std::int64_t amount) { label->SetText(FormatUtility::FormatWithThousandsSeparator(amount)); };
    deviceLabel->SetText(device);
    expProgressBar->SetValue(levels.GetLevelProgress(experience.Value, experience.Level, XPMode::Classic));
    levelLabel->SetText(std::to_string(experience.Level));
    // The manager may not exist, so it is tested before it is asked. Without a club the VIP bar
    // and label are left unfilled, since their view is hidden.
    bool hasClub = VIPManager::Instance() && VIPManager::Instance()->IsGameSupportVIP();
    vipView->SetActive(hasClub);
    if(hasClub) {
        expProgressBarVIP->SetValue(levels.GetLevelProgress(experience.ValueVIP, experience.LevelVIP, XPMode::VIP));
        levelLabelVIP->SetText(std::to_string(experience.LevelVIP));
    }
    show(coinsLabel, player.Coins);
    show(bingosLabel, player.Bingo);
    show(powerUpsLabel, player.PowerupsCount());
    int pieces = 0;
    // Puzzles holds one mask for each room, and the label shows the sum over the rooms. Masks that
    // count 3 and 5 pieces show as 8.
    for(auto& [room, mask] : player.Puzzles) pieces += PuzzlesUtility::GetPuzzlesCount(mask);
    show(puzzlesLabel, pieces);
    show(keysLabel, player.Keys);
    show(extraTimesLabel, player.ExtraTimes);
    show(magicBallsLabel, player.MagicBalls);
    show(eliteSpinsLabel, player.DailyBonus.EliteSpins);
    show(starsLabel, player.StickerInventory.Stars);
}

void ComparePlayersPopupController::Setup(const PlayerData& localPlayer, const Device& localDevice, const PlayerData& secondPlayer,
    const Device& secondDevice)
{
    player1View->Initialize(localPlayer, localDevice.Model);
    player2View->Initialize(secondPlayer, secondDevice.Model);
    // Both views are of the same type and don't know whose profile they show. The handler decides:
    // the first view stands for Local, the second for Server.
    player1View->Selected.Add(this, &ComparePlayersPopupController::OnLocalSelected);
    player2View->Selected.Add(this, &ComparePlayersPopupController::OnSecondSelected);
}

void ComparePlayersPopupController::Select(Choice player)
{
    choice = player;
    HideInternal(true);
}

// ---- Another device

Ref<ConnectionConflictPopupController> ShowConnectionConflictPopup(const std::string& model, const std::string& platform)
{
    return PopupsManager::Instance()->Open<ConnectionConflictPopupController>("ConnectionConflict", PopupMode::Default,
        [&](auto& popup) { popup.Setup(model, platform); });
}

void ConnectionConflictPopupController::Answer(bool here)
{
    // Until this is set, IsNeedToUseLocalSession gives false just as it does after a No.
    // IsAnswered tells the two apart.
    answer = here;
    HideInternal(true);
}

}
