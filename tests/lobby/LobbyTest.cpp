/*
 * Runs the lobby inside the whole game: its booths, doors and arrows, the news and offers that
 * greet the player, and the packs that are loaded for rooms and popups. Most tests hand Play() a
 * script of taps and waits, with their own commands for what a script can't do, and then look at
 * the objects in the world. Where the shipped config isn't enough, a changed copy goes into the
 * test's folder before the game starts, because it is read on the way to the lobby. Packs come
 * from a local server, so loading takes some frames, and the tests wait in loops with a limit.
 */
#include "content/AssetBundlesLoadersQueue.h"
#include "content/DownloadManager.h"
#include "content/PopupFromPack.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "core/TagConfigProvider.h"
#include "core/UpdateUtilities.h"
#include "engine/Codecs.h"
#include "engine/Platform.h"
#include "engine/Screen.h"
#include "engine/Zip.h"
#include "lobby/DailyBonusPopup.h"
#include "lobby/ExoticBingoPopup.h"
#include "lobby/InstallReferrerApplier.h"
#include "lobby/OrlentaLobbyScrollController.h"
#include "lobby/OrlentaPortal.h"
#include "lobby/SlotMachine.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "tests/support/WebServer.h"
#include "tests/support/WholeGame.h"
#include "ui/InputHelper.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

TEST_F(WholeGame, TheFurtherAwayARoomTheMoreKeysItTakes)
{
    ASSERT_TRUE(Play("lobby"));
    auto prices = [] {
        std::vector<int> keys;
        // Portals that are switched off stay in the world, but have no place in the row.
        for(auto& portal : world.FindComponents<Portal>()) if(portal->IsActive()) keys.push_back(portal->KeysCountToUnlock());
        return keys;
    };
    EXPECT_EQ(prices(), (std::vector{0, 3, 3, 5, 5, 5, 8, 8, 8, 12, 12}));
    EXPECT_TRUE(Player::Instance()->UnlockGame("wood", 3));
    GameContext::GameFlow->AddGame(); // the weekly new room
    // Two rooms are free now, the first and the one just opened. An opened room doesn't use up a
    // step: the ten that are left still cost 3, 3, 5, 5, 5, 8, 8, 8, 12, 12.
    EXPECT_EQ(prices(), (std::vector{0, 3, 0, 3, 5, 5, 5, 8, 8, 8, 12, 12}));
}

TEST_F(WholeGame, TheOtherEditionAlwaysShowsFullBooths)
{
    ASSERT_TRUE(Play("lobby"));
    // Only one lobby may be in the world, or world.Find() and the screen would have to do with
    // both.
    world.Find("BingoLobby")->Destroy();
    auto lobby = Instantiate(Template<>("editions/orlenta/scenes/BingoLobby"));
    Pass(1);
    auto portals = lobby->GetAllBelow<Portal>();
    auto atBooth = [&](std::size_t index) { // in booths, from the middle of the screen
        // The distance between two booths is the unit, so the same numbers hold for every size of
        // the screen.
        float apart = portals[1]->Owner().WorldPosition().x - portals[0]->Owner().WorldPosition().x;
        return portals[index]->Owner().WorldPosition().x / apart;
    };
    auto press = [&](const char* arrow, int times) {
        for(; times > 0; --times) {
            lobby->Find(arrow)->Get<PressingScrollButton>()->OnClick();
            // Twenty frames of 0.05 are one second, enough for the row to come to rest before it
            // is measured or pushed again.
            Frames(20, 0.05);
        }
    };
    for(auto [width, height, inView] : {std::tuple(1280, 720, 3), {1024, 768, 3}, {1600, 720, 4}}) {
        SCOPED_TRACE(fmt::format("{}x{}", width, height));
        screen.SetPixelSize({float(width), float(height)});
        // The row is still at its end from the screen before. Three steps bring it back to the
        // first booth.
        press("leftScrollButton", 3);
        // With 3 booths in view the outer ones stand at -1 and 1, with 4 at -1.5 and 1.5. So no
        // booth is cut by the edge of the screen.
        float outermost = float(inView - 1) / 2;
        EXPECT_NEAR(atBooth(0), -outermost, 0.01f);
        press("rightScrollButton", 1);
        EXPECT_NEAR(atBooth(3), -outermost, 0.01f);
        press("rightScrollButton", 2);
        // The outermost place on the right belongs to the booth without a room, so the last portal
        // stands one further in.
        EXPECT_NEAR(atBooth(portals.size() - 1), outermost - 1, 0.01f) << "the last one is still being built";
    }
}

