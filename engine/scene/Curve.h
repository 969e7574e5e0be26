// A value over time that authors draw in a screen file: points of time, value and how the way to them goes.
//
//     RouletteCurve=0,0;0.8,0.97,OutCubic;1,1
//
// Before the first point and after the last one it stays at their values.
#pragma once

#include "engine/scene/Tween.h"

struct Curve {
    struct Point {
        float time = 0, value = 0;
        Ease ease = Ease::Linear;
    };
    std::vector<Point> points;   // in the order of their times
    float At(float time) const;  // 0 without points
};
template <>
struct FieldText<Curve> {
    static Curve Parse(std::string_view text);
};
