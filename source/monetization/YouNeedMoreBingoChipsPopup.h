#pragma once
#include "ui/PopupController.h"

namespace bingo {

// The cards cost more than the player has: he gets chips, or plays one card for nothing.
class YouNeedMoreBingoChipsPopupController : public AnimatedPopupController {
public:
    bool FreeCard = false; // his answer

    void OnPlayFreeClick();
    void OnShopClick();

private:
    BOOST_DESCRIBE_CLASS(YouNeedMoreBingoChipsPopupController, (AnimatedPopupController), (OnPlayFreeClick, OnShopClick), (), ())
};

}
