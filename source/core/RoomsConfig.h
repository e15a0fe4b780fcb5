#pragma once
#include "core/CardType.h"
#include "core/RewardItems.h"
#include "core/XPMode.h"

namespace bingo {

class ITagConfigProvider;

// What every room has, the slot machines, too.
struct RoomConfig {
    virtual ~RoomConfig() = default;
    int LevelRequiredToUnlockRoom = 0;
};
BOOST_DESCRIBE_STRUCT(RoomConfig, (), (LevelRequiredToUnlockRoom))

struct SlotRoomConfig : RoomConfig {};
BOOST_DESCRIBE_STRUCT(SlotRoomConfig, (RoomConfig), ())

// How a bingo room plays and pays. An entry holds from its place in the list of rooms up to the next entry's.
struct BingoRoomConfig : RoomConfig {
    int Index = 0; // the first room that it is for, counted from 1
    int CardPrice = 0;
    int XPRewardPerBingo = 0, CoinsRewardPerBingo = 0, BingoChipsRewardPerBingo = 0; // multiplied by the place's factor
    int XPRewardPerGoodDaub = 0;
    int CoinsRewardPerCoinCellDaubMin = 0, CoinsRewardPerCoinCellDaubMax = 0;
    int InitialChestCellsMin = 0, InitialChestCellsMax = 0, InitialCoinCellsMin = 0, InitialCoinCellsMax = 0;
    // Weights of what a chest holds.
    float CoinsChestRewardProbability = 0, XPChestRewardProbability = 0, BingoChipsChestRewardProbability = 0;
    float BoosterChestRewardProbability = 0, PuzzlePieceChestRewardProbability = 0;
    int CoinsRewardPerChestMin = 0, CoinsRewardPerChestMax = 0, XPRewardPerChestMin = 0, XPRewardPerChestMax = 0;
    int BingoChipsRewardPerChestMin = 0, BingoChipsRewardPerChestMax = 0, BoosterRewardPerChestMin = 0, BoosterRewardPerChestMax = 0;
    int BotsCountMin = 0, BotsCountMax = 0, CardsPerPlayerMin = 0, CardsPerPlayerMax = 0;
    int BingosPerRoomPersentMin = 0, BingosPerRoomPersentMax = 0; // bingos in a round, in per cent of its cards
    int CollectionCompletionRewardCoins = 0;

    int GetPlayersCount() const;
};
BOOST_DESCRIBE_STRUCT(BingoRoomConfig, (RoomConfig), (Index, CardPrice, XPRewardPerBingo, CoinsRewardPerBingo, BingoChipsRewardPerBingo,
    XPRewardPerGoodDaub, CoinsRewardPerCoinCellDaubMin, CoinsRewardPerCoinCellDaubMax, InitialChestCellsMin, InitialChestCellsMax,
    InitialCoinCellsMin, InitialCoinCellsMax, CoinsChestRewardProbability, XPChestRewardProbability, BingoChipsChestRewardProbability,
    BoosterChestRewardProbability, PuzzlePieceChestRewardProbability, CoinsRewardPerChestMin, CoinsRewardPerChestMax, XPRewardPerChestMin,
    XPRewardPerChestMax, BingoChipsRewardPerChestMin, BingoChipsRewardPerChestMax, BoosterRewardPerChestMin, BoosterRewardPerChestMax,
    BotsCountMin, BotsCountMax, CardsPerPlayerMin, CardsPerPlayerMax, BingosPerRoomPersentMin, BingosPerRoomPersentMax,
    CollectionCompletionRewardCoins))

// What it costs to open a room before its time: the price holds up to the next one.
struct UnlockKeysConfig {
    std::map<int, int> UnlockMap;
    int GetPrice(int unlockIndex) const;
};
BOOST_DESCRIBE_STRUCT(UnlockKeysConfig, (), (UnlockMap))

class RoomsConfig {
public:
    void Initialize(const ITagConfigProvider& tags);
    const BingoRoomConfig& GetConfigByIndex(XPMode mode, int position) const; // of the room, from 0

    int StartGamesCount = 0, StartGamesCountVIP = 0;    // rooms that a new player sees
    float NewGameTimeDays = 0, NewGameTimeDaysVIP = 0;  // until the next one appears
    int OldGamesCount = 0;
    int SpecialPatternTaskCount = 0;                    // pattern bingos that complete a room's pattern
    bingo::UnlockKeysConfig UnlockKeysConfig;
    std::vector<RewardItems> CollectionCompletionRewards, SpecialPatternCompletionRewards;

private:
    std::vector<BingoRoomConfig> configsClassic, configsVIP; // by rising index
};

}
