/*
 * Measures letters and draws them into the atlas, with FreeType for the shapes and HarfBuzz for
 * the kerning. Face picks the font for a letter; Advance, Kerning and Picture each look in a cache
 * of their own first and ask that face only for what is new. Faces are shared by all sizes, so
 * Rasterise sets the size anew each time, while the widths are read in font units and don't depend
 * on it. The static caches have no locks, so calls must not overlap.
 */
#include "engine/render/Glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include FT_SYNTHESIS_H
#include <fcntl.h>
#include <hb-ft.h>
#include <unistd.h>

#include "engine/core/Errors.h"

static Language g_playerLanguage = Language::TraditionalChinese;

void SetPlayerLanguage(Language language) { g_playerLanguage = language; }

// Advance, Kerning and Picture don't do this themselves: an unresolved Language::Player counts as
// neither Japanese nor English there.
Language Glyphs::Known(Language language) {
    return language == Language::Player ? g_playerLanguage : language;
}

static FT_Library Library() {
    // If starting fails, the exception leaves the variable unset and the next call tries again.
    static FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made)) throw IOException("the font library can't start");
        return made;
    }();
    return library;
}

// Reads what each letter needs. Left to itself the library maps the file, and after some screens all its 20
// MB count as the program's memory.
static FT_Stream Open(const std::string& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    off_t size = file < 0 ? 0 : lseek(file, 0, SEEK_END);
    if (size <= 0) throw IOException("no font at " + path);
    // The face reads through this stream for as long as it lives, so the stream and its file stay
    // open.
    auto* stream = new FT_StreamRec{};
    stream->size = static_cast<unsigned long>(size);
    stream->descriptor.value = file;
    // A count of 0 only asks whether the place is there: 0 says it is.
    stream->read = [](FT_Stream from, unsigned long at, unsigned char* to, unsigned long count) {
        if (count == 0) return static_cast<unsigned long>(at > from->size);
        // A failed read gives -1, which would turn into a huge count if it were not raised to 0.
        ssize_t got = pread(int(from->descriptor.value), to, count, off_t(at));
        return static_cast<unsigned long>(std::max<ssize_t>(got, 0));
    };
    return stream;
}

// English takes its curly quotes and middle dots in the Japanese forms, as the Chinese ones are as wide as a
// Chinese character.
static bool IsJapaneseForm(char32_t character, Language language) {
    bool narrow = character == U'·' || (character >= U'‘' && character <= U'”');
    return language == Language::Japanese || (language == Language::English && narrow);
}

static FT_Face ReadFace(const std::string& path, FT_Long index) {
    FT_Open_Args source{};
    source.flags = FT_OPEN_STREAM;
    source.stream = Open(path);
    FT_Face face = nullptr;
    if (FT_Open_Face(Library(), &source, index, &face)) throw IOException("no font at " + path);
    return face;
}

// One file holds the game's own typeface for all languages: a face for each.
static FT_Face OwnFace(bool japanese, bool bold) {
    // Opened when first asked for, then kept: at most four faces.
    static FT_Face faces[2][2] = {};
    FT_Face& face = faces[japanese][bold];
    if (!face)
        face = ReadFace(
            std::string("/usr/share/fonts/opentype/noto/NotoSansCJK-") + (bold ? "Bold" : "Regular") + ".ttc",
            japanese ? 0 : 3);
    return face;
}

struct AddedFont {
    std::string path;
    FT_Face face;
};
static std::vector<AddedFont>& AddedFonts() {
    static auto& fonts = *new std::vector<AddedFont>;
    return fonts;
}

Font Glyphs::AddFont(const std::string& path) {
    auto& fonts = AddedFonts();
    // Fonts are numbered from 1, as 0 means the game's own typeface; the second file added gets 2.
    // A path that is already known gets its old number again.
    auto known = std::ranges::find(fonts, path, &AddedFont::path);
    auto number = size_t(known - fonts.begin()) + 1;
    if (number > UINT8_MAX) throw IOException("too many fonts for " + path);
    // The face is read before the entry is added, so a file that fails leaves the list as it was.
    if (known == fonts.end()) fonts.push_back({path, ReadFace(path, 0)});
    return {uint8_t(number)};
}

static FT_Face Face(char32_t character, bool japanese, bool bold, uint8_t font) {
    FT_Face added = font ? AddedFonts().at(font - 1u).face : nullptr;
    // Index 0 is FreeType's answer for a letter that the font lacks.
    return added && FT_Get_Char_Index(added, character) ? added : OwnFace(japanese, bold);
}

float Glyphs::Advance(char32_t character, Language language, bool bold, uint8_t font) {
    static std::unordered_map<uint32_t, float> advances;
    bool japanese = IsJapaneseForm(character, language);
    // A code point takes at most 21 bits, so the parts don't overlap: bold from bit 0, Japanese
    // from 1, the character from 2, the font from 23. A bold 'A' (65) in font 1 gives 8388608 +
    // 260 + 1.
    auto [it, isNew] = advances.try_emplace(uint32_t(font) << 23 | uint32_t(character) << 2 |
                                            uint32_t(japanese) << 1 | uint32_t(bold));
    if (isNew) {
        FT_Face face = Face(character, japanese, bold, font);
        // Unscaled, the width is in font units: 500 of 1000 to the em give 0.5.
        FT_Load_Glyph(face, FT_Get_Char_Index(face, character), FT_LOAD_NO_SCALE);
        it->second = float(face->glyph->metrics.horiAdvance) / float(face->units_per_EM);
    }
    return it->second;
}

