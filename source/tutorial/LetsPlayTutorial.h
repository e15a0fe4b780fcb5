#pragma once
#include "engine/Task.h"

namespace bingo {

using namespace engine;

class LetsPlayPopupController;
struct BingoRoomConfig;

// As soon as the player can choose between card powers, the owl shows him where to do so before a round. This repeats until he
// has pressed the button. The first time, he gets the chips for one card.
class LetsPlayCardPowerUpgradeTutorial {
public:
    static bool TryPrepare(const BingoRoomConfig& room); // true: it can be played
    static Task<> Play(Ref<LetsPlayPopupController> popup);
};

}
