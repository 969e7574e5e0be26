// The method of Jenkins and Traub for real polynomials (RPOLY). Roots are taken off one or two at a time, the
// smaller ones first: a sequence of polynomials K is shifted until it settles on a linear or a quadratic
// factor x^2 + ux + v, which an iteration of its own then makes exact.
#include <algorithm>
#include <array>
#include <cfloat>
#include <cmath>

#include "engine/core/Errors.h"
#include "framework/ZVMath.h"

namespace Zavel {

using Root = std::complex<double>;
using Coefficients = std::array<double, RealPolynomialRootFinder::MAXDEGREE + 1>;

// The roots of ax^2 + bx + c, the smaller one first, without overflow or cancellation.
static std::array<Root, 2> QuadraticRoots(double a, double b, double c) {
    if (a == 0) return {Root(b == 0 ? 0 : -c / b), Root(0)};
    if (c == 0) return {Root(0), Root(-b / a)};
    double half = b / 2, e, d;
    if (std::fabs(half) < std::fabs(c)) {
        e = half * (half / std::fabs(c)) - (c < 0 ? -a : a);
        d = std::sqrt(std::fabs(e)) * std::sqrt(std::fabs(c));
    } else {
        e = 1 - (a / half) * (c / half);
        d = std::sqrt(std::fabs(e)) * std::fabs(half);
    }
    if (e < 0) return {Root(-half / a, std::fabs(d / a)), Root(-half / a, -std::fabs(d / a))};
    double large = (-half + (half >= 0 ? -d : d)) / a;
    return {Root(large == 0 ? 0 : c / large / a), Root(large)};
}

namespace {

class Solver {
public:
    explicit Solver(std::span<const double> input) : _n(int(input.size()) - 1) {
        std::copy(input.begin(), input.end(), _p.begin());
    }

    std::vector<Root> Solve() {
        for (; _n > 0 && _p[_n] == 0; --_n) _roots.push_back(0);
        while (_n > 2) TakeFactor();
        if (_n == 2) {
            auto [small, large] = QuadraticRoots(_p[0], _p[1], _p[2]);
            _roots.insert(_roots.end(), {small, large});
        } else if (_n == 1) {
            _roots.push_back(-_p[1] / _p[0]);
        }
        return std::move(_roots);
    }

private:
    // Which of the two remainder terms of K the next step is divided by; None when the factor divides K.
    enum class Scale { ByC, ByD, None };
    enum class Outcome { Found, Failed, NearlyDouble };

    // Finds one root or a pair and divides the polynomial by it.
    void TakeFactor() {
        ScaleCoefficients();
        double bound = LowerBound();
        StartK();
        const Coefficients start = _k;
        for (int shift = 1; shift <= 20; ++shift) {
            // Each new shift lies on the circle of the bound, 94 degrees on.
            constexpr double cosine = -0.069756473744125300776, sine = 0.99756405025982424761;
            _direction = {cosine * _direction.real() - sine * _direction.imag(),
                          sine * _direction.real() + cosine * _direction.imag()};
            size_t known = _roots.size();
            if (FixedShift(20 * shift, bound * _direction.real(), bound)) {
                _n -= int(_roots.size() - known);
                std::copy_n(_qp.begin(), _n + 1, _p.begin());
                return;
            }
            _k = start;
        }
        throw Exception("Failure. No convergence after 20 shifts. Program terminated.");
    }

    // Keeps very large and very small coefficients from spoiling the sums; a power of two loses no digits.
    void ScaleCoefficients() {
        double largest = 0, smallest = DBL_MAX;
        for (int i = 0; i <= _n; ++i) {
            largest = std::max(largest, std::fabs(_p[i]));
            if (_p[i] != 0) smallest = std::min(smallest, std::fabs(_p[i]));
        }
        double scale = DBL_MIN / DBL_EPSILON / smallest;
        if (scale > 1 ? DBL_MAX / scale < largest : largest < 10) return;
        double factor = std::exp2(int(std::log2(std::max(scale, DBL_MIN)) + 0.5));
        for (int i = 0; i <= _n; ++i) _p[i] *= factor;
    }

