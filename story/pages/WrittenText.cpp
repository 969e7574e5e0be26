/*
 * Draws a partly shown text by clipping the full one: once for the finished lines, once for the
 * line being written.
 */
#include "story/pages/WrittenText.h"

#include "engine/render/Painter.h"

void WrittenText::Draw(Painter& painter, Vec2 size, const Color& tint) {
    if (_shown >= 1) return UIText::Draw(painter, size, tint);
    const TextLayout& layout = Layout();
    float top = anchor == TextAnchor::Top      ? size.y
                : anchor == TextAnchor::Middle ? (size.y + layout.Size().y) / 2
                                               : layout.Size().y;
    int lines = std::max(1, layout.Lines());
    // With 4 lines and _shown at 0.625, written is 2.5: two whole lines, then half the box's width
    // of the third.
    float height = layout.Size().y / float(lines), written = _shown * float(lines);
    float whole = std::floor(written), below = top - whole * height;
    for (const Rect& part : {Rect{0, below, size.x, size.y - below},
                             Rect{0, below - height, size.x * (written - whole), height}}) {
        painter.PushClip(part);
        UIText::Draw(painter, size, tint);
        painter.PopClip();
    }
}

COMPONENTS(WrittenText)
