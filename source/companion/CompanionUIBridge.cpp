#include "companion/CompanionUIBridge.h"
#include "analytics/Analytic.h"
#include "companion/CompanionChoicePopup.h"
#include "companion/RoundCompanion.h"
#include "companion/language/CompanionAnalytics.h"
#include "content/PopupFromPack.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "tutorial/TutorialController.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

namespace {

constexpr float EndOfRoundSeconds = 2.2f;

const ApplicationConfig& Config() { return GameContext::BingoConfig->ApplicationConfig; }
float LingerSeconds(const CompanionPlan& plan) { return plan.MessageLingerSecondsOverride.value_or(Config().AiCompanion.messageLingerSeconds); }

// The next round has begun, or someone else is leading the player: it is too late for what belongs to the last one.
bool IsTooLate(const CompanionPlan& plan)
{
    auto owl = RoundCompanion::Instance();
    return !plan.IsExtraTime() && (TutorialController::IsTeaching() || (owl && owl->IsPlaying()));
}

// The last bingo is to be seen, and the words across the screen, before he steps forward.
Task<> WaitForHisTurn(CompanionPlan plan)
{
    if(!plan.IsExtraTime()) co_await Delay(Seconds(EndOfRoundSeconds));
}

// He comes by himself: nobody is kept waiting for his window, nor told that it can't be had.
template<class Show> Task<std::invoke_result_t<Show, const Mould&>> OpenAsync(std::string name, Show show)
{
    auto pack = Config().AICompanionBundle.Url;
    auto popup = co_await FromPack(name, pack, show, {}, true);
    if(!popup && !pack.empty()) LogError("Companion: failed to load prefab '{}' from bundle", name);
    co_return popup;
}

// Also of a question that went away with its answer.
template<class Popup> Task<CompanionChoiceOutcome> AnswerOf(Ref<Popup> popup)
{
    Held<Popup> held = popup.Get();
    if(!held) co_return CompanionChoiceOutcome::Timeout;
    try { co_await WaitHiddenEventAsync(held); }
    catch(const Cancelled&) {}
    co_return held->Outcome();
}

}

// ---- Getting ready

void CompanionUIBridge::PrepareForChoice()
{
    if(preparing) throw std::runtime_error("PrepareForChoice called while already preparing.");
    prepareTimedOut = false;
    preparing = std::make_unique<Preparing>();
    StartPrepareTimeout(preparing->Timeout.Token()).Forget();
}

Task<> CompanionUIBridge::StartPrepareTimeout(CancelToken token)
{
    co_await Delay(Seconds(PrepareSeconds), token);
    prepareTimedOut = true;
    DismissPrepare();
}

void CompanionUIBridge::DismissPrepare() { preparing.reset(); }

bool CompanionUIBridge::TakeOverPrepare()
{
    preparing.reset();
    return !std::exchange(prepareTimedOut, false);
}

// ---- What he tells

Task<> CompanionUIBridge::RunMessageAsync(CompanionMessagePlan plan)
{
    PopupsQueueHold queue;
    if(!TakeOverPrepare()) {
        if(plan.IsExtraTime()) throw std::runtime_error("Extra Time companion message prepare timed out.");
        co_return;
    }
    if(IsTooLate(plan)) co_return;
    try {
        co_await WaitForHisTurn(plan);
        auto popup = co_await Closed(co_await OpenAsync("CompanionMessage",
            [plan](const Mould& loaded) { return ShowCompanionMessagePopup(plan, LingerSeconds(plan), loaded); }));
        if(!popup && plan.IsExtraTime()) throw std::runtime_error("Extra Time companion message popup was not shown.");
    }
    catch(const Cancelled&) { if(plan.IsExtraTime()) throw; }
    catch(...) {
        Analytic::ReportError("error_companion_message", "Error running companion message:", "UI");
        if(plan.IsExtraTime()) throw;
    }
}

// ---- What he throws

Task<> CompanionUIBridge::RunMagicBallCueAsync(MagicBallCuePlan plan)
{
    auto owl = RoundCompanion::Instance();
    if(!owl) co_return;
    try { co_await (plan.ContainsFireLine() ? owl->ThrowMagicBallAsync(plan) : owl->SayAsync(plan.Lines)); }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError("error_magic_ball_cue", "Error running magic ball cue:", "UI"); }
}

Task<> CompanionUIBridge::RunExtraTimeStartCueAsync(ExtraTimeStartCuePlan plan)
{
    DismissPrepare();
    if(std::exchange(prepareTimedOut, false)) throw std::runtime_error("Extra Time start cue prepare timed out.");
    try { co_await RoundCompanion::Instance()->ThrowExtraTimeAsync(plan); }
    catch(const Cancelled&) { throw; }
    catch(...) {
        Analytic::ReportError("error_extra_time_start_cue", "Error running Extra Time start cue:", "UI");
        throw;
    }
}

// ---- What he asks

Task<CompanionChoiceOutcome> CompanionUIBridge::RunChoiceAsync(CompanionChoicePlan plan)
{
    PopupsQueueHold queue;
    if(!TakeOverPrepare() || IsTooLate(plan)) co_return CompanionChoiceOutcome::Timeout;
    try {
        co_await WaitForHisTurn(plan);
        co_return co_await AnswerOf(co_await OpenAsync("CompanionChoice",
            [plan](const Mould& loaded) { return ShowCompanionChoicePopup(plan, LingerSeconds(plan), loaded); }));
    }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError("error_companion_choice", "Error running companion choice:", "UI"); }
    co_return CompanionChoiceOutcome::Timeout;
}

Task<CompanionChoiceOutcome> CompanionUIBridge::RunPurchaseOfferAsync(CompanionOfferPlan plan)
{
    PopupsQueueHold queue;
    if(!TakeOverPrepare() || IsTooLate(plan)) co_return CompanionChoiceOutcome::Timeout;
    try {
        co_await WaitForHisTurn(plan);
        auto name = plan.Purchase && !plan.Purchase->OfferId.empty() ? plan.Purchase->OfferId : "OfferCompanion";
        auto popup = co_await OpenAsync(name,
            [plan](const Mould& loaded) { return ShowCompanionOfferPopup(plan, LingerSeconds(plan), loaded); });
        if(popup) CompanionAnalytics::LogAssistedAction(*plan.Purchase, "purchase_opened", plan.Scenario, true);
        co_return co_await AnswerOf(popup);
    }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError("error_companion_purchase_offer", "Error running companion purchase offer:", "UI"); }
    co_return CompanionChoiceOutcome::Timeout;
}

}
