#include "companion/AICompanionManager.h"
#include "analytics/Analytic.h"
#include "companion/CompanionRoundOverExtension.h"
#include "companion/language/AIService.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(AICompanionManager);

void AICompanionManager::Initialize(Mode newMode, bool mayUseHostedModel)
{
    mode = newMode;
    if(mode == Mode::Active) StartAsync(mayUseHostedModel).Forget();
}

Task<> AICompanionManager::StartAsync(bool mayUseHostedModel)
{
    try {
        co_await AIService::Instance()->EnsureInitializedForActiveAsync(mayUseHostedModel);
        isStarted = AIService::Instance()->IsReadyForActiveCompanion();
        if(isStarted) CompanionRoundOverExtension::Install();
    }
    catch(const std::exception& error) { LogError("AICompanionManager: Active initialization failed: {}", error.what()); }
}

// ---- At the end of a round

Task<> AICompanionManager::RunRoundEndAssistMessageAsync(CompanionMessagePlan plan)
{
    if(companionUI) return companionUI->RunMessageAsync(plan);
    if(plan.IsExtraTime()) throw std::runtime_error("Extra Time companion UI is not initialized.");
    return Done();
}

Task<> AICompanionManager::RunRoundEndAssistExtraTimeStartCueAsync(ExtraTimeStartCuePlan plan)
{
    if(!companionUI) throw std::runtime_error("Extra Time companion UI is not initialized.");
    return companionUI->RunExtraTimeStartCueAsync(plan);
}

bool AICompanionManager::PrepareForChoice(const char* errorKey)
{
    if(!companionUI) return false;
    try { companionUI->PrepareForChoice(); }
    catch(...) {
        Analytic::ReportError(errorKey, "The owl can't get ready for a question:", "AI_COMPANION");
        return false;
    }
    return true;
}

Task<CompanionChoiceOutcome> AICompanionManager::RunRoundEndAssistChoiceAsync(CompanionChoicePlan plan)
{
    return PrepareForChoice("error_companion_prepare_choice") ? companionUI->RunChoiceAsync(plan) : Done(CompanionChoiceOutcome::Timeout);
}

Task<CompanionChoiceOutcome> AICompanionManager::RunRoundEndAssistPurchaseOfferAsync(CompanionOfferPlan plan)
{
    return PrepareForChoice("error_companion_prepare_purchase_offer") ? companionUI->RunPurchaseOfferAsync(plan) : Done(CompanionChoiceOutcome::Timeout);
}

}
