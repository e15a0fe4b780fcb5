/*
 * Feeds events, freezes and attestation tokens into the analytics classes and checks what comes
 * out at the other end. Small fakes replace the listening service, the crash reporter, the clock
 * and the token source, so a test decides when each of them speaks. Most tests move game time with
 * Pass and Frames, but the stall test sleeps in real time, because there the main thread really
 * has to stand still. A second object made in the same test plays the next start and finds what
 * the first one stored.
 */
#include "analytics/AnrManager.h"
#include "analytics/AppCheck.h"
#include "analytics/BugSnagAnalytic.h"
#include "analytics/BugsnagBreadcrumbReporter.h"
#include "analytics/StoredReports.h"
#include "core/ApplicationModes.h"
#include "core/ITimeProvider.h"
#include "tests/support/Stage.h"

using namespace bingo;

namespace {

struct Ear : TellingService {
    void Tell(const std::string&, const std::string& name, const boost::json::object&) override { heard.push_back(name); }
    std::vector<std::string> heard;
};

struct Telling : Stage {
    Ref<Component> Host() { return world.Create("host")->Add<MainThreadStallMonitor>(); }
};

// Start must come before Freeze, which calls the listener directly. All messages of one Freeze
// travel in a single report, each as an error of its own.
struct Reports : CrashReports {
    void Start(Listener value) override { listener = std::move(value); }
    void Tell(const std::string&, const std::string&, const boost::json::object&) override {}
    void Freeze(std::vector<std::string> messages)
    {
        CrashReport report;
        for(auto& message : messages) report.errors.push_back({"ANR", message, {}});
        listener(report);
    }
    Listener listener;
};

struct Time : Object, ITimeProvider {
    std::int64_t GetUtcTime() const override { return now; }
    std::int64_t GetNextLocalDayTime() const override { return 0; }
    int GetTimeMD() const override { return 0; }
    int GetLocalDaysCount(std::int64_t) const override { return 0; }
    std::int64_t now = 1'800'000'000;
};

}

TEST_F(Telling, WhatAServiceCantHearYetWaitsOverARestartAndKeepsItsOrder)
{
    auto ear = New<Ear>();
    {
        StoredReports reports("Waiting", 40, ear);
        // With room for 40, telling 45 pushes out the oldest five, 0 to 4, so "5" is the first one
        // heard later.
        for(int i = 0; i < 45; ++i) reports.Tell({"event", std::to_string(i), {{"a", i}}});
        EXPECT_TRUE(ear->heard.empty());
    }
    StoredReports reports("Waiting", 40, ear);
    reports.Open(Host());
    reports.Tell({"event", "new", {}});
    // What waited is let out at about ten a second, not all at once, so 0.95 seconds bring 9 to 11
    // events.
    Pass(0.95);
    EXPECT_GE(ear->heard.size(), 9u);
    EXPECT_LE(ear->heard.size(), 11u);
    EXPECT_EQ(ear->heard.front(), "5");
    Pass(5);
    // The 40 from before and "new", which queued behind them and pushed none of them out.
    EXPECT_EQ(ear->heard.size(), 41u);
    EXPECT_EQ(ear->heard.back(), "new");
    reports.Tell({"event", "at once", {}});
    EXPECT_EQ(ear->heard.back(), "at once");
    EXPECT_FALSE(preferences.HasKey("Waiting"));
}

