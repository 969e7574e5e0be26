// Values that are dragged: sliders and scrollbars.
#pragma once

#include "engine/ui/UISelectable.h"

enum class UIDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
ENUM_NAMES(UIDirection, LeftToRight, RightToLeft, BottomToTop, TopToBottom);

// A handle on a track. The track is the handle's parent; everything here runs from 0 to 1 along it.
class UIDragBar : public UISelectable, public PotentialDragHandler, public DragHandler {
    COMPONENT(UIDragBar, UISelectable, field(direction), field(handleRect), field(onValueChanged))

public:
    UIDirection direction = UIDirection::LeftToRight;
    Ref<UIRect> handleRect;
    Event<float> onValueChanged;

    void OnPointerDown(PointerEvent& event) override;
    void OnPotentialDrag(PointerEvent& event) override { event.useDragThreshold = false; }
    void OnDrag(PointerEvent& event) override;

protected:
    virtual float Fraction() const = 0;
    virtual void SetFraction(float fraction) = 0;
    virtual float HandleSize() const { return 0; }
    // Where there is no handle to drag, another part's parent is the track.
    virtual UIRect* Track() const;
    virtual void Show();
    void Span(UIRect& part, float from, float to) const;
    void OnEnable() override;

private:
    int Axis() const { return direction >= UIDirection::BottomToTop; }
    bool Backwards() const {
        return direction == UIDirection::RightToLeft || direction == UIDirection::TopToBottom;
    }
    float PointOnTrack(Vec2 screen) const;
    float _grip = 0;  // where the handle was taken, from its start
};

class UISlider : public UIDragBar {
    COMPONENT(UISlider, UIDragBar, field(minValue), field(maxValue), field(wholeNumbers), field(value),
              field(fillRect))

public:
    Ref<UIRect> fillRect;

    float Value() const { return value; }
    void SetValue(float next) { Set(next, true); }
    void SetValueWithoutNotify(float next) { Set(next, false); }
    float MinValue() const { return minValue; }
    float MaxValue() const { return maxValue; }
    void SetRange(float min, float max);
    void SetWholeNumbers(bool whole);

protected:
    virtual void Set(float next, bool notify);
    float Fraction() const override;
    void SetFraction(float fraction) override { SetValue(minValue + fraction * (maxValue - minValue)); }
    UIRect* Track() const override;
    void Show() override;

private:
    float minValue = 0, maxValue = 1, value = 0;
    bool wholeNumbers = false;
};

class UIScrollbar : public UIDragBar {
    COMPONENT(UIScrollbar, UIDragBar, field(value), field(size))

public:
    float Value() const { return value; }  // 0 to 1
    void SetValue(float next) { Set(next, true); }
    void SetValueWithoutNotify(float next) { Set(next, false); }
    float Size() const { return size; }  // of the handle, 0 to 1
    void SetSize(float next);

protected:
    float Fraction() const override { return value; }
    void SetFraction(float fraction) override { SetValue(fraction); }
    float HandleSize() const override { return size; }

private:
    void Set(float next, bool notify);
    float value = 0, size = 0.2f;
};

// Tells where one is in a long list: it shows while the list moves, and then fades.
class UIScrollMark : public UIScrollbar {
    COMPONENT(UIScrollMark, UIScrollbar)

protected:
    void Show() override;
    void OnLateUpdate() override;
    // Also among thousands of rows it is long enough to be seen.
    float HandleSize() const override { return std::max(Super::HandleSize(), 0.06f); }

private:
    float _left = 0;  // seconds until it has gone
};
