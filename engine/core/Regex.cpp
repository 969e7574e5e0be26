/*
 * Wraps PCRE2: the constructor compiles the pattern, and Search walks the matches for IsMatch,
 * Matches and Split, which differ only in the callback they hand it. Positions are byte offsets
 * into the text. The compiled code is shared with each Match, which needs it to look up groups by
 * name and may outlive the Regex.
 */
#include "engine/core/Regex.h"

#include <span>

#define PCRE2_CODE_UNIT_WIDTH 8
#include <pcre2.h>

#include "engine/core/Errors.h"
#include "engine/core/Text.h"

static std::string ErrorText(int error) {
    char text[200] = "";
    pcre2_get_error_message(error, reinterpret_cast<PCRE2_UCHAR*>(text), sizeof text);
    return text;
}

Regex::Regex(std::string_view pattern, Lines lines) {
    uint32_t options = PCRE2_UTF | PCRE2_UCP | PCRE2_ALT_BSUX | PCRE2_MATCH_INVALID_UTF;
    if (lines == EachLine) options |= PCRE2_MULTILINE;
    int error = 0;
    size_t at = 0;
    auto* code = pcre2_compile(PCRE2_SPTR(pattern.data()), pattern.size(), options, &error, &at, nullptr);
    if (!code)
        throw ArgumentException(
            ErrorText(error) + " at " + std::to_string(at) + " of " + std::string(pattern), "pattern");
    _code.reset(code, pcre2_code_free);
}

template <class Found>
void Regex::Search(std::string_view text, Found found) const {
    // Made anew for each search, since matching writes to it; the compiled code is only read, so
    // threads can share it.
    std::unique_ptr<pcre2_match_data, void (*)(pcre2_match_data*)> match(
        pcre2_match_data_create_from_pattern(_code.get(), nullptr), pcre2_match_data_free);
    const size_t* ends = pcre2_get_ovector_pointer(match.get());
    // The end itself is a valid start, as an empty match may lie there: "x*" on "ab" matches at 0,
    // 1 and 2.
    for (size_t start = 0; start <= text.size();) {
        int count =
            pcre2_match(_code.get(), PCRE2_SPTR(text.data()), text.size(), start, 0, match.get(), nullptr);
        if (count == PCRE2_ERROR_NOMATCH) return;
        if (count < 0) throw InvalidOperationException(ErrorText(count));
        // Passes all groups of the pattern, not just the first count; those that took no part are
        // PCRE2_UNSET.
        if (!found(std::span(ends, 2 * pcre2_get_ovector_count(match.get())))) return;
        start = ends[1];
        if (ends[0] != ends[1]) continue;
        // An empty match is found once; the search goes on behind the next character.
        std::string_view rest = text.substr(start);
        if (rest.empty()) return;
        TakeCharacter(rest);
        start = text.size() - rest.size();
    }
}

bool Regex::IsMatch(std::string_view text) const {
    bool any = false;
    Search(text, [&](auto) {
        any = true;
        return false;
    });
    return any;
}

std::vector<Regex::Match> Regex::Matches(std::string_view text) const {
    std::vector<Match> matches;
    Search(text, [&](auto ends) {
        Match& match = matches.emplace_back();
        match._code = _code;
        // Copies the groups, so a Match doesn't depend on the text staying in memory.
        for (size_t i = 0; i < ends.size(); i += 2)
            match._groups.emplace_back(ends[i] == PCRE2_UNSET ? ""
                                                              : text.substr(ends[i], ends[i + 1] - ends[i]));
        return true;
    });
    return matches;
}

// Gives one piece more than there are matches: "a,b," split at "," is "a", "b" and "", and text
// without a match comes back whole.
std::vector<std::string> Regex::Split(std::string_view text) const {
    std::vector<std::string> pieces;
    size_t start = 0;
    Search(text, [&](auto ends) {
        pieces.emplace_back(text.substr(start, ends[0] - start));
        start = ends[1];
        return true;
    });
    pieces.emplace_back(text.substr(start));
    return pieces;
}

const std::string& Regex::Match::operator[](int group) const {
    if (group < 0 || size_t(group) >= _groups.size()) throw KeyNotFoundException("no such group");
    return _groups[size_t(group)];
}

const std::string& Regex::Match::operator[](const char* name) const {
    // An unknown name yields a negative error code, which the lookup by number refuses with
    // KeyNotFoundException.
    return (*this)[pcre2_substring_number_from_name(_code.get(), PCRE2_SPTR(name))];
}
