#pragma once
#include "core/RewardDictionary.h"
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

class RewardCounters;
class RewardView;

// Something was won, and is the player's already: it flies to his balances.
class RewardPopupController : public AnimatedPopupController {
public:
    void Setup(const RewardDictionary& reward, int multiplier, const std::string& title);
    void Show() override;

private:
    Ref<Label> title;
    Ref<RewardView> rewardView;
    Ref<RewardCounters> counters;
    Optional<SceneObject> source; // it all comes out of a chest
    BOOST_DESCRIBE_CLASS(RewardPopupController, (AnimatedPopupController), (), (), (title, rewardView, counters, source))
};
Ref<RewardPopupController> ShowClaimedRewardPopup(const RewardDictionary& reward, int multiplier, PopupMode mode, bool isBig = false);
Ref<RewardPopupController> ShowDailyGift(const RewardDictionary& reward);
Ref<RewardPopupController> ShowThankYouForWatchingAdPopup(const RewardDictionary& reward);

}
