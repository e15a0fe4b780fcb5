/*
 * Gives the time as the device's UTC clock plus a correction learned from the server. UpdateTime
 * starts AskServer, which sets the correction and raises Updated, or keeps the former one and
 * raises Error. Initialize also starts WatchDays, if checkDays is set, which compares the local
 * date at intervals.
 */
#include "core/TimeManager.h"
#include "analytics/Analytic.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(TimeManager);

// ---- Readings

DateTime TimeManager::UtcTime() { return DateTime::UtcNow() + correction; }
DateTime TimeManager::LocalTime() { return UtcTime().ToLocal(); }
DateTime TimeManager::LocalDay() { return LocalTime().Date(); }
std::int64_t TimeManager::UnixTime() { return UtcTime().ToUnixTime(); }

TimeSpan TimeManager::GetTimeToNextLocalDay() { return LocalDay() + TimeSpan::Days(1) - LocalTime(); }
std::int64_t TimeManager::GetNextLocalDayTime() const { return (LocalDay() + TimeSpan::Days(1)).ToUtc().ToUnixTime(); }

int TimeManager::GetTimeMD() const
{
    auto today = LocalDay();
    // 3 January gives 103, 31 December 1231.
    return today.Month() * 100 + today.Day();
}

int TimeManager::GetLocalDaysCount(std::int64_t start) const
{
    // Counts midnights, not spans of 24 hours: from 23:50 to 00:10 is one day.
    return int((LocalDay() - DateTime::FromUnixTime(start).ToLocal().Date()).TotalDays());
}

// ---- The server's time

void TimeManager::Initialize(Ref<IServerTime> newServer, PlayfabMode newMode)
{
    server = newServer;
    mode = newMode;
    // Set before the watch starts, or its first look would compare with 0 and announce a new day.
    lastDay = GetTimeMD();
    if(checkDays) StartRoutine(WatchDays());
}

Routine TimeManager::WatchDays()
{
    while(true) {
        co_await Seconds(checkingDaysTime);
        int today = GetTimeMD();
        if(std::exchange(lastDay, today) != today)
            LocalDayChanged.RaiseGuarded([](const auto& failure) { LogError("[TIME] a new day: {}", Describe(failure)); });
    }
}

void TimeManager::UpdateTime()
{
    if(mode == PlayfabMode::Disabled) return Updated();
    if(!updating) AskServer().Forget();
}

Task<> TimeManager::AskServer()
{
    updating = true;
    std::optional<DateTime> time;
    try { time = co_await server->GetTime(); }
    catch(const std::exception& failure) { LogWarning("[TIME] no time from the server: {}", failure.what()); }
    updating = false;
    // Measured against the bare device clock, so it replaces the former correction: server
    // 12:00:00 and device 11:58:30 give 90 seconds.
    if(time) correction = *time - DateTime::UtcNow();
    (time ? Updated : Error)();
}

Task<bool> TimeManager::UpdateTimeAsync(float timeOut, CancelToken token)
{
    try {
        CancelSource end(token);
        // The waits are set up before UpdateTime, because with the mode Disabled it raises Updated
        // at once and a later wait would miss it.
        auto updated = Updated.Next(end.Token()), failed = Error.Next(end.Token()), late = Delay(Seconds(timeOut), end.Token());
        UpdateTime();
        co_await WhenAny(updated, WhenAny(failed, late));
        co_return updated.IsDone() && !updated.IsFailed();
    }
    catch(...) { Analytic::ReportError("error_time_update", "Error updating time asynchronously:", "TIME"); }
    co_return false;
}

void TimeManager::OnApplicationPause(bool paused)
{
    if(!paused) StartRoutine(UpdateAfterPause());
}

Routine TimeManager::UpdateAfterPause()
{
    for(int frame = 0; frame < 3; ++frame) co_await NextFrame(); // the connection is checked first
    if(server && server->IsConnected()) UpdateTime();
}

void TimeManager::OnDestroyed()
{
    // The correction is static and would otherwise outlive this manager and shift the next one's
    // time.
    correction = {};
    Singleton::OnDestroyed();
}

}
