// What players may write as their name or as a reward code: letters, digits, kana and Chinese characters. The
// last count twice.
#pragma once

#include "engine/ui/UIInput.h"

int ConvertCharLength(char16_t character);

// For a text field: lets such characters in until the text is full. The limit is asked for at each of them.
// `refused` is told of all others, so that none goes without a word.
UIInput::Filter NameLetters(std::function<int()> limit, std::function<void()> refused = {});
