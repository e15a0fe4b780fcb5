/*
 * Plays whole rounds of the owl's decisions, with a canned language model in place of a real one.
 * PlayRound starts a round, optionally lets the owl throw a ball, hands the result to the
 * dispatcher and returns the last prompt result that the listener caught. Answer then passes the
 * player's choice back to the dispatcher. StartSession must have run first, and running it again
 * rebuilds the decision objects on a newly loaded store.
 */
#pragma once
#include "companion/ICompanionUI.h"
#include "companion/assist/PostRoundDispatch.h"
#include "companion/language/AIService.h"
#include "core/TimeManager.h"
#include "round/ClassicRound.h"
#include "tests/model/Profile.h"

// The owl's decisions over many rounds, without cards and pictures.
namespace bingo {

// Answers every prompt at once, unless `fails` is set.
struct ReadyWriter : LanguageModel {
    bool fails = false;
    Task<std::vector<Part>> Generate(std::string, std::string prompt, Form, CancelToken) override
    {
        // The reply comes a frame later, not within the call, so PlayRound has to let frames pass
        // before it looks for a result.
        co_await NextFrame();
        if(fails) co_return std::vector<Part>();
        // This kind of prompt gets two lines without quick replies. Other prompts get a Yes and a
        // No, which is what makes a result a question for the tests.
        if(prompt.find("LINES_REQUIRED=8") != std::string::npos) co_return std::vector<Part>{{R"({"speech_lines": [{"text": "One left!"}, {"text": "Catch!"}]})", ""}};
        co_return std::vector<Part>{{R"({"speech_lines": [{"text": "Shall I?"}], "ui": {"quick_replies": ["Yes", "No"]}})", ""}};
    }
};

class CompanionEvenings : public Profile {
protected:
    CompanionEvenings()
    {
        auto& application = config.ApplicationConfig;
        application.AiCompanion = {.textModelName = "owl", .ttsModelName = "owl"};
        // One purchase gives 3 balls or 3600 seconds of hints. Answer credits the same amounts by
        // hand.
        application.CompanionOffersConfig = {.MagicBallsOffers = {{"balls", "", "magic_balls", {{"MagicBalls", 3}}, {}}},
            .DaubHintOffers = {{"hints", "", "daub_hint", {{"DaubHints", 3600}}, {}}}, .ExtraTimeOffers = {}};
        service = world.Create("AIService")->Add<AIService>();
        service->SetModel(writer);
        service->OnPromptResult.Add(listener.Get(), &Listener::Keep);
        StartSession();
    }

    void StartSession() // as after a restart, which may interrupt anything
    {
        service->PendingOfferDecision.reset();
        // The objects below hold this store, so they have to be rebuilt along with it. The two
        // recovery calls come last, because they work on the newly loaded records.
        store = New<AssistStateStore>();
        auto lifecycle = New<AssistFSM>(store);
        outcomes = New<OfferOutcomes>(store, lifecycle);
        magicBall = New<MagicBallAssist>(store);
        dispatch = New<PostRoundDispatch>(store, outcomes, magicBall);
        magicBall->ReleaseMagicBallPending();
        outcomes->RecoverPendingOfferAfterSessionInterrupt();
    }

    // Returns what the owl says after a round. isClose: a card lacked one number.
    std::optional<PromptResult> PlayRound(int missed, bool isClose, int claimed = 0)
    {
        round = New<ClassicRound>(BingoRound::Setup{.game = config.BingoGameConfig,
            .room = config.RoomsConfig.GetConfigByIndex(XPMode::Classic, 0), .cards = 2, .powerups = {}, .others = {},
            .player = std::make_shared<UserData>()}, *cards, *balls);
        // A round takes 300 seconds of game time, so a cooldown of 15 minutes spans three rounds.
        clocks.Advance(300);
        magicBall->OnRoundStarted(round);
        Frames(3);
        if(isClose) {
            int number = round->UncalledNumbers().front();
            magicBall->OnNearMiss(0, number);
            magicBall->TryThrow(0, number);
        }
        // Whatever was said during the round is dropped, so the returned result can only come from
        // the end of the round.
        listener->results.clear();
        dispatch->HandlePostRoundAsync({{.missed = missed, .claimed = claimed, .activeCards = 2, .bingoTotal = 9,
            .throws = magicBall->Throws()}}).Forget();
        Frames(4);
        if(listener->results.empty()) return {};
        // The introduction counts as done once its result has arrived. If the writer fails, it
        // stays open and comes again after the next round.
        if(listener->results.back().isCompanionFirstIntro) dispatch->MarkCompanionFirstIntroCompleted();
        return listener->results.back();
    }
    void Answer(const PromptResult& question, CompanionChoiceOutcome outcome)
    {
        // The goods are credited before the dispatcher hears of the yes, so it already sees the
        // new balance. A trial carries no purchase and credits nothing.
        if(outcome == CompanionChoiceOutcome::Accepted && question.companionPurchase) {
            if(question.offerFeature == AssistFeature::MagicBallAutoArm) player->SetMagicBalls(player->MagicBalls() + 3);
            else player->Purchases().AddDaubHints(3600, TimeManager::UnixTime(), "shop", true, true, true);
        }
        dispatch->ApplyChoiceFromCompanionUI(outcome);
    }

    struct Listener : Object {
        std::vector<PromptResult> results;
        void Keep(const PromptResult& result) { results.push_back(result); }
    };
    Held<Listener> listener = New<Listener>();
    Held<ReadyWriter> writer = New<ReadyWriter>();
    Ref<AIService> service;
    Held<AssistStateStore> store;
    Held<OfferOutcomes> outcomes;
    Held<MagicBallAssist> magicBall;
    Held<PostRoundDispatch> dispatch;
    Held<BingoRound> round;
    Held<ICardProvider> cards = New<BasicCardProvider>(true);
    Held<IBallsSequenceProvider> balls = New<BasicBallsSequenceProvider>();
};

}
