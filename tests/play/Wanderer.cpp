// A player who tries at random whatever lies within reach, from the home page on: the client with one more
// command for scripts. Now and then an answer fails. After some steps the player goes home and logs in anew,
// which must change nothing of what the client holds.
//
//     hurry on
//     wander 600 42       # seconds, and the seed that chooses
//     compare             # only the new login, after what a script has done
//
// It fails at the first difference and the first error in the log, at a mask that stays, and where no way
// leads home; the latest steps are told then. The client has to have its own server.
#include <atomic>
#include <cstdio>

#include "account/StartMainPage.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Patience.h"
#include "engine/core/Random.h"
#include "engine/core/Text.h"
#include "engine/platform/ErrorLog.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Script.h"
#include "engine/ui/UICanvas.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UIScreen.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "net/packets/FriendPacket.h"
#include "net/packets/ItemPacket.h"
#include "net/packets/ShopPacket.h"
#include "shell/GameSetting.h"
#include "shell/PacketPanels.h"
#include "shell/Services.h"
#include "tests/play/Holdings.h"

namespace {

using Zavel::UI::UIManager;

std::atomic<bool> g_failed;  // whether an error has been logged

std::string PathOf(const SceneObject& object) {
    auto parent = object.Parent();
    return parent && parent->Parent() ? PathOf(*parent) + "/" + object.Name() : object.Name();
}

Vec2 CentreOf(const SceneObject& object) {
    const UIRect& rect = *UIRect::Of(object);
    return rect.LocalToScreen(rect.LocalRect().Center());
}

// Some messages offer to end the program.
class Stays : public Component {
    LOCAL_COMPONENT(Stays, Component)

protected:
    bool OnQuit() override { return false; }
};

// ---------------------------------------------------------------- the player

class Wanderer {
public:
    explicit Wanderer(uint64_t seed) : _seed(seed), _random(seed) {}

    Task<> Wander(double seconds) {
        constexpr int kBetween = 100;  // steps from one visit to the home page to the next
        SceneObject& stays = SceneObject::Create("Stays");
        stays.Add<Stays>();
        stays.KeepAcrossScenes();
        auto connection = KivoClientSocketController::Current();
        connection->Sending.Add([this](const RequestInfo& request) { Disturb(request); }, this);
        int64_t end = Clock::Milliseconds() + int64_t(seconds * 1000);
        int visits = 0;
        for (; Clock::Milliseconds() < end; ++visits) {
            _serverFails = true;
            for (int step = 0; step < kBetween && Clock::Milliseconds() < end; ++step) co_await Act();
            _serverFails = false;
            co_await Compare();
        }
        connection->Sending.Remove(this);
        std::printf("%d steps through %d screens, %d failed answers and %d visits home from seed %lu\n",
                    _steps, int(_screens.size()), _failedAnswers, visits, _seed);
        Destroy(stays);
    }

    // Once more when the day turns meanwhile, or a purchase is delivered late.
    Task<> Compare() {
        Holdings held, owned;
        auto halfDay = [] { return GameSetting::CurrentTime().Ticks() / TimeSpan::FromHours(12).Ticks(); };
        int64_t began;
        do {
            _delivered = false;
            co_await Settle();
            began = halfDay();
            held = TakeStock();
            co_await LogInAnew();
            co_await AskForPages(held);
            owned = TakeStock();
        } while (_delivered || halfDay() != began);
        std::string different = Difference(held, owned);
        if (!different.empty()) Fail(different);
        _latest.clear();
    }

private:
    [[noreturn]] void Fail(const std::string& problem) {
        std::string steps;
        for (const std::string& step : _latest) steps += "\n  " + step;
        throw InvalidOperationException(
            Format("seed {0}: {1}; the latest steps were{2}", _seed, problem, steps));
    }
    void Note(std::string step) {
        constexpr size_t kKept = 100;
        ++_steps;
        auto& panels = *UIManager::Instance();
        Ref<UIBase> shown = panels.Stack().empty() ? Ref<UIBase>(panels.MainPage()) : panels.Stack().back();
        if (shown) _screens.insert(shown->Type().name);
        if (!_latest.empty() && _latest.back() == step) return;
        _latest.push_back(std::move(step));
        if (_latest.size() > kKept) _latest.pop_front();
    }

    Task<> Frames(int count) {
        while (count-- > 0) {
            co_await NextFrameTask();
            if (g_failed) Fail("an error in the log");
            Watch();
        }
    }

