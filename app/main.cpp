// The client as a person starts it, or as a script drives it, with or without a display.
#include <chrono>
#include <cstdio>
#include <filesystem>
#include <iostream>
#include <optional>
#include <thread>

#include "account/StartMainPage.h"
#include "account/settings/WebPages.h"
#include "app/FeatureSystems.h"
#include "app/PageRegistry.h"
#include "battle/BattleSetting.h"
#include "battle/fighters/KivoCommon.h"
#include "data/KivoGameDataController.h"
#include "engine/audio/AudioMixer.h"
#include "engine/content/FolderCatalog.h"
#include "engine/content/ReadFile.h"
#include "engine/content/Scenes.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/platform/Device.h"
#include "engine/platform/ErrorLog.h"
#include "engine/platform/Files.h"
#include "engine/platform/Memory.h"
#include "engine/platform/StoredSettings.h"
#include "engine/platform/Window.h"
#include "engine/render/Atlas.h"
#include "engine/render/Device.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Script.h"
#include "engine/ui/UIScreen.h"
#include "framework/DesktopWindow.h"
#include "framework/content/RemoteCatalog.h"
#include "framework/ui/UIManager.h"
#include "server/LocalSide.h"
#include "server/Rounds.h"
#include "shell/GameSetting.h"
#include "shell/Services.h"
#include "story/guide/GuidebookAsset.h"
#include "story/help/SystemInstructionPop.h"

using Zavel::UI::UIManager;

static const char kHelp[] =
    "client [options]\n"
    "  --script FILE       drives the client and ends it; - reads standard input\n"
    "  --headless          no window; pictures can still be saved\n"
    "  --size WIDTH HEIGHT of the window or of the pictures, in pixels\n"
    "  --data FOLDER       another player's folder, as on another device\n"
    "  --server PORT URL   a game server's port and its web side, in place of the client's own\n"
    "  --preview           without the game, for scripts that show single screens\n"
    "F11 switches between the window and the full screen.";

struct Options {
    std::string script, data, webAddress;
    int serverPort = 0;
    bool headless = false, preview = false, sized = false;
    int width = 540, height = 960;
};

static Options Read(int argc, char** argv) {
    Options options;
    int i = 1;
    auto next = [&] {
        if (i + 1 >= argc) throw ArgumentException(std::string(argv[i]) + " needs more");
        return argv[++i];
    };
    for (; i < argc; ++i) {
        std::string_view word = argv[i];
        if (word == "--script")
            options.script = next();
        else if (word == "--headless")
            options.headless = true;
        else if (word == "--preview")
            options.preview = true;
        else if (word == "--data")
            options.data = next();
        else if (word == "--size")
            options.sized = true, options.width = std::atoi(next()), options.height = std::atoi(next());
        else if (word == "--server")
            options.serverPort = std::atoi(next()), options.webAddress = next();
        else
            throw ArgumentException("unknown option " + std::string(word) + "\n" + kHelp);
    }
    if (!options.webAddress.empty() && !options.webAddress.ends_with('/')) options.webAddress += '/';
    return options;
}

static std::string ReadScript(const std::string& path) {
    return path == "-" ? std::string(std::istreambuf_iterator<char>(std::cin), {}) : ReadFile(path);
}

// What has kept the game from starting; the player hears of it as soon as there is something to show it on.
static std::exception_ptr g_failure;

static void Attempt(const std::function<void()>& step) {
    try {
        step();
    } catch (...) {
        if (!g_failure) g_failure = std::current_exception();
    }
}

static void RegisterPagesUnlessFailed(UIManager& pages) {
    if (g_failure) std::rethrow_exception(g_failure);
    RegisterPages(pages);
}

// Saves that couldn't be read: the text that says so, and where they were put aside.
static std::vector<std::pair<int, std::string>> g_unread;

static void Tell(std::string content) {
    constexpr int kTitle = 125, kConfirm = 9903;
    GameApplication::Instance()->OpenLocalMessage(
        {.title = Text(kTitle), .content = std::move(content), .button1 = Text(kConfirm)});
}

static Task<> OpenStartPage() {
    co_await StartMainPage::Open();
    std::string content;
    for (const auto& [text, place] : g_unread)
        content += (content.empty() ? "" : "\n\n") + Format(Text(text), place);
    if (!content.empty()) Tell(content);
}

