#pragma once
#include "core/CardType.h"
#include "engine/Common.h"

namespace bingo {

class ITagConfigProvider;

struct MagicBallsConfig {
    float MagicBallProbability = 0;
    int InitialNonMagicBallsCount = 0;
};
BOOST_DESCRIBE_STRUCT(MagicBallsConfig, (), (MagicBallProbability, InitialNonMagicBallsCount))

// What a chest gives depends on the player's balance: the less he has, the more he gets. An entry holds up to its threshold.
struct PowerupsBalanceConfig {
    int BalanceThreshold = 0;
    float ChestRewardProbability = 0;
    int RewardPerChestMax = 0;
};
BOOST_DESCRIBE_STRUCT(PowerupsBalanceConfig, (), (BalanceThreshold, ChestRewardProbability, RewardPerChestMax))

struct BingoChipsBalanceConfig {
    int BalanceThreshold = 0;
    int RewardPerChestMin = 0, RewardPerChestMax = 0;
    float ChestRewardProbability = 0;
};
BOOST_DESCRIBE_STRUCT(BingoChipsBalanceConfig, (), (BalanceThreshold, RewardPerChestMin, RewardPerChestMax, ChestRewardProbability))

struct BalanceConfig {
    static constexpr int NoLimit = -1;     // as a threshold
    static constexpr int AsTheRoomHas = -1; // as an amount

    std::vector<PowerupsBalanceConfig> PowerupsBalanceConfigs;
    std::map<CardType, std::vector<BingoChipsBalanceConfig>> CardTypeBingoChipsBalanceConfigs;

    // Without an entry the room's own values hold.
    const PowerupsBalanceConfig& GetPowerupsBalanceConfig(std::int64_t balance) const;
    const BingoChipsBalanceConfig& GetBingoChipsBalanceConfig(std::int64_t balance, CardType cardType) const;
};
BOOST_DESCRIBE_STRUCT(BalanceConfig, (), (PowerupsBalanceConfigs, CardTypeBingoChipsBalanceConfigs))

// The pace of a round and what its bingos are worth.
class BingoGameConfig {
public:
    void Initialize(const ITagConfigProvider& tags);
    float GetTimeBetweenCalls(int gameSpeed) const; // seconds; speeds count from 1

    float WaitToStart = 0;
    int MinWaitToStartSeconds = 0, MaxWaitToStartSeconds = 0;
    std::vector<float> BingoRewardMultipliersXp, BingoRewardMultipliersCoins, BingoRewardMultipliersBingo; // by place
    int SynchronizeBalanceRounds = 0, SynchronizeBalanceRoundsMultipleDevices = 0; // -1: every round, 0: never
    int MaxPuzzlesInRound = 0;
    int ExtraTimeBalls = 0;
    MagicBallsConfig MagicBalls;
    bingo::BalanceConfig BalanceConfig;
    float DelayBeforeRoundEndPopup = 0, DelayForUnclaimedBingo = 0;
    int OutOfChipsCardsMultiplier = 0;
    int MinRoundsForOffer = 0, MinRoundsForCardBanner = 0;

private:
    std::vector<float> timeBetweenCalls;
};

}
