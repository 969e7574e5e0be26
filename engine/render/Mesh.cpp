/*
 * Holds a shape's triangles in memory with the box around them, and copies them into buffers of
 * the graphics device at the first Bind. Later calls only bind the vertex array again, so a change
 * to the vertices after that would not show.
 */
#include "engine/render/Mesh.h"

#include <GLES3/gl3.h>

Mesh::Mesh(std::vector<MeshVertex> vertices, std::vector<uint32_t> indices)
    : _vertices(std::move(vertices)), _indices(std::move(indices)) {
    _vertices.shrink_to_fit();  // they grew one by one, and stay for long
    _indices.shrink_to_fit();
    if (_vertices.empty()) return;
    _bounds = {_vertices[0].position, _vertices[0].position};
    for (const MeshVertex& vertex : _vertices) _bounds.Include(vertex.position);
}

Mesh::~Mesh() {
    // A mesh that was never bound has nothing on the device, so it can go without a graphics
    // context.
    if (!_array) return;
    glDeleteVertexArrays(1, &_array);
    glDeleteBuffers(2, _buffers);
}

void Mesh::Bind() const {
    if (_array) return glBindVertexArray(_array);
    glGenVertexArrays(1, &_array);
    glGenBuffers(2, _buffers);
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(_vertices.size() * sizeof(MeshVertex)), _vertices.data(),
                 GL_STATIC_DRAW);
    // Bound while the vertex array is current, which remembers it; binding the array later brings
    // the indices back too.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(_indices.size() * 4), _indices.data(), GL_STATIC_DRAW);
    // The order gives the attribute numbers 0 to 3, so shaders for meshes have to name position,
    // normal, colour and uv in this order.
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
