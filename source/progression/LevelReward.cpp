/*
 * Scales the configured coins of the player's classic level by a multiplier.
 */
#include "progression/LevelReward.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "model/Player.h"
#include "model/RewardUtility.h"

namespace bingo {

RewardDictionary LevelReward(int multiplier, int boosters)
{
    auto& level = GameContext::BingoConfig->LevelsConfig.GetConfigForLevel(XPMode::Classic, Player::Instance()->Experience().Level);
    // Multiplied in 64 bits, so that a large product is cut to int's range instead of overflowing.
    auto coins = std::int64_t(multiplier) * level.LevelUpRewardCoins;
    return RewardUtility::GetReward(0, int(std::clamp<std::int64_t>(coins, 0, std::numeric_limits<int>::max())), boosters);
}

}
