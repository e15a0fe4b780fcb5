#include "lobby/DailyBonusLoader.h"
#include "analytics/Analytic.h"
#include "collections/BingoAlbumManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "lobby/BonusWheelPopup.h"
#include "lobby/DailyBonusPopup.h"
#include "lobby/MissedYesterdayPopup.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

namespace {

Task<> ShowAsync(CancelToken token)
{
    auto& popups = *PopupsManager::Instance();
    auto& bonus = Player::Instance()->DailyBonus();
    if(!bonus.IsReady()) co_return;
    if(bonus.HasMissedDay() && OffersManager::Instance()->CanShowOffer(ScenarioLocation::MissedYesterday)) // without a way back nothing is lost
        if(auto missed = popups.ShowMissedYesterdayPopup()) co_await WaitHiddenEventAsync(Held(missed.Get()), token);
    if(!bonus.DailyBonusRewardWasCollected) {
        auto gift = popups.ShowDailyBonusPopup();
        if(!gift || !(co_await WaitHiddenEventAsync(Held(gift.Get()), token))->RewardWasCollected()) co_return;
        auto& packs = GameContext::BingoConfig->DailyBonusConfig.DailyBonusStickerPackByDay;
        auto today = std::size_t(DateTime::Now().Weekday());
        if(today < packs.size()) co_await Under(token, BingoAlbumManager::Instance()->ShowStickerPackPopupSequence(packs[today], "DailyBonus"));
    }
    if(!bonus.OnBoardingCompleted) {
        bonus.CompleteOnBoarding(); // the first day's wheel comes when he asks again
        co_return;
    }
    if(auto wheel = popups.ShowBonusWheelPopup()) co_await WaitHiddenEventAsync(Held(wheel.Get()), token);
}

}

Task<> DailyBonusLoader::LoadAsync(CancelToken token)
{
    static bool isRunning = false;
    if(isRunning) co_return; // each gift once, however often he taps
    struct Run { Run() { isRunning = true; } ~Run() { isRunning = false; } } run;
    try { co_await ShowAsync(token); }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError("error_daily_bonus_show", "Error showing daily bonus:", "DAILY_BONUS"); }
}

}
