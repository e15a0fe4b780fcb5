/*
 * Pins down the small helpers for formatting, rounding, weighted choice and base64 text, mainly at
 * their limits, and then the stored preferences. The persistence test reloads the preferences from
 * storage, so it sees what was really written and not what is still in memory.
 */
#include "core/FormatUtility.h"
#include "core/MathUtility.h"
#include "core/PersistenceManager.h"
#include "tests/support/Stage.h"

using namespace bingo;

namespace {

TEST(Utilities, NumbersReadAsAPlayerExpects)
{
    using F = FormatUtility;
    EXPECT_EQ(F::FormatWithThousandsSeparator(1234567), "1,234,567");
    // Negative numbers are not grouped.
    EXPECT_EQ(F::FormatWithThousandsSeparator(-5000), "-5000");
    EXPECT_EQ(F::FormatWithMetricPrefix(999), "999");
    EXPECT_EQ(F::FormatWithMetricPrefix(1500), "1.50K");
    EXPECT_EQ(F::FormatWithMetricPrefix(3'000'000'000), "3.00B");
    EXPECT_EQ(F::FormatWithMetricPrefix(INT64_MAX), "9.22E");
    // Hours run on past a day: 90000 seconds are 25 hours. The MS format drops the hours, so 3725
    // seconds, or 1:02:05, read as 02:05.
    EXPECT_EQ(F::FormatToTime(90000, F::TimeFormat::HMS), "25:00:00");
    EXPECT_EQ(F::FormatToTime(3725, F::TimeFormat::MS), "02:05");
    EXPECT_EQ(F::GetTimeReward(5400), "1.5hr");
    EXPECT_EQ(F::GetTimeReward(86400), "1d");
    EXPECT_EQ(F::GetTimeReward(59), "0min");
    std::string places;
    // 11, 12, 13 and 112 take "th" despite their last digit, and 0 gets no ending.
    for(int place : {1, 2, 3, 4, 11, 12, 13, 21, 112, 0}) places += F::PlaceNumber(place) + " ";
    EXPECT_EQ(places, "1st 2nd 3rd 4th 11th 12th 13th 21st 112th 0 ");
}

TEST(Utilities, RoundingStaysWithinItsType)
{
    EXPECT_EQ(MathUtility::Round(2.5), 3);
    // Halves go up, towards the larger number, and not away from zero.
    EXPECT_EQ(MathUtility::Round(-2.5), -2);
    // Converting such a float to int directly would be undefined, so the result stops at the
    // limit; NaN becomes 0.
    EXPECT_EQ(MathUtility::Round(1e30f), INT_MAX);
    EXPECT_EQ(MathUtility::Round(std::nan("")), 0);
    // The second argument is the step: 14 is nearer to 15 than to 10. A step of 0 gives 0 and
    // doesn't divide.
    EXPECT_EQ(MathUtility::Round(14, 5), 15);
    EXPECT_EQ(MathUtility::Round(14, 0), 0);
    EXPECT_EQ(MathUtility::Lerp(10, 20, 0.44), 14);
    EXPECT_EQ(MathUtility::Lerp(0, INT64_MAX, 2), INT64_MAX);
}

TEST(Utilities, WeightedChoicesKeepToTheirWeights)
{
    std::map<char, int> weights{{'a', 2}, {'b', 3}, {'c', 0}};
    std::map<char, int> drawn;
    for(int i = 0; i < 5000; ++i) ++drawn[MathUtility::SelectRandomValue(weights)];
    // The weights add up to 5, so 'a' is expected in 5000 * 2 / 5 = 2000 draws. The tolerance is
    // more than five standard deviations, so chance alone hardly ever fails the test.
    EXPECT_NEAR(drawn['a'], 2000, 200);
    EXPECT_EQ(drawn['c'], 0);
    // With 'b' excluded and 'c' weighing nothing, only 'a' is left.
    EXPECT_EQ(MathUtility::SelectRandomValue(weights, {'b'}), 'a');
    EXPECT_THROW(MathUtility::SelectRandomValue(std::map<char, int>{{'a', 0}}), std::out_of_range);
    // Here the weights belong to the characters by position.
    EXPECT_EQ(MathUtility::SelectRandomValue(std::string("xyz"), {0, 0, 5}), 'z');
}

TEST(Utilities, TextsTravelInLinks)
{
    // Lengths from 0 to 3 cover every case of base64 padding.
    for(std::string text : {"", "a", "ab", "abc", "5;100;+/="})
        EXPECT_EQ(FormatUtility::FromBase64EscapedString(FormatUtility::ToBase64EscapedString(text)), text);
    EXPECT_THROW(FormatUtility::FromBase64String("abc"), std::invalid_argument);
}

class Persistence : public Stage {};

TEST_F(Persistence, ValuesSurviveTheRunUntilTheAccountIsDeleted)
{
    using P = PersistenceManager;
    P::SetLong("low", INT64_MIN);
    P::SetBool("flag", true);
    P::SetFloat("share", 0.1f);
    P::SetInt("count", -1);
    P::SetString("text", "12x");
    P::Save();
    // Frames pass after Save and before Reload, so that the values are read back from storage.
    Frames(2);
    engine::preferences.Reload();
    EXPECT_EQ(P::GetLong("low", 0), INT64_MIN);
    EXPECT_EQ(P::GetInt("flag", 0), 1);
    EXPECT_EQ(P::GetFloat("share", 0), 0.1f);
    EXPECT_FALSE(P::GetBool("count", true)) << "a stored -1 is no yes";
    // "12x" only begins like a number, so the default is returned.
    EXPECT_EQ(P::GetLong("text", 9), 9);
    EXPECT_EQ(P::GetInt("text", 5), 5) << "of another kind";

    P::BlockWriteAndDeleteAll();
    P::SetInt("count", 5);
    P::Save();
    Frames(2);
    engine::preferences.Reload();
    EXPECT_EQ(P::GetInt("count", 7), 7);
    EXPECT_FALSE(P::HasKey("flag"));
    // The block is static and would otherwise silence the writes of later tests.
    P::SetIsWriteBlocked(false);
}

}