    // What takes no taps while something is awaited must go.
    void Watch() {
        constexpr int64_t kLongest = 40'000;  // milliseconds, some more than a request may take
        if (!Waits() || !_patience)
            _patience.emplace(kLongest);
        else if (_patience->Over())
            Fail("a mask stays\n" + VisibleTree());
    }
    static bool Waits() {
        auto hit = UICanvas::Hit(UIScreen::Size() / 2);
        auto application = GameApplication::Instance();
        return !Asks() && (application->SceneLoading() || (hit && hit->IsWithin(application->Holder()) &&
                                                           !hit->GetInParents<UISelectable>()));
    }
    static bool Asks() {
        auto hit = UICanvas::Hit(UIScreen::Size() / 2);
        return hit && (hit->GetInParents<UIPopBase>() || hit->GetInParents<PacketErrorUIPop>());
    }

    // ---------------------------------------------------------------- steps

    Task<> Feed(InputEvent event) {
        UIPointer::Feed(std::move(event));
        co_await Frames(1);
    }
    Task<> Key(std::string key) {
        Note("key " + key);
        co_await Feed({.kind = InputKind::KeyDown, .text = key});
        co_await Feed({.kind = InputKind::KeyUp, .text = key});
    }
    Task<> TapAt(Vec2 point) {
        co_await Feed({.kind = InputKind::PointerDown, .position = point});
        co_await Feed({.kind = InputKind::PointerUp, .position = point});
    }
    Vec2 Anywhere() {
        return {_random.Range(0.0f, UIScreen::Size().x), _random.Range(0.0f, UIScreen::Size().y)};
    }

    // What a tap reaches.
    static std::vector<Ref<SceneObject>> Controls() {
        std::vector<Ref<SceneObject>> all;
        for (const auto& root : Loop::Roots())
            for (const auto& control : root->GetAll<UISelectable>(false))
                if (control->Usable()) all.push_back(&control->Holder());
        std::erase_if(all, [](const Ref<SceneObject>& control) {
            auto hit = UICanvas::Hit(CentreOf(*control));
            return !hit || !hit->IsWithin(*control);
        });
        return all;
    }

    Task<> Act() {
        if (IsOut()) co_return co_await GoHome();
        int die = _random.Range(0, 100);
        if (die < 70)
            co_await TapControl();
        else if (die < 75)
            co_await TapAnywhere();
        else if (die < 83)
            co_await Drag();
        else if (die < 91)
            co_await Wheel();
        else if (die < 94)
            co_await Key("return");
        else if (die < 97)
            co_await Key("escape");
        else if (die < 98)
            Resize();
        co_await Frames(_random.Range(1, 20));
    }

    // Of a few the one that was tapped least: so the player comes around.
    Task<> TapControl() {
        constexpr int kLookedAt = 4;
        auto controls = Controls();
        if (controls.empty()) co_return;
        _random.Shuffle(controls);
        controls.resize(std::min(controls.size(), size_t(kLookedAt)));
        auto tapped = [&](const Ref<SceneObject>& control) { return _taps[PathOf(*control)]; };
        Ref<SceneObject> control = *std::ranges::min_element(controls, {}, tapped);
        ++_taps[PathOf(*control)];
        auto input = control->Get<UIInput>();
        Note("tap " + PathOf(*control));
        co_await TapAt(CentreOf(*control));
        if (input) co_await Type(input);
    }
    Task<> TapAnywhere() {
        Vec2 point = Anywhere();
        Note(Format("tap at {0:0} {1:0}", point.x, point.y));
        co_await TapAt(point);
    }

    // The longest text that the field takes.
    Task<> Type(Ref<UIInput> field) {
        static constexpr const char* kLetters[] = {"8", "W", "勇", "<b>", " "};
        const char* letter = kLetters[_random.Range(0, int(std::size(kLetters)))];
        int length = field->characterLimit ? field->characterLimit : 200;
        std::string text;
        for (int i = 0; i < length; ++i) text += letter;
        Note(Format("type {0} times \"{1}\"", length, letter));
        co_await Feed({.kind = InputKind::Text, .text = text});
        if (_random.Range(0, 3) == 0) co_await Key("return");
    }

    Task<> Drag() {
        Vec2 from = Anywhere(), to = Anywhere();
        Note(Format("drag from {0:0} {1:0} to {2:0} {3:0}", from.x, from.y, to.x, to.y));
        co_await Feed({.kind = InputKind::PointerDown, .position = from});
        constexpr int kMoves = 6;
        for (int i = 1; i <= kMoves; ++i)
            co_await Feed(
                {.kind = InputKind::PointerMove, .position = from + (to - from) * (float(i) / kMoves)});
        co_await Feed({.kind = InputKind::PointerUp, .position = to});
    }

    // Several notches come within a frame.
    Task<> Wheel() {
        Vec2 point = Anywhere();
        float notches = _random.Range(0, 2) ? 1.0f : -1.0f;
        int count = _random.Range(1, 9);
        Note(Format("wheel at {0:0} {1:0}: {2} times {3}", point.x, point.y, count, notches));
        for (int i = 0; i < count; ++i)
            UIPointer::Feed({.kind = InputKind::Wheel, .position = point, .wheel = {0, notches}});
        co_await Frames(1);
    }

