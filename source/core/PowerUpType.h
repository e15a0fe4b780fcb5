#pragma once
#include "engine/Common.h"

namespace bingo {

// What a power-up does. The numbers are stored. Undefined is no power-up: as a reward it stands for a random one.
enum class PowerUpType { Undefined, InstantBingo, MoneyCell, DoubleXp, WildCell, DoubleWildCell, ChestCell, DoubleMoney };
BOOST_DESCRIBE_ENUM(PowerUpType, Undefined, InstantBingo, MoneyCell, DoubleXp, WildCell, DoubleWildCell, ChestCell, DoubleMoney)

inline constexpr std::array AllPowerUpTypes{PowerUpType::InstantBingo, PowerUpType::MoneyCell, PowerUpType::DoubleXp, PowerUpType::WildCell,
    PowerUpType::DoubleWildCell, PowerUpType::ChestCell, PowerUpType::DoubleMoney};

}
