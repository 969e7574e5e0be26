/*
 * Draws every enabled camera and converts between world points and screen pixels. Two callbacks
 * handed to UIScreen at program start run the cameras in depth order, one group behind the screens
 * and one in front. Draw builds a view from the holder's place and passes models, then shadows,
 * then effects to a painter, leaving out what the culling mask hides. HalfHeight feeds the
 * projection and the pixel conversions alike, so a point lands on the pixel where it is drawn.
 */
#include "engine/world/Camera.h"

#include "engine/ui/UICanvas.h"
#include "engine/ui/UIScreen.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/ParticleEffect.h"
#include "engine/world/Visible.h"

static std::vector<Ref<Camera>> InOrder() {
    auto cameras = Visible::cameras.All();
    // Sorts a copy, so the shared list keeps its order. The stable sort lets cameras of equal
    // depth draw in the order of that list.
    std::stable_sort(cameras.begin(), cameras.end(), [](auto& a, auto& b) { return a->depth < b->depth; });
    return cameras;
}

static void DrawAll(Surface& screen, bool overScreens) {
    for (auto& camera : InOrder())
        if (camera->overScreens == overScreens) camera->Draw(camera->target ? *camera->target : screen);
}
// The value only exists so that its initializer registers both callbacks before the program's main
// code runs.
static const bool g_drawn = [] {
    UIScreen::DrawBehind([](Surface& screen) { DrawAll(screen, false); });
    UIScreen::DrawInFront([](Surface& screen) { DrawAll(screen, true); });
    return true;
}();

void Camera::OnEnable() { Visible::cameras.Add(*this); }
void Camera::OnDisable() { Visible::cameras.Remove(*this); }

Ref<Camera> Camera::Main() {
    for (auto& camera : InOrder())
        if (!camera->target && !camera->overScreens) return camera;
    return {};
}

// ---------------------------------------------------------------- places

Vec2 Camera::ViewSize() const { return target ? target->Size() : UIScreen::Size(); }

// For 60 degrees this is tan(30°), about 0.577. A camera over the screens ignores its field of
// view: at kWorldDepth it sees just the height of the last canvas. The result is a divisor in
// WorldToScreen, hence 0.1 without a canvas rather than 0.
float Camera::HalfHeight() const {
    if (!overScreens) return std::tan(fieldOfView / kDegrees / 2);
    auto canvases = UICanvas::InOrder();
    return canvases.empty() ? 0.1f : canvases.back()->CameraHeight() / 2 / UICanvas::kWorldDepth;
}

Vec3 Camera::WorldToScreen(Vec3 point) const {
    Vec3 seen = Holder().WorldRotation().Inverse() * (point - Holder().WorldPosition());
    Vec2 size = ViewSize();
    // Pixels for one world unit at this depth: 1000 pixels high, a half height of 0.5 and z 10
    // give 100. Behind the camera the factor turns negative and mirrors x and y, so callers have
    // to look at z.
    float pixels = size.y / 2 / HalfHeight() / (seen.z == 0 ? 1e-6f : seen.z);
    return {size.x / 2 + seen.x * pixels, size.y / 2 + seen.y * pixels, seen.z};
}

Vec3 Camera::ScreenToWorld(Vec3 screen) const {
    Vec2 size = ViewSize();
    // Undoes WorldToScreen. Here z is the depth along the view, not the length of the slanted line
    // to the point.
    float unit = HalfHeight() * 2 / size.y * screen.z;
    Vec3 seen{(screen.x - size.x / 2) * unit, (screen.y - size.y / 2) * unit, screen.z};
    return Holder().WorldPosition() + Holder().WorldRotation() * seen;
}

Ray Camera::ScreenRay(Vec2 screen) const {
    Vec3 eye = Holder().WorldPosition();
    return {eye, (ScreenToWorld({screen.x, screen.y, 1}) - eye).Normalized()};
}

// ---------------------------------------------------------------- drawing

// Whether a ball may show; errs on the side of drawing.
static bool MayShow(const Matrix4& camera, float halfHeight, float aspect, Vec3 center, float radius) {
    Vec3 seen = camera.Point(center);
    if (seen.z < -radius) return false;
    // The sum exceeds the exact margin of either side plane, so no square root is needed. With
    // radius 1, half height 0.5 and aspect 2 it is 2.5, and at depth 10 a centre up to 7.5 high
    // still passes.
    float reach = radius * (1 + halfHeight + halfHeight * aspect);
    return std::abs(seen.y) - seen.z * halfHeight < reach &&
           std::abs(seen.x) - seen.z * halfHeight * aspect < reach;
}

// Nothing lies on the screens most of the time, and then they needn't be covered with a picture of it.
bool Camera::SeesAnything() const {
    // Accepts the same depths, half to one and a half times kWorldDepth, that Draw uses as its
    // planes.
    auto near = [this](const auto& component) {
        const SceneObject& object = component->Holder();
        return Sees(object) &&
               std::abs(object.WorldPosition().z - UICanvas::kWorldDepth) < UICanvas::kWorldDepth / 2;
    };
    auto models = Visible::models.All();
    auto effects = Visible::effects.All();
    return std::any_of(models.begin(), models.end(), near) ||
           std::any_of(effects.begin(), effects.end(), near);
}

void Camera::Draw(Surface& surface) const {
    if (overScreens && !SeesAnything()) return;
    float halfHeight = HalfHeight(), aspect = ViewSize().x / ViewSize().y;
    // What stands between the screens and the camera belongs to other scenes.
    float first = overScreens ? UICanvas::kWorldDepth / 2 : nearPlane;
    float last = overScreens ? UICanvas::kWorldDepth * 1.5f : farPlane;
    WorldView view{Holder().WorldPosition(),
                   Holder().WorldRotation(),
                   Matrix4::Perspective(std::atan(halfHeight) * 2 * kDegrees, aspect, first, last),
                   background,
                   backdrop,
                   light};
    // Built with scale 1, so that a scaled holder doesn't shrink or stretch the distances that
    // MayShow compares.
    Matrix4 toCamera = Matrix4::Placement(view.position, view.rotation, {1, 1, 1}).Inverse();
    WorldPainter painter(surface, view);
    for (auto& model : Visible::models.All()) {
        if (!model->mesh || !Sees(model->Holder())) continue;
        Matrix4 placement = model->Holder().WorldMatrix();
        ::Bounds bounds = BoundsOf(model->mesh->Bounds(), placement);
        if (MayShow(toCamera, halfHeight, aspect, bounds.Center(), bounds.Size().Length() / 2))
            painter.Draw(*model->mesh, placement, {.color = model->tint, .material = model->GetMaterial()});
    }
    for (auto& shadow : Visible::shadows.All()) {
        SceneObject& object = shadow->Holder();
        // Only the x axis sets the shadow's size: an object twice as wide doubles the radius,
        // whatever its other scales.
        float scale = object.WorldMatrix().Direction({1, 0, 0}).Length();
        if (Sees(object)) painter.DrawShadow(object.WorldPosition(), shadow->radius * scale, shadow->color);
    }
    for (auto& effect : Visible::effects.All())
        if (Sees(effect->Holder())) effect->Draw(painter);
}

COMPONENTS(Camera)
