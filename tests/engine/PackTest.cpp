/*
 * Packs a few templates, pictures and a sound into an archive, opens it as "snow" and checks what
 * it adds to the game for as long as it is held. Opening is a task that needs frames to finish, so
 * the tests reach the pack through Open or Finish. Releasing the pack takes its files and pictures
 * away again, but not the objects made from them.
 */
#include "engine/Codecs.h"
#include "engine/Pack.h"
#include "engine/Sound.h"
#include "engine/Sprite.h"
#include "engine/Zip.h"
#include "tests/support/Stage.h"

namespace engine {

class Packs : public Stage {
protected:
    Packs() { Zip::Write(file, entries); }

    // A crc of 0 goes unchecked: the same file opens with it and is refused with 7.
    Held<Pack> Open(std::uint32_t crc = 0) { return Finish(Pack::Open("snow", file, crc)); }
    Held<Pack> Finish(Task<Held<Pack>> opening)
    {
        Frames(2);
        return opening.Result();
    }

    const std::string svg = R"(<svg width="20" height="10"/>)";
    const std::map<std::string, std::string> entries{
        {"Portal.xml", R"(<Sprite picture="snow_hut"/>)"},
        {"Pair.xml", R"(<Object><Object extends="./Portal"/><Object extends="snow/Portal"/></Object>)"},
        {"scenes/far_snow.xml", R"(<Object name="root"/>)"},
        {"palette.xml", "another"},
        {"sprites/snow_hut.svg", svg},
        {"sprites/coin.svg", svg},
        {"Flags/flag_fi.svg", svg},
        {"sounds/SleighBell.ogg", Files::Read(Resources::Folder() / "sounds/BallCalled.ogg")},
        {"../outside.xml", "<Object/>"},
    };
    const Files::Path file = folder / "snow.pack";
};

TEST_F(Packs, BringWhatTheGameDoesNotShip)
{
    // Kept from before the opening, because the pack has a coin and a palette of its own.
    auto coin = Atlas::Shipped().SizeOf("coin");
    auto palette = Resources::Text("palette");
    auto pack = Open(Crc32(Files::Read(file)));
    EXPECT_EQ(Instantiate(pack->Load<Sprite>("Portal"))->Name(), "Portal");
    EXPECT_EQ(Instantiate(pack->Load<SceneObject>("Pair"))->Children().size(), 2u);
    EXPECT_FALSE(pack->Load<SceneObject>("Puzzle"));
    EXPECT_FALSE(pack->Load<Sprite>("Pair")) << "of another kind";
    EXPECT_TRUE(pack->Load<Atlas>("Flags")->Has("flag_fi"));
    // The svg is 20 by 10, and the atlas reports twice that.
    EXPECT_EQ(Atlas::Shipped().SizeOf("snow_hut"), Vector2(40, 20));
    EXPECT_TRUE(Templates::Has("scenes/far_snow"));
    // The archive has an entry ../outside.xml, but this path to it isn't found.
    EXPECT_FALSE(Templates::Has("snow/../outside"));

    EXPECT_EQ(Atlas::Shipped().SizeOf("coin"), coin) << "what ships isn't replaced";
    EXPECT_EQ(Resources::Text("palette"), palette);

    auto kept = Instantiate(pack->Load<Sprite>("Portal"));
    pack = nullptr;
    EXPECT_FALSE(Atlas::Shipped().Has("snow_hut"));
    EXPECT_FALSE(Resources::Find("scenes/far_snow.xml"));
    EXPECT_TRUE(kept);
    EXPECT_TRUE(Instantiate(Open()->Load<Sprite>("Portal"))) << "opened again";
}

TEST_F(Packs, SoundsAreHeardToo)
{
    sound.Open(true);
    // The key is unknown until the pack is open, so the sound can't come from the shipped ones.
    EXPECT_EQ(sound.Length("SleighBell"), 0);
    auto pack = Open();
    EXPECT_GT(sound.Length("SleighBell"), 0);
    sound.Play("SleighBell");
    Frames(2);
    EXPECT_TRUE(sound.IsPlaying("SleighBell"));
    sound.Close();
}

TEST_F(Packs, DamagedOnesAreRefused)
{
    auto archive = Files::Read(file);
    EXPECT_THROW(Open(7), std::runtime_error);
    EXPECT_THROW(Finish(Pack::Open("popups", file)), std::runtime_error) << "it would hide templates that ship";
    EXPECT_THROW(Finish(Pack::Open("snow", folder / "absent.pack")), std::exception);
    EXPECT_THROW(Finish(Pack::OpenArchive("snow", archive.substr(0, archive.size() / 2))), std::runtime_error);
    // The refusals before it leave the name "snow" free.
    EXPECT_TRUE(Finish(Pack::OpenArchive("snow", archive)));
}

}
