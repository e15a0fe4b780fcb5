#include "engine/Sprite.h"
#include "engine/Window.h"
#include "tests/support/ScreenStage.h"

namespace engine {

// A window of 64 by 64 pixels. A pixel is a unit, and the origin is in the middle.
class Drawings : public Stage {
protected:
    Drawings()
    {
        window.Open("test", 64, 64, true);
        Pages::SetPixelsPerUnit(1);
    }
    ~Drawings() override
    {
        Pages::SetPixelsPerUnit(0.5f);
        window.Close();
    }

    static Pixels Filled(int width, int height, std::uint32_t colour)
    {
        return {width, height, std::vector(std::size_t(width * height), colour)};
    }

    Pixels Draw(Mesh& mesh, const Matrix& place = {}, const std::optional<ClipRegion>& clip = {}, float alpha = 1)
    {
        Renderer renderer;
        renderer.Begin({64, 64}, {0, 0, 64, 64}, {0, 0, 100, 255});
        renderer.Draw(mesh, place, clip, alpha);
        renderer.End();
        return window.Picture();
    }
    static std::string At(const Pixels& picture, int x, int y) // from the middle, y up
    {
        auto colour = picture.colours[std::size_t((31 - y) * 64 + x + 32)];
        return fmt::format("{} {} {}", colour & 255, colour >> 8 & 255, colour >> 16 & 255);
    }
};

TEST_F(Drawings, EffectsAndClipsAndAlphaMeetTheGround)
{
    constexpr std::uint32_t Red = 0xFF0000FF, HalfWhite = 0x80808080;
    constexpr Colour Faded{255, 255, 255, 51};
    struct Case { std::uint32_t picture; Effect effect; Colour tint; float alpha; std::optional<ClipRegion> clip; const char* middle; };
    for(auto& [picture, effect, tint, alpha, clip, middle] : {
        Case{Red, Effect::None, {}, 1, {}, "255 0 0"},
        Case{Red, Effect::None, {0, 255, 0, 255}, 1, {}, "0 0 0"},
        Case{Red, Effect::None, Faded, 1, {}, "51 0 80"},
        Case{Red, Effect::None, {}, 0.2f, {}, "51 0 80"},
        Case{HalfWhite, Effect::None, {}, 1, {}, "128 128 178"},
        Case{HalfWhite, Effect::Additive, {}, 1, {}, "128 128 228"},
        Case{Red, Effect::Grey, {}, 1, {}, "74 46 52"},
        Case{Red, Effect::CoolDown, {}, 1, {}, "81 25 32"},
        Case{Red, Effect::None, {}, 1, ClipRegion{{-8, -8, 16, 16}, {1, 1}}, "255 0 0"},
        Case{Red, Effect::None, {}, 1, ClipRegion{{1, -8, 16, 16}, {1, 1}}, "0 0 100"},
        Case{Red, Effect::None, {}, 1, ClipRegion{{-7.5f, -50, 100, 100}, {40, 1}}, "51 0 80"}, // 8 units into a soft edge of 40
        Case{Red, Effect::None, {}, 1, ClipRegion{{-8, -8, 0, 16}, {1, 1}}, "0 0 100"},
    }) {
        auto texture = New<Texture>(Filled(4, 4, picture));
        Mesh mesh;
        mesh.AddRect({texture, {0, 0, 1, 1}, {4, 4}}, Rect::Around({}, {32, 32}), {0, 0, 1, 1}, {}, tint, effect);
        auto drawn = Draw(mesh, {}, clip, alpha);
        EXPECT_EQ(At(drawn, 0, 0), middle) << int(effect) << ' ' << alpha << ' ' << clip.has_value();
        EXPECT_EQ(At(drawn, 20, 0), "0 0 100");
    }
}

TEST_F(Drawings, UprightPicturesStayAsSharpAsTheyAre)
{
    auto chequered = Filled(8, 8, 0xFFFFFFFF);
    for(std::size_t i = 0; i < 64; ++i)
        if((i + i / 8) % 2) chequered.colours[i] = 0xFF000000;
    auto picture = Pages::Add(chequered, {8, 8});
    for(Vector2 at : {Vector2{0, 0}, {0.5f, 0.5f}, {3.3f, -7.8f}}) {
        Mesh mesh;
        mesh.AddRect(picture, Rect::Around(at, {8.4f, 7.7f}), picture.place, {}, {}, Effect::None);
        auto drawn = Draw(mesh, Matrix::Placed({0.4f, 0}, 0, {1, 1})); // a scrolled panel must not blur them, either
        auto grey = std::count_if(drawn.colours.begin(), drawn.colours.end(),
            [](auto colour) { return colour != 0xFFFFFFFF && colour != 0xFF000000 && colour != 0xFF640000; });
        EXPECT_EQ(grey, 0) << at.x;
        EXPECT_EQ(std::count(drawn.colours.begin(), drawn.colours.end(), 0xFFFFFFFF), 32) << at.x;
    }
    Mesh turned;
    turned.AddRect(picture, Rect::Around({}, {8, 8}), picture.place, Matrix::Placed({}, 30, {3, 3}), {}, Effect::None);
    auto drawn = Draw(turned);
    std::set<std::uint32_t> shades(drawn.colours.begin(), drawn.colours.end());
    EXPECT_GT(shades.size(), 50u) << "a turned one has soft edges";
}

TEST_F(Drawings, NothingOutlivesItsWindow)
{
    auto former = New<Texture>(Filled(4, 4, 0xFFFFFFFF));
    Mesh mesh;
    mesh.AddRect({former, {0, 0, 1, 1}, {4, 4}}, {-8, -8, 16, 16}, {0, 0, 1, 1}, {}, {}, Effect::None);
    EXPECT_EQ(At(Draw(mesh), 0, 0), "255 255 255");
    window.Close();
    window.Open("test", 64, 64, true);
    auto next = New<Texture>(Filled(4, 4, 0xFFFFFFFF)); // the graphics card reuses the old texture's number
    EXPECT_EQ(At(Draw(mesh), 0, 0), "0 0 100");
    former = {};
    mesh.Clear();
    mesh.AddRect({next, {0, 0, 1, 1}, {4, 4}}, {-8, -8, 16, 16}, {0, 0, 1, 1}, {}, {}, Effect::None);
    EXPECT_EQ(At(Draw(mesh), 0, 0), "255 255 255");
    next = {};
    EXPECT_EQ(At(Draw(mesh), 0, 0), "0 0 100") << "nor is a texture drawn that is no more";
}

TEST(PictureFiles, AreReadAndWritten)
{
    Pixels picture{2, 1, {0xFF0000FF, 0x40204000}}; // the second is mostly clear
    auto again = Pixels::Decode(picture.ToPng());
    EXPECT_EQ(again.colours, picture.colours);
    EXPECT_FALSE(again.IsOpaque());
    auto jpeg = Pixels::Decode(Pixels{16, 8, std::vector(128, 0xFF2080E0u)}.ToJpeg(90));
    EXPECT_EQ(jpeg.width, 16);
    EXPECT_NEAR(int(jpeg.colours[0] & 255), 0xE0, 4);

    auto huge = picture.ToPng();
    huge[16] = 1; // the header says more than sixteen million pixels wide
    auto cut = picture.ToPng().substr(0, 20);
    for(auto& file : {std::string(), std::string("<svg/>"), std::string("\xFF\xD8\xFF"), huge, cut})
        EXPECT_THROW(Pixels::Decode(file), std::runtime_error) << file.size();
}

using Panels = ScreenStage;

TEST_F(Panels, WhatMovesGlidesAndWhatRestsIsSharp)
{
    auto sprite = Put<Widget>("widget", {0, 0});
    struct Dot : Widget { void Fill(Mesh& mesh) override { mesh.AddRect({}, {0, 0, 2, 2}, {}, {}, {}, Effect::None); } };
    auto dot = sprite->Owner().Add<Dot>();
    auto left = [&] { Frames(1); return panel->Drawn().Vertices()[0].x; };
    left();
    dot->Owner().SetPosition({10.4f, 0}); // a pixel is two units wide
    EXPECT_FLOAT_EQ(left(), 10.4f);
    dot->Owner().SetPosition({10.7f, 0});
    EXPECT_FLOAT_EQ(left(), 10.7f);
    EXPECT_FLOAT_EQ(left(), 10);
    EXPECT_FLOAT_EQ(left(), 10);
}

TEST_F(Panels, PicturesAreDrawnForTheSizeInWhichTheyRest)
{
    auto coin = Put<Sprite>("coin", {0, 0}, {200, 200});
    coin->SetPicture("coin");
    auto pixels = [&] { // without the rim
        Frames(1);
        auto& corners = panel->Drawn().Vertices();
        return int(std::lround((corners[1].u - corners[0].u) * float(coin->GetAtlas().Find("coin").texture->Width()))) - 2;
    };
    EXPECT_EQ(pixels(), 100);
    coin->Owner().SetScale(0.5f);
    EXPECT_EQ(pixels(), 100) << "on its way it is stretched";
    coin->Owner().SetScale(0.6f);
    EXPECT_EQ(pixels(), 100);
    EXPECT_EQ(pixels(), 60);
    panel->Owner().SetScale(0.5f);
    EXPECT_EQ(pixels(), 60);
    EXPECT_EQ(pixels(), 30) << "with the panel, too";
    EXPECT_EQ(pixels(), 30);
}

// Drawing only the changed parts gives exactly the same picture as drawing all of it.
class Pictures : public ScreenStage {
protected:
    Pictures()
    {
        window.Open("test", 1280, 720, true);
        screen.SetPixelSize(window.PixelSize());
    }
    ~Pictures() override
    {
        world.Close();
        window.Close();
    }

