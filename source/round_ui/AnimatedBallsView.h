#pragma once
#include "engine/Animator.h"
#include "round_ui/BallsView.h"

namespace bingo {

// A row of balls with fixed places. At each call, every ball moves on by one place.
class AnimatedBallsView : public BallsView {
public:
    void Clear() override;
    void Lie(float left, float right, bool isSmall) override;
    void CallNextNumber(const BallData& ball) override;

private:
    void ShowBalls();

    Ref<Animator> animator;
    std::vector<Ref<BingoBall>> ballViews; // for all but the newest one
    std::vector<BallData> balls;           // the newest first

    BOOST_DESCRIBE_CLASS(AnimatedBallsView, (BallsView), (), (), (animator, ballViews))
};

}
