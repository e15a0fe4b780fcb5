/*
 * Checks the text that the builders put into prompts for offers, recaps and greetings, and some
 * smaller parts around them: locales, the round summary and the memory of earlier replies.
 * Scenarios are set up as plain data, built into a prompt and read back as KEY=value lines. Many
 * cases settle which fact wins when more than one applies.
 */
#include "companion/language/AIResponseMemory.h"
#include "companion/language/SceneSummaryComposer.h"
#include "companion/language/prompts/PromptBuilders.h"
#include "tests/support/Stage.h"

using namespace bingo;

namespace {

using enum OfferVariant;
using enum AssistFeature;

struct PromptsTest : Stage {};

// The value of a line in a prompt; "-" if the line is missing.
std::string LineOf(const std::string& prompt, const std::string& key)
{
    // The added line break lets a key on the first line match too. It also shifts the result by
    // one, so at is already the key's place in prompt: for B in a prompt with the lines A=1 and
    // B=2 it is 4, and the value starts at 4 + 1 + 1 = 6.
    auto at = ("\n" + prompt).find("\n" + key + "=");
    if(at == std::string::npos) return "-";
    at += key.size() + 1;
    return prompt.substr(at, prompt.find('\n', at) - at);
}

ScenarioContext Offer(OfferVariant variant, std::optional<AssistFeature> feature, PromptFormat format = PromptFormat::Full)
{
    ScenarioContext context;
    context.offer.variant = variant;
    context.offer.feature = feature;
    context.offer.promptFormat = format;
    // Three misses and no claim are the starting point, so a case only sets what it is about. The
    // 3 in many expected hints comes from here.
    context.round = {.missed = 3, .claimed = 0, .activeCards = 4};
    return context;
}

std::string HintOf(const ScenarioContext& context) { return LineOf(BuildPostRoundOfferPrompt(context).userPrompt, "STRUCTURE_HINT"); }

// The hints are matched in part, and a step number in the expected text also fixes the step's
// place. Amounts are worded from the data: 5400 seconds, an hour and a half, become "about 2
// hours", and 3 misses are compared with a baseline of 5 but not with a baseline of 3.
TEST_F(PromptsTest, AskForWhatFitsTheRound)
{
    struct Case {
        const char* what;
        ScenarioContext context;
        std::function<void(ScenarioContext&)> set;
        const char* asked; // a part of the hint
    };
    auto brief = PromptFormat::Brief;
    auto thrown = [](int card, int number, bool isCompleted) { return MagicBallThrowRecord{card, number, true, isCompleted}; };
    Case cases[] = {
        {"nothing won", Offer(TrialOffer, DaubHint), [](auto&) {}, "1) acknowledge with empathy that 3 calls were missed before the tap"},
        {"a bingo", Offer(TrialOffer, DaubHint), [](auto& c) { c.round.claimed = 1; },
            "say they claimed 1 bingo this round, but also missed 3 called numbers"},
        {"bought hints are over", Offer(TrialOffer, DaubHint), [](auto& c) { c.offer.isRenewal = true; }, "a short extra help trial for 3 rounds"},
        {"the last free round", Offer(TrialStatus, DaubHint), [](auto& c) { c.offer.trialRounds = 3; c.offer.roundsLeft = 1; },
            "2) add a declarative (non-question) line where the companion states in their own words that they can highlight only one more round"},
        {"one free round of one", Offer(TrialStatus, DaubHint), [](auto& c) { c.offer.trialRounds = c.offer.roundsLeft = 1; },
            "you'll keep supporting them"},
        {"fewer misses", Offer(TrialStatus, DaubHint), [](auto& c) { c.offer.baselineMissed = 5; },
            "2) note in your own words that misses shifted from 5 to 3"},
        {"no fewer misses", Offer(TrialStatus, DaubHint), [](auto& c) { c.offer.baselineMissed = 3; }, "2) add a declarative"},
        {"automatic daubing", Offer(TrialOffer, AutoDaub), [](auto& c) { c.offer.trialRounds = 1; },
            "2) propose to switch on AutoDaub for the next 1 round so every"},
        {"its price", Offer(PurchaseOffer, AutoDaub, brief), [](auto& c) { c.offer.durationSeconds = 5400; c.offer.priceLabel = "€ 2"; },
            "for about 2 hours if they grab a pack and note it’s € 2 (keep it short)"},
        {"a ball that nobody used", Offer(TrialOffer, MagicBallAutoArm), [=](auto& c) { c.round.throws = {thrown(0, 7, false)}; },
            "together you could have claimed 1 bingo this round"},
        {"a ball that won", Offer(TrialOffer, MagicBallAutoArm, brief), [=](auto& c) {
            c.round.claimed = 1;
            c.round.claimPlaces = {1};
            c.round.throws = {thrown(0, 7, true)};
        }, "you took the #1 bingo place in this round; 2) in one warm, natural sentence (max 12 words), state direct causation: your Magic "
            "Ball 7 helped"},
        {"two balls on the card", Offer(TrialStatus, MagicBallAutoArm), [=](auto& c) {
            // Two balls lie on the same card, so the second step doesn't credit one by its number.
            // With the single ball of the next case it names 7.
            c.round.claimed = 1;
            c.round.throws = {thrown(0, 7, true), thrown(0, 9, false)};
        }, "1) congratulate the player for claiming bingo; 2) add one short declarative"},
        {"one ball on the card", Offer(TrialStatus, MagicBallAutoArm), [=](auto& c) {
            c.round.claimed = 1;
            c.round.throws = {thrown(0, 7, true)};
        }, "2) briefly state that magic ball number 7 worked perfectly"},
        {"a pack of balls", Offer(PurchaseOffer, MagicBallAutoArm), [](auto& c) { c.offer.packCount = 5; },
            "4) ask one concise yes/no question about whether the player wants to get 5 Magic Balls now"},
        {"before extra time", Offer(TrialOffer, ExtraTime),
            [](auto& c) { c.offer.extraTime.stage = "demo_intro"; c.offer.extraTime.closeCards = 2; }, "bingo is close on 2 of their cards"},
        {"after extra time", Offer(TrialOffer, ExtraTime), [](auto& c) {
            c.offer.extraTime.stage = "demo_consent";
            c.offer.extraTime.extraBingos = 2;
        }, "get 2 extra bingos; 2) ask one concise yes/no question"},
        {"the player's clocks are gone", Offer(PurchaseOffer, ExtraTime, brief), [](auto& c) {
            c.offer.trigger = "after_purchase_depleted";
            c.offer.packCount = 5;
        }, "the player's Extra Times are used up for now; 3) ask one concise yes/no question about getting 5 Extra Times"},
        {"the owl's first appearance", Offer(Idle, {}), [](auto& c) {
            // All three conditions hold, as 90000 seconds are more than a day, and the
            // introduction has to win over the welcome back.
            c.offer.idle.isFirstIntro = true;
            c.offer.idle.isFirstPostRoundInSession = true;
            c.offer.idle.secondsAway = 90000;
        }, "1) say plainly that you are their bingo companion"},
        {"a day away", Offer(Idle, {}), [](auto& c) { c.offer.idle.isFirstPostRoundInSession = true; c.offer.idle.secondsAway = 86400; },
            "1) welcome them back with noticeably warmer emotion"},
        {"half an hour away", Offer(Idle, {}), [](auto& c) {
            // Both limits count as reached: 1800 seconds are already an absence, and 86400 are
            // already a day. The next case, one second short of the lower limit, opens with the
            // round instead.
            c.offer.idle.isFirstPostRoundInSession = true;
            c.offer.idle.secondsAway = 1800;
        }, "1) acknowledge in one short line that they are back"},
        {"not away", Offer(Idle, {}), [](auto& c) {
            c.offer.idle.isFirstPostRoundInSession = true;
            c.offer.idle.secondsAway = 1799;
            c.offer.idle.variantSeed = 3;
        }, "1) acknowledge the tough misses"},
        {"the owl's balls won one of two", Offer(Idle, {}), [=](auto& c) {
            // One completed throw stands against two claims, so the ball is credited with 1 bingo
            // and not with both.
            c.offer.idle.items = {{IdleStatusContract::Kind::Praise, MagicBallAutoArm}};
            c.round.claimed = 2;
            c.round.throws = {thrown(0, 7, true)};
        }, "you got 2 bingos; say naturally that the Magic Ball helped claim 1 bingo this round"},
        {"the owl's hints have helped", Offer(Idle, {}), [](auto& c) {
            c.offer.idle.items = {{IdleStatusContract::Kind::Praise, DaubHint}};
            c.offer.baselineMissed = 6;
        }, "include these exact words once: DaubHint helped reduce misses from 6 to 3"},
    };
    for(auto& one : cases) {
        one.set(one.context);
        auto hint = HintOf(one.context);
        EXPECT_NE(hint.find(one.asked), std::string::npos) << one.what << ": " << hint;
    }
    // Idle must come without a feature and a trial offer needs one; a wrong pair throws instead of
    // giving a prompt.
    EXPECT_THROW(HintOf(Offer(Idle, DaubHint)), std::invalid_argument);
    EXPECT_THROW(HintOf(Offer(TrialOffer, {})), std::invalid_argument);
}

TEST_F(PromptsTest, SayWhatAQuestionNeedsAndWhatWasSaid)
{
    auto context = Offer(TrialOffer, ExtraTime);
    context.offer.extraTime.stage = "trial_intro";
    // A prompt is read line by line, so the break inside an earlier utterance has to become a
    // space, or its rest would look like a new line of the prompt.
    context.previousUtterances = {"One\nmore", "Two"};
    auto prompt = BuildPostRoundOfferPrompt(context);
    EXPECT_EQ(LineOf(prompt.systemPrompt, "FOLLOWUPS_REQUIRED"), "false");
    EXPECT_EQ(LineOf(prompt.userPrompt, "CTA_SEMANTICS"), "-");
    EXPECT_EQ(LineOf(prompt.userPrompt, "PREVIOUS_ASSISTANT_LINES_TO_AVOID_REPEATING"), "One more | Two");
    EXPECT_TRUE(prompt.userPrompt.ends_with("\nCONTEXT_FACT=EXTRA_TIME_STAGE=trial_intro")) << "facts come last";

    // Only the stage changes, and with it the prompt turns to a question: the system part now
    // requires follow-ups, and the user part says what the two answers mean.
    context.offer.extraTime.stage = "demo_consent";
    prompt = BuildPostRoundOfferPrompt(context);
    EXPECT_EQ(LineOf(prompt.systemPrompt, "FOLLOWUPS_REQUIRED"), "true");
    EXPECT_EQ(LineOf(prompt.userPrompt, "CTA_SEMANTICS"), "['accept','decline']");
}

TEST_F(PromptsTest, ARecapNeverScoldsAWinner)
{
    // Three claims on three cards are a full win, so even 7 misses go unmentioned. With one claim
    // of three, the same 7 come back as the status "high", without their count.
    ScenarioContext context{.round = {.missed = 7, .claimed = 3, .activeCards = 3}};
    auto prompt = BuildPostRoundRecapPrompt(context).userPrompt;
    EXPECT_EQ(LineOf(prompt, "MISSED_STATUS"), "-");
    EXPECT_EQ(LineOf(prompt, "WIN_GUIDANCE"), "super_win=celebrate only; skip any mention of misses");
    context.round.claimed = 1;
    prompt = BuildPostRoundRecapPrompt(context).userPrompt;
    EXPECT_EQ(LineOf(prompt, "MISSED_STATUS"), "high");
    EXPECT_EQ(LineOf(prompt, "MISSED_COUNT"), "-") << "only a few are counted";
    EXPECT_EQ(LineOf(prompt, "WIN_GUIDANCE"), "celebrate_win=claimed_1_of_3; then gently support about the missed numbers");
}

TEST_F(PromptsTest, AskForThePlayersLanguage)
{
    // The script or the region decides the kind of Chinese, and underscores and hyphens both work.
    // A language that isn't offered, or an empty locale, falls back to US English.
    std::pair<const char*, const char*> locales[] = {{"en_US", "English (United States)"}, {"en", "English (US)"},
        {"de_DE", "German (Germany)"}, {"de", "German"}, {"zh_TW", "Chinese (Traditional)"}, {"zh-Hans-SG", "Chinese (Simplified)"},
        {"sr_Latn_RS", "Croatian (Serbia)"}, {"ar_SA", "English (US)"}, {"", "English (US)"}};
    for(auto [device, name] : locales) EXPECT_EQ(LocaleProvider::ResolveLocale(device), name) << device;
    EXPECT_EQ(LocaleProvider::ResolveReadableLocale("pl_PL"), "Polish (Poland)");
    EXPECT_EQ(LocaleProvider::ResolveReadableLocale("th_TH"), "English (US)") << "no font of the game's has its letters";
    auto polish = BuildLobbyGreetingPrompt({.locale = "Polish (Poland)"}).systemPrompt;
    EXPECT_NE(LineOf(polish, "GENDER_NEUTRAL_ADDRESSING"), "-");
    EXPECT_NE(polish.find("casual second-person"), std::string::npos);
    EXPECT_EQ(LineOf(BuildLobbyGreetingPrompt({}).systemPrompt, "GENDER_NEUTRAL_ADDRESSING"), "-");
}

TEST_F(PromptsTest, TheRoundIsSummedUpInASentence)
{
    auto config = SceneSummaryComposer::LoadConfig();
    auto summary = [&](int missed, int claimed, int cards, int instant) {
        return SceneSummaryComposer::Compose({.missed = missed, .claimed = claimed, .activeCards = cards, .instant = instant}, config).text;
    };
    // The expected sentences depend on the loaded config as well as on the code. Without a bingo,
    // 10 misses are passed over, 12 are mentioned and 25 are counted; after a bingo, even 25 are
    // left out.
    EXPECT_EQ(summary(25, 0, 2, 0), "NOW: Round finished without a bingo, many misses: 25.");
    EXPECT_EQ(summary(10, 0, 2, 0), "NOW: Round finished without a bingo.");
    EXPECT_EQ(summary(12, 0, 2, 0), "NOW: Round finished without a bingo, quite a few misses.");
    EXPECT_EQ(summary(25, 2, 4, 1), "NOW: Round finished, bingo 2 of 4, with instant claims.");
    EXPECT_EQ(summary(0, 1, 1, 0), "NOW: Round finished, bingo.");
}

TEST_F(PromptsTest, TheLastTwoLinesOfASituationAreRemembered)
{
    EXPECT_TRUE(AIResponseMemory::GetLast("a").empty());
    for(auto line : {"One", " ", "Two", "Three\nfour "}) AIResponseMemory::Add("a", line);
    // The newest line comes first. "One" has dropped out, and the last line is stored without its
    // break and trailing space.
    EXPECT_EQ(AIResponseMemory::GetLast("a"), (std::vector<std::string>{"Three four", "Two"}));
    EXPECT_TRUE(AIResponseMemory::GetLast("b").empty());
    // An offer without a feature gets the word none in its key, not a gap.
    EXPECT_EQ(AIKeyBuilder::ForPostRoundOfferScoped({.variant = Idle}), "PostRoundOffer|PostRoundOffer|lane=idle|feature=none|variant=idle");
}

}
