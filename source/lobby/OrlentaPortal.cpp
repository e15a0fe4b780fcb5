#include "lobby/OrlentaPortal.h"
#include "content/AssetBundleDownloadConsentController.h"
#include "content/DownloadManager.h"
#include "engine/Class.h"
#include "lobby/UnlockPopups.h"
#include "model/GameFlow.h"
#include "system/PrivacyPolicyManager.h"

namespace bingo {

REGISTER(TooltipView);
REGISTER(OrlentaPortal);

void TooltipView::Setup(int requiredLevel, int price)
{
    if(IsActive()) return;
    SetActive(true);
    tooltipLabel->SetText(fmt::format("Reach Level {}\nto Unlock\nthis Room or", requiredLevel));
    tooltipUnlockKeyLabel->SetText(fmt::format("Unlock with {}x", price));
    StartRoutine(Leave());
}

Routine TooltipView::Leave()
{
    co_await Seconds(duration);
    SetActive(false);
}

// ---- Closed

void OrlentaPortal::Setup(Ref<Game> game, int keysCountToUnlock)
{
    Portal::Setup(game, keysCountToUnlock);
    tooltip->UnlockClick.Add(this, &OrlentaPortal::OnUnlockClick);
    downloadConsentController->Initialize();
    downloadConsentController->SetUIDepth(downloadUIDepth);
    downloadConsentController->ConsentGiven.Add(this, &OrlentaPortal::OnConsentGiven);
    downloadConsentController->DownloadCompleted.Add(this, &OrlentaPortal::OnDownloadCompleted);
    downloadConsentController->Hide();
}

void OrlentaPortal::ShowTooltip() { tooltip->Setup(PortalGame()->Level(), KeysCountToUnlock()); }
void OrlentaPortal::OnUnlockClick() { UnlockRoomWithKeys(PortalGame(), KeysCountToUnlock(), DestroyToken()).Forget(); }

// ---- Open

void OrlentaPortal::UpdateLock()
{
    Portal::UpdateLock();
    if(!IsOpened()) return downloadConsentController->Hide();
    tooltip->SetActive(false);
    PlayButton()->SetActive(!downloadConsentController->CheckAndShowConsent({PortalGame()->Scene}));
}

void OrlentaPortal::OnConsentGiven()
{
    DownloadManager::Instance()->SetCurrentGame(PortalGame());
    downloadConsentController->StartProgress(New<GamePreloadProgressTracker>(PortalGame()));
}

void OrlentaPortal::OnDownloadCompleted()
{
    PlayButton()->SetActive(true);
    OnPortalClick();
}

}
