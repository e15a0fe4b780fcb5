#include "content/DownloadManager.h"
#include "content/AssetBundleLoadErrors.h"
#include "content/ICache.h"
#include "content/ILoader.h"
#include "content/IPreloadBundlesProvider.h"
#include "core/ScenesManager.h"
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

void DownloadManager::SetSettings(const CacheSettings& settings) { if(cache) cache->SetCacheSettings(settings); }
bool DownloadManager::CanLoad() const { return queue && Web::GetReachability() != Web::Reachability::None && !IsCacheBlocked(); }

// ---- Packs

void DownloadManager::RegisterAllAssetBundles(const std::map<std::string, AssetBundleData>& allBundlesByName)
{
    for(auto& [name, bundle] : allBundlesByName) allPossibleBundlesDataByUrl[bundle.Url] = bundle;
}

void DownloadManager::AddReferenceToAssetBundle(const std::string& url, const std::string&) { AssetBundleLoaded(url, AssetBundleLoadErrors::UnknownBundle); }
void DownloadManager::RemoveReferenceFromAssetBundle(const std::string&, const std::string&) {}
bool DownloadManager::IsAssetBundleLoaded(const std::string& url) const { return bool(FindPack(url)); }
bool DownloadManager::CanLoadBundle(const std::string&) const { return false; }
bool DownloadManager::IsFileCachedOrLocal(const std::string&) const { return false; }
Held<Pack> DownloadManager::FindPack(const std::string&) const { return {}; }
void DownloadManager::ReportMissingAsset(const std::string&, const std::string&, const std::exception_ptr&) const {}

// ---- Background preload

void DownloadManager::StartAssetBundlesPreload() { isPreloadStarted = true; }
bool DownloadManager::IsNeedToPreloadAssetBundle(const std::string& url) const { return !IsAssetBundleLoaded(url); }

bool DownloadManager::IsGameBundlesPreloaded(const Game& game) const
{
    auto urls = game.GetAllAssetBundles();
    return std::none_of(urls.begin(), urls.end(), [this](auto& url) { return IsNeedToPreloadAssetBundle(url); });
}

float DownloadManager::GetAssetBundlePreloadProgress(const std::string& url) const { return IsNeedToPreloadAssetBundle(url) ? 0 : 1; }

void DownloadManager::MoveBundleToPreloadTop(const std::string& url) { preloadProvider->MoveBundleToPreloadTop(url); }
void DownloadManager::AddAdditionalBundle(const AssetBundleObject& bundle, bool required) { preloadProvider->AddAdditionalBundle(bundle, required); }
void DownloadManager::AddAdditionalBundleToPreload(const AssetBundleObject& bundle) { preloadProvider->AddAdditionalBundleToPreload(bundle); }
void DownloadManager::RemoveAdditionalBundle(const AssetBundleObject& bundle) { preloadProvider->RemoveAdditionalBundle(bundle); }
void DownloadManager::UpdateBundles() { preloadProvider->UpdateBundles(); }
void DownloadManager::SetCurrentGame(Ref<Game> game) { preloadProvider->SetCurrentGame(game); }
void DownloadManager::SetHighPriorityBundles(const std::vector<AssetBundleObject>& bundles) { preloadProvider->SetHighPriorityBundles(bundles); }

// ---- The disk cache, and other transfers

ICache& DownloadManager::GetCache() const { return *cache; }
bool DownloadManager::IsCacheBlocked() const { return cache && cache->IsCacheBlocked(); }
Event<>& DownloadManager::CacheUnblocked() const { return cache->CacheUnblocked; }
Held<ILoader> DownloadManager::GetImageLoader(const std::string& url, bool saveToCache) { return cache->GetImageLoader(url, saveToCache); }

void DownloadManager::AddNetworkRequest(Ref<Component> host, std::function<Routine()> routine, const std::string& name)
{
    queue->AddNetworkRequest(New<CoroutineRequest>(host, std::move(routine), name));
}

}
