#pragma once
#include "core/RewardDictionary.h"
#include "engine/DateTime.h"
#include "engine/Event.h"

namespace bingo {

// The way by which the shop, the offers and all others give rewards to the player.
class GameLogicAdapter {
public:
    // Gives all that the reward holds. "Context" says where it came from; shop: it was bought there.
    // The multiplier counts for amounts and times, not for things.
    static void AddReward(const RewardDictionary& rewards, const std::string& context, bool shop, bool realMoney, int multiplier = 1);

    static std::int64_t GameBalance(); // the player's coins, as the offers count them

    // Rewards that others hand out: the VIP club and the sticker album subscribe to these.
    static inline engine::Event<engine::DateTime> VIPGranted; // the end of that membership
    static inline engine::Event<const std::string&, const std::string&> StickerPackGranted; // its name, the context
};

}
