// Collects flat triangles and sends them in as few draw calls as their textures allow.
#pragma once

#include <span>

#include "engine/render/Atlas.h"
#include "engine/render/Effects.h"
#include "engine/render/Surface.h"

class Batch {
public:
    struct Vertex {
        Vec2 position;   // screen pixels, y up
        Vec2 uv;         // of the texture page
        uint32_t color;  // premultiplied
    };

    explicit Batch(Surface& surface);
    ~Batch();

    // Pixels outside aren't drawn.
    Rect clip;
    // The corners of a convex shape, in order.
    void Add(const std::shared_ptr<AtlasPage>& page, std::span<const Vertex> corners);
    // Until the next call: effects that reach once across `area`.
    void SetEffects(const Effects& effects, const Rect& area);
    int Flush();

private:
    Surface& _surface;
    std::shared_ptr<AtlasPage> _page;
    std::vector<Vertex> _vertices;
    std::vector<uint16_t> _indices;
    Effects _effects{nullptr};
    Rect _area;
    int _calls = 0;
};

// Premultiplied; without alpha left when it is to be added to what is behind.
uint32_t PackColor(const Color& color, bool additive = false);
