/*
 * Pins down the arithmetic, parsing and writing of times. A DateTime counts ticks of 100
 * nanoseconds from the year 1 and is read as eight hours ahead of UTC; conversions to Unix time or
 * the player's zone start from that. Tests that change the clock or the zone of the process put
 * them back, as both are shared.
 */
#include <gtest/gtest.h>

#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/core/Format.h"

TEST(DateTime, KnowsTheCalendar) {
    DateTime leap(2024, 2, 29, 23, 59, 58);
    EXPECT_EQ(leap.Ticks(), 638'448'479'980'000'000);
    // Sunday is 0, so this is a Thursday.
    EXPECT_EQ(leap.DayOfWeek(), 4);
    EXPECT_EQ((leap + TimeSpan::FromSeconds(2)).ToString(), "2024/03/01 00:00:00");
    // February 29 is the 60th day of 2024, so 60 days earlier is the last day of 2023.
    EXPECT_EQ((leap.Date() - TimeSpan::FromDays(60)).ToString("yyyy/M/d"), "2023/12/31");
    EXPECT_EQ(DateTime().ToString(), "0001/01/01 00:00:00");
    EXPECT_EQ(DateTime(9999, 12, 31).ToString("yyyy/MM/dd"), "9999/12/31");
    // Ticks outside the calendar become the zero time without an error, beginning with the first
    // tick after 9999/12/31.
    for (int64_t none : {INT64_MIN, int64_t(-1), DateTime(9999, 12, 31).Ticks() + TimeSpan::kDay, INT64_MAX})
        EXPECT_EQ(DateTime(none), DateTime()) << "from outside";
    EXPECT_THROW(DateTime(2023, 2, 29), ArgumentOutOfRangeException);
    EXPECT_THROW(DateTime(9999, 12, 31) + TimeSpan::FromDays(1), ArgumentOutOfRangeException);
    // The sum still fits into 64 bits and is merely outside the calendar; in the next line the sum
    // itself overflows, which is a different exception.
    EXPECT_THROW(DateTime() + TimeSpan(INT64_MIN), ArgumentOutOfRangeException);
    EXPECT_THROW(leap + TimeSpan(INT64_MAX), OverflowException);
}

TEST(DateTime, IsEightHoursAheadOfUnixTime) {
    EXPECT_EQ(DateTime::FromUnixSeconds(0).ToString(), "1970/01/01 08:00:00");
    EXPECT_EQ(DateTime::FromUnixSeconds(1'700'000'000).ToUnixSeconds(), 1'700'000'000);
    EXPECT_THROW(DateTime::FromUnixSeconds(INT64_MIN), OverflowException);
}

TEST(DateTime, PlayersReadWhatTheirOwnClocksShow) {
    struct {
        const char* zone;
        DateTime local;
    } cases[] = {{"UTC0", {2026, 6, 30, 20}}, {"EST5EDT", {2026, 6, 30, 16}}, {"JST-9", {2026, 7, 1, 5}}};
    for (auto& c : cases) {
        setenv("TZ", c.zone, 1);
        // The C library takes up a changed TZ reliably only after this call, so it follows the
        // unsetenv below too.
        tzset();
        EXPECT_EQ(DateTime(2026, 7, 1, 4).Local(), c.local) << c.zone;
        EXPECT_EQ(DateTime().Local(), DateTime()) << "no time at all";
    }
    unsetenv("TZ");
    tzset();
}

TEST(DateTime, ParsesExactlyWhatThePatternSays) {
    constexpr const char *full = "yyyy/MM/dd HH:mm:ss fff", *day = "yyyy/MM/dd";
    // A null time means that the text is refused. Blanks are allowed around numbers and signs but
    // not inside a number, and a blank in the pattern needs at least one in the text. "MM" wants
    // two digits where "M" takes one, and nothing may be missing or left over.
    struct {
        const char* text;
        const char* pattern;
        const char* time;
    } cases[] = {
        {"2021/07/05 23:59:59 120", full, "2021/07/05 23:59:59 120"},
        {" 2021/07/05 00:00:00 000\n", full, "2021/07/05 00:00:00 000"},
        {"2021 / 07/05 \t 23: 59 :59  120", full, "2021/07/05 23:59:59 120"},
        {"2021/07/0523:59:59 120", full, nullptr},
        {"2021/0 7/05", day, nullptr},
        {"2021/07/05", day, "2021/07/05 00:00:00 000"},
        {"2021/7/5", "yyyy/M/d", "2021/07/05 00:00:00 000"},
        {"2021/7/5", day, nullptr},
        {"2021/07/05 ", full, nullptr},
        {"2021/07/05 1", day, nullptr},
        {"2021-07-05", day, nullptr},
        {"2021/02/30", day, nullptr},
        {"2021/07/05 24:00:00 000", full, nullptr},
        {"", day, nullptr},
        {"0000/01/01", day, nullptr},
    };
    for (auto& c : cases) {
        auto time = DateTime::TryParseExact(c.text, c.pattern);
        EXPECT_EQ(time ? time->ToString(full) : "none", c.time ? c.time : "none") << c.text;
    }
    EXPECT_THROW(DateTime::ParseExact("soon", day), FormatException);
}

TEST(DateTime, TakesATimeOfDayAsToday) {
    // The pattern names no date, so the day comes from the clock, which must stand still for the
    // comparison.
    Clock::TakeOver(DateTime(2022, 3, 4, 5, 6, 7).Ticks());
    EXPECT_EQ(DateTime::ParseExact("20:30:00 000", "HH:mm:ss fff"), DateTime(2022, 3, 4, 20, 30));
    Clock::GiveBack();
}

TEST(TimeSpan, HasPartsAndTotals) {
    TimeSpan span = TimeSpan::FromHours(25.5);
    EXPECT_EQ(span.Days(), 1);
    EXPECT_EQ(span.Hours(), 1);
    EXPECT_EQ(span.Minutes(), 30);
    EXPECT_EQ(span.TotalMinutes(), 1530);
    // The parts of a negative span are negative too.
    EXPECT_EQ((-span).Hours(), -1);
    // 64 bits of ticks reach only about 10.7 million days.
    EXPECT_THROW(TimeSpan::FromDays(1e9), OverflowException);
    // The smallest value has no positive counterpart.
    EXPECT_THROW(TimeSpan(INT64_MIN).Duration(), OverflowException);
}

TEST(DateTime, IsWrittenByFormatPatterns) {
    DateTime noon(2021, 7, 5, 12, 5, 9);
    TimeSpan span = TimeSpan::FromSeconds(-3661.5);
    EXPECT_EQ(Format("{0:yyyy-MM-dd}\n{0:hh:mm} {0:H'h'}", noon), "2021-07-05\n12:05 12h");
    // Five past midnight: with "hh" the hour 0 of a time is written as 12.
    EXPECT_EQ(Format("{0:hh}", noon - TimeSpan::FromHours(12)), "12");
    // -3661.5 seconds are one hour, one minute and 1.5 seconds below zero. A pattern shows neither
    // sign nor fraction, while the plain form shows both and adds days only when there are some.
    EXPECT_EQ(Format("{0:hh\\:mm\\:ss} {0}", span), "01:01:01 -01:01:01.5000000");
    EXPECT_EQ(ToText(TimeSpan::FromDays(2)), "2.00:00:00");
    EXPECT_EQ(ToText(TimeSpan(INT64_MIN)), "-10675199.02:48:05.4775808");
}
