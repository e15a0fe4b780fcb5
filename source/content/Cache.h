#pragma once
#include "content/AssetBundlesStatistic.h"
#include "content/ICache.h"

namespace bingo {

// Keeps downloaded content packs on the device, within the limits of the settings. Files that needn't stay make room for
// new ones; when that isn't enough, the cache is blocked until the player has freed some space.
class Cache : public Component, public ICache {
public:
    Task<> Initialize(std::vector<std::string> localBundles, CacheSettings settings, Ref<ResourcesQueue> queue, Ref<PrivacyPolicyManager> privacyPolicy) override;
    const CacheSettings& GetCacheSettings() const override { return settings; }
    void SetCacheSettings(const CacheSettings& value) override { settings = value; }
    float OccupiedSize() const override { return statistic->StatisticalSize(); }
    bool IsCacheBlocked() const override { return isCacheBlocked; }
    void CheckBlockedState() override;
    void CheckFreeSpace() override;

    bool Exists(const std::string& fileName) const override { return statistic->Exists(fileName); }
    bool IsFileCachedOrLocal(const std::string& fileName) const override { return Exists(fileName) || localAssetBundles.contains(fileName); }
    Task<Held<Pack>> LoadFromFile(std::string fileName, std::uint32_t crc) override;
    Task<bool> WriteAsync(std::string fileName, std::string data, bool required) override;
    std::string GetDownloadFilePath(const std::string& fileName) override;
    Task<bool> CommitDownloadedFileAsync(std::string fileName, bool required) override;
    void DeleteDownloadedFile(const std::string& fileName) override;
    void RemoveFile(const std::string& fileName) override;

    void UpdateBundlesRequirement(const std::map<std::string, AssetBundleData>& allBundles) override;
    bool CanLoadBundle(const AssetBundleData& bundle) const override;
    Held<ILoader> TryGetAssetBundleLoader(const AssetBundleData& bundle, bool preload) override;
    Held<ILoader> GetImageLoader(const std::string& url, bool save) override;

    void AddDiskRequest(std::function<Routine()> routine, const std::string& requestName) override;
    void AddNetworkRequest(std::function<Routine()> routine, const std::string& requestName) override;

    static float GetSizeInMegabytes(std::uintmax_t bytes) { return float(bytes / 1024) / 1024; }
    static int GetFreeSpace() { return int(std::min<std::int64_t>(Files::FreeMegabytes(Files::DataFolder()), INT_MAX)); }

private:
    enum class MemoryState { Ok, CacheIsTooBig, LowDiskSpace, NotEnoughDiskSpace };
    void DeleteUnknownFiles();
    MemoryState StateWith(float size, float sizeToWrite) const; // what lies on the disk already needn't be written
    MemoryState MakeRoom(float size, float sizeToWrite);        // by removing what needn't stay
    bool HasRoom(MemoryState state); // else the cache is blocked
    bool HasConsent(const AssetBundleData& bundle) const;
    Files::Path PathOf(const std::string& fileName) const; // the one way from a name to a path
    Files::Path PartialPathOf(const std::string& fileName) const;

    const Held<AssetBundlesStatistic> statistic = New<AssetBundlesStatistic>();
    const Files::Path cacheFolder = Files::DataFolder() / "data";
    std::set<std::string> localAssetBundles;
    CacheSettings settings;
    Ref<ResourcesQueue> resourcesQueue;
    Ref<PrivacyPolicyManager> privacyPolicyManager;
    bool isCacheBlocked = false;

    BOOST_DESCRIBE_CLASS(Cache, (Component), (), (), ())
};

}
