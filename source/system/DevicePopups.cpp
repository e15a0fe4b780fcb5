#include "system/DevicePopups.h"
#include "application/ApplicationManager.h"
#include "content/DownloadManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(NotEnoughDiskSpacePopupController);

// ---- Notices that keep their distance from the last one, unless they have to come now

bool PopupsManager::IsTimeForNotice(double last)
{
    constexpr double Apart = 300;
    return clocks.Game() - last > Apart;
}

Ref<MessagePopupController> PopupsManager::TryShowCheckInternetConnectionPopup(bool immediately)
{
    bool mayCome = ApplicationManager::Instance()->CanPauseGame() && IsTimeForNotice(lastCheckInternetConnectionPopupTime);
    if(!immediately && !mayCome) return {};
    lastCheckInternetConnectionPopupTime = clocks.Game();
    return ShowErrorMessagePopup("Check your Internet Connection", "Ok", "Warning");
}

Ref<MessagePopupController> PopupsManager::ShowLowDiskSpacePopup(bool immediately)
{
    if(!immediately && !IsTimeForNotice(lastCheckDiskSpacePopupTime)) return {};
    lastCheckDiskSpacePopupTime = clocks.Game();
    return Open<MessagePopupController>("NotEnoughDiskSpace", PopupMode::Unique, [](auto&) {});
}

Ref<NotEnoughDiskSpacePopupController> PopupsManager::ShowNotEnoughDiskSpacePopup()
{
    lastCheckDiskSpacePopupTime = clocks.Game();
    return Open<NotEnoughDiskSpacePopupController>("NotEnoughDiskSpaceCritical", PopupMode::Unique, [](auto&) {});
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