static hb_font_t* Shaper(FT_Face letters) {
    static auto& shapers = *new std::unordered_map<FT_Face, hb_font_t*>;
    hb_font_t*& shaper = shapers[letters];
    if (!shaper) {
        hb_face_t* face = hb_ft_face_create_referenced(letters);
        // The font holds its own reference to the HarfBuzz face, so the one from creating it can
        // go at once.
        shaper = hb_font_create(face);
        hb_face_destroy(face);
    }
    return shaper;
}

// In font units, set side by side without ligatures.
static int Width(hb_font_t* shaper, std::initializer_list<uint32_t> letters) {
    // A ligature would replace both letters by one shape, and its width would tell nothing of the
    // gap between them.
    static const hb_feature_t features[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END}};
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf32(buffer, letters.begin(), int(letters.size()), 0, -1);
    // Shaping needs a direction and a script; they are taken from the letters.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(shaper, buffer, features, 1);
    unsigned count = 0;
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
    int width = 0;
    for (unsigned i = 0; i < count; ++i) width += positions[i].x_advance;
    hb_buffer_destroy(buffer);
    return width;
}

float Glyphs::Kerning(char32_t left, char32_t right, Language language, bool bold, uint8_t font) {
    // Both letters are below 0x250 from here on and fit into the ten bits that the key below gives
    // each.
    if (left <= ' ' || right <= ' ' || left >= 0x250 || right >= 0x250) return 0;
    static std::unordered_map<uint32_t, float> pairs;
    bool japanese = language == Language::Japanese;
    auto [it, isNew] = pairs.try_emplace(uint32_t(font) << 22 | uint32_t(left) << 12 | uint32_t(right) << 2 |
                                         uint32_t(japanese) << 1 | uint32_t(bold));
    if (isNew) {
        FT_Face face = Face(left, japanese, bold, font);
        // Letters of two fonts have no kerning in common. The new entry is already 0, so the next
        // call finds that answer.
        if (face != Face(right, japanese, bold, font)) return 0;
        hb_font_t* shaper = Shaper(face);
        // If the pair is 1100 units wide and its letters 600 and 550 alone, -50 remain, or -0.05
        // of an em of 1000.
        int units = Width(shaper, {left, right}) - Width(shaper, {left}) - Width(shaper, {right});
        it->second = float(units) / float(hb_face_get_upem(hb_font_get_face(shaper)));
    }
    return it->second;
}

static GlyphPicture Rasterise(const GlyphKey& key) {
    bool japanese = IsJapaneseForm(key.character, key.language);
    FT_Face face = Face(key.character, japanese, key.bold, key.font);
    // Eighths of a pixel become the 64ths that FreeType counts in, and at 72 dpi a point is a
    // pixel: 160 means 20 pixels, passed as 1280.
    FT_Set_Char_Size(face, 0, key.size * 8, 72, 72);
    if (FT_Load_Char(face, key.character, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP)) return {.empty = true};
    // An added font has one face for both weights, so its bold is made by thickening. The game's
    // own typeface has a real bold face and must not be thickened again.
    bool hasOneWeight = key.font && face != OwnFace(japanese, key.bold);
    if (key.bold && hasOneWeight) FT_GlyphSlot_Embolden(face->glyph);
    FT_Glyph glyph = nullptr;
    // Copies the shape out of the face, so the thickening has to come before it.
    if (FT_Get_Glyph(face->glyph, &glyph)) return {.empty = true};
    if (key.outline) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(Library(), &stroker);
        FT_Stroker_Set(stroker, key.outline * 8, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border alone, which gives a filled, larger letter to lie behind the real
        // one. The stroked shape replaces the old glyph, which is freed.
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    // A quarter of a pixel is 16 of FreeType's 64ths.
    FT_Vector shift{key.quarter * 16, 0};
    GlyphPicture picture{.empty = true};
    if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, true)) {
        auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        int width = int(drawn->bitmap.width), height = int(drawn->bitmap.rows);
        if (width && height) {
            // A clear pixel all round lets a turned or growing letter fade out softly.
            Bitmap bitmap(width + 2, height + 2);
            // The coverage goes into all four channels, which makes premultiplied white that any
            // colour can multiply.
            for (int y = 0; y < height; ++y)
                for (int x = 0; x < width; ++x)
                    std::memset(&bitmap.rgba[(size_t(y + 1) * bitmap.width + x + 1) * 4],
                                drawn->bitmap.buffer[y * drawn->bitmap.pitch + x], 4);
            // The clear border moves the corner by one pixel to the left and down: a letter 14
            // high that stands on the base line has its bottom at -1.
            picture = {Atlas::Add(bitmap), drawn->left - 1, drawn->top - height - 1, false};
        }
    }
    // Frees the bitmap, or the outline if drawing failed, since only a success replaces it.
    FT_Done_Glyph(glyph);
    return picture;
}

struct GlyphHash {
    size_t operator()(const GlyphKey& k) const {
        // Large values may overlap here, which costs no more than a collision, as the map still
        // compares whole keys.
        uint64_t bits = uint64_t(k.character) << 40 ^ uint64_t(k.size) << 24 ^ uint64_t(k.outline) << 8 ^
                        uint64_t(k.font) << 16 ^ uint64_t(k.quarter) << 4 ^ uint64_t(k.language) << 1 ^
                        uint64_t(k.bold);
        return size_t(bits * 0x9E3779B97F4A7C15u >> 20);
    }
};

const GlyphPicture& Glyphs::Picture(const GlyphKey& key) {
    static auto& pictures = *new std::unordered_map<GlyphKey, GlyphPicture, GlyphHash>;
    auto [it, isNew] = pictures.try_emplace(key);
    // A picture is drawn again once its slot is gone. An empty one has no slot and stays empty, so
    // spaces and failed letters are not tried each time.
    if (isNew || (!it->second.empty && !it->second.slot.Alive())) it->second = Rasterise(key);
    return it->second;
}
