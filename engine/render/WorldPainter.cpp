/*
 * Collects the meshes, shadows and particles of one view and draws them when the WorldPainter
 * ends. The Draw methods only add items to the scene's lists; the destructor calls Render, which
 * draws either straight on the surface or on a WorldCanvas that is laid over it afterwards.
 * DrawAll needs its order: solid meshes, clear meshes, then flat quads, each tested against the
 * depth left by those before. Blending expects premultiplied colours. Meshes and surface must
 * outlive the painter.
 */
#include "engine/render/WorldPainter.h"

#include <GLES3/gl3.h>

#include "engine/render/Batch.h"
#include "engine/render/Device.h"
#include "engine/render/Painter.h"
#include "engine/render/TextureSource.h"
#include "engine/render/WorldCanvas.h"

// Sunlight begins a little past the edge, at a dot product of -0.25, so the shadow line is soft.
// Normals pointing up take the sky's light, those pointing down the ground's. `edge` is 0 where
// the surface faces the eye and 1 at the outline, where rim and glow show. The sum is cut at 1
// before it is multiplied by alpha, as premultiplied colour must not exceed its alpha.
static const char* const kLightShader = R"(
uniform vec3 eye, toSun, sun, sky, ground, glow;
uniform float rim;
vec4 Lit(vec4 base, vec3 at, vec3 facing) {
    vec3 n = normalize(facing), v = normalize(eye - at);
    float lit = smoothstep(-0.25, 1.0, dot(n, toSun));
    vec3 light = mix(ground, sky, n.y * 0.5 + 0.5) * 0.72 + sun * lit * 0.62;
    float gloss = max(dot(n, normalize(toSun + v)), 0.0);
    gloss *= gloss, gloss *= gloss, gloss *= gloss, gloss *= gloss, gloss *= gloss;  // to the power of 32
    float edge = 1.0 - max(dot(n, v), 0.0);
    vec3 shine = sky * rim * edge * edge * edge * (0.4 + 0.6 * lit) + sun * gloss * 0.18 + glow * edge * edge;
    return vec4(min(base.rgb * light + shine, 1.0) * base.a, base.a);
}
)";

// Dividing the normal by the square of the scale, which the model then multiplies in once, leaves
// it divided by the scale, and so upright on a stretched surface: with an x scale of 2, x is
// divided by 4 and doubled. `inside` is the place within the model at its shown size but unturned,
// so that effects move along with it.
static const char* const kMeshVertexShader = R"(
uniform mat4 camera, model;
uniform vec3 stretch;  // the model's own scale
uniform vec4 window;   // of the texture page
in vec3 position, normal;
in vec4 color;
in vec2 uv;
out vec3 at, facing, inside;
out vec4 tint;
out vec2 texel;
void main() {
    vec4 world = model * vec4(position, 1.0);
    at = world.xyz;
    facing = mat3(model) * (normal / (stretch * stretch));
    inside = position * stretch;
    tint = color;
    texel = window.xy + uv * window.zw;
    gl_Position = camera * world;
}
)";
static const char* const kMeshShader = R"(
uniform sampler2D page;
uniform vec4 paint;
in vec3 at, facing, inside;
in vec4 tint;
in vec2 texel;
out vec4 color;
void main() {
    vec4 base = tint * paint * texture(page, texel);
    color = Lit(base, at, facing);
    SHADE
}
)";

// Lights corners only, where triangles are too small for a difference.
static const char* const kQuickVertexShader = R"(
uniform mat4 camera, model;
uniform vec3 stretch;
uniform vec4 paint;
in vec3 position, normal;
in vec4 color;
out vec4 tint;
void main() {
    vec4 world = model * vec4(position, 1.0);
    tint = Lit(color * paint, world.xyz, mat3(model) * (normal / (stretch * stretch)));
    gl_Position = camera * world;
}
)";
// Reads no texture, which is why DrawMeshes takes this program for untextured meshes only.
static const char* const kQuickShader = R"(
in vec4 tint;
out vec4 color;
void main() { color = tint; }
)";

static const char* const kFlatVertexShader = R"(
uniform mat4 camera;
in vec3 position;
in vec2 uv;
in vec4 color;
out vec4 tint;
out vec2 texel;
void main() {
    tint = color;
    texel = uv;
    gl_Position = camera * vec4(position, 1.0);
}
)";
static const char* const kFlatShader = R"(
uniform sampler2D page;
in vec4 tint;
in vec2 texel;
out vec4 color;
void main() { color = texture(page, texel) * tint; }
)";

