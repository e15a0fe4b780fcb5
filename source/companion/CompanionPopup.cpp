/*
 * Drives a speaking window from Show to its close: RunAndClose waits a frame, runs the subclass's
 * RunFlowAsync and hides the window. One token, tied to the window's destruction, stops the flow
 * and the speech in it.
 */
#include "companion/CompanionPopup.h"
#include "analytics/Analytic.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(CompanionMessagePopupController);

void CompanionPopupController::Show()
{
    AnimatedPopupController::Show();
    RunAndClose().Forget();
}

Task<> CompanionPopupController::RunAndClose()
{
    auto token = DestroyToken();
    try {
        co_await Delay(NextFrame(), token); // by now the caller has subscribed
        co_await RunFlowAsync(token);
    }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError("error_companion_" + Kind() + "_flow", "Error running companion " + Kind() + " flow:", "POPUPS"); }
    // Reached after success and after a reported failure alike. With a cancelled token the window
    // is being destroyed, so there is nothing left to hide.
    if(!token.IsCancelled()) HideInternal(true);
}

// The lines are taken by value because the coroutine outlives the call. A line that fails is
// reported and the next one follows; only a cancellation ends the loop early.
Task<> CompanionPopupController::SpeakAsync(std::vector<CompanionDialogLine> lines, CancelToken token)
{
    for(auto& line : lines) {
        token.ThrowIfCancelled();
        try { co_await companionView->SpeakAsync(line, messageLingerSeconds, token); }
        catch(const Cancelled&) { throw; }
        catch(...) { Analytic::ReportError("error_companion_show_message", "Error in ShowMessageWithDuration:", "UI"); }
    }
}

void CompanionMessagePopupController::Initialize(const CompanionMessagePlan& plan, float lingerSeconds)
{
    lines = plan.Lines;
    messageLingerSeconds = lingerSeconds;
}

Ref<CompanionMessagePopupController> ShowCompanionMessagePopup(const CompanionMessagePlan& plan, float lingerSeconds, const Mould& loaded)
{
    return PopupsManager::Instance()->Open<CompanionMessagePopupController>("CompanionMessage", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(plan, lingerSeconds); }, loaded);
}

}
