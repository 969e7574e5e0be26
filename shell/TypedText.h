// Words that appear letter by letter. Those still to come hold their places unseen, so that nothing moves and
// no word jumps to the next line while it is read.
#pragma once

#include <string>
#include <string_view>

#include "engine/core/Text.h"

// For plain words, without tags.
inline std::string TypedText(std::string_view text, size_t shown) {
    std::string told = Utf16Substring(text, 0, shown);
    if (told.size() == text.size()) return told;
    return told + "<color=#00000000>" + std::string(text.substr(told.size())) + "</color>";
}
