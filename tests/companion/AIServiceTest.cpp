/*
 * Drives AIService with a fake model whose way of answering each test chooses, and with a listener
 * that collects what would reach the player. Time moves only when a test calls Frames or Pass, so
 * timeouts and pauses of an hour are checked at once. Offers report their outcome as a word, empty
 * if the line was shown. Two tests leave the fake: they set the service up anew, with its own
 * words or with a model behind a local web server.
 */
#include "analytics/Analytic.h"
#include "analytics/AppCheck.h"
#include "companion/language/AIResponseMemory.h"
#include "companion/language/AIService.h"
#include "companion/language/CompanionAnalytics.h"
#include "companion/language/LocalWriter.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "tests/model/Profile.h"
#include "tests/support/WebServer.h"

using namespace bingo;

namespace {

// Answers with a given text, or fails in one of the ways in which hosted models do.
struct FakeModel : LanguageModel {
    // IsSilent ends only through the caller's token, HasNothing succeeds with an empty list, and
    // RejectsUs throws a type of its own, which the service treats differently from a passing
    // failure.
    enum class Way { Answers, Fails, IsSilent, HasNothing, RejectsUs } way = Way::Answers;
    // Has two replies, because an offer without a choice isn't shown.
    std::string text = R"({"PROMPT_RESPONSE": {"speech_lines": [{"text": "Shall I?"}], "ui": {"quick_replies": ["Yes", "No"]}}})";
    std::string prompt;
    int asked = 0;
    // Is never completed, so whoever waits for it hangs until the token cancels.
    Completion<> later;

    std::vector<std::string> spoken;

    // Notes the request before it waits or throws, so asked counts failed requests too. It takes
    // at least one frame, which lets tests change something while an answer is on its way.
    Task<std::vector<Part>> Generate(std::string, std::string asks, Form form, CancelToken token) override
    {
        if(form == Form::Speech) spoken.push_back(asks);
        ++asked;
        prompt = asks;
        co_await NextFrame();
        if(way == Way::IsSilent) co_await Under(token, later.Answer());
        if(way == Way::Fails) throw std::runtime_error("503 overloaded");
        if(way == Way::RejectsUs) throw Rejected("401");
        if(way == Way::HasNothing) co_return std::vector<Part>();
        if(form == Form::Speech) co_return std::vector<Part>{{"", "samples"}};
        co_return std::vector<Part>{{text, ""}};
    }
};

struct Listener : Object {
    std::vector<PromptResult> results;
    int dropped = 0;
    void Keep(const PromptResult& result) { results.push_back(result); }
    void CountDropped() { ++dropped; }
};

// Points the global configuration at the fixture's own and gives the service the fake model. The
// destructor clears the reference again, because the configuration ends with the fixture.
struct AIServiceTest : Profile {
    AIServiceTest()
    {
        config.ApplicationConfig.AiCompanion = {.textModelName = "owl", .ttsModelName = "owl"};
        GameContext::BingoConfig = Ref(&config);
        service = world.Create("AIService")->Add<AIService>();
        service->SetModel(model);
        service->OnPromptResult.Add(listener.Get(), &Listener::Keep);
        service->OnNothingFollows.Add(listener.Get(), &Listener::CountDropped);
    }
    ~AIServiceTest() override { GameContext::BingoConfig = {}; }

    void Decide(OfferVariant variant, std::optional<AssistFeature> feature)
    {
        // The decision itself needs some feature, so a missing one becomes DaubHint there, while
        // the context keeps it empty.
        service->PendingOfferDecision = std::make_shared<OfferDecision>(OfferDecision{.feature = feature.value_or(AssistFeature::DaubHint),
            .reason = "test", .context = {.variant = variant, .feature = feature}});
    }
    std::string Offer(OfferVariant variant, std::optional<AssistFeature> feature) // empty: it was shown
    {
        Decide(variant, feature);
        auto task = service->GeneratePostRoundOfferAsync({.missed = 3, .activeCards = 2});
        // Nine seconds are enough for the service to give up on a silent model, so the result is
        // ready in every case.
        Pass(9);
        return task.Result();
    }

