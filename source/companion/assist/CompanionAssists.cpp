#include "companion/assist/CompanionAssists.h"
#include "companion/CompanionRoundTracker.h"
#include "companion/language/AIService.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(CompanionAssists);

void CompanionAssists::UniqueAwake()
{
    States = New<AssistStateStore>();
    lifecycle = New<AssistFSM>(States);
    auto outcomes = New<OfferOutcomes>(States, lifecycle);
    Hints = New<AIAssistHintsManager>(States);
    MagicBall = New<MagicBallAssist>(States);
    ExtraTime = New<ExtraTimeAssist>(States, MagicBall);
    dispatch = New<PostRoundDispatch>(States, outcomes, MagicBall);
    Tracker = New<CompanionRoundTracker>(MagicBall);
    MagicBall->ReleaseMagicBallPending();
    outcomes->RecoverPendingOfferAfterSessionInterrupt();
    auto service = AIService::Instance();
    if(!service) return;
    service->OnChoice.Add(dispatch.Get(), &PostRoundDispatch::ApplyChoiceFromCompanionUI);
    service->OnIntroduced.Add(dispatch.Get(), &PostRoundDispatch::MarkCompanionFirstIntroCompleted);
    service->Disabled.Add(States.Get(), &AssistStateStore::ReleaseTurn); // without a model no help can use its turn
}

// Granted help has to be active before the others ask for it.
void CompanionAssists::Watch(Ref<BingoRound> newRound)
{
    round = newRound;
    round->Finished.Add(this, &CompanionAssists::OnFinished);
    lifecycle->OnRoundStarted();
    Hints->OnRoundStarted();
    MagicBall->OnRoundStarted(round);
    Tracker->Watch(round);
}

// Rounds with rules of their own aren't measured, and the owl has nothing to say about them.
void CompanionAssists::OnFinished(bool)
{
    lifecycle->OnRoundFinished();
    if(Tracker->IsClassic()) FollowRound({Tracker->Finish(), Hints->PointsOut()}).Forget();
}

Task<> CompanionAssists::FollowRound(PostRoundDispatch::PostRoundDispatchRequest request)
{
    try { co_await dispatch->HandlePostRoundAsync(request); }
    catch(const Cancelled&) { throw; }
    catch(const std::exception& error) { LogWarning("CompanionRoundTracker: HandlePostRoundAsync fire-and-forget error={}", error.what()); }
}

}
