/*
 * Turns the text of one model into a ModelPlan in two stages. Reading walks the outline from the
 * top down and fills two lists in step, the plan's nodes and a frame for each, while shapes gather
 * as clay in pieces that point at their node. Once the whole tree is known, its bounds are taken,
 * anchors are added and the clay is meshed, shaded and scaled. A node hands its clay so far to the
 * parts that follow, so what sits on the skin depends on the order of lines.
 */
#include "engine/world/ModelReader.h"

#include "engine/content/Settings.h"

// Widths in one number or three.
struct Extent {
    Vec3 size;
};
template <>
struct FieldText<Extent> {
    static Extent Parse(std::string_view text) {
        if (text.find(',') != text.npos) return {FieldText<Vec3>::Parse(text)};
        float side = FieldText<float>::Parse(text);
        return {{side, side, side}};
    }
};

// A place on the skin, if given.
struct SkinPlace : std::optional<Vec2> {};
template <>
struct FieldText<SkinPlace> {
    // face=0,0 is a real place, so a missing one has to be an empty optional and not zeros.
    static SkinPlace Parse(std::string_view text) { return {FieldText<Vec2>::Parse(text)}; }
};

namespace {

struct ModelText {
    // A shadow of -1 stands for not given, since 0 asks for none. Without a height the model keeps
    // its own size and is no creature.
    float height = 0, shadow = -1;
    std::string animator, variant;
    RECORD(ModelText, field(height), field(shadow), field(animator), field(variant))
};

struct NodeText {
    Vec3 at, turn;
    SkinPlace face, on;
    Extent scale{{1, 1, 1}};
    float blend = 0.04f;
    float detail = 1;  // more triangles, where painted edges or thin parts need them
    bool mirror = false, solid = false, walk = false;
    std::string only;
    RECORD(NodeText, field(at), field(turn), field(face), field(on), field(scale), field(blend),
           field(detail), field(mirror), field(solid), field(walk), field(only))
};

// Shapes, eyes and mouths share this record and take from it what they need. A blend below 0 means
// not given; ReadShape then picks one by the shape's use.
struct ShapeText {
    Vec3 at, turn;
    SkinPlace face, on;
    float taper = 0, round = 0.02f, width = 0.1f, smile = 0.02f, blend = -1, arc = 360, thick = 0.006f;
    Extent size{{0.1f, 0.1f, 0.1f}};
    std::vector<Vec3> points;
    std::vector<float> r{0.01f};
    bool mirror = false, apart = false, sharp = false;
    std::string low, white, only;
    RECORD(ShapeText, field(at), field(turn), field(face), field(on), field(taper), field(round),
           field(width), field(smile), field(blend), field(arc), field(thick), field(size), field(points),
           field(r), field(mirror), field(apart), field(sharp), field(low), field(white), field(only))
};

// Reflects at the plane x=0. A turn keeps x and w and flips y and z, which gives a true turn
// again, so mirrored nodes need no scale of -1.
Quat Mirrored(const Quat& q) { return {q.x, -q.y, -q.z, q.w}; }
Vec3 Mirrored(Vec3 v) { return {-v.x, v.y, v.z}; }

// Where the skin lies at x, y as seen from the front.
Vec3 Front(const Clay& skin, float x, float y) {
    Vec3 point{x, y, skin.Bounds().max.z + 0.1f};
    // Walks from before the clay straight back along z. From 0.1 before a flat skin that faces the
    // walk, each step leaves a fifth of the distance, so six steps come below 1e-5. Where no clay
    // lies at x, y the walk ends at the back of the bounds, and that point is returned without an
    // error.
    for (int i = 0; i < 200 && point.z > skin.Bounds().min.z; ++i) {
        float distance = skin.Distance(point);
        if (distance < 1e-5f) break;
        point.z -= distance * 0.8f;
    }
    return point;
}

// Moves a thing that has a place on the skin there. Standing, its y axis grows out of the skin; lying, its z
// axis does.
void PutOnSkin(const SkinPlace& face, const SkinPlace& on, const Clay& skin, bool stands, Vec3& at,
               Quat& turn) {
    if (!face && !on) return;
    Vec3 place = face ? Front(skin, face->x, face->y) : skin.OnSkin(on->x, on->y);
    Quat out = Quat::Look(skin.Normal(place));
    if (stands) out = out * Quat::Euler({90, 0, 0});
    // The thing's own turn happens first, in the frame of the skin. at comes last because it
    // counts along the finished axes: standing and without a turn, at=0,0.1,0 lifts it 0.1 off the
    // skin along the normal.
    turn = out * turn;
    at = place + turn * at;
}

}  // namespace

