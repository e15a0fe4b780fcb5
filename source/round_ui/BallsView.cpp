/*
 * Shows the called balls. CallNextNumber turns the previous ball into a small one at the start of
 * the rail, slides the others on and pops up the new one large. Lie fits the view between two
 * edges and works out how many balls the rail holds; the oldest ones beyond that number are
 * destroyed.
 */
#include "round_ui/BallsView.h"
#include "content/AvatarView.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Tween.h"

namespace bingo {

REGISTER(BingoBall);
REGISTER(BallsView);

void BingoBall::SetData(const BallData& ball)
{
    auto name = ball.Name();
    Get<Sprite>()->SetPicture(ball.MagicBall && !magicPicture.empty() ? magicPicture : "ball_" + name);
    number->SetText(std::to_string(ball.Number));
    if(letter) letter->SetText(std::string(1, char(std::toupper(name.front()))));
    caller->SetActive(ball.MagicBall && ball.User);
    if(ball.User) caller->Show(ball.User->AvatarUrl, ball.User->FrameUrl, ball.User->Country);
}

void BallsView::Lie(float left, float right, bool isSmall)
{
    plate->Owner().SetPosition({(left + right) / 2, 604});
    plate->SetSize({right - left, 224});
    float first = left + (isSmall ? 500 : 328);
    rail->SetPosition({first, 610});
    // With left 0, right 1280 and a large newest ball, first is 328 and 852 / 164 gives 5 whole
    // gaps, so 6 balls fit.
    mostBalls = std::size_t((right - 100 - first) / Apart) + 1;
    newest->SetPosition(isSmall ? Vector3(left + 330, 624) : Vector3(left + 18, 560));
    size = isSmall ? 0.6f : 1; // a small one leaves the letters below visible
    ScaleTween::Begin(*newest, 0, {size, size, 1}); // stops an animation of its size
    DropOldest();
}

void BallsView::Clear()
{
    for(auto& ball : balls) if(ball) ball->Destroy();
    balls.clear();
    // Otherwise the next call would put a ball from before the clearing on the rail.
    last.reset();
    newest->SetActive(false);
}

void BallsView::CallNextNumber(const BallData& ball)
{
    if(last) {
        auto next = AddChild(ballPrefab, rail);
        next->SetData(*last);
        // It starts one place before the rail and slides to 0 below, while the ball at index 2
        // goes to 328.
        next->Owner().SetPosition({-Apart, 0});
        balls.insert(balls.begin(), next);
    }
    for(std::size_t i = 0; i < balls.size(); ++i) PositionTween::Begin(balls[i]->Owner(), 0.35f, {float(i) * Apart, 0})->SetEase(Ease::Out);
    DropOldest();
    last = ball;
    ShowNewest(ball);
}

void BallsView::DropOldest()
{
    for(; balls.size() > mostBalls; balls.pop_back()) balls.back()->Destroy();
}

void BallsView::ShowNewest(const BallData& ball)
{
    AudioManager::PlaySound("BallCalled", 0.6f); // under the caller's voice
    newest->SetActive(true);
    newestBall->SetData(ball);
    newest->SetScale(size / 2);
    ScaleTween::Begin(*newest, 0.3f, {size, size, 1})->SetEase(Ease::Back);
}

}
