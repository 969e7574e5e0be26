// Takes the pictures of all models: the icons of monsters. The build calls it.
//
//     portraits content OUT                    OUT/Mosscap.png, OUT/Mosscap-frost.png (a variant) ...
//     portraits content sheet.png --only Mosscap --clip Atk_1@0.3 --turn 60    one sheet, to look at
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

struct Wishes {
    std::string out, only, clip;
    float turn = 24, up = 10;
    int size = 256;
    bool all = false;  // scenery too
};

static Bounds BoundsOfAll(SceneObject& model) {
    std::optional<Bounds> all;
    for (auto& renderer : model.GetAll<ModelRenderer>()) {
        Bounds bounds = renderer->WorldBounds();
        if (!all) all = bounds;
        all->Include(bounds.min);
        all->Include(bounds.max);
    }
    return all.value_or(Bounds{});
}

// Looks at the whole model from the front, a little from the side and above.
static Image Take(SceneObject& model, const Wishes& wishes) {
    model.rotation = Quat::Euler({0, 180 - wishes.turn, 0});
    Bounds bounds = BoundsOfAll(model);
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    camera.fieldOfView = 20;
    camera.target = std::make_shared<RenderTexture>(wishes.size * 2, wishes.size * 2);
    Quat turn = Quat::Euler({wishes.up, 0, 0});
    // As near as the furthest corner allows.
    float half = 0;
    Vec3 right = turn * Vec3{1, 0, 0}, up = turn * Vec3{0, 1, 0}, reach = bounds.Size() / 2;
    for (Vec3 axis : {right, up})
        half = std::max(half, std::abs(axis.x) * reach.x + std::abs(axis.y) * reach.y + std::abs(axis.z) * reach.z);
    float distance = half * 0.97f / std::tan(10 / kDegrees);
    camera.Holder().rotation = turn;
    camera.Holder().position = bounds.Center() - turn * Vec3{0, 0, distance};
    camera.nearPlane = distance * 0.1f;
    camera.farPlane = distance * 4;
    camera.target->Clear({0, 0, 0, 0});
    camera.Draw(*camera.target);
    RenderTexture small(wishes.size, wishes.size);
    small.Clear({0, 0, 0, 0});
    float side = float(wishes.size);
    Painter(small, {0, 0, side, side}).Draw({0, 0, side, side}, Picture{.texture = camera.target->Picture()});
    Destroy(camera.Holder());
    return small.ReadPixels();
}

static Image Portrait(const AssetLocation& location, const std::string& variant, const Wishes& wishes) {
    AssetLocation chosen = location;
    chosen.parameters = {{"occupation", variant}};
    auto plan = ModelPlan::Read(ReadText(chosen), location.file);
    auto made = plan->Build(location.key);
    SceneObject& model = SceneObject::Clone(made->Object());
    if (auto animator = model.Get<Animator>()) {
        size_t at = wishes.clip.find('@');
        if (!wishes.clip.empty()) animator->SetTrigger(wishes.clip.substr(0, at));
        animator->Advance(0);
        if (at != wishes.clip.npos) animator->Advance(std::stof(wishes.clip.substr(at + 1)));
    }
    Image image = Take(model, wishes);
    Destroy(model);
    return image;
}

static void SaveSheet(const std::vector<Image>& images, int size, const std::string& file) {
    int columns = int(std::ceil(std::sqrt(double(images.size())))), rows = (int(images.size()) + columns - 1) / columns;
    RenderTexture sheet(columns * size, rows * size);
    sheet.Clear(Color::Hex(0xB8D8E8FF));
    Painter painter(sheet, {0, 0, float(columns * size), float(rows * size)});
    float side = float(size);
    for (size_t i = 0; i < images.size(); ++i) {
        int row = int(i) / columns, column = int(i) % columns;
        painter.Draw({float(column) * side, float(rows - 1 - row) * side, side, side},
                     Picture{.texture = Texture(images[i])});
    }
    painter.Flush();
    sheet.ReadPixels().SavePng(file);
}

static void Run(const std::string& content, const Wishes& wishes) {
    auto catalog = std::make_unique<FolderCatalog>(content);
    auto models = catalog->All(typeid(ObjectTemplate));
    Content::AddCatalog(std::move(catalog));
    Clock::TakeOver(0);
    bool sheet = wishes.out.ends_with(".png");
    if (!sheet) fs::create_directories(wishes.out);
    std::vector<Image> images;
    for (const AssetLocation& location : models) {
        if (!location.file.ends_with(".model") || (!wishes.only.empty() && ("," + wishes.only + ",").find("," + location.key + ",") == std::string::npos)) continue;
        auto plan = ModelPlan::Read(ReadFile(location.file), location.file);
        std::vector<std::string> variants = plan->Variants();
        variants.insert(variants.begin(), "");
        if (!plan->Creature() && wishes.only.empty()) continue;
        for (const std::string& variant : variants) {
            Image image = Portrait(location, variant, wishes);
            if (!sheet) image.SavePng(wishes.out + "/" + location.key + (variant.empty() ? "" : "-" + variant) + ".png");
            else if (variant.empty() || wishes.all) images.push_back(std::move(image));
        }
    }
    if (sheet && !images.empty()) SaveSheet(images, wishes.size, wishes.out);
    Loop::Clear();
    Content::Clear();
}

int main(int argc, char** argv) {
    if (argc < 3) return std::fputs("portraits CONTENT OUT [--size N] [--only A,B] [--clip NAME@SECONDS] [--turn N] [--up N] [--variants 1]\n", stderr), 2;
    Wishes wishes{.out = argv[2]};
    try {
        for (int i = 3; i + 1 < argc; i += 2) {
            std::string_view name = argv[i];
            if (name == "--only") wishes.only = argv[i + 1];
            else if (name == "--clip") wishes.clip = argv[i + 1];
            else if (name == "--turn") wishes.turn = std::stof(argv[i + 1]);
            else if (name == "--up") wishes.up = std::stof(argv[i + 1]);
            else if (name == "--size") wishes.size = std::stoi(argv[i + 1]);
            else if (name == "--variants") wishes.all = true;
            else throw ArgumentException("unknown option " + std::string(name));
        }
        Run(argv[1], wishes);
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s\n", e.what());
        return 1;
    }
}