void ModelReader::Fail(const Outline& item, const std::string& text) const {
    throw FormatException(_file + ":" + std::to_string(item.line) + ": " + text);
}

// ---------------------------------------------------------------- the whole

std::shared_ptr<ModelPlan> ModelReader::Read(std::string_view text) {
    // A reader serves one Read: colours, pieces and frames are not cleared, so a second text would
    // mix with the first.
    Outline outline = Outline::Parse(text, _file);
    if (outline.items.size() != 1 || outline.items[0].words != std::vector<std::string>{"model"})
        throw FormatException(_file + ": a model file has one model at the top");
    const Outline& whole = outline.items[0];
    auto model = ReadSettings<ModelText>(whole, _file);
    _plan = std::make_shared<ModelPlan>();
    _plan->_animator = model.animator;
    _plan->_creature = model.height > 0;
    // Has to come before the nodes, which look up colours and compare only= while they are read.
    ReadVariants(whole, model.variant);
    int top = -1;
    if (_plan->_creature) {  // clips throw and turn the whole creature by this node
        _plan->_nodes.push_back({"figure"});
        AddFrame({}, false);
        top = 0;
    }
    for (const Outline& item : whole.items)
        if (item.Word(0) == "use")
            ReadUse(item, {}, top, false);
        else if (item.Word(0) == "node")
            ReadNode(item, {}, top, false, "");

    Bounds bounds = WholeBounds();
    // Height counts from y=0, not from the lowest point: height=0.6 with a top at 1.2 gives 0.5.
    // The floor of 1e-3 prevents a division by zero or a negative scale when nothing rises above
    // the ground.
    float scale = model.height > 0 ? model.height / std::max(bounds.max.y, 1e-3f) : 1;
    // Comes before the meshes, because anchors are placed in the units of the file and MakeMeshes
    // scales the nodes that exist by then.
    if (_plan->_creature) AddAnchors(bounds);
    MakeMeshes(scale);
    _plan->_reach = scale;
    float width = std::max(bounds.Size().x, bounds.Size().z) * scale;
    _plan->_shadow = model.shadow >= 0 ? model.shadow : _plan->_creature ? width * 0.55f : 0;
    return _plan;
}

void ModelReader::ReadVariants(const Outline& top, const std::string& wanted) {
    std::vector<const Outline*> variants;
    for (const Outline& item : top.items) {
        if (item.Word(0) == "colors")
            for (const auto& setting : item.settings) _colors[setting.name] = setting.value;
        else if (item.Word(0) == "variant") {
            variants.push_back(&item);
            _plan->_variants.push_back(item.Word(1));
        } else if (item.Word(0) != "node" && item.Word(0) != "use")
            Fail(item, "expected colors, variant, node or use");
    }
    const Outline* chosen = nullptr;
    bool number = !wanted.empty() && wanted.find_first_not_of("0123456789") == wanted.npos;
    // Numbers count round: with two variants, 0 and 1 are plain, 2 is the first, 3 the second and
    // 4 plain again. Eighteen digits fit in 64 bits, so a longer number is cut instead of making
    // stoll throw.
    int64_t step = number ? std::stoll(wanted.substr(0, 18)) - 1 : 0;
    size_t index = step > 0 ? size_t(step) % (variants.size() + 1) : 0;
    if (index > 0) chosen = variants[index - 1];
    // A variant's name wins over the count. A word that fits none leaves the model plain without
    // an error.
    for (const Outline* variant : variants)
        if (variant->Word(1) == wanted) chosen = variant;
    if (!chosen) return;
    _variant = chosen->Word(1);
    // Laid over the colours once they are all in, so a variant may stand above or below the colors
    // line.
    for (const auto& setting : chosen->settings) _colors[setting.name] = setting.value;
}

Color ModelReader::ColorNamed(const std::string& name, const Outline& item) const {
    auto it = _colors.find(name);
    std::string text = it == _colors.end() ? name : it->second;
    if (!text.starts_with('#')) Fail(item, "there is no colour \"" + name + "\"");
    return FieldText<Color>::Parse(text);
}

