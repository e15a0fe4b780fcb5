#include "companion/AICompanionManager.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(AICompanionManager);

}
