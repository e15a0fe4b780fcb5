#pragma once
#include "core/PowerUpType.h"

namespace bingo::PowerUpsHelper {

PowerUpType GetRandomPowerUp();

}
