// A picture for widgets, with the borders that keep their size when it is stretched.
#pragma once

#include "engine/render/Painter.h"
#include "engine/scene/Fields.h"

struct Sprite {
    Texture texture;
    Border border;
    Vec2 Size() const { return texture.Size(); }
};

// Raw images name their texture by its key.
template <>
struct FieldText<Texture> {
    static Texture Parse(std::string_view key) { return *FieldText<std::shared_ptr<Texture>>::Parse(key); }
};
