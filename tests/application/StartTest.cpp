/*
 * Runs the whole game from its first scene to the lobby and looks at what a start, a restart or an
 * interruption does to the player's state. Files, preferences and settings are prepared first,
 * then the game is started, and IsInLobby lets time pass until the lobby stands. ComeBack closes
 * the world and opens it again, so whatever is still there afterwards must have been stored. Tests
 * on BothRoads run once with the game server and once without it. The last tests leave the lobby
 * aside for the most part and cover device detection, referrers from other games and the letter to
 * the support.
 */
#include "application/ApplicationManager.h"
#include "backend/PlayFabManager.h"
#include "collections/BingoAlbumManager.h"
#include "collections/StickersPackPopup.h"
#include "content/ScenesManager.h"
#include "core/AndroidLowResourcesDeviceDetector.h"
#include "core/BrivoBridge.h"
#include "core/Configuration.h"
#include "core/InstallReferrerHandler.h"
#include "core/PersistenceManager.h"
#include "core/TagConfigProvider.h"
#include "core/UpdateUtilities.h"
#include "engine/Codecs.h"
#include "engine/Platform.h"
#include "model/Player.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "system/EMail.h"
#include "system/LegalPopups.h"
#include "system/PrivacyPolicyManager.h"
#include "tests/support/Stage.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

using namespace bingo;

namespace {

// The whole game, beginning with its first scene.
struct Start : Stage {
    // Plays a restart after the given time away. Ticks are ten millionths of a second, so one day
    // adds 864,000,000,000 of them. The target time is taken before the world closes and set
    // before the game starts, so the start already sees the later clock. The ASSERT leaves only
    // this method, and the calling test goes on after a failure.
    void ComeBack(std::int64_t seconds)
    {
        auto later = clocks.UtcTicks() + seconds * 10'000'000;
        world.Close();
        world.Open();
        clocks.Step(later);
        StartGame();
        ASSERT_TRUE(IsInLobby());
    }
    // Lets game time pass while it waits, so a call to it is also a step of the test. The manager
    // may not exist yet in the first frames, hence the check for null. The result is false if the
    // lobby doesn't stand within the given seconds.
    bool IsInLobby(double seconds = 10)
    {
        return PassUntil([] {
            auto scenes = ScenesManager::Instance();
            return scenes && !scenes->IsLoading() && scenes->LoadedScene() == "BingoLobby";
        }, seconds);
    }
    static Ref<ApplicationManager> Application() { return ApplicationManager::Instance(); }
};

// Runs each test with and without the server.
struct BothRoads : Start, testing::WithParamInterface<bool> {
    // The settings are written in the constructor so that they lie in the folder before the test
    // body starts the game.
    BothRoads() { Files::Write(folder / "settings.json", HasServer() ? R"({"GAME_SERVER": "on"})" : R"({"GAME_SERVER": "off"})"); }
    static bool HasServer() { return GetParam(); }
};
INSTANTIATE_TEST_SUITE_P(Start, BothRoads, testing::Bool(), [](auto& road) { return road.param ? "WithServer" : "Alone"; });

struct Sessions : Object {
    int starts = 0, ends = 0;
    void OnStart() { ++starts; }
    void OnEnd() { ++ends; }
};

}

TEST_P(BothRoads, MakesEveryManagerOnceAndTheSessionLastsAsLongAsTheGame)
{
    StartGame();
    Frames(1);
    auto sessions = New<Sessions>();
    Application()->SessionEnd.Add(sessions.Get(), &Sessions::OnEnd);
    ASSERT_TRUE(IsInLobby());
    auto player = Player::Instance();
    EXPECT_EQ(Application()->Mode().playfabMode, HasServer() ? PlayfabMode::Enabled : PlayfabMode::Disabled);
    Pass(1);
    EXPECT_EQ(PlayFabManager::Instance()->IsConnected(), HasServer());

    // Added only after the first start, so that the counter shows repeated starts alone. The three
    // calls below each try to start the game again and must leave the same Player, a single
    // component and a count of 0.
    Application()->SessionStart.Add(sessions.Get(), &Sessions::OnStart);
    Application()->Initialize();
    Application()->StartGame({}, {}).Forget();
    world.LoadScene("Start").Forget();
    Frames(3);
    EXPECT_EQ(Player::Instance(), player);
    EXPECT_EQ(world.FindComponents<Player>().size(), 1u);
    EXPECT_EQ(sessions->starts, 0);
    // Closing the world is what ends the session. The count of 1 also shows that none of the
    // repeated starts had ended it before.
    world.Close();
    EXPECT_EQ(sessions->ends, 1);
}

