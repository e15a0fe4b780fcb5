#pragma once
#include "content/AssetBundleDownloadConsentController.h"

namespace bingo {

// The way into something that lies in content packs: a room, a quest, the album. While a pack is missing on the device, the
// question whether to download it takes the place of the button, and then the progress. Then the player is let in.
class PackDoor : public AssetBundleDownloadConsentController {
public:
    Event<> Opened; // the player has asked for it here, and all packs are there

    // Sets what lies behind the door. False: the player must first agree to the download, and the button is hidden.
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
    std::vector<std::string> addresses; // of its packs
    bool isTold = false; // the player knows that they can't be loaded

    BOOST_DESCRIBE_CLASS(PackDoor, (AssetBundleDownloadConsentController), (), (), ())
};

}
