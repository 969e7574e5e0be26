/*
 * Turns anchors, pivot, anchored position and size into the x and y of the scene object, and takes
 * in moves that other code made on that object. The place last written links both directions: a
 * difference from it is a move by others, absorbed before the object is placed anew. Children are
 * placed again when the size or the pivot changes, since their anchors are measured on this
 * rectangle. Sizes are worked out on demand from the parents.
 */
#include "engine/ui/UIRect.h"

#include "engine/ui/UICanvas.h"
#include "engine/ui/UILayout.h"

static constexpr Vec2 Flat(Vec3 v) { return {v.x, v.y}; }

// Compares the exact type, so a component of a class derived from UIRect is not found.
UIRect* UIRect::Of(const SceneObject& object) {
    for (const auto& component : object.Components())
        if (component && &component->Type() == &StaticType()) return static_cast<UIRect*>(component.Get());
    return nullptr;
}

UIRect& UIRect::Ensure(SceneObject& object) {
    UIRect* rect = Of(object);
    return rect ? *rect : object.Add<UIRect>();
}

UIRect* UIRect::ParentRect() const {
    auto parent = Holder().Parent();
    return parent ? Of(*parent) : nullptr;
}

UIRect::Space UIRect::ParentSpace() const {
    UIRect* parent = ParentRect();
    return parent ? Space{parent->RectSize(), parent->pivot} : Space{};
}

// Where the pivot stands when the anchored position is zero. In a parent 200 wide with pivot 0.5,
// anchors 0 and 1 and an own pivot of 0.25 give 200 * (0.25 - 0.5) = -50.
Vec2 UIRect::AnchorPoint(const Space& parent) const {
    Vec2 anchor = anchorMin + (anchorMax - anchorMin) * pivot;
    return parent.size * (anchor - parent.pivot);
}

// Placed at x 10 and now found at 14, the object adds 4 to the anchored position. Place overwrites
// the object's position, so without this step the move would be lost.
void UIRect::Absorb() const {
    if (!_placedAt) return;
    Vec2 now = Flat(Holder().position);
    if (now == *_placedAt) return;
    anchoredPosition += now - *_placedAt;
    _placedAt = now;
}

void UIRect::Place(const Space& parent) {
    Absorb();
    Vec2 at = AnchorPoint(parent) + anchoredPosition;
    Vec3& position = Holder().position;
    position = {at.x, at.y, position.z};
    _placedAt = at;
}

void UIRect::PlaceBelow() {
    Space space{RectSize(), pivot};
    for (const auto& child : Holder().LiveChildren()) {
        UIRect* rect = child ? Of(*child) : nullptr;
        if (!rect) continue;
        rect->Place(space);
        // With both anchors at one point the child keeps its size, so what hangs on it stays
        // right; a stretched child may have changed and is followed further down.
        if (rect->anchorMin == rect->anchorMax) continue;
        UILayout::MarkDirty(*rect);
        rect->PlaceBelow();
    }
}

void UIRect::PlaceTree() {
    Place(ParentSpace());
    for (const auto& child : Holder().LiveChildren())
        if (UIRect* rect = child ? Of(*child) : nullptr) rect->PlaceTree();
}

// sizeBefore must be read before the fields change, or the children stay where they were.
void UIRect::Changed(Vec2 sizeBefore) {
    Place(ParentSpace());
    if (RectSize() != sizeBefore) PlaceBelow();
    UILayout::MarkDirty(*this);
}

void UIRect::SetAnchors(Vec2 min, Vec2 max) {
    Absorb();
    Vec2 before = RectSize();
    anchorMin = min, anchorMax = max;
    Changed(before);
}

void UIRect::SetPivot(Vec2 value) {
    Absorb();
    pivot = value;
    Place(ParentSpace());
    // The size is the same, but children are positioned from the pivot.
    PlaceBelow();
}

Vec2 UIRect::AnchoredPosition() const {
    Absorb();
    return anchoredPosition;
}
void UIRect::SetAnchoredPosition(Vec2 value) {
    Absorb();
    anchoredPosition = value;
    Place(ParentSpace());
}
void UIRect::SetAnchoredPosition3D(Vec3 value) {
    Holder().position.z = value.z;
    SetAnchoredPosition(Flat(value));
}

