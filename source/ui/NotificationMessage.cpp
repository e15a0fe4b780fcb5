#include "ui/NotificationMessage.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(NotificationMessagePopupController);

Ref<NotificationMessagePopupController> ShowNotificationMessage(const std::string& message)
{
    return PopupsManager::Instance()->Open<NotificationMessagePopupController>("NotificationMessage", PopupMode::Default, [&](auto& popup) { popup.Setup(message); });
}

void NotificationMessagePopupController::Show()
{
    AnimatedPopupController::Show();
    StartRoutine(HideLater());
}

Routine NotificationMessagePopupController::HideLater()
{
    co_await Seconds(duration);
    HideInternal(true);
}

}
