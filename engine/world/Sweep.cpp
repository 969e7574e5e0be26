/*
 * Builds the mesh of a tube, a crystal or a turned outline and appends it to the caller's vectors.
 * SweepShape picks the sweep; the sweep computes points and normals in the shape's own space, and
 * Net places them and adds the triangles. Tube and lathe lay row after row, each joined to the one
 * before, so rows must follow the surface in order and hold equally many points. When SweepShape
 * returns false nothing was appended.
 */
#include "engine/world/Clay.h"

namespace {

// Adds the triangles between rows of points, each turned so that it faces outside.
class Net {
public:
    Net(const ClayShape& shape, bool mirrored, std::vector<MeshVertex>& vertices,
        std::vector<uint32_t>& indices)
        : _shape(shape), _side(mirrored ? -1.0f : 1.0f), _vertices(vertices), _indices(indices) {}

    // Turns and moves the point into place first and negates x last, so the mirrored copy lies
    // across the plane x = 0 of the whole model, not of the shape.
    void Add(Vec3 point, Vec3 normal) {
        Vec3 at = _shape.at + _shape.turn * point, out = _shape.turn * normal;
        _vertices.push_back({{at.x * _side, at.y, at.z}, {out.x * _side, out.y, out.z}, {}, {}});
    }
    // The last two rows, of `count` points each that close to a ring.
    void JoinRows(uint32_t count) {
        // Indices count from the end of the vector, which may already hold other shapes. With 20
        // vertices and a count of 10, below is 0 and above 10; for i = 9 next wraps to 0, which
        // closes the ring.
        uint32_t below = uint32_t(_vertices.size()) - 2 * count, above = below + count;
        for (uint32_t i = 0; i < count; ++i) {
            uint32_t next = (i + 1) % count;
            AddTriangle(below + i, above + i, above + next);
            AddTriangle(below + i, above + next, below + next);
        }
    }

    // A flat face of its own.
    void AddFace(Vec3 a, Vec3 b, Vec3 c, Vec3 d, Vec3 outside) {
        // The cross product of the diagonals still gives a normal when one edge has shrunk to a
        // point, as at a crystal's tip. Its sign depends on the order of the corners, so `outside`
        // decides it.
        Vec3 normal = Cross(c - a, d - b).Normalized();
        if (Dot(normal, outside) < 0) normal = -normal;
        // Four new vertices for each face: shared ones would need a common normal and blur the
        // edge.
        uint32_t first = uint32_t(_vertices.size());
        for (Vec3 corner : {a, b, c, d}) Add(corner, normal);
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first, first + 2, first + 3);
    }

private:
    void AddTriangle(uint32_t a, uint32_t b, uint32_t c) {
        const MeshVertex &va = _vertices[a], &vb = _vertices[b], &vc = _vertices[c];
        Vec3 facing = Cross(vb.position - va.position, vc.position - va.position);
        // Triangles without area, as where a ring has shrunk to a point, have no facing to compare
        // and are dropped; their vertices stay.
        if (facing.Length() < 1e-12f) return;
        // The order of the corners follows the stored normals. Callers therefore needn't care
        // about winding, and the mirrored copy, whose winding is reversed, comes out right too.
        if (Dot(facing, va.normal + vb.normal + vc.normal) < 0) std::swap(b, c);
        _indices.insert(_indices.end(), {a, b, c});
    }
    const ClayShape& _shape;
    float _side;
    std::vector<MeshVertex>& _vertices;
    std::vector<uint32_t>& _indices;
};

// `place`: counts the points of the line.
float RadiusAt(const ClayShape& shape, float place) {
    // Stretches the radii evenly over the points, whose numbers may differ. With 5 points and 3
    // radii, place 3 becomes 1.5, halfway between the second and third radius. Needs at least two
    // points and one radius.
    place *= float(shape.radii.size() - 1) / float(shape.points.size() - 1);
    size_t at = std::min(size_t(place), shape.radii.size() - 1),
           next = std::min(at + 1, shape.radii.size() - 1);
    return Lerp(shape.radii[at], shape.radii[next], place - float(at));
}

