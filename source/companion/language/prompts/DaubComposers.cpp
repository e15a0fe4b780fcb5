/*
 * Writes the directives and facts with which the companion offers a trial of DaubHint or AutoDaub,
 * reports on a running trial, or offers a pack. Each composer reads the offer and the round from
 * the context, picks its steps by such things as trial phase, renewal, result or brief mode, and
 * puts the outcome into the prompt writer it is given. Directives go in first, then the previous
 * utterances, then the facts about the round. Nothing is kept here between calls, so the context
 * must carry the whole state of the trial.
 */
#include "companion/language/prompts/PostRoundComposers.h"
#include "core/FormatUtility.h"

// Hints point out called numbers, automatic daubing marks them.
namespace bingo {

namespace {

enum class TrialStatusPhase { First, Middle, Last };

// Derives the phase from the rounds left. A trial of 3 rounds gives First at 3 left, Middle at 2
// and Last at 1. With no rounds left the answer is Middle.
TrialStatusPhase ResolveTrialPhase(const OfferContextContract& offer)
{
    // This test comes before the one for the last round, so a trial of a single round counts as
    // First, not Last. A trialRounds of 0 can never be First; without that check any roundsLeft
    // from 0 up would pass.
    if(offer.trialRounds > 0 && offer.roundsLeft >= offer.trialRounds) return TrialStatusPhase::First;
    return offer.roundsLeft == 1 ? TrialStatusPhase::Last : TrialStatusPhase::Middle;
}

// The three tables below turn one emotion into different wordings for different places. This one
// fills EMOTION_PRIMARY. The default keeps a value without its own case from leaving the prompt
// without a tone.
const char* DescribePrimaryEmotion(CompanionEmotion emotion)
{
    switch(emotion) {
        case CompanionEmotion::Celebrate: return "celebrate_recent_progress";
        case CompanionEmotion::Reassure: return "gentle_reassurance";
        case CompanionEmotion::Encourage: return "bright_encouragement";
        case CompanionEmotion::Focus: return "steady_focus";
        case CompanionEmotion::Concern: return "calm_concern";
        default: return "warm_support";
    }
}

// Fills EMOTION_SECONDARY, which names a role for the companion beside the feeling. An emotion
// that gets its own case above should get one here too, or the two directives drift apart.
const char* DescribeSecondaryEmotion(CompanionEmotion emotion)
{
    switch(emotion) {
        case CompanionEmotion::Celebrate: return "optimistic_teammate";
        case CompanionEmotion::Reassure: return "steady_friend";
        case CompanionEmotion::Encourage: return "confident_helper";
        case CompanionEmotion::Focus: return "detail_oriented_partner";
        case CompanionEmotion::Concern: return "caring_problem_solver";
        default: return "neutral_friend";
    }
}

// These are plain adjectives because BuildBriefStatusHint sets them into a sentence: Focus gives
// "express a focused steady feeling". An identifier with underscores would read badly there.
const char* DescribeEmotionCue(CompanionEmotion emotion)
{
    switch(emotion) {
        case CompanionEmotion::Celebrate: return "cheerful celebratory";
        case CompanionEmotion::Reassure: return "gentle reassuring";
        case CompanionEmotion::Encourage: return "bright encouraging";
        case CompanionEmotion::Focus: return "focused steady";
        case CompanionEmotion::Concern: return "calm concerned";
        default: return "warm friendly";
    }
}

constexpr auto ConnectedSentences = "Natural connected sentences (2-3 warm lines)";

// How a status begins, for both kinds of help.
void AddStatusDirectives(const ScenarioContext& context, std::string_view help, PromptDirectiveWriter& prompt)
{
    // A status asks nothing of the player, so this kind of answer has to agree with the GOAL and
    // FOLLOWUP_EXPECTATION below, which rule out a CTA and quick replies.
    AddFollowupDirectives(prompt, Answers::NoneToStatus);
    // The article in GOAL hangs on a capital A at the start of the name: "an AutoDaub status
    // update", but "a DaubHint status update". A name with another vowel in front would get "a".
    prompt.AddUserDirectives({
        {"STYLE", IsBrief(context) ? "Keep it to one short reassurance plus a hopeful reminder (≤20 words total)" : ConnectedSentences},
        {"EMOTION_PRIMARY", DescribePrimaryEmotion(context.offer.emotion)},
        {"EMOTION_SECONDARY", DescribeSecondaryEmotion(context.offer.emotion)},
        {"LEXICON_GUIDE", shared::LexiconGuide},
        {"GOAL", fmt::format("Share {} {} status update that keeps confidence high without any CTA", help.starts_with('A') ? "an" : "a", help)},
        {"FOLLOWUP_EXPECTATION", "Do not add quick replies or followups; this is purely informational."},
    });
}

// Leaves the fact out for zero and negative values, so the model is not told about misses that did
// not happen or a duration that is not set. The 64-bit value takes both counts and hours.
void AddFactIfAny(std::string_view name, std::int64_t value, PromptDirectiveWriter& prompt)
{
    if(value > 0) prompt.AddContextFact(fmt::format("{}={}", name, value));
}

// Rounds up to whole hours, so a started hour counts as one: 3600 seconds give 1, 3601 give 2, and
// 0 gives 0, which AddFactIfAny then leaves out.
std::int64_t DurationHours(const OfferContextContract& offer) { return (offer.durationSeconds + 3599) / 3600; }
// The lead-in comes from the caller and vanishes together with the duration, so the sentence
// closes without a stray "for" or a double blank. With 5400 seconds and " for " the text speaks of
// 2 hours.
std::string DescribeDuration(const OfferContextContract& offer, std::string_view before)
{
    return offer.durationSeconds > 0 ? fmt::format("{}{}", before, FormatUtility::CountOf(int(DurationHours(offer)), "hour")) : "";
}

}

// ---- Hints

void ComposeDaubHintTrialOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    auto& offer = context.offer;
    auto& round = context.round;
    // Picks between the two wordings of a directive. The renewal text comes first in each call, so
    // swapped arguments would compile and still send the wrong text.
    auto choose = [&](const char* renewal, const char* first) { return offer.isRenewal ? renewal : first; };
    // A renewal names the length of the trial and falls back to 3 rounds if trialRounds is not
    // set. A first offer keeps the round count out of the question. Its opening depends on the
    // result: with 0 bingos it speaks of the missed calls alone, otherwise it sets the bingos
    // against the misses. The steps end without a full stop, since STRUCTURE_HINT adds it.
    auto steps = offer.isRenewal ? Steps({
        "say with gentle regret that the previous DaubHint time just ended",
        "thank them for great teamwork and say you enjoyed helping",
        fmt::format("offer a short extra help trial for {} rounds and ask one short yes/no question matching the CTA",
        offer.trialRounds > 0 ? offer.trialRounds : 3),
    }) : Steps({
        round.claimed <= 0 ? fmt::format("acknowledge with empathy that {} calls were missed before the tap, using natural phrasing", round.missed)
            : fmt::format("in one calm supportive sentence, contrast the result: say they claimed {} this round, but also missed {} called "
                "numbers", FormatUtility::CountOf(round.claimed, "bingo"), round.missed),
        "state the practical benefit in one short natural sentence (max 12 words): say you (companion) can highlight called numbers so they "
        "(player) do not miss calls",
        "ask one short yes/no permission question about trying this help for the next few rounds, and avoid explicit numeric round counts",
    });

