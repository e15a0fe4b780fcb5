#pragma once
#include "core/ApplicationModes.h"
#include "core/ITimeProvider.h"
#include "core/Singleton.h"
#include "engine/DateTime.h"

namespace bingo {

// The server's clock.
class IServerTime {
public:
    virtual ~IServerTime() = default;
    virtual bool IsConnected() const = 0;
    virtual Task<std::optional<DateTime>> GetTime() = 0; // UTC; nothing when it can't be had
};

// The time that gifts, quests and rooms go by. As soon as the server has told its own, every reading is corrected
// by the difference, so nobody gains a day by turning his device's clock.
class TimeManager : public Singleton<TimeManager>, public ITimeProvider {
public:
    // ---- Readings, at any time
    static DateTime UtcTime();
    static DateTime LocalTime();
    static DateTime LocalDay(); // its midnight
    static std::int64_t UnixTime();

    // Whether a new day has begun, by the days since a stored one. After a journey the stored day may lie up to two days
    // ahead. If it lies further ahead, the clock was wrong, and a new day begins.
    static bool IsNewDay(int daysSince) { return daysSince > 0 || daysSince < -2; }

    std::int64_t GetUtcTime() const override { return UnixTime(); }
    std::int64_t GetNextLocalDayTime() const override;
    static TimeSpan GetTimeToNextLocalDay();
    int GetTimeMD() const override;
    int GetLocalDaysCount(std::int64_t start) const override;

    // ---- The server's time
    void Initialize(Ref<IServerTime> server, PlayfabMode mode);
    void UpdateTime(); // one of the two events follows; without a server at once
    static inline Event<> Updated, Error;
    Task<bool> UpdateTimeAsync(float timeOut, CancelToken token = {}); // true: the time is fresh. It never fails

private:
    void OnApplicationPause(bool paused) override;
    void OnDestroyed() override;
    Routine WatchDays();
    Routine UpdateAfterPause();
    Task<> AskServer();

    static inline TimeSpan correction;
    Ref<IServerTime> server;
    PlayfabMode mode = PlayfabMode::Disabled;
    bool updating = false;

    bool checkDays = true;
    int checkingDaysTime = 5; // seconds
    int lastDay = 0;

    BOOST_DESCRIBE_CLASS(TimeManager, (Component), (), (), (checkDays, checkingDaysTime))
};

}
