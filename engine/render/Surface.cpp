/*
 * Clears surfaces, reads them back and lets a texture be drawn on. Clearing and reading go through
 * the surface's own Bind, which for a texture makes the framebuffer on first use. Colours are kept
 * multiplied by alpha: Clear multiplies, ReadPixels divides again.
 */
#include "engine/render/Surface.h"

#include <GLES3/gl3.h>

#include "engine/core/Errors.h"
#include "engine/render/Device.h"
#include "engine/render/TextureSource.h"

void Surface::Clear(const Color& color) {
    Bind();
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_COLOR_BUFFER_BIT);
}

Image Surface::ReadPixels() {
    Bind();
    Atlas::NextFrame();  // whoever reads has painted to the end
    Image image(_width, _height);
    glReadPixels(0, 0, _width, _height, GL_RGBA, GL_UNSIGNED_BYTE, image.rgba.data());
    size_t row = size_t(_width) * 4;
    // OpenGL gives the lowest row first, so rows trade places to put the top one first; the middle
    // row of an odd height stays.
    for (int y = 0; y < _height / 2; ++y)
        std::swap_ranges(&image.rgba[y * row], &image.rgba[y * row] + row,
                         &image.rgba[(_height - 1 - y) * row]);
    // Alpha 0 can't be divided by and 255 changes nothing. Half the alpha rounds: 64 at alpha 128
    // gives (16320 + 64) / 128 = 128.
    for (size_t i = 0; i < image.rgba.size(); i += 4)
        if (int alpha = image.rgba[i + 3]; alpha > 0 && alpha < 255)
            for (int c = 0; c < 3; ++c)
                image.rgba[i + c] = uint8_t(std::min(255, (image.rgba[i + c] * 255 + alpha / 2) / alpha));
    return image;
}

const std::shared_ptr<AtlasPage>& DrawnSource::Page() {
    if (!_page) {
        _page = std::make_shared<AtlasPage>(int(Size().x), int(Size().y), false);
        // Zeros make the page start transparent; the upload relies on the new page's texture being
        // bound.
        std::vector<uint8_t> clear(size_t(_page->width) * _page->height * 4);
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, _page->width, _page->height, GL_RGBA, GL_UNSIGNED_BYTE,
                        clear.data());
    }
    return _page;
}

RenderTexture::RenderTexture(int width, int height)
    : Surface(width, height), _source(std::make_shared<DrawnSource>(Vec2{float(width), float(height)})) {
    _picture._source = _source;
    _picture._part = {0, 0, float(width), float(height)};
}

RenderTexture::~RenderTexture() {
    if (_framebuffer) DeleteTarget(_framebuffer);
}

void RenderTexture::Bind() {
    UseDevice();
    bool first = !_framebuffer;
    if (first) glGenFramebuffers(1, &_framebuffer);
    BindTarget(_framebuffer);
    glViewport(0, 0, _width, _height);
    if (!first) return;
    // Attaching once is enough, as the source keeps its page once made.
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _source->Page()->texture, 0);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw InvalidOperationException("a texture of " + std::to_string(_width) + " x " +
                                        std::to_string(_height) + " can't be drawn on");
}
