// A line that appears letter by letter. Those to come are clear but have their places, so that no word jumps.
#pragma once

#include "engine/core/Text.h"

inline std::string TypedLine(std::string_view line, size_t letters) {
    letters = std::min(letters, Utf16Length(line));
    std::string shown = Utf16Substring(line, 0, letters);
    return shown + "<color=#FFFFFF00>" + std::string(line.substr(shown.size())) + "</color>";
}
