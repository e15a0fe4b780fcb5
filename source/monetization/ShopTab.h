#pragma once
#include "engine/Common.h"

namespace bingo {

// What the shop is opened for.
enum class ShopTab { Coins, Bingos, Boosters, DaubHints, AutoDaub, Keys, ExtraTime, X2Xp, X2Puzzles, MagicBalls, Subscriptions };
BOOST_DESCRIBE_ENUM(ShopTab, Coins, Bingos, Boosters, DaubHints, AutoDaub, Keys, ExtraTime, X2Xp, X2Puzzles, MagicBalls, Subscriptions)

// Where a player stands who lacks just one thing. Such purchases are counted apart from those of a stroll through the shop.
enum class SpecialShopPlaces { None, EquipPowerups, MagicBall };

}