// If any single file is damaged or missing, the game still starts, and the player loses nothing.
TEST_F(Start, NoSingleFileKeepsHimOut)
{
    StartGame();
    ASSERT_TRUE(IsInLobby());
    // A downloaded configuration is laid down as well, so that its file is among those to be
    // damaged.
    Files::Write(folder / "config.data", WriteJson(ReadShippedTagConfig()));
    preferences.SetString("ConfigFile", "new.zip");
    // Moves the balance away from that of a new profile. Otherwise a start that had lost the
    // profile could go unnoticed.
    Player::Instance()->AddCoins(700, "test", false);
    auto coins = Player::Instance()->Coins();
    Pass(25); // so that files with periodic saves exist, too
    world.Close();

    const auto kept = folder.string() + "-kept";
    // The folder becomes the template. Each case below works on a fresh copy of it, so damages
    // don't add up.
    std::filesystem::rename(folder, kept);
    // Four ways for a file to be unusable. "half" cuts 1001 bytes down to 500, and "noise" is
    // neither JSON nor valid UTF-8, since the byte DF must be followed by a continuation byte.
    const std::pair<const char*, std::function<void(const Files::Path&)>> damages[] = {
        {"gone", [](auto& file) { Files::Delete(file); }},
        {"empty", [](auto& file) { Files::Write(file, ""); }},
        {"half", [](auto& file) { Files::Write(file, Files::Read(file).substr(0, std::filesystem::file_size(file) / 2)); }},
        {"noise", [](auto& file) { Files::Write(file, std::string(300, '\xDF')); }},
    };
    for(auto& entry : std::filesystem::directory_iterator(kept))
        for(auto& [what, damage] : damages) {
            if(!entry.is_regular_file()) continue;
            SCOPED_TRACE(fmt::format("{} is {}", entry.path().filename().string(), what));
            // The game of the previous case has to be gone before its folder is replaced, or it
            // could still write into the new copy.
            world.Close();
            std::filesystem::remove_all(folder);
            std::filesystem::copy(kept, folder, std::filesystem::copy_options::recursive);
            damage(folder / entry.path().filename());
            // Preferences are also held in memory. Without reading them again, the game would run
            // on the values from before the damage.
            preferences.Reload();
            ComeBack(0);
            EXPECT_EQ(Player::Instance()->Coins(), coins);
            // Complaints are expected here, but their number depends on the file and the damage,
            // so they are taken without being counted.
            TakeComplaints();
        }
    std::filesystem::remove_all(kept);
}

// New versions of the profile can't be written, as on a full disk.
TEST_F(Start, AFullDiskLosesNothingAndSaysSo)
{
    StartGame();
    ASSERT_TRUE(IsInLobby());
    Pass(1);
    preferences.Flush(); // waits for running writes
    // Puts a folder where the temporary file of the preferences would go. A file can't be written
    // under the name of a folder, so saving fails until the folder is removed.
    Files::Write(folder / "preferences.json.tmp" / "in the way", "");
    Player::Instance()->AddCoins(700, "test", false);
    auto coins = Player::Instance()->Coins();
    Pass(1);
    EXPECT_TRUE(PopupsManager::Instance()->FindPopup<MessagePopupController>()) << "he can make room";
    TakeComplaints();
    // The way is free again before the game closes, so the balance that existed only in memory can
    // still be written.
    std::filesystem::remove_all(folder / "preferences.json.tmp");
    ComeBack(0);
    preferences.Reload();
    EXPECT_EQ(Player::Instance()->Coins(), coins);
}

