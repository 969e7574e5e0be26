/*
 * Turns indented text into a tree of items. Parse cuts the text into lines and finds by the indent
 * which earlier item a line belongs to; a LineReader then splits the line into words and settings.
 * Errors of both carry the file and the line number.
 */
#include "engine/content/Outline.h"

#include "engine/core/Errors.h"

namespace {

// _rest is the unread end of one line, and what is read comes off its front. It views the caller's
// text and _file is a reference, so a reader must not outlive either.
class LineReader {
public:
    LineReader(std::string_view line, int number, const std::string& file)
        : _rest(line), _number(number), _file(file) {}

    // Adds what the line says to an item.
    void Read(Outline& item) {
        while (SkipSpace()) {
            std::string word = ReadUntil(" =");
            if (!_rest.starts_with('=')) {
                if (!item.settings.empty() && item.settings.back().line == _number)
                    Fail("\"" + word + "\" stands after a setting; put texts of several words in quotes");
                item.words.push_back(std::move(word));
                continue;
            }
            _rest.remove_prefix(1);
            bool quoted = _rest.starts_with('"');
            item.settings.push_back(
                {std::move(word), quoted ? ReadQuoted() : ReadUntil(" "), _number, quoted});
        }
    }

private:
    [[noreturn]] void Fail(const std::string& text) const {
        throw FormatException(_file + ":" + std::to_string(_number) + ": " + text);
    }
    bool SkipSpace() {
        _rest.remove_prefix(std::min(_rest.find_first_not_of(' '), _rest.size()));
        // A # begins a comment only where a word or setting could begin; in color=#FFEEDD it is
        // read as part of the value.
        return !_rest.empty() && _rest[0] != '#';
    }
    std::string ReadUntil(const char* ends) {
        std::string_view word = _rest.substr(0, _rest.find_first_of(ends));
        _rest.remove_prefix(word.size());
        return std::string(word);
    }
    std::string ReadQuoted() {
        std::string text;
        for (size_t i = 1; i < _rest.size(); ++i) {
            if (_rest[i] == '"') {
                _rest.remove_prefix(i + 1);
                return text;
            }
            // \n becomes a line break; any other character after a backslash stands for itself, so
            // \" doesn't end the text.
            if (_rest[i] == '\\' && i + 1 < _rest.size())
                text += _rest[++i] == 'n' ? '\n' : _rest[i];
            else
                text += _rest[i];
        }
        Fail("the quote has no end");
    }

    std::string_view _rest;
    int _number;
    const std::string& _file;
};

}  // namespace

Outline Outline::Parse(std::string_view text, const std::string& file) {
    Outline root;
    std::vector<std::pair<size_t, Outline*>> open;  // what the next line may be indented under
    for (int number = 1; !text.empty(); ++number) {
        std::string_view line = text.substr(0, text.find('\n'));
        text.remove_prefix(std::min(line.size() + 1, text.size()));
        if (line.ends_with('\r')) line.remove_suffix(1);
        size_t indent = line.find_first_not_of(' ');
        // Skipped before indents are compared, so a comment at the margin closes no open item.
        if (indent == line.npos || line[indent] == '#') continue;
        if (line[indent] == '\t')
            throw FormatException(file + ":" + std::to_string(number) + ": indent with spaces, not tabs");

        while (!open.empty() && open.back().first >= indent) open.pop_back();
        // After indents 0, 4 and 8, a line at 4 has closed the last two and goes under the item at
        // 0.
        Outline& above = open.empty() ? root : *open.back().second;
        Outline item{.line = number};
        LineReader(line, number, file).Read(item);
        if (item.words.empty() && open.empty())
            throw FormatException(file + ":" + std::to_string(number) +
                                  ": settings without the item that they are of");
        if (item.words.empty()) {
            std::move(item.settings.begin(), item.settings.end(), std::back_inserter(above.settings));
            continue;
        }
        above.items.push_back(std::move(item));
        // Growing above.items may move its elements, but its earlier children were closed by the
        // loop above, so no pointer in open is left dangling.
        open.emplace_back(indent, &above.items.back());
    }
    return root;
}
