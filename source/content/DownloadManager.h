#pragma once
#include "content/AssetBundleData.h"
#include "content/RequestsQueue.h"
#include "core/ApplicationModes.h"
#include "core/Singleton.h"
#include "engine/Pack.h"

namespace bingo {

class Game;
class Cache;
class ILoader;
class IPreloadBundlesProvider;
struct AssetBundleObject;
struct CacheSettings;

// Brings the content packs that rooms and screens take their art from. Code that needs a pack adds a reference under a key of
// its own, and removes it afterwards: the pack is opened for the first reference and closed after the last. Packs that ship need
// no network. Others are downloaded, ahead of need where possible, and kept on the device.
class DownloadManager : public Singleton<DownloadManager> {
public:
    enum class ErrorType { InternetConnection, NotEnoughDiskSpace, LowDiskSpace }; // what the player is told

    Task<> Initialize(std::vector<std::string> localBundles, CacheSettings cacheSettings, Ref<ResourcesQueue> resourcesQueue, ApplicationMode mode);
    void SetSettings(const CacheSettings& cacheSettings);

    // ---- Packs, by their address
    // All packs that exist, by file name.
    void RegisterAllAssetBundles(const std::map<std::string, AssetBundleData>& allBundlesByName);
    // If the pack is loaded already, AssetBundleLoaded is raised inside the call.
    void AddReferenceToAssetBundle(const std::string& url, const std::string& key);
    void RemoveReferenceFromAssetBundle(const std::string& url, const std::string& key);
    Event<const std::string&, const std::string&> AssetBundleLoaded; // its address, and an error or an empty text
    Event<ErrorType> AssetBundleLoadingFailed;

    bool IsAssetBundleLoaded(const std::string& url) const;
    bool CanLoadBundle(const std::string& url) const;       // false as long as the player's consent is missing
    bool IsFileCachedOrLocal(const std::string& url) const; // it needs no network
    ApplicationMode Mode() const { return mode; }
    bool CanLoad() const;                                   // there is a network, and room on the disk

    // ---- What lies in a loaded pack: LoadAssetFromAssetBundle<Atlas>("Flags", url). If the pack isn't loaded, it
    // reports that and returns null.
    template<class T = SceneObject> auto LoadAssetFromAssetBundle(const std::string& assetName, const std::string& url);

    // ---- Background preload: fills the device with what the player will need next
    Event<const std::string&> AssetBundlePreloaded, AssetBundlePreloadFailed; // its address
    void SetPreloadBundlesProvider(Ref<IPreloadBundlesProvider> provider) { preloadProvider = provider; }
    void StartAssetBundlesPreload(); // once
    const std::string& LastPreloadError() const { return lastPreloadError; }
    bool IsNeedToPreloadAssetBundle(const std::string& url) const;
    bool IsGameBundlesPreloaded(const Game& game) const;
    float GetAssetBundlePreloadProgress(const std::string& url) const; // 0 to 1

    void MoveBundleToPreloadTop(const std::string& url);
    void AddAdditionalBundle(const AssetBundleObject& assetBundle, bool required);
    void AddAdditionalBundleToPreload(const AssetBundleObject& assetBundle);
    void RemoveAdditionalBundle(const AssetBundleObject& assetBundle);
    void UpdateBundles();
    void SetCurrentGame(Ref<Game> game);
    void SetHighPriorityBundles(const std::vector<AssetBundleObject>& bundles);

    // ---- The disk cache
    Cache& GetCache() const;
    bool IsCacheBlocked() const; // it is full, until the player has made room
    Event<>& CacheUnblocked() const;

    // ---- Other transfers
    Held<ILoader> GetImageLoader(const std::string& url, bool saveToCache);
    void AddNetworkRequest(Ref<Component> host, std::function<Routine()> routine, const std::string& name);

protected:
    void UniqueAwake() override;
    void OnApplicationPause(bool isPaused) override { if(!isPaused) CheckCache(); }
    void OnApplicationFocus(bool hasFocus) override { if(hasFocus) CheckCache(); }

private:
    struct LoadedAssetBundleData {
        Held<Pack> AssetBundle; // null: it isn't loaded
        std::set<std::string> References;
    };
    struct PreloadBundleInformation {
        std::string AssetBundleUrl;
        Held<ILoader> Loader;
    };

    // ---- Packs
    void LoadAssetBundle(const std::string& url);
    Routine Download(AssetBundleData bundle);
    void Finish(const std::string& url, const std::string& error);
    void ProcessAssetBundleLoadingError(const std::string& error, const std::string& url);
    static void LogFailure(const char* text, const std::string& pack, const std::string& error);
    void OnLevelLoaded(); // closes packs that the new scene doesn't need
    Held<Pack> FindPack(const std::string& url) const;
    void ReportMissingAsset(const std::string& assetName, const std::string& url, const std::exception_ptr& failure) const;

    // ---- Background preload
    Routine Preload();
    Routine PreloadNext();
    Routine PreloadBundle(AssetBundleData bundle);

    // ---- The disk cache
    void CheckCache();
    void OnLowDiskSpace() { AssetBundleLoadingFailed(ErrorType::LowDiskSpace); }
    void OnNotEnoughDiskSpace() { AssetBundleLoadingFailed(ErrorType::NotEnoughDiskSpace); }

    Ref<Cache> cache;
    Ref<ResourcesQueue> queue;
    ApplicationMode mode = ApplicationMode::Full;

    std::map<std::string, AssetBundleData> allPossibleBundlesDataByUrl;
    std::map<std::string, LoadedAssetBundleData> loadedAssetBundlesByUrl;
    std::set<std::string> loadingBundles;
    mutable std::set<std::string> unknownBundles; // reported already

    Ref<IPreloadBundlesProvider> preloadProvider;
    std::optional<PreloadBundleInformation> preloadBundleInformation;
    std::string lastPreloadError;
    bool isPreloadStarted = false;

    BOOST_DESCRIBE_CLASS(DownloadManager, (Component), (), (), ())
};

template<class T> auto DownloadManager::LoadAssetFromAssetBundle(const std::string& assetName, const std::string& url)
{
    decltype(std::declval<Pack>().Load<T>(assetName)) asset;
    std::exception_ptr failure;
    if(auto pack = FindPack(url)) {
        try { return pack->Load<T>(assetName); }
        catch(...) { failure = std::current_exception(); }
    }
    ReportMissingAsset(assetName, url, failure);
    return asset;
}

}