    // No root is nearer to 0 than this: the positive root of the polynomial of absolute values, the last one
    // negative.
    double LowerBound() const {
        auto absolute = [this](int i) { return i == _n ? -std::fabs(_p[i]) : std::fabs(_p[i]); };
        double x = std::exp((std::log(-absolute(_n)) - std::log(absolute(0))) / _n);
        if (_p[_n - 1] != 0) x = std::min(x, -absolute(_n) / absolute(_n - 1));
        for (double next = x, value = 1; value > 0;) {
            x = next;
            next = 0.1 * x;
            value = 0;
            for (int i = 0; i <= _n; ++i) value = value * next + absolute(i);
        }
        for (double step = x; std::fabs(step / x) > 0.005;) {
            double value = absolute(0), slope = value;
            for (int i = 1; i < _n; ++i) {
                value = value * x + absolute(i);
                slope = slope * x + value;
            }
            value = value * x + absolute(_n);
            step = value / slope;
            x -= step;
        }
        return x;
    }

    // K begins as the derivative and takes five steps without a shift.
    void StartK() {
        _k[0] = _p[0];
        for (int i = 1; i < _n; ++i) _k[i] = (_n - i) * _p[i] / _n;
        bool zero = _k[_n - 1] == 0;
        for (int step = 0; step < 5; ++step) {
            double t = zero ? 0 : -_p[_n] / _k[_n - 1];
            for (int i = _n - 1; i > 0; --i) _k[i] = zero ? _k[i - 1] : t * _k[i - 1] + _p[i];
            _k[0] = zero ? 0 : _p[0];
            zero = zero ? _k[_n - 1] == 0 : std::fabs(_k[_n - 1]) <= std::fabs(_p[_n - 1]) * DBL_EPSILON * 10;
        }
    }

    // Shifts K at one place until a linear or a quadratic factor shows, then tries to make that one exact.
    bool FixedShift(int steps, double real, double modulus) {
        double lastS = real, lastV = modulus * modulus, lastChangeS = 0, lastChangeV = 0;
        double limitS = 0.25, limitV = 0.25;
        _u = -2 * real;
        _v = modulus * modulus;
        Divide(_p, _n + 1, _qp, _a, _b);
        Scale scale = Scalars();
        for (int step = 0; step < steps; ++step) {
            NextK(scale);
            scale = Scalars();
            auto [u, v] = NewFactor(scale);
            double s = _k[_n - 1] != 0 ? -_p[_n] / _k[_n - 1] : 0;
            double changeS = 1, changeV = 1;
            if (step > 0 && scale != Scale::None) {
                if (v != 0) changeV = std::fabs((v - lastV) / v);
                if (s != 0) changeS = std::fabs((s - lastS) / s);
                // The last two changes count together, and only while they shrink.
                double trendV = changeV < lastChangeV ? changeV * lastChangeV : 1;
                double trendS = changeS < lastChangeS ? changeS * lastChangeS : 1;
                bool settledV = trendV < limitV, settledS = trendS < limitS;
                if (settledV || settledS) {
                    bool linearFirst = settledS && (!settledV || trendS < trendV);
                    if (Refine(s, u, v, settledS, settledV, linearFirst, limitS, limitV)) return true;
                    Divide(_p, _n + 1, _qp, _a, _b);
                    scale = Scalars();
                }
            }
            lastV = v;
            lastS = s;
            lastChangeV = changeV;
            lastChangeS = changeS;
        }
        return false;
    }

    // Tries the factors that have settled, each once; a failure makes the test for the next try stricter.
    bool Refine(double s, double u, double v, bool settledS, bool settledV, bool linear, double& limitS,
                double& limitV) {
        const Coefficients saved = _k;
        const double savedU = _u, savedV = _v;
        bool triedLinear = false, triedQuadratic = false;
        for (;;) {
            if (!linear) {
                if (QuadraticIteration(u, v)) return true;
                triedQuadratic = true;
                limitV *= 0.25;
                linear = settledS && !triedLinear;
                _k = saved;
            }
            if (linear) {
                linear = false;
                Outcome outcome = LinearIteration(s);
                if (outcome == Outcome::Found) return true;
                triedLinear = true;
                limitS *= 0.25;
                if (outcome == Outcome::NearlyDouble) {
                    u = -2 * s;
                    v = s * s;
                    continue;
                }
                _k = saved;
            }
            if (settledV && !triedQuadratic) continue;
            _u = savedU;
            _v = savedV;
            return false;
        }
    }

