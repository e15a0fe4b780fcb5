#pragma once
#include "engine/Common.h"

namespace engine {

// Who the game is to the remote services. All empty on this machine.
struct ServiceProject {
    std::string apiKey, appId, projectId, senderId, storageBucket;
};

}
