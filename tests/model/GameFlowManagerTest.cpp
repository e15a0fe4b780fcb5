/*
 * Checks when the player is given a new room and which rooms are open to him. Tests that need the
 * manager first set the dates and counts in the player's GamesData and then call Begin, which
 * builds the time manager and the manager over the shared rooms. This order matters, because the
 * manager already decides at its start whether a room is due. After that, Frames and Pass let time
 * go by, and the results are read from rooms and from GamesData.
 */
#include "model/GameFlowManager.h"
#include "core/TimeManager.h"
#include "tests/model/Profile.h"

using namespace bingo;

namespace {

constexpr double Day = 86400;

struct Server : Object, IServerTime {
    bool IsConnected() const override { return connected; }
    // Knowing the time is separate from being connected, so a test can have a server that answers
    // but has no time to give.
    Task<std::optional<DateTime>> GetTime() override { return Done(knowsTime ? std::optional(DateTime::UtcNow()) : std::nullopt); }
    bool connected = false, knowsTime = true;
};

struct ObjectTags : Object, Tags { using Tags::Tags; };

struct GameFlowManagerTest : Profile {
    void Begin(PlayfabMode mode)
    {
        time = world.Create("TimeManager")->Add<TimeManager>();
        time->Initialize(&server, mode);
        manager = world.Create("GameFlowManager")->Add<GameFlowManager>();
        manager->Initialize(rooms, &config, &roomTags, "fair", &server, mode);
    }
    std::vector<std::string> Names(const GameFlow::Games_& games) const
    {
        std::vector<std::string> names;
        for(auto& game : games) names.push_back(game->Name);
        return names;
    }

    Server server;
    // "fair" in Begin selects the list games_fair, whose order is the order in which rooms are
    // given. The Logo's Url is relative here and is read back with the value of games_server in
    // front of it.
    ObjectTags roomTags{R"({"games_server": "https://rooms.test/", "games_exotic_bingo": [{"Name": "Comet"}],
        "games_fair": [{"Name": "Harbour", "Logo": {"Url": "logo"}}, {"Name": "Castle"}, {"Name": "Orchard"}, {"Name": "Mill"}]})"};
    Held<GameFlow> rooms = New<GameFlow>(std::vector<Scene>(), std::vector<Lobby>());
    Ref<GameFlowManager> manager;
    Ref<TimeManager> time;
};

}

TEST_F(GameFlowManagerTest, ARoomAppearsEveryWeek)
{
    Begin(PlayfabMode::Disabled);
    // A new player has the first two rooms of the list.
    EXPECT_EQ(Names(rooms->Games()), (std::vector<std::string>{"Harbour", "Castle"}));
    EXPECT_EQ(rooms->AllGames()[0]->Logo.Url, "https://rooms.test/logo");
    EXPECT_TRUE(rooms->GamesVIP().empty());

    // One frame that takes 604710 of the week's 604800 seconds, which leaves 90.
    Frames(1, 7 * Day - 90); // time also passes while the game isn't running
    EXPECT_EQ(rooms->Games().size(), 2);
    EXPECT_NEAR(rooms->RemainingSeconds, 90, 1);
    // 90 - 40 leaves 50 seconds, less than a minute, so the room comes now. The next wait is a
    // full week again, and the 50 seconds aren't added to it.
    Frames(1, 40); // up to a minute early is enough
    EXPECT_EQ(rooms->Games().size(), 3);
    EXPECT_EQ(player->GamesData().GamesCount, 3);
    EXPECT_DOUBLE_EQ(rooms->RemainingSeconds, 7 * Day);
    Pass(10);
    EXPECT_NEAR(rooms->RemainingSeconds, 7 * Day - 10, 0.1);

    Frames(1, 21 * Day); // only one room, however long the player was away
    manager->UpdateTags();
    manager->UpdateTags();
    EXPECT_EQ(rooms->Games().size(), 4);
    // The list has four rooms and the player has them all, so there is no next one to wait for.
    EXPECT_FALSE(rooms->IsNeedToWaitGame());
}

