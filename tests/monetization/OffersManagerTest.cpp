/*
 * Checks the path of an offer from a place in the game to its end: which window opens, what
 * follows it, what the player pays or gets, and who is told. The constructor sets up templates and
 * managers, Read loads a configuration and connects the listener, and the tests then enter a
 * place, let time pass and tap. Windows need time to open and close, so a Pass stands between a
 * step and the check of its result. Posters plays the advertising service.
 */
#include "monetization/OffersManager.h"
#include "core/AudioManager.h"
#include "core/TimeManager.h"
#include "monetization/AdProvider.h"
#include "monetization/OfferPopup.h"
#include "monetization/PaymentManager.h"
#include "tests/model/Profile.h"
#include "ui/PopupsManager.h"

using namespace bingo;
using enum ScenarioLocation;

namespace {

// An advertising service that always has an advertisement, or never answers.
struct Posters : Advertising {
    std::string Name() const override { return "posters"; }
    void SetConsent(bool) override {}
    void SetDoNotSell(bool) override {}
    Task<> Initialize() override { return Done(); }
    Task<std::string> Load(Kind, std::string) override { return Done(std::string("posters")); }
    bool IsReady(Kind, const std::string&) const override { return true; }
    Task<Outcome> Show(Kind, std::string) override
    {
        ++shown;
        // A silent advertisement lasts 1000000 seconds, far longer than the 125 that a test waits,
        // so the manager must give up by itself.
        co_await RealSeconds(isSilent ? 1e6 : 1);
        Outcome outcome;
        outcome.isRewardEarned = outcome.wasPaid = isSeen;
        co_return outcome;
    }
    bool isSilent = false, isSeen = true;
    int shown = 0;
};

struct OffersManagerTest : Profile {
    // The members below are initialized before this body runs, so the clock exists when the
    // managers are created. The pack comes first, because the moulds take their templates from it.
    OffersManagerTest()
    {
        Templates::AddPack("test", [](const std::string& path) {
            if(path == "popups") return R"(<PopupsManager><Panel name="popupsParent"/></PopupsManager>)";
            if(path == "shaken") return R"(<OfferPopup also="Panel ClipPlayer" clips="shake"><Button name="leave"/></OfferPopup>)";
            return path == "offers" ? R"(<OffersManager localPopups="test/sale test/shaken"/>)"
                : R"(<OfferPopup also="Panel Animator" controller="popup"><Button name="take"/><Button name="leave"/><Label name="timeLeft"/></OfferPopup>)";
        });
        Instantiate(Mould("test/popups"));
        world.Create("Payment")->Add<PaymentManager>();
        offers = Instantiate(Mould("test/offers"))->Get<OffersManager>();
    }
    // Call this before entering a place. The half second at the end gives the setup time to
    // finish.
    void Read(const std::string& text, OffersMode mode = OffersMode::Full)
    {
        offers->Initialize(mode, Tags(text));
        offers->InitializeAdProviders(posters, nullptr, nullptr, PrivacyData());
        offers->OfferFinished.Add(&finished, &Finished::Add);
        Pass(0.5);
    }
    // The search covers the whole world and not one window. Windows share the names take and
    // leave, so let the old one close before tapping in the next.
    void Tap(const std::string& button) { world.Find(button)->Get<Button>()->click(); }

