/*
 * Checks the queue between the game and the server: what it repeats, when it gives up and when it
 * lets changes of the profile through. Requests go out one after the other. A trouble that isn't
 * ignored ends the queue together with all that waits in it, after which a test needs a new one.
 * The fixture signs in and locks the account, then empties the log of calls, so that a test counts
 * its own.
 */
#include "backend/LocalBackend.h"
#include "backend/ServerRequests.h"
#include "engine/Clocks.h"
#include "tests/model/Profile.h"

using namespace bingo;

namespace {

using Error = GameServer::Error;
using Failure = GameServer::Failure;

struct ServerRequestsTest : Profile {
    ServerRequestsTest()
    {
        auto login = server->Login(GameServer::Identity::AndroidDevice, "phone", true);
        // The answer comes some frames later, and the ticket can't be read before.
        Frames(5);
        ticket = login.Result().SessionTicket;
        requests = NewQueue();
        LockAccountRequestDto lock;
        lock.DeviceID = "phone";
        requests->Execute("LockIfFree", lock).Forget();
        Frames(5);
        server->weather.calls.clear();
    }
    // The queues share one token, so cancelling it also ends those that are made afterwards.
    Held<ServerRequests> NewQueue() { return New<ServerRequests>(server, ticket, "PlayerListener", end.Token()); }
    // The last argument picks the errors that count as an ordinary refusal and leave the queue
    // running.
    Task<DateTime> AskTime(ServerRequests::IsIgnored isIgnored = {})
    {
        return requests->Call<DateTime>("GetTime", {{"Around", 7}}, [](GameServer& to) { return to.GetTime(); }, isIgnored);
    }
    template<class T> static bool HasFailed(const Task<T>& answer)
    {
        if(!answer.IsFailed()) return false;
        try { answer.Result(); }
        catch(const std::exception&) {}
        return true;
    }
    // Empties the whole log, other names included, so the next count starts here.
    int TakeCalls(const std::string& name)
    {
        auto calls = std::exchange(server->weather.calls, {});
        return int(std::ranges::count(calls, name));
    }

    Held<LocalBackend> server = New<LocalBackend>();
    std::string ticket;
    CancelSource end;
    Held<ServerRequests> requests;
};

}

TEST_F(ServerRequestsTest, ARequestIsSentTwiceAtMost)
{
    struct Case { int failures; bool isIgnored, isReachable; int sent; bool isAnswered, isOver; };
    // With one failure the request is sent twice and answered, and the next one makes it three
    // calls. With two failures the queue is over after two calls, and the next request isn't sent.
    // An ignored error isn't repeated: one call, then one for the next request. An unreachable
    // server isn't tried again, either.
    for(auto& [failures, isIgnored, isReachable, sent, isAnswered, isOver] : std::vector<Case>{
            {0, false, true, 1, true, false}, {1, false, true, 2, true, false}, {2, false, true, 2, false, true},
            {1, true, true, 1, false, false}, {1, false, false, 1, false, true}}) {
        requests = NewQueue();
        server->weather.failures["GetTime"].assign(std::size_t(failures), Error::PlayerNotInGame);
        server->weather.isReachable = isReachable;
        auto answer = AskTime([isIgnored](Error) { return isIgnored; });
        auto next = AskTime();
        EXPECT_FALSE(answer.IsDone());
        Frames(10);
        EXPECT_EQ(!HasFailed(answer), isAnswered);
        EXPECT_EQ(HasFailed(next), isOver);
        EXPECT_EQ(HasFailed(requests->Ended()), isOver);
        EXPECT_EQ(TakeCalls("GetTime"), sent + !isOver) << failures;
        EXPECT_EQ(TakeComplaints().size(), std::size_t(isOver));
        server->weather = {};
    }
}

