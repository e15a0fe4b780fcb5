/*
 * Writes the prompts about Extra Time: the announcement or question of the trial, the report after
 * it was used, and the offer of a pack. The stage of the offer decides whether the trial message
 * asks anything, and that one choice runs through steps, answers and directives together. The
 * trial and status composers end with the same set of facts, while the pack offer writes its own
 * shorter one. All of them read the context and write to the prompt, without keeping anything.
 */
#include "companion/language/prompts/PostRoundComposers.h"
#include "core/FormatUtility.h"

// The owl adds extra time when a round is over and the player was close to another bingo.
namespace bingo {

namespace {

constexpr auto SupportiveEmotion = "supportive_encouraging_empathetic";

// Counts are sent even when they are 0, so the model can tell a round without extra bingos from
// one where nothing is known. The variant of the offer decides about the rest.
void AddExtraTimeFacts(const OfferContextContract& offer, PromptDirectiveWriter& prompt)
{
    auto& facts = offer.extraTime;
    prompt.AddContextFact("EXTRA_TIME_CLOSE_CARDS", facts.closeCards);
    prompt.AddContextFact("EXTRA_TIME_ONE_AWAY_CARDS", facts.oneAwayCards);
    prompt.AddContextFact("EXTRA_TIME_TWO_AWAY_CARDS", facts.twoAwayCards);
    prompt.AddContextFact("EXTRA_TIME_EXTRA_BINGOS", facts.extraBingos);
    // A status adds the number of calls and sends the stage as EXTRA_TIME_STATUS_STAGE; other
    // variants send it as EXTRA_TIME_STAGE.
    bool isStatus = offer.variant == OfferVariant::TrialStatus;
    if(isStatus) prompt.AddContextFact("EXTRA_TIME_CALLS", facts.calls);
    prompt.AddContextFact("EXTRA_TIME_FREE_USES_LEFT", facts.freeUsesLeft);
    // Sent as a flag when at least one card is two numbers away, and absent otherwise.
    if(facts.twoAwayCards > 0) prompt.AddContextFact("EXTRA_TIME_MAGIC_BALL_SYNERGY", 1);
    prompt.AddContextFact(fmt::format("EXTRA_TIME_{}STAGE={}", isStatus ? "STATUS_" : "", facts.stage));
}

}

// The announcement before the time is added, or the question after the first time: may the owl do that again?
void ComposeExtraTimeTrialOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    auto& facts = context.offer.extraTime;
    // Exactly this stage makes the message a question. Any other value, an empty one included,
    // gives the announcement, so a new stage that should ask must be added here.
    bool isQuestion = facts.stage == "demo_consent";
    // Keeps the sentence from saying that bingo is close on 0 cards. The fact
    // EXTRA_TIME_CLOSE_CARDS still carries the unchanged count.
    int cards = std::max(facts.closeCards, 1);
    // The question looks back at what Extra Time did and claims a win only if extraBingos is above
    // 0. The announcement looks ahead and has one step for each bubble, which is why both steps
    // carry the limit of 13 words.
    auto steps = isQuestion ? Steps({
        facts.extraBingos > 0 ? fmt::format("celebrate that Extra Time helped the player get {} extra bingo{}", facts.extraBingos,
            facts.extraBingos == 1 ? "" : "s")
            : "say Extra Time gave that close chance a real try, without overclaiming a win",
        "ask one concise yes/no question whether they want this help in the next rounds, matching CTA buttons",
    }) : Steps({
        fmt::format("one short natural sentence (max 13 words) that tells the player encouragingly that they have a strong chance because "
            "bingo is close on {} of their cards", cards),
        "one short natural sentence (max 13 words) that says you are adding Extra Time now to help with the close bingo finish",
    });

    // The kind of answer must match isQuestion: buttons under the announcement would ask for a
    // reply to a message that has no question.
    AddFollowupDirectives(prompt, isQuestion ? Answers::Wanted : Answers::NoneToMessage);
    // For the announcement, the directives about buttons and followups are given empty text, since
    // there is no choice to explain. Brief mode changes STYLE for the question alone, as the
    // announcement already has a fixed length.
    prompt.AddUserDirectives({
        {"STYLE", !isQuestion
            ? "Each speech_lines item appears in a tiny UI bubble; keep each item to exactly one natural sentence, max 13 words; use warm, "
            "natural phrasing."
            : IsBrief(context) ? "Use natural, concise phrasing and keep every phrase short."
            : "Use warm, natural, specific phrasing with concise sentences."},
        {"EMOTION_PRIMARY", isQuestion ? "delighted_when_there_are_wins" : "steady_focus"},
        {"EMOTION_SECONDARY", SupportiveEmotion},
        {"LEXICON_GUIDE", "Avoid babyish, overly slang, sales, or technical wording; prefer clear supportive vocabulary."},
        {"GOAL", isQuestion ? "Celebrate what Extra Time just did, then ask permission to use this help on future close chances."
            : "Notice the close bingo chance and explain that you will add Extra Time now."},
        {"STRUCTURE_HINT", steps + (IsBrief(context) ? ". Keep each numbered instruction to a single sentence." : ".")},
        {"ACTION", isQuestion ? "Ask whether the player wants this Extra Time help in future close rounds."
            : "Present Extra Time as immediate companion help for the current close finish."},
        {"CALL_TO_ACTION", isQuestion ? "End with a direct yes/no question matching CTA buttons."
            : "Do not ask a question; this is a short message before Extra Time starts."},
        {"CTA_SEMANTICS", isQuestion ? shared::CtaSemantics : ""},
        {"FOLLOWUP_EXPECTATION", isQuestion ? shared::FollowupExpectation : ""},
        {"FOLLOWUP_CONTENT",
            isQuestion ? "For accept, warmly confirm you will watch for close chances. For decline, acknowledge gently and do not pressure "
            "them." : ""},
        {"STYLE_REINFORCE", shared::StyleReinforce},
    });
    AddPreviousUtterances(prompt);
    AddExtraTimeFacts(context.offer, prompt);
}

