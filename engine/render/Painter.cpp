/*
 * Turns pictures, rounded shapes and text into textured triangles for a batch. Each Draw has
 * Sheet::Measure convert its rectangle from view units to screen pixels under the current
 * placement, then picks a slot of a texture and adds corners. Pictures and shapes mostly go
 * through Patches, which cuts an area into up to nine parts; round fills and letters add their
 * corners themselves. Placement, clip and effects are state that lasts from call to call, so Place
 * comes before what it should move, and every Draw sets its own effects before it adds anything.
 */
#include "engine/render/Painter.h"

#include "engine/render/Batch.h"
#include "engine/render/Glyphs.h"
#include "engine/render/Masks.h"
#include "engine/render/TextureSource.h"

namespace {

// A rectangle to draw, measured in screen pixels from `to`'s origin. Things in their natural size and upright
// sit on whole pixels; what is turned or growing moves smoothly.
struct Area {
    Placement to;
    Rect rect;
    // Tells how finely textures, masks and letters have to be drawn; the corners themselves grow
    // through `to`.
    float zoom;  // how much larger than measured it shows
    bool still;
};

// Colours from the bottom to the top of a rectangle.
struct Gradient {
    Color bottom, top;
    float start = 0, length = 1;
    bool additive = false;
    uint32_t At(float y) const { return PackColor(Lerp(bottom, top, (y - start) / length), additive); }
};

// Cuts into three parts along one side: places, and the picture's 0…1 at them.
struct Cuts {
    float at[4], uv[4];
};

// What an area is filled with: a part of a texture's place, and how many pixels that has.
struct Filling {
    const Slot* slot;
    // In 0…1 of the slot, not in pixels; a size of 0 takes the colour of a single point.
    Rect window;
    Vec2 pixels;
};

}  // namespace

class Painter::Sheet {
public:
    Sheet(Surface& surface, const Rect& view)
        : batch(surface),
          origin{view.x, view.y},
          scale{surface.Size().x / view.width, surface.Size().y / view.height} {}

    Area Measure(const Rect& area) const;
    Rect Covered(const Area& area) const;
    Filling FillingOf(const Picture& picture, const Area& area, Rect window) const;
    void Patches(const Area& area, const Slot& slot, const Cuts& x, const Cuts& y, const Gradient& colors,
                 const Rect& shown, bool hollow = false);
    void DrawMask(const Area& area, MaskKind kind, float radius, float width, const Gradient& colors,
                  const Rect& shown);
    void DrawRounded(const Area& area, MaskKind kind, Vec2 radii, float width, const Gradient& colors);
    void DrawRound(const Area& area, const Slot& slot, const Rect& uv, float amount, bool clockwise,
                   uint32_t color);
    void DrawLetters(const TextLayout& text, Vec2 at, float outline, const Color* color, const Color& tint);

    Batch batch;
    Vec2 origin, scale;
    Placement placement;
    // The clips to return to, the latest last.
    std::vector<Rect> clips;
};

Area Painter::Sheet::Measure(const Rect& area) const {
    float unit = scale.y;
    Vec2 base = (placement.origin - origin) * scale;
    Rect rect{area.x * unit, area.y * unit, area.width * unit, area.height * unit};
    // Lengths are scaled by the vertical scale alone, so the axes make up for a horizontal scale
    // that differs.
    Vec2 x = placement.x * scale / unit, y = placement.y * scale / unit;
    auto near = [](Vec2 a, Vec2 b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y) < 1e-3f; };
    // The least zoom of 0.001 keeps later divisions by it finite when something has shrunk to
    // nothing.
    if (!near(x, {1, 0}) || !near(y, {0, 1}))
        return {{base, x, y}, rect, std::max({x.Length(), y.Length(), 1e-3f}), false};
    float left = std::round(base.x + rect.x), bottom = std::round(base.y + rect.y);
    // Both edges are rounded, not the width, so neighbours meet without a gap: from 10.4 to 15.6
    // becomes 10 to 16, and what begins at 15.6 begins at 16 too. The position is now in the
    // rectangle, so the placement is left plain.
    return {
        {},
        {left, bottom, std::round(base.x + rect.Right()) - left, std::round(base.y + rect.Top()) - bottom},
        1,
        true};
}

