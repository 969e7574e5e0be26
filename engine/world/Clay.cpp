/*
 * Describes a solid by its distance to the skin, below 0 inside, and turns it into triangles. Add
 * stores shapes with their boxes; Distance and ColorAt then fold them one after another through
 * Join, so their order changes the result. Build takes a direct sweep for a fitting single shape.
 * Otherwise Measure and Fill sample a grid, AddVertices puts one vertex into each cell that the
 * skin crosses, and squares join neighbouring vertices.
 */
#include "engine/world/Clay.h"

#include "engine/world/Visible.h"

// A Catmull-Rom curve that passes through all the points. Four points with 5 steps give 3 * 5 + 1
// = 16 points; fewer than three come back unchanged.
std::vector<Vec3> SmoothLine(const std::vector<Vec3>& points, int steps) {
    if (points.size() < 3) return points;
    std::vector<Vec3> line;
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        // The first and last points stand in for their missing neighbours at the ends.
        Vec3 a = points[i ? i - 1 : 0], b = points[i], c = points[i + 1],
             d = points[std::min(i + 2, points.size() - 1)];
        for (int step = 0; step < steps; ++step) {
            float t = float(step) / float(steps);
            // At t = 0 this is b and at t = 1 it would be c, so stretches meet without a gap.
            line.push_back((b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) +
                            (b * 3 - a - c * 3 + d) * (t * t * t)) *
                           0.5f);
        }
    }
    // Each stretch stops one step before its end, so the last point has to be added here.
    line.push_back(points.back());
    return line;
}

// ---------------------------------------------------------------- distances

static float Length2(float x, float y) { return std::sqrt(x * x + y * y); }

static float BallDistance(Vec3 p, Vec3 half, float taper) {
    // A taper of 0.5 leaves half the width at the top and makes 1.5 times the width at the bottom.
    // It must stay below 1, or the division that follows meets 0 at the top.
    float narrow = 1 - taper * std::clamp(p.y / half.y, -1.0f, 1.0f);
    p = {p.x / narrow, p.y, p.z / narrow};
    Vec3 q{p.x / half.x, p.y / half.y, p.z / half.z};
    float k = q.Length();
    float slope = Vec3{q.x / half.x, q.y / half.y, q.z / half.z}.Length();
    // At the very middle the slope vanishes and the formula would divide by 0; the nearest side is
    // the smallest half size away.
    if (slope < 1e-6f) return -std::min({half.x, half.y, half.z});
    // An estimate for uneven sizes, exact for a true ball: with radius 2 and a point 3 away, k is
    // 1.5 and slope 0.75, which gives 1.
    return k * (k - 1) / slope;
}

static float BoxDistance(Vec3 p, Vec3 half, float round) {
    // Measures to a box shrunk by the rounding, which is taken off again at the end. Half size 1,
    // round 0.2 and x = 2 give q.x = 1.2 and a distance of 1.
    Vec3 q{std::abs(p.x) - half.x + round, std::abs(p.y) - half.y + round, std::abs(p.z) - half.z + round};
    Vec3 out{std::max(q.x, 0.0f), std::max(q.y, 0.0f), std::max(q.z, 0.0f)};
    // The first part counts outside the shrunk box, the second inside it; one of them is 0.
    return out.Length() + std::min(std::max({q.x, q.y, q.z}), 0.0f) - round;
}

static float TubeDistance(Vec3 p, const std::vector<Vec3>& points, const std::vector<float>& radii) {
    float nearest = 1e9f, steps = float(points.size() - 1);
    for (size_t i = 0; i + 1 < points.size(); ++i) {
        Vec3 way = points[i + 1] - points[i], from = p - points[i];
        // The lower limit keeps two equal points in a row from dividing by 0.
        float t = Clamp01(Dot(from, way) / std::max(Dot(way, way), 1e-9f));
        // Radii are spread evenly over the pieces of the way, whatever their lengths. With 5
        // points and radii 1 and 0.5, the middle of the second piece has place 1.5 / 4 = 0.375 and
        // radius 0.8125.
        float place = (float(i) + t) / steps * float(radii.size() - 1);
        size_t at = std::min(size_t(place), radii.size() - 1), next = std::min(at + 1, radii.size() - 1);
        float radius = Lerp(radii[at], radii[next], place - float(at));
        nearest = std::min(nearest, (from - way * t).Length() - radius);
    }
    return nearest;
}

