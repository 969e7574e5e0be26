/*
 * Plays a text script against the running scene, one line after another. Each line is split into
 * words, and the first word picks a command, from those the program added or else from a fixed
 * table. Commands look up shown objects by name, path or text, wait over frames until these are
 * ready, and feed input events to UIPointer. Everything runs as coroutines, so a script only moves
 * on while someone steps the frames. The words of the current line are shared by all commands of a
 * run, while added commands are shared by all runs.
 */
#include "engine/ui/Script.h"

#include <cstdio>

#include "engine/core/Patience.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScreenFaults.h"
#include "engine/ui/UICanvas.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UIScreen.h"
#include "engine/world/Collider.h"

namespace {

constexpr int64_t kPatience = 10'000;  // milliseconds, however fast the game goes

using OwnCommand = std::function<Task<>(std::vector<std::string>)>;
// Made at first use, so a command can be added while the globals of other source files are still
// being set up.
std::unordered_map<std::string, OwnCommand>& OwnCommands() {
    static std::unordered_map<std::string, OwnCommand> commands;
    return commands;
}

// ---------------------------------------------------------------- finding what a script names

// Panels are copies: "BlockListPop(Clone)" is found as BlockListPop.
bool IsNamed(const SceneObject& object, std::string_view name) {
    std::string_view own = object.Name();
    if (own == name || (own.starts_with(name) && own.substr(name.size()) == "(Clone)")) return true;
    Ref<UIText> text = object.Get<UIText>();
    // The whole text must match, once its marks are gone; a part of it is not enough.
    return text && WithoutMarks(text->Text()) == name;
}

// Each step of the path lies somewhere below the one before it.
bool IsAt(const SceneObject& object, std::string_view path) {
    // Works from the end: the last step must name the object itself, the rest must fit one of the
    // objects above it. "A/B" also finds a B inside an X inside A, because every parent is tried
    // in turn.
    size_t slash = path.rfind('/');
    if (!IsNamed(object, slash == path.npos ? path : path.substr(slash + 1))) return false;
    if (slash == path.npos) return true;
    for (auto above = object.Parent(); above; above = above->Parent())
        if (IsAt(*above, path.substr(0, slash))) return true;
    return false;
}

void VisitShown(const std::function<void(SceneObject&)>& visit) {
    for (const auto& root : Loop::Roots())
        root->Visit([&](SceneObject& object) {
            if (object.IsActive()) visit(object);
        });
}

Ref<SceneObject> FindShown(std::string path) {
    int number = 1;
    // "_slot#2" gives number 2 and path "_slot". A # at the very end stays part of the name.
    if (size_t hash = path.rfind('#'); hash != path.npos && hash + 1 < path.size()) {
        number = FieldText<int>::Parse(std::string_view(path).substr(hash + 1));
        path.resize(hash);
    }
    Ref<SceneObject> found;
    VisitShown([&](SceneObject& object) {
        // The order of the tests matters: only a match counts down. With #2 the first match leaves
        // 1, the second leaves 0 and is taken; after that the visit runs on without effect.
        if (!found && IsAt(object, path) && --number == 0) found = object;
    });
    return found;
}

std::string PathOf(const SceneObject& object) {
    auto parent = object.Parent();
    return parent ? PathOf(*parent) + "/" + object.Name() : object.Name();
}

// ---------------------------------------------------------------- the commands

class ScriptRun {
public:
    ScriptRun(std::string file, std::function<void(const std::string&)> print)
        : _file(std::move(file)), _print(std::move(print)) {}

    // Blank lines and comments are counted too, so that the number in a message fits the file. A
    // last line without a line break works as well, since erase stops at the end of the text.
    Task<> Run(std::string text) {
        while (!text.empty()) {
            ++_line;
            std::string line = text.substr(0, text.find('\n'));
            text.erase(0, line.size() + 1);
            if (_words = Split(line); !_words.empty()) co_await Do();
        }
    }

private:
    [[noreturn]] void Fail(const std::string& problem) const {
        throw InvalidOperationException(_file + ":" + std::to_string(_line) + ": " + problem);
    }

    // At spaces outside quotes; quotes go, and a # that begins a word begins a comment.
    static std::vector<std::string> Split(const std::string& line) {
        // A quote opens a word but its closing does not end it: "Team"/_slot#2 becomes the single
        // word Team/_slot#2. A pair of quotes with nothing between gives an empty word, which
        // expect can use.
        std::vector<std::string> words;
        bool quoted = false, open = false;
        for (char c : line) {
            if (c == '"') {
                quoted = !quoted;
                if (!open) words.emplace_back();
                open = true;
            } else if ((c == ' ' || c == '\t' || c == '\r') && !quoted) {
                open = false;
            } else {
                // Only a # outside quotes with no word open starts a comment, so the one in
                // _slot#2 is kept.
                if (!open && c == '#' && !quoted) break;
                if (!open) words.emplace_back();
                open = true;
                words.back() += c;
            }
        }
        return words;
    }

