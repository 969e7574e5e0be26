/*
 * Fetches texts by number from a source the app sets. On a change of language the UITextId
 * components are refreshed before the event is raised, so its listeners find the new texts in
 * place.
 */
#include "engine/ui/Texts.h"

#include "engine/scene/Loop.h"
#include "engine/ui/UITextId.h"

static std::function<std::string(int)>& Source() {
    static std::function<std::string(int)> source;
    return source;
}

void Texts::SetSource(std::function<std::string(int)> source) { Source() = std::move(source); }
std::string Texts::Get(int id) { return Source() ? Source()(id) : std::to_string(id); }

void Texts::TellLanguageChanged() {
    for (const auto& root : Loop::Roots())
        for (auto& text : root->GetAll<UITextId>(false)) text->Show();
    LanguageChanged().Raise();
}

Event<>& Texts::LanguageChanged() {
    static Event<> changed;
    return changed;
}

void UITextId::Show() {
    Ref<UIText> text = Holder().Get<UIText>();
    // A text that something else has set since stays untouched.
    if (text->Text() != _shown) return;
    _shown = Texts::Get(id);
    text->SetText(_shown);
}
