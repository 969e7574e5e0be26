// The triangles of a thing in the world.
#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/core/Maths.h"

struct MeshVertex {
    Vec3 position, normal;
    Color color;
    Vec2 uv;
};

// A shape of triangles, clockwise as seen from outside. Sent to the graphics device when first drawn.
class Mesh {
public:
    Mesh(std::vector<MeshVertex> vertices, std::vector<uint32_t> indices);
    ~Mesh();
    Mesh(const Mesh&) = delete;
    Mesh& operator=(const Mesh&) = delete;
    // Makes simpler ones of itself beforehand, for when it shows small.
    void AddLevels();
    // The simplest of them whose surface lies within that distance of this one's.
    const Mesh& Within(float error) const;
    const ::Bounds& Bounds() const { return _bounds; }
    const std::vector<MeshVertex>& Vertices() const { return _vertices; }
    const std::vector<uint32_t>& Indices() const { return _indices; }  // three a triangle

private:
    friend class WorldPainter;
    void Bind() const;
    std::vector<MeshVertex> _vertices;
    std::vector<uint32_t> _indices;
    ::Bounds _bounds;
    struct Level {
        float error;
        std::shared_ptr<Mesh> mesh;
    };
    std::vector<Level> _levels;  // the finest first
    mutable uint32_t _array = 0, _buffers[2] = {};
};
