#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "ui/PopupController.h"

namespace bingo {

// A gift for every day that the player comes: a week of the cycle, with today's to take.
class DailyBonusPopupController : public AnimatedPopupController {
public:
    void OnCollectClick();
    bool RewardWasCollected() const { return isCollected; }

protected:
    void OnCreated() override;

private:
    static constexpr int DaysInWeek = 7;
    Ref<SceneObject> days;
    Template<> day;
    Ref<SceneObject> today;
    bool isCollected = false;

    BOOST_DESCRIBE_CLASS(DailyBonusPopupController, (AnimatedPopupController), (OnCollectClick), (), (days, day))
};

}
