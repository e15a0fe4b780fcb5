#include "core/ApplicationManager.h"
#include "backend/PlayFabManager.h"
#include "content/DownloadManager.h"
#include "core/BingoConfig.h"
#include "core/BingoResourcesManager.h"
#include "core/BingoTagConfigChecker.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "core/ScenesManager.h"
#include "engine/Class.h"
#include "model/GameFlowManager.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"

namespace bingo {

REGISTER(ApplicationManager);

void ApplicationManager::UniqueAwake() { Owner().KeepAcrossScenes(); }

std::int64_t ApplicationManager::GetLaunchDayTime() const
{
    auto player = Player::Instance();
    return player && player->IsInitialized() ? player->GetLaunchDayTime() : 0;
}

void ApplicationManager::OnFirstFrame()
{
    auto resources = BingoResourcesManager::Instance();
    auto checker = New<BingoTagConfigChecker>(OffersManager::Instance());
    resources->Initialize(*this, checker, *checker, DownloadManager::Instance());

    config = New<BingoConfig>();
    config->Initialize(*resources);
    GameContext::BingoConfig = config;

    auto player = Player::Instance();
    player->Initialize(*config, false);
    gameFlow = resources->LoadGlobalGameFlow();
    GameContext::GameFlow = gameFlow;
    auto server = PlayFabManager::Instance();
    TimeManager::Instance()->Initialize(server, PlayfabMode::Disabled);
    GameFlowManager::Instance()->Initialize(gameFlow, config, player, resources, Configuration::Instance().bundleIdentifier, server, PlayfabMode::Disabled);
    player->ReloadGames(*gameFlow);
    ScenesManager::Instance()->LoadLobby();
}

}