Bounds ModelReader::WholeBounds() const {
    std::optional<Bounds> whole;
    for (const Piece& piece : _pieces) {
        Bounds box = piece.clay.Bounds();
        // It takes all eight corners, since a turned node can carry any of them to the outside.
        // The box may come out wider than the clay.
        for (int corner = 0; corner < 8; ++corner) {
            Vec3 point = _frames[size_t(piece.node)].clay.Point({corner & 1 ? box.max.x : box.min.x,
                                                                 corner & 2 ? box.max.y : box.min.y,
                                                                 corner & 4 ? box.max.z : box.min.z});
            if (!whole) whole = {point, point};
            whole->Include(point);
        }
    }
    return whole.value_or(Bounds{});
}

// ---------------------------------------------------------------- nodes

static ModelPlan::Node Placed(const NodeText& text, const Clay& skin, int parent, bool mirrored) {
    ModelPlan::Node node{"", parent, text.at, text.scale.size, Quat::Euler(text.turn)};
    // Clay is kept unmirrored, so the place is found on it first and the result is then turned
    // over: at=0.25,0,0 becomes -0.25,0,0. Mirroring first would look up the wrong spot on a
    // lopsided skin.
    PutOnSkin(text.face, text.on, skin, true, node.at, node.turn);
    if (mirrored) node.at = Mirrored(node.at), node.turn = Mirrored(node.turn);
    return node;
}

void ModelReader::ReadNode(const Outline& item, const Clay& skin, int parent, bool mirrored,
                           const std::string& suffix) {
    auto text = ReadSettings<NodeText>(item, _file);
    if (!text.only.empty() && text.only != _variant) return;
    // With mirror=true the whole subtree is read twice, once for each side. The suffix goes down
    // to the children, so a hand below arm_R becomes hand_R; a child with its own mirror= replaces
    // it.
    AddNode(item, skin, parent, mirrored, text.mirror ? "_L" : suffix);
    if (text.mirror) AddNode(item, skin, parent, !mirrored, "_R");
}

void ModelReader::AddNode(const Outline& item, const Clay& above, int parent, bool mirrored,
                          const std::string& suffix) {
    auto text = ReadSettings<NodeText>(item, _file);
    if (item.words.size() != 2) Fail(item, "expected: node <name>");
    // The node enters the list before its parts are read, so parents stand before their children
    // and parts can refer to it by index.
    int index = int(_plan->_nodes.size());
    ModelPlan::Node node = Placed(text, above, parent, mirrored);
    node.name = item.Word(1) + suffix;
    node.solid = text.solid;
    node.walk = text.walk;
    Matrix4 local = Matrix4::Placement(node.at, node.turn, node.scale);
    _plan->_nodes.push_back(node);
    AddFrame(parent < 0 ? local : _frames[size_t(parent)].node * local, mirrored);

    Clay skin;
    for (const Outline& part : item.items) {
        const std::string& kind = part.Word(0);
        if (kind == "node")
            ReadNode(part, skin, index, mirrored, suffix);
        else if (kind == "use")
            ReadUse(part, skin, index, mirrored);
        else if (kind == "eye")
            ReadEye(part, skin, index, mirrored);
        else if (kind == "mouth")
            ReadMouth(part, skin, index);
        else
            ReadShape(part, skin, index);
    }
    AddPiece(std::move(skin), 0.024f / text.detail, index);
}

void ModelReader::AddFrame(const Matrix4& node, bool mirrored) {
    // The flip goes into the clay's matrix and not the node's, so children do not inherit it. The
    // inverse leads from the model back to the unmirrored clay.
    Matrix4 clay = node * Matrix4::Placement({}, {}, {mirrored ? -1.0f : 1.0f, 1, 1});
    _frames.push_back({node, clay, clay.Inverse(), mirrored});
}

void ModelReader::ReadUse(const Outline& item, const Clay& skin, int parent, bool mirrored) {
    auto text = ReadSettings<NodeText>(item, _file);
    if (!text.only.empty() && text.only != _variant) return;
    if (item.Word(1).find('{') != std::string::npos) return;  // the model was asked for by its own name
    for (int copy = 0; copy < (text.mirror ? 2 : 1); ++copy) {
        ModelPlan::Node node = Placed(text, skin, parent, mirrored != (copy == 1));
        node.use = item.Word(1);
        _plan->_nodes.push_back(node);
        // An empty frame keeps nodes and frames at the same index. It is not read, as a used model
        // has no clay or children here.
        _frames.push_back({});
    }
}