TEST_F(GameFlowManagerTest, AClockThatWasAheadKeepsNoRoomAway)
{
    // Taken as it stands, this date would mean a wait of 707 days. At its start the manager gives
    // the room instead and moves the date back to now.
    player->GamesData().SetLastGameUtcDateTime(DateTime::UtcNow() + TimeSpan::Days(700));
    // The VIP rooms have a date of their own, and it is in order here, so only the other one is
    // wrong.
    player->GamesData().SetLastGameUtcDateTimeVIP(DateTime::UtcNow());
    Begin(PlayfabMode::Disabled);
    EXPECT_EQ(rooms->Games().size(), 3);
    EXPECT_DOUBLE_EQ(rooms->RemainingSeconds, 7 * Day);
    EXPECT_EQ(player->GamesData().GetLastGameUtcDateTime(), DateTime::UtcNow());
}

TEST_F(GameFlowManagerTest, ALobbyMovesIntoItsNewPack)
{
    Scene lobby;
    lobby.Name = Scene::LobbyVIP;
    for(auto pack : {"spring", "summer"}) {
        lobby.Url = pack;
        // The second registration under the same name replaces the first, so the number of lobbies
        // stays 1. This needs only rooms and no manager.
        rooms->RegisterLobby(Scene::LobbyVIP, lobby);
        EXPECT_EQ(rooms->GetScene(Scene::LobbyVIP).Url, pack);
    }
    EXPECT_EQ(rooms->Lobbies().size(), 1);
}

TEST_F(GameFlowManagerTest, TheServersClockDecides)
{
    // Eight days are more than the week, so a room is due from the start and only the server's
    // time is missing.
    player->GamesData().SetLastGameUtcDateTime(DateTime::UtcNow() - TimeSpan::Days(8));
    player->GamesData().SetLastGameUtcDateTimeVIP(DateTime::UtcNow());
    Begin(PlayfabMode::Enabled);
    Frames(9);
    EXPECT_EQ(rooms->Games().size(), 2); // not connected yet
    // A connected server without a time isn't enough either: the manager doesn't fall back on the
    // device's clock, by which the room is due.
    server.knowsTime = false;
    server.connected = true;
    Frames(9);
    EXPECT_EQ(rooms->Games().size(), 2);
    server.knowsTime = true;
    // 59 seconds after the useless answer are too few for another question, and 61 are enough.
    Pass(59);
    EXPECT_EQ(rooms->Games().size(), 2); // the server isn't asked in every frame
    Pass(2);
    EXPECT_EQ(rooms->Games().size(), 3);
}

TEST_F(GameFlowManagerTest, LevelsAndKeysOpenRooms)
{
    // All four rooms are given before the start, so no wait plays a part in what follows.
    player->GamesData().Set(&GamesData::GamesCount, 4);
    Begin(PlayfabMode::Disabled);
    EXPECT_FALSE(manager->CheckUnlockedGame(1));
    player->Experience().SetLevel(11);
    EXPECT_EQ(manager->CheckUnlockedGame(1)->Name, "Castle");
    EXPECT_EQ(manager->CheckUnlockedGame(5)->Name, "Orchard");

    // Level 3 is too low for Castle. Orchard comes later in the list and is open only because its
    // unlocking is recorded in the purchases.
    player->Experience().SetLevel(3);
    player->Purchases().AddUnlockedGame("Orchard");
    // The room is dereferenced without a check, so the name has to be in roomTags.
    auto isLocked = [&](const char* room) { return player->IsRoomLocked(*rooms->GetGameByName(room), *rooms); };
    EXPECT_FALSE(isLocked("Harbour"));
    EXPECT_TRUE(isLocked("Castle"));
    EXPECT_FALSE(isLocked("Orchard"));
    EXPECT_FALSE(isLocked("Comet")); // rooms with their own rules need no level
    player->Experience().SetLevel(5);
    EXPECT_FALSE(isLocked("Castle"));
}
