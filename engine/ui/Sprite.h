// A picture for widgets, with the borders that keep their size when it is stretched.
#pragma once

#include "engine/render/Painter.h"

struct Sprite {
    Texture texture;
    Border border;
    Vec2 Size() const { return texture.Size(); }
};
