/*
 * Redraws a row of fixed ball views from its own list of called balls whenever a ball arrives, the
 * row is laid out or the list is emptied.
 */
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

void AnimatedBallsView::Lie(float left, float right, bool isSmall)
{
    BallsView::Lie(left, right, isSmall);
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
    for(std::size_t i = 0; i < ballViews.size(); ++i) {
        // balls[0] is shown large by ShowNewest, so view 0 takes balls[1].
        bool isShown = i < mostBalls && 1 + i < balls.size();
        ballViews[i]->SetActive(isShown);
        if(isShown) ballViews[i]->SetData(balls[1 + i]);
    }
}

}
