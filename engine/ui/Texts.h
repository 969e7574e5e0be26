// Texts by number, in the player's language. The app says once where they come from; screen files write
// "text=2712", and what shows such a text follows a change of language.
#pragma once

#include <functional>
#include <string>

#include "engine/core/Event.h"

class Texts {
public:
    static void SetSource(std::function<std::string(int id)> source);
    static std::string Get(int id);  // the number itself while there is no source
    // Call it when the source gives another language from now on.
    static void TellLanguageChanged();
    static Event<>& LanguageChanged();
};
