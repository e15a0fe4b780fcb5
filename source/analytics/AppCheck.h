#pragma once
#include "services/Attestation.h"

namespace bingo {

using namespace engine;

// Whether this game can prove to a hosted model that it is genuine. Asked once before the owl uses one.
class AppCheck {
public:
    static void SetService(Held<Attestation> value) { service = value; }
    static const Held<Attestation>& Service() { return service; }

    // ---- Its start, in three steps: before the project exists, right after it, and when the player has agreed
    static void Install();
    static void Observe();
    static void Activate();
    static bool IsAppCheckTokenReady() { return isReady; } // a first attempt is over, well or badly
    inline static Event<> AppCheckTokenReady;

    struct ForceRefreshResult {
        bool validForAi = false, skippedByCooldown = false, attempted = false;
        std::string reason;
        double ttlSeconds = -1;
        int cooldownSeconds = 0;
    };
    static Task<ForceRefreshResult> ForceRefreshAppCheckForAiAsync(int cooldownSeconds, int timeoutMs, int minTtlSeconds);
    static bool HasRecentValidAiAppCheckForceRefresh(int cooldownSeconds);

private:
    struct Listener;
    static Task<> Preheat();
    static void SetReady();

    inline static Held<Attestation> service;
    inline static Held<Listener> listener;
    inline static bool hasProject = false, isActivated = false, isReady = false;
};

}