// The outline turns about the y axis; it is closed along that axis.
static float LatheDistance(Vec3 p, const std::vector<Vec3>& outline, float round) {
    // Turning about y reduces the point to its distance from the axis and its height, so the rest
    // is a flat polygon test.
    float x = Length2(p.x, p.z), nearest = 1e9f;
    bool inside = false;
    for (size_t i = 0; i < outline.size(); ++i) {
        Vec3 a = outline[i], b = outline[(i + 1) % outline.size()];
        bool axis = a.x <= 0 && b.x <= 0;
        float wx = b.x - a.x, wy = b.y - a.y, fx = x - a.x, fy = p.y - a.y;
        float t = Clamp01((fx * wx + fy * wy) / std::max(wx * wx + wy * wy, 1e-9f));
        // An edge along the axis lies within the body and is no skin, but it still closes the
        // outline for the inside test.
        if (!axis) nearest = std::min(nearest, Length2(fx - wx * t, fy - wy * t));
        // Counts the edges crossed on the way outwards; an odd number means inside. Comparing both
        // ends the same way counts a shared corner once and skips level edges, which would divide
        // by 0.
        if ((a.y > p.y) != (b.y > p.y) && x < a.x + (p.y - a.y) / (b.y - a.y) * wx) inside = !inside;
    }
    return (inside ? -nearest : nearest) - round;
}

float ClayShape::DistanceInside(Vec3 p) const {
    switch (kind) {
        case Kind::Ball:
            return BallDistance(p, size / 2, taper);
        case Kind::Box:
            return BoxDistance(p, size / 2, round);
        case Kind::Tube:
            return TubeDistance(p, points, radii);
        case Kind::Lathe:
            return LatheDistance(p, points, round);
    }
    return 0;
}

float ClayShape::Distance(Vec3 point) const {
    float distance = DistanceInside(turn.Inverse() * (point - at));
    // Measuring the mirrored point against the one shape gives the same distance as a second shape
    // at -x.
    if (mirrored)
        distance =
            std::min(distance, DistanceInside(turn.Inverse() * (Vec3{-point.x, point.y, point.z} - at)));
    return distance;
}

Bounds ClayShape::LocalBounds() const {
    if (kind == Kind::Ball || kind == Kind::Box) {
        // Taper moves the widest part below the middle. At 0.5 the ball grows about 1.1 times
        // wider, and the factor 1.25 covers that.
        Vec3 half = size / 2 * (1 + std::abs(taper) * 0.5f);
        return {-half, half};
    }
    // Tubes and lathes need at least one point, as the box starts from the first, and a tube at
    // least one radius.
    float widest = kind == Kind::Tube ? *std::max_element(radii.begin(), radii.end()) : round;
    ::Bounds bounds{points[0], points[0]};
    for (Vec3 point : points) {
        bounds.Include(point);
        if (kind == Kind::Lathe)
            bounds.Include({-point.x, point.y, -point.x}), bounds.Include({point.x, point.y, point.x});
    }
    Vec3 around{widest, widest, widest};
    return {bounds.min - around, bounds.max + around};
}

Bounds ClayShape::Bounds() const {
    ::Bounds bounds = BoundsOf(LocalBounds(), Matrix4::Placement(at, turn, {1, 1, 1}));
    // A box from x 1 to 3 becomes one from -3 to 3, covering both copies and the gap between them.
    if (mirrored) {
        bounds.Include({-bounds.min.x, bounds.min.y, bounds.min.z});
        bounds.Include({-bounds.max.x, bounds.min.y, bounds.min.z});
    }
    return bounds;
}

// ---------------------------------------------------------------- the skin

