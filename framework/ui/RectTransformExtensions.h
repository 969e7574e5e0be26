// Sets one edge of a rectangle, as the distance inwards from its anchors.
#pragma once

#include "engine/ui/UIRect.h"

namespace Zavel {

struct RectTransformExtensions {
    static void SetLeft(UIRect& rect, float value) { rect.SetOffsetMin({value, rect.OffsetMin().y}); }
    static void SetBottom(UIRect& rect, float value) { rect.SetOffsetMin({rect.OffsetMin().x, value}); }
    static void SetRight(UIRect& rect, float value) { rect.SetOffsetMax({-value, rect.OffsetMax().y}); }
    static void SetTop(UIRect& rect, float value) { rect.SetOffsetMax({rect.OffsetMax().x, -value}); }
};

}  // namespace Zavel
