// Where the world is drawn with smooth edges and depth before it is laid over the surface.
#pragma once

#include "engine/render/Atlas.h"
#include "engine/render/Surface.h"

struct WorldCanvas {
    // Kept from frame to frame for the sizes in use.
    static WorldCanvas& OfSize(int width, int height);
    WorldCanvas(int width, int height);
    ~WorldCanvas();
    WorldCanvas(const WorldCanvas&) = delete;
    void Bind();
    // Draws straight on the surface, with this canvas's depth. False: that needs a canvas of its own.
    bool BindOn(Surface& surface) const;
    void Resolve() const;  // into `result`
    int width, height, samples;
    std::shared_ptr<AtlasPage> result;          // made by the first Bind: most worlds need only the depth
    uint32_t buffers[2], framebuffers[2] = {};  // colour, depth; with samples, result
    uint64_t used = 0;                          // frame
    const uint64_t number;                      // unlike the device's, never given again

private:
    void MakeResult();
};
