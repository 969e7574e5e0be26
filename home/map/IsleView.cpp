#include "home/map/IsleView.h"

#include "engine/render/Painter.h"
#include "engine/ui/UICanvas.h"
#include "engine/world/Camera.h"

static constexpr int kLayer = 13;  // that no other camera's models are on
// From far away, so that what lies behind is hardly smaller.
static constexpr float kLooksDown = 35 /* degrees */, kDistance = 66;

static Lighting Night() {
    return {{0.5f, -1, 0.5f}, Color::Hex(0xA9A0FFFF), Color::Hex(0x7C74C8FF), Color::Hex(0x54407CFF), 0.6f};
}

void IsleView::SetNight(bool night) {
    if (std::exchange(_night, night) != night) Paint();
}

void IsleView::OnCreate() {
    Component::OnCreate();
    Paint();
}

void IsleView::OnUpdate() {
    if (SizeInPixels() != _paintedSize) Paint();
}

// Until it is on the screen it only has to know where its widgets go.
Vec2 IsleView::SizeInPixels() const {
    UIRect& area = UIRect::Ensure(Holder());
    auto canvas = area.Canvas();
    return area.RectSize() * (canvas ? canvas->ScaleFactor() : 0.1f);
}

void IsleView::Paint() {
    if (!model) return;
    _paintedSize = SizeInPixels();
    SceneObject& isle = SceneObject::Clone(model->Object());
    isle.Visit([](SceneObject& part) { part.layer = kLayer; });
    Camera& camera = SceneObject::Create("IsleCamera").Add<Camera>();
    camera.cullingMask = 1 << kLayer;
    camera.fieldOfView =
        2 * kDegrees * std::atan(reach / 2 / kDistance * _paintedSize.y / std::max(1.0f, _paintedSize.x));
    camera.nearPlane = kDistance / 2, camera.farPlane = kDistance * 2;
    if (_night) camera.light = Night();
    SceneObject& eye = camera.Holder();
    eye.rotation = Quat::Euler({kLooksDown, 0, 0});
    eye.position = middle - eye.rotation * Vec3{0, 0, kDistance};

    // Twice as large as it is shown, which gives smooth edges on every device.
    int width = std::max(1, int(_paintedSize.x)), height = std::max(1, int(_paintedSize.y));
    camera.target = std::make_shared<RenderTexture>(width * 2, height * 2);
    camera.target->Clear({0, 0, 0, 0});
    camera.Draw(*camera.target);
    RenderTexture shown(width, height);
    Rect all{0, 0, float(width), float(height)};
    shown.Clear({0, 0, 0, 0});
    Painter(shown, all).Draw(all, Picture{.texture = camera.target->Picture()});
    Holder().Get<UIRawImage>()->texture = shown.Picture();
    PlaceWidgets(Holder(), isle, camera);
    Destroy(eye);
    Destroy(isle);
}

// What lies inside a placed widget keeps its own place there, whatever the model's nodes are called.
void IsleView::PlaceWidgets(SceneObject& inside, SceneObject& isle, const Camera& camera) {
    Vec2 size = UIRect::Ensure(Holder()).RectSize(), view = camera.ViewSize();
    for (const auto& widget : inside.Children()) {
        auto node = isle.FindNamed(widget->Name());
        if (!node) {
            PlaceWidgets(*widget, isle, camera);
            continue;
        }
        Vec3 seen = camera.WorldToScreen(node->WorldPosition());
        UIRect::Ensure(*widget).SetAnchoredPosition(
            {(seen.x / view.x - 0.5f) * size.x, (seen.y / view.y - 0.5f) * size.y});
    }
}

COMPONENTS(IsleView)
