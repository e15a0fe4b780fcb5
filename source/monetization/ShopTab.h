#pragma once
#include "engine/Common.h"

namespace bingo {

// What the shop is opened for.
enum class ShopTab { Coins, Bingos, Boosters, DaubHints, AutoDaub, Keys, ExtraTime, X2Xp, X2Puzzles, MagicBalls, Subscriptions };
BOOST_DESCRIBE_ENUM(ShopTab, Coins, Bingos, Boosters, DaubHints, AutoDaub, Keys, ExtraTime, X2Xp, X2Puzzles, MagicBalls, Subscriptions)

// Where a player stands who lacks just one thing. His purchase is told from those of who strolls through the shop.
enum class SpecialShopPlaces { None, EquipPowerups, MagicBall };

}