TEST_F(WholeGame, TheDoorsCloseTheirGapsAndEightFindRoom)
{
    ASSERT_TRUE(Play("lobby"));
    auto row = world.Find("doors");
    for(auto mayBe : {"saleDoor", "freeCoins"}) row->Find(mayBe)->SetActive(false);
    auto places = [&] {
        // The row needs a moment to arrange itself after a door has come or gone.
        Pass(0.1);
        std::vector<float> all;
        for(auto& door : row->Children()) if(door->IsActive() && door->Name() != "wonders") all.push_back(door->Position().x);
        return all;
    };
    auto isEven = [](const std::vector<float>& all) {
        // Equal gaps make this sum zero: for 0, 100 and 200 it is 200 - 2 * 100 + 0. A tenth is
        // allowed for rounding.
        for(std::size_t i = 2; i < all.size(); ++i) if(std::abs(all[i] - 2 * all[i - 1] + all[i - 2]) > 0.1f) return false;
        return true;
    };
    auto all = places();
    row->Find("album")->SetActive(false);
    auto fewer = places();
    EXPECT_EQ(fewer.size(), all.size() - 1);
    EXPECT_TRUE(isEven(fewer));
    // The row closes up towards its last door, which stays where it was.
    EXPECT_EQ(fewer.back(), all.back());

    while(places().size() < 7) AddChild(Template<>("widgets/round_button"), row);
    auto seven = places();
    // An object with nothing to show must not take up a place, so the first door doesn't move.
    // Once it gets a button below it, it counts as the eighth.
    auto door = world.Create("looksAfterAButton", row);
    EXPECT_EQ(places()[0], seven[0]);
    AddChild(Template<>("widgets/round_button"), door);
    auto eight = places();
    EXPECT_TRUE(isEven(eight));
    constexpr float Touchable = 168; // 48 dp on a phone
    EXPECT_GE(eight[1] - eight[0], Touchable);
    constexpr float Owl = 640; // left of the middle
    EXPECT_GE(BoundsBelow(*row, *row->Parent()).x, -Owl);
}

TEST_F(WholeGame, TheWonderRoomsDoorClosesTheirBookAndShowsWhereHeWasLast)
{
    auto first = [] { return world.Find("portal1")->Find("title")->Get<Label>()->Text(); };
    auto lookAtFirst = [&](auto&) {
        auto& rooms = GameContext::GameFlow->ExoticGames();
        // Before he has played any, the room with the greatest weight comes first. After that it
        // is the one he played last, as soon as Changed() tells the lobby.
        EXPECT_EQ(first(), (*std::ranges::max_element(rooms, {}, [](auto& room) { return room->Weight; }))->Title);
        Player::Instance()->Statistic().Set(&PlayerStatistic::LastPlayedExoticGame, rooms.front()->Name);
        GameContext::GameFlow->Changed();
        EXPECT_EQ(first(), rooms.front()->Title);
    };
    auto teach = [](auto&) { world.Find("wonders")->Get<ExoticBingoButton>()->LoadGameAutomatically = false; };
    EXPECT_TRUE(Play("lobby\ntap wonders/book\ntap card_1\nuntil portal_info\nwait 1\nback\ngone portal_info\ntap wonders/book\ngone scrollBar\n"
        "lookAtFirst\nteach\ntap portal2\nuntil scrollBar", {{"lookAtFirst", lookAtFirst}, {"teach", teach}}));
}

