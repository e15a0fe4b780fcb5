#pragma once
#include "core/CardType.h"
#include "core/PowerUpType.h"
#include "core/RewardDictionary.h"
#include "core/RewardItems.h"

namespace bingo {

// A number of power-ups of one type. Without a type they are random.
struct Powerups {
    PowerUpType Type = PowerUpType::Undefined;
    int Count = 0;
    bool operator==(const Powerups&) const = default;
};
BOOST_DESCRIBE_STRUCT(Powerups, (), (Type, Count))

struct VIPReward {
    std::int64_t Duration = 0;       // seconds from now on
    std::int64_t ExpirationTime = 0; // Unix seconds; used without a duration
};
BOOST_DESCRIBE_STRUCT(VIPReward, (), (Duration, ExpirationTime))

// Reads, builds and describes reward dictionaries. A missing kind reads as 0 or none. A value that doesn't fit its kind
// throws.
namespace RewardUtility {

// ---- The kinds
inline constexpr auto Coins = "Coins";
inline constexpr auto Bingos = "Bingos";
inline constexpr auto PowerupsKey = "Powerups";
inline constexpr auto Keys = "Keys";
inline constexpr auto ExtraTime = "Times";
inline constexpr auto MagicBalls = "MagicBalls";
inline constexpr auto EliteSpins = "EliteSpins";
inline constexpr auto DaubHints = "DaubHints";   // this and the next three in seconds
inline constexpr auto AutoDaubs = "AutoDaubs";
inline constexpr auto X2Puzzles = "X2Puzzles";
inline constexpr auto X2Xp = "X2Xp";
inline constexpr auto CardPower = "CardPower";   // a card type to own
inline constexpr auto Frame = "Frame";
inline constexpr auto StickerPack = "StickerPack";
inline constexpr auto VIP = "VIP";
inline constexpr auto MainCurrency = "MainCurrency"; // the kind that views show as the main one

// ---- Amounts
int GetInt32Reward(const RewardDictionary& reward, std::string_view key);
int GetCoins(const RewardDictionary& reward);
int GetBingoChips(const RewardDictionary& reward);
int GetKeys(const RewardDictionary& reward);
int GetExtraTime(const RewardDictionary& reward);
int GetMagicBalls(const RewardDictionary& reward);
int GetEliteSpins(const RewardDictionary& reward);
int GetDaubHints(const RewardDictionary& reward);
int GetAutoDaubs(const RewardDictionary& reward);
int GetX2Puzzles(const RewardDictionary& reward);
int GetX2Xp(const RewardDictionary& reward);
int GetPowerupsCount(const RewardDictionary& reward);
int GetPrize(const RewardDictionary& reward); // coins, else chips, else power-ups
RewardItems GetItems(const RewardDictionary& reward); // all amounts together
RewardDictionary GetMain(const RewardDictionary& reward); // only the kind named as the main one

// ---- Things
std::vector<Powerups> GetPowerups(const RewardDictionary& reward);
CardType GetCardPower(const RewardDictionary& reward);
std::string GetFrame(const RewardDictionary& reward);
std::string GetStickerPack(const RewardDictionary& reward);
std::optional<VIPReward> GetVIP(const RewardDictionary& reward);

// Throws for an unknown kind, and for a value that doesn't fit its kind.
void Check(const RewardDictionary& reward);

// ---- Making and changing
RewardDictionary GetReward(int coins);
RewardDictionary GetReward(int bingos, int coins);
RewardDictionary GetReward(int bingos, int coins, int powerups);
RewardDictionary GetReward(std::string_view key, int count);
RewardDictionary GetReward(const RewardItems& items);
void AddReward(RewardDictionary& reward, const RewardDictionary& added);
void ApplyMultiplier(RewardDictionary& reward, double multiplier); // coins and chips only

// ---- Texts. The context comes with an offer, and may have texts of its own.
std::string GetPrizeText(const RewardDictionary& reward, const boost::json::object& context);
std::string GetRewardText(int amount, const boost::json::object& context, std::string_view textKey);
std::string InWords(const RewardItems& items); // "2,000 coins, 60 chips"; without boosters that run for a time
std::optional<std::string> GetTitle(const boost::json::object& context);
std::string ReplaceReward(std::string text, const RewardDictionary& reward); // "{@Coins}", "{@Bingos}", "{@Powerups}"

}

}
