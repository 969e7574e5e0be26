// How screens write counts, and which texts players may write.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace KivoExtension {

// 99999, then 100K.
std::string CountFormat(int64_t count);
bool IsIntegerFloor(double value);

// A name has letters and digits only.
enum class AvailableStringPattern { Content, Name };
extern const char *const NameAvailableStringPattern, *const ContentAvailableStringPattern;
bool IsAvailableString(std::string_view text, AvailableStringPattern pattern,
                       bool ignoreNullOrWhiteSpace = false);

}  // namespace KivoExtension
