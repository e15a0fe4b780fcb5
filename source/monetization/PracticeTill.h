#pragma once
#include "core/Singleton.h"
#include "services/Store.h"

namespace bingo {

// The practice store's counter. A real store asks in a window of its own whether the player wants to pay; here it is a
// question of ours, which says that nothing is charged.
class PracticeTill : public PracticeStore {
public:
    Task<Answer> Buy(std::string product) override;
};

}
