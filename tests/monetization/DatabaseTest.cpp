/*
 * Checks the store of sessions, offer shows and purchases through the SQL conditions that decide
 * whether an offer may be shown. StartSession opens a store on its file and records a session,
 * Show adds a row to Offers, and Holds asks a single condition about them. The store exists only
 * after StartSession, so that call comes first. Time comes from the test's clocks, so durations
 * and ages are exact.
 */
#include "monetization/Database.h"
#include "core/TimeManager.h"
#include "tests/support/Stage.h"

using namespace bingo;

namespace {

struct DatabaseTest : Stage {
    void StartSession(int day = 1)
    {
        store = New<Database>(*time);
        // The launch number goes up with each call, so a test that starts twice records sessions 1
        // and 2.
        store->RecordStartSession(day, ++launches);
    }
    void Show(const std::string& id, int userAction = 0, int converted = 0)
    {
        OfferItem offer{.Id = id, .Category = "welcome", .Sequence = id};
        OfferProduct product;
        product.Price = "coins_12";
        store->RecordOfferShow(offer, ScenarioLocation::CloseShop, &product, 500, userAction, converted);
    }
    bool Holds(const std::string& query, const std::string& op, int value) const
    {
        // The last {} leaves the condition without periods, so day 105 doesn't matter. An empty
        // list of periods is something else: ConditionsHaveTheirDays expects it to refuse.
        return store->IsQueriesListAllowed({{query, op, value, {}}}, 105);
    }

    Ref<TimeManager> time = world.Create("time")->Add<TimeManager>();
    Held<Database> store;
    int launches = 0;
};

}

TEST_F(DatabaseTest, ConditionsAskWhatThePlayerHasSeenAndBought)
{
    StartSession();
    store->RecordPurchase("coins_1", 1); // before any offer, so it belongs to none
    Show("w1");
    Show("w1", 1, 1);
    store->RecordPurchase("coins_12", 1);
    store->MarkSubscription(3);
    store->MarkSubscription(6);

    EXPECT_TRUE(Holds("SELECT COUNT(*) AS result FROM Offers WHERE config_id = 'w1' AND location_id = 5 AND price_tier = 12 AND "
        "game_balance = 500", "=", 2));
    EXPECT_TRUE(Holds("SELECT SUM(converted) AS result FROM Offers", "==", 1));
    // A purchase belongs to the latest offer shown, here the second row, whose id is 2.
    EXPECT_TRUE(Holds("SELECT COUNT(*) AS result FROM Purchases WHERE product_id = 'coins_12' AND offer_id = 2", "=", 1));
    EXPECT_TRUE(Holds("SELECT status AS result FROM Purchases WHERE product_id = 'active_subscription'", ">=", 6));
    EXPECT_TRUE(Holds("SELECT id AS result FROM Offers WHERE id = 77", "<", 1)); // no row reads as 0
    EXPECT_TRUE(Holds("", "", 0)); // no query always holds
    EXPECT_FALSE(Holds("SELECT COUNT(*) AS result FROM Offers", "!=", 2));

    clocks.Advance(3600);
    // SQL uses the game's clock.
    EXPECT_TRUE(Holds("SELECT strftime('%s', 'now') - appeared_at AS result FROM Offers", "=", 3600));
}

TEST_F(DatabaseTest, WhatComesFromAfarOnlyReadsAndNotForLong)
{
    StartSession();
    Show("w1");
    // Each query reads as 0 and leaves one complaint. The second would give 1 if its first
    // statement were run, the sixth has no column called result, and the last would count for ever
    // without a limit.
    for(auto query : {"DELETE FROM Offers", "SELECT 1 AS result; DELETE FROM Offers", "ATTACH 'other.db' AS other", "PRAGMA user_version = 5",
            "SELECT load_extension('evil') AS result", "SELECT 1 AS other", "no statement at all", "CREATE TEMP TABLE more (id INTEGER)",
            "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n) SELECT COUNT(*) AS result FROM n"}) {
        EXPECT_TRUE(Holds(query, "=", 0)) << query;
        EXPECT_EQ(TakeComplaints().size(), 1u) << query;
    }
    EXPECT_EQ(store->GetDatabaseStatistic()->Offers, 1);
    EXPECT_FALSE(Holds("SELECT 1 AS result", "~", 1)); // an unknown comparison
    EXPECT_FALSE(store->IsQueriesListAllowed({}, 105));
    EXPECT_EQ(TakeComplaints().size(), 2u);
}

