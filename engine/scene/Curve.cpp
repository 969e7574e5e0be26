/*
 * Reads a curve from text and gives its value at a time by easing between the two points around
 * it. Parse demands strictly rising times: At searches for the first later point and divides by
 * the distance between neighbours.
 */
#include "engine/scene/Curve.h"

#include "engine/core/Text.h"

float Curve::At(float time) const {
    if (points.empty()) return 0;
    auto next = std::find_if(points.begin(), points.end(), [&](const Point& p) { return time < p.time; });
    if (next == points.begin()) return next->value;
    const Point& last = next[-1];
    if (next == points.end()) return last.value;
    // The ease is that of the point ahead. For 0.8,0.97 and 1,1 with a linear ease, time 0.9 is
    // halfway: 0.97 + 0.03 * 0.5 = 0.985.
    return last.value +
           (next->value - last.value) * Eased(next->ease, (time - last.time) / (next->time - last.time));
}

Curve FieldText<Curve>::Parse(std::string_view text) {
    Curve curve;
    for (const std::string& part : Split(text, ";")) {
        std::vector<std::string> words = Split(part, ",");
        if (words.size() != 2 && words.size() != 3)
            throw FormatException("expected time,value or time,value,ease");
        Curve::Point point{FieldText<float>::Parse(words[0]), FieldText<float>::Parse(words[1])};
        if (words.size() == 3) point.ease = FieldText<Ease>::Parse(words[2]);
        if (!curve.points.empty() && point.time <= curve.points.back().time)
            throw FormatException("the points of a curve stand in the order of their times");
        curve.points.push_back(point);
    }
    return curve;
}
