#pragma once
#include "engine/Common.h"

namespace bingo {

// Where a purchase was begun. Its name goes to the analytics, its number is stored with the order.
enum class PurchaseSource {
    Unknown, LobbyShop, LobbyShopVIP, RoomShop, RoomShopVIP, RoomShopExotic, RoomShopRound, RoomShopRoundVIP, RoomShopRoundExotic, Inventory, Offer,
    YouNeedMoreBingoChips, YouNeedMoreExtraTime, YouNeedMoreKeys, RoomShopEquipPowerups, RoomShopVIPEquipPowerups, RoomShopExoticEquipPowerups,
    MagicBall, EliteBonusWheel, CardPower, BestSellers, StickerMarket
};
BOOST_DESCRIBE_ENUM(PurchaseSource, Unknown, LobbyShop, LobbyShopVIP, RoomShop, RoomShopVIP, RoomShopExotic, RoomShopRound, RoomShopRoundVIP,
    RoomShopRoundExotic, Inventory, Offer, YouNeedMoreBingoChips, YouNeedMoreExtraTime, YouNeedMoreKeys, RoomShopEquipPowerups,
    RoomShopVIPEquipPowerups, RoomShopExoticEquipPowerups, MagicBall, EliteBonusWheel, CardPower, BestSellers, StickerMarket)

}
