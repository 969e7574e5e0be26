/*
 * Reads animation files into states and finds states by name. Parse goes through the items in
 * order: an include copies the states of another controller, a state is filled by ReadSetting and
 * ReadPose, gets its missing first and last keys, and goes to Add. Tracks name their object by an
 * index into _nodes, which belongs to one controller, so a state cannot move to another without
 * translation. Once added, states are shared and constant.
 */
#include "engine/world/AnimatorController.h"

#include "engine/content/Outline.h"
#include "engine/content/ReadFile.h"

static const bool g_declared = RegisterAsset<AnimatorController>({"anim"}, [](const AssetLocation& location) {
    // The text is read right here, but parsed only when the returned function runs.
    return std::function(
        [text = ReadText(location), file = location.file] { return AnimatorController::Parse(text, file); });
});

using Setting = Outline::Setting;

// Before the first key and after the last their values hold. In between, the ease of the coming
// key shapes the way to it: from 0 at 0 to 10 at 0.5, a linear one gives 5 at 0.25. There must be
// a key, and times must rise, or the division fails.
Color AnimatorController::Track::At(float time) const {
    size_t next = 0;
    while (next < keys.size() && keys[next].time <= time) ++next;
    if (next == 0) return keys.front().value;
    if (next == keys.size()) return keys.back().value;
    const Key &a = keys[next - 1], &b = keys[next];
    float t = Eased(b.ease, (time - a.time) / (b.time - a.time));
    auto way = [t](float from, float to) { return from + (to - from) * t; };
    return {way(a.value.r, b.value.r), way(a.value.g, b.value.g), way(a.value.b, b.value.b),
            way(a.value.a, b.value.a)};
}

std::shared_ptr<const AnimatorController::State> AnimatorController::Find(const AnimatorName& name) const {
    // An exact name wins over a pattern wherever it stands.
    for (const auto& state : _states)
        if (AnimatorName::Hash(state->name) == name.hash) return state;
    // Then the first pattern in order: "Atk_*" fits "Atk_12". This needs the text, so a name given
    // only as a hash finds no pattern.
    for (const auto& state : _states)
        if (state->name.ends_with('*') && !name.text.empty() &&
            name.text.starts_with(std::string_view(state->name).substr(0, state->name.size() - 1)))
            return state;
    return nullptr;
}

int AnimatorController::Node(std::string_view name) {
    auto it = std::find(_nodes.begin(), _nodes.end(), name);
    // New names go to the end and none is removed, so indexes already given out stay right.
    if (it == _nodes.end()) it = _nodes.emplace(it, name);
    return int(it - _nodes.begin());
}

void AnimatorController::Add(std::shared_ptr<const State> state) {
    for (auto& known : _states)
        if (known->name == state->name) {
            // Replaced in its place, so the first state, which runs by default, stays first under
            // a new version.
            known = std::move(state);
            return;
        }
    _states.push_back(std::move(state));
}

void AnimatorController::Include(const AnimatorController& other) {
    for (const auto& state : other._states) {
        // A copy, because the other controller goes on using its state, and the node indexes have
        // to be changed to those of this list.
        auto copy = std::make_shared<State>(*state);
        for (Track& track : copy->tracks) track.node = Node(other._nodes[track.node]);
        Add(std::move(copy));
    }
}

// ---------------------------------------------------------------- reading

static Color Rest(AnimatedPart part) {
    // Move and turn are added to the rest of an object, so 0 changes nothing; scale and colour
    // multiply, so 1 does.
    return part == AnimatedPart::Move || part == AnimatedPart::Turn ? Color{0, 0, 0, 0} : Color{1, 1, 1, 1};
}

static AnimatedPart PartOf(std::string_view name) {
    // In the order of AnimatedPart, as the index becomes the value.
    static constexpr std::string_view names[] = {"move", "turn", "scale", "alpha", "color"};
    for (int i = 0; i < 5; ++i)
        if (names[i] == name) return AnimatedPart(i);
    throw FormatException("\"" + std::string(name) + "\" is none of move, turn, scale, alpha, color");
}

static Color ReadValue(AnimatedPart part, std::string_view text) {
    if (part == AnimatedPart::Color) return FieldText<Color>::Parse(text);
    // One number stands for all axes: scale=1.2 is 1.2 in x, y and z. Alpha is read from the first
    // channel.
    if (text.find(',') == text.npos && (part == AnimatedPart::Scale || part == AnimatedPart::Alpha)) {
        float value = FieldText<float>::Parse(text);
        return {value, value, value, value};
    }
    Vec3 v = FieldText<Vec3>::Parse(text);
    return {v.x, v.y, v.z, 0};
}

