// Shows a text of the app's by its number, and follows a change of language until code writes another text.
#pragma once

#include "engine/ui/UIText.h"

class UITextId : public Component {
    COMPONENT(UITextId, Component, field(id), field(_shown))

public:
    int id = 0;
    void Show();

protected:
    void OnEnable() override { Show(); }

private:
    std::string _shown;  // a copy must know it as well, or takes its text for one that code wrote
};
