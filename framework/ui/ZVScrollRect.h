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
        bool fixed = axis == 1 && !m_VerticalScrollbarAutoSize;
        return fixed ? m_VerticalScrollbarFixedSize : Super::HandleSize(axis, offset);
    }

private:
    bool m_VerticalScrollbarAutoSize = false;
    float m_VerticalScrollbarFixedSize = 0;  // part of the bar
};

}  // namespace Zavel::UI
