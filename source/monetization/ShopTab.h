#pragma once
#include "engine/Common.h"

namespace bingo {

// What the shop is opened for.
enum class ShopTab { Coins, Bingos, Boosters, DaubHints, AutoDaub, Keys, ExtraTime, X2Xp, X2Puzzles, MagicBalls, Subscriptions };
BOOST_DESCRIBE_ENUM(ShopTab, Coins, Bingos, Boosters, DaubHints, AutoDaub, Keys, ExtraTime, X2Xp, X2Puzzles, MagicBalls, Subscriptions)

// Places where the player lacks just one thing. Purchases there are counted apart from those in the normal shop.
enum class SpecialShopPlaces { None, EquipPowerups, MagicBall };

}
