/*
 * Keeps a count of freezes across runs and derives from it whether advertisements may be shown.
 * The crash reports raise ErrorRegistered, which leads to OnErrorRegistered; there new freezes are
 * counted, a pause may begin, and the state is saved before an event is sent. The pause is stored
 * as its start time, and its end is computed from the current configuration, so it outlasts a
 * restart and follows UpdateConfig.
 */
#include "analytics/AnrManager.h"
#include "analytics/Analytic.h"
#include "analytics/BugSnagAnalytic.h"
#include "analytics/Vocabulary.h"
#include "core/BrivoBridge.h"
#include "core/ITimeProvider.h"
#include "core/PersistenceManager.h"

namespace bingo {

namespace {

constexpr auto PERSISTENCE_KEY = "ANR_DATA";

// Divides to whole kilobytes first: 1572864 bytes give 1536, then 1.5.
float Megabytes(std::int64_t bytes) { return float(bytes / 1024) / 1024; }

}

AnrManager::AnrManager(Ref<BugSnagAnalytic> reports, Ref<ITimeProvider> time, Ref<Component> host, const ANRConfig& config, ApplicationMode mode)
    : time(time), host(host), config(config), mode(mode)
{
    // Has to come before the flag is set, which depends on the stored start of the pause.
    Load();
    InitializeCanShowAdFlag();
    if(reports) reports->ErrorRegistered.Add(this, &AnrManager::OnErrorRegistered);
}

// ---- The pause

void AnrManager::UpdateConfig(const ANRConfig& newConfig)
{
    config = newConfig;
    InitializeCanShowAdFlag();
    // The old wait may be sleeping for a length that no longer applies, and two waits must not run
    // side by side.
    host->StopRoutine(adTimeoutWait);
    if(!canShowAd) adTimeoutWait = host->StartRoutine(WaitAdTimeout());
}

std::int64_t AnrManager::GetDelta() const
{
    // With a start at 1000000, two days and a current time of 1100000, 72800 seconds remain. Zero
    // or less means that the pause is over.
    return anrData.PeriodWithoutAdStartTime + std::int64_t(config.AdTimeoutDays * 24 * 60 * 60) - time->GetUtcTime();
}
void AnrManager::InitializeCanShowAdFlag() { SetCanShowAd(!config.StopAdFeatureEnabled || GetDelta() <= 0); }

void AnrManager::SetCanShowAd(bool value)
{
    // Subscribers hear only real changes, and CanShowAd already gives the new value when they do.
    if(std::exchange(canShowAd, value) != value) AdStatusChanged();
}

Routine AnrManager::WaitAdTimeout()
{
    // The rest is computed anew after each sleep, so a pause that was prolonged meanwhile is
    // waited out as well.
    for(auto rest = GetDelta(); rest > 0; rest = GetDelta()) co_await RealSeconds(double(rest));
    SetCanShowAd(true);
}

// ---- A freeze

bool AnrManager::IsPreviousAnr(const CrashReport::Error& error) const
{
    // A missing stacktrace counts as a match; the same message with a different stacktrace is a
    // new freeze.
    return error.message == anrData.LastAnrErrorMessage && (!error.stacktrace || error.stacktrace == anrData.LastAnrStacktrace);
}

void AnrManager::OnErrorRegistered(const CrashReport& report)
{
    int count = anrData.AnrsCount;
    const CrashReport::Error* last = nullptr;
    for(auto& error : report.errors) {
        if(error.errorClass != "ANR" || IsPreviousAnr(error)) continue;
        ++count;
        last = &error;
    }
    if(!last) return;

    bool wasCanShowAd = canShowAd;
    wasAnr = true;
    anrData.AnrsCount = count;
    // With a setting of 3, the counts 3, 6 and 9 start a pause; 0 turns this off and is kept away
    // from the division. During a pause only the start time moves, and the running wait takes that
    // up.
    if(config.ANRsToStopAdCount && count % config.ANRsToStopAdCount == 0) {
        anrData.PeriodWithoutAdStartTime = time->GetUtcTime();
        if(canShowAd && config.StopAdFeatureEnabled) {
            SetCanShowAd(false);
            adTimeoutWait = host->StartRoutine(WaitAdTimeout());
        }
    }
    anrData.LastAnrStacktrace = last->stacktrace;
    anrData.LastAnrErrorMessage = last->message;
    Save();

    auto bridge = BrivoBridge::Instance();
    auto& device = report.device;
    Analytic::SendEvent("ANR", {{"anrs_count", count}, {"anr_stopped_ad", wasCanShowAd && !canShowAd}, {"ad_was_stopped_before", !wasCanShowAd},
        {"error_message", last->message}, {"free_disk", Megabytes(device.freeDisk)}, {"free_memory", Megabytes(device.freeMemory)},
        {"total_memory", Megabytes(device.totalMemory)}, {"os_name", device.osName}, {"os_version", device.osVersion},
        {"model_number", device.modelNumber}, {"manufacturer", device.manufacturer},
        {"is_low_ram_device", bridge && bridge->IsLowRamDevice()}, {"game_mode", AnalyticItem::GetGameModeValue(mode)}});
    Analytic::FlushEvents();
}

// ---- What is kept

void AnrManager::Load()
{
    auto stored = PersistenceManager::GetString(PERSISTENCE_KEY, "");
    if(stored.empty()) return;
    // If reading throws, the assignment doesn't happen and counting starts from the defaults.
    try { anrData = FromJson<AnrData>(stored); }
    catch(...) { Analytic::ReportError("error_read_anr_data", "The count of freezes can't be read:", "ANALYTIC"); }
}

void AnrManager::Save() const
{
    try {
        PersistenceManager::SetString(PERSISTENCE_KEY, ToJson(anrData));
        PersistenceManager::Save();
    }
    catch(...) { Analytic::ReportError("error_write_anr_data", "The count of freezes can't be kept:", "ANALYTIC"); }
}

}
