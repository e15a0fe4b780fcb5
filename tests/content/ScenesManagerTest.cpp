#include "content/ScenesManager.h"
#include "core/GameContext.h"
#include "engine/Sound.h"
#include "system/SettingsPopup.h"
#include "tests/support/Stage.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"

using namespace bingo;

namespace {

// The whole game, for changes from scene to scene.
struct Journeys : Stage {
    Journeys()
    {
        StartGame();
        EXPECT_EQ(Arrive(), "BingoLobby");
        scenes = ScenesManager::Instance();
        room = GameContext::GameFlow->Games().front();
    }
    std::string Arrive()
    {
        for(int i = 0; i < 600; ++i) {
            Frames(1);
            auto manager = ScenesManager::Instance();
            if(manager && !manager->LoadedScene().empty() && !manager->IsStartScene() && !manager->IsLoading()) break;
        }
        return LoadingScreen::Instance()->IsShowing() ? "the loading screen" : world.ActiveScene();
    }
    Ref<ScenesManager> scenes;
    Held<Game> room;
};

}

TEST_F(Journeys, LeadIntoARoomAndBack)
{
    auto menu = ShowSettingsPopup();
    auto news = ShowNotificationMessageBox("Your friend says hello", "Ok", "");
    scenes->LoadGame(room);
    scenes->LoadLobby(); // refused while another scene is loading
    EXPECT_EQ(Arrive(), "room_pond");
    EXPECT_TRUE(news && !menu); // the menu belongs to the lobby, the news doesn't
    EXPECT_EQ(scenes->PreviousScene(), "BingoLobby");
    scenes->LoadLastLobby();
    EXPECT_EQ(Arrive(), "BingoLobby");
    EXPECT_EQ(scenes->PreviousScene(), "room_pond");
    scenes->LoadLobby();
    EXPECT_FALSE(scenes->IsLoading()); // the lobby is already loaded
    EXPECT_THROW(scenes->LoadScene("Atlantis"), std::runtime_error);
    EXPECT_FALSE(scenes->IsLoading());
}

TEST_F(Journeys, LeadElsewhereAndBackToTheLobbyHeCameFrom)
{
    scenes->LoadLobby(Scene::LobbyVIP);
    EXPECT_EQ(Arrive(), "LobbyVIP");
    auto quest = GameContext::GameFlow->GetScene(Scene::QuestLobby);
    scenes->LoadCustomScene(quest);
    EXPECT_EQ(Arrive(), "QuestLobby");
    scenes->LoadLastLobby();
    scenes->LoadCustomScene(quest); // refused while another scene is loading
    EXPECT_EQ(Arrive(), "LobbyVIP");

    scenes->LoadGame(room);
    scenes->LoadQuest(quest); // loaded after the room
    EXPECT_EQ(Arrive(), "QuestLobby");
    scenes->LoadLastLobby();
    EXPECT_EQ(Arrive(), "LobbyVIP");
}

TEST_F(Journeys, EndInALobbyWhateverGoesWrong)
{
    room->Splash.Url = "lost.pack"; // doesn't exist
    scenes->LoadGame(room);
    EXPECT_EQ(Arrive(), "BingoLobby");

    room->Splash.Url = "";
    auto name = std::exchange(room->Scene.Name, "room_nowhere");
    scenes->LoadGame(room);
    EXPECT_EQ(Arrive(), "BingoLobby");
    room->Scene.Name = name;

    scenes->LoadGame(room);
    EXPECT_EQ(Arrive(), "room_pond");
    Scene attic;
    attic.Name = "Attic"; // has no template
    GameContext::GameFlow->RegisterLobby("Attic", attic);
    for(int tries = 0; tries < 2; ++tries) { // the second time, the player is already in a lobby, and paused things go on
        auto arrived = scenes->LevelLoaded.Next({});
        scenes->LoadLobby("Attic");
        EXPECT_EQ(Arrive(), "BingoLobby");
        EXPECT_TRUE(arrived.IsDone());
    }
    Pass(2);
    EXPECT_EQ(sound.Playlist(), "LobbyMusic");
    TakeComplaints();
}
