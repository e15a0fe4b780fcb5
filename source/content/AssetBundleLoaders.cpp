/*
 * Loads packs from the network, the cache or the game's own files. Load only queues a routine with
 * the Cache, and the queued function holds the loader so that it lives until its turn. Within a
 * routine an error text marks failure, and later steps run only while it is empty. Ending sets
 * isDone on the way out, after which the caller reads the pack or the error.
 */
#include "content/AssetBundleLoaders.h"
#include "analytics/Analytic.h"
#include "content/AssetBundleLoadErrors.h"
#include "content/Cache.h"
#include "core/Logger.h"

namespace bingo {

using Errors = AssetBundleLoadErrors;

namespace {
constexpr double StallSeconds = 20; // then the transfer is given up, since others wait for the line
std::string PackName(const std::string& fileName) { return Files::Path(fileName).stem(); }
}

// ---- What they share

void AssetBundleLoaderBase::Dispose()
{
    webRequest = nullptr;
    assetBundle = nullptr;
}

// Failures don't leave this method as exceptions: they end up in error, which the callers test
// before they go on.
Task<> AssetBundleLoaderBase::Download()
{
    try {
        WebOptions options;
        options.file = cache->GetDownloadFilePath(fileName);
        options.stallSeconds = StallSeconds;
        isInMemory = options.file.empty();
        webRequest = New<WebRequest>(url, options);
        co_await webRequest->Done();

        // The status is looked at only if the transfer itself came through. A missing file then
        // gives "ResponseCode-404", the text of Errors::Missing.
        if(webRequest->GetResult() == WebRequest::Result::ConnectionError) error = webRequest->Error();
        else if(webRequest->GetResult() == WebRequest::Result::DataError) {
            error = Errors::DiskError;
            cache->CheckFreeSpace();
        }
        else if(webRequest->Status() != 200) error = Errors::ResponseCode + std::to_string(webRequest->Status());
        if(!error.empty() && !isInMemory) cache->DeleteDownloadedFile(fileName); // it may hold an error page
    }
    catch(const Cancelled&) { error = Errors::NullWebRequest; } // nobody wants it any more
    catch(...) { error = Describe(std::current_exception()); }
}

Task<bool> AssetBundleLoaderBase::TryStore()
{
    // A download to a file is already on the disk and only has to be committed; a body in memory
    // must be written first.
    return isInMemory ? cache->WriteAsync(fileName, Body(), required) : cache->CommitDownloadedFileAsync(fileName, required);
}

Task<> AssetBundleLoaderBase::Store()
{
    if(co_await TryStore()) co_return;
    // The first failure isn't final. This waits while the cache is blocked, then tries once more;
    // only a second failure becomes DiskError.
    co_await Until([cache = cache] { return !cache || !cache->IsCacheBlocked(); });
    if(co_await TryStore()) co_return;
    error = Errors::DiskError;
    // A pack downloaded into memory has been opened by now. It is dropped, so that an error never
    // comes together with a pack here.
    assetBundle = nullptr;
    if(!isInMemory) cache->DeleteDownloadedFile(fileName);
}

Task<Held<Pack>> AssetBundleLoaderBase::TryOpen(Task<Held<Pack>> opening, std::string fileName)
{
    // Cancellation is passed on to the caller, since it says nothing about the file. Any other
    // failure is logged and becomes null.
    try { co_return co_await opening; }
    catch(const Cancelled&) { throw; }
    catch(...) { Logger::LogError(fmt::format("{} can't be opened: {}", fileName, Describe(std::current_exception())), "ASSET_BUNDLES"); }
    co_return nullptr;
}

void AssetBundleLoaderBase::FailToOpen(const char* from) { error = fmt::format("{} {} from {}", Errors::FailedToLoad, fileName, from); }

void AssetBundleLoaderBase::Report(const std::string& event) const
{
    EventParameters parameters{{"url", url}};
    // The event for the start of a preload is sent before there can be an error, so it goes
    // without this entry.
    if(!error.empty()) parameters["error"] = error;
    Analytic::SendBugsnagEvent(event, parameters);
}

// ---- Open

void AssetBundleLoader::Load()
{
    if(cache->Exists(fileName)) cache->AddDiskRequest([self = Held(this)] { return self->LoadFromCache(); }, fileName);
    else cache->AddNetworkRequest([self = Held(this)] { return self->LoadFromInternet(); }, fileName);
}

// A damaged file is deleted, and downloaded again the next time.
Task<> AssetBundleLoader::OpenFile(const char* from)
{
    assetBundle = co_await cache->LoadFromFile(fileName, crc);
    if(assetBundle) co_return;
    FailToOpen(from);
    cache->RemoveFile(fileName);
}

Routine AssetBundleLoader::LoadFromCache()
{
    Ending ending{*this};
    co_await OpenFile("cache");
    if(!error.empty()) Report("failed_load_asset_bundle_from_cache");
    // Ending runs after this wait, so isDone turns true a frame after the result is there.
    co_await NextFrame();
}

Routine AssetBundleLoader::LoadFromInternet()
{
    // This must stay ahead of Ending: Load queues a new reading, and the loader would otherwise
    // count as done before that has run.
    if(cache->Exists(fileName)) { // it has come while this waited for its turn
        Load();
        co_return;
    }
    Ending ending{*this};
    co_await Download();
    if(error.empty() && IsInMemory()) {
        // Opened before it is stored, so a damaged body never gets into the cache.
        assetBundle = co_await TryOpen(Pack::OpenArchive(PackName(fileName), Body(), crc), fileName);
        if(!assetBundle) FailToOpen("memory");
    }
    if(error.empty()) co_await Store();
    // A download on disk goes the other way round: it is stored first and then opened from there,
    // and OpenFile removes it again if it is damaged.
    if(error.empty() && !IsInMemory()) co_await OpenFile("file");
    if(!error.empty()) Report("failed_load_asset_bundle_from_internet");
    co_await NextFrame();
}

// ---- Ahead of need

void PreloadAssetBundleLoader::Load() { cache->AddNetworkRequest([self = Held(this)] { return self->Preload(); }, fileName); }

Routine PreloadAssetBundleLoader::Preload()
{
    Ending ending{*this};
    // A pack that is already there counts as success: done, without an error and without a pack.
    if(cache->Exists(fileName)) co_return;
    Report("start_preload_asset_bundle_from_internet");
    co_await Download();
    if(error.empty()) co_await Store();
    if(!error.empty()) Report("failed_preload_asset_bundle_from_internet");
    co_await NextFrame();
}

// ---- Shipped

void LocalAssetBundleLoader::Load() { cache->AddDiskRequest([self = Held(this)] { return self->Open(); }, fileName); }

Routine LocalAssetBundleLoader::Open()
{
    Ending ending{*this};
    // The url serves as the path here. There is no checksum, and a file that fails to open is left
    // where it is.
    assetBundle = co_await TryOpen(Pack::Open(PackName(fileName), url), fileName);
    if(assetBundle) co_return;
    FailToOpen("file");
    Report("failed_load_local_asset_bundle");
}

}
