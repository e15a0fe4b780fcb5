/*
 * Lets the player keep or give up a missed day of the daily bonus. The popup reads the day once,
 * when it is created, and then polls whether an offer can be shown. Two flags guard the two ways
 * out, the offer and the close button, so that only one answer reaches DailyBonus.
 */
#include "lobby/MissedYesterdayPopup.h"
#include "analytics/Analytic.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(MissedYesterdayPopupController);

Ref<MissedYesterdayPopupController> ShowMissedYesterdayPopup(const Mould& loaded)
{
    return PopupsManager::Instance()->Open<MissedYesterdayPopupController>("MissedYesterday", PopupMode::Default, {}, loaded);
}

void MissedYesterdayPopupController::OnCreated()
{
    missedDay = Player::Instance()->DailyBonus().GetMissedDay();
    missedDayLabel->SetText(fmt::format("Day {}", missedDay));
}

void MissedYesterdayPopupController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    StartRoutine(WatchOffers());
}

Routine MissedYesterdayPopupController::WatchOffers()
{
    for(;;) {
        adButton->SetInteractable(OffersManager::Instance()->CanShowOffer(ScenarioLocation::MissedYesterday));
        co_await Seconds(2);
    }
}

Task<> MissedYesterdayPopupController::WatchAd()
{
    // The exchange also marks the start, so a second tap during the offer ends here.
    if(isAnswered || std::exchange(isWatching, true)) co_return;
    bool isSeen = false;
    try {
        isSeen = co_await Under(DestroyToken(), OffersManager::Instance()->ShowOfferAsync(ScenarioLocation::MissedYesterday));
        if(isSeen) {
            isAnswered = true;
            Player::Instance()->DailyBonus().RestoreMissedDay();
            HideInternal(true);
        }
        // Also sent when the offer brought no reward; the popup then stays open for another try.
        Analytic::SendEvent("daily_bonus_missed_day", {{"missed_day", missedDay}, {"button_clicked", "watch_ad"}, {"ad_reward", isSeen}});
    }
    catch(const Cancelled&) { DestroyToken().ThrowIfCancelled(); }
    catch(...) { Analytic::ReportError("error_missed_day_ad", "Error watching ad for missed day:", "DAILY_BONUS"); }
    // Reached after a failure too; otherwise both ways out would stay blocked.
    isWatching = false;
}

void MissedYesterdayPopupController::OnCloseClicked()
{
    // Closing is ignored while an offer runs, as its result may still restore the day.
    if(isWatching || std::exchange(isAnswered, true)) return;
    Player::Instance()->DailyBonus().ContinueWithMissedDay();
    Analytic::SendEvent("daily_bonus_missed_day", {{"missed_day", missedDay}, {"button_clicked", "cancel"}});
    HideInternal(true);
}

}
