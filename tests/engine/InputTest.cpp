#include "engine/Button.h"
#include "engine/Camera.h"
#include "engine/ScrollView.h"
#include "engine/TextInput.h"
#include "tests/support/ScreenStage.h"
#include <SDL2/SDL.h>

using namespace engine;

namespace {

class Input : public ScreenStage {
protected:
    std::string Hit(Vector2 at)
    {
        auto object = screen.ObjectAt(at);
        return object ? object->Name() : "nothing";
    }
    Ref<Panel> AddPanel(const std::string& name, int depth)
    {
        auto made = world.Create(name)->Add<Panel>();
        made->SetDepth(depth);
        return made;
    }
};

TEST_F(Input, AFingerMeetsTheTopmostThatIsSeen)
{
    auto ground = Put<Button>("ground", {0, 0}, {1000, 800}, -100);
    auto front = Put<Button>("front", {50, 0}, {200, 200}, 3);
    Put<Button>("behind", {0, 0}, {200, 200});
    Put("cover", {0, 0}, {1000, 800}, 9); // can't be touched
    EXPECT_EQ(Hit({20, 0}), "front");
    EXPECT_EQ(Hit({-90, 0}), "behind");
    EXPECT_EQ(Hit({400, 300}), "ground");
    EXPECT_EQ(Hit({600, 0}), "nothing");
    front->Get<Widget>()->SetAlpha(0);
    EXPECT_EQ(Hit({20, 0}), "behind");
    front->Get<Widget>()->SetAlpha(1);
    front->Get<Collider>()->SetEnabled(false);
    EXPECT_EQ(Hit({20, 0}), "behind");

    auto popup = AddPanel("popup", 5);
    Put<Button>("answer", {0, 0}, {300, 100}, -200, &popup->Owner());
    EXPECT_EQ(Hit({20, 0}), "answer") << "a panel in front comes before any depth behind it";
    panel->SetSortingOrder(1);
    panel->SetUsesSortingOrder(true);
    EXPECT_EQ(Hit({20, 0}), "behind");
    ground->SetActive(false);
    panel->Owner().SetLayer(Layers::Hidden);
    EXPECT_EQ(Hit({20, 0}), "answer");
    popup->Owner().SetScale(0);
    EXPECT_EQ(Hit({0, 0}), "nothing");
}

TEST_F(Input, ASmallThingIsAsLargeAsAFingertip)
{
    Put<Button>("card", {0, 0}, {800, 600});
    auto row = Put<Button>("row", {0, 0}, {700, 100}, 1);
    Put<Button>("info", {300, 0}, {30, 30}, 2, &row->Owner());
    Put<Button>("left", {-100, 200}, {50, 50}, 1);
    Put<Button>("right", {-40, 200}, {50, 50}, 1);
    EXPECT_EQ(Hit({260, 40}), "info") << "beside it, on the row that carries it";
    EXPECT_EQ(Hit({240, 0}), "row");
    EXPECT_EQ(Hit({-80, 200}), "left") << "its own middle, not the other's edge";
    EXPECT_EQ(Hit({-60, 200}), "right");
    EXPECT_EQ(Hit({-40, 245}), "right");
    EXPECT_EQ(Hit({100, 200}), "card");
}

TEST_F(Input, WhatIsClippedCantBeTouchedAndAScrolledWindowStays)
{
    auto inner = world.Create("inner", &panel->Owner());
    inner->Add<Panel>();
    Put<Button>("button", {300, 0}, {200, 100}, 0, inner);
    panel->SetClipping(Clipping::Hard);
    panel->SetBaseClipRegion({0, 0}, {400, 400});
    EXPECT_EQ(Hit({300, 0}), "nothing");
    panel->Owner().SetPosition({-300, 0});
    panel->SetClipOffset({300, 0});
    EXPECT_EQ(Hit({0, 0}), "button");
}

TEST_F(Input, CamerasDecideWhatIsInFront)
{
    auto overlay = AddPanel("overlay", -50);
    overlay->Owner().SetLayer(Layers::Index("LoadingScreen"));
    Put<Button>("below", {0, 0});
    Put<Button>("above", {0, 0}, {200, 100}, 0, &overlay->Owner());
    EXPECT_EQ(Hit({0, 0}), "below");
    auto game = world.Create("game")->Add<Camera>(), late = world.Create("late")->Add<Camera>();
    game->SetLayers({"Default"});
    late->SetLayers({"LoadingScreen"});
    late->depth = 1;
    EXPECT_EQ(Hit({0, 0}), "above");
    late->SetEnabled(false);
    EXPECT_EQ(Hit({0, 0}), "below");
    EXPECT_EQ(game->WorldToViewport({1280, -720}), (Vector2{1, 0}));
}

TEST_F(Input, ATapStaysInItsPlace)
{
    struct Watcher : Object {
        std::string seen;
        void Press(SceneObject*, bool down) { seen += down ? "down " : "up "; }
        void Click(SceneObject*) { seen += "click "; }
        void Double(SceneObject*) { seen += "double "; }
    } watcher;
    screen.ObjectPressed.Add(&watcher, &Watcher::Press);
    screen.ObjectClicked.Add(&watcher, &Watcher::Click);
    screen.ObjectDoubleClicked.Add(&watcher, &Watcher::Double);
    auto button = Put<TouchTrigger>("button", {0, 0}, {400, 400});
    Counter presses, releases, clicks;
    button->press.Add(&presses, &Counter::Count);
    button->release.Add(&releases, &Counter::Count);
    button->click.Add(&clicks, &Counter::Count);

    auto touch = [&](std::vector<Vector2> way) {
        screen.Press(way[0]);
        for(auto& at : way) screen.MoveTo(at);
        screen.Release();
        Pass(1);
        return std::exchange(watcher.seen, "");
    };
    EXPECT_EQ(touch({{0, 0}, {30, 30}}), "down up click ");
    EXPECT_EQ(touch({{0, 0}, {90, 0}, {0, 0}}), "down up ") << "a swipe that came back";
    EXPECT_EQ(touch({{190, 0}, {250, 0}}), "down up ") << "it slid off";
    EXPECT_EQ(touch({{900, 0}}), "");
    EXPECT_EQ(presses.count, 3);
    EXPECT_EQ(releases.count, 3);
    EXPECT_EQ(clicks.count, 1);

    for(int i = 0; i < 3; ++i) screen.Press({0, 0}), screen.Release();
    EXPECT_EQ(std::exchange(watcher.seen, ""), "down up click down up click double down up click ");
    Pass(1);

    screen.Press({0, 0});
    screen.SetIgnoresInput(true);
    screen.Release();
    EXPECT_EQ(touch({{0, 0}}), "down up ") << "what was held comes up, and taps nothing";
    screen.SetIgnoresInput(false);
    EXPECT_EQ(touch({{0, 0}}), "down up click ");

    screen.Press({0, 0});
    button->SetActive(false);
    screen.Release();
    EXPECT_EQ(watcher.seen, "down up ");
}

TEST_F(Input, AClickMayDestroyEverything)
{
    struct Closer : Object {
        Ref<Panel> panel;
        void Close() { panel->Destroy(); }
    } closer;
    closer.panel = panel;
    Put<Button>("close", {0, 0})->click.Add(&closer, &Closer::Close);
    Tap({0, 0});
    EXPECT_FALSE(panel);
    EXPECT_EQ(Button::Executing(), nullptr);
    Tap({0, 0});
}

TEST_F(Input, WhoTapsTwiceByHabitHitsNothingNew)
{
    struct Opener : Object {
        Ref<SceneObject> window;
        void Open() { window->SetActive(true); }
    } opener;
    Counter bought, beside;
    auto buy = Put<Button>("buy", {0, 0}, {200, 100}, 5);
    buy->click.Add(&bought, &Counter::Count);
    opener.window = &buy->Owner();
    buy->SetActive(false);
    Put<Button>("door", {0, 0})->click.Add(&opener, &Opener::Open);
    Put<Button>("beside", {0, 100})->click.Add(&beside, &Counter::Count);

    Tap({0, 40});
    for(float x : {0.f, 90.f}) { // some tap three times, and carelessly
        Pass(0.25);
        screen.Press({x, 30});
        Pass(0.1);
        screen.Release();
    }
    EXPECT_EQ(bought.count, 0);
    Pass(0.3);
    for(int i = 0; i < 3; ++i) Tap({0, 30});
    EXPECT_EQ(bought.count, 3) << "he has seen it, and taps as quickly as he likes";
    Tap({0, 60});
    EXPECT_EQ(beside.count, 1) << "two quick fingers";
}

TEST_F(Input, WhoDrumsOnWhatIsAboutToComeGetsIt)
{
    Counter claimed;
    auto cover = Put<TouchTrigger>("cover", {0, 0}, {200, 100}, 5);
    Put<Button>("claim", {0, 0})->click.Add(&claimed, &Counter::Count);
    for(int i = 0; i < 10; ++i) {
        if(i == 5) cover->Owner().Destroy();
        Tap({0, 0});
        Pass(0.2);
    }
    EXPECT_GE(claimed.count, 3);

    Counter rewarded;
    Pass(5);
    Put<Button>("reward", {0, 0}, {200, 100}, 5)->click.Add(&rewarded, &Counter::Count);
    Pass(0.1);
    Tap({0, 0});
    EXPECT_EQ(rewarded.count, 1) << "he has watched the countdown";
}

TEST_F(Input, NobodyTapsWhatHeHasntSeenYet)
{
    screen.patience = 20;
    Counter bought;
    Put<Button>("buy", {0, 0})->click.Add(&bought, &Counter::Count);
    Frames(2);
    screen.Press({0, 0});
    screen.Release();
    EXPECT_EQ(bought.count, 0) << "the finger came down while the button was being drawn";
    Frames(1);
    Tap({0, 0});
    EXPECT_EQ(bought.count, 1);
    screen.patience = 0;
}

TEST_F(Input, AFingerStopsARunningListAndTapsNothing)
{
    auto view = world.Create("view");
    view->Add<Panel>()->SetBaseClipRegion({0, 0}, {1000, 400});
    Counter taps;
    for(int i = 0; i < 20; ++i) Put<Button>("card", {i * 300.f, 0}, {280, 300}, 0, view)->click.Add(&taps, &Counter::Count);
    auto list = view->Add<ScrollView>();
    Frames(1);
    list->ResetPosition();
    Tap({0, 0});
    EXPECT_EQ(taps.count, 1);
    screen.Press({200, 0});
    for(int i = 1; i < 6; ++i) Frames(1), screen.MoveTo({200 - i * 60.f, 0});
    Frames(1);
    screen.Release();
    Frames(3);
    EXPECT_LT(list->CurrentMomentum().x, -200);
    Tap({0, 0});
    EXPECT_EQ(list->CurrentMomentum(), Vector2());
    EXPECT_EQ(taps.count, 1);
    Tap({0, 0});
    EXPECT_EQ(taps.count, 2);
}

// The system's events, as the window receives them.
class Device : public Input {
protected:
    Device() { SDL_InitSubSystem(SDL_INIT_EVENTS); }
    ~Device() override
    {
        SDL_FlushEvents(SDL_FIRSTEVENT, SDL_LASTEVENT);
        SDL_QuitSubSystem(SDL_INIT_EVENTS);
    }

