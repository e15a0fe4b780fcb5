/*
 * Follows a tag configuration from its text form to the running game. The first test edits and
 * serializes a local provider; the others use a fixture that writes remote-config.json, serves
 * packed documents from a local web server and lets the resources manager load them. A
 * configuration is recognised by a value planted in it, init_coins or a room's card price. A file
 * kept in the test folder carries the accepted configuration across a restart, so a test restarts
 * the managers to see what was really stored.
 */
#include "application/BingoTagConfigChecker.h"
#include "content/DownloadManager.h"
#include "content/ScenesManager.h"
#include "core/ApplicationConfig.h"
#include "core/BingoResourcesManager.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "core/TagConfigProvider.h"
#include "engine/Zip.h"
#include "lobby/PortalInfoPopup.h"
#include "monetization/OffersManager.h"
#include "system/StorePopups.h"
#include "tests/support/Stage.h"
#include "tests/support/WebServer.h"
#include "ui/PopupsManager.h"

using namespace bingo;

TEST(LocalTagConfig, IsEditedAndWrittenALineForEachTag)
{
    // Serialize puts each top-level tag on its own line and keeps nested values compact. Replacing
    // "a" keeps its place at the front, while the new tag "c" goes to the end.
    LocalTagConfigProvider tags(R"({"a": {"x": [1, 2]}, "b": 2})");
    EXPECT_EQ(tags.Serialize(), "{\n\"a\":{\"x\":[1,2]},\n\n\"b\":2\n}");
    tags.SetObjectByTag("a", std::string("new"));
    tags.SetObjectByTag("c", 3);
    EXPECT_EQ(tags.Serialize(), "{\n\"a\":\"new\",\n\n\"b\":2,\n\n\"c\":3\n}");
    EXPECT_EQ(LocalTagConfigProvider(tags.SerializeIntended()).Serialize(), tags.Serialize());
}

// Publishes new configurations on a local server, for the game to find.
struct NewConfiguration : Stage, IFirstLaunchDayTimeProvider {
    // Reachability is static state: it is set before the managers start, and the destructor puts
    // it back so that later tests don't inherit it.
    NewConfiguration()
    {
        Web::SetReachability(Web::Reachability::LocalNetwork);
        Start();
    }
    ~NewConfiguration() override { Web::SetReachability({}); }
    // The loader compares this with MaxUserCreationTime: a limit of 999 shuts this player out, and
    // a limit of 1000 still lets them in.
    std::int64_t GetLaunchDayTime() const override { return 1000; }

    void Start()
    {
        auto object = world.Create("Managers");
        auto downloads = object->Add<DownloadManager>();
        downloads->Initialize({}, {}, queue, ApplicationMode::Full).Forget();
        resources = object->Add<BingoResourcesManager>();
        // The fixture passes itself as the source of the launch day.
        resources->Initialize(*this, New<BingoTagConfigChecker>(), New<LocalRemoteConfig>());
        // The counter listens only after Initialize, so it counts configurations that change later
        // and not the one the manager starts with.
        resources->Changed.Add(changes.Get(), &Counter::Count);
    }
    void Restart()
    {
        // Stands for a new run of the game: the managers are new, but the files in the test folder
        // stay. The frame in between keeps the old manager from overlapping with the new one.
        resources->Owner().Destroy();
        Frames(1);
        Start();
    }

    std::string Document(int coins, const char* missing = "")
    {
        // Starting from the shipped tags keeps the document complete except for the tag named in
        // missing. Erasing a key that isn't there does nothing.
        auto tags = ReadShippedTagConfig();
        tags["init_coins"] = coins;
        tags.erase(missing);
        return boost::json::serialize(tags);
    }
    std::string Packed(const std::string& text)
    {
        // The entry has an arbitrary name, so the loader must not depend on what the file inside
        // the archive is called.
        Zip::Write(folder / "packed.zip", {{"any name", text}});
        return Files::Read(folder / "packed.zip");
    }
    // The doubled braces are fmt's way of writing single ones; only the [{}] is filled in.
    void Publish(const std::string& entries) { Files::Write(folder / "remote-config.json", fmt::format(R"({{"tag_configs": {{"all_configs": [{}]}}}})", entries)); }
    void Load()
    {
        // Loading takes several frames. The wait ends on failure as well as on success, so each
        // test has to check the outcome itself.
        resources->Provider().LoadConfig();
        EXPECT_TRUE(PassUntil([&] { return !resources->Provider().IsLoading(); }));
    }
    int Coins() const { return resources->GetObjectByTag<int>("init_coins"); }

    WebServer server;
    Held<ResourcesQueue> queue = New<ResourcesQueue>();
    Ref<BingoResourcesManager> resources;
    Held<Counter> changes = New<Counter>();
};