    Held<FakeModel> model = New<FakeModel>();
    Held<Listener> listener = New<Listener>();
    Ref<AIService> service;
};

TEST_F(AIServiceTest, PutsADecisionIntoWords)
{
    EXPECT_EQ(Offer(OfferVariant::TrialOffer, AssistFeature::DaubHint), "");
    ASSERT_EQ(listener->results.size(), 1u);
    auto& result = listener->results.front();
    EXPECT_EQ(result.speechText, "Shall I?");
    EXPECT_EQ(result.quickReplies.size(), 2u);
    EXPECT_EQ(result.analyticsContext.at("composer_name"), "DaubHintTrialOfferComposer");
    // The decision reaches the model as the last line of the prompt.
    EXPECT_TRUE(model->prompt.ends_with("POLICY_HINT feature=DaubHint variant=trial reason=test"));
    EXPECT_TRUE(service->PendingOfferDecision) << "until the player has answered";
    EXPECT_EQ(AIResponseMemory::GetLast(AIKeyBuilder::ForPostRoundOfferScoped({.feature = AssistFeature::DaubHint})).size(), 1u);

    // Unlike an offer, a status expects no answer: it has no replies, and its decision is done
    // with as soon as it is shown.
    EXPECT_EQ(Offer(OfferVariant::TrialStatus, AssistFeature::DaubHint), "");
    EXPECT_TRUE(listener->results.back().quickReplies.empty()) << "a status asks nothing";
    EXPECT_FALSE(service->PendingOfferDecision);
    EXPECT_EQ(listener->dropped, 0);
}

// Whatever the model does: the player doesn't wait long, nothing is shown, and listeners hear that no line comes.
TEST_F(AIServiceTest, AModelThatFailsCostsALineAndNothingElse)
{
    using Way = FakeModel::Way;
    // A string of a million letters that is never closed, like an answer that was cut off.
    auto endless = R"({"speech_text": ")" + std::string(1 << 20, 'a');
    // Each entry has the model's behaviour, its text and the expected reason. "{}" is valid but
    // says nothing, and a line without replies leaves an offer without a choice.
    std::tuple<Way, const char*, const char*> answers[] = {{Way::Answers, "I'm no JSON", "parse_null"}, {Way::Answers, "{}", "speech_empty"}, {Way::Answers, R"({"speech_text": "Shall I?"})", "no_choices"},
        {Way::Answers, "", "raw_empty"}, {Way::Answers, endless.c_str(), "parse_null"}, {Way::HasNothing, "", "raw_empty"},
        {Way::Fails, "", "raw_empty"}, {Way::IsSilent, "", "raw_empty"}};
    int dropped = 0;
    for(auto [way, text, reason] : answers) {
        model->way = way;
        model->text = text;
        // Setting the model ends a pause after failures. Without this the later cases might never
        // reach the model.
        service->SetModel(model);
        EXPECT_EQ(Offer(OfferVariant::TrialOffer, AssistFeature::MagicBallAutoArm), reason) << text;
        EXPECT_TRUE(service->PendingOfferDecision) << "it has to be taken back";
        EXPECT_EQ(listener->dropped, ++dropped);
    }
    EXPECT_EQ(Offer(OfferVariant::Idle, AssistFeature::DaubHint), "exception") << "nobody asks for that";
    EXPECT_EQ(Offer(OfferVariant::PurchaseOffer, AssistFeature::DaubHint), "no_purchase") << "the configuration has none to sell";
    EXPECT_TRUE(listener->results.empty());
    EXPECT_EQ(TakeComplaints().size(), 5u);

    // The model is still silent from the last case, so both tasks have to end by the time limit,
    // without a line.
    auto recap = service->GeneratePostRoundRecapAsync({}, "");
    auto greeting = service->GetPersonalizedGreetingAsync();
    Pass(9);
    EXPECT_TRUE(recap.IsDone());
    EXPECT_FALSE(greeting.Result());
    EXPECT_TRUE(listener->results.empty());
    TakeComplaints();
}

TEST_F(AIServiceTest, AnAnswerThatComesTooLateForItsDecisionIsNotShown)
{
    Decide(OfferVariant::TrialOffer, AssistFeature::DaubHint);
    auto former = service->GeneratePostRoundOfferAsync({});
    // Replaces the decision while the first answer is still on its way. The service notices on its
    // arrival and drops it.
    Decide(OfferVariant::TrialOffer, AssistFeature::MagicBallAutoArm);
    Pass(1);
    EXPECT_EQ(former.Result(), "dropped");
    EXPECT_TRUE(listener->results.empty());
    service->DisableForSession("test");
    EXPECT_EQ(listener->dropped, 1);
    EXPECT_EQ(Offer(OfferVariant::TrialOffer, AssistFeature::DaubHint), "not_ready");
}