// Each location has an offer with its own sign, so that the test sees which location was entered.
class LobbyOffers : public WholeGame {
protected:
    // Takes the places where an offer may come up, each with fields to add to its offer. A place
    // gets an "itm_" entry for the offer and an "lc_" entry that leads to it, and all the names go
    // into one list. The place's name is also the title on the popup, which is what the scripts
    // wait for. It must be called before Play(), since the game reads the file when it starts.
    void Offer(const boost::json::object& places)
    {
        auto tags = ReadShippedTagConfig();
        boost::json::array ids;
        for(auto& [place, more] : places) {
            std::string id = place;
            ids.push_back(boost::json::string(id));
            boost::json::object offer{{"ui_data", {{"any", {{"prefabData", {{"prefabName", "sale"}}}, {"actionsData", {{{"name", "Description"},
                {"context", {{"TitleLabelId", "title"}, {"TitleText", id}}}}}}}}}}};
            // These fields are copied last, so they can add to the offer or replace what stands
            // above. The sale's door gets its "lobby_icon" this way.
            for(auto& [key, value] : more.as_object()) offer[key] = value;
            tags["itm_" + id] = offer;
            tags["lc_" + id] = {{"scenarios", {{"any", {{"social"}}}}}, {"offersCategories", {{"social", {{"all", {{id}}}}}}}};
        }
        tags["od_oplconfig"] = ids;
        Files::Write(folder / "config.data", WriteJson(tags));
        preferences.SetString("ConfigFile", "with-offers");
        // With an older version saved, the game would greet the player with its update news first.
        UpdateUtilities::SaveVersion(Configuration::Instance().applicationVersion);
    }
};

TEST_F(LobbyOffers, GreetWhoComesToTheGameAndWhoComesFromARoom)
{
    Offer({{"AppLaunchPlayfabSynced", boost::json::object()}, {"ReturnToLobby", boost::json::object()}});
    EXPECT_TRUE(Play("until okButton\ntap okButton\nuntil \"AppLaunchPlayfabSynced\"\nback\nlobby\ntap vipButton\nuntil offerButton\nlobby\n"
        "room pond\nwait 3")) << "no offer comes between two lobbies";
    // Now the lobby is entered from a room, and not from another lobby as in the script above.
    // That is when the second offer is due.
    ScenesManager::Instance()->LoadLobby();
    EXPECT_TRUE(Play("until \"ReturnToLobby\"\nback"));
}

TEST_F(LobbyOffers, TheClubInvitesItsGuestsWhereverTheyTap)
{
    Offer({{"VIP", boost::json::object()}});
    EXPECT_TRUE(Play("lobby\ntap vipButton\nuntil collect\nwait 1\nback\ngone collect\ntap offerButton\nuntil \"VIP\"\nback\ngone sale\n"
        "tap \"Velvet Theatre\"\nuntil sale"));
}

TEST_F(LobbyOffers, WithoutAnInvitationTheGuestIsToldWhy)
{
    // No place has an offer, so the button in the club's popup has nothing to open and must show a
    // message instead.
    Offer({});
    EXPECT_TRUE(Play("lobby\ntap vipButton\nuntil collect\nwait 1\nback\ngone collect\ntap offerButton\nuntil \"Check your Internet Connection\""));
}

TEST_F(LobbyOffers, ASaleComesWithADoorOfItsOwnAndGoesWithItsTime)
{
    Offer({{"SaleLobbyButton", {{"lobby_icon", {{"prefabName", "sale_icon"}}}}}});
    // "block all" takes the offers away while the popup is open, and "block none" brings them
    // back. The door must follow both times.
    auto block = [](auto& value) { OffersManager::Instance()->BlockOffers = value == "all"; };
    EXPECT_TRUE(Play("lobby\nuntil sale_icon\ntap sale_icon\nuntil \"SaleLobbyButton\"\nwait 1\nblock all\nback\ngone sale_icon\n"
        "block none\nuntil sale_icon", {{"block", block}}));
}

TEST_F(WholeGame, AnArrowThatIsHeldGoesOn)
{
    auto arrow = world.Create("arrow")->Add<PressingScrollButton>();
    Counter clicks(arrow->Clicked);
    arrow->OnPress(true);
    // Seven frames of 0.05 are 0.35 seconds, in which a held arrow clicks three times. After the
    // release a single click counts once, and the same time adds nothing more.
    Frames(7, 0.05);
    EXPECT_EQ(clicks.count, 3);
    arrow->OnPress(false);
    arrow->OnClick();
    Frames(7, 0.05);
    EXPECT_EQ(clicks.count, 4);
}

