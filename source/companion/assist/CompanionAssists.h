#pragma once
#include "companion/assist/AIAssistHintsManager.h"
#include "companion/assist/ExtraTimeAssist.h"
#include "companion/assist/PostRoundDispatch.h"
#include "core/Singleton.h"

namespace bingo {

class CompanionRoundTracker;

// All of the owl's decisions: what it may do, how it helps in a round, and what it talks about afterwards. They are remembered from
// one evening to the next. The owl's words and looks are made elsewhere.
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
