// Takes pictures of models: the monsters' icons, which the build asks for, and sheets for whoever works on
// models, clips and effects.
//
//     portraits content OUT 12001-120001_Monster_Prefab ...     OUT/12001-120001_MonsterIcon.png ...
//     portraits content sheet.png Mosscap Figlet --clips Atk_1@0.3,Die@1 --turn 60
//     portraits content sheet.png Fx_Hit Fx_Heal --effects 0.1,0.3,0.6     after so many seconds
#include <cstdio>
#include <filesystem>

#include "engine/content/FolderCatalog.h"
#include "engine/content/ReadFile.h"
#include "engine/core/Clock.h"
#include "engine/render/Painter.h"
#include "engine/scene/Loop.h"
#include "engine/world/Animator.h"
#include "engine/world/Camera.h"
#include "engine/world/Model.h"
#include "engine/world/ModelRenderer.h"

namespace fs = std::filesystem;

// The one empty clip means the model as it stands, so without --clips each model is still taken
// once. Any effects turn the keys into effects instead of models.
struct Wishes {
    std::string content, out;
    std::vector<std::string> keys;
    std::vector<std::string> clips{""}, effects;
    float turn = 24, up = 10;
    int size = 256;
};

// Moves the camera until the model fills this share of its picture, in the middle.
static void Frame(SceneObject& model, Camera& camera, float share) {
    SceneObject& eye = camera.Holder();
    std::vector<Vec3> corners;
    for (auto& renderer : model.GetAll<ModelRenderer>()) {
        Bounds box = renderer->mesh->Bounds();
        // The middles of its sides: nothing round reaches its corners.
        for (Vec3 side : {Vec3{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, {-1, 0, 0}, {0, -1, 0}, {0, 0, -1}})
            corners.push_back(
                renderer->Holder().WorldMatrix().Point(box.Center() + box.Size() * side * 0.5f));
    }
    // Starts ten units back along the line of sight. The turn of the eye stays as the caller set
    // it; only its place changes.
    eye.position = eye.rotation * Vec3{0, 0, -10};
    // Things grow unevenly as the camera nears them, so one move is only an estimate. Each round
    // measures again and corrects what is left.
    for (int i = 0; i < 12; ++i) {
        Rect seen{1e9f, 1e9f, 0, 0};
        float right = -1e9f, top = -1e9f;
        for (Vec3 corner : corners) {
            Vec3 at = camera.WorldToScreen(corner);
            seen.x = std::min(seen.x, at.x), seen.y = std::min(seen.y, at.y);
            right = std::max(right, at.x), top = std::max(top, at.y);
        }
        // The distance is measured from the world's origin along the line of sight, and is
        // negative because the eye stands behind it. Width serves for height too, so the picture
        // has to be square.
        float side = camera.ViewSize().x, distance = (eye.rotation.Inverse() * eye.position).z;
        Vec2 off{(seen.x + right) / 2 - side / 2, (seen.y + top) / 2 - side / 2};
        // The size of one pixel in the world, at the distance of the origin. With 20 degrees, 512
        // pixels and 10 units it is 2 * 10 * tan(10°) / 512, about 0.0069.
        float unit = -distance * 2 * std::tan(camera.fieldOfView / kDegrees / 2) / side;
        float fill = std::max(right - seen.x, top - seen.y) / (side * share);
        // Sideways the eye moves by what the middle is off. Forwards, a model that fills half of
        // its share brings it 5 of 10 units nearer, one that fills it exactly leaves it there, and
        // one too big pushes it back.
        eye.position += eye.rotation * Vec3{off.x * unit, off.y * unit, -distance * (1 - fill)};
    }
}

// "Atk_1@0.3": as it is 0.3 seconds into that state.
static void Pose(SceneObject& model, const std::string& clip) {
    auto animator = model.Get<Animator>();
    if (!animator) return;
    // Without an "@" this is the end of the text, and no time passes. "@0.5" has no state before
    // it, so the model only moves on by half a second.
    size_t at = std::min(clip.find('@'), clip.size());
    if (at > 0) animator->SetTrigger(clip.substr(0, at));
    // A step of no time lets the trigger take hold, so that the seconds after it count from the
    // start of the state.
    animator->Advance(0);
    if (at < clip.size()) animator->Advance(std::stof(clip.substr(at + 1)));
}

// Looks at the whole model from the front, a little from the side and above.
static Image Take(SceneObject& model, const Wishes& wishes, const std::string& clip) {
    model.rotation = Quat::Euler({0, 180 - wishes.turn, 0});
    if (auto shadow = model.Get<GroundShadow>()) shadow->SetEnabled(false);
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    camera.fieldOfView = 20;
    // Drawn at twice the size and then scaled down, which smooths the edges.
    camera.target = std::make_shared<RenderTexture>(wishes.size * 2, wishes.size * 2);
    camera.Holder().rotation = Quat::Euler({wishes.up, 0, 0});
    // The camera is set before the pose, so all clips of a model are seen from the same place and
    // can be compared.
    Frame(model, camera, clip.empty() ? 0.94f : 0.6f);  // clips jump about
    Pose(model, clip);
    camera.target->Clear({0, 0, 0, 0});
    camera.Draw(*camera.target);
    RenderTexture small(wishes.size, wishes.size);
    small.Clear({0, 0, 0, 0});
    float side = float(wishes.size);
    Painter(small, {0, 0, side, side}).Draw({0, 0, side, side}, Picture{.texture = camera.target->Picture()});
    Destroy(camera.Holder());
    return small.ReadPixels();
}

// An effect at a time, in a picture one unit and a half high.
static Image TakeEffect(const std::string& key, float seconds, int size) {
    // Effects live by the loop's steps, so they are played from their beginning up to the moment
    // of the picture.
    SceneObject& effect = SceneObject::Clone(Content::Get<ObjectTemplate>(key)->Object());
    // The small margin keeps rounding from adding a step: 0.1 seconds are five steps of 0.02.
    for (float time = 0; time < seconds - 1e-4f; time += 0.02f) {
        // This one is made to fly at one unit a second and arrive in the middle. For 0.1 seconds
        // it begins at -0.1 and is at -0.02 in the last step.
        effect.position = {key == "Fx_Orb" ? time - seconds : 0, 0, 0};
        Loop::Step(0.02);
    }
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    camera.fieldOfView = 20;
    // At 4.5 units the 20 degrees show 2 * 4.5 * tan(10°), about 1.59 units, from top to bottom.
    camera.Holder().position = {0, 0.4f, -4.5f};
    camera.background = Color::Hex(0x4A5A80FF);
    auto picture = camera.target = std::make_shared<RenderTexture>(size, size);
    camera.Draw(*picture);
    // Takes away the effect, whatever it has spawned and the camera, so the next picture begins
    // with an empty scene. The picture itself is held here and can still be read.
    Loop::Clear();
    return picture->ReadPixels();
}

static void SaveSheet(const std::vector<Image>& images, int size, const std::string& file) {
    // As near to a square as it gets: five images make three columns and two rows. There has to be
    // at least one image, or the rows would divide by zero.
    int columns = int(std::ceil(std::sqrt(double(images.size())))),
        rows = (int(images.size()) + columns - 1) / columns;
    RenderTexture sheet(columns * size, rows * size);
    sheet.Clear(Color::Hex(0xB8D8E8FF));
    Painter painter(sheet, {0, 0, float(columns * size), float(rows * size)});
    float side = float(size);
    for (size_t i = 0; i < images.size(); ++i) {
        int row = int(i) / columns, column = int(i) % columns;
        // Rows are counted from the top but the painter's y from the bottom. Of five images the
        // first goes to the upper row and the fifth, in row 1, to y = 0.
        painter.Draw({float(column) * side, float(rows - 1 - row) * side, side, side},
                     Picture{.texture = Texture(images[i])});
    }
    painter.Flush();
    sheet.ReadPixels().SavePng(file);
}

static std::string IconName(std::string key) {
    // A key with neither ending keeps its whole name, so Mosscap becomes Mosscap.png.
    for (const char* suffix : {"_Monster_Prefab", "_Kivo_Prefab"})
        if (key.ends_with(suffix)) key.replace(key.size() - strlen(suffix), key.npos, "_MonsterIcon");
    return key + ".png";
}

static void Run(const Wishes& wishes) {
    Content::AddCatalog(std::make_unique<FolderCatalog>(wishes.content));
    // From here time moves only by the steps taken, so pictures don't depend on how fast the
    // machine is.
    Clock::TakeOver(0);
    bool sheet = wishes.out.ends_with(".png");
    if (!sheet) fs::create_directories(wishes.out);
    std::vector<Image> images;
    for (const std::string& key : wishes.keys) {
        for (const std::string& time : wishes.effects)
            images.push_back(TakeEffect(key, std::stof(time), wishes.size));
        if (!wishes.effects.empty()) continue;
        for (const std::string& clip : wishes.clips) {
            // A new copy for each clip, so that no pose carries over into the next.
            SceneObject& model = SceneObject::Clone(Content::Get<ObjectTemplate>(key)->Object());
            images.push_back(Take(model, wishes, clip));
            Destroy(model);
        }
        if (!sheet) images.back().SavePng(wishes.out + "/" + IconName(key));
    }
    if (sheet && !images.empty()) SaveSheet(images, wishes.size, wishes.out);
    Loop::Clear();
    Content::Clear();
}

static std::vector<std::string> Split(std::string_view text) {
    std::vector<std::string> parts;
    while (!text.empty()) {
        // The last part has no comma after it, so both cuts stop at the end of the text. "A,,B"
        // has an empty part in the middle, while a comma at the end adds none.
        size_t end = std::min(text.find(','), text.size());
        parts.emplace_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

static Wishes Read(int argc, char** argv) {
    Wishes wishes{.content = argv[1], .out = argv[2]};
    for (int i = 3; i < argc; ++i) {
        std::string_view name = argv[i];
        if (!name.starts_with("--")) {
            wishes.keys.emplace_back(name);
            continue;
        }
        // The value is taken as it comes, even with a minus in front, so --turn -30 works.
        if (++i == argc) throw ArgumentException(std::string(name) + " needs a value");
        if (name == "--clips")
            wishes.clips = Split(argv[i]);
        else if (name == "--effects")
            wishes.effects = Split(argv[i]);
        else if (name == "--turn")
            wishes.turn = std::stof(argv[i]);
        else if (name == "--up")
            wishes.up = std::stof(argv[i]);
        else if (name == "--size")
            wishes.size = std::stoi(argv[i]);
        else
            throw ArgumentException("unknown option " + std::string(name));
    }
    return wishes;
}

int main(int argc, char** argv) {
    // The program's own name, the content, the output and at least one key make four. Read relies
    // on this when it takes the first two without looking.
    if (argc < 4) {
        std::fputs(
            "portraits CONTENT FOLDER|SHEET.png KEY... [--clips A@0.3,B@1] [--effects 0.1,0.5] [--turn "
            "DEGREES] "
            "[--up DEGREES] [--size PIXELS]\n",
            stderr);
        return 2;
    }
    try {
        Run(Read(argc, argv));
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s\n", e.what());
        return 1;
    }
}
