#pragma once
#include "core/PowerUpType.h"
#include "engine/Event.h"

namespace bingo {

// What happens in a round, for those who only watch. A card is its index among the player's cards.
struct RoundEvents {
    engine::Event<int> NumberWasCalled;
    engine::Event<int, int> CalledNumberWasMarked;    // card, number
    engine::Event<int, int> NotCalledNumberWasMarked;
    engine::Event<int, int> NumberWasUnmarked;
    engine::Event<int, int> CellDaubedByPowerup;
    engine::Event<int> CellWasDaubed;                 // on an open card, by a number that was called
    engine::Event<int> BingoIsReady;                  // there is one to claim
    engine::Event<int, int> CardBingo;                // card, place
    engine::Event<int> CardBlocked, CardUnblocked;    // after a false claim
    engine::Event<> PowerUpIsReady;
    engine::Event<PowerUpType> PowerUpWasUsed;
};

}
