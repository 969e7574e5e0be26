// Text is UTF-8. Where a rule counts characters (name lengths, table columns) it counts UTF-16 units: one for
// nearly every character, two for the rare ones beyond U+FFFF such as emoji.
#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

size_t Utf16Length(std::string_view text);
// A character of which only one half lies in the range is left out. The range may reach past the end.
std::string Utf16Substring(std::string_view text, size_t start, size_t length = std::string::npos);
std::u16string ToUtf16(std::string_view text);
std::string ToUtf8(std::u16string_view text);
void AppendUtf8(std::string& text, char32_t character);
// Takes the first character off a text that isn't empty; bytes that are no UTF-8 give U+FFFD.
char32_t TakeCharacter(std::string_view& text);

// The pieces between the separators, empty ones included: always one more than there are separators.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
std::string Replace(std::string_view text, std::string_view from, std::string_view to);
// Without the white space at both ends, the wide space of Chinese and Japanese included.
std::string_view Trim(std::string_view text);

template <class Texts>
std::string Join(std::string_view separator, const Texts& texts) {
    std::string joined;
    for (bool first = true; std::string_view text : texts) {
        if (!std::exchange(first, false)) joined += separator;
        joined += text;
    }
    return joined;
}

// Only a to z change; all other characters stay.
std::string ToLower(std::string_view text);
std::string ToUpper(std::string_view text);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);
