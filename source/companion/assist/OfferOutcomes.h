#pragma once
#include "companion/CompanionRecords.h"
#include "companion/assist/AssistFSM.h"

namespace bingo {

// Applies the player's answer to an offer of the owl's. If the player didn't see the question, or closed the game before he
// answered, it counts as never asked, and he loses nothing.
class OfferOutcomes : public Object {
public:
    OfferOutcomes(Held<AssistStateStore> store, Held<AssistFSM> lifecycle) : store(store), lifecycle(lifecycle) {}

    void TryAcquireOrAdvanceFlowOwner(const OfferDecision& decision); // the owl is about to speak of it
    void ApplyOfferOutcome(const OfferDecision& decision, bool isAccepted);
    void TakeBack(const OfferDecision& decision);

    // ---- A question without an answer is stored, so that the next start can take it back
    void RememberPendingOffer(const OfferDecision& decision);
    void ForgetPendingOffer();
    void RecoverPendingOfferAfterSessionInterrupt();

private:
    void AcceptTrial(const OfferDecision& decision, AssistFeatureState& state);
    void AcceptPurchase(const OfferDecision& decision, AssistFeatureState& state);
    void ApplyMagicBallOutcome(const OfferDecision& decision, bool isAccepted, AssistFeatureState& state);
    void Decline(const OfferDecision& decision, AssistFeatureState& state);
    void FinalizeFlowOwnerAfterOutcome(const OfferDecision& decision, bool isAccepted);

    Held<AssistStateStore> store;
    Held<AssistFSM> lifecycle;
};

AssistFlowOwnerPhase ResolveFlowOwnerPhase(OfferVariant variant);

}