TEST_F(WholeGame, AHeldSpinButtonGoesOnByItself)
{
    // The pack exists just in this function, which gives the same button for whatever name is
    // asked. It has the parts that the test looks at, and no pictures.
    Templates::AddPack("slots", [](const std::string&) {
        return R"(<SpinButtonController><SpinView name="spinView"><Object name="effect"/></SpinView><Object name="autoSpinView" active="false"/></SpinButtonController>)";
    });
    auto button = Instantiate(Template<SpinButtonController>("slots/button"));
    Counter spins(button->Clicked), changes(button->AutoSpinChanged);
    auto view = button->GetBelow<SpinView>();
    auto press = [&](double seconds) {
        view->OnPress(true);
        Pass(seconds);
        view->OnPress(false);
        Pass(0.1);
    };
    // One second is too short to start the spinning, so the click after it is an ordinary one. At
    // 2.1 seconds it has started, and it goes on after the finger is lifted.
    press(1);
    view->OnClick();
    EXPECT_FALSE(button->AutoSpin());
    EXPECT_EQ(spins.count, 1);
    press(2.1);
    EXPECT_TRUE(button->AutoSpin());
    EXPECT_FALSE(view->IsActive());
    button->StopAutoSpin();
    // Stopping twice is no second change. The two that are counted are the start and the first
    // stop.
    button->StopAutoSpin();
    EXPECT_EQ(changes.count, 2);
    EXPECT_TRUE(view->IsActive());
}

TEST_F(WholeGame, WhoComesIsToldTheNewsOneAfterTheOther)
{
    // A version older than the game's own makes this start count as an update, which brings the
    // news and the bonus.
    UpdateUtilities::SaveVersion("0.1");
    // Turns the new player into one who has finished the lessons and played four rounds, then
    // enters the lobby again. The values must be set before LoadLobby(), as the lobby looks at
    // them when it decides what to show.
    auto comeBack = [](auto&) {
        auto& statistic = Player::Instance()->Statistic();
        statistic.Set(&PlayerStatistic::TutorialCompleted, true);
        statistic.Set(&PlayerStatistic::GotFreeBonusHints, true);
        statistic.Set(&PlayerStatistic::RoundsPlayed, 4);
        ScenesManager::Instance()->LoadLobby(Scene::Lobby, true);
    };
    EXPECT_TRUE(Play("until okButton\ntap okButton\nuntil rewardView\nreads title Update Bonus\ntap okButton\ngone okButton\n"
        "until collect\nwait 1\nback\ngone collect\ncomeBack\nuntil collect\nwait 1\nback\nuntil alertRootObject\n"
        "twice portal2 0.3\nwait 1\ngone portal_info\nback\ngone inactivity\nwait 17\nuntil inactivity\ntap 640 20\ngone inactivity",
        {{"comeBack", comeBack}}));
}

TEST_F(WholeGame, TheLessonOnTheWonderRoomsGoesWithTheirButton)
{
    auto comeBack = [](auto&) {
        auto& statistic = Player::Instance()->Statistic();
        statistic.Set(&PlayerStatistic::TutorialCompleted, true);
        statistic.Set(&PlayerStatistic::GotFreeBonusHints, true);
        statistic.Set(&PlayerStatistic::RoundsPlayed, 4);
        ScenesManager::Instance()->LoadLobby(Scene::Lobby, true);
    };
    // The button that the lesson points at disappears in the middle of it. The lesson must then
    // end by itself and be reported as complete, so that it doesn't keep the lobby blocked.
    auto close = [](auto&) { world.Find("wonders")->SetActive(false); };
    EXPECT_TRUE(Play("lobby\ncomeBack\nuntil collect\nwait 1\nback\nuntil alertRootObject\nclose\ngone alertRootObject\nwait 1\n"
        "holds told/game-analytics.txt \"event tutorial_exotic_complete\"",
        {{"comeBack", comeBack}, {"close", close}}));
}

