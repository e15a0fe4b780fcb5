#pragma once
#include "engine/Common.h"

namespace bingo {

// A fixed reward, as the configuration gives it. The last four are seconds that a booster runs.
struct RewardItems {
    int Coins = 0;
    int Bingos = 0; // bingo chips
    int Powerups = 0;
    int ExtraTime = 0;
    int Keys = 0;
    int MagicBalls = 0;
    int DaubHints = 0;
    int AutoDaubs = 0;
    int X2Xp = 0;
    int X2Puzzles = 0;
    bool operator==(const RewardItems&) const = default;

    bool IsEmpty() const { return *this == RewardItems(); }
    void Add(const RewardItems& reward);
    RewardItems Subtract(const RewardItems& reward) const; // may go below 0
    RewardItems Multiply(float multiplier) const;          // halves are rounded up
};
BOOST_DESCRIBE_STRUCT(RewardItems, (), (Coins, Bingos, Powerups, ExtraTime, Keys, MagicBalls, DaubHints, AutoDaubs, X2Xp, X2Puzzles))

}
