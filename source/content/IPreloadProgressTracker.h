#pragma once
#include "engine/Common.h"

namespace bingo {

// How far something has come that the player waits for.
class IPreloadProgressTracker {
public:
    virtual ~IPreloadProgressTracker() = default;
    virtual bool IsPreloaded() const = 0;
    virtual float GetProgress() const = 0; // 0 to 1
    virtual void StartTimeTracking() = 0;
    virtual int GetEstimatedRemainingTimeSeconds() const = 0; // -1: nobody can tell
    virtual std::string GetTitle() const = 0;
};

}
