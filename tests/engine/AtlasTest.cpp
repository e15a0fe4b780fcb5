#include "engine/Atlas.h"
#include "engine/Resources.h"
#include "engine/SvgDrawing.h"
#include "engine/Window.h"
#include "tests/support/Stage.h"

namespace engine {

class Atlases : public Stage {
protected:
    Atlases()
    {
        window.Open("test", 64, 64, true);
        Pages::SetPixelsPerUnit(1);
        Files::Write(folder / "flags/square.svg", Svg(20, 10, "#ff0000"));
        Files::Write(folder / "flags/more/wall.svg", Svg(700, 700, "#00ff00"));
        Files::Write(folder / "flags/margins.json", R"({"square": [4, 0, 4, 0]})");
    }
    ~Atlases() override
    {
        Pages::SetPixelsPerUnit(0.5f);
        window.Close();
    }

    static std::string Svg(int width, int height, const char* colour)
    {
        return fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{0}" height="{1}" viewBox="0 0 {0} {1}">
            <path d="M0 0H{0}V{1}H0z" fill="{2}"/></svg>)", width, height, colour);
    }
    // Begins another frame, in which only these pictures are used.
    static void NextFrame(Atlas& atlas, const std::vector<std::string>& shown)
    {
        for(auto& name : shown) atlas.Find(name);
        Renderer().Begin({64, 64}, {0, 0, 64, 64}, {});
    }
};

TEST_F(Atlases, EverySpriteThatShipsCanBeDrawn)
{
    auto& atlas = Atlas::Shipped();
    int count = 0;
    std::vector<std::string> blank;
    for(auto& entry : std::filesystem::recursive_directory_iterator(Resources::Folder() / "sprites")) {
        if(entry.path().extension() != ".svg") continue;
        ++count;
        auto name = entry.path().stem().string();
        auto size = atlas.SizeOf(name);
        auto picture = atlas.Find(name, size * (40 / size.x));
        bool fits = picture.left + picture.right <= size.x && picture.top + picture.bottom <= size.y;
        if(!picture || !fits) blank.push_back(name);
    }
    EXPECT_GT(count, 500);
    EXPECT_EQ(blank, std::vector<std::string>());
}

TEST_F(Atlases, PicturesComeInTheSizeInWhichTheyAreSeen)
{
    Atlas atlas(folder / "flags");
    EXPECT_FALSE(atlas.Has("circle"));
    EXPECT_FALSE(atlas.Find("circle"));
    auto square = atlas.Find("square", {100, 50});
    EXPECT_EQ(square.size, (Vector2{40, 20}));
    EXPECT_FLOAT_EQ(square.place.width * float(square.texture->Width()), 40) << "what stretches comes in its own size";
    EXPECT_EQ(square.left, 8);
    EXPECT_EQ(atlas.Find("wall", {64, 64}).place.width * float(square.texture->Width()), 64);
    EXPECT_TRUE(atlas.Find("wall").texture->IsOpaque()) << "drawn in bands, without a seam";

    std::set<Texture*> textures;
    std::set<float> places;
    for(int size = 50; size < 350; ++size) {
        auto picture = atlas.Find("wall", {float(size), float(size)});
        places.insert(picture.place.x + picture.place.y * 100);
    }
    EXPECT_LT(places.size(), 16u) << "one that grows isn't drawn anew in every frame";
}

TEST_F(Atlases, ABrokenPictureHoldsUpNoOther)
{
    Files::Write(folder / "flags/broken.svg", "<svg width=\"20\" height=\"10\"");
    Atlas atlas(folder / "flags");
    std::vector<Atlas::Wanted> all{{"broken", {}, 1}, {"square", {}, 1}};
    atlas.Prepare(all);
    loop.FinishWork();
    NextFrame(atlas, {});
    EXPECT_TRUE(atlas.Prepare(all));
    EXPECT_ANY_THROW(atlas.Find("broken")) << "who is to show it is told why";
}

TEST_F(Atlases, WhatWasDrawnOnceIsKept)
{
    auto file = Resources::Folder() / "sprites/backgrounds/confetti.svg";
    auto draw = [&](bool isKept, int width = 640) {
        SvgDrawing drawing({file}, width, 360);
        EXPECT_EQ(drawing.IsKept(), isKept);
        auto pixels = drawing.Finish();
        if(!isKept) drawing.Keep();
        return pixels.colours;
    };
    auto drawn = draw(false);
    EXPECT_EQ(draw(true), drawn);
    draw(false, 641);
    for(auto& entry : std::filesystem::directory_iterator(folder / "pictures")) std::filesystem::resize_file(entry, 1000);
    auto again = draw(true);
    EXPECT_EQ(std::count(again.begin(), again.end(), 0u), std::count(drawn.begin(), drawn.end(), 0u)) << "a damaged one is drawn anew";
}

TEST_F(Atlases, WhatNobodyShowsIsLetGo)
{
    Atlas atlas(folder / "flags");
    auto wall = atlas.Find("wall"), square = atlas.Find("square");
    NextFrame(atlas, {});
    EXPECT_TRUE(wall && square) << "there is room";
    Pages::LetGoUnused();
    NextFrame(atlas, {"square"});
    EXPECT_FALSE(wall);
    EXPECT_TRUE(square);
    EXPECT_TRUE(atlas.Find("wall")) << "it can come back";
}

TEST(PagesOfPictures, DontGrowForEver)
{
    std::size_t most = 0;
    for(int i = 0; i < 100; ++i) {
        Pages::Add({2000, 2000, {}}, {}); // sixteen megabytes
        Renderer().Begin({64, 64}, {0, 0, 64, 64}, {});
        most = std::max(most, Pages::Bytes());
    }
    EXPECT_LT(most, 250'000'000u);
}

TEST_F(Atlases, AnotherOneMayAnswerForIt)
{
    Atlas shipped(folder / "flags");
    auto known = shipped.Find("square");
    auto bytes = Pages::Bytes();
    auto generation = Pages::Generation();
    Files::Write(folder / "new/square.svg", Svg(30, 30, "#ffffff"));
    {
        Atlas downloaded(folder / "new");
        shipped.Replace(&downloaded);
        EXPECT_NE(Pages::Generation(), generation);
        EXPECT_EQ(shipped.Find("square").size, (Vector2{60, 60}));
        EXPECT_TRUE(shipped.Find("wall")) << "it still has the others";
    }
    EXPECT_EQ(shipped.Find("square").place, known.place);
    EXPECT_LE(Pages::Bytes(), bytes + 1400 * 1400 * 4);
    EXPECT_THROW(Atlas{folder}, std::runtime_error) << "two sprites have one name";
}

}