    // The last step asks a yes/no question, so answers are wanted here, unlike in the status
    // composers.
    AddFollowupDirectives(prompt, Answers::Wanted);
    // Brief mode changes STYLE and the end of STRUCTURE_HINT, while isRenewal changes the framing.
    // The two are independent, so all four combinations have to read well.
    prompt.AddUserDirectives({
        {"STYLE", IsBrief(context) ? "Use natural, concise phrasing and prefer non-long sentences."
            : "Use a warm, natural style with concise sentences."},
        {"EMOTION_PRIMARY", DescribePrimaryEmotion(offer.emotion)},
        {"EMOTION_SECONDARY", DescribeSecondaryEmotion(offer.emotion)},
        {"LEXICON_GUIDE", offer.isRenewal ? fmt::format("Use supportive, teammate-centered wording. {}", shared::SupportiveWords)
            : "Use supportive, teammate-centered wording and avoid technical feature-label framing."},
        {"GOAL", choose("Use an empathy-first renewal framing: acknowledge that support time ended, reinforce teammate bond, then invite a "
            "short bonus help round.",
            "Convey three meanings: missed calls happened, you can personally keep future calls visible, and you are asking permission to "
            "try a short help trial.")},
        {"FOLLOWUP_EXPECTATION", shared::FollowupExpectation},
        {"STRUCTURE_HINT", steps + (IsBrief(context) ? ". Keep each numbered instruction to a single short sentence and do not merge steps." : ".")},
        {"ACTION", choose("Present a short bonus help round as companion support, not as a commercial proposition.",
            "Frame this as companion support that keeps the player in control, then end with a clear yes/no permission ask.")},
        {"CALL_TO_ACTION", choose("Ask one gentle yes/no permission question in the final line.", shared::CallToAction)},
        {"STYLE_REINFORCE", choose("Prioritize empathy, reassurance, and partnership language; avoid transaction framing.", shared::StyleReinforce)},
        {"CTA_SEMANTICS", shared::CtaSemantics},
        {"FOLLOWUP_CONTENT", shared::FollowupContent},
    });
    AddPreviousUtterances(prompt);

