#pragma once
#include "content/DownloadManager.h"
#include "engine/Template.h"

namespace bingo {

// The content packs that a screen shows something of. Its views put their addresses here; one after the other is loaded,
// and stays loaded until its view takes the address away again or the screen goes. Views share a queue: each looks at the
// address that Loaded brings.
class AssetBundlesLoadersQueue : public Component {
public:
    Event<const std::string&> Loaded;
    Event<const std::string&> BundlePreloaded; // it has come to the device, whoever wanted it

    void AddUrl(const std::string& url); // one that is loaded already is answered with the next frame
    void RemoveUrl(const std::string& url);
    bool IsAssetBundlesLoaded(const std::string& url) const { return loadedBundles.contains(url); }

    // What lies in a loaded pack: LoadAssetFromAssetBundle<Atlas>("Flags", url). Without a type it is a template.
    template<class T = SceneObject> auto LoadAssetFromAssetBundle(const std::string& assetName, const std::string& url) const
    {
        return downloadManager->LoadAssetFromAssetBundle<T>(assetName, url);
    }

    // ---- Packs that can be awaited
    Task<> WaitForBundleAsync(std::string url, CancelToken token = {});       // until it is loaded
    Task<> WaitForBundleCachedAsync(std::string url, CancelToken token = {}); // until it is on the device. It isn't asked for: the background brings it
    Task<Mould> LoadGameObjectAsync(std::string assetName, std::string url, CancelToken token = {}); // none after a failure, which is reported

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    Routine LoadAll();
    bool CanBeAnswered(const std::string& url) const;
    void RaiseLoaded(const std::string& url);
    void OnAssetBundleLoaded(const std::string& url, const std::string& error);
    void OnAssetBundlePreloaded(const std::string& url) { BundlePreloaded(url); }

    static constexpr double RestSeconds = 2;
    Ref<DownloadManager> downloadManager;
    std::vector<std::string> urls; // waiting
    std::string currentDownloadingBundle;
    std::set<std::string> loadedBundles;
    std::map<std::string, double> failedAt; // in game time: they rest for a moment, and the others go on
    std::string guid;
    RoutineHandle loading;

    BOOST_DESCRIBE_CLASS(AssetBundlesLoadersQueue, (Component), (), (), ())
};

// Puts what lies in the pack under that name into its place, as soon as it has come; until then there is the sign. The screen
// on which the host stands has the queue.
Task<> ShowArt(Ref<Component> host, std::string name, AssetBundleObject pack, Ref<SceneObject> parent, Ref<SceneObject> sign);

}
