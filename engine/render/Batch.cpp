/*
 * Shapes are cut to the clip on the processor, split into triangles and gathered until something
 * forces a draw call: another texture page, a change of effects, indices that would no longer fit
 * 16 bits, a call of Flush or the end of the batch. Because the cutting happens in Add, the clip
 * may change between two shapes without a draw call. PackColor makes the premultiplied colours
 * that the blending in Flush expects.
 */
#include "engine/render/Batch.h"

#include <GLES3/gl3.h>

#include "engine/render/Device.h"

static const char* const kVertexShader = R"(
uniform vec2 size;
in vec2 position, uv;
in vec4 color;
out vec2 texel;
out vec4 tint;
void main() {
    texel = uv;
    tint = color;
    gl_Position = vec4(position / size * 2.0 - 1.0, 0.0, 1.0);
}
)";
static const char* const kPlainShader = R"(
uniform sampler2D page;
in vec2 texel;
in vec4 tint;
out vec4 color;
void main() { color = texture(page, texel) * tint; }
)";
// The place within the area comes from the pixel, not from the corners, so an effect runs once
// across it however many shapes lie there.
static const char* const kEffectShader = R"(
uniform sampler2D page;
uniform vec4 area;
uniform float inverse;
in vec2 texel;
in vec4 tint;
out vec4 color;
void main() {
    vec4 picture = texture(page, texel);
    picture = mix(picture, vec4(1.0 - picture.a), inverse);
    color = Affect(picture * tint, vec3((gl_FragCoord.xy - area.xy) / area.zw, 0.0));
}
)";

namespace {
// What all batches share; made once for the program's life.
struct Tools {
    uint32_t plain, effect, array, buffers[2];
    std::vector<Batch::Vertex> vertices;
    std::vector<uint16_t> indices;
};
}  // namespace

static Tools& SharedTools() {
    static Tools& tools = *[] {
        UseDevice();
        auto* t = new Tools;
        t->plain = MakeProgram(kVertexShader, kPlainShader, "position uv color");
        t->effect =
            MakeProgram(kVertexShader, std::string(kEffectsShader) + kEffectShader, "position uv color");
        glGenVertexArrays(1, &t->array);
        glBindVertexArray(t->array);
        glGenBuffers(2, t->buffers);
        glBindBuffer(GL_ARRAY_BUFFER, t->buffers[0]);
        // This binding is stored in the vertex array, so Flush gets the index buffer back with the
        // array; the vertex buffer it has to bind itself.
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, t->buffers[1]);
        auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
        glVertexAttribPointer(0, 2, GL_FLOAT, false, sizeof(Batch::Vertex),
                              at(offsetof(Batch::Vertex, position)));
        glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(Batch::Vertex), at(offsetof(Batch::Vertex, uv)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(Batch::Vertex),
                              at(offsetof(Batch::Vertex, color)));
        for (uint32_t i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
        return t;
    }();
    return tools;
}

// Half transparent red (1, 0, 0, 0.5) gives 128 for red and for alpha: 0x80000080. Additive leaves
// the top byte 0, and the blending in Flush then keeps all of what is behind and adds the colour.
uint32_t PackColor(const Color& c, bool additive) {
    float alpha = Clamp01(c.a);
    auto part = [](float v) { return uint32_t(Clamp01(v) * 255 + 0.5f); };
    return part(Clamp01(c.r) * alpha) | part(Clamp01(c.g) * alpha) << 8 | part(Clamp01(c.b) * alpha) << 16 |
           (additive ? 0 : part(alpha) << 24);
}

static Batch::Vertex Between(const Batch::Vertex& a, const Batch::Vertex& b, float t) {
    Batch::Vertex v{Lerp(a.position, b.position, t), Lerp(a.uv, b.uv, t), 0};
    for (int shift = 0; shift < 32; shift += 8)
        v.color |= uint32_t(Lerp(float(a.color >> shift & 255), float(b.color >> shift & 255), t) + 0.5f)
                   << shift;
    return v;
}

// Cuts away what lies beyond one side of the clip.
template <class Inside>
static void Cut(std::vector<Batch::Vertex>& shape, std::vector<Batch::Vertex>& scratch, Inside inside) {
    scratch.clear();
    for (size_t i = 0; i < shape.size(); ++i) {
        const auto &a = shape[i], &b = shape[(i + 1) % shape.size()];
        float da = inside(a.position), db = inside(b.position);
        if (da >= 0) scratch.push_back(a);
        // An edge that crosses the side gets a new corner there: distances 30 and -10 give t = 30
        // / 40 = 0.75. Just one of the two is negative, so the divisor is never 0.
        if ((da >= 0) != (db >= 0)) scratch.push_back(Between(a, b, da / (da - db)));
    }
    shape.swap(scratch);
}

