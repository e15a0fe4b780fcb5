#pragma once
#include "companion/ICompanionUI.h"
#include "ui/PopupsManager.h"

namespace bingo {

class RoundCompanion;

// Shows the owl's plans. The owl asks in a window of its own, which may come from a content pack. It throws from beside the cards,
// and speaks of the round from beside the prizes. The other popups' queue is held for its questions, never for longer than they
// need: whatever fails ends, and is answered.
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
    bool TakeOverPrepare(); // false: it has taken too long, and the game has gone on
    Task<bool> WaitForTurn(CompanionPlan plan); // false: the player is elsewhere by then

    std::unique_ptr<Preparing> preparing;
    bool prepareTimedOut = false;
    double preparedAt = 0;    // when the round ended
    Ref<RoundCompanion> room; // in which it did
};

}
