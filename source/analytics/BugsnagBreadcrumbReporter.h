#pragma once
#include "engine/Component.h"

namespace bingo {

using namespace engine;

// Breadcrumbs that help to explain a crash or a freeze: each step in the life of an advertisement, and each moment in which
// the game stood still. Only the crash reports get them.
class BugsnagBreadcrumbReporter {
public:
    // One of a provider's places, rewarded or not.
    struct Ad {
        std::string placement;
        bool rewarded = false;
        std::string provider;
    };
    static void AdRequest(const Ad& ad, int retryIndex);
    static void AdLoadSuccess(const Ad& ad, int loadDurationMs, const std::string& networkName);
    static void AdLoadFailed(const Ad& ad, int errorCode, const std::string& errorMessage, int retryAttempt, bool terminal);
    static void AdShow(const Ad& ad, bool ready, bool adBlocked, bool canShowAd);
    static void AdShowBlocked(const Ad& ad, const std::string& reason);
    static void AdClosed(const Ad& ad, bool wasPay, bool wasTerminated);

    static void AdBlocked(const std::string& trigger, float blockDurationSec);
    static void AdUnblocked(const std::string& trigger, float actualDurationSec);
    static void ReportStall(int skippedFrames, int approxStallMs);
};

// Sees when a frame took so long that the player noticed, and tells the crash reports.
class MainThreadStallMonitor : public Component {
protected:
    void Update() override;
    void OnApplicationFocus(bool value) override;
    void OnApplicationPause(bool paused) override { OnApplicationFocus(!paused); } // a minimised window may never have had the focus

private:
    static constexpr double STALL_THRESHOLD_SEC = 0.5, STALL_CEILING_SEC = 5; // longer ones are freezes, or the device slept
    static constexpr int FALLBACK_TARGET_FPS = 30, UnmeasuredFrames = 2; // after the focus has come back

    bool isFocused = true, wasFocused = true;
    int framesSinceFocusReturn = 0;
    double lastFrame = 0;

    BOOST_DESCRIBE_CLASS(MainThreadStallMonitor, (Component), (), (), ())
};

}
