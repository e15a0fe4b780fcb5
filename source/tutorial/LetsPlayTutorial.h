#pragma once
#include "engine/Task.h"

namespace bingo {

using namespace engine;

class LetsPlayPopupController;
struct BingoRoomConfig;

// Before a round, once the player may choose between card powers: the owl shows him where. It comes each time until he has
// pressed the button. The first time, the owl gives him a card's chips for it.
class LetsPlayCardPowerUpgradeTutorial {
public:
    static bool TryPrepare(const BingoRoomConfig& room); // true: it can be played
    static Task<> Play(Ref<LetsPlayPopupController> popup);
};

}