TEST_P(BothRoads, WaitsForThePlayersConsentAndHoldsToIt)
{
    // The scene is loaded directly and not through StartGame, so nobody has answered the question
    // for consent yet.
    world.LoadScene("Start").Forget();
    EXPECT_FALSE(IsInLobby(2)); // the question for the player's consent is still open
    EXPECT_FALSE(Application()->CanPauseGame());

    // These are the keys under which the consent framework of the advertising industry stores the
    // player's choice. Each position of the string stands for one purpose, so here only the first
    // is granted. That is enough to play, but not for offers.
    preferences.SetInt("IABTCF_gdprApplies", 1);
    preferences.SetString("IABTCF_PublisherConsent", "10000000000");
    ComeBack(0);
    EXPECT_EQ(Application()->Mode().main, ApplicationMode::WithoutConsent);
    EXPECT_EQ(Application()->Mode().offersMode, OffersMode::Disabled);
    Pass(1);
    EXPECT_TRUE(PopupsManager::Instance()->FindPopup<ConsentRequiredPopupController>()) << "what he has to do without is told when the lobby stands";
}

TEST_F(Start, EachServiceHasItsSwitch)
{
    // Friends are switched on but depend on the server, which is off, so the switch alone must not
    // enable them. Notifications need no server and follow their own switch.
    Files::Write(folder / "settings.json", R"({"GAME_SERVER": "off", "FRIENDS": "on", "NOTIFICATIONS": "on"})");
    StartGame();
    ASSERT_TRUE(IsInLobby());
    auto& modes = Application()->Mode();
    EXPECT_EQ(modes.playfabMode, PlayfabMode::Disabled);
    EXPECT_EQ(modes.friendsMode, FriendsMode::Disabled) << "friends meet on the server";
    EXPECT_FALSE(world.Find("giftsButton")->IsActive()) << "nobody is there who could bring some";
    EXPECT_EQ(modes.notificationsMode, NotificationsMode::Enabled);
}

TEST_P(BothRoads, ANewPolicyIsAskedForInTheLobbyAndKept)
{
    // The consent is given, but for policy version 0. The start therefore doesn't wait, and the
    // question comes up in the lobby. Accepting it adds a second entry to the log and keeps the
    // first.
    preferences.SetString("PrivacyPolicyData", R"({"GDPRConsent": true, "GDPRConsentLog": ["01.01.2026 10:00"], "PrivacyPolicyVersion": 0})");
    world.LoadScene("Start").Forget();
    ASSERT_TRUE(IsInLobby());
    Pass(1);
    auto question = PopupsManager::Instance()->FindPopup<MessagePopupController>();
    ASSERT_TRUE(question);
    question->OnOkClick();
    Pass(1);
    auto& kept = PrivacyPolicyManager::Instance()->Data();
    EXPECT_EQ(kept.PrivacyPolicyVersion, 1);
    EXPECT_EQ(kept.GDPRConsentLog, (std::vector<std::string>{"01.01.2026 10:00", "04.01.2026 00:00"}));
    EXPECT_EQ(PersistenceManager::GetString("PrivacyPolicyData", ""), ToJson(kept));
}

TEST_F(Start, OnlyTheConsentThatTheGameItselfNeedsEndsIt)
{
    StartGame();
    ASSERT_TRUE(IsInLobby());
    auto popups = PopupsManager::Instance();
    // Closing one popup can make room for the next, so they are cleared away several times.
    // Whatever is open afterwards comes from the consent calls.
    for(int news = 0; news < 3; ++news) { // the first gift, the new quest
        Pass(0.5);
        popups->HideAllPopups(false);
        Frames(2);
    }
    auto consent = PrivacyData::Read();
    Application()->UpdateConsent(consent);
    consent.Gdpr.InMobiConsent = false;
    Application()->UpdateConsent(consent);
    EXPECT_FALSE(popups->HasPopup());

    // The game can't do without this consent, unlike the one before. It quits only once the popup
    // is closed, so the player gets to read the reason.
    consent.Gdpr.HasValidPublisherConsent = false;
    Application()->UpdateConsent(consent);
    ASSERT_TRUE(popups->HasPopup());
    EXPECT_FALSE(world.IsQuitting());
    popups->HidePopup(popups->GetCurrentPopup(), false);
    Frames(1);
    EXPECT_TRUE(world.IsQuitting());
}

