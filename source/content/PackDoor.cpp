#include "content/PackDoor.h"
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
    Hide();
}

bool PackDoor::Guard(Ref<SceneObject> newButton, Ref<Game> room)
{
    button = newButton;
    tracker = New<GamePreloadProgressTracker>(room);
    hurry = [room] { DownloadManager::Instance()->SetCurrentGame(room); };
    return Ask({room->Scene});
}

bool PackDoor::Guard(Ref<SceneObject> newButton, std::vector<AssetBundleObject> packs, const std::string& title)
{
    button = newButton;
    tracker = New<PacksPreloadProgressTracker>(packs, title);
    hurry = [packs] { DownloadManager::Instance()->SetHighPriorityBundles(packs); };
    return Ask(std::move(packs));
}

bool PackDoor::Ask(std::vector<AssetBundleObject> packs)
{
    bool isOpen = !CheckAndShowConsent(std::move(packs));
    ShowButton(isOpen);
    return isOpen;
}

void PackDoor::Enter()
{
    auto& downloads = *DownloadManager::Instance();
    if(tracker->IsPreloaded()) return OnDownloadCompleted();
    hurry();
    if(downloads.Mode() == ApplicationMode::WithoutConsent) ShowConsentRequiredPopup();
    else if(Web::GetReachability() == Web::Reachability::None || !downloads.LastPreloadError().empty()) TryShowCheckInternetConnectionPopup(true);
    ShowButton(false);
    StartProgress(tracker);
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
