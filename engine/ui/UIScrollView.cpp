/*
 * Moves a content rectangle behind a viewport, by drag, wheel, scrollbar or code. Both boxes are
 * measured in the viewport's space and kept as shared state, so they must be fresh before an edge
 * is tested. Pointer handlers move the content at once; the late update then lets it glide or
 * spring back, tells scrollbars and listeners when something changed, and gives the viewport the
 * room of hidden bars. Scrollbar changes come back through events that are connected while the
 * view is enabled.
 */
#include "engine/ui/UIScrollView.h"

#include "engine/core/Clock.h"

// ---------------------------------------------------------------- measuring

UIRect& UIScrollView::View() const { return viewport ? *viewport : UIRect::Ensure(Holder()); }

UIScrollView::Box UIScrollView::MeasureView() const {
    Rect view = View().LocalRect();
    return {{view.x, view.y}, {view.Right(), view.Top()}};
}

// Chains the matrices of the objects between content and view, so these may scale or turn it; the
// four corners then give the box that encloses it.
UIScrollView::Box UIScrollView::MeasureContent() const {
    Matrix4 toView = content->Holder().LocalMatrix();
    for (auto above = content->Holder().Parent(); above && above != &View().Holder(); above = above->Parent())
        toView = above->LocalMatrix() * toView;
    Rect area = content->LocalRect();
    Bounds bounds{toView.Point({area.x, area.y, 0}), toView.Point({area.x, area.y, 0})};
    for (Vec2 corner : {Vec2{area.x, area.Top()}, {area.Right(), area.Top()}, {area.Right(), area.y}})
        bounds.Include(toView.Point({corner.x, corner.y, 0}));
    return {{bounds.min.x, bounds.min.y}, {bounds.max.x, bounds.max.y}};
}

// Content smaller than the view is treated as filling it, spread by its pivot: view 100, content
// 60 and pivot 1 lower min by 40 and leave max, so the content rests at the high edge.
void UIScrollView::GrowContentToView() {
    for (int axis : {0, 1}) {
        float missing = Along(_view.Size(), axis) - Along(_content.Size(), axis);
        if (missing <= 0) continue;
        float pivot = Along(content->Pivot(), axis);
        Along(_content.min, axis) -= missing * pivot;
        Along(_content.max, axis) += missing * (1 - pivot);
    }
}

void UIScrollView::UpdateBounds() {
    _view = MeasureView();
    if (!content) {
        _content = {};
        return;
    }
    _content = MeasureContent();
    GrowContentToView();
}

// The correction that brings content shifted by delta back to its edge. View 0 to 100, content 0
// to 300 and a delta of 20 give low -20, so the offset is -20. If both edges are off, the left one
// wins horizontally and the top one vertically.
Vec2 UIScrollView::OffsetBeyond(Vec2 delta) const {
    constexpr float kTolerance = 0.001f;
    if (movementType == UIMovement::Unrestricted) return {};
    Vec2 offset, low = _view.min - _content.min - delta, high = _view.max - _content.max - delta;
    if (horizontal) offset.x = low.x < -kTolerance ? low.x : high.x > kTolerance ? high.x : 0;
    if (vertical) offset.y = high.y > kTolerance ? high.y : low.y < -kTolerance ? low.y : 0;
    return offset;
}

// ---------------------------------------------------------------- position

void UIScrollView::SetContentPosition(Vec2 position) {
    Vec2 now = ContentPosition();
    if (!horizontal) position.x = now.x;
    if (!vertical) position.y = now.y;
    if (position == now) return;
    content->SetAnchoredPosition(position);
    UpdateBounds();
}

// 0 at the left or bottom, 1 at the right or top: content 300 in a view of 100 hides 200, and 50
// passed give 0.25. A pull past the edge gives values outside that range.
float UIScrollView::NormalizedPosition(int axis) {
    UpdateBounds();
    float hidden = Along(_content.Size(), axis) - Along(_view.Size(), axis);
    float passed = Along(_view.min, axis) - Along(_content.min, axis);
    // With nothing to scroll, this avoids dividing by almost zero and answers with one of the
    // ends.
    if (hidden <= 1e-6f * std::max(1.0f, Along(_view.Size(), axis))) return passed > 0 ? 1 : 0;
    return passed / hidden;
}

