#include "engine/DateTime.h"
#include "engine/Clocks.h"
#include "engine/Json.h"
#include <ctime>

namespace engine {

namespace {

constexpr std::int64_t PerDay = 86400 * TimeSpan::PerSecond;

int TakeRun(std::string_view& format) // removes the first sign with its repetitions, and counts them
{
    auto end = format.find_first_not_of(format.front());
    int length = int(std::min(end, format.size()));
    format.remove_prefix(std::size_t(length));
    return length;
}

std::string Padded(std::int64_t value, int width) { return fmt::format("{:0{}}", value, width); }

std::optional<int> TakeNumber(std::string_view& text, int least, int most)
{
    int value = 0, digits = 0;
    while(digits < most && !text.empty() && text.front() >= '0' && text.front() <= '9') {
        value = value * 10 + (text.front() - '0');
        text.remove_prefix(1);
        ++digits;
    }
    return digits >= least ? std::optional(value) : std::nullopt;
}

}

std::string TimeSpan::Format(std::string_view format) const
{
    std::int64_t seconds = std::abs(ticks) / PerSecond;
    std::string out;
    while(!format.empty()) {
        char sign = format.front();
        if(sign == '\\' && format.size() > 1) {
            out += format[1];
            format.remove_prefix(2);
            continue;
        }
        int width = TakeRun(format);
        if(sign == 'd') out += Padded(seconds / 86400, width);
        else if(sign == 'h') out += Padded(seconds / 3600 % 24, width);
        else if(sign == 'm') out += Padded(seconds / 60 % 60, width);
        else if(sign == 's') out += Padded(seconds % 60, width);
        else out.append(std::size_t(width), sign);
    }
    return out;
}

DateTime DateTime::UtcNow() { return {clocks.UtcTicks(), Kind::Utc}; }

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second, Kind kind)
{
    auto date = std::chrono::year(year) / month / day;
    if(!date.ok() || hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
        throw std::out_of_range(fmt::format("no date: {}-{}-{} {}:{}:{}", year, month, day, hour, minute, second));
    auto days = std::chrono::sys_days(date).time_since_epoch().count();
    return {UnixEpoch + (days * 86400 + hour * 3600 + minute * 60 + second) * TimeSpan::PerSecond, kind};
}

DateTime DateTime::FromUnixTime(std::int64_t seconds)
{
    constexpr auto Most = TimeSpan::Longest / TimeSpan::PerSecond;
    return {UnixEpoch + std::clamp(seconds, -Most, Most) * TimeSpan::PerSecond, Kind::Utc};
}

DateTime::Calendar DateTime::Parts() const
{
    auto days = ticks / PerDay, rest = ticks % PerDay;
    std::chrono::year_month_day date{std::chrono::sys_days(std::chrono::days(days - UnixEpoch / PerDay))};
    auto seconds = int(rest / TimeSpan::PerSecond);
    return {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day())), seconds / 3600, seconds / 60 % 60, seconds % 60,
        rest % TimeSpan::PerSecond};
}

// ---- Zones

std::int64_t DateTime::ToUnixTime() const
{
    auto since = ticks - UnixEpoch;
    return since / TimeSpan::PerSecond - (since % TimeSpan::PerSecond < 0);
}

DateTime DateTime::ToLocal() const
{
    if(kind == Kind::Local || ticks == 0) return {ticks, Kind::Local};
    std::time_t time = ToUnixTime();
    std::tm parts{};
    localtime_r(&time, &parts);
    return {ticks + parts.tm_gmtoff * TimeSpan::PerSecond, Kind::Local};
}

DateTime DateTime::ToUtc() const
{
    if(kind == Kind::Utc || ticks == 0) return {ticks, Kind::Utc};
    return {ticks - OffsetSeconds() * TimeSpan::PerSecond, Kind::Utc};
}

std::int64_t DateTime::OffsetSeconds() const // of the local zone at this local time
{
    auto parts = Parts();
    std::tm local{};
    local.tm_year = parts.year - 1900, local.tm_mon = parts.month - 1, local.tm_mday = parts.day;
    local.tm_hour = parts.hour, local.tm_min = parts.minute, local.tm_sec = parts.second, local.tm_isdst = -1;
    std::time_t utc = std::mktime(&local);
    return ToUnixTime() - utc;
}

// ---- Texts

