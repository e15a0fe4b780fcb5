/*
 * Turns the numbers of an extra time run into plans that the owl can speak, and reports what was
 * shown and answered. Each builder makes a contract from the ExtraTimeRun, has FindWords ask the
 * AI service for text, and puts that text into a plan with a new request id. When a step yields
 * nothing, the builder returns an empty optional and there is nothing to show. The Emit functions
 * take a finished plan with the same run and send analytics events. No state is kept here between
 * calls.
 */
#include "companion/assist/ExtraTimePlans.h"
#include "analytics/Analytic.h"
#include "companion/assist/AssistPurchase.h"
#include "companion/language/AIResponseMemory.h"
#include "companion/language/AIService.h"
#include "companion/language/CompanionAnalytics.h"
#include "engine/Codecs.h"
#include "engine/Format.h"

namespace bingo {

using enum OfferVariant;
using Mode = ExtraTimeAssist::Mode;

namespace {

// One parsed answer of the model. FindWords hands it out only with at least one line, so callers
// may take the first line unchecked. Replies and followups may be empty.
struct Words {
    std::vector<CompanionDialogLine> lines;
    std::vector<std::string> replies;
    std::vector<FollowupData> followups;
};

OfferContextContract MakeContract(OfferVariant variant, const std::string& stage, const ExtraTimeRun& run)
{
    OfferContextContract offer{.variant = variant, .feature = AssistFeature::ExtraTime};
    // Extra bingos win over the variant. Before the time is added extraBingos is still -1, so an
    // intro gets Focus.
    offer.emotion = run.extraBingos > 0 ? CompanionEmotion::Celebrate : variant == TrialStatus ? CompanionEmotion::Reassure : CompanionEmotion::Focus;
    // The prompt gets no unknown counts: -1 becomes 0 here, while BuildBase leaves such a count
    // out.
    offer.extraTime = {.stage = stage, .closeCards = std::max(run.closeCards, 0), .oneAwayCards = std::max(run.oneAwayCards, 0),
        .twoAwayCards = std::max(run.twoAwayCards, 0), .extraBingos = std::max(run.extraBingos, 0), .freeUsesLeft = std::max(run.freeUsesLeft, 0)};
    return offer;
}

// Both arguments are taken by value, so they live in the coroutine while it waits for the answer.
Task<std::optional<Words>> FindWords(OfferContextContract offer, std::string scenario)
{
    auto service = AIService::Instance();
    // One key both fetches the context and marks the utterance further down, so the two have to
    // stay the same.
    auto situation = AIKeyBuilder::ForPostRoundOfferScoped(offer);
    auto context = service->ContextOf(situation);
    context.offer = offer;
    auto answer = co_await service->GetTextFromAIAsync(BuildPostRoundOfferPrompt(context), scenario, AIService::Zone::ExtraTime);
    auto response = PromptResponseDTO::Parse(answer, AssistFeature::ExtraTime);
    if(!response) co_return std::nullopt;
    Words words{response->BuildDialogLines(offer.emotion), response->quick_replies, response->followups};
    // An answer can be parsed and still hold nothing to say. It counts as no answer.
    if(words.lines.empty()) co_return std::nullopt;
    service->MarkAssistantUtterance(JoinDialogLines(words.lines), situation);
    co_return words;
}

template<class Plan> Plan Begin(const std::string& step)
{
    Plan plan;
    plan.RequestId = NewGuid();
    // There is no dot before the step: "Consent" gives "RoundEndAssist.ExtraTimeConsent". This is
    // the scenario that the events carry, and it differs from the one passed to FindWords.
    plan.Scenario = "RoundEndAssist.ExtraTime" + step;
    return plan;
}

template<class Plan> std::optional<Plan> AsQuestion(const std::optional<Words>& words, const char* step, CompanionEmotion afterNo)
{
    // A question needs exactly two replies, one for each answer. With one or three the whole plan
    // is dropped and no question is asked.
    if(!words || words->replies.size() != 2) return {};
    auto plan = Begin<Plan>(step);
    plan.PreLines = words->lines;
    plan.Choices = words->replies;
    plan.PostLinesAccept = LinesAfterAnswer(words->followups, true, CompanionEmotion::Focus);
    plan.PostLinesDecline = LinesAfterAnswer(words->followups, false, afterNo);
    return plan;
}

}

// ---- The plans

Task<std::optional<ExtraTimeStartCuePlan>> BuildExtraTimeIntroPlanAsync(ExtraTimeRun run)
{
    // The stage goes to the model inside the contract, the name into both scenarios. For
    // Mode::Trial they are "trial_intro" and "TrialIntro".
    auto [stage, name] = run.mode == Mode::Demo ? std::pair("demo_intro", "DemoIntro")
        : run.mode == Mode::Trial ? std::pair("trial_intro", "TrialIntro") : std::pair("purchase_intro", "PurchaseIntro");
    auto words = co_await FindWords(MakeContract(TrialOffer, stage, run), fmt::format("RoundEndAssist.ExtraTime.{}", name));
    if(!words) co_return std::nullopt;
    // The throw belongs to the second line, so that the first can lead up to it. With three lines
    // index 1 is taken, with a single line index 0.
    auto& throwLine = words->lines[words->lines.size() > 1 ? 1 : 0];
    throwLine = MakeDialogLine(throwLine.text, CompanionEmotion::ExtraTimeThrow);
    auto plan = Begin<ExtraTimeStartCuePlan>(name);
    plan.Lines = words->lines;
    co_return plan;
}

Task<std::optional<CompanionChoicePlan>> BuildExtraTimeDemoConsentPlanAsync(ExtraTimeRun run)
{
    auto words = co_await FindWords(MakeContract(TrialOffer, "demo_consent", run), "RoundEndAssist.ExtraTime.DemoConsent");
    auto plan = AsQuestion<CompanionChoicePlan>(words, "Consent", CompanionEmotion::Neutral);
    if(!plan) co_return plan;
    // The player's answer has its own handler in ExtraTimeAssist, ApplyConsentOutcome, which also
    // covers a timeout.
    plan->TrialFeature = AssistFeature::ExtraTime;
    plan->ApplyChoiceToAiService = false;
    co_return plan;
}

Task<std::optional<CompanionMessagePlan>> BuildExtraTimeStatusPlanAsync(ExtraTimeRun run)
{
    // Any mode but Trial gets the purchase texts, so a demo must not come here. It is followed by
    // the consent question instead.
    bool isTrial = run.mode == Mode::Trial;
    auto name = isTrial ? "TrialStatus" : "PurchaseStatus";
    auto words = co_await FindWords(MakeContract(TrialStatus, isTrial ? "trial_status" : "purchase_status", run),
        fmt::format("RoundEndAssist.ExtraTime.{}", name));
    if(!words) co_return std::nullopt;
    auto plan = Begin<CompanionMessagePlan>(name);
    plan.Lines = words->lines;
    co_return plan;
}

Task<std::optional<CompanionOfferPlan>> BuildExtraTimePurchaseOfferPlanAsync(ExtraTimeRun run)
{
    OfferDecision decision{.feature = AssistFeature::ExtraTime};
    decision.context = MakeContract(PurchaseOffer, "", run);
    decision.context.trigger = run.mode == Mode::Purchase ? "after_purchase_depleted" : "after_trial";
    // The facts have to be in the contract before the words are asked for, because the prompt is
    // built from it. Without a pack to offer, the model isn't asked at all.
    if(!AddPurchaseFacts(decision) || decision.context.packCount < 1) co_return std::nullopt;
    auto words = co_await FindWords(decision.context, "RoundEndAssist.ExtraTime.PurchaseOffer");
    auto plan = AsQuestion<CompanionOfferPlan>(words, "Purchase", CompanionEmotion::Focus);
    if(plan) plan->Purchase = decision.purchase;
    co_return plan;
}

// ---- The events

namespace {

EventParameters BuildBase(const CompanionPlan& plan, const std::string& variant, const ExtraTimeRun& run, int packCount)
{
    // An intro is shown before the time is added, hence "round_over" for "demo_intro" and
    // "extra_time_round_over" for "trial_status".
    EventParameters parameters{{"scenario", plan.Scenario}, {"feature", "ExtraTime"}, {"variant", variant},
        {"entry_point", variant.ends_with("_intro") ? "round_over" : "extra_time_round_over"}};
    for(auto [name, value] : {std::pair("close_cards", run.closeCards), {"one_away_cards", run.oneAwayCards}, {"two_away_cards", run.twoAwayCards},
            {"extra_bingos", run.extraBingos}, {"free_uses_left", run.freeUsesLeft}, {"pack_count", packCount}})
        if(value >= 0) parameters[fmt::format("ctx_extra_time_{}", name)] = value;
    return parameters;
}

void AddText(EventParameters& parameters, const std::string& name, std::string text)
{
    constexpr std::size_t MostCharacters = 240;
    // Line breaks become spaces before trimming, so breaks at the ends vanish too. A text with
    // nothing left adds no parameter.
    std::ranges::replace_if(text, [](char c) { return c == '\n' || c == '\r'; }, ' ');
    if(text = Utf16Start(std::string(Trimmed(text)), MostCharacters); !text.empty()) parameters[name] = text;
}

void AddPhrases(EventParameters& parameters, const std::vector<CompanionDialogLine>& lines)
{
    // At most three lines are reported, counted from 1. With five lines only phrase_1 to phrase_3
    // are sent.
    for(std::size_t i = 0; i < std::min<std::size_t>(lines.size(), 3); ++i) AddText(parameters, fmt::format("phrase_{}", i + 1), lines[i].text);
}

}

void EmitExtraTimeMessageShown(const CompanionPlan& plan, const std::vector<CompanionDialogLine>& lines, const std::string& variant,
    const ExtraTimeRun& run)
{
    // The -1 keeps the pack count out of the event, since a plain message offers no pack.
    auto parameters = BuildBase(plan, variant, run, -1);
    AddPhrases(parameters, lines);
    parameters["response_has_followup_accept"] = parameters["response_has_followup_decline"] = 0;
    Analytic::SendEvent("companion_message_shown", parameters);
}

void EmitExtraTimeMessageShown(const CompanionQuestion& plan, const std::string& variant, const ExtraTimeRun& run, int packCount)
{
    auto parameters = BuildBase(plan, variant, run, packCount);
    if(variant == "purchase_offer")
        parameters["offer_show_index"] = CompanionAnalytics::GetNextOfferShowIndexOrZero(AssistFeature::ExtraTime, PurchaseOffer);
    AddPhrases(parameters, plan.PreLines);
    for(std::size_t i = 0; i < plan.Choices.size(); ++i) AddText(parameters, fmt::format("cta_label_{}", i + 1), plan.Choices[i]);
    // Pointers spare a copy of the lines. Only the first line of each reply is sent, and the flag
    // is 1 or 0 for whether there is one.
    for(auto [name, lines] : {std::pair("accept", &plan.PostLinesAccept), {"decline", &plan.PostLinesDecline}}) {
        if(!lines->empty()) AddText(parameters, fmt::format("reply_{}", name), lines->front().text);
        parameters[fmt::format("response_has_followup_{}", name)] = int(!lines->empty());
    }
    Analytic::SendEvent("companion_message_shown", parameters);
}

void EmitExtraTimeAnswer(const CompanionQuestion& plan, const std::string& variant, const ExtraTimeRun& run,
    CompanionChoiceOutcome outcome, int packCount)
{
    // Whatever is neither Timeout nor Accepted counts as a no. A timeout is sent as "timeout",
    // "none" and "system", and ends as "timed_out".
    bool hasAnswer = outcome != CompanionChoiceOutcome::Timeout, isAccepted = outcome == CompanionChoiceOutcome::Accepted;
    auto parameters = BuildBase(plan, variant, run, packCount);
    parameters["response_type"] = hasAnswer ? "quick_reply" : "timeout";
    parameters["response_value"] = isAccepted ? "yes" : hasAnswer ? "no" : "none";
    parameters["source"] = hasAnswer ? "button" : "system";
    Analytic::SendEvent("companion_message_response", parameters);
    // The second event starts from its own short list, so the card counts go only with the first.
    EventParameters result{{"scenario", plan.Scenario}, {"feature", "ExtraTime"}, {"variant", variant},
        {"outcome", isAccepted ? "accepted" : hasAnswer ? "declined" : "timed_out"}, {"reason", variant},
        {"owner_phase", CompanionAnalytics::GetOwnerPhaseLabel()}};
    if(variant == "purchase_offer")
        result["offer_show_index"] = CompanionAnalytics::GetCurrentOfferShowIndexOrZero(AssistFeature::ExtraTime, PurchaseOffer);
    Analytic::SendEvent("companion_offer_outcome", result);
}

}
