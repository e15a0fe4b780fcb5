/*
 * Checks that the player's profile comes through whatever happens to it: changes, kills, broken
 * listeners, damaged files, wrong clocks and data from former versions. Most tests change the
 * player through its own methods, call KillAndRestart and compare what the player then says. Data
 * that the player wouldn't write itself goes in through PersistenceManager and is saved before the
 * restart. Other tests attach a Listener and compare the events with the exact set of changed
 * fields. The fixture's player and config are shared by all steps of a test, so later steps build
 * on earlier ones.
 */
#include "tests/model/Profile.h"
#include "core/Price.h"
#include "core/RewardItems.h"
#include "core/TimeManager.h"
#include <random>

using namespace bingo;

namespace {

// The ends of the 64-bit range. Balances stop there and don't wrap around.
constexpr auto Most = std::numeric_limits<std::int64_t>::max();
constexpr auto Least = std::numeric_limits<std::int64_t>::min();

using PlayerTest = Profile;

// The parts of a stored profile by name, so that a failed comparison shows what differs.
std::map<std::string, std::string> Parts(const PlayerData& data)
{
    // Records are compared as the JSON of their Stored() form, so whatever a record doesn't store
    // can't make a difference. A field added to PlayerData itself has to be added here too, or the
    // comparison won't see it.
    std::map<std::string, std::string> parts{
        {"balances", fmt::format("{} {} {} {} {}", data.Bingo, data.Coins, data.Keys, data.MagicBalls, data.ExtraTimes)},
        {"settings", fmt::format("{} {} {}", data.ConnectedToFacebook, data.GameSpeed, data.DataVersion)},
        {"activity", data.LastActivityDateUtc.ToString()},
        {"experience", ToJson(data.Experience.Stored())}, {"games", ToJson(data.GamesData.Stored())},
        {"statistic", ToJson(data.Statistic.Stored())}, {"purchases", ToJson(data.Purchases.Stored())},
        {"daily bonus", ToJson(data.DailyBonus.Stored())}, {"gifts", ToJson(data.Gifts.Stored())},
        {"tasks", data.DailyTasks ? ToJson(*data.DailyTasks) : ""}, {"quest", ToJson(data.Quest.Stored())},
        {"personal", ToJson(data.PersonalData.Stored())}, {"social", ToJson(data.FacebookData)},
        {"stickers", ToJson(data.StickerInventory.Stored())},
    };
    for(auto& [type, count] : data.Powerups) parts[fmt::format("power-up {}", int(type))] = fmt::to_string(count);
    // Zeros are left out, so a room whose progress was cleared equals a room that never had any.
    for(auto& [room, mask] : data.Puzzles) if(mask) parts["puzzle " + room] = fmt::to_string(mask);
    for(auto& [room, count] : data.SpecialPatterns.Values) if(count) parts["pattern " + room] = fmt::to_string(count);
    return parts;
}

// Records the player's events.
struct Listener : Object {
    explicit Listener(Player& player) { player.EntitiesChanged.Add(this, &Listener::OnChanged); }
    void OnChanged(const PlayerFields& fields, bool external) { heard.push_back(fields); wasExternal = external; }
    // Hands over the events heard so far and empties the list, so each check sees only what came
    // after the one before.
    std::vector<PlayerFields> Take() { return std::exchange(heard, {}); }
    std::vector<PlayerFields> heard;
    // Belongs to the last event only.
    bool wasExternal = false;
};

// OnChanged fits the player's event and OnRecord that of a single record, so a view can break at
// either level.
struct Thrower : Object {
    void OnChanged(const PlayerFields&, bool) { throw std::runtime_error("a view broke"); }
    void OnRecord() { throw std::runtime_error("a view broke"); }
};

}

