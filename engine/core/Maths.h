// Vectors, rotations, matrices, rectangles and colours, in single precision. The world is left-handed with y
// up and z forward; angles are degrees; matrices multiply column vectors.
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>

inline constexpr float kPi = 3.14159265358979f;
inline constexpr float kDegrees = 180.0f / kPi;

struct Vec2 {
    float x = 0, y = 0;
    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;
    float Length() const { return std::sqrt(x * x + y * y); }
};

struct Vec3 {
    float x = 0, y = 0, z = 0;
    constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
    constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
    constexpr Vec3 operator*(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
    constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
    constexpr Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3& operator+=(Vec3 o) { return *this = *this + o; }
    constexpr Vec3& operator-=(Vec3 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec3&) const = default;
    float Length() const { return std::sqrt(x * x + y * y + z * z); }
    // The unit vector of this direction; zero stays zero.
    Vec3 Normalized() const;
};

constexpr float Dot(Vec3 a, Vec3 b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
constexpr Vec3 Cross(Vec3 a, Vec3 b) {
    return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vec3 a, Vec3 b) { return (a - b).Length(); }
constexpr float Clamp01(float v) { return v < 0 ? 0 : v > 1 ? 1 : v; }
constexpr float Lerp(float a, float b, float t) { return a + (b - a) * Clamp01(t); }
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * Clamp01(t); }
constexpr Vec3 Lerp(Vec3 a, Vec3 b, float t) { return a + (b - a) * Clamp01(t); }
// At most `step` nearer to `to`, never past it.
Vec3 MoveTowards(Vec3 from, Vec3 to, float step);
// Degrees between two directions; 0 when one of them is zero.
float AngleBetween(Vec3 a, Vec3 b);
// One step of `seconds` towards a goal like a spring that never swings past it; carries its speed on. It is
// nearly there after twice `duration`.
float SmoothDamp(float from, float to, float& speed, float duration, float seconds);
// Turns one direction into the other, its length with it; t is clamped.
Vec3 Slerp(Vec3 a, Vec3 b, float t);

struct Quat {
    float x = 0, y = 0, z = 0, w = 1;
    constexpr bool operator==(const Quat&) const = default;
    Quat operator*(const Quat& o) const;
    Vec3 operator*(Vec3 v) const;
    constexpr Quat Inverse() const { return {-x, -y, -z, w}; }
    // Turns about z, then x, then y, in degrees.
    static Quat Euler(Vec3 degrees);
    Vec3 ToEuler() const;
    static Quat AngleAxis(float degrees, Vec3 axis);
    // Looks along `forward`; a zero direction gives no turn.
    static Quat Look(Vec3 forward, Vec3 up = {0, 1, 0});
    static Quat Slerp(const Quat& a, const Quat& b, float t);
};

struct Matrix4 {
    std::array<float, 16> m = {1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};  // column after column
    Matrix4 operator*(const Matrix4& o) const;
    Vec3 Point(Vec3 p) const;      // with the perspective divide
    Vec3 Direction(Vec3 d) const;  // without translation
    Matrix4 Inverse() const;
    static Matrix4 Placement(Vec3 position, const Quat& rotation, Vec3 scale);
    static Matrix4 Perspective(float fieldOfView, float aspect, float nearPlane, float farPlane);
};

// x and y are the lower left corner.
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    constexpr bool operator==(const Rect&) const = default;
    constexpr float Right() const { return x + width; }
    constexpr float Top() const { return y + height; }
    constexpr Vec2 Center() const { return {x + width * 0.5f, y + height * 0.5f}; }
    constexpr Vec2 Size() const { return {width, height}; }
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < Right() && p.y < Top(); }
    constexpr Rect Overlap(const Rect& o) const {
        float l = std::max(x, o.x), b = std::max(y, o.y);
        return {l, b, std::max(0.0f, std::min(Right(), o.Right()) - l),
                std::max(0.0f, std::min(Top(), o.Top()) - b)};
    }
};

struct Bounds {
    Vec3 min, max;
    constexpr Vec3 Center() const { return (min + max) * 0.5f; }
    constexpr Vec3 Size() const { return max - min; }
    constexpr Vec3 ClosestPoint(Vec3 p) const {
        return {std::clamp(p.x, min.x, max.x), std::clamp(p.y, min.y, max.y), std::clamp(p.z, min.z, max.z)};
    }
    constexpr void Include(Vec3 p) {
        min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
    }
};

// Each part from 0 to 1, not premultiplied.
struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    constexpr bool operator==(const Color&) const = default;
    constexpr Color operator*(const Color& o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
    constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
    // 0xRRGGBBAA
    static constexpr Color Hex(uint32_t rgba) {
        return {float(rgba >> 24) / 255, float(rgba >> 16 & 255) / 255, float(rgba >> 8 & 255) / 255,
                float(rgba & 255) / 255};
    }
};
constexpr Color Lerp(const Color& a, const Color& b, float t) {
    return {Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
}
