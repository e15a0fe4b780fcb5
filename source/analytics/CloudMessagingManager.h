#pragma once
#include "engine/Object.h"

namespace bingo {

// Messages that reach the player while he is away, and what they bring him. Nobody sends any yet.
class CloudMessagingManager : public engine::Object {
public:
    void Start() {}
    std::int64_t LastCloudMessagingTime() const { return 0; } // Unix seconds
};

}
