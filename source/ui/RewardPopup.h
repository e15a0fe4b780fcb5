#pragma once
#include "core/RewardDictionary.h"
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

class RewardView;

// Something was won, and is the player's already.
class RewardPopupController : public AnimatedPopupController {
public:
    void Setup(const RewardDictionary& reward, int multiplier, const std::string& title);

private:
    Ref<Label> title;
    Ref<RewardView> rewardView;
    Template<> effect;
    Ref<SceneObject> front;
    BOOST_DESCRIBE_CLASS(RewardPopupController, (AnimatedPopupController), (), (), (title, rewardView, effect, front))
};
Ref<RewardPopupController> ShowClaimedRewardPopup(const RewardDictionary& reward, int multiplier, PopupMode mode, bool isBig = false);
Ref<RewardPopupController> ShowDailyGift(const RewardDictionary& reward);
Ref<RewardPopupController> ShowThankYouForWatchingAdPopup(const RewardDictionary& reward);

}
