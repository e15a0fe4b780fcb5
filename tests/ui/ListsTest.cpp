/*
 * Tests scrolling lists, page buttons, countdowns and stock displays by building small widget
 * trees from markup and driving them with simulated fingers and time. A test makes its tree, lets
 * a frame or more go by so that the widgets can set themselves up, then acts and compares what is
 * visible. Finger input goes through the shared screen, and time through the shared clocks, whose
 * scale one test changes and puts back. The fixtures remove the "test" template pack when they
 * end, so that the next test starts without it.
 */
#include "core/ITimeProvider.h"
#include "engine/Clocks.h"
#include "tests/model/Profile.h"
#include "tests/support/NamesList.h"
#include "tests/support/ScreenStage.h"
#include "ui/PowerupView.h"
#include "ui/ScrollButtons.h"
#include "ui/WidgetHelpers.h"

using namespace bingo;

namespace {

class Lists : public ScreenStage {
protected:
    ~Lists() override { Templates::RemovePack("test"); }

    Ref<NamesList> Friends()
    {
        auto list = Make(NamesList::Markup)->Get<NamesList>();
        // The list gets one frame before a test adds rows to it.
        Frames(1);
        return list;
    }
};

TEST_F(Lists, AThousandFriendsAreShownByADozenViews)
{
    auto list = Friends();
    std::vector<std::string> names;
    // Far more rows than fit the window, so the small view count checked below can only come from
    // views that are used again for other rows.
    for(int i = 0; i < 1000; ++i) names.push_back(fmt::format("Friend {}", i));
    list->AddItems(names);
    list->ResetScrollView();
    Frames(1);
    EXPECT_TRUE(list->Seen().contains("Friend 0"));
    EXPECT_TRUE(list->IsContentSizeBiggerViewSize());

    screen.Press({0, -300});
    // The finger goes up by 30 a frame, from -300 to 8700, so the content is dragged 9000 in all.
    // A frame after each move lets the list swap its rows on the way, as it would under a real
    // finger.
    for(int i = 1; i <= 300; ++i) {
        screen.MoveTo({0, -300 + float(i) * 30});
        Frames(1);
    }
    EXPECT_TRUE(list->Seen().contains("Friend 92")) << "it follows the finger";
    screen.Release();
    // Leaves time for the movement after the release to end. The window must still be filled then,
    // and not have run past the rows.
    Pass(3);
    EXPECT_GE(list->Seen().size(), 8u);
    EXPECT_LE(list->ViewsCount(), 14u);

    // The filter ignores case and finds text anywhere in a name: "Friend 99" and "Friend 990" to
    // "Friend 999" make 11. An empty filter brings all rows back.
    list->ApplyFilter("FRIEND 99");
    EXPECT_EQ(list->GetActiveItemsCount(), 11);
    list->ApplyFilter("");
    EXPECT_EQ(list->GetActiveItemsCount(), 1000);
}

TEST_F(Lists, RowsComeAndGoWithoutNewViews)
{
    auto list = Friends();
    list->AddItems({"Anna", "Joanne", "Bob"});
    list->ResetScrollView();
    Frames(1);
    EXPECT_EQ(list->Seen(), (std::set<std::string>{"Anna", "Joanne", "Bob"}));
    EXPECT_FALSE(list->IsContentSizeBiggerViewSize());

    // "Joanne" stays because "ann" is inside it. No frame passes before the check, so the filter
    // has to act at once.
    list->ApplyFilter("Ann");
    EXPECT_EQ(list->Seen(), (std::set<std::string>{"Anna", "Joanne"}));
    list->ApplyFilter("");
    // Removing a name that isn't in the list must leave the other rows as they are.
    list->RemoveItem("Nobody");
    list->RemoveItem("Joanne");
    Frames(1);
    EXPECT_EQ(list->Seen(), (std::set<std::string>{"Anna", "Bob"}));

    // Twenty equal names are added and cleared within one frame. The content size has to shrink in
    // the same frame, before any redraw, and three views must still be enough at the end.
    list->AddItems(std::vector<std::string>(20, "Anna"));
    list->Clear();
    list->AddItems({"Carl", "Dora", "Emil"});
    EXPECT_FALSE(list->IsContentSizeBiggerViewSize()) << "the former rows take no room any more";
    Frames(2);
    EXPECT_EQ(list->Seen(), (std::set<std::string>{"Carl", "Dora", "Emil"}));
    EXPECT_EQ(list->ViewsCount(), 3u);
}

// ---- Pages

TEST_F(Lists, ArrowsAndDotsLeafThroughPages)
{
    // Each page is as wide as the window, 600, so exactly one is seen at a time. The toggle
    // template provides the dots, and the arrows stand at -500 and 500, where the taps below aim.
    auto screenObject = Make(R"(<ScrollButtons scrollView="window" centring="pages">
        <Panel name="window" also="ScrollView" movement="Horizontal" clipping="Hard" clipSize="600 400" horizontalBar="scrollBar">
            <Grid name="pages" also="CentreOnChild" cellWidth="600" cellHeight="400">
                <Widget name="0" size="600 400"/><Widget name="1" size="600 400"/><Widget name="2" size="600 400"/>
            </Grid>
        </Panel>
        <Widget name="scrollBar" also="ProgressBar" at="0 -400"/>
        <Widget name="leftButton" also="Button" at="-500 0"/>
        <Widget name="rightButton" also="Button" at="500 0"/>
        <Grid name="togglesParent" at="0 -300" cellWidth="100"/>
        <toggleTemplate><Widget also="Toggle" group="7" size="90 90"/></toggleTemplate>
    </ScrollButtons>)");
    auto buttons = screenObject->Get<ScrollButtons>();
    Frames(2);
    auto left = screenObject->Find("leftButton"), right = screenObject->Find("rightButton"), dots = screenObject->Find("togglesParent");
    // Sums up the state in a short text: a digit for each dot, 1 for the lit one, then the arrows
    // that are shown. "010 <>" is the second of three pages, with a way to go on both sides; the
    // first page has no left arrow and the last no right one.
    auto page = [&] {
        std::string on;
        for(auto& toggle : dots->GetAllBelow<Toggle>()) on += toggle->Value() ? '1' : '0';
        return fmt::format("{} {}{}", on, left->IsActiveSelf() ? "<" : "", right->IsActiveSelf() ? ">" : "");
    };
    EXPECT_EQ(page(), "100 >");
    Tap({500, 0});
    Pass(2);
    EXPECT_EQ(page(), "010 <>");
    // The third dot leads straight to its page. It is tapped where the grid has put it, so the
    // test needs no fixed coordinates.
    Tap(dots->Children()[2]->WorldPosition());
    Pass(2);
    EXPECT_EQ(page(), "001 <");
    EXPECT_NEAR(screenObject->Find("pages")->Find("2")->WorldPosition().x, 0, 1);
    // A page number below the first is taken as the first page.
    buttons->CenterImmediately(-5);
    Pass(2);
    EXPECT_EQ(page(), "100 >");
    // No time passes between this call and the check, so the page has to be in place when the call
    // returns.
    UICenterOnChildExtensions::CenterOnImmediate(screenObject->Find("pages")->Get<CentreOnChild>(), screenObject->Find("1"));
    EXPECT_NEAR(screenObject->Find("1")->WorldPosition().x, 0, 0.1);
}

// ---- Countdowns

struct Watch : Object, ITimeProvider {
    // Follows the real clock, which goes on while the game's time scale is 0. The added hundredth
    // keeps a sum that falls just short of a whole second from being cut down: 2.995 gives 1003
    // and not 1002.
    std::int64_t GetUtcTime() const override { return 1000 + std::int64_t(clocks.Real() + 0.01); }
    std::int64_t GetNextLocalDayTime() const override { return 0; }
    int GetTimeMD() const override { return 101; }
    int GetLocalDaysCount(std::int64_t) const override { return 0; }
};

TEST_F(Lists, ACountdownTicksWhileTheGameStandsStill)
{
    auto watch = New<Watch>();
    auto view = Make(R"(<PowerupViewWithTimer>
        <Object name="enabledView"/><Object name="disabledView"/><Label name="valueLabel"/></PowerupViewWithTimer>)");
    auto label = view->Find("valueLabel")->Get<Label>();
    auto timer = New<TimerController>(view->Find("enabledView"), view->Find("disabledView"), label, label, Ref<ITimeProvider>(watch));
    auto counter = New<Counter>();
    timer->Stopped.Add(counter.Get(), &Counter::Count);
    // Stops the game's time but not the real time that Watch reads. The clocks are shared by all
    // tests, so the scale has to be set back to 1 at the end.
    clocks.SetScale(0);
    // An end time that is already reached shows the disabled view at once. It doesn't raise
    // Stopped, as the count is still 0 when the loop below begins.
    timer->SetTime(watch->GetUtcTime());
    EXPECT_TRUE(view->Find("disabledView")->IsActive());

    timer->SetTime(watch->GetUtcTime() + 9);
    timer->SetTime(watch->GetUtcTime() + 3); // replaces the first
    std::string shown;
    // The rounds see 3, 2, 1, 0 and 0. In the fourth the label has reached 0 but Stopped hasn't
    // come; in the fifth it has come once. Each step is a little longer than a second, so that it
    // surely crosses into the next one.
    for(int i = 0; i < 5; ++i) {
        shown += label->Text().back();
        EXPECT_EQ(counter->count, i == 4) << i;
        Pass(1.02);
    }
    EXPECT_EQ(shown, "32100");
    EXPECT_TRUE(view->Find("disabledView")->IsActive());
    EXPECT_FALSE(view->Find("enabledView")->IsActive());
    // By now the replaced countdown of nine seconds would have ended as well. The count stays 1,
    // so it was really dropped.
    Pass(10);
    EXPECT_EQ(counter->count, 1);
    clocks.SetScale(1);
}

TEST_F(Lists, StocksAreShownAsNumbersOrSigns)
{
    auto view = Make(R"(<PowerupView><Object name="enabledView"/><Object name="disabledView"/><Label name="valueLabel"/></PowerupView>)");
    auto label = view->Find("valueLabel")->Get<Label>();
    // The largest 64-bit number stands for an endless stock and is shown as a sign. For 0 and
    // below only the choice of view is checked, not the text, because the disabled view is shown
    // then.
    for(auto& [value, text] : std::vector<std::pair<std::int64_t, std::string>>{
            {7, "7"}, {0, ""}, {-3, ""}, {std::numeric_limits<std::int64_t>::max(), "∞"}, {25'000, "25.00K"}}) {
        view->Get<PowerupView>()->SetValue(value);
        EXPECT_EQ(view->Find("enabledView")->IsActive(), value > 0);
        EXPECT_EQ(view->Find("disabledView")->IsActive(), value <= 0);
        if(value > 0) EXPECT_EQ(label->Text(), text);
    }
}

// Builds on Profile for the player whose stocks the header shows.
class ShopHeader : public Profile {
protected:
    ~ShopHeader() override { Templates::RemovePack("test"); }
};

TEST_F(ShopHeader, FollowsWhatThePlayerHas)
{
    std::string markup = "<ShopPowerupsView>";
    // Adds one child of the given kind for each name, all with the same three parts inside. The
    // closing tag of the header is added only when the pack is asked for the template.
    auto add = [&](const std::string& kind, const std::vector<std::string>& names) {
        for(auto& name : names)
            markup += fmt::format(R"(<{0} name="{1}"><Object name="enabledView"/><Object name="disabledView"/><Label name="valueLabel"/></{0}>)",
                kind, name);
    };
    add("PowerupViewWithTimer", {"daubHintsView", "autoDaubsView", "doublePuzzleView", "doubleXpView"});
    add("PowerupView", {"keysView", "extraTimeView", "magicBallsView"});
    // This pack gives the same markup for any path. It refers to the local string, so the header
    // has to be instantiated before the test body ends.
    Templates::AddPack("test", [&](const std::string&) { return markup + "</ShopPowerupsView>"; });
    auto header = Instantiate(Template<ShopPowerupsView>("test/header"));
    auto watch = New<Watch>();
    header->Initialize(Ref<ITimeProvider>(watch), header);
    auto text = [&](const char* name) { return header->Owner().Find(name)->Find("valueLabel")->Get<Label>()->Text(); };
    EXPECT_EQ(text("keysView"), "2");
    // The label is read without a frame in between, so the header has to follow the change of the
    // player's keys directly.
    player->SetKeys(7);
    EXPECT_EQ(text("keysView"), "7");
    // 90 seconds from the watch's present time are shown as 00:01:30. The header must use the same
    // watch, or the time left would differ.
    player->Purchases().AddX2XP(90, watch->GetUtcTime(), "", false, false, true);
    EXPECT_EQ(text("doubleXpView"), "00:01:30");
}

}
