#include "content/DownloadManager.h"
#include "core/ApplicationConfig.h"
#include "engine/Class.h"
#include "engine/Web.h"

namespace bingo {

REGISTER(DownloadManager);

Task<> DownloadManager::Initialize(Ref<IAnalyticHelper>, Ref<ScenesManager>, std::vector<std::string>, CacheSettings, Ref<ResourcesQueue> resourcesQueue,
    Ref<PrivacyPolicyManager>, ApplicationMode)
{
    queue = resourcesQueue;
    co_return;
}

void DownloadManager::SetSettings(const CacheSettings&) {}
bool DownloadManager::CanLoad() const { return queue && Web::GetReachability() != Web::Reachability::None; }

void DownloadManager::AddNetworkRequest(Ref<Component> host, std::function<Routine()> routine, const std::string& name)
{
    queue->AddNetworkRequest(New<CoroutineRequest>(host, std::move(routine), name));
}

void DownloadManager::AddReferenceToAssetBundle(const std::string& url, const std::string&) { AssetBundleLoaded(url, "no pack can be downloaded"); }
void DownloadManager::RemoveReferenceFromAssetBundle(const std::string&, const std::string&) {}

}