// "Hit(2;left)" calls Hit with two arguments.
static AnimatorController::Call ReadCall(float time, std::string_view text) {
    // For "Hit(2;left)" open is 3 and the rest becomes "(2;left". Each round drops the leading
    // sign and takes the text up to the next semicolon: "2", then "left". "Hit" and "Hit()" leave
    // at most one sign and give no arguments.
    size_t open = std::min(text.find('('), text.size());
    AnimatorController::Call call{time, std::string(text.substr(0, open)), {}};
    text = text.substr(open, text.find(')') - open);
    while (text.size() > 1) {
        text.remove_prefix(1);
        size_t end = std::min(text.find(';'), text.size());
        call.arguments.emplace_back(text.substr(0, end));
        text.remove_prefix(end);
    }
    return call;
}

void AnimatorController::ReadPose(State& state, const Outline& pose) {
    if (pose.Word(0) != "at") throw FormatException("expected: at <seconds> <what differs>");
    float time = FieldText<float>::Parse(pose.Word(1));
    Ease ease = Ease::InOutSine;
    for (const Setting& setting : pose.settings) {
        if (setting.name == "ease") {
            // Counts for the settings after it in this pose; those before it keep the default.
            ease = FieldText<Ease>::Parse(setting.value);
        } else if (setting.name == "call") {
            state.calls.push_back(ReadCall(time, setting.value));
        } else {
            // The last dot parts the node from the part, so a node's name may have dots itself.
            size_t dot = setting.name.rfind('.');
            std::string_view name = setting.name;
            AnimatedPart part = PartOf(dot == name.npos ? name : name.substr(dot + 1));
            int node = Node(dot == name.npos ? "" : name.substr(0, dot));
            // All poses of a state write to one track for each node and part.
            auto track = std::find_if(state.tracks.begin(), state.tracks.end(),
                                      [&](const Track& t) { return t.node == node && t.part == part; });
            if (track == state.tracks.end()) track = state.tracks.insert(track, {node, part, {}});
            // Equal times are refused too, because At divides by the distance between keys.
            if (!track->keys.empty() && track->keys.back().time >= time)
                throw FormatException("poses stand in the order of their times");
            track->keys.push_back({time, ease, ReadValue(part, setting.value)});
        }
    }
}

static void ReadSetting(AnimatorController::State& state, const Setting& setting) {
    // Both give the length, and the one written last decides whether it loops. The length must be
    // above 0, since Animator divides by it.
    if (setting.name == "length" || setting.name == "loop") {
        state.length = FieldText<float>::Parse(setting.value);
        state.loop = setting.name == "loop";
        if (state.length <= 0) throw FormatException("a state takes time");
    } else if (setting.name == "blend")
        state.blend = FieldText<float>::Parse(setting.value);
    else if (setting.name == "hold")
        state.hold = FieldText<bool>::Parse(setting.value);
    else if (setting.name == "next")
        state.next = setting.value;
    else
        throw FormatException("a state has no \"" + setting.name + "\"");
}

std::shared_ptr<AnimatorController> AnimatorController::Parse(std::string_view text,
                                                              const std::string& file) {
    auto controller = std::make_shared<AnimatorController>();
    int line = 0;
    try {
        for (const Outline& item : Outline::Parse(text, file).items) {
            line = item.line;
            if (item.Word(0) == "include") {
                // Included states are added at this point, so states further down replace those of
                // the same name.
                controller->Include(*Content::Get<AnimatorController>(item.Word(1)));
                continue;
            }
            if (item.Word(0) != "state" || item.words.size() != 2)
                throw FormatException("expected: state <name>");
            auto state = std::make_shared<State>();
            state->name = item.Word(1);
            for (const Setting& setting : item.settings) ReadSetting(*state, setting);
            for (const Outline& pose : item.items) {
                line = pose.line;
                controller->ReadPose(*state, pose);
            }
            for (Track& track : state->tracks) {
                // A pose at 0.2 in a state of 0.7 gets rest keys at 0 and 0.7: it comes from rest
                // and goes back. A pose at 0 is itself the beginning, and a state that holds keeps
                // its last key. A track is made together with its first key, so front() and back()
                // exist.
                if (track.keys.front().time > 0)
                    track.keys.insert(track.keys.begin(), {0, {}, Rest(track.part)});
                if (!state->hold && track.keys.back().time < state->length)
                    track.keys.push_back({state->length, Ease::InOutSine, Rest(track.part)});
            }
            controller->Add(std::move(state));
        }
    } catch (const FormatException& e) {
        // A message that begins with this file already has its place. One from an included file
        // gets the line of the include in front.
        if (e.Message().starts_with(file)) throw;
        throw FormatException(file + ":" + std::to_string(line) + ": " + e.Message());
    }
    return controller;
}
