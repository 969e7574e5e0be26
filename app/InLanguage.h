// For what carries its text in each language itself, such as rows with the columns ZHTW, EN and JP: the text
// in the chosen one.
#pragma once

#include "app/GameSetting.h"

inline std::string InLanguage(const std::string& chinese, const std::string& english,
                              const std::string& japanese) {
    using enum GameSetting::LanguageType;
    switch (GameSetting::GameLanguage()) {
        case Traditional_Chinese:
            return chinese;
        case English:
            return english;
        case Japanese:
            return japanese;
    }
    return {};
}
template <class Row>
std::string InLanguage(const Row& row) {
    return InLanguage(row.ZHTW, row.EN, row.JP);
}
