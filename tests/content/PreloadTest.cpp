/*
 * Checks which pack is preloaded next, how the player is asked for his consent, and how progress
 * and failures are shown. The fixture starts the whole game, gives its rooms packs of known names
 * and sizes, and puts its own provider in the manager's place for one. The first tests ask that
 * provider directly; the later ones build the consent views and a PackDoor, tap their buttons and
 * let time pass.
 */
#include "content/DownloadConsentIndicator.h"
#include "content/DownloadManager.h"
#include "content/PackDoor.h"
#include "content/PreloadBundlesProvider.h"
#include "content/PreloadProgressView.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Web.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "system/PrivacyPolicyManager.h"
#include "tests/support/ScreenStage.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

using namespace bingo;

namespace {

// The game after its start, with rooms that have to be downloaded. The packs don't exist: the tests only look at the requests.
struct Preload : ScreenStage {
    Preload()
    {
        StartGame();
        PassUntil([] { return world.ActiveScene() == "BingoLobby"; });
        panel = world.Create("panel")->Add<Panel>();
        manager = DownloadManager::Instance();
        privacy = PrivacyPolicyManager::Instance();
        Web::SetReachability(Web::Reachability::None); // prevents downloads by the game itself
        for(auto& room : GameContext::GameFlow->Games()) {
            // A puzzle of size 0 needs no consent, but a scene of 5 does. That is what sets the
            // two apart in the tests.
            room->Puzzle = Pack(room->Name + "_puzzle", 0);
            room->Scene.Url = room->Name, room->Scene.Size = 5;
        }
        provider = New<PreloadBundlesProvider>(*GameContext::BingoConfig, GameContext::GameFlow);
        manager->SetPreloadBundlesProvider(provider);
        // The lists are built after the rooms have got their new packs, or they would hold the old
        // ones.
        provider->UpdateBundles();
    }
    ~Preload() override { Web::SetReachability({}); }

    static AssetBundleObject Pack(const std::string& url, float size)
    {
        AssetBundleObject pack;
        pack.Url = url;
        pack.Size = size;
        return pack;
    }
    std::string Next() { auto next = provider->GetAssetBundleToPreload(); return next ? next->FileName : "nothing"; }

    Ref<DownloadManager> manager;
    Ref<PrivacyPolicyManager> privacy;
    Held<PreloadBundlesProvider> provider;
};

// A download whose progress the test sets by hand.
struct Download : PreloadProgressTracker {
    bool IsPreloaded() const override { return progress >= 1; }
    float GetProgress() const override { return progress; }
    std::string GetTitle() const override { return "Snow"; }
    float progress = 0;
};

}

TEST_F(Preload, BeginsWithWhatThePlayerNeedsNext)
{
    auto rooms = GameContext::GameFlow->Games();
    EXPECT_EQ(Next(), rooms[0]->Name + "_puzzle"); // the scene needs the player's consent first
    privacy->SetFileConsent(rooms[1]->Name);
    // The scene has its consent by now, and still the puzzle of the current room comes before it.
    // Moving the scene to the top changes that, and a pack of high priority goes before even this.
    provider->SetCurrentGame(rooms[1]);
    EXPECT_EQ(Next(), rooms[1]->Name + "_puzzle");
    provider->MoveBundleToPreloadTop(rooms[1]->Name);
    EXPECT_EQ(Next(), rooms[1]->Name);
    provider->SetHighPriorityBundles({rooms[0]->Puzzle});
    EXPECT_EQ(Next(), rooms[0]->Name + "_puzzle");
    provider->SetCurrentGame({});

    // The address ends with a slash, so no file name can be taken from it.
    provider->AddAdditionalBundle(Pack("https://fair.test/", 1), true);
    provider->UpdateBundles();
    EXPECT_EQ(TakeComplaints().size(), 1) << "a pack without a name is told of";
    provider->RemoveAdditionalBundle(Pack("https://fair.test/", 1));
    EXPECT_EQ(Next(), rooms[0]->Name + "_puzzle") << "and takes nothing from the others";

    auto& player = *Player::Instance();
    player.Experience().SetLevel(rooms[3]->Level());
    // The new level has to reach the provider through this notice, as the test doesn't update it.
    player.SaveAndNotifyChanges({PlayerField::Experience});
    EXPECT_EQ(Next(), rooms[3]->Name + "_puzzle");
}

TEST_F(Preload, GoesOnWithTheNextPackWhenOneHasFailed)
{
    auto first = Next();
    // Reports whatever pack is next as failed. It reads the result without a check, so the
    // provider must have something to give even after a hundred failures.
    auto fail = [&] { manager->AssetBundlePreloadFailed(provider->GetAssetBundleToPreload()->Url); };
    fail();
    EXPECT_NE(Next(), first);
    for(int packs = 0; packs < 100; ++packs) fail();
    // When no pack is left that hasn't failed, the order begins at the front again.
    EXPECT_EQ(Next(), first) << "none can come: it has to be there soon when they can";
}

