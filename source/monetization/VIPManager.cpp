#include "monetization/VIPManager.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(VIPManager);

void VIPManager::Initialize(const Managers&, Ref<Player>, PlayfabMode, Ref<BingoConfig>, Ref<GameFlow>) {}

}
