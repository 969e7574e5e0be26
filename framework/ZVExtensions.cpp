/*
 * Turns numbers into short texts with a unit, cutting or rounding what does not fit.
 */
#include "framework/ZVExtensions.h"

#include "engine/core/Format.h"
#include "engine/core/Number.h"

namespace Zavel {

std::string ZVExtensions::ToPrettySize(int64_t value, int decimalPlaces) {
    static constexpr struct {
        int64_t size;
        const char* pattern;
    } units[] = {{OneTB, "{0}TB"}, {OneGB, "{0}GB"}, {OneMB, "{0}MB"}, {OneKB, "{0}KB"}};
    // The largest unit comes first, and rounding precedes the test: with one decimal, 1060 bytes
    // round to 1.0 KB, which is not above 1, so the text is "1060Byte".
    for (const auto& unit : units)
        if (double count = Round(double(value) / double(unit.size), decimalPlaces); count > 1)
            return Format(unit.pattern, count);
    return Format("{0}Byte", value);
}

std::string ZVExtensions::ToStringByAbbreviation(int64_t source) {
    if (source < 1'000) return ToText(source);
    // Integer division cuts: 1999 gives 1K.
    if (source < 1'000'000) return Format("{0}K", source / 1'000);
    if (source < 1'000'000'000) return Format("{0}M", source / 1'000'000);
    return "error";
}

}  // namespace Zavel