    struct Finished : Object {
        void Add(const OfferFinishedEventArgs& result) { all.push_back(result); }
        std::vector<OfferFinishedEventArgs> all;
    } finished;
    Ref<TimeManager> time = world.Create("time")->Add<TimeManager>();
    Held<Posters> posters = New<Posters>();
    Ref<OffersManager> offers;
};

// Offers for the tests. The first has a button that gives 100 coins for free, and one that closes it.
constexpr auto Sales = R"({"od_oplconfig": ["first", "second", "video", "lost", "timed", "broken", "bargain", "thanked", "bought", "shaken"],
    "itm_first": {"ui_data": {"a": {"prefabData": {"prefabName": "sale"}, "actionsData": [{"name": "Mail", "context": {"ButtonId": "take"}}, {"name": "Close", "context": {"ButtonId": "leave"}}]}}},
    "itm_second": {"ui_data": {"a": {"prefabData": {"prefabName": "sale"}, "actionsData": [{"name": "Close", "context": {"ButtonId": "leave"}}]}}},
    "itm_timed": {"time": 90, "ui_data": {"a": {"prefabData": {"prefabName": "sale"}, "timerData": {"supportTray": true, "timeLabelId": "timeLeft"},
        "actionsData": [{"name": "Close", "context": {"ButtonId": "leave"}}]}}},
    "itm_video": {"ad_data": {"adType": "RewardedVideo", "adProviders": [{"provider": "AppLovinMax", "placement": "reward"}]},
        "ui_data": {"a": {"actionsData": [{"name": "RewardedVideo", "context": {"Multiplier": 2}}]}}},
    "itm_broken": {"ui_data": {"a": {"prefabData": {"prefabName": "sale"}, "actionsData": [{"name": "Exchange", "context": {"ButtonId": "take"}}]}}},
    "itm_bargain": {"ui_data": {"a": {"prefabData": {"prefabName": "sale"}, "actionsData": [{"name": "Exchange", "context":
        {"ButtonId": "take", "CoinsPrice": 100, "AnalyticItemName": "chips", "Reward": {"Bingos": 5}}}]}}},
    "itm_thanked": {"ad_data": {"adType": "RewardedVideo", "adProviders": [{"provider": "AppLovinMax", "placement": "reward"}]},
        "ui_data": {"a": {"actionsData": [{"name": "RewardedVideo", "context": {"Reward": {"Coins": 10}}}]}}, "confirm_popup": {"actionsData": [{"name": "Exchange"}]}},
    "itm_bought": {"purchase_successful_popup": true, "ui_data": {"a": {"prefabData": {"prefabName": "sale"}, "actionsData": [{"name": "Exchange", "context":
        {"ButtonId": "take", "CoinsPrice": 100, "AnalyticItemName": "chips", "Reward": {"Bingos": 5}}}]}}},
    "itm_shaken": {"ui_data": {"a": {"prefabData": {"prefabName": "shaken"}, "hideAnimationName": "shake", "actionsData": [{"name": "Close", "context": {"ButtonId": "leave"}}]}}},
    "itm_lost": {"ui_data": {"a": {"actionsData": [{"name": "Nothing"}]}}},
    "lc_CloseShop": {"scenarios": {"any": [["social"]]}, "offersCategories": {"social": {"all": [["first", "second"]]}}},
    "lc_InviteFriends": {"scenarios": {"any": [["social"]]}, "offersCategories": {"social": {"all": [["shaken"]]}}},
    "lc_LevelUp": {"scenarios": {"any": [["social"]]}, "offersCategories": {"social": {"all": [["lost"]]}}},
    "lc_FreeStickers": {"scenarios": {"any": [["social"]]}, "offersCategories": {"social": {"all": [["broken", "bargain"]]}}},
    "lc_GameRoundOver": {"scenarios": {"any": [["social"]]}, "offersCategories": {"social": {"all": [["second", "bargain"]]}}},
    "lc_FreePowerups": {"scenarios": {"any": [["ad"]]}, "offersCategories": {"ad": {"all": [["thanked"]]}}},
    "lc_FreeBingoChips": {"scenarios": {"any": [["social"]]}, "offersCategories": {"social": {"all": [["bought"]]}}},
    "lc_MoreGames": {"scenarios": {"any": [["social"]]}, "offersCategories": {"social": {"all": [["timed"]]}}},
    "lc_FreeCoins": {"scenarios": {"any": [["ad"]]}, "offersCategories": {"ad": {"all": [["video"]]}}}})";

}

TEST_F(OffersManagerTest, TheNextOfferFollowsWhenOneIsLeft)
{
    Read(Sales);
    // Sales has no entry for this place, so nothing starts and the wait below ends at once with
    // false.
    EXPECT_FALSE(offers->EnterToOfferLocation(ReturnToLobby));
    auto all = offers->WaitOffersAsync();
    EXPECT_FALSE(all.Result());

    ASSERT_TRUE(offers->CanShowOffer(CloseShop));
    auto asked = offers->ShowOfferAsync(CloseShop);
    all = offers->WaitOffersAsync();
    Pass(1);
    EXPECT_EQ(clocks.Scale(), 0); // the game is paused, but the window still opens
    EXPECT_FALSE(offers->CanShowOffer(FreeCoins));
    // Closing the first offer brings up the second of the same sequence, and both waits go on
    // until that one ends as well.
    Tap("leave");
    Pass(1);
    EXPECT_TRUE(offers->IsOfferShowing() && !all.IsDone() && !asked.IsDone());
    PopupsManager::Instance()->GetCurrentPopup()->HideInternal(true); // as the back key does
    Pass(1);
    // The two answers differ: all says that offers were shown, while asked says whether one was
    // taken, and none was.
    EXPECT_TRUE(all.IsDone() && all.Result());
    EXPECT_TRUE(asked.IsDone() && !asked.Result());
    EXPECT_EQ(std::tuple(finished.all.size(), offers->IsOfferShowing(), clocks.Scale()), std::tuple(2u, false, 1.f));
}

