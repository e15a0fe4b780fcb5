/*
 * Puts widgets on a panel, lets frames pass and looks at the mesh that the panel has gathered, or
 * at what listeners have counted. Drawn() turns that mesh into a short text of centres and alphas,
 * so that order, place and fading can be compared in one line. Touches and keys go in through the
 * stage's screen, as a player's would, and come out as clicks, values and text. A change shows in
 * the mesh after the next frame, so the tests pass one before they look.
 */
#include "engine/Button.h"
#include "engine/Camera.h"
#include "engine/Class.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/TextureWidget.h"
#include "engine/TextInput.h"
#include "engine/Toggle.h"
#include "tests/support/ScreenStage.h"
#include <SDL2/SDL_keycode.h>

using namespace engine;

namespace {

// Draws one quad, and counts how often.
struct Tile : Widget {
    int filled = 0;
    void Fill(Mesh& mesh) override { ++filled, mesh.AddRect({}, LocalRect(), {}, {}, {}, Effect::None); }
};

class Widgets : public ScreenStage {
protected:
    // The centre and the alpha of each quad that the panel draws, from back to front.
    std::string Drawn(const Panel& from)
    {
        Frames(1);
        std::string all;
        auto& corners = from.Drawn().Vertices();
        // Corners come in fours. The first and the third lie opposite each other, so their mean is
        // the centre: -5 and 5 give 0.
        for(std::size_t i = 0; i < corners.size(); i += 4) {
            auto &a = corners[i], &c = corners[i + 2];
            // A quad without width can't be seen and is left out.
            if(a.x != c.x) all += fmt::format("{:.0f},{:.0f}:{} ", (a.x + c.x) / 2, (a.y + c.y) / 2, a.colour.a);
        }
        return all;
    }
    std::string Drawn() { return Drawn(*panel); }
};

TEST_F(Widgets, OnlyWhatChangedIsFilledAgain)
{
    // Moving or fading a widget, or moving its panel, must not fill it again. After the loop the
    // moving one is at y = 4 with alpha 4 / 4, hence "300,4:255". The panel has moved too, but its
    // mesh is in its own coordinates, so that doesn't show. A new size does need a new quad, for
    // that one widget: 1 + 2 = 3.
    auto still = Put<Tile>("still", {0, 0}), moving = Put<Tile>("moving", {300, 0});
    for(int i = 0; i < 5; ++i) {
        moving->Owner().SetPosition({300, float(i)});
        moving->SetAlpha(float(i) / 4);
        panel->Owner().SetPosition({float(i), 0});
        Frames(1);
    }
    EXPECT_EQ(still->filled, 1);
    EXPECT_EQ(moving->filled, 1);
    EXPECT_EQ(Drawn(), "0,0:255 300,4:255 ");
    moving->SetSize({50, 50});
    Frames(1);
    EXPECT_EQ(still->filled + moving->filled, 3);
}

TEST_F(Widgets, ThePictureFollowsTheFamily)
{
    panel->Owner().SetScale(0); // as at the beginning of a popup's animation
    auto a = Put<Tile>("a", {0, 0}), b = Put<Tile>("b", {100, 0});
    auto child = Put<Tile>("child", {6, 0}, {10, 10}, 0, &a->Owner());
    EXPECT_EQ(Drawn(), "0,0:255 6,0:255 100,0:255 ");
    // A child fades with its parent: 0.5 * 255 is 127.5, rounded to 128 for both.
    a->SetAlpha(0.5f);
    EXPECT_EQ(Drawn(), "0,0:128 6,0:128 100,0:255 ");
    a->Owner().SetLast();
    EXPECT_EQ(Drawn(), "100,0:255 0,0:128 6,0:128 ");
    // Depth goes before the order in the family: b is drawn last, although a has just become the
    // last sibling.
    b->SetDepth(1);
    EXPECT_EQ(Drawn(), "0,0:128 6,0:128 100,0:255 ");
    child->SetActive(false);
    a->SetAlpha(1);
    EXPECT_EQ(Drawn(), "0,0:255 100,0:255 ");
    child->SetActive(true);
    // The child is now at 100 + 6, and is drawn first. Its own depth is still 0, below the 1 of
    // its new parent, and it now comes before a in the family.
    child->Owner().SetParent(&b->Owner());
    EXPECT_EQ(Drawn(), "106,0:255 0,0:255 100,0:255 ");
}

TEST_F(Widgets, AClipFadesWhatLiesBelow)
{
    auto ground = Put<Sprite>("ground", {0, 0});
    Put<Tile>("child", {6, 0}, {10, 10}, 0, &ground->Owner());
    Frames(1);
    // The alpha is written through the field, the way an animation clip does it, and not through
    // SetAlpha(). The panel must notice all the same: 0.2 * 255 = 51. The ground has no picture,
    // so just the child is seen.
    Field(ground->Owner(), "alpha").Set({0.2f});
    EXPECT_EQ(Drawn(), "6,0:51 ");
}

TEST_F(Widgets, APanelCanComeLaterAndGoEarlier)
{
    auto group = Put<Tile>("group", {10, 0});
    Put<Tile>("child", {6, 0}, {10, 10}, 0, &group->Owner());
    EXPECT_EQ(Drawn(), "10,0:255 16,0:255 ");
    // A panel added in the middle takes over the widget beside it and those below, and the outer
    // one loses them. Their places are now counted from the new panel, so 10 and 16 become 0 and
    // 6.
    auto inner = group->Owner().Add<Panel>();
    EXPECT_EQ(Drawn(), "");
    EXPECT_EQ(Drawn(*inner), "0,0:255 6,0:255 ");
    panel->SetAlpha(0.5f);
    // The inner panel draws for itself, but the alpha of the panel above it still counts.
    EXPECT_EQ(inner->SeenAlpha(), 0.5f);
    inner->DestroyComponent();
    Frames(1);
    EXPECT_EQ(Drawn(), "10,0:255 16,0:255 ");
    // Without its panel the group must find another one. GetPanel() is asked anew here, since the
    // old panel is gone.
    panel->DestroyComponent();
    Frames(1);
    EXPECT_EQ(Drawn(*group->GetPanel()), "10,0:255 16,0:255 ") << "nothing is seen without one";
}

TEST_F(Widgets, AWidgetKnowsWhetherItIsSeen)
{
    auto widget = Put("widget", {300, 0});
    EXPECT_TRUE(widget->IsVisible());
    panel->SetClipping(Clipping::Soft);
    // The window reaches from -150 to 150 and the widget's centre is at 300, so its left edge lies
    // outside. The offset of 100 below moves the window to -50 up to 250, which the widget
    // reaches.
    panel->SetRect(0, 0, 300, 300);
    EXPECT_FALSE(widget->IsVisible()) << "it lies beside the window";
    panel->SetClipOffset({100, 0});
    EXPECT_TRUE(widget->IsVisible());
    panel->SetAlpha(0);
    EXPECT_FALSE(widget->IsVisible());
    panel->SetAlpha(1);
    panel->Owner().SetLayer(Layers::Hidden);
    EXPECT_FALSE(widget->IsVisible());
    // The answer is how far the content must move. Sideways it comes from -400 to 0 and then fits
    // into the window. It is 900 high in a window of 300, so it can't fit that way, and moves from
    // 0 to -150, where its lower edge meets the window's.
    EXPECT_EQ(panel->ConstrainOffset({-400, 0, 200, 900}), (Vector2{400, -150}));
}

TEST_F(Widgets, ANoticeMayEndItsWidget)
{
    struct Closer : Object {
        void Close(Widget* widget) { widget->SetActive(false); }
    } closer;
    auto first = Put<Tile>("first", {0, 0}), second = Put<Tile>("second", {8, 0});
    // The listener switches the widget off while the panel is still busy with filling it. The
    // panel must get over that, leave the first one out and go on to the second.
    first->Filled.Add(&closer, &Closer::Close);
    Frames(1);
    EXPECT_FALSE(first->IsActive());
    EXPECT_EQ(Drawn(), "8,0:255 ");
}

TEST_F(Widgets, ABarIsCutOrGetsShorter)
{
    struct Case { const char* picture; Vector2 size; SpriteFill fill; float amount; Rect drawn; };
    // The last value is the rectangle expected on the panel. The coin is cut: a quarter of 100
    // leaves 25 from the left, a quarter of 80 leaves 20 from below. The bar gets shorter instead:
    // half of 400 is 200, but a hundredth would be 4, and it stops at 64, as wide as it is high.
    // An amount that is no number draws nothing, and a height of 0 is taken from the picture's
    // shape.
    for(auto& [picture, size, fill, amount, drawn] : {
        Case{"coin", {100, 80}, SpriteFill::None, 0.25f, {-50, -40, 100, 80}},
        Case{"coin", {100, 80}, SpriteFill::Horizontal, 0.25f, {-50, -40, 25, 80}},
        Case{"coin", {100, 80}, SpriteFill::Vertical, 0.25f, {-50, -40, 100, 20}},
        Case{"coin", {100, 80}, SpriteFill::Horizontal, std::nanf(""), {}},
        Case{"bar_fill", {400, 64}, SpriteFill::Horizontal, 0.5f, {-200, -32, 200, 64}},
        Case{"bar_fill", {400, 64}, SpriteFill::Horizontal, 0.01f, {-200, -32, 64, 64}}, // its round ends stay round
        Case{"coin", {100, 0}, SpriteFill::None, 1, {-50, -50, 100, 100}},
    }) {
        auto sprite = Put<Sprite>(picture, {}, size);
        sprite->SetPicture(picture);
        sprite->SetFill(fill);
        sprite->SetFillAmount(amount);
        Frames(1);
        // The limits start the wrong way round, so that the first corner replaces them. An empty
        // mesh would leave them so, and counts as a rectangle of zeros.
        Vector2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
        for(auto& corner : panel->Drawn().Vertices()) {
            low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
            high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
        }
        if(panel->Drawn().IsEmpty()) low = high = {};
        float off = std::max({std::abs(low.x - drawn.x), std::abs(low.y - drawn.y), std::abs(high.x - drawn.Right()),
            std::abs(high.y - drawn.Top())});
        // Pictures have soft edges, and are aligned to whole pixels.
        EXPECT_LT(off, 4) << picture << ' ' << int(fill) << ' ' << amount;
        // The next case measures the whole mesh, so this sprite must be out of it.
        sprite->SetActive(false);
    }
}

TEST_F(Widgets, ACopyShowsTheSameTexture)
{
    auto avatar = Put<TextureWidget>("avatar", {0, 0});
    avatar->SetTexture(New<Texture>(8, 8));
    auto copy = Copy(avatar, &panel->Owner());
    // The original loses its texture and isn't drawn any more. The one quad left is the copy's,
    // which must have a hold on the texture of its own.
    avatar->SetTexture({});
    EXPECT_TRUE(copy->GetTexture());
    EXPECT_EQ(Drawn(), "0,0:255 ");
}

// ---- Buttons and toggles

TEST_F(Widgets, WhatStandsOnAButtonSinksWithItsFace)
{
    auto button = Put<Button>("button", {0, 0});
    auto face = Put<Sprite>("face", {0, 0}, {200, 100}, 0, &button->Owner());
    face->SetPicture("btn_primary");
    Put<Tile>("icon", {20, 0}, {10, 10}, 1, &button->Owner());
    // The face has the lower depth and comes first in the text. Cutting up to the first space
    // leaves the icon.
    auto icon = [this] { return Drawn().substr(Drawn().find(' ') + 1); };
    EXPECT_EQ(icon(), "20,0:255 ");
    screen.Press({0, 0});
    EXPECT_EQ(icon(), "20,-10:255 ");
    screen.Release();
    EXPECT_EQ(icon(), "20,0:255 ");
    screen.Press({0, 0});
    // A button that is switched off while pressed never hears of the release, so it must come up
    // by itself.
    button->SetActive(false);
    button->SetActive(true);
    EXPECT_EQ(icon(), "20,0:255 ") << "nothing stays down";
}

TEST_F(Widgets, OneAnswerAtATime)
{
    struct Nested : Object {
        Ref<Button> other;
        void Click() { other->OnClick(); }
    } nested;
    Counter taps;
    auto first = Put<Button>("first", {0, 0}), second = Put<Button>("second", {400, 0});
    nested.other = second;
    // The first button's click calls the second's from inside. That inner click must go
    // unanswered, or the first tap would count 2. Once the first has finished, the second answers
    // as usual.
    first->click.Add(&nested, &Nested::Click);
    first->click.AddFirst(&taps, &Counter::Count);
    second->click.Add(&taps, &Counter::Count);
    Tap({0, 0});
    EXPECT_EQ(taps.count, 1);
    Tap({400, 0});
    EXPECT_EQ(taps.count, 2);
    second->SetInteractable(false);
    first->SetEnabled(false);
    Tap({400, 0});
    Tap({0, 0});
    EXPECT_EQ(taps.count, 2);
}

struct ToggleListener : Object {
    std::string heard;
    void Hear() { heard += Toggle::Current()->Name() + (Toggle::Current()->Value() ? "+ " : "- "); }
};

TEST_F(Widgets, OneOfAGroupIsOn)
{
    ToggleListener listener;
    std::vector<Ref<Toggle>> toggles;
    for(auto name : {"a", "b"}) {
        toggles.push_back(Put<Toggle>(name, {toggles.size() * 300.f, 0}));
        toggles.back()->SetGroup(7);
        toggles.back()->changed.Add(&listener, &ToggleListener::Hear);
    }
    // The first tap tells "a+". The second switches a off before it tells of b, hence "a- b+". The
    // third does nothing, since one of the group stays on. SetValue() with false as its second
    // argument changes both toggles, but nobody is told.
    Tap({0, 0});
    Tap({300, 0});
    Tap({300, 0});
    toggles[0]->SetValue(true, false);
    EXPECT_EQ(listener.heard, "a+ a- b+ ");
    EXPECT_FALSE(toggles[1]->Value());
}

TEST_F(Widgets, AnEarlyChoiceIsToldOnceSomeoneListens)
{
    struct Entry : Component {
        ToggleListener* listener = nullptr;
        // The listener is added in the first frame, after the test has set the value. The toggle
        // must keep its news until then, and tell it once.
        void OnFirstFrame() override { Get<Toggle>()->changed.Add(listener, &ToggleListener::Hear); }
    };
    ToggleListener listener;
    auto toggle = Put<Toggle>("early", {0, 0});
    toggle->Owner().Add<Entry>()->listener = &listener;
    toggle->SetValue(true);
    Frames(2);
    EXPECT_EQ(listener.heard, "early+ ");
}

TEST_F(Widgets, ASliderFollowsTheFinger)
{
    auto made = Make(R"(<ProgressBar also="Widget" size="440 20">
        <Sprite name="fill" picture="slider_fill"/>
        <Widget name="thumb" size="40 40"/>
    </ProgressBar>)");
    auto slider = made->Get<ProgressBar>();
    Counter changes;
    slider->changed.Add(&changes, &Counter::Count);
    // Three of these are changes: to 0.5, to 1 because 7 is too much, and to 0 because -1 is too
    // little. The repeated 0.5 and the value that is no number tell nobody.
    for(float value : {0.5f, 0.5f, 7.f, -1.f, std::nanf("")}) slider->SetValue(value);
    EXPECT_EQ(changes.count, 3);
    screen.Press({-200, 0});
    // The thumb is 40 wide and stays inside the 440 of the bar, so its centre goes from -200 to
    // 200. At 100 that is 300 / 400 = 0.75. The finger is above the bar by now, but it took hold
    // of it before, and that is enough.
    screen.MoveTo({100, 30});
    screen.Release();
    EXPECT_EQ(slider->Value(), 0.75f);
    EXPECT_EQ(made->Find("thumb")->Position().x, 100);
    EXPECT_EQ(made->Find("fill")->Get<Sprite>()->FillAmount(), 0.75f);
}

// ---- Words

TEST_F(Widgets, ALineIsWrittenAsEverywhere)
{
    // The keys are pressed first, then the text is typed. SDLK_SELECT marks the whole text, which
    // the next letter or deletion replaces. The ë has two bytes but counts and goes as one
    // character. With room for 8, the three letters there leave place for five of the eight typed.
    struct Case { const char* what; std::vector<int> keys; const char* typed; const char* text; };
    for(auto& [what, keys, typed, text] : {
        Case{"at the end", {}, "!", "Zoë!"},
        Case{"in the middle", {SDLK_LEFT}, "x", "Zoxë"},
        Case{"whole characters go", {SDLK_BACKSPACE}, "", "Zo"},
        Case{"to the right, too", {SDLK_HOME, SDLK_DELETE, SDLK_DELETE}, "", "ë"},
        Case{"all is replaced", {SDLK_SELECT}, "Ann", "Ann"},
        Case{"or deleted", {SDLK_SELECT, SDLK_BACKSPACE, SDLK_BACKSPACE}, "", ""},
        Case{"the selection ends", {SDLK_SELECT, SDLK_LEFT}, "A", "AZoë"},
        Case{"no control characters", {}, "\n\t", "Zoë"},
        Case{"not too long", {SDLK_LEFT}, "abcdefgh", "Zoabcdeë"},
    }) {
        auto made = Make(R"(<TextInput also="Widget" size="600 90" text="Zoë" placeholder="Your name" mostCharacters="8">
            <Label name="label" size="500 60"/>
            <Widget name="caret" size="4 50"/>
        </TextInput>)");
        auto input = made->Get<TextInput>();
        input->Focus();
        for(int key : keys) screen.PressKey(key);
        screen.TypeText(typed);
        EXPECT_EQ(input->Text(), text) << what;
        // The next round makes an input in the same place, so this one must give up the keyboard.
        made->SetActive(false);
    }
}

TEST_F(Widgets, AnInputIsLeftByTouchingSomethingElse)
{
    auto made = Make(R"(<TextInput also="Widget" size="600 90" placeholder="Your name">
        <Label name="label" size="500 60" align="Left"/>
        <Widget name="caret" size="4 50"/>
    </TextInput>)");
    auto input = made->Get<TextInput>();
    Counter submitted, changed;
    input->submitted.Add(&submitted, &Counter::Count);
    input->changed.Add(&changed, &Counter::Count);
    EXPECT_EQ(input->GetLabel()->Text(), "Your name");
    screen.TypeText("nobody listens");
    Tap({0, 0});
    screen.TypeText("Anna");
    // Text that is still being composed shows in the label, but belongs to the input's text only
    // once it is typed. It isn't a change either.
    screen.ComposeText("b");
    EXPECT_EQ(input->GetLabel()->Text(), "Annab");
    EXPECT_EQ(input->Text(), "Anna");
    screen.TypeText("b");
    // The label is 500 wide and aligned to the left, so its text begins at -250. The tap puts the
    // caret there, and "H" goes in front.
    Tap({-250, 0}); // before the first letter
    screen.TypeText("H");
    EXPECT_LT(made->Find("caret")->Position().x, -200);
    Tap({0, 600});
    screen.TypeText("too late");
    EXPECT_EQ(input->Text(), "HAnnab");
    EXPECT_EQ(submitted.count, 1);
    // One change each for "Anna", "b" and "H". What was typed before the first tap and after the
    // last one doesn't count.
    EXPECT_EQ(changed.count, 3);
}

TEST_F(Widgets, WordsAppearLetterByLetter)
{
    auto made = Make(R"(<Label also="TypewriterEffect" size="800 90" text="Good evening"/>)");
    auto effect = made->Get<TypewriterEffect>();
    auto letters = [this] {
        // A frame of no length draws the present state without letting the effect go on.
        Frames(1, 0);
        auto& corners = panel->Drawn().Vertices();
        return std::count_if(corners.begin(), corners.end(), [](auto& corner) { return corner.colour.a > 0 && corner.x != 0; });
    };
    auto all = letters();
    EXPECT_FALSE(effect->IsTyping());
    effect->Restart();
    EXPECT_EQ(letters(), 0);
    Pass(0.3);
    auto some = letters();
    EXPECT_TRUE(effect->IsTyping() && some > 0 && some < all) << effect->IsTyping() << some << " of " << all;
    Pass(0.5);
    EXPECT_FALSE(effect->IsTyping());
    EXPECT_EQ(letters(), all);
}

TEST_F(Widgets, ALabelShowsWhatItsModifierMakesOfIt)
{
    auto label = Put<Label>("label", {0, 0}, {400, 60});
    label->SetFit(TextFit::Free);
    label->SetText("12");
    float before = label->Size().x;
    // The modifier changes what is shown and measured, but Text() still gives what was set.
    label->SetModifier([](const std::string& text) { return text + "h"; });
    EXPECT_GT(label->Size().x, before);
    EXPECT_EQ(label->Text(), "12");
    label->SetText("[url=terms]Terms[/url]");
    label->SetModifier({});
    EXPECT_EQ(label->LinkAt({0, 0}), "") << "text from outside has no links";
    label->SetMarkup(true);
    EXPECT_EQ(label->LinkAt({0, 0}), "terms");
    EXPECT_EQ(label->LinkAt({0, 300}), "");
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
    // The marks of the link don't count, but the spaces do: "see the terms [a]" has 17. "[a]" is
    // no mark and stays as it is.
    EXPECT_EQ(TextLayout(box).Letters(), 17);
    // Characters of one, two, three and four bytes come back unchanged. The last byte can't begin
    // any character and becomes the replacement character.
    EXPECT_EQ(Utf8(Characters("a\xC3\xBC\xE2\x82\xAC\xF0\x9F\xA6\x89\xFF")), "aü€🦉\xEF\xBF\xBD");
}

}
