/*
 * Shows the popups that follow a round: its rewards, a new level, the wheel in the club, extra
 * time and a festival. What a round or level brings is already on the player's account when its
 * popup opens, and the popup replays it from the earlier balance. Only extras, such as a watched
 * advertisement or the wheel, are paid by the popup itself. The tests therefore compare two
 * things, the player's real balance and the numbers on the screen, and press buttons twice or at
 * awkward moments to see that nothing is paid again.
 */
#include "content/ScenesManager.h"
#include "core/GameContext.h"
#include "engine/Screen.h"
#include "monetization/OffersManager.h"
#include "monetization/VIPManager.h"
#include "round/RoundRewardsData.h"
#include "round_ui/NewLevelPopup.h"
#include "round_ui/NewLevelVIPPopup.h"
#include "round_ui/RoundOverPopups.h"
#include "round_ui/RoundRewardsPopup.h"
#include "round_ui/SpecialBonusPopup.h"
#include "round_ui/TopUsersScroll.h"
#include "tests/model/Profile.h"
#include "ui/PopupView.h"
#include "ui/PopupsManager.h"
#include "ui/RewardCounters.h"

using namespace bingo;

// Always has an advertisement, which ends when the test says so.
struct Advertiser : OffersManager {
    bool CanShowOffer(ScenarioLocation) const override { return true; }
    Task<bool> ShowOfferAsync(ScenarioLocation) override
    {
        ++shown;
        // Each advertisement gets a fresh completion, since the last one may have been answered
        // already. The test finishes the current one with ending.Set.
        ending = {};
        return ending.Answer();
    }
    Completion<bool> ending;
    // Counts the advertisements started, so that a second click which starts none can be told
    // apart.
    int shown = 0;
};

struct RoundPopupsTest : Profile {
    RoundPopupsTest()
    {
        screen.Open();
        screen.SetPixelSize({1280, 720});
        GameContext::BingoConfig = &config;
        Templates::AddPack("test", [](const std::string&) { return R"(<PopupsManager><Panel name="popupsParent"/></PopupsManager>)"; });
        Instantiate(Mould("test/popups"));
        offers = world.Create("Offers")->Add<Advertiser>();
        world.Create("Club")->Add<VIPManager>();
        // The rooms and the puzzle pieces refer to the game by this name.
        pond->Name = "pond";
        LoadRooms({"pond"});
        GameContext::GameFlow = rooms;
    }

    // Pays the player 100 coins, 20 experience and two pieces of the puzzle, as a round does.
    RoundRewardsData PlayRound()
    {
        // The account and the returned data must agree: 60 coins for the cards and 40 from chests
        // make the 100 paid here, and the 20 experience and the parts 1 and 64 appear in both.
        player->AddReward({.Coins = 100}, false, "round_reward");
        player->AddXp(20);
        player->AddPartPuzzle(1 | 64, "pond");
        return {.RewardsTypesData = {{RewardSource::CountCards, 1, {{20, EntityType::xp}, {60, EntityType::money}}},
                    {RewardSource::Chest, 3, {{1, EntityType::partPuzzle}, {64, EntityType::partPuzzle}, {40, EntityType::money}}}},
            .Game = pond, .NewPuzzleParts = 1 | 64, .Users = {}, .Resources = {.Coins = 100}};
    }
    Ref<RoundRewardsPopupController> ShowRewards() { return ShowRoundRewards(PlayRound(), PopupMode::Default); }
    static std::string TextOf(const RoundRewardsPopupController& popup, const char* label) { return popup.Owner().Find(label)->Get<Label>()->Text(); }
    // A piece not yet won has a cover of that name, so finding the object means that the piece is
    // still hidden.
    static bool IsCovered(const RoundRewardsPopupController& popup, const char* piece) { return bool(popup.Owner().Find(piece)); }

    Ref<Advertiser> offers;
    Held<Game> pond = New<Game>();
    Held<GameFlow> rooms = New<GameFlow>(std::vector<Scene>(), std::vector<Lobby>());
};

