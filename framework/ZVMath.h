// Roots of polynomials.
#pragma once

#include <complex>
#include <span>
#include <vector>

namespace Zavel {

struct TKomplex {
    double Real = 0, Imag = 0;
};

class ZVMath {
public:
    // Solves ax^3 + bx^2 + cx + d = 0 in closed form. Gives 1 when only x1 is real, 2 when there are x1 and
    // the double root x2, 3 when there are three real roots, and 0 when a is 0.
    static int SolveCubicEquation(double a, double b, double c, double d, TKomplex& x1, TKomplex& x2,
                                  TKomplex& x3);
};

class RealPolynomialRootFinder {
public:
    static constexpr int MAXDEGREE = 100;
    // All roots of the polynomial with these coefficients, the highest power first. Callers rely on the
    // order: the last root found comes first, roots at 0 come last. A real root has an imaginary part of
    // exactly 0.
    static std::vector<std::complex<double>> FindRoots(std::span<const double> input);
    static std::vector<std::complex<double>> FindRoots(std::initializer_list<double> input) {
        return FindRoots(std::span(input.begin(), input.size()));
    }
};

}  // namespace Zavel
