#include "monetization/AdProvider.h"
#include "analytics/AnrManager.h"
#include "content/RequestsQueue.h"
#include "core/Dispatcher.h"
#include "tests/support/Stage.h"

using namespace bingo;

namespace {

// An advertising service with answers from the test.
struct Network : Advertising {
    std::string Name() const override { return "test"; }
    void SetConsent(bool value) override { consent = value; }
    void SetDoNotSell(bool) override {}
    Task<> Initialize() override { co_await NextFrame(); }
    Task<std::string> Load(Kind, std::string placement) override
    {
        loads.push_back({placement, clocks.Game()});
        co_await NextFrame();
        if(isSilent) co_await RealSeconds(1e6);
        if(failures-- > 0) throw Failure(isFinal ? -5603 : 204, "no fill", isFinal);
        co_return "network";
    }
    bool IsReady(Kind, const std::string&) const override { return true; }
    Task<Outcome> Show(Kind, std::string) override
    {
        co_await NextFrame();
        Outcome outcome;
        outcome.isRewardEarned = isRewardEarned;
        outcome.wasPaid = true;
        co_return outcome;
    }
    std::vector<std::pair<std::string, double>> loads;
    std::optional<bool> consent;
    int failures = 0;
    bool isFinal = false, isSilent = false, isRewardEarned = true;
};

struct AdProviderTest : Stage {
    AdProviderTest() { Dispatcher::Initialize(); }
    Held<Network> network = New<Network>();
    Held<ResourcesQueue> queue = New<ResourcesQueue>();
    Held<AdProvider> provider = New<AdProvider>(network, nullptr, queue, PrivacyData());

    int Loads(const std::string& placement) const
    {
        return int(std::ranges::count(network->loads, placement, &std::pair<std::string, double>::first));
    }
};

constexpr auto Rewarded = AdProvider::Kind::Rewarded, Interstitial = AdProvider::Kind::Interstitial;
const PlacementData Video{"video", "", "RewardedVideo"}, Between{"between", "", "Interstitial"}, Later{"later", "", "Interstitial"};

}

TEST_F(AdProviderTest, EachPlacementIsLoadedAheadAndAgainWhenItWasShown)
{
    provider->UpdatePlacements({Video, Between});
    Pass(1);
    EXPECT_TRUE(provider->CanShow(Rewarded, "video"));
    auto shown = provider->Show(Rewarded, "video");
    Pass(1);
    EXPECT_FALSE(shown.Result().WasTerminated);
    EXPECT_EQ(std::pair(Loads("video"), Loads("between")), std::pair(2, 1));

    provider->UpdatePlacements({Video, Later});
    Pass(1);
    EXPECT_EQ(std::tuple(Loads("video"), Loads("later"), provider->CanShow(Interstitial, "between")), std::tuple(2, 1, false));

    network->isRewardEarned = false;
    shown = provider->Show(Rewarded, "video");
    Pass(1);
    EXPECT_TRUE(shown.Result().WasTerminated);
}

TEST_F(AdProviderTest, WhatFailsComesAgainLaterEachTime)
{
    network->failures = 3;
    provider->UpdatePlacements({Video});
    Pass(20);
    ASSERT_EQ(Loads("video"), 4);
    for(int i = 0; i < 3; ++i)
        EXPECT_NEAR(network->loads[std::size_t(i) + 1].second - network->loads[std::size_t(i)].second, std::exp2(i), 0.2 * std::exp2(i) + 0.2);
    EXPECT_TRUE(provider->CanShow(Rewarded, "video"));

    network->failures = 1, network->isFinal = true; // as if the placement didn't exist
    provider->UpdatePlacements({Between});
    Pass(20);
    EXPECT_EQ(Loads("between"), 1);
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(AdProviderTest, ALoadWithoutAnAnswerHoldsUpNobody)
{
    network->isSilent = true;
    provider->UpdatePlacements({Video, Between});
    Pass(1);
    EXPECT_EQ(Loads("between"), 0);
    network->isSilent = false;
    Pass(62);
    EXPECT_TRUE(provider->CanShow(Interstitial, "between"));
}

TEST_F(AdProviderTest, InterstitialsKeepApart)
{
    provider->SetMinInterval(3);
    provider->UpdatePlacements({Video, Between});
    Pass(1);
    provider->Show(Interstitial, "between").Forget();
    Pass(100);
    provider->Show(Rewarded, "video").Forget(); // rewarded videos don't restart the pause between interstitials
    Pass(79);
    EXPECT_FALSE(provider->CanShow(Interstitial, "between"));
    EXPECT_TRUE(provider->IsReady(Interstitial, "between"));
    Pass(1.1);
    EXPECT_TRUE(provider->CanShow(Interstitial, "between"));
}

TEST_F(AdProviderTest, ABlockRefusesAtOnceAndSaysWhy)
{
    provider->UpdatePlacements({Video});
    Pass(1);
    provider->SetAdBlocked(true);
    auto shown = provider->Show(Rewarded, "video");
    ASSERT_TRUE(shown.IsDone());
    EXPECT_TRUE(shown.Result().WasTerminated);
    EXPECT_NE(provider->StateMassage().find("AdBlocked (lowMemory)"), std::string::npos);
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(AdProviderTest, AnotherConsentLoadsAllAnew)
{
    provider->UpdatePlacements({Video});
    Pass(1);
    PrivacyData data;
    data.Gdpr.InMobiConsent = false; // belongs to another network
    provider->UpdateConsent(data);
    Pass(1);
    EXPECT_EQ(Loads("video"), 1);
    data.Gdpr.GDPRApplies = true, data.Gdpr.ApplovinConsent = false;
    provider->UpdateConsent(data);
    Pass(1);
    EXPECT_EQ(std::pair(Loads("video"), network->consent), std::pair(2, std::optional(false)));
}
