// The corners of rounded shapes, drawn once for each size and then stretched like any nine-part picture.
#pragma once

#include "engine/render/Atlas.h"

enum class MaskKind : uint8_t { Whole, Line, Shadow };

struct Mask {
    Slot slot;   // the upper left corner, from outside up to where the shape is even
    int margin;  // pixels of it that lie outside the shape
};

// In screen pixels; `width`: of the line, or how far the shadow fades.
const Mask& CornerMask(MaskKind kind, float radius, float width = 0);
