// Leaves out of a mesh what nobody sees from afar: neighbours on its surface melt into one, pass after pass,
// where the surface is nearly flat between them and of one colour.
#include <numeric>

#include "engine/render/Mesh.h"

namespace {

class Melting {
public:
    Melting(std::vector<MeshVertex> vertices, std::vector<uint32_t> indices)
        : _vertices(std::move(vertices)),
          _indices(std::move(indices)),
          _painted(_vertices.size()),
          _hold(_vertices.size()) {
        constexpr float kSharp = 0.1f;
        for (size_t i = 0; i < _indices.size(); ++i) {
            uint32_t a = _indices[i], b = _indices[Next(i)];
            if (ColorGap(_vertices[a].color, _vertices[b].color) > kSharp) _painted[a] = _painted[b] = true;
        }
    }

    // Until the surface has moved by about `error`.
    void Run(float error) {
        _error = error;
        for (int pass = 0; pass < 6; ++pass) {
            size_t before = _indices.size();
            FindEdges();
            MeltPairs();
            Apply();
            if (_indices.size() > before * 4 / 5) return;
        }
    }
    // Without what no triangle uses any more.
    std::shared_ptr<Mesh> Result() const {
        constexpr uint32_t kUnused = ~0u;
        std::vector<uint32_t> place(_vertices.size(), kUnused), indices;
        std::vector<MeshVertex> vertices;
        for (uint32_t index : _indices) {
            if (place[index] == kUnused) {
                place[index] = uint32_t(vertices.size());
                vertices.push_back(_vertices[index]);
            }
            indices.push_back(place[index]);
        }
        return std::make_shared<Mesh>(std::move(vertices), std::move(indices));
    }
    size_t IndexCount() const { return _indices.size(); }

private:
    enum Hold : uint8_t {
        Free,
        Line,  // a painted line runs here, so it moves along that line only
        Rim,   // the surface ends here and goes on with other vertices: it would tear open
    };
    struct Edge {
        uint32_t low, high;  // vertices
        int triangles = 0;
    };
    static float ColorGap(const Color& a, const Color& b) {
        return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b);
    }

    // The next corner of the same triangle.
    static size_t Next(size_t i) { return i % 3 == 2 ? i - 2 : i + 1; }

    // Sorted by their lower vertex, each once.
    void FindEdges() {
        for (size_t i = 0; i < _vertices.size(); ++i) _hold[i] = _painted[i] ? Line : Free;
        _first.assign(_vertices.size() + 1, 0);
        for (size_t i = 0; i < _indices.size(); ++i) ++_first[std::min(_indices[i], _indices[Next(i)]) + 1];
        std::partial_sum(_first.begin(), _first.end(), _first.begin());
        _edges.assign(_indices.size(), {});
        std::vector<uint32_t> end(_first.begin(), _first.end() - 1);
        for (size_t i = 0; i < _indices.size(); ++i) {
            auto [low, high] = std::minmax(_indices[i], _indices[Next(i)]);
            auto from = _edges.begin() + _first[low], to = _edges.begin() + end[low];
            auto same = std::find_if(from, to, [high = high](const Edge& edge) { return edge.high == high; });
            if (same == to) *same = {low, high}, ++end[low];
            ++same->triangles;
        }
        std::erase_if(_edges, [](const Edge& edge) { return edge.triangles == 0; });
        for (const Edge& edge : _edges)
            if (edge.triangles == 1) _hold[edge.low] = _hold[edge.high] = Rim;
    }

    bool MayMelt(uint32_t a, uint32_t b) const {
        constexpr float kWidest = 0.3f;  // radians between normals, or light would show the corners
        constexpr float kSameColor = 0.15f;
        const MeshVertex &va = _vertices[a], &vb = _vertices[b];
        if (_hold[a] == Rim && _hold[b] == Rim) return false;
        if (ColorGap(va.color, vb.color) > kSameColor) return false;
        float length = Distance(va.position, vb.position), angle = Distance(va.normal, vb.normal);
        if (_hold[a] == Line && _hold[b] == Line && length > 6 * _error) return false;
        if (length < 6 * _error) return angle < 1;
        return angle < kWidest && length * angle / 8 < _error;
    }

    // Each vertex once a pass, so that none wanders.
    void MeltPairs() {
        _to.resize(_vertices.size());
        std::iota(_to.begin(), _to.end(), 0u);
        std::vector<bool> met(_vertices.size());
        for (const Edge& edge : _edges) {
            uint32_t a = edge.low, b = edge.high;
            if (met[a] || met[b] || !MayMelt(a, b)) continue;
            met[a] = met[b] = true;
            if (_hold[b] > _hold[a]) std::swap(a, b);
            _to[b] = a;
            MeshVertex &stays = _vertices[a], &goes = _vertices[b];
            if (_hold[a] != _hold[b]) continue;
            stays.position = (stays.position + goes.position) / 2;
            stays.normal = (stays.normal + goes.normal).Normalized();
            stays.color = Lerp(stays.color, goes.color, 0.5f);
        }
    }

    void Apply() {
        size_t kept = 0;
        for (size_t i = 0; i < _indices.size(); i += 3) {
            uint32_t a = _to[_indices[i]], b = _to[_indices[i + 1]], c = _to[_indices[i + 2]];
            if (a == b || b == c || c == a) continue;
            for (uint32_t index : {a, b, c}) _indices[kept++] = index;
        }
        _indices.resize(kept);
    }

    std::vector<MeshVertex> _vertices;
    std::vector<uint32_t> _indices, _to;  // _to: what each vertex melts into
    std::vector<Edge> _edges;
    std::vector<uint32_t> _first;  // of the edges of each lower vertex
    std::vector<bool> _painted;    // another colour begins beside it
    std::vector<Hold> _hold;
    float _error = 0;
};

}  // namespace

void Mesh::AddLevels() {
    constexpr size_t kSmall = 3 * 60;  // indices; fewer don't cost anything
    float size = _bounds.Size().Length();
    Melting melting(_vertices, _indices);
    size_t last = _indices.size();
    for (float error = size / 4000; error < size / 60 && last > kSmall; error *= 2) {
        melting.Run(error);
        if (melting.IndexCount() > last * 2 / 3) continue;
        _levels.push_back({error, melting.Result()});
        last = melting.IndexCount();
    }
}

const Mesh& Mesh::Within(float error) const {
    const Mesh* mesh = this;
    for (const Level& level : _levels)
        if (level.error <= error) mesh = level.mesh.get();
    return *mesh;
}