TEST_F(PlayerTest, KeepsEveryBalanceThroughAKill)
{
    // The cases run in order on one profile, and each starts from what the one before has left.
    // Moving or removing one changes the numbers expected further down.
    struct Case {
        const char* what;
        // A plain function pointer takes only lambdas without captures, so a case can't use
        // variables of the test.
        void (*act)(Player&);
        std::int64_t (*read)(const PlayerData&);
        std::int64_t expected;
    };
    // For cases that only read a start value or what earlier cases have added up to.
    const auto nothing = [](Player&) {};
    const auto coins = [](const PlayerData& data) { return data.Coins; };
    const auto chips = [](const PlayerData& data) { return data.Bingo; };
    const auto keys = [](const PlayerData& data) { return data.Keys; };
    const auto balls = [](const PlayerData& data) { return data.MagicBalls; };
    const auto spins = [](const PlayerData& data) { return data.DailyBonus.EliteSpins; };
    // The return type is spelled out because the pointer in Case fits only functions that return
    // exactly std::int64_t.
    const auto powerups = [](const PlayerData& data) -> std::int64_t { return data.PowerupsCount(); };
    // AddCoins may go below zero, 570 - 600 = -30, but SetCoins stops at 0. For the least, the
    // balance starts at Most and goes to 0, then to -Most, and the third step would pass the end
    // of the range, so it stops at Least. Keys go 2, 2, 0, 5, 5: a room that is already open costs
    // nothing, and one that is too dear takes nothing. The statistic counts both calls of
    // UseMagicBall, although the first had no ball to take. Power-ups go 21, 20, 29 and then stop
    // at INT_MAX.
    const Case cases[] = {
        {"start coins", nothing, coins, 500},
        {"added", [](Player& p) { p.AddCoins(70, "x", false); }, coins, 570},
        {"taken", [](Player& p) { p.AddCoins(-600, "x", false); }, coins, -30},
        {"set below nothing", [](Player& p) { p.SetCoins(-5); }, coins, 0},
        {"the most there is", [](Player& p) { p.SetCoins(Most); }, coins, Most},
        {"more than the most", [](Player& p) { p.AddCoins(1, "x", false); p.CoinsBought(INT_MAX, true); }, coins, Most},
        {"less than the least", [](Player& p) { for(int i = 0; i < 3; ++i) p.AddCoins(-Most, "x", false); }, coins, Least},
        {"a price, unchecked", [](Player& p) { p.SetCoins(30); p.ConfirmPrice({EntityType::money, 50}, "", 1, ""); }, coins, -20},
        {"start chips", nothing, chips, 100},
        {"beyond 32 bits", [](Player& p) { p.SetBingo(4'294'967'296); p.BingoBought(1, false); }, chips, 4'294'967'297},
        {"a price in chips", [](Player& p) { p.SetBingo(30); p.ConfirmPrice({EntityType::bingo, 30}, "card", 1, "cards"); }, chips, 0},
        {"a price in keys is none", [](Player& p) { p.ConfirmPrice({EntityType::key, 1}, "", 1, ""); }, keys, 2},
        {"a room", [](Player& p) { EXPECT_TRUE(p.UnlockGame("Harbour", 2)); }, keys, 0},
        {"the same room again", [](Player& p) { p.SetKeys(5); EXPECT_TRUE(p.UnlockGame("Harbour", 2)); }, keys, 5},
        {"a room too dear", [](Player& p) { EXPECT_FALSE(p.UnlockGame("Castle", 6)); }, keys, 5},
        {"a ball without balls", [](Player& p) { p.UseMagicBall(); }, balls, 0},
        {"a ball", [](Player& p) { p.AddMagicBalls(3, "x", false); p.UseMagicBall(); }, balls, 2},
        {"balls used", nothing, [](const PlayerData& data) -> std::int64_t { return data.Statistic.MagicBallsUsed; }, 2},
        {"extra times", [](Player& p) { p.AddExtraTimes(4, "x", true); }, [](const PlayerData& data) { return data.ExtraTimes; }, 4},
        {"elite spins", [](Player& p) { p.AddEliteSpins(4, "x", true); }, spins, 4},
        {"start power-ups", nothing, powerups, 21},
        {"a power-up used", [](Player& p) { p.RemoveUsedPowerUp(PowerUpType::WildCell); }, powerups, 20},
        {"random power-ups", [](Player& p) { p.AddPowerups(9, PowerUpType::Undefined, "x", false); }, powerups, 29},
        {"all there can be", [](Player& p) { p.PowerUpBought(INT_MAX, PowerUpType::WildCell, true); }, powerups, INT_MAX},
    };
    for(auto& [what, act, read, expected] : cases) {
        act(*player);
        EXPECT_EQ(read(player->Data()), expected) << what;
        // The test neither runs a frame nor saves before this, so the change must already have
        // been stored when it was made.
        KillAndRestart();
        EXPECT_EQ(read(player->Data()), expected) << what << ", after the restart";
    }
}

TEST_F(PlayerTest, TheStoreFollowsTenThousandChanges)
{
    const std::vector<std::string> rooms{"Harbour", "Castle", "Orchard"};
    // The seed is fixed, so a failing run can be repeated with the same actions.
    std::mt19937 random(7);
    // Gives 0 to most, both included: upTo(1) is a flag and upTo(6) reaches seven entries. most
    // has to be 0 or more.
    auto upTo = [&](int most) { return int(random() % (most + 1)); };
    // The ranges are small, so names, rooms and pieces come up again and again and duplicates are
    // covered. Progress is cleared in only one of 21 draws, which lets it grow in between. The
    // consent has quotes and a line break and the name a letter outside ASCII, so the stored text
    // needs correct escaping. The last action runs a frame of 0 to 3 seconds, so frames fall at
    // changing places between the changes.
    const std::vector<std::function<void(Player&)>> actions{
        [&](Player& p) { p.AddCoins(upTo(1000) - 300, "x", false); },
        [&](Player& p) { p.CoinsBought(upTo(1000), upTo(1)); },
        [&](Player& p) { p.BingoBought(upTo(1000), upTo(1)); },
        [&](Player& p) { p.SetBingo(upTo(1000) - 100); },
        [&](Player& p) { p.AddPowerups(upTo(5), PowerUpType(upTo(7)), "x", false); },
        [&](Player& p) { p.RemoveUsedPowerUp(AllPowerUpTypes[upTo(6)]); },
        [&](Player& p) { p.AddReward({upTo(9), upTo(9), upTo(9), upTo(9), upTo(9), upTo(9), upTo(9), upTo(9), upTo(9)}, false, "x"); },
        [&](Player& p) { p.AddBonusWheelReward({.Coins = upTo(50)}, upTo(1)); },
        [&](Player& p) { p.UseMagicBall(); },
        [&](Player& p) { p.AddXp(upTo(300)); },
        [&](Player& p) { p.SetExperienceMode(XPMode(upTo(1))); },
        [&](Player& p) { p.AddPartPuzzle(1 << upTo(11), rooms[upTo(2)]); },
        [&](Player& p) { p.SetPuzzlesForGame(rooms[upTo(2)], upTo(12)); },
        [&](Player& p) { p.AddSpecialPattern(rooms[upTo(2)], upTo(3)); },
        [&](Player& p) { if(!upTo(20)) p.ClearProgressForGames({rooms[upTo(2)]}); },
        [&](Player& p) { p.UnlockGame(rooms[upTo(2)], upTo(3)); },
        [&](Player& p) { p.Purchases().AddFrame(fmt::format("{}.png", upTo(30)), "x", upTo(1), false); },
        [&](Player& p) { p.StickerInventory().AddSticker("Fair", rooms[upTo(2)], upTo(9)); },
        [&](Player& p) { p.Gifts().UpdateSendGifts({fmt::to_string(upTo(30))}, upTo(1000), GiftMode(upTo(1))); },
        [&](Player& p) { p.Statistic().AddRoundStatistic(nullptr); },
        [&](Player& p) { p.Statistic().AddPrivacyPolicyConsent({fmt::format("\"consent\"\n{}", upTo(50))}, upTo(3)); },
        [&](Player& p) { p.PersonalData().SetName(fmt::format("Zo\u00eb {}", upTo(50)), upTo(1)); },
        [&](Player& p) { p.SetConnectedToFacebook(upTo(1)); },
        [&](Player& p) { p.SetFacebookData({"", "zoe@example.org", "", "", "", fmt::format("Z {}", upTo(3)), "", ""}); },
        [&](Player& p) { p.SetGameSpeed(upTo(4)); },
        [&](Player& p) { p.SetDailyTasks({{.CurrentValue = upTo(5)}, {{"LevelUp", "", upTo(5), 5, "Rise", false, false}}}); },
        [&](Player& p) { p.SetValues(p.ToData()); },
        [&](Player&) { Frames(1, upTo(3)); },
    };
    for(int i = 0; i < 10'000; ++i) actions[upTo(int(actions.size()) - 1)](*player);

    // A copy, because the launch number is changed in it and it has to outlast the restart.
    auto before = player->Data();
    ++before.Statistic.LaunchNumber; // the next start is counted
    KillAndRestart();
    // Puzzles and patterns are stored by room, so the rooms are loaded before these are compared.
    LoadRooms(rooms);
    EXPECT_EQ(Parts(player->Data()), Parts(before));
}

TEST_F(PlayerTest, SaysExactlyWhatChanged)
{
    using enum PlayerField;
    // The expected set names only what the action itself changes; the loop adds the two fields
    // that go with every change.
    struct Case {
        const char* what;
        void (*act)(Player&);
        PlayerFields expected;
    };
    // Some sets are wider or narrower than the call suggests. Bought chips also count in the
    // statistic, and double XP in a reward is kept with the purchases. A record is reported even
    // when 0 XP were added, and so is clearing a room that nobody knows. A reward of -5 coins
    // leaves the balance alone.
    const Case cases[] = {
        {"coins", [](Player& p) { p.AddCoins(1, "x", false); }, {Coins}},
        {"chips for coins", [](Player& p) { p.BingoBought(20, false); }, {BingoChips, Statistic}},
        {"a record", [](Player& p) { p.AddXp(0); }, {Experience}},
        {"a reward", [](Player& p) { p.AddReward({.Coins = 100, .Keys = 2, .X2Xp = 3600}, false, "x"); }, {Coins, Keys, Purchases}},
        {"a reward of nothing", [](Player& p) { p.AddReward({.Coins = -5}, false, "x"); }, {}},
        {"the daily wheel", [](Player& p) { p.AddBonusWheelReward({.Bingos = 5}, false); }, {BingoChips, DailyBonus}},
        {"a room opened", [](Player& p) { p.UnlockGame("Harbour", 1); }, {Purchases, Keys}},
        {"progress of unknown rooms", [](Player& p) { p.ClearProgressForGames({"Nowhere"}); }, {Puzzles, SpecialPatterns}},
        {"signed in", [](Player& p) { p.SetConnectedToFacebook(true); }, {ConnectedToFacebook}},
    };
    auto listener = New<Listener>(*player);
    for(auto& [what, act, expected] : cases) {
        auto version = player->DataVersion();
        act(*player);
        // Every action raises the version by one and renews the activity date. Comparing with a
        // vector of one element also demands a single event, even where a reward changes coins,
        // keys and purchases together.
        auto complete = expected;
        complete.Add(DataVersion);
        complete.Add(LastActivityDate);
        EXPECT_EQ(listener->Take(), std::vector{complete}) << what;
        EXPECT_EQ(player->DataVersion(), version + 1) << what;
    }
    // A version that is set directly isn't raised on top: the result is 40 and not 41.
    player->SetDataVersion(40);
    EXPECT_EQ(listener->Take(), (std::vector<PlayerFields>{{DataVersion, LastActivityDate}}));
    EXPECT_EQ(player->DataVersion(), 40);
    // The same data again is no change, so there is no event at all.
    player->SetFacebookData(player->FacebookData());
    EXPECT_TRUE(listener->Take().empty());
}

TEST_F(PlayerTest, ABrokenListenerCostsNobodyAnything)
{
    // The thrower is added before the listener, which must hear the change all the same. The
    // exception doesn't reach the caller of AddCoins but becomes one complaint.
    auto thrower = New<Thrower>();
    player->EntitiesChanged.Add(thrower.Get(), &Thrower::OnChanged);
    auto listener = New<Listener>(*player);
    player->AddCoins(1, "x", false);
    EXPECT_EQ(listener->Take().size(), 1);
    EXPECT_EQ(TakeComplaints().size(), 1);
    // Taken off again, so the complaint counted next can come only from the record's event.
    player->EntitiesChanged.Remove(thrower.Get(), &Thrower::OnChanged);

    // A listener that throws must not stop a group of changes, either.
    player->DailyBonus().CollectDailyBonusReward();
    player->DailyBonus().Changed.Add(thrower.Get(), &Thrower::OnRecord);
    player->AddBonusWheelReward({.Coins = 5}, false);
    EXPECT_EQ(TakeComplaints().size(), 1);
    KillAndRestart();
    // 500 + 1 + 5: the wheel's coins were stored although a listener threw within the same group
    // of changes.
    EXPECT_EQ(player->Coins(), 506);
    EXPECT_FALSE(player->DailyBonus().DailyBonusRewardWasCollected);
}

TEST_F(PlayerTest, TakesAnotherProfileWhole)
{
    player->SetPuzzlesForGame("Harbour", 5);
    player->AddSpecialPattern("Harbour", 2);
    player->AddEliteSpins(3, "x", false);
    auto copy = player->ToData();
    EXPECT_EQ(copy.DailyBonus.EliteSpins, 0); // the server doesn't store them in the profile

    // The copy no longer knows Harbour. Taking it over has to drop the player's own 5 for that
    // room, not merge the two.
    copy.Puzzles = {{"Castle", 3}};
    copy.SpecialPatterns.Values.clear();
    copy.DataVersion = 7;
    // Makes sure that there is an entry 0, which is changed further down.
    copy.Statistic.MarkNumberDelays.resize(4);
    copy.Quest.ActiveQuestProgress.emplace(); // invalid, because it has neither a name nor a board
    auto listener = New<Listener>(*player);
    player->SetValues(copy);
    // However much differs, there is one event with all fields, and it is marked as external. The
    // version is the copy's 7, not one more. The invalid quest is dropped with a complaint, and
    // the rest is still taken over.
    EXPECT_EQ(listener->Take(), std::vector{PlayerFields::All()});
    EXPECT_TRUE(listener->wasExternal);
    EXPECT_EQ(player->DataVersion(), 7);
    EXPECT_FALSE(player->Quest().ActiveQuestProgress);
    EXPECT_FALSE(TakeComplaints().empty());

    copy.Statistic.MarkNumberDelays[0].Add(5); // changing the copy doesn't change the player
    EXPECT_EQ(player->Statistic().MarkNumberDelays[0].Count, 0);

    KillAndRestart();
    LoadRooms({"Harbour", "Castle"});
    EXPECT_EQ(player->Puzzles(), (std::map<std::string, int>{{"Castle", 3}}));
    EXPECT_EQ(player->GetSpecialPatterns("Harbour"), 0);
}

TEST_F(PlayerTest, AnUnreadableRecordIsKeptAside)
{
    player->Statistic().Set(&PlayerStatistic::Bingo, 12);
    // This replaces the record's text without the player's knowledge. Save brings it into the
    // file, so the restart finds it there.
    PersistenceManager::SetString("Statistic", "{\"Bingo\": 12, oops");
    PersistenceManager::Save();
    KillAndRestart();
    EXPECT_EQ(TakeComplaints().size(), 1);
    // Only this record begins anew, with no bingos and on day 1.
    EXPECT_EQ(player->Statistic().Bingo, 0);
    EXPECT_EQ(player->Statistic().GetCurrentDay(), 1);
    // Another change and another restart follow, so the text set aside must also last once the
    // game has gone on with a new record. It is kept unchanged under the record's key with
    // "Unreadable" added.
    player->AddCoins(1, "x", true);
    KillAndRestart();
    EXPECT_EQ(PersistenceManager::GetString("StatisticUnreadable", ""), "{\"Bingo\": 12, oops");
}

// One damaged place in the file costs at most one record's changes since the last start.
TEST_F(PlayerTest, ADamagedProfileKeepsWhatCanBeRead)
{
    // 500 + 700 makes the 1200 coins that are looked for below.
    player->AddCoins(700, "test", false);
    player->AddKeys(3, "test", false);
    player->Statistic().Set(&PlayerStatistic::Bingo, 12);
    KillAndRestart();
    // The only change since the last start, 2 + 3 + 1 = 6 keys. The coins and the statistic were
    // already there when the game was started.
    player->AddKeys(1, "test", false);
    auto keys = player->Keys();
    Frames(1);
    auto file = folder / "preferences.json", earlier = folder / "preferences.json.earlier";
    auto good = Files::Read(file), former = Files::Read(earlier);
    // Damages one byte per round, 31 bytes further each time, and always starts from the good
    // text, so the damage doesn't add up.
    for(std::size_t at = 0; at < good.size(); at += 31) {
        auto damaged = good;
        // Flips four of the eight bits, so the byte is certain to differ.
        damaged[at] ^= 0x55;
        // The restart of the round before may have written to both files, so both are replaced.
        for(auto path : {file, earlier}) Files::Delete(path);
        Files::Write(file, damaged);
        Files::Write(earlier, former);
        KillAndRestart();
        // Four values are looked at, and at most one of them may be lost, hence at least 3.
        int kept = (player->Coins() == 1200) + (player->Statistic().Bingo == 12) + (player->Keys() == keys) + (player->Level() == 1);
        // Shows up to 40 characters around the damage. Near the beginning, at - 20 would wrap
        // around, because the type is unsigned, and substr would throw.
        EXPECT_GE(kept, 3) << at << ": " << good.substr(at < 20 ? 0 : at - 20, 40);
    }
    // The damage is expected to cause complaints, and their number isn't checked.
    TakeComplaints();
}

TEST_F(PlayerTest, ReadsWhatFormerVersionsLeft)
{
    for(auto key : {"Experience", "Statistic", "GamesData", "QuestData"}) PersistenceManager::SetString(key, "");
    PersistenceManager::SetInt("expCount", 1200);
    PersistenceManager::SetInt("level", 10);
    PersistenceManager::SetInt("BingoStatistic", 33);
    PersistenceManager::SetString("puzzlesLocations", "Harbour,");
    PersistenceManager::SetString("puzzlesPartsLocation_Harbour", "11,23,14");
    PersistenceManager::SetString("QuestUsage", R"({"QuestUsageInfos":[{"QuestName":"Spring","LastUsageDate":5}]})");
    PersistenceManager::Save();
    KillAndRestart();
    EXPECT_EQ(player->Xp(), 1200);
    EXPECT_EQ(player->Level(), 10);
    EXPECT_EQ(player->Statistic().Bingo, 33);
    EXPECT_EQ(player->Statistic().GetCurrentDay(), 1);
    EXPECT_EQ(player->GamesData().GamesCount, 2 + 3); // the rooms of levels 1, 5 and 10
    // The stored list has become a map with QuestName as its key.
    EXPECT_EQ(player->Quest().QuestsUsage.QuestUsageInfos.at("Spring").LastUsageDate, 5);
    LoadRooms({"Castle"});
    // 9 is bits 0 and 3, and 2112 is bits 6 and 11, so the text with three numbers becomes the
    // mask 2121 with four bits.
    EXPECT_EQ(player->GetPuzzlesValue("Harbour"), 9 | 2112);
}

TEST_F(PlayerTest, AFirstDayFromAClockAheadIsMended)
{
    auto today = DateTime::UtcNow();
    // In the second and third rows the stored first day lies after the clock, by 700 and by 8970
    // days. Only the second is mended, to the clock's day, so comparing the first day with the
    // clock alone can't decide it.
    struct { DateTime first, now; DateTime expected; const char* why; } cases[]{
        {today - TimeSpan::Days(30), today, today - TimeSpan::Days(30), "he has come for a month"},
        {today + TimeSpan::Days(700), today, today, "the clock was ahead"},
        {today - TimeSpan::Days(30), today - TimeSpan::Days(9000), today - TimeSpan::Days(30), "the clock is behind now"}};
    for(auto& [first, now, expected, why] : cases) {
        auto played = now - TimeSpan::Days(20);
        player->Statistic().SetLaunchDay(first);
        PersistenceManager::SetString("LastActivityDate", played.ToString());
        PersistenceManager::Save();
        // The clock moves after saving and just before the restart, so it is the start that has to
        // judge the stored day.
        clocks.Step(now.Ticks());
        KillAndRestart();
        EXPECT_EQ(player->Statistic().LaunchDay, expected.ToString()) << why;
        EXPECT_EQ(player->FormerActivityDateUtc(), played) << why;
        // A second start must neither lose the result nor mend it again.
        KillAndRestart();
        EXPECT_EQ(player->Statistic().LaunchDay, expected.ToString()) << why;
    }
}

TEST_F(PlayerTest, ANewPlayerStartsWithWhatTheConfigurationGives)
{
    // The fixture has already started a player, so its data has to go before another can count as
    // new.
    preferences.DeleteAll();
    auto second = world.Create("Player")->Add<Player>();
    // Until Initialize has run, a balance can't be read, but coins can already be added. They come
    // on top of the start balance: 500 + 50 = 550.
    EXPECT_THROW(second->Coins(), std::logic_error);
    second->AddCoins(50, "x", false);
    second->AddBingos(50, "x", false);
    second->Initialize(config, true);
    EXPECT_EQ(second->Coins(), 550);
    EXPECT_EQ(second->Bingo(), 100);
    EXPECT_EQ(second->Gifts().GiftNextTime, TimeManager::UnixTime());
    EXPECT_TRUE(second->PersonalData().CurrentName.starts_with("Guest_"));
    EXPECT_EQ(second->Statistic().LaunchNumber, 1);

}

// Before the end of the player's first round, a new configuration arrives, and later the first one is used again.
TEST_F(PlayerTest, AnotherStartBalanceLeavesWhatHeHasWon)
{
    player->AddCoins(4000, "x", false);
    player->SetBingo(10); // the player has spent 90
    player->AddPowerups(3, PowerUpType::InstantBingo, "x", false);
    auto shipped = config.PlayerConfig;
    // The second round has to end with the same numbers, so going back to the shipped
    // configuration and on to the new one must not count the difference twice.
    for(int time = 0; time < 2; ++time) {
        config.PlayerConfig.InitCoins = 900;
        config.PlayerConfig.InitBingos = 50;
        config.PlayerConfig.InitInstantBingoPowerUps = 1;
        player->UpdateStartBalance(config);
        // The balance moves by the difference between the start balances: 4500 + (900 - 500) =
        // 4900 coins. For the chips, 10 + (50 - 100) would be -40, so they stop at 0. The three
        // power-ups he was given stay, on top of the new start count of 1.
        EXPECT_EQ(player->Coins(), 4900);
        EXPECT_EQ(player->Bingo(), 0);
        EXPECT_EQ(player->GetPowerupsCount(PowerUpType::InstantBingo), 4);
        config.PlayerConfig = shipped; // as after an update of the game, which begins with the shipped configuration
        KillAndRestart();
    }
}

TEST_F(PlayerTest, SignedOutHeIsTheGuestAgain)
{
    auto guest = player->PersonalData().GuestName;
    player->SetConnectedToFacebook(true);
    // A name set while signed in changes CurrentName but must leave GuestName alone, because
    // signing out goes back to that.
    player->PersonalData().SetName("Zoë", false);
    player->SetConnectedToFacebook(false);
    EXPECT_EQ(player->PersonalData().CurrentName, guest);
}

TEST_F(PlayerTest, DrawsAMissingPieceOfTheRoom)
{
    // 0xFFF is all twelve pieces, one bit each. Pieces 4 and 5 are left out, so the player has
    // ten.
    player->AddPartPuzzle(0xFFF & ~(1 << 4 | 1 << 5), "Harbour");
    // The second argument is a mask of pieces to be treated as if he had them. With piece 4 in it
    // only piece 5 is left, so the random draw has a single possible result. With both in it
    // nothing is left, and the answer is -1.
    EXPECT_EQ(player->GetRandomMissingPuzzlePart("Harbour", 1 << 4), 1 << 5);
    EXPECT_EQ(player->GetRandomMissingPuzzlePart("Harbour", 1 << 4 | 1 << 5), -1);
    EXPECT_TRUE(player->HasCompletePuzzle("Harbour", 1 << 4 | 1 << 5));
    EXPECT_FALSE(player->HasCompletePuzzle("Harbour", 1 << 4));
    // The masks passed above were only looked at and not added to the puzzle, so there are still
    // ten.
    EXPECT_EQ(player->GetPuzzlesCount("Harbour"), 10);
}
