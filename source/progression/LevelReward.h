#pragma once
#include "core/RewardDictionary.h"

namespace bingo {

// What days and quests pay: so many times the coins that the player's next classic level brings, wherever he is, and power-ups.
RewardDictionary LevelReward(int multiplier, int boosters);

}
