// A text that code puts together and that follows a change of language. Texts that never change need none of
// this: a screen file says text=2712.
//
//     _astsLanguage->StartAutoUpdate([] { return Text(1005) + LanguageName(); });
#pragma once

#include "engine/ui/UIText.h"

class AutoSwitchTextService : public Component {
    COMPONENT(AutoSwitchTextService, Component)

public:
    // Shows what the function gives, now and in every language that is chosen later.
    void StartAutoUpdate(std::function<std::string()> text);
    bool IsAutoUpdate() const { return bool(_text); }

protected:
    void OnCreate() override;
    void OnEnable() override { Show(); }

private:
    void Show();
    std::function<std::string()> _text;
};
