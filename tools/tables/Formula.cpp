/*
 * Turns the text of a formula into nested functions that can be computed again and again with
 * other numbers. The parser goes down from the loosest binding to the tightest: a choice, then
 * operators by strength, then signs, brackets, numbers, names and calls. Names become places in
 * the list of numbers while the text is read, so Compute needs its numbers in the order of the
 * names. Mistakes in the writing are thrown while reading, and only a few, such as a wrong place
 * for pick, while computing.
 */
#include "tools/tables/Formula.h"

#include <cmath>
#include <sstream>

#include "engine/content/ReadFile.h"
#include "engine/core/Number.h"
#include "engine/core/Text.h"

namespace {

using Step = Formula::Step;
using Numbers = Formula::Numbers;

// The higher the strength, the tighter it binds: 2 + 3 * 4 ^ 2 is 2 + (3 * 16).
struct Operator {
    std::string_view text;
    int strength;
    double (*compute)(double, double);
};
// Longer ones stand before those that they begin with.
const Operator kOperators[] = {
    {"or", 1, [](double a, double b) { return double(a != 0 || b != 0); }},
    {"and", 2, [](double a, double b) { return double(a != 0 && b != 0); }},
    {"<=", 3, [](double a, double b) { return double(a <= b); }},
    {">=", 3, [](double a, double b) { return double(a >= b); }},
    {"==", 3, [](double a, double b) { return double(a == b); }},
    {"!=", 3, [](double a, double b) { return double(a != b); }},
    {"<", 3, [](double a, double b) { return double(a < b); }},
    {">", 3, [](double a, double b) { return double(a > b); }},
    {"+", 4, [](double a, double b) { return a + b; }},
    {"-", 4, [](double a, double b) { return a - b; }},
    {"*", 5, [](double a, double b) { return a * b; }},
    {"/", 5, [](double a, double b) { return a / b; }},
    {"%", 5, [](double a, double b) { return a - b * std::floor(a / b); }},
    {"^", 6, [](double a, double b) { return std::pow(a, b); }},
};
// Has to be the highest strength in the table, as Chain looks for no operator beyond it.
constexpr int kStrongest = 6;

bool IsNameCharacter(char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; }

class Parser {
public:
    // Only looks at the text, names and functions, which have to last while it reads. The steps it
    // makes copy what they need and may outlive all three.
    Parser(std::string_view text, std::span<const std::string> names, const Formula::Functions& functions)
        : _text(text), _names(names), _functions(functions) {}

    Step Whole() {
        Step step = Choice();
        // Whatever is left after a complete formula is a mistake, such as the second number in "1
        // 2".
        if (!Rest().empty()) Fail("can't read \"" + std::string(Rest()) + "\"");
        return step;
    }

private:
    [[noreturn]] static void Fail(const std::string& text) { throw FormatException(text); }

    std::string_view Rest() {
        while (_text.starts_with(' ')) _text.remove_prefix(1);
        return _text;
    }
    bool Take(std::string_view token) {
        if (!Rest().starts_with(token)) return false;
        // A token made of letters must not be the beginning of a longer word: "or" is not taken
        // from "order".
        if (IsNameCharacter(token[0]) && _text.size() > token.size() && IsNameCharacter(_text[token.size()]))
            return false;
        _text.remove_prefix(token.size());
        return true;
    }
    void Expect(std::string_view token) {
        if (!Take(token)) Fail("expected " + std::string(token) + " before \"" + std::string(Rest()) + "\"");
    }

    Step Choice() {
        Step condition = Chain(1);
        if (!Take("?")) return condition;
        Step yes = Choice();
        Expect(":");
        // The last part is a choice again, so a ? 1 : b ? 2 : 3 needs no brackets. Only the chosen
        // side is computed, so a mistake that shows in computing does no harm on the other.
        return [condition, yes, no = Choice()](Numbers n) { return condition(n) != 0 ? yes(n) : no(n); };
    }

    // Reads operators of one strength, with tighter ones inside each side. Going round in a loop
    // groups them from the left, so 10 - 3 - 2 is 5 and not 9. Both sides are computed every time,
    // even for "and" and "or".
    Step Chain(int strength) {
        if (strength > kStrongest) return Signed();
        Step left = Chain(strength + 1);
        while (const Operator* found = TakeOperator(strength))
            left = [left, right = Chain(strength + 1), compute = found->compute](Numbers n) {
                return compute(left(n), right(n));
            };
        return left;
    }
    const Operator* TakeOperator(int strength) {
        for (const Operator& candidate : kOperators)
            if (candidate.strength == strength && Take(candidate.text)) return &candidate;
        return nullptr;
    }

