#include "content/ScenesManager.h"
#include "core/GameContext.h"
#include "engine/Sound.h"
#include "system/SettingsPopup.h"
#include "tests/support/Stage.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"

using namespace bingo;

namespace {

// The whole game, on its ways from place to place.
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
    scenes->LoadLobby(); // refused on the way
    EXPECT_EQ(Arrive(), "room_pond");
    EXPECT_TRUE(news && !menu); // that belongs to the lobby
    EXPECT_EQ(scenes->PreviousScene(), "BingoLobby");
    scenes->LoadLastLobby();
    EXPECT_EQ(Arrive(), "BingoLobby");
    EXPECT_EQ(scenes->PreviousScene(), "room_pond");
    scenes->LoadLobby();
    EXPECT_FALSE(scenes->IsLoading()); // he is there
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
    scenes->LoadCustomScene(quest); // refused on the way
    EXPECT_EQ(Arrive(), "LobbyVIP");

    scenes->LoadGame(room);
    scenes->LoadQuest(quest); // comes after it
    EXPECT_EQ(Arrive(), "QuestLobby");
    scenes->LoadLastLobby();
    EXPECT_EQ(Arrive(), "LobbyVIP");
}

TEST_F(Journeys, EndInALobbyWhateverGoesWrong)
{
    room->Splash.Url = "lost.pack"; // nobody knows it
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
    attic.Name = "Attic"; // nobody has built it
    GameContext::GameFlow->RegisterLobby("Attic", attic);
    for(int tries = 0; tries < 2; ++tries) { // the second time he never leaves, and all that rests on the way begins again
        auto arrived = scenes->LevelLoaded.Next({});
        scenes->LoadLobby("Attic");
        EXPECT_EQ(Arrive(), "BingoLobby");
        EXPECT_TRUE(arrived.IsDone());
    }
    Pass(2);
    EXPECT_EQ(sound.Playlist(), "LobbyMusic");
    TakeComplaints();
}
