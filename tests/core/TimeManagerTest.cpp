/*
 * Checks how the game's clock follows a server, falls back on the device and notices midnight. The
 * fake server leaves a request open until the test calls Say, so a test decides what happens while
 * an answer is pending. Results are read through the static clock functions and through counters
 * on the manager's events.
 */
#include "core/TimeManager.h"
#include "engine/World.h"
#include "tests/support/Stage.h"

using namespace bingo;

namespace {

struct Server : Object, IServerTime {
    bool IsConnected() const override { return true; }
    Task<std::optional<DateTime>> GetTime() override { ++asked; return answer.Answer(); }
    // A fresh completion is put in place before the old one is answered, so that a request made in
    // response to the answer waits for the next Say.
    void Say(std::optional<DateTime> time) { std::exchange(answer, {}).Set(time); }
    Completion<std::optional<DateTime>> answer;
    int asked = 0;
};

struct TimeManagerTest : Stage {
    void Start(PlayfabMode mode)
    {
        manager = world.Create("TimeManager")->Add<TimeManager>();
        manager->Initialize(&server, mode);
    }
    Server server;
    Ref<TimeManager> manager;
    Counter updated{TimeManager::Updated}, failed{TimeManager::Error};
};

}

TEST_F(TimeManagerTest, FollowsTheServersClock)
{
    Start(PlayfabMode::Enabled);
    auto device = TimeManager::UnixTime();
    manager->UpdateTime();
    manager->UpdateTime(); // no second request
    EXPECT_EQ(server.asked, 1);
    // An empty answer counts as a failure: it raises Error and leaves the clock alone. It also
    // ends the request, so the next UpdateTime asks again.
    server.Say({});
    EXPECT_EQ(failed.count, 1);
    EXPECT_EQ(TimeManager::UnixTime(), device);

    manager->UpdateTime();
    server.Say(DateTime::UtcNow() + TimeSpan::Seconds(3600));
    EXPECT_EQ(updated.count, 1);
    EXPECT_EQ(TimeManager::UnixTime(), device + 3600);
}

TEST_F(TimeManagerTest, AwaitsAFreshTimeForAWhile)
{
    Start(PlayfabMode::Enabled);
    auto answered = manager->UpdateTimeAsync(5);
    server.Say(DateTime::UtcNow());
    EXPECT_TRUE(answered.IsDone() && answered.Result());

    auto refused = manager->UpdateTimeAsync(5);
    server.Say({});
    EXPECT_TRUE(refused.IsDone() && !refused.Result());

    CancelSource source;
    // Both wait for an answer that doesn't come. After 5.1 seconds only the first has reached its
    // limit; the second has 50 seconds and ends early through its token. Either way the result is
    // false.
    auto late = manager->UpdateTimeAsync(5), cancelled = manager->UpdateTimeAsync(50, source.Token());
    Pass(5.1);
    EXPECT_TRUE(late.IsDone() && !late.Result());
    EXPECT_FALSE(cancelled.IsDone());
    source.Cancel();
    EXPECT_TRUE(cancelled.IsDone() && !cancelled.Result());

    auto device = TimeManager::UnixTime();
    server.Say(DateTime::UtcNow() + TimeSpan::Seconds(60)); // a late answer still counts
    EXPECT_EQ(TimeManager::UnixTime(), device + 60);
}

TEST_F(TimeManagerTest, WithoutAServerTheDevicesTimeHolds)
{
    Start(PlayfabMode::Disabled);
    // Without a server the wait succeeds at once and no request is made.
    auto answered = manager->UpdateTimeAsync(5);
    EXPECT_TRUE(answered.IsDone() && answered.Result());
    EXPECT_EQ(server.asked, 0);
}

TEST_F(TimeManagerTest, NoticesANewDayOnce)
{
    Start(PlayfabMode::Disabled);
    Counter days(manager->LocalDayChanged);
    auto start = TimeManager::UnixTime();
    double untilMidnight = TimeManager::GetTimeToNextLocalDay().TotalSeconds();
    EXPECT_EQ(manager->GetNextLocalDayTime(), start + std::int64_t(untilMidnight));
    // One long frame leads to two seconds before midnight, where the day must not have changed
    // yet. The next ten seconds cross midnight, and ten more show that the event isn't repeated.
    Frames(1, untilMidnight - 2);
    EXPECT_EQ(manager->GetLocalDaysCount(start), 0);
    EXPECT_EQ(days.count, 0);
    Pass(10);
    EXPECT_EQ(manager->GetLocalDaysCount(start), 1);
    Pass(10);
    EXPECT_EQ(days.count, 1);
}
