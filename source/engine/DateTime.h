#pragma once
#include "engine/Math.h"

namespace engine {

// A stretch of time, in steps of 100 ns.
struct TimeSpan {
    std::int64_t ticks = 0;
    static constexpr std::int64_t PerSecond = 10'000'000;
    static constexpr std::int64_t Longest = 3'155'378'975'999'999'999; // the years 1 to 9999

    static TimeSpan Seconds(double count) { return {std::clamp(Saturate<std::int64_t>(count * PerSecond), -Longest, Longest)}; }
    static TimeSpan Days(double count) { return Seconds(count * 86400); }
    double TotalSeconds() const { return double(ticks) / PerSecond; }
    double TotalDays() const { return TotalSeconds() / 86400; }
    auto operator<=>(const TimeSpan&) const = default;
    TimeSpan operator-(TimeSpan other) const { return {ticks - other.ticks}; }
    TimeSpan operator+(TimeSpan other) const { return {ticks + other.ticks}; }

    // "hh\:mm\:ss" and the like: d, dd, h, hh, m, mm, s, ss; a backslash takes the next sign as it is.
    std::string Format(std::string_view format) const;
};

// A moment, in steps of 100 ns since the year 1, and the kind of clock that it was read from. The first moment stands for
// "never". The last one is the end of the year 9999.
class DateTime {
public:
    enum class Kind { Unspecified, Utc, Local };

    DateTime() = default;
    DateTime(std::int64_t ticks, Kind kind) : ticks(std::clamp<std::int64_t>(ticks, 0, TimeSpan::Longest)), kind(kind) {}

    static DateTime UtcNow(); // of the device
    static DateTime Now() { return UtcNow().ToLocal(); }
    static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, Kind kind = Kind::Unspecified);
    static DateTime FromUnixTime(std::int64_t seconds);

    std::int64_t Ticks() const { return ticks; }
    DateTime WithKind(Kind value) const { return {ticks, value}; }
    std::int64_t ToUnixTime() const; // for a moment in UTC
    DateTime ToLocal() const; // an unspecified moment counts as UTC
    DateTime ToUtc() const;   // an unspecified moment counts as local

    DateTime Date() const { return {ticks - ticks % (86400 * TimeSpan::PerSecond), kind}; }
    int Year() const { return Parts().year; }
    int Month() const { return Parts().month; }
    int Day() const { return Parts().day; }
    int Weekday() const { return int((ticks / (86400 * TimeSpan::PerSecond) + 1) % 7); } // 0 is Sunday

    bool operator==(const DateTime& other) const { return ticks == other.ticks; }
    auto operator<=>(const DateTime& other) const { return ticks <=> other.ticks; }
    DateTime operator+(TimeSpan span) const { return {ticks + span.ticks, kind}; }
    DateTime operator-(TimeSpan span) const { return {ticks - span.ticks, kind}; }
    TimeSpan operator-(DateTime other) const { return {ticks - other.ticks}; }

    // ---- Texts. Formats consist of d dd M MM yy yyyy H HH m mm s ss and other signs.
    static constexpr std::string_view General = "MM/dd/yyyy HH:mm:ss";
    std::string Format(std::string_view format) const;
    std::string ToString() const { return Format(General); }
    std::string ToIso() const; // as JSON has it: the fraction without trailing zeros, then Z, an offset or nothing
    static std::optional<DateTime> Parse(std::string_view text, std::string_view format); // in exactly this format
    static std::optional<DateTime> Parse(std::string_view text); // any of the forms above

private:
    static constexpr std::int64_t UnixEpoch = 621'355'968'000'000'000;
    struct Calendar { int year, month, day, hour, minute, second; std::int64_t fraction; };
    Calendar Parts() const;
    std::int64_t OffsetSeconds() const;

    std::int64_t ticks = 0;
    Kind kind = Kind::Unspecified;
};

void ReadOwnJson(const boost::json::value& json, DateTime& value);
void WriteOwnJson(const DateTime& value, boost::json::value& json);

}
