/*
 * Renders a monster's model into a texture that a UI picture displays. The stage root stands in
 * the world rather than in the UI, so enabling, disabling and destroying are passed on to it by
 * hand. Each frame fits the texture to the picture and turns the table on which the model stands.
 * Models and worn effects load asynchronously, and a counter for each lets a late result notice
 * that a newer request has replaced it.
 */
#include "monsters/detail/MonsterStage.h"

#include "engine/core/Clock.h"
#include "engine/render/Painter.h"
#include "engine/ui/UICanvas.h"
#include "engine/world/Camera.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/ParticleEffect.h"
#include "framework/content/ZVAddressable.h"
#include "home/MainSceneManager.h"

static constexpr int kLayer = 14;          // that no other camera's models are on
static constexpr Vec3 kPlace{0, -500, 0};  // apart from the scene, yet near enough for exact places
static constexpr float kHeight = 0.62f;    // all monsters are shown about as large
static constexpr float kFieldOfView = 20, kLooksDown = 9;  // degrees
static constexpr float kToPlayer = 160;                    // the heading that looks past the player a little
static constexpr float kSway = 14, kSwaySeconds = 7;
static constexpr float kSharpest = 1440;  // pixels from side to side

void MonsterStage::OnCreate() {
    Component::OnCreate();
    auto home = MainSceneManager::Instance();
    _stage = SceneObject::Create("MonsterStage", home ? home->MonsterRoot() : Ref<SceneObject>());
    static int stages = 0;  // a screen may lie over another that has one too
    // Stages stand 50 units apart so that they don't appear in each other's pictures. The first is
    // at x = 50, the 19th at 950 and the 20th at 0; the 21st shares the place of the first.
    _stage->SetWorldPosition(kPlace + Vec3{50, 0, 0} * float(++stages % 20));
    _table = SceneObject::Create("Table", _stage);
    _camera = SceneObject::Create("Camera", _stage).Add<Camera>();
    _camera->target = std::make_shared<RenderTexture>(1, 1);  // until the picture's size is known
    // The camera draws this one layer only, so whatever is loaded for the stage has to be put on
    // it or it stays invisible.
    _camera->cullingMask = 1 << kLayer;
    _camera->fieldOfView = kFieldOfView;
    SceneObject& eye = _camera->Holder();
    eye.rotation = Quat::Euler({kLooksDown, 0, 0});
    // Steps back from `middle` along the line of sight, so that point stays in the centre. The
    // distance makes `reach` just fill the 20 degree view: a reach of 1 needs 0.5 / tan(10°),
    // about 2.84.
    eye.position = middle - eye.rotation * Vec3{0, 0, reach / 2 / std::tan(kFieldOfView / 2 / kDegrees)};
    _touchMoveMonsterImage->OnTouchMove.Add(this, &MonsterStage::Turn);
    _touchMoveMonsterImage->OnTouch.Add(this, &MonsterStage::Touch);
    if (!islet) return;
    // The table is a parameter, not a capture. A coroutine keeps its parameters, while captures
    // would vanish with this temporary lambda at the first wait.
    [](Ref<SceneObject> table) -> Task<> {
        auto ground = co_await ZVAddressable::InstantiateAsync("Stage_Meadow", {}, table);
        if (ground) ground->Visit([](SceneObject& part) { part.layer = kLayer; });
    }(_table);
}

void MonsterStage::OnEnable() {
    Component::OnEnable();
    if (_stage) _stage->SetActive(true);
}
void MonsterStage::OnDisable() {
    if (_stage) _stage->SetActive(false);
    Component::OnDisable();
}
void MonsterStage::OnDestroy() {
    if (_stage) Destroy(*_stage);
    Component::OnDestroy();
}

void MonsterStage::OnUpdate() {
    if (!_stage) return;  // the scene has ended before the screen
    FitPicture();
    _swaying += Clock::FrameTime();
    // One full swing takes 7 seconds and goes 14 degrees to either side: after 1.75 seconds the
    // sine is 1 and the sway 14.
    float sway = kSway * std::sin(_swaying / kSwaySeconds * 360 / kDegrees);
    _table->rotation = Quat::Euler({0, kToPlayer + _heading + sway, 0});
}

// A sky covers the last frame's picture; without one it has to go before the camera draws.
void MonsterStage::OnLateUpdate() {
    if (_stage && !islet && _camera->target) _camera->target->Clear({0, 0, 0, 0});
}

