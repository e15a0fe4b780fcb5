/*
 * Checks what reaches the analytics services through the static front. Each test sends events and
 * compares the texts that a recording service has collected, in their order. A second service that
 * throws at every call is registered beside it, so all tests also run with a failing neighbour.
 */
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "core/ApplicationModes.h"
#include "tests/support/Stage.h"

using namespace bingo;
using namespace engine;

namespace {

// Reduces each call to a short text, so that a test can compare a whole sequence at once. The
// broken variant throws before it records anything.
struct Service : Object, IBingoAnalytic, IBingoAnalyticAdvanced {
    explicit Service(bool isBroken = false) : isBroken(isBroken) {}
    void Hear(const std::string& what)
    {
        if(isBroken) throw std::runtime_error("broken");
        heard.push_back(what);
    }
    void SendEvent(const std::string& name, const EventParameters& parameters) override { Hear(name + (parameters.empty() ? "" : " with more")); }
    void SendUniqueEvent(const std::string& name) override { Hear(name); }
    void SendError(const std::string& name, const std::exception_ptr&) override { Hear(name); }
    void Purchase(double, const std::string& item, const std::string&, const std::string&, const std::string&, int count) override
    {
        Hear(item + std::to_string(count));
    }
    void ItemAcquired(const Acquisition& item) override { Hear(fmt::format("{} {}", item.item, item.day)); }
    // Empties the list as well, so the next expectation sees only what came afterwards.
    std::vector<std::string> Take() { return std::exchange(heard, {}); }
    std::vector<std::string> heard;
    bool isBroken;
};

struct AnalyticTest : Stage {
    // The broken service comes first: if its exception got through, the working one after it would
    // hear nothing.
    AnalyticTest() { Analytic::SetServices({broken, service}, {broken, service}); }
    // The services are set statically and would otherwise outlast the test that owns them.
    ~AnalyticTest() override { Analytic::SetServices({}); }
    Held<Service> broken = New<Service>(true), service = New<Service>();
    using Heard = std::vector<std::string>;
};

}

TEST_F(AnalyticTest, OneBrokenServiceHarmsNobody)
{
    Analytic::SendEvent("plain");
    Analytic::SendEvent("rich", {{"coins", 3}});
    Analytic::Purchase(0.99, "key", "keys", "7", "EUR");
    // One complaint for each of the three calls so far, all from the broken service.
    EXPECT_EQ(TakeComplaints().size(), 3u);
    Analytic::SendError("error_x", nullptr);
    Analytic::ItemAcquired("shop", 3, "keys", 5, false);
    Analytic::ItemAcquired("", 3, "keys", 5, false); // without a source
    // Only one of the two acquisitions arrives. The -1 is the day it carries when the call names
    // none, and the 1 in key1 is the count of the purchase.
    EXPECT_EQ(service->Take(), (Heard{"plain", "rich with more", "key1", "error_x", "keys -1"}));
}

TEST_F(AnalyticTest, OtherThreadsAreHeardInTheirOrder)
{
    OnWorker([] { for(auto name : {"a", "b", "c"}) Analytic::SendError(name, nullptr); }).Forget();
    loop.FinishWork();
    // The worker has finished by now, yet nothing is delivered until the main loop runs its
    // frames.
    EXPECT_TRUE(service->heard.empty());
    Frames(2);
    EXPECT_EQ(service->Take(), (Heard{"a", "b", "c"}));
}

TEST_F(AnalyticTest, MilestonesAreToldOnce)
{
    // Rounds 0 to 11 and a second 10 leave two messages, so neither the numbers between nor a
    // repeated milestone is reported.
    for(int rounds = 0; rounds < 12; ++rounds) AnalyticEventsHelper::SendRoundsOverAnalytic(rounds);
    AnalyticEventsHelper::SendRoundsOverAnalytic(10);
    EXPECT_EQ(service->Take(), (Heard{"rounds_played_1", "rounds_played_10"}));
    for(int day : {0, 1, 7, 8, 31}) AnalyticEventsHelper::SendActiveOnDayAnalytic(day);
    EXPECT_EQ(service->Take(), (Heard{"one_round_played_on_day_1", "active_more_than_1_day", "one_round_played_on_day_7", "active_more_than_7_days",
        "active_more_than_30_days"}));
}

TEST_F(AnalyticTest, WithoutConsentNobodyHearsAnything)
{
    // An error left in the preferences is reported at the next start and then removed, so it is
    // told once.
    preferences.SetString("playfab_json_error", "{");
    Analytic::StartApplication({}, "", {}, ApplicationMode::Full, {});
    EXPECT_EQ(service->Take(), Heard{"playfab_json_error with more"});
    EXPECT_FALSE(preferences.HasKey("playfab_json_error"));
    // Drops the complaints of the first start before the second one begins.
    TakeComplaints();
    Analytic::StartApplication({}, "", {}, ApplicationMode::WithoutConsent, {});
    Analytic::SendEvent("plain");
    // The list was emptied above, so this covers both the start without consent and the event
    // after it.
    EXPECT_TRUE(service->heard.empty());
}
