/*
 * Plays real classic rounds and checks what the owl beside the cards does in them: it points out
 * numbers, throws a missing ball and adds time at the end. The base fixture sets up the game's
 * services, hands a new round to the companion before it begins, and moves time by hand. The
 * fixture for extra time adds a scripted owl and a room that counts its calls. Most help is
 * provoked by leaving a card one number short of its first column.
 */
#include "companion/AICompanionManager.h"
#include "companion/CompanionChoicePopup.h"
#include "companion/RoundCompanion.h"
#include "companion/assist/CompanionAssists.h"
#include "companion/language/AIService.h"
#include "companion/language/LocalWriter.h"
#include "core/GameContext.h"
#include "core/TagConfigProvider.h"
#include "core/TimeManager.h"
#include "engine/Screen.h"
#include "engine/Template.h"
#include "monetization/ShopConfig.h"
#include "round/ClassicRound.h"
#include "round/IRoundOverExtension.h"
#include "tests/support/PracticeShop.h"
#include "tests/model/Profile.h"
#include "ui/PopupsManager.h"

using namespace bingo;

namespace {

// No two cards have a number in common.
struct OwnNumbers : ICardProvider {
    // Counts on over rounds, since the fixture keeps one provider. In column 0 three cards in a
    // row get 1 to Side, Side + 1 to 2 * Side and 2 * Side + 1 to 3 * Side. The fourth starts at 1
    // again, so a round may have at most three cards.
    int dealt = 0;
    CardData GetUserCard() override
    {
        CardData card;
        for(int x = 0; x < CardData::Side; ++x)
            for(int y = 0; y < CardData::Side; ++y) card.At({x, y}).number = x * CardData::NumbersInColumn + dealt % 3 * CardData::Side + y + 1;
        ++dealt;
        return card;
    }
};

struct RoundCompanionTest : Profile {
    RoundCompanionTest()
    {
        LocalTagConfigProvider shipped(ReadShippedTagConfig());
        config.BingoGameConfig.Initialize(shipped);
        config.PlayerConfig.InitBonusHints = 600;
        config.PlayerConfig.MinRoundsBeforeWelcomeHints = 1;
        GameContext::BingoConfig = Ref(&config);
        config.ApplicationConfig.Initialize(shipped);
        config.Get<ShopConfig>().Initialize(shipped);
        OpenPracticeStore();
        world.Create("AIService")->Add<AIService>()->SetModel(New<LocalWriter>());
        assists = world.Create("CompanionAssists")->Add<CompanionAssists>();
        // The owl throws no ball before it has introduced itself, so the tests start behind that
        // point; two of them turn it back.
        assists->States->Onboarding.companionIntroCompleted = true;
        world.Create("AICompanionManager")->Add<AICompanionManager>()->Initialize(AICompanionManager::Mode::Active, false);
        companion = Instantiate(Template<RoundCompanion>("companion/round"));
        owl = companion->Owner().Find("beside")->Get<AICompanionView>();
    }
    ~RoundCompanionTest() override { GameContext::BingoConfig = {}; }

    void BeginRound(int count = 2)
    {
        round = New<ClassicRound>(BingoRound::Setup{.game = config.BingoGameConfig,
            .room = config.RoomsConfig.GetConfigByIndex(XPMode::Classic, 0), .cards = count, .powerups = {}, .others = {},
            .player = std::make_shared<UserData>()}, *cards, *balls);
        // The companion watches before Begin, so it misses nothing of the start.
        companion->Watch(round);
        round->Begin();
        Frames(2); // the owl's words are ready
    }
    void DropNearly(int card) // daubs the first column except one number
    {
        for(int y = 0; y < 4; ++y) round->DropMagicBall(card, {0, y});
    }
    // Returns the number the first column still lacks, read before the owl gets eight seconds to
    // throw it.
    int ComeClose(int card)
    {
        DropNearly(card);
        int number = round->Cards()[std::size_t(card)].data.At({0, 4}).number;
        Frames(80, 0.1);
        return number;
    }
    // The round is updated by hand, in step with the frames. The loop looks before it moves on, so
    // a question that is already open counts at once and no time passes.
    bool IsAskedWithin(float seconds) // by a player who daubs nothing
    {
        for(; seconds > 0 && !owl->IsAsking(); seconds -= 0.1f) {
            round->Update(0.1f);
            Frames(1, 0.1);
        }
        return owl->IsAsking();
    }

