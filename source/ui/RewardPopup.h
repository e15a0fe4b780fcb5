#pragma once
#include "core/RewardDictionary.h"
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

class RewardCounters;
class RewardView;

// Shows a reward that the player owns already, and lets it fly to his balances.
class RewardPopupController : public AnimatedPopupController {
public:
    void Setup(const RewardDictionary& reward, int multiplier, const std::string& title);
    void Show() override;

private:
    Ref<Label> title;
    Ref<RewardView> rewardView;
    Ref<RewardCounters> counters;
    Optional<SceneObject> source; // the chest that all of it comes from
    BOOST_DESCRIBE_CLASS(RewardPopupController, (AnimatedPopupController), (), (), (title, rewardView, counters, source))
};
Ref<RewardPopupController> ShowClaimedRewardPopup(const RewardDictionary& reward, int multiplier, PopupMode mode, bool isBig = false);
Ref<RewardPopupController> ShowDailyGift(const RewardDictionary& reward);
Ref<RewardPopupController> ShowThankYouForWatchingAdPopup(const RewardDictionary& reward);

}
