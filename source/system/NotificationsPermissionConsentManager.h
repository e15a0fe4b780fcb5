#pragma once
#include "engine/Event.h"
#include "engine/Task.h"

namespace bingo {

using namespace engine;

// A question that the start waits for.
class IConsentManager {
public:
    virtual ~IConsentManager() = default;
    Event<> Finished;
    virtual bool Check() = 0; // true: the player is being asked, and Finished follows
};

// Asks once whether the game may post notifications, on devices that want it asked.
class NotificationsPermissionConsentManager : public Object, public IConsentManager {
public:
    bool Check() override;

    static bool IsNotificationsAvailable();    // the question has been dealt with, in whatever way: messages may come
    static bool HasNotificationsPermission();  // the device shows what the game posts
    static void OpenNotificationSettings();

private:
    Task<> Ask();
};

}
