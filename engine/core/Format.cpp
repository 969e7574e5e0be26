/*
 * Turns values into text. Format walks a pattern, copies ordinary characters and sends the value
 * of a place through ToText, which hands numbers to NumberText. There a number becomes a Decimal,
 * a row of digits with a movable point, so that rounding and scaling work on the digits people see
 * and not on binary fractions. Plain and General lay out the standard letters; any other pattern
 * is a picture, which Drawn measures first and then fills in on a second walk.
 */
#include "engine/core/Format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <utility>
#include <vector>

#include "engine/core/Text.h"

namespace {

// A number as its decimal digits: 0.digits x 10^point, without zeros at the end.
struct Decimal {
    // 12.5 is "125" with point 2, and 0.05 is "5" with point -1. Zero has no digits, point 0 and
    // no sign; Trim restores this form.
    std::string digits;
    int point = 0;
    bool negative = false;

    // Real numbers must be finite, since the text of infinity or NaN has no exponent to find;
    // NumberText answers those before it calls this.
    static Decimal From(const Value::Number& number) {
        char buffer[40];
        Decimal d;
        if (number.kind == Value::Kind::Single || number.kind == Value::Kind::Double) {
            int significant = number.kind == Value::Kind::Single ? 7 : 15;
            // One digit stands before the point, so this precision gives 7 or 15 digits in all.
            // 0.1f becomes 1.000000e-01, and the binary noise behind it is cut off.
            auto end = std::to_chars(buffer, std::end(buffer), std::fabs(number.real),
                                     std::chars_format::scientific, significant - 1)
                           .ptr;
            char* exponent = std::find(buffer, end, 'e');
            d.digits.assign(buffer, exponent).erase(1, 1);
            // from_chars reads a minus but refuses a plus, so a plus is stepped over.
            std::from_chars(exponent + (exponent[1] == '+' ? 2 : 1), end, d.point);
            // Scientific text has one digit before its point, a Decimal has none: 1.25e+01 becomes
            // 0.125 x 10^2.
            ++d.point;
            d.negative = number.real < 0;
        } else {
            d.negative = number.kind == Value::Kind::Integer && number.integer < 0;
            // Negating as unsigned also gives the right size for the smallest integer, which has
            // no positive counterpart.
            uint64_t size = d.negative ? 0 - uint64_t(number.integer) : uint64_t(number.integer);
            d.digits.assign(buffer, std::to_chars(buffer, std::end(buffer), size).ptr);
            d.point = int(d.digits.size());
        }
        d.Trim();
        return d;
    }

    bool IsZero() const { return digits.empty(); }
    // Counted from the first digit; zeros go on to both sides.
    char At(int index) const { return index >= 0 && index < int(digits.size()) ? digits[index] : '0'; }
    int Places() const { return std::max(0, int(digits.size()) - point); }

    // A half goes away from zero, as people expect of what they read.
    void Round(int places) {
        // The number of digits that stay. 12.5 to 0 places keeps 2 and its 5 rounds up to 13.
        // Below zero, the number is less than a tenth of the last place and becomes zero.
        int keep = point + places;
        if (keep >= int(digits.size())) return;
        bool up = keep >= 0 && digits[keep] >= '5';
        digits.resize(std::max(keep, 0));
        if (up) {
            while (!digits.empty() && digits.back() == '9') digits.pop_back();
            // Nothing but nines was left, so the number grows by a digit: 9.96 to one place
            // becomes "1" with point 2, which is 10.
            if (digits.empty()) {
                digits = "1";
                ++point;
            } else {
                ++digits.back();
            }
        }
        // Also drops the sign of what was rounded to zero, so -0.4 to 0 places shows 0 and not -0.
        Trim();
    }

private:
    void Trim() {
        while (!digits.empty() && digits.back() == '0') digits.pop_back();
        if (!digits.empty()) return;
        point = 0;
        negative = false;
    }
};

// The digits before the point from position `from` down to `to` (1 is the ones), with zeros up to `least`.
void AppendWhole(std::string& text, const Decimal& d, int from, int to, int least, bool grouped) {
    for (int position = from; position >= to; --position) {
        if (position > std::max(d.point, least)) continue;
        text += d.At(d.point - position);
        // The comma follows the digits at positions 4, 7, 10 and so on: 1234 gives 1,234.
        if (grouped && position > 1 && position % 3 == 1) text += ',';
    }
}

std::string Plain(const Decimal& d, int leastWhole, int places, bool grouped = false) {
    std::string text = d.negative ? "-" : "";
    AppendWhole(text, d, std::max(d.point, leastWhole), 1, leastWhole, grouped);
    if (places > 0) text += '.';
    for (int i = 0; i < places; ++i) text += d.At(d.point + i);
    return text;
}

// Very large and very small numbers take an exponent: 1.5E+20.
std::string General(const Decimal& d, int digits) {
    int exponent = d.point - 1;
    // Plain from 0.0001 up to the number of digits allowed; 0.00001 becomes 1E-05.
    if (d.IsZero() || (exponent > -5 && exponent < digits)) return Plain(d, 1, d.Places());
    Decimal mantissa = d;
    mantissa.point = 1;
    std::string size = std::to_string(std::abs(exponent));
    return Plain(mantissa, 1, mantissa.Places()) + (exponent < 0 ? "E-" : "E+") +
           (size.size() < 2 ? "0" : "") + size;
}

// Calls visit(index, isLiteral) for a picture's characters; quoted and escaped ones are literal.
template <class Visit>
void ForEachMark(std::string_view picture, Visit visit) {
    // The open quote mark, or 0 outside quotes. Only the same mark closes it, so the other kind is
    // literal inside. Quote marks and escaping backslashes are not visited.
    char quote = 0;
    for (size_t i = 0; i < picture.size(); ++i) {
        char c = picture[i];
        if (quote ? c == quote : c == '"' || c == '\'')
            quote = quote ? 0 : c;
        else if (!quote && c == '\\' && i + 1 < picture.size())
            visit(++i, true);
        else
            visit(i, quote != 0);
    }
}

// What a picture such as #,##0.0#% asks for.
struct Picture {
    // #,##0.0#% gives whole 4, leastWhole 1, places 2, leastPlaces 1, shift 2 and grouped. The
    // shift counts powers of ten.
    int whole = 0, leastWhole = 0, places = 0, leastPlaces = 0, shift = 0;
    bool grouped = false;

