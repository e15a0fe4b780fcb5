/*
 * Obtains attestation tokens and tells when the first attempt is over. Install, Observe and
 * Activate are called in this order, and their progress is kept in static flags. Readiness comes
 * from a changed token, the end of Preheat or a failed activation, whichever is first. Separately,
 * ForceRefreshAppCheckForAiAsync demands a new token, judges its remaining life and stores the
 * time of the last good one for the cooldown.
 */
#include "analytics/AppCheck.h"
#include "analytics/Analytic.h"
#include "core/Logger.h"
#include "core/PersistenceManager.h"
#include "engine/Clocks.h"
#include "engine/Log.h"
#include "engine/Routine.h"
#include <boost/core/demangle.hpp>

namespace bingo {

namespace {

constexpr auto LastValidKey = "app_check_ai_force_refresh_last_valid_unix";
constexpr double ShortestLife = 120; // seconds; a token with less is a dummy, or has run out

std::int64_t Now() { return DateTime::UtcNow().ToUnixTime(); }
std::int64_t LastValid() { return PersistenceManager::GetLong(LastValidKey, 0); }

}

struct AppCheck::Listener : Object {
    void OnTokenChanged() { SetReady(); }
};

void AppCheck::Install()
{
    // A service given through SetService beforehand is kept.
    if(!service) service = New<LocalAttestation>();
    hasProject = isActivated = isReady = false;
}

void AppCheck::Observe()
{
    hasProject = true;
    // Held in a static field, because the subscription gets only what Get() returns.
    listener = New<Listener>();
    service->TokenChanged.Add(listener.Get(), &Listener::OnTokenChanged);
    try { service->SetAutoRefresh(false); }
    catch(...) { Analytic::ReportError("error_fb_appcheck_hook", "[FirebaseAnalytic] App Check observability hook failed:", "ANALYTIC"); }
}

void AppCheck::Activate()
{
    if(std::exchange(isActivated, true)) return;
    // Without a project no token will come, so those who wait are released at once.
    if(!hasProject) return SetReady();
    try { service->SetAutoRefresh(true); }
    catch(...) {
        Analytic::ReportError("error_fb_appcheck_hook", "[FirebaseAnalytic] App Check activation failed:", "ANALYTIC");
        return SetReady();
    }
    Preheat().Forget();
}

Task<> AppCheck::Preheat()
{
    // Activate lets this task run unattended, so failures have to be dealt with here.
    try { co_await service->GetToken(false); }
    catch(...) { Analytic::ReportError("error_fb_appcheck_token", "[FirebaseAnalytic] App Check token preheat FAILED:", "ANALYTIC"); }
    SetReady();
}

void AppCheck::SetReady()
{
    // The listener and Preheat may both arrive here; the exchange lets the event out once.
    if(std::exchange(isReady, true)) return;
    try { AppCheckTokenReady(); }
    catch(const std::exception& failure) {
        Logger::LogError(fmt::format("[FirebaseAnalytic] AppCheckTokenReady subscriber threw: {}", failure.what()), "ANALYTIC");
    }
}

// ---- Before the owl's first question

bool AppCheck::HasRecentValidAiAppCheckForceRefresh(int cooldownSeconds)
{
    auto last = LastValid();
    // With a cooldown of 600, a refresh 599 seconds ago still counts and one 600 seconds ago
    // doesn't. A stored 0 means that there was none.
    return last > 0 && Now() - last < std::max(cooldownSeconds, 1);
}

Task<AppCheck::ForceRefreshResult> AppCheck::ForceRefreshAppCheckForAiAsync(int cooldownSeconds, int timeoutMs, int minTtlSeconds)
{
    ForceRefreshResult result;
    result.cooldownSeconds = std::max(cooldownSeconds, 1);
    // Returns a copy of the result, so the other fields must be set before it is called.
    auto answer = [&](std::string reason) { result.reason = std::move(reason); return result; };
    if(!hasProject) co_return answer("firebase_app_missing");
    auto now = Now();
    if(HasRecentValidAiAppCheckForceRefresh(result.cooldownSeconds)) {
        result.validForAi = result.skippedByCooldown = true;
        // Here the field holds the rest of the cooldown, not a token's life: 600 with a refresh
        // 100 seconds ago gives 500.
        result.ttlSeconds = double(result.cooldownSeconds - (now - LastValid()));
        co_return answer("cooldown_recent_valid_refresh");
    }
    result.attempted = true;
    try {
        auto request = service->GetToken(true);
        // At least one second: 2500 ms give 2.5 seconds, 200 ms give 1.
        auto end = clocks.Real() + std::max(timeoutMs, 1000) / 1000.;
        co_await Until([&] { return request.IsDone() || clocks.Real() >= end; });
        if(!request.IsDone()) co_return answer("timeout");
        auto token = request.Result();
        result.ttlSeconds = (token.expires - DateTime::UtcNow()).TotalSeconds();
        if(token.text.empty()) co_return answer("empty");
        // With a minimum of 300, a life of 100 seconds ends here, 200 is too short below, and 400
        // passes.
        if(result.ttlSeconds <= ShortestLife) co_return answer("dummy_or_expired");
        if(result.ttlSeconds < std::max(minTtlSeconds, 1)) co_return answer("ttl_too_short");
        // Only a good token starts the cooldown, so after a refusal the next call asks again. The
        // time is that of the request's start.
        PersistenceManager::SetLong(LastValidKey, now);
        PersistenceManager::Save();
        result.validForAi = true;
        co_return answer("ok");
    }
    catch(const std::exception& failure) {
        Logger::LogError(fmt::format("[FirebaseAnalytic] App Check force refresh for AI failed: {}", failure.what()), "ANALYTIC");
        // The reason is the type of the exception, such as std::runtime_error; its text goes to
        // the log only.
        co_return answer(boost::core::demangle(typeid(failure).name()).c_str());
    }
}

}
