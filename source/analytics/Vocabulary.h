#pragma once
#include "engine/Common.h"

namespace bingo {

enum class CardType;

// The words that the analytics know things by.
namespace AnalyticItem {
inline constexpr auto Coins = "coins", BingoChips = "bingo_chips", Keys = "keys", ExtraTimes = "extra_times", PowerUps = "power_ups";
inline constexpr auto MagicBalls = "magic_balls", EliteSpins = "elite_spins", AutoDaub = "auto_daub", DaubHint = "daub_hint";
inline constexpr auto X2Puzzle = "x2_puzzle", X2Xp = "x2_xp", Frame = "frame", Dauber = "dauber", BingoCard = "bingo_card";
std::string GetCardTypeValue(CardType type);
}

// What was paid for in a currency of the game.
namespace AnalyticPurchaseId {
inline constexpr auto DauberByCoins = "dauber_by_coins", DauberByBingoChips = "dauber_by_bingo_chips", FrameByCoins = "frame_by_coins";
inline constexpr auto FrameByBingoChips = "frame_by_bingo_chips", BingoCardsByBingoChips = "bingo_cards_by_bingo_chips";
}

// Where something came from.
namespace TransactionContext {
inline constexpr auto Initialization = "initialization", UpdateBonus = "update_bonus", InstallReferrer = "install_referrer", Shop = "shop";
inline constexpr auto ShopRealMoney = "shop_rm", PurchaseSuccessful = "purchase_successful", RoundReward = "round_reward";
inline constexpr auto X2RoundReward = "x2_round_reward", FreeTimes = "free_times", BonusWheel = "bonus_wheel";
inline constexpr auto BonusWheelX2Ad = "bonus_wheel_x2_ad", EliteBonusWheel = "elite_bonus_wheel", DailyBonus = "daily_bonus";
inline constexpr auto DailyBonusCollectX2 = "daily_bonus_collect_x2", BingoAlbum = "bingo_album", Vip = "vip";
inline constexpr auto NewLevelCollectX2 = "new_level_collect_x2";
}

// Milestones.
namespace AnalyticEventsHelper {
void SendLaunchNumberAnalytic(int launchNumber);
void SendRoundsOverAnalytic(int roundsOver);
void SendActiveOnDayAnalytic(int day); // 0 is the day of the installation
}

}