    explicit Picture(std::string_view text) {
        bool afterPoint = false;
        int commas = 0;  // between digits they group; behind the last one each divides by 1000
        ForEachMark(text, [&](size_t i, bool literal) {
            char c = literal ? 0 : text[i];
            if (c == '%') shift += 2;
            if (c == '.') afterPoint = true;
            if (c == ',' && whole > 0 && !afterPoint) ++commas;
            if (c != '0' && c != '#') return;
            if (afterPoint) {
                ++places;
                if (c == '0') leastPlaces = places;
            } else {
                ++whole;
                // From the first 0 on, a # before the point also counts as required: 0## shows at
                // least three digits.
                if (c == '0' || leastWhole > 0) ++leastWhole;
                if (std::exchange(commas, 0) > 0) grouped = true;
            }
        });
        // Commas that no whole digit followed are still counted here: with "0,," the shift is -6
        // and 12000000 shows as 12.
        shift -= 3 * commas;
    }
};

// The part of "plus;minus;zero" for this number; a missing part is the first.
std::string_view PartFor(std::string_view picture, const Decimal& d) {
    std::vector<std::string_view> parts;
    size_t start = 0;
    ForEachMark(picture, [&](size_t i, bool literal) {
        if (literal || picture[i] != ';') return;
        // The parts are views into the picture, which lets Drawn recognise the first one by its
        // address.
        parts.push_back(picture.substr(start, i - start));
        start = i + 1;
    });
    parts.push_back(picture.substr(start));
    size_t wanted = d.IsZero() ? 2 : d.negative ? 1 : 0;
    return wanted < parts.size() && !parts[wanted].empty() ? parts[wanted] : parts[0];
}

std::string Drawn(Decimal d, std::string_view pictures) {
    std::string_view part = PartFor(pictures, d);
    Picture picture(part);
    // Zero must keep point 0, or AppendWhole would write extra zeros for it.
    if (!d.IsZero()) d.point += picture.shift;
    d.Round(picture.places);
    // Rounding can produce a zero, which then needs its own part: -0.4 with "0;(0);none" starts
    // with "(0)" and ends with "none".
    if (d.IsZero()) picture = Picture(part = PartFor(pictures, d));

    // The second part brings its own sign, so -5 gives (5) with "0;(0)" but -5 with "0".
    std::string text = d.negative && part.data() == pictures.data() ? "-" : "";
    // position is the highest whole digit still to write, left the whole marks still to come. With
    // 12345 and 00-00 they start at 5 and 4: the first mark writes 12, the others a digit each,
    // giving 123-45.
    int position = std::max(d.point, picture.whole), left = picture.whole, place = 0;
    int places = std::max(d.Places(), picture.leastPlaces);
    bool afterPoint = false;
    ForEachMark(part, [&](size_t i, bool literal) {
        char c = part[i];
        if (literal || std::string_view("0#.,").find(c) == std::string_view::npos) {
            text += c;
        } else if (c == '.' && !afterPoint) {
            // Writes whole digits that no mark has taken, as when a picture begins with its point:
            // 12.5 with .00 gives 12.50.
            AppendWhole(text, d, position, 1, picture.leastWhole, picture.grouped);
            afterPoint = true;
            // Optional places without digits vanish together with the point: 3 with 0.## gives 3.
            if (places > 0) text += '.';
        } else if ((c == '0' || c == '#') && afterPoint) {
            if (place < places) text += d.At(d.point + place);
            ++place;
        } else if (c == '0' || c == '#') {
            // The first digit of the picture stands for all that the number has more.
            AppendWhole(text, d, position, left, picture.leastWhole, picture.grouped);
            position = --left;
        }
    });
    return text;
}

std::string NumberText(const Value::Number& number, std::string_view pattern) {
    // A bar wins over all other readings of the pattern. Only the integer 1 takes the first words;
    // 1.0 takes the second.
    if (size_t bar = pattern.find('|'); bar != pattern.npos) {
        bool one = number.kind == Value::Kind::Integer && number.integer == 1;
        return std::string(one ? pattern.substr(0, bar) : pattern.substr(bar + 1));
    }
    bool real = number.kind == Value::Kind::Single || number.kind == Value::Kind::Double;
    if (real && std::isnan(number.real)) return "NaN";
    if (real && std::isinf(number.real)) return number.real < 0 ? "-Infinity" : "Infinity";
    if (number.kind == Value::Kind::Integer && pattern.empty()) return std::to_string(number.integer);

    Decimal d = Decimal::From(number);
    // 20 digits hold any 64-bit whole number, so those take no exponent by default.
    int generalDigits = number.kind == Value::Kind::Single ? 7 : number.kind == Value::Kind::Double ? 15 : 20;
    if (pattern.empty()) return General(d, generalDigits);

    int count = -1;
    auto end = pattern.data() + pattern.size();
    // A letter with up to two digits. Short pictures such as 00 pass too, but their first
    // character matches no case below and they reach Drawn.
    bool standard =
        pattern.size() == 1 ||
        (pattern.size() <= 3 && std::from_chars(pattern.data() + 1, end, count).ptr == end && count >= 0);
    char letter = standard ? char(pattern[0] & ~0x20) : 0;
    int places = count < 0 ? 2 : count;
    switch (letter) {
        case 'D':
            return d.Round(0), Plain(d, std::max(count, 1), 0);
        case 'F':
            return d.Round(places), Plain(d, 1, places);
        case 'N':
            return d.Round(places), Plain(d, 1, places, true);
        case 'P':
            // 0.5 moves from point 0 to 2 and reads 50. Zero is left alone, or P0 would show 00%.
            if (!d.IsZero()) d.point += 2;
            return d.Round(places), Plain(d, 1, places, true) + "%";
        case 'G':
            // Makes Round keep exactly count digits: 1234 with G2 becomes 1.2E+03.
            if (count > 0) d.Round(count - d.point);
            return General(d, count > 0 ? count : generalDigits);
        default:
            return Drawn(std::move(d), pattern);
    }
}

// One place of a pattern: {index,width:pattern}.
struct Place {
    size_t index = 0;
    int width = 0;
    std::string_view pattern;
    size_t length = 0;  // with its braces

