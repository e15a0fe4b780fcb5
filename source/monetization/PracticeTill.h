#pragma once
#include "core/Singleton.h"
#include "services/Store.h"

namespace bingo {

// The practice store's counter. A real store has a window of its own that asks whether the player wants to pay. Here the game
// asks, and says that nothing is charged.
class PracticeTill : public PracticeStore {
public:
    Task<Answer> Buy(std::string product) override;
};

}
