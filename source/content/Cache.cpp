/*
 * Stores downloaded files in one folder and deletes those that aren't required when the cache or
 * the disk gets too full. A new file passes three steps: MakeRoom, writing or moving it into
 * place, and the entry in the list, which alone makes it count. If there is no room, the cache is
 * blocked until CheckBlockedState finds enough. It also chooses the loaders for packs and images,
 * and passes their work to the resources queue. Initialize has to finish before any of this.
 */
#include "content/Cache.h"
#include "analytics/Analytic.h"
#include "content/AssetBundleLoaders.h"
#include "content/FileUtility.h"
#include "content/ImageLoader.h"
#include "engine/Class.h"
#include "engine/Pack.h"
#include "system/PrivacyPolicyManager.h"

namespace bingo {

REGISTER(Cache);

Task<> Cache::Initialize(std::vector<std::string> localBundles, CacheSettings newSettings, Ref<ResourcesQueue> queue)
{
    localAssetBundles = {localBundles.begin(), localBundles.end()};
    co_await statistic->InitializeAsync();
    // Needs the list that was just read: while Exists knows no file, this would delete the whole
    // cache.
    DeleteUnknownFiles();
    resourcesQueue = queue;
    settings = newSettings;
}

// Deletes unfinished downloads, and files that are missing in a damaged list.
void Cache::DeleteUnknownFiles()
{
    // With an error code, a folder that doesn't exist yet gives an empty loop instead of an
    // exception.
    std::error_code ignored;
    for(auto& entry : std::filesystem::directory_iterator(cacheFolder, ignored)) if(!Exists(entry.path().filename())) Files::Delete(entry.path());
}

// ---- Room

Cache::MemoryState Cache::StateWith(float size, float sizeToWrite) const
{
    // The size counts against the cache's limit, sizeToWrite against the free disk space. With 90
    // MB occupied and a limit of 100, a file of 15 MB is too big, however empty the disk is.
    if(OccupiedSize() + size > float(settings.MaxCacheSize)) return MemoryState::CacheIsTooBig;
    float rest = float(GetFreeSpace()) - sizeToWrite;
    if(rest > float(settings.LowDiskSpaceSize)) return MemoryState::Ok;
    return rest > float(settings.MinFreeDiskSpace) ? MemoryState::LowDiskSpace : MemoryState::NotEnoughDiskSpace;
}

Cache::MemoryState Cache::MakeRoom(float size, float sizeToWrite)
{
    std::set<std::string> stuck; // files that can't be deleted
    for(;;) {
        auto state = StateWith(size, sizeToWrite);
        // Files are deleted while space is merely low, too, not only when the new file wouldn't
        // fit.
        auto fileName = state == MemoryState::Ok ? std::nullopt : statistic->TryGetFileToRemove(stuck);
        if(!fileName) return state;
        RemoveFile(*fileName);
        // RemoveFile keeps the entry when deleting fails. Without this set the same name would be
        // chosen again and the loop wouldn't end.
        if(Exists(*fileName)) stuck.insert(*fileName);
    }
}

bool Cache::HasRoom(MemoryState state)
{
    if(state == MemoryState::Ok || state == MemoryState::LowDiskSpace) return true;
    // Each failure raises the event again, even if the cache is blocked already.
    isCacheBlocked = true;
    NotEnoughDiskSpace();
    return false;
}

// With sizes of 0 this judges the present state alone, but it can still delete files and block the
// cache.
void Cache::CheckFreeSpace() { HasRoom(MakeRoom(0, 0)); }

void Cache::CheckBlockedState()
{
    // The reserve must fit both into the cache and on the disk, and low space isn't enough, so the
    // cache isn't blocked again by the next small file. Nothing is deleted here.
    auto needed = float(settings.MinFreeSpaceToUnblock);
    if(!isCacheBlocked || StateWith(needed, needed) != MemoryState::Ok) return;
    isCacheBlocked = false;
    CacheUnblocked();
}

// ---- Files

Files::Path Cache::PathOf(const std::string& fileName) const
{
    // A name such as "../x" ends here with an exception. WriteAsync turns it into a reported
    // failure; LoadFromFile lets it through to its caller.
    if(!AssetBundlesStatistic::IsPlainName(fileName)) throw std::runtime_error(fmt::format("\"{}\" is no file name", fileName));
    return cacheFolder / fileName;
}

// The list holds names without this suffix, so what is left of a broken download is deleted at the
// next start.
Files::Path Cache::PartialPathOf(const std::string& fileName) const { return PathOf(fileName + ".part"); }

Task<Held<Pack>> Cache::LoadFromFile(std::string fileName, std::uint32_t crc)
{
    // Moves the file to the back of the deletion order before it is opened, even if opening fails.
    statistic->MarkFileAsUsed(fileName);
    return AssetBundleLoaderBase::TryOpen(Pack::Open(Files::Path(fileName).stem(), PathOf(fileName), crc), fileName);
}

Task<bool> Cache::WriteAsync(std::string fileName, std::string data, bool required)
{
    // Taken before the data is moved away. Whole kilobytes count: 1572864 bytes are 1536 KB or 1.5
    // MB, and less than 1024 bytes count as 0.
    float size = GetSizeInMegabytes(data.size());
    auto state = MakeRoom(size, size);
    if(!HasRoom(state)) co_return false;
    try {
        co_await FileUtility::WriteAllBytesAsync(PathOf(fileName), std::move(data));
        // Listed only once it is written, so a failed write doesn't count as cached.
        statistic->AddFile(fileName, size, required);
    }
    catch(const Cancelled&) { throw; }
    catch(...) {
        Analytic::ReportError("error_cache_write", "Failed to write file " + fileName + " to cache", "CACHE");
        co_return false;
    }
    if(state == MemoryState::LowDiskSpace) LowDiskSpace();
    co_return true;
}

std::string Cache::GetDownloadFilePath(const std::string& fileName)
{
    std::error_code failure;
    std::filesystem::create_directories(cacheFolder, failure);
    // A folder that exists already is no failure.
    if(!failure) return PartialPathOf(fileName).string();
    Logger::LogError(fmt::format("Failed to create cache folder {}: {}", cacheFolder.string(), failure.message()), "CACHE");
    return {};
}

Task<bool> Cache::CommitDownloadedFileAsync(std::string fileName, bool required)
{
    auto part = PartialPathOf(fileName);
    if(!Files::Exists(part)) {
        Logger::LogError("Downloaded file not found: " + part.string(), "CACHE");
        co_return false;
    }
    float size = GetSizeInMegabytes(std::filesystem::file_size(part));
    // The part file takes up its disk space already, so only the cache's limit has to allow for
    // it. If there is no room, the part file stays until DeleteDownloadedFile or the next start.
    auto state = MakeRoom(size, 0);
    if(!HasRoom(state)) co_return false;
    try {
        Files::Move(part, PathOf(fileName)); // replaces a former one
        statistic->AddFile(fileName, size, required);
    }
    catch(...) {
        // Nothing is awaited in this block, so unlike WriteAsync it has no case for Cancelled.
        Analytic::ReportError("error_cache_commit", "Failed to commit downloaded file " + fileName + " to cache", "CACHE");
        co_return false;
    }
    if(state == MemoryState::LowDiskSpace) LowDiskSpace();
    co_return true;
}

void Cache::DeleteDownloadedFile(const std::string& fileName)
{
    std::error_code failure;
    auto part = PartialPathOf(fileName);
    std::filesystem::remove(part, failure);
    // A part file that doesn't exist sets no error, so nothing is logged then.
    if(failure) Logger::LogError(fmt::format("Failed to delete part-file {}: {}", part.string(), failure.message()), "CACHE");
}

void Cache::RemoveFile(const std::string& fileName)
{
    std::error_code failure;
    auto path = PathOf(fileName);
    bool isRemoved = std::filesystem::remove(path, failure);
    // The entry stays when deleting fails, because the file still takes up space. If the file was
    // gone already, the entry is dropped all the same.
    if(failure) return Logger::LogError(fmt::format("Failed to remove file {} {}", fileName, failure.message()), "CACHE");
    if(!isRemoved) Logger::LogError("File not exists " + path.string(), "CACHE");
    statistic->RemoveFile(fileName);
}

// ---- Packs

void Cache::UpdateBundlesRequirement(const std::map<std::string, AssetBundleData>& allBundles)
{
    // The names come as a separate vector, so RemoveFile may change the list during the loop.
    for(auto& fileName : statistic->UpdateBundlesRequirement(allBundles)) RemoveFile(fileName);
}

bool Cache::HasConsent(const AssetBundleData& bundle) const
{
    auto consents = PrivacyPolicyManager::Instance();
    // Without a privacy manager, a pack that needs consent counts as refused.
    return !bundle.NeedConsentForDownload() || (consents && consents->HasFileConsent(bundle.FileName));
}

bool Cache::CanLoadBundle(const AssetBundleData& bundle) const { return HasConsent(bundle) || IsFileCachedOrLocal(bundle.FileName); }

Held<ILoader> Cache::TryGetAssetBundleLoader(const AssetBundleData& bundle, bool preload)
{
    // Comes first, so a preload needs consent even for a pack that is cached or shipped. Otherwise
    // a shipped pack needs none, and a cached one passes through CanLoadBundle.
    if(preload) return HasConsent(bundle) ? New<PreloadAssetBundleLoader>(this, bundle) : nullptr;
    if(localAssetBundles.contains(bundle.FileName)) {
        auto shipped = Resources::Find("packs/" + bundle.FileName);
        return New<LocalAssetBundleLoader>(this, shipped ? shipped->file.string() : "", bundle.FileName);
    }
    return CanLoadBundle(bundle) ? New<AssetBundleLoader>(this, bundle) : nullptr;
}

Held<ILoader> Cache::GetImageLoader(const std::string& url, bool save) { return New<ImageLoader>(this, url, save); }

void Cache::AddDiskRequest(std::function<Routine()> routine, const std::string& requestName)
{
    // The queue is set at the end of Initialize, so requests can only be added after that.
    resourcesQueue->AddDiskRequest(New<CoroutineRequest>(this, std::move(routine), requestName));
}

void Cache::AddNetworkRequest(std::function<Routine()> routine, const std::string& requestName)
{
    resourcesQueue->AddNetworkRequest(New<CoroutineRequest>(this, std::move(routine), requestName));
}

}
