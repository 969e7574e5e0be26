// Points in time and lengths of time, in ticks of 100 ns. Points count from the start of year 1 to the end of
// year 9999 and carry no zone: the game's clock and all its dates are UTC+8.
//
// Patterns: yyyy MM dd HH mm ss fff, hh for the 12-hour clock; anything else stands for itself, a letter
// after a backslash or in quotes. For spans dd, hh, mm and ss are the parts of the span: "hh\:mm\:ss".
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/core/Errors.h"

class TimeSpan {
public:
    static constexpr int64_t kMillisecond = 10'000, kSecond = 1000 * kMillisecond, kMinute = 60 * kSecond,
                             kHour = 60 * kMinute, kDay = 24 * kHour;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(int64_t ticks) : _ticks(ticks) {}
    static TimeSpan FromDays(double days) { return Of(days, kDay); }
    static TimeSpan FromHours(double hours) { return Of(hours, kHour); }
    static TimeSpan FromMinutes(double minutes) { return Of(minutes, kMinute); }
    static TimeSpan FromSeconds(double seconds) { return Of(seconds, kSecond); }
    static TimeSpan FromMilliseconds(double milliseconds) { return Of(milliseconds, kMillisecond); }

    constexpr int64_t Ticks() const { return _ticks; }
    // The parts: 25 hours are 1 day and 1 hour. All are negative in a negative span.
    constexpr int Days() const { return int(_ticks / kDay); }
    constexpr int Hours() const { return int(_ticks / kHour % 24); }
    constexpr int Minutes() const { return int(_ticks / kMinute % 60); }
    constexpr int Seconds() const { return int(_ticks / kSecond % 60); }
    constexpr int Milliseconds() const { return int(_ticks / kMillisecond % 1000); }
    // The whole span in one unit.
    constexpr double TotalHours() const { return double(_ticks) / kHour; }
    constexpr double TotalMinutes() const { return double(_ticks) / kMinute; }
    constexpr double TotalSeconds() const { return double(_ticks) / kSecond; }
    constexpr double TotalMilliseconds() const { return double(_ticks) / kMillisecond; }

    TimeSpan operator+(TimeSpan o) const;  // OverflowException beyond 29,000 years
    TimeSpan operator-(TimeSpan o) const;
    TimeSpan operator-() const { return TimeSpan() - *this; }
    TimeSpan Duration() const { return _ticks < 0 ? -*this : *this; }  // without its sign
    TimeSpan& operator+=(TimeSpan o) { return *this = *this + o; }
    TimeSpan& operator-=(TimeSpan o) { return *this = *this - o; }
    constexpr auto operator<=>(const TimeSpan&) const = default;

    // Without a pattern [-][d.]hh:mm:ss[.fffffff]. Patterns write no sign.
    std::string ToString(std::string_view pattern = {}) const;

private:
    static TimeSpan Of(double count, int64_t unit);
    int64_t _ticks = 0;
};

class DateTime {
public:
    constexpr DateTime() = default;
    // Answers and files may hold any number: one that is no time makes the first of all.
    constexpr explicit DateTime(int64_t ticks) : _ticks(IsTime(ticks) ? ticks : 0) {}
    static constexpr bool IsTime(int64_t ticks) { return ticks >= 0 && ticks < kEnd; }
    // ArgumentOutOfRangeException when there is no such time, here and where a span is added.
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    static DateTime Now();  // by the Clock
    static DateTime Today() { return Now().Date(); }
    // Seconds since 1970 in UTC, as other systems count; the result is UTC+8 like all.
    static DateTime FromUnixSeconds(int64_t seconds);
    int64_t ToUnixSeconds() const;
    // What the device's own clock shows at that moment: for times of day that players read, and for their
    // day.
    DateTime Local() const;

    constexpr int64_t Ticks() const { return _ticks; }
    int Year() const;
    int Month() const;
    int Day() const;
    constexpr int Hour() const { return TimeOfDay().Hours(); }
    constexpr int Minute() const { return TimeOfDay().Minutes(); }
    constexpr int Second() const { return TimeOfDay().Seconds(); }
    constexpr int DayOfWeek() const { return int((_ticks / TimeSpan::kDay + 1) % 7); }  // 0 is Sunday
    constexpr TimeSpan TimeOfDay() const { return TimeSpan(_ticks % TimeSpan::kDay); }
    DateTime Date() const { return *this - TimeOfDay(); }

    DateTime operator+(TimeSpan span) const;
    DateTime operator-(TimeSpan span) const { return *this + -span; }
    constexpr TimeSpan operator-(DateTime o) const { return TimeSpan(_ticks - o._ticks); }
    DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
    DateTime& operator-=(TimeSpan span) { return *this = *this - span; }
    constexpr auto operator<=>(const DateTime&) const = default;

    std::string ToString(std::string_view pattern = "yyyy/MM/dd HH:mm:ss") const;
    // The text must follow the pattern digit by digit; more white space around its parts is ignored. A
    // pattern without a date means that time today. ParseExact raises FormatException.
    static std::optional<DateTime> TryParseExact(std::string_view text, std::string_view pattern);
    static DateTime ParseExact(std::string_view text, std::string_view pattern);

private:
    static constexpr int64_t kEnd = 3'652'059 * TimeSpan::kDay;
    int64_t _ticks = 0;
};