    float Check(const char* what) // returns the share of the picture that was drawn
    {
        world.Frame(1 / 60.);
        float pixels = screen.DrawnPixels();
        auto partly = window.Picture();
        New<Texture>(1, 1); // it ends at once, and after that everything is drawn again
        screen.Draw();
        EXPECT_EQ(screen.DrawnPixels(), window.PixelSize().x * window.PixelSize().y);
        EXPECT_TRUE(partly.colours == window.Picture().colours) << what;
        window.Present();
        return pixels / (1280 * 720);
    }
};

TEST_F(Pictures, AreDrawnOnlyWhereTheyChange)
{
    std::vector<Ref<Sprite>> coins;
    for(int i = 0; i < 60; ++i) {
        coins.push_back(Put<Sprite>("coin", {float(i % 10) * 240 - 1080, float(i / 10) * 220 - 550}, {200, 200}));
        coins.back()->SetPicture(i % 3 ? "coin" : "tick");
    }
    auto pane = world.Create("window")->Add<Panel>();
    pane->SetDepth(1);
    pane->SetClipping(Clipping::Soft);
    pane->SetRect(300, 100, 500, 300);
    auto inside = Put<Sprite>("inside", {300, 100}, {700, 700}, 0, &pane->Owner());
    inside->SetPicture("coin");
    for(int i = 0; i < 5; ++i) Check("it comes");
    EXPECT_EQ(Check("nothing"), 0);

    struct Change { const char* what; float mostDrawn; std::function<void(int)> make; };
    const std::vector<Change> changes{
        {"one turns", 0.3f, [&](int i) { coins[12]->Owner().SetTurn(float(i) * 7); }},
        {"two move far apart", 0.3f,
            [&](int i) { for(auto at : {0u, 59u}) coins[at]->Owner().SetPosition({at ? 1080.f : -1080.f, float(i) * 3.3f}); }},
        {"one fades", 0.3f, [&](int i) { coins[33]->SetAlpha(1 - float(i) / 12); }},
        {"one shows what nobody has shown before", 0.3f,
            [&](int i) { coins[25]->SetPicture(std::array{"key", "star", "lock"}[std::size_t(i % 3)]); }},
        {"one comes and goes", 0.3f, [&](int i) { coins[44]->Owner().SetActive(i % 2); }},
        {"a panel fades", 0.3f, [&](int i) { pane->SetAlpha(float(i) / 12); }},
        {"a panel is scrolled", 0.3f, [&](int i) { pane->SetClipOffset({float(i) * 5, 0}); pane->Owner().SetPosition({float(i) * -5, 0}); }},
        {"a panel goes behind", 1, [&](int i) { pane->SetDepth(i % 2 ? -1 : 1); }},
    };
    for(auto& [what, mostDrawn, make] : changes)
        for(int i = 0; i < 12; ++i) {
            make(i);
            EXPECT_LE(Check(what), mostDrawn) << what;
        }

    window.TakeShape({960, 720});
    screen.SetPixelSize(window.PixelSize());
    for(int i = 0; i < 3; ++i) Check("another shape");
    pane->Owner().SetActive(false);
    for(int i = 0; i < 3; ++i) Check("a panel goes");
}

TEST_F(Pictures, AreDrawnWhileTheGameGoesOn)
{
    screen.patience = 1000;
    auto background = Put<Sprite>("background", {}, {2560, 1440});
    background->SetPicture("confetti");
    auto& panel = Panel::For(background->Owner());
    world.Frame(1 / 60.);
    EXPECT_TRUE(panel.Drawn().IsEmpty() && screen.IsPreparing()) << "a new screen isn't seen yet";
    loop.FinishWork();
    world.Frame(1 / 60.);
    EXPECT_FALSE(panel.Drawn().IsEmpty() || screen.IsPreparing());

    auto width = [&] { return panel.Drawn().Vertices()[1].x - panel.Drawn().Vertices()[0].x; };
    auto drawn = Pages::Bytes();
    background->SetSize({1920, 1080});
    world.Frame(1 / 60.);
    EXPECT_TRUE(Pages::Bytes() == drawn && std::abs(width() - 1920) < 4) << "one that is seen is stretched until then";
    loop.FinishWork();
    world.Frame(1 / 60.);
    EXPECT_TRUE(Pages::Bytes() > drawn && std::abs(width() - 1920) < 4);
    screen.patience = 0;
}

}
