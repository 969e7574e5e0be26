// Where the world is drawn with smooth edges and depth before it is laid over the surface.
#pragma once

#include "engine/render/Atlas.h"

struct WorldCanvas {
    // Kept from frame to frame for the sizes in use.
    static const WorldCanvas& OfSize(int width, int height);
    WorldCanvas(int width, int height);
    ~WorldCanvas();
    WorldCanvas(const WorldCanvas&) = delete;
    void Bind() const;
    void Resolve() const;  // into `result`
    std::shared_ptr<AtlasPage> result;
    int samples;
    uint32_t buffers[2], framebuffers[2];  // colour, depth; with samples, result
};