TEST_F(Start, APauseNeedsEverybodysLeave)
{
    StartGame();
    ASSERT_TRUE(IsInLobby());
    // The reasons are kept apart by name. Round and Tutorial both forbid the pause; lifting Round
    // leaves Tutorial in force, an empty reason lifts nothing, and only lifting Tutorial allows
    // the pause again.
    auto can = [&](bool value, const char* reason) {
        Application()->SetCanPauseGame(value, reason);
        return Application()->CanPauseGame();
    };
    EXPECT_FALSE(can(false, "Round"));
    EXPECT_FALSE(can(false, "Tutorial"));
    EXPECT_FALSE(can(true, "Round"));
    EXPECT_FALSE(can(true, ""));
    EXPECT_TRUE(can(true, "Tutorial"));
}

TEST_F(Start, WhatComesWithAPurchaseIsStoredWithItAndCountedWhenItIsSeen)
{
    StartGame();
    ASSERT_TRUE(IsInLobby());
    auto& stickers = Player::Instance()->StickerInventory();
    auto album = BingoAlbumManager::Instance()->GetActiveAlbum()->Name;
    auto coins = Player::Instance()->Coins();
    auto owned = stickers.GetAlbumStickersCount(album);
    auto popup = ShowPurchaseSuccessfulPopup({{"Coins", 1000}}, "coins_1");
    // Measured before any tap: coins and stickers are already the player's when the popup opens,
    // and UnseenPrize notes the same amount until it has been shown. At the end the note is empty
    // and the balance unchanged, so nothing is paid twice.
    auto bonus = Player::Instance()->Coins() - coins;
    EXPECT_GT(bonus, 0);
    EXPECT_GT(stickers.GetAlbumStickersCount(album), owned);
    EXPECT_EQ(UnseenPrize::All().Coins, bonus);
    Frames(2);
    popup->OnContinueClick();
    popup->OnSpinClick();
    Pass(5);
    EXPECT_EQ(UnseenPrize::All(), RewardItems());
    EXPECT_EQ(Player::Instance()->Coins(), coins + bonus);
}

TEST_F(Start, ThanksForAPurchaseCloseOverOpenStickers)
{
    StartGame();
    ASSERT_TRUE(IsInLobby());
    auto albums = BingoAlbumManager::Instance();
    albums->ShowStickerPackPopupSequence("StickerPackPurchaseSuccessful", "RealMoney").Forget();
    Pass(2);
    auto popups = PopupsManager::Instance();
    auto first = popups->FindPopup<BingoAlbumStickersPackPopupController>();
    ASSERT_TRUE(first);
    auto thanks = ShowPurchaseSuccessfulPopup({{"Coins", 5}}, "");
    Frames(2);
    thanks->OnContinueClick();
    Pass(1);
    // The reference turns false once its popup has been destroyed. The stickers that were open
    // before must then be on top again.
    EXPECT_FALSE(thanks);
    ASSERT_EQ(popups->GetCurrentPopup(), first);
    popups->HidePopup(first, false);
    Pass(2);
    EXPECT_TRUE(popups->FindPopup<BingoAlbumStickersPackPopupController>()) << "those of the purchase follow";
}

TEST_P(BothRoads, WhoHasBeenAwayForLongFindsAGift)
{
    constexpr std::int64_t Day = 24 * 3600;
    ComeBack(0);
    // Each absence counts from the visit before it, not from the first one. Two days bring
    // nothing, four days bring 2000 coins.
    for(auto [away, gift] : {std::pair(2 * Day, 0), {4 * Day, 2000}}) {
        auto coins = Player::Instance()->Coins();
        ComeBack(away);
        Pass(6);
        EXPECT_EQ(Player::Instance()->Coins() - coins, gift) << away;
    }
}

