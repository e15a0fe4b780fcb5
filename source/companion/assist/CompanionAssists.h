#pragma once
#include "companion/assist/AIAssistHintsManager.h"
#include "companion/assist/ExtraTimeAssist.h"
#include "companion/assist/PostRoundDispatch.h"
#include "core/Singleton.h"

namespace bingo {

class CompanionRoundTracker;

// All that the owl decides, from one evening to the next: what he has offered and may do, whom he helps in the round, and what
// he talks about after it. How it looks and sounds is for others.
class CompanionAssists : public Singleton<CompanionAssists> {
public:
    Held<AssistStateStore> States;
    Held<AIAssistHintsManager> Hints;
    Held<MagicBallAssist> MagicBall;
    Held<ExtraTimeAssist> ExtraTime;
    Held<CompanionRoundTracker> Tracker;

    void Watch(Ref<BingoRound> newRound);

protected:
    void UniqueAwake() override;

private:
    void OnFinished(bool);
    Task<> FollowRound(PostRoundDispatch::PostRoundDispatchRequest request);

    Ref<BingoRound> round;
    Held<AssistFSM> lifecycle;
    Held<PostRoundDispatch> dispatch;

    BOOST_DESCRIBE_CLASS(CompanionAssists, (Component), (), (), ())
};

}