TEST_F(Preload, AsksOnceOnAllScreensThatShowTheSame)
{
    Counter given, completed;
    auto make = [&] {
        auto view = Make(R"(<AssetBundleDownloadConsentController downloadConsentView="PreloadConsent">
            <DownloadConsentView name="PreloadConsent" extends="downloads/PreloadConsent"/><Object name="progressViewParent"/>
        </AssetBundleDownloadConsentController>)")->Get<AssetBundleDownloadConsentController>();
        view->Initialize();
        view->ConsentGiven.Add(&given, &Counter::Count);
        view->DownloadCompleted.Add(&completed, &Counter::Count);
        return view;
    };
    using State = AssetBundleDownloadConsentController::State;
    auto portal = make(), popup = make();
    // 120 and 0.5 megabytes make 120.5, shown below as 121MB. The popup shares just the first of
    // the two packs.
    EXPECT_TRUE(portal->CheckAndShowConsent({Pack("x/snow", 120), Pack("x/snow_2", 0.5f)}));
    EXPECT_TRUE(popup->CheckAndShowConsent({Pack("x/snow", 120)}));
    Frames(2);
    EXPECT_EQ(portal->GetBelow<DownloadConsentIndicator>()->GetBelow<Label>()->Text(), "121MB");
    portal->GetBelow<Button>()->OnClick();
    // One tap is heard by both views, since the consent covers the pack they share. The popup then
    // has nothing left to ask.
    EXPECT_EQ(given.count, 2);
    EXPECT_FALSE(popup->CheckAndShowConsent({Pack("x/snow", 120)}));
    EXPECT_EQ(popup->CurrentState(), State::Ready);

    auto download = New<Download>();
    portal->StartProgress(download);
    EXPECT_EQ(portal->CurrentState(), State::Downloading);
    auto words = [&](const char* label) { return portal->Owner().Find(label)->Get<Label>()->Text(); };
    EXPECT_EQ(words("titleLabel") + ", " + words("timeLabel"), "Snow, It may take a few minutes...");
    download->progress = 0.25f;
    // A quarter in eight seconds means thirty-two for the whole, so twenty-four are left.
    Pass(8.1);
    EXPECT_EQ(words("timeLabel"), "Time left: 00:24");
    download->progress = 1;
    Pass(1);
    // Once and not twice: the popup has started no progress of its own.
    EXPECT_EQ(completed.count, 1);
    EXPECT_EQ(portal->CurrentState(), State::Ready);
}

TEST_F(Preload, AButtonGivesWayUntilItsPacksAreThere)
{
    Counter entered;
    auto door = Make(R"(<PackDoor><DownloadConsentView name="downloadConsentView" extends="downloads/PreloadConsent"/><Object name="progressViewParent"/></PackDoor>)")->Get<PackDoor>();
    door->Opened.Add(&entered, &Counter::Count);
    auto button = world.Create("button");
    // With no pack to wait for, the guard lets the player through and Enter opens at once.
    EXPECT_TRUE(door->Guard(button, {Pack("", 0)}, "It ships")) << "there is nothing to ask";
    door->Enter();
    EXPECT_EQ(entered.count, 1);

    provider->AddAdditionalBundle(Pack("album", 3), true);
    provider->UpdateBundles();
    // The button is hidden and the door's own view takes its place until the pack has come.
    EXPECT_FALSE(door->Guard(button, {Pack("album", 3)}, "Album"));
    EXPECT_FALSE(button->IsActive());
    door->GetBelow<Button>()->OnClick();
    EXPECT_EQ(door->CurrentState(), PackDoor::State::Downloading);
    EXPECT_EQ(Next(), "album") << "it goes before all others";
    // A total of zero must not make the pack look finished.
    EXPECT_EQ(New<PacksPreloadProgressTracker>(std::vector{Pack("album", 0)}, "Album")->GetProgress(), 0) << "also when its size isn't known";
    EXPECT_TRUE(FindErrorMessage()) << "without a network he is told";
    EXPECT_EQ(entered.count, 1);

    CloseErrorMessage();
    // The network is back before the second attempt, so the message that follows comes from the
    // failed download and not from a missing connection.
    Web::SetReachability(Web::Reachability::LocalNetwork);
    door->Enter();
    EXPECT_FALSE(FindErrorMessage()) << "nothing has failed yet";
    EXPECT_TRUE(PassUntil([] { return bool(FindErrorMessage()); })) << "nobody has this pack";
    CloseErrorMessage();
    // Further failures stay quiet once the player has been told.
    Pass(10);
    EXPECT_FALSE(FindErrorMessage()) << "he knows";
    TakeComplaints();
}

TEST(DownloadWords, AreShortAndRoundedUp)
{
    // Sizes are in megabytes. Below one they are given in kilobytes, to the nearest: 0.0004 * 1024
    // is 0.41 and gives 0KB, 0.9999 * 1024 is 1023.9 and gives 1024KB. From one up they are
    // rounded up, so 1.2 gives 2MB. Zero and less give no text.
    const std::pair<float, const char*> sizes[] = {{-1, ""}, {0, ""}, {0.0004f, "0KB"}, {0.5f, "512KB"}, {0.9999f, "1024KB"}, {1, "1MB"},
        {1.2f, "2MB"}, {120.5f, "121MB"}};
    for(auto [size, text] : sizes) EXPECT_EQ(DownloadConsentIndicator::FormatFileSize(size), text);
    // 125 seconds are 2 * 60 + 5, and both parts are filled up to two digits.
    EXPECT_EQ(PreloadProgressViewDetailed::FormatTimeLeft(125), "Time left: 02:05");
}
