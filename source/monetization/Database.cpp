/*
 * Records sessions, shown offers and purchases in a local SQL store, and answers the conditions of
 * offers from it. RecordStartSession has to come first, since the rows of offers and purchases
 * carry its session id, and a purchase also carries the id of the offer shown last. Most database
 * work runs inside Try, which reports a failure and lets the game go on with a default value.
 * Store is for the class's own statements, while reader runs the queries that come with
 * conditions.
 */
#include "monetization/Database.h"
#include "analytics/Analytic.h"
#include "core/ITimeProvider.h"
#include <charconv>

namespace bingo {

namespace {

constexpr std::int64_t ActiveSubscriptionId = 10'000; // the id of the single row for the membership
constexpr auto ActiveSubscriptionProduct = "active_subscription";

// Returns false if the step has failed.
template<class F> bool Try(const std::string& what, const std::string& key, const F& step)
{
    // All exceptions end here. Variables that the step captured keep the values they had before
    // the throw, so callers set their defaults first and read them afterwards.
    try {
        step();
        return true;
    }
    catch(...) {
        Analytic::ReportError("db_error_" + key, "FAILURE: " + what, "DATABASE");
        return false;
    }
}

}

Database::Database(const ITimeProvider& time) : time(time)
{
    // Only a damaged file is deleted and made anew. After other failures the file stays, and later
    // calls report errors if the store isn't open.
    try { Open(); }
    catch(const Sql::Damaged&) { Forget(); } // better to begin anew than to remember nothing ever again
    catch(...) { Analytic::ReportError("db_error_init", "Failed to create tables with error", "DATABASE"); }
}

void Database::Open()
{
    auto file = Files::DataFolder() / FileName;
    store.emplace(file);
    // With the references unenforced, CleanUpTable can delete sessions and offers that other rows
    // still point to.
    store->Run("PRAGMA foreign_keys = off");
    store->Run(R"(CREATE TABLE IF NOT EXISTS Purchases (id INTEGER PRIMARY KEY AUTOINCREMENT, session_id INTEGER REFERENCES Sessions (id),
        offer_id INTEGER REFERENCES Offers (id), product_id TEXT, status INTEGER DEFAULT (-1), inserted_at INTEGER DEFAULT (strftime('%s', 'now'))))");
    store->Run(R"(CREATE TABLE IF NOT EXISTS Sessions (id INTEGER PRIMARY KEY AUTOINCREMENT, started_at INTEGER, ended_at INTEGER DEFAULT (0),
        duration INTEGER DEFAULT (0), passed_since_previous INTEGER, launch_day INTEGER, launch_num INTEGER))");
    store->Run(R"(CREATE TABLE IF NOT EXISTS Offers (id INTEGER PRIMARY KEY AUTOINCREMENT, session_id INTEGER REFERENCES Sessions (id),
        config_id TEXT, sequence_id TEXT, category_id TEXT, location_id INTEGER, type INTEGER, price_tier INTEGER, game_balance INTEGER,
        user_action INTEGER DEFAULT (0), converted INTEGER DEFAULT (0), appeared_at INTEGER DEFAULT (strftime('%s', 'now'))))");
    // Opened last, when the file and its tables exist.
    reader = Sql::Guarded(file);
}

void Database::Close()
{
    reader.reset();
    store.reset();
}

void Database::Forget()
{
    Try("Forget", "Forget", [&] {
        // Both connections have to be closed before the file is deleted, and Open then creates
        // empty tables.
        Close();
        Files::Delete(Files::DataFolder() / FileName);
        Open();
    });
}

Sql& Database::Store() const
{
    // An exception instead of a null pointer lets the Try around the caller turn a closed store
    // into a report.
    if(!store) throw std::runtime_error("the store isn't open");
    return *store;
}

// ---- What happens

