#pragma once
#include "engine/Task.h"

namespace bingo {

using namespace engine;

class LetsPlayPopupController;

// Before a round, once the player may choose between card powers: the owl shows him where, and gives him a card's chips for
// it. Once he has seen it, it doesn't come again.
class LetsPlayCardPowerUpgradeTutorial {
public:
    static bool CanShow();
    static Task<> Play(Ref<LetsPlayPopupController> popup); // if there is a choice yet
};

}
