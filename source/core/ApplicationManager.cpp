#include "core/ApplicationManager.h"
#include "backend/PlayFabManager.h"
#include "content/DownloadManager.h"
#include "core/BingoConfig.h"
#include "core/BingoResourcesManager.h"
#include "core/BingoTagConfigChecker.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "core/ScenesManager.h"
#include "core/UpdateUtilities.h"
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
    queue = New<ResourcesQueue>();
    DownloadManager::Instance()->Initialize({}, ScenesManager::Instance(), Configuration::Instance().localAssetBundles, {}, queue, {}, ApplicationMode::Full).Forget();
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
    resources->Changed.Add(this, &ApplicationManager::OnConfigurationChanged);
    ScenesManager::Instance()->LevelStartLoading.Add(this, &ApplicationManager::OnLevelStartLoading);
    UpdateUtilities::SaveVersion(Configuration::Instance().applicationVersion);
    if(LocalRemoteConfig::IsProvided()) resources->StartConfigUpdating();
    ScenesManager::Instance()->LoadLobby();
}

// A round ends by the rules with which it began: what is new holds from the next way out of a lobby.
void ApplicationManager::OnLevelStartLoading()
{
    if(!hasNewConfiguration || ScenesManager::Instance()->IsGame()) return;
    hasNewConfiguration = false;
    config->Initialize(*BingoResourcesManager::Instance());
    GameFlowManager::Instance()->UpdateTags();
    Player::Instance()->ReloadGames(*gameFlow);
}

}
