/*
 * Checks how the profile on the device and the one on the server become one: which is better, when
 * the player has to choose, and what is kept from both. The fixture logs in and locks the account;
 * a test then changes the player, puts a profile on the server with Store, calls Synchronise and
 * compares the player with Stored. Store starts from the player's present data, so local changes
 * made before it are in the server's copy too unless the test overrides them. The login, player
 * and account carry over from one Synchronise to the next.
 */
#include "backend/AccountPopups.h"
#include "backend/LocalBackend.h"
#include "backend/PlayerSynchronisation.h"
#include "core/GameContext.h"
#include "core/PersistenceManager.h"
#include "core/TimeManager.h"
#include "engine/Json.h"
#include "engine/Screen.h"
#include "tests/model/Profile.h"
#include "ui/PopupsManager.h"

using namespace bingo;

namespace {

using Result = ComparePlayerResult;
using Change = std::function<void(PlayerData&)>;

struct SynchronisationTest : Profile {
    SynchronisationTest()
    {
        screen.Open();
        screen.SetPixelSize({1280, 720});
        Templates::AddPack("test", [](const std::string&) { return R"(<PopupsManager><Panel name="popupsParent"/></PopupsManager>)"; });
        Instantiate(Mould("test/popups"));
        auto signIn = server->Login(GameServer::Identity::AndroidDevice, DeviceIdentity::GetDeviceId(), true);
        Frames(5);
        login.Token = signIn.Result().SessionTicket;
        login.PlayFabId = signIn.Result().PlayFabId;
        LockAccountRequestDto lock;
        lock.DeviceID = "phone";
        NewQueue()->Execute("LockIfFree", lock).Forget();
        Frames(5);
    }
    Held<ServerRequests> NewQueue() { return requests = New<ServerRequests>(server, login.Token, "Synchronize", end.Token()); }
    ServerAccount& Account() { return server->Server()->Data().Accounts[login.PlayFabId]; }

    // Stores the player's profile on the server with these changes, as if this or another device had sent it.
    void Store(const Change& change, const std::string& device = "")
    {
        auto copy = player->Data();
        change(copy);
        auto data = PlayFabPlayerConverter().ToDictionary(copy);
        // With a name, the copy's Device is overwritten, so it looks as if that device had sent
        // it. Without one, it keeps what the converter wrote.
        if(!device.empty()) {
            auto personal = ParseJson(data["PersonalData"]);
            personal.as_object()["Device"] = JsonOf(Device{device, device + " model", ""});
            data["PersonalData"] = WriteJson(personal);
        }
        Account().Data.clear();
        for(auto& [key, text] : data) Account().Data[key] = {text, UserDataPermission::Public};
    }
    bool Synchronise()
    {
        server->weather.calls.clear();
        PlayFabPlayerConverter::Containers small;
        // Only these two containers are handed over, and a missing one is left out, so an account
        // without a profile gives an empty set.
        for(auto key : {"PersonalData", "DataVersion"}) if(Account().Data.contains(key)) small[key] = *Account().Data[key].Value;
        NewQueue();
        auto run = New<PlayerSynchronisation>(requests, player, converter, login, timeout, end.Token())->Run(small);
        // An open question keeps the run from finishing, so this wait can end without a result;
        // the question is then answered below.
        PassUntil([&] { return run.IsDone(); }, 1);
        auto question = [] { return PopupsManager::Instance()->FindPopup<ComparePlayersPopupController>(); };
        if(question()) {
            wasAsked = true;
            // A loading room also closes the question; this must not count as an answer.
            PopupsManager::Instance()->HideAllPopups(false);
            Pass(2);
            if(!question()) return false;
            // The first view stands for the device's profile, the second for the server's.
            question()->Owner().Find(keepsLocal ? "player1View" : "player2View")->Get<PlayerStatsView>()->OnSelectClick();
            Pass(2);
        }
        return run.IsDone() && !run.IsFailed();
    }
    PlayerData Stored()
    {
        PlayerData data;
        PlayFabPlayerConverter().UpdatePlayerData(data, TextsOf(Account().Data));
        return data;
    }

    Held<LocalBackend> server = New<LocalBackend>();
    PlayFabPlayerConverter converter;
    PlayFabLoginData login;
    LoginTimeout timeout;
    CancelSource end;
    Held<ServerRequests> requests;
    bool wasAsked = false, keepsLocal = false;
};

}