    // Moves the quadratic factor until the polynomial at its roots is as small as rounding allows.
    bool QuadraticIteration(double u, double v) {
        _u = u;
        _v = v;
        double lastSize = 0, change = 0;
        bool jumped = false;
        for (int step = 0;;) {
            auto [small, large] = QuadraticRoots(1, _u, _v);
            // Two real roots far apart are better found one by one.
            if (std::fabs(std::fabs(small.real()) - std::fabs(large.real())) > 0.01 * std::fabs(large.real()))
                return false;
            Divide(_p, _n + 1, _qp, _a, _b);
            double size = std::fabs(_a - small.real() * _b) + std::fabs(small.imag() * _b);
            if (size <= 20 * QuadraticRounding(small.real())) {
                _roots.insert(_roots.end(), {small, large});
                return true;
            }
            if (++step > 20) return false;
            if (step >= 2 && change <= 0.01 && size >= lastSize && !jumped) {
                // A cluster of roots holds it up: five steps at a place beside the cluster.
                change = std::sqrt(std::max(change, DBL_EPSILON));
                _u -= _u * change;
                _v += _v * change;
                Divide(_p, _n + 1, _qp, _a, _b);
                for (int i = 0; i < 5; ++i) NextK(Scalars());
                jumped = true;
                step = 0;
            }
            lastSize = size;
            NextK(Scalars());
            auto [nextU, nextV] = NewFactor(Scalars());
            if (nextV == 0) return false;
            change = std::fabs((nextV - _v) / nextV);
            _u = nextU;
            _v = nextV;
        }
    }

    // How far rounding alone can move the polynomial's value at a root of the quadratic factor.
    double QuadraticRounding(double real) const {
        double modulus = std::sqrt(std::fabs(_v)), t = -real * _b, sum = 2 * std::fabs(_qp[0]);
        for (int i = 1; i < _n; ++i) sum = sum * modulus + std::fabs(_qp[i]);
        sum = sum * modulus + std::fabs(_a + t);
        return (9 * sum + 2 * std::fabs(t) - 7 * (std::fabs(_a + t) + modulus * std::fabs(_b))) * DBL_EPSILON;
    }

    // The same for one real root, by variable shifts.
    Outcome LinearIteration(double& s) {
        double lastSize = 0, change = 0;
        for (int step = 0;;) {
            double value = DivideLinear(_p, _n + 1, s, _qp);
            double size = std::fabs(value), sum = 0.5 * std::fabs(_qp[0]);
            for (int i = 1; i <= _n; ++i) sum = sum * std::fabs(s) + std::fabs(_qp[i]);
            if (size <= 20 * DBL_EPSILON * (2 * sum - size)) {
                _roots.push_back(s);
                return Outcome::Found;
            }
            if (++step > 10) return Outcome::Failed;
            if (step >= 2 && std::fabs(change) <= 0.001 * std::fabs(s - change) && size > lastSize)
                return Outcome::NearlyDouble;
            lastSize = size;
            double k = DivideLinear(_k, _n, s, _qk), least = std::fabs(_k[_n - 1]) * 10 * DBL_EPSILON;
            if (std::fabs(k) > least) {
                _k[0] = _qp[0];
                for (int i = 1; i < _n; ++i) _k[i] = -value / k * _qk[i - 1] + _qp[i];
            } else {
                _k[0] = 0;
                for (int i = 1; i < _n; ++i) _k[i] = _qk[i - 1];
            }
            k = 0;
            for (int i = 0; i < _n; ++i) k = k * s + _k[i];
            change = std::fabs(k) > std::fabs(_k[_n - 1]) * 10 * DBL_EPSILON ? -value / k : 0;
            s += change;
        }
    }

    // Divides by x - s; gives the remainder.
    static double DivideLinear(const Coefficients& from, int count, double s, Coefficients& quotient) {
        double value = 0;
        for (int i = 0; i < count; ++i) quotient[i] = value = value * s + from[i];
        return value;
    }
    // Divides by x^2 + ux + v; the remainder is b(x + u) + a.
    void Divide(const Coefficients& from, int count, Coefficients& quotient, double& a, double& b) const {
        quotient[0] = b = from[0];
        quotient[1] = a = from[1] - _u * b;
        for (int i = 2; i < count; ++i) {
            quotient[i] = from[i] - _u * a - _v * b;
            b = a;
            a = quotient[i];
        }
    }

