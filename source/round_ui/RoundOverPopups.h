#pragma once
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

class Player;

enum class RoundOverResult { NoExtraTime, HasExtraTime };

// Offers a few more balls when no bingo is left, but one of the player's cards is still open. If he has no extra time, he can
// buy some first. The caller reads Result() after the popup has closed.
class RoundOverExtraTimePopupController : public AnimatedPopupController {
public:
    void Initialize(const Player& player, int balls);
    void Show() override;
    RoundOverResult Result() const { return result; }
    void OnAddTimeClick();

protected:
    void OnCloseClicked() override;

private:
    Routine HideInTime();
    Task<> AddTime();

    float duration = 3; // seconds to answer
    Ref<Label> text, timeLeft, stock;
    RoutineHandle countdown;
    bool isAnswered = false, isAtShop = false;
    RoundOverResult result = RoundOverResult::NoExtraTime;
    BOOST_DESCRIBE_CLASS(RoundOverExtraTimePopupController, (AnimatedPopupController), (OnAddTimeClick), (), (duration, text, timeLeft, stock))
};
Ref<RoundOverExtraTimePopupController> ShowRoundOverExtraTimePopup();

}
