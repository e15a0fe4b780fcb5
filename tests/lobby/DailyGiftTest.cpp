/*
 * Plays the daily gift and the bonus wheel in the whole game, and checks that each pays once
 * however the popups are tapped or closed. Two tests call the popups' methods directly and compare
 * the coins before and after. The others run scripts of taps and waiting days, to see when the
 * player is asked about notifications and when the gift may open. Rewards are set in the shared
 * config after the lobby has loaded, and before the popup that uses them is shown.
 */
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "lobby/BonusWheelPopup.h"
#include "lobby/DailyBonusPopup.h"
#include "model/Player.h"
#include "monetization/GameLogicAdapter.h"
#include "services/NotificationCentre.h"
#include "tests/support/WholeGame.h"
#include "ui/PopupView.h"

namespace bingo {

// The reward is paid before the player sees it. So he can't restart the game to spin again.
TEST_F(WholeGame, AWheelPaysAtOnceAndTheClubsItsMembers)
{
    ASSERT_TRUE(Play("lobby"));
    auto& config = GameContext::BingoConfig->DailyBonusConfig;
    // All sectors hold the same prize, so it doesn't matter where the wheel stops. A member also
    // gets the club's prize: 10 + 100 = 110.
    config.BonusWheel.assign(BonusWheel::SectorsCount, {.Coins = 10});
    config.BonusWheelVIP.assign(BonusWheel::SectorsCount, {.Coins = 100});
    auto player = Player::Instance();
    for(auto [isMember, coins] : {std::pair(false, 10), {true, 110}}) {
        if(isMember) GameLogicAdapter::AddReward({{"VIP", {{"Duration", 3600}}}}, "test", false, false);
        auto before = player->Coins();
        // The coins were noted before this call, so it must not add any by itself. What comes on
        // top is the wheel's.
        player->DailyBonus().CollectDailyBonusReward();
        auto popup = ShowBonusWheelPopup();
        for(int taps = 0; taps < 2; ++taps) popup->OnSpinClick();
        EXPECT_EQ(player->Coins(), before + coins);
        // The prize is already in the player's coins, and is also kept as unseen until it has been
        // shown. Closing hurries the show but doesn't pay again.
        EXPECT_EQ(UnseenPrize::All().Coins, coins) << "it still turns";
        EXPECT_FALSE(player->DailyBonus().DailyBonusRewardWasCollected);
        popup->View()->OnCloseClick();
        ASSERT_TRUE(PassUntil([] { return UnseenPrize::All().IsEmpty(); }));
        for(int taps = 0; taps < 2; ++taps) popup->View()->OnCloseClick();
        EXPECT_TRUE(PassUntil([&] { return !popup; })) << "it can be left without a poster";
        EXPECT_EQ(player->Coins(), before + coins);
        // The count goes on from the guest's round to the member's, one for each wheel and not for
        // each tap.
        EXPECT_EQ(player->Statistic().BonusWheelDoubleRewardRate.Count, isMember ? 2 : 1);
    }
}

TEST_F(WholeGame, ADaysGiftIsPaidOnceHoweverOftenHeTaps)
{
    ASSERT_TRUE(Play("lobby"));
    auto player = Player::Instance();
    GameContext::BingoConfig->DailyBonusConfig.DailyBonuses[0] = {.Coins = 70};
    auto before = player->Coins();
    auto gift = ShowDailyBonusPopup("auto");
    gift->OnCollectX2Click(); // nothing is collected yet, so nothing can be doubled
    EXPECT_EQ(player->Coins(), before);
    gift->OnCollectClick();
    gift->OnCollectClick();
    EXPECT_EQ(player->Coins(), before + 70);
    EXPECT_TRUE(player->DailyBonus().DailyBonusRewardWasCollected);
    EXPECT_TRUE(gift->TakeStickerPack());
    gift->OnContinueClick();
    // The gift was left without doubling it, so this late tap must bring nothing. The second that
    // follows gives a belated payment time to show up.
    gift->OnCollectX2Click();
    Pass(1);
    EXPECT_EQ(player->Coins(), before + 70);
}

// A device that doesn't allow the game's notifications.
struct SilentCentre : LocalNotificationCentre {
    bool IsPermitted() const override { return false; }
    void OpenSettings() override { ++opened; }
    int opened = 0;
};

struct SilentDevice : WholeGame {
    // The former centre is kept by the member below, which is set before this body runs. The
    // destructor puts it back, since the instance is shared with the tests that follow.
    SilentDevice() { NotificationCentre::Instance() = centre; }
    ~SilentDevice() override { NotificationCentre::Instance() = former; }
    void Play(const std::string& untilFirstWheel)
    {
        EXPECT_TRUE(WholeGame::Play("date 2026-03-02 12:00\nconfig calm.json\nlobby\ntap gift\ntap collect\ntap gift/continue\nlobby\n"
            + untilFirstWheel + "\ntap spinButton\nuntil bonus_wheel/collectButton\n"
            "onto daily_notification\ntap notificationsOnButton\ntap daily_notification/closeButton\ndays 1\nlater 1 day\ntap gift"));
        // The script goes on for another day after the question. A second visit to the settings
        // would make this 2.
        EXPECT_EQ(centre->opened, 1);
    }
    Held<NotificationCentre> former = NotificationCentre::Instance();
    Held<SilentCentre> centre = New<SilentCentre>();
};

TEST_F(SilentDevice, ThePlayerIsAskedOnceAfterHisFirstDay) { Play("tap gift"); }
TEST_F(SilentDevice, WhoLeavesOutTheFirstWheelIsAskedAfterTheNext) { Play("later 1 day\ntap gift\ntap collect\ntap gift/continue\nonto spinButton"); }

TEST_F(WholeGame, ADistantServerKeepsNoDoorClosed)
{
    struct Distant : Object, IServerTime {
        bool IsConnected() const override { return true; }
        Task<std::optional<DateTime>> GetTime() override
        {
            // The time arrives after four seconds, so the script's "wait 6" outlasts it. The gift
            // that is due then must not push itself over the open room info, and comes once that
            // is closed.
            co_await Delay(Seconds(4));
            co_return DateTime::UtcNow();
        }
    };
    auto server = New<Distant>();
    auto moveAway = [&](auto&) { TimeManager::Instance()->Initialize(server, PlayfabMode::Enabled); };
    EXPECT_TRUE(Play("lobby\ntap gift\ntap collect\ntap gift/continue\nlobby\nroom pond\nmoveAway\nlater 1 day\nuntil standardPatterns\nback\n"
        "tap playButton\nuntil portal_info\nwait 6\ngone daily_bonus\ntap portal_info/closeButton\nuntil daily_bonus", {{"moveAway", moveAway}}));
}

}