TEST_F(WholeGame, WhoComesFromAnotherGameOfTheHouseBringsWhatHeHad)
{
    ASSERT_TRUE(Play("until okButton"));
    auto& player = *Player::Instance();
    auto chips = player.Bingo();
    // The chips are one fewer than he has, and the coins 500 more. For each the greater amount
    // stays, and the reward of 100 is added: 500 + 100 = 600 above the coins he began with. If the
    // amounts were added up, both checks would fail.
    InstallReferrerApplier::Apply({.BingoChips = chips - 1, .Coins = player.Coins() + 500, .WildCellPowerups = 70, .CoinsReward = 100,
        .AppId = "tea_house"});
    EXPECT_EQ(player.Coins(), GameContext::BingoConfig->PlayerConfig.InitCoins + 600);
    EXPECT_EQ(player.Bingo(), chips);
    EXPECT_EQ(player.GetPowerupsCount(PowerUpType::WildCell), 70);
}

// A room that doesn't ship. Its packs are on a local server.
class DownloadedRoom : public WholeGame {
protected:
    DownloadedRoom()
    {
        // The archive must be there before Answer() serves it and before its checksum goes into
        // the config.
        archive = Pack("harbour");
        server.Serve("/harbour_picture.pack", {Pack("harbour_picture")});
        Answer(200);

        auto tags = ReadShippedTagConfig();
        // The harbour takes the place of the first room in the list, and keeps whatever fields of
        // that room aren't set here.
        auto& room = tags["games_night.fair.bingo"].as_array()[0].as_object();
        room["Name"] = "harbour";
        room["Title"] = "Harbour";
        room["Portal"] = {{"Url", "harbour_picture.pack"}};
        room["Scene"] = {{"Id", "harbour"}, {"Name", "room_harbour"}, {"Url", "harbour.pack"}, {"Crc", engine::Crc32(archive)}, {"Size", 4.2}};
        tags["games_server"] = server.Url("/");
        Files::Write(folder / "config.data", WriteJson(tags));
        preferences.SetString("ConfigFile", "with-harbour");
        UpdateUtilities::SaveVersion(Configuration::Instance().applicationVersion);
    }

    // Zips a folder of the tests' packs into the test's own folder and returns the bytes, to be
    // served and to be counted for the checksum.
    std::string Pack(const std::string& name)
    {
        Zip::WriteFolder(folder / name, "tests/play/packs/" + name);
        return Files::Read(folder / name);
    }
    // Sets how the server answers for the room from now on, with the status given. HalfWay isn't
    // sent as a status: it stands for an answer that begins well with 200 and then stalls.
    void Answer(int status)
    {
        server.Serve("/harbour.pack", {.body = archive, .status = status == HalfWay ? 200 : status, .stalls = status == HalfWay});
        server.HangUp();
    }

    static constexpr int HalfWay = 206;

    WebServer server;
    std::string archive;
};

// Seasonal looks for the lobby.
TEST_F(WholeGame, TheLastBoothAndTheClubsSignMayBeDressed)
{
    WebServer server;
    // The names in the pack decide what is dressed. The booth extends the usual one, so it is
    // still a booth and gets a snowman on top. The script finds both looks by the names of the
    // objects in them.
    Zip::Write(folder / "winter.pack", {{"VIPButton.xml", R"(<Object name="snowySign"/>)"},
        {"LobbyPortalComingSoon.xml", R"(<ComingSoonPortal extends="lobby/coming_soon"><Object name="snowman"/></ComingSoonPortal>)"}});
    server.Serve("/winter.pack", {Files::Read(folder / "winter.pack")});
    auto tags = ReadShippedTagConfig();
    tags["lobby_prefabs"] = {{"Url", server.Url("/winter.pack")}};
    Files::Write(folder / "config.data", WriteJson(tags));
    preferences.SetString("ConfigFile", "with-winter");
    UpdateUtilities::SaveVersion(Configuration::Instance().applicationVersion);

    EXPECT_TRUE(Play("lobby\nuntil snowman\nuntil snowySign\ntap vipButton\nuntil offerButton"));
}

