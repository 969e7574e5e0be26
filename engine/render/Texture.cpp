/*
 * Turns pictures from files or memory into atlas slots at the scales they are shown in.
 * Texture::Decode picks a vector or a pixel source by the first bytes; TextureSource::At then asks
 * the source for a step near the wanted scale, has it make a bitmap at the first use, and keeps
 * the slot until it dies or goes idle. Both kinds of source hand premultiplied bitmaps to Keep.
 * Copies and parts of a Texture share one source, and with it the slots.
 */
#include "engine/render/Texture.h"

#include <librsvg/rsvg.h>

#include <fstream>
#include <sstream>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/render/TextureSource.h"

static constexpr float kMostPixels = 4096;  // of a side, which every device can take

// Steps lie a quarter of an octave apart, counted from `unit`, and the next one up is taken: with
// a unit of 1, a scale of 1.5 gives ceil(2.34 - 0.05) = 3 and so 2^(3/4) = 1.68. The 0.05 lets a
// scale just above a step stay on it.
float NearStep(float scale, float unit) {
    return unit * std::exp2(std::ceil(4 * std::log2(scale / unit) - 0.05f) / 4);
}

const Slot& TextureSource::At(float scale, float unit, bool repeat) {
    float step = Step(std::max(scale, 1e-3f), unit);
    Slot& slot = _slots[{step, repeat}];
    if (slot.Alive()) return slot;
    // A large picture that grows must not keep every size it went through.
    std::erase_if(_slots, [](auto& entry) { return entry.second.page && Atlas::Idle(entry.second.page); });
    // Looked up anew, since the sweep may have erased the entry `slot` refers to. The reference
    // returned can go the same way at a later call, so whoever keeps a slot must copy it.
    return _slots[{step, repeat}] = Make(step, repeat);
}

static Bitmap Premultiplied(const Image& image) {
    Bitmap bitmap(image.width, image.height);
    for (size_t i = 0; i < image.rgba.size(); i += 4) {
        uint32_t alpha = image.rgba[i + 3];
        for (int c = 0; c < 3; ++c) bitmap.rgba[i + c] = uint8_t((image.rgba[i + c] * alpha + 127) / 255);
        bitmap.rgba[i + 3] = uint8_t(alpha);
    }
    return bitmap;
}

// Takes premultiplied values, so that the colour of transparent pixels doesn't bleed into the
// average. The clamp serves sides of one pixel; a longer odd side loses its last row or column: 5
// becomes 2.
static Bitmap Halved(const Bitmap& from) {
    Bitmap to(std::max(1, from.width / 2), std::max(1, from.height / 2));
    for (int y = 0; y < to.height; ++y)
        for (int x = 0; x < to.width; ++x)
            for (int c = 0; c < 4; ++c) {
                auto at = [&](int dx, int dy) {
                    int sx = std::min(2 * x + dx, from.width - 1), sy = std::min(2 * y + dy, from.height - 1);
                    return int(from.rgba[(size_t(sy) * from.width + sx) * 4 + c]);
                };
                to.rgba[(size_t(y) * to.width + x) * 4 + c] =
                    uint8_t((at(0, 0) + at(1, 0) + at(0, 1) + at(1, 1) + 2) / 4);
            }
    return to;
}

static Slot Keep(const Bitmap& bitmap, bool repeat) {
    return repeat ? Atlas::AddRepeating(bitmap) : Atlas::Add(bitmap);
}

namespace {

class PixelSource : public TextureSource {
public:
    explicit PixelSource(Image image)
        : TextureSource({float(image.width), float(image.height)}), _image(std::move(image)) {}
    PixelSource(std::string encoded, Vec2 size) : TextureSource(size), _encoded(std::move(encoded)) {}

protected:
    // Halves only: a picture shown much smaller than it is would flicker.
    float Step(float scale, float) const override {
        // A scale of 0.3 gives ceil(-1.74 - 0.05) = -1, a step of 0.5. It never goes above 1, as a
        // larger bitmap would hold no more detail.
        return std::exp2(std::ceil(std::log2(std::min(scale, 1.0f)) - 0.05f));
    }
    Slot Make(float step, bool repeat) override {
        Bitmap bitmap = Premultiplied(Pixels());
        // `step` doubles with each halving until it is back at 1, so 0.25 takes two. The loop also
        // ends at a single pixel.
        for (; step < 0.75f && bitmap.width + bitmap.height > 2; step *= 2) bitmap = Halved(bitmap);
        return Keep(bitmap, repeat);
    }

private:
    // A file that is damaged inside must not end the frame that shows it.
    Image Pixels() const try {
        return _encoded.empty() ? _image : Image::Decode(_encoded);
    } catch (const IOException& failure) {
        LogError(failure.Message());
        return Image(1, 1);
    }

