#include "companion/AICompanionManager.h"
#include "companion/language/AIService.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(AICompanionManager);

void AICompanionManager::Initialize(Mode newMode, bool mayUseHostedModel)
{
    mode = newMode;
    if(mode == Mode::Active) AIService::Instance()->EnsureInitializedForActiveAsync(mayUseHostedModel).Forget();
}

}
