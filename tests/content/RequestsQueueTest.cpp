#include "content/RequestsQueue.h"
#include "core/Dispatcher.h"
#include "tests/support/Stage.h"

namespace bingo {

class Requests : public Stage {
protected:
    Requests() { Dispatcher::Initialize(); }

    // A request that runs until the test ends it.
    Held<CoroutineRequest> Make(const std::string& name)
    {
        return New<CoroutineRequest>(host, [this, name] { return Work(name); }, name);
    }
    Routine Work(std::string name)
    {
        started += name;
        running = name;
        co_await Until([this, name] { return running != name; });
    }
    std::string StartedAfter(int frames)
    {
        Frames(frames);
        return started;
    }

    Ref<Component> host = world.Create("host")->Add<Component>();
    Held<ResourcesQueue> queue = New<ResourcesQueue>();
    std::string started, running;
};

TEST_F(Requests, RunOneAtATimeWithARestBetween)
{
    for(auto name : {"a", "b", "c"}) queue->AddNetworkRequest(Make(name));
    queue->AddDiskRequest(Make("D"));
    EXPECT_EQ(started, "aD") << "network and disk side by side";
    running = "";
    EXPECT_EQ(StartedAfter(3), "aD");
    EXPECT_EQ(StartedAfter(3), "aDb");
    running = "";
    EXPECT_EQ(StartedAfter(6), "aDbc");
}

TEST_F(Requests, AdvertisingWaitsForEverybody)
{
    queue->AddNetworkRequest(Make("a"));
    queue->AddAdRequest(Make("x"));
    queue->AddNetworkRequest(Make("b"));
    queue->SetIsAdBlocked(true);
    running = "";
    EXPECT_EQ(StartedAfter(9), "ab");
    running = "";
    EXPECT_EQ(StartedAfter(9), "ab");
    queue->SetIsAdBlocked(false);
    EXPECT_EQ(started, "abx");
}

TEST_F(Requests, NothingNewStartsWhileTheGameIsPutAway)
{
    queue->AddNetworkRequest(Make("a"));
    queue->AddNetworkRequest(Make("b"));
    queue->SetIsBlocked(true);
    running = "";
    EXPECT_EQ(StartedAfter(9), "a");
    queue->SetIsBlocked(false);
    EXPECT_EQ(started, "ab");
}

TEST_F(Requests, OneWhoseOwnerHasGoneHoldsNobodyUp)
{
    queue->AddNetworkRequest(Make("a"));
    queue->AddNetworkRequest(Make("b"));
    host->Destroy();
    Frames(9);
    host = world.Create("another")->Add<Component>();
    queue->AddNetworkRequest(Make("c"));
    EXPECT_EQ(started, "ac");
}

}
