#include "core/LevelsConfig.h"
#include "core/TimeManager.h"
#include "engine/Json.h"
#include "engine/Sprite.h"
#include "model/CountryCodes.h"
#include "model/PlayerData.h"
#include "model/PuzzlesUtility.h"
#include "model/StickerShop.h"
#include "tests/support/Stage.h"
#include "tests/support/Tags.h"

using namespace bingo;

namespace {

constexpr double Day = 86400;

class RecordsTest : public Stage {};

}

TEST_F(RecordsTest, TheDailyBonusGoesRoundIn28Days)
{
    DailyBonus bonus;
    EXPECT_TRUE(bonus.IsReady());
    EXPECT_FALSE(bonus.HasMissedDay());
    for(int day = 1; day <= 28; ++day) {
        EXPECT_EQ(bonus.GetCurrentDayIndex(), day);
        bonus.CollectDailyBonusReward();
        EXPECT_TRUE(bonus.IsReady() && !bonus.IsGiftReady()) << "the wheel waits";
        if(day % 2) { // the wheel is optional
            bonus.CollectBonusWheelReward();
            EXPECT_FALSE(bonus.IsReady());
            EXPECT_EQ(bonus.GetTimeToNextDailyBonus(), TimeSpan::Days(1));
        }
        Frames(1, Day);
        EXPECT_FALSE(bonus.HasMissedDay()) << day;
    }
    EXPECT_EQ(bonus.GetCurrentDayIndex(), 1);

    Frames(1, Day);
    EXPECT_TRUE(bonus.HasMissedDay());
    auto bought = bonus;
    bought.RestoreMissedDay();
    EXPECT_FALSE(bought.HasMissedDay());
    EXPECT_TRUE(bought.IsReady());
    EXPECT_EQ(bought.GetMissedDay(), 1);
    bonus.LastDayIndex = 27;
    EXPECT_EQ(bonus.GetMissedDay(), 28);
    bonus.ContinueWithMissedDay();
    EXPECT_FALSE(bonus.HasMissedDay());
    EXPECT_EQ(bonus.GetCurrentDayIndex(), 1);
}

// A stored date stays the same day in another time zone, and when the clocks change at midnight.
TEST_F(RecordsTest, ADaysGiftGoesByTheCalendar)
{
    struct Case { const char *zone, *later; std::int64_t start; double hours; bool isReady; };
    auto noon = DateTime::Of(2026, 1, 4, 12).Ticks(), clocksChange = DateTime::Of(2026, 4, 24, 9).Ticks(); // in Cairo
    for(auto& [zone, later, start, hours, isReady] : {Case{"Africa/Cairo", "Africa/Cairo", clocksChange, 1, false},
        {"Africa/Cairo", "Africa/Cairo", clocksChange, 24, true},
            {"Europe/Berlin", "Pacific/Honolulu", noon, 1, false}, {"Pacific/Auckland", "Pacific/Honolulu", noon, 1, false},
            {"Pacific/Auckland", "Pacific/Honolulu", noon, 24, false}, {"Pacific/Honolulu", "Pacific/Auckland", noon, 1, true},
            {"UTC", "UTC", noon, -48, false}, {"UTC", "UTC", noon, -72, true}}) {
        clocks.Step(start - std::int64_t(clocks.Real() * TimeSpan::PerSecond));
        setenv("TZ", zone, 1), tzset();
        DailyBonus bonus;
        bonus.CollectDailyBonusReward();
        auto stored = ToJson(bonus.Stored());
        setenv("TZ", later, 1), tzset();
        clocks.Advance(hours * 3600);
        bonus.SetValues(FromJson<DailyBonusFields>(stored));
        EXPECT_EQ(bonus.IsGiftReady(), isReady) << zone << ", " << later << " " << hours;
        EXPECT_FALSE(bonus.HasMissedDay());
    }
}

