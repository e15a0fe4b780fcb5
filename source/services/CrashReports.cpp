#include "services/CrashReports.h"
#include "engine/DateTime.h"
#include "engine/Files.h"
#include "engine/Platform.h"
#include "engine/Routine.h"

namespace engine {

namespace {

using namespace std::chrono_literals;
constexpr auto FreezeMilliseconds = 5000;

Files::Path FreezeFile() { return Files::DataFolder() / "freeze.txt"; }

std::int64_t Now() { return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

}

LocalCrashReports::~LocalCrashReports()
{
    if(!watcher.joinable()) return;
    {
        std::scoped_lock lock(mutex);
        isEnding = true;
    }
    changed.notify_all();
    watcher.join();
}

void LocalCrashReports::Start(Listener newListener)
{
    listener = std::move(newListener);
    ReportFreeze();
    if(!watches) return;
    Beat().Forget();
    watcher = std::thread([this] { Watch(); });
}

void LocalCrashReports::SetHasFocus(bool value)
{
    lastBeat = Now(); // what has passed without it doesn't count
    hasFocus = value;
}

Task<> LocalCrashReports::Beat()
{
    for(;;) {
        lastBeat = Now();
        if(isFrozen.exchange(false)) ReportFreeze();
        co_await NextFrame();
    }
}

void LocalCrashReports::Watch()
{
    for(std::unique_lock lock(mutex); !changed.wait_for(lock, 1s, [this] { return isEnding; });) {
        if(isFrozen || !hasFocus || Now() - lastBeat < FreezeMilliseconds) continue;
        try { Files::Write(FreezeFile(), "The game stood still at " + DateTime::UtcNow().ToString()); }
        catch(const std::exception&) { continue; }
        isFrozen = true;
    }
}

void LocalCrashReports::ReportFreeze()
{
    auto message = Files::TryRead(FreezeFile());
    if(!message) return;
    Files::Delete(FreezeFile());
    Tell("error", "ANR", {{"message", *message}});
    auto total = std::int64_t(Platform::TotalMegabytes()) << 20;
    listener({{{"ANR", *message, {}}}, {Files::FreeMegabytes(Files::DataFolder()) * (std::int64_t(1) << 20), total - (std::int64_t(Platform::UsedMegabytes()) << 20), total,
        Platform::OperatingSystem(), "", Platform::DeviceModel(), ""}});
}

}