void UIScrollView::SetNormalizedPosition(float value, int axis) {
    if (!content) return;
    EnsureLayout();
    UpdateBounds();
    float hidden = Along(_content.Size(), axis) - Along(_view.Size(), axis);
    // With the view's min at 0, the content's at -50 and 200 hidden, a value of 0.5 gives 0 - 100
    // + 50 = -50.
    float move = Along(_view.min, axis) - value * hidden - Along(_content.min, axis);
    if (std::abs(move) <= 0.01f) return;
    Vec2 position = ContentPosition();
    Along(position, axis) += move;
    content->SetAnchoredPosition(position);
    // Leftover speed would carry the content away from the place just set.
    Along(velocity, axis) = 0;
    UpdateBounds();
}

// ---------------------------------------------------------------- pointer

void UIScrollView::OnPotentialDrag(PointerEvent& event) {
    if (event.button == PointerButton::Left) StopMovement();
}

void UIScrollView::OnBeginDrag(PointerEvent& event) {
    if (event.button != PointerButton::Left || !Usable()) return;
    UpdateBounds();
    // Measured from the press, so the way covered up to the drag threshold is not lost.
    _cursorStart = View().ScreenToLocal(event.pressPosition);
    _dragStart = ContentPosition();
    _dragging = true;
}

// How much of a pull past the edge is lost; it never moves further than the view's size.
static float Rubber(float over, float viewSize) {
    // The result is the part of the pull that stays visible, with the sign of over: 100 in a view
    // of 100 gives (1 - 1 / 1.55) * 100, about 35.
    return (1 - 1 / (std::abs(over) * 0.55f / viewSize + 1)) * viewSize * (over < 0 ? -1.0f : 1.0f);
}

void UIScrollView::OnDrag(PointerEvent& event) {
    if (event.button != PointerButton::Left || !_dragging || !Usable()) return;
    UpdateBounds();
    // Counted from the start of the drag, in the view's space, which does not move with the
    // content; losses to the rubber therefore do not add up.
    Vec2 position = _dragStart + View().ScreenToLocal(event.position) - _cursorStart;
    Vec2 offset = OffsetBeyond(position - ContentPosition());
    position += offset;
    if (movementType == UIMovement::Elastic)
        for (int axis : {0, 1})
            if (float over = Along(offset, axis); over != 0)
                Along(position, axis) -= Rubber(over, Along(_view.Size(), axis)) * RubberScale();
    SetContentPosition(position);
}

void UIScrollView::OnEndDrag(PointerEvent& event) {
    if (event.button == PointerButton::Left) _dragging = false;
}

// A view that scrolls along one axis follows whichever wheel turns more: an ordinary one turned towards the
// user also goes on to the right.
Vec2 UIScrollView::Onward(const PointerEvent& event) const {
    Vec2 onward{event.wheel.x, -event.wheel.y};
    if (horizontal == vertical) return onward;
    float more = std::abs(onward.x) > std::abs(onward.y) ? onward.x : onward.y;
    return vertical ? Vec2{0, more} : Vec2{more, 0};
}

void UIScrollView::OnScroll(PointerEvent& event) {
    if (!Usable()) return;
    EnsureLayout();
    UpdateBounds();
    _wheeled = true;
    // Going on to the right moves the content left, going on downwards moves it up.
    Vec2 position = ContentPosition() + Onward(event) * Vec2{-1, 1} * scrollSensitivity;
    if (movementType == UIMovement::Clamped) position += OffsetBeyond(position - ContentPosition());
    SetContentPosition(position);
    UpdateBounds();
    // However fast it turns, the content is pulled no further than a notch past its edge.
    Vec2 beyond = OffsetBeyond({});
    // Leaves what exceeds one notch: 25 too far with a sensitivity of 10 gives a correction of 15.
    for (float* along : {&beyond.x, &beyond.y})
        *along -= std::clamp(*along, -scrollSensitivity, scrollSensitivity);
    SetContentPosition(ContentPosition() + beyond);
}