    // The quantities from which the next K and the next factor are made.
    Scale Scalars() {
        Divide(_k, _n, _qk, _c, _d);
        if (std::fabs(_c) <= 100 * DBL_EPSILON * std::fabs(_k[_n - 1]) &&
            std::fabs(_d) <= 100 * DBL_EPSILON * std::fabs(_k[_n - 2]))
            return Scale::None;
        _h = _v * _b;
        if (std::fabs(_d) >= std::fabs(_c)) {
            double e = _a / _d;
            _f = _c / _d;
            _g = _u * _b;
            _a1 = _f * _b - _a;
            _a3 = e * (_g + _a) + _h * (_b / _d);
            _a7 = _h + (_f + _u) * _a;
            return Scale::ByD;
        }
        double e = _a / _c;
        _f = _d / _c;
        _g = e * _u;
        _a1 = _b - _a * _f;
        _a3 = e * _a + (_g + _h / _c) * _b;
        _a7 = _g * _d + _h * _f + _a;
        return Scale::ByC;
    }

    void NextK(Scale scale) {
        if (scale == Scale::None) {
            _k[0] = _k[1] = 0;
            std::copy_n(_qk.begin(), _n - 2, _k.begin() + 2);
            return;
        }
        bool small = std::fabs(_a1) <= 10 * DBL_EPSILON * std::fabs(scale == Scale::ByC ? _b : _a);
        double a3 = small ? _a3 : _a3 / _a1, a7 = small ? _a7 : _a7 / _a1;
        auto own = [&](int i) { return small ? 0 : _qp[i]; };
        _k[0] = own(0);
        _k[1] = own(1) - a7 * _qp[0];
        for (int i = 2; i < _n; ++i) _k[i] = a3 * _qk[i - 2] - a7 * _qp[i - 1] + own(i);
    }

    // The next estimate of u and v; zeros when there is none.
    std::pair<double, double> NewFactor(Scale scale) const {
        if (scale == Scale::None) return {0, 0};
        double a4, a5;
        if (scale == Scale::ByD) {
            a4 = (_a + _g) * _f + _h;
            a5 = (_f + _u) * _c + _v * _d;
        } else {
            a4 = _a + _u * _b + _h * _f;
            a5 = _c + (_u + _v * _f) * _d;
        }
        double b1 = -_k[_n - 1] / _p[_n], b2 = -(_k[_n - 2] + b1 * _p[_n - 1]) / _p[_n];
        double c1 = _v * b2 * _a1, c2 = b1 * _a7, c3 = b1 * b1 * _a3, c4 = c1 - c2 - c3;
        double divisor = a5 + b1 * a4 - c4;
        if (divisor == 0) return {0, 0};
        return {_u - (_u * (c3 + c2) + _v * (b1 * _a1 + b2 * _a7)) / divisor, _v * (1 + c4 / divisor)};
    }

    int _n;                                 // the degree of what is left
    Coefficients _p{}, _qp{}, _k{}, _qk{};  // the polynomial, K, and both divided by the factor
    double _u = 0, _v = 0;
    double _a = 0, _b = 0, _c = 0, _d = 0;  // the remainders of p and K
    double _f = 0, _g = 0, _h = 0, _a1 = 0, _a3 = 0, _a7 = 0;
    Root _direction{std::sqrt(0.5), -std::sqrt(0.5)};
    std::vector<Root> _roots;
};

}  // namespace

std::vector<Root> RealPolynomialRootFinder::FindRoots(std::span<const double> input) {
    if (input.empty() || input[0] == 0)
        throw Exception("The leading coefficient is zero. No further action taken. Program terminated.");
    if (input.size() > MAXDEGREE + 1)
        throw Exception(
            "The entered Degree is greater than MAXDEGREE. Exiting root finding algorithm. No further action "
            "taken.");
    if (!std::all_of(input.begin(), input.end(), [](double c) { return std::isfinite(c); }))
        throw Exception("Failure. No convergence after 20 shifts. Program terminated.");
    auto roots = Solver(input).Solve();
    std::reverse(roots.begin(), roots.end());
    return roots;
}

}  // namespace Zavel
