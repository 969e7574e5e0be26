/*
 * Checks the polynomial root finder and the cubic solver against known roots, whose order is part
 * of the contract, and the finder also against random coefficients by putting its roots back into
 * the polynomial.
 */
#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "engine/core/Random.h"
#include "framework/ZVMath.h"

using namespace Zavel;

// Writes roots as "3 " or "-0.5+0.866025i " so that a table can hold them as text. Adding 0.0 to
// the real part turns a negative zero into 0, which would otherwise print as "-0".
static std::string Text(const std::vector<std::complex<double>>& roots) {
    std::string text;
    for (auto root : roots) {
        char buffer[80];
        // The imaginary part of a real root must be exactly 0.
        std::snprintf(buffer, sizeof buffer, root.imag() == 0 ? "%.6g " : "%.6g%+.6gi ", root.real() + 0.0,
                      root.imag());
        text += buffer;
    }
    return text;
}

TEST(PolynomialRoots, ComeInTheOrderCallersRelyOn) {
    // Coefficients start with the highest power: {1, -6, 11, -6} is x³ - 6x² + 11x - 6, with the
    // roots 3, 2 and 1. A lone constant has no roots.
    struct {
        std::vector<double> polynomial;
        const char* roots;
    } cases[] = {
        {{1, -6, 11, -6}, "3 2 1 "},
        {{1, 0, 0}, "0 0 "},
        {{2, -6, 0, 0}, "3 0 0 "},
        {{1, 0, 1}, "0-1i 0+1i "},
        {{1, -3, 3, -1}, "1 1 1 "},
        {{2, 8}, "-4 "},
        {{5}, ""},
        {{1, 0, 0, -1}, "-0.5-0.866025i -0.5+0.866025i 1 "},
        {{120, 3500, 0, -9e9}, "-220.691-365.02i -220.691+365.02i 412.215 "},
    };
    for (auto& c : cases) EXPECT_EQ(Text(RealPolynomialRootFinder::FindRoots(c.polynomial)), c.roots);
}

TEST(PolynomialRoots, AreRootsWhateverTheCoefficients) {
    Random random(11);
    for (int round = 0; round < 2000; ++round) {
        std::vector<double> polynomial(size_t(random.Range(2, 9)));
        for (double& c : polynomial) c = random.Range(-1.0f, 1.0f) * std::pow(10.0, random.Range(-6, 12));
        auto roots = RealPolynomialRootFinder::FindRoots(polynomial);
        ASSERT_EQ(roots.size(), polynomial.size() - 1);
        for (auto root : roots) {
            std::complex<double> value = 0;
            double size = 0;
            for (double c : polynomial) {
                // Horner's scheme. The size repeats it with absolute values and so gives the scale
                // on which rounding errors count: for {1, -3} at 3 the value is 0 and the size 6.
                value = value * root + c;
                size = size * std::abs(root) + std::fabs(c);
            }
            EXPECT_LT(std::abs(value), 1e-7 * size) << round;
        }
    }
}

TEST(PolynomialRoots, RefuseWhatHasNone) {
    // Refused for a leading 0, for a degree of 101 and for a coefficient that isn't finite.
    EXPECT_THROW(RealPolynomialRootFinder::FindRoots({0, 1, 2}), Exception);
    EXPECT_THROW(RealPolynomialRootFinder::FindRoots(std::vector<double>(102, 1)), Exception);
    EXPECT_THROW(RealPolynomialRootFinder::FindRoots({1, INFINITY, 2, 3}), Exception);
}

TEST(CubicEquation, IsSolvedInEachOfItsShapes) {
    // The count is that of the different real roots. {1, -4, 5, -2} is (x - 1)²(x - 2), so it
    // gives 2 and the third place reads 0. Without a cubic term the count is 0.
    struct {
        std::array<double, 4> equation;
        int count;
        const char* roots;
    } cases[] = {
        {{1, -7, 14, -8}, 3, "4 1 2 "},
        {{1, 7, 14, 8}, 3, "-1 -4 -2 "},
        {{2, 0, 0, -2}, 1, "1 -0.5+0.866025i -0.5-0.866025i "},
        {{1, -4, 5, -2}, 2, "2 1 0 "},
        {{0, 1, 2, 3}, 0, "0 0 0 "},
    };
    for (auto& c : cases) {
        TKomplex x[3];
        auto [a, b, cc, d] = c.equation;
        EXPECT_EQ(ZVMath::SolveCubicEquation(a, b, cc, d, x[0], x[1], x[2]), c.count);
        EXPECT_EQ(Text({{x[0].Real, x[0].Imag}, {x[1].Real, x[1].Imag}, {x[2].Real, x[2].Imag}}), c.roots);
    }
}
