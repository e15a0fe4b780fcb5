#include "round/PowerUpsHelper.h"
#include "core/MathUtility.h"

namespace bingo::PowerUpsHelper {

PowerUpType GetRandomPowerUp() { return MathUtility::SelectRandomValue(AllPowerUpTypes); }

}
