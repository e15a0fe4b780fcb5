#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/ProgressBar.h"
#include "engine/Screen.h"
#include "engine/TextInput.h"
#include "engine/Toggle.h"
#include "tests/support/Stage.h"
#include <SDL2/SDL_keycode.h>

using namespace engine;

namespace {

class Widgets : public Stage {
protected:
    Widgets()
    {
        screen.Open();
        screen.SetPixelSize({1280, 720});
        panel = world.Create("panel")->Add<Panel>();
    }
    template<class T> Ref<T> Put(const std::string& name, Vector2 at, Vector2 size = {200, 100}, int depth = 0)
    {
        auto object = world.Create(name, &panel->Owner());
        object->SetPosition(at);
        auto widget = object->template Get<Widget>();
        if constexpr(std::derived_from<T, Widget>) widget = object->template Add<T>();
        else widget = object->template Add<Widget>();
        widget->SetSize(size);
        widget->SetDepth(depth);
        if constexpr(std::derived_from<T, Widget>) return As<T>(widget);
        else return object->template Add<T>();
    }
    void Tap(Vector2 at)
    {
        screen.Press(at);
        Frames(1);
        screen.Release();
        Frames(1);
    }
    Ref<Panel> panel;
};

struct Counter : Object {
    int count = 0;
    void Count() { ++count; }
};

TEST_F(Widgets, ATapReachesTheTopmostThatIsSeen)
{
    Counter below, above;
    Put<Button>("below", {0, 0})->click.Add(&below, &Counter::Count);
    auto front = Put<Button>("above", {50, 0}, {200, 100}, 3);
    front->click.Add(&above, &Counter::Count);
    Tap({20, 0});
    EXPECT_EQ(above.count, 1);
    front->SetActive(false);
    Tap({20, 0});
    EXPECT_EQ(below.count, 1);
    Tap({-95, 45});
    EXPECT_EQ(below.count, 2);
    Tap({400, 0});
    screen.SetIgnoresInput(true);
    Tap({0, 0});
    screen.SetIgnoresInput(false);
    EXPECT_EQ(below.count, 2);
}

TEST_F(Widgets, AClippedPartCantBeTouchedAndAScrolledWindowStays)
{
    Counter taps;
    Put<Button>("button", {300, 0})->click.Add(&taps, &Counter::Count);
    panel->SetClipping(Clipping::Hard);
    panel->SetBaseClipRegion({0, 0}, {400, 400});
    Tap({300, 0});
    EXPECT_EQ(taps.count, 0);
    panel->Owner().SetPosition({-300, 0});
    panel->SetClipOffset({300, 0});
    Tap({0, 0});
    EXPECT_EQ(taps.count, 1);
}

TEST_F(Widgets, ASmallThingIsAsLargeAsAFingertip)
{
    Counter taps;
    Put<Button>("tiny", {0, 0}, {10, 10})->click.Add(&taps, &Counter::Count);
    Tap({40, -40});
    EXPECT_EQ(taps.count, 1);
}

TEST_F(Widgets, AClickMayDestroyEverything)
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

TEST_F(Widgets, OneOfAGroupIsOn)
{
    struct Listener : Object {
        std::string heard;
        void Hear() { heard += Toggle::Current()->Name() + (Toggle::Current()->Value() ? "+ " : "- "); }
    } listener;
    std::vector<Ref<Toggle>> toggles;
    for(auto name : {"a", "b"}) {
        toggles.push_back(Put<Toggle>(name, {toggles.size() * 300.f, 0}));
        toggles.back()->SetGroup(7);
        toggles.back()->changed.Add(&listener, &Listener::Hear);
    }
    Tap({0, 0});
    Tap({300, 0});
    Tap({300, 0});
    EXPECT_EQ(listener.heard, "a+ a- b+ ");
    EXPECT_FALSE(toggles[0]->Value());
}


TEST_F(Widgets, OnlyWhatChangedIsFilledAgain)
{
    struct Slow : Widget {
        int filled = 0;
        void Fill(Mesh& mesh) override { ++filled, mesh.AddRect({}, LocalRect(), {}, {}, {}, Effect::None); }
    };
    auto still = Put<Slow>("still", {0, 0}), moving = Put<Slow>("moving", {300, 0});
    Frames(1);
    for(int i = 0; i < 5; ++i) {
        moving->Owner().SetPosition({300, float(i + 1)});
        panel->Owner().SetPosition({float(i + 1), 0});
        Frames(1);
    }
    EXPECT_EQ(still->filled, 1);
    EXPECT_EQ(moving->filled, 1);
    EXPECT_EQ(panel->Drawn().Vertices()[4].y, 5 - 50);
}

TEST_F(Widgets, WordsFindTheirRoom)
{
    TextBox box;
    box.text = "Lantern Festival begins tonight";
    box.style = "paper";
    auto free = TextLayout(box).Size();
    EXPECT_GT(free.x, free.y * 4);
    box.room = {free.x / 2, 0};
    EXPECT_LE(TextLayout(box).Size().x, free.x / 2);
    box.fit = TextFit::Wrap;
    auto wrapped = TextLayout(box).Size();
    EXPECT_GT(wrapped.y, free.y * 1.5f);
    box.markup = true;
    box.text = "see [url=terms]the terms[/url] [a]";
    EXPECT_EQ(TextLayout(box).Letters(), 17);
    EXPECT_EQ(Utf8(Characters("a\xC3\xBC\xE2\x82\xAC\xF0\x9F\xA6\x89\xFF")), "aü€🦉\xEF\xBF\xBD");
}

}