TEST_F(RoundPopupsTest, WhatTheRoundHasPaidIsReplayed)
{
    auto data = PlayRound();
    data.LevelUp = {.Coins = 210}; // shown later, with the new level
    // The account is now at 500 + 100 + 210 = 810. The popup must leave out both sums at first,
    // and the level's share to the end, so it counts from 500 to 600.
    player->AddReward(data.LevelUp, false, "level_up");
    auto popup = ShowRoundRewards(data, PopupMode::Default);
    Frames(2);
    EXPECT_EQ(TextOf(*popup, "coins/amount"), "500");
    EXPECT_EQ(TextOf(*popup, "experience"), "0/100");
    EXPECT_TRUE(IsCovered(*popup, "Puzzle_11"));
    Pass(9);
    EXPECT_EQ(TextOf(*popup, "coins/amount"), "600");
    EXPECT_EQ(TextOf(*popup, "coins/gain"), "+100");
    EXPECT_EQ(TextOf(*popup, "experience"), "20/100");
    // The cover may be gone or merely faded out; both count as uncovered. Part 64 is the seventh
    // piece, the third in the second row of four.
    EXPECT_FALSE(popup->Owner().Find("Puzzle_23") && popup->Owner().Find("Puzzle_23")->Get<Sprite>()->Alpha() > 0);
    EXPECT_TRUE(IsCovered(*popup, "Puzzle_12"));
}

TEST_F(RoundPopupsTest, NothingIsLostOrDoubledWhereverTheGameEnds)
{
    for(double seconds : {0.1, 1.5, 3.0}) { // before the first reward, while coins fly, and half-way
        // Read anew for each moment, because every pass leaves another 100 coins on the account.
        auto before = player->Coins();
        ShowRewards();
        Pass(seconds);
        KillAndRestart();
        EXPECT_EQ(player->Coins(), before + 100);
        // Closing what is still open after the restart must not pay the round a second time.
        PopupsManager::Instance()->HideAllPopups(false);
        Pass(1);
        EXPECT_EQ(player->Coins(), before + 100);
    }
}

TEST_F(RoundPopupsTest, FiveWinnersAreSeenWhereverADragEnds)
{
    auto data = PlayRound();
    // Eight winners with five in view leave places 3 to 6 for the middle: 3 shows the first five,
    // and 6 the last five.
    for(int i = 0; i < 8; ++i) data.Users.push_back(std::make_shared<UserData>());
    auto winners = ShowRoundRewards(data, PopupMode::Default)->Owner().GetBelow<TopUsersScroll>();
    Pass(1);
    Vector2 middle = winners->Owner().WorldPosition();
    // Gives the place, counted from 1, of the winner within one unit of the middle, or 0 if the
    // list has stopped between two of them.
    auto placeInTheMiddle = [&] {
        for(auto& winner : winners->Owner().Find("grid")->Children())
            if(std::abs(winner->WorldPosition().x - middle.x) < 1) return winner->Index() + 1;
        return 0;
    };
    EXPECT_EQ(placeInTheMiddle(), 3);
    // The drags build on one another. From place 3, 300 to the right springs back, 230 to the left
    // moves on by one, and 1500 runs into the end at 6, where 200 more change nothing.
    for(auto& [way, place] : std::vector<std::pair<float, int>>{{300, 3}, {-230, 4}, {-1500, 6}, {-200, 6}, {1500, 3}}) {
        screen.Press(middle);
        // Moves in ten steps with a frame after each, so the list sees a drag and not a jump.
        for(int i = 1; i <= 10; ++i) {
            screen.MoveTo(middle + Vector2{way * float(i) / 10, 0});
            Frames(1);
        }
        Pass(0.5); // the finger rests before it lets go
        screen.Release();
        Pass(2);
        EXPECT_EQ(placeInTheMiddle(), place) << "after a drag by " << way;
    }
    winners->OnRightClick();
    Pass(2);
    EXPECT_EQ(placeInTheMiddle(), 6);
}

TEST_F(RoundPopupsTest, AnAdvertisementPaysTheRoundOnceMore)
{
    auto popup = ShowRewards();
    Pass(1);
    popup->OnWatchAdClick();
    // The first advertisement is still running, so this click must not start another.
    popup->OnWatchAdClick();
    EXPECT_EQ(offers->shown, 1);
    offers->ending.Set(false);
    EXPECT_EQ(player->Coins(), 600) << "it wasn't seen to its end";

    popup->OnWatchAdClick();
    popup->OnLobbyClick(); // the popup is closed while the advertisement runs
    // The answer reaches a popup that is already closing and still has to pay its 100 coins, as
    // the player did watch.
    offers->ending.Set(true);
    // Once doubled, the round offers no more advertisements.
    popup->OnWatchAdClick();
    EXPECT_EQ(offers->shown, 2);
    EXPECT_EQ(player->Coins(), 700);
    EXPECT_TRUE(popup->WasX2Reward());
    Pass(1);
    EXPECT_EQ(player->Coins(), 700);
}

