/*
 * Solves a cubic by dividing by a and shifting x by -b/3, which removes the square term and leaves
 * t^3 + pt + q = 0. The sign of the discriminant then picks the formula.
 */
#include "framework/ZVMath.h"

#include <cmath>
#include <numbers>

namespace Zavel {

int ZVMath::SolveCubicEquation(double a, double b, double c, double d, TKomplex& x1, TKomplex& x2,
                               TKomplex& x3) {
    x1 = x2 = x3 = {};
    if (a == 0) return 0;
    b /= a, c /= a, d /= a;
    double p = c - b * b / 3, q = d + 2 * b * b * b / 27 - b * c / 3, shift = -b / 3;
    double discriminant = p * p * p / 27 + q * q / 4;

    // Rounding seldom leaves exactly 0, hence the tolerance. A triple root also lands here, with
    // x1 equal to x2.
    if (std::fabs(discriminant) < 1e-11) {
        double u = std::cbrt(-q / 2);
        x1.Real = 2 * u + shift;
        x2.Real = -u + shift;
        return 2;
    }
    if (discriminant > 0) {
        double u = std::cbrt(-q / 2 + std::sqrt(discriminant)),
               v = std::cbrt(-q / 2 - std::sqrt(discriminant));
        x1.Real = u + v + shift;
        x2 = {-(u + v) / 2 + shift, (u - v) * std::numbers::sqrt3 / 2};
        x3 = {x2.Real, -x2.Imag};
        return 1;
    }
    // A negative discriminant implies p < 0, so the root is real. For 1, -6, 11, -6 the results
    // are 3, 1, 2: largest, smallest, middle.
    double r = 2 * std::sqrt(-p / 3), angle = std::atan2(2 * std::sqrt(-discriminant), -q);
    auto root = [&](int turn) { return r * std::cos((angle + 2 * turn * std::numbers::pi) / 3) + shift; };
    x1.Real = root(0);
    x2.Real = root(1);
    x3.Real = root(2);
    return 3;
}

}  // namespace Zavel
