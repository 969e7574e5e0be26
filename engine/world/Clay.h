// Rounded shapes that melt into each other like clay, and the meshes made of them. Models are put together
// from these (Model.h).
#pragma once

#include "engine/render/WorldPainter.h"

struct ClayShape {
    enum class Kind : uint8_t { Ball, Box, Tube, Lathe };
    enum class Use : uint8_t { Add, Cut, Paint, Keep };  // Keep: only what lies inside stays

    Kind kind = Kind::Ball;
    Use use = Use::Add;
    Vec3 at;
    Quat turn;
    bool mirrored = false;          // stands a second time at -x
    Vec3 size{1, 1, 1};             // from side to side
    float taper = 0;                // of a ball: how much narrower the top is than the middle
    float round = 0;                // of a box or a lathe: radius of the edges
    std::vector<Vec3> points;       // a tube's way; a lathe's outline: x the radius, y the height
    std::vector<float> radii{0};    // of a tube, along its way
    bool cut = false;               // a tube with six flat sides, like a crystal
    float blend = 0;                // how far it melts into the shapes before it
    Color color, low{-1, 0, 0, 0};  // low: at its bottom, if set

    // To its surface, below 0 inside.
    float Distance(Vec3 point) const;
    ::Bounds Bounds() const;

private:
    friend class Clay;
    float DistanceInside(Vec3 local) const;
    ::Bounds LocalBounds() const;
    ::Bounds _box;  // of the shape once it is part of some clay
};

// Adds the exact surface of a slim or cut tube or a lathe, without colours; false for other shapes.
bool SweepShape(const ClayShape& shape, std::vector<MeshVertex>& vertices, std::vector<uint32_t>& indices);

// Several shapes as one skin.
class Clay {
public:
    void Add(ClayShape shape);
    // Only a thin layer of this clay stays, where the shape is; in the shape's colour.
    Clay Layer(ClayShape shape, float thickness) const;
    bool Empty() const { return _shapes.empty(); }
    float Distance(Vec3 point) const;
    Color ColorAt(Vec3 point) const;
    Vec3 Normal(Vec3 point) const;
    ::Bounds Bounds() const { return _bounds; }
    // Where a line from outside to the middle of the first shape meets the skin. Degrees to the side and up,
    // seen from the front.
    Vec3 OnSkin(float side, float up) const;
    // Adds its surface; `cells`: along its longest side.
    void Build(int cells, std::vector<MeshVertex>& vertices, std::vector<uint32_t>& indices) const;

private:
    // How a shape changes the distance to the skin so far; share: 1 where only the new shape counts.
    static float Join(float skin, const ClayShape& shape, Vec3 point, float& share);
    static Color Shade(const ClayShape& shape, Vec3 point);
    struct Grid;
    Grid Measure(int cells) const;
    void Fill(Grid& grid) const;
    MeshVertex OnSurface(Vec3 near, float reach) const;
    // Answers the vertex of each cell, by its lowest corner.
    std::vector<uint32_t> AddVertices(const Grid& grid, std::vector<MeshVertex>& vertices) const;

    std::vector<ClayShape> _shapes;
    float _thicker = 0;
    ::Bounds _bounds;
};

// A smooth line through the points.
std::vector<Vec3> SmoothLine(const std::vector<Vec3>& points, int steps);
