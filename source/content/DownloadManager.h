#pragma once
#include "content/RequestsQueue.h"
#include "core/ApplicationModes.h"
#include "core/Singleton.h"

namespace bingo {

class IAnalyticHelper;
class PrivacyPolicyManager;
class ScenesManager;
struct CacheSettings;

// Brings the content packs that rooms and screens take their art from. Who needs a pack adds a reference under a key
// of his own, and takes it away again. What ships with the game is always there.
class DownloadManager : public Singleton<DownloadManager> {
public:
    enum class ErrorType { InternetConnection, NotEnoughDiskSpace, LowDiskSpace };

    Task<> Initialize(Ref<IAnalyticHelper> analytic, Ref<ScenesManager> scenesManager, std::vector<std::string> localBundles, CacheSettings cacheSettings,
        Ref<ResourcesQueue> resourcesQueue, Ref<PrivacyPolicyManager> privacyPolicyManager, ApplicationMode mode);
    void SetSettings(const CacheSettings& cacheSettings);

    bool CanLoad() const; // there is a network, and room on the disk
    void AddNetworkRequest(Ref<Component> host, std::function<Routine()> routine, const std::string& name);

    Event<const std::string&, const std::string&> AssetBundleLoaded; // its address, and an error or nothing
    Event<ErrorType> AssetBundleLoadingFailed;
    void AddReferenceToAssetBundle(const std::string& url, const std::string& key); // a pack that is there answers inside the call
    void RemoveReferenceFromAssetBundle(const std::string& url, const std::string& key);

    bool IsPreloadStarted() const { return isPreloadStarted; }
    void StartAssetBundlesPreload() { isPreloadStarted = true; }

private:
    Ref<ResourcesQueue> queue;
    bool isPreloadStarted = false;

    BOOST_DESCRIBE_CLASS(DownloadManager, (Component), (), (), ())
};

}
