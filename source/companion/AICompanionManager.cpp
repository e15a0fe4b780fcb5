/*
 * Sets up the companion's UI, starts its language service once the content bundle is on the
 * device, and passes the round-end messages, choices and offers on to the UI. Initialize makes the
 * UI and the orchestrator in every mode, but only Active goes on to StartAsync, either at once or
 * later through OnBundlePreloaded. The round-end calls depend on companionUI alone and not on
 * isStarted, so they also work while the bundle is still loading.
 */
#include "companion/AICompanionManager.h"
#include "analytics/Analytic.h"
#include "companion/CompanionRoundOverExtension.h"
#include "companion/CompanionUIBridge.h"
#include "companion/language/AIService.h"
#include "content/DownloadManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Format.h"

namespace bingo {

REGISTER(AICompanionManager);

void AICompanionManager::Initialize(Mode newMode, bool mayUseHostedModelNow)
{
    mode = newMode;
    mayUseHostedModel = mayUseHostedModelNow;
    // The orchestrator is built on companionUI, so the UI has to be set first.
    SetUI(New<CompanionUIBridge>());
    orchestrator = New<CompanionUIOrchestrator>(companionUI);
    if(mode != Mode::Active) return;
    auto& url = GameContext::BingoConfig->ApplicationConfig.AICompanionBundle.Url;
    auto downloads = DownloadManager::Instance();
    // With an empty address there is no bundle to wait for, and the start isn't held up.
    if(url.empty() || downloads->IsFileCachedOrLocal(url)) return StartAsync().Forget();
    pendingBundleUrl = url;
    downloads->AssetBundlePreloaded.Add(this, &AICompanionManager::OnBundlePreloaded);
}

void AICompanionManager::OnBundlePreloaded(const std::string& url)
{
    // The event can name other bundles, so the address is compared, whatever its letter case.
    // Clearing it afterwards keeps a repeated event for the same bundle from starting the service
    // twice.
    if(LowerCase(url) != LowerCase(pendingBundleUrl)) return;
    pendingBundleUrl.clear();
    StartAsync().Forget();
}

Task<> AICompanionManager::StartAsync()
{
    // The callers forget this task, so a failure has to be logged here. isStarted then stays
    // false.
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
    // Without a UI an ordinary message is skipped and the round goes on; only Extra Time treats
    // that as an error.
    if(companionUI) co_await companionUI->RunMessageAsync(plan);
    else if(plan.IsExtraTime()) throw std::runtime_error("Extra Time companion UI is not initialized.");
}

Task<> AICompanionManager::RunRoundEndAssistExtraTimeStartCueAsync(ExtraTimeStartCuePlan plan)
{
    // This is no coroutine: the exception leaves the call itself, before there is a task to await.
    if(!companionUI) throw std::runtime_error("Extra Time companion UI is not initialized.");
    return companionUI->RunExtraTimeStartCueAsync(plan);
}

bool AICompanionManager::PrepareForChoice(const char* errorKey, const char* who)
{
    if(!companionUI) return false;
    try { companionUI->PrepareForChoice(); }
    catch(...) {
        Analytic::ReportError(errorKey, std::string(who) + " PrepareForChoice failed:", "AI_COMPANION");
        return false;
    }
    return true;
}

Task<CompanionChoiceOutcome> AICompanionManager::RunRoundEndAssistChoiceAsync(CompanionChoicePlan plan)
{
    // PrepareForChoice returns true only when companionUI is set, so the pointer can be used in
    // that branch. A failed preparation has been reported by then and ends as a Timeout.
    return PrepareForChoice("error_companion_prepare_choice", "RunRoundEndAssistChoiceAsync")
        ? companionUI->RunChoiceAsync(plan) : Done(CompanionChoiceOutcome::Timeout);
}

Task<CompanionChoiceOutcome> AICompanionManager::RunRoundEndAssistPurchaseOfferAsync(CompanionOfferPlan plan)
{
    return PrepareForChoice("error_companion_prepare_purchase_offer", "RunRoundEndAssistPurchaseOfferAsync")
        ? companionUI->RunPurchaseOfferAsync(plan) : Done(CompanionChoiceOutcome::Timeout);
}

}
