/*
 * Notices a frozen game from a second thread. Beat sets the count of looks to 0 on each frame,
 * while Watch raises it and writes a file once it gets too high. The file is reported by the next
 * frame if the game recovers, otherwise by the next Start.
 */
#include "services/CrashReports.h"
#include "engine/DateTime.h"
#include "engine/Files.h"
#include "engine/Platform.h"
#include "engine/Routine.h"

namespace engine {

namespace {

constexpr int MostLooks = 5; // the patience is divided into so many

Files::Path FreezeFile() { return Files::DataFolder() / "freeze.txt"; }

}

LocalCrashReports::~LocalCrashReports()
{
    if(!watcher.joinable()) return;
    {
        std::scoped_lock lock(mutex);
        // Set under the lock, so that the watcher can't miss the wake-up between its check and its
        // wait.
        isEnding = true;
    }
    changed.notify_all();
    watcher.join();
}

void LocalCrashReports::Start(Listener newListener)
{
    listener = std::move(newListener);
    ReportFreeze();
    if(!patience.count()) return;
    Beat(this).Forget();
    watcher = std::thread([this] { Watch(); });
}

void LocalCrashReports::SetHasFocus(bool value)
{
    looks = 0; // the time before doesn't count
    hasFocus = value;
}

Task<> LocalCrashReports::Beat(Ref<LocalCrashReports> self)
{
    for(; self; co_await NextFrame()) {
        self->looks = 0;
        if(self->isFrozen.exchange(false)) self->ReportFreeze();
    }
}

void LocalCrashReports::Watch()
{
    for(std::unique_lock lock(mutex); !changed.wait_for(lock, patience / MostLooks, [this] { return isEnding; });) {
        // With a patience of 5000 ms a look comes every 1000 ms, and the sixth without a frame is
        // a freeze.
        if(++looks <= MostLooks || isFrozen || !hasFocus) continue;
        try { Files::Write(FreezeFile(), "The game stood still at " + DateTime::UtcNow().ToString()); }
        catch(const std::exception&) { continue; }
        // Set only after the file is written, since Beat reads it then. A failed write is tried
        // again at the next look.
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
