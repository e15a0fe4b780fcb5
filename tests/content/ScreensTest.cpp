#include "content/AssetBundlesLoadersQueue.h"
#include "content/AvatarView.h"
#include "content/BundleKeepers.h"
#include "content/ImageLoader.h"
#include "content/ImageLoadersQueue.h"
#include "content/LoadAssetBundlesAction.h"
#include "core/ApplicationConfig.h"
#include "core/Dispatcher.h"
#include "core/PresentationConfig.h"
#include "engine/Zip.h"
#include "model/GameFlow.h"
#include "model/PersonalData.h"
#include "tests/support/Stage.h"
#include "tests/support/WebServer.h"

using namespace bingo;

namespace {

// A screen with its download queues, and a server with three packs and some pictures.
struct ScreenWithDownloads : Stage {
    ScreenWithDownloads()
    {
        Dispatcher::Initialize();
        Zip::Write(folder / "made.pack",
            {{"Portal.xml", "<Object/>"}, {"Flags/fi.svg", "<svg xmlns='http://www.w3.org/2000/svg' width='8' height='8'/>"}});
        for(auto name : {"a", "b", "c"}) {
            server.Serve(fmt::format("/{}", name), {Files::Read(folder / "made.pack")});
            packs[name] = {server.Url(fmt::format("/{}", name)), name, 0, 0, false};
        }
        manager = world.Create("managers")->Add<DownloadManager>();
        manager->Initialize({}, {1024, 0, 0, 0}, requests, ApplicationMode::Full).Forget();
        Frames(3);
        manager->RegisterAllAssetBundles(packs);
        screen = world.Create("screen");
    }
    std::string Url(const std::string& pack) const { return packs.at(pack).Url; }
    std::string Asked()
    {
        std::string all;
        for(auto& path : server.Asked()) all += path;
        return all;
    }

    WebServer server;
    std::map<std::string, AssetBundleData> packs;
    Held<ResourcesQueue> requests = New<ResourcesQueue>();
    Ref<DownloadManager> manager;
    Ref<SceneObject> screen;
};

struct View : Object {
    void OnPack(const std::string& url) { seen += url.back(); }
    void OnPicture(const std::string&, const Held<Texture>& texture) { seen += fmt::format("{}px ", texture->Width()); }
    void OnNoPicture(const std::string&, const std::string& error) { seen += error + "; "; }
    void OnFailed() { seen += "failed"; }
    std::string seen;
};

}

TEST_F(ScreenWithDownloads, GetsItsPacksAndGivesThemBack)
{
    auto queue = screen->Add<AssetBundlesLoadersQueue>();
    View view;
    queue->Loaded.Add(&view, &View::OnPack);
    server.Serve("/a", {"", 404});
    for(auto name : {"a", "b", "c", "b"}) queue->AddUrl(Url(name));
    auto portal = queue->LoadGameObjectAsync("Portal", Url("a"));
    auto isCached = queue->WaitForBundleCachedAsync(Url("a"));
    Pass(1.5);
    EXPECT_TRUE(queue->WaitForBundleCachedAsync(Url("b")).IsDone() && !isCached.IsDone());
    EXPECT_EQ(view.seen, "bc");
    EXPECT_EQ(Asked(), "/a/b/c"); // the missing pack isn't requested again at once
    server.Serve("/a", {Files::Read(folder / "made.pack")});
    Pass(2);
    EXPECT_EQ(view.seen, "bca");
    EXPECT_TRUE(portal.Result());
    manager->AssetBundlePreloaded(Url("c"));
    EXPECT_TRUE(isCached.IsDone());
    TakeComplaints();

    queue->RemoveUrl(Url("b"));
    EXPECT_FALSE(manager->IsAssetBundleLoaded(Url("b")));
    auto never = queue->LoadGameObjectAsync("Portal", "unknown");
    screen->Destroy();
    Frames(1);
    EXPECT_FALSE(manager->IsAssetBundleLoaded(Url("a")) || manager->IsAssetBundleLoaded(Url("c")));
    EXPECT_FALSE(never.Result());
}

TEST_F(ScreenWithDownloads, StopsTheWayIntoARoomAtThePackThatIsMissing)
{
    View view;
    Game room;
    room.Puzzle.Url = Url("a"), room.Scene.Url = server.Url("/lost"), room.Splash.Url = Url("b");
    auto enter = New<LoadAssetBundlesAction>(room, "way");
    enter->SetNextAction(New<FunctionalityAction>([&] { view.seen += "entered"; }));
    enter->FailedToLoad.Add(&view, &View::OnFailed);
    enter->Execute();
    Pass(1);
    EXPECT_EQ(view.seen, "failed");
    EXPECT_EQ(Asked(), "/a");

    room.Scene.Url = Url("c");
    enter = New<LoadAssetBundlesAction>(room, "way");
    enter->SetNextAction(New<FunctionalityAction>([&] { view.seen += " entered"; }));
    enter->Execute();
    Pass(1);
    EXPECT_EQ(view.seen, "failed entered");
    TakeComplaints();
}

