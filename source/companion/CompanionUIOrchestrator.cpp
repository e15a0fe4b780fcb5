/*
 * Stands between the AIService and the user interface. Each prompt result arrives through an event
 * and goes to RunAsync, which chooses by scenario and replies between a magic ball cue, a question
 * and a plain message. The static Build methods turn the result into the matching plan, and the
 * plan is shown through the SequentialCompanionUI that wraps the given interface. AskAsync waits
 * for the player's reply, logs it and, where nobody else has done so, hands it back to the
 * service.
 */
#include "companion/CompanionUIOrchestrator.h"
#include "analytics/Analytic.h"
#include "companion/CompanionPlanLog.h"
#include "companion/language/AIService.h"
#include "companion/language/CompanionAnalytics.h"
#include "engine/Codecs.h"
#include "engine/Format.h"
#include <boost/core/demangle.hpp>

namespace bingo {

namespace {

constexpr float OfferLingerSeconds = 2.5f; // time to read before answering

// Scenarios are compared in lower case, so their spelling in the answer doesn't matter. For magic
// balls the beginning is enough, and whatever follows it is ignored.
bool IsPostRoundOffer(const PromptResult& result) { return LowerCase(result.scenario) == "postroundoffer"; }
bool IsMagicBall(const PromptResult& result) { return LowerCase(result.scenario).starts_with("inroundnudge.magicball"); }
bool IsPurchaseOffer(const PromptResult& result) { return IsPostRoundOffer(result) && result.offerVariant == OfferVariant::PurchaseOffer; }

std::vector<CompanionDialogLine> LinesOf(const PromptResult& result)
{
    // Ready dialog lines go before the plain speech text. A text of nothing but white space gives
    // no line at all, which BuildMagicBallPlan takes as a reason to show nothing.
    if(!result.dialogLines.empty()) return result.dialogLines;
    if(result.speechText.find_first_not_of(" \t\r\n") == std::string::npos) return {};
    return {MakeDialogLine(result.speechText, result.emotion)};
}

template<class Plan> Plan Begin(const PromptResult& result)
{
    Plan plan;
    plan.RequestId = NewGuid();
    plan.Scenario = result.scenario.empty() ? "unknown" : result.scenario;
    return plan;
}

// Without exactly two replies the buttons keep their own words. Without a line for each reply the owl says nothing more.
void AddQuestion(CompanionQuestion& plan, const PromptResult& result)
{
    plan.PreLines = LinesOf(result);
    if(result.quickReplies.size() != 2) return;
    plan.Choices = result.quickReplies;
    auto accept = LinesAfterAnswer(result.followups, true, result.emotion), decline = LinesAfterAnswer(result.followups, false, result.emotion);
    // Both replies need their lines. If only one had them, neither would be used, so the owl
    // doesn't react to one answer and stay silent after the other.
    if(accept.empty() || decline.empty()) return;
    plan.PostLinesAccept = accept;
    plan.PostLinesDecline = decline;
}

}

// ---- From the model's answer to a plan

CompanionMessagePlan CompanionUIOrchestrator::BuildMessagePlan(const PromptResult& result)
{
    auto plan = Begin<CompanionMessagePlan>(result);
    plan.Lines = LinesOf(result);
    // Only the first introduction gets a fixed time for reading. Other messages leave the override
    // empty, and the interface then takes the configured time.
    if(result.isCompanionFirstIntro) plan.MessageLingerSecondsOverride = OfferLingerSeconds;
    return plan;
}

CompanionChoicePlan CompanionUIOrchestrator::BuildChoicePlan(const PromptResult& result)
{
    auto plan = Begin<CompanionChoicePlan>(result);
    AddQuestion(plan, result);
    plan.RoundResult = result.roundResultSnapshot;
    plan.TrialMode = result.trialMode;
    // What follows belongs to a trial alone. Any other choice keeps its usual time and names no
    // feature.
    if(result.offerVariant != OfferVariant::TrialOffer) return plan;
    plan.MessageLingerSecondsOverride = OfferLingerSeconds;
    plan.TrialFeature = result.offerFeature;
    return plan;
}

CompanionOfferPlan CompanionUIOrchestrator::BuildOfferPlan(const PromptResult& result)
{
    auto plan = Begin<CompanionOfferPlan>(result);
    AddQuestion(plan, result);
    plan.MessageLingerSecondsOverride = OfferLingerSeconds;
    plan.Purchase = result.companionPurchase;
    return plan;
}

std::optional<MagicBallCuePlan> CompanionUIOrchestrator::BuildMagicBallPlan(const PromptResult& result)
{
    constexpr std::size_t MostLines = 2;
    MagicBallCuePlan plan{{.Scenario = result.scenario}, LinesOf(result), result.magicBallCardIndex, result.magicBallNumber};
    if(plan.Lines.empty()) return {};
    // Cuts a longer speech to two lines: five become two, and one stays one. The lines were
    // checked above, so at least one is left.
    plan.Lines.resize(std::min(plan.Lines.size(), MostLines));
    return plan;
}

// ---- One after the other

CompanionUIOrchestrator::CompanionUIOrchestrator(Held<ICompanionUI> inner) : ui(New<SequentialCompanionUI>(inner))
{
    auto& shown = *inner;
    // Because shown is a reference to a polymorphic type, typeid gives the class of the real
    // object and not ICompanionUI. The readable name goes into the log with each plan.
    uiType = boost::core::demangle(typeid(shown).name());
    auto service = AIService::Instance();
    service->OnPromptResult.Add(this, &CompanionUIOrchestrator::HandlePromptResult);
    service->OnPrepareForOffer.Add(this, &CompanionUIOrchestrator::HandlePrepareForOffer);
    service->OnNothingFollows.Add(this, &CompanionUIOrchestrator::HandleNothingFollows);
}

template<class Plan> Plan CompanionUIOrchestrator::Logged(Plan plan) const
{
    CompanionPlanLog::Write(plan, uiType);
    return plan;
}

void CompanionUIOrchestrator::HandlePrepareForOffer()
{
    // PrepareForChoice may throw, for instance when a question is already being written. The error
    // is reported and stops here, so it doesn't reach the service that raised the event.
    try { ui->PrepareForChoice(); }
    catch(...) { Analytic::ReportError("error_companion_prepare_for_offer", "HandlePrepareForOffer PrepareForChoice failed:", "AI_COMPANION"); }
}

// The result is taken by value: the coroutine goes on after the event has returned, when a
// reference to the service's object might no longer hold.
Task<> CompanionUIOrchestrator::RunAsync(PromptResult result)
{
    if(IsMagicBall(result)) {
        auto plan = BuildMagicBallPlan(result);
        // An owl without words doesn't throw, and nothing is logged as shown.
        if(!plan) co_return;
        CompanionAnalytics::LogMessageShown(result);
        co_return co_await ui->RunMagicBallCueAsync(*plan);
    }
    CompanionAnalytics::LogMessageShown(result);
    // Any quick reply makes this a question. With one or three of them it is still asked, but
    // AddQuestion leaves the replies out.
    if(!result.quickReplies.empty()) co_return co_await AskAsync(result);
    bool isSeen = co_await ui->RunMessageAsync(Logged(BuildMessagePlan(result)));
    // The introduction counts only once the player has seen it.
    if(isSeen && result.isCompanionFirstIntro) AIService::Instance()->OnIntroduced();
}

// The choice window reports the player's answer itself, at the click. Everything else is reported here, at the end.
Task<> CompanionUIOrchestrator::AskAsync(PromptResult result)
{
    bool isPurchase = IsPurchaseOffer(result);
    auto outcome = CompanionChoiceOutcome::Timeout;
    try {
        if(isPurchase) outcome = co_await ui->RunPurchaseOfferAsync(Logged(BuildOfferPlan(result)));
        else outcome = co_await ui->RunChoiceAsync(Logged(BuildChoicePlan(result)));
    }
    catch(const Cancelled&) { throw; }
    catch(...) { Analytic::ReportError("error_companion_choice", "The owl's question has failed:", "AI_COMPANION"); }
    CompanionAnalytics::LogMessageResponse(result, outcome);
    // An accepted trial was already reported by its window, so it isn't applied twice. An accepted
    // purchase, or a trial that timed out, is applied here. Questions that aren't offers after a
    // round are only logged.
    bool isApplied = !isPurchase && outcome != CompanionChoiceOutcome::Timeout;
    if(!isApplied && IsPostRoundOffer(result)) AIService::Instance()->ApplyChoiceFromCompanionUI(outcome);
}

}