void Database::RecordStartSession(int launchDay, int launchNumber)
{
    sessionStartedAt = time.GetUtcTime();
    std::int64_t passed = 0;
    bool isFirst = true;
    // The operator only adds errors. Once the flag is set, this method returns below before it
    // could clear it, and no offers or purchases are recorded either.
    initSessionError |= !Try("IsFirstSessionLaunch", "IsFirstSessionLaunch", [&] { isFirst = !Count("Sessions"); });
    // Skipped for the very first session, because value() would throw on an empty table. The
    // interval then stays 0.
    if(!isFirst) initSessionError |= !Try("GetLastSessionEnd", "GetLastSessionEnd", [&] {
        passed = sessionStartedAt - Store().Ask("SELECT started_at FROM Sessions ORDER BY id DESC LIMIT 1", "started_at").value();
    });
    if(initSessionError)
        return Analytic::ReportError("db_error_RecordStarSession",
            "FAILURE: RecordStarSession:GetAbsenceInterval - no session will be recorded", "DATABASE");
    initSessionError = !Try("PushStartSessionRecord", "PushStartSessionRecord", [&] {
        Store().Run("INSERT INTO Sessions (started_at, passed_since_previous, launch_day, launch_num) VALUES (?, ?, ?, ?)",
            {sessionStartedAt, passed, launchDay, launchNumber});
        sessionId = Store().LastInsertedId();
    });
}

void Database::RecordEndSession()
{
    Try("RecordEndSession", "RecordEndSession", [&] {
        auto now = time.GetUtcTime();
        Store().Run("UPDATE Sessions SET ended_at = ?, duration = ? WHERE id = ?", {now, now - sessionStartedAt, sessionId});
    });
}

void Database::RecordOfferShow(const OfferItem& offer, ScenarioLocation location, const OfferProduct* product, std::int64_t gameBalance,
    int userAction, int converted)
{
    if(initSessionError) return;
    Try("RecordOfferShow", "RecordOfferShow", [&] {
        Store().Run(R"(INSERT INTO Offers (session_id, config_id, sequence_id, category_id, location_id, type, price_tier, game_balance, user_action, converted)
            VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?))", {sessionId, offer.Id, offer.Sequence, offer.Category, int(location), int(offer.CategoryType),
            product ? OffersUtils::GetTierNum(product->Price) : -1, gameBalance, userAction, converted});
        // Purchases recorded from now on refer to this offer, until another one is shown.
        lastShowedOfferId = Store().LastInsertedId();
    });
}

void Database::RecordPurchase(const std::string& productId, int status)
{
    // A negative id means that no offer has been stored to which the purchase could belong.
    if(initSessionError || lastShowedOfferId < 0) return;
    Try("RecordPurchase", "RecordPurchase", [&] {
        Store().Run("INSERT INTO Purchases (session_id, offer_id, product_id, status) VALUES (?, ?, ?, ?)",
            {sessionId, lastShowedOfferId, productId, status});
    });
}

void Database::MarkSubscription(int state)
{
    Try("SetStatus", "SetStatus", [&] {
        // Two steps serve both cases. If the row is missing, it is inserted; if it exists, the
        // insertion is ignored and the update sets the state. The session and the offer stay those
        // of the first marking.
        Store().Run("INSERT OR IGNORE INTO Purchases (id, session_id, offer_id, product_id, status) VALUES (?, ?, ?, ?, ?)",
            {ActiveSubscriptionId, sessionId, lastShowedOfferId, ActiveSubscriptionProduct, state});
        Store().Run("UPDATE Purchases SET status = ? WHERE id = ?", {state, ActiveSubscriptionId});
    });
}

// ---- What is asked

bool Database::IsQueriesListAllowed(const std::vector<ConditionItem>& conditions, int monthDay) const
{
    // Checked apart, because all_of would accept an empty list and so allow an offer without any
    // condition.
    if(conditions.empty()) {
        Analytic::ReportError("db_error_IsQueriesListAllowed", "FAILURE: IsQueriesListAllowed 0 == conditionItems.Length", "DATABASE");
        return false;
    }
    // Stays false if a check throws, for example because Compare doesn't know the operator.
    bool holds = false;
    Try("IsQueriesListAllowed", "IsQueriesListAllowed", [&] {
        // Stops at the first condition that fails, so the queries after it don't run.
        holds = std::ranges::all_of(conditions, [&](auto& condition) { return CheckOfferCondition(condition, monthDay); });
    });
    return holds;
}

bool Database::CheckOfferCondition(const ConditionItem& condition, int monthDay) const
{
    // The day is compared first, which spares the query outside the periods. A condition with no
    // query depends on the day alone.
    if(!OffersUtils::CheckOfferTimePeriods(condition.time_periods, monthDay)) return false;
    return condition.query.empty() || OffersUtils::Compare(condition.op, GetValue(condition.query), condition.value);
}