void Clay::Add(ClayShape shape) {
    shape._box = shape.Bounds();
    // Shapes that cut, paint or keep create no clay outside what is there, so they don't widen the
    // bounds.
    if (shape.use == ClayShape::Use::Add) {
        if (_shapes.empty()) _bounds = shape._box;
        _bounds.Include(shape._box.min);
        _bounds.Include(shape._box.max);
    }
    _shapes.push_back(std::move(shape));
}

Clay Clay::Layer(ClayShape shape, float thickness) const {
    Clay layer = *this;
    // Distance subtracts this when it reaches the Keep shape, which swells the clay outwards
    // before the shape trims it.
    layer._thicker = thickness;
    shape.use = ClayShape::Use::Keep;
    layer.Add(shape);
    ::Bounds box = layer._shapes.back()._box;
    // Moves the corners of the shape's box into the old bounds, so the grid doesn't spend cells on
    // places without clay.
    layer._bounds = {_bounds.ClosestPoint(box.min), _bounds.ClosestPoint(box.max)};
    return layer;
}

float Clay::Join(float skin, const ClayShape& shape, Vec3 point, float& share) {
    bool adds = shape.use == ClayShape::Use::Add;
    float soft = std::max(shape.blend, 1e-5f);
    // Far from the shape nothing changes.
    float away = ::Distance(shape._box.ClosestPoint(point), point);
    share = 0;
    // The box is never farther than the shape, so beyond these limits share would come out as 0
    // anyway. A Keep shape can't be skipped, because it removes everything outside itself.
    if (away > soft && (adds ? away > skin + soft : shape.use == ClayShape::Use::Cut && away > soft - skin))
        return skin;
    float distance = shape.Distance(point);
    // Turned inside out, the cutter's hollow counts as outside, and the larger distance wins as
    // for Keep.
    if (shape.use == ClayShape::Use::Cut) distance = -distance;
    share = Clamp01(0.5f + (adds ? skin - distance : distance - skin) / soft / 2);
    // Greatest where both surfaces are equally near: with both distances 0 and a blend of 1, share
    // is 0.5 and melt 0.25. Added clay bulges out by that much, while a cut edge is rounded off.
    float melt = soft * share * (1 - share);
    return skin * (1 - share) + distance * share + (adds ? -melt : melt);
}

float Clay::Distance(Vec3 point) const {
    // So large that the first added shape takes over completely.
    float skin = 1e9f, share;
    for (const ClayShape& shape : _shapes) {
        if (shape.use == ClayShape::Use::Paint) continue;
        if (shape.use == ClayShape::Use::Keep) skin -= _thicker;
        skin = Join(skin, shape, point, share);
    }
    return skin;
}

Color Clay::Shade(const ClayShape& shape, Vec3 point) {
    // A negative red marks low as unset, so the shape has one colour throughout.
    if (shape.low.r < 0) return shape.color;
    float height = shape._box.max.y - shape._box.min.y;
    float t = Clamp01((point.y - shape._box.min.y) / std::max(height, 1e-6f));
    // Eases the change at both ends: a quarter of the way up, only about 0.16 of the upper colour
    // shows.
    return Lerp(shape.low, shape.color, t * t * (3 - 2 * t));
}

Color Clay::ColorAt(Vec3 point) const {
    float skin = 1e9f, share;
    Color color;
    for (const ClayShape& shape : _shapes) {
        // Shapes after a Keep have no say in the colour, even where they change the skin.
        if (shape.use == ClayShape::Use::Keep) return Shade(shape, point);
        if (shape.use == ClayShape::Use::Paint) {
            // Paint has half its strength at its edge and all of it half a blend further in,
            // scaled by its alpha. It leaves the skin as it is.
            share = Clamp01(0.5f - shape.Distance(point) / std::max(shape.blend, 1e-3f)) * shape.color.a;
        } else {
            skin = Join(skin, shape, point, share);
            // A share of 0.3 becomes 0, 0.5 stays and 0.7 becomes 1.
            share = Clamp01((share - 0.3f) / 0.4f);  // colours run less far into each other than shapes
        }
        if (share > 0) color = Lerp(color, Shade(shape, point), share);
    }
    return color.WithAlpha(1);
}