// Gives the upright box around the four placed corners, which for a turned area is larger than the
// area itself.
Rect Painter::Sheet::Covered(const Area& area) const {
    const Rect& r = area.rect;
    Vec2 low{INFINITY, INFINITY}, high{-INFINITY, -INFINITY};
    for (Vec2 corner : {Vec2{r.x, r.y}, {r.Right(), r.y}, {r.Right(), r.Top()}, {r.x, r.Top()}}) {
        Vec2 p = area.to.Point(corner);
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Up to nine patches; `shown` cuts them off for partly filled pictures.
void Painter::Sheet::Patches(const Area& area, const Slot& slot, const Cuts& x, const Cuts& y,
                             const Gradient& colors, const Rect& shown, bool hollow) {
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            if (hollow && row == 1 && column == 1) continue;
            float left = std::max(x.at[column], shown.x), right = std::min(x.at[column + 1], shown.Right());
            float bottom = std::max(y.at[row], shown.y), top = std::min(y.at[row + 1], shown.Top());
            // Leaves out parts without any size, such as the borders of a picture that has none.
            // It also keeps `map` from dividing by 0.
            if (left >= right || bottom >= top) continue;
            auto map = [](const Cuts& cuts, int i, float at) {
                // A part that is cut off takes its share of the picture: cut at half its width, it
                // ends at the middle of its uv range, so nothing is squeezed.
                return cuts.uv[i] +
                       (cuts.uv[i + 1] - cuts.uv[i]) * (at - cuts.at[i]) / (cuts.at[i + 1] - cuts.at[i]);
            };
            float u0 = map(x, column, left), u1 = map(x, column, right), v0 = map(y, row, bottom),
                  v1 = map(y, row, top);
            uint32_t low = colors.At(bottom), high = colors.At(top);
            const Batch::Vertex corners[] = {{area.to.Point({left, bottom}), slot.Map({u0, v0}), low},
                                             {area.to.Point({right, bottom}), slot.Map({u1, v0}), low},
                                             {area.to.Point({right, top}), slot.Map({u1, v1}), high},
                                             {area.to.Point({left, top}), slot.Map({u0, v1}), high}};
            batch.Add(slot.page, corners);
        }
}

// Stands for no limit, but with finite numbers, as infinite ones would turn x + width into no
// number at all.
static constexpr Rect kAll = {-1e6f, -1e6f, 2e6f, 2e6f};

// The corner picture serves all four corners, mirrored.
void Painter::Sheet::DrawMask(const Area& area, MaskKind kind, float radius, float width,
                              const Gradient& colors, const Rect& shown) {
    // The mask is drawn for this zoom and its sizes are divided by the same one, so that it fits
    // the area again.
    float zoom = area.still ? 1 : NearStep(area.zoom, 1);
    const Mask& mask = CornerMask(kind, radius * zoom, width * zoom);
    auto cuts = [&](float start, float length) {
        float margin = float(mask.margin) / zoom, corner = float(mask.slot.width) / zoom;
        // With a start of 0, a length of 40, a margin of 1 and a corner of 12 the cuts are at -1,
        // 11, 29 and 41. In a shape too small for two corners each gets half: a length of 10
        // leaves 6, and uv goes up to 0.5 only.
        float low = start - margin, high = start + length + margin, part = std::min(corner, (high - low) / 2);
        return Cuts{{low, low + part, high - part, high}, {0, part / corner, part / corner, 0}};
    };
    Cuts x = cuts(area.rect.x, area.rect.width), y = cuts(area.rect.y, area.rect.height);
    // v runs upwards, while the outer side of the mask is its top row, so the outer cuts need 1
    // instead of 0.
    for (float& v : y.uv) v = 1 - v;
    // The inside of a line is clear, so its middle part is not drawn.
    Patches(area, mask.slot, x, y, colors, shown, kind == MaskKind::Line);
}

// With round corners of one size above and of another below.
void Painter::Sheet::DrawRounded(const Area& area, MaskKind kind, Vec2 radii, float width,
                                 const Gradient& colors) {
    if (radii.x == radii.y) return DrawMask(area, kind, radii.x, width, colors, kAll);
    // Draws the whole shape twice, once for each radius, and shows the upper half of one and the
    // lower half of the other.
    float middle = area.rect.Center().y;
    DrawMask(area, kind, radii.x, width, colors, {kAll.x, middle, kAll.width, kAll.height});
    DrawMask(area, kind, radii.y, width, colors, {kAll.x, middle - kAll.height, kAll.width, kAll.height});
}

void Painter::Sheet::DrawRound(const Area& area, const Slot& slot, const Rect& uv, float amount,
                               bool clockwise, uint32_t color) {
    auto corner = [&](float turn) {  // where the hand of a clock of this shape ends; a whole turn is 1
        float angle = turn * 2 * kPi, x = std::sin(angle) * (clockwise ? 1.0f : -1.0f), y = std::cos(angle);
        // Stretches the hand until it touches the side of a square: an eighth of a turn reaches
        // exactly the corner (1, 1).
        float reach = 0.5f / std::max(std::abs(x), std::abs(y));
        Vec2 p{0.5f + x * reach, 0.5f + y * reach};
        return Batch::Vertex{
            area.to.Point({area.rect.x + p.x * area.rect.width, area.rect.y + p.y * area.rect.height}),
            slot.Map({uv.x + p.x * uv.width, uv.y + p.y * uv.height}), color};
    };
    Batch::Vertex middle{area.to.Point(area.rect.Center()), slot.Map(uv.Center()), color};
    float from = 0;
    // The first four stops are the corners of the square, where the edge changes direction; a
    // triangle across one would cut it off. An amount of 0.5 gives three triangles, which end at
    // 0.125, 0.375 and 0.5.
    for (float stop : {0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
        float to = std::min(stop, amount);
        if (to <= from) break;
        const Batch::Vertex corners[] = {middle, corner(from), corner(to)};
        batch.Add(slot.page, corners);
        from = to;
    }
}

Painter::Painter(Surface& surface, const Rect& view) : _sheet(std::make_unique<Sheet>(surface, view)) {}
// Stands here because deleting a Sheet needs its full definition.
Painter::~Painter() = default;
int Painter::Flush() { return _sheet->batch.Flush(); }
void Painter::Place(const Placement& placement) { _sheet->placement = placement; }

void Painter::PushClip(const Rect& area) {
    _sheet->clips.push_back(_sheet->batch.clip);
    // Clips nest, as the new one is cut down to the old. The area is measured under the placement
    // of this moment, and a turned one clips to the box around it.
    _sheet->batch.clip = _sheet->batch.clip.Overlap(_sheet->Covered(_sheet->Measure(area)));
}

void Painter::PopClip() {
    // Needs a PushClip before it, since there is no check for an empty list.
    _sheet->batch.clip = _sheet->clips.back();
    _sheet->clips.pop_back();
}

// The part of the area that a partly filled picture shows.
static Rect Shown(const Rect& area, FillFrom from, float amount) {
    // A full picture needs no cut, and an area's exact edges could trim what Patches adds.
    if (amount >= 1) return kAll;
    Rect shown = area;
    if (from == FillFrom::Left || from == FillFrom::Right) shown.width *= amount;
    // Filled from the right, the part keeps its right edge: 30% of an area 100 wide begins at 70.
    if (from == FillFrom::Right) shown.x = area.Right() - shown.width;
    if (from == FillFrom::Bottom || from == FillFrom::Top) shown.height *= amount;
    if (from == FillFrom::Top) shown.y = area.Top() - shown.height;
    return shown;
}

Filling Painter::Sheet::FillingOf(const Picture& picture, const Area& area, Rect window) const {
    // The window has no size, so every corner reads the same white point and the picture's colour
    // shows evenly.
    if (!picture.texture)  // the inner end of a corner, which is white
        return {&CornerMask(MaskKind::Whole, 0).slot, {1, 0, 0, 0}, {1, 1}};
    TextureSource& source = *picture.texture._source;
    const Rect& part = picture.texture._part;
    Vec2 pixels = part.Size(), whole = source.Size();
    // How many screen pixels a pixel of the picture covers. That holds for pictures with borders,
    // which keep their size; others are measured below by how far they are stretched.
    float unit = scale.y, shown = unit * area.zoom;
    // A mirrored window has a negative size, hence the absolute values. A picture of 100 by 10
    // pixels drawn on 200 by 100 is stretched 2 and 10 times, and counts as 4.
    if (picture.border == Border{}) {
        float across = area.rect.width / (pixels.x * std::abs(window.width)),
              up = area.rect.height / (pixels.y * std::abs(window.height));
        // A strip that is drawn out to a whole area has nothing to show in that direction.
        shown = area.zoom * std::min(std::max(across, up), 2 * std::min(across, up));
    }
    // The small excess allows for rounding, or a window that just fills the picture would count as
    // repeating.
    bool repeat = window.x < 0 || window.y < 0 || window.Right() > 1.0001f || window.Top() > 1.0001f;
    float rim = shown > 1.01f && pixels != whole ? 0.5f : 0;  // or an enlarged part shows its neighbours
    Vec2 inner{part.width - 2 * rim, part.height - 2 * rim};
    // The window is relative to the part, the result to the whole texture: a part 64 wide at 128
    // of 256, enlarged, runs from 128.5 / 256 to 191.5 / 256.
    return {&source.At(shown, unit, repeat),
            {(part.x + rim + window.x * inner.x) / whole.x, (part.y + rim + window.y * inner.y) / whole.y,
             window.width * inner.x / whole.x, window.height * inner.y / whole.y},
            pixels};
}

void Painter::Draw(const Rect& rect, const Picture& picture) {
    Effects effects(picture.material);
    Color color = picture.color * effects.tint;
    float amount = Clamp01(picture.amount);
    if (color.a <= 0 || amount <= 0 || rect.width <= 0 || rect.height <= 0) return;
    Area area = _sheet->Measure(rect);
    Rect moved = picture.window;
    moved.x += effects.offset.x;
    moved.y += effects.offset.y;
    auto [slot, window, pixels] = _sheet->FillingOf(picture, area, moved);

    _sheet->batch.SetEffects(effects, _sheet->Covered(area));
    // Relies on the round ways of filling standing last in FillFrom. They ignore borders; a full
    // picture takes the usual way below and keeps them.
    if (picture.from >= FillFrom::Clockwise && amount < 1) {
        _sheet->DrawRound(area, *slot, window, amount, picture.from == FillFrom::Clockwise,
                          PackColor(color, effects.additive));
        return;
    }
    auto cuts = [unit = _sheet->scale.y](float start, float length, float from, float size, float low,
                                         float high, float texels) {
        // Borders keep their size until they no longer fit: two of 10 at a unit of 2 need 40
        // pixels, so on 20 they shrink by half. The least divisor covers pictures without borders.
        float shrink = std::min(1.0f, length / std::max(1e-3f, (low + high) * unit));
        return Cuts{
            {start, start + low * unit * shrink, start + length - high * unit * shrink, start + length},
            {from, from + size * low / texels, from + size * (1 - high / texels), from + size}};
    };
    const Border& border = picture.border;
    Gradient colors{.bottom = color, .top = color, .additive = effects.additive};
    _sheet->Patches(
        area, *slot,
        cuts(area.rect.x, area.rect.width, window.x, window.width, border.left, border.right, pixels.x),
        cuts(area.rect.y, area.rect.height, window.y, window.height, border.bottom, border.top, pixels.y),
        colors, Shown(area.rect, picture.from, amount));
}

void Painter::Draw(const Rect& rect, const Shape& shape) {
    Area area = _sheet->Measure(rect);
    if (area.rect.width <= 0 || area.rect.height <= 0) return;
    // Replaces the effects of the picture before, which would otherwise colour this shape too.
    _sheet->batch.SetEffects(Effects(nullptr), {});
    // Neither a line nor a corner may pass the middle of the shorter side, or opposite ones would
    // cross.
    float unit = _sheet->scale.y, half = std::min(area.rect.width, area.rect.height) / 2;
    float line = std::min(shape.line * unit, half);
    // A bottom radius below 0 means the same as above, as a negative red does for the bottom
    // colour further down.
    Vec2 radii{shape.radius, shape.bottomRadius < 0 ? shape.radius : shape.bottomRadius};
    radii = {std::min(radii.x * unit, half), std::min(radii.y * unit, half)};
    auto plain = [](const Color& color) { return Gradient{color, color}; };
    // Shadow, filling and line are drawn in this order, as each covers part of the one before.
    if (shape.shadow > 0 && shape.shadowColor.a > 0) {
        Area behind = area;
        behind.rect.x += shape.shadowOffset.x * unit;
        behind.rect.y += shape.shadowOffset.y * unit;
        _sheet->DrawRounded(behind, MaskKind::Shadow, radii, shape.shadow * unit, plain(shape.shadowColor));
    }
    bool lined = line > 0 && shape.lineColor.a > 0;
    Color bottom = shape.bottom.r < 0 ? shape.color : shape.bottom;
    if (shape.color.a > 0 || bottom.a > 0) {
        Area inner = area;
        float inset = lined ? line / 2 : 0;  // or its colour would shine out around the line
        inner.rect = {area.rect.x + inset, area.rect.y + inset, area.rect.width - 2 * inset,
                      area.rect.height - 2 * inset};
        // The radii shrink with the rectangle, so both arcs keep one centre: a line of 4 on a
        // radius of 10 leaves 8. The colours still run over the full height, line or not.
        _sheet->DrawRounded(inner, MaskKind::Whole,
                            {std::max(0.0f, radii.x - inset), std::max(0.0f, radii.y - inset)}, 0,
                            {bottom, shape.color, area.rect.y, area.rect.height});
    }
    if (lined) _sheet->DrawRounded(area, MaskKind::Line, radii, line, plain(shape.lineColor));
}

// All letters in one colour, or each in its own when `color` is none.
void Painter::Sheet::DrawLetters(const TextLayout& text, Vec2 at, float outline, const Color* color,
                                 const Color& tint) {
    float unit = scale.y;
    Area area = Measure({at.x, at.y, 0, 0});
    float zoom = area.still ? 1 : NearStep(area.zoom, 1);
    const float lean = text._style.italic ? 0.2f : 0;  // to the right, for each unit above the base line
    GlyphKey key{.language = text._style.language,
                 .font = text._style.font,
                 .outline = uint16_t(std::lround(outline * unit * zoom * 8))};
    for (const TextLayout::Glyph& glyph : text._glyphs) {
        // A letter whose own colour is clear is left out of the shadow and outline passes as well.
        if (glyph.character == ' ' || glyph.character == '\n' || glyph.color.a <= 0) continue;
        key.character = glyph.character;
        key.bold = glyph.bold;
        // In eighths of a pixel, from 1 to nearly 1024 pixels, so the size is never 0 and fits its
        // 16 bits.
        key.size = uint16_t(std::clamp<long>(std::lround(glyph.size * unit * zoom * 8), 8, 0x1FFF));
        Vec2 pen = Vec2{area.rect.x, area.rect.y} + Vec2{glyph.x, glyph.y} * unit;
        if (area.still) {
            // Narrow letters stand a quarter pixel exact, or their gaps would look uneven.
            int quarters = int(std::lround(pen.x * 4));
            // Large letters and those above 0x2E80 stand on whole pixels and need one picture
            // instead of up to four.
            if (glyph.character > 0x2E80 || key.size > 48 * 8) quarters = int(std::lround(pen.x)) * 4;
            key.quarter = uint8_t(quarters & 3);
            // The quarter is in the picture, so the pen keeps the whole pixels below it: 10.3
            // becomes 10 and one quarter. The shift rounds down for negative places too: -0.3
            // becomes -1 and three quarters.
            pen = {float(quarters >> 2), std::round(pen.y)};
        }
        const GlyphPicture& picture = Glyphs::Picture(key);
        if (picture.empty) continue;
        const Slot& slot = picture.slot;
        // The picture was drawn at the zoom, so its pixels are divided by it; the placement
        // enlarges them again.
        float left = pen.x + float(picture.left) / zoom, bottom = pen.y + float(picture.bottom) / zoom;
        float right = left + float(slot.width) / zoom, top = bottom + float(slot.height) / zoom;
        // Shifts by height above the base line, so 20 pixels up lean 4 to the right, and what
        // hangs below leans left.
        float below = (bottom - pen.y) * lean, above = (top - pen.y) * lean;
        uint32_t packed = PackColor((color ? *color : glyph.color) * tint);
        const Batch::Vertex corners[] = {{area.to.Point({left + below, bottom}), slot.Map({0, 0}), packed},
                                         {area.to.Point({right + below, bottom}), slot.Map({1, 0}), packed},
                                         {area.to.Point({right + above, top}), slot.Map({1, 1}), packed},
                                         {area.to.Point({left + above, top}), slot.Map({0, 1}), packed}};
        batch.Add(slot.page, corners);
    }
}

void Painter::Draw(const TextLayout& text, Vec2 at, const Color& tint) {
    if (tint.a <= 0) return;
    const TextStyle& style = text._style;
    _sheet->batch.SetEffects(Effects(nullptr), {});
    // Whole passes, so no letter's shadow or outline covers its neighbour. Both follow the tint's
    // opacity but not its colour, and the shadow is as wide as the outlined letter.
    if (style.shadow != Vec2{})
        _sheet->DrawLetters(text, at + style.shadow, style.outline, &style.shadowColor, {1, 1, 1, tint.a});
    if (style.outline > 0)
        _sheet->DrawLetters(text, at, style.outline, &style.outlineColor, {1, 1, 1, tint.a});
    _sheet->DrawLetters(text, at, 0, nullptr, tint);
}