// After three failures the model isn't asked for five minutes, after the next one for an hour. An answer resets this.
TEST_F(AIServiceTest, AModelThatKeepsFailingIsLeftAlone)
{
    // Three frames suffice, since the fake answers or fails after one.
    auto ask = [&] {
        auto answer = service->GetTextFromAIAsync({}, "Test", AIService::Zone::Other);
        Frames(3);
        return answer.Result();
    };
    model->way = FakeModel::Way::Fails;
    // Five requests, but only three reach the model: the third failure starts the pause.
    for(int i = 0; i < 5; ++i) EXPECT_EQ(ask(), "");
    EXPECT_EQ(model->asked, 3);
    // A single frame that lasts 300 seconds. Of the next three requests one gets through, and its
    // failure starts the longer pause.
    Frames(1, 300);
    for(int i = 0; i < 3; ++i) ask();
    EXPECT_EQ(model->asked, 4);
    // One second short of the hour, so the model stays at 4 requests. The two seconds further down
    // take it past the end.
    Frames(1, 3599);
    ask();
    EXPECT_EQ(model->asked, 4);
    Frames(1, 2);
    model->way = FakeModel::Way::Answers;
    EXPECT_NE(ask(), "");
    model->way = FakeModel::Way::Fails;
    // The answer has reset the count, so three failures are needed again: 4 + 1 + 3 = 8 requests.
    // Complaints come from the failures alone, 3 + 1 + 3 = 7.
    for(int i = 0; i < 5; ++i) ask();
    EXPECT_EQ(model->asked, 8);
    EXPECT_EQ(TakeComplaints().size(), 7u);

    service->SetModel(model);
    model->way = FakeModel::Way::RejectsUs;
    // A rejection isn't counted towards a pause: a single one makes the service unready.
    ask();
    EXPECT_FALSE(service->IsReadyForActiveCompanion());
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(AIServiceTest, TheSceneSaysHowPatientItIs)
{
    // Sets the fields by name, as a scene would. With a threshold of 0 the first failure already
    // starts the pause.
    Field(service->Owner(), "aiFailureThreshold").Set({0});
    Field(service->Owner(), "aiRequestTimeoutSeconds").Set({2});
    service->SetModel(model);
    model->way = FakeModel::Way::IsSilent;
    auto answer = service->GetTextFromAIAsync({}, "Test", AIService::Zone::InRoundMagicBall);
    // 1.9 seconds lie just below the limit of 2, and 0.2 more just above it.
    Pass(1.9);
    EXPECT_FALSE(answer.IsDone());
    Pass(0.2);
    EXPECT_EQ(answer.Result(), "");
    EXPECT_FALSE(service->IsModelAvailable()) << "after its first failure";
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(AIServiceTest, AnswersAReplyOnce)
{
    // Here the replies come from the followups, each with the line that answers it.
    model->text = R"({"speech_text": "Shall I?", "followups": [{"reply": "Yes!", "accept": "Lovely!", "accept_reply": "Yes!"}, {"decline": "Next time, then.", "decline_reply": "No"}]})";
    Offer(OfferVariant::TrialOffer, AssistFeature::DaubHint);
    // Index 5 lies beyond the two replies and counts as a no. The line is there at once, without a
    // frame in between.
    service->RespondToQuickReplyIndexAsync(5).Forget(); // every reply but the first is a no
    EXPECT_EQ(listener->results.back().speechText, "Next time, then.");
    // The offer has been answered, so this late yes adds no line: the results are the offer and
    // the refusal. It leaves a complaint instead.
    service->RespondToQuickReplyIndexAsync(0).Forget();
    EXPECT_EQ(listener->results.size(), 2u);
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(AIServiceTest, SpeaksWithItsOwnWordsWithoutAHostedModel)
{
    // Gives up the fake model. The service then starts anew without consent and writes its lines
    // itself.
    service->DisableForSession("test");
    service->EnsureInitializedForActiveAsync(false).Forget();
    auto greeting = service->GetPersonalizedGreetingAsync();
    service->GeneratePostRoundRecapAsync({.missed = 2, .activeCards = 2}, "calm_supportive").Forget();
    Frames(3);
    ASSERT_TRUE(greeting.Result());
    EXPECT_NE(greeting.Result()->sound, "");
    ASSERT_EQ(listener->results.size(), 1u);
    // The recap has to mention the two missed numbers that were passed in.
    EXPECT_NE(listener->results.front().speechText.find("2 numbers"), std::string::npos) << listener->results.front().speechText;
    EXPECT_EQ(Offer(OfferVariant::Idle, {}), "");
    service->DisableForSession("test");
    // Without the name of a voice model the service doesn't become ready.
    config.ApplicationConfig.AiCompanion.ttsModelName.clear();
    service->EnsureInitializedForActiveAsync(false).Forget();
    EXPECT_FALSE(service->IsReadyForActiveCompanion());
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

// The settings name a hosted model. It is asked only if the player has given his consent.
TEST_F(AIServiceTest, AHostedModelSpeaksWhereThePlayerLetsIt)
{
    WebServer server;
    server.Serve("/owl", {R"({"candidates": [{"parts": [{"text": "Greetings from afar!"}]}]})"});
    // The settings lead to the local server, so its list of requests shows whether anything left
    // the device.
    Files::Write(folder / "settings.json",
        ToJson(std::map<std::string, std::string>{{"LANGUAGE_MODEL", "a-key"}, {"LANGUAGE_MODEL_ADDRESS", server.Url("/owl")}}));
    AppCheck::Install();
    AppCheck::Observe();
    AppCheck::Activate();
    Frames(2);
    // Starts the service anew each time, because the consent is passed when it is set up.
    auto greetWith = [&](bool hasConsent) {
        service->DisableForSession("test");
        service->EnsureInitializedForActiveAsync(hasConsent).Forget();
        Frames(4);
        auto greeting = service->GetPersonalizedGreetingAsync();
        Frames(5);
        return greeting.Result()->text;
    };
    EXPECT_NE(greetWith(false), "Greetings from afar!");
    // Without consent there is not even a request, rather than an answer that is ignored.
    EXPECT_TRUE(server.Asked().empty());
    EXPECT_EQ(greetWith(true), "Greetings from afar!");
}

TEST_F(AIServiceTest, SpeaksAloudWhereItIsSwitchedOn)
{
    auto greet = [&] {
        auto greeting = service->GetPersonalizedGreetingAsync();
        Frames(3);
        return greeting.Result()->text;
    };
    // With speech switched off the greeting is only text, and no sound is asked for.
    greet();
    EXPECT_TRUE(model->spoken.empty());
    Field(service->Owner(), "enableAudioGeneration").Set({1});
    auto text = greet();
    greet();
    // Both greetings have the same words, so the second takes the sound that the first one
    // brought.
    EXPECT_EQ(model->spoken, std::vector{text}) << "once is enough for the same words";
}

TEST_F(AIServiceTest, CountsHowOftenAnOfferWasShown)
{
    using Analytics = CompanionAnalytics;
    // The first function only reads the count, the next one raises it and returns the new value.
    // Idle is no offer, so it stays at 0.
    EXPECT_EQ(Analytics::GetCurrentOfferShowIndexOrZero(AssistFeature::DaubHint, OfferVariant::TrialOffer), 0);
    EXPECT_EQ(Analytics::GetNextOfferShowIndexOrZero(AssistFeature::DaubHint, OfferVariant::TrialOffer), 1);
    EXPECT_EQ(Analytics::GetNextOfferShowIndexOrZero(AssistFeature::DaubHint, OfferVariant::TrialOffer), 2);
    EXPECT_EQ(Analytics::GetNextOfferShowIndexOrZero(AssistFeature::DaubHint, OfferVariant::Idle), 0);
    // The count is kept in the preferences, under a key of feature and variant.
    EXPECT_EQ(preferences.GetInt("ai_companion_offer_show_index_v1_DaubHint_trial_offer"), 2);
}

// Keeps just the latest parameters of each event, by its name.
struct Events : Object, IBingoAnalytic {
    std::map<std::string, EventParameters> last;
    void SendEvent(const std::string& name, const EventParameters& parameters) override { last[name] = parameters; }
};

TEST_F(AIServiceTest, TellsHowAnOfferEndedAndWhyTheModelFailed)
{
    auto events = New<Events>();
    Analytic::SetServices({events});
    // Stores a count of 3 in advance. Logging an outcome reports it without raising it.
    // MagicBallAutoArm appears as MagicBall, both in this key and in the event.
    preferences.SetInt("ai_companion_offer_show_index_v1_MagicBall_trial_offer", 3);
    OfferDecision decision{.feature = AssistFeature::MagicBallAutoArm, .context = {.variant = OfferVariant::TrialOffer}};
    CompanionAnalytics::LogCompanionOfferOutcome(decision, "accepted", "magic_ball_demo");
    EXPECT_EQ(events->last["companion_offer_outcome"],
        (EventParameters{{"scenario", "PostRoundOffer"}, {"feature", "MagicBall"}, {"variant", "trial_offer"}, {"outcome", "accepted"},
        {"reason", "magic_ball_demo"}, {"owner_phase", "none"}, {"offer_show_index", 3}}));
    // Idle has no count, so the parameter is left out instead of being sent as 0.
    decision.context.variant = OfferVariant::Idle;
    CompanionAnalytics::LogCompanionOfferOutcome(decision, "interrupted", "parse_null");
    EXPECT_FALSE(events->last["companion_offer_outcome"].contains("offer_show_index"));

    // The carriage return becomes a space and the line feed " | ", so the message stays on one
    // line. Its 318 characters are cut to 200.
    auto failure = std::make_exception_ptr(std::runtime_error("503\r\noverloaded " + std::string(300, 'a')));
    CompanionAnalytics::LogModelFailure({.reason = "exception", .scenario = "PostRoundOffer", .failure = failure});
    auto message = std::string(events->last["ai_gemini_controlled_fail"].at("error_message").as_string());
    EXPECT_TRUE(message.starts_with("503  | overloaded")) << message;
    EXPECT_EQ(message.size(), 200u);
    // Takes the recorder out again, so that later tests don't report to it.
    Analytic::SetServices({});
}

}
