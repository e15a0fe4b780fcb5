#pragma once
#include "companion/CompanionRecords.h"
#include "companion/assist/AssistFSM.h"

namespace bingo {

// What follows from the player's answer to the owl, or from none. A question that wasn't seen, or that the end of the game cut
// off, has never been asked: what it was about is as before, or better.
class OfferOutcomes : public Object {
public:
    OfferOutcomes(Held<AssistStateStore> store, Held<AssistFSM> lifecycle) : store(store), lifecycle(lifecycle) {}

    void TryAcquireOrAdvanceFlowOwner(const OfferDecision& decision); // he is about to speak of it
    void ApplyOfferOutcome(const OfferDecision& decision, bool isAccepted);
    void TakeBack(const OfferDecision& decision);

    // ---- Should the game end while a question waits for its answer, the next start knows of it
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
