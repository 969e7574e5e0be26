// Regular expressions over whole characters: ranges may be of any script, and \u4e00 names a character.
// Groups may have names: (?<name>...). Compile once and keep; a Regex may be used by several threads.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct pcre2_real_code_8;

class Regex {
public:
    enum Lines { WholeText, EachLine };  // what ^ and $ stand for the ends of

    // Raises ArgumentException, which tells the place, when the pattern is none.
    explicit Regex(std::string_view pattern, Lines lines = WholeText);

    class Match {
    public:
        // 0 is the whole match; a group that took no part is empty. KeyNotFoundException for an unknown one.
        const std::string& operator[](int group) const;
        const std::string& operator[](const char* name) const;

    private:
        friend class Regex;
        std::shared_ptr<const pcre2_real_code_8> _code;
        std::vector<std::string> _groups;
    };

    bool IsMatch(std::string_view text) const;
    std::vector<Match> Matches(std::string_view text) const;
    // The pieces between the matches.
    std::vector<std::string> Split(std::string_view text) const;

private:
    // Calls found(groups) for each match, the groups as pairs of byte positions, until it gives false.
    template <class Found>
    void Search(std::string_view text, Found found) const;
    std::shared_ptr<const pcre2_real_code_8> _code;
};
