#pragma once
#include "engine/Common.h"

namespace bingo {

enum class ApplicationMode;
enum class CardType;

// The words that the analytics know things by.
namespace AnalyticItem {
inline constexpr auto Xp = "xp", Coins = "coins", BingoChips = "bingo_chips", Keys = "keys", ExtraTimes = "extra_times";
inline constexpr auto PowerUps = "power_ups", MagicBalls = "magic_balls", EliteSpins = "elite_spins", Puzzle = "puzzle";
inline constexpr auto AutoDaub = "auto_daub", DaubHint = "daub_hint", X2Puzzle = "x2_puzzle", X2Xp = "x2_xp";
inline constexpr auto Frame = "frame", Dauber = "dauber", BingoCard = "bingo_card", SlotSpin = "slot_spin", Product = "product";
inline constexpr auto Friends = "friends", AddedFriends = "added_friends", GameMode = "game_mode", AdBlocked = "ad_blocked";
std::string GetCardTypeValue(CardType type);
std::string GetGameModeValue(ApplicationMode mode);
}

// What was paid for in a currency of the game.
namespace AnalyticPurchaseId {
inline constexpr auto SlotSpinsByCoins = "slot_spins_by_coins", PowerupsByCoins = "powerups_by_coins";
inline constexpr auto DauberByCoins = "dauber_by_coins", DauberByBingoChips = "dauber_by_bingo_chips";
inline constexpr auto FrameByCoins = "frame_by_coins", FrameByBingoChips = "frame_by_bingo_chips";
inline constexpr auto BingoCardsByBingoChips = "bingo_cards_by_bingo_chips";
}

// Where something came from.
namespace TransactionContext {
inline constexpr auto Unknown = "unknown", Initialization = "initialization", UpdateBonus = "update_bonus";
inline constexpr auto InstallReferrer = "install_referrer", PushMessage = "firebase_cm";
inline constexpr auto Shop = "shop", ShopRealMoney = "shop_rm", PurchaseSuccessful = "purchase_successful";
inline constexpr auto RoundReward = "round_reward", X2RoundReward = "x2_round_reward", FreeBingo = "free_bingo", FreeTimes = "free_times";
inline constexpr auto BonusWheel = "bonus_wheel", BonusWheelX2Ad = "bonus_wheel_x2_ad", EliteBonusWheel = "elite_bonus_wheel";
inline constexpr auto DailyBonus = "daily_bonus", DailyBonusCollectX2 = "daily_bonus_collect_x2", BingoAlbum = "bingo_album";
inline constexpr auto Vip = "vip", NewLevelVip = "new_level_vip", NewLevelCollectX2 = "new_level_collect_x2";
inline constexpr auto SlotsLevelUp = "slots_level_up", SlotsWin = "slots_win", KittyGiftShop = "kitty_gift_shop";
}

// Milestones.
namespace AnalyticEventsHelper {
void SendLaunchNumberAnalytic(int launchNumber);
void SendRoundsOverAnalytic(int roundsOver);
void SendActiveOnDayAnalytic(int day); // 0 is the day of the installation
}

}
