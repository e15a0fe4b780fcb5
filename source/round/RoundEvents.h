#pragma once
#include "core/PowerUpType.h"
#include "engine/Event.h"

namespace bingo {

// Events of a round for classes that only watch it. A card is given by its index among the player's cards.
struct RoundEvents {
    engine::Event<int> NumberWasCalled;
    engine::Event<int, int> CalledNumberWasMarked;    // card, number
    engine::Event<int, int> NotCalledNumberWasMarked;
    engine::Event<int, int> NumberWasUnmarked;
    engine::Event<int, int> CellDaubedByPowerup;
    engine::Event<int> CellWasDaubed;                 // a called number, on an open card
    engine::Event<int> BingoIsReady;                  // the player can claim it
    engine::Event<int, int> CardBingo;                // card, place
    engine::Event<int> CardBlocked, CardUnblocked;    // after a false claim
    engine::Event<> PowerUpIsReady;
    engine::Event<PowerUpType> PowerUpWasUsed;
};

}
