/*
 * Carries out plans for messages, throws and questions as coroutines. PrepareForChoice holds back
 * other popups and starts a timeout; a question or an extra time message later takes over from it,
 * or finds that the time has run out. Questions then wait in WaitForTurn for their moment, open a
 * window through OpenAsync and read the reply with AnswerOf. Errors are reported to analytics:
 * after one, a question gives Timeout and an ordinary message false, while the extra time methods
 * pass the exception on to their caller.
 */
#include "companion/CompanionUIBridge.h"
#include "analytics/Analytic.h"
#include "companion/CompanionChoicePopup.h"
#include "companion/RoundCompanion.h"
#include "companion/language/AIService.h"
#include "companion/language/CompanionAnalytics.h"
#include "content/PopupFromPack.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "engine/Clocks.h"
#include "model/Player.h"
#include "tutorial/TutorialController.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

namespace {

constexpr float EndOfRoundSeconds = 2.2f;

const ApplicationConfig& Config() { return GameContext::BingoConfig->ApplicationConfig; }
float LingerSeconds(const CompanionPlan& plan) { return plan.MessageLingerSecondsOverride.value_or(Config().AiCompanion.messageLingerSeconds); }

// The owl's windows close when the player leaves the room.
CancelToken RoomToken()
{
    // Without a room the token is an empty one, so the callers needn't check for it.
    auto room = RoundCompanion::Instance();
    return room ? room->DestroyToken() : CancelToken();
}

// Since the round ended, the player may have bought by himself what the owl wants to offer.
bool HasItByNow()
{
    auto decision = AIService::Instance()->PendingOfferDecision;
    if(!decision) return false;
    auto& player = *Player::Instance();
    switch(decision->feature) {
    // Having balls rules out only a renewal. A first offer of this help is still made to a player
    // who owns some.
    case AssistFeature::MagicBallAutoArm: return decision->context.isRenewal && player.MagicBalls() > 0;
    // The purchase holds the time at which it ends, so it is still running while the present time
    // is smaller.
    case AssistFeature::DaubHint: return TimeManager::UnixTime() < player.Purchases().DaubHintsTime;
    case AssistFeature::AutoDaub: return TimeManager::UnixTime() < player.Purchases().AutoDaubsTime;
    default: return false;
    }
}

// The player hasn't asked for this window: he sees no waiting ring, and no message when it can't be loaded.
template<class Show> Task<std::invoke_result_t<Show, const Mould&>> OpenAsync(std::string name, Show show)
{
    auto pack = Config().AICompanionBundle.Url;
    auto popup = co_await FromPack(name, pack, show, RoomToken(), true);
    // With no pack configured a missing popup is expected and isn't logged. The caller gets the
    // empty reference in both cases and has to check it.
    if(!popup && !pack.empty()) LogError("Companion: failed to load prefab '{}' from bundle", name);
    co_return popup;
}

// An answer counts even if the window was closed with the room.
template<class Popup> Task<CompanionChoiceOutcome> AnswerOf(Ref<Popup> popup)
{
    // Held keeps the popup's object for the whole wait, so that its outcome can still be read once
    // the window has closed.
    Held<Popup> held = popup.Get();
    if(!held) co_return CompanionChoiceOutcome::Timeout;
    try { co_await Closed(popup, RoomToken()); }
    catch(const Cancelled&) {}
    co_return held->Outcome();
}

}

// ---- Getting ready

void CompanionUIBridge::PrepareForChoice()
{
    if(preparing) throw std::runtime_error("PrepareForChoice called while already preparing.");
    // A timeout left over from an earlier question mustn't spoil this one.
    prepareTimedOut = false;
    preparedAt = clocks.Game();
    // Remembered for WaitForTurn, which refuses a question when this room is gone. As it is set
    // only here, a question outside extra time needs a preparation first.
    room = RoundCompanion::Instance();
    preparing = std::make_unique<Preparing>();
    StartPrepareTimeout(preparing->Timeout.Token()).Forget();
}

Task<> CompanionUIBridge::StartPrepareTimeout(CancelToken token)
{
    co_await Delay(Seconds(PrepareSeconds), token);
    // The flag has to outlast the preparation, which the next line destroys: it is how the Run
    // methods learn that they come too late.
    prepareTimedOut = true;
    DismissPrepare();
}

void CompanionUIBridge::DismissPrepare() { preparing.reset(); }

bool CompanionUIBridge::TakeOverPrepare()
{
    preparing.reset();
    // Reading the flag also clears it, so one timeout turns down one plan. If nothing was prepared
    // and nothing timed out, the result is true.
    return !std::exchange(prepareTimedOut, false);
}

