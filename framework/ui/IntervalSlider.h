// A slider that goes to the nearest of some evenly spaced points when it is let go. While it is dragged its
// own event tells every value.
#pragma once

#include "engine/ui/UISlider.h"

namespace Zavel::UI {

class IntervalSlider : public UISlider {
    COMPONENT(IntervalSlider, UISlider, field(_intervalNumber), field(OnUp))

public:
    Event<float> OnUp;  // the point where it was let go

    int IntervalNumber() const { return _intervalNumber; }
    // The nearest point, the lower one of two; -1 when there are none.
    int GetIntervalPointIndex(float value) const;
    float GetIntervalPointValue(float value) const;
    void OnPointerUp(PointerEvent& event) override;

protected:
    void OnCreate() override;
    void OnEnable() override;

private:
    void Snap();

    int _intervalNumber = 0;  // of points; at most 20 count
    std::vector<float> _intervalPoint;
};

}  // namespace Zavel::UI
