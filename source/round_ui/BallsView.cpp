#include "round_ui/BallsView.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Tween.h"

namespace bingo {

REGISTER(BallsView);

namespace {
constexpr float Apart = 164;
}

// A magic ball shows who has thrown it.
void BallsView::ShowCaller(SceneObject& caller, const BallData& ball)
{
    caller.SetActive(ball.MagicBall && ball.User);
    if(ball.User) caller.Get<Sprite>()->SetPicture(ball.User->AvatarUrl);
}

void BallsView::SetCompact(bool value)
{
    first = value ? -498 : -760;
    mostBalls = value ? 7 : 10;
    newest->SetPosition(value ? Vector3(-776, 610) : Vector3(-1070, 560));
    size = value ? 0.6f : 1;
    newest->SetScale(size);
    for(std::size_t i = 0; i < balls.size(); ++i) balls[i]->SetPosition({first + float(i) * Apart, 0});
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
        ShowCaller(*object->Find("caller"), *last);
        object->SetPosition({first - Apart, 0});
        balls.insert(balls.begin(), object);
    }
    for(std::size_t i = 0; i < balls.size(); ++i) PositionTween::Begin(*balls[i], 0.35f, {first + float(i) * Apart, 0})->SetEase(Ease::Out);
    if(balls.size() > mostBalls) {
        balls.back()->Destroy();
        balls.pop_back();
    }

    last = ball;
    AudioManager::PlaySound("BallCalled", 0.6f); // under the caller's voice
    newest->SetActive(true);
    ShowCaller(*newestCaller, ball);
    newestBall->SetPicture(ball.MagicBall ? "magic_ball" : "ball_" + ball.Name());
    auto name = ball.Name();
    newestLetter->SetText(std::string(1, char(std::toupper(name.front()))));
    newestNumber->SetText(std::to_string(ball.Number));
    newest->SetScale(size / 2);
    ScaleTween::Begin(*newest, 0.3f, {size, size, 1})->SetEase(Ease::Back);
}

}