void ComposeExtraTimeTrialStatus(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    // The result decides the wording: 2 extra bingos are celebrated with their number, while 0
    // gives credit for the try without claiming a bingo.
    int bingos = context.offer.extraTime.extraBingos;
    AddFollowupDirectives(prompt, Answers::NoneToStatus);
    // There is a single step, so its number is written by hand in STRUCTURE_HINT instead of going
    // through Steps. A second step would have to be numbered as well.
    prompt.AddUserDirectives({
        {"STYLE", IsBrief(context) ? "Keep each numbered instruction to a single short sentence and keep the total under 24 words."
            : "Keep the status clear, warm, and specific. Avoid long sentences."},
        {"EMOTION_PRIMARY", "delighted_when_there_are_wins"},
        {"EMOTION_SECONDARY", SupportiveEmotion},
        {"LEXICON_GUIDE", "Use teammate-centered wording. Say Extra Time and close chance. Never mention bots or automation."},
        {"GOAL", "Celebrate or acknowledge the Extra Time result in one short supportive line."},
        {"STRUCTURE_HINT", fmt::format("1) {}.{}", bingos > 0 ? fmt::format("celebrate that Extra Time helped add {} this round",
            FormatUtility::CountOf(bingos, "bingo"))
            : "say Extra Time gave the close chance a real try, without claiming a bingo",
                IsBrief(context) ? " Do not merge the numbered steps." : "")},
        {"ACTION", "Give a short status update after Extra Time has already been used."},
        {"CALL_TO_ACTION", "Do not ask a question and do not include buttons."},
    });
    AddPreviousUtterances(prompt);
    AddExtraTimeFacts(context.offer, prompt);
}

void ComposeExtraTimePurchaseOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    auto& offer = context.offer;
    // A pack holds at least 1, so the question never offers 0 Extra Times. The same value goes
    // into the fact below, which keeps text and facts in agreement.
    int bingos = offer.extraTime.extraBingos, pack = std::max(offer.packCount, 1);
    bool wasBought = offer.trigger == "after_purchase_depleted"; // the player has used up his own; false: the free ones
    // The order matters: the result, the regret that the uses are gone, the wish to help, then the
    // question. wasBought changes the first two, so a player who paid does not hear about free
    // uses.
    std::vector<std::string> steps{
        bingos > 0 ? fmt::format("celebrate that the last Extra Time helped add {}", FormatUtility::CountOf(bingos, "bingo"))
            : fmt::format("acknowledge that the {} Extra Time helped give the close finish a real try", wasBought ? "last" : "free"),
        fmt::format("with Concern emotion, say with natural regret that the {} are used up for now",
        wasBought ? "player's Extra Times" : "free Extra Time assists"),
        "say you genuinely want to keep helping on close finishes",
        fmt::format("ask one concise yes/no question about getting {} Extra Times now for future close finishes", pack),
    };
    // Drops the third step, the wish to keep helping, to shorten the message. It goes by position,
    // so a step inserted or moved above it would make this remove the wrong one.
    if(IsBrief(context)) steps.erase(steps.begin() + 2);

    AddFollowupDirectives(prompt, Answers::Wanted);
    prompt.AddUserDirectives({
        {"STYLE", IsBrief(context) ? "Each sentence should be short, clear, emotionally warm, and concrete."
            : "Each sentence should sound natural, warm, and specific. Keep phrasing clear and concrete."},
        {"EMOTION_PRIMARY", "delighted_when_there_are_wins"},
        {"EMOTION_SECONDARY", SupportiveEmotion},
        {"LEXICON_GUIDE", "Use teammate-centered wording. Say Extra Time and close finish. Never mention bots or automation."},
        {"GOAL", "Invite the player to keep Extra Times ready so close bingo finishes are not lost."},
        {"STRUCTURE_HINT", Steps(steps) + (IsBrief(context) ? ". Keep each numbered instruction to a single sentence." : ".")},
        {"ACTION", "Offer an Extra Time pack so the player can keep this help ready for close finishes."},
        {"CALL_TO_ACTION", "End with a direct question matching CTA buttons."},
        {"STYLE_REINFORCE", "Keep the language flowing, not a checklist. Keep ownership of the purchase decision with the player."},
        {"FOLLOWUP_EXPECTATION", shared::FollowupExpectation},
        {"CTA_SEMANTICS", shared::CtaSemantics},
        {"FOLLOWUP_CONTENT",
            "For accept, celebrate that Extra Times are ready. For decline, keep it warm and no-pressure; do not imply Extra Time is active."},
    });
    AddPreviousUtterances(prompt);

    // Pack size and bingos are sent as they appear in the steps. AddExtraTimeFacts is not used
    // here, so the close cards and the stage do not reach this prompt.
    prompt.AddContextFact("EXTRA_TIME_PACK_COUNT", pack);
    prompt.AddContextFact("EXTRA_TIME_EXTRA_BINGOS", bingos);
    if(!offer.sku.empty()) prompt.AddContextFact(fmt::format("EXTRA_TIME_PACK_SKU={}", offer.sku));
}

}
