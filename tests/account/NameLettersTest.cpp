/*
 * Offers texts to the name filter one UTF-16 unit at a time and compares what it lets through.
 */
#include <gtest/gtest.h>

#include "account/NameLetters.h"
#include "engine/core/Text.h"

// What is left of a text that somebody types into a field.
static std::string Typed(const char* text, int limit = 10) {
    auto filter = NameLetters([limit] { return limit; });
    std::u16string written;
    // An emoji arrives as two halves, and the filter has to refuse both.
    for (char16_t character : ToUtf16(text))
        if (char16_t accepted = filter(written, int(written.size()), character)) written += accepted;
    return ToUtf8(written);
}

TEST(NameLetters, CountsChineseCharactersTwiceAndRefusesSigns) {
    struct {
        // The limit is 10: four Chinese characters take 8 and leave room for ab, while seven kana
        // fit because each counts once.
        const char *typed, *written;
    } cases[] = {
        {"abcdefghijk", "abcdefghij"},
        {"小島主人公們", "小島主人公"},
        {"小島主人abc", "小島主人ab"},
        {"ミントドラゴン", "ミントドラゴン"},
        {"a b-c!d", "abcd"},
        {"é😀x", "x"},
        {"[_`]", "[_`]"},
    };
    for (const auto& [typed, written] : cases) EXPECT_EQ(Typed(typed), written) << typed;
    EXPECT_EQ(Typed("abcdefghijklmnopq", 16), "abcdefghijklmnop");
}