    void Resize() {
        static constexpr std::pair<int, int> kShapes[] = {{540, 960}, {450, 1000}, {1600, 900}, {800, 800}};
        auto [width, height] = kShapes[_random.Range(0, int(std::size(kShapes)))];
        Note(Format("size {0} {1}", width, height));
        UIScreen::Attached()->Resize(width, height);
    }

    // ---------------------------------------------------------------- home

    static bool IsHome() {
        auto& panels = *UIManager::Instance();
        return panels.MainPage().As<MainMainPage>() && panels.Stack().empty() && !Asks() && !Waits();
    }

    // The start page leads to other accounts.
    static bool IsOut() { return bool(UIManager::Instance()->MainPage().As<StartMainPage>()); }

    // By what looks like a way out; where that leads nowhere, by anything.
    Task<> GoHome() {
        constexpr int64_t kLongest = 60'000;  // milliseconds; a fight may have to end first
        for (Patience patience(kLongest); !IsHome();) {
            if (patience.Over()) Fail("no way leads home from\n" + VisibleTree());
            auto controls = Controls(), out = controls;
            std::erase_if(out, [](const auto& control) { return !LeadsOut(*control); });
            bool strays = !IsOut() && _random.Range(0, 4) == 0;
            const auto& choice = out.empty() || strays ? controls : out;
            if (!Waits() && !choice.empty()) {
                Ref<SceneObject> control = choice[size_t(_random.Range(0, int(choice.size())))];
                Note("homewards: tap " + PathOf(*control));
                co_await TapAt(CentreOf(*control));
            }
            co_await Frames(10);
        }
    }
    static bool LeadsOut(const SceneObject& control) {
        static constexpr const char* kWaysOut[] = {
            "clos",         "back",    "exit", "return",    "leave", "cancel",           "decline",
            "_buttonStart", "confirm", "skip", "determine", "retry", "ZVToggle_MainPage"};
        return std::ranges::any_of(
            kWaysOut, [&](const char* way) { return control.Name().find(way) != std::string::npos; });
    }

    // At home, with nothing on its way.
    Task<> Settle() {
        constexpr int kQuiet = 40;  // frames
        Patience patience(60'000);
        for (int quiet = 0; quiet < kQuiet; co_await Frames(1)) {
            if (!IsHome()) co_await GoHome();
            quiet = KivoClientSocketController::Current()->IsIdle() ? quiet + 1 : 0;
            if (patience.Over()) Fail("requests without end");
        }
    }
    Task<> LogInAnew() {
        GameApplication::Instance()->ReturnToStartPage();
        co_await Frames(10);
        co_await Settle();
    }

    // ---------------------------------------------------------------- what players can't help

    // Some requests are refused, others are handled, but nobody hears of it. What is asked for only once has
    // to come: by the home page, and after a gift, a pass, a deed that counts or a new friend.
    void Disturb(const RequestInfo& request) {
        static constexpr int kOnce[] = {kTaskChanges, int(ItemPacket::NetSysEvt::GET_ITEM_ARRAY),
                                        int(ItemPacket::NetSysEvt::GET_CYCLELIST),
                                        int(FriendPacket::NetSysEvt::GetFriendList)};
        if (request._Type3 == int(ShopPacket::NetSysEvt::Commodity_Pay)) _delivered = true;
        bool atHome = UIManager::Instance()->Stack().empty() || GameApplication::Instance()->SceneLoading();
        if (!_serverFails || atHome || std::ranges::count(kOnce, request._Type3)) return;
        int die = _random.Range(0, 40);
        if (die > 2) return;
        std::string fault = Format(die == 0 ? "lost {0}" : "error 90003 {0}", request._Type3);
        ++_failedAnswers;
        Note("the server: " + fault);
        RunScript("fault \"" + fault + "\"", "wander");
    }

    const uint64_t _seed;
    Random _random;
    std::deque<std::string> _latest;
    std::optional<Patience> _patience;
    int _steps = 0, _failedAnswers = 0;
    bool _serverFails = false;
    bool _delivered = false;  // a purchase
    std::set<std::string> _screens;
    std::unordered_map<std::string, int> _taps;  // by path
};

Task<> Wander(std::vector<std::string> words) {
    SetErrorSink([](const std::string& message) {
        std::fprintf(stderr, "error: %s\n", message.c_str());
        g_failed = true;
    });
    Wanderer player(std::stoull(words.at(2)));
    co_await player.Wander(std::stod(words.at(1)));
    WriteErrorLog();
}

Task<> LogInAndCompare(std::vector<std::string>) {
    Wanderer player(0);
    co_await player.Compare();
}

const bool g_added = (AddScriptTask("wander", Wander), AddScriptTask("compare", LogInAndCompare), true);

}  // namespace