    std::string _encoded;
    Image _image;
};

class VectorSource : public TextureSource {
public:
    VectorSource(RsvgHandle* handle, Vec2 size) : TextureSource(size), _handle(handle) {}
    ~VectorSource() override { g_object_unref(_handle); }

protected:
    // The cap keeps the longer side within kMostPixels: a picture of 100 by 50 units goes no
    // further than a step of 40.96.
    float Step(float scale, float unit) const override {
        return std::min(NearStep(scale, unit), kMostPixels / std::max(Size().x, Size().y));
    }
    Slot Make(float step, bool repeat) override;

private:
    RsvgHandle* _handle;
};

}  // namespace

Slot VectorSource::Make(float step, bool repeat) {
    int width = std::max(1, int(std::lround(Size().x * step))),
        height = std::max(1, int(std::lround(Size().y * step)));
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height);
    cairo_t* cairo = cairo_create(surface);
    // Drawn out to whole pixels: in proportion, a side would end within one, and shine through there.
    cairo_scale(cairo, width / Size().x, height / Size().y);
    RsvgRectangle area{0, 0, Size().x, Size().y};
    rsvg_handle_render_document(_handle, cairo, &area, nullptr);
    cairo_destroy(cairo);
    cairo_surface_flush(surface);
    Bitmap bitmap(width, height);
    for (int y = 0; y < height; ++y) {
        // Cairo keeps a pixel as one 32-bit number with alpha on top, so reading whole numbers
        // works in either byte order: 0x80400000 becomes 64, 0, 0, 128. Rows can be longer than
        // the width, hence the stride.
        auto* row = reinterpret_cast<const uint32_t*>(cairo_image_surface_get_data(surface) +
                                                      size_t(y) * cairo_image_surface_get_stride(surface));
        for (int x = 0; x < width; ++x) {  // already premultiplied
            uint8_t* p = &bitmap.rgba[(size_t(y) * width + x) * 4];
            p[0] = uint8_t(row[x] >> 16), p[1] = uint8_t(row[x] >> 8), p[2] = uint8_t(row[x]),
            p[3] = uint8_t(row[x] >> 24);
        }
    }
    cairo_surface_destroy(surface);
    return Keep(bitmap, repeat);
}

static std::shared_ptr<TextureSource> OpenVector(const std::string& bytes) {
    GError* error = nullptr;
    RsvgHandle* handle =
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(bytes.data()), bytes.size(), &error);
    if (!handle) {
        std::string reason = error->message;
        g_error_free(error);
        throw IOException("not a picture: " + reason);
    }
    gdouble width = 0, height = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(handle, &width, &height)) {
        gboolean hasWidth, hasHeight, hasBox;
        RsvgLength w, h;
        RsvgRectangle box{0, 0, 100, 100};
        rsvg_handle_get_intrinsic_dimensions(handle, &hasWidth, &w, &hasHeight, &h, &hasBox, &box);
        width = box.width, height = box.height;
    }
    return std::make_shared<VectorSource>(handle, Vec2{float(width), float(height)});
}

// The size stands at the start of a PNG file that is whole; anything else is decoded to learn it.
static std::shared_ptr<TextureSource> OpenPixels(std::string bytes) {
    // 45 bytes are the least a PNG can have: 8 of signature, 25 for IHDR and 12 for IEND, whose
    // name starts 8 bytes before the end.
    if (bytes.size() < 45 || !bytes.starts_with("\x89PNG\r\n\x1a\n") ||
        bytes.substr(bytes.size() - 8, 4) != "IEND")
        return std::make_shared<PixelSource>(Image::Decode(bytes));
    // Big-endian, as PNG writes it: 00 00 02 00 is 512. Width and height follow the signature and
    // the length and name of IHDR, at 16 and 20.
    auto number = [&](size_t at) {
        uint32_t value = 0;
        for (size_t i = at; i < at + 4; ++i) value = value << 8 | uint8_t(bytes[i]);
        return float(value);
    };
    Vec2 size{number(16), number(20)};
    return std::make_shared<PixelSource>(std::move(bytes), size);
}

Texture::Texture(Image image) : _source(std::make_shared<PixelSource>(std::move(image))) {
    _part = {0, 0, _source->Size().x, _source->Size().y};
}

Texture Texture::Decode(std::string bytes) {
    // Blanks and a byte order mark may come before the first '<' of an SVG; neither PNG nor JPEG
    // starts with that character.
    size_t start = bytes.find_first_not_of(" \t\r\n\xEF\xBB\xBF");
    Texture texture;
    texture._source =
        start != bytes.npos && bytes[start] == '<' ? OpenVector(bytes) : OpenPixels(std::move(bytes));
    texture._part = {0, 0, texture._source->Size().x, texture._source->Size().y};
    return texture;
}

Texture Texture::Load(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw IOException("no picture at " + path);
    std::stringstream bytes;
    bytes << file.rdbuf();
    try {
        return Decode(std::move(bytes).str());
    } catch (const IOException& failure) {
        throw IOException(path + ": " + failure.Message());
    }
}

Texture Texture::Part(const Rect& pixels) const {
    Texture part = *this;
    // Relative to this part, so parts can be taken of parts: one at x 10 of a part at x 5 starts
    // at 15 in the picture. Nothing is clipped.
    part._part = {_part.x + pixels.x, _part.y + pixels.y, pixels.width, pixels.height};
    return part;
}
