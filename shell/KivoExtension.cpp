/*
 * Shortens counts for display and checks that a text is made up only of permitted characters. The
 * check joins the result of SelectDisableText, an optional test for blank text and one of two
 * patterns that must match the whole text.
 */
#include "shell/KivoExtension.h"

#include "data/tables/Texts.h"
#include "engine/core/Errors.h"
#include "engine/core/Format.h"
#include "engine/core/Regex.h"
#include "engine/core/Text.h"

// Whole-number division drops the rest: 99999 is written out, 100000 gives 100K and 123999 gives
// 123K. Negative counts are never shortened.
std::string KivoExtension::CountFormat(int64_t count) {
    return count <= 99'999 ? Format("{0}", count) : Format("{0}{1}", count / 1000, "K");
}
bool KivoExtension::IsIntegerFloor(double value) { return std::floor(value) == value; }

#define NAME_CHARACTERS "0-9A-Za-z\\u3005\\u3007\\u3040-\\u30FF\\u4E00-\\u9FFF"
// The star lets an empty text match, so refusing blank ones is left to IsAvailableString.
const char* const KivoExtension::NameAvailableStringPattern = "\\A[" NAME_CHARACTERS "]*\\z";
// With punctuation, wide forms too.
const char* const KivoExtension::ContentAvailableStringPattern =
    "\\A[" NAME_CHARACTERS
    "\\u0020-\\u002F\\u003A-\\u0040\\u005B-\\u0060\\u007B-\\u007E\\u2026\\uFF01-\\uFF5E\\u3000-\\u303F]*\\z";
#undef NAME_CHARACTERS

bool KivoExtension::IsAvailableString(std::string_view text, AvailableStringPattern pattern,
                                      bool ignoreNullOrWhiteSpace) {
    // Static, so both expressions are built once, at the first call.
    static const Regex name(NameAvailableStringPattern), content(ContentAvailableStringPattern);
    if (pattern != AvailableStringPattern::Name && pattern != AvailableStringPattern::Content)
        throw ArgumentOutOfRangeException("pattern");
    // Expressions pass over bytes that are no UTF-8; here those become a character that is refused.
    std::string written = ToUtf8(ToUtf16(text));
    return SelectDisableText(text) && (ignoreNullOrWhiteSpace || !Trim(text).empty()) &&
           (pattern == AvailableStringPattern::Name ? name : content).IsMatch(written);
}
