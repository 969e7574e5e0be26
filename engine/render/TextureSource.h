// The pixels behind a texture's handles, sent to the graphics device in the sizes they are shown in.
#pragma once

#include <map>

#include "engine/render/Atlas.h"

// The next of the scales in which vector pictures and letters are kept, `unit` among them: a fifth apart, few
// enough that a growing popup doesn't draw them anew each frame, close enough to stay sharp.
float NearStep(float scale, float unit);

class TextureSource {
public:
    explicit TextureSource(Vec2 size) : _size(size) {}
    virtual ~TextureSource() = default;
    Vec2 Size() const { return _size; }

    // `scale`: screen pixels for one pixel of the picture; `unit`: the same for a picture in its natural
    // size, which is met exactly.
    const Slot& At(float scale, float unit, bool repeat);

protected:
    // The scale that serves best; at least 70% of the one asked for, as long as the picture has the pixels.
    virtual float Step(float scale, float unit) const = 0;
    virtual Slot Make(float step, bool repeat) = 0;

private:
    Vec2 _size;
    std::map<std::pair<float, bool>, Slot> _slots;
};

// A texture that is drawn on. Its bottom row comes first.
class DrawnSource : public TextureSource {
public:
    using TextureSource::TextureSource;
    const std::shared_ptr<AtlasPage>& Page();

protected:
    float Step(float, float) const override { return 1; }
    Slot Make(float, bool) override { return {Page(), 0, 0, int(Size().y), int(Size().x), -int(Size().y)}; }

private:
    std::shared_ptr<AtlasPage> _page;
};
