#include "engine/DateTime.h"
#include "engine/Json.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Zone : testing::Test {
    Zone() { Set("Europe/Berlin"); }
    ~Zone() override { Set("UTC"); }
    void Set(const char* name) { setenv("TZ", name, 1), tzset(); }
};

TEST_F(Zone, MomentsSurviveEveryForm)
{
    auto moment = DateTime::Of(2026, 7, 5, 9, 3, 7, DateTime::Kind::Utc);
    EXPECT_EQ(moment.ToString(), "07/05/2026 09:03:07");
    EXPECT_EQ(moment.Format("dd.MM.yy HH:mm"), "05.07.26 09:03");
    EXPECT_EQ(moment.ToIso(), "2026-07-05T09:03:07Z");
    EXPECT_EQ(moment.ToLocal().ToIso(), "2026-07-05T11:03:07+02:00");
    EXPECT_EQ((moment + TimeSpan{1'200'000}).ToIso(), "2026-07-05T09:03:07.12Z");
    EXPECT_EQ(moment.Weekday(), 0);
    for(auto text : {"07/05/2026 09:03:07", "7/5/2026 9:03:07", "05.07.26 09:03:07", "2026-07-05T09:03:07", "2026-07-05T09:03:07Z"})
        EXPECT_EQ(DateTime::Parse(text), moment) << text;
    EXPECT_EQ(DateTime::Parse("2026-07-05T11:03:07.5+02:00")->ToUtc(), moment + TimeSpan::Seconds(0.5));
    for(auto text : {"", "x", "02/30/2026 00:00:00", "2026-07-05T09:03:07Q", "07/05/2026 09:03:07 tail"})
        EXPECT_FALSE(DateTime::Parse(text)) << text;
    EXPECT_EQ(FromJson<DateTime>(ToJson(moment)), moment);
}

TEST_F(Zone, LocalMidnightFollowsTheClocksChange)
{
    auto before = DateTime::Of(2026, 3, 28, 0, 0, 0, DateTime::Kind::Local);
    auto after = DateTime::Of(2026, 3, 30, 0, 0, 0, DateTime::Kind::Local);
    EXPECT_EQ((after.ToUtc() - before.ToUtc()).TotalSeconds(), 47 * 3600);
    EXPECT_EQ(DateTime::FromUnixTime(-1).ToUnixTime(), -1);
    EXPECT_EQ(DateTime().ToLocal(), DateTime()) << "never stays never";
}

TEST_F(Zone, NothingLiesBeyondTheCalendar)
{
    auto end = DateTime::FromUnixTime(INT64_MAX);
    EXPECT_EQ(end.Year(), 9999);
    EXPECT_EQ(end + TimeSpan::Days(1e300), end);
    EXPECT_EQ(end.ToLocal().ToUtc().Year(), 9999);
    EXPECT_EQ(DateTime::FromUnixTime(INT64_MIN), DateTime());
    EXPECT_EQ(end - TimeSpan::Days(1e10), DateTime());
    EXPECT_EQ(TimeSpan::Seconds(std::nan("")), TimeSpan());
}

TEST(TimeSpans, AreWrittenByTheirFormat) { EXPECT_EQ(TimeSpan::Seconds(93784).Format("dd\\:hh\\:mm\\:ss"), "01:02:03:04"); }

}
