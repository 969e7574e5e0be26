// Arithmetic as designers write it into tables: 20 * Level ^ 1.5 + pick(RarityId, 0, 50, 200)
//
// Names stand for numbers that are given when it is computed. There are + - * / % ^, the comparisons
// < <= > >= == !=, "and", "or", condition ? this : that, and the functions
//
//     floor ceil round abs min max
//     pick(n, a, b, c ...)      the n-th of them, from 1 on
//     mix(n, a, b ...)          a whole number from 1 to n that looks drawn, and is the same for the same a,
//     b ...
//
// besides those that a file of functions defines: "toughness(stage) = 1.04 ^ stage", one a line.
#pragma once

#include <functional>
#include <map>
#include <span>
#include <string>
#include <string_view>

class Formula {
public:
    using Numbers = std::span<const double>;
    using Step = std::function<double(Numbers)>;
    struct Function {
        size_t least = 0, most = 0;  // how many numbers it takes
        Step compute;
    };
    using Functions = std::map<std::string, Function, std::less<>>;

    // `names` are those of the numbers that Compute gets, in their order. FormatException tells what is
    // wrong.
    Formula(std::string_view text, std::span<const std::string> names, const Functions& functions);
    double Compute(Numbers numbers) const { return _compute(numbers); }

    static Functions BuiltIn();
    // Adds the functions that a file defines; errors name file and line.
    static void ReadFunctions(const std::string& file, Functions& functions);

private:
    Step _compute;
};
