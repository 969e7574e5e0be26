/*
 * Text is kept as UTF-8 but counted and cut in UTF-16 units, and these tests fix what happens
 * where the two disagree, down to half characters and broken bytes. The number tests draw the line
 * between bad form and a value out of range, and the regex tests check that patterns work on
 * characters and not on bytes.
 */
#include <gtest/gtest.h>

#include "engine/core/Number.h"
#include "engine/core/Regex.h"
#include "engine/core/Text.h"

TEST(Text, CountsAndCutsInUtf16Units) {
    // One unit each for the first two characters and a pair for the third: 1 + 1 + 2.
    EXPECT_EQ(Utf16Length("怪a👾"), 4u);
    EXPECT_EQ(Utf16Substring("怪物a👾b", 1, 2), "物a");
    // Two units would cut the pair in half. A half has no UTF-8 form, so it is dropped at the end
    // here and at the start in the next line.
    EXPECT_EQ(Utf16Substring("a👾b", 0, 2), "a");
    EXPECT_EQ(Utf16Substring("a👾b", 2), "b");
    EXPECT_EQ(Utf16Substring("ab", 5, 3), "");
    EXPECT_EQ(ToUtf8(ToUtf16("怪物 é 👾")), "怪物 é 👾");
    EXPECT_EQ(ToUtf8(ToUtf16("👾").substr(1)), "\uFFFD");
}

TEST(Text, SurvivesBytesThatAreNoUtf8) {
    // A byte that fits into no character counts as one unit, so each length here is the number of
    // bytes, as with "a" and two stray bytes making 3.
    struct {
        const char* name;
        std::string_view bytes;
        size_t length;
    } cases[] = {
        {"cut off in a character", "a\xE6\x80", 3},
        {"a lone tail byte", "\x80z", 2},
        {"an overlong slash", "\xC0\xAF", 2},
        {"half of a pair", "\xED\xA0\x80", 3},
        {"beyond the last character", "\xF4\x90\x80\x80", 4},
    };
    for (auto& c : cases) EXPECT_EQ(Utf16Length(c.bytes), c.length) << c.name;
}

TEST(Text, SplitsReplacesAndTrims) {
    // Empty pieces are kept, also before a leading separator, and an empty text gives one empty
    // piece.
    EXPECT_EQ(Split(",a,,b", ","), (std::vector<std::string>{"", "a", "", "b"}));
    EXPECT_EQ(Split("", ","), std::vector<std::string>{""});
    EXPECT_EQ(Replace("aXXbXX", "XX", "Y"), "aYbY");
    // The wide space of Chinese text is trimmed like the others, and a space inside stays.
    EXPECT_EQ(Trim(" \t　名 字\r\n"), "名 字");
    EXPECT_EQ(Trim("　 "), "");
    EXPECT_TRUE(EqualsIgnoringCase("Apk名", "aPK名"));
    EXPECT_FALSE(EqualsIgnoringCase("ab", "abc"));
}

TEST(Number, ParsesOnlyWholeNumbersOfItsRange) {
    EXPECT_EQ(Parse<int32_t>(" +42 "), 42);
    // The lowest number has no positive counterpart in its type, so reading the digits first and
    // negating afterwards would overflow.
    EXPECT_EQ(Parse<int64_t>("-9223372036854775808"), INT64_MIN);
    EXPECT_EQ(Parse<float>("-.5"), -0.5f);
    // Too small for a double, which gives zero and no error, while a number that is too large
    // throws below.
    EXPECT_EQ(Parse<double>("1e-400"), 0);
    EXPECT_EQ(Parse<double>("1.5E3"), 1500);
    for (const char* text : {"", " ", "1x", "x", "+-1", "--1", "1.5", "0x10", "1 2"})
        EXPECT_THROW(Parse<int32_t>(text), FormatException) << text;
    // The C++ library's own parsers take "nan" and "inf", so they have to be refused separately.
    for (const char* text : {"nan", "inf", "-inf", "1e", "1,5", "."})
        EXPECT_THROW(Parse<double>(text), FormatException) << text;
    EXPECT_THROW(Parse<int32_t>("2147483648"), OverflowException);
    EXPECT_THROW(Parse<float>("1e39"), OverflowException);
    EXPECT_EQ(TryParse<int32_t>("2147483648"), std::nullopt);
}

