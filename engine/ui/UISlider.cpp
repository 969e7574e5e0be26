/*
 * Turns a pointer position into a value and the value into a place on the track. A press notes
 * where the handle was taken, and a drag becomes a fraction for SetFraction. The value's Set
 * limits it, calls Show, which moves the parts by their anchors, and then tells the listeners if
 * asked to.
 */
#include "engine/ui/UISlider.h"

#include "engine/core/Clock.h"

UIRect* UIDragBar::Track() const { return handleRect ? handleRect->ParentRect() : nullptr; }

// Needs a track, so callers check Track() first. On one from -100 to 100 a pointer at 50 gives 150
// / 200 = 0.75, or 0.25 backwards.
float UIDragBar::PointOnTrack(Vec2 screen) const {
    UIRect& track = *Track();
    Rect area = track.LocalRect();
    float length = Along(area.Size(), Axis());
    if (length <= 0) return 0;
    float at = (Along(track.ScreenToLocal(screen), Axis()) - Along(Vec2{area.x, area.y}, Axis())) / length;
    return Backwards() ? 1 - at : at;
}

void UIDragBar::OnPointerDown(PointerEvent& event) {
    Super::OnPointerDown(event);
    if (event.button != PointerButton::Left || !Usable() || !Track()) return;
    // Taken by its handle it doesn't move yet; elsewhere the handle jumps to the pointer.
    if (handleRect && handleRect->LocalRect().Contains(handleRect->ScreenToLocal(event.position))) {
        // The handle's start only travels over 1 - HandleSize(). With size 0.2 and fraction 0.5 it
        // starts at 0.4; taken at 0.45 the grip is 0.05, and a drag to 0.65 gives (0.65 - 0.05) /
        // 0.8 = 0.75.
        _grip = PointOnTrack(event.position) - Fraction() * (1 - HandleSize());
    } else {
        _grip = HandleSize() / 2;
        OnDrag(event);
    }
}

void UIDragBar::OnDrag(PointerEvent& event) {
    if (event.button != PointerButton::Left || !Usable() || !Track() || HandleSize() >= 1) return;
    SetFraction(Clamp01((PointOnTrack(event.position) - _grip) / (1 - HandleSize())));
}

void UIDragBar::Span(UIRect& part, float from, float to) const {
    // Mirrors the stretch: 0.2 to 0.5 becomes 0.5 to 0.8.
    if (Backwards()) from = 1 - std::exchange(to, 1 - from);
    Vec2 min = part.AnchorMin(), max = part.AnchorMax();
    Along(min, Axis()) = from, Along(max, Axis()) = to;
    if (min != part.AnchorMin() || max != part.AnchorMax()) part.SetAnchors(min, max);
}

void UIDragBar::Show() {
    float start = Fraction() * (1 - HandleSize());
    if (handleRect) Span(*handleRect, start, start + HandleSize());
}
void UIDragBar::OnEnable() {
    Super::OnEnable();
    Show();
}

UIRect* UISlider::Track() const {
    UIRect* track = Super::Track();
    return track || !fillRect ? track : fillRect->ParentRect();
}
float UISlider::Fraction() const {
    return maxValue == minValue ? 0 : Clamp01((value - minValue) / (maxValue - minValue));
}

void UISlider::Show() {
    Super::Show();
    if (fillRect) Span(*fillRect, 0, Fraction());
}

void UISlider::Set(float next, bool notify) {
    next = std::clamp(next, std::min(minValue, maxValue), std::max(minValue, maxValue));
    if (wholeNumbers) next = std::nearbyint(next);
    if (next == value) return;
    value = next;
    Show();
    if (notify) onValueChanged(value);
}
void UISlider::SetRange(float min, float max) {
    minValue = min, maxValue = max;
    SetValue(value);
    // SetValue shows nothing when the value stays, yet its fraction may change: 5 is half of 0 to
    // 10 but a quarter of 0 to 20.
    Show();
}
void UISlider::SetWholeNumbers(bool whole) {
    wholeNumbers = whole;
    SetValue(value);
}

void UIScrollbar::Set(float next, bool notify) {
    next = Clamp01(next);
    if (next == value) return;
    value = next;
    Show();
    if (notify) onValueChanged(value);
}
void UIScrollbar::SetSize(float next) {
    if (size == Clamp01(next)) return;
    size = Clamp01(next);
    Show();
}

void UIScrollMark::Show() {
    constexpr float kShown = 1.2f;
    Super::Show();
    _left = kShown;
}

void UIScrollMark::OnLateUpdate() {
    constexpr float kFade = 0.4f;
    if (_left <= 0 || !handleRect) return;
    // The alpha is 1 until 0.4 seconds are left, then falls: 0.2 left gives 0.5. The step that
    // reaches 0 or less still sets alpha 0.
    _left -= Clock::RealFrameTime();
    handleRect->Holder().Get<UIGraphic>()->CrossFadeAlpha(Clamp01(_left / kFade), 0, true);
}

COMPONENTS(UIDragBar, UISlider, UIScrollbar, UIScrollMark)