TEST_F(SynchronisationTest, TheBetterProfileHasAtLeastAsMuchOfEverything)
{
    struct Case { Change first, second; Result result; };
    auto nothing = [](PlayerData&) {};
    // More of one thing and less of none makes a profile better; if each side has more of
    // something, they can't be compared. The version only breaks a tie: one more coin beats
    // version 9. Level goes before value, so level 3 beats a value of 5. Puzzle masks are judged
    // by their number of parts: 7 has three bits set and 0b11000 two, so 7 wins although 24 is
    // larger. A mask of 0 equals a missing puzzle. Powerups are compared by type, so nine of one
    // don't outweigh one of another.
    for(auto& [changeFirst, changeSecond, result] : std::vector<Case>{
            {nothing, nothing, Result::Equal}, {[](auto& p) { p.DataVersion = 9; }, nothing, Result::FirstBetter},
            {nothing, [](auto& p) { p.DataVersion = 9; }, Result::SecondBetter},
            {[](auto& p) { ++p.Coins; }, [](auto& p) { p.DataVersion = 9; }, Result::FirstBetter},
            {[](auto& p) { ++p.Coins; }, [](auto& p) { ++p.Keys; }, Result::CanNotCompare},
            {[](auto& p) { p.Experience.Value = 5; }, [](auto& p) { p.Experience.Level = 3; }, Result::SecondBetter},
            {[](auto& p) { p.Experience.LevelVIP = 2; }, [](auto& p) { p.Experience.ValueVIP = 50; }, Result::FirstBetter},
            {[](auto& p) { p.Puzzles = {{"pond", 7}}; }, [](auto& p) { p.Puzzles = {{"pond", 0b11000}}; }, Result::FirstBetter},
            {[](auto& p) { p.Puzzles = {{"pond", 7}}; }, [](auto& p) { p.Puzzles = {{"pond", 7}, {"market", 1}}; }, Result::SecondBetter},
            {[](auto& p) { p.Puzzles = {{"pond", 7}}; }, [](auto& p) { p.Puzzles = {{"pond", 7}, {"market", 0}}; }, Result::Equal},
            {[](auto& p) { ++p.DailyBonus.EliteSpins; }, [](auto& p) { ++p.Coins; }, Result::CanNotCompare},
            {[](auto& p) { ++p.StickerInventory.Stars; }, [](auto& p) { ++p.Coins; }, Result::CanNotCompare},
            {[](auto& p) { ++p.Powerups[PowerUpType::ChestCell]; }, [](auto& p) { p.Powerups[PowerUpType::DoubleXp] += 9; },
                Result::CanNotCompare}}) {
        auto first = player->Data(), second = first;
        changeFirst(first);
        changeSecond(second);
        EXPECT_EQ(ComparePlayers(first, second), result);
    }
}

TEST_F(SynchronisationTest, TheNewerProfileWinsOnOneDevice)
{
    player->AddCoins(100, "test", false);
    EXPECT_TRUE(Synchronise()); // the server has no profile yet
    EXPECT_EQ(Stored().Coins, 600);
    EXPECT_EQ(Account().Data.size(), 10u);
    EXPECT_EQ(PlayerSynchronisation::StoredPlayFabId(), login.PlayFabId);

    EXPECT_TRUE(Synchronise());
    EXPECT_TRUE(server->weather.calls.empty()) << "they are the same";

    player->AddCoins(100, "test", false);
    EXPECT_TRUE(Synchronise());
    EXPECT_EQ(Stored().Coins, 700);

    // Both copies belong to the same device, so the version decides and not the wealth: 5 coins
    // replace 700.
    Store([](auto& copy) { copy.Coins = 5; copy.DataVersion += 2; copy.Purchases.MaxPurchase.TierNumber = 3; });
    player->Purchases().Set(&PurchasesStatisticFields::MaxPurchase, {"pack", 3});
    EXPECT_TRUE(Synchronise());
    EXPECT_EQ(player->Coins(), 5);
    EXPECT_EQ(player->Purchases().MaxPurchase.TierNumber, 3) << "the server doesn't know of it";
    // Taking over a newer copy of the same device doesn't count as a load from the server.
    EXPECT_FALSE(login.PlayerWasLoadedFromServer || wasAsked);
}

