#pragma once
#include "engine/Type.h"

namespace bingo {

// The device that the game runs on, as the player's account remembers it.
struct Device {
    std::string Id, Model, OS;
};
BOOST_DESCRIBE_STRUCT(Device, (), (Id, Model, OS))

// The id that this device signs in with. It is made once for each installation, and it is a secret, since it alone opens the
// player's account. Others only see its digest.
class DeviceIdentity {
public:
    static std::string GetDeviceId();
    static std::string GenerateId(); // the machine's own, if it has one
    static std::string Digest(const std::string& deviceId);

    // Whether a device that an account remembers is this one. Earlier versions stored the id itself, not its digest.
    static bool IsThis(const Device& device);
};

namespace PlayFabDeviceUtility {
Device ThisDevice(); // its id is the digest
}

}
