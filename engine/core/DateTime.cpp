/*
 * Calculates with times and spans, writes them by patterns and reads times back. Walk splits a
 * pattern into runs of letters and literal characters; Write and TryParseExact both go through it,
 * so they agree on quotes and escapes. Dates become ticks in TicksOf, which checks them, and
 * Calendar turns ticks back into year, month and day.
 */
#include "engine/core/DateTime.h"

#include <array>
#include <charconv>
#include <chrono>

#include "engine/core/Clock.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"

using std::chrono::sys_days;
using std::chrono::year_month_day;

// Days from the first day of year 1 to the first of 1970, as std::chrono counts from the latter.
static constexpr int64_t kDaysTo1970 = 719'162;

static year_month_day Calendar(int64_t ticks) {
    return sys_days(std::chrono::days(ticks / TimeSpan::kDay - kDaysTo1970));
}

// Walks a pattern: letters(letter, count) for each run of one of its letters, literal(character) for all
// else. Ends early when one of them gives false.
template <class Letters, class Literal>
static bool Walk(std::string_view pattern, Letters letters, Literal literal) {
    char quote = 0;
    for (size_t i = 0; i < pattern.size(); ++i) {
        char c = pattern[i];
        bool escaped = !quote && c == '\\' && i + 1 < pattern.size();
        // Within quotes only the same kind of quote ends them; the other kind and a backslash are
        // literal there.
        if (quote ? c == quote : c == '\'' || c == '"') {
            quote = quote ? 0 : c;
        } else if (quote || escaped || std::string_view("yMdHhmsf").find(c) == std::string_view::npos) {
            if (!literal(escaped ? pattern[++i] : c)) return false;
        } else {
            size_t end = std::min(pattern.find_first_not_of(c, i), pattern.size());
            if (!letters(c, int(end - i))) return false;
            // The loop's own step then lands on the first character after the run: "yyyy-" calls
            // letters('y', 4) once and goes on at the hyphen.
            i = end - 1;
        }
    }
    return true;
}

// Ticks in the last of so many digits behind the seconds, at most 7.
static int64_t FractionUnit(int digits) {
    // Three digits give 10,000 ticks, a millisecond; from seven digits on it stays at 1, so nobody
    // divides by 0.
    int64_t unit = TimeSpan::kSecond;
    while (digits-- > 0 && unit > 1) unit /= 10;
    return unit;
}

template <class Part>
static std::string Write(std::string_view pattern, Part part) {
    std::string text;
    Walk(
        pattern,
        [&](char letter, int count) {
            std::string number = std::to_string(part(letter, count));
            // Fills up with zeros but never cuts: 5 for "dd" is "05", and 123 for "dd" stays
            // "123".
            text.append(std::max(0, count - int(number.size())), '0') += number;
            return true;
        },
        [&](char c) { return text += c, true; });
    return text;
}

// ---------------------------------------------------------------- TimeSpan

TimeSpan TimeSpan::Of(double count, int64_t unit) { return TimeSpan(Convert<int64_t>(count * double(unit))); }

TimeSpan TimeSpan::operator+(TimeSpan o) const {
    int64_t sum;
    // Signed overflow is undefined in C++, so it has to be caught in the addition itself and not
    // by looking at the sum.
    if (__builtin_add_overflow(_ticks, o._ticks, &sum)) throw OverflowException("time span out of range");
    return TimeSpan(sum);
}

TimeSpan TimeSpan::operator-(TimeSpan o) const {
    int64_t difference;
    if (__builtin_sub_overflow(_ticks, o._ticks, &difference))
        throw OverflowException("time span out of range");
    return TimeSpan(difference);
}

std::string TimeSpan::ToString(std::string_view pattern) const {
    if (pattern.empty()) {
        // The sign is written here because the patterns below use absolute values. A span of minus
        // 25 hours becomes "-1.01:00:00"; days and fraction appear only when they aren't 0.
        std::string text = _ticks < 0 ? "-" : "";
        if (Days()) text += ToString("d.");
        return text + ToString(_ticks % kSecond ? "hh:mm:ss.fffffff" : "hh:mm:ss");
    }
    return Write(pattern, [this](char letter, int count) -> int64_t {
        switch (letter) {
            case 'd':
                return std::abs(Days());
            case 'H':
            case 'h':
                return std::abs(Hours());
            case 'm':
                return std::abs(Minutes());
            case 's':
                return std::abs(Seconds());
            case 'f':
                // Further digits are cut off, not rounded: 1.239 seconds with "ff" gives "23".
                return std::abs(_ticks % kSecond) / FractionUnit(count);
            default:
                return 0;
        }
    });
}

// ---------------------------------------------------------------- DateTime

DateTime DateTime::operator+(TimeSpan span) const {
    int64_t ticks = (TimeSpan(_ticks) + span).Ticks();
    // Must be checked before the constructor, which would quietly turn a number out of range into
    // the first of all times.
    if (!IsTime(ticks)) throw ArgumentOutOfRangeException("time");
    return DateTime(ticks);
}

// Year, month, day, hour, minute, second, and ticks within the second.
using Parts = std::array<int, 7>;