// ---------------------------------------------------------------- every frame

void UIScrollView::EnsureLayout() {
    // Runs once until the view is disabled. The flag is set before the call, so a call from inside
    // the layout does not start another.
    if (!std::exchange(_laidOut, true)) UILayout::ForceUpdate();
}

Vec2 UIScrollView::Glide(float seconds, Vec2 offset) {
    Vec2 position = ContentPosition();
    for (int axis : {0, 1}) {
        float &speed = Along(velocity, axis), &at = Along(position, axis), beyond = Along(offset, axis);
        if (movementType == UIMovement::Elastic && beyond != 0) {
            // The target is the edge itself. In a frame with wheel input the smoothing time is
            // tripled, so the spring pulls more gently against the wheel.
            at = SmoothDamp(at, at + beyond, speed, _wheeled ? elasticity * 3 : elasticity, seconds);
            if (std::abs(speed) < 1) speed = 0;
        } else if (inertia) {
            // The rate is the share of speed left after one second, whatever the frame rate: 0.25
            // leaves half after half a second.
            speed *= std::pow(decelerationRate, seconds);
            if (std::abs(speed) < 1) speed = 0;
            at += speed * seconds;
        } else {
            speed = 0;
        }
    }
    if (movementType == UIMovement::Clamped) position += OffsetBeyond(position - ContentPosition());
    return position;
}

void UIScrollView::FollowFinger(float seconds) {
    if (seconds <= 0) return;
    Vec2 finger = (ContentPosition() - _previousPosition) / seconds;
    // Goes a fifth of the way to the finger's speed in a frame of 0.02 seconds, so a finger that
    // rests before lifting lets the speed die away.
    velocity = Lerp(velocity, finger, seconds * 10);
}

void UIScrollView::OnLateUpdate() {
    if (!content) return;
    EnsureLayout();
    UpdateBounds();
    float seconds = Clock::RealFrameTime();  // also while the game's time stands still
    Vec2 offset = OffsetBeyond({});
    // A finger may hold the content past the edge; springing back waits for the end of the drag.
    if (!_dragging && (offset != Vec2{} || velocity != Vec2{})) SetContentPosition(Glide(seconds, offset));
    if (_dragging && inertia) FollowFinger(seconds);
    if (_view != _previousView || _content != _previousContent || ContentPosition() != _previousPosition) {
        UpdateScrollbars(offset);
        onValueChanged(NormalizedPosition());
        // Stored after FollowFinger, which needs the position of the frame before.
        _previousView = _view, _previousContent = _content, _previousPosition = ContentPosition();
    }
    UpdateVisibility();
    _wheeled = false;
}

// ---------------------------------------------------------------- scrollbars

bool UIScrollView::Overflows(int axis) const {
    return Along(_content.Size(), axis) > Along(_view.Size(), axis) + 0.01f;
}

float UIScrollView::HandleSize(int axis, Vec2 offset) const {
    float length = Along(_content.Size(), axis);
    // The handle shrinks while the content is pulled past the edge: view 100 and length 400 give
    // 0.25, and 20 beyond give 0.2.
    return length > 0 ? Clamp01((Along(_view.Size(), axis) - std::abs(Along(offset, axis))) / length) : 1;
}

// Silently: a bar that moved its view would pull a content back that the finger holds past the edge.
void UIScrollView::UpdateScrollbars(Vec2 offset) {
    for (int axis : {0, 1}) {
        auto& bar = axis ? verticalScrollbar : horizontalScrollbar;
        if (!bar) continue;
        bar->SetSize(HandleSize(axis, offset));
        bar->SetValueWithoutNotify(NormalizedPosition(axis));
    }
}