TEST_F(RoundPopupsTest, ALevelsRewardIsDoubledOnce)
{
    // The level's 50 coins are not put on the account here, so the 50 that arrive come from the
    // advertisement alone.
    auto popup = ShowLevelUpPopup({.Coins = 50}, 1);
    Pass(1);
    popup->OnCollectX2Click();
    popup->OnCollectX2Click();
    offers->ending.Set(true);
    popup->OnCollectX2Click();
    EXPECT_EQ(offers->shown, 1);
    EXPECT_EQ(player->Coins(), 550);
    Pass(1);
    EXPECT_FALSE(PopupsManager::Instance()->HasPopup());
}

TEST_F(RoundPopupsTest, WhatALevelBringsFliesToTheBalances)
{
    // Paid first, as the game does it. The popup then shows the balance less the reward and counts
    // up to the real one.
    player->AddReward({.Coins = 40, .Bingos = 3}, false, "round_reward");
    auto popup = ShowLevelUpPopup({.Coins = 40, .Bingos = 3}, 1);
    auto balance = [&](const char* counter) { return std::stoi(popup->Owner().Find(counter)->GetBelow<CountingLabel>()->Text()); };
    Frames(2);
    EXPECT_EQ(balance("coins"), player->Coins() - 40);
    Pass(6);
    EXPECT_EQ(balance("coins"), player->Coins());
    EXPECT_EQ(balance("chips"), player->Bingo());

    popup->Owner().GetBelow<RewardCounters>()->Pay(*popup->Owner().GetBelow<RewardView>());
    Pass(6);
    EXPECT_EQ(popup->Owner().Find("coins/gain")->Get<Label>()->Text(), "+40") << "a wheel pays several times: each gain is shown by itself";

    // Counting back from the new balance would start at 10 - 40 = -30. The display stops at 0
    // instead and still ends at the true 10.
    player->SetCoins(10);
    popup->Owner().GetBelow<RewardCounters>()->Pay(*popup->Owner().GetBelow<RewardView>());
    Pass(1.5);
    EXPECT_EQ(balance("coins"), 0) << "he has spent some of it before it lands";
    Pass(6);
    EXPECT_EQ(balance("coins"), 10);
}

TEST_F(RoundPopupsTest, InTheClubAWheelAddsToANewLevel)
{
    // A single sector leaves the wheel no choice, so the result is known.
    config.Get<ShopConfig>().LevelUpVIPSectors = {{"half", 1.5f, 1}};
    // The mode decides which popup a new level gets, so it must be set before the popup is shown.
    PopupsManager::Instance()->SetCurrentMode(XPMode::VIP);
    auto coins = player->Coins();
    auto popup = As<NewLevelVIPPopupController>(ShowLevelUpPopup({.Coins = 101, .Bingos = 10}, 1));
    ASSERT_TRUE(popup);
    Pass(1);
    popup->OnCloseClicked(); // the back key leads to the wheel, too
    popup->OnSpinClick();
    // The factor 1.5 adds half of the 101 coins, 50.5, rounded to 51. The 101 themselves are paid
    // elsewhere.
    EXPECT_EQ(player->Coins(), coins + 51) << "at once, and only what comes on top";
    popup->OnCloseClicked();
    Pass(1);
    EXPECT_TRUE(popup) << "the wheel turns";
    Pass(5);
    popup->OnCollectClick();
    Pass(1);
    EXPECT_FALSE(popup);
    // Collecting only closes the popup; the gain was booked when the wheel started.
    EXPECT_EQ(player->Coins(), coins + 51);
}

TEST_F(RoundPopupsTest, ASectorOfThatWheelOpensTheGiftShop)
{
    auto scenes = world.Create("Scenes")->Add<ScenesManager>();
    config.Get<ShopConfig>().LevelUpVIPSectors = {{"bonus", 0, 1}};
    PopupsManager::Instance()->SetCurrentMode(XPMode::VIP);
    auto coins = player->Coins();
    auto popup = As<NewLevelVIPPopupController>(ShowLevelUpPopup({.Coins = 100}, 7));
    // Before the spin this button must do nothing, as the sector has not been won yet.
    popup->OnGetYourBonusClick();
    EXPECT_FALSE(scenes->IsKittyGiftShopOpen());
    popup->OnSpinClick();
    EXPECT_TRUE(scenes->IsKittyGiftShopOpen()) << "also if the game ends before the wheel stops";
    EXPECT_EQ(scenes->KittyPlayerLevel(), 7);
    EXPECT_TRUE(popup->LeadsAway());
    // With a factor of 0, paying the part above 1 would take 100 coins away. This sector must
    // leave the account as it is.
    EXPECT_EQ(player->Coins(), coins);
}

