#pragma once
#include "core/ApplicationConfig.h"
#include "engine/Event.h"

namespace bingo {

enum class ApplicationMode;

// Counts the game's freezes, and stops the advertising for a while when there were too many. The crash reports would
// tell of them; without any, none is known.
class AnrManager : public engine::Object {
public:
    AnrManager(const ANRConfig&, ApplicationMode) {}
    void UpdateConfig(const ANRConfig&) {}

    bool WasAnr() const { return false; } // in this run
    bool CanShowAd() const { return true; }
    engine::Event<> AdStatusChanged;
};

}
