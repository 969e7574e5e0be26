/*
 * Vector, quaternion and matrix arithmetic for placing, turning and projecting things. Angles go
 * in and come out in degrees and are divided by kDegrees for the radians of the maths library.
 * Products apply their right side first, for quaternions and matrices alike. Matrices are stored
 * by columns, so m[column * 4 + row] is an element and m[12] to m[14] hold the position.
 */
#include "engine/core/Maths.h"

Vec3 Vec3::Normalized() const {
    float length = Length();
    // Too short to have a reliable direction: the result is exactly zero, which Look tests for.
    return length > 1e-5f ? *this / length : Vec3{};
}

Vec3 MoveTowards(Vec3 from, Vec3 to, float step) {
    Vec3 way = to - from;
    float length = way.Length();
    // Arrives exactly when the step covers the rest. The zero test guards the division when the
    // step is negative.
    return length <= step || length == 0 ? to : from + way / length * step;
}

float AngleBetween(Vec3 a, Vec3 b) {
    float lengths = std::sqrt(Dot(a, a) * Dot(b, b));
    // Rounding can push the cosine slightly past 1, where acos would give NaN.
    return lengths < 1e-15f ? 0 : std::acos(std::clamp(Dot(a, b) / lengths, -1.0f, 1.0f)) * kDegrees;
}

// A critically damped spring, solved exactly for the time passed, so the frame rate hardly
// matters. The caller keeps speed between calls, as it is both read and updated.
float SmoothDamp(float from, float to, float& speed, float duration, float seconds) {
    float stiffness = 2 / std::max(duration, 1e-4f), fall = std::exp(-stiffness * seconds);
    float away = from - to, pull = (speed + stiffness * away) * seconds;
    speed = (speed - stiffness * pull) * fall;
    float next = to + (away + pull) * fall;
    // Coming from either side, a value that would pass the target stops on it.
    if ((next > to) != (from > to)) {
        speed = 0;
        return to;
    }
    return next;
}

Vec3 Slerp(Vec3 a, Vec3 b, float t) {
    t = Clamp01(t);
    float la = a.Length(), lb = b.Length();
    // A vector without direction cannot be turned, so the two are blended straight.
    if (la < 1e-5f || lb < 1e-5f) return Lerp(a, b, t);
    Vec3 na = a / la, nb = b / lb;
    float cosine = Dot(na, nb), length = la + (lb - la) * t;
    // The part of nb at right angles to na; its length is the sine of the angle between them.
    Vec3 side = nb - na * cosine;
    float sine = side.Length();
    if (sine < 1e-4f) {
        if (cosine > 0) return Lerp(na, nb, t).Normalized() * length;
        // Opposite: any way round is as short, so take one beside the larger parts.
        side = Cross(na, std::abs(na.y) < 0.9f ? Vec3{0, 1, 0} : Vec3{1, 0, 0});
    }
    // Still uses the sine measured before side was replaced, so opposite vectors turn through
    // about 180 degrees.
    float angle = std::atan2(sine, cosine) * t;
    // The direction turns evenly while the length changes in a straight line.
    return (na * std::cos(angle) + side.Normalized() * std::sin(angle)) * length;
}

Quat Quat::operator*(const Quat& o) const {
    return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
            w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
}

Vec3 Quat::operator*(Vec3 v) const {
    Vec3 q{x, y, z};
    // Shortcut for turning a vector without two full quaternion products; it holds for quaternions
    // of length 1.
    Vec3 t = Cross(q, v) * 2;
    return v + t * w + Cross(q, t);
}

Quat Quat::AngleAxis(float degrees, Vec3 axis) {
    if (degrees == 0) return {};
    axis = axis.Normalized();
    float half = degrees / kDegrees * 0.5f, s = std::sin(half);
    return {axis.x * s, axis.y * s, axis.z * s, std::cos(half)};
}

Quat Quat::Euler(Vec3 d) {
    // Turns about z first, then x, then y. ToEuler undoes this very order, so the two must change
    // together.
    return AngleAxis(d.y, {0, 1, 0}) * AngleAxis(d.x, {1, 0, 0}) * AngleAxis(d.z, {0, 0, 1});
}

