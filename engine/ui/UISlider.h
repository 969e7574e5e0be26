// Values that are dragged: sliders and scrollbars.
#pragma once

#include "engine/ui/UISelectable.h"

enum class UIDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
ENUM_NAMES(UIDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom);

class UISlider : public UISelectable, public PotentialDragHandler, public DragHandler {
    COMPONENT(UISlider, UISelectable, field(minValue), field(maxValue), field(wholeNumbers), field(value),
              field(direction), field(fillRect), field(handleRect), field(onValueChanged))

public:
    UIDirection direction = UIDirection::LeftToRight;
    Ref<UIRect> fillRect, handleRect;  // each moves inside its parent
    Event<float> onValueChanged;

    float Value() const { return value; }
    void SetValue(float next) { Set(next, true); }
    void SetValueWithoutNotify(float next) { Set(next, false); }
    float MinValue() const { return minValue; }
    float MaxValue() const { return maxValue; }
    void SetRange(float min, float max);
    bool WholeNumbers() const { return wholeNumbers; }
    void SetWholeNumbers(bool whole);
    // The value, from 0 to 1.
    float NormalizedValue() const;

    void OnPointerDown(PointerEvent& event) override;
    void OnPotentialDrag(PointerEvent& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEvent& event) override;

protected:
    virtual void Set(float next, bool notify);
    void OnEnable() override;

private:
    void Follow(const PointerEvent& event);
    void Show();

    float minValue = 0, maxValue = 1, value = 0;
    bool wholeNumbers = false;
    Vec2 _grip;  // where the handle was taken
};

class UIScrollbar : public UISelectable, public PotentialDragHandler, public DragHandler {
    COMPONENT(UIScrollbar, UISelectable, field(value), field(size), field(direction), field(handleRect),
              field(onValueChanged))

public:
    UIDirection direction = UIDirection::LeftToRight;
    Ref<UIRect> handleRect;
    Event<float> onValueChanged;

    float Value() const { return value; }  // 0 to 1
    void SetValue(float next) { Set(next, true); }
    void SetValueWithoutNotify(float next) { Set(next, false); }
    float Size() const { return size; }  // of the handle, 0 to 1
    void SetSize(float next);

    void OnPointerDown(PointerEvent& event) override;
    void OnPotentialDrag(PointerEvent& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEvent& event) override;

protected:
    void OnEnable() override;

private:
    void Set(float next, bool notify);
    void Follow(const PointerEvent& event);
    void Show();

    float value = 0, size = 0.2f;
    Vec2 _grip;
};
