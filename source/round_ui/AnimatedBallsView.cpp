#include "round_ui/AnimatedBallsView.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(AnimatedBallsView);

void AnimatedBallsView::Clear()
{
    BallsView::Clear();
    balls.clear();
    ShowBalls();
}

void AnimatedBallsView::SetCompact(bool value)
{
    BallsView::SetCompact(value);
    isCompact = value;
    ShowBalls();
}

void AnimatedBallsView::CallNextNumber(const BallData& ball)
{
    balls.insert(balls.begin(), ball);
    ShowBalls();
    animator->SetTrigger("Show");
    ShowNewest(ball);
}

void AnimatedBallsView::ShowBalls()
{
    std::size_t first = isCompact ? 1 : 0, end = isCompact ? 8 : ballViews.size(); // then the newest ball lies on the rail, too
    for(std::size_t i = 0; i < ballViews.size(); ++i) {
        bool isShown = i >= first && i < end && 1 + i - first < balls.size();
        ballViews[i]->SetActive(isShown);
        if(isShown) ballViews[i]->SetData(balls[1 + i - first]);
    }
}

}
