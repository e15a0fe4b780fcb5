#include "round_ui/BallsView.h"
#include "engine/Class.h"
#include "engine/Tween.h"

namespace bingo {

REGISTER(BallsView);

namespace {
constexpr float First = -760, Apart = 164; // on the rail
}

void BallsView::Clear()
{
    for(auto& ball : balls) if(ball) ball->Destroy();
    balls.clear();
    last.reset();
    newest->SetActive(false);
}

void BallsView::CallNextNumber(const BallData& ball)
{
    if(last) {
        auto object = AddChild(ballPrefab, rail);
        object->Get<Sprite>()->SetPicture("ball_" + last->Name());
        object->GetBelow<Label>()->SetText(std::to_string(last->Number));
        object->SetPosition({First - Apart, 0});
        balls.insert(balls.begin(), object);
    }
    for(std::size_t i = 0; i < balls.size(); ++i) PositionTween::Begin(*balls[i], 0.35f, {First + float(i) * Apart, 0})->SetEase(Ease::Out);
    if(int(balls.size()) > MostBalls - 1) {
        balls.back()->Destroy();
        balls.pop_back();
    }

    last = ball;
    newest->SetActive(true);
    newestBall->SetPicture(ball.MagicBall ? "magic_ball" : "ball_" + ball.Name());
    auto name = ball.Name();
    newestLetter->SetText(std::string(1, char(std::toupper(name.front()))));
    newestNumber->SetText(std::to_string(ball.Number));
    newest->SetScale(0.5f);
    ScaleTween::Begin(*newest, 0.3f, {1, 1, 1})->SetEase(Ease::Back);
}

}