TEST_F(OffersManagerTest, AnOfferLeavesWithTheClipThatItNames)
{
    Read(Sales);
    EXPECT_TRUE(offers->EnterToOfferLocation(InviteFriends));
    Pass(1);
    Tap("leave");
    // The clip named in hideAnimationName is still playing after 0.2 seconds, so the window must
    // stay; after 0.5 it must be gone.
    Pass(0.2);
    EXPECT_TRUE(world.Find("shaken"));
    Pass(0.3);
    EXPECT_FALSE(world.Find("shaken") || offers->IsOfferShowing());
}

TEST_F(OffersManagerTest, WhoeverTakesTheSecondOfferHasWhatWasPromised)
{
    Read(Sales);
    player->AddCoins(1000, "x", false);
    auto asked = offers->ShowOfferAsync(GameRoundOver);
    Pass(1);
    // Leaving the first offer isn't the answer yet: taking the bargain after it makes the result
    // true.
    Tap("leave");
    Pass(1);
    Tap("take");
    Pass(1);
    EXPECT_TRUE(asked.IsDone() && asked.Result());
}

// This must work for every kind of offer, and whatever the player does with it.
TEST_F(OffersManagerTest, AfterTheLastOfferThePlayerIsBroughtBack)
{
    struct WayBack : IAdContext {
        void Restore() override { ++taken; }
        int taken = 0;
    };
    Read(Sales);
    auto wayBack = New<WayBack>();
    EXPECT_TRUE(offers->EnterToOfferLocationInSeparateScene(CloseShop, wayBack));
    // CloseShop has two offers. Before each is closed the count must still be 0, and closing the
    // last one brings it to exactly 1.
    for(int left : {0, 1}) {
        Pass(1);
        EXPECT_EQ(wayBack->taken, 0) << left;
        PopupsManager::Instance()->GetCurrentPopup()->HideInternal(true);
    }
    Pass(1);
    EXPECT_EQ(wayBack->taken, 1);
}

TEST_F(OffersManagerTest, AnotherPlaceDropsWhatStillWaits)
{
    Read(Sales);
    EXPECT_TRUE(offers->EnterToOfferLocation(CloseShop));
    Pass(1);
    // This is refused because an offer is open, but it also clears the queue: the second offer of
    // CloseShop doesn't come after the tap.
    EXPECT_FALSE(offers->EnterToOfferLocation(FreeCoins));
    Tap("leave");
    Pass(1);
    EXPECT_FALSE(offers->IsOfferShowing());
}

TEST_F(OffersManagerTest, WhoWaitsForAnOfferThatCantBeShownIsAnswered)
{
    Read(Sales);
    // The offer called lost has no window and names an unknown action, so it can't be shown. The
    // wait must still end, with false, and the game mustn't stay paused.
    auto shown = offers->ShowOfferAsync(LevelUp);
    EXPECT_FALSE(shown.IsDone()); // never completed within the call
    Pass(1);
    EXPECT_TRUE(shown.IsDone() && !shown.Result());
    EXPECT_EQ(clocks.Scale(), 1);
}

TEST_F(OffersManagerTest, WhatIsBrokenHoldsUpNobodyAndNothingIsTakenTwice)
{
    struct Clumsy : Object {
        void Fail(const OfferFinishedEventArgs&) { throw std::runtime_error("clumsy"); }
    } clumsy;
    Read(Sales);
    // Put in front of the other listeners, so the exception comes before they have been told. They
    // and the manager must go on regardless.
    offers->OfferFinished.AddFirst(&clumsy, &Clumsy::Fail);
    player->AddCoins(1000, "x", false);
    auto coins = player->Coins();

    // The offer called broken names neither a price nor a reward and is passed over, so the tap
    // takes the bargain behind it.
    auto taken = offers->ShowOfferAsync(FreeStickers); // the first offer there is free
    Pass(2);
    Tap("take");
    // Too short for the window to close, so the second tap still meets the button. The price of
    // 100 is paid once, not twice.
    Pass(0.05);
    Tap("take"); // before the window has closed
    Pass(1);
    EXPECT_TRUE(taken.IsDone() && taken.Result());
    EXPECT_EQ(player->Coins(), coins - 100);
    EXPECT_FALSE(PopupsManager::Instance()->HasPopup());

    auto seen = offers->ShowOfferAsync(FreePowerups); // the message after it has no template
    Pass(3);
    EXPECT_TRUE(seen.IsDone() && seen.Result());
    // 100 paid for the bargain and 10 earned from the video leave coins - 90.
    EXPECT_EQ(std::tuple(player->Coins(), offers->IsOfferShowing(), clocks.Scale()), std::tuple(coins - 90, false, 1.f));
    EXPECT_EQ(TakeComplaints().size(), 4u);
}