TEST_F(RecordsTest, TheShopsGiftComesAfterItsPause)
{
    Gifts gifts;
    EXPECT_EQ(gifts.SecondsToDailyGift(), 0);
    gifts.TakeDailyGift(600);
    clocks.Advance(200);
    EXPECT_EQ(gifts.SecondsToDailyGift(), 400);
    clocks.Advance(-300);
    EXPECT_EQ(gifts.SecondsToDailyGift(), 0) << "the clock was ahead";
    clocks.Advance(900);
    EXPECT_EQ(gifts.SecondsToDailyGift(), 0);

    gifts.GiftLastTime = 0; // in a former profile, or before the first gift
    for(auto& [next, left] : {std::pair(86400, 86400), {700 * 86400, 0}}) {
        gifts.GiftNextTime = TimeManager::UnixTime() + next;
        EXPECT_EQ(gifts.SecondsToDailyGift(), left);
    }
}

TEST_F(RecordsTest, PointsBecomeLevels)
{
    LevelsConfig levels;
    levels.Initialize(Tags(R"({"levels_config": [{"Level": 1, "XPRequiredToCompleteLevel": 100}],
        "vip_levels_config": [{"Level": 1, "XPRequiredToCompleteLevel": 20}]})"));
    Experience experience;
    Counter changes(experience.Changed);
    EXPECT_TRUE(experience.AddExp(250, levels));
    EXPECT_EQ(std::pair(experience.Level, experience.Value), std::pair(3, std::int64_t(50)));
    EXPECT_FALSE(experience.AddExp(0, levels));
    EXPECT_FALSE(experience.AddExp(-70, levels));
    EXPECT_EQ(std::pair(experience.Level, experience.Value), std::pair(3, std::int64_t(-20)));
    EXPECT_EQ(changes.count, 3);
    experience.SetLevel(0);
    EXPECT_EQ(experience.Level, 1);

    EXPECT_TRUE(experience.AddExpVIP(47, levels));
    EXPECT_EQ(std::pair(experience.LevelVIP, experience.ValueVIP), std::pair(3, std::int64_t(7)));
}

TEST_F(RecordsTest, AnUnreadableRevealTimeIsNowAndStaysSo)
{
    GamesData games;
    games.SetLastGameUtcDateTime(DateTime::Of(2025, 3, 2, 14, 5, 9));
    EXPECT_EQ(games.LastGameUtcTime, "02.03.25 14:05:09");
    EXPECT_EQ(games.GetLastGameUtcDateTime(), DateTime::Of(2025, 3, 2, 14, 5, 9));

    games.Set(&GamesData::LastGameUtcTime, "31.13.25 10:00:00");
    auto now = TimeManager::UtcTime();
    EXPECT_EQ(games.GetLastGameUtcDateTime(), now);
    Pass(5);
    EXPECT_EQ(games.GetLastGameUtcDateTime(), now);
    EXPECT_EQ(TakeComplaints().size(), 1);
}

TEST_F(RecordsTest, GiftsStampWhoGotOneBack)
{
    Gifts gifts;
    gifts.UpdateClaimGiftsTime({{"", "ann", "", true}, {"", "bob", "", false}}, {}, 50);
    EXPECT_EQ(gifts.SentBingosGifts, (std::map<std::string, std::int64_t>{{"ann", 50}}));
    EXPECT_EQ(gifts.LastClaimBingosGiftsTime, 50);
    EXPECT_EQ(gifts.LastClaimPowerupsGiftsTime, 0);
}

TEST_F(RecordsTest, ATimedBoosterRunsOn)
{
    PurchasesStatistic purchases;
    Counter changes(purchases.Changed);
    purchases.AutoDaubsTime = 1100;
    purchases.AddAutoDaubs(600, 1000, "x", false, false, false);
    EXPECT_EQ(purchases.AutoDaubsTime, 1700);
    purchases.AddAutoDaubs(600, 5000, "x", false, false, true);
    EXPECT_EQ(purchases.AutoDaubsTime, 5600);
    EXPECT_EQ(changes.count, 1);
    EXPECT_TRUE(purchases.AddFrame("gold.png", "x", false, false));
    EXPECT_FALSE(purchases.AddFrame("gold.png", "x", false, false));
}

