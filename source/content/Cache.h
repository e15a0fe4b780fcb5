#pragma once
#include "content/AssetBundleData.h"
#include "content/AssetBundlesStatistic.h"
#include "content/RequestsQueue.h"
#include "core/ApplicationConfig.h"

namespace engine { class Pack; }

namespace bingo {

class ILoader;

// Keeps downloaded files on the device, within the limits of the settings. Files that needn't stay make room for new ones;
// when that isn't enough, the cache is blocked until the player has freed some space. All names are plain file names. Only
// files in the cache's list count as cached, whatever lies on the disk.
class Cache : public Component {
public:
    Event<> NotEnoughDiskSpace, LowDiskSpace, CacheUnblocked;

    Task<> Initialize(std::vector<std::string> localBundles, CacheSettings settings, Ref<ResourcesQueue> queue);
    void SetCacheSettings(const CacheSettings& value) { settings = value; }
    float OccupiedSize() const { return statistic->StatisticalSize(); } // megabytes
    bool IsCacheBlocked() const { return isCacheBlocked; } // after a file didn't fit, until the player has made room
    void CheckBlockedState(); // the player may have made room
    void CheckFreeSpace();    // after something couldn't be written

    // ---- Files
    bool Exists(const std::string& fileName) const { return statistic->Exists(fileName); }
    // Also true for files that ship with the game.
    bool IsFileCachedOrLocal(const std::string& fileName) const { return Exists(fileName) || localAssetBundles.contains(fileName); }
    Task<Held<Pack>> LoadFromFile(std::string fileName, std::uint32_t crc); // null when it can't be opened
    Task<bool> WriteAsync(std::string fileName, std::string data, bool required);
    // The file for an unfinished download; empty if its folder can't be made.
    std::string GetDownloadFilePath(const std::string& fileName);
    Task<bool> CommitDownloadedFileAsync(std::string fileName, bool required);
    void DeleteDownloadedFile(const std::string& fileName);
    void RemoveFile(const std::string& fileName);

    // ---- Packs
    void UpdateBundlesRequirement(const std::map<std::string, AssetBundleData>& allBundles); // by file name; others are deleted
    bool CanLoadBundle(const AssetBundleData& bundle) const;
    Held<ILoader> TryGetAssetBundleLoader(const AssetBundleData& bundle, bool preload); // null without the player's consent
    Held<ILoader> GetImageLoader(const std::string& url, bool save);

    // ---- The loaders' work, one after the other
    void AddDiskRequest(std::function<Routine()> routine, const std::string& requestName);
    void AddNetworkRequest(std::function<Routine()> routine, const std::string& requestName);

    static float GetSizeInMegabytes(std::uintmax_t bytes) { return float(bytes / 1024) / 1024; }
    static int GetFreeSpace() { return int(std::min<std::int64_t>(Files::FreeMegabytes(Files::DataFolder()), INT_MAX)); }

private:
    enum class MemoryState { Ok, CacheIsTooBig, LowDiskSpace, NotEnoughDiskSpace };
    void DeleteUnknownFiles();
    MemoryState StateWith(float size, float sizeToWrite) const; // sizeToWrite is 0 for a file that is on the disk already
    MemoryState MakeRoom(float size, float sizeToWrite);        // by deleting files that aren't required
    bool HasRoom(MemoryState state); // if not, the cache is blocked
    bool HasConsent(const AssetBundleData& bundle) const;
    Files::Path PathOf(const std::string& fileName) const; // the only way from a name to a path
    Files::Path PartialPathOf(const std::string& fileName) const;

    const Held<AssetBundlesStatistic> statistic = New<AssetBundlesStatistic>();
    const Files::Path cacheFolder = Files::DataFolder() / "data";
    std::set<std::string> localAssetBundles;
    CacheSettings settings;
    Ref<ResourcesQueue> resourcesQueue;
    bool isCacheBlocked = false;

    BOOST_DESCRIBE_CLASS(Cache, (Component), (), (), ())
};

}
