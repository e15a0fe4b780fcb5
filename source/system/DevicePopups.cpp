#include "system/DevicePopups.h"
#include "application/ApplicationManager.h"
#include "content/DownloadManager.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(NotEnoughDiskSpacePopupController);

namespace { constexpr auto DiskSpace = "disk space"; }

Ref<MessagePopupController> ShowLowDiskSpacePopup(bool immediately)
{
    if(!PopupsManager::Instance()->MayTellOf(DiskSpace, immediately)) return {};
    return PopupsManager::Instance()->Open<MessagePopupController>("NotEnoughDiskSpace", PopupMode::Unique);
}

Ref<NotEnoughDiskSpacePopupController> ShowNotEnoughDiskSpacePopup()
{
    PopupsManager::Instance()->MayTellOf(DiskSpace, true); // the gentler notice keeps silent for a while
    return PopupsManager::Instance()->Open<NotEnoughDiskSpacePopupController>("NotEnoughDiskSpaceCritical", PopupMode::Unique);
}

// ---- What they do

void NotEnoughDiskSpacePopupController::OnFirstFrame()
{
    MessagePopupController::OnFirstFrame();
    auto downloads = DownloadManager::Instance();
    if(!downloads) return;
    if(downloads->IsCacheBlocked()) downloads->CacheUnblocked().Add(this, &NotEnoughDiskSpacePopupController::OnCacheUnblocked);
    else HideInternal(true);
}

void NotEnoughDiskSpacePopupController::OnOkClick() { ApplicationManager::Instance()->QuitWithDelay(); }

}
