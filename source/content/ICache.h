#pragma once
#include "content/AssetBundleData.h"
#include "content/RequestsQueue.h"
#include "core/ApplicationConfig.h"

namespace engine { class Pack; }

namespace bingo {

class ILoader;
class PrivacyPolicyManager;

// The downloaded files on this device. All names are plain file names. What is cached is what its list says, not what
// lies on the disk.
class ICache {
public:
    virtual ~ICache() = default;
    Event<> NotEnoughDiskSpace, LowDiskSpace, CacheUnblocked;

    virtual Task<> Initialize(std::vector<std::string> localBundles, CacheSettings settings, Ref<ResourcesQueue> queue, Ref<PrivacyPolicyManager> privacyPolicy) = 0;
    virtual const CacheSettings& GetCacheSettings() const = 0;
    virtual void SetCacheSettings(const CacheSettings& settings) = 0;
    virtual float OccupiedSize() const = 0; // megabytes
    virtual bool IsCacheBlocked() const = 0; // a file didn't fit: until the player has made room
    virtual void CheckBlockedState() = 0; // perhaps he has
    virtual void CheckFreeSpace() = 0;    // something couldn't be written

    // ---- Files
    virtual bool Exists(const std::string& fileName) const = 0;
    virtual bool IsFileCachedOrLocal(const std::string& fileName) const = 0; // in the cache, or shipped
    virtual Task<Held<Pack>> LoadFromFile(std::string fileName, std::uint32_t crc) = 0; // nothing when it can't be opened
    virtual Task<bool> WriteAsync(std::string fileName, std::string data, bool required) = 0;
    virtual std::string GetDownloadFilePath(const std::string& fileName) = 0; // where a download goes until it is whole; none without a folder
    virtual Task<bool> CommitDownloadedFileAsync(std::string fileName, bool required) = 0;
    virtual void DeleteDownloadedFile(const std::string& fileName) = 0;
    virtual void RemoveFile(const std::string& fileName) = 0;

    // ---- Packs
    virtual void UpdateBundlesRequirement(const std::map<std::string, AssetBundleData>& allBundles) = 0; // by file name; others are deleted
    virtual bool CanLoadBundle(const AssetBundleData& bundle) const = 0;
    virtual Held<ILoader> TryGetAssetBundleLoader(const AssetBundleData& bundle, bool preload) = 0; // none without the player's consent
    virtual Held<ILoader> GetImageLoader(const std::string& url, bool save) = 0;

    // ---- The loaders' work, one after the other
    virtual void AddDiskRequest(std::function<Routine()> routine, const std::string& requestName) = 0;
    virtual void AddNetworkRequest(std::function<Routine()> routine, const std::string& requestName) = 0;
};

}
