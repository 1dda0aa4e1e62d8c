/*
 * Checks dates, spans and the clock, partly against the C library's calendar and partly against
 * fixed values. The fixture puts the time zone on Berlin, so local times do not depend on the
 * machine: one hour ahead of UTC in winter, two in summer. Equality looks at the time and not at
 * the kind, so a local or UTC date can be compared with one of no kind.
 */
#include "engine/core/Errors.h"
#include "engine/time/Clock.h"
#include "engine/time/DateTime.h"

#include <gtest/gtest.h>

#include <ctime>

namespace engine {
namespace {

class DateTimeTest : public testing::Test {
protected:
    void SetUp() override { Clock::SetTimeZone("Europe/Berlin"); }
    void TearDown() override { Clock::Reset(); }
};

TEST_F(DateTimeTest, AgreesWithTheSystemsCalendar) {
    // Steps of 97 days and some hours meet every month and kind of year.
    for (DateTime date = DateTime::Min; date < DateTime(9998, 1, 1); date += TimeSpan::FromHours(97 * 24 + 7)) {
        // The dates lie on whole hours, so this division has no rest, which would be cut towards
        // zero before 1970.
        std::time_t seconds = date.ToUnixMilliseconds() / 1000;
        std::tm expected{};
        gmtime_r(&seconds, &expected);
        // tm counts years from 1900 and months from 0; its weekdays begin with Sunday as 0, and
        // DayOfWeek has to agree.
        ASSERT_EQ(date.Year(), expected.tm_year + 1900);
        ASSERT_EQ(date.Month(), expected.tm_mon + 1);
        ASSERT_EQ(date.Day(), expected.tm_mday);
        ASSERT_EQ(static_cast<int>(date.DayOfWeek()), expected.tm_wday);
        ASSERT_EQ(DateTime(date.Year(), date.Month(), date.Day(), date.Hour()), date);
    }
}

// Results beyond either end stop at that end instead of wrapping around.
TEST_F(DateTimeTest, StaysBetweenItsEnds) {
    TimeSpan longest = DateTime::Max - DateTime::Min;
    EXPECT_EQ(DateTime::Min.AddDays(-1), DateTime::Min);
    EXPECT_EQ(DateTime::Max + longest, DateTime::Max);
    EXPECT_EQ(DateTime::Max.AddSeconds(1e300), DateTime::Max);
    EXPECT_EQ(DateTime::Min.AddMonths(-1), DateTime::Min);
    EXPECT_EQ(DateTime::Max.AddYears(2'000'000'000), DateTime::Max);
    // Berlin is ahead, so in UTC this would lie before the first moment.
    EXPECT_EQ(DateTime::Min.WithKind(DateTimeKind::Local).ToUtc(), DateTime::Min);
    EXPECT_EQ(DateTime::Max.WithKind(DateTimeKind::Utc).ToLocal().Year(), 9999);
    EXPECT_EQ(DateTime::FromUnixMilliseconds(-62'135'596'800'000), DateTime::Min);
    // The seconds are held to the range of a 32-bit integer.
    EXPECT_EQ(DateTime::Max.ToUnixSeconds(), 2'147'483'647);
    EXPECT_EQ(DateTime::Min.ToUnixSeconds(), -2'147'483'648);
    TimeSpan forever = TimeSpan::FromDays(1e300);
    EXPECT_EQ(forever + forever, forever);
    EXPECT_EQ(-(-forever - forever), forever);
}

// A day that the new month lacks becomes its last one; the constructor does not adjust and throws.
TEST_F(DateTimeTest, AddsMonthsWithinTheMonth) {
    EXPECT_EQ(DateTime(2023, 1, 31, 8).AddMonths(1), DateTime(2023, 2, 28, 8));
    EXPECT_EQ(DateTime(2024, 1, 31).AddMonths(1), DateTime(2024, 2, 29));
    EXPECT_EQ(DateTime(2024, 2, 29).AddYears(-1), DateTime(2023, 2, 28));
    EXPECT_EQ(DateTime(2024, 1, 15).AddMonths(-13), DateTime(2022, 12, 15));
    EXPECT_THROW(DateTime(2023, 2, 29), OutOfRange);
}

TEST_F(DateTimeTest, ChangesClocksWithSummerTime) {
    auto utc = [](int month, int day, int hour) { return DateTime(2024, month, day, hour, 30, 0, DateTimeKind::Utc); };
    EXPECT_EQ(utc(1, 10, 12).ToLocal(), DateTime(2024, 1, 10, 13, 30));
    EXPECT_EQ(utc(7, 10, 12).ToLocal(), DateTime(2024, 7, 10, 14, 30));
    // Around both changes of the year: the night of 31 March has no 2:30, that of 27 October has two.
    for (int hour = 20; hour < 24; ++hour)
        for (auto evening : {utc(3, 30, hour), utc(10, 26, hour)}) {
            // Four hours on, the evenings become 0:30 to 3:30 UTC, on both sides of the change at
            // 1:00 UTC.
            DateTime night = evening.AddHours(4);
            // 0:30 and 1:30 UTC on 27 October are both 2:30 in Berlin, so the later one cannot
            // find its way back.
            if (night != utc(10, 27, 1)) EXPECT_EQ(night.ToLocal().ToUtc(), night) << night.ToString();
        }
    // The doubled 2:30 is taken as the first, still in summer time; the missing one below is read
    // with the winter offset.
    EXPECT_EQ(DateTime(2024, 10, 27, 2, 30).ToUtc(), utc(10, 27, 0));
    EXPECT_EQ(DateTime(2024, 3, 31, 2, 30).ToUtc(), utc(3, 31, 1));
}

TEST_F(DateTimeTest, WritesAndReadsIso8601) {
    DateTime date(2024, 2, 9, 8, 5, 0);
    EXPECT_EQ(date.ToString(), "2024-02-09T08:05:00");
    EXPECT_EQ(date.AddMilliseconds(250).WithKind(DateTimeKind::Utc).ToString(), "2024-02-09T08:05:00.25Z");
    // TimeSpan(1) is one tick of 100 ns, the seventh decimal; closing zeros are left out, as in
    // .25 above.
    EXPECT_EQ((date + TimeSpan(1)).WithKind(DateTimeKind::Local).ToString(), "2024-02-09T08:05:00.0000001+01:00");
    EXPECT_EQ(DateTime::Max.ToString(), "9999-12-31T23:59:59.9999999");
    for (DateTimeKind kind : {DateTimeKind::Unspecified, DateTimeKind::Utc, DateTimeKind::Local}) {
        DateTime read = DateTime::Parse((date + TimeSpan(1'200'000)).WithKind(kind).ToString());
        EXPECT_EQ(read, date + TimeSpan(1'200'000));
        EXPECT_EQ(read.Kind(), kind);
    }
    // Midnight at -05:30 is 5:30 UTC, and Berlin's summer clock shows 7:30.
    EXPECT_EQ(DateTime::Parse("2024-07-01T00:00:00-05:30"), DateTime(2024, 7, 1, 7, 30));
    EXPECT_EQ(DateTime::Parse("2024-07-01"), DateTime(2024, 7, 1));
    for (const char* text : {"", "2024", "2024-13-01", "2023-02-29", "0000-01-01", "2024-01-01T", "2024-01-01T24:00:00",
                             "2024-01-01T10:00:00.", "2024-01-01T10:00:00Zulu", "2024-01-01T10:00:00+1"})
        EXPECT_THROW(DateTime::Parse(text), FormatError) << text;
}

TEST_F(DateTimeTest, GivesPartsAndTotalsOfASpan) {
    // 26 hours split into one day and two hours, and each part carries the minus. The total is
    // -93784.5 / 60 minutes.
    TimeSpan span = TimeSpan::FromSeconds(-(26 * 3600 + 3 * 60 + 4.5));
    EXPECT_EQ(span.Days(), -1);
    EXPECT_EQ(span.Hours(), -2);
    EXPECT_EQ(span.Minutes(), -3);
    EXPECT_EQ(span.Seconds(), -4);
    EXPECT_EQ(span.Milliseconds(), -500);
    EXPECT_DOUBLE_EQ(span.TotalMinutes(), -1563.075);
}

TEST_F(DateTimeTest, TheClockCanBeSet) {
    Clock::Set(DateTime(2024, 7, 1, 23, 0, 0));
    Clock::Advance(TimeSpan::FromMinutes(30));
    EXPECT_EQ(Clock::UtcNow(), DateTime(2024, 7, 1, 23, 30));
    EXPECT_EQ(Clock::LocalNow(), DateTime(2024, 7, 2, 1, 30));
    Clock::Reset();
    EXPECT_NEAR(static_cast<double>(Clock::UtcNow().ToUnixMilliseconds()) / 1000, std::time(nullptr), 5);
}

}  // namespace
}  // namespace engine