TEST_F(NewConfiguration, IsFetchedCheckedPutInForceAndKept)
{
    server.Serve("/old.zip", {Packed(Document(1))});
    server.Serve("/second.zip", {Packed(Document(4321))});
    auto address = server.Url("/second.zip");
    // The first entry ends at app version 0.9 and the second at creation time 999, so both are
    // passed over. The third meets both limits exactly and must be taken. Its key is a lower-case
    // "url", and cutting five characters from an address that begins with "http:" leaves it
    // without the colon; it must load all the same.
    Publish(fmt::format(R"({{"URL": "{0}", "MaxAppVersion": "0.9"}}, {{"URL": "{0}", "MaxUserCreationTime": "999"}},
        {{"url": "http{1}", "MaxAppVersion": "{2}", "MaxUserCreationTime": "1000", "Description": "spring"}})", server.Url("/old.zip"), address.substr(5), Configuration::Instance().applicationVersion));
    Load();
    EXPECT_EQ(Coins(), 4321);
    EXPECT_EQ(changes->count, 1);
    EXPECT_EQ(resources->Provider().LoadedConfigData()->Description, "spring");

    Load(); // the same one isn't fetched again
    // The list covers the whole test so far, so it also shows that /old.zip was never requested.
    EXPECT_EQ(server.Asked(), std::vector<std::string>{"/second.zip"});
    EXPECT_EQ(changes->count, 1);

    Restart();
    // Nothing is loaded after the restart, so this value can only come from the kept file.
    EXPECT_EQ(Coins(), 4321);

    Files::Write(folder / "config.data", "{\"init_coins\": 5"); // a damaged file is ignored
    Restart();
    EXPECT_EQ(Coins(), ReadShippedTagConfig().at("init_coins").to_number<int>());
    EXPECT_FALSE(TakeComplaints().empty());
}

TEST_F(NewConfiguration, ThatIsNoGoodChangesNothing)
{
    // Taken before anything is published, as the value that each bad configuration must leave in
    // place.
    int shipped = Coins();
    // Each file fails in its own way: a required tag is missing, the document isn't packed, the
    // packed text is empty, the transfer breaks off, or the text unpacks to more than 5 MiB.
    // /missing.zip is never served at all.
    server.Serve("/incomplete.zip", {Packed(Document(1, "levels_config"))});
    server.Serve("/text.zip", {Document(2)});
    server.Serve("/empty.zip", {Packed("")});
    server.Serve("/broken.zip", {.body = Packed(Document(3)), .breaksOff = true});
    server.Serve("/huge.zip", {Packed(Document(4) + std::string(5 << 20, ' '))}); // small when compressed
    for(auto name : {"/incomplete.zip", "/text.zip", "/empty.zip", "/broken.zip", "/huge.zip", "/missing.zip"}) {
        Publish(fmt::format(R"({{"URL": "{}"}})", server.Url(name)));
        Load();
        EXPECT_EQ(Coins(), shipped) << name;
        EXPECT_FALSE(TakeComplaints().empty()) << name;
        // A rejected document must not reach the disk either, or the next start would read it.
        EXPECT_FALSE(Files::Exists(folder / "config.data")) << name;
    }
    EXPECT_EQ(changes->count, 0);

    Publish(R"({"URL": "file:///etc/hostname"})");
    Load();
    EXPECT_FALSE(TakeComplaints().empty());
    Publish(R"({"URL": "x", "MaxUserCreationTime": "soon"})");
    Load();
    EXPECT_FALSE(TakeComplaints().empty());
    EXPECT_EQ(changes->count, 0);
}

// The whole game: a new configuration replaces the rooms at once, but not while the player is in one.
TEST_F(NewConfiguration, HoldsAtOnceAndInARoomFromTheWayBack)
{
    // The game started below brings its own manager, so the fixture's one has to go first. From
    // here on the manager is reached through Instance().
    resources->Owner().Destroy();
    Frames(1);
    // Looks the room up anew on every call, because a new configuration replaces the room objects.
    auto price = [] { return GameContext::GameFlow->Games().front()->BingoRoomConfig()->CardPrice; };
    auto scenes = [] { return ScenesManager::Instance(); };
    auto isIn = [&](const char* scene) { return [=] { return scenes() && !scenes()->IsLoading() && scenes()->LoadedScene() == scene; }; };
    auto fetch = [&](int cardPrice) {
        auto tags = ReadShippedTagConfig();
        // Every room gets the price, so it doesn't matter which one comes first. The file is named
        // after the price, as in 77.zip, which lets the wait below tell when exactly this
        // configuration has been loaded.
        for(auto& room : tags.at("rooms_config").as_array()) room.as_object()["CardPrice"] = cardPrice;
        // A required version far above the running one, which is what brings up the update popup
        // checked below.
        tags["full_version_night.fair.bingo"] = "99.0";
        auto file = fmt::format("{}.zip", cardPrice);
        server.Serve("/" + file, {Packed(boost::json::serialize(tags))});
        BingoResourcesManager::Instance()->Provider().ForceLoadConfig(server.Url("/" + file));
        return PassUntil([&] { return BingoResourcesManager::Instance()->Provider().LoadedConfigData()->ConfigFile == file; }, 30);
    };

    StartGame();
    ASSERT_TRUE(PassUntil(isIn("BingoLobby"), 30));
    auto popups = PopupsManager::Instance();
    // Opened before the fetch, so this popup holds a room of the configuration that is about to be
    // replaced.
    auto door = ShowPortalInfoPopup(GameContext::GameFlow->Games().front(), PopupMode::Default, 0);
    ASSERT_TRUE(fetch(77));
    EXPECT_EQ(price(), 77);
    Pass(1);
    EXPECT_TRUE(popups->FindPopup<UpdatePopupController>()) << "the lobby has looked again whether a newer game is needed";
    door->OnPlayClick();
    EXPECT_TRUE(door->IsPlay()) << "the room of an open popup is still there";

    scenes()->LoadGame(GameContext::GameFlow->Games().front());
    ASSERT_TRUE(PassUntil(isIn("room_pond"), 30));
    ASSERT_TRUE(fetch(88));
    // The provider already reports 88.zip as loaded, yet the rooms keep the price of 77 until the
    // player is back in the lobby.
    EXPECT_EQ(price(), 77);
    scenes()->LoadLobby();
    ASSERT_TRUE(PassUntil(isIn("BingoLobby"), 30));
    EXPECT_EQ(price(), 88);
}
