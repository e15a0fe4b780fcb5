#pragma once
#include "core/RoomsConfig.h"
#include "round/RoundRewardsData.h"

namespace bingo {

class BingoConfig;
class GameFlow;
class IPlayer;
struct BingoRoomConfig;
struct CardTypeConfig;

// The facts of a round that has ended.
struct RoundParams {
    Ref<bingo::Game> Game;
    int CountCards = 0;
    std::vector<int> UserPlaces; // of his bingos, in the order in which he got them
    PatternsMode SelectedMode = PatternsMode::Standard;
    bingo::CardType CardType = bingo::CardType::Classic;
};

// Adds up what the player earns in a round, and pays it at the end: first GenerateRoundRewards, then AddRewardsToPlayer. A
// multiplier applies to whatever is added after it was set.
class RoundRewards : public Object {
public:
    RoundRewards(IPlayer& player, const BingoConfig& config, const BingoRoomConfig& room, const CardTypeConfig& cardType, const GameFlow& rooms);

    // ---- During the round
    struct CellProfit { int xp = 0, coins = 0; bool isChest = false; };
    CellProfit AddCellProfit(const PowerUpData* powerUp, bool isDaubedByPowerUp); // a power-up's daub earns no experience
    int XpMultiplier = 1, CoinsMultiplier = 1;
    bool X2Xp = false, X2Puzzles = false; // the player's boosters
    int CoinsForBingo(int place) const { return BaseCoins(place) * CoinsMultiplier; } // if the round ended now

    // ---- At its end
    void GenerateRoundRewards(const RoundParams& round);
    void AddRewardsToPlayer(const std::string& gameName);
    const std::vector<RewardData>& WinPopupRewards() const { return entries; }
    const RewardItems& Resources() const { return resources; } // all that was paid
    int Xp() const { return xp; }
    int NewPuzzleParts() const { return puzzles; } // as a mask
    int NotRewardedPatterns() const { return notRewardedPatterns; }

    struct LevelUpReward {
        int NewLevel = 0; // 0: still the old one
        int LevelCoins = 0, LevelBingos = 0;
        std::optional<bingo::CardType> NewCardPowerUnlocked;
    };
    const LevelUpReward& GetLevelUpReward() const { return levelUp; }

private:
    int BaseCoins(int place) const;
    int AddCoins(int base);
    int LearnXp(int base);
    void AddBingoPlaces(const RoundParams& round);
    void CompletePattern(const RoundParams& round);
    void OpenChests(const RoundParams& round);
    bool AddPuzzlePart(const bingo::Game& game, RewardData& entry);
    int AddPuzzleParts(int count, const bingo::Game& game, RewardData& entry); // how many there were
    void AddCardTypeBonus(const RoundParams& round);
    void Receive(const RewardItems& reward, RewardData& entry);
    void CheckLevelUp(int oldLevel);

    IPlayer& player;
    const BingoConfig& config;
    const BingoRoomConfig room; // its own: the catalogue may change meanwhile
    const CardTypeConfig& cardType;
    const GameFlow& rooms;

    RewardItems resources, fromChests; // the chests' own, before any multiplier
    LevelUpReward levelUp;
    std::vector<RewardData> entries;
    int xp = 0, xpLearned = 0, chests = 0, puzzles = 0, patterns = 0, notRewardedPatterns = 0;
};

}