void MonsterStage::FitPicture() {
    UIRect& area = UIRect::Ensure(_picture->Holder());
    auto canvas = area.Canvas();
    if (!canvas) return;
    Vec2 size = area.RectSize() * canvas->ScaleFactor();
    // Small pictures are drawn larger than they appear, at most twice, to look sharper. A width of
    // 500 becomes 1000 and 1000 becomes 1440, while 2000 stays as it is.
    size = size * std::clamp(kSharpest / std::max(size.x, 1.0f), 1.0f, 2.0f);
    int width = std::max(1, int(size.x)), height = std::max(1, int(size.y));
    // This runs every frame, so the texture is made anew only when its size in whole pixels has
    // changed.
    if (_camera->target && _camera->target->Width() == width && _camera->target->Height() == height) return;
    _camera->target = std::make_shared<RenderTexture>(width, height);
    // A new target means a new picture, so the UI has to be pointed at it and the sky painted
    // again in the new size.
    _picture->texture = _camera->target->Picture();
    PaintSky();
}

// As wide as the picture; a low one shows the upper part.
void MonsterStage::PaintSky() {
    if (!sky || !islet) return;
    const Surface& target = *_camera->target;
    Rect all{0, 0, target.Size().x, target.Size().y};
    // The larger of the two ratios makes the sky cover the whole picture. A sky of 1000 by 500 on
    // a picture of 400 by 400 has ratios 0.4 and 0.8, so it is drawn 800 by 400, with 200 cut off
    // at each side.
    Vec2 size =
        sky->texture.Size() * std::max(all.width / sky->texture.Size().x, all.height / sky->texture.Size().y);
    RenderTexture painted(target.Width(), target.Height());
    Painter(painted, all)
        .Draw({(all.width - size.x) / 2, all.height - size.y, size.x, size.y},
              Picture{.texture = sky->texture});
    _camera->backdrop = painted.Picture();
}

// ---------------------------------------------------------------- the monster

// Scales a model so that it is as high as others are; those that are wide are a little lower.
static void FitSize(SceneObject& model) {
    float low = 1e9f, high = -1e9f, wide = 0;
    for (auto& part : model.GetAll<ModelRenderer>()) {
        Bounds bounds = part->WorldBounds();
        low = std::min(low, bounds.Center().y - bounds.Size().y / 2);
        high = std::max(high, bounds.Center().y + bounds.Size().y / 2);
        wide = std::max(wide, bounds.Size().x);
    }
    // A model 2 high and 2 wide is scaled by 0.62 / 2 = 0.31. At 4 wide, 2.8 outweighs the height
    // and gives about 0.22. The 0.01 keeps the divisor positive for a model without renderers,
    // where `high - low` is negative.
    float size = kHeight / std::max({high - low, wide * 0.7f, 0.01f});
    model.scale = {size, size, size};
}

Task<> MonsterStage::Show(std::string modelKey) {
    int shown = ++_shown;
    auto model = co_await ZVAddressable::InstantiateAsync(modelKey, {}, _table);
    // If Show is called for A and then B, A's number is outdated when it arrives, so its model is
    // destroyed instead of replacing B.
    if (!Alive() || shown != _shown) {
        if (model) Destroy(*model);
        co_return;
    }
    // The former model stays until the new one has loaded, so the table isn't empty in between. If
    // loading fails, it is removed all the same.
    if (_model) Destroy(*_model);
    _model = model;
    if (!model) co_return;
    FitSize(*model);
    model->Visit([](SceneObject& part) { part.layer = kLayer; });
    if (!walks) co_return Play("Happy_s");
    if (auto animator = model->Get<Animator>()) animator->SetBool("Move", true);
}

void MonsterStage::Play(const AnimatorName& clip) {
    if (auto animator = _model ? _model->Get<Animator>() : Ref<Animator>()) animator->SetTrigger(clip);
}

void MonsterStage::Touch(float moved) {
    constexpr float kDrag = 3;
    // A touch that moved less than 3 counts as a tap and makes the monster attack; a longer one is
    // a drag.
    if (moved < kDrag) Play("Atk_1");
}

Task<> MonsterStage::PlayEffect(std::string key) {
    // Hung on the stage rather than the table, so the effect doesn't turn with the monster.
    // Nothing here keeps hold of it; it removes itself when it has finished.
    auto effect = co_await ZVAddressable::InstantiateAsync(key, {}, _stage);
    if (!effect) co_return;
    effect->layer = kLayer;
    effect->Get<ParticleEffect>()->finished.Add([effect] { Destroy(*effect); });
}

void MonsterStage::Shine(int occupationId) {
    constexpr int kFirstThatShines = 123001;
    if (occupationId >= kFirstThatShines) PlayEffect("90002");
}

Task<> MonsterStage::Wear(std::string key) {
    // Counted before the check for an empty key, so that taking an effect off also discards one
    // still loading.
    int change = ++_wornChanges;
    if (_worn) Destroy(*_worn);
    if (key.empty()) co_return;
    auto effect = co_await ZVAddressable::InstantiateAsync(key, {}, _stage);
    if (!effect) co_return;
    if (!Alive() || change != _wornChanges) co_return void(Destroy(*effect));
    _worn = effect;
    effect->layer = kLayer;
}

COMPONENTS(MonsterStage)
