// The engine's scroll view, whose vertical handle may keep one size however long the content is. Every view
// and every list that scrolls is one.
#pragma once

#include "engine/ui/UIScrollView.h"

namespace Zavel::UI {

class ZVScrollRect : public UIScrollView {
    COMPONENT(ZVScrollRect, UIScrollView, field(m_VerticalScrollbarAutoSize),
              field(m_VerticalScrollbarFixedSize))

protected:
    float HandleSize(int axis, Vec2 offset) const override {
        auto fixed = axis == 1 ? FixedHandleSize() : std::nullopt;
        return fixed ? *fixed : VisibleShare(axis, offset);
    }
    virtual float VisibleShare(int axis, Vec2 offset) const { return Super::HandleSize(axis, offset); }
    // Part of the bar; none: the handle shows how much of the content is in sight.
    virtual std::optional<float> FixedHandleSize() const {
        return m_VerticalScrollbarAutoSize ? std::nullopt : std::optional(m_VerticalScrollbarFixedSize);
    }

private:
    bool m_VerticalScrollbarAutoSize = false;
    float m_VerticalScrollbarFixedSize = 0;  // part of the bar
};

}  // namespace Zavel::UI
