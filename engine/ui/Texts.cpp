#include "engine/ui/Texts.h"

static std::function<std::string(int)>& Source() {
    static std::function<std::string(int)> source;
    return source;
}

void Texts::SetSource(std::function<std::string(int)> source) { Source() = std::move(source); }
std::string Texts::Get(int id) { return Source() ? Source()(id) : std::to_string(id); }
void Texts::TellLanguageChanged() { LanguageChanged().Raise(); }
Event<>& Texts::LanguageChanged() {
    static Event<> changed;
    return changed;
}
