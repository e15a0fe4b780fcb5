#pragma once
#include "companion/SequentialCompanionUI.h"

namespace bingo {

// Makes plans of the answers that the owl's words come in, has them shown one after the other, and hands back what the player
// has answered.
class CompanionUIOrchestrator : public Object {
public:
    explicit CompanionUIOrchestrator(Held<ICompanionUI> ui); // listens to the AIService

    // ---- What an answer becomes
    static CompanionMessagePlan BuildMessagePlan(const PromptResult& result);
    static CompanionChoicePlan BuildChoicePlan(const PromptResult& result);
    static CompanionOfferPlan BuildOfferPlan(const PromptResult& result);
    static std::optional<MagicBallCuePlan> BuildMagicBallPlan(const PromptResult& result); // none: he has no words for it

private:
    void HandlePromptResult(const PromptResult& result) { RunAsync(result).Forget(); }
    void HandlePrepareForOffer();
    void HandleNothingFollows() { ui->DismissPrepare(); }
    Task<> RunAsync(PromptResult result);
    Task<> AskAsync(PromptResult result);
    template<class Plan> Plan Logged(Plan plan) const; // and shown

    Held<SequentialCompanionUI> ui;
    std::string uiType;
};

}
