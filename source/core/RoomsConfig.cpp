/*
 * Loads the room tables and unlock prices and answers lookups in them. Table entries and prices
 * both cover a range that begins at their own number, so a lookup seeks the last entry that isn't
 * above the number asked for.
 */
#include "core/RoomsConfig.h"
#include "core/ITagConfigProvider.h"
#include "core/LevelTable.h"
#include "core/MathUtility.h"

namespace bingo {

int BingoRoomConfig::GetPlayersCount() const
{
    constexpr int Most = 1000; // a slip in the configuration must not fill the memory
    // Both ends are capped, so 500 to 5000 is drawn as 500 to 1000.
    return MathUtility::GetRandom(std::min(BotsCountMin, Most), std::min(BotsCountMax, Most));
}

int UnlockKeysConfig::GetPrice(int unlockIndex) const
{
    // The first price beyond the index; the one before it holds. With {1: 5, 10: 8}, index 9 costs
    // 5 and index 10 costs 8. Below the first entry, or with an empty map, the price is 0.
    auto above = UnlockMap.upper_bound(unlockIndex);
    return above == UnlockMap.begin() ? 0 : std::prev(above)->second;
}

void RoomsConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("rooms_config", configsClassic);
    tags.Read("vip_rooms_config", configsVIP);
    CheckTable(configsClassic, "rooms_config");
    CheckTable(configsVIP, "vip_rooms_config");
    tags.Read("start_games_count", StartGamesCount);
    tags.Read("new_game_time", NewGameTimeDays);
    tags.Read("start_games_count_vip", StartGamesCountVIP);
    tags.Read("new_game_time_vip", NewGameTimeDaysVIP);
    tags.Read("old_games_count", OldGamesCount);
    tags.Read("special_pattern_task", SpecialPatternTaskCount);
    tags.Read("unlock_keys_config", UnlockKeysConfig);
    tags.Read("collection_completion_rewards", CollectionCompletionRewards);
    tags.Read("special_pattern_completion_rewards", SpecialPatternCompletionRewards);
}

const BingoRoomConfig& RoomsConfig::GetConfigByIndex(XPMode mode, int position) const
{
    // Positions count from 0 but Index from 1, so position 0 looks for 1.
    return EntryFor(TableOf(mode, configsClassic, configsVIP), &BingoRoomConfig::Index, position + 1);
}

}
