/*
 * Plays scripts against the whole game to check two moments in a quest's life: its packs arriving
 * from a web server while the player goes on, and its map giving way when the configuration drops
 * it. The first test serves zipped folders, describes them in a tag configuration on disk and sets
 * preference and version before the script starts. The second needs no server: a script command
 * puts new quests into the shared configuration and hands it to the running quest manager.
 */
#include "core/BingoConfig.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "core/TagConfigProvider.h"
#include "core/UpdateUtilities.h"
#include "engine/Codecs.h"
#include "engine/Zip.h"
#include "progression/QuestManager.h"
#include "tests/support/Tags.h"
#include "tests/support/WebServer.h"
#include "tests/support/WholeGame.h"

using namespace bingo;

TEST_F(WholeGame, AQuestIsFetchedAsItsPlayerGoesAlong)
{
    WebServer server;
    // The player is only asked about large packs.
    auto serve = [&](const std::string& name, double size = 0) -> boost::json::object {
        auto file = folder / (name + ".pack");
        Zip::WriteFolder(file, "tests/play/packs/" + name);
        auto archive = Files::Read(file);
        server.Serve("/" + name + ".pack", {archive});
        // The checksum is taken over the very bytes that are served. The address is relative and
        // is completed by games_server, which is set to this server's root below.
        return {{"Url", name + ".pack"}, {"Crc", engine::Crc32(archive)}, {"Size", size}};
    };
    auto scene = [](boost::json::object pack, const char* name) {
        pack["Id"] = name;
        pack["Name"] = name;
        return pack;
    };
    auto promo = serve("snow_signs");
    promo["Name"] = "SnowPromo";
    boost::json::object room{{"Name", "igloo"}, {"Title", "Igloo"}, {"PortalColor", "blue"}, {"PortalQuest", serve("igloo_door")},
        {"Scene", scene(serve("igloo", 2.1), "room_igloo")}};
    auto quest = ParseJson(R"({"Name": "Snow", "IsStandard": true, "Duration": 3, "QuestRooms": [[{"RoomName": "igloo", "Scene": "room_igloo",
        "QuestTaskTemplates": [{"Name": "ClaimBingoXTimes", "NeededValue": 1, "Description": "Win a bingo"}]},
        {"RoomName": "pizza", "Scene": "room_pizza", "QuestTaskTemplates": [{"Name": "ClaimBingoXTimes", "NeededValue": 1, "Description": "Win a bingo"}]}]]})").as_object();
    quest["Icon"] = quest["ProgressIcon"] = serve("snow_signs");
    quest["Promo"] = promo;
    quest["Lobby"] = scene(serve("snow_map", 1.4), "SnowMap");
    quest["QuestGames"] = boost::json::array{room};
    auto tags = ReadShippedTagConfig();
    // The shipped list of quests is replaced as a whole, so Snow is the one quest there is to
    // choose.
    tags["quests"].as_object()["Quests"] = boost::json::array{quest};
    tags["games_server"] = server.Url("/");
    Files::Write(folder / "config.data", WriteJson(tags));
    preferences.SetString("ConfigFile", "with-snow");
    UpdateUtilities::SaveVersion(Configuration::Instance().applicationVersion);

    const Files::Path pictures = "build/test/play/downloaded-quest";
    std::filesystem::create_directories(pictures);
    EXPECT_TRUE(Play(Files::Read("tests/progression/downloaded-quest.play"), {}, pictures));
}

// A new configuration arrives while the player is on the map.
TEST_F(WholeGame, AMapGoesWithItsQuest)
{
    // What follows the command in the script becomes the list of quests. Reading it in isn't
    // enough: the manager takes it up with SetConfig.
    auto configure = [](auto& quests) {
        auto config = GameContext::BingoConfig;
        config->template Get<QuestsConfig>().Initialize(Tags((R"({"quests": {"Quests": [)" + quests + "]}}").c_str()));
        QuestManager::Instance()->SetConfig(config);
    };
    // The map first has to follow a change from one quest to another. "Nowhere" has no rooms and
    // so doesn't count as a quest, which must lead the player back to the portals.
    EXPECT_TRUE(Play(R"(config quest.json
        lobby
        tap quest
        until "Lantern way"
        wait 1
        configure {"Name": "Cloud way", "IsStandard": true, "Duration": 2, "QuestRooms": [[{"RoomName": "meadow", "Scene": "room_meadow", "QuestTaskTemplates": [{"Name": "ClaimBingoXTimes", "NeededValue": 1}]}]]}
        until "Cloud way"
        wait 1
        tap stop
        until quest_mission/playButton
        configure {"Name": "Nowhere"}
        until portals)", {{"configure", configure}}));
    TakeComplaints();
}