// The pictures of the other game are in packs.
TEST_F(WholeGame, AnotherGameOfTheHouseHasABoothAtTheStreetsEnd)
{
    WebServer server;
    Zip::Write(folder / "tea.pack", {{"Portal.xml", R"(<Object name="teaHouse"/>)"}, {"Background.xml", R"(<Object name="teaGarden"/>)"}});
    server.Serve("/tea.pack", {Files::Read(folder / "tea.pack")});
    auto tags = ReadShippedTagConfig();
    boost::json::value pack{{"Url", server.Url("/tea.pack")}};
    // The first entry is this game itself, which must not get a booth. So one of the two is left,
    // with its booth and its large picture from the same pack.
    tags["application_games"] = {{{"BundleId", Configuration::Instance().bundleIdentifier}},
        {{"BundleId", "tea.house"}, {"Portal", pack}, {"Splash", pack}}};
    tags["application_games_coins_reward"] = 500;
    Files::Write(folder / "config.data", WriteJson(tags));
    preferences.SetString("ConfigFile", "with-tea");
    UpdateUtilities::SaveVersion(Configuration::Instance().applicationVersion);

    ASSERT_TRUE(Play("lobby\nuntil teaHouse"));
    auto booth = world.FindComponents<ApplicationPortal>();
    ASSERT_EQ(booth.size(), 1u) << "this one is installed";
    booth.front()->OnPortalClick();
    EXPECT_TRUE(Play("until teaGarden\nreads rewardLabel 500 coins\ntap downloadButton\ngone downloadButton"));
    auto& url = engine::Platform::LastOpenedUrl();
    EXPECT_NE(url.find("tea.house"), std::string::npos);
    // Reading the link back with the handler that the other game would use shows that both sides
    // agree: the coins he has and the promised 500 arrive.
    auto brought = InstallReferrerHandler::ParseUrl(url);
    ASSERT_TRUE(brought);
    EXPECT_EQ(brought->Coins, Player::Instance()->Coins());
    EXPECT_EQ(brought->CoinsReward, 500);
}

TEST_F(DownloadedRoom, IsAskedForFetchedAndEntered)
{
    const Files::Path pictures = "build/test/play/downloaded-room";
    std::filesystem::create_directories(pictures);
    // The script changes the server's answer on its way with "server" and a status, which must be
    // a number.
    EXPECT_TRUE(Play(Files::Read("tests/lobby/downloaded-room.play"), {{"server", [&](auto& status) { Answer(std::stoi(status)); }}}, pictures));
    // A room that can't be fetched may be complained about, but nothing else may.
    for(auto& line : TakeComplaints()) EXPECT_NE(line.find("harbour.pack"), std::string::npos) << line;
}

TEST_F(DownloadedRoom, IsAskedForAtItsBoothInTheOtherEdition)
{
    ASSERT_TRUE(Play("lobby"));
    // The other edition's booth is put into this lobby, which is enough to try its buttons without
    // loading the other edition.
    auto portal = AddChild(Template<OrlentaPortal>("editions/orlenta/lobby/portal"), world.Find("portals"));
    struct Visitor : Object { bool isIn = false; void Enter(Portal*) { isIn = true; } } visitor;
    portal->Click.Add(&visitor, &Visitor::Enter);
    portal->Setup(GameContext::GameFlow->Games().front(), 0);
    Pass(0.1);
    EXPECT_FALSE(portal->PlayButton()->IsActive());
    portal->Owner().Find("downloadButton")->Get<Button>()->OnClick();
    // Loading runs over a real connection, so the number of frames isn't known. After 100 rounds
    // of 0.1 seconds it counts as failed.
    for(int tries = 0; tries < 100 && !visitor.isIn; ++tries) Pass(0.1);
    EXPECT_TRUE(visitor.isIn);
    EXPECT_TRUE(portal->PlayButton()->IsActive());
}

