#pragma once
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

class Player;

enum class RoundOverResult { NoExtraTime, HasExtraTime };

// The bingos are gone, but a card of the player's is still open: a few more balls? Who asks reads the answer when the popup
// has hidden, so there is exactly one, whichever way it went. Without any extra time the player can get some first.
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
