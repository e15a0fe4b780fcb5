/*
 * Keeps the content packs that are in use, counted by reference keys per address. A first
 * reference starts a download coroutine, which gets a loader from the cache, stores the opened
 * pack and ends in Finish, where AssetBundleLoaded tells the listeners. Removing the last
 * reference closes the pack, or leaves that to OnLevelLoaded if a scene is being loaded. The packs
 * must be registered before they are referenced, as an unknown address ends in an error. Disk
 * questions go to the Cache component on the same object.
 */
#include "content/DownloadManager.h"
#include "analytics/Analytic.h"
#include "content/AssetBundleLoadErrors.h"
#include "content/Cache.h"
#include "content/ILoader.h"
#include "content/ScenesManager.h"
#include "core/UrlUtilities.h"
#include "engine/Class.h"
#include "engine/Web.h"

namespace bingo {

REGISTER(DownloadManager);

namespace { constexpr auto Source = "ASSET_BUNDLES"; }

void DownloadManager::UniqueAwake()
{
    auto own = Owner().GetOrAdd<Cache>();
    // Both disk events are passed on as AssetBundleLoadingFailed, so listeners need only that one
    // event for what the player is told.
    own->LowDiskSpace.Add(this, &DownloadManager::OnLowDiskSpace);
    own->NotEnoughDiskSpace.Add(this, &DownloadManager::OnNotEnoughDiskSpace);
    cache = own;
}

Task<> DownloadManager::Initialize(std::vector<std::string> localBundles, CacheSettings cacheSettings, Ref<ResourcesQueue> resourcesQueue,
    ApplicationMode applicationMode)
{
    queue = resourcesQueue;
    mode = applicationMode;
    if(auto scenes = ScenesManager::Instance()) scenes->LevelLoaded.Add(this, &DownloadManager::OnLevelLoaded);
    co_await cache->Initialize(std::move(localBundles), cacheSettings, resourcesQueue);
}

void DownloadManager::SetSettings(const CacheSettings& settings) { cache->SetCacheSettings(settings); }

// ---- What there is

void DownloadManager::RegisterAllAssetBundles(const std::map<std::string, AssetBundleData>& allBundlesByName)
{
    // The input is keyed by file name, this map by address. Entries from an earlier call stay
    // unless the same address comes again.
    for(auto& [name, bundle] : allBundlesByName) allPossibleBundlesDataByUrl[bundle.Url] = bundle;
    cache->UpdateBundlesRequirement(allBundlesByName);
}

Held<Pack> DownloadManager::FindPack(const std::string& url) const
{
    auto found = loadedAssetBundlesByUrl.find(url);
    // An entry can exist with a null pack, for instance while its download runs; that counts as
    // not loaded too.
    return found == loadedAssetBundlesByUrl.end() ? nullptr : found->second.AssetBundle;
}

bool DownloadManager::IsAssetBundleLoaded(const std::string& url) const { return bool(FindPack(url)); }
bool DownloadManager::IsFileCachedOrLocal(const std::string& url) const { return cache->IsFileCachedOrLocal(UrlUtilities::GetFileNameByUrl(url)); }
// The queue is null until Initialize has been called, which holds the preload loop back until
// then.
bool DownloadManager::CanLoad() const { return queue && Web::GetReachability() != Web::Reachability::None && !IsCacheBlocked(); }

bool DownloadManager::CanLoadBundle(const std::string& url) const
{
    auto known = allPossibleBundlesDataByUrl.find(url);
    return known != allPossibleBundlesDataByUrl.end() && cache->CanLoadBundle(known->second);
}

// ---- Loading

void DownloadManager::AddReferenceToAssetBundle(const std::string& url, const std::string& key)
{
    auto& loaded = loadedAssetBundlesByUrl[url];
    // The key goes in before the load starts, because Download drops a pack that nobody refers to.
    // Keys form a set: adding "A" twice and removing it once leaves no reference.
    loaded.References.insert(key);
    if(loaded.AssetBundle) Finish(url, "");
    else LoadAssetBundle(url);
}

void DownloadManager::RemoveReferenceFromAssetBundle(const std::string& url, const std::string& key)
{
    auto& loaded = loadedAssetBundlesByUrl[url];
    loaded.References.erase(key);
    auto scenes = ScenesManager::Instance();
    bool isOnTheWay = scenes && scenes->IsLoading();
    // During a scene change the pack stays open, since the new scene may refer to it again.
    // OnLevelLoaded then closes what is still without references.
    if(loaded.References.empty() && !isOnTheWay) loaded.AssetBundle = nullptr;
}

void DownloadManager::OnLevelLoaded()
{
    for(auto& [url, loaded] : loadedAssetBundlesByUrl) if(loaded.References.empty()) loaded.AssetBundle = nullptr;
}

void DownloadManager::LoadAssetBundle(const std::string& url)
{
    if(loadingBundles.contains(url)) return; // its end will be announced to everyone
    auto known = allPossibleBundlesDataByUrl.find(url);
    if(known == allPossibleBundlesDataByUrl.end()) {
        Logger::LogErrorFormat("Unknown bundle requested: {0}. Known bundles: {1}.", Source, {url, int(allPossibleBundlesDataByUrl.size())});
        Analytic::SendBugsnagEvent("unknown_asset_bundle_requested", {{"url", url}});
        return Finish(url, AssetBundleLoadErrors::UnknownBundle);
    }
    if(!cache->CanLoadBundle(known->second)) return Finish(url, AssetBundleLoadErrors::CanNotLoadBundle);
    // Marked before the routine starts, because Download removes the mark at its end and might
    // otherwise do so first.
    loadingBundles.insert(url);
    StartRoutine(Download(known->second));
}

Routine DownloadManager::Download(AssetBundleData bundle)
{
    std::string error = AssetBundleLoadErrors::NoDownloadLoader;
    try {
        // If the same pack is being preloaded, wait for that transfer instead of starting a second
        // one beside it. The two can't block each other: the preload looks at loadingBundles only
        // before it starts its loader. The lambda holds the loader itself, so it outlives the
        // reset of preloadBundleInformation.
        if(preloadBundleInformation && preloadBundleInformation->AssetBundleUrl == bundle.Url && preloadBundleInformation->Loader)
            co_await Until([preload = preloadBundleInformation->Loader] { return preload->IsDone(); });
        if(auto loader = cache->TryGetAssetBundleLoader(bundle, false)) {
            loader->Load();
            co_await Until([loader] { return loader->IsDone(); });
            error = loader->Error();
            // The pack is taken over before Dispose, which releases the loader's result.
            if(error.empty()) loadedAssetBundlesByUrl[bundle.Url].AssetBundle = loader->AssetBundle();
            // A loader can end without an error and still have no pack; listeners must not take
            // that for success.
            if(error.empty() && !loader->AssetBundle()) error = AssetBundleLoadErrors::NullAssetBundle;
            if(!error.empty()) ProcessAssetBundleLoadingError(error, loader->Url());
            loader->Dispose();
        }
    }
    catch(...) { // the pack can be asked for again
        error = Describe(std::current_exception());
        Logger::LogError(fmt::format("Failed to load asset bundle: {} error: {}", bundle.Url, error), Source);
    }
    // Outside the try block, so the address is freed after an exception as well. It also comes
    // before Finish, so a listener that asks for the pack again from inside the event can start a
    // new load.
    loadingBundles.erase(bundle.Url);

    auto& loaded = loadedAssetBundlesByUrl[bundle.Url];
    // All references were removed while the download ran. The pack is closed at once, and
    // listeners get UnloadBundle instead of the empty text that means success.
    if(loaded.AssetBundle && loaded.References.empty()) {
        loaded.AssetBundle = nullptr;
        error = AssetBundleLoadErrors::UnloadBundle;
    }
    Finish(bundle.Url, error);
}

// Everyone who waits is told, even if one of the listeners fails.
void DownloadManager::Finish(const std::string& url, const std::string& error)
{
    AssetBundleLoaded.RaiseGuarded([&](const std::exception_ptr&) {
        Analytic::ReportError("error_asset_bundle_loaded", url + " is there, and someone fails at it:", Source);
    }, url, error);
}

void DownloadManager::ProcessAssetBundleLoadingError(const std::string& error, const std::string& url)
{
    LogFailure("Failed to load asset bundle: {0} error: {1} networkState: {2}", url, error);
    // Non-network errors go to analytics alone, and a missing pack is only logged. Whatever
    // remains is shown to the player as a connection problem.
    if(AssetBundleLoadErrors::IsNonNetworkError(error))
        Analytic::SendBugsnagEvent("asset_bundle_non_network_error", {{"url", url}, {"error", error}});
    else if(error != AssetBundleLoadErrors::Missing) AssetBundleLoadingFailed(ErrorType::InternetConnection);
}

// Without a network, failures are expected and not logged.
void DownloadManager::LogFailure(const char* text, const std::string& pack, const std::string& error)
{
    auto network = Web::GetReachability();
    if(network == Web::Reachability::None) return;
    Logger::LogErrorFormat(text, Source, {pack, error, network == Web::Reachability::Carrier ? "Carrier" : "LocalNetwork"});
}

void DownloadManager::ReportMissingAsset(const std::string& assetName, const std::string& url, const std::exception_ptr& failure) const
{
    Analytic::ReportError("error_asset_from_ab", fmt::format("Failed to LoadAssetFromAssetBundle {} {}", assetName, url), Source, failure);
    Analytic::SendEvent("error_asset_from_ab_description", {{"assetName", assetName}, {"assetBundleUrl", url}});
}

// ---- The disk cache, and other transfers

Cache& DownloadManager::GetCache() const { return *cache; }
bool DownloadManager::IsCacheBlocked() const { return cache->IsCacheBlocked(); }
Event<>& DownloadManager::CacheUnblocked() const { return cache->CacheUnblocked; }
// Called on return from pause and on regained focus, where the cache may not be set yet.
void DownloadManager::CheckCache() { if(cache) cache->CheckBlockedState(); }
Held<ILoader> DownloadManager::GetImageLoader(const std::string& url, bool saveToCache) { return cache->GetImageLoader(url, saveToCache); }

void DownloadManager::AddNetworkRequest(Ref<Component> host, std::function<Routine()> routine, const std::string& name)
{
    queue->AddNetworkRequest(New<CoroutineRequest>(host, std::move(routine), name));
}

}
