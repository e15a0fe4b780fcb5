#pragma once
#include "engine/Task.h"
#include "services/TellingService.h"
#include <atomic>
#include <condition_variable>
#include <thread>

namespace engine {

// One frame of a stack trace in a crash report.
struct Stackframe {
    std::string FrameAddress;
    std::optional<bool> IsLr, IsPc;
    std::string MachoFile, MachoLoadAddress, MachoUuid, MachoVmAddress, Method, SymbolAddress, File;
    std::optional<bool> InProject;
    std::optional<int> LineNumber;
    bool operator==(const Stackframe&) const = default;
};
BOOST_DESCRIBE_STRUCT(Stackframe, (), (FrameAddress, IsLr, IsPc, MachoFile, MachoLoadAddress, MachoUuid, MachoVmAddress, Method, SymbolAddress, File,
    InProject, LineNumber))

struct CrashReport {
    struct Error {
        std::string errorClass, message; // a freeze has the class "ANR"
        std::optional<std::vector<Stackframe>> stacktrace;
    };
    struct Device {
        std::int64_t freeDisk = 0, freeMemory = 0, totalMemory = 0; // bytes
        std::string osName, osVersion, modelNumber, manufacturer;
    };
    std::vector<Error> errors;
    Device device;
};

// Keeps what led to a crash ("breadcrumb"), takes failures that the game survives ("error"), and notices when the game freezes.
class CrashReports : public TellingService {
public:
    using Listener = std::function<void(const CrashReport&)>; // before a report leaves the device; from any thread
    virtual void Start(Listener listener) = 0;
    virtual void SetHasFocus(bool) {} // a game that nobody looks at may stand still
};

// Its stand-in on this machine: a notebook, and a thread that notices when the game stands still. A freeze that the game
// didn't survive is reported at the next start.
class LocalCrashReports : public CrashReports {
public:
    static constexpr std::chrono::milliseconds Patience{5000};
    // A frame that takes longer than `patience` is a freeze. With 0 nothing is watched.
    explicit LocalCrashReports(std::chrono::milliseconds patience) : patience(patience) {}
    ~LocalCrashReports() override;

    void Start(Listener listener) override;
    void SetHasFocus(bool value) override;
    void Tell(const std::string& kind, const std::string& name, const boost::json::object& values = {}) override
    {
        notebook->Tell(kind, name, values);
    }

private:
    static Task<> Beat(Ref<LocalCrashReports> self); // static, since a member coroutine would hold the object
    void Watch();
    void ReportFreeze();

    Held<Notebook> notebook = New<Notebook>("crash-reports");
    std::chrono::milliseconds patience;
    Listener listener;
    std::atomic<int> looks = 0; // the watcher's looks since the last frame; none while the device sleeps
    std::atomic<bool> isFrozen = false, hasFocus = true;
    std::mutex mutex;
    std::condition_variable changed;
    bool isEnding = false;
    std::thread watcher;
};

}
