#pragma once
#include "core/RewardItems.h"
#include "engine/Event.h"

namespace bingo {

// A prize that the player owns, but hasn't seen yet. It is stored at once, since the game may be closed at any moment, and shown
// later. Until then the counters leave it out. It counts as seen at the latest when this object is destroyed.
class UnseenPrize {
public:
    UnseenPrize() = default;
    explicit UnseenPrize(const RewardItems& prize);
    UnseenPrize(UnseenPrize&& other) noexcept : prize(std::exchange(other.prize, {})) {}
    UnseenPrize& operator=(UnseenPrize&& other) noexcept { std::swap(prize, other.prize); return *this; }
    ~UnseenPrize() { Show(); }

    void Show() { Show(RewardItems(prize)); }
    void Show(const RewardItems& part);

    static const RewardItems& All(); // all prizes that the player hasn't seen
    static inline engine::Event<> Changed;

private:
    RewardItems prize;
};

}
