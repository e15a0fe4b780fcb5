#include "engine/Panel.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "tests/support/Stage.h"

using namespace engine;

namespace {

class Tweens : public Stage {
protected:
    Ref<SceneObject> object = world.Create("thing");
    Counter heard;
    float X() const { return object->Position().x; }
};

TEST_F(Tweens, CarryAValueAndTellItsEndOnce)
{
    auto tween = PositionTween::Begin(*object, 1, {100, 0}, 0.5f);
    tween->Finished.Add(&heard, &Counter::Count);
    Pass(0.5);
    EXPECT_NEAR(X(), 0, 2);
    Pass(0.5);
    EXPECT_NEAR(X(), 50, 2);
    EXPECT_EQ(heard.count, 0);
    Pass(0.6);
    EXPECT_EQ(X(), 100);
    EXPECT_EQ(heard.count, 1);
    EXPECT_FALSE(tween->IsPlaying());

    // The next one begins at the object's position, and doesn't call the first one's listeners.
    EXPECT_EQ(PositionTween::Begin(*object, 1, {0, 0}), tween);
    Pass(1.1);
    EXPECT_EQ(X(), 0);
    EXPECT_EQ(heard.count, 1);
}

TEST_F(Tweens, CompleteNowEvenWhileTheyWaitToBegin)
{
    auto tween = PositionTween::Begin(*object, 1, {100, 0}, 5);
    tween->Finished.Add(&heard, &Counter::Count);
    tween->Complete();
    EXPECT_EQ(X(), 100);
    EXPECT_EQ(heard.count, 1);
    tween->Complete();
    Pass(7);
    EXPECT_EQ(heard.count, 1);
}

TEST_F(Tweens, WithoutDurationAreAtTheirEndAtOnceAndStillTellIt)
{
    auto tween = PositionTween::Begin(*object, 0, {100, 0});
    EXPECT_EQ(X(), 100);
    tween->Finished.Add(&heard, &Counter::Count); // added after Begin, as usual
    object->SetPosition({7, 0});
    Frames(2);
    EXPECT_EQ(heard.count, 1);
    EXPECT_EQ(X(), 7);
}

TEST_F(Tweens, FollowTheClockTheyWereGiven)
{
    clocks.SetScale(0);
    PositionTween::Begin(*object, 1, {100, 0})->SetUnscaled(true);
    auto still = ScaleTween::Begin(*object, 1, {2, 2, 1});
    Pass(1.1);
    EXPECT_EQ(X(), 100);
    EXPECT_EQ(object->Scale(), Vector3(1, 1, 1));
    clocks.SetScale(1);
    still->SetStyle(Tween::Style::PingPong);
    Pass(1);
    EXPECT_NEAR(object->Scale().x, 2, 0.05);
    Pass(1);
    EXPECT_NEAR(object->Scale().x, 1, 0.05);
    still->Stop();
    Pass(0.5);
    EXPECT_NEAR(object->Scale().x, 1, 0.05);
}

TEST_F(Tweens, FadeWhatAnObjectShows)
{
    auto widget = world.Create("widget")->Add<Widget>();
    auto below = world.Create("below", &widget->Owner())->Add<Widget>();
    AlphaTween::Begin(widget->Owner(), 1, 0);
    SizeTween::Begin(widget->Owner(), 1, {300, 200});
    ColourTween::Begin(below->Owner(), 1, {0, 0, 0, 255});
    Pass(0.5);
    EXPECT_NEAR(widget->Alpha(), 0.5, 0.05);
    EXPECT_NEAR(widget->Size().x, 200, 5);
    EXPECT_NEAR(below->GetColour().r, 128, 5);
    Pass(0.6);
    EXPECT_FALSE(below->IsVisible());
}

TEST_F(Tweens, PlayByThemselvesWhenTheirTemplateSaysSo)
{
    Templates::AddPack("test", [](const std::string&) {
        return R"(<Object also="PositionTween ScaleTween" PositionTween.to="0 12" PositionTween.duration="0.5" PositionTween.style="PingPong"
            ScaleTween.to="2 2" ScaleTween.enabled="false"/>)";
    });
    auto arrow = Instantiate(Template<>("test/arrow"));
    Pass(0.5);
    EXPECT_NEAR(arrow->Position().y, 12, 1);
    Pass(0.5);
    EXPECT_NEAR(arrow->Position().y, 0, 1);
    EXPECT_EQ(arrow->Scale().x, 1);
    arrow->Get<ScaleTween>()->PlayForward();
    Pass(1.1);
    EXPECT_EQ(arrow->Scale().x, 2);
    Templates::RemovePack("test");
}

TEST_F(Tweens, OvershootAndPassThroughPoints)
{
    PositionTween::Begin(*object, 1, {100, 0})->SetEase(Ease::Back);
    float farthest = 0;
    for(int i = 0; i < 70; ++i) Frames(1), farthest = std::max(farthest, X());
    EXPECT_GT(farthest, 105);
    EXPECT_EQ(X(), 100);

    std::vector<Vector3> points{{0, 0}, {100, 100}, {200, 0}};
    PathTween::Begin(*object, 1, points);
    float nearest = 1000;
    for(int i = 0; i < 70; ++i) Frames(1), nearest = std::min(nearest, (object->Position() - points[1]).SquaredLength());
    EXPECT_LT(nearest, 10);
    EXPECT_EQ(object->Position(), points[2]);

    for(auto ease : {Ease::Linear, Ease::In, Ease::Out, Ease::InOut, Ease::Back, Ease::Bounce, Ease::Hold}) {
        EXPECT_NEAR(Eased(ease, 0), 0, 1e-5);
        EXPECT_NEAR(Eased(ease, 1), 1, 1e-5);
    }
}

}
