/*
 * Opens the popups for scarce storage and memory and carries out their buttons. The mild and the
 * critical storage warning share one key in PopupsManager, so that telling of one counts for the
 * other. Both offer the device's storage page, but only where FreeUpSpaceDialog can open it. The
 * critical popup also follows DownloadManager and closes itself once the cache is unblocked.
 */
#include "system/DevicePopups.h"
#include "analytics/Analytic.h"
#include "content/DownloadManager.h"
#include "core/Application.h"
#include "core/BrivoBridge.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(LowDiskSpacePopupController);
REGISTER(LowMemoryPopupController);
REGISTER(NotEnoughDiskSpacePopupController);

namespace { constexpr auto DiskSpace = "disk space"; }

// Returns an empty Ref when the manager doesn't allow the warning now, so callers can't rely on
// getting a popup.
Ref<MessagePopupController> ShowLowDiskSpacePopup(bool immediately)
{
    if(!PopupsManager::Instance()->MayTellOf(DiskSpace, immediately)) return {};
    return PopupsManager::Instance()->Open<LowDiskSpacePopupController>("NotEnoughDiskSpace", PopupMode::Unique);
}

Ref<NotEnoughDiskSpacePopupController> ShowNotEnoughDiskSpacePopup()
{
    // The result is ignored on purpose: the critical popup opens whatever the answer.
    PopupsManager::Instance()->MayTellOf(DiskSpace, true); // suppresses the milder warning for a while
    return PopupsManager::Instance()->Open<NotEnoughDiskSpacePopupController>("NotEnoughDiskSpaceCritical", PopupMode::Unique);
}

Ref<LowMemoryPopupController> ShowLowMemoryPopup()
{
    return PopupsManager::Instance()->Open<LowMemoryPopupController>("LowMemory", PopupMode::Unique);
}

// ---- What they do

bool FreeUpSpaceDialog::CanShow()
{
    constexpr int FirstWithThePage = 25;
    // Without a bridge the answer is false and no level is read. Level 24 hides the button, 25
    // shows it.
    return BrivoBridge::Instance() && BrivoBridge::Instance()->ApiLevel() >= FirstWithThePage;
}

void FreeUpSpaceDialog::Show()
{
    // Call it only after CanShow, as the bridge isn't checked here. An exception is reported and
    // goes no further, so the caller's next steps still run.
    try { BrivoBridge::Instance()->OpenStorageSettings(); }
    catch(...) { Analytic::ReportError("error_intent_manage_storage", "The page on which he makes room can't be opened:"); }
}

void LowDiskSpacePopupController::OnFirstFrame()
{
    MessagePopupController::OnFirstFrame();
    freeUpSpaceButton->SetActive(FreeUpSpaceDialog::CanShow());
}

void LowDiskSpacePopupController::OnFreeUpSpaceClick()
{
    FreeUpSpaceDialog::Show();
    // This popup closes as soon as the page was requested, unlike the critical one.
    HideInternal(true);
}

void LowMemoryPopupController::OnOkClick() { Application::Instance()->QuitWithDelay(); }

void NotEnoughDiskSpacePopupController::OnFirstFrame()
{
    MessagePopupController::OnFirstFrame();
    freeUpSpaceButton->SetActive(FreeUpSpaceDialog::CanShow());
    auto downloads = DownloadManager::Instance();
    if(!downloads) return;
    // If the cache is already free there may be no further event to wait for, so the popup closes
    // at once.
    if(downloads->IsCacheBlocked()) downloads->CacheUnblocked().Add(this, &NotEnoughDiskSpacePopupController::OnCacheUnblocked);
    else HideInternal(true);
}

// The close button leads here too, so both ways of dismissing the popup quit the game.
void NotEnoughDiskSpacePopupController::OnOkClick() { Application::Instance()->QuitWithDelay(); }

}
