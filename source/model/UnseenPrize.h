#pragma once
#include "core/RewardItems.h"
#include "engine/Event.h"

namespace bingo {

// A prize is stored together with what it belongs to, since the game may be put away at any moment, and comes on the screen
// later. Until then the counters leave it out. Whoever shows it holds this, and it is seen at the latest when he lets go.
class UnseenPrize {
public:
    UnseenPrize() = default;
    explicit UnseenPrize(const RewardItems& prize);
    UnseenPrize(UnseenPrize&& other) noexcept : prize(std::exchange(other.prize, {})) {}
    UnseenPrize& operator=(UnseenPrize&& other) noexcept { std::swap(prize, other.prize); return *this; }
    ~UnseenPrize() { Show(); }

    void Show() { Show(RewardItems(prize)); }
    void Show(const RewardItems& part);

    static const RewardItems& All(); // that the player owns and hasn't seen
    static inline engine::Event<> Changed;

private:
    RewardItems prize;
};

}
