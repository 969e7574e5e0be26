#include "engine/render/Text.h"

#include <algorithm>
#include <charconv>
#include <set>

#include "engine/core/Text.h"
#include "engine/render/Glyphs.h"

// The line box in sizes of a character; a CJK character stands in its middle.
static constexpr float kLineHeight = 1.3f, kBaseLine = 0.27f;

// Keeps a "<" from beginning a tag; it is not shown.
static constexpr char32_t kNoTag = 0x2060;  // "word joiner"
// The marks as they stand in a text.
static constexpr std::string_view kJoins = "\u2060", kBegins = "\u2068", kEnds = "\u2069";
static bool IsUnseen(char32_t c) {
    return c == '\r' || c == kNoTag || c == kOutsideBegins || c == kOutsideEnds;
}

static bool IsOneOf(std::u32string_view letters, char32_t c) { return letters.find(c) != letters.npos; }
static bool IsWide(char32_t c) {
    return (c >= 0x2E80 && c < 0xD7B0) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFE30 && c < 0xFE50) ||
           (c >= 0xFF00 && c < 0xFFE7) || (c >= 0x20000 && c < 0x40000);
}
static bool StartsNoLine(char32_t c) {
    return IsOneOf(
        U"、。，,.!?:;)]}%-．：；？！）］｝〕〉》」』】〙〗｠»›’”％‰…‥・·ー～゛゜々ゝゞヽヾ"
        U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ",
        c);
}
static bool EndsNoLine(char32_t c) { return IsOneOf(U"([{（［｛〔〈《「『【〘〖｟«‹‘“$￥＄", c); }
// Words of other languages are written in it.
static bool IsKatakana(char32_t c) { return c > 0x30A0 && c < 0x3100 && c != U'・'; }
static bool MayBreak(char32_t before, char32_t after) {
    if (IsKatakana(before) && IsKatakana(after)) return false;
    if (before == ' ' || before == 0x3000) return after != ' ' && after != 0x3000;
    return after != ' ' && (IsWide(before) || IsWide(after) || before == '-') && !StartsNoLine(after) &&
           !EndsNoLine(before);
}

static bool IsHiragana(char32_t c) { return c > 0x3040 && c < 0x3097; }
// Particles, which end a phrase, but for the letters that may follow as a part of it: as in では or 上がる.
static std::u32string_view FollowersOf(char32_t particle) {
    static constexpr std::pair<char32_t, std::u32string_view> kFollowers[] = {
        {U'は', U"もの"},           {U'へ', U"もの"},   {U'の', U"でにはがもをだ"},
        {U'が', U"らりるれろっえ"}, {U'に', U"もはつ"}, {U'と', U"もはのき"},
        {U'で', U"きすしはもあの"}, {U'も', U"ちらと"}, {U'て', U"いがきくたっなはもらりるん"}};
    auto found = std::ranges::find(kFollowers, particle, &std::pair<char32_t, std::u32string_view>::first);
    return found == std::end(kFollowers) ? U"" : found->second;
}
// Whether a phrase of a Japanese sentence ends before the last of these letters, as far as letters can tell:
// mostly where hiragana, which end a phrase, are followed by another script.
static bool PhraseEnds(char32_t earlier, char32_t before, char32_t after) {
    if (IsOneOf(U"、。！？：…・", before) || IsOneOf(U"「『（", after) || before == U'を') return true;
    if (IsOneOf(U"」』）", before)) return !IsHiragana(after);
    if (!IsHiragana(before)) return false;
    bool word = !IsHiragana(earlier) && !IsOneOf(U"、。！？…\n 　", earlier);
    if (IsHiragana(after)) {
        std::u32string_view followers = word || before == U'て' ? FollowersOf(before) : U"";
        return !followers.empty() && !IsOneOf(followers, after);
    }
    if (IsOneOf(U"おごちびま", before)) return false;  // お茶, 友だちリスト
    return !word || IsKatakana(after) || IsOneOf(U"のはがにへとでもやな", before);  // 受け取る is one word
}

static bool IsKanji(char32_t c) { return (c >= 0x4E00 && c < 0xA000) || c == U'々'; }
// Particles and endings stay with their word also where a phrase must be cut.
static bool WordGoesOn(char32_t earlier, char32_t before, char32_t after) {
    if (StartsNoLine(before) && !IsHiragana(before) && !IsKatakana(before)) return false;
    return IsHiragana(after) ? !PhraseEnds(earlier, before, after) : IsKanji(before) && IsKanji(after);
}

static std::set<std::u32string, std::less<>>& WholeWords() {
    static auto& words = *new std::set<std::u32string, std::less<>>;
    return words;
}
void KeepWhole(std::string_view words) {
    WholeWords().clear();
    std::u32string word;
    while (!words.empty()) {
        char32_t letter = TakeCharacter(words);
        if (letter > ' ') word += letter;
        if ((letter <= ' ' || words.empty()) && !word.empty()) WholeWords().insert(std::exchange(word, {}));
    }
}

