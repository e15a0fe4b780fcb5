#include "progression/QuestManager.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(QuestManager);

void QuestManager::Initialize(const Managers&, Ref<Player>, Ref<GameFlow>, Ref<BingoConfig>, Ref<IAnalyticHelper>) {}

}
