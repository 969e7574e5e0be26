// Draws screens: pictures, rounded shapes and text, in the order they come, batched into few draw calls.
// Coordinates are the canvas's own, y up:
//
//     Painter painter(window.Screen(), {0, 0, 1080, 1920});
//     painter.Place({.origin = {100, 300}});
//     painter.Draw(Rect{0, 0, 400, 120}, Shape{.color = Color::Hex(0x4466AAFF), .radius = 24});
//     painter.Draw(label, {24, 0});
//
// What was drawn is on the surface when the painter is gone.
#pragma once

#include <memory>

#include "engine/render/Material.h"
#include "engine/render/Surface.h"
#include "engine/render/Text.h"

// A flat place on the canvas: where its origin lies, and its own two directions.
struct Placement {
    Vec2 origin, x{1, 0}, y{0, 1};
    Vec2 Point(Vec2 p) const { return origin + x * p.x + y * p.y; }
    static Placement Of(const Matrix4& m) { return {{m.m[12], m.m[13]}, {m.m[0], m.m[1]}, {m.m[4], m.m[5]}}; }
};

struct Border {
    float left = 0, bottom = 0, right = 0, top = 0;
    constexpr bool operator==(const Border&) const = default;
};

// Where a partly filled picture begins; round ones begin at the top.
enum class FillFrom : uint8_t { Left, Right, Bottom, Top, Clockwise, CounterClockwise };

struct Picture {
    Texture texture;
    Color color;
    // What shows of the texture, in its widths and heights; beyond 0…1 it repeats.
    Rect window = {0, 0, 1, 1};
    Border border;  // these texture pixels keep their size while the rest stretches
    FillFrom from = FillFrom::Left;
    float amount = 1;  // how much is filled
    const Material* material = nullptr;
};

// A rounded rectangle with a gradient, an edge line inside it and a soft shadow around it.
struct Shape {
    Color color;                   // at the top
    Color bottom = {-1, 0, 0, 0};  // at the bottom; the same as `color` unless set
    float radius = 0;              // at most half the shorter side
    float bottomRadius = -1;       // the same as `radius` unless set: 0 for a tab
    float line = 0;                // width of the edge line
    Color lineColor = {0, 0, 0, 1};
    float shadow = 0;  // how far it fades
    Vec2 shadowOffset;
    Color shadowColor = {0, 0, 0, 0.4f};
};

class Painter {
public:
    // `view`: the part of the canvas that fills the surface.
    Painter(Surface& surface, const Rect& view);
    ~Painter();
    Painter(const Painter&) = delete;
    Painter& operator=(const Painter&) = delete;

    // Where the following draws take place, until the next call.
    void Place(const Placement& placement);
    // Only what lies in this rectangle (of the current placement) and in all clips around it shows.
    void PushClip(const Rect& area);
    void PopClip();

    void Draw(const Rect& area, const Picture& picture);
    void Draw(const Rect& area, const Shape& shape);
    // `at`: the lower left corner of the text's box.
    void Draw(const TextLayout& text, Vec2 at = {}, const Color& tint = {});

    // Sends what is batched; the count of draw calls so far.
    int Flush();

private:
    class Sheet;
    std::unique_ptr<Sheet> _sheet;
};
