#pragma once
#include "engine/Common.h"

namespace engine {

// The project under which the remote services know the game. Empty on this machine.
struct ServiceProject {
    std::string apiKey, appId, projectId, senderId, storageBucket;
};

}