TEST_F(WholeGame, ADoorShowsTheNextRoomFromAPackOfItsOwn)
{
    WebServer server;
    auto drawing = Files::Read("tests/play/packs/harbour_picture/sprites/room_harbour.svg");
    ASSERT_TRUE(Play("lobby"));
    auto& downloads = *DownloadManager::Instance();
    std::map<std::string, std::string> urls;
    for(std::string name : {"reef", "dune"}) {
        Zip::Write(folder / name, {{"sprites/room_" + name + ".svg", drawing}});
        server.Serve("/" + name, {Files::Read(folder / name)});
        urls[name] = server.Url("/" + name);
    }
    downloads.RegisterAllAssetBundles({{"reef", {urls["reef"], "reef", 0, 0, true}}, {"dune", {urls["dune"], "dune", 0, 0, true}}});
    auto wall = world.Create("wall", world.Find("front"));
    wall->Add<AssetBundlesLoadersQueue>();
    auto door = AddChild(Template<RoomPicture>("lobby/room_picture"), wall);
    auto picture = door->Owner().Find("picture")->Get<Sprite>();
    // Asks for a room's picture and waits for up to five seconds. The sprite must be hidden at
    // once, or the door would show the former room under the new one's name.
    auto show = [&](const std::string& name) {
        auto room = New<Game>();
        room->Name = name;
        door->Show(*room, urls[name]);
        EXPECT_FALSE(picture->IsActive()) << "it is on its way";
        for(int tries = 0; tries < 100 && !picture->IsActive(); ++tries) Pass(0.05);
        EXPECT_TRUE(picture->IsActive());
        EXPECT_EQ(picture->PictureName(), "room_" + name);
    };
    show("reef");
    show("dune");
    // The door needs one pack at a time. It lets go of the first when the second is shown, and of
    // the second when it is switched off itself.
    EXPECT_FALSE(downloads.IsAssetBundleLoaded(urls["reef"]));
    door->SetActive(false);
    EXPECT_FALSE(downloads.IsAssetBundleLoaded(urls["dune"]));
}

// The daily gift with a seasonal look: its popup is in a pack.
TEST_F(WholeGame, APopupFromAPackStaysWithItsPackAndDoesNotKeepThePlayerWaiting)
{
    WebServer server;
    Zip::Write(folder / "season.pack", {{"DailyBonus.xml", R"(<DailyBonusPopupController extends="popups/daily_bonus"/>)"}});
    server.Serve("/season.pack", {Files::Read(folder / "season.pack")});
    ASSERT_TRUE(PlayScript("until okButton\nwait 1\ntap okButton\nuntil portals\nwait 1", folder).Run());
    auto& downloads = *DownloadManager::Instance();
    auto there = server.Url("/season.pack"), gone = server.Url("/gone.pack");
    downloads.RegisterAllAssetBundles({{"season.pack", {there, "season.pack", 0, 0, true}}, {"gone.pack", {gone, "gone.pack", 0, 0, true}}});
    // The function given to FromPack() is called with the popup's mould once the pack is there.
    // Until then the task isn't done, and the player can't touch anything.
    auto open = [](const std::string& url) {
        return FromPack("DailyBonus", url, [](const Mould& loaded) { return ShowDailyBonusPopup("auto", loaded); });
    };

    auto gift = open(there);
    EXPECT_EQ(InputHelper::State(), InputHelper::StateOfInput::OFF);
    for(int i = 0; i < 100 && !gift.IsDone(); ++i) Pass(0.05);
    ASSERT_TRUE(gift.Result());
    EXPECT_EQ(InputHelper::State(), InputHelper::StateOfInput::ON);
    EXPECT_TRUE(downloads.IsAssetBundleLoaded(there));
    // The popup keeps its pack loaded for as long as it is open. When it has gone, the pack must
    // go too.
    gift.Result()->HideInternal(false);
    Pass(0.1);
    EXPECT_FALSE(downloads.IsAssetBundleLoaded(there));

    auto never = open(gone);
    // Sixteen seconds are longer than the game waits for a popup. The task ends without one, and
    // the input must be on again, or the player would be stuck.
    Pass(16);
    EXPECT_FALSE(never.Result());
    EXPECT_EQ(InputHelper::State(), InputHelper::StateOfInput::ON);
    EXPECT_TRUE(PopupsManager::Instance()->FindPopup<MessagePopupController>()) << "he is told that something is wrong with his connection";
    // The pack that isn't there leaves complaints behind. They are expected, so they are taken
    // away without a look.
    TakeComplaints();
}

}
