/*
 * Checks how long a club membership lasts when time is given away or bought. Given time moves the
 * end to the later of two dates, while bought time is added to what is left and brings a gift of
 * powerups at the first purchase. Both are kept in the player's subscriptions, which the tests
 * read and in one case change directly.
 */
#include "monetization/VIPManager.h"
#include "core/TimeManager.h"
#include "monetization/ShopConfig.h"
#include "tests/model/Profile.h"
#include "ui/PopupsManager.h"

using namespace bingo;
using namespace engine;

namespace {

struct VIPManagerTest : Profile {
    VIPManagerTest()
    {
        config.Get<ShopConfig>().PowerupsVIPRewards = {{"vip_week", 10}};
        flow->RegisterLobby(Scene::LobbyVIP, {});
        world.Create("Popups")->Add<PopupsManager>();
        club->Initialize(&config, flow, PlayfabMode::Disabled);
    }
    // Needs at least one subscription, and an end date on the last one, so a test must add time
    // before it asks.
    double DaysLeft() const { return (*player->Purchases().Subscriptions.back().ExpireDate - TimeManager::UtcTime()).TotalDays(); }
    DateTime In(double days) const { return TimeManager::UtcTime() + TimeSpan::Days(days); }

    struct Broken : Object { void Listen() { throw std::runtime_error("no lobby"); } };

    Held<GameFlow> flow = New<GameFlow>(std::vector<Scene>(), std::vector<Lobby>());
    Ref<VIPManager> club = world.Create("Club")->Add<VIPManager>();
};

}

TEST_F(VIPManagerTest, AGivenTimeNeverShortensALongerOne)
{
    int before = player->PowerupsCount();
    club->AddManualSubscription(In(10));
    EXPECT_TRUE(club->InVIPClub());
    club->AddManualSubscription(In(7));
    EXPECT_NEAR(DaysLeft(), 10, 0.01);
    // The result is 30 days and not 40: the later end replaces the earlier one.
    club->AddManualSubscription(In(30));
    EXPECT_NEAR(DaysLeft(), 30, 0.01);
    EXPECT_EQ(player->PowerupsCount(), before) << "who is given a time gets nothing more";
    TakeComplaints();
}

TEST_F(VIPManagerTest, ABoughtTimeIsAddedToWhatIsLeftAndEnds)
{
    int before = player->PowerupsCount();
    club->AddPurchasedSubscription("vip_week", TimeManager::UtcTime(), TimeSpan::Days(7));
    club->AddPurchasedSubscription("vip_week", TimeManager::UtcTime(), TimeSpan::Days(7));
    // With false at the end this payment adds no days: 7 + 7 = 14 instead of 21.
    club->AddPurchasedSubscription("vip_week", TimeManager::UtcTime(), TimeSpan::Days(7), false);
    EXPECT_NEAR(DaysLeft(), 14, 0.01) << "a restored payment lengthens nothing";
    EXPECT_EQ(player->PowerupsCount(), before + 10) << "the first membership brings a gift, once";
    player->Purchases().Subscriptions.back().ExpireDate = In(-1);
    // One frame is enough for the club to notice that the end has passed.
    Frames(1);
    EXPECT_FALSE(club->InVIPClub());
    EXPECT_EQ(player->Purchases().Subscriptions.back().State, AdvancedSubscriptionState::Invalid);
    TakeComplaints();
}

TEST_F(VIPManagerTest, APaidTimeIsKeptWhoeverFailsAtHearingOfIt)
{
    auto broken = New<Broken>();
    club->VipStatusChecked.Add(broken.Get(), &Broken::Listen);
    // The listener's exception reaches the caller, so the time has to be stored before listeners
    // are told. Otherwise the restart below would find no membership.
    EXPECT_ANY_THROW(club->AddPurchasedSubscription("vip_week", TimeManager::UtcTime(), TimeSpan::Days(7)));
    KillAndRestart();
    EXPECT_TRUE(player->InVIPClub());
    EXPECT_NEAR(DaysLeft(), 7, 0.01);
    TakeComplaints();
}