    // Run calls a command only when there is at least one word, so the message can rely on the
    // first.
    const std::string& Word(size_t index) const {
        if (index >= _words.size()) Fail("\"" + _words[0] + "\" needs more words");
        return _words[index];
    }
    float Number(size_t index) const { return FieldText<float>::Parse(Word(index)); }

    // Not a coroutine itself: it hands the task of the chosen command to Run, which awaits it
    // before reading the next line.
    Task<> Do() {
        static const std::unordered_map<std::string, Task<> (ScriptRun::*)()> commands = {
            {"tap", &ScriptRun::Tap},       {"type", &ScriptRun::Type},
            {"key", &ScriptRun::Key},       {"drag", &ScriptRun::Drag},
            {"wheel", &ScriptRun::Wheel},   {"size", &ScriptRun::Size},
            {"wait", &ScriptRun::Wait},     {"print", &ScriptRun::Print},
            {"expect", &ScriptRun::Expect}, {"picture", &ScriptRun::TakePicture},
            {"show", &ScriptRun::Show},     {"draft", &ScriptRun::Draft},
            {"faults", &ScriptRun::Faults},
        };
        auto command = commands.find(_words[0]);
        // Added commands come first, so one with the name of a built-in command takes its place.
        if (auto own = OwnCommands().find(_words[0]); own != OwnCommands().end()) return RunOwn(own->second);
        if (command == commands.end()) Fail("there is no command \"" + _words[0] + "\"");
        return (this->*command->second)();
    }

    // Takes its function by value: the copy lives as long as this task, even if the command is
    // added anew meanwhile. Whatever it throws is raised again with the script's file and line.
    Task<> RunOwn(OwnCommand run) {
        try {
            co_await run(_words);
        } catch (const std::exception& e) {
            Fail("\"" + _words[0] + "\": " + e.what());
        }
    }

    // Waits until something comes true; false when it takes too long.
    Task<bool> Until(std::function<bool()> done) {
        // The condition is tested before the patience, so what is already true costs no frame, and
        // after each frame it gets one more chance before time can run out.
        for (Patience patience(kPatience); !done();) {
            if (patience.Over()) co_return false;
            co_await NextFrameTask();
        }
        co_return true;
    }

    Task<Ref<SceneObject>> Find(std::string name) {
        bool found = co_await Until([&] { return bool(FindShown(name)); });
        if (!found) Fail("nothing shown is called " + name + "; there is\n" + VisibleTree());
        co_return FindShown(name);
    }

    // None for a thing of the world.
    static const UIRect* WidgetOf(const SceneObject& object) {
        // A rect without a canvas counts as a thing of the world, too.
        const UIRect* rect = UIRect::Of(object);
        return rect && rect->Canvas() ? rect : nullptr;
    }

    // Where an object shows on the screen: the middle of a widget, or of a thing of the world.
    static Vec2 PointOf(const SceneObject& object) {
        if (const UIRect* rect = WidgetOf(object)) return rect->LocalToScreen(rect->LocalRect().Center());
        Ref<Camera> camera = Camera::Main();
        Ref<Collider> shape = object.Get<Collider>();
        if (!camera) throw InvalidOperationException("there is no camera that shows " + object.Name());
        // Without a collider the object's own position has to do, which need not be its visible
        // middle.
        Vec3 point = camera->WorldToScreen(shape ? shape->WorldBounds().Center() : object.WorldPosition());
        return {point.x, point.y};
    }

    // The place of what the first word names, when a pointer reaches it there and it stands still: popups
    // find their size only in the frame after the first.
    Task<Vec2> FindPoint() {
        constexpr float kStill = 2;  // pixels a frame
        Ref<SceneObject> object = co_await Find(Word(1));
        Ref<SceneObject> hit;
        Vec2 last;
        bool reached = co_await Until([&] {
            // The object may be destroyed during the wait. That ends the wait at once, and the
            // check below reports it.
            if (!object) return true;
            // Compares with the place at the previous check: a popup that went from x 100 to 110
            // is still moving, one that then reaches 111 is still enough.
            Vec2 before = std::exchange(last, PointOf(*object));
            hit = UICanvas::Hit(last);
            // Things of the world need only be free of widgets at that point; they may be moving.
            if (!WidgetOf(*object)) return !hit;
            if ((last - before).Length() > kStill || !UIPointer::TakesTap(last)) return false;
            // Either way round is right: a tap on a button may hit the label inside it, and a
            // script may name the label while the button around it takes the hit.
            return hit && (hit->IsWithin(*object) || object->IsWithin(*hit));
        });
        if (!object) Fail(Word(1) + " went away");
        if (!reached)
            Fail(Word(1) + (hit ? " is covered by " + PathOf(*hit) : std::string(" takes no taps")));
        co_return PointOf(*object);
    }