TEST_F(SynchronisationTest, TwoDevicesMakeNobodyPoorer)
{
    struct Case { Change other; bool keepsLocal, isAsked, isServers; };
    player->AddCoins(100, "test", false);
    auto own = player->Data();
    // The device has 600 coins. 700 on the tablet is better and 10 is worse, so neither needs a
    // question. 10 coins with 99 keys is worse in one thing and better in another, so the player
    // chooses, once each way. Purchases and patterns differ in every case but raise no question by
    // themselves.
    for(auto& [other, keeps, isAsked, isServers] : std::vector<Case>{
            {[](auto& copy) { copy.Coins = 700; }, false, false, true}, {[](auto& copy) { copy.Coins = 10; }, false, false, false},
            {[](auto& copy) { copy.Coins = 10; copy.Keys = 99; }, false, true, true},
            {[](auto& copy) { copy.Coins = 10; copy.Keys = 99; }, true, true, false}}) {
        player->SetValues(own);
        player->Purchases().Set(&PurchasesStatisticFields::Frames, {"bought here"});
        player->Purchases().Set(&PurchasesStatisticFields::Subscriptions,
            std::vector<Subscription>{{.Purchase = {"vip_week", "vip_week"}, .ExpireDate = DateTime::UtcNow()}});
        player->Purchases().Set(&PurchasesStatisticFields::DaubHintsTime, 500);
        player->SpecialPatterns().Values = {{"pond", 3}};
        player->Gifts().ClaimedGifts["a gift"] = {};
        // The copy starts from the player as changed above, so the subscription and the hint time
        // are taken out again to leave them on the device alone. X2Xp is set only here, to test
        // the other direction.
        Store([&](auto& copy) {
            other(copy);
            copy.Purchases.Frames = {"bought there"};
            copy.Purchases.Subscriptions.clear();
            copy.Purchases.DaubHintsTime = 0;
            copy.Purchases.X2Xp = 900;
            copy.SpecialPatterns.Values = {{"pond", 1}, {"market", 2}};
        }, "tablet");
        // Read before Synchronise, which writes the merged profile over the stored one.
        auto expected = isServers ? Stored().Coins : own.Coins;
        login.PlayerWasLoadedFromServer = wasAsked = false;
        keepsLocal = keeps;
        EXPECT_TRUE(Synchronise());
        EXPECT_EQ(wasAsked, isAsked);
        EXPECT_EQ(login.PlayerWasLoadedFromServer, isServers);
        EXPECT_EQ(player->Coins(), expected);
        EXPECT_EQ(player->Purchases().Frames.size(), 2u) << "what was bought stays bought";
        EXPECT_EQ(player->Purchases().Subscriptions.size(), 1u);
        EXPECT_EQ(player->Purchases().DaubHintsTime, 500) << "what he has bought for some hours";
        EXPECT_EQ(player->Purchases().X2Xp, 900);
        EXPECT_TRUE(player->Gifts().ClaimedGifts.empty()) << "they may have been taken there";
        // The higher count wins for each pattern: pond is 3 against 1, and market is known only to
        // the tablet.
        EXPECT_EQ(player->SpecialPatterns().Values, (std::map<std::string, int>{{"pond", 3}, {"market", 2}}));
        EXPECT_EQ(Stored().Purchases.Frames.size(), 2u) << "on every device";
        EXPECT_TRUE(DeviceIdentity::IsThis(*PlayFabPlayerConverter::GetLastDevice(TextsOf(Account().Data))));
    }
}

TEST_F(SynchronisationTest, AnAlbumThatOnlyBothDevicesFillIsPaidOnce)
{
    // Half is the five lowest stickers and Half << 5 the next five, so neither device has all the
    // birds, but both together do.
    constexpr int Half = 0b11111;
    config.StickersConfig.Albums = FromJson<std::vector<StickerAlbumConfig>>(R"([{"Name": "spring", "CompletionReward": {"Coins": 500},
        "StickerSets": [{"Name": "birds", "CompletionReward": {"Coins": 30}}, {"Name": "bees", "CompletionReward": {"Coins": 7}}]}])");
    player->StickerInventory().Albums["spring"].StickerSet = {{"birds", Half}, {"bees", StickersUtility::AllStickersCollected}};
    player->AddCoins(100, "test", false);
    Store([](auto& copy) { copy.Coins = 10; copy.StickerInventory.Albums["spring"].StickerSet = {{"birds", Half << 5}}; }, "tablet");
    EXPECT_TRUE(Synchronise());
    // 600 own coins, 30 for the birds and 500 for the album make 1130. The 7 for the bees isn't
    // added, since that set was already full on the device.
    EXPECT_EQ(player->Coins(), 600 + 30 + 500) << "the bees were paid when he found them";
    EXPECT_EQ(Stored().Coins, player->Coins());

    // The tablet's half arrives again, but the player now holds the full set, so the merge
    // completes nothing new and pays nothing.
    Store([](auto& copy) { copy.Coins = 10; copy.StickerInventory.Albums["spring"].StickerSet = {{"birds", Half << 5}}; }, "tablet");
    EXPECT_TRUE(Synchronise());
    EXPECT_EQ(player->Coins(), 600 + 30 + 500);
}

