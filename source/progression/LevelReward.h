#pragma once
#include "core/RewardDictionary.h"

namespace bingo {

// The reward of daily tasks and quests: power-ups, and a multiple of the coins that the player's next classic level brings.
RewardDictionary LevelReward(int multiplier, int boosters);

}
