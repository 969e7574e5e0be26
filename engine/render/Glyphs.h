// Letters: their widths for laying out text, and their pictures for drawing it.
#pragma once

#include "engine/render/Atlas.h"
#include "engine/render/Text.h"

struct GlyphKey {
    char32_t character = 0;
    Language language = Language::TraditionalChinese;
    bool bold = false;
    uint8_t font = 0;
    uint8_t quarter = 0;   // how far right of a whole pixel it stands, in quarter pixels
    uint16_t size = 0;     // of a CJK character, in eighths of a pixel
    uint16_t outline = 0;  // width, the same; 0: the letter itself
    bool operator==(const GlyphKey&) const = default;
};

// Enclose what players write, which may be in any language; nothing is shown for them.
constexpr char32_t kOutsideBegins = 0x2068, kOutsideEnds = 0x2069;  // "isolates"

struct GlyphPicture {
    Slot slot;
    int left = 0, bottom = 0;  // pixels from the pen to the picture's lower left corner
    bool empty = false;
};

namespace Glyphs {
// What Language::Player stands for now.
Language Known(Language language);
// Reads another font file; a letter that it lacks comes from the game's own typeface. Once read it stays, as
// pages share its letters. Raises IOException.
Font AddFont(const std::string& path);
// As a share of the size.
float Advance(char32_t character, Language language, bool bold, uint8_t font = 0);
// How much further apart two Latin letters stand than their widths say; mostly below 0, as in "To".
float Kerning(char32_t left, char32_t right, Language language, bool bold, uint8_t font = 0);
const GlyphPicture& Picture(const GlyphKey& key);
}  // namespace Glyphs
