/*
 * Owns the provider of the tag configuration, passes its tags and change events on, and keeps it
 * up to date with an endless routine. Initialize has to run before tags are looked up or updating
 * starts, because both use the provider it creates.
 */
#include "core/BingoResourcesManager.h"
#include "analytics/FirebaseAnalytic.h"
#include "content/DownloadManager.h"
#include "core/Configuration.h"
#include "core/TagConfigProvider.h"
#include "engine/Class.h"
#include "engine/Resources.h"
#include "model/GameFlowReader.h"

namespace bingo {

REGISTER(BingoResourcesManager);

void BingoResourcesManager::Initialize(IFirstLaunchDayTimeProvider& player, Held<ITagConfigChecker> checker, Held<RemoteConfig> remote)
{
    provider = New<TagConfigProvider>(player, std::move(checker), std::move(remote),
        [] { auto downloads = DownloadManager::Instance(); return downloads && downloads->CanLoad(); },
        [this](std::function<Routine()> routine) { DownloadManager::Instance()->AddNetworkRequest(this, std::move(routine), "TagConfig"); });
    provider->Changed.Add(this, &BingoResourcesManager::OnProviderChanged);
}

const boost::json::value* BingoResourcesManager::FindTag(const std::string& tag) const { return provider->FindTag(tag); }
void BingoResourcesManager::OnProviderChanged() { Changed(); }

void BingoResourcesManager::StartConfigUpdating()
{
    // The flag is set in the same step as it is tested, so repeated calls never start a second
    // loop.
    if(!std::exchange(started, true)) StartRoutine(KeepUpdating());
}

Routine BingoResourcesManager::KeepUpdating()
{
    for(;;) {
        co_await Until([] { return DownloadManager::Instance()->CanLoad() && FirebaseAnalytic::IsDependenciesChecked(); });
        provider->LoadConfig();
        // The interval is read only after loading has ended, so a newly loaded value already
        // counts for this wait. Without the tag it is 5 minutes, that is 300 seconds.
        co_await Until([this] { return !provider->IsLoading(); });
        co_await RealSeconds(60 * TryGetObjectByTag<float>("update_config_interval_minutes").value_or(5));
    }
}

// Needs only the shipped settings and resources, not the provider, so it works before Initialize.
Held<GameFlow> BingoResourcesManager::LoadGlobalGameFlow() const
{
    auto& name = Configuration::Instance().gameFlow;
    auto text = Resources::Text(name);
    if(!text) throw std::runtime_error("the list of scenes (" + name + ") is missing; install the game as a whole");
    return ReadGameFlow(*text);
}

}
