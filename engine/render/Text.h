// Lays out text: wrapping (rather between words than within them, in Japanese between phrases, with no line
// starting in 、 or 。), alignment, and these tags, which nest:
//     <color=#RRGGBB> <color=#RRGGBBAA> <size=40> <b>
// What players write, such as their names, goes through PlainText before it is shown: where there is no room
// for all of it, also at its smallest size, it ends in "…".
// Lay out once and keep the result while text, style and box stay the same: drawing it again costs little.
// Measures are in the units of the canvas and do not depend on the window's size.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Maths.h"

// Chinese and Japanese write some characters differently.
enum class Language : uint8_t { Player, TraditionalChinese, Japanese, English };
// What Language::Player stands for; layouts made before keep theirs.
void SetPlayerLanguage(Language language);
// Chinese and Japanese have no spaces that tell where words end: these, with spaces between them, stay whole
// where there is room.
void KeepWhole(std::string_view words);

// Another typeface than the game's own (engine/render/Glyphs.h reads it).
struct Font {
    uint8_t number = 0;  // 0: the game's own
};

enum class TextAlign : uint8_t { Left, Center, Right };
enum class TextAnchor : uint8_t { Top, Middle, Bottom };

struct TextStyle {
    float size = 32;     // height of a CJK character
    float smallest = 0;  // above 0: text that doesn't fit its box shrinks, down to this size
    float spacing = 1;   // of lines, in natural line heights
    bool bold = false, italic = false;
    bool wrap = true;
    bool tags = true;
    TextAlign align = TextAlign::Left;
    TextAnchor anchor = TextAnchor::Top;
    Language language = Language::Player;
    uint8_t font = 0;  // a Font's number
    Color color = {1, 1, 1, 1};
    float outline = 0;  // width around each letter
    Color outlineColor = {0, 0, 0, 1};
    Vec2 shadow;  // offset; zero for none
    Color shadowColor = {0, 0, 0, 0.5f};
    bool operator==(const TextStyle&) const = default;
};

class TextLayout {
public:
    TextLayout() = default;
    // The box's lower left corner is the origin; a width or height of 0 is without limit.
    TextLayout(std::string_view text, const TextStyle& style, Vec2 box);

    // What the text takes, and the size it was set in after shrinking.
    Vec2 Size() const { return _size; }
    float FontSize() const { return _fontSize; }
    int Lines() const { return int(_lines.size()); }
    // For text input, by byte offset in the text (without tags): where the caret stands before that
    // character, and the offset nearest to a point.
    Rect Caret(size_t offset) const;
    size_t OffsetAt(Vec2 point) const;

private:
    friend class Painter;
    struct Glyph {
        char32_t character;
        uint32_t offset;  // in the text without tags
        float size;
        Color color;
        bool bold;
        bool joined = false;              // goes on with the word before it
        float advance = 0, x = 0, y = 0;  // on the base line
    };
    struct Line {
        size_t first, last;  // glyphs
        float bottom, height, width, x = 0;
    };
    // What lines don't cut where they can help it.
    enum Unit : uint8_t { Letters, Words, Phrases };
    void Parse(std::string_view text);
    void FindWords();
    // Breaks the lines at this share of the wanted size; false: the text doesn't fit the box.
    bool Break(Vec2 box, float scale);
    void Balance();
    bool Fits(Vec2 box) const;
    void Shorten(Vec2 box);
    void Align(Vec2 box);

    TextStyle _style;
    Vec2 _size;
    float _fontSize = 0;
    size_t _length = 0;  // bytes without tags
    Unit _unit = Letters;
    size_t _cuts = 0;  // lines that end within a unit
    std::vector<Glyph> _glyphs;
    std::vector<Line> _lines;
};

// A text from outside, to be shown as it was written: its tags are letters like all others, also within a
// text that has tags of its own.
std::string PlainText(std::string_view outside);
// A text as people read it, without the marks that PlainText leaves in it.
std::string WithoutMarks(std::string_view text);

// The size a text wants: on lines as long as it likes, or wrapped at `width`.
Vec2 MeasureText(std::string_view text, const TextStyle& style, float width = 0);
