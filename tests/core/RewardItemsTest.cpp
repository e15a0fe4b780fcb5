#include "core/RewardItems.h"
#include <climits>
#include <gtest/gtest.h>

using namespace bingo;

TEST(RewardItemsTest, HalvesGoUpAndNothingWrapsAround)
{
    struct Case { int amount; float multiplier; int expected; };
    for(auto& [amount, multiplier, expected] : {Case{3, 1.5f, 5}, {1, .5f, 1}, {1, .49f, 0}, {-3, 1.2f, -3}, {7, 0, 0}, {INT_MAX, 2, INT_MAX}})
        EXPECT_EQ((RewardItems{.X2Puzzles = amount}.Multiply(multiplier).X2Puzzles), expected) << amount << " * " << multiplier;

    RewardItems reward{.Coins = 5, .Keys = 1};
    reward.Add({.Coins = INT_MAX, .X2Puzzles = 2});
    EXPECT_EQ(reward, (RewardItems{.Coins = INT_MAX, .Keys = 1, .X2Puzzles = 2}));
    EXPECT_EQ((RewardItems{.Keys = 1}.Subtract({.Keys = 3})), (RewardItems{.Keys = -2}));
    EXPECT_FALSE((RewardItems{.X2Puzzles = -1}.IsEmpty()));
}