Vec3 Clay::Normal(Vec3 p) const {
    float e = std::max(_bounds.Size().Length() * 2e-3f, 1e-5f);
    // Four corners of a tetrahedron give the slope with the fewest samples.
    Vec3 slope;
    // The corners add up to zero, so the distance common to all samples cancels and only the slope
    // is left.
    for (Vec3 corner : {Vec3{1, -1, -1}, {-1, -1, 1}, {-1, 1, -1}, {1, 1, 1}})
        slope += corner * Distance(p + corner * e);
    return slope.Normalized();
}

Vec3 Clay::OnSkin(float side, float up) const {
    Vec3 middle = _shapes.empty() ? Vec3{} : _shapes.front().at;
    Vec3 out = Quat::Euler({-up, side, 0}) * Vec3{0, 0, 1};
    float far = _bounds.Size().Length() * 2;
    for (int i = 0; i < 200 && far > 0; ++i) {
        float distance = Distance(middle + out * far);
        if (distance < 1e-5f) break;
        // Blended and stretched shapes give only estimated distances, so each step goes 0.8 of the
        // way to avoid jumping through the skin. If nothing is met, the middle is the answer.
        far -= distance * 0.8f;
    }
    return middle + out * std::max(far, 0.0f);
}

// The corners of the cells around the clay, and how far each of them is from the skin.
struct Clay::Grid {
    // These count corners, so there is one cell less in each direction.
    int nx, ny, nz;
    Vec3 origin, cell;
    std::vector<float> distances;

    size_t Index(int x, int y, int z) const { return size_t((z * ny + y) * nx + x); }
    Vec3 Point(Vec3 corner) const { return origin + cell * corner; }
    template <class Visit>
    void EachCell(Visit visit) const {
        for (int z = 0; z + 1 < nz; ++z)
            for (int y = 0; y + 1 < ny; ++y)
                for (int x = 0; x + 1 < nx; ++x) visit(x, y, z);
    }
};

Clay::Grid Clay::Measure(int cells) const {
    Vec3 size = _bounds.Size();
    float longest = std::max({size.x, size.y, size.z});
    auto count = [&](float side) {
        // One extra cell on each side and one closing corner make up the 3. For size 2, 1, 1 and
        // 20 cells this gives 23, 13 and 13 corners with cells of 0.1. The limits need cells to be
        // at least 6.
        return std::clamp(int(std::ceil(side / longest * float(cells))), 6, cells) + 3;
    };
    Grid grid{count(size.x), count(size.y), count(size.z), {}, {}, {}};
    grid.cell = {size.x / float(grid.nx - 3), size.y / float(grid.ny - 3), size.z / float(grid.nz - 3)};
    grid.origin = _bounds.min - grid.cell;
    Fill(grid);
    return grid;
}

// Blocks far from the skin have the distance of their middle.
void Clay::Fill(Grid& grid) const {
    constexpr int kBlock = 4;
    auto [nx, ny, nz] = std::tuple(grid.nx, grid.ny, grid.nz);
    grid.distances.resize(size_t(nx) * size_t(ny) * size_t(nz));
    float reach = grid.cell.Length() * kBlock;  // twice as far as any corner of a block is from its middle
    for (int bz = 0; bz < nz; bz += kBlock)
        for (int by = 0; by < ny; by += kBlock)
            for (int bx = 0; bx < nx; bx += kBlock) {
                float half = (kBlock - 1) / 2.0f;
                // One sample can stand for up to 64 corners. Far from the skin only the sign
                // matters, since no cell there gets a vertex.
                float middle = Distance(grid.Point({float(bx) + half, float(by) + half, float(bz) + half}));
                for (int z = bz; z < std::min(bz + kBlock, nz); ++z)
                    for (int y = by; y < std::min(by + kBlock, ny); ++y)
                        for (int x = bx; x < std::min(bx + kBlock, nx); ++x)
                            grid.distances[grid.Index(x, y, z)] =
                                std::abs(middle) > reach
                                    ? middle
                                    : Distance(grid.Point({float(x), float(y), float(z)}));
            }
}

