/*
 * Moves a screen between asking, downloading and ready. CheckAndShowConsent remembers the packs
 * and either shows the question or hides everything; a click, or consent given elsewhere, leads to
 * ConsentGiven. StartProgress then hands the tracker to a progress view, whose Finished event
 * leads to DownloadCompleted. Initialize has to run first, because it subscribes to the click and
 * to the consents.
 */
#include "content/AssetBundleDownloadConsentController.h"
#include "content/DownloadButtonFactory.h"
#include "content/DownloadConsentUtility.h"
#include "content/DownloadConsentView.h"
#include "content/PreloadProgressView.h"
#include "engine/Class.h"
#include "system/PrivacyPolicyManager.h"

namespace bingo {

REGISTER(AssetBundleDownloadConsentController);

void AssetBundleDownloadConsentController::Initialize()
{
    downloadConsentView->DownloadClicked.Add(this, &AssetBundleDownloadConsentController::OnDownloadClicked);
    PrivacyPolicyManager::Instance()->FileConsentGiven().Add(this, &AssetBundleDownloadConsentController::OnFileConsentGiven);
    // Passing the present view through the setter subscribes to its Finished event.
    SetPreloadProgressView(progressView);
    isInitialized = true;
}

void AssetBundleDownloadConsentController::SetPreloadProgressView(Ref<PreloadProgressView> view)
{
    // The old view is let go before the new one is taken. It can't report an end any more, and
    // setting the same view twice doesn't subscribe twice.
    if(progressView) progressView->Finished.Remove(this, &AssetBundleDownloadConsentController::OnProgressFinished);
    progressView = view;
    if(progressView) progressView->Finished.Add(this, &AssetBundleDownloadConsentController::OnProgressFinished);
}

bool AssetBundleDownloadConsentController::CheckAndShowConsent(std::vector<AssetBundleObject> bundles)
{
    currentBundleObjects = std::move(bundles);
    bool isNeeded = false;
    float megabytes = 0;
    for(auto& bundle : currentBundleObjects) {
        // Only packs that still need consent count: of 10 and 5 megabytes, with the first already
        // agreed to, the player is shown 5.
        if(!DownloadConsentUtility::NeedsConsent(bundle)) continue;
        isNeeded = true;
        megabytes += bundle.Size;
    }
    if(isNeeded) {
        downloadConsentView->Show(megabytes, uiDepth);
        SetState(State::ConsentRequired);
    } else Hide();
    return isNeeded;
}

// The player agrees to everything that he was asked for.
void AssetBundleDownloadConsentController::OnDownloadClicked()
{
    // While this is set, OnFileConsentGiven returns at once, so the consents noted in the loop
    // can't raise ConsentGiven before the single call below.
    isSettingConsent = true;
    for(auto& bundle : currentBundleObjects)
        if(!bundle.GetFileName().empty()) PrivacyPolicyManager::Instance()->SetFileConsent(bundle.GetFileName());
    isSettingConsent = false;
    downloadConsentView->Hide();
    ConsentGiven();
}

// The player has agreed on another screen that shows the same pack.
void AssetBundleDownloadConsentController::OnFileConsentGiven(std::string fileName)
{
    auto isIt = [&](auto& bundle) { return bundle.GetFileName() == fileName; };
    if(isSettingConsent || std::none_of(currentBundleObjects.begin(), currentBundleObjects.end(), isIt)) return;
    // One consent isn't enough if others are open: with two packs the question stays until both
    // are agreed to.
    if(std::any_of(currentBundleObjects.begin(), currentBundleObjects.end(), &DownloadConsentUtility::NeedsConsent)) return;
    downloadConsentView->Hide();
    ConsentGiven();
}

void AssetBundleDownloadConsentController::StartProgress(Held<PreloadProgressTracker> tracker)
{
    // A view is created only if the screen has none, and is kept for later downloads.
    if(!progressView)
        SetPreloadProgressView(progressViewType == ProgressViewType::Compact
            ? DownloadButtonFactory::CreatePreloadProgressViewCompact(progressViewParent, uiDepth)
                                                                             : DownloadButtonFactory::CreatePreloadProgressView(progressViewParent, uiDepth));
    if(progressView) {
        progressView->Show();
        progressView->StartMonitoring(std::move(tracker));
    }
    SetState(State::Downloading);
}

void AssetBundleDownloadConsentController::OnProgressFinished()
{
    progressView->Hide();
    // Set before the event, so that listeners to DownloadCompleted already find Ready.
    SetState(State::Ready);
    DownloadCompleted();
}

void AssetBundleDownloadConsentController::Hide()
{
    downloadConsentView->Hide();
    if(progressView) progressView->Hide();
    SetState(State::Ready);
}

void AssetBundleDownloadConsentController::SetState(State state)
{
    // The new state is stored before the event is raised, and setting the same state again raises
    // nothing.
    if(std::exchange(currentState, state) != state) StateChanged(state);
}

}
