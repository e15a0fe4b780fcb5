/*
 * Moves the owl's extra time through its stages: a gift, free trial rounds, then the player's own
 * extra time. TryBegin picks the mode before the time is added, CountUse books the use afterwards,
 * and the outcome methods take the player's answer or its absence. They all work on one
 * AssistFeatureState, where an open question blocks trial and purchase. Changes go to the store
 * through Save.
 */
#include "companion/assist/ExtraTimeAssist.h"
#include "companion/ICompanionUI.h"
#include "companion/assist/AssistConfig.h"
#include "core/TimeManager.h"
#include "model/Player.h"

namespace bingo {

// ---- Whether the owl adds time

bool ExtraTimeAssist::ShouldDeferExtraTimeForMagicBallOnboarding() const
{
    // A magic ball gift that is still due holds extra time back, unless the player has said no to
    // it. With the demo shown, no question open and magicBallTrialLeft at 2, the last line still
    // gives true, so extra time waits for those rounds.
    auto& magic = store->MagicBall();
    bool hasDeclined = magic.Said("No");
    if(!magic.magicBallDemoShown || (magic.magicBallPendingTrialOffer && !hasDeclined)) return true;
    if(magic.magicBallPendingPurchaseOffer) return false;
    auto phase = store->FlowOwner.ownerPhase;
    return magic.magicBallTrialLeft > 0
        || (!hasDeclined && store->Owns(magic.feature) && phase != AssistFlowOwnerPhase::None && phase != AssistFlowOwnerPhase::PurchaseOfferPending);
}

std::optional<ExtraTimeAssist::Mode> ExtraTimeAssist::TryBegin()
{
    if(ShouldSuppressActiveAssistForCompanionIntro() || state.featureCooldownRounds > 0) return {};
    std::optional<Mode> mode;
    // Own extra time goes first. TryBeginDemo changes the state when it succeeds, so it can't be
    // called just to ask.
    if(TryBeginPurchase()) mode = Mode::Purchase;
    else if(TryBeginDemo()) mode = Mode::Demo;
    else if(TryBeginTrial()) mode = Mode::Trial;
    if(!mode) return {};
    state.lastOfferUnix = TimeManager::UnixTime();
    Save();
    return mode;
}

bool ExtraTimeAssist::TryBeginPurchase()
{
    if(state.extraTimeConsentPending || state.extraTimePendingPurchaseOffer || !state.extraTimePurchaseAssistEnabled) return false;
    if(Player::Instance()->ExtraTimesOrVIPInfinity() > 0) return true;
    state.extraTimePurchaseAssistEnabled = false;
    // Saved here because TryBegin doesn't save when it finds no mode.
    Save();
    return false;
}

bool ExtraTimeAssist::TryBeginDemo()
{
    if(state.extraTimeDemoShown || ShouldDeferExtraTimeForMagicBallOnboarding()) return false;
    state.extraTimeDemoShown = true;
    state.extraTimePendingPurchaseOffer = state.extraTimeConsentPending = false;
    return true;
}

bool ExtraTimeAssist::TryBeginTrial() const
{
    return !state.extraTimeConsentPending && !state.extraTimePendingPurchaseOffer && state.trialRoundsLeft > 0 && state.Said("Yes");
}

void ExtraTimeAssist::CountUse(Mode mode)
{
    if(mode == Mode::Demo) return;
    if(mode == Mode::Trial) {
        state.trialRoundsLeft = std::max(state.trialRoundsLeft - 1, 0);
        // From 1 to 0 the offer falls due, and this flag remembers that a timeout has to give the
        // round back. From 3 to 2 the flag stays off.
        state.extraTimeLastTrialRecoveryPending = state.trialRoundsLeft == 0;
        state.extraTimePendingPurchaseOffer |= state.trialRoundsLeft == 0;
    }
    else if(Player::Instance()->ExtraTimesOrVIPInfinity() <= 0) {
        state.extraTimePurchaseAssistEnabled = state.extraTimeLastTrialRecoveryPending = false;
        state.extraTimePendingPurchaseOffer = true;
    }
    state.lastOfferUnix = TimeManager::UnixTime();
    Save();
}

// ---- The player's answer

void ExtraTimeAssist::MarkDemoFinished()
{
    state.extraTimeConsentPending = true; // stored, in case the player closes the game before he answers
    Save();
}

void ExtraTimeAssist::Answer(bool isAccepted, int trialRounds)
{
    state.extraTimeConsentPending = state.extraTimePendingPurchaseOffer = state.extraTimeLastTrialRecoveryPending = false;
    state.lastDecision = isAccepted ? "Yes" : "No";
    state.lastOfferUnix = TimeManager::UnixTime();
    state.roundsLeft = 0;
    state.trialRoundsLeft = isAccepted ? trialRounds : 0;
    if(isAccepted) state.featureCooldownRounds = 0;
    else state.Rest(OfferFlowConfig::GetOrLoad().extraTime.featureCooldownRounds);
}

void ExtraTimeAssist::ApplyConsentOutcome(CompanionChoiceOutcome outcome)
{
    if(outcome == CompanionChoiceOutcome::Timeout) return RollbackDemo();
    // At least one round, because after a yes it is CountUse that raises the purchase offer, when
    // a trial round is used.
    Answer(outcome == CompanionChoiceOutcome::Accepted, std::max(OfferFlowConfig::GetOrLoad().extraTime.trialRounds, 1));
    Save();
}

void ExtraTimeAssist::ApplyPurchaseOfferOutcome(CompanionChoiceOutcome outcome)
{
    if(outcome == CompanionChoiceOutcome::Timeout) return RecoverLastTrialForRetry();
    // No free rounds follow this yes. The flag below lets TryBeginPurchase use the player's own.
    Answer(outcome == CompanionChoiceOutcome::Accepted, 0);
    state.extraTimePurchaseAssistEnabled = outcome == CompanionChoiceOutcome::Accepted;
    Save();
}

void ExtraTimeAssist::RollbackDemo()
{
    state.lastDecision = "None";
    state.trialRoundsLeft = 0;
    state.extraTimeDemoShown = state.extraTimeConsentPending = state.extraTimePendingPurchaseOffer = state.extraTimeLastTrialRecoveryPending = false;
    Save();
}

// The player's own extra time doesn't come back. The question stays open, and until it is answered he gets the usual offer.
void ExtraTimeAssist::RecoverLastTrialForRetry()
{
    // CountUse sets this flag only for a used-up trial, so a second call, or a timeout after the
    // player's own time ran out, changes nothing.
    if(!std::exchange(state.extraTimeLastTrialRecoveryPending, false)) return;
    state.extraTimePendingPurchaseOffer = false;
    state.trialRoundsLeft = 1;
    Save();
}

}
