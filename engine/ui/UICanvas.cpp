/*
 * Draws trees of scene objects and finds which object a point of the screen hits. Enabled canvases
 * without another above them are listed in g_canvases; drawing takes them from back to front,
 * hitting from front to back. Both walks start at a canvas and multiply matrices on the way down,
 * so positions are in canvas units. Fit sizes a canvas for the screen of that moment and has to
 * run again when the screen changes.
 */
#include "engine/ui/UICanvas.h"

#include "engine/ui/UIGraphic.h"
#include "engine/ui/UIScreen.h"
#include "engine/ui/UISelectable.h"

namespace {

std::vector<Ref<UICanvas>> g_canvases;

// What the drawing and the hitting of one object need to know of its components.
struct Parts {
    UIRect* rect = nullptr;
    UIGraphic* graphic = nullptr;
    const UICanvasGroup* group = nullptr;
    bool mask = false;

    explicit Parts(const SceneObject& object) {
        for (const auto& component : object.Components()) {
            if (!component || !component->Enabled()) continue;
            const ComponentType* type = &component->Type();
            if (type == &UIRect::StaticType())
                rect = static_cast<UIRect*>(component.Get());
            else if (type == &UIMask::StaticType())
                mask = true;
            else if (type == &UICanvasGroup::StaticType())
                group = static_cast<UICanvasGroup*>(component.Get());
            else if (auto* found = dynamic_cast<UIGraphic*>(component.Get()))
                graphic = found;
        }
    }
};

void DrawTree(Painter& painter, const SceneObject& object, const Matrix4& above, Color tint) {
    Parts parts(object);
    // Group alphas multiply on the way down: 0.5 inside 0.5 gives 0.25, and at 0 the whole branch
    // is skipped. A graphic's own tint goes into its Draw alone and doesn't reach its children.
    if (parts.group) tint.a *= parts.group->alpha;
    if (tint.a <= 0) return;
    Matrix4 place = above * object.LocalMatrix();
    Rect area = parts.rect ? parts.rect->LocalRect() : Rect{};
    Placement corner = Placement::Of(place);
    corner.origin = corner.Point({area.x, area.y});
    if (parts.graphic) {
        painter.Place(corner);
        parts.graphic->Draw(painter, area.Size(), tint * parts.graphic->Tint());
    }
    // The clip comes after the object's own graphic, so it cuts only what lies below. Its PopClip
    // must follow the children, or the siblings would be clipped too.
    if (parts.mask) {
        painter.Place(corner);
        painter.PushClip({0, 0, area.width, area.height});
    }
    for (const auto& child : object.LiveChildren())
        if (child && child->ActiveSelf()) DrawTree(painter, *child, place, tint);
    if (parts.mask) painter.PopClip();
}

// The point in the object's own space; false when the object is seen from its edge.
bool ToLocal(const Placement& place, Vec2 point, Vec2& local) {
    float area = place.x.x * place.y.y - place.x.y * place.y.x;
    if (std::abs(area) < 1e-12f) return false;
    Vec2 d = point - place.origin;
    // With axes (2, 0) and (0, 2), origin (10, 10) and point (14, 12), d is (4, 2) and area 4,
    // which gives (2, 1).
    local = {(d.x * place.y.y - d.y * place.y.x) / area, (d.y * place.x.x - d.x * place.x.y) / area};
    return true;
}

// The control right beside a tap, in front of what it hits: a finger is broader than many of them. Between
// two of them it means neither.
struct Beside {
    Ref<SceneObject> control;
    int count = 0;