TEST_F(ServerRequestsTest, AFunctionsAnswerIsReadWithCare)
{
    using Result = GameServer::ScriptResult;
    for(auto& bad : std::vector<Result>{{.FunctionResult = {}, .FunctionResultTooLarge = true, .Error = {}, .Message = {},
        .StackTrace = {}, .Logs = {}}, {},
            {.FunctionResult = 7, .FunctionResultTooLarge = false, .Error = {}, .Message = {}, .StackTrace = {}, .Logs = {}},
            {.FunctionResult = ParseJson(R"({"Result": true, "Data": [1]})"), .FunctionResultTooLarge = false, .Error = {}, .Message = {}, .StackTrace = {}, .Logs = {}},
            {.FunctionResult = {}, .FunctionResultTooLarge = false, .Error = "TypeError", .Message = "x", .StackTrace = "at y",
                .Logs = ParseJson("[1]")}}) {
        // One bad answer is made up for by the repetition, two of them end in a failure. Both take
        // two calls.
        for(int times = 1; times <= 2; ++times) {
            requests = NewQueue();
            server->weather.lies["GetUserData"].assign(std::size_t(times), bad);
            auto answer = requests->Execute<GetUserDataResponseDto>("GetUserData");
            Frames(10);
            EXPECT_EQ(HasFailed(answer), times == 2);
            EXPECT_EQ(TakeCalls("GetUserData"), 2);
            EXPECT_GE(TakeComplaints().size(), std::size_t(times));
        }
    }
}

TEST_F(ServerRequestsTest, WhoPlaysElsewhereStopsEverything)
{
    GameServer::ScriptResult held;
    // This is a clear answer and no trouble, so it isn't repeated. The second request isn't sent
    // any more but fails with the same holder, hence one call for two requests.
    held.FunctionResult = ParseJson(R"({"Result": false, "Token": "T", "Platform": "Android", "Model": "Tablet"})");
    server->weather.lies["GetUserData"] = {held};
    auto first = requests->Execute("GetUserData"), second = requests->Execute("GetUserData");
    Frames(10);
    for(auto& answer : {first, second}) {
        try { answer.Result(); FAIL(); }
        catch(const AccountHeldElsewhere& elsewhere) { EXPECT_EQ(elsewhere.Holder.Model, "Tablet"); }
    }
    EXPECT_EQ(TakeCalls("GetUserData"), 1);
    EXPECT_THROW(requests->Ended().Result(), AccountHeldElsewhere);
}

TEST_F(ServerRequestsTest, NobodyWaitsForEver)
{
    server->weather.silent = {"GetTime"};
    auto lost = AskTime();
    // Without an answer the request is given up after more than 16 and at most about 32 seconds.
    Pass(16);
    EXPECT_FALSE(lost.IsDone());
    Pass(16);
    EXPECT_TRUE(HasFailed(lost));
    EXPECT_EQ(TakeComplaints().size(), 1u);

    requests = NewQueue();
    auto waiting = AskTime(), behind = AskTime();
    // The first request is on its way and the second still behind it. Cancelling has to fail both
    // at once, with no frame in between.
    Frames(3);
    end.Cancel();
    EXPECT_TRUE(HasFailed(waiting) && HasFailed(behind));
    EXPECT_TRUE(HasFailed(AskTime())) << "it has ended";
}

TEST_F(ServerRequestsTest, ChangesOfTheProfileWaitForTheirTime)
{
    auto upload = [&](const std::string& coins) { requests->Upload({{"Currencies", coins}}, UserDataPermission::Public); };
    auto stored = [&] { return *server->Server()->Data().Accounts.begin()->second.Data["Currencies"].Value; };
    // The first upload goes out at once, the next one 3 seconds later at the earliest. After 0.5 +
    // 2 seconds nothing has been sent, after one more second both changes go as one call, and the
    // later value wins.
    requests->SetPauseBetweenUploads(3);
    upload("{\"Coins\": 1}");
    Pass(0.5);
    EXPECT_EQ(TakeCalls("UpdateUserData"), 1);

    upload("{\"Coins\": 2}"); // too early
    upload("{\"Coins\": 3}"); // sent together with the one before
    auto time = AskTime();
    Pass(2);
    EXPECT_EQ(TakeCalls("UpdateUserData"), 0);
    Pass(1);
    EXPECT_TRUE(time.IsDone());
    EXPECT_EQ(TakeCalls("UpdateUserData"), 1);
    EXPECT_EQ(stored(), "{\"Coins\": 3}");

    requests->AllowUploads(false); // as during a round
    // Longer than the pause of 3 seconds, so it is the ban alone that holds the next upload back.
    Pass(4);
    upload("{\"Coins\": 4}");
    time = AskTime();
    Pass(0.5);
    EXPECT_TRUE(time.IsDone()) << "it goes past";
    EXPECT_EQ(TakeCalls("UpdateUserData"), 0);
    requests->AllowUploads(true);
    Pass(0.5);
    EXPECT_EQ(stored(), "{\"Coins\": 4}");
}