    // The flag is present for a renewal and absent otherwise; it is not sent as 0. The two facts
    // after it are also left out when their value is 0.
    if(offer.isRenewal) prompt.AddContextFact("RENEWAL_AFTER_EXPIRY", 1);
    AddFactIfAny("MISSED_NUMBERS", round.missed, prompt);
    AddFactIfAny("DAUB_HINT_TRIAL_ROUNDS", offer.trialRounds, prompt);
    AddRoundFacts(round, prompt);
}

void ComposeDaubHintTrialStatus(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    auto& offer = context.offer;
    auto& round = context.round;
    auto phase = ResolveTrialPhase(offer);
    // The first step is chosen by the number of bingos: none gives encouragement, one gives
    // congratulations without a figure, and more put the number into the text.
    std::vector<std::string> steps{round.claimed <= 0
        ? "add a short upbeat supportive line about getting bingo next round; avoid technical terms like claims"
        : round.claimed == 1 ? "congratulate the player for claiming bingo"
        : fmt::format("celebrate the round result and explicitly mention you got {} bingos", round.claimed)};
    // The comparison is made only when there is progress to show. A baseline of 5 and 2 misses
    // give "from 5 to 2"; 5 and 5 add no step, so the player does not hear that nothing improved.
    if(round.missed < offer.baselineMissed)
        steps.push_back(fmt::format("note in your own words that misses shifted from {} to {}, keeping it to one short fact",
            offer.baselineMissed, round.missed));
    // The closing step is a statement in both cases, because a status must not ask a question. The
    // last phase has to say that one more round is left, so that the end does not come as a
    // surprise.
    steps.push_back(phase == TrialStatusPhase::Last
        ? "add a declarative (non-question) line where the companion states in their own words that they can highlight only one more round "
        "for the player"
        : "add a declarative (non-question) line noting in your own words that you'll keep supporting them");

    // Adds the tone, the goal and the ban on followups shared with the AutoDaub status. The
    // directives that depend on this trial follow in the next call.
    AddStatusDirectives(context, "DaubHint", prompt);
    prompt.AddUserDirectives({
        {"STRUCTURE_HINT", Steps(steps)},
        {"NOTE", phase == TrialStatusPhase::Last
            ? "Let them know this is the final DaubHint trial round you can gift them, and cheer for them warmly." : ""},
    });
    AddPreviousUtterances(prompt);

    AddRoundFacts(round, prompt);
    // The rounds left are a fact in the last phase alone, where ResolveTrialPhase has made sure
    // that the value is 1. The total is added if it is known.
    if(phase == TrialStatusPhase::Last) {
        prompt.AddContextFact("DAUB_HINT_TRIAL_ROUNDS_LEFT", offer.roundsLeft);
        AddFactIfAny("DAUB_HINT_TRIAL_ROUNDS_TOTAL", offer.trialRounds, prompt);
    }
    // In the middle of a trial the facts end here, so the two counts of misses below go out in the
    // first and the last phase. A new fact meant for every phase belongs above this line.
    if(phase == TrialStatusPhase::Middle) return;
    AddFactIfAny("DAUB_HINT_MISSED_LAST_ROUND", round.missed, prompt);
    AddFactIfAny("DAUB_HINT_BASELINE_MISSED", offer.baselineMissed, prompt);
}

void ComposeDaubHintPurchaseOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    auto& offer = context.offer;
    auto& round = context.round;
    // These steps end with their own full stops and are joined by line breaks further down, so
    // nothing is appended to STRUCTURE_HINT here. Without a duration the second step simply reads
    // "keep the highlights running so every number stays visible".
    std::vector<std::string> steps{
        "say your free DaubHint help has ended, and you still want to help.",
        fmt::format("explain they can buy a DaubHint pack to keep the highlights running{} so every number stays visible.",
        DescribeDuration(offer, " for ")),
        "ask one warm yes/no question about continuing this support for upcoming rounds.",
    };
    // The celebration goes to the front, so that good news comes before the news that the free
    // help has ended. Without a bingo the three steps stand as they are.
    if(round.claimed > 0) steps.insert(steps.begin(), fmt::format("celebrate briefly and mention they claimed {} bingo this round.", round.claimed));

    AddLineFormat(prompt);
    AddFollowupDirectives(prompt, Answers::Wanted);
    // Brief mode is not consulted in this composer: the limit of 20 words for each phrase holds
    // for every player.
    prompt.AddUserDirectives({
        {"STYLE", "Treat each speech_lines item as one separate phrase shown to the player; keep every phrase to 20 words max."},
        {"EMOTION_PRIMARY", "supportive_encouraging"},
        {"EMOTION_SECONDARY", "confident_helpful_partner"},
        {"LEXICON_GUIDE", shared::LexiconGuide},
        {"GOAL", "Celebrate how DaubHint keeps numbers on track and invite them to keep it running longer"},
        {"STYLE_REINFORCE", "Keep each phrase warm, clear, and direct. Avoid run-on sentences."},
        {"STRUCTURE_HINT", Steps(steps, "\n")},
        {"ACTION", "Offer the DaubHint pack so the assistant can keep highlighting numbers for the next sessions"},
        {"CALL_TO_ACTION", shared::CallToAction},
        {"CTA_SEMANTICS", shared::CtaSemantics},
        {"FOLLOWUP_CONTENT", shared::FollowupContent},
    });
    AddPreviousUtterances(prompt);

    AddFactIfAny("LAST_MISSED", round.missed, prompt);
    // Uses the same rounding as the text in the steps, so the fact and the sentence name the same
    // number of hours.
    AddFactIfAny("DAUB_HINT_PURCHASE_DURATION_HOURS", DurationHours(offer), prompt);
    AddRoundFacts(round, prompt);
}

// ---- Automatic daubing

namespace {

// The first steps and the last steps of both questions about automatic daubing.
void AddAutoDaubStyle(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    // Called by the trial offer and the purchase offer before they add their own directives. What
    // differs between the two, such as GOAL and ACTION, must stay with the callers.
    AddLineFormat(prompt);
    AddFollowupDirectives(prompt, Answers::Wanted);
    prompt.AddUserDirectives({
        {"STYLE", IsBrief(context) ? "Use natural, concise phrasing with short sentences." : ConnectedSentences},
        {"EMOTION_PRIMARY", "supportive_encouraging"},
        {"EMOTION_SECONDARY", "confident_helpful_partner"},
        {"LEXICON_GUIDE", shared::LexiconGuide},
    });
}

// Closes the joined steps, which carry no full stop of their own. In brief mode it also adds the
// limit of 35 words for the whole message.
const char* AutoDaubStepsEnd(const ScenarioContext& context)
{
    return IsBrief(context) ? ". Keep each numbered instruction to a single sentence and keep the total under 35 words." : ".";
}

}

void ComposeAutoDaubTrialOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    auto& offer = context.offer;
    int missed = context.round.missed;
    // With 0 misses the brief wording says "a few" and the full one speaks of how tricky the round
    // felt, so that neither claims that 0 calls slipped. The full wording names the length of the
    // trial if trialRounds is set; the brief one leaves it out to save words.
    auto steps = IsBrief(context) ? Steps({
        fmt::format("mention in your own words that {} calls slipped before they could tap (keep it conversational)",
            missed > 0 ? std::to_string(missed) : "a few"),
        "explain that you can keep tagging new calls automatically so their board stays under control",
        "finish with one concise yes/no question that matches the CTA buttons exactly",
    }) : Steps({
        missed > 0 ? fmt::format("emphasize how {} numbers slipped last round", missed) : "empathize with how tricky it felt keeping the card steady",
        fmt::format("propose to switch on AutoDaub{} so every new call lands on the board automatically",
        offer.trialRounds > 0 ? " for the next " + FormatUtility::CountOf(offer.trialRounds, "round") : ""),
        "finish with a direct question that lines up with the CTA buttons",
    });

    AddAutoDaubStyle(context, prompt);
    prompt.AddUserDirectives({
        {"GOAL", "Invite the player to try AutoDaub so the card stays accurate without stress"},
        {"STRUCTURE_HINT", steps + AutoDaubStepsEnd(context)},
        {"ACTION", "Offer a AutoDaub trial so the assistant can keep the card marked while they focus on calling bingo"},
        {"CALL_TO_ACTION", shared::CallToAction},
        {"STYLE_REINFORCE", shared::StyleReinforce},
        {"FOLLOWUP_EXPECTATION", shared::FollowupExpectation},
        {"CTA_SEMANTICS", shared::CtaSemantics},
        {"FOLLOWUP_CONTENT", shared::FollowupContent},
    });
    AddPreviousUtterances(prompt);

    // The fact is left out at 0 misses, which fits the steps above: they name no figure in that
    // case either.
    AddFactIfAny("MISSED_NUMBERS", missed, prompt);
    AddRoundFacts(context.round, prompt);
}

namespace {

// Full wording for a running trial, one set of steps for each phase. The steps bring their own
// full stops, so the caller appends nothing.
std::string BuildFullStatusHint(const OfferContextContract& offer, TrialStatusPhase phase, int missed)
{
    switch(phase) {
        // The shift in misses is told at the start of the trial, and only against a baseline above
        // 0: 4 and 1 give "from 4 to 1". With no baseline there is nothing to compare, so the step
        // describes the calm board instead.
        case TrialStatusPhase::First: return Steps({
            offer.baselineMissed > 0 ? fmt::format("describe how missed calls shifted from {} to {} once you started auto-marking",
                offer.baselineMissed, missed)
                : "share in your own words that your auto-marking already keeps the board calm",
            fmt::format("underline that they still have {} of your automatic tagging to lean on", FormatUtility::CountOf(offer.roundsLeft, "round")),
            "encourage them to relax while you keep catching each call.",
        });
        case TrialStatusPhase::Middle: return Steps({
            "describe in your own words how calm the board feels now that you’re auto-marking mid-trial",
            "add a declarative encouragement about staying relaxed while you keep tagging each call (no CTA).",
        });
        // Handles Last. As the default it also gives the function a result on every path, but a
        // new phase would silently get this farewell text.
        default: return Steps({
            "thank them for trusting your auto-marking so far",
            "state plainly that you can only auto-mark one more round for them and you’ll cover it completely",
            "add a declarative encouragement to finish this last assisted round together (no CTA).",
        });
    }
}

std::string BuildBriefStatusHint(const OfferContextContract& offer, TrialStatusPhase phase, int missed)
{
    // Always three steps: a feeling, a remark about the help, and a look ahead. The middle phase
    // names no figures. The other two compare misses when there is a baseline, and the last phase
    // swaps the look ahead for the one round that remains.
    return Steps({
        fmt::format("express a {} feeling in a short sentence (avoid repeating 'Oh dear')", DescribeEmotionCue(offer.emotion)),
        phase == TrialStatusPhase::Middle ? "share in one short phrase that your auto-marking keeps the board steady mid-trial"
            : offer.baselineMissed > 0
            ? fmt::format("note in your own words that misses shifted from {} to {} thanks to your automatic tagging", offer.baselineMissed, missed)
            : "share in one short phrase that your automatic tagging keeps everything steady",
        phase == TrialStatusPhase::Last
        ? "add a declarative (non-question) line where the companion states in their own words that they can auto-mark only one more round "
        "for the player"
            : "add a declarative (non-question) line noting in your own words that you'll keep auto-marking the next calls for them",
    });
}

}

