#include "backend/PlayFabManager.h"
#include "core/PersistenceManager.h"
#include "core/ScenesManager.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(PlayFabManager);

void PlayFabManager::Initialize(float, Ref<Player>, Ref<PopupsManager>, Ref<LoadingScreen>, Ref<BingoConfig>, PlayfabMode)
{
    ScenesManager::Instance()->LoadLobby();
}

Task<> PlayFabManager::DeleteAccount()
{
    PersistenceManager::BlockWriteAndDeleteAll();
    return Done();
}

}
