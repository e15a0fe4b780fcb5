#include "core/Configuration.h"
#include "core/GameContext.h"
#include "core/TagConfigProvider.h"
#include "core/UpdateUtilities.h"
#include "engine/Pack.h"
#include "engine/PlayScript.h"
#include "engine/Screen.h"
#include "engine/Zip.h"
#include "lobby/Portal.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "tests/support/WebServer.h"
#include "tests/support/WholeGame.h"

namespace bingo {

TEST_F(WholeGame, TheFurtherAwayARoomTheMoreKeysItTakes)
{
    ASSERT_TRUE(PlayScript("until okButton\nwait 1\ntap okButton\nuntil portals\nwait 1", folder).Run());
    auto prices = [] {
        std::vector<int> keys;
        for(auto& portal : world.FindComponents<Portal>()) if(portal->IsActive()) keys.push_back(portal->KeysCountToUnlock());
        return keys;
    };
    EXPECT_EQ(prices(), (std::vector{0, 3, 3, 5, 5, 5, 8, 8, 8, 12}));
    EXPECT_TRUE(Player::Instance()->UnlockGame("wood", 3));
    GameContext::GameFlow->AddGame(); // and its day has come for another one
    EXPECT_EQ(prices(), (std::vector{0, 3, 0, 3, 5, 5, 5, 8, 8, 8, 12}));
}

// A room that doesn't ship: its packs lie on a server of this machine.
class DownloadedRoom : public WholeGame {
protected:
    DownloadedRoom()
    {
        archive = Pack("harbour");
        server.Serve("/harbour_picture.pack", {Pack("harbour_picture")});
        Answer(200);

        auto tags = ReadShippedTagConfig();
        auto& room = tags["games_night.fair.bingo"].as_array()[0].as_object();
        room["Name"] = "harbour";
        room["Title"] = "Harbour";
        room["Portal"] = {{"Url", "harbour_picture.pack"}};
        room["Scene"] = {{"Id", "harbour"}, {"Name", "room_harbour"}, {"Url", "harbour.pack"}, {"Crc", engine::Pack::Checksum(archive)}, {"Size", 4.2}};
        tags["games_server"] = server.Url("/");
        Files::Write(folder / "config.data", WriteJson(tags));
        preferences.SetString("ConfigFile", "with-harbour");
        UpdateUtilities::SaveVersion(Configuration::Instance().applicationVersion);
    }

    std::string Pack(const std::string& name)
    {
        Zip::WriteFolder(folder / name, "tests/play/packs/" + name);
        return Files::Read(folder / name);
    }
    void Answer(int status)
    {
        server.Serve("/harbour.pack", {.body = archive, .status = status == HalfWay ? 200 : status, .stalls = status == HalfWay});
        server.HangUp();
    }

    static constexpr int HalfWay = 206;

    WebServer server;
    std::string archive;
};

TEST_F(DownloadedRoom, IsAskedForFetchedAndEntered)
{
    const Files::Path pictures = "build/test/play/downloaded-room";
    std::filesystem::create_directories(pictures);
    PlayScript script(Files::Read("tests/play/downloaded-room.play"), pictures);
    script.Add("server", [&](double status) { Answer(int(status)); });
    script.Add("back", [&](double) { screen.ReleaseBackKey(); script.Pass(2); });
    EXPECT_TRUE(script.Run());
    for(auto& line : TakeComplaints()) EXPECT_NE(line.find("harbour.pack"), std::string::npos) << line;
}

}
