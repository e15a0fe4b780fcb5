/*
 * Builds the prompt for a short recap of the round just played. The counts of the round are first
 * turned into worded guidance by the helpers, then written together with the player's context and
 * the fixed rules. A directive that doesn't suit the round is given an empty value, which makes
 * the writer drop it. A full win silences everything about missed numbers, both in the guidance
 * and in the directives.
 */
#include "companion/language/prompts/PromptDirectiveWriter.h"
#include "engine/Format.h"
#include "engine/Json.h"

namespace bingo {

namespace {

// Counted in UTF-16 units, not bytes. The ellipsis of a shortened text comes on top.
constexpr std::size_t LongestText = 480;

// On one line, and not too long.
std::string SanitizeForPrompt(std::string text)
{
    // Each directive takes one line, so a line break inside a value would look like the start of
    // another directive. Replacing comes before trimming, so breaks at either end disappear
    // altogether.
    std::ranges::replace_if(text, [](char c) { return c == '\n' || c == '\r' || c == '\t'; }, ' ');
    text = engine::Trimmed(text);
    return engine::Utf16Length(text) <= LongestText ? text : std::string(engine::Utf16Start(text, LongestText)) + "…";
}

struct MissedDirective {
    const char *Status, *Guidance, *Policy;
};

// The first limit that fits decides: 3 misses are low, 4 and 5 mid, 6 high. Zero and negative
// counts are none. Only low asks for the exact number, and the recap supplies MISSED_COUNT only
// there.
MissedDirective DescribeMissed(int missed)
{
    if(missed <= 0) return {"none", "no_misses=avoid inventing issues", "mention_skip"};
    if(missed <= 3) return {"low", "mention=there were just a couple of misses; stay light", "mention_exact"};
    if(missed <= 5) return {"mid", "mention=note that misses were noticeable but avoid scolding", "mention_soft"};
    return {"high", "mention=there were quite a few misses; be supportive and suggest getting set for the next round", "mention_soft"};
}

std::string BuildWinGuidance(const RoundSnapshot& round, const std::string& claims)
{
    // Must be tested first: a full win may come with misses, and the later cases could mention
    // them.
    if(round.IsFullWin()) return "super_win=celebrate only; skip any mention of misses";
    if(round.claimed <= 0)
        return round.instant <= 0 ? "support=encourage_after_miss; end on hopeful tone" : "highlight=instant_claim; balance praise with support";
    // With 1 claim on 4 cards and 4 misses this gives "celebrate_win=claimed_1_of_4; then gently
    // support about the missed numbers". With 3 misses the tone stays upbeat.
    return fmt::format("celebrate_win={}; {}", claims, round.missed > 3 ? "then gently support about the missed numbers" : "keep tone upbeat");
}

}

PromptRequestDTO BuildPostRoundRecapPrompt(const ScenarioContext& context)
{
    auto& round = context.round;
    bool isFullWin = round.IsFullWin();
    auto missed = DescribeMissed(round.missed);
    // Without active cards there is no ratio to tell. The words then serve WIN_GUIDANCE alone,
    // since BINGO_CLAIMS is left out below.
    auto claims = round.activeCards > 0 ? fmt::format("claimed_{}_of_{}", round.claimed, round.activeCards) : "name the victory";

    PromptDirectiveWriter prompt(context);
    prompt.AddRole();
    prompt.AddOutputWrapper();
    prompt.AddSystemDirectives({
        {"OUTPUT_FORMAT", "Return JSON under PROMPT_RESPONSE with speech_text, ui.quick_replies[], followups[]"},
        {"VOICE_STYLE", "TTS friendly plain text, no emojis or special symbols"},
        {"DIALOGUE_CONTINUATION", fmt::format("{} (do not use greetings)", context.sessionGreetingDone)},
        {"STRUCTURE", "Default to 1 short sentence. Use 2 short sentences only if there is a notable win/loss context worth calling out."},
    });
    // Status is a plain pointer, so it is compared through a string_view to compare the text and
    // not the address. INSTANT_CLAIMS and BEST_FINISH_POSITION are numbers turned into text, never
    // empty, and so appear even when they are 0.
    prompt.AddUserDirectives({
        {"OUTPUT_LANGUAGE", context.locale},
        {"TONE_HINT", context.tone.empty() ? "Warm_supportive_no_greeting" : context.tone},
        {"STYLE", "Keep wording concise and natural, no greetings."},
        {"BUBBLE_POLICY", "By default return 1 sentence (up to 10 words). If context is notable, return up to 2 sentences, each up to 10 words."},
        {"GOAL", "Summarize the just-finished round with facts and feelings"},
        {"PRIORITY_ORDER", "celebration>support>facts"},
        {"LEXICON_GUIDE", "Friendly neutral vocabulary, avoid babyish or slang words"},
        {"AVOID_PHRASES", "avoid phrases that blame the player"},
        {"PLAYER_CONTEXT_JSON", SanitizeForPrompt(engine::ToJson(context.playerContext))},
        {"BINGO_CLAIMS", round.activeCards > 0 ? claims : ""},
        {"MISSED_COUNT", !isFullWin && missed.Status == std::string_view("low") ? std::to_string(round.missed) : ""},
        {"MISSED_STATUS", isFullWin ? "" : missed.Status},
        {"MISSED_GUIDANCE", isFullWin ? "" : missed.Guidance},
        {"MISSED_POLICY", isFullWin ? "" : missed.Policy},
        {"INSTANT_CLAIMS", std::to_string(round.instant)},
        {"BEST_FINISH_POSITION", std::to_string(round.bestPlace)},
        {"WIN_GUIDANCE", BuildWinGuidance(round, claims)},
        {"ROUND_FACTS_SUMMARY", SanitizeForPrompt(context.contextBlock)},
        {"PREVIOUS_ASSISTANT_LINES", SanitizeForPrompt(prompt.PreviousUtterances())},
        {"CALL_TO_ACTION", "None (statement only)"},
        {"CTA_BUTTONS", "[]"},
        {"FOLLOWUP_POLICY", "Return empty followups array"},
        {"SCENARIO_DIRECTIVES",
            "ROLE=Supportive recap narrator FORMAT=Return PROMPT_RESPONSE JSON GOAL=Summarize current round fairly FORBID=Greetings, shop "
            "references"},
    });
    return prompt.Build();
}

}