MeshVertex Clay::OnSurface(Vec3 p, float reach) const {
    Vec3 normal = Normal(p);
    // Each step is limited to reach, so a poor estimate can't throw the vertex far from its cell.
    // The slope is taken anew before the last step, because it may differ where the vertex has
    // arrived.
    for (int i = 0; i < 2; ++i) p -= normal * std::clamp(Distance(p), -reach, reach);
    normal = Normal(p);
    p -= normal * std::clamp(Distance(p), -reach, reach);
    return {p, normal, ColorAt(p), {}};
}

// Surface nets: each cell that the skin passes through gets one vertex, which then slides onto the skin.
std::vector<uint32_t> Clay::AddVertices(const Grid& grid, std::vector<MeshVertex>& vertices) const {
    // Cells without skin keep 0, which is also a valid vertex, so only cells known to be crossed
    // may be looked up.
    std::vector<uint32_t> vertexOf(grid.distances.size());
    float across = grid.cell.Length();
    grid.EachCell([&](int x, int y, int z) {
        Vec3 sum;
        float weight = 0;
        int inside = 0;
        for (int c = 0; c < 8; ++c) {
            int cx = x + (c & 1), cy = y + (c >> 1 & 1), cz = z + (c >> 2);
            // Corners near the skin pull the vertex harder; the small addend avoids dividing by 0
            // when a corner lies right on it.
            float d = grid.distances[grid.Index(cx, cy, cz)], w = 1 / (std::abs(d) + across * 0.05f);
            inside += d < 0;
            sum += Vec3{float(cx), float(cy), float(cz)} * w;
            weight += w;
        }
        if (inside == 0 || inside == 8) return;
        vertexOf[grid.Index(x, y, z)] = uint32_t(vertices.size());
        vertices.push_back(OnSurface(grid.Point(sum / weight), across / 2));
    });
    return vertexOf;
}

void Clay::Build(int cells, std::vector<MeshVertex>& vertices, std::vector<uint32_t>& indices) const {
    // The sweep leaves colours out, so they are filled in from the first new vertex on; earlier
    // contents of the list stay untouched.
    if (size_t first = vertices.size(); _shapes.size() == 1 && SweepShape(_shapes[0], vertices, indices)) {
        for (size_t i = first; i < vertices.size(); ++i)
            vertices[i].color = Shade(_shapes[0], vertices[i].position);
        return;
    }
    Vec3 size = _bounds.Size();
    // Measure divides by the longest side, so empty bounds have to stop here.
    if (std::max({size.x, size.y, size.z}) <= 0) return;
    const Grid grid = Measure(cells);
    const std::vector<uint32_t> vertexOf = AddVertices(grid, vertices);

    // One square across each edge of the grid that the skin crosses.
    auto square = [&](bool flip, uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
        // Exchanging two corners reverses the winding, so that triangles face outwards whichever
        // end of the edge is inside.
        if (flip) std::swap(b, d);
        indices.insert(indices.end(), {a, b, c, a, c, d});
    };
    grid.EachCell([&](int x, int y, int z) {
        // The exact opposite of the test in AddVertices, so all four cells around a crossed edge
        // do have a vertex.
        auto isOut = [&](int cx, int cy, int cz) { return grid.distances[grid.Index(cx, cy, cz)] >= 0; };
        auto v = [&](int dx, int dy, int dz) { return vertexOf[grid.Index(x - dx, y - dy, z - dz)]; };
        bool out = isOut(x, y, z);
        // Where shapes melt into each other, the skin may bulge into the first cells.
        if (y > 0 && z > 0 && out != isOut(x + 1, y, z))
            square(out, v(0, 0, 0), v(0, 1, 0), v(0, 1, 1), v(0, 0, 1));
        // The edge along y is shared by the cells one back in z and x. Naming the axes in turn,
        // y-z, z-x, x-y, keeps the same winding for all three directions.
        if (x > 0 && z > 0 && out != isOut(x, y + 1, z))
            square(out, v(0, 0, 0), v(0, 0, 1), v(1, 0, 1), v(1, 0, 0));
        if (x > 0 && y > 0 && out != isOut(x, y, z + 1))
            square(out, v(0, 0, 0), v(1, 0, 0), v(1, 1, 0), v(0, 1, 0));
    });
}
