/*
 * Keeps the buffers in which a world is drawn, one set for each size in use. OfSize finds or makes
 * a canvas; then the caller either draws on the surface itself with this canvas's depth, through
 * BindOn, or calls Bind, draws, and calls Resolve before it reads `result`. Storage for colour and
 * the framebuffers come into being with the first Bind.
 */
#include "engine/render/WorldCanvas.h"

#include <GLES3/gl3.h>

#include "engine/core/Errors.h"
#include "engine/render/Device.h"

static void Allocate(uint32_t buffer, uint32_t format, int samples, int width, int height) {
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, width, height);
}

static uint64_t g_made = 0;

WorldCanvas::WorldCanvas(int width, int height)
    : width(width), height(height), samples(DeviceSamples()), number(++g_made) {
    glGenRenderbuffers(2, buffers);
    Allocate(buffers[1], GL_DEPTH_COMPONENT24, samples, width, height);
}

void WorldCanvas::MakeResult() {
    result = std::make_shared<AtlasPage>(width, height, false);
    glGenFramebuffers(2, framebuffers);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffers[1]);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, result->texture, 0);
    if (samples) {
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffers[0]);
        Allocate(buffers[0], GL_RGBA8, samples, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, buffers[0]);
    }
    // Goes to the framebuffer bound last, which is the one drawn on: framebuffers[0] with samples,
    // framebuffers[1] without.
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, buffers[1]);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        throw InvalidOperationException("the world can't be drawn at this size");
}

void WorldCanvas::Bind() {
    if (!result) MakeResult();
    BindTarget(framebuffers[samples ? 0 : 1]);
    glViewport(0, 0, width, height);
}

bool WorldCanvas::BindOn(Surface& surface) const {
    // All attachments of a framebuffer must have the same number of samples, so multisampled depth
    // can't join a surface without them.
    if (samples) return false;
    surface.Bind();
    GLint framebuffer = 0, kind = GL_NONE;
    glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &framebuffer);
    if (!framebuffer) {  // the window has its own, or none
        glGetFramebufferAttachmentParameteriv(GL_DRAW_FRAMEBUFFER, GL_DEPTH,
                                              GL_FRAMEBUFFER_ATTACHMENT_OBJECT_TYPE, &kind);
    } else if (surface._depth != number) {
        FinishDrawing();  // else the driver keeps the one before for a while
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, buffers[1]);
        surface._depth = number;
    }
    return framebuffer || kind != GL_NONE;
}

void WorldCanvas::Resolve() const {
    if (!samples) return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffers[0]);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffers[1]);
    // The scissor test applies to the blit too: while the caller leaves it on, only that area is
    // copied.
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

WorldCanvas::~WorldCanvas() {
    for (uint32_t framebuffer : framebuffers)
        if (framebuffer) DeleteTarget(framebuffer);
    glDeleteRenderbuffers(2, buffers);
}

// The sizes in use, the latest last: the screen's and those of a few render textures.
WorldCanvas& WorldCanvas::OfSize(int width, int height) {
    static auto& canvases = *new std::vector<std::unique_ptr<WorldCanvas>>;
    auto it = std::find_if(canvases.begin(), canvases.end(), [&](auto& c) {
        // Once DeviceHurries() is true, a canvas with samples no longer matches, and a new one is
        // made.
        return c->width == width && c->height == height && !(c->samples && DeviceHurries());
    });
    if (it == canvases.end()) {
        if (canvases.size() >= 4) canvases.erase(canvases.begin());
        canvases.push_back(std::make_unique<WorldCanvas>(width, height));
    } else {
        // [A, B, C] asked for A becomes [B, C, A], so the one unused for longest stands in front
        // and goes first when there are four.
        std::rotate(it, it + 1, canvases.end());
    }
    constexpr uint64_t kPatience = 60;  // frames
    WorldCanvas& latest = *canvases.back();
    latest.used = Atlas::Frame();
    // A canvas last used in frame 100 goes in frame 161. The latest never goes here, so the
    // reference returned stays good until a later call drops it.
    std::erase_if(canvases, [&](auto& c) { return c->used + kPatience < latest.used; });
    return latest;
}