    // A frame passes after each event, so a press and its release never fall into the same one.
    Task<> Feed(InputEvent event) {
        UIPointer::Feed(std::move(event));
        co_await NextFrameTask();
    }

    // Moves the pointer there until the place is the same in two rounds running, ten rounds at
    // most. With places A, B, B, B the first round resets the count and the third ends the loop.
    // Further taps go to the same point without a new search.
    Task<> Tap() {
        Vec2 point = co_await FindPoint();
        // What has just opened finds its place within its first frames.
        for (int frame = 0, still = 0; frame < 10 && still < 2; ++frame) {
            co_await Feed({.kind = InputKind::PointerMove, .position = point});
            Vec2 now = co_await FindPoint();
            still = now == point ? still + 1 : 0;
            point = now;
        }
        int times = _words.size() > 2 ? int(Number(2)) : 1;
        for (int i = 0; i < times; ++i) {
            if (i > 0) co_await Pause(0.1);
            co_await Feed({.kind = InputKind::PointerDown, .position = point});
            co_await Feed({.kind = InputKind::PointerUp, .position = point});
        }
    }

    // Goes by the real clock and ends with the first frame after that time; zero seconds take no
    // frame.
    static Task<> Pause(double seconds) {
        for (double end = Clock::RealTime() + seconds; Clock::RealTime() < end;) co_await NextFrameTask();
    }

    // Not a coroutine: the selection is checked right at the call, and the text goes in as one
    // event.
    Task<> Type() {
        if (!UIPointer::Selected() || !UIPointer::Selected()->Get<UIInput>())
            Fail("no text field is selected");
        return Feed({.kind = InputKind::Text, .text = Word(1)});
    }

    Task<> Key() {
        co_await Feed({.kind = InputKind::KeyDown, .text = Word(1)});
        co_await Feed({.kind = InputKind::KeyUp, .text = Word(1)});
    }

    Task<> Drag() {
        Vec2 from = co_await FindPoint();
        const UIRect& rect = *UIRect::Of(*FindShown(Word(1)));
        // Taking away the place of the origin leaves only the offset, turned into pixels: at 2
        // pixels a unit, 0,-400 becomes a way 800 pixels long.
        Vec2 way = rect.LocalToScreen(FieldText<Vec2>::Parse(Word(2))) - rect.LocalToScreen({});
        float seconds = _words.size() > 3 ? Number(3) : 0.3f;
        co_await Feed({.kind = InputKind::PointerDown, .position = from});
        for (double start = Clock::RealTime(), part = 0; part < 1;) {
            // The share of the way follows real time, not the number of frames: 0.15 of 0.3
            // seconds is half. Cut off at 1, so the last move lands exactly where the pointer is
            // released.
            part = std::min(1.0, (Clock::RealTime() - start) / seconds);
            co_await Feed({.kind = InputKind::PointerMove, .position = from + way * float(part)});
        }
        co_await Feed({.kind = InputKind::PointerUp, .position = from + way});
    }

    Task<> Wheel() {
        Vec2 point = co_await FindPoint();
        co_await Feed({.kind = InputKind::Wheel, .position = point, .wheel = {0, Number(2)}});
    }

    Task<> Size() {
        UsedWindow().Resize(int(Number(1)), int(Number(2)));
        co_await NextFrameTask();
    }

    Task<> Wait() {
        // The reference stays good across frames, because the words change only once the command
        // has ended. A word of digits and dots is always a time, so a text such as "15" cannot be
        // waited for by itself.
        const std::string& what = Word(1);
        if (what == "gone") {
            bool gone = co_await Until([&] { return !FindShown(Word(2)); });
            if (!gone) Fail(Word(2) + " is still there: " + PathOf(*FindShown(Word(2))));
        } else if (what.find_first_not_of("0123456789.") == what.npos) {
            co_await Pause(Number(1));
        } else {
            co_await Find(what);
        }
    }

    Task<> Expect() {
        Ref<SceneObject> object = co_await Find(Word(1));
        std::string shown;
        // Waits for the text to become right, as it may change a few frames later. An object that
        // has no text, or has gone since, counts as showing "".
        bool right = co_await Until([&] {
            Ref<UIText> text = object ? object->GetInChildren<UIText>(false) : nullptr;
            shown = text ? WithoutMarks(text->Text()) : "";
            return shown == Word(2);
        });
        if (!right) Fail(Word(1) + " shows \"" + shown + "\", not \"" + Word(2) + "\"");
    }