TEST_F(Start, AWeakDeviceHasLessToDo)
{
    auto file = folder / "cpuinfo";
    // The part number stands in capitals here and in small letters in the list below, so the
    // comparison must ignore case. The other number is on the Features line and must not count as
    // a processor.
    Files::Write(file, "processor : 0\nCPU part\t: 0xD03\nFeatures : 0xd05\n");
    using Cores = std::vector<std::string>;
    auto modeOf = [&](int megabytes, const Cores& cores) { return AndroidLowResourcesDeviceDetector(cores, file).GetMainApplicationMode(megabytes); };
    // 1024 megabytes are still Light, one more is Full.
    EXPECT_EQ(modeOf(1024, {}), ApplicationMode::Light);
    EXPECT_EQ(modeOf(1025, {}), ApplicationMode::Full);
    // The device reports it itself.
    EXPECT_EQ(AndroidLowResourcesDeviceDetector({}, file).GetMainApplicationMode(4096, true), ApplicationMode::Light);
    EXPECT_EQ(modeOf(4096, {"0xd03"}), ApplicationMode::Light);
    EXPECT_EQ(modeOf(4096, {"0xD05"}), ApplicationMode::Full); // the file lists it on another line
    Files::Delete(file);
    // Without the file a device counts as Full, whether processors are listed or not. The two
    // calls together make one complaint.
    EXPECT_EQ(modeOf(4096, {}), ApplicationMode::Full);
    EXPECT_EQ(modeOf(4096, {"0xd03"}), ApplicationMode::Full);
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

// ---- Players from another game of this company

TEST_F(Start, ARecommendationBringsTheBalanceAlongOnce)
{
    InstallReferrerHandler::ReferrerParams sent{12, 5'000'000'000, 800, 1, 2, 3, 4, 5, 6, 7, 250, "other_game"};
    auto url = InstallReferrerHandler::GenerateUrl(sent, "night.fair.bingo");
    // The 9 skips "referrer=" itself. The parameter put in front shows that the game's own part is
    // found among others.
    auto referrer = "utm_source=friend&" + url.substr(url.find("referrer=") + 9);

    auto bridge = world.Create("bridge")->Add<BrivoBridge>();
    bridge->OnReferrerFetched(referrer);
    // The first read uses the referrer up, so the second finds nothing and the balance can't be
    // credited twice.
    auto first = InstallReferrerHandler::ReadReferrerParamsAsync({}), second = InstallReferrerHandler::ReadReferrerParamsAsync({});
    EXPECT_EQ(first.Result(), sent);
    EXPECT_EQ(second.Result(), std::nullopt);
}

TEST_F(Start, ARecommendationIsReadWithCare)
{
    auto read = [](const std::string& text) { return InstallReferrerHandler::ReferrerParams::FromString(text); };
    EXPECT_EQ(read("1;2;3;0;0;0;0;0;0;0;9")->AppId, "");
    EXPECT_EQ(read("1;2;3;0;0;0;0;0;0;0;-9;game")->CoinsReward, 0); // a negative amount is ignored
    // Eleven fields are required and the twelfth, the app, may be missing. Refused are ten fields,
    // a letter in place of a number, a first field too large for its type, and an empty text.
    for(auto text : {"1;2;3;0;0;0;0;0;0;0", "1;2;x;0;0;0;0;0;0;0;9", "99999999999;2;3;0;0;0;0;0;0;0;9", ""}) EXPECT_FALSE(read(text)) << text;
    EXPECT_FALSE(InstallReferrerHandler::ParseUrl("utm_source=bingo"));
    EXPECT_FALSE(InstallReferrerHandler::ParseUrl("bingoId%%%"));
    EXPECT_EQ(TakeComplaints().size(), 5u);
}

TEST_F(Start, TheSupportGetsALetterWithAllItNeeds)
{
    auto tags = ReadShippedTagConfig();
    tags["mail_night.fair.bingo"] = "owl@night-fair.example";
    // The address comes from the stored configuration, so it has to be in place before the game
    // starts.
    Files::Write(folder / "config.data", WriteJson(tags));
    preferences.SetString("ConfigFile", "with-address");
    UpdateUtilities::SaveVersion(Configuration::Instance().applicationVersion);
    StartGame();
    ASSERT_TRUE(IsInLobby());
    engine::Platform::SetOpensNothing(true);
    EMail::Mail("Rate\n", "Level: 3");
    auto& url = engine::Platform::LastOpenedUrl();
    EXPECT_TRUE(url.starts_with("mailto:owl@night-fair.example?subject=Support%20Night%20Fair%20Bingo&body=Support%20form")) << url;
    // The 6 is the length of "&body=". Only the beginning and the end of the letter are compared,
    // because the part between them describes the device.
    auto body = UnescapeUrl(url.substr(url.find("&body=") + 6));
    EXPECT_TRUE(body.starts_with("Support form type:Rate\n\nApplication:Night Fair Bingo night.fair.bingo ")) << body;
    EXPECT_TRUE(body.ends_with("MB\nLevel: 3\nPlease type below the line\n--------------------------\n\n")) << body;
}
