#pragma once
#include "engine/Common.h"

namespace bingo {

// Numbers and times as the player reads them. Always the same signs, whatever the device's language.
class FormatUtility {
public:
    enum class TimeFormat { HMS, MS, S };

    static std::string FormatWithThousandsSeparator(std::int64_t value); // 1,234,567
    static std::string FormatWithMetricPrefix(std::int64_t value);       // 1.50K
    static std::string FormatToTime(std::int64_t totalSeconds, TimeFormat format);
    static std::string GetTimeReward(int seconds); // 1.5hr
    static std::string PlaceNumber(int place);     // 1st
    static std::string CountOf(std::int64_t count, std::string_view thing); // 1 card, 2 cards

    static std::string FromBase64String(const std::string& text);
    static std::string FromBase64EscapedString(const std::string& text);
    static std::string ToBase64EscapedString(const std::string& text);
    static int ToInt(int value) { return value; }
    static int ToInt(bool value) { return value; }
};

}