// A label that nearly fits on one line is better a little smaller than broken, and one of a few letters is a
// single word, whatever its script. This share of its size; 0: no.
static float ShareForOneLine(float width, size_t letters, const Vec2& box, const TextStyle& style) {
    constexpr float kNearly = 0.8f;
    constexpr size_t kWord = 3;
    float share = std::min(1.0f, (box.x - 0.01f) / width), least = style.smallest / style.size;
    return share < (letters > kWord ? std::max(kNearly, least) : least) ? 0 : share;
}

namespace {
struct Look {
    float size;
    Color color;
    bool bold;
};
}  // namespace

static bool ParseColor(std::string_view hex, Color& color) {
    uint32_t value = 0;
    auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), value, 16);
    if (error != std::errc() || end != hex.data() + hex.size() || (hex.size() != 6 && hex.size() != 8))
        return false;
    color = Color::Hex(hex.size() == 6 ? value << 8 | 0xFF : value);
    return true;
}

// Follows a tag at the start of the text and takes it off; what is no tag stays and is shown.
static bool FollowTag(std::string_view& text, std::vector<std::pair<std::string_view, Look>>& looks) {
    size_t end = text.find('>');
    if (end == text.npos) return false;
    std::string_view tag = text.substr(1, end - 1);
    if (tag.starts_with('/')) {
        if (looks.size() < 2 || looks.back().first != tag.substr(1)) return false;
        looks.pop_back();
    } else {
        size_t equals = std::min(tag.find('='), tag.size());
        std::string_view name = tag.substr(0, equals), value = tag.substr(std::min(equals + 1, tag.size()));
        Look look = looks.back().second;
        if (name == "color" && value.starts_with('#')) {
            if (!ParseColor(value.substr(1), look.color)) return false;
        } else if (name == "size") {
            auto [stop, error] = std::from_chars(value.data(), value.data() + value.size(), look.size);
            if (error != std::errc() || stop != value.data() + value.size() ||
                !(look.size > 0 && look.size < 1000))
                return false;
        } else if (tag == "b") {
            look.bold = true;
        } else {
            return false;
        }
        looks.emplace_back(name, look);
    }
    text.remove_prefix(end + 1);
    return true;
}

void TextLayout::Parse(std::string_view text) {
    std::vector<std::pair<std::string_view, Look>> looks{{"", {_style.size, _style.color, _style.bold}}};
    _glyphs.reserve(text.size());
    while (!text.empty()) {
        if (_style.tags && text[0] == '<' && FollowTag(text, looks)) continue;
        size_t before = text.size();
        char32_t character = TakeCharacter(text);
        const Look& look = looks.back().second;
        if (!IsUnseen(character))
            _glyphs.push_back({character, uint32_t(_length), look.size, look.color, look.bold});
        _length += before - text.size();
    }
    for (size_t i = 0; i < _glyphs.size(); ++i) {
        Glyph& glyph = _glyphs[i];
        if (glyph.character == '\n') continue;
        glyph.advance = Glyphs::Advance(glyph.character, _style.language, glyph.bold, _style.font);
        if (i + 1 < _glyphs.size())
            glyph.advance += Glyphs::Kerning(glyph.character, _glyphs[i + 1].character, _style.language,
                                             glyph.bold, _style.font);
    }
}

void TextLayout::FindWords() {
    constexpr size_t kLongest = 8;
    bool japanese = _style.language == Language::Japanese;
    for (size_t i = 1; japanese && i < _glyphs.size(); ++i)
        _glyphs[i].joined = WordGoesOn(i > 1 ? _glyphs[i - 2].character : U'、', _glyphs[i - 1].character,
                                       _glyphs[i].character);
    std::u32string letters;
    for (const Glyph& glyph : _glyphs) letters += glyph.character;
    for (size_t first = 0, length; first < letters.size(); first += length) {
        length = std::min(kLongest, letters.size() - first);
        while (length > 1 && !WholeWords().contains(std::u32string_view(letters).substr(first, length)))
            --length;
        for (size_t i = 1; i < length; ++i) _glyphs[first + i].joined = true;
        if (length > 1 && first + length < letters.size()) _glyphs[first + length].joined = false;
    }
    // Chinese particles end what stands before them.
    for (size_t i = 1; !japanese && i < letters.size(); ++i)
        if (IsOneOf(U"的了著們嗎呢吧喔", letters[i])) _glyphs[i].joined = true;
}

