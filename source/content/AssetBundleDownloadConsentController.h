#pragma once
#include "content/PreloadProgressTracker.h"
#include "core/AssetBundleObject.h"
#include "engine/Template.h"

namespace bingo {

class DownloadConsentView;
class PreloadProgressView;

// Leads a screen through a large download: it asks, notes the player's consent, and shows how far the download has come.
// The screen itself starts the download. After ConsentGiven it calls StartProgress.
class AssetBundleDownloadConsentController : public Component {
public:
    enum class State { Unknown, Ready, ConsentRequired, Downloading, Error };
    enum class ProgressViewType { Detailed, Compact };
    BOOST_DESCRIBE_NESTED_ENUM(ProgressViewType, Detailed, Compact)

    Event<> ConsentGiven;      // the player has agreed to all packs, here or on another screen
    Event<> DownloadCompleted;
    Event<State> StateChanged;

    void Initialize(); // once
    bool IsInitialized() const { return isInitialized; }
    void SetUIDepth(int depth) { uiDepth = depth; }
    void SetPreloadProgressView(Ref<PreloadProgressView> view); // uses one that the screen has already

    bool CheckAndShowConsent(std::vector<AssetBundleObject> bundles); // true: the player is being asked
    void StartProgress(Held<PreloadProgressTracker> tracker);
    void Hide();
    State CurrentState() const { return currentState; }

private:
    void SetState(State state);
    void OnDownloadClicked();
    void OnFileConsentGiven(std::string fileName);
    void OnProgressFinished();

    Ref<DownloadConsentView> downloadConsentView;
    Ref<SceneObject> progressViewParent;
    ProgressViewType progressViewType = ProgressViewType::Detailed;
    int uiDepth = 0;
    Optional<PreloadProgressView> progressView;

    std::vector<AssetBundleObject> currentBundleObjects;
    State currentState = State::Unknown;
    bool isInitialized = false, isSettingConsent = false;

    BOOST_DESCRIBE_CLASS(AssetBundleDownloadConsentController, (Component), (), (),
        (downloadConsentView, progressViewParent, progressViewType, uiDepth, progressView))
};

}
