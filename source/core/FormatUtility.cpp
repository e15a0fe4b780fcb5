/*
 * Turns numbers, times and places into text, and wraps the engine's Base64 and URL codecs.
 */
#include "core/FormatUtility.h"
#include "engine/Codecs.h"

namespace bingo {

std::string FormatUtility::FormatWithThousandsSeparator(std::int64_t value)
{
    auto digits = std::to_string(value);
    // Negative numbers leave here too, without separators; otherwise the loop would turn -123 into
    // "-,123".
    if(value <= 10) return digits;
    // Inserting from the right keeps the positions still to come valid: 1234567 becomes 1234,567
    // and then 1,234,567.
    for(int i = int(digits.size()) - 3; i > 0; i -= 3) digits.insert(std::size_t(i), ",");
    return digits;
}

std::string FormatUtility::FormatWithMetricPrefix(std::int64_t value)
{
    if(value < 1000) return FormatWithThousandsSeparator(value);
    int index = 0;
    std::int64_t unit = 1;
    while(value / unit >= 1000) unit *= 1000, ++index;
    // For 1500 the loop stops at a unit of 1000 and index 1, which gives 1.50K. The largest 64-bit
    // value stops at index 6, so the letters suffice.
    return fmt::format("{:.2f}{}", double(value) / double(unit), "KMBTPEZY"[index - 1]);
}

// The shorter formats drop the larger units: 3725 seconds are 01:02:05, 02:05 or 05.
std::string FormatUtility::FormatToTime(std::int64_t totalSeconds, TimeFormat format)
{
    auto hours = totalSeconds / 3600, minutes = totalSeconds / 60 % 60, seconds = totalSeconds % 60;
    switch(format) {
        case TimeFormat::HMS: return fmt::format("{:02}:{:02}:{:02}", hours, minutes, seconds);
        case TimeFormat::MS: return fmt::format("{:02}:{:02}", minutes, seconds);
        case TimeFormat::S: return fmt::format("{:02}", seconds);
    }
    throw std::invalid_argument("format");
}

std::string FormatUtility::GetTimeReward(int seconds)
{
    float hours = float(seconds) / 3600, days = hours / 24;
    if(days >= 1) return fmt::format("{}d", days);
    if(hours >= 1) return fmt::format("{}hr", hours);
    // Whole minutes only: 90 seconds give 1min.
    return fmt::format("{}min", seconds / 60);
}

std::string FormatUtility::CountOf(std::int64_t count, std::string_view thing)
{
    return fmt::format("{} {}{}", FormatWithThousandsSeparator(count), thing, count == 1 ? "" : "s");
}

std::string FormatUtility::PlaceNumber(int place)
{
    if(place <= 0) return std::to_string(place);
    int lastTwo = place % 100, last = place % 10;
    // 11, 12 and 13 take "th" despite their last digit, in every hundred: 111th, but 121st.
    bool isTeen = lastTwo >= 11 && lastTwo <= 13;
    return std::to_string(place) + (isTeen ? "th" : last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th");
}

std::string FormatUtility::FromBase64String(const std::string& text)
{
    auto decoded = engine::FromBase64(text);
    if(!decoded) throw std::invalid_argument("no Base64 text");
    return *decoded;
}

// The URL escapes have to go first, since they stand for signs of the Base64 text; encoding goes
// the other way round.
std::string FormatUtility::FromBase64EscapedString(const std::string& text) { return FromBase64String(engine::UnescapeUrl(text)); }
std::string FormatUtility::ToBase64EscapedString(const std::string& text) { return engine::EscapeUrl(engine::ToBase64(text)); }

}
