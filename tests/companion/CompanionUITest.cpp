/*
 * Tests the way from a prompt result to what the player sees and what answer goes back. The
 * orchestrator turns a result into a plan, waits its turn in the popup queue, lets the owl speak
 * and ask, and the service reports one outcome to the listener. OnPrepareForOffer holds the queue
 * before the words arrive, so the tests check again and again that it is released, whether the
 * question is answered, dropped or fails. Time moves just through Pass, whose seconds decide how
 * far the owl has got.
 */
#include "companion/CompanionChoicePopup.h"
#include "companion/CompanionUIBridge.h"
#include "companion/CompanionUIOrchestrator.h"
#include "companion/RoundCompanion.h"
#include "companion/assist/CompanionAssists.h"
#include "companion/language/AIService.h"
#include "companion/language/LocalWriter.h"
#include "core/TagConfigProvider.h"
#include "core/TimeManager.h"
#include "engine/Screen.h"
#include "engine/Template.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "monetization/ShopConfig.h"
#include "tests/support/PracticeShop.h"
#include "tests/model/Profile.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

using namespace bingo;

namespace {

// Neither line has the Fire emotion, so a fire line in a plan must come from the test itself.
const std::vector<CompanionDialogLine> Words{MakeDialogLine("One.", CompanionEmotion::Neutral), MakeDialogLine("Two.", CompanionEmotion::Focus)};

PromptResult Question(OfferVariant variant, AssistFeature feature = AssistFeature::DaubHint)
{
    // The two replies match the followups marked accept and decline. Tests break the pair by
    // removing the last one.
    return {.scenario = "PostRoundOffer", .dialogLines = Words, .quickReplies = {"Yes", "No"},
        .followups = {{"", "Lovely!", "Celebrate", "accept"}, {"", "All right.", "", "decline"}}, .offerVariant = variant, .offerFeature = feature};
}

TEST(CompanionPlansTest, AnAnswerBecomesWhatItsWordsAllow)
{
    auto trial = CompanionUIOrchestrator::BuildChoicePlan(Question(OfferVariant::TrialOffer, AssistFeature::MagicBallAutoArm));
    EXPECT_EQ(trial.Choices.size(), 2u);
    EXPECT_EQ(trial.PostLinesDecline.at(0).text, "All right.");
    EXPECT_EQ(trial.TrialFeature, AssistFeature::MagicBallAutoArm);
    EXPECT_EQ(trial.MessageLingerSecondsOverride, 2.5f);

    auto broken = Question(OfferVariant::TrialOffer);
    // With the decline words gone, the accept words are dropped too, but the question keeps both
    // buttons.
    broken.followups.pop_back();
    auto silent = CompanionUIOrchestrator::BuildChoicePlan(broken);
    EXPECT_EQ(silent.Choices.size(), 2u);
    EXPECT_TRUE(silent.PostLinesAccept.empty());
    // A single label isn't enough for two buttons, so the plan has no choices at all.
    broken.quickReplies.pop_back();
    EXPECT_TRUE(CompanionUIOrchestrator::BuildChoicePlan(broken).Choices.empty()) << "the buttons have their own words";

    PromptResult cue{.scenario = "InRoundNudge.MagicBall.NearMiss",
        .dialogLines = {Words[0], MakeDialogLine("Catch!", CompanionEmotion::Fire), Words[1]}, .magicBallCardIndex = 1, .magicBallNumber = 7};
    // Three lines are cut to two, and the fire line from the middle has to be one of them.
    auto thrown = CompanionUIOrchestrator::BuildMagicBallPlan(cue);
    ASSERT_TRUE(thrown);
    EXPECT_EQ(thrown->Lines.size(), 2u);
    EXPECT_TRUE(thrown->ContainsFireLine());
    cue.dialogLines.clear();
    EXPECT_FALSE(CompanionUIOrchestrator::BuildMagicBallPlan(cue)) << "the owl has no words for it";
    // Without dialog lines the plain speech text serves as a substitute, but it makes no fire
    // line.
    cue.speechText = " Only one! ";
    EXPECT_FALSE(CompanionUIOrchestrator::BuildMagicBallPlan(cue)->ContainsFireLine());
}

TEST(CompanionPlansTest, ACardIsKeptAsItLayThere)
{
    std::vector<BingoRound::Card> cards(1);
    for(int i = 0; i < CardData::Numbers / 3; ++i) cards[0].data.At({i / 5, i % 5}).number = i + 1;
    auto mark = [&](GridPosition at, bool called, bool daubed) {
        cards[0].data.At(at).numberWasCalled = called;
        cards[0].data.At(at).clickedPosition = daubed;
    };
    // Number 0 makes this the free cell. It is marked called and daubed as well, to show that it
    // still doesn't count as correct.
    cards[0].data.At({2, 2}).number = 0;
    mark({2, 2}, true, true);
    mark({0, 0}, true, true);
    mark({0, 1}, true, false);
    mark({1, 0}, false, true);
    auto round = ToSnapshot(cards);
    // Cells lie column after column: x = 1, y = 0 is index 5.
    auto state = [&](int x, int y) { return round.Cards[0].Cells[std::size_t(x * CardData::Side + y)].State; };
    EXPECT_EQ(state(2, 2), CellState::FreeCell);
    EXPECT_EQ(state(0, 0), CellState::Correct);
    EXPECT_EQ(state(0, 1), CellState::Missed);
    EXPECT_EQ(state(1, 0), CellState::Incorrect);
    // Of 25 cells one is free, one correct, one missed and one wrongly daubed, which leaves 21
    // uncalled. The free and the wrong cell appear in none of these totals.
    EXPECT_EQ(std::tuple(round.TotalCorrect, round.TotalMissed, round.TotalUncalled), std::tuple(1, 1, 21));
}

struct CompanionUITest : Profile {
    CompanionUITest()
    {
        screen.Open();
        LocalTagConfigProvider shipped(ReadShippedTagConfig());
        config.ApplicationConfig.Initialize(shipped);
        config.Get<ShopConfig>().Initialize(shipped);
        // A popup manager with nothing but the parent panel is enough. It must exist before the
        // tests show their first popup.
        Templates::AddPack("test", [](const std::string&) { return R"(<PopupsManager><Panel name="popupsParent"/></PopupsManager>)"; });
        Instantiate(Mould("test/popups"));
        OpenPracticeStore();
        service = world.Create("AIService")->Add<AIService>();
        service->OnChoice.Add(listener.Get(), &Listener::Keep);
        orchestrator = New<CompanionUIOrchestrator>(New<CompanionUIBridge>());
        world.Create("CompanionAssists")->Add<CompanionAssists>();
        room = Instantiate(Template<RoundCompanion>("companion/round"));
    }

