#pragma once
#include "engine/Event.h"
#include "engine/Task.h"

namespace bingo {

using namespace engine;

// Asks the player once for the permission to post notifications, if the device requires it.
class NotificationsPermissionConsentManager : public Object {
public:
    Event<> Finished;
    bool Check(); // true: the player is being asked, and Finished follows

    static bool IsNotificationsAvailable();    // the player has answered, or needn't be asked
    static bool HasNotificationsPermission();  // the device shows the game's notifications
    static void OpenNotificationSettings();

private:
    Task<> Ask();
};

}