namespace {

struct MeshProgram {
    MeshProgram(const std::string& vertex, const std::string& fragment)
        : id(MakeProgram(vertex, fragment, "position normal color uv")) {
        // A uniform the program doesn't use gets -1, which OpenGL ignores when a value is sent; so
        // DrawMeshes can send the same set to each program, also to `quick`, which has no
        // `window`.
        for (auto [name, place] : {std::pair{"model", &model},
                                   {"stretch", &stretch},
                                   {"window", &window},
                                   {"paint", &paint},
                                   {"glow", &glow}})
            *place = glGetUniformLocation(id, name);
    }
    static MeshProgram Whole(bool effects) {
        std::string shader = kMeshShader;
        // With effects, pixels that Affect leaves with less than half their alpha are discarded
        // and write no depth either, so what lies behind shows through the holes.
        shader.replace(shader.find("SHADE"), 5,
                       effects ? "color = Affect(color, inside); if (color.a < 0.5 * base.a) discard;" : "");
        return {kMeshVertexShader, (effects ? kEffectsShader : "") + std::string(kLightShader) + shader};
    }
    uint32_t id;
    int model = -1, stretch = -1, window = -1, paint = -1, glow = -1;
};

struct FlatVertex {
    Vec3 position;
    Vec2 uv;
    uint32_t color;
};

struct Tools {
    MeshProgram plain = MeshProgram::Whole(false), effects = MeshProgram::Whole(true),
                quick{std::string(kLightShader) + kQuickVertexShader, kQuickShader};
    uint32_t flat = MakeProgram(kFlatVertexShader, kFlatShader, "position uv color");
    uint32_t flatArray = 0, flatBuffer = 0;
    Slot white, dot;
};

// Waits until the painter ends, so `mesh` must live that long; the slot is a copy, as the
// texture's source may drop its own.
struct MeshItem {
    const Mesh* mesh;
    Matrix4 placement;
    Color color;
    Slot slot;
    Vec2 offset;
    Effects effects;
    bool textured;
};

// `right` and `up` span the whole quad, whose corners lie half of each from the centre.
struct FlatItem {
    float distance;
    Slot slot;
    Vec3 center, right, up;
    uint32_t color;
};

}  // namespace

static Slot SoftDot() {
    Bitmap dot(64, 64);
    for (int y = 0; y < 64; ++y)
        for (int x = 0; x < 64; ++x) {
            // 1 at the centre and 0 from 31 pixels on, so the outermost pixels are empty and no
            // edge shows. Between them the curve is a smoothstep: halfway out, 0.25 * 2 * 255 +
            // 0.5 gives 128. All four bytes are equal, which makes premultiplied white.
            float left = Clamp01(1 - Vec2{float(x) - 31.5f, float(y) - 31.5f}.Length() / 31);
            std::memset(&dot.rgba[size_t(y * 64 + x) * 4], int(left * left * (3 - 2 * left) * 255 + 0.5f), 4);
        }
    return Atlas::Add(dot);
}

static Slot White() {
    Bitmap white(1, 1);
    std::fill(white.rgba.begin(), white.rgba.end(), uint8_t(255));
    return Atlas::Add(white);
}

