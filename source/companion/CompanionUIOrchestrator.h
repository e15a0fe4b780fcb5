#pragma once
#include "companion/SequentialCompanionUI.h"

namespace bingo {

// Turns each answer of the language model into a plan, and has the plans shown one after the other. The player's own answers go
// back to the AIService.
class CompanionUIOrchestrator : public Object {
public:
    explicit CompanionUIOrchestrator(Held<ICompanionUI> ui);

    // ---- From the model's answer to a plan
    static CompanionMessagePlan BuildMessagePlan(const PromptResult& result);
    static CompanionChoicePlan BuildChoicePlan(const PromptResult& result);
    static CompanionOfferPlan BuildOfferPlan(const PromptResult& result);
    static std::optional<MagicBallCuePlan> BuildMagicBallPlan(const PromptResult& result); // none: the owl has no words

private:
    void HandlePromptResult(const PromptResult& result) { RunAsync(result).Forget(); }
    void HandlePrepareForOffer();
    void HandleNothingFollows() { ui->DismissPrepare(); }
    Task<> RunAsync(PromptResult result);
    Task<> AskAsync(PromptResult result);
    template<class Plan> Plan Logged(Plan plan) const; // the same plan, written to the log

    Held<SequentialCompanionUI> ui;
    std::string uiType;
};

}
