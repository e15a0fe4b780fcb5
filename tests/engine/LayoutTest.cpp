#include "engine/DragItem.h"
#include "engine/Grid.h"
#include "engine/Panel.h"
#include "engine/Screen.h"
#include "engine/ScrollView.h"
#include "engine/Sprite.h"
#include "tests/support/Stage.h"

using namespace engine;

namespace {

class Layout : public Stage {
protected:
    Layout()
    {
        screen.Open();
        screen.SetPixelSize({1280, 720});
    }
    Ref<SceneObject> Box(Ref<SceneObject> parent, Vector2 size, const std::string& name = "box")
    {
        auto box = world.Create(name, parent);
        box->Add<Widget>()->SetSize(size);
        return box;
    }
    // A list of ten cards, each 200 wide, of which 600 are visible.
    Ref<ScrollView> Strip()
    {
        auto view = world.Create("view");
        view->Add<Panel>()->SetClipping(Clipping::Hard);
        view->Get<Panel>()->SetBaseClipRegion({0, 0}, {600, 300});
        auto grid = world.Create("grid", view);
        for(int i = 0; i < 10; ++i) Box(grid, {200, 200}, std::to_string(i));
        grid->Add<Grid>();
        grid->Add<CentreOnChild>()->SetEnabled(false);
        auto scrollView = view->Add<ScrollView>();
        Frames(1);
        scrollView->ResetPosition();
        return scrollView;
    }
    void Push(Vector2 from, Vector2 to, int frames)
    {
        screen.Press(from);
        for(int i = 1; i <= frames; ++i) {
            Frames(1);
            screen.MoveTo(from + (to - from) * (float(i) / float(frames)));
        }
        Frames(1);
        screen.Release();
    }
};

TEST_F(Layout, AStripFollowsTheFingerRunsOnAndComesBack)
{
    auto view = Strip();
    float start = view->Owner().Position().x;
    Push({200, 0}, {0, 0}, 10);
    EXPECT_NEAR(view->Owner().Position().x, start - 200, 0.5);
    EXPECT_LT(view->CurrentMomentum().x, -100);
    Pass(3);
    EXPECT_EQ(view->CurrentMomentum(), Vector2());
    EXPECT_LT(view->Owner().Position().x, start - 250);
    EXPECT_NEAR(view->Owner().Position().x, -view->GetPanel().ClipOffset().x, 0.01) << "the window stays where it is";

    Push({-200, 0}, {2000, 0}, 5);
    Pass(3);
    EXPECT_NEAR(view->Owner().Position().x, start, 1) << "it ends where it begins";
}

// A released list goes on at the same speed: in the middle, into its end, and towards the child that it will centre.
TEST_F(Layout, NothingJerksWhenTheFingerLetsGo)
{
    struct Case { const char* where; float way; bool centres; };
    for(auto& [where, way, centres] : {Case{"in the open", -300, false}, {"into the end", 300, false}, {"towards a child", -300, true}}) {
        auto view = Strip();
        view->GetBelow<CentreOnChild>()->SetEnabled(centres);
        Push({0, 0}, {way, 0}, 10); // 30 per frame
        float at = view->Owner().Position().x, speed = way > 0 ? 12 : -30, hardest = 0;
        for(int i = 0; i < 180; ++i) {
            Frames(1);
            float next = view->Owner().Position().x, now = next - std::exchange(at, next);
            hardest = std::max(hardest, std::abs(now - std::exchange(speed, now)));
        }
        EXPECT_LT(hardest, 8) << where;
        EXPECT_NEAR(speed, 0, 0.01) << where;
        view->Destroy();
        Frames(1);
    }
}

TEST_F(Layout, OneChildComesToTheMiddle)
{
    auto view = Strip();
    auto centring = view->GetBelow<CentreOnChild>();
    centring->SetEnabled(true);
    Push({200, 0}, {-110, 0}, 60);
    Pass(2);
    ASSERT_TRUE(centring->CentredObject());
    EXPECT_NEAR(centring->CentredObject()->WorldPosition().x, 0, 1);
    centring->CentreOn(view->Owner().Find("7"), true);
    EXPECT_NEAR(view->Owner().Find("7")->WorldPosition().x, 0, 0.1);
    for(int i = 0; i < 20; ++i) { // one swipe on a touchpad
        view->OnWheel({0, -0.1f});
        Frames(1);
    }
    Pass(2);
    EXPECT_NEAR(view->Owner().Find("8")->WorldPosition().x, 0, 1);
}

TEST_F(Layout, GridsAndTablesLeaveNoGapForWhoIsAway)
{
    auto grid = world.Create("grid");
    std::vector<Ref<SceneObject>> boxes;
    for(int i = 0; i < 5; ++i) boxes.push_back(Box(grid, {100, 100}));
    boxes[1]->SetActive(false);
    auto cells = grid->Add<Grid>();
    cells->SetPerLine(2);
    cells->Reposition();
    EXPECT_EQ(Vector2(boxes[2]->Position()), (Vector2{200, 0}));
    EXPECT_EQ(Vector2(boxes[3]->Position()), (Vector2{0, -200}));

    auto table = world.Create("table");
    auto first = Box(table, {300, 50}), away = Box(table, {300, 999}), last = Box(table, {100, 80});
    away->SetActive(false);
    table->Add<Table>()->Reposition();
    EXPECT_EQ(Vector2(first->Position()), (Vector2{150, -25}));
    EXPECT_EQ(Vector2(last->Position()), (Vector2{50, -90}));
}

TEST_F(Layout, WhatIsHeldAtASideStaysThereOnEveryScreen)
{
    auto corner = world.Create("corner");
    auto anchor = corner->Add<Anchor>();
    anchor->SetSide(Pivot::TopRight, {-100, -50});
    EXPECT_EQ(Vector2(corner->WorldPosition()), (Vector2{1180, 670}));
    screen.SetPixelSize({1560, 720});
    EXPECT_EQ(Vector2(corner->WorldPosition()), (Vector2{1460, 670}));
}

struct Ball : DragItem {
    std::vector<std::string> droppedOn;
    void OnDragDropRelease(Ref<SceneObject> surface) override { droppedOn.push_back(surface ? surface->Name() : "nothing"); }
};

// Creates a new ball when the player drags from here.
struct Source : DragItem {
    Ref<Ball> made;
    void OnDragDropStart() override
    {
        auto object = world.Create("ball", Owner().Parent());
        object->SetPosition(Owner().Position());
        object->Add<Widget>();
        object->Add<Collider>();
        made = object->Add<Ball>();
        HandOver(made);
    }
};

TEST_F(Layout, AFingerThatNeverLiftsPullsANewBallOntoACell)
{
    auto table = world.Create("table");
    table->Add<Panel>();
    auto source = Box(table, {100, 100}, "source"), cell = Box(table, {200, 200}, "cell");
    source->SetPosition({-600, 0});
    cell->SetPosition({600, 0});
    source->Add<Collider>();
    cell->Add<Collider>();
    auto balls = source->Add<Source>();
    Frames(1);

    for(auto& [to, surface] : std::vector<std::pair<Vector2, std::string>>{{{620, 10}, "cell"}, {{0, 500}, "nothing"}}) {
        Push({-600, 0}, to, 10);
        ASSERT_TRUE(balls->made);
        EXPECT_EQ(Vector2(balls->made->Owner().Position()), to) << "it stays under the finger";
        EXPECT_EQ(balls->made->droppedOn, std::vector{surface});
        EXPECT_EQ(source->Position().x, -600);
        balls->made->Destroy();
        Frames(1);
    }

    screen.Press({-600, 0});
    screen.MoveTo({600, 0});
    balls->made->SetActive(false); // the round is over
    screen.Release();
    EXPECT_TRUE(balls->made->droppedOn.empty());
}

}
