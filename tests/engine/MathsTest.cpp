/*
 * Checks vectors, quaternions and matrices by what they do to points; ExpectNear lets a distance
 * of less than 1e-4 through. Rotations are compared by where they send a vector, not by their own
 * numbers.
 */
#include <gtest/gtest.h>

#include "engine/core/Maths.h"

static void ExpectNear(Vec3 a, Vec3 b, const char* what) {
    EXPECT_LT(Distance(a, b), 1e-4f) << what << ": " << a.x << ' ' << a.y << ' ' << a.z << " for " << b.x
                                     << ' ' << b.y << ' ' << b.z;
}

TEST(Maths, RotationsAgreeWithEachOther) {
    ExpectNear(Quat::Euler({0, 90, 0}) * Vec3{0, 0, 1}, {1, 0, 0}, "turn right");
    ExpectNear(Quat::Euler({90, 0, 0}) * Vec3{0, 0, 1}, {0, -1, 0}, "look down");
    for (Vec3 d : {Vec3{0, 0, 1}, Vec3{1, 0, 0}, Vec3{0, 0, -1}, Vec3{-3, 2, -5}, Vec3{0, -1, 0}})
        ExpectNear(Quat::Look(d) * Vec3{0, 0, 1}, d.Normalized(), "look");
    // An angle such as 300 may come back from ToEuler as another that gives the same turn, so the
    // turned vectors are compared.
    for (Vec3 e : {Vec3{10, 20, 30}, Vec3{300, 200, 0}, Vec3{0, 180, 90}})
        ExpectNear(Quat::Euler(Quat::Euler(e).ToEuler()) * Vec3{1, 2, 3}, Quat::Euler(e) * Vec3{1, 2, 3},
                   "euler");
}

TEST(Maths, AMatrixTimesItsInverseMovesNothing) {
    Matrix4 place = Matrix4::Placement({1, 2, 3}, Quat::Euler({10, 20, 30}), {2, 3, 4});
    Matrix4 view = Matrix4::Perspective(60, 0.5f, 0.3f, 100) * place;
    for (Vec3 p : {Vec3{0, 0, 5}, Vec3{1, -2, 3}}) {
        ExpectNear(place.Inverse().Point(place.Point(p)), p, "placement");
        ExpectNear(view.Inverse().Point(view.Point(p)), p, "projection");
    }
}

TEST(Maths, DirectionsTurnAndZeroIsHarmless) {
    // The direction turns by half of 90 degrees while the length goes from 1 to 3, hence 2.
    ExpectNear(Slerp({1, 0, 0}, {0, 0, 3}, 0.5f), Vec3{1, 0, 1}.Normalized() * 2, "half way, length too");
    EXPECT_NEAR(Slerp({1, 0, 0}, {-1, 0, 0}, 0.5f).Length(), 1, 1e-4f);
    EXPECT_EQ(AngleBetween({}, {1, 0, 0}), 0);
    ExpectNear(MoveTowards({}, {0, 3, 0}, 5), {0, 3, 0}, "never past");
    EXPECT_EQ(Quat::Look({}), Quat{});
}