    Task<> Print() {
        // Does not wait: a name that is not shown prints an empty tree.
        _print(VisibleTree(_words.size() > 1 ? Word(1) : std::string()));
        co_return;
    }

    Task<> Faults() {
        // Faults are only printed; they do not stop the script.
        for (const std::string& fault : ScreenFaults()) _print("fault: " + fault);
        co_return;
    }

    Window& UsedWindow() const {
        Window* window = UIScreen::Attached();
        if (!window) Fail("there is no window");
        return *window;
    }

    Task<> TakePicture() {
        // Shared with the callback, which may run in a later frame. Empty text means the picture
        // was saved, other text is the reason it was not; the error is kept here so that it is
        // raised in the script and not inside the window's callback.
        auto trouble = std::make_shared<std::optional<std::string>>();  // none until it was taken
        UsedWindow().Capture([trouble, path = Word(1)](const Image& image) {
            try {
                image.SavePng(path);
                *trouble = "";
            } catch (const std::exception& e) {
                *trouble = e.what();
            }
        });
        while (!*trouble) co_await NextFrameTask();
        if (!(*trouble)->empty()) Fail(**trouble);
    }

    Task<> Show() {
        // One preview at a time: the last one goes before the next is loaded.
        if (_shown) Destroy(*_shown);
        SceneObject& original = Content::Get<ObjectTemplate>(Word(1))->Object();
        if (original.GetInChildren<UICanvas>()) {  // a whole scene
            _shown = SceneObject::Clone(original);
        } else {
            // A template without a canvas gets one around it, because its widgets would otherwise
            // belong to none.
            _shown = SceneObject::Create("Preview");
            _shown->Add<UICanvas>();
            SceneObject::Clone(original, _shown);
        }
        co_await NextFrameTask();
    }

    Task<> Draft() {
        const ComponentType* type = ComponentType::Find(Word(1));
        if (!type) Fail("there is no class " + Word(1));
        _print(DraftScreen(*type));
        co_return;
    }

    std::string _file;
    Ref<SceneObject> _shown;
    std::function<void(const std::string&)> _print;
    int _line = 0;
    // The words of the current line, the command's name first; replaced only when the command has
    // ended.
    std::vector<std::string> _words;
};

// An inactive object hides everything below it. Each level is indented by two spaces, as in:
// _closeButton "Close" (disabled).
void Describe(const SceneObject& object, int depth, std::string& tree) {
    if (!object.IsActive()) return;
    tree += std::string(size_t(depth) * 2, ' ') + object.Name();
    if (Ref<UIText> text = object.Get<UIText>()) tree += " \"" + WithoutMarks(text->Text()) + "\"";
    if (Ref<UIToggle> toggle = object.Get<UIToggle>()) tree += toggle->IsOn() ? " (on)" : " (off)";
    if (Ref<UISelectable> control = object.Get<UISelectable>(); control && !control->Interactable())
        tree += " (disabled)";
    tree += '\n';
    for (const auto& child : object.LiveChildren()) Describe(*child, depth + 1, tree);
}

}  // namespace

// The texts come by value and the run is a local, because all of them must last across the frames
// the script waits for.
Task<> RunScript(std::string text, std::string file, std::function<void(const std::string&)> print) {
    if (!print) print = [](const std::string& line) { std::fputs(line.c_str(), stdout); };
    ScriptRun run(std::move(file), std::move(print));
    co_await run.Run(std::move(text));
}

// Gives a plain function the shape of a task, so that OwnCommands holds one kind only.
static Task<> AtOnce(const std::function<void(const std::vector<std::string>&)>& run,
                     const std::vector<std::string>& words) {
    run(words);
    co_return;
}

void AddScriptCommand(const std::string& name, std::function<void(const std::vector<std::string>&)> run) {
    AddScriptTask(name,
                  [run = std::move(run)](std::vector<std::string> words) { return AtOnce(run, words); });
}

void AddScriptTask(const std::string& name, std::function<Task<>(std::vector<std::string>)> run) {
    // Adding a name again replaces the earlier command.
    OwnCommands()[name] = std::move(run);
}

// With a path only its first match is described, starting without indent; the result is empty if
// nothing matches.
std::string VisibleTree(std::string_view from) {
    std::string tree;
    if (from.empty()) {
        for (const auto& root : Loop::Roots()) Describe(*root, 0, tree);
    } else if (Ref<SceneObject> object = FindShown(std::string(from))) {
        Describe(*object, 0, tree);
    }
    return tree;
}