TEST_F(Telling, EveryThirdFreezeStopsTheAdvertisingForDays)
{
    auto service = New<Reports>();
    auto adapter = New<BugSnagAnalytic>(service);
    service->Start([&](auto& report) { adapter->ErrorRegistered(report); });
    auto time = New<Time>();
    auto host = Host();
    auto manager = New<AnrManager>(adapter, time, host, ANRConfig{}, ApplicationMode::Full);
    // Messages count, not reports: a and b make two, the second b adds nothing, and c is the
    // third.
    service->Freeze({"a", "b"});
    EXPECT_TRUE(manager->CanShowAd());
    service->Freeze({"b"}); // a repetition doesn't count
    EXPECT_TRUE(manager->CanShowAd());
    service->Freeze({"c"});
    EXPECT_FALSE(manager->CanShowAd());
    EXPECT_TRUE(manager->WasAnr());

    auto next = New<AnrManager>(adapter, time, host, ANRConfig{}, ApplicationMode::Full); // the next start
    EXPECT_FALSE(next->CanShowAd());
    EXPECT_FALSE(next->WasAnr());
    // Switching the feature off only hides the running pause; with the next configuration it is
    // back.
    next->UpdateConfig({.StopAdFeatureEnabled = false});
    EXPECT_TRUE(next->CanShowAd());
    next->UpdateConfig({.AdTimeoutDays = 0.5f});
    EXPECT_FALSE(next->CanShowAd());
    time->now += 43200;
    Frames(1, 43201);
    Frames(2);
    EXPECT_TRUE(next->CanShowAd());
}

TEST_F(Telling, WhenTheGameStandsStillItIsCountedOnceItGoesOnOrAtTheNextStart)
{
    constexpr std::chrono::milliseconds Patience{200};
    std::vector<std::string> freezes;
    auto listener = [&](const CrashReport& report) { freezes.push_back(report.errors.at(0).errorClass); };
    auto stand = [&] { std::this_thread::sleep_for(3 * Patience); };
    {
        auto service = New<LocalCrashReports>(Patience);
        service->Start(listener);
        stand();
        EXPECT_TRUE(freezes.empty());
        Frames(2);
        EXPECT_EQ(freezes, std::vector<std::string>{"ANR"});
        service->SetHasFocus(false);
        stand();
        service->SetHasFocus(true);
        Frames(2);
        EXPECT_EQ(freezes.size(), 1u); // the window had no focus
        // No frame follows before the service goes, so this freeze is left for the Start of the
        // next service.
        stand();
    }
    Frames(2);
    EXPECT_EQ(freezes.size(), 1u);
    New<LocalCrashReports>(Patience)->Start(listener); // the game was closed during a freeze; this is the next start
    EXPECT_EQ(freezes.size(), 2u);
}

TEST_F(Telling, TheOwlsModelIsAskedOnlyWithAProofThatLasts)
{
    struct Proofs : Attestation {
        void SetAutoRefresh(bool) override {}
        Task<Token> GetToken(bool) override
        {
            co_await NextFrame();
            if(fails) throw std::runtime_error("no");
            co_return Token{text, DateTime::UtcNow() + TimeSpan::Seconds(life)};
        }
        std::string text = "proof";
        double life = 3600;
        bool fails = false;
    };
    auto proofs = New<Proofs>();
    AppCheck::SetService(proofs);
    AppCheck::Install();
    auto ask = [&] {
        auto answer = AppCheck::ForceRefreshAppCheckForAiAsync(600, 8000, 2400);
        Frames(4);
        return answer.Result();
    };
    EXPECT_EQ(ask().reason, "firebase_app_missing");
    AppCheck::Observe();
    struct Case { std::string text; double life; const char* reason; };
    // The good proof has to come last: after a refusal the source is asked again at once, but an
    // accepted result is kept for the cooldown and would answer the cases behind it.
    for(auto& [text, life, reason] : {Case{"", 3600, "empty"}, {"proof", 119, "dummy_or_expired"}, {"proof", 2000, "ttl_too_short"},
        {"proof", 3600, "ok"}}) {
        proofs->text = text;
        proofs->life = life;
        auto answer = ask();
        EXPECT_EQ(answer.reason, reason);
        EXPECT_EQ(answer.validForAi, answer.reason == "ok");
    }
    // 100 seconds lie within the cooldown of 600, so the failing source goes unnoticed. Another
    // 600 end it, and the exception becomes an invalid answer with one complaint.
    Frames(1, 100);
    proofs->fails = true;
    auto again = ask(); // within ten minutes, the last result is used again
    EXPECT_TRUE(again.validForAi && again.skippedByCooldown);
    Frames(1, 600);
    EXPECT_FALSE(ask().validForAi);
    EXPECT_EQ(TakeComplaints().size(), 1u);
    // The service is set for the whole class and would otherwise outlast this test.
    AppCheck::SetService(nullptr);
}
