#include "engine/render/Device.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <GLES3/gl3.h>

#include <cstdlib>

#include "engine/core/Errors.h"

static bool g_ready = false, g_hurries = false;

void AdoptDevice() {
    g_ready = true;
    auto* driver = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    g_hurries = driver && std::string_view(driver).find("llvmpipe") != std::string_view::npos;
}

bool DeviceHurries() { return g_hurries; }

int DeviceSamples() {
    if (g_hurries) return 0;
    GLint most = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    return std::min(most, 4);
}

void FinishDrawing() { glFinish(); }

// The software driver draws on all cores while this thread prepares more. But until it has drawn them it
// keeps 200 to 300 bytes of each triangle, and the textures of each target, also deleted ones: and that
// memory until as much is under way again. So it gets its work in runs, and only a few at a time.
static void EndRun() {
    static size_t run = 0;
    static GLsync runs[3] = {};
    run = (run + 1) % std::size(runs);
    GLsync oldest = std::exchange(runs[run], glFenceSync(GL_SYNC_GPU_COMMANDS_COMPLETE, 0));
    glFlush();
    if (!oldest) return;
    glClientWaitSync(oldest, 0, GL_TIMEOUT_IGNORED);
    glDeleteSync(oldest);
}

static uint32_t g_bound = 0;

void BindTarget(uint32_t framebuffer) {
    if (g_hurries && framebuffer != g_bound) EndRun();
    g_bound = framebuffer;
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
}

void DeleteTarget(uint32_t framebuffer) {
    if (framebuffer == g_bound) BindTarget(0);  // the next one made may have the same number
    glDeleteFramebuffers(1, &framebuffer);
}

void CountDrawn(size_t triangles) {
    constexpr size_t kInRun = 10'000;
    static size_t waiting = 0;
    waiting += triangles;
    if (!g_hurries || waiting < kInRun) return;
    waiting = 0;
    EndRun();
}

void BindScreen(int width, int height) {
    BindTarget(0);
    glViewport(0, 0, width, height);
}

void UseDevice() {
    if (g_ready) return;
    // The software driver gives the same picture on every machine.
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", 0);
    EGLDisplay display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    if (!eglInitialize(display, nullptr, nullptr))
        throw IOException("no graphics: Mesa's surfaceless platform is missing");
    eglBindAPI(EGL_OPENGL_ES_API);
    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 0, EGL_NONE};
    EGLContext context = eglCreateContext(display, EGL_NO_CONFIG_KHR, EGL_NO_CONTEXT, version);
    if (!eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context))
        throw IOException("no graphics: OpenGL ES 3 can't be used");
    g_ready = true;
}

static uint32_t Compile(uint32_t kind, const std::string& source) {
    uint32_t shader = glCreateShader(kind);
    std::string text = "#version 300 es\nprecision highp float;\n" + source;
    const char* start = text.c_str();
    glShaderSource(shader, 1, &start, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
        char log[1024] = "";
        glGetShaderInfoLog(shader, sizeof log, nullptr, log);
        throw InvalidOperationException(std::string("a shader doesn't compile: ") + log);
    }
    return shader;
}

uint32_t MakeProgram(const std::string& vertex, const std::string& fragment, std::string_view attributes) {
    uint32_t program = glCreateProgram();
    for (uint32_t kind : {GL_VERTEX_SHADER, GL_FRAGMENT_SHADER}) {
        uint32_t shader = Compile(kind, kind == GL_VERTEX_SHADER ? vertex : fragment);
        glAttachShader(program, shader);
        glDeleteShader(shader);
    }
    for (uint32_t i = 0; !attributes.empty(); ++i) {
        size_t end = std::min(attributes.find(' '), attributes.size());
        glBindAttribLocation(program, i, std::string(attributes.substr(0, end)).c_str());
        attributes.remove_prefix(std::min(end + 1, attributes.size()));
    }
    glLinkProgram(program);
    GLint good = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &good);
    if (!good) throw InvalidOperationException("a shader program doesn't link");
    glReleaseShaderCompiler();  // keeps 10 MB otherwise; there are only a few programs
    return program;
}