bool TextLayout::Break(Vec2 box, float scale) {
    _lines.clear();
    _size = {};
    float limit = _style.wrap && box.x > 0 ? box.x + 0.01f : INFINITY;
    bool whole = true;  // no word had to be cut
    // A last line of one or two letters looks forgotten. What is being typed stays where it is, and centred
    // lines are balanced.
    size_t fewest = _style.tags && _style.align != TextAlign::Center ? 3 : 1, paragraphEnd = 0;
    constexpr float kFullEnough = 0.6f;  // a line that ends early for the sake of a phrase
    _cuts = 0;
    for (size_t first = 0; first < _glyphs.size() || _lines.empty();) {
        struct Place {
            size_t at;
            float width = 0;
        } cut{first}, word{first}, phrase{first};
        size_t end = first;
        paragraphEnd = std::max(paragraphEnd, first);
        while (paragraphEnd < _glyphs.size() && _glyphs[paragraphEnd].character != '\n') ++paragraphEnd;
        float x = 0, size = _style.size * scale, width = 0;
        for (; end < _glyphs.size() && _glyphs[end].character != '\n'; ++end) {
            const Glyph& glyph = _glyphs[end];
            if (end > first && MayBreak(_glyphs[end - 1].character, glyph.character) &&
                (cut.at == first || end + fewest <= paragraphEnd)) {
                cut = {end, width};
                if (!glyph.joined) word = cut;
                if (_unit == Phrases && PhraseEnds(end > 1 ? _glyphs[end - 2].character : U'、',
                                                   _glyphs[end - 1].character, glyph.character))
                    phrase = cut;
            }
            float advance = glyph.advance * glyph.size * scale;
            bool blank = glyph.character == ' ' || glyph.character == 0x3000;
            if (!blank && x + advance > limit && end > first) {
                whole &= cut.at > first;
                const Place& wanted = _unit == Phrases ? phrase : word;
                for (const Place& better : {word, phrase})
                    if (_unit != Letters && better.at > first && better.width >= cut.width * kFullEnough)
                        cut = better;
                _cuts += _unit != Letters && cut.at != wanted.at;
                if (cut.at > first) end = cut.at, width = cut.width;
                break;
            }
            x += advance;
            if (!blank) width = x;  // blanks at the end of a line take no room
        }
        for (size_t i = first; i < end; ++i) size = std::max(i == first ? 0 : size, _glyphs[i].size * scale);
        bool newLine = end < _glyphs.size() && _glyphs[end].character == '\n';
        float height = size * kLineHeight * (_lines.empty() ? 1 : _style.spacing);
        _lines.push_back({first, end + newLine, 0, height, width});
        _size = {std::max(_size.x, width), _size.y + height};
        first = end + newLine;
        if (newLine && first == _glyphs.size()) {  // an empty last line, where the caret may stand
            _lines.push_back({first, first, 0, _style.size * scale * kLineHeight * _style.spacing, 0});
            _size.y += _lines.back().height;
        }
    }
    return whole && (box.x <= 0 || _size.x <= box.x + 0.01f) && (box.y <= 0 || _size.y <= box.y + 0.01f);
}

// Centred lines look best about as long as each other, with no last word left alone: they get the narrowest
// width on which there are no more of them.
void TextLayout::Balance() {
    float scale = _fontSize / _style.size, height = _size.y + 0.01f;
    float wide = _size.x, narrow = wide / 2;
    size_t lines = _lines.size(), cuts = _cuts;
    while (wide - narrow > _fontSize / 8) {
        float middle = (narrow + wide) * 0.5f;
        bool good = Break({middle, height}, scale) && _lines.size() == lines && _cuts <= cuts;
        (good ? wide : narrow) = middle;
    }
    Break({wide, height}, scale);
}

void TextLayout::Align(Vec2 box) {
    float scale = _fontSize / _style.size;
    if (box.x <= 0) box.x = _size.x;
    if (box.y <= 0) box.y = _size.y;
    float y = box.y;
    if (_style.anchor == TextAnchor::Middle) y = (box.y + _size.y) * 0.5f;
    if (_style.anchor == TextAnchor::Bottom) y = _size.y;
    for (Line& line : _lines) {
        line.bottom = y -= line.height;
        float x = _style.align == TextAlign::Left ? 0 : box.x - line.width;
        if (_style.align == TextAlign::Center) x *= 0.5f;
        line.x = x;
        float size = 0;
        for (size_t i = line.first; i < line.last; ++i) size = std::max(size, _glyphs[i].size * scale);
        for (size_t i = line.first; i < line.last; ++i) {
            Glyph& glyph = _glyphs[i];
            glyph.size *= scale;
            glyph.advance *= glyph.size;
            glyph.x = x;
            glyph.y = y + size * kBaseLine;
            x += glyph.advance;
        }
    }
}

