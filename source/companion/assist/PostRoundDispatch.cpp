/*
 * Runs the owl's part between two rounds. HandlePostRoundAsync takes back an unanswered question,
 * records the round, lets Speak choose between an offer and a recap, and then shortens trials and
 * rests. The open question lives in AIService's PendingOfferDecision, which Offer fills and which
 * ApplyChoiceFromCompanionUI or the next round empties. Whoever empties it settles the offer
 * through OfferOutcomes, so each question is settled once.
 */
#include "companion/assist/PostRoundDispatch.h"
#include "analytics/Analytic.h"
#include "companion/EnergyState.h"
#include "companion/assist/AIAssistHintsManager.h"
#include "companion/language/AIService.h"
#include "companion/language/CompanionAnalytics.h"
#include "core/TimeManager.h"
#include "engine/Json.h"
#include "model/Player.h"
#include "tutorial/TutorialController.h"

namespace bingo {

using enum AssistFeature;
using Phase = AssistFlowOwnerPhase;

namespace { constexpr auto FirstIntroReason = "first_round_intro"; }

// A round that ends while the service isn't ready, or during the tutorial, is skipped entirely: it
// isn't recorded, and no trial or rest gets shorter.
Task<> PostRoundDispatch::HandlePostRoundAsync(PostRoundDispatchRequest request)
{
    auto service = AIService::Instance();
    if(!service || !service->IsReadyForActiveCompanion() || TutorialController::IsTeaching()) co_return;
    // The old question goes first, because taking it back changes the turn and the state that
    // Decide reads.
    TakeBackPendingOffer();
    ++idle.roundSequence;
    window.Push(request.round);
    // The magic ball's trial and balance are brought up to date before Speak, so that the decision
    // is made on their new values.
    magicBall->ApplyMagicBallTrialRoundConsumption();
    magicBall->SyncMagicBallRenewalPendingFromBalance();
    magicBall->IsBetweenRounds = true;
    std::exception_ptr failure;
    // A failure is held back until the counts below are done. Otherwise a round whose words failed
    // would shorten no trial or rest, and IsBetweenRounds would stay true.
    try { co_await Speak(request); }
    catch(...) { failure = std::current_exception(); }
    // Cleared only now, because the idle greeting reads isFirstPostRoundInSession while the owl
    // speaks.
    magicBall->IsBetweenRounds = isFirstPostRoundInSession = false;
    TickAssistFeatureRounds();
    if(failure) std::rethrow_exception(failure);
}

Task<> PostRoundDispatch::Speak(PostRoundDispatchRequest request)
{
    if(auto decision = Decide(request)) co_await Offer(*decision, request.round);
    else co_await AIService::Instance()->GeneratePostRoundRecapAsync(request.round, request.round.claimed > 0 ? "cheerful" : "calm_supportive");
}

// ---- What the owl talks about

std::optional<OfferDecision> PostRoundDispatch::Decide(const PostRoundDispatchRequest& request)
{
    // The introduction comes before the cooldown and every offer, and it is chosen again after
    // each round until MarkCompanionFirstIntroCompleted is called.
    if(!store->Onboarding.companionIntroCompleted) return BuildCompanionFirstIntroDecision();
    // When the hint trial has run out during its status phase, the owl may speak despite the
    // cooldown, so that the trial doesn't end without a word.
    bool isHintStatusDue = store->Owns(DaubHint) && store->FlowOwner.ownerPhase == Phase::TrialStatus && store->Get(DaubHint).trialRoundsLeft <= 0;
    if(AIAssistHintsManager::IsInCooldown() && !isHintStatusDue) return {};
    auto flow = OfferFlowConfig::GetOrLoad();
    auto& bought = Player::Instance()->Purchases();
    PolicyContext context{.window = window, .state = *store, .config = AssistPolicyConfig::LoadOrDefault(), .flow = flow, .idleHistory = idle,
        .daubHintUsedThisRound = request.wasAssistActive, .nowUnix = TimeManager::UnixTime(), .daubHintsUntil = bought.DaubHintsTime,
        .autoDaubsUntil = bought.AutoDaubsTime};
    auto decision = AssistPolicy(context).Decide();
    if(decision) LogInfo("POLICY_PICK feature={} reason={} variant={}", EnumName(decision->feature), decision->reason, decision->VariantText());
    else {
        EnergyState energy;
        LogInfo("POLICY_SKIP reason=no_offer windowMissedHigh={} missed={} energy={}/{}",
            window.MissedHigh(std::max(context.config.missedHighThreshold, 1)), request.round.missed, energy.Current(), energy.Cap());
    }
    return decision;
}

// The owl introduces itself once, before its first help.
OfferDecision PostRoundDispatch::BuildCompanionFirstIntroDecision() const
{
    OfferDecision decision{.reason = FirstIntroReason};
    // As an idle remark the introduction needs no turn, so it can't block or advance a feature's
    // offer.
    decision.context.variant = OfferVariant::Idle;
    decision.context.promptFormat = AssistPolicyConfig::LoadOrDefault().promptFormat;
    decision.context.emotion = CompanionEmotion::Reassure;
    decision.context.idle.isFirstIntro = true;
    // Alternates between two variants: round 1 gives 1, round 2 gives 0, round 3 gives 1.
    decision.context.idle.variantSeed = idle.roundSequence % 2;
    return decision;
}

void PostRoundDispatch::EnrichIdleGreetingContext(IdleStatusContract& status) const
{
    auto& config = AssistPolicyConfig::LoadOrDefault();
    status.isFirstPostRoundInSession = isFirstPostRoundInSession;
    // Each threshold is raised to at least the one before it, so the steps stay in order even if
    // the configuration doesn't: a return of 3600 and a soft value of 1800 make both 3600.
    status.returnSeconds = std::max(config.idleGreetingReturnMinSeconds, 0);
    status.softSeconds = std::max(config.idleGreetingSoftMinSeconds, status.returnSeconds);
    status.warmSeconds = std::max(config.idleGreetingWarmMinSeconds, status.softSeconds);
    status.longSeconds = std::max(config.idleGreetingLongMinSeconds, status.warmSeconds);
    auto former = Player::Instance()->FormerActivityDateUtc(); // not the current date: each save since this start has renewed it
    // An empty date means that no former activity is known, and then the time away isn't set. A
    // clock that was turned back gives 0 instead of a negative time.
    if(isFirstPostRoundInSession && former != DateTime())
        status.secondsAway = std::max<std::int64_t>(TimeManager::UnixTime() - former.ToUnixTime(), 0);
}

// Once in a trial the owl tells how much better the player does with its help.
void PostRoundDispatch::TellComparison(const OfferDecision& decision, int missed)
{
    // Runs before the words are written, and TakeBack doesn't clear the used flag. A remark that
    // fails therefore still counts as told while the trial lasts.
    auto& state = store->Get(decision.feature);
    if(decision.context.variant != OfferVariant::TrialStatus) return;
    if(decision.feature == DaubHint) {
        state.daubHintLastRoundMissed = missed;
        state.daubHintComparisonUsed = true;
    }
    if(decision.feature == AutoDaub) {
        state.autoDaubLastRoundMissed = missed;
        state.autoDaubComparisonUsed = true;
    }
}

// ---- How the owl says it

Task<> PostRoundDispatch::Offer(OfferDecision about, RoundSnapshot round)
{
    auto service = AIService::Instance();
    bool isIdle = about.context.variant == OfferVariant::Idle;
    if(isIdle) {
        EnrichIdleGreetingContext(about.context.idle);
        // Notes the round in which each feature was mentioned, for the idle history that the
        // policy gets.
        for(auto& item : about.context.idle.items) if(item.feature) idle.lastMentionByFeature[*item.feature] = idle.roundSequence;
    }
    else if(about.feature != MagicBallAutoArm) magicBall->ReleaseMagicBallPending();
    TellComparison(about, round.missed);
    // The turn is taken before the wait below. If the game closes while the question is still
    // being written, recovery has only the turn to go by.
    outcomes->TryAcquireOrAdvanceFlowOwner(about);
    // The local pointer keeps the offer alive and identifies it. After the wait, comparing it with
    // the service's pointer shows whether this offer is still the open one.
    auto decision = service->PendingOfferDecision = std::make_shared<OfferDecision>(about);
    // An error in the handler is reported and goes no further, so the question is still asked.
    try { if(about.context.IsQuestion()) service->OnPrepareForOffer(); }
    catch(...) { Analytic::ReportError("error_prepare_for_offer", "OnPrepareForOffer handler error:", "GAME_LOGIC"); }

    auto reason = co_await service->GeneratePostRoundOfferAsync(round);
    if(reason.empty()) {
        // The player may have answered during the wait. Storing a marker then would make the next
        // start take back an offer that is already settled.
        if(service->PendingOfferDecision == decision) outcomes->RememberPendingOffer(*decision); // the question is shown and has no answer yet
        co_return;
    }
    // The answer or a later round has settled this offer already, so settling it here would apply
    // it twice.
    if(service->PendingOfferDecision != decision) co_return;
    service->PendingOfferDecision.reset();
    if(reason == "no_purchase") outcomes->ApplyOfferOutcome(*decision, false); // nothing to sell counts as a no, so that the owl rests
    else outcomes->TakeBack(*decision);
}

void PostRoundDispatch::MarkCompanionFirstIntroCompleted()
{
    store->Onboarding = {true, TimeManager::UnixTime(), FirstIntroReason};
    store->SaveOnboarding();
}

// ---- The answer

void PostRoundDispatch::ApplyChoiceFromCompanionUI(CompanionChoiceOutcome outcome)
{
    outcomes->ForgetPendingOffer();
    // Taking the decision out of the service makes a second choice for the same question find
    // nothing and return.
    auto decision = std::exchange(AIService::Instance()->PendingOfferDecision, nullptr);
    if(!decision) return;
    bool isAccepted = outcome == CompanionChoiceOutcome::Accepted, hasAnswer = outcome != CompanionChoiceOutcome::Timeout;
    CompanionAnalytics::LogCompanionOfferOutcome(*decision, isAccepted ? "accepted" : hasAnswer ? "declined" : "timed_out",
        hasAnswer ? decision->reason : "ui_timeout");
    // A timeout isn't a no: the feature doesn't have to rest, and the question may come again.
    if(hasAnswer) outcomes->ApplyOfferOutcome(*decision, isAccepted);
    else outcomes->TakeBack(*decision);
}

void PostRoundDispatch::TakeBackPendingOffer()
{
    outcomes->ForgetPendingOffer();
    if(auto decision = std::exchange(AIService::Instance()->PendingOfferDecision, nullptr)) outcomes->TakeBack(*decision);
}

// ---- The round counts

void PostRoundDispatch::TickAssistFeatureRounds()
{
    for(auto feature : AllAssistFeatures) {
        auto& state = store->Get(feature);
        // While a feature holds the turn in TrialActive, its count stays: 2 remain 2. Once the
        // phase has moved on, 2 become 1. Extra time isn't counted down here at all.
        bool isJustGranted = store->Owns(feature) && store->FlowOwner.ownerPhase == Phase::TrialActive;
        if(feature != ExtraTime && !isJustGranted) state.trialRoundsLeft = std::max(state.trialRoundsLeft - 1, 0);
        state.featureCooldownRounds = std::max(state.featureCooldownRounds - 1, 0);
        // The comparison values are kept as long as the trial has rounds left and are cleared when
        // it has none.
        if(state.trialRoundsLeft > 0) continue;
        state.autoDaubBaselineMissed = state.autoDaubLastRoundMissed = state.daubHintBaselineMissed = state.daubHintLastRoundMissed = 0;
        state.autoDaubComparisonUsed = state.daubHintComparisonUsed = false;
    }
    auto& hint = store->Get(DaubHint);
    // The bridge lasts until the end of this round's handling, after Decide has been able to see
    // it.
    hint.daubHintRenewalBridgePending = false;
    bool hasBought = TimeManager::UnixTime() < Player::Instance()->Purchases().DaubHintsTime;
    // The wait for a deferred renewal stands still while bought hints are running, so paid time
    // doesn't use it up.
    if(hint.daubHintDeferredRenewalAssist && hint.daubHintRenewalTrialPending && !hasBought)
        hint.daubHintDeferredRenewalRoundsLeft = std::max(hint.daubHintDeferredRenewalRoundsLeft - 1, 0);
    store->Save();
}

}