    Held<ICardProvider> cards = New<OwnNumbers>();
    Held<BasicBallsSequenceProvider> balls = New<BasicBallsSequenceProvider>();
    Held<BingoRound> round;
    Ref<CompanionAssists> assists;
    Ref<RoundCompanion> companion;
    Ref<AICompanionView> owl;
};

TEST_F(RoundCompanionTest, PointsOutAfterATapAndBringsTheWelcomeHintsOnce)
{
    BeginRound();
    EXPECT_FALSE(IsAskedWithin(60)) << "the owl speaks of it after the round";
    companion->Owner().Find("beside")->Get<AICompanionView>()->OnBubbleClick();
    Frames(200, 0.1);
    owl->OnOwlClick();
    ASSERT_TRUE(owl->IsAsking());
    owl->OnYesClick();
    Frames(2);
    EXPECT_TRUE(companion->PointsOut());
    EXPECT_EQ(player->Purchases().DaubHintsTime, 0) << "it is too early for the gift";
    EXPECT_FALSE(IsAskedWithin(RoundCompanion::PointingSeconds + 60));
    EXPECT_FALSE(companion->PointsOut());

    player->Statistic().Set(&PlayerStatistic::RoundsPlayed, 2);
    BeginRound();
    ASSERT_TRUE(IsAskedWithin(60));
    owl->OnYesClick();
    // A second tap on yes must not give again: the sum below would be 1200 seconds instead of 600.
    owl->OnYesClick();
    EXPECT_EQ(player->Purchases().DaubHintsTime, TimeManager::UnixTime() + 600);

    BeginRound();
    EXPECT_FALSE(IsAskedWithin(60)) << "a player with hints needs no offer";
    EXPECT_TRUE(companion->PointsOut());
}

TEST_F(RoundCompanionTest, NoFeatureKeepsTheTurnWhenTheOwlFallsSilent)
{
    assists->States->GiveTurn(AssistFeature::DaubHint, AssistFlowOwnerPhase::PurchaseOfferPending, "purchase_offer", "test");
    AIService::Instance()->DisableForSession("test");
    // A second store is asked instead of assists->States, so the turn must be gone from what is
    // stored, not merely from the object in use.
    AssistStateStore stored;
    EXPECT_FALSE(stored.Owns(AssistFeature::DaubHint));
}

TEST_F(RoundCompanionTest, ThrowsTheMissingNumber)
{
    // Without the introduction the same near miss brings no ball, which shows that the throw in
    // the second half is the owl's doing.
    assists->States->Onboarding.companionIntroCompleted = false;
    BeginRound();
    EXPECT_FALSE(round->IsCalled(ComeClose(0))) << "the owl hasn't introduced itself yet";
    EXPECT_FALSE(round->HasBingo(round->Cards()[0].data, false));

    assists->States->Onboarding.companionIntroCompleted = true;
    player->SetMagicBalls(3);
    BeginRound();
    int number = ComeClose(0);
    EXPECT_TRUE(round->HasBingo(round->Cards()[0].data, false));
    EXPECT_EQ(player->MagicBalls(), 3) << "it was a gift";
    EXPECT_EQ(std::ranges::count(round->UncalledNumbers(), number), 0) << "it isn't called as well";
    ASSERT_EQ(assists->MagicBall->Throws().size(), 1u);
    EXPECT_TRUE(assists->MagicBall->Throws().front().madeReady);
}

// The owl reserves the player's own balls one by one, and each stays his until it flies.
TEST_F(RoundCompanionTest, BallsThatNeverFlewAreStillThePlayers)
{
    assists->States->MagicBall().magicBallPurchaseBalanceEnabled = true;
    player->SetMagicBalls(2);
    BeginRound(3);
    auto uncalled = [&] { return int(round->UncalledNumbers().size()); };
    int before = uncalled();
    // Three cards come close with two balls at hand: two numbers leave the uncalled ones before a
    // ball flies, and the third stays.
    for(int card = 0; card < 3; ++card) DropNearly(card);
    EXPECT_EQ(uncalled(), before - 2) << "the player has no third one";
    Frames(3, 0.1);
    companion->Owner().Destroy(); // the player leaves while the owl still speaks of the first
    Frames(3, 0.1);
    EXPECT_EQ(player->MagicBalls(), 2);

    companion = Instantiate(Template<RoundCompanion>("companion/round"));
    BeginRound(3);
    for(int card = 0; card < 3; ++card) DropNearly(card);
    Frames(200, 0.1);
    EXPECT_EQ(player->MagicBalls(), 0);
    EXPECT_EQ(assists->MagicBall->Throws().size(), 2u);
}

TEST_F(RoundCompanionTest, EachLineCanBeReadBeforeTheThrow)
{
    BeginRound();
    std::string first = "Wait! Your two cards came so very close tonight!", second = "Here, have some extra time!";
    ExtraTimeStartCuePlan plan;
    plan.Lines = {MakeDialogLine(first, CompanionEmotion::Focus), MakeDialogLine(second, CompanionEmotion::ExtraTimeThrow)};
    // The plan goes straight to the companion, so no decision about the round is involved. The
    // first line gives way between 3.5 and 4 seconds, and the throw is over by the eighth.
    auto thrown = companion->ThrowExtraTimeAsync(plan);
    auto message = owl->Owner().Find("message")->Get<Label>();
    Frames(35, 0.1);
    EXPECT_EQ(message->Text(), first) << "it has been typed, and stands there for a moment";
    Frames(5, 0.1);
    EXPECT_EQ(message->Text(), second);
    Frames(40, 0.1);
    EXPECT_TRUE(thrown.IsDone());
}

// The owl adds time to a close round. Whatever fails on the way, the round ends exactly once.
struct ExtraTimeTest : RoundCompanionTest {
    struct Owl : Object, ICompanionUI {
        bool fails = false;
        CompanionChoiceOutcome answer = CompanionChoiceOutcome::Accepted;
        Completion<> thoughtOver; // the player has thought about his answer
        std::vector<std::string> shown;
        void Show(const CompanionPlan& plan)
        {
            // Fails before the note is made, so shown holds just the plans that got through. In
            // the coroutines below the exception reaches whoever awaits the task.
            if(fails) throw std::runtime_error("no window");
            shown.push_back(plan.Scenario);
        }
        void PrepareForChoice() override {}
        Task<bool> RunMessageAsync(CompanionMessagePlan plan) override { Show(plan); co_await NextFrame(); co_return true; }
        Task<> RunMagicBallCueAsync(MagicBallCuePlan) override { return Done(); }
        Task<> RunExtraTimeStartCueAsync(ExtraTimeStartCuePlan plan) override { Show(plan); co_await NextFrame(); }
        Task<CompanionChoiceOutcome> RunPurchaseOfferAsync(CompanionOfferPlan plan) override { Show(plan); co_return answer; }
        Task<CompanionChoiceOutcome> RunChoiceAsync(CompanionChoicePlan plan) override
        {
            Show(plan);
            co_await thoughtOver.Answer();
            co_return answer;
        }
    };
    // Counts what the extension asks of the room. The tests compare these sums to see that a round
    // ends once.
    struct Room : IRoundOverContext {
        RoundCompanionTest& test;
        int given = 0, paid = 0, finished = 0, usual = 0;
        explicit Room(RoundCompanionTest& test) : test(test) {}
        Ref<BingoRound> Round() const override { return test.round; }
        void StartCoroutine(Routine routine) override { test.companion->StartRoutine(std::move(routine)); }
        Routine ShowRoundOverTransition(float duration) override { co_await Seconds(duration); }
        void StartExtraTime(bool spendBalance) override
        {
            // Takes the paid time off the balance as it starts, so after the player's last one the
            // owl finds zero and offers more to buy.
            if(spendBalance) Player::Instance()->SetExtraTimes(Player::Instance()->ExtraTimes() - 1);
            ++(spendBalance ? paid : given);
        }
        void FinishRound(bool) override { ++finished; }
        void ShowLegacyExtraTimePopup() override { ++usual; }
    };