std::int64_t Database::GetValue(const std::string& query) const
{
    std::int64_t value = 0;
    Try("GetDB_Value", "GetDB_Value", [&] {
        if(!reader) throw std::runtime_error("the store isn't open");
        // The query has to name its column "result". No value counts as 0, as does a failed query,
        // so the comparison still takes place: "< 3" would then hold.
        value = reader->Ask(query, "result").value_or(0);
    });
    return value;
}

int Database::GetDaysFromLastActivity() const
{
    int days = -1;
    Try("GetDaysFromLastActivity", "GetDaysFromLastActivity", [&] {
        // OFFSET 1 passes over the newest row, which is the running session once it has been
        // recorded. The divisions are whole, so 172,799 seconds, one short of two days, give 1.
        // Without an earlier session the answer is -1.
        days = int(Store().Ask("SELECT (strftime('%s', 'now') - ended_at) / 60 / 60 / 24 AS days FROM Sessions ORDER BY id DESC LIMIT 1 "
            "OFFSET 1", "days").value_or(-1));
    });
    return days;
}

// ---- Its size

int Database::Count(const std::string& table) const { return int(Store().Ask("SELECT COUNT(*) AS rows FROM " + table, "rows").value_or(0)); }

std::optional<DatabaseStatistic> Database::GetDatabaseStatistic() const
{
    DatabaseStatistic statistic;
    // The order of the three counts has to match the fields of DatabaseStatistic. If one count
    // fails, there is no statistic at all.
    bool isRead = Try("GetDatabaseStatistic", "GetDatabaseStatistic", [&] { statistic = {Count("Offers"), Count("Purchases"), Count("Sessions")}; });
    return isRead ? std::optional(statistic) : std::nullopt;
}

std::optional<DatabaseStatistic> Database::CleanUp(int minimum, int kept)
{
    auto statistic = GetDatabaseStatistic();
    if(!statistic) return {};
    // The counts are passed by reference, so the returned statistic holds the sizes after the
    // cleaning. Purchases are counted but not shortened.
    CleanUpTable("Offers", minimum, kept, statistic->Offers);
    CleanUpTable("Sessions", minimum, kept, statistic->Sessions);
    return statistic;
}

void Database::CleanUpTable(const std::string& table, int minimum, int kept, int& rows)
{
    // The limit and the number kept differ, so that not every new row causes a deletion. With 1000
    // and 500, a table of 1000 rows is left alone, and one of 1200 shrinks to the newest 500.
    if(rows <= minimum) return;
    Try("CleanUpTable", "CleanUpTable", [&] {
        // A table's name can't be bound as a parameter, so it is formatted in, while the number of
        // rows is bound.
        Store().Run(fmt::format("DELETE FROM {0} WHERE id NOT IN (SELECT id FROM {0} ORDER BY id DESC LIMIT ?)", table), {kept});
        // Reached only if the deletion succeeded; otherwise the old count stands.
        rows = std::min(rows, kept);
    });
}

// ---- Conditions

bool OffersUtils::CheckOfferTimePeriods(const std::optional<std::vector<TimePeriod>>& periods, int monthDay)
{
    // Absent periods allow any day, but a list that is present and empty allows none.
    return !periods || std::ranges::any_of(*periods, [&](auto& period) { return period.Contains(monthDay); });
}

bool OffersUtils::Compare(const std::string& op, std::int64_t left, std::int64_t right)
{
    if(op == ">=") return left >= right;
    if(op == "=" || op == "==") return left == right;
    if(op == "<") return left < right;
    if(op == ">") return left > right;
    if(op == "!=") return left != right;
    if(op == "<=") return left <= right;
    // IsQueriesListAllowed catches this, so a misspelt operator forbids the offer.
    throw std::runtime_error("unknown comparison " + op);
}

int OffersUtils::GetTierNum(const std::string& productId)
{
    // Without an underscore rfind gives npos, and adding 1 wraps to 0, so the whole text is read.
    auto digits = std::string_view(productId).substr(productId.rfind('_') + 1);
    int number = -1;
    auto [end, failure] = std::from_chars(digits.begin(), digits.end(), number);
    // All characters have to be used up: "pack_12" gives 12, while "pack_12a" and "pack_" give -1.
    return failure == std::errc() && end == digits.end() ? number : -1;
}

}
