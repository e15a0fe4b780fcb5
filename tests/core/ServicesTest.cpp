#include "core/AudioManager.h"
#include "core/Configuration.h"
#include "core/Dispatcher.h"
#include "core/Localisation.h"
#include "core/Logger.h"
#include "core/PersistenceManager.h"
#include "core/UpdateUtilities.h"
#include "engine/Sound.h"
#include "tests/support/Stage.h"
#include <thread>

using namespace bingo;

namespace {

struct ServicesTest : Stage {};

// ---- Dispatcher

TEST_F(ServicesTest, ActionsRunInTheirUpdate)
{
    std::string log;
    auto say = [&](const char* what, int count) { Dispatcher::ExecuteInUpdate([&log, what] { log += what; }, count); };
    say("early ", 0); // kept until there is a dispatcher
    Dispatcher::Initialize();
    Dispatcher::Initialize();
    EXPECT_EQ(world.Roots().size(), 1u);

    say("third ", 2);
    say("second ", 1);
    Dispatcher::ExecuteInUpdate([] { throw std::runtime_error("broken"); }, 0);
    Dispatcher::ExecuteInUpdate(nullptr, 0);
    Dispatcher::ExecuteInUpdate([&] { say("next ", 0); }, 0);
    std::thread([&] { say("thread ", -5); }).join();
    for(auto wanted : {"early thread ", "second next ", "third ", ""}) {
        Frames(1);
        EXPECT_EQ(std::exchange(log, ""), wanted);
    }
    EXPECT_EQ(TakeComplaints(), std::vector<std::string>{"[UNGROUPED] Failed to Dispatch function broken"});
}

// ---- Logger

TEST_F(ServicesTest, ErrorsAreWrittenWithTheirGroup)
{
    Logger::LogError("x", "UI");
    Logger::LogErrorFormat("{0:00} of {1} %s", "UI", {7, "x"});
    Logger::LogErrorLongMessage("", "UI", 4);
    Logger::LogErrorLongMessage("four", "UI", 4);
    Logger::LogErrorLongMessage("an owl 🦉", "UI", 4);
    Logger::LogErrorLongMessage("🦉", "UI", 1);
    EXPECT_EQ(TakeComplaints(), (std::vector<std::string>{"[UI] x", "[UI] 07 of x %s", "[UI] ", "[UI] four", "[UI] [PART 1/3] an o",
        "[UI] [PART 2/3] wl ", "[UI] [PART 3/3] 🦉", "[UI] 🦉"}));
    EXPECT_EQ(Logger::LoggerConfiguration().LogGroups.at(0).Name, "UNGROUPED");
}

// ---- Texts

TEST_F(ServicesTest, TheLanguageFileIsReadLineByLine)
{
    EXPECT_EQ(Localisation::Read(" a = x=y \r\n\n=b=z\na=second\nc=\nd=http://fair\n// e=1\nf=one\\ntwo\ng"),
        (std::map<std::string, std::string>{{"a", "x=y"}, {"b", "z"}, {"f", "one\ntwo"}}));
    EXPECT_EQ(Localisation::GetString(Localisation::BingoGame_BingoCard_BINGObtn_Title), "BINGO!");
    EXPECT_EQ(Localisation::GetString("nothing"), "");
}

TEST_F(ServicesTest, AnUpdateIsNoticedOnce)
{
    EXPECT_FALSE(UpdateUtilities::IsUpdate("1.10"));
    UpdateUtilities::SaveVersion("1.9");
    EXPECT_TRUE(UpdateUtilities::IsUpdate("1.10"));
    UpdateUtilities::SaveVersion("1.10");
    EXPECT_FALSE(UpdateUtilities::IsUpdate("1.10"));
    EXPECT_TRUE(UpdateUtilities::IsLowerVersion("1.2", "1.2.0"));
    for(auto text : {"", "1", "1..2", "1.2.3.4.5", "1.x", "1.-2", "1.2."}) {
        EXPECT_THROW(UpdateUtilities::IsLowerVersion(text, "1.0"), std::invalid_argument) << text;
        UpdateUtilities::SaveVersion(text);
        EXPECT_FALSE(UpdateUtilities::IsUpdate("1.10")) << text;
    }
}

// ---- Keys of services

TEST_F(ServicesTest, AKeyStandsOutsideTheGame)
{
    EXPECT_EQ(Configuration::ServiceKey("OWL"), "");
    Files::Write(folder / "settings.json", R"({"OWL": "from the file"})");
    EXPECT_EQ(Configuration::ServiceKey("OWL"), "from the file");
    setenv("NIGHT_FAIR_OWL", "from the environment", 1);
    EXPECT_EQ(Configuration::ServiceKey("OWL"), "from the environment");
    unsetenv("NIGHT_FAIR_OWL");
    Files::Write(folder / "settings.json", R"({"OWL": secret})");
    EXPECT_EQ(Configuration::ServiceKey("OWL"), "");
    EXPECT_EQ(TakeComplaints(), std::vector<std::string>{"settings.json can't be read, so no service has its key"});
}

// ---- Sound

struct AudioTest : Stage {
    AudioTest() { sound.Open(true); }
    ~AudioTest() override { sound.Close(); }
    void Begin()
    {
        manager = world.Create("AudioManager")->Add<AudioManager>();
        Frames(1);
    }
    bool Hears(const std::string& key)
    {
        AudioManager::PlaySound(key);
        Frames(1);
        auto heard = sound.IsPlaying(key);
        AudioManager::StopSound(key);
        return heard;
    }
    Ref<AudioManager> manager;
};

TEST_F(AudioTest, TheSwitchesAreThePlayers)
{
    EXPECT_FALSE(Hears("Daubing")) << "there is no manager yet";
    PersistenceManager::SetInt("Music", 2);
    Begin();
    EXPECT_FALSE(manager->Music()) << "only 1 means on";
    EXPECT_TRUE(PersistenceManager::HasKey("Rhymes"));
    EXPECT_FALSE(PersistenceManager::HasKey("SFX"));
    EXPECT_TRUE(Hears("Daubing"));
    manager->SetSound(false);
    EXPECT_FALSE(Hears("Daubing"));
    EXPECT_EQ(PersistenceManager::GetInt("SFX", 1), 0);
}

TEST_F(AudioTest, AnAdvertisementGivesTheSwitchesBack)
{
    Begin();
    AudioManager::PauseSound();
    AudioManager::PauseSound();
    EXPECT_FALSE(Hears("Daubing"));
    EXPECT_FALSE(PersistenceManager::HasKey("SFX"));
    AudioManager::ResumeSound();
    EXPECT_TRUE(Hears("Daubing"));
    EXPECT_TRUE(manager->Music());
    manager->SetMusic(false);
    AudioManager::ResumeSound();
    EXPECT_FALSE(manager->Music()) << "nothing was paused";
}

TEST_F(AudioTest, OneVoiceSpeaksAfterTheOther)
{
    Begin();
    const std::vector<std::string> voices{"FirstPlaceBingo", "TenBingosLeft", "SecondPlaceBingo"};
    for(auto& voice : voices) {
        AudioManager::PlayVoice(voice);
        Pass(0.1);
    }
    for(auto& now : voices) {
        EXPECT_TRUE(PassUntil([&] { return sound.IsPlaying(now); })) << now;
        for(auto& other : voices) EXPECT_EQ(sound.IsPlaying(other), other == now) << other << " during " << now;
        sound.Stop(now);
    }
}

TEST_F(AudioTest, TheLatestPlaylistPlays)
{
    Begin();
    AudioManager::ChangePlaylist("LobbyMusic");
    Pass(0.5);
    AudioManager::ChangePlaylist("GameCarouselMusic");
    Pass(1.2);
    EXPECT_EQ(sound.Playlist(), "GameCarouselMusic");
    AudioManager::ChangePlaylist("LobbyMusic");
    AudioManager::StopAllPlaylist();
    Pass(3);
    EXPECT_EQ(sound.Playlist(), "");
}

}