void UIRect::SetSizeDelta(Vec2 value) {
    if (sizeDelta == value) return;
    Vec2 before = RectSize();
    sizeDelta = value;
    Changed(before);
}

Vec2 UIRect::OffsetMin() const { return AnchoredPosition() - sizeDelta * pivot; }
Vec2 UIRect::OffsetMax() const { return AnchoredPosition() + sizeDelta * (Vec2{1, 1} - pivot); }
// Moves one corner and leaves the other: with pivot 0.5, moving it by 10 takes 10 off the size and
// adds 5 to the position. OffsetMin has already absorbed foreign moves.
void UIRect::SetOffsetMin(Vec2 value) {
    Vec2 moved = value - OffsetMin(), before = RectSize();
    sizeDelta -= moved;
    anchoredPosition += moved * (Vec2{1, 1} - pivot);
    Changed(before);
}
void UIRect::SetOffsetMax(Vec2 value) {
    Vec2 moved = value - OffsetMax(), before = RectSize();
    sizeDelta += moved;
    anchoredPosition += moved * pivot;
    Changed(before);
}

void UIRect::Stretch() {
    SetAnchors({0, 0}, {1, 1});
    SetAnchoredPosition({});
    SetSizeDelta({});
}

Vec2 UIRect::RectSize() const {
    if (anchorMin == anchorMax) return sizeDelta;
    return sizeDelta + (anchorMax - anchorMin) * ParentSpace().size;
}
// Stretched over a parent 200 wide, a wished width of 150 gives a delta of 150 - 200 = -50.
void UIRect::SetRectSize(Vec2 size) { SetSizeDelta(sizeDelta + size - RectSize()); }

Rect UIRect::LocalRect() const {
    Vec2 size = RectSize();
    return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y};
}

Ref<UICanvas> UIRect::Canvas() const {
    Ref<UICanvas> canvas;
    // Walks on to the root, so of nested canvases the outermost is taken.
    for (const SceneObject* object = &Holder(); object; object = object->Parent().Get())
        if (auto found = object->Get<UICanvas>()) canvas = found;
    return canvas;
}

Vec2 UIRect::ScreenToLocal(Vec2 screen) const {
    Ref<UICanvas> canvas = Canvas();
    Vec2 onCanvas = canvas->ScreenToCanvas(screen);
    Vec3 world = canvas->Holder().WorldMatrix().Point({onCanvas.x, onCanvas.y, 0});
    return Flat(Holder().WorldMatrix().Inverse().Point(world));
}

Vec2 UIRect::LocalToScreen(Vec2 local) const {
    Ref<UICanvas> canvas = Canvas();
    Vec3 world = Holder().WorldMatrix().Point({local.x, local.y, 0});
    return canvas->CanvasToScreen(Flat(canvas->Holder().WorldMatrix().Inverse().Point(world)));
}

void UIRect::PlaceAlong(int axis, float start, float size) {
    Absorb();
    Vec2 before = RectSize();
    float anchor = axis ? 1 : 0;
    Along(anchorMin, axis) = Along(anchorMax, axis) = anchor;
    Along(sizeDelta, axis) = size;
    // Axis 1 counts downwards from the top while y grows upwards: start 10, size 40 and pivot 0.5
    // give 30, stored as -30.
    float fromStart = start + size * (axis ? 1 - pivot.y : pivot.x);
    Along(anchoredPosition, axis) = axis ? -fromStart : fromStart;
    Place(ParentSpace());
    if (RectSize() != before) PlaceBelow();
}

void UIRect::SetSizeAlong(int axis, float size) {
    Vec2 before = RectSize();
    if (Along(before, axis) == size) return;
    Along(sizeDelta, axis) += size - Along(before, axis);
    Place(ParentSpace());
    PlaceBelow();
}

void UIRect::OnCreate() {
    if (!_placedAt) PlaceTree();
}
void UIRect::OnEnable() { UILayout::MarkDirty(*this); }
void UIRect::OnDisable() { UILayout::MarkDirty(*this); }
void UIRect::OnParentChanged() {
    Place(ParentSpace());
    PlaceBelow();
}

COMPONENTS(UIRect)
