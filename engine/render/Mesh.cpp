#include "engine/render/Mesh.h"

#include <GLES3/gl3.h>

Mesh::Mesh(std::vector<MeshVertex> vertices, std::vector<uint32_t> indices)
    : _vertices(std::move(vertices)), _indices(std::move(indices)) {
    if (_vertices.empty()) return;
    _bounds = {_vertices[0].position, _vertices[0].position};
    for (const MeshVertex& vertex : _vertices) _bounds.Include(vertex.position);
}

Mesh::~Mesh() {
    if (!_array) return;
    glDeleteVertexArrays(1, &_array);
    glDeleteBuffers(2, _buffers);
}

static bool Alike(const MeshVertex& a, const MeshVertex& b) {
    float color =
        std::abs(a.color.r - b.color.r) + std::abs(a.color.g - b.color.g) + std::abs(a.color.b - b.color.b);
    return Dot(a.normal, b.normal) > 0.5f && color < 0.15f;
}

std::shared_ptr<Mesh> Mesh::Coarser(float cell) const {
    struct Group {
        MeshVertex first;
        Vec3 position, normal;
        float count = 0;
    };
    std::vector<Group> groups;
    std::map<std::array<int, 3>, std::vector<uint32_t>> cells;  // the groups in each
    std::vector<uint32_t> groupOf(_vertices.size()), indices;
    for (size_t i = 0; i < groupOf.size(); ++i) {
        const MeshVertex& vertex = _vertices[i];
        Vec3 at = vertex.position / cell;
        auto& here = cells[{int(std::floor(at.x)), int(std::floor(at.y)), int(std::floor(at.z))}];
        auto same = std::find_if(here.begin(), here.end(),
                                 [&](uint32_t group) { return Alike(groups[group].first, vertex); });
        if (same == here.end()) {
            same = here.insert(same, uint32_t(groups.size()));
            groups.push_back({vertex});
        }
        Group& group = groups[groupOf[i] = *same];
        group.position += vertex.position, group.normal += vertex.normal, ++group.count;
    }
    std::vector<MeshVertex> vertices;
    for (const Group& group : groups) {
        vertices.push_back(group.first);
        vertices.back().position = group.position / group.count;
        vertices.back().normal = group.normal.Normalized();
    }
    for (size_t i = 0; i < _indices.size(); i += 3) {
        uint32_t a = groupOf[_indices[i]], b = groupOf[_indices[i + 1]], c = groupOf[_indices[i + 2]];
        if (a != b && b != c && c != a) indices.insert(indices.end(), {a, b, c});
    }
    return std::make_shared<Mesh>(std::move(vertices), std::move(indices));
}

void Mesh::Bind() const {
    if (_array) return glBindVertexArray(_array);
    glGenVertexArrays(1, &_array);
    glGenBuffers(2, _buffers);
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(_vertices.size() * sizeof(MeshVertex)), _vertices.data(),
                 GL_STATIC_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(_indices.size() * 4), _indices.data(), GL_STATIC_DRAW);
    const std::pair<int, size_t> parts[] = {{3, offsetof(MeshVertex, position)},
                                            {3, offsetof(MeshVertex, normal)},
                                            {4, offsetof(MeshVertex, color)},
                                            {2, offsetof(MeshVertex, uv)}};
    for (uint32_t i = 0; i < 4; ++i) {
        glVertexAttribPointer(i, parts[i].first, GL_FLOAT, false, sizeof(MeshVertex),
                              reinterpret_cast<const void*>(parts[i].second));
        glEnableVertexAttribArray(i);
    }
}