    void Look(SceneObject& object, const Rect& area, Vec2 point) {
        constexpr float kReach = 12;  // canvas units; whoever taps further away means something else
        Vec2 nearest{std::clamp(point.x, area.x, area.Right()), std::clamp(point.y, area.y, area.Top())};
        if ((point - nearest).Length() >= kReach) return;
        auto found = object.Get<UISelectable>();
        // A second control in reach sets this back to null, and a third leaves it so, because
        // count only grows.
        if (found && found->Usable()) control = ++count == 1 ? &object : nullptr;
    }
};

Ref<SceneObject> HitTree(SceneObject& object, const Matrix4& above, Vec2 point, Beside& beside) {
    Parts parts(object);
    // This drops the whole branch. Alpha plays no part here: a group faded to 0 still catches taps
    // while blocksRaycasts is on.
    if (parts.group && !parts.group->blocksRaycasts) return {};
    Matrix4 place = above * object.LocalMatrix();
    Vec2 local;
    bool faces = parts.rect && ToLocal(Placement::Of(place), point, local);
    bool inside = faces && parts.rect->LocalRect().Contains(local);
    if (parts.mask && !inside) return {};
    const auto& children = object.LiveChildren();
    // Later children are drawn over earlier ones, so they are asked first, and the object itself
    // after them.
    for (size_t i = children.size(); i-- > 0;)
        if (children[i]->ActiveSelf())
            if (auto hit = HitTree(*children[i], place, point, beside)) return hit;
    if (!faces || !parts.graphic || !parts.graphic->raycastTarget) return {};
    if (inside) return object;
    beside.Look(object, parts.rect->LocalRect(), local);
    return {};
}

// From the canvas's parent to the canvas's own space, so that the walk down starts at the canvas.
Matrix4 FromCanvas(const UICanvas& canvas) { return canvas.Holder().LocalMatrix().Inverse(); }

bool BelowAnother(const UICanvas& canvas) {
    auto parent = canvas.Holder().Parent();
    return parent && parent->GetInParents<UICanvas>();
}

}  // namespace

float UICanvas::ScaleFactor() const {
    Vec2 screen = UIScreen::Size();
    // The smaller ratio keeps the whole design in sight. A design of 1080 by 1920 on a screen of
    // 1620 by 3840 gives min(1.5, 2) = 1.5, so the canvas is 1080 by 2560 units and CameraHeight
    // 25.6.
    return std::min(screen.x / designSize.x, screen.y / designSize.y);
}
Vec2 UICanvas::ScreenToCanvas(Vec2 screen) const { return (screen - UIScreen::Size() / 2) / ScaleFactor(); }
Vec2 UICanvas::CanvasToScreen(Vec2 point) const { return point * ScaleFactor() + UIScreen::Size() / 2; }
float UICanvas::CameraHeight() const { return UIScreen::Size().y / ScaleFactor() * kWorldScale; }

void UICanvas::Fit() {
    if (BelowAnother(*this)) return;
    UIRect& rect = UIRect::Ensure(Holder());
    rect.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    rect.SetPivot({0.5f, 0.5f});
    rect.SetAnchoredPosition3D({0, 0, kWorldDepth});
    rect.SetSizeDelta(UIScreen::Size() / ScaleFactor());
    Holder().scale = {kWorldScale, kWorldScale, kWorldScale};
}

void UICanvas::OnCreate() { Fit(); }
void UICanvas::OnEnable() {
    Fit();  // the screen may have changed while it was hidden
    // A canvas below another is reached by the walk from the outer one; listed as well, it would
    // be drawn twice.
    if (!BelowAnother(*this)) g_canvases.push_back(this);
}
void UICanvas::OnDisable() { std::erase(g_canvases, Ref<UICanvas>(this)); }

std::vector<Ref<UICanvas>> UICanvas::InOrder() {
    // Sorting a copy keeps g_canvases in the order of enabling, which decides among equals.
    auto canvases = g_canvases;
    std::stable_sort(canvases.begin(), canvases.end(),
                     [](const auto& a, const auto& b) { return a->order < b->order; });
    return canvases;
}

Ref<SceneObject> UICanvas::Hit(Vec2 screen) {
    auto canvases = InOrder();
    Beside beside;
    Ref<SceneObject> hit;
    for (size_t i = canvases.size(); i-- > 0 && !hit;) {
        UICanvas& canvas = *canvases[i];
        hit = HitTree(canvas.Holder(), FromCanvas(canvas), canvas.ScreenToCanvas(screen), beside);
    }
    // A tap on a plain panel 8 units from a button goes to the button; a tap on or inside another
    // control stays there.
    return beside.control && (!hit || !hit->GetInParents<UISelectable>()) ? beside.control : hit;
}

void UICanvas::DrawAll(Surface& surface) {
    for (auto& canvas : InOrder()) {
        Vec2 size = UIScreen::Size() / canvas->ScaleFactor();
        Painter painter(surface, {-size.x / 2, -size.y / 2, size.x, size.y});
        DrawTree(painter, canvas->Holder(), FromCanvas(*canvas), {});
    }
}

COMPONENTS(UICanvas)