TEST_F(ScreenWithDownloads, KeepsDaubersAndFlagsAsLongAsTheyAreShown)
{
    PersonalData player;
    DaubersConfig daubers;
    daubers.AssetBundle.Url = Url("a");
    auto keeper = New<DaubersBundleKeeper>(&player, daubers);
    player.Set(&PersonalData::Dauber, {3, 0});
    Pass(1);
    EXPECT_TRUE(manager->IsAssetBundleLoaded(Url("a")));
    daubers.AssetBundle.Url = Url("b");
    keeper->Refresh();
    Pass(1);
    EXPECT_TRUE(!manager->IsAssetBundleLoaded(Url("a")) && manager->IsAssetBundleLoaded(Url("b")));
    player.Set(&PersonalData::Dauber, {0, 0});
    EXPECT_FALSE(manager->IsAssetBundleLoaded(Url("b")));

    FlagsConfig flags;
    flags.AssetBundle.Url = Url("c");
    auto shipped = New<Atlas>(folder);
    auto flagsKeeper = New<FlagsBundleKeeper>(flags, shipped);
    Pass(1);
    EXPECT_FALSE(shipped->Has("fi")); // the keeper doesn't start a download
    manager->AddReferenceToAssetBundle(Url("c"), "another");
    Pass(1);
    EXPECT_TRUE(flagsKeeper->IsReady() && shipped->Has("fi"));
    flagsKeeper = nullptr;
    EXPECT_FALSE(shipped->Has("fi"));
}

TEST_F(ScreenWithDownloads, ShowsThePicturesThatPlayersChose)
{
    auto picture = [](int side) { return Pixels{side, side, std::vector<std::uint32_t>(std::size_t(side * side), ~0u)}.ToPng(); };
    server.Serve("/frames/1.png", {picture(10)});
    server.Serve("/avatars/1.png", {picture(20)});
    server.Serve("/huge.png", {picture(1025)});
    server.Serve("/bytes.png", {std::string(5 << 20, 'x')});
    auto insecure = "http" + server.Url("/avatars/1.png").substr(5);

    View view;
    auto show = [&](std::initializer_list<std::string> urls) {
        view.seen.clear();
        auto queue = world.Create("pictures", screen)->Add<ImageLoadersQueue>();
        queue->Loaded.Add(&view, &View::OnPicture);
        queue->Error.Add(&view, &View::OnNoPicture);
        for(auto& url : urls) queue->AddUrl(url, true);
        Pass(2);
        queue->Owner().Destroy();
        return view.seen;
    };
    EXPECT_EQ(show({server.Url("/frames/1.png"), insecure, insecure}), "10px 20px ");
    server.Serve("/frames/1.png", {"", 404});
    EXPECT_EQ(show({server.Url("/frames/1.png")}), "10px "); // from the cache

    Files::Write(ImageLoader::FileOf(insecure), "half a picture");
    EXPECT_EQ(show({insecure}), "the picture is neither PNG nor JPEG; 20px ");
    EXPECT_EQ(show({server.Url("/huge.png")}), "the picture is too large; the picture is too large; ");
    EXPECT_EQ(show({server.Url("/bytes.png")}), "the answer is too large; the answer is too large; ");
    EXPECT_EQ(show({server.Url("/nothing")}), "Invalid file extension; Invalid file extension; ");
    EXPECT_EQ(show({"../../x.png"}).find("px"), std::string::npos);

    auto source = New<ImageSource>();
    auto found = source->LoadImage(insecure, false), missing = source->LoadImage(server.Url("/gone.png"), false);
    Pass(2);
    EXPECT_EQ(found.Result()->Width(), 20);
    EXPECT_THROW(missing.Result(), ImageNotFound); // a missing picture isn't requested again
}

TEST_F(ScreenWithDownloads, ShowsWhoSomebodyIs)
{
    manager->Owner().Add<ImageLoadersQueue>();
    server.Serve("/face.png", {Pixels{20, 10, std::vector<std::uint32_t>(200, ~0u)}.ToPng()});
    auto person = Instantiate(Template<AvatarView>(Templates::Make("widgets/person")), screen);
    auto avatar = person->Owner().Find("avatar")->Get<AvatarPicture>(), frame = person->Owner().Find("frame")->Get<AvatarPicture>();
    auto mark = avatar->Owner().Find("mark");

    struct Case { std::string avatar, frame, shownAvatar, shownFrame; };
    for(auto& [avatarName, frameName, shownAvatar, shownFrame] : std::vector<Case>{{"avatar_3", "avatar_frame_2", "avatar_3", "avatar_frame_2"},
            {"../../secrets.png", "default.png", "avatar_1", "avatar_frame_1"}, {"avatar_99", "", "avatar_1", ""},
            {server.Url("/gone.png"), "undefined", "avatar_1", "avatar_frame_1"}}) {
        person->Show(avatarName, frameName, "");
        Pass(1);
        EXPECT_EQ(avatar->PictureName(), shownAvatar) << avatarName;
        EXPECT_EQ(frame->IsActive() ? frame->PictureName() : "", shownFrame) << frameName;
        EXPECT_FALSE(mark->IsActive()) << avatarName;
    }

    person->Show("avatar_3", "", "");
    person->Show(server.Url("/face.png"), "", "");
    EXPECT_TRUE(mark->IsActive());
    Pass(1);
    EXPECT_FALSE(mark->IsActive());
    EXPECT_EQ(Asked(), "/gone.png/gone.png/face.png");

    server.Serve("/late.png", {"", 404});
    auto other = Instantiate(Template<AvatarView>("widgets/person"), screen);
    person->Show(server.Url("/late.png"), "", "");
    Pass(1);
    server.Serve("/late.png", {Files::Read(ImageLoader::FileOf(server.Url("/face.png")))});
    other->Show(server.Url("/late.png"), "", "");
    Pass(1);
    EXPECT_TRUE(Asked().ends_with("/late.png/late.png/late.png")) << "who comes later tries anew";
}
