#include "backend/PlayFabManager.h"
#include "content/ScenesManager.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(PlayFabManager);

void PlayFabManager::Initialize() { ScenesManager::Instance()->LoadLobby(); }

Task<> PlayFabManager::DeleteAccount()
{
    PersistenceManager::BlockWriteAndDeleteAll();
    return Done();
}

}
