#pragma once
#include "companion/CompanionRecords.h"

namespace bingo {

enum class CompanionChoiceOutcome { Accepted, Declined, Timeout }; // the last: no answer, or the question was never seen

// Shows what the owl has planned. A task is done when the owl has finished, and has the player's answer if there was a question;
// what fails ends, too.
class ICompanionUI {
public:
    virtual ~ICompanionUI() = default;

    virtual void PrepareForChoice() = 0; // a question is being put into words: other popups wait for it. Fails while another one is
    virtual void DismissPrepare() {}     // it won't come
    virtual Task<bool> RunMessageAsync(CompanionMessagePlan plan) = 0; // false: the player hasn't seen it
    virtual Task<> RunMagicBallCueAsync(MagicBallCuePlan plan) = 0;
    virtual Task<> RunExtraTimeStartCueAsync(ExtraTimeStartCuePlan plan) = 0;
    virtual Task<CompanionChoiceOutcome> RunPurchaseOfferAsync(CompanionOfferPlan plan) = 0;
    virtual Task<CompanionChoiceOutcome> RunChoiceAsync(CompanionChoicePlan plan) = 0;
};

}
