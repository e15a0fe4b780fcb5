#include "companion/CompanionChoicePopup.h"
#include "companion/RoundCompanion.h"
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
#include "tests/model/Profile.h"
#include "ui/PopupsManager.h"

using namespace bingo;

namespace {

// No two cards have a number in common.
struct OwnNumbers : ICardProvider {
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
        world.Create("AIService")->Add<AIService>()->SetModel(New<LocalWriter>());
        companion = Instantiate(Template<RoundCompanion>("companion/round"));
        owl = companion->Owner().Find("beside")->Get<AICompanionView>();
    }
    ~RoundCompanionTest() override { GameContext::BingoConfig = {}; }

    void BeginRound()
    {
        round = New<ClassicRound>(BingoRound::Setup{.game = config.BingoGameConfig, .room = config.RoomsConfig.GetConfigByIndex(XPMode::Classic, 0), .cards = 2,
            .powerups = {}, .others = {}, .player = std::make_shared<UserData>()}, *cards, *balls);
        companion->Watch(round);
        round->Begin();
    }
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
    Ref<RoundCompanion> companion;
    Ref<AICompanionView> owl;
};

TEST_F(RoundCompanionTest, OffersItsHelpOnceARoundAndGivesTheWelcomeHintsOnce)
{
    BeginRound();
    EXPECT_FALSE(IsAskedWithin(RoundCompanion::OverlookedSeconds));
    ASSERT_TRUE(IsAskedWithin(60));
    EXPECT_FALSE(companion->PointsOut());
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
    owl->OnYesClick();
    EXPECT_EQ(player->Purchases().DaubHintsTime, TimeManager::UnixTime() + 600);

    BeginRound();
    EXPECT_FALSE(IsAskedWithin(60)) << "who has hints needs no offer";
    EXPECT_TRUE(companion->PointsOut());
}

TEST_F(RoundCompanionTest, ThrowsTheMissingNumberOnceAndAsksBeforeItDoesSoAgain)
{
    int number = 0;
    auto comeClose = [&](int card) { // its first column, but for one number
        for(int y = 0; y < 4; ++y) {
            GridPosition at{0, y};
            round->DropMagicBall(card, at);
        }
        number = round->Cards()[std::size_t(card)].data.At({0, 4}).number;
        Frames(40, 0.1);
    };
    BeginRound();
    comeClose(0);
    EXPECT_FALSE(round->IsCalled(number)) << "they don't know each other yet";
    EXPECT_FALSE(round->HasBingo(round->Cards()[0].data, false));

    player->Statistic().Set(&PlayerStatistic::RoundsPlayed, 1);
    player->SetMagicBalls(3);
    BeginRound();
    comeClose(0);
    EXPECT_TRUE(round->HasBingo(round->Cards()[0].data, false));
    EXPECT_EQ(player->MagicBalls(), 3) << "it was a gift";
    comeClose(1);
    EXPECT_FALSE(round->HasBingo(round->Cards()[1].data, false)) << "it has to ask first";
}

TEST_F(RoundCompanionTest, GivesExtraTimeWhenACloseRoundIsOver)
{
    struct Room : IRoundOverContext {
        RoundCompanionTest& test;
        int given = 0, paid = 0;
        explicit Room(RoundCompanionTest& test) : test(test) {}
        Ref<BingoRound> Round() const override { return test.round; }
        void StartCoroutine(Routine routine) override { test.companion->StartRoutine(std::move(routine)); }
        Routine ShowRoundOverTransition(float duration) override { co_await Seconds(duration); }
        void StartExtraTime(bool spendBalance) override { ++(spendBalance ? paid : given); }
        void FinishRound(bool) override {}
        void ShowLegacyExtraTimePopup() override {}
    } room(*this);
    player->Statistic().Set(&PlayerStatistic::RoundsPlayed, 1);
    CompanionAssist magicBall(AssistFeature::MagicBallAutoArm, 1, 99);
    magicBall.CountUse(CompanionAssist::Mode::Demo); // they have been through that
    magicBall.Answer(false);
    BeginRound();
    auto extension = RoundOverExtensionRegistry::Create(room);
    EXPECT_FALSE(extension->TryHandleRoundOver()) << "no card is close";
    for(int y = 0; y < 4; ++y) round->DropMagicBall(1, {0, y});
    ASSERT_TRUE(extension->TryHandleRoundOver());
    EXPECT_TRUE(extension->IsActive());
    Frames(80, 0.1);
    EXPECT_EQ(room.given, 1);
    EXPECT_EQ(room.paid, 0);
    EXPECT_FALSE(extension->IsActive());
    EXPECT_FALSE(extension->TryHandleRoundOver()) << "whether it may do so again is asked first";
}

TEST_F(RoundCompanionTest, SellsOnlyToWhoSaysYes)
{
    screen.Open();
    Templates::AddPack("test", [](const std::string&) { return R"(<PopupsManager><Panel name="popupsParent"/></PopupsManager>)"; });
    Instantiate(Mould("test/popups"));
    LocalTagConfigProvider shipped(ReadShippedTagConfig());
    config.ApplicationConfig.Initialize(shipped);
    config.Get<ShopConfig>().Initialize(shipped);
    CompanionAssist magicBall(AssistFeature::MagicBallAutoArm, 1, 99);
    magicBall.CountUse(CompanionAssist::Mode::Demo);
    magicBall.Answer(true);
    magicBall.CountUse(CompanionAssist::Mode::Trial);
    magicBall.EndRound(0); // the free ones are used up

    auto ask = [&] {
        round->Finish(false);
        Frames(3);
        companion->AskAfterRound().Forget();
        Frames(60, 0.1);
        return PopupsManager::Instance()->FindPopup<CompanionChoicePopupController>();
    };
    BeginRound();
    auto question = ask();
    ASSERT_TRUE(question);
    EXPECT_EQ(question->Owner().Find("okButton")->Find("label")->Get<Label>()->Text(), "€ 1.99");
    PopupsManager::Instance()->HideAllPopups(false); // the game was in the way
    EXPECT_EQ(player->MagicBalls(), 0);
    Frames(5);
    BeginRound();
    question = ask();
    ASSERT_TRUE(question) << "he hasn't had his answer";
    question->OnOkClick();
    question->OnOkClick();
    Frames(60, 0.1);
    EXPECT_EQ(player->MagicBalls(), 10);
    EXPECT_FALSE(ask());
}

}