static std::optional<int64_t> TicksOf(const Parts& parts) {
    auto [year, month, day, hour, minute, second, fraction] = parts;
    auto within = [](int part, int least, int end) { return part >= least && part < end; };
    // The ranges come before the chrono types, whose month and day hold only small numbers and
    // could take a large one for another. A day that its month lacks, such as 30 February, is left
    // to date.ok().
    if (!within(year, 1, 10000) || !within(month, 1, 13) || !within(day, 1, 32) || !within(hour, 0, 24) ||
        !within(minute, 0, 60) || !within(second, 0, 60) || !within(fraction, 0, TimeSpan::kSecond))
        return std::nullopt;
    year_month_day date{std::chrono::year(year), std::chrono::month(month), std::chrono::day(day)};
    if (!date.ok()) return std::nullopt;
    return (sys_days(date).time_since_epoch().count() + kDaysTo1970) * TimeSpan::kDay +
           hour * TimeSpan::kHour + minute * TimeSpan::kMinute + second * TimeSpan::kSecond + fraction;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
    auto ticks = TicksOf({year, month, day, hour, minute, second, 0});
    if (!ticks) throw ArgumentOutOfRangeException("date");
    _ticks = *ticks;
}

DateTime DateTime::Now() { return DateTime(Clock::CalendarTicks()); }

// 1970 in UTC began here.
static DateTime UnixStart() { return DateTime(1970, 1, 1, 8); }

DateTime DateTime::FromUnixSeconds(int64_t seconds) {
    return UnixStart() + TimeSpan::FromSeconds(double(seconds));
}

// The division cuts towards zero, so half a second before 1970 also gives 0.
int64_t DateTime::ToUnixSeconds() const { return (*this - UnixStart()).Ticks() / TimeSpan::kSecond; }

DateTime DateTime::Local() const {
    // The default time stays as it is; moved to a zone west of UTC+8 it would fall before year 1
    // and raise an exception.
    if (*this == DateTime()) return *this;
    std::time_t seconds = ToUnixSeconds();
    std::tm parts{};
    localtime_r(&seconds, &parts);
    // The offset is that of this very moment, daylight saving included. On a device at UTC+9 it is
    // 32,400 seconds, so the result is one hour later.
    return *this + TimeSpan::FromSeconds(double(parts.tm_gmtoff)) - TimeSpan::FromHours(8);
}

int DateTime::Year() const { return int(Calendar(_ticks).year()); }
int DateTime::Month() const { return int(unsigned(Calendar(_ticks).month())); }
int DateTime::Day() const { return int(unsigned(Calendar(_ticks).day())); }

std::string DateTime::ToString(std::string_view pattern) const {
    if (pattern.empty()) return ToString();
    return Write(pattern, [this](char letter, int count) -> int64_t {
        switch (letter) {
            case 'y':
                // "yyyy" writes 2024, "yy" writes 24.
                return count > 2 ? Year() : Year() % 100;
            case 'M':
                return Month();
            case 'd':
                return Day();
            case 'H':
                return Hour();
            case 'h':
                // Hour 0 gives 12, hour 12 stays 12 and hour 13 gives 1.
                return (Hour() + 11) % 12 + 1;
            case 'm':
                return Minute();
            case 's':
                return Second();
            default:
                return _ticks % TimeSpan::kSecond / FractionUnit(count);
        }
    });
}

std::optional<DateTime> DateTime::TryParseExact(std::string_view text, std::string_view pattern) {
    // Parts that the pattern doesn't name keep these values: "yyyy-MM" gives the first of the
    // month at midnight.
    Parts parts = {1, 1, 1};
    if (pattern.find_first_of("yMd") == pattern.npos) {
        DateTime today = Today();
        parts = {today.Year(), today.Month(), today.Day()};
    }
    text = Trim(text);
    auto number = [&](char letter, int count) {
        text = Trim(text);
        // The letters stand in the order of Parts, so the position is the index. The 12-hour h
        // isn't among them, so a pattern with it matches no text.
        size_t part = std::string_view("yMdHmsf").find(letter);
        // A single letter takes one or two digits, a run exactly as many as it is long.
        size_t digits = std::min(text.find_first_not_of("0123456789"), text.size());
        // Digits beyond the run are left for the next part: "HHmm" reads "0930" as 9 and 30.
        digits = std::min<size_t>(digits, count == 1 && letter != 'f' ? 2 : count);
        // More than seven digits are refused, which also keeps the number within an int.
        if (part == std::string_view::npos || digits < size_t(count) || count > 7) return false;
        std::from_chars(text.data(), text.data() + digits, parts[part]);
        // "250" for "fff" becomes 250 * 10,000 ticks, a quarter of a second.
        if (letter == 'f') parts[part] *= int(FractionUnit(count));
        text.remove_prefix(digits);
        return true;
    };
    auto literal = [&](char c) {
        // Not for a literal space, since trimming would take away the very space that has to
        // match. Further spaces are dropped by the next part.
        if (c != ' ') text = Trim(text);
        if (!text.starts_with(c)) return false;
        text.remove_prefix(1);
        return true;
    };
    // The pattern must be walked to its end and the text used up; anything left over is a
    // mismatch.
    if (!Walk(pattern, number, literal) || !text.empty()) return std::nullopt;
    auto ticks = TicksOf(parts);
    return ticks ? std::optional(DateTime(*ticks)) : std::nullopt;
}

DateTime DateTime::ParseExact(std::string_view text, std::string_view pattern) {
    if (auto time = TryParseExact(text, pattern)) return *time;
    throw FormatException("no time of the form " + std::string(pattern) + ": " + std::string(text));
}