    Step Signed() {
        // The minus takes only what comes right after it: with a = 3, -(a - 1) % 5 is (-2) % 5,
        // which is 3.
        if (Take("-")) return [step = Signed()](Numbers n) { return -step(n); };
        if (Take("(")) {
            Step step = Choice();
            Expect(")");
            return step;
        }
        size_t length = 0;
        while (length < Rest().size() && (IsNameCharacter(_text[length]) || _text[length] == '.')) ++length;
        std::string_view word = _text.substr(0, length);
        _text.remove_prefix(length);
        if (word.empty()) Fail("something is missing at \"" + std::string(_text) + "\"");
        // Numbers are tried first, and a word followed by a bracket is a call, so a function and a
        // column may share a name.
        if (auto number = TryParse<double>(word)) return [value = *number](Numbers) { return value; };
        return Take("(") ? Call(word) : Named(word);
    }

    Step Named(std::string_view name) {
        auto found = std::ranges::find(_names, name);
        if (found == _names.end()) Fail("nothing before is called \"" + std::string(name) + "\"");
        return [place = size_t(found - _names.begin())](Numbers n) { return n[place]; };
    }

    Step Call(std::string_view name) {
        auto function = _functions.find(name);
        if (function == _functions.end()) Fail("no function is called \"" + std::string(name) + "\"");
        std::vector<Step> parts;
        while (!Take(")")) {
            if (!parts.empty()) Expect(",");
            parts.push_back(Choice());
        }
        const auto& [least, most, compute] = function->second;
        // Checked while reading, so a function can count on having as many numbers as it asks for.
        if (parts.size() < least || parts.size() > most)
            Fail("\"" + std::string(name) + "\" doesn't take " + std::to_string(parts.size()) + " numbers");
        return [parts, compute = compute](Numbers n) {
            std::vector<double> values;
            for (const Step& part : parts) values.push_back(part(n));
            return compute(values);
        };
    }

    std::string_view _text;
    std::span<const std::string> _names;
    const Formula::Functions& _functions;
};

double Pick(Numbers n) {
    double place = n[0];
    // The numbers after the first are places 1, 2 and so on. pick(3, 1, 2) has only two of them,
    // so 3 is refused, as are 0 and 1.5.
    if (place < 1 || place >= double(n.size()) || place != std::floor(place))
        throw FormatException("pick has no place " + std::to_string(place));
    return n[size_t(place)];
}

// Gives a whole number from 1 to n[0] that depends only on the seeds after it, so a table comes
// out the same each time it is built.
double Mix(Numbers n) {
    uint64_t hash = 0x9E3779B97F4A7C15;
    for (double seed : n.subspan(1)) {
        // Seeds count to a thousandth: 1.0004 and 1 both become 1000 and give the same draw.
        hash = (hash ^ uint64_t(int64_t(seed * 1000))) * 0xBF58476D1CE4E5B9;
        hash ^= hash >> 29;
    }
    // The upper 53 bits, as many as a double holds exactly, make a fraction below 1. With n[0] =
    // 4, a fraction of 0.6 gives 1 + floor(2.4), which is 3.
    return 1 + std::floor(double(hash >> 11) / double(1ull << 53) * n[0]);
}

}  // namespace

Formula::Formula(std::string_view text, std::span<const std::string> names, const Functions& functions)
    : _compute(Parser(text, names, functions).Whole()) {}

Formula::Functions Formula::BuiltIn() {
    constexpr size_t any = 100;
    return {
        {"floor", {1, 1, [](Numbers n) { return std::floor(n[0]); }}},
        {"ceil", {1, 1, [](Numbers n) { return std::ceil(n[0]); }}},
        {"round", {1, 1, [](Numbers n) { return Round(n[0]); }}},
        {"abs", {1, 1, [](Numbers n) { return std::abs(n[0]); }}},
        {"min", {1, any, [](Numbers n) { return *std::ranges::min_element(n); }}},
        {"max", {1, any, [](Numbers n) { return *std::ranges::max_element(n); }}},
        {"pick", {2, any, Pick}},
        {"mix", {2, any, Mix}},
    };
}

// Adds a function for each line, such as sum(a, b) = a + b. A body is read with the functions
// known so far, so it can use those on lines above it but not those below.
void Formula::ReadFunctions(const std::string& file, Functions& functions) {
    std::istringstream lines(ReadFile(file));
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        if (Trim(line).empty() || line[0] == '#') continue;
        try {
            // The "=" is looked for after the closing bracket. If either bracket is missing or
            // they are the wrong way round, the check below refuses the line.
            size_t open = line.find('('), close = line.find(')'), equals = line.find('=', close);
            if (open > close || equals == line.npos) throw FormatException("expected name(a, b) = formula");
            std::vector<std::string> names;
            for (const std::string& name : Split(line.substr(open + 1, close - open - 1), ","))
                names.emplace_back(Trim(name));
            Formula body(line.substr(equals + 1), names, functions);
            // Least and most are both the count of names, so the body finds a number for each of
            // its places. A name that is already known is replaced for the lines that follow.
            functions[std::string(Trim(line.substr(0, open)))] = {names.size(), names.size(), body._compute};
        } catch (const Exception& e) {
            throw FormatException(file + ":" + std::to_string(number) + ": " + e.Message());
        }
    }
}
