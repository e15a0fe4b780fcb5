#pragma once
#include "core/ApplicationConfig.h"
#include "engine/Component.h"
#include "services/CrashReports.h"

namespace bingo {

using namespace engine;

class BugSnagAnalytic;
class ITimeProvider;
enum class ApplicationMode;

// Counts the freezes that the crash reports notice. After a number of them no advertisements are shown for
// some days, since they are the usual cause.
class AnrManager : public Object {
public:
    AnrManager(Ref<BugSnagAnalytic> reports, Ref<ITimeProvider> time, Ref<Component> host, const ANRConfig& config, ApplicationMode mode);
    void UpdateConfig(const ANRConfig& newConfig);

    bool WasAnr() const { return wasAnr; } // in this run
    bool CanShowAd() const { return canShowAd; }
    Event<> AdStatusChanged;

    struct AnrData {
        int AnrsCount = 0;
        std::int64_t PeriodWithoutAdStartTime = 0; // Unix seconds
        std::string LastAnrErrorMessage;
        std::optional<std::vector<Stackframe>> LastAnrStacktrace;
    };

private:
    void OnErrorRegistered(const CrashReport& report);
    bool IsPreviousAnr(const CrashReport::Error& error) const;
    std::int64_t GetDelta() const; // seconds that the pause still lasts
    void InitializeCanShowAdFlag();
    void SetCanShowAd(bool value);
    Routine WaitAdTimeout();
    void Load();
    void Save() const;

    Ref<ITimeProvider> time;
    Ref<Component> host;
    ANRConfig config;
    ApplicationMode mode;
    AnrData anrData;
    RoutineHandle adTimeoutWait;
    bool canShowAd = true, wasAnr = false;
};
BOOST_DESCRIBE_STRUCT(AnrManager::AnrData, (), (AnrsCount, PeriodWithoutAdStartTime, LastAnrErrorMessage, LastAnrStacktrace))

}
