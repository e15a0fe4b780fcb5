#pragma once
#include "companion/CompanionRecords.h"

namespace bingo {

enum class CompanionChoiceOutcome { Accepted, Declined, Timeout }; // Timeout: no answer, or the player never saw the question

// Shows what the owl has planned. Each task ends when the owl has finished, also after a failure. A question's task returns the
// player's answer.
class ICompanionUI {
public:
    virtual ~ICompanionUI() = default;

    virtual void PrepareForChoice() = 0; // a question is being written: other popups wait for it. Throws while one is being written already
    virtual void DismissPrepare() {}     // the question won't come
    virtual Task<bool> RunMessageAsync(CompanionMessagePlan plan) = 0; // false: the player hasn't seen it
    virtual Task<> RunMagicBallCueAsync(MagicBallCuePlan plan) = 0;
    virtual Task<> RunExtraTimeStartCueAsync(ExtraTimeStartCuePlan plan) = 0;
    virtual Task<CompanionChoiceOutcome> RunPurchaseOfferAsync(CompanionOfferPlan plan) = 0;
    virtual Task<CompanionChoiceOutcome> RunChoiceAsync(CompanionChoicePlan plan) = 0;
};

}
