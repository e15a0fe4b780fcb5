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
    service->OnChoice.Add(this, &CompanionAssists::OnChoice);
    service->Disabled.Add(States.Get(), &AssistStateStore::ReleaseTurn); // nobody speaks for who has it
}

// What was granted begins before he decides anything about the round.
void CompanionAssists::Watch(Ref<BingoRound> newRound)
{
    round = newRound;
    round->Finished.Add(this, &CompanionAssists::OnFinished);
    lifecycle->OnRoundStarted();
    Hints->OnRoundStarted();
    MagicBall->OnRoundStarted(round);
    Tracker->Watch(round);
}

void CompanionAssists::OnFinished(bool)
{
    lifecycle->OnRoundFinished();
    FollowRound({Tracker->Finish(), Hints->PointsOut()}).Forget();
}

// In rooms of other rules he has a word about the round, and nothing to offer.
Task<> CompanionAssists::FollowRound(PostRoundDispatch::PostRoundDispatchRequest request)
{
    try {
        if(Tracker->IsClassic()) co_await dispatch->HandlePostRoundAsync(request);
        else if(States->Onboarding.companionIntroCompleted && AIService::Instance()) co_await AIService::Instance()->GeneratePostRoundRecapAsync(request.round, request.round.claimed > 0 ? "cheerful" : "calm_supportive");
    }
    catch(const Cancelled&) { throw; }
    catch(const std::exception& error) { LogWarning("CompanionRoundTracker: HandlePostRoundAsync fire-and-forget error={}", error.what()); }
}

}
