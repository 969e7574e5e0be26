/*
 * Reads and writes UTF-8 by hand and offers the common operations on strings. TakeCharacter takes
 * one character off the front of a view and AppendUtf8 writes one to a string; counting, cutting
 * and the UTF-16 conversions are loops around one or both. Broken input turns into U+FFFD instead
 * of raising an error. Splitting, trimming and changing case work on plain bytes.
 */
#include "engine/core/Text.h"

#include <algorithm>

#include "engine/core/Errors.h"

static constexpr char32_t kBroken = 0xFFFD;

char32_t TakeCharacter(std::string_view& text) {
    auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0u; };
    uint32_t first = byte(0);
    // The leading bits tell the length: 0xE4 >> 4 is 14, so three bytes. A byte that can't begin a
    // character gives 0.
    size_t length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
    char32_t character = length == 1 ? first : first & (0x7F >> length);
    for (size_t i = 1; i < length; ++i) {
        // Past the end byte() gives 0, which is no continuation byte, so a character cut short
        // fails here too. Length 0 also ends the loop.
        if (byte(i) >> 6 != 2) length = 0;
        character = character << 6 | (byte(i) & 0x3F);
    }
    constexpr char32_t least[] = {0, 0, 0x80, 0x800, 0x10000};
    // Refuses forms longer than needed (C0 80 would give 0, below 0x80), values past U+10FFFF and
    // surrogates, whose upper bits are 0x1B.
    bool valid = length > 0 && character >= least[length] && character < 0x110000 && character >> 11 != 0x1B;
    // Only one byte goes when it is broken, so that a good character behind it survives: E4 41
    // gives U+FFFD, then A.
    text.remove_prefix(valid ? length : 1);
    return valid ? character : kBroken;
}

void AppendUtf8(std::string& text, char32_t c) {
    auto tail = [&](int shift) { text += char(0x80 | (c >> shift & 0x3F)); };
    if (c < 0x80) {
        text += char(c);
    } else if (c < 0x800) {
        text += char(0xC0 | c >> 6), tail(0);
    } else if (c < 0x10000) {
        text += char(0xE0 | c >> 12), tail(6), tail(0);
    } else {
        text += char(0xF0 | c >> 18), tail(12), tail(6), tail(0);
    }
}

size_t Utf16Length(std::string_view text) {
    size_t length = 0;
    while (!text.empty()) length += TakeCharacter(text) > 0xFFFF ? 2 : 1;
    return length;
}

std::string Utf16Substring(std::string_view text, size_t start, size_t length) {
    // With a length of npos the sum would wrap round.
    size_t end = length > std::string::npos - start ? std::string::npos : start + length;
    std::string part;
    for (size_t at = 0; !text.empty() && at < end;) {
        char32_t character = TakeCharacter(text);
        size_t next = at + (character > 0xFFFF ? 2 : 1);
        if (at >= start && next <= end) AppendUtf8(part, character);
        at = next;
    }
    return part;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string units;
    while (!text.empty()) {
        char32_t character = TakeCharacter(text);
        if (character > 0xFFFF) {
            // 0xD7C0 is 0xD800 less 0x10000 >> 10: U+1F600 gives D7C0 + 7D = D83D, then DE00.
            units += char16_t(0xD7C0 + (character >> 10));
            units += char16_t(0xDC00 | (character & 0x3FF));
        } else {
            units += char16_t(character);
        }
    }
    return units;
}

std::string ToUtf8(std::u16string_view units) {
    std::string text;
    for (size_t i = 0; i < units.size(); ++i) {
        char32_t character = units[i];
        // A high half pairs only with a low half right behind it, which ++i then skips. A half
        // left alone becomes U+FFFD below.
        if (character >> 10 == 0x36 && i + 1 < units.size() && units[i + 1] >> 10 == 0x37)
            character = 0x10000 + ((character & 0x3FF) << 10) + (units[++i] & 0x3FF);
        AppendUtf8(text, character >> 11 == 0x1B ? kBroken : character);
    }
    return text;
}

std::vector<std::string> Split(std::string_view text, std::string_view separator) {
    // An empty separator would be found at 0 for ever.
    if (separator.empty()) throw ArgumentException("no separator", "separator");
    std::vector<std::string> pieces;
    for (size_t at; (at = text.find(separator)) != text.npos; text.remove_prefix(at + separator.size()))
        pieces.emplace_back(text.substr(0, at));
    pieces.emplace_back(text);
    return pieces;
}

std::string Replace(std::string_view text, std::string_view from, std::string_view to) {
    return Join(to, Split(text, from));
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view spaces[] = {" ", "\t", "\n", "\r", "\v", "\f", "\u3000", "\u00A0", "\uFEFF"};
    // Another round after each find, since taking off one kind may bare another, such as a tab
    // behind a blank.
    for (bool found = true; std::exchange(found, false);)
        for (std::string_view space : spaces) {
            if (text.starts_with(space)) text.remove_prefix(space.size()), found = true;
            if (text.ends_with(space)) text.remove_suffix(space.size()), found = true;
        }
    return text;
}

static char Lower(char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; }
static char Upper(char c) { return c >= 'a' && c <= 'z' ? char(c - 32) : c; }

std::string ToLower(std::string_view text) {
    std::string lower(text);
    std::transform(lower.begin(), lower.end(), lower.begin(), Lower);
    return lower;
}

std::string ToUpper(std::string_view text) {
    std::string upper(text);
    std::transform(upper.begin(), upper.end(), upper.begin(), Upper);
    return upper;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](char x, char y) { return Lower(x) == Lower(y); });
}
