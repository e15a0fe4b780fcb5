#pragma once
#include "engine/DateTime.h"
#include "model/ProfileRecord.h"

namespace bingo {

struct GamesDataFields {
    int GamesCount = 0;                 // classic rooms revealed
    std::string LastGameUtcTime;        // of the last reveal, "dd.MM.yy HH:mm:ss"
    int GamesCountVIP = 0;
    std::string LastGameUtcTimeVIP;
    bool operator==(const GamesDataFields&) const = default;
};
BOOST_DESCRIBE_STRUCT(GamesDataFields, (), (GamesCount, LastGameUtcTime, GamesCountVIP, LastGameUtcTimeVIP))

// How many rooms the lobby shows, and since when. New ones open as the days go by.
class GamesData : public ProfileRecord<GamesDataFields> {
public:
    void AddGamesCount(int count, DateTime time);
    void AddGamesVIPCount(int count, DateTime time);

    void SetLastGameUtcDateTime(DateTime time) { Set(&GamesDataFields::LastGameUtcTime, GetTimeString(time)); }
    void SetLastGameUtcDateTimeVIP(DateTime time) { Set(&GamesDataFields::LastGameUtcTimeVIP, GetTimeString(time)); }
    DateTime GetLastGameUtcDateTime() { return Read(LastGameUtcTime, classic); }
    DateTime GetLastGameUtcDateTimeVIP() { return Read(LastGameUtcTimeVIP, vip); }

    bool HasLastTimes() const { return !LastGameUtcTime.empty() && !LastGameUtcTimeVIP.empty(); } // false for a new profile

    static std::string GetTimeString(DateTime time);

private:
    // A text that can't be read counts as the moment when it was first read.
    struct Parsed {
        std::optional<std::string> text;
        DateTime time;
    };
    static DateTime Read(const std::string& text, Parsed& parsed);
    Parsed classic, vip;
};

}