void ComposeAutoDaubTrialStatus(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    auto& offer = context.offer;
    auto& round = context.round;
    auto phase = ResolveTrialPhase(offer);
    AddStatusDirectives(context, "AutoDaub", prompt);
    // One of the two builders is picked and then called with the same arguments, so their
    // parameters and return type must stay alike or this expression no longer compiles.
    prompt.AddUserDirectives({
        {"STRUCTURE_HINT", (IsBrief(context) ? BuildBriefStatusHint : BuildFullStatusHint)(offer, phase, round.missed)},
        {"NOTE", phase == TrialStatusPhase::Last
            ? "Let them know this is the final AutoDaub trial round you can gift them, and cheer for them warmly." : ""},
    });
    AddPreviousUtterances(prompt);

    // The counts go out in the first phase, the one in which the full wording compares them.
    // AddFactIfAny still drops a count of 0.
    if(phase == TrialStatusPhase::First) {
        AddFactIfAny("AUTO_DAUB_MISSED_LAST_ROUND", round.missed, prompt);
        AddFactIfAny("AUTO_DAUB_BASELINE_MISSED", offer.baselineMissed, prompt);
    }
    AddRoundFacts(round, prompt);
}

void ComposeAutoDaubPurchaseOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    auto& offer = context.offer;
    // The brief wording fills two gaps: "the next calls" stands in for an unset duration, and the
    // price is mentioned only if there is a label. The lead-in "for about " has no blank in front,
    // as the sentence already has one; the full wording passes " for " because its sentence has
    // none.
    auto steps = IsBrief(context) ? Steps({
        "mention in your own words that the AutoDaub gift rounds are used up but you’re ready to keep covering them",
        fmt::format("say you can keep auto-marking {} if they grab a pack{}",
        offer.durationSeconds > 0 ? DescribeDuration(offer, "for about ") : "the next calls",
            offer.priceLabel.empty() ? "" : fmt::format(" and note it’s {} (keep it short)", offer.priceLabel)),
        "finish with one concise yes/no question that matches the CTA buttons exactly",
    }) : Steps({
        "let the player know you’ve used up the AutoDaub gift rounds and you’d love to keep tagging every call for them",
        fmt::format("explain they can grab an AutoDaub pack to keep the automatic marking going{} so the board stays locked in",
        DescribeDuration(offer, " for ")),
        "warmly ask if they want to pick up that pack so you can keep covering the next rounds together",
    });

    AddAutoDaubStyle(context, prompt);
    prompt.AddUserDirectives({
        {"GOAL", "Offer to keep AutoDaub running so every called number lands on the board"},
        {"STYLE_REINFORCE", shared::StyleReinforce},
        {"STRUCTURE_HINT", steps + AutoDaubStepsEnd(context)},
        {"ACTION", "Offer the AutoDaub pack so the assistant can keep marking the card automatically"},
        {"CALL_TO_ACTION", shared::CallToAction},
        {"CTA_SEMANTICS", shared::CtaSemantics},
        {"FOLLOWUP_CONTENT", shared::FollowupContent},
    });
    AddPreviousUtterances(prompt);

    AddFactIfAny("AUTO_DAUB_PURCHASE_DURATION_HOURS", DurationHours(offer), prompt);
    // The same count goes out under two names, so a change to one of these lines needs the same
    // change in the other.
    AddFactIfAny("AUTO_DAUB_MISSED_LAST_ROUND", context.round.missed, prompt);
    AddFactIfAny("MISSED_NUMBERS", context.round.missed, prompt);
    AddFactIfAny("AUTO_DAUB_BASELINE_MISSED", offer.baselineMissed, prompt);
    // The trigger is text, so it is formatted as name=value here, and an empty one is left out
    // rather than sent as a name without a value.
    if(!offer.trigger.empty()) prompt.AddContextFact(fmt::format("AUTO_DAUB_PURCHASE_TRIGGER={}", offer.trigger));
    AddRoundFacts(context.round, prompt);
}

}
