/*
 * Turns the offer in a ScenarioContext into a finished prompt. A table pairs each supported
 * variant and feature with a compose function; the system lines common to all rows are written
 * first, then the chosen function adds its own to the same writer. The writer only appends, so a
 * composer can add to the common lines but can't take one back. The functions after the builder
 * are helpers that work on a writer handed to them, or format text for it.
 */
#include "companion/language/prompts/PostRoundComposers.h"
#include "engine/Json.h"

namespace bingo {

namespace {

struct Composer {
    OfferVariant variant;
    std::optional<AssistFeature> feature;
    void (*compose)(const ScenarioContext& context, PromptDirectiveWriter& prompt);
};
using enum OfferVariant;
using enum AssistFeature;
// A new pair of variant and feature needs a row here, or BuildPostRoundOfferPrompt throws for it.
// The empty feature of Idle is a value to be matched, not a wildcard.
constexpr Composer Composers[] = {
    {Idle, {}, ComposeIdle},
    {TrialOffer, DaubHint, ComposeDaubHintTrialOffer},
    {TrialStatus, DaubHint, ComposeDaubHintTrialStatus},
    {PurchaseOffer, DaubHint, ComposeDaubHintPurchaseOffer},
    {TrialOffer, AutoDaub, ComposeAutoDaubTrialOffer},
    {TrialStatus, AutoDaub, ComposeAutoDaubTrialStatus},
    {PurchaseOffer, AutoDaub, ComposeAutoDaubPurchaseOffer},
    {TrialOffer, MagicBallAutoArm, ComposeMagicBallTrialOffer},
    {TrialStatus, MagicBallAutoArm, ComposeMagicBallTrialStatus},
    {PurchaseOffer, MagicBallAutoArm, ComposeMagicBallPurchaseOffer},
    {TrialOffer, ExtraTime, ComposeExtraTimeTrialOffer},
    {TrialStatus, ExtraTime, ComposeExtraTimeTrialStatus},
    {PurchaseOffer, ExtraTime, ComposeExtraTimePurchaseOffer},
};

void AddCommonSystemDirectives(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    prompt.AddRole();
    prompt.AddOutputWrapper();
    // The texts refer to each other by key: OUTPUT_FORMAT names EMOTION_POOL, and PHRASE_RULE
    // names STRUCTURE_HINT, so a key must be renamed in both places. The numbered items that
    // PHRASE_RULE counts have the form that Steps produces. The flag in DIALOGUE_CONTINUATION is
    // printed as true or false, but the ban on greetings follows it either way.
    prompt.AddSystemDirectives({
        {"EMOTION_POOL", "['Neutral','Reassure','Encourage','Focus','Concern','Celebrate']"},
        {"OUTPUT_FORMAT", "Return JSON under PROMPT_RESPONSE with speech_lines[] (required), ui, and followups[].\n"
            "Each entry in speech_lines must be an object { text: string, emotion: one of EMOTION_POOL }.\n"
            "Do not use speech_text.\n"
            "The ui object must contain quick_replies[] as an array of strings only (do not use objects); do not place quick replies at the root. "
            "Keep each quick_reply concise (1-3 words, <=15 characters including spaces/punctuation) for UI fit and localization.\n"
            "Each followup entry must be an object with followup_text (string), followup_semantics (accept|decline), and optional emotion "
            "(one of EMOTION_POOL)."},
        {"PHRASE_RULE", "If STRUCTURE_HINT contains numbered items, generate exactly one speech_lines entry per numbered item, in the same order."},
        {"VOICE_STYLE", "TTS friendly plain text, no emojis and no markdown formatting symbols"},
        {"DIALOGUE_CONTINUATION", fmt::format("{} (do not use greetings)", context.sessionGreetingDone)},
        {"NUMBER_FORMAT", "Always write quantitative values as digits (e.g., 3 numbers, 12 rounds); do not spell digits as words even in prose"},
    });
}

}

PromptRequestDTO BuildPostRoundOfferPrompt(const ScenarioContext& context)
{
    auto& offer = context.offer;
    // Two optionals are equal if both are empty or both hold the same value. So Idle without a
    // feature finds its row, while Idle with DaubHint finds none.
    auto composer = std::ranges::find_if(Composers, [&](auto& one) { return one.variant == offer.variant && one.feature == offer.feature; });
    // Thrown before anything is written, so the caller never gets a prompt with only the common
    // part.
    if(composer == std::end(Composers))
        throw std::invalid_argument(fmt::format("No composer registered for variant={} feature={}", engine::EnumName(offer.variant),
            offer.feature ? engine::EnumName(*offer.feature) : ""));
    PromptDirectiveWriter prompt(context);
    AddCommonSystemDirectives(context, prompt);
    composer->compose(context, prompt);
    return prompt.Build();
}

// ---- What the composers share

void AddFollowupDirectives(PromptDirectiveWriter& prompt, Answers answers)
{
    // Both other answers write false and an empty list; they differ only in the wording of the
    // style.
    bool areWanted = answers == Answers::Wanted;
    // The text "[]" isn't empty, so the writer keeps the line and the model is told outright that
    // there are no semantics.
    prompt.AddSystemDirectives({
        {"FOLLOWUPS_REQUIRED", areWanted ? "true" : "false"},
        {"FOLLOWUP_SEMANTICS", areWanted ? shared::CtaSemantics : "[]"},
        {"FOLLOWUP_STYLE", areWanted ? "Provide full sentences for followups; do not repeat quick reply text."
            : answers == Answers::NoneToStatus ? "Do not include followups or quick replies for status prompts."
            : "Do not include followups or quick replies for message-only prompts."},
    });
}

void AddLineFormat(PromptDirectiveWriter& prompt)
{
    prompt.AddSystemDirectives({
        {"OUTPUT_FORMAT", "Return JSON under PROMPT_RESPONSE with speech_lines[] (required), ui.quick_replies[], followups[]. Each entry in "
            "speech_lines must be an object { text: string, emotion: one of EMOTION_POOL }. Do not use speech_text. Each followup entry "
            "must be an object with followup_text (string) and followup_semantics (accept|decline)."},
        {"VOICE_STYLE", "TTS friendly plain text, no emojis or special symbols"},
    });
}

void AddPreviousUtterances(PromptDirectiveWriter& prompt)
{
    // Without earlier lines the value is empty, and the writer leaves the directive out.
    prompt.AddUserDirectives({{"PREVIOUS_ASSISTANT_LINES_TO_AVOID_REPEATING", prompt.PreviousUtterances()}});
}

void AddRoundFacts(const RoundSnapshot& round, PromptDirectiveWriter& prompt)
{
    // With 2 claims on 4 cards this gives CONTEXT_FACT=BINGO_CLAIMS=total_bingo_claimed_2_of_4. It
    // lands behind the user directives even if those are added later.
    prompt.AddContextFact(fmt::format("BINGO_CLAIMS=total_bingo_claimed_{}_of_{}", round.claimed, round.activeCards));
    prompt.AddContextFact("BINGO_MOMENT_INSTANT", round.instant);
}

std::string Steps(const std::vector<std::string>& steps, std::string_view between)
{
    std::string text;
    // Numbers start at 1, and the separator is skipped before the first step: "Praise" and "Ask"
    // with "; " become "1) Praise; 2) Ask". An empty list gives an empty text.
    for(std::size_t i = 0; i < steps.size(); ++i) text += fmt::format("{}{}) {}", i ? between : "", i + 1, steps[i]);
    return text;
}

}