    struct Listener : Object {
        std::vector<CompanionChoiceOutcome> answers;
        void Keep(CompanionChoiceOutcome outcome) { answers.push_back(outcome); }
    };
    // Follows the order of the game: the queue is held first, then the words arrive.
    void Ask(const PromptResult& question)
    {
        service->OnPrepareForOffer();
        service->OnPromptResult(question);
    }
    template<class T> Ref<T> Popup() { return PopupsManager::Instance()->FindPopup<T>(); }
    bool IsQueueOpen() // for what waits its turn
    {
        // Sends a trial popup through the queue. It becomes active at once just when nothing holds
        // the queue, and it is removed again so that it can't block what follows.
        auto popup = ShowNotificationMessageBox("A gift", "Thanks", "For you", {}, PopupMode::WaitingInQueue);
        bool isOpen = popup->IsActive();
        popup->HideInternal(false);
        return isOpen;
    }
    Ref<AICompanionView> Owl(Ref<PopupController> popup) { return popup->GetBelow<AICompanionView>(); }

    Held<Listener> listener = New<Listener>();
    Ref<AIService> service;
    Ref<RoundCompanion> room;
    Held<CompanionUIOrchestrator> orchestrator;
};

TEST_F(CompanionUITest, OtherPopupsWaitWhileTheOwlAsksAndTheAnswerCountsAtOnce)
{
    service->OnPrepareForOffer();
    EXPECT_FALSE(IsQueueOpen());
    service->OnPromptResult(Question(OfferVariant::TrialOffer));
    // Long enough for both lines, since the owl doesn't take an answer before it has spoken them.
    Pass(12);
    auto question = Popup<CompanionChoicePopupController>();
    ASSERT_TRUE(question);
    EXPECT_FALSE(IsQueueOpen());
    ASSERT_TRUE(Owl(question)->IsAsking());
    Owl(question)->OnYesClick();
    Owl(question)->OnNoClick();
    // The outcome is reported on the click itself, while the popup still stands to say its
    // followup.
    EXPECT_EQ(listener->answers, std::vector{CompanionChoiceOutcome::Accepted}) << "only the first answer counts";
    Pass(6);
    EXPECT_FALSE(question);
    EXPECT_TRUE(IsQueueOpen());
    EXPECT_EQ(listener->answers.size(), 1u);
}

// The player doesn't wait for his prizes while the owl speaks of the round: it stands beside them.
TEST_F(CompanionUITest, SpeaksOfTheRoundBesideThePrizes)
{
    auto introduced = New<Counter>(service->OnIntroduced);
    PromptResult introduction{.scenario = "PostRoundOffer", .dialogLines = Words, .isCompanionFirstIntro = true};
    service->OnPromptResult(introduction);
    Pass(3);
    EXPECT_FALSE(PopupsManager::Instance()->HasPopup());
    EXPECT_TRUE(IsQueueOpen());
    auto owl = Instantiate(Template<AICompanionView>("companion/forward"));
    room->StandAtPrizes(owl);
    Pass(1);
    EXPECT_TRUE(owl->IsSpeaking());
    // Cutting off the speech still counts as introduced, because the owl had begun to speak at the
    // prizes.
    owl->Owner().Destroy(); // the player goes on before the owl has finished
    Pass(1);
    EXPECT_EQ(introduced->count, 1);

    service->OnPromptResult(introduction);
    // This time the owl never got to the prizes, so the count stays at 1.
    room->Owner().Destroy();
    Pass(1);
    EXPECT_EQ(introduced->count, 1) << "the player has left the room before his prizes";
}

TEST_F(CompanionUITest, AQuestionGoesWithItsRoomAndIsNoRefusal)
{
    Ask(Question(OfferVariant::TrialOffer));
    Pass(3);
    ASSERT_TRUE(Popup<CompanionChoicePopupController>());
    // A second question now waits behind the open one. When the room goes, both must be settled,
    // hence two timeouts and no refusal.
    Ask(Question(OfferVariant::TrialOffer));
    room->Owner().Destroy();
    Pass(3);
    EXPECT_FALSE(PopupsManager::Instance()->HasPopup());
    EXPECT_EQ(listener->answers, (std::vector{CompanionChoiceOutcome::Timeout, CompanionChoiceOutcome::Timeout}));
}

// The owl's appearance doesn't depend on how fast the model answers.
TEST_F(CompanionUITest, StepsForwardAMomentAfterTheRound)
{
    service->OnPrepareForOffer();
    Pass(2);
    service->OnPromptResult(Question(OfferVariant::TrialOffer));
    // Two seconds have passed since the preparation, yet the popup still isn't there 0.1 seconds
    // after the words. It must be there after 0.3.
    Pass(0.1);
    EXPECT_FALSE(Popup<CompanionChoicePopupController>());
    Pass(0.2);
    EXPECT_TRUE(Popup<CompanionChoicePopupController>());
}

// The question waits until the player has left the shop. He may have bought there what it is about.
TEST_F(CompanionUITest, OffersNothingThatThePlayerHasByNow)
{
    using enum AssistFeature;
    // Takes the adding method as a parameter, so the same 3600 seconds can go to hints or to
    // automatic daubing.
    auto hours = [&](auto add) { (player->Purchases().*add)(3600, TimeManager::UnixTime(), "test", true, true, true); };
    struct Case { AssistFeature feature; bool isRenewal; std::function<void()> buy; bool isAsked; };
    for(auto& [feature, isRenewal, buy, isAsked] : std::vector<Case>{
            {DaubHint, false, [] {}, true}, {DaubHint, false, [&] { hours(&PurchasesStatistic::AddDaubHints); }, false},
            {AutoDaub, false, [] {}, true}, {AutoDaub, false, [&] { hours(&PurchasesStatistic::AddAutoDaubs); }, false},
            {MagicBallAutoArm, true, [] {}, true}, {MagicBallAutoArm, true, [&] { player->SetMagicBalls(10); }, false},
            {MagicBallAutoArm, false, [] {}, true}}) { // the owl gives balls of its own
        SCOPED_TRACE(fmt::format("{}, renewal {}, asked {}", EnumName(feature), isRenewal, isAsked));
        listener->answers.clear();
        // Whether it is a renewal stands in the decision and not in the question, so the decision
        // has to be in place before the question is asked.
        service->PendingOfferDecision = std::make_shared<OfferDecision>(OfferDecision{.feature = feature, .context = {.isRenewal = isRenewal}});
        auto shop = ShowNotificationMessageBox("The shop", "Thanks", "");
        Ask(Question(OfferVariant::TrialOffer, feature));
        Pass(3);
        // The purchase happens while the question waits behind the shop, so ownership has to be
        // checked when its turn comes, not when it is queued.
        buy();
        shop->HideInternal(false);
        Pass(0.5);
        auto question = Popup<CompanionChoicePopupController>();
        EXPECT_EQ(bool(question), isAsked);
        if(question) question->HideInternal(false);
        else EXPECT_EQ(listener->answers, std::vector{CompanionChoiceOutcome::Timeout});
        Pass(0.5);
        EXPECT_TRUE(IsQueueOpen());
    }
}

TEST_F(CompanionUITest, ALineThatFailsTakesNothingFromTheNext)
{
    Ask(Question(OfferVariant::TrialOffer));
    Pass(2.5);
    auto question = Popup<CompanionChoicePopupController>();
    ASSERT_TRUE(question);
    auto owl = Owl(question);
    Pass(5);
    ASSERT_TRUE(owl->IsAsking());
    auto typewriter = owl->GetBelow<TypewriterEffect>();
    // From here on typing a line fails. The answer still has to count, the popup to close and the
    // queue to open, with a single complaint about the failed line.
    typewriter->Destroy();
    owl->OnYesClick(); // the owl can't type its thanks
    Pass(3);
    EXPECT_FALSE(question);
    EXPECT_TRUE(IsQueueOpen());
    auto complaints = TakeComplaints();
    ASSERT_EQ(complaints.size(), 1u);
    EXPECT_NE(complaints.front().find("ShowMessageWithDuration"), std::string::npos) << complaints.front();
}

TEST_F(CompanionUITest, NobodyWaitsLongForAQuestion)
{
    service->OnPrepareForOffer();
    service->OnNothingFollows();
    EXPECT_TRUE(IsQueueOpen());
    service->OnPrepareForOffer();
    // No words arrive in this time, so the hold on the queue lapses by itself.
    Pass(CompanionUIBridge::PrepareSeconds + 0.1);
    EXPECT_TRUE(IsQueueOpen());
    // The words come after the hold has lapsed. They open no popup, but they still get an outcome,
    // or the service would go on waiting for one.
    service->OnPromptResult(Question(OfferVariant::TrialOffer));
    Pass(3);
    EXPECT_FALSE(Popup<CompanionChoicePopupController>()) << "the game has gone on";
    EXPECT_EQ(listener->answers, std::vector{CompanionChoiceOutcome::Timeout});
}

TEST_F(CompanionUITest, SellsOnlyAfterAYesToTheWholeQuestion)
{
    auto offer = Question(OfferVariant::PurchaseOffer, AssistFeature::MagicBallAutoArm);
    offer.companionPurchase = config.ApplicationConfig.CompanionOffersConfig.MagicBallsOffers.front();
    Ask(offer);
    Pass(2.5);
    auto popup = Popup<CompanionOfferPopupController>();
    ASSERT_TRUE(popup);
    // The first words are still being spoken after 2.5 seconds, so there is no yes to click yet.
    EXPECT_FALSE(Owl(popup)->IsAsking());
    Pass(8);
    ASSERT_TRUE(Owl(popup)->IsAsking());
    Owl(popup)->OnYesClick();
    // In a sale the click just starts the payment. The outcome follows after the goods have been
    // credited, the owl has spoken and the thanks popup has been closed.
    EXPECT_TRUE(listener->answers.empty()) << "it hasn't been paid for";
    Pass(3);
    EXPECT_EQ(player->MagicBalls(), 10);
    EXPECT_FALSE(Popup<PurchaseSuccessfulPopupController>()) << "the owl speaks first";
    Pass(3);
    auto thanks = Popup<PurchaseSuccessfulPopupController>();
    ASSERT_TRUE(thanks);
    thanks->HideInternal(true);
    Pass(8);
    EXPECT_EQ(listener->answers, std::vector{CompanionChoiceOutcome::Accepted});

    offer.companionPurchase.reset(); // nothing to sell: a failure, not a refusal
    Ask(offer);
    Pass(3);
    // The outcome is the last in the list, because the accepted sale above is still in it.
    EXPECT_EQ(listener->answers.back(), CompanionChoiceOutcome::Timeout);
    EXPECT_FALSE(TakeComplaints().empty());
    EXPECT_TRUE(IsQueueOpen());
}

}