TEST_F(RecordsTest, TheBestSubscriptionCounts)
{
    using enum AdvancedSubscriptionState;
    auto named = [](const char* name, AdvancedSubscriptionState state, std::optional<DateTime> end = {}) {
        return Subscription{{name, ""}, Platform::Android, end, state, false};
    };
    PurchasesStatistic purchases;
    EXPECT_FALSE(purchases.GetCurrentSubscription());
    purchases.Subscriptions = {named("a", Hold), named("b", Unknown), named("c", Hold)};
    EXPECT_TRUE(purchases.GetCurrentSubscriptions().empty());
    EXPECT_EQ(purchases.GetCurrentSubscription()->Purchase.Id, "b");

    purchases.Subscriptions = {named("hold", Hold), named("endless", Valid), named("june", Valid, DateTime::Of(2026, 6, 1)),
        named("may", Grace, DateTime::Of(2026, 5, 1))};
    std::vector<std::string> order;
    for(auto& subscription : purchases.GetCurrentSubscriptions()) order.push_back(subscription.Purchase.Id);
    EXPECT_EQ(order, (std::vector<std::string>{"june", "endless", "may"}));
    EXPECT_EQ(ToJson(purchases.Subscriptions[3]),
        R"({"Purchase":{"Id":"may","StoreSpecificId":""},"Platform":"Android","ExpireDate":"2026-05-01T00:00:00","State":"Grace","WasReported":false})");
}

TEST_F(RecordsTest, AnOpenedLinkIsRemembered)
{
    PurchasesStatistic purchases;
    Counter changes(purchases.Changed);
    EXPECT_EQ(purchases.TryGetDynamicLink("spring"), std::nullopt);
    purchases.RegisterDynamicLink("spring", 100);
    purchases.RegisterDynamicLink("spring", 200);
    EXPECT_EQ(purchases.TryGetDynamicLink("spring"), 200);
    EXPECT_EQ(changes.count, 2);
}

TEST_F(RecordsTest, AveragesIgnoreWhatIsNoNumber)
{
    MiddleValue average;
    for(double sample : {2., 4., std::nan(""), double(INFINITY)}) average.Add(sample);
    EXPECT_EQ(average, (MiddleValue{2, 3}));
    average = {1, 6};
    average.Add(MiddleValue{2, 3});
    average.Add(MiddleValue{0, 99});
    EXPECT_EQ(average.Count, 3);
    EXPECT_DOUBLE_EQ(average.Value, 4);
}

TEST_F(RecordsTest, TheConsentLogKeepsTheNewest)
{
    PlayerStatistic statistic;
    for(int i = 0; i < 30; ++i) EXPECT_TRUE(statistic.AddRecordToGDPRLog(fmt::to_string(i)));
    EXPECT_EQ(statistic.GDPRConsentLog.size(), 29);
    EXPECT_EQ(statistic.GDPRConsentLog.front(), "1");
    Counter changes(statistic.Changed);
    statistic.AddPrivacyPolicyConsent({"5"}, 0);
    EXPECT_EQ(changes.count, 0);
    statistic.AddPrivacyPolicyConsent({"5"}, 2);
    EXPECT_EQ(changes.count, 1);
}

TEST_F(RecordsTest, AnEventIsALadder)
{
    GameEvent event{"Fair", "Harbour", {{{3, 2}, {.Coins = 10}}, {{1}, {.Coins = 20}}}};
    PlayerStatistic statistic;
    for(int counter : {0, 0, 0, 0, 0, 1, 7}) statistic.AddGameEventProgress(event, counter);
    EXPECT_FALSE(statistic.CompleteEventStep(event));
    statistic.AddGameEventProgress(event, 1);
    EXPECT_EQ(statistic.CompleteEventStep(event)->Coins, 10);
    EXPECT_EQ(statistic.GetProgressForEvent(event), (EventProgress{1, {2, 0}})); // the surplus counts for the next step
    EXPECT_EQ(statistic.CompleteEventStep(event)->Coins, 20);
    EXPECT_EQ(statistic.CompleteEventStep(event)->Coins, 20); // the last step can be repeated
    EXPECT_FALSE(statistic.CompleteEventStep(event));

    GameEvent growing{"Feast", "Harbour", {{{1}, {}}, {{1, 1}, {}}}};
    statistic.AddGameEventProgress(growing, 0);
    statistic.CompleteEventStep(growing);
    EXPECT_EQ(statistic.GetProgressForEvent(growing), (EventProgress{1, {0, 0}}));
}