// All rings stand square to the straight line from first to last point, even where the line bends,
// so each side stays flat. No caps are added: an end closes only where its radius is 0.
void SweepCrystal(const ClayShape& shape, Net& net) {
    constexpr int kSides = 6;
    const auto& line = shape.points;
    Vec3 way = (line.back() - line.front()).Normalized(),
         side = Cross(way, Vec3{0.31f, 0.2f, 0.93f}).Normalized();
    Vec3 other = Cross(way, side);
    for (size_t i = 0; i + 1 < line.size(); ++i)
        for (int k = 0; k < kSides; ++k) {
            float angle = 2 * kPi * float(k) / kSides, next = 2 * kPi * float(k + 1) / kSides;
            Vec3 a = side * std::cos(angle) + other * std::sin(angle),
                 b = side * std::cos(next) + other * std::sin(next);
            float low = RadiusAt(shape, float(i)), high = RadiusAt(shape, float(i + 1));
            net.AddFace(line[i] + a * low, line[i] + b * low, line[i + 1] + b * high, line[i + 1] + a * high,
                        a + b);
        }
}

// A circle pushed along the line, with a round cap at each end.
void SweepTube(const ClayShape& shape, Net& net) {
    constexpr uint32_t kAround = 10;
    const auto& line = shape.points;
    size_t last = line.size() - 1;
    Vec3 side{0.31f, 0.2f, 0.93f};
    bool first = true;
    auto row = [&](Vec3 center, Vec3 way, float radius, float lean) {
        // lean: how far the normals turn from the side to the way, as on a cap.
        side = Cross(way, Cross(side, way)).Normalized();
        Vec3 other = Cross(way, side);
        for (uint32_t i = 0; i < kAround; ++i) {
            float angle = 2 * kPi * float(i) / kAround;
            Vec3 out = side * std::cos(angle) + other * std::sin(angle);
            net.Add(center + out * radius, (out * std::cos(lean) + way * std::sin(lean)).Normalized());
        }
        // The first row has nothing before it to join.
        if (!std::exchange(first, false)) net.JoinRows(kAround);
    };
    for (size_t i = 0; i <= last; ++i) {
        // The direction at a point runs from its neighbour before to the one after, which halves a
        // bend; the ends use their only neighbour. If the two coincide, up is taken.
        Vec3 way = (line[std::min(i + 1, last)] - line[i ? i - 1 : 0]).Normalized();
        if (way == Vec3{}) way = {0, 1, 0};
        float radius = RadiusAt(shape, float(i));
        // Where the tube grows thinner its side looks ahead.
        size_t from = i ? i - 1 : 0, to = std::min(i + 1, last);
        float thinner = RadiusAt(shape, float(from)) - RadiusAt(shape, float(to));
        // A radius that falls from 0.2 to 0.1 over a length of 0.1 leans the normals 45 degrees
        // ahead; a growing one leans them back.
        float slope = std::atan2(thinner, std::max(Distance(line[from], line[to]), 1e-5f));
        auto cap = [&](std::initializer_list<float> leans) {
            for (float lean : leans)
                row(line[i] + way * (radius * std::sin(lean)), way, radius * std::cos(lean), lean);
        };
        // The cap goes from the tip inwards and the one at the end outwards, to keep the rows in
        // order. At a lean of 1.5 the ring has about 7% of the radius.
        if (i == 0) cap({-1.5f, -1.0f, -0.5f});
        row(line[i], way, radius, slope);
        // Must leave here, as the code below reads the point after this one.
        if (i == last) return cap({0.5f, 1.0f, 1.5f});
        // Colours change along the way, so a long piece gets rows in between.
        int pieces = std::clamp(int(Distance(line[i], line[i + 1]) / 0.06f), 1, 6);
        // Points 0.2 apart make 3 pieces, so two rows go in between, at a third and two thirds.
        for (int piece = 1; piece < pieces; ++piece) {
            float t = float(piece) / float(pieces);
            row(Lerp(line[i], line[i + 1], t), way, RadiusAt(shape, float(i) + t), slope);
        }
    }
}

