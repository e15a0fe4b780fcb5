/*
 * Plays keys, raw samples and a playlist on the fixture's sound and checks which of them count as
 * playing. A key is loaded after Play returns, so the tests let frames pass before they look; the
 * fixture opens the sound before each test and closes it after.
 */
#include "engine/Sound.h"
#include "tests/support/Stage.h"

using namespace engine;

namespace {

struct SoundTest : Stage {
    SoundTest() { sound.Open(true); }
    ~SoundTest() override { sound.Close(); }
};

TEST_F(SoundTest, PlaysWhatThereIs)
{
    sound.Play("Daubing");
    sound.Play("b7", 0.5f);
    sound.Play("no such key");
    Frames(1);
    EXPECT_TRUE(sound.IsPlaying("Daubing"));
    EXPECT_TRUE(sound.IsPlaying("b7"));
    EXPECT_FALSE(sound.IsPlaying("no such key"));
    sound.Stop("Daubing");
    EXPECT_FALSE(sound.IsPlaying("Daubing"));
    EXPECT_TRUE(sound.IsPlaying("b7"));

    sound.Play("LevelUp");
    sound.Stop("LevelUp"); // before its file was read
    Frames(1);
    EXPECT_FALSE(sound.IsPlaying("LevelUp"));
    for(int i = 0; i < 60; ++i) sound.Play("Daubing"); // more than there are channels
    Frames(1);
    // Running out of channels must not leave the key silent.
    EXPECT_TRUE(sound.IsPlaying("Daubing"));
    EXPECT_NEAR(sound.Length("Daubing"), 0.5, 0.05);
    EXPECT_EQ(sound.Length("no such key"), 0);
}

TEST_F(SoundTest, PlaysWhatComesFromOutside)
{
    sound.PlaySamples("speech", std::string(48'000, '\1'), 24'000);
    EXPECT_TRUE(sound.IsPlaying("speech"));
    sound.PlaySamples("nothing", "", 24'000);
    EXPECT_FALSE(sound.IsPlaying("nothing"));
}

TEST_F(SoundTest, AGameThatIsPutAwayIsSilent)
{
    world.NotifyPause(true);
    // A Play during the pause isn't heard even after two frames.
    sound.Play("LevelUp");
    Frames(2);
    EXPECT_FALSE(sound.IsPlaying("LevelUp"));
    world.NotifyPause(false);
    sound.Play("LevelUp");
    Frames(2);
    EXPECT_TRUE(sound.IsPlaying("LevelUp"));
}

TEST_F(SoundTest, ThePlaylistFades)
{
    sound.StartPlaylist("LobbyMusic");
    auto down = sound.FadePlaylist(0, 1);
    Pass(0.5);
    // The first fade would need 1 second but is replaced after 0.5, so down fails; the second gets
    // 1.1 seconds for its 1 and finishes.
    auto up = sound.FadePlaylist(1, 1);
    Pass(1.1);
    EXPECT_TRUE(down.IsFailed()) << "the later fade counts";
    EXPECT_TRUE(up.IsDone() && !up.IsFailed());
    EXPECT_EQ(sound.Playlist(), "LobbyMusic");
    sound.StopPlaylists();
    EXPECT_EQ(sound.Playlist(), "");
}

}