TEST_F(SynchronisationTest, AFreshDeviceTakesWhatTheServerHas)
{
    Store([](auto& copy) { copy.Coins = 5; copy.DataVersion = 40; }, "tablet");
    // Version 0 makes the device's 500 coins count for nothing. Otherwise the richer local profile
    // would win over the tablet's 5 coins.
    player->SetDataVersion(0);
    EXPECT_TRUE(Synchronise());
    EXPECT_EQ(player->Coins(), 5);
    EXPECT_FALSE(wasAsked);
}

// A player who comes back after a long time gets a gift, so all his devices count. Later answers tell of the present run.
TEST_F(SynchronisationTest, TheServerKnowsWhenHeWasLastThere)
{
    auto now = DateTime::FromUnixTime(TimeManager::UnixTime());
    auto daysAgo = [&](int days) { return now - TimeSpan::Days(days); };
    // The later date counts: 4 days here and 1 there give 1, while 4 and 50 give 4. On a new
    // device, which has no stored id, the local date is passed over, so 0 and 50 give 50.
    struct { bool isNewDevice; int here, there, expected; } cases[]{{false, 4, 1, 1}, {false, 4, 50, 4}, {true, 0, 50, 50}};
    for(auto& [isNewDevice, here, there, expected] : cases) {
        PersistenceManager::SetString("PlayFabIdKey", isNewDevice ? "" : login.PlayFabId);
        PersistenceManager::SetString("LastActivityDate", daysAgo(here).ToString());
        PersistenceManager::Save();
        KillAndRestart();
        // The second answer is dated today, as if this run had sent it, and must not move the date
        // settled by the first.
        for(int days : {there, 0}) {
            Store([&](auto& copy) { copy.LastActivityDateUtc = daysAgo(days); });
            EXPECT_TRUE(Synchronise());
            EXPECT_EQ(player->FormerActivityDateUtc(), daysAgo(expected));
        }
    }
    KillAndRestart();
    auto former = player->FormerActivityDateUtc();
    Account().Data["DataVersion"].Value = R"({"Value": 0, "LastActivityDateUtc": "yesterday"})";
    EXPECT_TRUE(Synchronise());
    EXPECT_EQ(player->FormerActivityDateUtc(), former);
}

TEST_F(SynchronisationTest, SomebodyElsesProfileIsTakenWhole)
{
    // The stored id isn't the login's and the account has no profile yet, so taking it whole means
    // a fresh start: 500 coins and no puzzle parts, though the device had three.
    PersistenceManager::SetString("PlayFabIdKey", "SOMEBODY");
    player->AddPartPuzzle(7, "pond");
    login.PlayFabIdChanged = true;
    EXPECT_TRUE(Synchronise());
    EXPECT_EQ(player->Coins(), 500);
    EXPECT_EQ(player->GetPuzzlesCount("pond"), 0);

    // The social network confirms that it is the same player.
    player->AddCoins(100, "test", false);
    player->SetFacebookData({.Birthday = {}, .Email = {}, .FirstName = "Hazel", .ID = {}, .LastName = "Wood", .Name = {}, .PictureUrl = {},
        .Gender = {}});
    // PlayFabIdChanged is still true from above, but with matching Facebook data the local 600
    // coins now go to the account.
    login.FacebookFields = FacebookFields{player->FacebookData(), {}};
    EXPECT_TRUE(Synchronise());
    EXPECT_EQ(Stored().Coins, 600);
}

// If the server's copy is damaged, the player keeps the data of his device.
TEST_F(SynchronisationTest, ADamagedCopyTakesNothing)
{
    player->AddPartPuzzle(7, "pond");
    player->AddCoins(100, "test", false);
    auto own = converter.ToDictionary(player->Data());
    // Each container is damaged in turn in three ways: a number instead of an object, an object
    // that is never closed, and the text cut in half. Each is tried at the same version and 5
    // ahead, because a newer copy would normally replace the local one.
    for(auto& [key, text] : own)
        for(auto& damaged : {std::string("7"), std::string("{\"Value\": \"x\""), text.substr(0, text.size() / 2)})
            for(std::uint64_t ahead : {0, 5}) {
                Store([&](auto& copy) { copy.DataVersion += ahead; });
                Account().Data[key].Value = damaged;
                EXPECT_TRUE(Synchronise()) << key << damaged;
                EXPECT_EQ(player->Coins(), 600) << key << damaged;
                // The mask 7 is 0b111, so three parts.
                EXPECT_EQ(player->GetPuzzlesCount("pond"), 3) << key << damaged;
                EXPECT_FALSE(wasAsked);
                EXPECT_TRUE(Synchronise());
            }
    TakeComplaints();
}