// The player sees his last bingo and "Round over" before the owl's window opens. By then he may be in the next round, in a lesson or
// out of the room, or he has what the owl offers.
Task<bool> CompanionUIBridge::WaitForTurn(CompanionPlan plan)
{
    if(plan.IsExtraTime()) co_return true;
    // Only the rest of the pause is waited for. If the round ended at 100.0 and the answer is here
    // at 101.5, that leaves 0.7 seconds; at 105.0 it is 0.
    co_await Delay(Seconds(std::max(float(preparedAt - clocks.Game()) + EndOfRoundSeconds, 0.f)));
    co_await PopupsManager::Instance()->AllClosed(RoomToken()); // he may still be in the shop
    // Checked after both waits, since the player may have started a round or bought something in
    // the meantime.
    co_return room && !room->IsPlaying() && !TutorialController::IsTeaching() && !HasItByNow();
}

// ---- Messages. Only those about extra time come before the prizes.

Task<bool> CompanionUIBridge::RunMessageAsync(CompanionMessagePlan plan)
{
    try {
        auto owl = RoundCompanion::Instance();
        // An ordinary message is told by the owl itself, without a window. It leaves the
        // preparation alone and doesn't hold up other popups.
        if(!plan.IsExtraTime()) co_return owl && co_await owl->TellAsync(plan.Lines, LingerSeconds(plan));
        // This hold begins before TakeOverPrepare gives up the earlier one, so no other popup can
        // slip in between. It lasts until the method ends.
        PopupsQueueHold queue;
        if(!TakeOverPrepare()) throw std::runtime_error("Extra Time companion message prepare timed out.");
        auto popup = co_await Closed(co_await OpenAsync("CompanionMessage",
            [plan](const Mould& loaded) { return ShowCompanionMessagePopup(plan, LingerSeconds(plan), loaded); }), RoomToken());
        if(!popup) throw std::runtime_error("Extra Time companion message popup was not shown.");
        co_return true;
    }
    catch(const Cancelled&) { if(plan.IsExtraTime()) throw; }
    catch(...) {
        Analytic::ReportError("error_companion_message", "Error running companion message:", "UI");
        if(plan.IsExtraTime()) throw;
    }
    co_return false;
}

// ---- Throws

Task<> CompanionUIBridge::RunMagicBallCueAsync(MagicBallCuePlan plan)
{
    auto owl = RoundCompanion::Instance();
    if(!owl) co_return;
    // Nothing thrown by the owl leaves this method: a cue that fails is reported and then counts
    // as finished.
    try { co_await (plan.ContainsFireLine() ? owl->ThrowMagicBallAsync(plan) : owl->SayAsync(plan.Lines)); }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError("error_magic_ball_cue", "Error running magic ball cue:", "UI"); }
}

Task<> CompanionUIBridge::RunExtraTimeStartCueAsync(ExtraTimeStartCuePlan plan)
{
    // The throw needs no window, so the other popups are let go before anything else, even when
    // the next line throws.
    DismissPrepare();
    if(std::exchange(prepareTimedOut, false)) throw std::runtime_error("Extra Time start cue prepare timed out.");
    try { co_await RoundCompanion::Instance()->ThrowExtraTimeAsync(plan); }
    catch(const Cancelled&) { throw; }
    catch(...) {
        Analytic::ReportError("error_extra_time_start_cue", "Error running Extra Time start cue:", "UI");
        throw;
    }
}

// ---- Questions

Task<CompanionChoiceOutcome> CompanionUIBridge::RunChoiceAsync(CompanionChoicePlan plan)
{
    // As with the extra time message, the new hold has to exist before the old one is released.
    PopupsQueueHold queue;
    if(!TakeOverPrepare()) co_return CompanionChoiceOutcome::Timeout;
    try {
        // Being too late, having nothing left to ask and failing all look the same to the caller:
        // Timeout.
        if(!co_await WaitForTurn(plan)) co_return CompanionChoiceOutcome::Timeout;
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
    if(!TakeOverPrepare()) co_return CompanionChoiceOutcome::Timeout;
    try {
        if(!co_await WaitForTurn(plan)) co_return CompanionChoiceOutcome::Timeout;
        // An offer can bring its own window, named by its OfferId. Without a purchase or an id the
        // common one is opened.
        auto name = plan.Purchase && !plan.Purchase->OfferId.empty() ? plan.Purchase->OfferId : "OfferCompanion";
        auto popup = co_await OpenAsync(name,
            [plan](const Mould& loaded) { return ShowCompanionOfferPopup(plan, LingerSeconds(plan), loaded); });
        // Logged only once the window is there, so an offer that couldn't be loaded doesn't count
        // as opened.
        if(popup) CompanionAnalytics::LogAssistedAction(*plan.Purchase, "purchase_opened", plan.Scenario, true);
        co_return co_await AnswerOf(popup);
    }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError("error_companion_purchase_offer", "Error running companion purchase offer:", "UI"); }
    co_return CompanionChoiceOutcome::Timeout;
}

}