// Settings change at any moment, also while the game starts or ends and there is nobody to tell.
static void TellUnsaved(const StorageException& failure) {
    try {
        Tell(StorageText(failure));
    } catch (const std::exception& e) {
        LogError(std::string("unsaved settings: ") + e.what());
    }
}

static void OpenSettings() {
    constexpr int kUnreadable = 61351, kRestored = 61353;
    if (auto trouble = StoredSettings::Open(PersistentFolder() + "/settings.json"))
        g_unread.emplace_back(trouble.restored ? kRestored : kUnreadable, trouble.aside);
}

static std::unique_ptr<LocalSide> StartServer(const std::string& published) {
    constexpr int kSpoilt = 60001, kNewer = 61350, kRestored = 61354, kLost = 61355;
    const std::string players = PersistentFolder() + "/Server";
    KeepPrivate(players);
    auto side = std::make_unique<LocalSide>(players, published);
    const SaveTrouble& trouble = side->trouble;
    if (trouble.restored)
        g_unread.emplace_back(kRestored, trouble.aside);
    else if (!trouble.aside.empty())
        g_unread.emplace_back(trouble.newer ? kNewer : kSpoilt, trouble.aside);
    if (trouble.lost) g_unread.emplace_back(kLost, "");
    GameApplication::ServerPort = side->game.Port();
    GameApplication::ServerFolder = players;
    KivoGameDataController::ContentAddress = side->web.Url("/");
    return side;
}

// The game with its own server, unless there is another.
static std::unique_ptr<LocalSide> StartGame(const Options& options) {
    std::string published = std::filesystem::canonical("/proc/self/exe").parent_path() / "published";
    SetShippedFolder(published + "/shipped");
    GameApplication::ServerPort = options.serverPort;
    KivoGameDataController::ContentAddress = options.webAddress;
    GameApplication::Parts = {&RegisterPagesUnlessFailed, &AddFeatureSystems, &OpenStartPage};
    UIBase::ShowInstruction = &SystemInstructionPop::ShowOnce;
    StoredSettings::TellUnsaved(&TellUnsaved);
    std::unique_ptr<LocalSide> side;
    if (!g_failure)
        Attempt([&] {
            if (!options.serverPort) {
                side = StartServer(published);
                KivoGameDataController::BeforeQuestions = [rounds = Rounds()](auto& tables) mutable {
                    rounds.Show(tables, GameSetting::CurrentTime());
                };
            }
            WebPages::PolicySite = KivoGameDataController::ContentAddress + "policies/";
            Content::AddCatalog(std::make_unique<Zavel::RemoteCatalog>(
                KivoGameDataController::ContentAddress + kProgramVersion + "/Packages",
                PersistentFolder() + "/Packages", ReadFile(ShippedFolder() + "/CatalogData_PubilcKey.xml")));
        });
    LoadScene("First");
    return side;
}

static bool g_hurry = false, g_draw = false;

// As in a window, but without one: that draws only when somebody asks for a picture.
static void StepAndDraw(double seconds) {
    Loop::Step(seconds);
    UIScreen::DrawOn(UIScreen::Attached()->Screen());
    FinishDrawing();
    Atlas::NextFrame();
}

// How long frames take that are drawn one after the other.
class FrameMeter {
public:
    explicit FrameMeter(int frames) : _frames(frames), _left(frames) { AdoptDevice(); }
    bool Running() const { return _left > 0; }
    void Step() {
        if (_left == _frames) _begun = {};
        StepAndDraw(1.0 / 60);
        if (--_left > 0) return;
        Times now;
        std::printf("%.1f ms a frame, of the processors %.1f ms in this thread and %.1f ms in others\n",
                    (now.clock - _begun.clock) / _frames, (now.thread - _begun.thread) / _frames,
                    (now.all - now.thread - _begun.all + _begun.thread) / _frames);
    }

private:
    static double Now(clockid_t clock) {
        timespec time;
        clock_gettime(clock, &time);
        return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
    }
    struct Times {
        double clock = Now(CLOCK_MONOTONIC), thread = Now(CLOCK_THREAD_CPUTIME_ID),
               all = Now(CLOCK_PROCESS_CPUTIME_ID);
    };
    int _frames, _left;
    Times _begun;
};
static std::optional<FrameMeter> g_meter;

