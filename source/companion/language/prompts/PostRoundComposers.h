/*
 * Declares the functions that fill a writer with directives for one message, along with the
 * wording and helpers that they share. A composer returns nothing, so its result is what it adds
 * to the writer passed in; the context is const and serves as input only. Apart from ComposeIdle
 * they come in threes for each help: trial offer, trial status and purchase offer.
 */
#pragma once
#include "companion/language/prompts/PromptDirectiveWriter.h"

// Each composer writes the prompt for one kind of message about one kind of help. What they share stands here, too.
namespace bingo {

void ComposeIdle(const ScenarioContext& context, PromptDirectiveWriter& prompt);
void ComposeDaubHintTrialOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt);
void ComposeDaubHintTrialStatus(const ScenarioContext& context, PromptDirectiveWriter& prompt);
void ComposeDaubHintPurchaseOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt);
void ComposeAutoDaubTrialOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt);
void ComposeAutoDaubTrialStatus(const ScenarioContext& context, PromptDirectiveWriter& prompt);
void ComposeAutoDaubPurchaseOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt);
void ComposeMagicBallTrialOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt);
void ComposeMagicBallTrialStatus(const ScenarioContext& context, PromptDirectiveWriter& prompt);
void ComposeMagicBallPurchaseOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt);
void ComposeExtraTimeTrialOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt);
void ComposeExtraTimeTrialStatus(const ScenarioContext& context, PromptDirectiveWriter& prompt);
void ComposeExtraTimePurchaseOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt);

// ---- Lines that several have in common
namespace shared {
// As inline constants these have one definition across all sources that include the header, so a
// changed wording reaches each prompt that uses it.
inline constexpr auto LexiconGuide = "Avoid babyish or overly slang words; prefer clear neutral vocabulary";
inline constexpr auto CallToAction = "End with a direct question matching CTA buttons";
inline constexpr auto StyleReinforce = "keep the language flowing, not a checklist";
inline constexpr auto FollowupExpectation = "Return followups[] for each quick reply in the same language";
// The labels match the two cases that FollowupContent describes, so a further choice needs a
// change in both.
inline constexpr auto CtaSemantics = "['accept','decline']";
inline constexpr auto FollowupContent =
    "For each followup, use followup_semantics to label the choice and add one sentence that celebrates when they accept or gently "
    "acknowledges when they decline; do not repeat the quick reply text.";
// For offers that mustn't sound like a sale: the Magic Ball renewal uses it in place of
// LexiconGuide.
inline constexpr auto SupportiveWords = "Avoid retail/transaction words such as buy, price, pack, deal, offer, purchase, discount, grab.";
}

// Wanted goes with messages that end in a yes/no question, NoneToStatus with a trial status, which
// asks nothing.
enum class Answers { Wanted, NoneToStatus, NoneToMessage };
void AddFollowupDirectives(PromptDirectiveWriter& prompt, Answers answers);
void AddLineFormat(PromptDirectiveWriter& prompt); // repeats the form, for prompts whose answers often lack it
void AddPreviousUtterances(PromptDirectiveWriter& prompt); // always the last directive
void AddRoundFacts(const RoundSnapshot& round, PromptDirectiveWriter& prompt);

// The Magic Ball composers add the closing full stop themselves before any further sentence.
std::string Steps(const std::vector<std::string>& steps, std::string_view between = "; "); // "1) this; 2) that"
// Any format other than Brief gets the full wording.
inline bool IsBrief(const ScenarioContext& context) { return context.offer.promptFormat == PromptFormat::Brief; }

}
