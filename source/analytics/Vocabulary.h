/*
 * Holds the fixed words for items, purchases and origins that analytics events carry, and declares
 * the functions that turn game values into such words or into milestone events. Callers and the
 * table of PlayerCard share one spelling through these constants. A service tells things apart by
 * the texts, so a changed text no longer matches what was reported under the old one.
 */
#pragma once
#include "engine/Common.h"

namespace bingo {

// Declared without their values, which is enough to pass them to functions and spares this header
// the includes.
enum class ApplicationMode;
enum class CardType;

// The words that the analytics know things by.
namespace AnalyticItem {
// These are const char*, so == between two of them compares addresses. Compare through std::string
// or std::string_view.
inline constexpr auto Coins = "coins", BingoChips = "bingo_chips", Keys = "keys", ExtraTimes = "extra_times", PowerUps = "power_ups";
inline constexpr auto MagicBalls = "magic_balls", EliteSpins = "elite_spins", AutoDaub = "auto_daub", DaubHint = "daub_hint";
inline constexpr auto X2Puzzle = "x2_puzzle", X2Xp = "x2_xp", Frame = "frame", Dauber = "dauber", BingoCard = "bingo_card";
inline constexpr auto Xp = "xp", Puzzle = "puzzle", Product = "product", SlotSpin = "slot_spin", AdBlocked = "ad_blocked", GameMode = "game_mode";
inline constexpr auto Friends = "friends", AddedFriends = "added_friends";
std::string GetGameModeValue(ApplicationMode mode); // "light" or "full": without consent nobody asks
// Throws std::out_of_range for a value that isn't one of the five types with a word.
std::string GetCardTypeValue(CardType type);
}

// What was paid for in a currency of the game.
namespace AnalyticPurchaseId {
inline constexpr auto DauberByCoins = "dauber_by_coins", DauberByBingoChips = "dauber_by_bingo_chips", FrameByCoins = "frame_by_coins";
inline constexpr auto FrameByBingoChips = "frame_by_bingo_chips", BingoCardsByBingoChips = "bingo_cards_by_bingo_chips";
inline constexpr auto SlotSpinsByCoins = "slot_spins_by_coins", PowerupsByCoins = "powerups_by_coins";
}

// Where something came from.
namespace TransactionContext {
inline constexpr auto Initialization = "initialization", UpdateBonus = "update_bonus", InstallReferrer = "install_referrer", Shop = "shop";
inline constexpr auto ShopRealMoney = "shop_rm", PurchaseSuccessful = "purchase_successful", RoundReward = "round_reward", FramesTab = "frames_tab";
inline constexpr auto X2RoundReward = "x2_round_reward", FreeTimes = "free_times", BonusWheel = "bonus_wheel";
inline constexpr auto BonusWheelX2Ad = "bonus_wheel_x2_ad", EliteBonusWheel = "elite_bonus_wheel", DailyBonus = "daily_bonus";
inline constexpr auto DailyBonusCollectX2 = "daily_bonus_collect_x2", BingoAlbum = "bingo_album", Vip = "vip";
inline constexpr auto NewLevelVip = "new_level_vip", NewLevelCollectX2 = "new_level_collect_x2", FirebaseCm = "firebase_cm", FreeBingo = "free_bingo";
inline constexpr auto KittyGiftShop = "kitty_gift_shop", SlotsLevelUp = "slots_level_up", SlotsWin = "slots_win", Unknown = "unknown";
}

// Milestones.
namespace AnalyticEventsHelper {
// Sends one event for any number, unlike SendRoundsOverAnalytic, which is silent except at its
// milestones.
void SendLaunchNumberAnalytic(int launchNumber);
void SendRoundsOverAnalytic(int roundsOver);
void SendActiveOnDayAnalytic(int day); // 0 is the day of the installation
// Writes its three keys into the given object, replacing them if present, and leaves the other
// keys alone.
void AddDaysParams(boost::json::object& parameters); // days since the installation, and since the last visit; -1: unknown
}

}
