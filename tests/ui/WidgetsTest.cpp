/*
 * Tests widgets that place, scale or react: positions chosen by the shape of the screen, rows and
 * columns, swipes, and a button that fires on the press. Layouts are built from markup and their
 * resulting positions compared with worked-out numbers, while input goes through the simulated
 * screen. Some widgets answer within the call and others need a frame or some time, and the tests
 * wait only where that is so. The fixture removes the "test" pack at the end.
 */
#include "engine/Class.h"
#include "engine/Tween.h"
#include "tests/support/ScreenStage.h"
#include "ui/AspectRatio.h"
#include "ui/InputWidgets.h"
#include "ui/LayoutWidgets.h"
#include "ui/WidgetHelpers.h"

using namespace bingo;

namespace {

class UiWidgets : public ScreenStage {
protected:
    ~UiWidgets() override { Templates::RemovePack("test"); }
};

TEST_F(UiWidgets, ThingsStandWhereTheShapeOfTheScreenPutsThem)
{
    // Makes entries of which only the shape matters, so that a choice can be checked by its index.
    auto entries = [](std::vector<Vector2> shapes) {
        std::vector<FitPosition> made;
        for(auto shape : shapes) made.emplace_back().AspectRatio = shape;
        return made;
    };
    auto many = entries({{4, 3}, {16, 10}, {16, 9}, {1, 1}, {5, 4}, {3, 2}, {18.5, 9}, {19.5, 9}, {15, 9}});
    auto few = entries({{1.33f, 1}, {1.78f, 1}, {2.17f, 1}});
    struct Case { const std::vector<FitPosition>& entries; float factor; int chosen; };
    // The nearest shape isn't always the one chosen. 1.20 takes 4:3 at index 0, though 5:4 further
    // on is closer. 5 is wider than all and gets the widest, 19.5:9 at index 7. 1.79 still passes
    // for 1.78, but 1.80 goes on to 2.17.
    for(auto& [list, factor, chosen] : std::vector<Case>{
            {many, 1.78f, 2}, {many, 1.20f, 0}, {many, 5, 7}, {few, 1.79f, 1}, {few, 1.80f, 2}, {few, 2.13f, 2}}) {
        EXPECT_EQ(ChoosePosition(factor, list) - list.data(), chosen) << factor;
    }
    // A shape with no height gives no usable ratio, and with no other entry there is nothing to
    // choose.
    EXPECT_EQ(ChoosePosition(1.78f, entries({{16, 0}})), nullptr);

    auto made = Make(R"(<Sprite also="AspectRatioSpriteFitter">
        <fitPositions AspectRatio="16 9" LocalPosition="10 20" Scale="2 2 1"/><fitPositions AspectRatio="20 9" LocalPosition="30 20"/>
        <fitSpritePositions AspectRatio="16 9" spriteSize="120.9 80.5"/>
    </Sprite>)");
    EXPECT_EQ(Vector2(made->Position()), (Vector2{10, 20}));
    // Sprite sizes are cut to whole numbers: 120.9 by 80.5 becomes 120 by 80.
    EXPECT_EQ(made->Get<Sprite>()->Size(), (Vector2{120, 80}));
    // 1600 by 720 is 20:9. The object has to move when the size is set, as no frame passes before
    // the check.
    screen.SetPixelSize({1600, 720});
    EXPECT_EQ(Vector2(made->Position()), (Vector2{30, 20}));

    screen.SetPixelSize({1152, 720}); // 1.60
    auto between = Make(R"(<AspectRatioPosition interpolation="true">
        <positions AspectRatio="1.33 1" LocalPosition="0 0"/><positions AspectRatio="1.78 1" LocalPosition="45 0"/>
    </AspectRatioPosition>)")->Get<AspectRatioPosition>();
    // 1.60 lies 0.27 of the 0.45 between 1.33 and 1.78, which is 0.6, and 0.6 of 45 is 27. Without
    // interpolation the entry for 1.78 is taken whole.
    EXPECT_NEAR(between->Owner().Position().x, 27, 0.01);
    between->SetInterpolation(false);
    EXPECT_EQ(between->Owner().Position().x, 45);
    between->Owner().SetPosition({1, 1});
    // The choice hasn't changed, so the object is left where it was put by hand. With both flags
    // set, as below, it goes back to 45 within half a second.
    between->ChangePositions({}, false, false);
    EXPECT_EQ(between->Owner().Position().x, 1) << "it stands there already";
    between->ChangePositions({}, true, true);
    Pass(0.5);
    EXPECT_EQ(between->Owner().Position().x, 45);
}

TEST_F(UiWidgets, RowsColumnsAndScales)
{
    auto row = Make(R"(<GlobalGrid elements="a b c" startPosition="10" interval="50">
        <Object name="a"/><Object name="b" active="false" at="7 7"/><Object name="c"/></GlobalGrid>)");
    // The inactive element takes no place and isn't moved, so "c" comes second: 10 + 50 = 60.
    row->Get<GlobalGrid>()->Reposition();
    EXPECT_EQ(row->Find("a")->Position().x, 10);
    EXPECT_EQ(row->Find("b")->Position().x, 7);
    EXPECT_EQ(row->Find("c")->Position().x, 60);

    // Each row has 5 above and below it, so the column is 5 + 100 + 5 + 5 + 50 + 5 = 170 high.
    // Downwards the tops are at -5 and -115. A pivot at the bottom lifts both by 170 and one in
    // the middle by 85. Upwards the tops are at 5 + 100 = 105 and 115 + 50 = 165.
    for(auto& [settings, first, second] : std::vector<std::tuple<std::string, float, float>>{
            {"", -5, -115}, {"pivot='BottomLeft'", 165, 55}, {"pivot='Left'", 80, -30}, {"direction='Up'", 105, 165}}) {
        auto column = Make(fmt::format(R"(<UIVerticalTable padding="0 5" {}>
            <Widget name="a" at="3 0" pivot="Top" size="10 100"/><Widget name="b" pivot="Top" size="10 50"/></UIVerticalTable>)", settings));
        column->Get<Table>()->Reposition();
        EXPECT_EQ(Vector2(column->Find("a")->Position()), (Vector2{3, first})) << settings;
        EXPECT_EQ(column->Find("b")->Position().y, second) << settings;
    }

    // To match the reference the target needs 2 in width and 0.5 in height. The limit is 1 unless
    // maxScale raises it, so by width alone the first case stops at 1, and Fill stretches to 1 and
    // 0.5.
    for(auto& [settings, scale] : std::vector<std::pair<std::string, Vector3>>{
            {"", {1, 1, 1}}, {"maxScale='2'", {2, 2, 2}}, {"scaleMode='Height'", {0.5f, 0.5f, 0.5f}}, {"scaleMode='Fill'", {1, 0.5f, 1}},
            {"scaleMode='Min' maxScale='9'", {0.5f, 0.5f, 0.5f}}, {"scaleMode='Max' maxScale='9'", {2, 2, 2}}}) {
        auto scaler = Make(fmt::format(R"(<Scaler {}>
            <Widget name="reference" size="100 100"/><Widget name="target" size="50 200"/></Scaler>)", settings));
        Frames(1);
        EXPECT_EQ(scaler->Find("target")->Scale(), scale) << settings;
    }
}

TEST_F(UiWidgets, SwipesAreQuickAndLevel)
{
    // Something that takes touches has to lie under the finger; it is larger than any of the ways
    // below.
    Put<TouchTrigger>("ground", {}, {2000, 1000});
    auto left = New<Counter>(), right = New<Counter>();
    SwipeDetector::SwipeLeft().Add(left.Get(), &Counter::Count);
    SwipeDetector::SwipeRight().Add(right.Get(), &Counter::Count);
    struct Case { Vector2 way; double seconds; int left, right; };
    // A swipe goes at least 80 sideways, further sideways than up or down, and is quick: 0.4
    // seconds will do, 0.6 won't. So 80 by 79 counts, while 80 by 80 and 79 by 0 don't.
    for(auto& [way, seconds, toLeft, toRight] : std::vector<Case>{
            {{-100, -30}, 0.4, 1, 0}, {{-100, -30}, 0.6, 0, 0}, {{80, 80}, 0.1, 0, 0}, {{80, 79}, 0.1, 0, 1}, {{79, 0}, 0.1, 0, 0}}) {
        left->count = right->count = 0;
        screen.Press({});
        Pass(seconds);
        screen.MoveTo(way);
        screen.Release();
        EXPECT_EQ(left->count, toLeft) << way.x << " " << way.y;
        EXPECT_EQ(right->count, toRight) << way.x << " " << way.y;
    }
}

TEST_F(UiWidgets, AButtonThatAnswersAtOnceAnswersOnce)
{
    auto button = Put<PressedButton>("button", {});
    auto counter = New<Counter>();
    button->click.Add(counter.Get(), &Counter::Count);
    Frames(1);
    // The click comes with the press, and the release must not add a second.
    screen.Press({});
    EXPECT_EQ(counter->count, 1);
    screen.Release();
    EXPECT_EQ(counter->count, 1);
    WidgetUtility::DisableButton(button);
    // A disabled button ignores the whole tap. Once enabled again, a full press and release counts
    // as one.
    Tap({});
    EXPECT_EQ(counter->count, 1);
    WidgetUtility::EnableButton(button);
    Tap({});
    EXPECT_EQ(counter->count, 2);
}

}
