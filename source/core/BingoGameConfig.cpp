/*
 * Fills the settings of a round from the tag configuration and looks up chest rewards by balance
 * and the pause between calls by speed. Initialize has to come first, since the lookups read the
 * tables it fills. Both balance lookups go through ForBalance and fall back to constants that
 * stand for the room's own values.
 */
#include "core/BingoGameConfig.h"
#include "core/ITagConfigProvider.h"
#include "core/LevelTable.h"
#include "engine/Log.h"

namespace bingo {

namespace {

// The amounts of -1 are markers, not counts, so a caller has to test for AsTheRoomHas before using
// them.
constexpr PowerupsBalanceConfig PowerupsOfTheRoom{BalanceConfig::NoLimit, 0, BalanceConfig::AsTheRoomHas};
constexpr BingoChipsBalanceConfig ChipsOfTheRoom{BalanceConfig::NoLimit, BalanceConfig::AsTheRoomHas, BalanceConfig::AsTheRoomHas, 0};

// The first match in listed order wins, so thresholds have to rise and nothing after a NoLimit
// entry is reached. With thresholds 100 and 500, a balance of 100 takes the first, 101 the second,
// and 501 exceeds both and gets the last.
template<class Entry> const Entry& ForBalance(const std::vector<Entry>& entries, std::int64_t balance, const Entry& ofTheRoom)
{
    for(auto& entry : entries)
        if(entry.BalanceThreshold == BalanceConfig::NoLimit || entry.BalanceThreshold >= balance) return entry;
    return entries.empty() ? ofTheRoom : entries.back();
}

}

const PowerupsBalanceConfig& BalanceConfig::GetPowerupsBalanceConfig(std::int64_t balance) const
{
    return ForBalance(PowerupsBalanceConfigs, balance, PowerupsOfTheRoom);
}

const BingoChipsBalanceConfig& BalanceConfig::GetBingoChipsBalanceConfig(std::int64_t balance, CardType cardType) const
{
    auto found = CardTypeBingoChipsBalanceConfigs.find(cardType);
    if(found != CardTypeBingoChipsBalanceConfigs.end()) return ForBalance(found->second, balance, ChipsOfTheRoom);
    // The round is paid all the same.
    engine::LogError("No balance configuration found for card type: {}", engine::EnumName(cardType));
    return ChipsOfTheRoom;
}

// A missing tag throws, which leaves its member and those read after it as they were.
void BingoGameConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("bingo_game_wait_to_start", WaitToStart);
    tags.Read("bingo_game_time_between_calls", timeBetweenCalls);
    CheckTable(timeBetweenCalls, "bingo_game_time_between_calls");
    tags.Read("bingo_game_min_wait_to_start_seconds", MinWaitToStartSeconds);
    tags.Read("bingo_game_max_wait_to_start_seconds", MaxWaitToStartSeconds);
    tags.Read("bingo_reward_multipliers_xp", BingoRewardMultipliersXp);
    tags.Read("bingo_reward_multipliers_coins", BingoRewardMultipliersCoins);
    tags.Read("bingo_reward_multipliers_bingo", BingoRewardMultipliersBingo);
    tags.Read("synchronize_balance_rounds", SynchronizeBalanceRounds);
    tags.Read("synchronize_balance_rounds_multiple_devices", SynchronizeBalanceRoundsMultipleDevices);
    tags.Read("max_puzzles_in_round", MaxPuzzlesInRound);
    tags.Read("extra_time_balls", ExtraTimeBalls);
    tags.Read("magic_balls", MagicBalls);
    tags.Read("balance_config", BalanceConfig);
    tags.Read("bingo_game_delay_before_round_end_popup", DelayBeforeRoundEndPopup);
    tags.Read("bingo_game_delay_for_unclaimed_bingo", DelayForUnclaimedBingo);
    tags.Read("bingo_game_out_of_chips_cards_multiplier", OutOfChipsCardsMultiplier);
    tags.Read("min_rounds_for_offer", MinRoundsForOffer);
    tags.Read("min_rounds_for_card_banner", MinRoundsForCardBanner);
}

float BingoGameConfig::GetTimeBetweenCalls(int gameSpeed) const
{
    int count = int(timeBetweenCalls.size()), index = gameSpeed - 1;
    if(index < 0) {
        engine::LogError("Invalid game speed level {}", gameSpeed);
        // Speeds below 1 get an entry near the middle: index 3 of 5, or 2 of 4. The clamp below
        // keeps this index, and speeds beyond the table, on the last entry.
        index = int(float(count) * 0.5f + 0.5f);
    }
    return timeBetweenCalls[std::size_t(std::min(index, count - 1))];
}

}
