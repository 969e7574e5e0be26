// What lies behind a festival's pages: its picture, and on wide screens the colours of its edge to both
// sides.
#pragma once

#include "shell/Pictures.h"

class EventScenery : public Component {
    PANEL(EventScenery, Component, field(_picture), field(_sides))

public:
    Task<> Show(std::string picture);

private:
    Ref<UIImage> _picture;
    Ref<UIRawImage> _sides;
};
