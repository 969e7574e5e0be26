// Numbers from text, rounding, and conversions that never wrap round. Nothing here depends on the machine's
// language settings.
#pragma once

#include <algorithm>
#include <cmath>
#include <concepts>
#include <cstdint>
#include <optional>
#include <string_view>
#include <utility>

#include "engine/core/Errors.h"

// The whole text is one decimal number; spaces around it and a sign are allowed. T is int32_t, int64_t,
// float or double. Parse raises FormatException for other text and OverflowException when T can't hold it.
template <class T>
T Parse(std::string_view text);
template <class T>
std::optional<T> TryParse(std::string_view text);

// To the nearest, a half to the even neighbour: 2.5 gives 2, 3.5 gives 4.
inline double Round(double value) { return std::nearbyint(value); }
enum class Halves { ToEven, AwayFromZero };
double Round(double value, int decimals, Halves halves = Halves::ToEven);

// The same number as another type, fractions rounded as above; OverflowException when it doesn't fit.
template <std::integral To, std::integral From>
To Convert(From value) {
    if (!std::in_range<To>(value)) throw OverflowException("number out of range");
    return To(value);
}
// The nearest number that 32 bits hold: counts and battle powers end there, as requests carry no more.
constexpr int32_t Narrow(int64_t value) { return int32_t(std::clamp<int64_t>(value, INT32_MIN, INT32_MAX)); }
template <std::integral To, std::floating_point From>
std::optional<To> TryConvert(From value) {
    double whole = Round(value);
    // The limits of 64 bits are no doubles themselves, but the powers of two beside them are.
    constexpr double end = 2.0 * double(uint64_t(1) << (sizeof(To) * 8 - 1 - std::signed_integral<To>));
    if (!(whole >= (std::signed_integral<To> ? -end : 0) && whole < end)) return std::nullopt;
    return To(whole);
}
template <std::integral To, std::floating_point From>
To Convert(From value) {
    if (auto whole = TryConvert<To>(value)) return *whole;
    throw OverflowException("number out of range");
}