    void Mouse(SDL_EventType type, int x, int y)
    {
        SDL_Event event{};
        event.type = type;
        if(type == SDL_MOUSEMOTION) event.motion.x = x, event.motion.y = y;
        else event.button.x = x, event.button.y = y, event.button.button = SDL_BUTTON_LEFT;
        SDL_PushEvent(&event);
    }
    void Key(int key, int modifiers = 0)
    {
        for(auto type : {SDL_KEYDOWN, SDL_KEYUP}) {
            SDL_Event event{};
            event.type = type;
            event.key.keysym.sym = key, event.key.keysym.mod = Uint16(modifiers);
            SDL_PushEvent(&event);
        }
        Frames(1);
    }
};

TEST_F(Device, TheMouseIsTheFinger)
{
    Counter taps;
    Put<Button>("corner", {1180, 620})->click.Add(&taps, &Counter::Count);
    Mouse(SDL_MOUSEBUTTONDOWN, 1240, 40);
    Mouse(SDL_MOUSEMOTION, 1235, 45);
    Mouse(SDL_MOUSEBUTTONUP, 1235, 45);
    Frames(1);
    EXPECT_EQ(taps.count, 1);
    EXPECT_EQ(screen.TouchPosition(), (Vector2{1190, 630}));
}

TEST_F(Device, TapsThatHaveGatheredComeOneByOne)
{
    Counter taps;
    Put<Button>("buy", {0, 0})->click.Add(&taps, &Counter::Count);
    for(int i = 0; i < 3; ++i) {
        Mouse(SDL_MOUSEBUTTONDOWN, 640, 360);
        Mouse(SDL_MOUSEBUTTONUP, 640, 360);
    }
    Frames(1);
    EXPECT_EQ(taps.count, 1) << "what it opens comes before the next one";
    Frames(5);
    EXPECT_EQ(taps.count, 3);
}

TEST_F(Device, AnyWindowShowsAPhonesScreen)
{
    struct Case { Vector2 window, units; int x, y; Vector2 touched; };
    for(auto& [size, units, x, y, touched] : {
        Case{{1280, 720}, {2560, 1440}, 0, 0, {-1280, 720}},
        Case{{1560, 720}, {3120, 1440}, 780, 360, {0, 0}},
        Case{{1000, 1000}, {1920, 1440}, 1000, 125, {960, 720}},
        Case{{3200, 900}, {3200, 1440}, 600, 900, {-1600, -720}},
    }) {
        screen.SetPixelSize(size);
        EXPECT_NEAR(screen.Size().x, units.x, 0.01);
        EXPECT_EQ(screen.Size().y, units.y);
        Mouse(SDL_MOUSEMOTION, x, y);
        Frames(1);
        EXPECT_LT((screen.TouchPosition() - touched).Length(), 0.01f) << size.x;
    }
}

TEST_F(Device, EscapeIsTheBackKeyUnlessItLeavesALine)
{
    auto input = Make(R"(<TextInput also="Widget" text="Anna"><Label name="label" size="500 60"/></TextInput>)")->Get<TextInput>();
    Key(SDLK_ESCAPE);
    EXPECT_TRUE(screen.IsBackKeyReleased());
    input->Focus();
    Key(SDLK_a, KMOD_LCTRL);
    Key(SDLK_BACKSPACE);
    EXPECT_EQ(input->Text(), "");
    Key(SDLK_ESCAPE);
    EXPECT_FALSE(screen.IsBackKeyReleased());
    EXPECT_FALSE(input->IsFocused());
    Key(SDLK_ESCAPE);
    EXPECT_TRUE(screen.IsBackKeyReleased());
}

TEST_F(Device, AWindowOutOfSightIsAPausedGame)
{
    struct Sleeper : Component {
        std::string heard;
        void OnApplicationPause(bool paused) override { heard += paused ? "sleeps " : "wakes "; }
    };
    auto sleeper = world.Create("sleeper")->Add<Sleeper>();
    for(auto what : {SDL_WINDOWEVENT_SHOWN, SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_HIDDEN, SDL_WINDOWEVENT_RESTORED}) {
        SDL_Event event{};
        event.type = SDL_WINDOWEVENT;
        event.window.event = what;
        SDL_PushEvent(&event);
    }
    Frames(1);
    EXPECT_EQ(sleeper->heard, "sleeps wakes ");
}

TEST_F(Input, TheBackKeyCountsForOneFrame)
{
    screen.ReleaseBackKey();
    EXPECT_FALSE(screen.IsBackKeyReleased());
    Frames(1);
    EXPECT_TRUE(screen.IsBackKeyReleased());
    Frames(1);
    EXPECT_FALSE(screen.IsBackKeyReleased());
}

}
