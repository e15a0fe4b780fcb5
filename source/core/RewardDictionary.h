#pragma once
#include "engine/Common.h"

namespace bingo {

// A reward of any kind, as configuration, offers and servers write it: {"Coins": 500, "Frame": "gold.png"}.
// The kinds and all that can be done with it are in model/RewardUtility.h.
using RewardDictionary = boost::json::object;

}
