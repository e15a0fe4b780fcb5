/*
 * Builds the two prompts for lines spoken while a round is played: eight cue lines for Magic Ball
 * throws, and one line for when the balls have run out. Both builders take the same path: a writer
 * made from the context gets the shared system directives, then the directives of its own
 * scenario, and Finish adds the closing ones and builds the request. Only the middle step differs,
 * so a rule for both belongs in one of the two helpers.
 */
#include "companion/language/prompts/PromptDirectiveWriter.h"

// The owl's lines for throws are written before the round begins.
namespace bingo {

namespace {

// SPEECH_LINES_FORMAT refers to EMOTION_POOL by its key, so a renamed key must change in both
// texts.
void AddInRoundDirectives(PromptDirectiveWriter& prompt)
{
    prompt.AddRole();
    prompt.AddOutputWrapper();
    prompt.AddSystemDirectives({
        {"EMOTION_POOL", "['Neutral','Reassure','Encourage','Focus','Concern','Celebrate']"},
        {"OUTPUT_FORMAT", "Return JSON under PROMPT_RESPONSE with speech_lines[] (required), ui.quick_replies[], followups[]."},
        {"SPEECH_LINES_FORMAT", "Each entry in speech_lines must be an object: { text: string, emotion: one of EMOTION_POOL }"},
        {"VOICE_STYLE", "TTS friendly plain text, no emojis or special symbols"},
        {"DIALOGUE_CONTINUATION", "true (no greetings)"},
    });
}

PromptRequestDTO Finish(PromptDirectiveWriter& prompt)
{
    // Fetched once, so that the list that is sent and the NOTE about it agree: with no earlier
    // lines, NOTE is empty and doesn't point to a list that has nothing in it.
    auto previous = prompt.PreviousUtterances();
    prompt.AddUserDirectives({
        {"FOLLOWUP_POLICY", "No followups"},
        {"CTA_BUTTONS", "[]"},
        {"PREVIOUS_ASSISTANT_LINES", previous},
        {"NOTE", previous.empty() ? "" : "Avoid repeating phrasing from PREVIOUS_ASSISTANT_LINES while keeping the same meaning and constraints."},
        {"ROLE", "Short in-round tip"},
        {"FORMAT", "One sentence"},
    });
    return prompt.Build();
}

}

PromptRequestDTO BuildMagicBallInRoundPrompt(const ScenarioContext& context)
{
    PromptDirectiveWriter prompt(context);
    AddInRoundDirectives(prompt);
    // These texts depend on each other: 4 pairs of near_miss and fire give 4 * 2 = 8 lines, which
    // LINE_ORDER names one by one. Another number of pairs means changing GOAL, LINES_REQUIRED,
    // LINE_ORDER and PROGRESSION together.
    prompt.AddUserDirectives({
        {"OUTPUT_LANGUAGE", context.locale},
        {"SCENARIO", "InRoundNudge.MagicBall"},
        {"GOAL", "Provide 4 progressive in-round cue pairs for MagicBall (near_miss + fire), optimized for animation-first delivery."},
        {"LINES_REQUIRED", "8"},
        {"LINE_ORDER", "near_miss_1, fire_1, near_miss_2, fire_2, near_miss_3, fire_3, near_miss_4, fire_4"},
        {"STYLE", "Each line is 1 short sentence; max 8 words; no emojis; no slang; no purchase mention."},
        {"VARIATION", "Each pair must be distinct; avoid repeating phrasing across variants."},
        {"NEAR_MISS", "Player is one number away; explicitly say one number left."},
        {"PROGRESSION", "Variant 1 is the simplest; variants 2-4 can escalate lightly around the missing number and Magic Ball help."},
        {"FIRE", "Say you will use a Magic Ball to drop the missing number and finish this bingo now."},
        {"TERMINOLOGY_GUARD",
            "Do not say next call, this call, or called number. The Magic Ball supplies the missing number; it does not predict or replace "
            "the next bingo call."},
    });
    return Finish(prompt);
}

PromptRequestDTO BuildMagicBallOutOfBallsPrompt(const ScenarioContext& context)
{
    PromptDirectiveWriter prompt(context);
    AddInRoundDirectives(prompt);
    prompt.AddUserDirectives({
        {"OUTPUT_LANGUAGE", context.locale},
        {"SCENARIO", "InRoundNudge.MagicBall.OutOfBalls"},
        {"GOAL", "Say you want to help but you're out of Magic Balls."},
        {"LINES_REQUIRED", "1"},
        {"STYLE", "One short sentence; max 12 words; no emojis; no slang; no purchase mention."},
        {"TONE", "Gentle regret, supportive."},
    });
    return Finish(prompt);
}

}
