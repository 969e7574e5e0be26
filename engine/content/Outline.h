// Reads indented text, the form of screens, styles, models, clips and effects:
//
//     # a comment
//     column _list padding=32 gap=16
//         text _title style=title text="Two words"
//             color=#FFEEDD size=40
//
// Words come first, then settings; a line that begins with a setting goes on with the line it is indented
// under. Every item remembers its line for messages.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct Outline {
    struct Setting {
        std::string name, value;
        int line = 0;
        bool quoted = false;
    };
    std::vector<std::string> words;
    std::vector<Setting> settings;
    std::vector<Outline> items;  // indented under this one
    int line = 0;

    std::string Word(size_t index) const { return index < words.size() ? words[index] : std::string(); }

    // The whole file as the items of one nameless item. Raises FormatException with "file:line: ...".
    static Outline Parse(std::string_view text, const std::string& file);
};
