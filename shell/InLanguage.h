// For what carries its text, or its picture, in each language itself, such as rows with the columns ZHTW, EN
// and JP: the one in the chosen language.
#pragma once

#include "shell/GameSetting.h"

template <class T>
T InLanguage(const T& chinese, const T& english, const T& japanese) {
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
inline std::string InLanguage(const char* chinese, const char* english, const char* japanese) {
    return InLanguage<std::string>(chinese, english, japanese);
}
template <class Row>
std::string InLanguage(const Row& row) {
    return InLanguage<std::string>(row.ZHTW, row.EN, row.JP);
}
