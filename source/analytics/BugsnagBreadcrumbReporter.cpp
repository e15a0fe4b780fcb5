#include "analytics/BugsnagBreadcrumbReporter.h"
#include "analytics/Analytic.h"
#include "analytics/BugSnagAnalytic.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Platform.h"
#include "engine/Window.h"
#include <malloc.h>

namespace bingo {

REGISTER(MainThreadStallMonitor);

namespace {

void Leave(const std::string& name, const BugsnagBreadcrumbReporter::Ad& ad, const EventParameters& more)
{
    EventParameters values{{"placement", ad.placement}, {"type", ad.rewarded ? "rewarded" : "interstitial"}, {"provider", ad.provider}};
    for(auto& [key, value] : more) values[key] = value;
    Analytic::SendBugsnagEvent(name, values);
}

}

void BugsnagBreadcrumbReporter::AdRequest(const Ad& ad, int retryIndex) { Leave("ad_request", ad, {{"retryIndex", retryIndex}}); }

void BugsnagBreadcrumbReporter::AdLoadSuccess(const Ad& ad, int loadDurationMs, const std::string& networkName)
{
    Leave("ad_load_success", ad, {{"loadDurationMs", loadDurationMs}, {"network", networkName.empty() ? "unknown" : networkName}});
}

void BugsnagBreadcrumbReporter::AdLoadFailed(const Ad& ad, int errorCode, const std::string& errorMessage, int retryAttempt, bool terminal)
{
    Leave("ad_load_failed", ad, {{"errorCode", errorCode}, {"errorMessage", errorMessage}, {"retryAttempt", retryAttempt}, {"terminal", terminal}});
}

void BugsnagBreadcrumbReporter::AdShow(const Ad& ad, bool ready, bool adBlocked, bool canShowAd)
{
    constexpr std::int64_t BYTES_PER_MB = 1048576;
    auto heap = mallinfo2();
    Leave("ad_show", ad, {{"ready", ready}, {"adBlocked", adBlocked}, {"canShowAd", canShowAd},
        {"preShowUsedMB", std::int64_t(heap.uordblks) / BYTES_PER_MB},
        {"preShowReservedMB", std::int64_t(heap.arena + heap.hblkhd) / BYTES_PER_MB}, {"preShowMonoMB", std::int64_t(Platform::UsedMegabytes())}});
}

void BugsnagBreadcrumbReporter::AdShowBlocked(const Ad& ad, const std::string& reason) { Leave("ad_show_blocked", ad, {{"reason", reason}}); }

void BugsnagBreadcrumbReporter::AdClosed(const Ad& ad, bool wasPay, bool wasTerminated)
{
    Leave("ad_closed", ad, {{"wasPay", wasPay}, {"wasTerminated", wasTerminated}});
}

void BugsnagBreadcrumbReporter::AdBlocked(const std::string& trigger, float blockDurationSec)
{
    Analytic::SendBugsnagEvent("ad_blocked", {{"trigger", trigger}, {"durationSec", blockDurationSec}});
}

void BugsnagBreadcrumbReporter::AdUnblocked(const std::string& trigger, float actualDurationSec)
{
    Analytic::SendBugsnagEvent("ad_unblocked", {{"trigger", trigger}, {"actualDurationSec", actualDurationSec}});
}

void BugsnagBreadcrumbReporter::ReportStall(int skippedFrames, int approxStallMs)
{
    Analytic::SendBugsnagEvent("main_thread_stall", {{"skippedFrames", skippedFrames}, {"approxStallMs", approxStallMs}});
}

// ---- Frames that took too long

void MainThreadStallMonitor::OnApplicationFocus(bool value)
{
    isFocused = value;
    if(auto reports = Analytic::CrashReports()) reports->SetHasFocus(value);
}

void MainThreadStallMonitor::Update()
{
    double seconds = clocks.Real() - std::exchange(lastFrame, clocks.Real());
    if(!isFocused || !wasFocused) {
        wasFocused = isFocused;
        framesSinceFocusReturn = 0;
        return;
    }
    if(framesSinceFocusReturn < UnmeasuredFrames) {
        ++framesSinceFocusReturn;
        return;
    }
    if(seconds < STALL_THRESHOLD_SEC || seconds > STALL_CEILING_SEC) return;
    int rate = window.FrameRate();
    BugsnagBreadcrumbReporter::ReportStall(int(std::nearbyint(seconds * (rate >= 1 ? rate : FALLBACK_TARGET_FPS))),
        int(std::nearbyint(seconds * 1000)));
}

}