void UIScrollView::UpdateVisibility() {
    for (int axis : {0, 1}) {
        auto& bar = axis ? verticalScrollbar : horizontalScrollbar;
        if (!bar) continue;
        auto visibility = axis ? verticalScrollbarVisibility : horizontalScrollbarVisibility;
        bool show = visibility == UIBarVisibility::Permanent ? Scrolls(axis) : Overflows(axis);
        if (show != bar->Holder().ActiveSelf()) bar->SetActive(show);
    }
    LayOutViewport();
}

// From one end of the parent to the other, but for `low` and `high` units.
static void Span(UIRect& rect, int axis, float low, float high) {
    Vec2 from = rect.AnchorMin(), to = rect.AnchorMax();
    Along(from, axis) = 0, Along(to, axis) = 1;
    rect.SetAnchors(from, to);
    // Offsets are measured from the anchors, so they are read after these have moved; the other
    // axis is written back as it was.
    from = rect.OffsetMin(), to = rect.OffsetMax();
    Along(from, axis) = low, Along(to, axis) = -high;
    rect.SetOffsetMin(from);
    rect.SetOffsetMax(to);
}

// Gives the viewport the room of a hidden scrollbar, and takes it back. Two bars leave each other the corner.
void UIScrollView::LayOutViewport() {
    constexpr auto kExpand = UIBarVisibility::AutoHideAndExpandViewport;
    bool below = horizontalScrollbar && horizontalScrollbarVisibility == kExpand;
    bool beside = verticalScrollbar && verticalScrollbarVisibility == kExpand;
    if ((!below && !beside) || !viewport || viewport->Holder().Parent() != &Holder()) return;
    auto room = [](bool takes, const Ref<UIScrollbar>& bar, float spacing, int axis) {
        if (!takes || !bar->Holder().ActiveSelf()) return 0.0f;
        return Along(UIRect::Ensure(bar->Holder()).RectSize(), axis) + spacing;
    };
    float height = room(below, horizontalScrollbar, horizontalScrollbarSpacing, 1);
    float width = room(beside, verticalScrollbar, verticalScrollbarSpacing, 0);
    // The late update comes here again and again, so unchanged room must stop here: SetAnchors
    // would mark the layout dirty each time.
    if (Vec2 taken{width, height}; std::exchange(_takenByBars, taken) == taken) return;
    Span(*viewport, 0, 0, width);
    Span(*viewport, 1, height, 0);
    if (beside && horizontalScrollbar) Span(UIRect::Ensure(horizontalScrollbar->Holder()), 0, 0, width);
    if (below && verticalScrollbar) Span(UIRect::Ensure(verticalScrollbar->Holder()), 1, height, 0);
}

void UIScrollView::ConnectScrollbars(bool connect) {
    if (horizontalScrollbar) {
        horizontalScrollbar->onValueChanged.Remove(this, &UIScrollView::OnHorizontalBar);
        if (connect) horizontalScrollbar->onValueChanged.Add(this, &UIScrollView::OnHorizontalBar);
    }
    if (verticalScrollbar) {
        verticalScrollbar->onValueChanged.Remove(this, &UIScrollView::OnVerticalBar);
        if (connect) verticalScrollbar->onValueChanged.Add(this, &UIScrollView::OnVerticalBar);
    }
}

void UIScrollView::SetScrollbars(Ref<UIScrollbar> forHorizontal, Ref<UIScrollbar> forVertical) {
    // The old bars must be released while the references still name them. On a disabled view the
    // new ones wait for OnEnable.
    ConnectScrollbars(false);
    horizontalScrollbar = std::move(forHorizontal);
    verticalScrollbar = std::move(forVertical);
    ConnectScrollbars(Enabled() && IsActive());
}

void UIScrollView::OnEnable() { ConnectScrollbars(true); }
void UIScrollView::OnDisable() {
    ConnectScrollbars(false);
    // Clearing _laidOut makes the next use after enabling force a fresh layout.
    _dragging = _wheeled = _laidOut = false;
    StopMovement();
}

COMPONENTS(UIScrollView)
