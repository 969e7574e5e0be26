/*
 * Renders a model on a stage of its own, far below the origin, into a texture that the raw image
 * displays. Show loads the model, puts it on the camera's layer and lets Frame fit the camera to
 * it; Turn and Strike then act on whatever model is there. Loading takes time, so _wish tells a
 * late model from the one wanted last.
 */
#include "monsters/MonsterView.h"

#include "engine/ui/UIGraphic.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/Visible.h"
#include "framework/content/ZVAddressable.h"

static constexpr int kLayer = 14;  // that no other camera's models are on
static constexpr int kPixels = 1080;
static constexpr float kDistance = 8, kLooksDown = 8 /* degrees */, kToViewer = 200;
static constexpr float kRoom = 1.25f;  // the picture's size in sizes of the monster, which jumps at times

void MonsterView::OnCreate() {
    Component::OnCreate();
    static int views = 0;  // each has a place to itself
    _stage = SceneObject::Create("MonsterView");
    // The first view stands at x 50, the second at 100. After a hundred views the places repeat.
    _stage->position = {float(++views % 100) * 50, -1000, 0};
    _camera = SceneObject::Create("Camera", _stage).Add<Camera>();
    _camera->cullingMask = 1 << kLayer;
    _camera->target = std::make_shared<RenderTexture>(kPixels, kPixels);
    _camera->target->Clear({0, 0, 0, 0});
    Holder().Get<UIRawImage>()->texture = _camera->target->Picture();
    if (!touch) return;
    touch->OnTouchMove.Add(this, &MonsterView::Turn);
    touch->OnTouch.Add(this, &MonsterView::Strike);
}

// With its scene the stage may go first.
void MonsterView::ShowStage(bool shown) {
    if (_stage) _stage->SetActive(shown);
}

void MonsterView::OnDestroy() {
    // The camera and the model are children of the stage and go with it.
    if (_stage) Destroy(*_stage);
    Component::OnDestroy();
}

// The camera draws after this.
void MonsterView::OnLateUpdate() { _camera->target->Clear({0, 0, 0, 0}); }

void MonsterView::Clear() {
    ++_wish;
    if (_model) Destroy(*_model);
    _model = {};
}

Task<> MonsterView::Show(std::string modelKey) {
    Clear();
    int wish = _wish;
    auto model = co_await ZVAddressable::InstantiateAsync(modelKey, {}, _stage);
    if (!model) co_return;
    // Show("A") followed by Show("B") leaves A with an old number, so A is destroyed when it
    // arrives. Alive() comes first because _wish is a member.
    if (!Alive() || wish != _wish) co_return Destroy(*model);
    _model = model;
    // The camera's mask holds this layer alone; parts on another would be missing from the
    // picture.
    _model->Visit([](SceneObject& part) { part.layer = kLayer; });
    _model->rotation = Quat::Euler({0, kToViewer, 0});
    Frame();
}

// All monsters are as large in their picture, whatever they are in the world.
void MonsterView::Frame() {
    std::optional<Bounds> all;
    for (auto& part : _model->GetAll<ModelRenderer>()) {
        if (!part->mesh) continue;
        Bounds bounds = BoundsOf(part->mesh->Bounds(), part->Holder().WorldMatrix());
        if (!all) all = bounds;
        all->Include(bounds.min);
        all->Include(bounds.max);
    }
    if (!all) return;
    SceneObject& eye = _camera->Holder();
    eye.SetWorldRotation(Quat::Euler({kLooksDown, 0, 0}));
    // The rotation has to be set before, as Forward() follows from it.
    eye.SetWorldPosition(all->Center() - eye.Forward() * kDistance);
    // A monster 2 wide and 3 high gives 3 / 2 * 1.25 = 1.875, and at distance 8 an angle of about
    // 26.4 degrees. Depth doesn't count.
    float reach = std::max(all->Size().x, all->Size().y) / 2 * kRoom;
    _camera->fieldOfView = 2 * kDegrees * std::atan(reach / kDistance);
}

void MonsterView::Play(const std::string& trigger) {
    auto animator = _model ? _model->Get<Animator>() : Ref<Animator>();
    if (animator) animator->SetTrigger(trigger);
}

void MonsterView::Turn(Vec2 way) {
    if (_model) _model->rotation = Quat::Euler({0, -way.x, 0}) * _model->rotation;
}

void MonsterView::Strike(float way) {
    constexpr float kTap = 3;  // pixels
    if (way < kTap) Play("Atk_1");
}
