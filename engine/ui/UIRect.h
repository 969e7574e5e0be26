// The rectangle of a widget. It hangs on its parent's rectangle by two anchors (0 to 1 of the parent's width
// and height) and places its scene object: the object stands on the rectangle's pivot, and its local space
// has its origin there. Everything is valid at once after a change, also on hidden objects.
//
// Screen files and code that write the fields directly call UILayout::ForceRebuild afterwards.
#pragma once

#include <array>
#include <optional>

#include "engine/scene/SceneObject.h"

class UICanvas;

// x for axis 0, y for axis 1.
constexpr float& Along(Vec2& v, int axis) { return axis ? v.y : v.x; }
constexpr float Along(const Vec2& v, int axis) { return axis ? v.y : v.x; }

class UIRect : public Component {
    COMPONENT(UIRect, Component, field(anchorMin), field(anchorMax), field(pivot), field(anchoredPosition),
              field(sizeDelta), field(_placedAt))

public:
    // The rectangle of an object, or nullptr.
    static UIRect* Of(const SceneObject& object);
    static UIRect& Ensure(SceneObject& object);
    UIRect* ParentRect() const;

    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    void SetAnchors(Vec2 min, Vec2 max);
    // From 0, the lower left corner, to 1.
    Vec2 Pivot() const { return pivot; }
    void SetPivot(Vec2 value);
    // The pivot, seen from the anchors.
    Vec2 AnchoredPosition() const;
    void SetAnchoredPosition(Vec2 value);
    void SetAnchoredPosition3D(Vec3 value);
    // How much larger than the space between the anchors.
    void SetSizeDelta(Vec2 value);
    // The lower left and the upper right corner, seen from the anchors.
    Vec2 OffsetMin() const;
    Vec2 OffsetMax() const;
    void SetOffsetMin(Vec2 value);
    void SetOffsetMax(Vec2 value);
    // Fills the parent.
    void Stretch();

    Vec2 RectSize() const;
    // Whatever the anchors are.
    void SetRectSize(Vec2 size);
    // In its own space: the pivot is the origin.
    Rect LocalRect() const;
    Vec3 WorldPosition() const { return Holder().WorldPosition(); }

    // The canvas that shows it; none when there is no canvas above.
    Ref<UICanvas> Canvas() const;
    // Screen pixels from the lower left corner, to and from its own space.
    Vec2 ScreenToLocal(Vec2 screen) const;
    Vec2 LocalToScreen(Vec2 local) const;

    // For layout groups: from the parent's left edge (axis 0) or its top edge (axis 1).
    void PlaceAlong(int axis, float start, float size);
    void SetSizeAlong(int axis, float size);
    // Places this object and all below it anew.
    void PlaceTree();

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnParentChanged() override;

private:
    struct Space {
        Vec2 size, pivot;
    };
    Space ParentSpace() const;
    Vec2 AnchorPoint(const Space& parent) const;
    // Takes over where others have moved the scene object.
    void Absorb() const;
    void Place(const Space& parent);
    void PlaceBelow();
    void Changed(Vec2 sizeBefore);

    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}, pivot{0.5f, 0.5f};
    mutable Vec2 anchoredPosition;
    Vec2 sizeDelta{100, 100};
    mutable std::optional<Vec2>
        _placedAt;  // where the object was put; it stands elsewhere if others moved it
};