// What scripts can do beside what a person can:
//     battle 6 1      # begins a battle: its stage and its kind (battle/BattleSetting.h)
//     scene 006_Story # another scene, by way of the loading page
//     stage 31        # how far the player has come, on this side only
//     open Page_Map MoveToNextSmallIsland # a panel, with a message if it needs one
//     debug values on # what a battle's first fighter can do; also "enemy", "scope" and "harm" (KivoCommon.h)
//     hurry on        # time runs as fast as the machine can, until "hurry off"
//     lesson Guidebook_stage11 # tries a lesson out, over the screens that it needs
//     language 3      # as players choose it in the settings (GameSetting::LanguageType)
//     call OpenSortPop # what a button does, on every panel that has that operation
//     close Pop_Tip   # if it is there
//     midnight        # the game's day turns within a second
//     home            # closes all that lies over the home page
//     say "Page_Shop" # prints it
//     draw on         # frames are drawn, and follow each other, as in a window, until "draw off"
//     measure 100     # prints what a frame takes, drawn as in a window, once so many are drawn
//     memory          # prints how much of the machine's the program has
//     fault "lost 20106" # makes the game's own server fail (server/main.cpp)
static void AddCommands(LocalSide* side) {
    if (side)
        AddScriptCommand("fault", [side](const std::vector<std::string>& words) {
            side->game.SetFault(GameServer::ReadFault(words.at(1)).value());
        });
    AddScriptCommand("battle", [](const std::vector<std::string>& words) {
        GameApplication::Instance()->StartBattle(std::stoi(words.at(1)),
                                                 BattleSetting::BattleType(std::stoi(words.at(2))));
    });
    AddScriptCommand("scene", [](const std::vector<std::string>& words) {
        GameApplication::Instance()->LoadingScene(words.at(1), true, false);
    });
    AddScriptCommand("lesson", [](const std::vector<std::string>& words) {
        Content::Get<GuidebookAsset>(words.at(1))->OpenGuidebook();
    });
    AddScriptCommand("language", [](const std::vector<std::string>& words) {
        GameSetting::SetGameLanguage(GameSetting::LanguageType(std::stoi(words.at(1))));
    });
    AddScriptCommand("call", [](const std::vector<std::string>& words) {
        UIManager::Instance()->SendPanels(words.at(1));
    });
    AddScriptCommand(
        "stage", [](const std::vector<std::string>& words) { User().SetGameStage(std::stoi(words.at(1))); });
    AddScriptCommand("open", [](const std::vector<std::string>& words) {
        UIManager::Instance()->OpenPanelAsync(words.at(1), [words](UIBase& panel) {
            if (words.size() > 2) panel.ReceiveMessage({words[2]});
        });
    });
    AddScriptCommand("close", [](const std::vector<std::string>& words) {
        if (auto panel = UIManager::Instance()->GetSceneUI(words.at(1)))
            UIManager::Instance()->CloseUI(*panel, true);
    });
    AddScriptCommand("home", [](const std::vector<std::string>&) {
        UIManager& panels = *UIManager::Instance();
        for (auto stack = panels.Stack(); !stack.empty(); stack.pop_back())
            if (stack.back() && stack.back() != panels.MainPage()) panels.CloseUI(*stack.back(), true);
    });
    AddScriptCommand("midnight", [](const std::vector<std::string>&) {
        DateTime midnight = GameSetting::CurrentTime().Date() + TimeSpan::FromDays(1);
        GameSetting::TimeOffset = midnight - DateTime::Now();
        User().LoginTime = midnight - TimeSpan::FromSeconds(1);  // noon has been there already
    });
    AddScriptCommand("debug", [](const std::vector<std::string>& words) {
        static const std::map<std::string, bool*> kSwitches = {{"values", &KivoCommon::_ShowValues},
                                                               {"enemy", &KivoCommon::_ShowEnemyValues},
                                                               {"scope", &KivoCommon::_ShowScope},
                                                               {"harm", &KivoCommon::_HPReduce}};
        *kSwitches.at(words.at(1)) = words.at(2) == "on";
    });
    AddScriptCommand("say", [](const std::vector<std::string>& words) { std::puts(words.at(1).c_str()); });
    AddScriptCommand("hurry", [](const std::vector<std::string>& words) { g_hurry = words.at(1) == "on"; });
    AddScriptCommand("draw", [](const std::vector<std::string>& words) {
        g_draw = words.at(1) == "on";
        UseDevice();
        AdoptDevice();
    });
    AddScriptCommand("memory",
                     [](const std::vector<std::string>&) { std::printf("%.0f MB\n", ResidentMegabytes()); });
    AddScriptCommand("measure",
                     [](const std::vector<std::string>& words) { g_meter.emplace(std::stoi(words.at(1))); });
}