// A tube that is fat for its length would fold where it bends.
bool IsSlim(const ClayShape& tube) {
    // Compares the widest radius with the length along the line: at length 1 a radius of 0.3 is
    // slim, 0.4 is not.
    float length = 0;
    for (size_t i = 1; i < tube.points.size(); ++i) length += Distance(tube.points[i - 1], tube.points[i]);
    return *std::max_element(tube.radii.begin(), tube.radii.end()) < length * 0.35f;
}

// The outline turned round the axis. At a corner both sides have their own normals, which blend between them.
void SweepLathe(const ClayShape& shape, Net& net) {
    const auto& outline = shape.points;
    float area = 0, widest = 0;
    for (size_t i = 0; i < outline.size(); ++i) {
        Vec3 a = outline[i], b = outline[(i + 1) % outline.size()];
        // Twice the signed area of the closed outline. Only its sign is used: it tells which way
        // round the points go, and so which side of an edge is outside.
        area += a.x * b.y - b.x * a.y;
        widest = std::max(widest, a.x);
    }
    // Wider shapes get more points around: 30 at a widest radius of 0.5. The number is fixed for
    // the whole shape because JoinRows needs equal rows.
    uint32_t around = uint32_t(std::clamp(int(widest * 60), 18, 56));
    bool first = true;
    auto row = [&](Vec3 point, Vec3 out) {
        for (uint32_t i = 0; i < around; ++i) {
            float angle = 2 * kPi * float(i) / float(around), c = std::cos(angle), s = std::sin(angle);
            // Pushes the outline outwards by `round`, but never across the axis.
            float radius = std::max(0.0f, point.x + out.x * shape.round);
            net.Add({radius * c, point.y + out.y * shape.round, radius * s}, {out.x * c, out.y, out.x * s});
        }
        if (!std::exchange(first, false)) net.JoinRows(around);
    };
    auto outside = [&](size_t i) {
        Vec3 a = outline[i % outline.size()], b = outline[(i + 1) % outline.size()];
        if (a.x <= 0 && b.x <= 0) return Vec3{};  // along the axis
        // For an outline that runs counterclockwise, an edge going up from (1, 0) to (1, 1) gives
        // (1, 0), away from the axis; a clockwise one needs the sign turned.
        return Vec3{b.y - a.y, a.x - b.x, 0}.Normalized() * (area < 0 ? -1.0f : 1.0f);
    };
    for (size_t i = 0; i < outline.size(); ++i) {
        Vec3 before = outside(i + outline.size() - 1), after = outside(i);
        // Edges that meet at less than 35 degrees share one row with the middle normal and look
        // smooth. Otherwise each edge gets its own row; with a `round` of 0 both lie in the same
        // place and the triangles between them drop out.
        if (AngleBetween(before, after) < 35 && before != Vec3{} && after != Vec3{}) {
            row(outline[i], (before + after).Normalized());
            continue;
        }
        if (before != Vec3{}) row(outline[i], before);
        if (after != Vec3{}) row(outline[i], after);
    }
    // Comes back to the first point to close the surface, unless the last edge runs along the
    // axis, where there is none.
    if (outside(outline.size() - 1) != Vec3{}) row(outline[0], outside(outline.size() - 1));
}

}  // namespace

bool SweepShape(const ClayShape& shape, std::vector<MeshVertex>& vertices, std::vector<uint32_t>& indices) {
    bool tube = shape.kind == ClayShape::Kind::Tube;
    // Refuses before anything is appended. A cut tube passes however fat it is, since IsSlim is
    // asked only for round ones.
    if (tube ? !shape.cut && !IsSlim(shape) : shape.kind != ClayShape::Kind::Lathe) return false;
    for (bool mirrored : {false, true}) {
        if (mirrored && !shape.mirrored) break;
        Net net(shape, mirrored, vertices, indices);
        if (shape.cut)
            SweepCrystal(shape, net);
        else if (tube)
            SweepTube(shape, net);
        else
            SweepLathe(shape, net);
    }
    return true;
}
