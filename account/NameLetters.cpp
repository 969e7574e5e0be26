#include "account/NameLetters.h"

static constexpr std::pair<char16_t, char16_t> kAllowed[] = {
    {0x4E00, 0x9FA5},  // Chinese characters
    {0x0800, 0x4E00},  // kana, with the signs around them
    {'A', 'z'},        // with the six signs between Z and a
    {'0', '9'},
};

static bool Contains(std::pair<char16_t, char16_t> range, char16_t character) {
    return range.first <= character && character <= range.second;
}

int ConvertCharLength(char16_t character) { return Contains(kAllowed[0], character) ? 2 : 1; }

UIInput::Filter NameLetters(std::function<int()> limit, std::function<void()> refused) {
    return [limit = std::move(limit), refused = std::move(refused)](const std::u16string& text, int,
                                                                    char16_t character) -> char16_t {
        auto allows = [&](auto range) { return Contains(range, character); };
        if (std::none_of(std::begin(kAllowed), std::end(kAllowed), allows)) {
            if (refused) refused();
            return 0;
        }
        int length = ConvertCharLength(character);
        for (char16_t written : text) length += ConvertCharLength(written);
        return length <= limit() ? character : u'\0';
    };
}
