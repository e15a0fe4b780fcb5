#pragma once
#include "companion/ICompanionUI.h"
#include "ui/PopupsManager.h"

namespace bingo {

// Shows the owl's plans: questions, offers and what he has to tell in windows of his own, which may come from a content pack,
// and what he throws in a round from beside the cards. The other popups' queue is held for him, never for longer than he needs
// it: whatever fails ends, and is answered.
class CompanionUIBridge : public Object, public ICompanionUI {
public:
    void PrepareForChoice() override;
    void DismissPrepare() override;
    Task<> RunMessageAsync(CompanionMessagePlan plan) override;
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

    std::unique_ptr<Preparing> preparing;
    bool prepareTimedOut = false;
};

}
