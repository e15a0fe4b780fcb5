/*
 * Checks how a model's raw answer becomes speech, emotions, buttons and follow-ups. The answers
 * may be fenced, cut off or of the wrong shape, and the reader has to get something usable out of
 * them or give an empty text.
 */
#include "companion/language/PromptResponse.h"
#include "engine/Format.h"
#include <gtest/gtest.h>

using namespace bingo;

namespace {

std::string SpeechOf(const std::string& answer) { return PromptResponseDTO::ExtractSpeech(answer); }

TEST(PromptResponseTest, IsReadHoweverItComes)
{
    // Missing closing braces are made up for, but a string cut in the middle is dropped, so no
    // half sentence is spoken. A field of the wrong type is passed over for one that fits, and
    // square brackets become round ones. The answers with 100,000 open brackets must end in an
    // empty text, however deep the nesting.
    std::pair<std::string, const char*> answers[] = {
        {R"({"PROMPT_RESPONSE": {"speech_text": "Well played"}})", "Well played"},
        {"```json\n{\"speech_text\": \"Well played\"}\n```", "Well played"},
        {R"({"PROMPT_RESPONSE": {"speech_text": "Well played")", "Well played"},
        {R"({"speech_lines": [{"text": "One"}, {"text": " "}, 7, {"text": "two"})", "One two"},
        {R"({"PROMPT_RESPONSE": "no object", "speech_text": 3, "text": "Outer"})", "Outer"},
        {R"({"speech_text": "A face :-{"})", "A face :-{"},
        {"Just words.", "Just words."},
        {R"({"text": "A [url=x]door[/url]\nto\tgo"})", "A (url=x)door(/url) to go"},
        {R"({"speech_text": "Cut in the mid)", ""},
        {"[1, 2]", ""},
        {"", ""}, {"{", ""}, {"{}", ""}, {"null", "null"}, {std::string(100'000, '['), ""}, {std::string(100'000, '{'), ""},
    };
    for(auto& [answer, speech] : answers) EXPECT_EQ(SpeechOf(answer), speech) << answer.substr(0, 100);
}

TEST(PromptResponseTest, LongAnswersAreCutShort)
{
    std::string lines;
    // The only space in a line comes after 500 letters, beyond the limit checked below, so the cut
    // finds no word boundary to use.
    for(int i = 0; i < 1000; ++i) lines += fmt::format(R"({}{{"text": "{}", "emotion": "Focus"}})", i ? "," : "", std::string(500, 'a') + " " + std::string(500, 'b'));
    auto response = PromptResponseDTO::Parse(fmt::format(R"({{"speech_lines": [{}]}})", lines));
    auto spoken = response->BuildDialogLines(CompanionEmotion::Neutral);
    EXPECT_EQ(spoken.size(), 8u);
    for(auto& line : spoken) EXPECT_LE(engine::Utf16Length(line.text), 281u);
}

TEST(PromptResponseTest, EachLineHasAnEmotionThatTheFigureKnows)
{
    // Case and outer spaces don't matter, and a number is taken as the emotion's index. Unknown
    // tags and numbers out of range give Neutral, while an empty tag gives the fallback.
    std::pair<const char*, CompanionEmotion> tags[] = {{"focus", CompanionEmotion::Focus}, {" CELEBRATE ", CompanionEmotion::Celebrate},
        {"3", CompanionEmotion::Focus}, {"42", CompanionEmotion::Neutral}, {"-1", CompanionEmotion::Neutral},
        {"furious", CompanionEmotion::Neutral}, {"", CompanionEmotion::Reassure}};
    for(auto [tag, emotion] : tags) EXPECT_EQ(ParseEmotionTag(tag, CompanionEmotion::Reassure), emotion) << tag;
}

TEST(PromptResponseTest, AnAnswerToTheQuestionNeverRepeatsItsButton)
{
    // The first entry gives two follow-ups, one to accept and one to decline, and the last two
    // give none, so five entries make four. "later" would repeat the button "Later", so a stock
    // line for declining this feature takes its place.
    auto followups = PromptResponseDTO::Parse(R"({"followups": [
        {"accept": "Lovely!", "accept_reply": "Yes", "decline": "All right."},
        {"reply": "Later", "followup_text": "later", "followup_semantics": "no"},
        {"reply": "Go"}, {"speech_text": ""}, "text"]})", AssistFeature::MagicBallAutoArm)->followups;
    ASSERT_EQ(followups.size(), 4u);
    EXPECT_EQ(followups[0].reply, "Yes");
    EXPECT_EQ(followups[0].speech_text, "Lovely!");
    EXPECT_EQ(followups[1].followup_semantics, "decline");
    EXPECT_EQ(followups[2].speech_text, "Alright, we'll keep playing without Magic Balls for now.");
    EXPECT_EQ(followups[3].speech_text, "Sounds good! Let's keep going.");
}

TEST(PromptResponseTest, ButtonsComeFromTheAnswersWhenNoneAreNamed)
{
    auto replies = [](const char* answer) { return PromptResponseDTO::Parse(answer)->quick_replies; };
    // The braces are single here because the text goes into fmt::format as an argument, not as the
    // format.
    constexpr auto Followups = R"("followups": [{"reply": "Yes", "text": "Fine"}, {"reply": "No", "text": "Good"}, {"reply": "Yes", "text": "Well"}])";
    EXPECT_EQ(replies(fmt::format("{{{}}}", Followups).c_str()), (std::vector<std::string>{"Yes", "No"}));
    // An empty list is a decision for no buttons, while a value of the wrong type counts as not
    // named, and the follow-ups fill in.
    EXPECT_TRUE(replies(fmt::format(R"({{"ui": {{"quick_replies": []}}, {}}})", Followups).c_str()).empty());
    EXPECT_EQ(replies(fmt::format(R"({{"ui": {{"quick_replies": "Yes"}}, {}}})", Followups).c_str()).size(), 2u);
    EXPECT_EQ(replies(R"({"ui": {"quick_replies": ["Yes", 1, "", "No"]}})"), (std::vector<std::string>{"Yes", "No"}));
}

}