TEST_F(RoundPopupsTest, ExtraTimeHasOneAnswerOnEveryRoad)
{
    // Set once for all roads. Both that say yes find it, since the answer itself does not spend
    // it.
    player->SetExtraTimes(1);
    struct Road { const char* name; std::function<void(RoundOverExtraTimePopupController&)> go; RoundOverResult result; };
    for(auto& road : std::vector<Road>{
            {"yes", [](auto& popup) { popup.OnAddTimeClick(); }, RoundOverResult::HasExtraTime},
            {"yes, yes", [](auto& popup) { popup.OnAddTimeClick(), popup.OnAddTimeClick(); }, RoundOverResult::HasExtraTime},
            {"no, then yes", [](auto& popup) { popup.View()->OnCloseClick(), popup.OnAddTimeClick(); }, RoundOverResult::NoExtraTime},
            {"no word", [this](auto&) { Pass(6); }, RoundOverResult::NoExtraTime},
            {"everything is closed", [](auto&) { PopupsManager::Instance()->HideAllPopups(false); }, RoundOverResult::NoExtraTime}}) {
        // Keeps the popup object alive, so its result can still be read after it has been hidden.
        Held popup = ShowRoundOverExtraTimePopup().Get();
        int answers = 0;
        struct Listener : Object { int* answers; void Hear(PopupController*) { ++*answers; } };
        auto listener = New<Listener>();
        listener->answers = &answers;
        popup->Hidden.Add(listener.Get(), &Listener::Hear);
        Pass(1);
        road.go(*popup);
        Pass(1);
        // Whoever waits for Hidden goes on with the round, so a second call would be as wrong as
        // none.
        EXPECT_EQ(answers, 1) << road.name;
        EXPECT_EQ(popup->Result(), road.result) << road.name;
    }
}

TEST_F(RoundPopupsTest, WhoHasNoExtraTimeGetsSomeFirst)
{
    // The pass without a win must come first: the other leaves him with an extra time, and the
    // popup would not need to send him for one.
    for(int won : {0, 1}) {
        Held popup = ShowRoundOverExtraTimePopup().Get();
        Pass(1);
        popup->OnAddTimeClick();
        // Far longer than the 6 seconds after which an unanswered popup gives up. While he is busy
        // in the popup above, that time must not run out.
        Pass(20);
        EXPECT_FALSE(popup->DestroyToken().IsCancelled()) << "it waits for him";
        // Set before the upper popup closes, because the one below looks at the count at that
        // moment.
        player->SetExtraTimes(won);
        PopupsManager::Instance()->HidePopup(PopupsManager::Instance()->GetCurrentPopup(), false);
        Pass(1);
        EXPECT_EQ(popup->Result(), won ? RoundOverResult::HasExtraTime : RoundOverResult::NoExtraTime);
        EXPECT_FALSE(PopupsManager::Instance()->HasPopup());
    }
}

TEST_F(RoundPopupsTest, AFestivalPaysOnlyWhatIsReached)
{
    // Progress of 2 pays 70 coins, and 5 pays 9 chips. One step has been made when the popup
    // opens, so the first exchange gives nothing.
    GameEvent event{"Festival", "pond", {{{2}, {.Coins = 70}}, {{5}, {.Bingos = 9}}}};
    player->Statistic().AddGameEventProgress(event, 0);
    auto popup = ShowSpecialBonusPopup(event, {1}, PopupMode::Default);
    Pass(3);
    popup->OnExchangeClick();
    EXPECT_EQ(player->Coins(), 500);
    // The second step comes while the popup is open, and the next click has to take it into
    // account.
    player->Statistic().AddGameEventProgress(event, 0);
    popup->OnExchangeClick();
    popup->OnExchangeClick();
    Pass(2);
    // Neither the quick second click nor this late one pays the 70 coins again, and the chips stay
    // at 100 because 5 is not reached.
    popup->OnExchangeClick();
    EXPECT_EQ(player->Coins(), 570);
    EXPECT_EQ(player->Bingo(), 100);
}