TEST(Number, RoundsAndConvertsWithoutWrapping) {
    // Halves go to the even neighbour: 2.5 to 2 and -3.5 to -4.
    EXPECT_EQ(Convert<int32_t>(2.5), 2);
    EXPECT_EQ(Convert<int32_t>(-3.5f), -4);
    // 0.125 is exact in binary and so a true half. Hundredths that are not would test the error of
    // the number instead.
    EXPECT_EQ(Round(0.125, 2), 0.12);
    EXPECT_EQ(Round(0.125, 2, Halves::AwayFromZero), 0.13);
    // Rounding comes before the check of the range: .4 still rounds down into it, while .5 goes up
    // to the even 2147483648 and is too much.
    EXPECT_EQ(Convert<int32_t>(2147483647.4), INT32_MAX);
    EXPECT_THROW(Convert<int32_t>(2147483647.5), OverflowException);
    // The type ends near 9.22e18. Casting a larger float would be undefined behaviour, so it must
    // be checked before.
    EXPECT_THROW(Convert<int64_t>(9.3e18f), OverflowException);
    EXPECT_EQ(Convert<int64_t>(-0x1p63), INT64_MIN);
    EXPECT_THROW(Convert<int32_t>(std::nan("")), OverflowException);
    EXPECT_THROW(Convert<int32_t>(int64_t(1) << 31), OverflowException);
    EXPECT_THROW(Convert<uint32_t>(-1), OverflowException);
}

TEST(Regex, MatchesRangesOfAnyScript) {
    // The first pattern leaves the escapes to the regex, the second holds the characters
    // themselves, and both ways have to work.
    Regex chinese("^[\\u4e00-\\u9fa5]$"), japanese("^[\u0800-\u4e00]$"),
        code("^[a-hj-np-zA-HJ-NP-Z0-9]{16}$");
    EXPECT_TRUE(chinese.IsMatch("怪"));
    EXPECT_FALSE(chinese.IsMatch("怪物"));
    EXPECT_FALSE(chinese.IsMatch("か"));
    EXPECT_TRUE(japanese.IsMatch("か"));
    EXPECT_TRUE(code.IsMatch("abcdEFGH01234567"));
    // The last letter is an o, which the set leaves out between n and p.
    EXPECT_FALSE(code.IsMatch("abcdEFGH0123456o"));
    EXPECT_FALSE(chinese.IsMatch("\xE6\x80"));
    EXPECT_THROW(Regex("[a"), ArgumentException);
}

TEST(Regex, FindsNamedGroupsLineByLine) {
    Regex section("^\\[(?<section>[^\\]\r\n]+)](?<value>(?:\r?\n(?:[^[\r\n].*))*)", Regex::EachLine);
    auto found = section.Matches("[Script Info]\r\nTitle: 一\r\n\r\nskipped\n[Events]\nA\nB\n");
    ASSERT_EQ(found.size(), 2u);
    EXPECT_EQ(found[0]["section"], "Script Info");
    // The value ends at the empty line, because a further line must begin with something other
    // than a line break or a bracket. The dot takes the \r before it, and "skipped" belongs to no
    // section.
    EXPECT_EQ(found[0]["value"], "\r\nTitle: 一\r");
    EXPECT_EQ(found[1][2], "\nA\nB");
    EXPECT_THROW(found[0]["other"], KeyNotFoundException);
    EXPECT_EQ(Regex("\\s*,\\s*").Split("a , b,,c"), (std::vector<std::string>{"a", "b", "", "c"}));
    // Matches are empty before the first character, "x", and empty at the end. Going on byte by
    // byte after an empty match would find more inside the first character.
    EXPECT_EQ(Regex("x*").Matches("怪x").size(), 3u);
}