    // `text` begins at the opening brace; false when this is no place.
    bool Read(std::string_view text) {
        // The first closing brace ends the place, so its pattern cannot contain one. {0,5:00}
        // gives index 0, width 5, pattern 00 and length 8.
        size_t close = text.find('}');
        if (close == text.npos) return false;
        length = close + 1;
        const char *at = text.data() + 1, *end = text.data() + close;
        auto number = std::from_chars(at, end, index);
        if (number.ec != std::errc()) return false;
        at = number.ptr;
        if (at != end && *at == ',') {
            auto aligned = std::from_chars(at + 1, end, width);
            if (aligned.ec != std::errc() || std::abs(width) > 1000) return false;
            at = aligned.ptr;
        }
        if (at == end) return true;
        pattern = {at + 1, size_t(end - at - 1)};
        return *at == ':';
    }
};

}  // namespace

std::string ToText(const Value& value, std::string_view pattern) {
    // Text and characters come back as they are, whatever the pattern says.
    if (auto* text = value.Try<std::string>()) return *text;
    if (auto* character = value.Try<char>()) return std::string(1, *character);
    Value::Number number = value.AsNumber();
    if (number.kind == Value::Kind::Bool) return number.integer ? "True" : "False";
    if (number.kind != Value::Kind::None) return NumberText(number, pattern);
    if (auto printed = value.AsPrinted(pattern)) return *printed;
    return value.IsNone() ? "" : TypeName(value.Type());
}

std::string Format(std::string_view pattern, std::span<const Value> values) {
    std::string text;
    for (size_t i = 0; i < pattern.size();) {
        char c = pattern[i];
        Place place;
        // Doubled braces are tested before places, so {{0}} gives {0} and not a value.
        if ((c == '{' || c == '}') && i + 1 < pattern.size() && pattern[i + 1] == c) {
            text += c;
            i += 2;
        } else if (c == '{' && place.Read(pattern.substr(i)) && place.index < values.size()) {
            std::string filled = ToText(values[place.index], place.pattern);
            // Signed arithmetic lets text wider than its place come out with no padding instead of
            // a huge count.
            size_t padding = std::max<int64_t>(0, std::abs(place.width) - int64_t(Utf16Length(filled)));
            if (place.width < 0)
                text += filled.append(padding, ' ');
            else
                text.append(padding, ' ') += filled;
            i += place.length;
        } else {
            // For a failed place only the brace is copied here; scanning goes on right behind it,
            // so a good place further on is still filled.
            text += c;
            ++i;
        }
    }
    return text;
}
