// What can be drawn on: the window's screen, or a texture that a picture shows later.
#pragma once

#include "engine/render/Texture.h"

class Surface {
public:
    virtual ~Surface() = default;
    Surface(const Surface&) = delete;
    Surface& operator=(const Surface&) = delete;

    int Width() const { return _width; }
    int Height() const { return _height; }
    Vec2 Size() const { return {float(_width), float(_height)}; }
    void Clear(const Color& color);
    Image ReadPixels();
    // Makes it the target of the device's calls; for this folder's painters.
    virtual void Bind() = 0;

protected:
    Surface(int width, int height) : _width(width), _height(height) {}
    int _width, _height;

private:
    friend struct WorldCanvas;
    uint64_t _depth = 0;  // the number of the canvas that lends its own
};

class RenderTexture : public Surface {
public:
    RenderTexture(int width, int height);
    ~RenderTexture() override;
    // Shows what has been drawn, and follows later drawing; stays valid after this object is gone.
    const Texture& Picture() const { return _picture; }
    void Bind() override;

private:
    std::shared_ptr<class DrawnSource> _source;
    Texture _picture;
    uint32_t _framebuffer = 0;  // made when first drawn on
};
