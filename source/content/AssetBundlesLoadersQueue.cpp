/*
 * Loads the packs that a screen asks for, one at a time, and holds a reference to each under its
 * own guid. AddUrl fills the line and starts LoadAll, which picks a url, adds the reference and
 * waits until OnAssetBundleLoaded clears currentDownloadingBundle. Success moves the url to
 * loadedBundles and raises Loaded; failure puts it back at the end of the line. The awaitable
 * methods are built on these events.
 */
#include "content/AssetBundlesLoadersQueue.h"
#include "analytics/Analytic.h"
#include "core/AssetBundleObject.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Codecs.h"

namespace bingo {

REGISTER(AssetBundlesLoadersQueue);

void AssetBundlesLoadersQueue::OnCreated()
{
    guid = NewGuid();
    downloadManager = DownloadManager::Instance();
    downloadManager->AssetBundleLoaded.Add(this, &AssetBundlesLoadersQueue::OnAssetBundleLoaded);
    downloadManager->AssetBundlePreloaded.Add(this, &AssetBundlesLoadersQueue::OnAssetBundlePreloaded);
}

void AssetBundlesLoadersQueue::OnDestroyed()
{
    if(!downloadManager) return;
    // The routine runs on the download manager and uses this object, so it has to be stopped by
    // hand.
    StopRoutine(loading);
    for(auto& url : std::exchange(loadedBundles, {})) downloadManager->RemoveReferenceFromAssetBundle(url, guid);
    // A pack still on its way has its reference too, though it isn't in loadedBundles yet.
    if(!currentDownloadingBundle.empty()) downloadManager->RemoveReferenceFromAssetBundle(std::exchange(currentDownloadingBundle, {}), guid);
}

void AssetBundlesLoadersQueue::AddUrl(const std::string& url)
{
    if(std::find(urls.begin(), urls.end(), url) != urls.end()) return;
    urls.push_back(url);
    // A running routine looks at the line again on every pass, so it finds the new url by itself.
    if(!loading || loading->IsDone()) loading = downloadManager->StartRoutine(LoadAll()); // it goes on while the screen is hidden
}

void AssetBundlesLoadersQueue::RemoveUrl(const std::string& url)
{
    std::erase(urls, url);
    // The reference is given back only if this queue held the pack, and so only once.
    if(loadedBundles.erase(url)) downloadManager->RemoveReferenceFromAssetBundle(url, guid);
}

Routine AssetBundlesLoadersQueue::LoadAll()
{
    while(!urls.empty()) {
        // Waiting on every pass keeps the loop from spinning within one frame when no url can be
        // answered.
        co_await NextFrame();
        // Takes the first url that can be answered, not simply the first, so a pack at rest after
        // a failure doesn't hold up those behind it.
        auto next = std::find_if(urls.begin(), urls.end(), [this](auto& url) { return CanBeAnswered(url); });
        if(next == urls.end()) continue;
        auto url = *next;
        urls.erase(next);
        if(IsAssetBundlesLoaded(url)) {
            RaiseLoaded(url);
            continue;
        }
        // Set before the reference is added, so that an answer during that call would be
        // recognised too.
        currentDownloadingBundle = url;
        downloadManager->AddReferenceToAssetBundle(url, guid);
        while(!currentDownloadingBundle.empty()) co_await NextFrame();
    }
}

bool AssetBundlesLoadersQueue::CanBeAnswered(const std::string& url) const
{
    if(IsAssetBundlesLoaded(url)) return true;
    // After a failure at second 100 of the game clock, the url is passed over until 100 +
    // RestSeconds.
    if(auto failed = failedAt.find(url); failed != failedAt.end() && clocks.Game() < failed->second + RestSeconds) return false;
    // When the manager can't load, only packs already on the device get their turn.
    return downloadManager->CanLoad() ? downloadManager->CanLoadBundle(url) : downloadManager->IsFileCachedOrLocal(url);
}

void AssetBundlesLoadersQueue::OnAssetBundleLoaded(const std::string& url, const std::string& error)
{
    // Answers about packs that this queue isn't waiting for are ignored.
    if(url != currentDownloadingBundle) return;
    currentDownloadingBundle.clear();
    if(error.empty()) {
        failedAt.erase(url);
        loadedBundles.insert(url);
        return RaiseLoaded(url);
    }
    // The url rests and goes to the end of the line. Its reference is given back because LoadAll
    // adds a new one at the next try.
    failedAt[url] = clocks.Game();
    urls.push_back(url);
    downloadManager->RemoveReferenceFromAssetBundle(url, guid);
}

// A view that fails doesn't affect the others.
void AssetBundlesLoadersQueue::RaiseLoaded(const std::string& url)
{
    Loaded.RaiseGuarded([&](const std::exception_ptr&) {
        Analytic::ReportError("error_bundle_loaded", fmt::format("Failed to show what came with {}:", url), "ASSET_BUNDLES");
    }, url);
}

// ---- Packs that can be awaited

Task<> AssetBundlesLoadersQueue::WaitForBundleAsync(std::string url, CancelToken token)
{
    if(IsAssetBundlesLoaded(url)) co_return;
    // The wait ends with the caller's token or with this object, whichever comes first. A failed
    // download doesn't end it: the url is queued again, and the loop below goes on until the pack
    // is loaded.
    CancelSource ended(token);
    auto withThis = DestroyToken().OnCancelled([&] { ended.Cancel(); });
    AddUrl(url);
    while(!IsAssetBundlesLoaded(url)) co_await Loaded.Next(ended.Token());
}

Task<> AssetBundlesLoadersQueue::WaitForBundleCachedAsync(std::string url, CancelToken token)
{
    // Unlike WaitForBundleAsync this doesn't queue the url; something else has to start the
    // preload.
    CancelSource ended(token);
    auto withThis = DestroyToken().OnCancelled([&] { ended.Cancel(); });
    while(!downloadManager->IsFileCachedOrLocal(url)) co_await BundlePreloaded.Next(ended.Token());
}

Task<Mould> AssetBundlesLoadersQueue::LoadGameObjectAsync(std::string assetName, std::string url, CancelToken token)
{
    // Callers get an empty Mould both for cancellation and for failure, but only a failure is
    // reported.
    try {
        co_await WaitForBundleAsync(url, token);
        co_return LoadAssetFromAssetBundle(assetName, url);
    }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError("error_load_gameobject", fmt::format("Failed to load {} from {}:", assetName, url), "ASSET_BUNDLES"); }
    co_return Mould();
}

Task<> ShowArt(Ref<Component> host, std::string name, AssetBundleObject pack, Ref<SceneObject> parent, Ref<SceneObject> sign)
{
    if(pack.Url.empty()) co_return;
    auto art = co_await host->GetAbove<AssetBundlesLoadersQueue>()->LoadGameObjectAsync(name, pack.Url, host->DestroyToken());
    // The parent may have gone during the wait, so it is checked only now.
    if(!art || !parent) co_return;
    AddChild(art, parent);
    // The sign is hidden last and stays visible if the art didn't come.
    if(sign) sign->SetActive(false);
}

}
