// Fills in patterns that are chosen at run time, also from the game's texts:
//
//     Format("{0}/{1:00}  {2:P0}", 3, 7, 0.5f)  ->  "3/07  50%"
//
// A place is {index}, {index:pattern} or {index,width} (a negative width aligns left). Patterns for numbers:
// D2, F2, N0, P1, G, a picture such as 00, #,##0.#% and "plus;minus;zero", or the words "day|days", of which
// the first is for one; for dates and spans see DateTime.h. "{{" and "}}" are braces. A place without its value, or written wrongly, stays as it is.
//
// Numbers look the same on every machine. A float shows 7 digits, a double 15.
#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Value.h"

std::string Format(std::string_view pattern, std::span<const Value> values);

template <class... Args>
requires(!(std::convertible_to<const Args&, std::span<const Value>> || ...)) std::string
    Format(std::string_view pattern, const Args&... args) {
    return Format(pattern, std::span<const Value>(std::array<Value, sizeof...(Args)>{Value(args)...}));
}

// One value as text; none is empty.
std::string ToText(const Value& value, std::string_view pattern = {});
