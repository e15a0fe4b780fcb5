#pragma once
#include "content/DownloadManager.h"
#include "engine/Template.h"

namespace bingo {

// Loads the content packs that a screen shows something of, one after the other. Its views add the addresses. A pack stays
// loaded until its view removes the address or the screen closes. Views share a queue, so each compares the address that
// Loaded reports with its own.
class AssetBundlesLoadersQueue : public Component {
public:
    Event<const std::string&> Loaded;
    Event<const std::string&> BundlePreloaded; // the pack is on the device, whoever asked for it

    void AddUrl(const std::string& url); // if the pack is loaded already, Loaded follows in the next frame
    void RemoveUrl(const std::string& url);
    bool IsAssetBundlesLoaded(const std::string& url) const { return loadedBundles.contains(url); }

    // What lies in a loaded pack: LoadAssetFromAssetBundle<Atlas>("Flags", url). Without a type it is a template.
    template<class T = SceneObject> auto LoadAssetFromAssetBundle(const std::string& assetName, const std::string& url) const
    {
        return downloadManager->LoadAssetFromAssetBundle<T>(assetName, url);
    }

    // ---- Packs that can be awaited
    Task<> WaitForBundleAsync(std::string url, CancelToken token = {});       // until it is loaded
    // Ends when the pack is on the device. This doesn't request it: the background preload brings it.
    Task<> WaitForBundleCachedAsync(std::string url, CancelToken token = {});
    // A failure is reported, and returns an empty mould.
    Task<Mould> LoadGameObjectAsync(std::string assetName, std::string url, CancelToken token = {});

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
    std::map<std::string, double> failedAt; // in game time; a failed pack rests for a moment while the others go on
    std::string guid;
    RoutineHandle loading;

    BOOST_DESCRIBE_CLASS(AssetBundlesLoadersQueue, (Component), (), (), ())
};

// Adds the object of that name from the pack to the parent as soon as the pack is loaded, and then hides the sign. The pack is
// loaded by the queue of the host's screen.
Task<> ShowArt(Ref<Component> host, std::string name, AssetBundleObject pack, Ref<SceneObject> parent, Ref<SceneObject> sign);

}