static void RunFrames(bool headless, const std::function<bool()>& go) {
    using namespace std::chrono;
    constexpr double kHurriedFrame = 0.04;  // battles keep up with frames of this length
    for (auto last = steady_clock::now(); go();) {
        if (g_meter && g_meter->Running()) {
            g_meter->Step();
            last = steady_clock::now();
            continue;
        }
        auto now = steady_clock::now();
        double frame = g_hurry ? kHurriedFrame : std::min(duration<double>(now - last).count(), 0.1);
        g_draw ? StepAndDraw(frame) : Loop::Step(frame);
        last = now;
        // A window sets the pace (FrameRate.h); without one this does.
        constexpr int kDrawn = 60, kUnseen = 200;  // a second
        if (headless && !g_hurry)
            std::this_thread::sleep_until(now + microseconds(1'000'000 / (g_draw ? kDrawn : kUnseen)));
    }
}

// A script finds the window as large as it expects, and a preview, which may run beside the game, doesn't
// write to its settings.
static std::unique_ptr<Window> OpenWindow(const Options& options) {
    bool played = options.script.empty() && !options.preview;
    try {
        return Window::Open({.title = "The Giant's Picnic",
                             .width = options.width,
                             .height = options.height,
                             .headless = options.headless,
                             .asLeft = played && !options.sized});
    } catch (const IOException& e) {
        throw IOException(e.Message() + "\nWithout a display, --headless lets a script play: see --help.");
    }
}

static void Play(const Options& options) {
    const std::string folder = options.data.empty() ? PersistentFolder() : options.data;
    ActForOwnerOf(folder);
    SetPersistentFolder(folder);
    if (!options.preview) Attempt([] { OccupyFolder(PersistentFolder()); });
    Attempt(&OpenSettings);
    struct AtTheEnd {
        ~AtTheEnd() { StoredSettings::Save(); }
    } saves;
    WriteErrorLog();
    // The monsters' pictures, which the build takes, lie beside the program.
    auto icons = std::filesystem::canonical("/proc/self/exe").parent_path() / "icons";
    if (std::filesystem::exists(icons)) Content::AddCatalog(std::make_unique<FolderCatalog>(icons));
    Content::AddCatalog(std::make_unique<FolderCatalog>(ContentFolder()));
    KeepWhole(ReadFile(ContentFolder() + "/words.txt"));
    auto window = OpenWindow(options);
    UIScreen::Attach(window.get());
    if (!options.headless) {
        AudioMixer::OpenDevice();
        DesktopWindow::Keep(*window);
    }
    std::unique_ptr<LocalSide> side;
    if (!options.preview) side = StartGame(options);
    AddCommands(side.get());
    Task<> script;
    std::setvbuf(stdout, nullptr, _IOLBF, 0);  // whoever runs a script reads along
    if (!options.script.empty())
        script = RunScript(ReadScript(options.script), options.script,
                           [](const std::string& text) { std::puts(text.c_str()); });
    RunFrames(options.headless,
              [&] { return !UIScreen::CloseRequested() && !(script && script.Completed()); });
    Loop::Clear();
    AudioMixer::CloseDevice();
    UIScreen::Attach(nullptr);
    if (script && script.Completed()) script.Result();
}

int main(int argc, char** argv) {
    GiveFreedMemoryBack();
    if (argc > 1 && std::string_view(argv[1]) == "--help") return std::puts(kHelp), 0;
    try {
        Play(Read(argc, argv));
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s\n", e.what());
        return 1;
    }
}