    // With thoughtOver set, a choice is answered without delay unless a test replaces it. The
    // magic ball assist is put out of the way, since ComeClose gives it time to throw the missing
    // number, and the card would then win instead of staying close.
    ExtraTimeTest()
    {
        ui->thoughtOver.Set();
        AICompanionManager::Instance()->SetUI(ui);
        extension = RoundOverExtensionRegistry::Create(room);
        auto& magic = assists->States->MagicBall();
        magic.magicBallDemoShown = true;
        magic.lastDecision = "No"; // the magic balls have been dealt with
        magic.featureCooldownRounds = 99;
    }
    // Leaves the second card one number short and ends the round. The reply is kept before four
    // more seconds let the extension's routines run.
    bool PlayClose() // true: the owl takes over the end
    {
        BeginRound();
        ComeClose(1);
        bool handled = extension->TryHandleRoundOver();
        Frames(40, 0.1);
        return handled;
    }
    bool EndAddedTime()
    {
        bool handled = extension->TryHandleOverlayFinished();
        Frames(40, 0.1);
        return handled;
    }

    // Members are destroyed in reverse order, so the room outlives the extension made from it.
    Room room{*this};
    Held<Owl> ui = New<Owl>();
    Held<IRoundOverExtension> extension;
};

TEST_F(ExtraTimeTest, WithoutAddedTimeTheRoundGoesItsUsualWay)
{
    BeginRound();
    EXPECT_FALSE(extension->TryHandleRoundOver()) << "no card is close";
    // The owl takes over the round and then fails to speak, so the extension has to fall back on
    // the usual popup instead of leaving the round without an end.
    ui->fails = true;
    EXPECT_TRUE(PlayClose());
    EXPECT_EQ(room.usual, 1) << "the usual offer comes";
    ui->fails = false;

    BeginRound();
    ComeClose(1);
    ASSERT_TRUE(extension->TryHandleRoundOver());
    // Half a second is too short for the added time to start. The extension turns down the end of
    // the overlay, and the start that is still under way has to give up as well.
    Frames(5, 0.1);
    EXPECT_FALSE(extension->TryHandleOverlayFinished()) << "the last card wins while the owl still speaks";
    Frames(40, 0.1);
    EXPECT_EQ(room.given + room.usual, 1) << "there is nothing to add time for";
    TakeComplaints();
}

TEST_F(ExtraTimeTest, OffersNoneWhileSomethingElseIsIntroduced)
{
    // With three at hand, a lack of extra times can't be the reason that none is used.
    player->SetExtraTimes(3);
    assists->States->MagicBall().magicBallDemoShown = false;
    EXPECT_TRUE(PlayClose());
    assists->States->MagicBall().magicBallDemoShown = true;
    assists->States->Onboarding.companionIntroCompleted = false;
    EXPECT_TRUE(PlayClose());
    EXPECT_EQ(room.finished, 2);
    EXPECT_EQ(room.usual + room.given + room.paid, 0);
}

TEST_F(ExtraTimeTest, BeginsWithAGiftAndLeadsOverFreeOnesToThePlayersOwn)
{
    ASSERT_TRUE(PlayClose());
    EXPECT_EQ(room.given, 1);
    // The question after the gift can't be shown. The round must finish all the same, and since
    // nothing was answered the gift stays open for the next round.
    ui->fails = true;
    EXPECT_TRUE(EndAddedTime());
    EXPECT_EQ(room.finished, 1);
    ui->fails = false;
    ASSERT_TRUE(PlayClose()) << "the owl couldn't ask: the gift comes again";
    EXPECT_TRUE(EndAddedTime());

    int freeUses = assists->ExtraTime->TrialUsesLeft();
    EXPECT_GT(freeUses, 0);
    // With three free uses, the first two would end with a TrialStatus and the third with a
    // Purchase offer, because none is left by then.
    for(int i = 0; i < freeUses; ++i) {
        ASSERT_TRUE(PlayClose());
        EXPECT_TRUE(extension->IsActive());
        EXPECT_TRUE(EndAddedTime());
        EXPECT_TRUE(ui->shown.back().ends_with(i + 1 < freeUses ? "TrialStatus" : "Purchase")) << ui->shown.back();
    }

    player->SetExtraTimes(1);
    ASSERT_TRUE(PlayClose());
    EXPECT_EQ(room.paid, 1);
    ui->answer = CompanionChoiceOutcome::Declined;
    EXPECT_TRUE(EndAddedTime());
    EXPECT_EQ(ui->shown.back(), "RoundEndAssist.ExtraTimePurchase") << "that was the last";
    EXPECT_FALSE(PlayClose()) << "a no is a no";
    EXPECT_EQ(room.finished, room.given + room.paid);
    EXPECT_FALSE(extension->IsActive());
    TakeComplaints();
}

TEST_F(ExtraTimeTest, AnAnswerHoldsWhenThePlayerHasLeftTheRoom)
{
    ASSERT_TRUE(PlayClose());
    // An unset completion keeps RunChoiceAsync waiting, so the question is still open when the
    // extension and the companion go.
    ui->thoughtOver = {};
    EXPECT_TRUE(EndAddedTime());
    extension = nullptr; // the player leaves while the owl asks
    companion->Owner().Destroy();
    Frames(2);
    ui->thoughtOver.Set();
    Frames(2);
    // The round is no longer finished for a room the player has left, but his yes still counts:
    // the free uses it brings are there.
    EXPECT_EQ(room.finished, 0);
    EXPECT_GT(assists->ExtraTime->TrialUsesLeft(), 0);
}

}
