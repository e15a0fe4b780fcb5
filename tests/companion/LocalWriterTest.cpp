/*
 * Feeds built prompts to the writer and checks the replies against what those prompts ask for. A
 * builder turns a scenario into text, the writer answers with a string, and PromptResponseDTO
 * reads it back. The limits cover length, form, numbers and repetition; the last test uses the
 * asynchronous call and lets frames pass before it reads a result.
 */
#include "companion/language/LocalWriter.h"
#include "companion/language/PromptResponse.h"
#include "companion/language/prompts/PromptBuilders.h"
#include "engine/Format.h"
#include "tests/support/Stage.h"

using namespace bingo;

namespace {

using enum OfferVariant;
using enum AssistFeature;

struct LocalWriterTest : Stage {
    // An unreadable reply fails the test but doesn't stop it: the caller gets an empty response,
    // so the loops go on.
    PromptResponseDTO Ask(const PromptRequestDTO& prompt)
    {
        auto answer = PromptResponseDTO::Parse(writer->Write(prompt.Text()));
        EXPECT_TRUE(answer) << "nothing to say to:\n" << prompt.userPrompt;
        return answer.value_or(PromptResponseDTO());
    }
    Held<LocalWriter> writer = New<LocalWriter>();
};

// Counts spaces, so "One two" gives 2. This is right only for text with single spaces, and an
// empty text counts as 1.
int CountWords(const std::string& text) { return int(std::ranges::count(text, ' ')) + 1; }

std::vector<std::string> NumbersIn(const std::string& text)
{
    std::vector<std::string> numbers;
    // A number at the very end has no other character after it; npos minus at is then still longer
    // than the rest, and substr stops at the end. A price such as 2.00 comes out as "2" and "00".
    for(std::size_t at = 0; (at = text.find_first_of("0123456789", at)) != std::string::npos; at += numbers.back().size())
        numbers.push_back(text.substr(at, text.find_first_not_of("0123456789", at) - at));
    return numbers;
}

// Rounds of all kinds, well and badly played.
std::vector<RoundSnapshot> Rounds()
{
    // Gives 5 * 4 * 4 = 80 rounds. The tests walk through them in steps of 7, which shares no
    // factor with 80, so 48 turns meet 48 different rounds.
    std::vector<RoundSnapshot> rounds;
    for(int claimed = 0; claimed <= 4; ++claimed)
        for(int missed : {0, 1, 4, 9})
            for(int thrown = 0; thrown <= 3; ++thrown) {
                auto& round = rounds.emplace_back(RoundSnapshot{.missed = missed, .claimed = claimed, .activeCards = 4,
                    .instant = thrown % 2, .bestPlace = claimed ? thrown + 1 : 0, .bingoTotal = 20});
                for(int place = 1; place <= claimed; ++place) round.claimPlaces.push_back(place + thrown);
                // Two throws go to a card before the next one gets any: three throws land on cards
                // 0, 0 and 1. With one claim, the first two count as completed and the third
                // doesn't.
                for(int card = 0; card < thrown; ++card) round.throws.push_back({card / 2, 10 + card, true, card / 2 < claimed});
            }
    return rounds;
}

// Takes every kind of prompt that the game writes after a round, and checks that the answer has what it asks for, in the
// right form.
TEST_F(LocalWriterTest, HasWordsForEveryPrompt)
{
    std::pair<OfferVariant, std::optional<AssistFeature>> matters[] = {{Idle, {}}, {TrialOffer, DaubHint}, {TrialStatus, DaubHint},
        {PurchaseOffer, DaubHint}, {TrialOffer, AutoDaub}, {TrialStatus, AutoDaub}, {PurchaseOffer, AutoDaub},
        {TrialOffer, MagicBallAutoArm}, {TrialStatus, MagicBallAutoArm}, {PurchaseOffer, MagicBallAutoArm},
        {TrialOffer, ExtraTime}, {TrialStatus, ExtraTime}, {PurchaseOffer, ExtraTime}};
    auto rounds = Rounds();
    for(std::size_t matter = 0; matter < std::size(matters); ++matter) {
        auto [variant, feature] = matters[matter];
        for(int turn = 0; turn < 48; ++turn) {
            ScenarioContext context{.round = rounds[(std::size_t(turn) * 7 + matter) % rounds.size()]};
            auto& offer = context.offer;
            // The different divisors mix the fields and bring in edge values such as no rounds
            // left, an empty price and a duration of 0. The whole offer is replaced here, so
            // extraTime and idle have to be filled in afterwards.
            offer = {.variant = variant, .feature = feature, .promptFormat = PromptFormat(turn % 2), .isRenewal = turn % 3 == 0,
                .trialRounds = 3, .roundsLeft = turn % 4, .baselineMissed = turn % 3 * 4, .trigger = turn % 3 ? "after_trial"
                : "after_purchase_depleted", .priceLabel = turn % 4 ? "€ 2.00" : "", .packCount = turn, .durationSeconds = turn % 5 * 3600};
            offer.extraTime = {.stage = turn % 3 ? "demo_consent" : "trial_intro", .closeCards = turn % 4 + 1, .extraBingos = turn % 3};
            // The time away runs from 1000 seconds to 1000 << 11 = 2,048,000, over 23 days. The
            // first intro falls on turns 3, 15, 27 and 39, where the first-round flag is false, so
            // the two don't meet here.
            offer.idle = {.isFirstIntro = turn % 12 == 3, .variantSeed = turn, .isFirstPostRoundInSession = turn % 4 == 1,
                .secondsAway = 1000 << turn % 12};
            if(turn % 2) offer.idle.items = {{IdleStatusContract::Kind::Praise, AssistFeature(turn % 3)}};

            auto prompt = BuildPostRoundOfferPrompt(context);
            auto answer = Ask(prompt);
            auto speech = JoinDialogLines(answer.BuildDialogLines(CompanionEmotion::Neutral));
            bool isQuestion = prompt.systemPrompt.find("FOLLOWUPS_REQUIRED=true") != std::string::npos;
            EXPECT_FALSE(answer.speech_lines.empty()) << prompt.userPrompt;
            EXPECT_EQ(speech.ends_with('?'), isQuestion) << speech;
            EXPECT_EQ(answer.quick_replies.size(), isQuestion ? 2u : 0u);
            EXPECT_EQ(answer.followups.size(), isQuestion ? 2u : 0u);
            EXPECT_EQ(speech.find_first_of("{}*[]"), std::string::npos) << speech;
            EXPECT_EQ(speech.find("  "), std::string::npos) << speech;
            for(auto& reply : answer.quick_replies) EXPECT_LE(engine::Utf16Length(reply), 15u);
            for(auto& line : answer.speech_lines) {
                EXPECT_LE(CountWords(line.text), variant == Idle ? 34 : 22) << line.text;
                // A number in the speech has to occur in the user prompt, so the writer may not
                // make up a count or a price.
                for(auto& number : NumbersIn(line.text)) EXPECT_NE(prompt.userPrompt.find(number), std::string::npos) << "invented: " << line.text;
            }
            // Each numbered step has its own line. Other hints only describe the tone.
            auto hint = prompt.userPrompt.find("STRUCTURE_HINT=1)");
            if(variant == Idle || hint == std::string::npos) continue;
            // The search above has already found step 1. The count goes up until the next number
            // is missing after the hint, so a hint with 1), 2) and 3) asks for three lines.
            std::size_t steps = 1;
            while(prompt.userPrompt.find(fmt::format("{}) ", steps + 1), hint) != std::string::npos) ++steps;
            EXPECT_EQ(answer.speech_lines.size(), steps) << prompt.userPrompt.substr(hint, 700) << "\n" << speech;
        }
    }
}

TEST_F(LocalWriterTest, SpeaksInTheRoundInTheLobbyAndAfterwards)
{
    auto cues = Ask(BuildMagicBallInRoundPrompt({})).speech_lines;
    ASSERT_EQ(cues.size(), 8u);
    for(auto& line : cues) EXPECT_LE(CountWords(line.text), 8) << line.text;
    for(std::size_t i = 0; i < cues.size(); i += 2) EXPECT_TRUE(LowerCase(cues[i].text).find("one") != std::string::npos) << cues[i].text;
    EXPECT_LE(CountWords(Ask(BuildMagicBallOutOfBallsPrompt({})).speech_lines.at(0).text), 12);
    EXPECT_TRUE(Ask(BuildLobbyGreetingPrompt({})).speech_text.ends_with('?'));
    EXPECT_TRUE(Ask(BuildLobbyGreetingPrompt({.sessionGreetingDone = true})).speech_text.ends_with('?'));
    for(auto& round : Rounds()) {
        auto recap = Ask(BuildPostRoundRecapPrompt({.round = round})).speech_text;
        EXPECT_FALSE(recap.empty());
        EXPECT_LE(CountWords(recap), 14) << recap;
        for(auto& number : NumbersIn(recap)) EXPECT_EQ(number, std::to_string(round.missed)) << recap;
    }
    EXPECT_EQ(writer->Write("System: \nUser: SCENARIO=Something else"), "");
}

// Thirty rounds, with visits to the lobby in between and a restart in the middle.
TEST_F(LocalWriterTest, SaysNothingTwiceInAnEvening)
{
    std::map<std::string, int> heard;
    auto rounds = Rounds();
    for(int i = 0; i < 30; ++i) {
        // A fresh writer takes over halfway, and the lines of the old one still may not come back.
        // Avoiding repeats therefore can't depend on the writer object alone.
        if(i == 15) writer = New<LocalWriter>();
        ScenarioContext context{.round = rounds[std::size_t(i * 7) % rounds.size()]};
        // Only the copy in context loses its throws; the recap below gets the round with them.
        context.round.throws.clear();
        context.offer.variant = Idle;
        context.offer.idle.variantSeed = i;
        for(auto& line : Ask(BuildPostRoundOfferPrompt(context)).speech_lines) ++heard[line.text];
        ++heard[Ask(BuildMagicBallInRoundPrompt({})).speech_lines.at(1).text];
        ++heard[Ask(BuildPostRoundRecapPrompt({.round = rounds[std::size_t(i * 7) % rounds.size()]})).speech_text];
        if(i % 2) ++heard[Ask(BuildLobbyGreetingPrompt({.sessionGreetingDone = i > 1})).speech_text];
    }
    // One map holds idle lines, cues, recaps and greetings, so a sentence shared by two kinds
    // fails as well.
    for(auto& [line, times] : heard) EXPECT_EQ(times, 1) << line;
}

TEST_F(LocalWriterTest, AnswersAnUpdateLater)
{
    auto answer = writer->Generate("owl", BuildLobbyGreetingPrompt({}).Text(), LanguageModel::Form::Text, {});
    // The answer is still pending when Generate returns, so a caller has to let frames pass before
    // it reads the result.
    EXPECT_FALSE(answer.IsDone());
    Frames(2);
    EXPECT_EQ(answer.Result().size(), 1u);
    auto voice = writer->Generate("owl", "Hello", LanguageModel::Form::Speech, {});
    Frames(2);
    EXPECT_TRUE(voice.Result().empty());
}

}
