/*
 * Carries the extra time from the round's end to its final finish. TryHandleRoundOver checks the
 * conditions and starts the intro; after the added time, TryHandleOverlayFinished starts the
 * closing talk, which ends in FinishRound. The flags isActive, hasStarted and isFinishing mark the
 * stage across the coroutines, while run carries the mode and the facts for the owl's words. In
 * both halves the plan is prepared alongside the transition, and announced holds the words back
 * until that is over.
 */
#include "companion/CompanionRoundOverExtension.h"
#include "companion/AICompanionManager.h"
#include "companion/NearBingoDetector.h"
#include "companion/RoundCompanion.h"
#include "companion/assist/CompanionAssists.h"
#include "companion/language/AIService.h"
#include "core/DebugManager.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "round/ClassicRound.h"
#include "tutorial/TutorialController.h"

namespace bingo {

using Mode = ExtraTimeAssist::Mode;

void CompanionRoundOverExtension::Install()
{
    RoundOverExtensionRegistry::RegisterFactory([](IRoundOverContext& context) -> Held<IRoundOverExtension> {
        return New<CompanionRoundOverExtension>(context);
    });
}

// ---- Whether the owl adds time

bool CompanionRoundOverExtension::TryHandleRoundOver()
try { return TryStart(); }
catch(const std::exception& error) {
    LogError("The companion can't add time: {}", error.what());
    // A failure after isActive was set must undo the start, or the extension would stay active
    // without a coroutine to finish it.
    if(isActive) GiveUp();
    return false;
}

// False means that the owl doesn't handle the end of this round; true means that it has finished
// the round or started the intro. TryBegin comes after the other conditions, so no mode is begun
// for a round that is then turned down.
bool CompanionRoundOverExtension::TryStart()
{
    auto assists = CompanionAssists::Instance();
    auto round = context.Round();
    if(!assists || !AICompanionManager::IsCompanionInitialized() || !AIService::Instance()->IsModelAvailable()) return false;
    if(TutorialController::IsTeaching()) return false;
    if(!dynamic_cast<ClassicRound*>(round.Get())) return false;
    assist = assists->ExtraTime;
    if(assist->ShouldDeferExtraTimeForMagicBallOnboarding()) return FinishWithoutOffer();
    bool hasBalls = Player::Instance()->MagicBalls() > 0 || assists->MagicBall->IsMagicBallAssistAvailableForExtraTimeSynergy();
    auto candidates = NearBingoDetector::GetCandidates(*round, hasBalls);
    if(candidates.empty()) return false;
    if(assist->ShouldSuppressActiveAssistForCompanionIntro()) return FinishWithoutOffer();
    auto mode = assist->TryBegin();
    if(!mode) return false;
    // The synergy candidates are the ones two numbers away, the rest lack one. Three candidates
    // with one of them a synergy give closeCards 3, oneAwayCards 2 and twoAwayCards 1.
    auto twoAway = int(std::ranges::count_if(candidates, &ExtraTimeCloseCandidate::IsMagicBallSynergy)), all = int(candidates.size());
    run = {.mode = *mode, .closeCards = all, .oneAwayCards = all - twoAway, .twoAwayCards = twoAway};
    // Taken before any time is added, because TryHandleOverlayFinished subtracts it to find what
    // the time has brought.
    bingosBefore = CountUserBingos();
    // Must be set before the coroutine starts, since RunIntroThenStart gives up quietly when it
    // finds the flag cleared.
    isActive = true;
    DebugManager::ResetTimeScale();
    context.StartCoroutine(RunIntroThenStart());
    return true;
}

bool CompanionRoundOverExtension::FinishWithoutOffer()
{
    context.FinishRound(true);
    return true;
}

int CompanionRoundOverExtension::CountUserBingos() const
{
    return int(std::ranges::count(context.Round()->Cards(), true, &BingoRound::Card::isBingo));
}

void CompanionRoundOverExtension::GiveUp()
{
    // Reset clears only the flags, so run still tells the mode afterwards.
    Reset();
    if(run.mode == Mode::Demo) assist->RollbackDemo();
}

// The owl stops in mid-sentence: what it was saying is about calls that have ended.
Routine CompanionRoundOverExtension::ShowRoundOver()
{
    if(auto owl = RoundCompanion::Instance()) owl->Hush();
    return context.ShowRoundOverTransition(RoundOverTransitionDurationSeconds);
}

// ---- The owl adds it. Its words are written while "Round over" is on the screen.

Routine CompanionRoundOverExtension::RunIntroThenStart()
{
    Completion<> announced;
    // Started before the transition and awaited after it, so that the two overlap. ShowIntro shows
    // nothing until announced is set.
    auto intro = ShowIntro(announced.Answer());
    co_await ShowRoundOver();
    announced.Set();
    bool isIntroduced = co_await intro;
    if(!isActive) co_return; // the player's last card has won meanwhile
    if(!isIntroduced) {
        GiveUp();
        context.ShowLegacyExtraTimePopup();
        co_return;
    }
    // Set before the time starts: from here on, the end of the overlay means that the added time
    // is over, not that the player won beforehand. The use is counted last, so an intro that
    // failed costs the player none.
    hasStarted = true;
    context.StartExtraTime(run.mode == Mode::Purchase);
    assist->CountUse(run.mode);
}

Task<bool> CompanionRoundOverExtension::ShowIntro(Task<> announced)
{
    Held self(this); // the player may leave the room meanwhile
    try {
        // A copy, so the number of uses left goes into the plan without changing run.
        auto about = run;
        if(about.mode == Mode::Trial) about.freeUsesLeft = assist->TrialUsesLeft();
        auto plan = co_await BuildExtraTimeIntroPlanAsync(about);
        co_await announced;
        if(!plan) co_return false;
        auto variant = run.mode == Mode::Demo ? "demo_intro" : run.mode == Mode::Trial ? "trial_intro" : "purchase_intro";
        EmitExtraTimeMessageShown(*plan, plan->Lines, variant, run);
        co_await AICompanionManager::Instance()->RunRoundEndAssistExtraTimeStartCueAsync(*plan);
        co_return true;
    }
    catch(const std::exception& error) { LogInfo("The companion can't announce its extra time: {}", error.what()); }
    co_return false;
}

// ---- The added time is over

bool CompanionRoundOverExtension::TryHandleOverlayFinished()
{
    if(!isActive) return false;
    if(!hasStarted) { // the player has won with what was called before
        GiveUp();
        return false;
    }
    // A repeated call while the owl is still speaking is reported as handled but starts no second
    // talk.
    if(std::exchange(isFinishing, true)) return true;
    // Keeps the mode and sets the other facts back to their defaults. With one bingo before and
    // three now, extraBingos is 2; it can't drop below 0.
    run = {.mode = run.mode, .extraBingos = std::max(CountUserBingos() - bingosBefore, 0)};
    context.StartCoroutine(RunAfterwardsThenFinish());
    return true;
}

Routine CompanionRoundOverExtension::RunAfterwardsThenFinish()
{
    Completion<> announced;
    auto saying = SayAfterwards(announced.Answer());
    co_await ShowRoundOver();
    announced.Set();
    co_await saying;
    // Done before FinishRound, so the extension is already idle when the context ends the round.
    Reset();
    context.FinishRound(false);
}

Task<> CompanionRoundOverExtension::SayAfterwards(Task<> announced)
{
    Held self(this); // the player may leave the room meanwhile
    // Read once before the first wait, so the question asked and the outcome applied below belong
    // to the same case.
    bool isDemo = run.mode == Mode::Demo, isOffer = assist->IsPurchaseOfferPending();
    // Stays the outcome if no plan comes or the talk fails. It is applied after the try block, so
    // a demo or a pending offer gets an outcome in those cases too.
    auto outcome = CompanionChoiceOutcome::Timeout;
    if(isDemo) assist->MarkDemoFinished();
    try {
        if(isDemo) outcome = co_await AskConsent(announced);
        else if(isOffer) outcome = co_await OfferPurchase(announced);
        else co_await TellStatus(announced);
    }
    catch(const std::exception& error) { LogInfo("The companion can't speak of its extra time: {}", error.what()); }
    if(isDemo) assist->ApplyConsentOutcome(outcome);
    else if(isOffer) assist->ApplyPurchaseOfferOutcome(outcome);
}

Task<CompanionChoiceOutcome> CompanionRoundOverExtension::AskConsent(Task<> announced)
{
    auto plan = co_await BuildExtraTimeDemoConsentPlanAsync(run);
    // The wait comes before the check for a plan, so even without one the talk doesn't end ahead
    // of the transition.
    co_await announced;
    if(!plan) co_return CompanionChoiceOutcome::Timeout;
    EmitExtraTimeMessageShown(*plan, "demo_consent", run);
    auto outcome = co_await AICompanionManager::Instance()->RunRoundEndAssistChoiceAsync(*plan);
    EmitExtraTimeAnswer(*plan, "demo_consent", run, outcome);
    co_return outcome;
}

Task<CompanionChoiceOutcome> CompanionRoundOverExtension::OfferPurchase(Task<> announced)
{
    auto plan = co_await BuildExtraTimePurchaseOfferPlanAsync(run);
    co_await announced;
    if(!plan) co_return CompanionChoiceOutcome::Timeout;
    // Needs a plan that carries its purchase. The count goes into both the shown and the answer
    // event, so the two can be matched.
    int packCount = int(RewardUtility::GetExtraTime(plan->Purchase->Reward));
    EmitExtraTimeMessageShown(*plan, "purchase_offer", run, packCount);
    auto outcome = co_await AICompanionManager::Instance()->RunRoundEndAssistPurchaseOfferAsync(*plan);
    EmitExtraTimeAnswer(*plan, "purchase_offer", run, outcome, packCount);
    co_return outcome;
}

Task<> CompanionRoundOverExtension::TellStatus(Task<> announced)
{
    // TryHandleOverlayFinished has reset this number, so it is read anew, after CountUse was
    // called for this run.
    if(run.mode == Mode::Trial) run.freeUsesLeft = assist->TrialUsesLeft();
    auto plan = co_await BuildExtraTimeStatusPlanAsync(run);
    co_await announced;
    if(!plan) co_return;
    EmitExtraTimeMessageShown(*plan, plan->Lines, run.mode == Mode::Trial ? "trial_status" : "purchase_status", run);
    co_await AICompanionManager::Instance()->RunRoundEndAssistMessageAsync(*plan);
}

}
