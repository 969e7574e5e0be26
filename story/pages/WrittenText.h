// A text that appears line by line, as if somebody wrote it.
#pragma once

#include "engine/ui/UIText.h"

class WrittenText : public UIText {
    COMPONENT(WrittenText, UIText)

public:
    // From 0, nothing, to 1, all of it.
    void SetShown(float part) { _shown = Clamp01(part); }
    void Draw(Painter& painter, Vec2 size, const Color& tint) override;

private:
    float _shown = 1;
};
