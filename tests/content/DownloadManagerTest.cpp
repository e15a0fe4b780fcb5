/*
 * Runs the download manager against a local web server that can misbehave on request, and checks
 * what its listeners hear, what stays on disk and how often the server was asked. The fixture
 * packs a small archive, serves it and registers it together with a larger pack that needs
 * consent. Most tests call Load, which adds a reference and lets time pass until an answer comes.
 * The later ones cover full disks and packs that are fetched ahead of need.
 */
#include "analytics/Analytic.h"
#include "content/AssetBundleLoadErrors.h"
#include "content/Cache.h"
#include "content/DownloadManager.h"
#include "content/IPreloadBundlesProvider.h"
#include "core/Dispatcher.h"
#include "engine/Codecs.h"
#include "engine/Zip.h"
#include "tests/support/Stage.h"
#include "tests/support/WebServer.h"
#include <sys/resource.h>

namespace bingo {

using Errors = AssetBundleLoadErrors;
using Answer = WebServer::Answer;

// Records the manager's events.
class Listener : public Object {
public:
    explicit Listener(DownloadManager& manager)
    {
        manager.AssetBundleLoaded.Add(this, &Listener::OnLoaded);
        manager.AssetBundlePreloaded.Add(this, &Listener::OnPreloaded);
        manager.AssetBundleLoadingFailed.Add(this, &Listener::OnFailed);
    }
    std::vector<std::string> errors, preloaded; // an empty error stands for success
    std::vector<DownloadManager::ErrorType> notices;

private:
    void OnLoaded(const std::string&, const std::string& error) { errors.push_back(error); }
    void OnPreloaded(const std::string& url) { preloaded.push_back(url); }
    void OnFailed(DownloadManager::ErrorType type) { notices.push_back(type); }
};

class Downloads : public Stage {
protected:
    Downloads()
    {
        // A real archive, so the manager can open what it has fetched. Its bytes are read before
        // Start, because Record takes their checksum.
        Zip::Write(folder / "made.pack", {{"Portal.xml", "<Object/>"}});
        archive = Files::Read(folder / "made.pack");
        server.Serve("/snow.pack", {archive});
        Start();
    }
    // Reachability is shared by the whole process, so a test that took the network away must not
    // leave it so for the next.
    ~Downloads() override { Web::SetReachability({}); }

    void Start()
    {
        Dispatcher::Initialize();
        queue = New<ResourcesQueue>();
        manager = world.Create("managers")->Add<DownloadManager>();
        manager->Initialize({"harbour.pack"}, {1024, 0, 0, 0}, queue, ApplicationMode::Full).Forget();
        // The listener belongs to one manager, so it is made anew with it, before anything can be
        // loaded.
        listener = New<Listener>(*manager);
        Frames(3);
        manager->RegisterAllAssetBundles({{"snow.pack", Record()}, {"large.pack", {server.Url("/large.pack"), "large.pack", 0, 5, false}}});
    }
    // Closes the world but keeps the folder and the server, so the new manager knows just what the
    // old one left on disk.
    void Restart()
    {
        world.Close();
        world.Open();
        clocks.Step(Stage::Start);
        Start();
    }

    AssetBundleData Record() const { return {url, "snow.pack", Crc32(archive), 0, false}; }
    bool HasPart() const { return Files::Exists(folder / "data/snow.pack.part"); }
    // Returns the last error told, empty for success, or "nobody answers" after sixty seconds. The
    // errors are cleared before the reference is added, because a pack that is already loaded is
    // answered inside that call.
    std::string Load(const std::string& address)
    {
        listener->errors.clear();
        manager->AddReferenceToAssetBundle(address, "room");
        for(int seconds = 0; seconds < 60 && listener->errors.empty(); ++seconds) Pass(1);
        return listener->errors.empty() ? "nobody answers" : listener->errors.back();
    }