// The anchors hang on the nodes that move like the creature's middle and head.
void ModelReader::AddAnchors(const Bounds& bounds) {
    Vec3 middle = bounds.Center();
    std::pair<const char*, Vec3> anchors[] = {{"Dummy_Root", {0, 0, 0}},
                                              {"Dummy_Pelvis", {0, middle.y, 0}},
                                              {"Dummy_Head", {0, bounds.max.y, 0}},
                                              {"Dummy_Back", {0, middle.y, bounds.min.z}},
                                              {"Dummy_Emission", {0, middle.y, bounds.max.z}}};
    auto find = [&](const std::string& name) {
        for (size_t i = 0; i < _plan->_nodes.size(); ++i)
            if (_plan->_nodes[i].name == name) return int(i);
        return -1;
    };
    int body = find("body"), head = find("head");
    for (auto& [name, place] : anchors) {
        if (find(name) >= 0) continue;
        // Without a body or head the anchor hangs on the model itself. The root always does,
        // beside figure and not below it, so turning the figure leaves it still. Names are
        // compared as pointers, which works because both come from this array.
        int parent = name == anchors[0].first ? -1 : name == anchors[2].first && head >= 0 ? head : body;
        Vec3 at = parent < 0 ? place : _frames[size_t(parent)].node.Inverse().Point(place);
        _plan->_nodes.push_back({name, parent, at});
        _frames.push_back({});
    }
}

// ---------------------------------------------------------------- shapes

void ModelReader::AddPiece(Clay clay, float fineness, int node) {
    if (clay.Empty()) return;
    Vec3 size = clay.Bounds().Size();
    float longest = std::max({size.x, size.y, size.z});
    if (!_plan->_creature) fineness *= 1.6f;  // scenery is never looked at from near
    // This counts in the units of the file, so height= does not change the number of cells. A part
    // 0.5 long at 0.024 gets 20 in a creature and 13 in scenery.
    int cells = std::clamp(int(longest / fineness), 8, 46);
    _pieces.push_back({std::move(clay), cells, node, longest > 0.16f});
}

static ClayShape::Kind KindOf(const std::string& word, const std::function<void()>& fail) {
    static const std::pair<const char*, ClayShape::Kind> kinds[] = {
        {"ball", ClayShape::Kind::Ball}, {"box", ClayShape::Kind::Box},   {"tube", ClayShape::Kind::Tube},
        {"gem", ClayShape::Kind::Tube},  {"ring", ClayShape::Kind::Tube}, {"lathe", ClayShape::Kind::Lathe}};
    for (auto& [name, kind] : kinds)
        if (word == name) return kind;
    fail();
    return {};
}

// The points of a flat ring, or of a part of it with the opening above.
static std::vector<Vec3> RingPoints(Vec3 size, float arc) {
    std::vector<Vec3> points;
    for (int i = 0; i <= 24; ++i) {
        // The middle of the arc is at -90, the bottom. arc=180 runs from -180 to 0, the lower
        // half; at 360 the first and last points meet at the top.
        float angle = (-90 + arc * (float(i) / 24 - 0.5f)) / kDegrees;
        points.push_back({std::cos(angle) * size.x / 2, std::sin(angle) * size.y / 2, 0});
    }
    return points;
}