static Tools& SharedTools() {
    static Tools& tools = *[] {
        UseDevice();
        auto* t = new Tools;
        glGenVertexArrays(1, &t->flatArray);
        glGenBuffers(1, &t->flatBuffer);
        glBindVertexArray(t->flatArray);
        glBindBuffer(GL_ARRAY_BUFFER, t->flatBuffer);
        auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
        // The vertex array remembers the buffer bound at this point, so DrawVertices can fill it
        // anew without setting these again. The places 0, 1 and 2 follow the names given for
        // `flat`: position, uv, color.
        glVertexAttribPointer(0, 3, GL_FLOAT, false, sizeof(FlatVertex), at(offsetof(FlatVertex, position)));
        glVertexAttribPointer(1, 2, GL_FLOAT, false, sizeof(FlatVertex), at(offsetof(FlatVertex, uv)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, true, sizeof(FlatVertex),
                              at(offsetof(FlatVertex, color)));
        for (uint32_t i = 0; i < 3; ++i) glEnableVertexAttribArray(i);
        return t;
    }();
    if (!tools.white.Alive()) tools.white = White();
    if (!tools.dot.Alive()) tools.dot = SoftDot();
    return tools;
}

class WorldPainter::Scene {
public:
    Scene(Surface& surface, const WorldView& view);
    void Render();
    void DrawAll(bool direct);
    void SetCamera(uint32_t program) const;
    void DrawMeshes(const std::vector<MeshItem>& items) const;
    void LayOver(const std::shared_ptr<AtlasPage>& result, const Rect& area) const;
    void DrawBackdrop() const;  // wherever nothing stands yet
    void DrawFlats();
    void DrawFlats(std::vector<FlatItem>& items) const;
    // How far the mesh's surface may move without that anybody sees it, in its own units.
    float Unseen(const Mesh& mesh, const Matrix4& placement) const;
    // Where anything may show, in whole pixels.
    Rect Touched() const;

    Surface& surface;
    WorldView view;
    Matrix4 camera;
    std::vector<MeshItem> solid, clear;
    std::vector<FlatItem> shadows, particles;
};

WorldPainter::Scene::Scene(Surface& surface, const WorldView& view)
    : surface(surface),
      view(view),
      camera(view.projection * Matrix4::Placement(view.position, view.rotation, {1, 1, 1}).Inverse()) {}

static void SetVector(uint32_t program, const char* name, Vec3 v) {
    glUniform3f(glGetUniformLocation(program, name), v.x, v.y, v.z);
}
static void SetLight(uint32_t program, const char* name, const Color& c) {
    SetVector(program, name, {c.r, c.g, c.b});
}

// Needed after each change of program, as uniforms belong to one program. `sunDirection` is the
// way the light travels, so the shader gets its opposite.
void WorldPainter::Scene::SetCamera(uint32_t program) const {
    glUseProgram(program);
    glUniformMatrix4fv(glGetUniformLocation(program, "camera"), 1, false, camera.m.data());
    SetVector(program, "eye", view.position);
    SetVector(program, "toSun", -view.light.sunDirection.Normalized());
    SetLight(program, "sun", view.light.sun);
    SetLight(program, "sky", view.light.sky);
    SetLight(program, "ground", view.light.ground);
    glUniform1f(glGetUniformLocation(program, "rim"), view.light.rim);
}

void WorldPainter::Scene::DrawMeshes(const std::vector<MeshItem>& items) const {
    const Tools& tools = SharedTools();
    const MeshProgram* program = nullptr;
    for (const MeshItem& item : items) {
        const MeshProgram& wanted = item.effects.Any()                  ? tools.effects
                                    : DeviceHurries() && !item.textured ? tools.quick
                                                                        : tools.plain;
        if (program != &wanted) SetCamera(wanted.id);
        program = &wanted;
        if (item.effects.Any()) item.effects.Send(program->id);
        const auto& m = item.placement.m;
        Vec3 x{m[0], m[1], m[2]}, y{m[4], m[5], m[6]}, z{m[8], m[9], m[10]};
        // Where the texture's corners 0,0 and 1,1 lie on the page after the offset; their
        // difference scales the mesh's uv in the shader.
        Vec2 from = item.slot.Map(item.offset), to = item.slot.Map(item.offset + Vec2{1, 1});
        glUniformMatrix4fv(program->model, 1, false, m.data());
        // The shader divides by these, so a model flattened to 0 along an axis gets 0.0001
        // instead.
        glUniform3f(program->stretch, std::max(x.Length(), 1e-4f), std::max(y.Length(), 1e-4f),
                    std::max(z.Length(), 1e-4f));
        glUniform4f(program->window, from.x, from.y, to.x - from.x, to.y - from.y);
        glUniform4f(program->paint, item.color.r, item.color.g, item.color.b, item.color.a);
        glUniform3f(program->glow, item.effects.rim.r, item.effects.rim.g, item.effects.rim.b);
        // A mirrored placement, such as a scale of -1 on one axis, has a negative determinant and
        // turns the winding round; without the switch, culling would take away the outside and
        // leave the inside.
        glFrontFace(Dot(Cross(x, y), z) < 0 ? GL_CCW : GL_CW);
        glBindTexture(GL_TEXTURE_2D, item.slot.page->texture);
        item.mesh->Bind();
        glDrawElements(GL_TRIANGLES, GLsizei(item.mesh->_indices.size()), GL_UNSIGNED_INT, nullptr);
        CountDrawn(item.mesh->_indices.size() / 3);
    }
}

static void DrawVertices(const std::vector<FlatVertex>& vertices, const Matrix4& camera) {
    const Tools& tools = SharedTools();
    glUseProgram(tools.flat);
    glUniformMatrix4fv(glGetUniformLocation(tools.flat, "camera"), 1, false, camera.m.data());
    glBindVertexArray(tools.flatArray);
    glBindBuffer(GL_ARRAY_BUFFER, tools.flatBuffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(vertices.size() * sizeof(FlatVertex)), vertices.data(),
                 GL_STREAM_DRAW);
}

void WorldPainter::Scene::DrawBackdrop() const {
    TextureSource& source = *view.backdrop._source;
    const Rect& part = view.backdrop._part;
    Vec2 whole = source.Size();
    // The larger ratio, so that neither side lacks pixels: a part of 960 by 1080 on a surface of
    // 1920 by 1080 gives 2. Passed as `unit` too, it makes NearStep return this very scale.
    float scale = std::max(surface.Size().x / part.width, surface.Size().y / part.height);
    const Slot& slot = source.At(scale, scale, false);
    std::vector<FlatVertex> vertices;
    // These corners are in clip space, at depth 1, the value the depth buffer was cleared to:
    // GL_LEQUAL lets them pass just where no mesh has drawn.
    for (Vec2 uv : {Vec2{0, 0}, {0, 1}, {1, 1}, {0, 0}, {1, 1}, {1, 0}})
        vertices.push_back(
            {{uv.x * 2 - 1, uv.y * 2 - 1, 1},
             slot.Map({(part.x + uv.x * part.width) / whole.x, (part.y + uv.y * part.height) / whole.y}),
             ~0u});
    Atlas::Touch(*slot.page);
    DrawVertices(vertices, {});
    // glFrontFace is still as the last mesh left it, so the quad could be culled.
    glDisable(GL_CULL_FACE);
    glBindTexture(GL_TEXTURE_2D, slot.page->texture);
    glDrawArrays(GL_TRIANGLES, 0, GLsizei(vertices.size()));
    glEnable(GL_CULL_FACE);
}

// The furthest first, in one draw call for each run with the same texture page.
void WorldPainter::Scene::DrawFlats(std::vector<FlatItem>& items) const {
    if (items.empty()) return;
    // Shadows all have distance 0 and so keep the order in which they were added.
    std::stable_sort(items.begin(), items.end(), [](auto& a, auto& b) { return a.distance > b.distance; });
    std::vector<FlatVertex> vertices;
    vertices.reserve(items.size() * 6);
    for (const FlatItem& item : items)
        for (Vec2 uv : {Vec2{0, 0}, {0, 1}, {1, 1}, {0, 0}, {1, 1}, {1, 0}})
            vertices.push_back({item.center + item.right * (uv.x - 0.5f) + item.up * (uv.y - 0.5f),
                                item.slot.Map(uv), item.color});
    DrawVertices(vertices, camera);
    // Each item has six vertices: pages A, A, B make two calls, 12 vertices from 0 and 6 from 12.
    for (size_t first = 0, end = 0; first < items.size(); first = end) {
        while (end < items.size() && items[end].slot.page == items[first].slot.page) ++end;
        glBindTexture(GL_TEXTURE_2D, items[first].slot.page->texture);
        glDrawArrays(GL_TRIANGLES, GLint(first * 6), GLsizei((end - first) * 6));
    }
}

void WorldPainter::Scene::DrawFlats() {
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    // A colour with alpha 0 is added without dimming what is behind it, so additive and ordinary
    // quads can share this function. The depth test stays as the caller set it.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    DrawFlats(shadows);
    DrawFlats(particles);
}

// Reckons with the point nearest to the eye: the depth of the centre less half the diagonal. With
// 2 in the projection's m[5], a surface 1000 high and a scale of 1, a unit at depth 1 covers 1000
// pixels, so at a distance of 10 the 0.12 pixels allowed are 0.0012 units. With the eye inside the
// bounds the result is 0.
float WorldPainter::Scene::Unseen(const Mesh& mesh, const Matrix4& placement) const {
    // A software driver gets no more triangles for a large picture than for a small one.
    constexpr float kSmallPicture = 960;
    const float pixels = DeviceHurries() ? 0.5f * std::max(surface.Size().y / kSmallPicture, 1.0f) : 0.12f;
    float scale = 0;
    for (Vec3 axis : {Vec3{1, 0, 0}, {0, 1, 0}, {0, 0, 1}})
        scale = std::max(scale, placement.Direction(axis).Length());
    Vec3 center = placement.Point(mesh.Bounds().Center());
    const auto& m = camera.m;
    float distance = m[3] * center.x + m[7] * center.y + m[11] * center.z + m[15] -
                     mesh.Bounds().Size().Length() / 2 * scale;
    float pixelsPerUnit = view.projection.m[5] * surface.Size().y / 2 * scale;
    return pixels * std::max(distance, 0.0f) / std::max(pixelsPerUnit, 1e-6f);
}

Rect WorldPainter::Scene::Touched() const {
    Rect all{0, 0, surface.Size().x, surface.Size().y};
    if (view.background.a > 0) return all;
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    bool behind = false;  // reaches behind the eye, and so anywhere
    auto cover = [&](Vec3 p) {
        const auto& m = camera.m;
        float w = m[3] * p.x + m[7] * p.y + m[11] * p.z + m[15];
        // Dividing by such a `w` gives nonsense, but then the whole surface is returned and the
        // bounds aren't used.
        behind |= w < 0.01f;
        float x = (m[0] * p.x + m[4] * p.y + m[8] * p.z + m[12]) / w;
        float y = (m[1] * p.x + m[5] * p.y + m[9] * p.z + m[13]) / w;
        low = {std::min(low.x, x), std::min(low.y, y)}, high = {std::max(high.x, x), std::max(high.y, y)};
    };
    for (auto* items : {&solid, &clear})
        for (const MeshItem& item : *items) {
            Bounds box = item.mesh->Bounds();
            for (int corner = 0; corner < 8; ++corner)
                cover(item.placement.Point({corner & 1 ? box.max.x : box.min.x,
                                            corner & 2 ? box.max.y : box.min.y,
                                            corner & 4 ? box.max.z : box.min.z}));
        }
    for (auto* items : {&shadows, &particles})
        for (const FlatItem& item : *items)
            for (Vec2 side : {Vec2{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}})
                cover(item.center + item.right * side.x + item.up * side.y);
    if (behind) return all;
    // From -1..1 to pixels, with one to spare: on a width of 800, -0.5 becomes 199. Without items
    // `low` stays above `high`, so width and height come out as 0, at which Render stops.
    float left = std::floor(std::max(0.0f, (low.x + 1) / 2 * all.width - 1));
    float bottom = std::floor(std::max(0.0f, (low.y + 1) / 2 * all.height - 1));
    float right = std::ceil(std::min(all.width, (high.x + 1) / 2 * all.width + 1));
    float top = std::ceil(std::min(all.height, (high.y + 1) / 2 * all.height + 1));
    return {left, bottom, std::max(0.0f, right - left), std::max(0.0f, top - bottom)};
}

void WorldPainter::Scene::Render() {
    bool flat = solid.empty() && clear.empty() && view.background.a <= 0;  // nothing hides anything
    UseDevice();
    WorldCanvas& canvas = WorldCanvas::OfSize(surface.Width(), surface.Height());
    // A half transparent background must be blended over what the surface shows, which clearing
    // can't do, so it takes a canvas.
    bool whole = view.background.a <= 0 || view.background.a >= 1;
    bool direct = !flat && whole && canvas.BindOn(surface);
    const Rect all{0, 0, surface.Size().x, surface.Size().y};
    // Here the backdrop goes under the canvas, which is laid over it later; when drawing is
    // direct, DrawAll puts it in after the solid meshes.
    if (!direct && view.backdrop) Painter(surface, all).Draw(all, Picture{.texture = view.backdrop});
    if (flat) {
        surface.Bind();
        glDisable(GL_DEPTH_TEST);
        return DrawFlats();
    }
    Rect area = direct && view.backdrop ? all : Touched();
    if (area.width <= 0 || area.height <= 0) return;
    if (!direct) canvas.Bind();
    // Clearing heeds the scissor as well: outside `area` the canvas keeps old pixels, which is why
    // LayOver takes just this part, and a surface drawn on directly keeps its picture there.
    glEnable(GL_SCISSOR_TEST);
    glScissor(int(area.x), int(area.y), int(area.width), int(area.height));
    DrawAll(direct);
    if (!direct) canvas.Resolve();
    glDisable(GL_SCISSOR_TEST);
    if (!direct) LayOver(canvas.result, area);
}

// `direct`: over what the surface itself shows, not on a canvas beside it.
void WorldPainter::Scene::DrawAll(bool direct) {
    glEnable(GL_DEPTH_TEST);
    glDepthFunc(GL_LEQUAL);
    glDepthMask(true);
    glEnable(GL_CULL_FACE);
    glDisable(GL_BLEND);
    const Color& back = view.background;
    glClearColor(back.r * back.a, back.g * back.a, back.b * back.a, back.a);
    // Directly on the surface, a transparent background must not wipe out what is there.
    glClear(GL_DEPTH_BUFFER_BIT | (direct && back.a <= 0 ? 0 : GL_COLOR_BUFFER_BIT));
    DrawMeshes(solid);
    if (direct && view.backdrop) DrawBackdrop();

    if (!clear.empty()) {
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        // Depth first: of a fading model only its outside shows, not every part behind another.
        glColorMask(false, false, false, false);
        DrawMeshes(clear);
        glColorMask(true, true, true, true);
        // The depths are those of the pass before, so GL_LEQUAL lets the nearest surface through
        // and nothing behind it.
        DrawMeshes(clear);
    }
    // Quads are tested against the meshes but leave no depth, or a near one could cut its soft
    // edges out of others.
    glDepthMask(false);
    DrawFlats();
    glDepthMask(true);
}

void WorldPainter::Scene::LayOver(const std::shared_ptr<AtlasPage>& result, const Rect& area) const {
    auto corner = [&](float x, float y) {
        return Batch::Vertex{{x, y}, {x / surface.Size().x, y / surface.Size().y}, ~0u};
    };
    const Batch::Vertex corners[] = {corner(area.x, area.y), corner(area.Right(), area.y),
                                     corner(area.Right(), area.Top()), corner(area.x, area.Top())};
    Batch(surface).Add(result, corners);
}

WorldPainter::WorldPainter(Surface& surface, const WorldView& view)
    : _scene(std::make_unique<Scene>(surface, view)) {
    surface.Bind();  // both fail here if it can't be drawn on, not when the painter ends
    WorldCanvas::OfSize(surface.Width(), surface.Height());
}
WorldPainter::~WorldPainter() { _scene->Render(); }

void WorldPainter::Draw(const Mesh& mesh, const Matrix4& placement, const MeshStyle& style) {
    MeshItem item{&mesh.Within(_scene->Unseen(mesh, placement)),
                  placement,
                  style.color,
                  SharedTools().white,
                  {},
                  Effects(style.material),
                  bool(style.texture)};
    item.color = item.color * item.effects.tint;
    // Looks at the colour after the tint, so a tint with alpha 0 drops the mesh too.
    if (item.color.a <= 0 || item.effects.dissolve >= 1 || mesh._indices.empty()) return;
    if (style.texture) {
        item.slot = style.texture._source->At(1, 1, true);
        item.offset = item.effects.offset;
    }
    Atlas::Touch(*item.slot.page);
    // Effects have soft edges, behind which there must be something already.
    bool clear = item.color.a < 1 || (DeviceHurries() && item.effects.Any());
    (clear ? _scene->clear : _scene->solid).push_back(std::move(item));
}

// The quad lies level, with sides as long as the diameter along x and z.
void WorldPainter::DrawShadow(Vec3 center, float radius, const Color& color) {
    const Slot& dot = SharedTools().dot;
    center.y += 0.01f;  // or it would flicker with the ground
    _scene->shadows.push_back({0, dot, center, {radius * 2, 0, 0}, {0, 0, radius * 2}, PackColor(color)});
}

void WorldPainter::Draw(std::span<const Particle> particles, const Texture& texture, Blend blend) {
    const Slot& slot = texture ? texture._source->At(1, 1, false) : SharedTools().dot;
    Atlas::Touch(*slot.page);
    Vec3 right = _scene->view.rotation * Vec3{1, 0, 0}, up = _scene->view.rotation * Vec3{0, 1, 0};
    Vec3 forward = _scene->view.rotation * Vec3{0, 0, 1};
    for (const Particle& particle : particles) {
        // The size is already in `c` and `s`: at 90 degrees and size 2, `right * c + up * s` is 2
        // * up, a quarter turn with sides of length 2.
        float angle = particle.turn / kDegrees, c = std::cos(angle) * particle.size,
              s = std::sin(angle) * particle.size;
        // The distance is measured along the view, not straight from the eye; the larger, the
        // earlier it is drawn. The blend mode goes into the packed colour alone, so both kinds can
        // be sorted together.
        _scene->particles.push_back({Dot(particle.position - _scene->view.position, forward), slot,
                                     particle.position, right * c + up * s, up * c - right * s,
                                     PackColor(particle.color, blend == Blend::Additive)});
    }
}
