#pragma once
#include "content/AssetBundleDownloadConsentController.h"

namespace bingo {

// The way into what lies in content packs: a room, a quest, the album. While something of it isn't on the device, the question
// whether it may be downloaded takes the place of the button that leads there, then the progress; then the player is let in.
class PackDoor : public AssetBundleDownloadConsentController {
public:
    Event<> Opened; // he has asked for it here, and all is there

    // What lies behind it. False: first he has to agree to the download, and the button gives way.
    bool Guard(Ref<SceneObject> button, Ref<Game> room);
    bool Guard(Ref<SceneObject> button, std::vector<AssetBundleObject> packs, const std::string& title);
    void Enter(); // at once, or when the download is complete

protected:
    void OnCreated() override;

private:
    bool Ask(std::vector<AssetBundleObject> packs);
    void ShowButton(bool isShown);
    void OnPreloadFailed(const std::string& url);
    void TellOfTrouble();
    void OnDownloadCompleted();

    Ref<SceneObject> button;
    Held<PreloadProgressTracker> tracker;
    std::function<void()> hurry; // puts its packs before all others
    std::vector<std::string> addresses; // of them
    bool isTold = false; // that they can't come

    BOOST_DESCRIBE_CLASS(PackDoor, (AssetBundleDownloadConsentController), (), (), ())
};

}