void ModelReader::ReadShape(const Outline& item, Clay& skin, int node) {
    auto text = ReadSettings<ShapeText>(item, _file);
    if (!text.only.empty() && text.only != _variant) return;
    size_t word = item.Word(0) == "paint" || item.Word(0) == "cut" || item.Word(0) == "patch" ? 1 : 0;
    if (item.words.size() != word + 2) Fail(item, "expected: <shape> <colour>");

    ClayShape shape;
    shape.use = item.Word(0) == "cut"     ? ClayShape::Use::Cut
                : item.Word(0) == "paint" ? ClayShape::Use::Paint
                                          : ClayShape::Use::Add;
    shape.kind =
        KindOf(item.Word(word), [&] { Fail(item, "there is no shape \"" + item.Word(word) + "\""); });
    shape.color = ColorNamed(item.Word(word + 1), item);
    if (!text.low.empty()) shape.low = ColorNamed(text.low, item);
    shape.size = text.size.size;
    shape.taper = text.taper;
    shape.round = text.round;
    shape.radii = text.r;
    shape.mirrored = text.mirror;
    shape.blend = text.blend >= 0 ? text.blend : shape.use == ClayShape::Use::Add ? 0.04f : 0.01f;
    bool ring = item.Word(word) == "ring";
    bool stands = !ring && (shape.kind == ClayShape::Kind::Lathe || shape.kind == ClayShape::Kind::Tube);
    shape.cut = item.Word(word) == "gem";
    if (ring)
        shape.points = RingPoints(shape.size, text.arc);
    else
        shape.points = text.sharp || shape.cut ? text.points : SmoothLine(text.points, 5);
    if (shape.kind != ClayShape::Kind::Ball && shape.kind != ClayShape::Kind::Box && shape.points.size() < 2)
        Fail(item, "it needs points=");

    shape.at = text.at;
    shape.turn = Quat::Euler(text.turn);
    PutOnSkin(text.face, text.on, skin, stands, shape.at, shape.turn);
    if (item.Word(0) == "patch") return AddPiece(skin.Layer(std::move(shape), text.thick), 0.017f, node);
    // A gem stays apart without being told. What becomes a piece alone is not in skin, so a later
    // part with face= lands on the clay beneath it.
    if (!text.apart && !shape.cut) return skin.Add(std::move(shape));
    Clay alone;
    alone.Add(std::move(shape));
    AddPiece(std::move(alone), 0.03f, node);
}

// A dark, glossy bean with two lights in it and a glow of its colour below; on white if so told.
void ModelReader::ReadEye(const Outline& item, const Clay& skin, int node, bool mirrored) {
    auto text = ReadSettings<ShapeText>(item, _file);
    if (!text.face) Fail(item, "an eye needs face=x,y");
    Vec2 at = *text.face;
    float size = text.size.size.x;
    Color iris = ColorNamed(item.Word(1), item);
    // Clips close all eyes of a head by flattening this node.
    Vec3 pivot{0, at.y, Front(skin, at.x, at.y).z};
    _plan->_nodes.push_back({"eyes", node, pivot});
    AddFrame(_frames[size_t(node)].node * Matrix4::Placement(pivot, {}, {1, 1, 1}), mirrored);
    int eyes = int(_frames.size()) - 1;
    for (float side : {1.0f, -1.0f}) {
        if (at.x == 0 && side < 0) break;
        Vec3 place = Front(skin, at.x * side, at.y), normal = skin.Normal(place);
        // Bends the look to the front: on skin that faces straight sideways, the eye points 63
        // degrees away from the front instead of 90.
        Quat turn = Quat::Look(normal + Vec3{0, 0, 0.5f});
        place -= pivot;
        auto add = [&](Color color, Vec3 offset, Vec3 widths) {
            Clay part;
            ClayShape ball;
            ball.at = place + turn * (offset * size);
            ball.turn = turn;
            ball.size = widths * size;
            ball.color = color;
            part.Add(std::move(ball));
            AddPiece(std::move(part), size * 0.09f, eyes);
        };
        float front = 0;  // how far the pupil stands before the white
        if (!text.white.empty()) {
            add(ColorNamed(text.white, item), {0, 0, 0}, {1.25f, 1.3f, 0.5f});
            // In parts of the eye's size, the white reaches 0.25 forward and the dark ball 0.225,
            // so without this step the white would cover it.
            front = 0.1f;
        }
        add(Lerp(Color{0.1f, 0.06f, 0.12f, 1}, iris, 0.15f), {0, 0, front}, {0.86f, 1, 0.45f});
        // The glow's front just clears the dark ball: it reaches 0.225, while the ball has curved
        // back to about 0.21 at this height.
        add(iris, {0, -0.17f, front + 0.105f}, {0.6f, 0.5f, 0.24f});
        add({1.6f, 1.6f, 1.6f, 1}, {-0.15f, 0.2f, front + 0.17f}, {0.34f, 0.34f, 0.14f});
        add({1.6f, 1.6f, 1.6f, 1}, {0.17f, -0.2f, front + 0.19f}, {0.15f, 0.15f, 0.1f});
    }
}

