#pragma once
#include "engine/Event.h"
#include "services/NotificationCentre.h"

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
    explicit NotificationsPermissionConsentManager(Held<NotificationCentre> centre = New<LocalNotificationCentre>()) : centre(centre) {}
    bool Check() override;

private:
    Task<> Ask();

    Held<NotificationCentre> centre;
};

}
