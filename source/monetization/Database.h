#pragma once
#include "engine/Sql.h"
#include "model/PlayerStatistic.h"
#include "monetization/OfferItem.h"
#include "monetization/ScenarioLocation.h"

namespace bingo {

class ITimeProvider;

// What the player has seen and bought so far, for the conditions under which offers come up: his sessions, the offers that
// he was shown with his answers, and the purchases that followed. A failure is reported; then a row is missing, or a question
// gets the answer "none".
class Database : public Object {
public:
    static constexpr auto FileName = "data6.db";
    explicit Database(const ITimeProvider& time);
    void Close();
    void Forget(); // deletes everything

    // ---- What happens
    void RecordStartSession(int launchDay, int launchNumber);
    void RecordEndSession();
    void RecordOfferShow(const OfferItem& offer, ScenarioLocation location, const OfferProduct* product, std::int64_t gameBalance,
        int userAction, int converted);
    void RecordPurchase(const std::string& productId, int status); // 1: successful, 0: failed
    void MarkSubscription(int state); // the state of the player's membership in the club

    // ---- What is asked
    bool IsQueriesListAllowed(const std::vector<ConditionItem>& conditions, int monthDay) const; // all of them hold
    int GetDaysFromLastActivity() const; // whole days since the session before; -1: there was none

    // ---- Its size
    std::optional<DatabaseStatistic> GetDatabaseStatistic() const;
    // A table with more rows than the minimum keeps only its latest ones.
    std::optional<DatabaseStatistic> CleanUp(int minimum, int kept);

private:
    void Open();
    bool CheckOfferCondition(const ConditionItem& condition, int monthDay) const;
    std::int64_t GetValue(const std::string& query) const;
    int Count(const std::string& table) const;
    void CleanUpTable(const std::string& table, int minimum, int kept, int& rows);
    Sql& Store() const;

    const ITimeProvider& time;
    mutable std::optional<Sql> store, reader; // the reader is for the conditions, which come from the server
    std::int64_t sessionId = -1, sessionStartedAt = -1, lastShowedOfferId = -1;
    bool initSessionError = false; // then nothing more is recorded in this run
};

namespace OffersUtils {

bool CheckOfferTimePeriods(const std::optional<std::vector<TimePeriod>>& periods, int monthDay); // none: always
bool Compare(const std::string& op, std::int64_t left, std::int64_t right);
int GetTierNum(const std::string& productId); // the number after its last "_"; -1 when there is none

}

}
