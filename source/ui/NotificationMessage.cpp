/*
 * Plays a sound and opens a short message that closes itself through a timer started in Show.
 */
#include "ui/NotificationMessage.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(NotificationMessagePopupController);

Ref<NotificationMessagePopupController> ShowNotificationMessage(const std::string& message, const std::string& sound)
{
    AudioManager::PlaySound(sound);
    return PopupsManager::Instance()->Open<NotificationMessagePopupController>("NotificationMessage", PopupMode::Default,
        [&](auto& popup) { popup.Setup(message); });
}

void NotificationMessagePopupController::Show()
{
    AnimatedPopupController::Show();
    // The wait starts together with the appear animation, so a duration of 2 includes the time the
    // message takes to appear.
    StartRoutine(HideLater());
}

Routine NotificationMessagePopupController::HideLater()
{
    co_await Seconds(duration);
    HideInternal(true);
}

}
