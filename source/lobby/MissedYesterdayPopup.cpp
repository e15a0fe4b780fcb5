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

Task<> MissedYesterdayPopupController::WatchAd()
{
    bool isSeen = co_await Under(DestroyToken(), OffersManager::Instance()->ShowOfferAsync(ScenarioLocation::MissedYesterday));
    Analytic::SendEvent("daily_bonus_missed_day", {{"missed_day", missedDay}, {"button_clicked", "watch_ad"}, {"ad_reward", isSeen}});
    if(!isSeen) co_return;
    Player::Instance()->DailyBonus().RestoreMissedDay();
    HideInternal(true);
}

void MissedYesterdayPopupController::OnCloseClicked()
{
    Player::Instance()->DailyBonus().ContinueWithMissedDay();
    Analytic::SendEvent("daily_bonus_missed_day", {{"missed_day", missedDay}, {"button_clicked", "cancel"}});
    HideInternal(true);
}

}
