/*
 * Parse and TryParse share Read, which trims the text, checks its first character and leaves the
 * digits to std::from_chars. Read reports a std::errc; Parse turns it into an exception, TryParse
 * into nullopt. Round scales, rounds and scales back.
 */
#include "engine/core/Number.h"

#include <cctype>
#include <charconv>
#include <string>

#include "engine/core/Text.h"

// Tells underflow from overflow, as from_chars reports both alike: 1e-400 is tiny, 1e400 is not.
// Read asks only once the whole text has matched, so something follows the "e".
static bool IsTiny(std::string_view number) {
    size_t exponent = number.find_first_of("eE");
    return exponent == number.npos ? number[0] == '0' || number[0] == '.' : number[exponent + 1] == '-';
}

template <class T>
static std::errc Read(std::string_view text, T& value) {
    text = Trim(text);
    // from_chars takes no plus. After one, a minus stays in digits and fails the check, so "+-5"
    // is refused.
    bool signedPlus = text.starts_with('+');
    if (signedPlus) text.remove_prefix(1);
    std::string_view digits = text.substr(text.starts_with('-') && !signedPlus);
    // Also keeps out "nan" and "inf", which are numbers to the library.
    if (digits.empty() || !(std::isdigit(uint8_t(digits[0])) || digits[0] == '.'))
        return std::errc::invalid_argument;

    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Comes before the range check, so a long number with letters behind it is a format error, as
    // is "1.5" for an integer.
    if (end != text.data() + text.size()) return std::errc::invalid_argument;
    if (std::floating_point<T> && error == std::errc::result_out_of_range && IsTiny(digits)) {
        value = 0;
        return {};
    }
    return error;
}

template <class T>
T Parse(std::string_view text) {
    T value{};
    std::errc error = Read(text, value);
    if (error == std::errc::result_out_of_range)
        throw OverflowException("number out of range: " + std::string(text));
    if (error != std::errc()) throw FormatException("not a number: " + std::string(text));
    return value;
}

template <class T>
std::optional<T> TryParse(std::string_view text) {
    T value{};
    if (Read(text, value) != std::errc()) return std::nullopt;
    return value;
}

#define PARSABLE(type)                           \
    template type Parse<type>(std::string_view); \
    template std::optional<type> TryParse<type>(std::string_view);
PARSABLE(int32_t)
PARSABLE(int64_t)
PARSABLE(float)
PARSABLE(double)

double Round(double value, int decimals, Halves halves) {
    double scale = std::pow(10.0, decimals), scaled = value * scale;
    // Scaling a huge value may overflow; it has no decimals to lose and returns unchanged.
    if (!std::isfinite(scaled)) return value;
    return (halves == Halves::ToEven ? std::nearbyint(scaled) : std::round(scaled)) / scale;
}