Vec3 Quat::ToEuler() const {
    // Moves negative angles up by a full turn: -90 becomes 270.
    auto whole = [](float degrees) { return degrees < 0 ? degrees + 360 : degrees; };
    // The sine of the turn about x, clamped because rounding may leave the range of asin.
    float s = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
    if (std::abs(s) > 0.99999f)  // looking straight up or down: all of the turn counts as y
        return {whole(std::copysign(90.0f, s)), whole(2 * std::atan2(y, w) * kDegrees), 0};
    return {whole(std::asin(s) * kDegrees),
            whole(std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) * kDegrees),
            whole(std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * kDegrees)};
}

Quat Quat::Look(Vec3 forward, Vec3 up) {
    Vec3 f = forward.Normalized();
    if (f == Vec3{}) return {};
    Vec3 r = Cross(up, f).Normalized();
    // up lies along the view or is zero, so any sideways axis will do.
    if (r == Vec3{}) r = {1, 0, 0};
    Vec3 u = Cross(f, r);
    // The axes r, u and f form a rotation matrix. The branches divide by four times a component
    // that is large enough, so s stays well away from zero. Facing backwards gives trace -1 and
    // lands in the y branch with s 4: y is 1 and w is 0.
    float trace = r.x + u.y + f.z;
    if (trace > 0) {
        float s = std::sqrt(trace + 1) * 2;
        return {(u.z - f.y) / s, (f.x - r.z) / s, (r.y - u.x) / s, s / 4};
    }
    if (r.x > u.y && r.x > f.z) {
        float s = std::sqrt(1 + r.x - u.y - f.z) * 2;
        return {s / 4, (u.x + r.y) / s, (f.x + r.z) / s, (u.z - f.y) / s};
    }
    if (u.y > f.z) {
        float s = std::sqrt(1 + u.y - r.x - f.z) * 2;
        return {(u.x + r.y) / s, s / 4, (f.y + u.z) / s, (f.x - r.z) / s};
    }
    float s = std::sqrt(1 + f.z - r.x - u.y) * 2;
    return {(f.x + r.z) / s, (f.y + u.z) / s, s / 4, (r.y - u.x) / s};
}

Quat Quat::Slerp(const Quat& a, const Quat& b, float t) {
    t = Clamp01(t);
    // A quaternion and its negative are the same turn; flipping b when the dot is negative takes
    // the shorter way.
    float dot = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w, sign = dot < 0 ? -1.0f : 1.0f;
    dot *= sign;
    float wa = 1 - t, wb = t;
    // Nearly equal turns would divide by a sine close to 0, so they keep the plain weights;
    // normalising below repairs the length.
    if (dot < 0.9995f) {
        float angle = std::acos(dot), s = std::sin(angle);
        wa = std::sin(wa * angle) / s;
        wb = std::sin(wb * angle) / s;
    }
    wb *= sign;
    Quat q{a.x * wa + b.x * wb, a.y * wa + b.y * wb, a.z * wa + b.z * wb, a.w * wa + b.w * wb};
    float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return {q.x / length, q.y / length, q.z / length, q.w / length};
}

Matrix4 Matrix4::operator*(const Matrix4& o) const {
    Matrix4 out;
    for (int c = 0; c < 4; ++c)
        for (int r = 0; r < 4; ++r)
            out.m[c * 4 + r] = m[r] * o.m[c * 4] + m[4 + r] * o.m[c * 4 + 1] + m[8 + r] * o.m[c * 4 + 2] +
                               m[12 + r] * o.m[c * 4 + 3];
    return out;
}

Vec3 Matrix4::Direction(Vec3 d) const {
    return {m[0] * d.x + m[4] * d.y + m[8] * d.z, m[1] * d.x + m[5] * d.y + m[9] * d.z,
            m[2] * d.x + m[6] * d.y + m[10] * d.z};
}

Vec3 Matrix4::Point(Vec3 p) const {
    float w = m[3] * p.x + m[7] * p.y + m[11] * p.z + m[15];
    // w is 1 for matrices from Placement; it matters for Perspective, where it is the depth. Zero
    // is replaced to avoid dividing by it.
    return (Direction(p) + Vec3{m[12], m[13], m[14]}) / (w == 0 ? 1 : w);
}