std::string DateTime::Format(std::string_view format) const
{
    auto parts = Parts();
    std::string out;
    while(!format.empty()) {
        char sign = format.front();
        int width = TakeRun(format);
        switch(sign) {
            case 'd': out += Padded(parts.day, width); break;
            case 'M': out += Padded(parts.month, width); break;
            case 'y': out += Padded(width > 2 ? parts.year : parts.year % 100, width); break;
            case 'H': out += Padded(parts.hour, width); break;
            case 'm': out += Padded(parts.minute, width); break;
            case 's': out += Padded(parts.second, width); break;
            default: out.append(std::size_t(width), sign);
        }
    }
    return out;
}

std::string DateTime::ToIso() const
{
    std::string out = Format("yyyy-MM-ddTHH:mm:ss");
    if(auto fraction = Parts().fraction) {
        out += '.' + Padded(fraction, 7);
        out.erase(out.find_last_not_of('0') + 1);
    }
    if(kind == Kind::Utc) return out + 'Z';
    if(kind == Kind::Unspecified) return out;
    auto offset = OffsetSeconds() / 60;
    return out + fmt::format("{}{:02}:{:02}", offset < 0 ? '-' : '+', std::abs(offset) / 60, std::abs(offset) % 60);
}

std::optional<DateTime> DateTime::Parse(std::string_view text, std::string_view format)
{
    int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    while(!format.empty()) {
        char sign = format.front();
        int width = TakeRun(format);
        int* part = sign == 'd' ? &day : sign == 'M' ? &month : sign == 'y' ? &year : nullptr;
        if(!part) part = sign == 'H' ? &hour : sign == 'm' ? &minute : sign == 's' ? &second : nullptr;
        if(part) {
            auto number = TakeNumber(text, width, std::max(width, 2));
            if(!number) return {};
            *part = sign == 'y' && width <= 2 ? *number + (*number < 50 ? 2000 : 1900) : *number;
        }
        else for(; width > 0; --width) {
            if(text.empty() || text.front() != sign) return {};
            text.remove_prefix(1);
        }
    }
    if(!text.empty()) return {};
    try { return Of(year, month, day, hour, minute, second); }
    catch(const std::out_of_range&) { return {}; }
}

std::optional<DateTime> DateTime::Parse(std::string_view text)
{
    while(!text.empty() && text.back() == ' ') text.remove_suffix(1);
    while(!text.empty() && text.front() == ' ') text.remove_prefix(1);
    for(auto format : {General, std::string_view("M/d/yyyy H:mm:ss"), std::string_view("MM/dd/yyyy"), std::string_view("dd.MM.yy HH:mm:ss"),
        std::string_view("dd.MM.yyyy HH:mm"), std::string_view("yyyy-MM-dd"), std::string_view("yyyy-MM-dd HH:mm:ss")})
        if(auto found = Parse(text, format)) return found;

    // ISO 8601: what follows the seconds is a fraction and a zone
    if(text.size() < 19) return {};
    auto moment = Parse(text.substr(0, 19), "yyyy-MM-ddTHH:mm:ss");
    if(!moment) return {};
    text.remove_prefix(19);
    std::int64_t ticks = moment->ticks;
    if(text.starts_with('.')) {
        text.remove_prefix(1);
        std::int64_t unit = TimeSpan::PerSecond / 10;
        for(; !text.empty() && std::isdigit((unsigned char)text.front()); text.remove_prefix(1), unit /= 10)
            ticks += (text.front() - '0') * unit;
    }
    if(text.empty()) return DateTime(ticks, Kind::Unspecified);
    if(text == "Z") return DateTime(ticks, Kind::Utc);
    if(text.size() != 6 || (text[0] != '+' && text[0] != '-') || text[3] != ':') return {};
    auto hours = text.substr(1, 2), minutes = text.substr(4, 2);
    auto h = TakeNumber(hours, 2, 2), m = TakeNumber(minutes, 2, 2);
    if(!h || !m) return {};
    auto offset = (*h * 60 + *m) * 60 * TimeSpan::PerSecond * (text[0] == '-' ? -1 : 1);
    return DateTime(ticks - offset, Kind::Utc).ToLocal();
}

void ReadOwnJson(const boost::json::value& json, DateTime& value)
{
    auto read = json.is_string() ? DateTime::Parse(json.get_string()) : std::nullopt;
    if(!read) throw JsonError(WriteJson(json) + " is no time");
    value = *read;
}

void WriteOwnJson(const DateTime& value, boost::json::value& json) { json = boost::json::string(value.ToIso()); }

}