void ModelReader::ReadMouth(const Outline& item, const Clay& skin, int node) {
    auto text = ReadSettings<ShapeText>(item, _file);
    if (!text.face) Fail(item, "a mouth needs face=x,y");
    ClayShape line;
    line.kind = ClayShape::Kind::Tube;
    line.color = ColorNamed(item.Word(1), item);
    line.radii = {text.r[0] * 0.6f, text.r[0], text.r[0] * 0.6f};
    // t runs from -1 to 1. With smile=0.03 the corners rise by 0.015 and the middle sinks by as
    // much; a negative smile bends the other way. Each point is set on the skin by itself, so the
    // line follows the curve of the face.
    for (int i = -6; i <= 6; ++i) {
        float t = float(i) / 6;
        line.points.push_back(
            Front(skin, text.face->x + t * text.width / 2, text.face->y + text.smile * (t * t - 0.5f)));
    }
    Clay mouth;
    mouth.Add(std::move(line));
    AddPiece(std::move(mouth), 0.03f, node);
}

// ---------------------------------------------------------------- meshes

// How much light reaches a point of the skin between its neighbours: 1 in the open.
float ModelReader::Openness(Vec3 point, Vec3 normal) const {
    // Probes along the normal at three reaches and adds up the blocked share of each, the nearer
    // ones weighing more. With 0.02 free of 0.08, the second adds 0.75 * 0.35 = 0.26. If all are
    // blocked the sum is 1.095 and about 0.23 of the light stays.
    float hidden = 0, weight = 0.5f;
    for (float reach : {0.03f, 0.08f, 0.16f}) {
        Vec3 probe = point + normal * reach;
        float free = _plan->_creature ? std::min(reach, probe.y) : reach;
        for (const Piece& piece : _pieces) {
            if (!piece.large) continue;  // small parts hide nothing
            Vec3 local = _frames[size_t(piece.node)].inverse.Point(probe);
            // Clay cannot be nearer than its box, so the costlier distance is skipped when the box
            // lies beyond what is free.
            if (Distance(piece.clay.Bounds().ClosestPoint(local), local) < free)
                free = std::min(free, piece.clay.Distance(local));
        }
        hidden += (reach - std::max(free, 0.0f)) / reach * weight;
        weight *= 0.7f;
    }
    return Clamp01(1 - hidden * 0.7f);
}

void ModelReader::MakeMeshes(float scale) {
    std::vector<std::pair<std::vector<MeshVertex>, std::vector<uint32_t>>> meshes(_plan->_nodes.size());
    for (const Piece& piece : _pieces) {
        auto& [vertices, indices] = meshes[size_t(piece.node)];
        // Pieces of one node share a mesh. These mark where this piece begins, so that earlier
        // ones are not scaled or flipped again.
        size_t first = vertices.size(), firstIndex = indices.size();
        piece.clay.Build(piece.cells, vertices, indices);
        const Frame& frame = _frames[size_t(piece.node)];
        for (size_t i = first; i < vertices.size(); ++i) {
            MeshVertex& vertex = vertices[i];
            if (piece.large) {
                // Has to come before the scaling below, since Openness measures in the units of
                // the file.
                float open = Openness(frame.clay.Point(vertex.position),
                                      frame.clay.Direction(vertex.normal).Normalized());
                vertex.color = vertex.color * Lerp(Color{0.55f, 0.4f, 0.5f, 1}, Color{}, open);
            }
            vertex.position = vertex.position * scale;
            if (!frame.mirrored) continue;
            vertex.position = Mirrored(vertex.position);
            vertex.normal = Mirrored(vertex.normal);
        }
        // A reflection turns triangles inside out; swapping two corners of each makes them face
        // outward again.
        if (frame.mirrored)
            for (size_t i = firstIndex; i < indices.size(); i += 3) std::swap(indices[i + 1], indices[i + 2]);
    }
    for (size_t i = 0; i < meshes.size(); ++i) {
        _plan->_nodes[i].at = _plan->_nodes[i].at * scale;
        // The node's own mesh already has the scale in its vertices, so scaling that node too
        // would apply it twice. A used model brings its own mesh and takes the scale through its
        // node.
        if (!_plan->_nodes[i].use.empty()) _plan->_nodes[i].scale = _plan->_nodes[i].scale * scale;
        if (meshes[i].first.empty()) continue;
        auto mesh = std::make_shared<Mesh>(std::move(meshes[i].first), std::move(meshes[i].second));
        mesh->AddLevels();
        _plan->_nodes[i].mesh = std::move(mesh);
    }
}
