#include "backend/PlayFabManager.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(PlayFabManager);

}
