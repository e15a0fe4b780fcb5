/*
 * Leads the player through the daily popups as one chain of coroutines, where a popup must close
 * before the next can open. LoadAsync lets one run through at a time, asks KnowsTheTime when a
 * server is in use, waits for other popups to close and then starts ShowAsync. There, whether a
 * reward was collected decides how far the chain goes. Exceptions travel up through Shown and
 * ShowAsync to LoadAsync, which swallows a cancellation and reports the rest.
 */
#include "lobby/DailyBonusLoader.h"
#include "analytics/Analytic.h"
#include "backend/PlayFabManager.h"
#include "collections/BingoAlbumManager.h"
#include "content/DownloadManager.h"
#include "content/PopupFromPack.h"
#include "core/Application.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/PersistenceManager.h"
#include "core/TimeManager.h"
#include "engine/Raised.h"
#include "lobby/BonusWheelPopup.h"
#include "lobby/DailyBonusPopup.h"
#include "lobby/MissedYesterdayPopup.h"
#include "model/Player.h"
#include "system/NotificationsPermissionConsentManager.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

namespace {

using Mode = DailyBonusLoader::Mode;
constexpr auto Area = "DAILY_BONUS";
constexpr auto DailyBonusNotificationShown = "DailyBonusNotificationShown";
const DailyBonusConfig& Config() { return GameContext::BingoConfig->DailyBonusConfig; }

// The player is asked once after his first day, and again on each day with a special gift.
bool ShouldShowDailyBonusNotification(const DailyBonus& bonus)
{
    using DailyBonusMilestones::Milestones;
    bool isFirst = bonus.LastDayIndex >= 1 && !PersistenceManager::GetBool(DailyBonusNotificationShown, false);
    bool isGreat = std::ranges::find(Milestones, bonus.GetCurrentDayIndex()) != Milestones.end();
    return (isFirst || isGreat) && !NotificationsPermissionConsentManager::HasNotificationsPermission();
}

// Shows a popup and waits until it closes. If it can't be loaded, the exception also ends the popups after it.
template<class Show> auto Shown(std::string name, Show show, Mode mode, CancelToken token) -> decltype(Closed(show(Mould())))
{
    auto pack = Config().Bundle.Url;
    auto popup = co_await FromPack(name, pack, show, token, mode != Mode::Manual);
    if(!popup) throw std::runtime_error(fmt::format("Failed to load DailyBonus prefab '{}' from bundle '{}'", name, pack));
    // Hands the closed popup back, so that ShowAsync can still read RewardWasCollected and take
    // the sticker pack.
    co_return co_await Closed(popup, token);
}

Task<> ShowAsync(Mode mode, CancelToken token)
{
    auto& bonus = Player::Instance()->DailyBonus();
    if(!bonus.IsReady()) co_return;
    if(bonus.HasMissedDay()) co_await Shown("MissedYesterday", &ShowMissedYesterdayPopup, mode, token);

    bool isWheelAllowed = true;
    if(bonus.IsGiftReady()) {
        auto show = [=](const Mould& loaded) { return ShowDailyBonusPopup(mode == Mode::Manual ? "bonus_wheel_button" : "auto", loaded); };
        auto gift = co_await Shown("DailyBonus", show, mode, token);
        // A gift that was left uncollected stops the chain before the wheel. If no gift is ready
        // any more, this block is skipped and the chain goes straight on to the wheel.
        isWheelAllowed = gift->RewardWasCollected();
        if(isWheelAllowed) co_await Under(token, BingoAlbumManager::Instance()->ShowStickerPackPopupSequence(gift->TakeStickerPack()));
    }
    // On the first day, the wheel comes when the player taps the button again.
    if(isWheelAllowed && !bonus.OnBoardingCompleted) bonus.CompleteOnBoarding();
    else if(isWheelAllowed) {
        auto wheel = co_await Shown("BonusWheel", &ShowBonusWheelPopup, mode, token);
        if(wheel->RewardWasCollected()) co_await Shown("BonusWheelElite", &ShowBonusWheelElitePopup, mode, token);
        if(ShouldShowDailyBonusNotification(bonus)) {
            // Stored before the popup loads, so a failed download or a closed game doesn't bring
            // the first request back.
            PersistenceManager::SetBool(DailyBonusNotificationShown, true);
            PersistenceManager::Save();
            co_await Shown("DailyBonusNotification", &ShowDailyBonusNotificationPopup, mode, token);
        }
    }
    if(mode == Mode::Tutorial) Analytic::TutorialStep(1);
}

// With a server, its clock decides about the gifts, so the player gains nothing by changing the device's clock.
Task<bool> KnowsTheTime(Mode mode, CancelToken token)
{
    bool isFresh = false;
    if(PlayFabManager::Instance()->IsConnected()) {
        // Only a player who asked sees the wait; the optional keeps it up until the request has
        // ended.
        std::optional<WaitView> wait;
        if(mode == Mode::Manual) wait.emplace();
        isFresh = co_await TimeManager::Instance()->UpdateTimeAsync(Config().TimeRequestTimeout, token);
    }
    token.ThrowIfCancelled();
    if(!isFresh && mode == Mode::Manual) TryShowCheckInternetConnectionPopup(true);
    co_return isFresh;
}

}

bool DailyBonusLoader::IsHere()
{
    // An empty address means that there is no pack to download, so the popups count as present.
    auto& pack = Config().Bundle.Url;
    return pack.empty() || DownloadManager::Instance()->IsFileCachedOrLocal(pack);
}

Task<> DailyBonusLoader::LoadAsync(Mode mode, CancelToken token)
{
    static bool isRunning = false;
    if(isRunning || token.IsCancelled()) co_return; // only once, however often the player taps
    Raised running(isRunning);
    // Both texts name the current stage: they start with the time check and change before the
    // popups, so that the catch below reports the stage that failed.
    auto error = "error_bonus_time", complaint = "Error checking time and loading daily bonus:";
    try {
        // The check is also skipped when PlayFab isn't enabled. Where it is made, a false answer
        // ends the run without an error report.
        if(mode == Mode::Tutorial) Analytic::TutorialStart();
        else if(Application::Instance()->Mode().playfabMode == PlayfabMode::Enabled && !co_await KnowsTheTime(mode, token)) co_return;
        error = "error_daily_bonus_show", complaint = "Error showing daily bonus:";
        co_await PopupsManager::Instance()->AllClosed(token); // he may have opened a room's door meanwhile
        PopupsQueueHold othersWait;
        co_await ShowAsync(mode, token);
    }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError(error, complaint, Area); }
}

}
