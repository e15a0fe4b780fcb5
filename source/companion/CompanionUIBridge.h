#pragma once
#include "companion/ICompanionUI.h"
#include "ui/PopupsManager.h"

namespace bingo {

class RoundCompanion;

// Shows the owl's plans. Questions have a window, which may come from a content pack. Throws start beside the cards, and remarks on
// the round are made beside the prizes. Other popups wait while a question is written and shown, and no longer: a question that
// fails returns Timeout.
class CompanionUIBridge : public Object, public ICompanionUI {
public:
    void PrepareForChoice() override;
    void DismissPrepare() override;
    Task<bool> RunMessageAsync(CompanionMessagePlan plan) override;
    Task<> RunMagicBallCueAsync(MagicBallCuePlan plan) override;
    Task<> RunExtraTimeStartCueAsync(ExtraTimeStartCuePlan plan) override;
    Task<CompanionChoiceOutcome> RunPurchaseOfferAsync(CompanionOfferPlan plan) override;
    Task<CompanionChoiceOutcome> RunChoiceAsync(CompanionChoicePlan plan) override;

    static constexpr float PrepareSeconds = 10;

private:
    struct Preparing {
        CancelSource Timeout;
        PopupsQueueHold Queue;
    };
    Task<> StartPrepareTimeout(CancelToken token);
    bool TakeOverPrepare(); // false: it took too long, and the game has gone on
    Task<bool> WaitForTurn(CompanionPlan plan); // false: there is nothing to ask any more

    std::unique_ptr<Preparing> preparing;
    bool prepareTimedOut = false;
    double preparedAt = 0;    // when the last round ended
    Ref<RoundCompanion> room; // where it ended
};

}