TEST_F(DatabaseTest, ConditionsHaveTheirDays)
{
    StartSession();
    auto holds = [&](std::vector<TimePeriod> periods, int day) { return store->IsQueriesListAllowed({{"", "", 0, periods}}, day); };
    EXPECT_TRUE(holds({{1201, 1231}}, 1224));
    EXPECT_FALSE(holds({{1201, 1231}}, 101));
    // One matching period is enough, and both ends belong to it: 101 lies in {101, 101}.
    EXPECT_TRUE(holds({{1201, 1231}, {101, 101}}, 101));
    EXPECT_FALSE(holds({}, 101));
}

TEST_F(DatabaseTest, SessionsRememberTheOneBefore)
{
    StartSession();
    EXPECT_EQ(store->GetDaysFromLastActivity(), -1);
    EXPECT_TRUE(Holds("SELECT passed_since_previous AS result FROM Sessions", "=", 0));
    clocks.Advance(60);
    store->RecordEndSession();
    EXPECT_TRUE(Holds("SELECT duration AS result FROM Sessions", "=", 60));

    clocks.Advance(3 * 86400);
    StartSession(4);
    EXPECT_EQ(store->GetDaysFromLastActivity(), 3);
    // The gap is counted from the start of the previous session, not its end, so the 60 seconds of
    // play are added to the three days.
    EXPECT_TRUE(Holds("SELECT passed_since_previous AS result FROM Sessions ORDER BY id DESC", "=", 3 * 86400 + 60));
}

TEST_F(DatabaseTest, KeepsTheLatestRowsOnly)
{
    StartSession();
    for(int i = 0; i < 12; ++i) Show("w1");
    store->RecordPurchase("coins_1", 1);
    EXPECT_EQ(store->CleanUp(12, 5), (DatabaseStatistic{12, 1, 1}));
    // The first number is the limit and the second is what stays: 12 rows don't exceed 12, but
    // they exceed 10, and then ids 8 to 12 are left.
    EXPECT_EQ(store->CleanUp(10, 5), (DatabaseStatistic{5, 1, 1}));
    EXPECT_EQ(store->GetDatabaseStatistic()->Offers, 5);
    EXPECT_TRUE(Holds("SELECT MIN(id) AS result FROM Offers", "=", 8));
}

TEST_F(DatabaseTest, ADamagedFileIsReplacedAndAClosedStoreAnswersNothing)
{
    // Must be written before StartSession, which opens the file.
    Files::Write(Files::DataFolder() / Database::FileName, "this was a database once, before the disk was full");
    StartSession();
    EXPECT_EQ(store->GetDatabaseStatistic(), (DatabaseStatistic{0, 0, 1}));

    store->Close();
    EXPECT_EQ(store->GetDatabaseStatistic(), std::nullopt);
    EXPECT_EQ(store->GetDaysFromLastActivity(), -1);
    EXPECT_TRUE(Holds("SELECT COUNT(*) AS result FROM Sessions", "=", 0));
    TakeComplaints();
}

TEST_F(DatabaseTest, AProductNamesItsTier)
{
    // The tier is the number after the last underscore, or the whole text without one; anything
    // else gives -1. The first pair sets the type for the braced ones after it.
    for(auto [product, tier] : {std::pair("coins_12", 12), {"vip_month_3", 3}, {"coins", -1}, {"coins_", -1}, {"coins_1a", -1}, {"7", 7}, {"", -1}})
        EXPECT_EQ(OffersUtils::GetTierNum(product), tier) << product;
}