Matrix4 Matrix4::Inverse() const {
    // Cofactors by pairs of rows.
    const auto& a = m;
    // s0 to s5 pair the first two rows, c0 to c5 the last two; both the determinant and the
    // elements reuse them.
    float s0 = a[0] * a[5] - a[4] * a[1], s1 = a[0] * a[9] - a[8] * a[1], s2 = a[0] * a[13] - a[12] * a[1];
    float s3 = a[4] * a[9] - a[8] * a[5], s4 = a[4] * a[13] - a[12] * a[5], s5 = a[8] * a[13] - a[12] * a[9];
    float c5 = a[10] * a[15] - a[14] * a[11], c4 = a[6] * a[15] - a[14] * a[7],
          c3 = a[6] * a[11] - a[10] * a[7];
    float c2 = a[2] * a[15] - a[14] * a[3], c1 = a[2] * a[11] - a[10] * a[3], c0 = a[2] * a[7] - a[6] * a[3];
    float det = s0 * c5 - s1 * c4 + s2 * c3 + s3 * c2 - s4 * c1 + s5 * c0;
    // No inverse exists, for example after scaling an axis by 0; the default matrix is returned
    // without any other sign.
    if (det == 0) return {};
    float d = 1 / det;
    Matrix4 r;
    r.m[0] = (a[5] * c5 - a[9] * c4 + a[13] * c3) * d;
    r.m[4] = (-a[4] * c5 + a[8] * c4 - a[12] * c3) * d;
    r.m[8] = (a[7] * s5 - a[11] * s4 + a[15] * s3) * d;
    r.m[12] = (-a[6] * s5 + a[10] * s4 - a[14] * s3) * d;
    r.m[1] = (-a[1] * c5 + a[9] * c2 - a[13] * c1) * d;
    r.m[5] = (a[0] * c5 - a[8] * c2 + a[12] * c1) * d;
    r.m[9] = (-a[3] * s5 + a[11] * s2 - a[15] * s1) * d;
    r.m[13] = (a[2] * s5 - a[10] * s2 + a[14] * s1) * d;
    r.m[2] = (a[1] * c4 - a[5] * c2 + a[13] * c0) * d;
    r.m[6] = (-a[0] * c4 + a[4] * c2 - a[12] * c0) * d;
    r.m[10] = (a[3] * s4 - a[7] * s2 + a[15] * s0) * d;
    r.m[14] = (-a[2] * s4 + a[6] * s2 - a[14] * s0) * d;
    r.m[3] = (-a[1] * c3 + a[5] * c1 - a[9] * c0) * d;
    r.m[7] = (a[0] * c3 - a[4] * c1 + a[8] * c0) * d;
    r.m[11] = (-a[3] * s3 + a[7] * s1 - a[11] * s0) * d;
    r.m[15] = (a[2] * s3 - a[6] * s1 + a[10] * s0) * d;
    return r;
}

Matrix4 Matrix4::Placement(Vec3 p, const Quat& q, Vec3 s) {
    // The columns are the scaled axes after turning, so a point is scaled, then turned, then
    // moved.
    Vec3 x = q * Vec3{s.x, 0, 0}, y = q * Vec3{0, s.y, 0}, z = q * Vec3{0, 0, s.z};
    return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, p.x, p.y, p.z, 1}};
}

Matrix4 Matrix4::Perspective(float fieldOfView, float aspect, float n, float f) {
    // The field of view is the full vertical angle; 90 degrees gives 1.
    float h = 1 / std::tan(fieldOfView / kDegrees * 0.5f);
    // Looks along +z and maps depths n to f onto -1 to 1, so they must differ. With 1 and 3 the
    // terms are 2 and -3: depth 1 gives -1 / 1, depth 3 gives 3 / 3.
    return {{h / aspect, 0, 0, 0, 0, h, 0, 0, 0, 0, (f + n) / (f - n), 1, 0, 0, -2 * f * n / (f - n), 0}};
}
