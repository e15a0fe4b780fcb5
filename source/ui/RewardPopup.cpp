/*
 * Opens the windows that present a reward, each with its own title, popup mode and multiplier. The
 * callback given to the popups manager puts title and amounts into the window through Setup, and
 * Show then has the counters pay out what the reward view holds. Setup therefore has to come
 * before Show.
 */
#include "ui/RewardPopup.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"
#include "ui/RewardCounters.h"

namespace bingo {

REGISTER(RewardPopupController);

Ref<RewardPopupController> ShowClaimedRewardPopup(const RewardDictionary& reward, int multiplier, PopupMode mode, bool isBig)
{
    // The callback holds references to the arguments, so it must have run before this function
    // returns.
    return PopupsManager::Instance()->Open<RewardPopupController>(isBig ? "RewardBig" : "Reward", mode,
        [&](auto& popup) { popup.Setup(reward, multiplier, "Reward"); });
}

Ref<RewardPopupController> ShowDailyGift(const RewardDictionary& reward)
{
    return PopupsManager::Instance()->Open<RewardPopupController>("Reward", PopupMode::Unique,
        [&](auto& popup) { popup.Setup(reward, 1, "Daily Gift"); });
}

Ref<RewardPopupController> ShowThankYouForWatchingAdPopup(const RewardDictionary& reward)
{
    return PopupsManager::Instance()->Open<RewardPopupController>("Reward", PopupMode::Default,
        [&](auto& popup) { popup.Setup(reward, 1, "Thank you!"); });
}

void RewardPopupController::Setup(const RewardDictionary& reward, int multiplier, const std::string& newTitle)
{
    title->SetText(newTitle);
    rewardView->Initialize(reward, multiplier);
}

void RewardPopupController::Show()
{
    AnimatedPopupController::Show();
    counters->Pay(*rewardView, source);
}

}
