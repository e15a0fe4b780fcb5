#pragma once
#include "engine/Event.h"
#include "engine/Task.h"

namespace bingo {

using namespace engine;

// Asks once whether the game may post notifications, on devices that want it asked.
class NotificationsPermissionConsentManager : public Object {
public:
    Event<> Finished;
    bool Check(); // true: the player is being asked, and Finished follows

    static bool IsNotificationsAvailable();    // the question has been dealt with, in whatever way: messages may come
    static bool HasNotificationsPermission();  // the device shows what the game posts
    static void OpenNotificationSettings();

private:
    Task<> Ask();
};

}