Batch::Batch(Surface& surface)
    : clip{0, 0, float(surface.Width()), float(surface.Height())}, _surface(surface) {
    surface.Bind();  // fails here if it can't be drawn on, not when the batch ends
    // The memory of the last batch serves again.
    _vertices.swap(SharedTools().vertices);
    _indices.swap(SharedTools().indices);
}

Batch::~Batch() {
    // Draws what still waits, so the surface has to outlive the batch. It also clears both vectors
    // before their memory goes back for the next one.
    Flush();
    _vertices.swap(SharedTools().vertices);
    _indices.swap(SharedTools().indices);
}

void Batch::Add(const std::shared_ptr<AtlasPage>& page, std::span<const Vertex> corners) {
    Vec2 low = corners[0].position, high = low;
    for (const Vertex& v : corners) {
        low = {std::min(low.x, v.position.x), std::min(low.y, v.position.y)};
        high = {std::max(high.x, v.position.x), std::max(high.y, v.position.y)};
    }
    if (high.x <= clip.x || high.y <= clip.y || low.x >= clip.Right() || low.y >= clip.Top()) return;
    static std::vector<Vertex> cut, scratch;
    if (low.x < clip.x || low.y < clip.y || high.x > clip.Right() || high.y > clip.Top()) {
        cut.assign(corners.begin(), corners.end());
        Cut(cut, scratch, [&](Vec2 p) { return p.x - clip.x; });
        Cut(cut, scratch, [&](Vec2 p) { return p.y - clip.y; });
        Cut(cut, scratch, [&](Vec2 p) { return clip.Right() - p.x; });
        Cut(cut, scratch, [&](Vec2 p) { return clip.Top() - p.y; });
        corners = cut;
        if (corners.size() < 3) return;
    }
    // Indices have 16 bits: with 65,530 corners waiting, four more still fit, but the next four
    // would make 65,538 and force a flush. That has to come before the new page is set, since
    // Flush draws with _page.
    if (page != _page || _vertices.size() + corners.size() > 0xFFFF) {
        Flush();
        _page = page;
        Atlas::Touch(*page);
    }
    auto first = uint16_t(_vertices.size());
    _vertices.insert(_vertices.end(), corners.begin(), corners.end());
    // A fan around the first corner, which is why shapes must be convex: four corners starting at
    // 8 give 8, 9, 10 and 8, 10, 11.
    for (uint16_t i = 2; i < corners.size(); ++i)
        _indices.insert(_indices.end(), {first, uint16_t(first + i - 1), uint16_t(first + i)});
}

void Batch::SetEffects(const Effects& effects, const Rect& area) {
    if (!effects.Any() && !_effects.Any()) return;
    // Effects hold for a whole draw call, so waiting shapes first go out with the old ones.
    Flush();
    _effects = effects;
    _area = area;
}

int Batch::Flush() {
    if (_indices.empty()) return _calls;
    const Tools& tools = SharedTools();
    _surface.Bind();
    uint32_t program = _effects.Any() ? tools.effect : tools.plain;
    glUseProgram(program);
    glUniform2f(glGetUniformLocation(program, "size"), float(_surface.Width()), float(_surface.Height()));
    if (_effects.Any()) {
        _effects.Send(program);
        glUniform4f(glGetUniformLocation(program, "area"), _area.x, _area.y, _area.width, _area.height);
    }
    // Without the depth test the order of Add decides what covers what, and without culling the
    // corners may run either way round.
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    glBindTexture(GL_TEXTURE_2D, _page->texture);
    glBindVertexArray(tools.array);
    glBindBuffer(GL_ARRAY_BUFFER, tools.buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(_vertices.size() * sizeof(Vertex)), _vertices.data(),
                 GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(_indices.size() * 2), _indices.data(), GL_STREAM_DRAW);
    glDrawElements(GL_TRIANGLES, GLsizei(_indices.size()), GL_UNSIGNED_SHORT, nullptr);
    _vertices.clear();
    _indices.clear();
    return ++_calls;
}
