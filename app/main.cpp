// The client as a person starts it, or as a script drives it, with or without a display.
#include <chrono>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <iostream>
#include <sstream>
#include <thread>

#include "engine/audio/AudioMixer.h"
#include "engine/content/Content.h"
#include "engine/content/FolderCatalog.h"
#include "engine/core/Errors.h"
#include "engine/platform/Window.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Script.h"
#include "engine/ui/UIScreen.h"

static const char kHelp[] =
    "client [--script FILE] [--headless] [--size WIDTHxHEIGHT] [--content FOLDER]\n"
    "  --script FILE    drives the client and ends it; - reads standard input\n"
    "  --headless       no window; pictures can still be saved\n"
    "  --size W H       of the window or of the pictures, in pixels\n"
    "  --content DIR    another content folder\n";

struct Options {
    std::string script, content = "content";
    bool headless = false;
    int width = 540, height = 960;
};

static Options Read(int argc, char** argv) {
    Options options;
    auto next = [&](int& i) {
        if (i + 1 >= argc) throw ArgumentException(std::string(argv[i]) + " needs a value");
        return argv[++i];
    };
    for (int i = 1; i < argc; ++i) {
        std::string_view word = argv[i];
        if (word == "--script")
            options.script = next(i);
        else if (word == "--headless")
            options.headless = true;
        else if (word == "--content")
            options.content = next(i);
        else if (word == "--size")
            options.width = std::atoi(next(i)), options.height = std::atoi(next(i));
        else
            throw ArgumentException("unknown option " + std::string(word) + "\n" + kHelp);
    }
    return options;
}

static std::string ReadAll(const std::string& path) {
    std::ostringstream text;
    if (path == "-") return text << std::cin.rdbuf(), text.str();
    std::ifstream file(path);
    if (!file) throw IOException("no such script: " + path);
    return text << file.rdbuf(), text.str();
}

static void Play(const Options& options) {
    Content::AddCatalog(std::make_unique<FolderCatalog>(options.content));
    auto window = Window::Open(
        {.title = "Client", .width = options.width, .height = options.height, .headless = options.headless});
    UIScreen::Attach(window.get());
    if (!options.headless) AudioMixer::OpenDevice();
    Task<> script;
    if (!options.script.empty())
        script = RunScript(ReadAll(options.script), options.script,
                           [](const std::string& text) { std::puts(text.c_str()); });
    using Clock = std::chrono::steady_clock;
    for (auto last = Clock::now(); !UIScreen::CloseRequested() && !(script && script.Completed());) {
        // Without a display nobody waits: each frame counts as a sixtieth of a second.
        auto now = Clock::now();
        Loop::Step(options.headless ? 1.0 / 60
                                    : std::min(std::chrono::duration<double>(now - last).count(), 0.1));
        last = now;
    }
    Loop::Clear();
    AudioMixer::CloseDevice();
    UIScreen::Attach(nullptr);
    if (script && script.Completed()) script.Result();
}

int main(int argc, char** argv) {
    if (argc > 1 && !std::strcmp(argv[1], "--help")) return std::puts(kHelp), 0;
    try {
        Play(Read(argc, argv));
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s\n", e.what());
        return 1;
    }
}
