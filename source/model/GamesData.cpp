/*
 * Changes the counts of rooms together with the time of the last addition, which is kept as text
 * to the second, and turns such text back into a time through a cache that the caller supplies.
 */
#include "model/GamesData.h"
#include "analytics/Analytic.h"
#include "core/TimeManager.h"

namespace bingo {

static constexpr auto TimeFormat = "dd.MM.yy HH:mm:ss";

void GamesData::AddGamesCount(int count, DateTime time)
{
    GamesCount += count;
    LastGameUtcTime = GetTimeString(time);
    OnChanged();
}

void GamesData::AddGamesVIPCount(int count, DateTime time)
{
    GamesCountVIP += count;
    LastGameUtcTimeVIP = GetTimeString(time);
    OnChanged();
}

std::string GamesData::GetTimeString(DateTime time) { return time.Format(TimeFormat); }

DateTime GamesData::Read(const std::string& text, Parsed& parsed)
{
    if(parsed.text == text) return parsed.time;
    auto time = DateTime::Parse(text, TimeFormat);
    if(!time) Analytic::ReportError("error_games_data_parsing_date", "Error parsing date time: " + text);
    // Unreadable text is cached with the current time, so repeated reads of it give the same time
    // and report the error once.
    parsed = {text, time.value_or(TimeManager::UtcTime())};
    return parsed.time;
}

}
