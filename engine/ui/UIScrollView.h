// Shows part of a larger content, which is dragged, wheeled or moved by scrollbars, glides on and springs
// back. Put a UIMask on the viewport to clip. Lists that make their rows while they scroll derive from it.
#pragma once

#include "engine/ui/UISlider.h"

enum class UIMovement { Unrestricted, Elastic, Clamped };
ENUM_NAMES(UIMovement, Unrestricted, Elastic, Clamped);
enum class UIBarVisibility { Permanent, AutoHide, AutoHideAndExpandViewport };
ENUM_NAMES(UIBarVisibility, Permanent, AutoHide, AutoHideAndExpandViewport);

class UIScrollView : public Component,
                     public PotentialDragHandler,
                     public BeginDragHandler,
                     public DragHandler,
                     public EndDragHandler,
                     public ScrollHandler {
    COMPONENT(UIScrollView, Component, field(content), field(viewport), field(horizontal), field(vertical),
              field(movementType), field(elasticity), field(inertia), field(decelerationRate),
              field(scrollSensitivity), field(horizontalScrollbar), field(verticalScrollbar),
              field(horizontalScrollbarVisibility), field(verticalScrollbarVisibility),
              field(horizontalScrollbarSpacing), field(verticalScrollbarSpacing), field(onValueChanged))

public:
    Ref<UIRect> content, viewport;  // the content lies below the viewport; without one, below this rectangle
    bool horizontal = true, vertical = true;
    UIMovement movementType = UIMovement::Elastic;
    float elasticity = 0.1f;  // seconds that springing back takes
    bool inertia = true;
    float decelerationRate = 0.135f;  // what is left of the speed after a second
    float scrollSensitivity = 180;    // canvas units per notch of the wheel: about a row
    UIBarVisibility horizontalScrollbarVisibility = UIBarVisibility::Permanent,
                    verticalScrollbarVisibility = UIBarVisibility::Permanent;
    float horizontalScrollbarSpacing = 0, verticalScrollbarSpacing = 0;
    Vec2 velocity;               // canvas units per second
    Event<Vec2> onValueChanged;  // the normalized position

    void SetScrollbars(Ref<UIScrollbar> forHorizontal, Ref<UIScrollbar> forVertical);
    void StopMovement() { velocity = {}; }
    // 0 is the left or bottom end, 1 the right or top end.
    Vec2 NormalizedPosition() { return {NormalizedPosition(0), NormalizedPosition(1)}; }
    virtual float NormalizedPosition(int axis);
    // Values beyond 0 and 1 move the content past its edges.
    virtual void SetNormalizedPosition(float value, int axis);
    bool Dragging() const { return _dragging; }

    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;

protected:
    // A box in the view's space.
    struct Box {
        Vec2 min, max;
        bool operator==(const Box&) const = default;
        Vec2 Size() const { return max - min; }
    };
    UIRect& View() const;
    Vec2 ContentPosition() const { return content->AnchoredPosition(); }
    virtual void SetContentPosition(Vec2 position);
    // Measures the view and the content; a content smaller than the view counts as large as the view.
    virtual void UpdateBounds();
    Box MeasureView() const;
    Box MeasureContent() const;
    void GrowContentToView();
    // How far the content, once moved by `delta`, is beyond an edge.
    virtual Vec2 OffsetBeyond(Vec2 delta) const;
    // Whether there is more than the view shows.
    virtual bool Overflows(int axis) const;
    virtual float HandleSize(int axis, Vec2 offset) const;
    // Weakens the pull while it is dragged past an edge.
    virtual float RubberScale() const { return 1; }

    // Once after it is shown, whatever waits for the end of the frame is arranged first.
    void EnsureLayout();
    // How far a turn of the wheel goes on, to the right and down, in notches.
    Vec2 Onward(const PointerEvent& event) const;

    void OnEnable() override;
    void OnDisable() override;
    void OnLateUpdate() override;

    Box _view, _content;
    Vec2 _dragStart, _previousPosition;  // content positions

private:
    bool Scrolls(int axis) const { return axis ? vertical : horizontal; }
    bool Usable() const { return Enabled() && IsActive() && content; }
    Vec2 Glide(float seconds, Vec2 offset);
    void FollowFinger(float seconds);
    void UpdateScrollbars(Vec2 offset);
    void UpdateVisibility();
    void LayOutViewport();
    void ConnectScrollbars(bool connect);
    void OnHorizontalBar(float value) { SetNormalizedPosition(value, 0); }
    void OnVerticalBar(float value) { SetNormalizedPosition(value, 1); }

    Ref<UIScrollbar> horizontalScrollbar, verticalScrollbar;
    Vec2 _cursorStart;
    Box _previousView, _previousContent;
    Vec2 _takenByBars{-1, -1};  // of the viewport; below 0: not laid out yet
    bool _dragging = false, _wheeled = false, _laidOut = false;
};
