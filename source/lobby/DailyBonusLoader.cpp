#include "lobby/DailyBonusLoader.h"
#include "analytics/Analytic.h"
#include "collections/BingoAlbumManager.h"
#include "content/DownloadManager.h"
#include "content/PopupFromPack.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "lobby/BonusWheelPopup.h"
#include "lobby/DailyBonusPopup.h"
#include "lobby/MissedYesterdayPopup.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "ui/PopupExtensions.h"

namespace bingo {

namespace {

Task<> ShowAsync(CancelToken token)
{
    auto& bonus = Player::Instance()->DailyBonus();
    if(!bonus.IsReady()) co_return;
    auto pack = GameContext::BingoConfig->DailyBonusConfig.Bundle.Url;
    if(bonus.HasMissedDay() && OffersManager::Instance()->CanShowOffer(ScenarioLocation::MissedYesterday)) // without a way back nothing is lost
        co_await Closed(co_await FromPack("MissedYesterday", pack, &ShowMissedYesterdayPopup, token), token);
    if(!bonus.DailyBonusRewardWasCollected) {
        auto gift = co_await Closed(co_await FromPack("DailyBonus", pack, &ShowDailyBonusPopup, token), token);
        if(!gift || !gift->RewardWasCollected()) co_return;
        co_await Under(token, BingoAlbumManager::Instance()->ShowStickerPackPopupSequence(gift->TakeStickerPack()));
    }
    if(!bonus.OnBoardingCompleted) {
        bonus.CompleteOnBoarding(); // the first day's wheel comes when he asks again
        co_return;
    }
    co_await Closed(co_await FromPack("BonusWheel", pack, &ShowBonusWheelPopup, token), token);
}

}

bool DailyBonusLoader::IsHere()
{
    auto& pack = GameContext::BingoConfig->DailyBonusConfig.Bundle.Url;
    return pack.empty() || DownloadManager::Instance()->IsFileCachedOrLocal(pack);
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