TEST_F(OffersManagerTest, WhatFollowsAnOfferWaitsUntilThePlayerHasBeenThanked)
{
    Read(Sales);
    player->AddCoins(1000, "x", false);
    ASSERT_TRUE(offers->EnterToOfferLocation(FreeBingoChips));
    auto all = offers->WaitOffersAsync();
    Pass(1);
    Tap("take");
    Pass(2);
    auto thanks = PopupsManager::Instance()->GetCurrentPopup();
    ASSERT_TRUE(thanks);
    // The purchase has closed the offer, and purchase_successful_popup has opened a window of
    // thanks. That one isn't an offer, so none is showing, yet the wait lasts until it is closed.
    EXPECT_FALSE(offers->IsOfferShowing() || all.IsDone());
    thanks->HideInternal(false);
    Pass(0.5);
    EXPECT_TRUE(all.IsDone() && all.Result());
}

TEST_F(OffersManagerTest, AVideoBringsTheRewardOfItsPlaceOnlyWhenItWasSeen)
{
    Read(Sales);
    auto coins = player->Coins();
    for(auto [isSeen, isSilent, brings] : {std::tuple(true, false, 200), {false, false, 0}, {true, true, 0}}) {
        posters->isSeen = isSeen, posters->isSilent = isSilent;
        // 100 coins come with the place, and the offer's Multiplier of 2 makes 200 of them.
        EXPECT_TRUE(offers->EnterToOfferLocation(FreeCoins, {{"Coins", 100}}));
        Pass(isSilent ? 125 : 2);
        EXPECT_FALSE(offers->IsOfferShowing());
        // The expected balance is carried along: 200 more after the first round, then unchanged.
        EXPECT_EQ(player->Coins(), coins += brings);
        EXPECT_EQ(finished.all.back().SuccessfulResult, brings > 0);
        EXPECT_FALSE(AdInfo::GetLastAdInfoWithProblem());
    }
    TakeComplaints(); // about the advertisement that never ended
    EXPECT_EQ(posters->shown, 3);
}

TEST_F(OffersManagerTest, AnOfferThatEndsGoesOnWithItsTime)
{
    Read(Sales);
    EXPECT_TRUE(offers->EnterToOfferLocation(MoreGames));
    Pass(10.5);
    // 90 - 10.5 leaves 79.5 seconds, shown rounded up as 80, which is 01:20.
    EXPECT_EQ(world.Find("timeLeft")->Get<Label>()->Text(), "01:20");
    Tap("leave");
    Pass(20);
    EXPECT_TRUE(offers->EnterToOfferLocation(MoreGames));
    Pass(1);
    // The time ran on while the window was closed: 10.5 + 20 + 1 seconds are gone, and 58.5 shows
    // as 00:59.
    EXPECT_EQ(world.Find("timeLeft")->Get<Label>()->Text(), "00:59");
    Tap("leave");
    // More than the 58.5 seconds left, so the next visit starts a new 90.
    Pass(100); // the offer expires while it has no icon
    EXPECT_TRUE(offers->EnterToOfferLocation(MoreGames));
    Pass(1);
    EXPECT_EQ(world.Find("timeLeft")->Get<Label>()->Text(), "01:30");
}

TEST_F(OffersManagerTest, NothingIsThereWhenItIsSwitchedOffOrBlocked)
{
    // Set before Read, so the configuration is read while offers are blocked. Lifting the block is
    // then enough, without another Read.
    offers->BlockOffers = true;
    Read(Sales);
    EXPECT_FALSE(offers->CanShowOffer(CloseShop) || offers->EnterToOfferLocation(CloseShop));
    offers->BlockOffers = false;
    EXPECT_TRUE(offers->CanShowOffer(CloseShop));
}
