// A picture to draw with: a cheap handle that copies share. Nothing is decoded or sent to the graphics device
// before it is first drawn, and small pictures share atlas pages by themselves. A vector picture (SVG) is
// rasterised at the scale it is shown, so it is always crisp.
#pragma once

#include <memory>
#include <string>

#include "engine/render/Image.h"

class TextureSource;

class Texture {
public:
    Texture() = default;  // none: draws plain white
    explicit Texture(Image image);
    // PNG, JPEG or SVG. Raises IOException when the file is missing or is no picture.
    static Texture Load(const std::string& path);
    static Texture Decode(std::string bytes);

    explicit operator bool() const { return _source != nullptr; }
    bool operator==(const Texture& o) const { return _source == o._source && _part == o._part; }
    // In pixels, or in the units of a vector picture; zero for none.
    Vec2 Size() const { return _part.Size(); }
    // The picture inside these pixels, counted from the lower left corner.
    Texture Part(const Rect& pixels) const;

private:
    friend class Painter;
    friend class WorldPainter;
    friend class RenderTexture;
    std::shared_ptr<TextureSource> _source;
    Rect _part;
};
