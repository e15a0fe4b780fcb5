#pragma once
#include "engine/Common.h"

namespace bingo {

// The places in the game where an offer or an advertisement can come up. Their names stand in the configuration, their
// numbers in the offers' database. Places that no screen uses are opened by a button of another offer.
enum class ScenarioLocation {
    ReturnToLobby, LevelUp, FinishWheelMinigame, MoreGames, FreeCoins, CloseShop,
    Tray, // behind the icon of an offer that still runs
    FreeCoinsVIP, LevelUpVIP, CloseShopVIP, VIP, GameRoundOver, AppLaunchPlayfabSynced, Test, WatchAdToPlayExoticBingo, VIPExotic,
    FreeBingoChips, SaleLobbyButton, FreeDaubHints, FreeDaubHintsVIP, FreeExtraTimeShop, FreeExtraTimePopup, GameRoundOverExotic, LevelUpExotic,
    FreePowerups, FreePowerupsVIP, InviteFriends, SlotNotEnoughCoins, SlotsLevelUp, X2RoundRewards, MissedYesterday, DailyBonusCollectX2,
    NewLevelCollectX2, FreeStickers
};
BOOST_DESCRIBE_ENUM(ScenarioLocation, ReturnToLobby, LevelUp, FinishWheelMinigame, MoreGames, FreeCoins, CloseShop, Tray, FreeCoinsVIP, LevelUpVIP,
    CloseShopVIP, VIP, GameRoundOver, AppLaunchPlayfabSynced, Test, WatchAdToPlayExoticBingo, VIPExotic, FreeBingoChips, SaleLobbyButton,
    FreeDaubHints, FreeDaubHintsVIP, FreeExtraTimeShop, FreeExtraTimePopup, GameRoundOverExotic, LevelUpExotic, FreePowerups,
    FreePowerupsVIP, InviteFriends, SlotNotEnoughCoins, SlotsLevelUp, X2RoundRewards, MissedYesterday, DailyBonusCollectX2,
    NewLevelCollectX2, FreeStickers)

}
