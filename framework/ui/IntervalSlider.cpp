/*
 * Spreads points evenly over the slider's range on creation, then moves the value to the nearest
 * one on enabling and on release.
 */
#include "framework/ui/IntervalSlider.h"

namespace Zavel::UI {

void IntervalSlider::OnCreate() {
    Super::OnCreate();
    int count = std::min(_intervalNumber, 20);
    // Five points from 0 to 1 lie 0.25 apart. The inner max keeps a single point from dividing by
    // zero.
    float step = std::abs(MaxValue() - MinValue()) / float(std::max(count - 1, 1));
    for (int i = 0; i < count; ++i) _intervalPoint.push_back(step * float(i) + MinValue());
}
void IntervalSlider::OnEnable() {
    Super::OnEnable();
    Snap();
}

int IntervalSlider::GetIntervalPointIndex(float value) const {
    auto nearest = std::min_element(_intervalPoint.begin(), _intervalPoint.end(), [&](float a, float b) {
        return std::abs(a - value) < std::abs(b - value);
    });
    return _intervalPoint.empty() ? -1 : int(nearest - _intervalPoint.begin());
}
float IntervalSlider::GetIntervalPointValue(float value) const {
    int index = GetIntervalPointIndex(value);
    return index < 0 ? -1 : _intervalPoint[size_t(index)];
}

void IntervalSlider::Snap() {
    if (!_intervalPoint.empty()) SetValueWithoutNotify(GetIntervalPointValue(Value()));
}
void IntervalSlider::OnPointerUp(PointerEvent& event) {
    Super::OnPointerUp(event);
    // Before OnUp, so that its listeners get the point; without points they get the value as it
    // was let go.
    Snap();
    OnUp(Value());
}

}  // namespace Zavel::UI

COMPONENTS(Zavel::UI::IntervalSlider)