TEST_F(RecordsTest, TagsAreReportedWhenTheyChange)
{
    PersonalData personal;
    Counter changes(personal.Changed);
    personal.SetTagConfig("", "b.json");
    personal.SetTagConfig("", "b.json");
    EXPECT_EQ(changes.count, 1);
    personal.SetTagConfig("new", "b.json");
    personal.SetTagConfig("", "b.json");
    EXPECT_EQ(personal.AndroidTagConfigDescription, "new");
    EXPECT_EQ(personal.Frame, "default.png");
}

TEST_F(RecordsTest, PuzzlePiecesHaveCodesAndPictures)
{
    struct Case { int mask, code; const char* picture; };
    const Case cases[] = {{1, 11, "Puzzle_11"}, {128, 24, "Puzzle_24"}, {2048, 34, "Puzzle_34"}, {3, 0, ""}, {0, 0, ""}, {4096, 0, ""}};
    for(auto& [mask, code, picture] : cases) {
        EXPECT_EQ(PuzzlesUtility::GetPuzzleCodeByMask(mask), code) << mask;
        EXPECT_EQ(PuzzlesUtility::GetPuzzlePartPrefabName(mask), picture) << mask;
    }
    for(auto [count, mask] : {std::pair(-3, 0), {0, 0}, {1, 1}, {12, 4095}, {40, 4095}})
        EXPECT_EQ(PuzzlesUtility::GetMaskByPuzzlesCount(count), mask) << count;
    EXPECT_EQ(PuzzlesUtility::GetCollectionsCompletedCount({{"a", 4095}, {"b", 4094}}), 1);
}

TEST_F(RecordsTest, CountriesHaveFlags)
{
    EXPECT_GT(CountryCodes::Countries().size(), 200);
    EXPECT_EQ(CountryCodes::Countries().front().Name, "Afghanistan");
    EXPECT_TRUE(CountryCodes::IsSupported("FR"));
    EXPECT_FALSE(CountryCodes::IsSupported("fr"));
    EXPECT_FALSE(CountryCodes::IsSupported(""));

    auto sprite = world.Create("flag")->Add<Sprite>();
    sprite->SetSize({60, 40});
    FlagSpriteHelper::Apply(sprite, "XX");
    EXPECT_EQ(sprite->PictureName(), "00");
    EXPECT_EQ(sprite->Size(), (Vector2{60, 40}));
}

TEST_F(RecordsTest, APackFillsTheAlbum)
{
    StickerAlbumConfig album;
    album.Name = "Fair";
    album.CompletionReward.Coins = 100;
    for(auto name : {"Owls", "Lamps"}) {
        auto& set = album.StickerSets.emplace_back();
        set.Name = name;
        set.Stickers.resize(10);
        set.CompletionReward.Coins = 7;
    }
    StickerInventory inventory;
    inventory.Albums["Fair"].StickerSet = {{"Owls", 1023}, {"Lamps", 1023 & ~(1 << 3 | 1 << 8)}};
    Counter changes(inventory.Changed);

    StickerPackConfig pack;
    pack.Count = 5;
    pack.IsUnique = true;
    auto result = StickerShop::OpenPack(inventory, pack, album);
    EXPECT_EQ(result.AllStickers.size(), 5);
    EXPECT_EQ(std::ranges::count(result.AllStickers, true, &StickerPackItem::IsNew), 2); // all that were missing
    EXPECT_EQ(result.StarsEarned, 3);
    EXPECT_EQ(inventory.Stars, 3);
    EXPECT_EQ(result.CompletedSets.size(), 1);
    EXPECT_TRUE(result.IsAlbumCompleted);
    EXPECT_EQ(result.TotalRewards->Coins, 107);
    EXPECT_EQ(changes.count, 1);

    pack.IsUnique = false;
    result = StickerShop::OpenPack(inventory, pack, album);
    EXPECT_FALSE(result.IsAlbumCompleted); // it was already complete
    EXPECT_FALSE(result.TotalRewards);

    pack.Count = INT_MAX; // a mistake in the configuration
    EXPECT_LE(StickerShop::OpenPack(inventory, pack, album).AllStickers.size(), 1000);
}
