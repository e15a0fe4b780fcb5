#pragma once
#include "engine/Task.h"

namespace engine {

// Where the device shows what the game has to say while nobody plays.
class NotificationCentre : public Object {
public:
    static Held<NotificationCentre>& Instance(); // one for the whole game

    virtual bool NeedsPermission() const = 0; // the device wants the player to be asked
    virtual Task<> RequestPermission() = 0;   // done when he has answered, whatever he said
    virtual bool IsPermitted() const = 0;
    virtual void OpenSettings() = 0;
};

// Its stand-in on this machine: the game may speak, and nobody has to be asked.
class LocalNotificationCentre : public NotificationCentre {
public:
    bool NeedsPermission() const override { return false; }
    Task<> RequestPermission() override { co_await NextFrame(); }
    bool IsPermitted() const override { return true; }
    void OpenSettings() override {}
};

inline Held<NotificationCentre>& NotificationCentre::Instance()
{
    static Held<NotificationCentre> centre = New<LocalNotificationCentre>();
    return centre;
}

}
