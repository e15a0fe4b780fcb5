#pragma once
#include "engine/Event.h"
#include "services/ServiceProject.h"

namespace engine {

// Brings messages to the device, also while nobody plays.
class PushMessages : public Object {
public:
    struct Message {
        std::map<std::string, std::string> data;
        bool isOwn = false; // the service vouches for it: it comes from the game's own project
    };
    static Held<PushMessages>& Instance(); // one for the whole game

    virtual void Start(const ServiceProject& project) = 0; // registers this device
    Event<const std::string&> Registered;         // its id
    Event<const std::string&> RegistrationFailed; // why
    Event<const Message&> Received;               // and the device has shown it
    Event<const Message&> InvisibleReceived;      // for the game alone
    Event<const Message&> Opened;                 // the player has touched it
};

// Its stand-in on this machine. Only play scripts send messages here.
class LocalPushMessages : public PushMessages {
public:
    void Start(const ServiceProject&) override;
};

}