    WebServer server;
    // Needs the running server, which is why that is declared above it.
    const std::string url = server.Url("/snow.pack");
    std::string archive;
    Held<ResourcesQueue> queue;
    Ref<DownloadManager> manager;
    Held<Listener> listener;
};

TEST_F(Downloads, APackIsFetchedOnceForAllWhoNeedIt)
{
    for(auto key : {"portal", "popup", "room", "album", "shop"}) manager->AddReferenceToAssetBundle(url, key);
    Pass(1);
    EXPECT_EQ(listener->errors, std::vector<std::string>{""});
    // The five references before share one event; a pack that is already there answers the
    // newcomer with a second.
    manager->AddReferenceToAssetBundle(url, "late");
    EXPECT_EQ(listener->errors.size(), 2u) << "answered inside the call";
    EXPECT_TRUE(manager->LoadAssetFromAssetBundle("Portal", url));

    for(auto key : {"portal", "popup", "room", "album", "shop"}) manager->RemoveReferenceFromAssetBundle(url, key);
    EXPECT_TRUE(manager->IsAssetBundleLoaded(url));
    // The pack stays loaded until its last reference goes. After that, asking for something in it
    // is a complaint, not a crash.
    manager->RemoveReferenceFromAssetBundle(url, "late");
    EXPECT_FALSE(manager->IsAssetBundleLoaded(url));
    EXPECT_FALSE(manager->LoadAssetFromAssetBundle("Portal", url));
    EXPECT_EQ(TakeComplaints().size(), 1u);

    manager->AddReferenceToAssetBundle(url, "hasty");
    // The reference goes while the pack is still being loaded. The listener must hear of it all
    // the same, or it would wait for good.
    manager->RemoveReferenceFromAssetBundle(url, "hasty");
    Pass(1);
    EXPECT_EQ(listener->errors.back(), Errors::UnloadBundle);
    EXPECT_FALSE(manager->IsAssetBundleLoaded(url));

    Restart();
    Web::SetReachability(Web::Reachability::None);
    EXPECT_EQ(Load(url), "") << "it is on the device";
    // One request for the whole test: neither the hasty reference nor the restart fetched the file
    // again.
    EXPECT_EQ(server.Asked().size(), 1u);
}

TEST_F(Downloads, WhateverTheServerDoesThePackCanBeAskedForAgain)
{
    // As long as the real archive, so the damage can't be told from the size.
    const std::string damaged = "PK" + std::string(archive.size() - 2, 'x'), notOpened = std::string(Errors::FailedToLoad) + " snow.pack from file";
    // Where error is empty, the wording is left open and any message will do. isNetwork says
    // whether the player gets a notice: a 404 or a file that can't be opened isn't the fault of
    // his connection, a 500 or a broken transfer counts as such.
    const struct { const char* what; Answer answer; std::string error; bool isNetwork; } cases[] = {
        {"knows nothing of it", {"", 404}, "ResponseCode-404", false},
        {"has trouble", {archive, 500}, "ResponseCode-500", true},
        {"has nothing to say", {"", 204}, "ResponseCode-204", true},
        {"hangs up half-way", {.body = archive, .breaksOff = true}, "", true},
        {"falls silent half-way", {.body = archive, .stalls = true}, "the server hardly answers", true},
        {"promises more than it sends", {.body = archive, .announced = archive.size() + 7, .breaksOff = true}, "", true},
        {"promises less", {.body = archive, .announced = archive.size() / 2}, notOpened, false},
        {"sends another file", {damaged}, notOpened, false},
    };
    for(auto& [what, answer, error, isNetwork] : cases) {
        SCOPED_TRACE(what);
        listener->notices.clear();
        server.Serve("/snow.pack", answer);
        auto told = Load(url);
        if(error.empty()) EXPECT_FALSE(told.empty());
        else EXPECT_EQ(told, error);
        EXPECT_EQ(listener->notices.size(), std::size_t(isNetwork)) << "the player is told of the network alone";
        // Nothing of the failed attempt may stay, neither the part nor an entry in the cache, or
        // the next request would take it for the pack.
        EXPECT_FALSE(HasPart());
        EXPECT_FALSE(manager->IsFileCachedOrLocal(url));
        EXPECT_FALSE(manager->IsAssetBundleLoaded(url));
        TakeComplaints();

        server.Serve("/snow.pack", {archive});
        EXPECT_EQ(Load(url), "");
        // Both the reference and the file have to go, otherwise the next case would be answered
        // from memory or disk and never reach the server.
        manager->RemoveReferenceFromAssetBundle(url, "room");
        manager->GetCache().RemoveFile("snow.pack");
    }
}

TEST_F(Downloads, WhatIsUnknownOrNotAllowedIsNotFetched)
{
    EXPECT_EQ(Load("https://elsewhere/x.pack"), Errors::UnknownBundle);
    EXPECT_EQ(Load(server.Url("/large.pack")), Errors::CanNotLoadBundle) << "the player hasn't agreed to five megabytes";
    EXPECT_FALSE(manager->CanLoadBundle(server.Url("/large.pack")));
    EXPECT_TRUE(server.Asked().empty());
    EXPECT_EQ(TakeComplaints().size(), 1u);

    // Puts the pack on the device without the manager's help: the bytes are laid down as a
    // finished download, and the commit enters them in the cache.
    Files::Write(folder / "data/large.pack.part", archive);
    manager->GetCache().CommitDownloadedFileAsync("large.pack", false).Forget();
    EXPECT_EQ(Load(server.Url("/large.pack")), "") << "what is on the device needs no consent";
}

TEST_F(Downloads, WhatShipsNeedsNeitherNetworkNorConsent)
{
    Zip::WriteFolder(folder / "packs/harbour.pack", "tests/play/packs/harbour");
    Resources::SetLayers({folder});
    Web::SetReachability(Web::Reachability::None);
    manager->RegisterAllAssetBundles({{"harbour.pack", {"harbour.pack", "harbour.pack", 0, 5, true}}});
    EXPECT_FALSE(manager->IsNeedToPreloadAssetBundle("harbour.pack"));
    EXPECT_EQ(Load("harbour.pack"), "");
    // The layer is taken away before the checks, so the template and the picture must come from
    // the loaded pack.
    Resources::SetLayers({});
    Templates::Check("scenes/room_harbour");
    EXPECT_TRUE(Atlas::Shipped().Has("round_harbour"));
}

TEST_F(Downloads, AfterBeingKilledItBeginsAgain)
{
    // Both leftovers appear after the cache has started, so its tidying at the start can't help.
    // The second has the pack's own name but isn't in the cache's list, and must not be taken for
    // it.
    Files::Write(folder / "data/snow.pack.part", std::string(100'000, '?'));
    Files::Write(folder / "data/snow.pack", "half of an older one");
    EXPECT_EQ(Load(url), "");
    EXPECT_FALSE(HasPart());
}

TEST_F(Downloads, AFullDiskWaitsForThePlayer)
{
    // With this limit out of reach the player is warned, but the load goes through.
    manager->SetSettings({1024, 0, INT_MAX, 0});
    EXPECT_EQ(Load(url), "");
    EXPECT_EQ(std::exchange(listener->notices, {}), std::vector{DownloadManager::ErrorType::LowDiskSpace});
    manager->RemoveReferenceFromAssetBundle(url, "room");
    manager->GetCache().RemoveFile("snow.pack");
    listener->errors.clear();

    // Now the stricter limit is out of reach too. The request neither succeeds nor fails: it
    // waits, and no error is told to the listener.
    manager->SetSettings({1024, INT_MAX, INT_MAX, 0});
    manager->AddReferenceToAssetBundle(url, "room");
    Pass(5);
    EXPECT_EQ(listener->notices, std::vector{DownloadManager::ErrorType::NotEnoughDiskSpace});
    EXPECT_TRUE(listener->errors.empty());
    EXPECT_FALSE(manager->CanLoad());
    // Coming back to the game makes the manager look at the disk again. As nothing has been freed,
    // it stays blocked.
    world.NotifyPause(false);
    EXPECT_TRUE(manager->IsCacheBlocked()) << "he has only looked";

    manager->SetSettings({1024, 0, 0, 0});
    world.NotifyPause(false);
    Pass(1);
    EXPECT_EQ(listener->errors, std::vector<std::string>{""});
    // One request for the load at the top and one for the pack that had to wait, so it wasn't
    // fetched twice.
    EXPECT_EQ(server.Asked().size(), 2u) << "the download wasn't lost";
}

TEST_F(Downloads, ADiskThatFillsUpHalfWayIsNoTroubleOfTheNetwork)
{
    server.Serve("/snow.pack", {std::string(100'000, 'x')});
    manager->SetSettings({1024, INT_MAX, INT_MAX, 0});
    // Writing past the limit would end the process by this signal. Ignored, it turns into a failed
    // write, which the download has to deal with.
    signal(SIGXFSZ, SIG_IGN);
    rlimit whole, little{1000, 0};
    getrlimit(RLIMIT_FSIZE, &whole);
    // The hard limit stays as it was, because a process without special rights couldn't raise it
    // again afterwards.
    little.rlim_max = whole.rlim_max;
    setrlimit(RLIMIT_FSIZE, &little);
    auto error = Load(url);
    // Restored before the checks, since the limit holds for every file the process writes. At 1000
    // bytes the download of 100,000 breaks off early.
    setrlimit(RLIMIT_FSIZE, &whole);
    EXPECT_EQ(error, Errors::DiskError);
    EXPECT_EQ(listener->notices, std::vector{DownloadManager::ErrorType::NotEnoughDiskSpace});
    EXPECT_TRUE(manager->IsCacheBlocked());
    EXPECT_FALSE(HasPart());
    TakeComplaints();
}

// ---- Ahead of need

class Provider : public Object, public IPreloadBundlesProvider {
public:
    std::optional<AssetBundleData> next;
    int asked = 0;
    // Gives the same pack at every call, whatever has become of it, so it is up to the manager not
    // to fetch it again or too often.
    std::optional<AssetBundleData> GetAssetBundleToPreload() override { return ++asked, next; }
    void SetCurrentGame(Ref<Game>) override {}
    void SetHighPriorityBundles(const std::vector<AssetBundleObject>&) override {}
    void UpdateBundles() override {}
    void AddAdditionalBundle(const AssetBundleObject&, bool) override {}
    void RemoveAdditionalBundle(const AssetBundleObject&) override {}
    void AddAdditionalBundleToPreload(const AssetBundleObject&) override {}
    void MoveBundleToPreloadTop(const std::string&) override {}
};

TEST_F(Downloads, WhatIsOnItsWayIsNotFetchedTwice)
{
    auto provider = New<Provider>();
    provider->next = Record();
    manager->SetPreloadBundlesProvider(provider);
    EXPECT_EQ(manager->GetAssetBundlePreloadProgress(url), 0);
    manager->StartAssetBundlesPreload();
    // The room asks while the preload is under way. It joins that download, and both events come
    // from a single request.
    manager->AddReferenceToAssetBundle(url, "room");
    Pass(2);
    EXPECT_EQ(listener->preloaded, std::vector{url});
    EXPECT_EQ(listener->errors, std::vector<std::string>{""});
    EXPECT_EQ(server.Asked().size(), 1u);
    EXPECT_EQ(manager->GetAssetBundlePreloadProgress(url), 1);
}

TEST_F(Downloads, AMissingPackIsNoReasonToHammerTheServer)
{
    auto provider = New<Provider>();
    provider->next = {server.Url("/gone.pack"), "gone.pack", 0, 0, false};
    manager->RegisterAllAssetBundles({{"gone.pack", *provider->next}});
    manager->SetPreloadBundlesProvider(provider);
    manager->StartAssetBundlesPreload();
    // Attempts at about 0, 2, 4, 6 and 8 seconds make five within nine.
    Pass(9);
    EXPECT_EQ(server.Asked().size(), 5u) << "every two seconds";
    EXPECT_EQ(manager->LastPreloadError(), "ResponseCode-404");
    EXPECT_TRUE(listener->notices.empty()) << "his connection is all right";
    EXPECT_EQ(TakeComplaints().size(), 5u);

    // Without a network the attempts stop altogether, so the count stays at five.
    Web::SetReachability(Web::Reachability::None);
    Pass(9);
    EXPECT_EQ(server.Asked().size(), 5u);
}

}
