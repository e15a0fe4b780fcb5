/*
 * Guards a button whose target needs content packs. Guard must come first: it sets the button, the
 * tracker, the addresses and the function that gives these packs priority, then shows either the
 * button or the question for consent. Enter, called directly or by the consent event, opens at
 * once if the packs are there; otherwise it hurries the download and shows the progress in place
 * of the button. The end of the download brings the button back and raises Opened.
 */
#include "content/PackDoor.h"
#include "content/AssetBundleLoadErrors.h"
#include "content/DownloadConsentView.h"
#include "content/DownloadManager.h"
#include "content/PreloadProgressView.h"
#include "engine/Class.h"
#include "engine/Web.h"
#include "model/GameFlow.h"
#include "system/LegalPopups.h"
#include "ui/MessagePopup.h"

namespace bingo {

REGISTER(PackDoor);

void PackDoor::OnCreated()
{
    Initialize();
    ConsentGiven.Add(this, &PackDoor::Enter);
    DownloadCompleted.Add(this, &PackDoor::OnDownloadCompleted);
    DownloadManager::Instance()->AssetBundlePreloadFailed.Add(this, &PackDoor::OnPreloadFailed);
    Hide();
}

bool PackDoor::Guard(Ref<SceneObject> newButton, Ref<Game> room)
{
    button = newButton;
    tracker = New<GamePreloadProgressTracker>(room);
    hurry = [room] { DownloadManager::Instance()->SetCurrentGame(room); };
    addresses = room->GetAllAssetBundles();
    return Ask({room->Scene});
}

bool PackDoor::Guard(Ref<SceneObject> newButton, std::vector<AssetBundleObject> packs, const std::string& title)
{
    button = newButton;
    tracker = New<PacksPreloadProgressTracker>(packs, title);
    hurry = [packs] { DownloadManager::Instance()->SetHighPriorityBundles(packs); };
    addresses.clear();
    for(auto& pack : packs) addresses.push_back(pack.Url);
    return Ask(std::move(packs));
}

bool PackDoor::Ask(std::vector<AssetBundleObject> packs)
{
    // CheckAndShowConsent returns true when the question is shown, and then the door is closed and
    // the button hidden.
    bool isOpen = !CheckAndShowConsent(std::move(packs));
    ShowButton(isOpen);
    return isOpen;
}

void PackDoor::Enter()
{
    auto& downloads = *DownloadManager::Instance();
    // Opened is raised inside this call, so listeners must be connected before Enter.
    if(tracker->IsPreloaded()) return OnDownloadCompleted();
    hurry();
    auto& lastError = downloads.LastPreloadError();
    // An earlier preload error counts as being offline, too, unless it says that the pack is
    // missing.
    bool isOffline = Web::GetReachability() == Web::Reachability::None || (!lastError.empty() && lastError != AssetBundleLoadErrors::Missing);
    // Each entry that has to wait may tell the player once more.
    isTold = false;
    if(downloads.Mode() == ApplicationMode::WithoutConsent) ShowConsentRequiredPopup();
    else if(isOffline) TellOfTrouble();
    ShowButton(false);
    StartProgress(tracker);
}

void PackDoor::OnPreloadFailed(const std::string& url)
{
    // Failures are reported for packs of any screen; this door reacts to its own, and just while
    // it shows a download.
    if(CurrentState() == State::Downloading && std::ranges::find(addresses, url) != addresses.end()) TellOfTrouble();
}

// Tells the player only once, however many attempts fail and however many screens wait for the packs.
void PackDoor::TellOfTrouble()
{
    // The flag is set even if another message is open already, so this door then stays silent
    // until the next Enter.
    if(!std::exchange(isTold, true) && !FindErrorMessage()) TryShowCheckInternetConnectionPopup(true);
}

void PackDoor::OnDownloadCompleted()
{
    ShowButton(true);
    Opened();
}

void PackDoor::ShowButton(bool isShown)
{
    if(button) button->SetActive(isShown);
}

}
