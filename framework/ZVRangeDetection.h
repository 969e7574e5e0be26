// Whether something is near enough.
#pragma once

#include "engine/core/Maths.h"

namespace Zavel {

struct ZVRangeDetection {
    // The border counts as inside.
    static bool Sphere(Vec3 target, Vec3 center, float radius) { return Distance(target, center) <= radius; }
};

}  // namespace Zavel