// A line is higher than its letters, which may stand in a box that is a little lower.
bool TextLayout::Fits(Vec2 box) const {
    constexpr float kFree = 0.22f;  // above and below the letters, in sizes of a character
    return (box.x <= 0 || _size.x <= box.x + 0.01f) &&
           (box.y <= 0 || _size.y - 2 * kFree * _fontSize <= box.y + 0.01f);
}

// Keeps as many letters as there is room for, and "…".
void TextLayout::Shorten(Vec2 box) {
    std::vector<Glyph> all = std::move(_glyphs);
    auto keep = [&](size_t count) {
        while (count > 0 && (all[count - 1].character == ' ' || all[count - 1].character == '\n')) --count;
        Glyph dots = all[count];
        dots.character = U'…';
        dots.advance = Glyphs::Advance(dots.character, _style.language, dots.bold);
        _glyphs.assign(all.begin(), all.begin() + ptrdiff_t(count));
        _glyphs.push_back(dots);
        Break(box, _fontSize / _style.size);
        return Fits(box);
    };
    size_t some = 0, tooMany = all.size();
    while (tooMany - some > 1) {
        size_t middle = (some + tooMany) / 2;
        (keep(middle) ? some : tooMany) = middle;
    }
    keep(some);
}

TextLayout::TextLayout(std::string_view text, const TextStyle& style, Vec2 box) : _style(style) {
    _style.language = Glyphs::Known(style.language);
    Parse(text);
    _fontSize = _style.size;
    if (_style.tags && _style.language != Language::English) {
        _unit = _style.language == Language::Japanese ? Phrases : Words;
        FindWords();
    }
    bool shrinks = _style.smallest > 0 && _style.smallest < _style.size;
    float share = 1;
    bool fits = Break(box, share);
    // Whole phrases may take a line more: rather cut them than have smaller letters.
    if (_unit == Phrases && !fits) _unit = Words, fits = Break(box, share);
    // Whole words are worth slightly smaller ones.
    float least = shrinks ? std::max(0.8f, _style.smallest / _style.size) : 1;
    for (float smaller = 0.99f; _unit == Words && !fits && smaller >= least; smaller -= 0.01f)
        fits = Break(box, share = smaller);
    if (_unit == Words && !fits) _unit = Letters, fits = Break(box, share = 1);
    _fontSize *= share;
    float width = 0;
    bool broken = shrinks && _lines.size() > 1;
    for (const Glyph& glyph : _glyphs) {
        width += glyph.advance * glyph.size;
        broken &= glyph.character != '\n';
    }
    if (float one = broken ? ShareForOneLine(width, _glyphs.size(), box, _style) : 0) {
        _fontSize = _style.size * one;
        Break(box, one);
    } else if (shrinks && !fits) {
        float small = _style.smallest, tooLarge = _style.size;
        while (tooLarge - small > 0.5f) {
            float middle = (small + tooLarge) * 0.5f;
            (Break(box, middle / _style.size) ? small : tooLarge) = middle;
        }
        _fontSize = small;
        Break(box, small / _style.size);
    }
    if (!Fits(box) && !_glyphs.empty() && text.find(kBegins) != text.npos) Shorten(box);
    if (_style.align == TextAlign::Center && _style.wrap && _lines.size() > 1) Balance();
    Align(box);
}

Rect TextLayout::Caret(size_t offset) const {
    for (const Line& line : _lines) {
        for (size_t i = line.first; i < line.last; ++i)
            if (_glyphs[i].offset >= offset) return {_glyphs[i].x, line.bottom, 0, line.height};
    }
    if (_lines.empty()) return {};
    const Line& line = _lines.back();
    const Glyph* last = line.last > line.first ? &_glyphs[line.last - 1] : nullptr;
    return {last ? last->x + last->advance : line.x, line.bottom, 0, line.height};
}

size_t TextLayout::OffsetAt(Vec2 point) const {
    for (const Line& line : _lines) {
        if (point.y < line.bottom && &line != &_lines.back()) continue;
        for (size_t i = line.first; i < line.last; ++i)
            if (_glyphs[i].character == '\n' || point.x < _glyphs[i].x + _glyphs[i].advance * 0.5f)
                return _glyphs[i].offset;
        return line.last < _glyphs.size() ? _glyphs[line.last].offset : _length;
    }
    return _length;
}

std::string PlainText(std::string_view outside) {
    if (outside.empty()) return {};
    return std::string(kBegins) + Replace(outside, "<", "<\u2060") + std::string(kEnds);
}

std::string WithoutMarks(std::string_view text) {
    std::string read(text);
    for (std::string_view mark : {kJoins, kBegins, kEnds}) read = Replace(read, mark, "");
    return read;
}

Vec2 MeasureText(std::string_view text, const TextStyle& style, float width) {
    return TextLayout(text, style, {width, 0}).Size();
}
