/*
 * Keeps a function that makes the text and calls it again at each language change and whenever the
 * component is enabled.
 */
#include "shell/AutoSwitchTextService.h"

#include "engine/ui/Texts.h"

void AutoSwitchTextService::OnCreate() { Texts::LanguageChanged().Add(this, &AutoSwitchTextService::Show); }

void AutoSwitchTextService::StartAutoUpdate(std::function<std::string()> text) {
    if (!Holder().Get<UIText>()) throw ArgumentNullException("該物件無掛載 Text 腳本，物件名稱: " + Name());
    _text = std::move(text);
    Show();
}

void AutoSwitchTextService::Show() {
    // A change missed while inactive is made up for by OnEnable.
    if (_text && IsActive()) Holder().Get<UIText>()->SetText(_text());
}

COMPONENTS(AutoSwitchTextService)
