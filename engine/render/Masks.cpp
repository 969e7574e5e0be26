/*
 * Draws the upper left corner of a rounded shape from the distance of each pixel to its edge, and
 * caches it by kind, radius and width. CornerMask rounds the sizes first, so that nearly equal
 * corners share one picture, and has Make draw it anew when its slot is gone.
 */
#include "engine/render/Masks.h"

static Mask Make(MaskKind kind, float radius, float width) {
    bool shadow = kind == MaskKind::Shadow;
    int margin = shadow ? int(std::ceil(width)) : 1;
    // A shadow fades as far inwards as outwards, so its corner has to be at least that round.
    if (shadow) radius = std::max(radius, width);
    int side = margin + int(std::ceil(std::max(radius, width))) + 1;
    Bitmap bitmap(side, side);
    auto cover = [](float distance) { return Clamp01(0.5f - distance); };
    for (int row = 0; row < side; ++row)
        for (int column = 0; column < side; ++column) {
            float x = float(column - margin) + 0.5f, y = float(row - margin) + 0.5f;
            // Distance to the edge, below 0 inside: from the arc within the corner's square, from
            // the nearer straight side elsewhere.
            float outside =
                x < radius && y < radius ? Vec2{radius - x, radius - y}.Length() - radius : -std::min(x, y);
            float value = cover(outside);
            if (kind == MaskKind::Line) value -= cover(outside + width);
            if (shadow) {
                // With a width of 8 the shadow is 0 at 8 pixels outside, half at the edge and full
                // at 8 inside.
                float depth = Clamp01((width - outside) / (2 * width));
                value = depth * depth * (3 - 2 * depth);
            }
            std::memset(&bitmap.rgba[(size_t(row) * side + column) * 4], int(value * 255 + 0.5f), 4);
        }
    return {Atlas::Add(bitmap), margin};
}

const Mask& CornerMask(MaskKind kind, float radius, float width) {
    static auto& masks = *new std::map<std::tuple<MaskKind, int, int>, Mask>;
    // Quarter pixels can't be told apart; in large corners not even whole ones.
    float grain = radius > 64 ? 1 : 4;
    int r = int(std::lround(radius * grain)), w = int(std::lround(width * 4));
    // The key is in quarter pixels for either grain: radius 10.3 gives 41, radius 70.4 gives 280.
    Mask& mask = masks[{kind, int(float(r) * 4 / grain), w}];
    if (!mask.slot.Alive()) mask = Make(kind, float(r) / grain, float(w) / 4);
    return mask;
}
