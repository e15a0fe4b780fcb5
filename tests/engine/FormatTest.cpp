#include "engine/Format.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

TEST(FormatTest, NumbersFollowTheirPlace)
{
    struct Case { const char* text; FormatValue value; const char* shown; };
    for(auto& [text, value, shown] : std::vector<Case>{{"{0}", 7, "7"}, {"{0}", 1.5, "1.5"}, {"{0}", 2.0, "2"}, {"{0:00}", 7, "07"},
        {"{0:00}", -7, "-07"}, {"{0:000}", 12345, "12345"}, {"{0:N0}", 1234567, "1,234,567"}, {"{0:N0}", -1000, "-1,000"},
        {"{0:#,##0.0}", 9999.95, "10,000.0"}, {"{0:F}", 1.005, "1.00"}, {"{0:F0}", 2.5, "2"}, {"{0:f1}", 7, "7.0"},
        {"{0:0.##}", 1.5, "1.5"}, {"{0:0.##}", 3, "3"}, {"{0:0.00}s", 0.126, "0.13s"}, {"{0:D3}", 7, "007"},
        {"{0:F2}", std::nan(""), "nan"}, {"{0:00}", "x", "x"}, {"{0:dd.MM.yyyy}", DateTime::Of(2026, 1, 5), "05.01.2026"}})
        EXPECT_EQ(Format(text, {value}), shown) << text;
}

TEST(FormatTest, ATextFromOutsideNeverBreaksIt)
{
    for(auto [text, shown] : std::initializer_list<std::pair<const char*, const char*>>{{"{0} of {1}, {0}", "7 of x, 7"}, {"{{0}}", "{0}"},
        {"}{0:q}{0:}", "}{0:q}7"}})
        EXPECT_EQ(Format(text, {7, "x"}), shown) << text;
    for(auto text : {"{2} {", "{}{a}%s{99999999999}", "{0", "{0:0000000000000000000000000000000000000}"})
        EXPECT_EQ(Format(text, {7, "x"}), text);
}

TEST(FormatTest, TextsOfAnyScriptAreCountedAndCut)
{
    std::string_view text = "añ€🦉!";
    EXPECT_EQ(Utf16Length(text), 6u);
    std::vector<std::string_view> starts;
    for(std::size_t units = 0; units <= 7; ++units) starts.push_back(Utf16Start(text, units));
    EXPECT_EQ(starts, (std::vector<std::string_view>{"", "a", "añ", "añ€", "añ€", "añ€🦉", text, text}));
    EXPECT_EQ(Trimmed(" \t\u00A0\u3000two words\u2009\r\n"), "two words");
    EXPECT_EQ(Trimmed(" \n "), "");
    EXPECT_EQ(LowerCase("ÄÑ ΔЖ I"), "äñ δж i");
    EXPECT_EQ(UpperCase("straße ж"), "STRAßE Ж");
}

}
