/*
 * Runs one endless coroutine that asks the provider for the next pack, fetches it through a loader
 * from the cache and announces the outcome by event. A pack is started only when none is being
 * loaded on demand and loading is possible at all. The running loader is published in
 * preloadBundleInformation, where on-demand downloads and progress queries find it. The other
 * methods tell how far preloading has come or pass requests on to the provider, if one is set.
 */
#include "analytics/Analytic.h"
#include "content/AssetBundleLoadErrors.h"
#include "content/DownloadManager.h"
#include "content/Cache.h"
#include "content/ILoader.h"
#include "content/IPreloadBundlesProvider.h"
#include "model/GameFlow.h"

namespace bingo {

// ---- The endless loop. What the player waits for comes first

void DownloadManager::StartAssetBundlesPreload()
{
    // The mode is tested first, so a call made without consent doesn't set the flag, and a later
    // call in another mode can still start the loop.
    if(mode == ApplicationMode::WithoutConsent || std::exchange(isPreloadStarted, true)) return;
    StartRoutine(Preload());
}

Routine DownloadManager::Preload()
{
    for(;;) {
        co_await PreloadNext(); // a failure ends this one alone
        co_await NextFrame();
    }
}

Routine DownloadManager::PreloadNext()
{
    auto bundle = preloadProvider ? preloadProvider->GetAssetBundleToPreload() : std::nullopt;
    if(bundle) co_await PreloadBundle(*bundle);
    // With nothing to fetch the provider is asked again after half a second. After a failure the
    // pause is two seconds, so a pack that keeps failing isn't retried every frame.
    if(!bundle) co_await Seconds(0.5);
    else if(!lastPreloadError.empty()) co_await Seconds(2);
}

Routine DownloadManager::PreloadBundle(AssetBundleData bundle)
{
    while(!loadingBundles.empty() || !CanLoad()) co_await NextFrame();
    // Asked again after the wait, because an on-demand load may have brought this very pack in the
    // meantime.
    if(!IsNeedToPreloadAssetBundle(bundle.Url)) co_return;
    auto tellOfConsent = [&](const char* event) { if(bundle.NeedConsentForDownload()) Analytic::SendEvent(event, {{"file", bundle.FileName}}); };
    tellOfConsent("bundle_consent_preload_started");

    // Stays in place if the cache hands out no loader, so that case takes the failure path below.
    std::string error = AssetBundleLoadErrors::NoPreloadLoader;
    if(auto loader = cache->TryGetAssetBundleLoader(bundle, true)) {
        preloadBundleInformation = {bundle.Url, loader};
        loader->Load();
        co_await Until([loader] { return loader->IsDone(); });
        // Copied before Dispose, as the loader returns its error by reference.
        error = loader->Error();
        // Withdrawn before Dispose, so that progress queries don't reach a disposed loader.
        preloadBundleInformation.reset();
        loader->Dispose();
    }
    lastPreloadError = error;
    if(error.empty()) {
        tellOfConsent("bundle_consent_preload_finished");
        AssetBundlePreloaded(bundle.Url);
    } else {
        LogFailure("Failed to preload asset bundle: {0} error: {1} networkState: {2}", bundle.FileName, error);
        AssetBundlePreloadFailed(bundle.Url);
        if(error != AssetBundleLoadErrors::Missing) AssetBundleLoadingFailed(ErrorType::InternetConnection);
    }
}

// ---- How far it has come

// A pack that no configuration names only counts as missing.
bool DownloadManager::IsNeedToPreloadAssetBundle(const std::string& url) const
{
    if(IsAssetBundleLoaded(url)) return false;
    auto known = allPossibleBundlesDataByUrl.find(url);
    if(known != allPossibleBundlesDataByUrl.end()) return !cache->IsFileCachedOrLocal(known->second.FileName);
    // insert tells whether the address is new, so each unknown pack is reported once, however
    // often it is asked about.
    if(unknownBundles.insert(url).second) Analytic::ReportError("error_check_ab", "Critical Error: Failed to check ab " + url);
    return true;
}

bool DownloadManager::IsGameBundlesPreloaded(const Game& game) const
{
    auto urls = game.GetAllAssetBundles();
    // A game without packs counts as preloaded.
    return std::none_of(urls.begin(), urls.end(), [this](auto& url) { return IsNeedToPreloadAssetBundle(url); });
}

float DownloadManager::GetAssetBundlePreloadProgress(const std::string& url) const
{
    if(preloadBundleInformation && preloadBundleInformation->AssetBundleUrl == url) return preloadBundleInformation->Loader->Progress();
    return IsNeedToPreloadAssetBundle(url) ? 0 : 1;
}

// ---- The provider decides what comes next

void DownloadManager::MoveBundleToPreloadTop(const std::string& url) { if(preloadProvider) preloadProvider->MoveBundleToPreloadTop(url); }
void DownloadManager::AddAdditionalBundle(const AssetBundleObject& bundle, bool required)
{
    if(preloadProvider) preloadProvider->AddAdditionalBundle(bundle, required);
}
void DownloadManager::AddAdditionalBundleToPreload(const AssetBundleObject& bundle)
{
    if(preloadProvider) preloadProvider->AddAdditionalBundleToPreload(bundle);
}
void DownloadManager::RemoveAdditionalBundle(const AssetBundleObject& bundle) { if(preloadProvider) preloadProvider->RemoveAdditionalBundle(bundle); }
void DownloadManager::UpdateBundles() { if(preloadProvider) preloadProvider->UpdateBundles(); }
void DownloadManager::SetCurrentGame(Ref<Game> game) { if(preloadProvider) preloadProvider->SetCurrentGame(game); }
void DownloadManager::SetHighPriorityBundles(const std::vector<AssetBundleObject>& bundles)
{
    if(preloadProvider) preloadProvider->SetHighPriorityBundles(bundles);
}

}
