/*
 * Moves animators through the states of their controller and writes the poses to the scene. In
 * each frame Advance finds the targets if the controller has changed, moves the time, runs the
 * calls that it passed, changes the state if a trigger or the end asks for it, and lets Show and
 * Apply write the pose. Setters only note what is wanted in _triggers, _held and _values; the next
 * Advance acts on it. Operations and listeners run in the middle of this and may hide or destroy
 * the animator, so liveness is checked after them.
 */
#include "engine/world/Animator.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/scene/Loop.h"
#include "engine/ui/UIGraphic.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/Roster.h"

static Roster<Animator> g_animators;
// Those that were shown after this frame's movements: without a pose they would be drawn as they are
// authored.
static std::vector<Ref<Animator>> g_shown;
static const bool g_everyFrame =
    Loop::On(Phase::Move,
             [] {
                 for (auto& animator : g_animators.All())
                     if (animator)
                         animator->Advance(animator->realTime ? Clock::RealFrameTime() : Clock::FrameTime());
                 g_shown.clear();
             }) &&
    Loop::On(Phase::Layout, [] {
        // The list is taken out first, because a call in Advance may show further animators and
        // add to g_shown during the loop. No time has passed for these, hence 0.
        for (auto& animator : std::exchange(g_shown, {}))
            if (animator && animator->IsActive()) animator->Advance(0);
    });

// ---------------------------------------------------------------- parameters

static auto Named(const AnimatorName& name) {
    // Compares hashes only, so a name known just by its hash matches as well.
    return [hash = name.hash](const AnimatorName& other) { return other.hash == hash; };
}

void Animator::SetTrigger(const AnimatorName& name) {
    // A trigger that is still waiting is not queued twice.
    if (std::none_of(_triggers.begin(), _triggers.end(), Named(name))) _triggers.push_back(name);
}
void Animator::ResetTrigger(const AnimatorName& name) { std::erase_if(_triggers, Named(name)); }

void Animator::SetBool(const AnimatorName& name, bool value) {
    _values[name.hash] = value;
    Hold(name, value);
}

void Animator::SetInteger(const AnimatorName& name, int value) {
    // Each value is a flag of its own: going from 2 to 3, Stage lets go of "Stage:2" and holds
    // "Stage:3". The old value has to be read before the new one is stored. A number never set
    // counts as 0.
    Hold(name.text + ":" + std::to_string(GetInteger(name)), false);
    _values[name.hash] = float(value);
    Hold(name.text + ":" + std::to_string(value), true);
}

// Only stores the value; unlike a flag or an integer it starts no state.
void Animator::SetFloat(const AnimatorName& name, float value) { _values[name.hash] = value; }
float Animator::GetFloat(const AnimatorName& name) const {
    auto it = _values.find(name.hash);
    return it == _values.end() ? 0 : it->second;
}

void Animator::Hold(const AnimatorName& name, bool on) {
    bool held = std::any_of(_held.begin(), _held.end(), Named(name));
    // Only a flag with a state in the present controller is held. It goes to the back, and the
    // back one counts; setting a held flag again does not move it.
    if (on && !held && controller && controller->Find(name)) {
        _held.push_back(name);
        _flagged = true;
    } else if (!on) {
        std::erase_if(_held, Named(name));
        // Tells a looping state that a trigger started to end, see Ends.
        if (name.hash == _name.hash) _flagged = true;
    }
}

// ---------------------------------------------------------------- states

Animator::State Animator::CurrentState() const {
    // In a loop _time is not wrapped: 6 seconds into a loop of 2.4 gives 2.5.
    return {_name.text, _name.hash, _clip ? _time / _clip->length : 0};
}

void Animator::Enter(const AnimatorName& name, Clip clip, bool byTrigger) {
    // Stands in for a name without a state: the default length of a second, and no tracks.
    static const Clip still = std::make_shared<AnimatorController::State>();
    bool first = !_clip;
    // Has to be taken before the name, clip and time are overwritten, for the listeners below.
    State left = CurrentState();
    _name = name;
    _clip = clip ? std::move(clip) : still;
    _byTrigger = byTrigger;
    _flagged = false;
    _time = 0;
    for (Target& target : _targets) {
        // The pose last shown is where the blend begins. The remainder puts each angle between
        // -180 and 180, so 350 goes on from -10.
        target.from = target.now;
        // After a whole turn it goes on from there, not all the way back.
        for (auto axis : {&Vec3::x, &Vec3::y, &Vec3::z})
            target.from.turn.*axis = std::remainder(target.from.turn.*axis, 360.0f);
    }
    if (first) return;
    // The new state is already set here, so CurrentState() gives a listener the new one and the
    // argument the old. The list is copied because a listener may add or remove components.
    for (auto component : std::vector(Holder().Components()))
        if (auto behaviour = component.As<StateBehaviour>()) behaviour->OnStateExit(*this, left);
}

Animator::Clip Animator::Resting() const {
    if (!controller || controller->States().empty()) return nullptr;
    Clip chosen = rest.empty() ? nullptr : controller->Find(rest);
    // A rest name that finds nothing falls back to the first state as well.
    return chosen ? chosen : controller->States().front();
}

void Animator::EnterWanted() {
    // A held flag goes before the resting state. With neither, a nameless state without movement
    // is entered.
    if (!_held.empty()) return Enter(AnimatorName(_held.back()), controller->Find(_held.back()), false);
    Clip resting = Resting();
    Enter(resting ? resting->name : "", resting, false);
}

// Whether the current state makes way although no trigger asks for another.
bool Animator::Ends(bool finished) const {
    // A state begun by a flag or at rest does not end by its time. It goes when another flag is
    // the last one held, or, with none held, when another state is the resting one.
    if (!_byTrigger) {
        if (!_held.empty()) return _held.back().hash != _name.hash;
        Clip resting = Resting();
        return resting && resting != _clip;
    }
    // A loop begun by a trigger waits for a flag; a state without a loop goes at its end unless it
    // holds.
    return _clip->loop ? _flagged : finished && !_clip->hold;
}

void Animator::Advance(float seconds) {
    if (_bound != controller.get()) FindTargets();
    // The first frame shows the state at time 0, whatever time has passed.
    if (!_clip) EnterWanted(), seconds = 0;
    Keep<Animator> alive(*this);
    float before = _time;
    _time += seconds;
    if (!_clip->loop) _time = std::min(_time, _clip->length);
    Call(before, _time);
    // Hiding clears _clip, which the lines below use.
    if (!Alive() || !IsActive()) return;
    // One trigger for each Advance: the others wait, so that each state is current for a frame. A
    // trigger cuts off even a state that holds.
    if (!_triggers.empty()) {
        AnimatorName name = _triggers.front();
        _triggers.erase(_triggers.begin());
        Enter(name, controller ? controller->Find(name) : nullptr, true);
    } else if (Ends(before >= _clip->length)) {
        if (_byTrigger && !_clip->next.empty())
            Enter(std::string(_clip->next), controller->Find(_clip->next), true);
        else
            EnterWanted();
    }
    if (Alive() && IsActive()) Show();
}

void Animator::Call(float from, float to) {
    // Keeps the clip while an operation may hide the animator and so clear _clip.
    Clip clip = _clip;
    for (const auto& call : clip->calls) {
        // In a loop the call's time comes again in each round.
        float time = call.time;
        // Picks the first round whose call is not before from: with length 2, a call at 0.5 and
        // from 4.2, ceil(1.85) is 2 and the time 4.5. A step longer than a round still calls once.
        if (clip->loop) time += std::ceil((from - time) / clip->length) * clip->length;
        // The span leaves out its beginning, lest two steps call the same thing; a call at 0 would
        // be lost without this case.
        bool atStart = from == 0 && time == 0 && to > 0;  // once, though time may stand still
        if (!(atStart || (time > from && time <= to)) || !Alive()) continue;
        bool found = false;
        // Each component beside the animator that has the operation gets the call. The list is
        // copied, as an operation may change it.
        for (auto component : std::vector(Holder().Components())) {
            const Action* action = component ? component->Type().FindAction(call.operation) : nullptr;
            if (!action) continue;
            found = true;
            ValueList arguments;
            // Arguments beyond those that the operation takes are dropped.
            for (size_t i = 0; i < std::min(call.arguments.size(), action->takes.size()); ++i)
                arguments.push_back(action->parse(i, call.arguments[i]));
            action->call(*component, arguments);
        }
        if (!found)
            LogError(Name() + ": no component has the operation " + call.operation + " that a clip calls");
    }
}

void Animator::OnEnable() {
    g_animators.Add(*this);
    g_shown.emplace_back(*this);
}

void Animator::OnDisable() {
    g_animators.Remove(*this);
    // Only the animator was switched off: pose, state and parameters stay as they are.
    if (Holder().IsActive()) return;
    // The objects go back to rest now, since no Advance comes while hidden. What is set after this
    // is kept for the next showing.
    for (Target& target : _targets) {
        target.now = {};
        if (target.object) Apply(target);
    }
    _clip = nullptr;
    _name = "";
    _triggers.clear();
    _held.clear();
    _values.clear();
}

// ---------------------------------------------------------------- poses

Animator::Pose Animator::Pose::Mix(const Pose& a, const Pose& b, float t) {
    // Turns are mixed as angles, not as rotations, so a turn of 360 degrees really goes round.
    return {Lerp(a.move, b.move, t), Lerp(a.turn, b.turn, t), Lerp(a.scale, b.scale, t),
            Lerp(a.color, b.color, t)};
}

void Animator::FindTargets() {
    _bound = controller.get();
    _targets.clear();
    if (!controller) return;
    for (const std::string& name : controller->Nodes()) {
        Target target{.object = name.empty() ? Ref<SceneObject>(Holder()) : Holder().FindNamed(name)};
        if (target.object) {
            target.restPosition = target.position = target.object->position;
            target.restRotation = target.rotation = target.object->rotation;
            target.restScale = target.scale = target.object->scale;
        }
        // Added even when no object was found, because tracks find their target by the node's
        // index.
        _targets.push_back(std::move(target));
    }
    for (const auto& state : controller->States())
        for (const auto& track : state->tracks)
            if (track.part >= AnimatedPart::Alpha) _targets[track.node].painted = true;
}

void Animator::Show() {
    static std::vector<Pose> poses;  // kept for its memory
    auto rests = [](const Pose& pose) {
        return pose.move == Vec3{} && pose.turn == Vec3{} && pose.scale == Vec3{1, 1, 1};
    };
    // Parts without a track in this state are thereby at rest.
    poses.assign(_targets.size(), {});
    float time = _clip->loop ? std::fmod(_time, _clip->length) : _time;
    for (const auto& track : _clip->tracks) {
        Color value = track.At(time);
        Pose& pose = poses[track.node];
        Vec3 vector{value.r, value.g, value.b};
        switch (track.part) {
            case AnimatedPart::Move:
                pose.move = vector;
                break;
            case AnimatedPart::Turn:
                pose.turn = vector;
                break;
            case AnimatedPart::Scale:
                pose.scale = vector;
                break;
            case AnimatedPart::Alpha:
                pose.color.a = value.r;
                break;
            case AnimatedPart::Color:
                pose.color = value;
                break;
        }
    }
    for (size_t i = 0; i < _targets.size(); ++i) {
        Target& target = _targets[i];
        if (!target.object) continue;
        // At 0.05 of a blend of 0.1 the pose is half the old one. A blend of 0 is never below the
        // time, so nothing is divided by it.
        Pose pose = _time < _clip->blend ? Pose::Mix(target.from, poses[i], _time / _clip->blend) : poses[i];
        // A pose that comes back to rest is still written once, as target.now is not at rest then.
        if (!target.painted && rests(pose) && rests(target.now)) continue;  // nothing has to be written
        target.now = pose;
        Apply(target);
    }
}

// A model takes the whole colour, a screen object only the alpha, through a group added if it has
// none.
static void Paint(SceneObject& object, const Color& color) {
    if (auto renderer = object.Get<ModelRenderer>())
        renderer->tint = color;
    else if (UIRect::Of(object))
        object.GetOrAdd<UICanvasGroup>().alpha = color.a;
}

void Animator::Apply(Target& target) {
    SceneObject& object = *target.object;
    // A difference from the last written value means that something else moved the object. The
    // position shifts the rest by it: written at 6 and found at 8, a rest of 5 becomes 7. Scale
    // and rotation take the found value as the new rest.
    if (object.position != target.position) target.restPosition += object.position - target.position;
    if (object.scale != target.scale) target.restScale = object.scale;
    if (object.rotation != target.rotation) target.restRotation = object.rotation;
    object.position = target.position = target.restPosition + target.now.move * reach;
    object.scale = target.scale = target.restScale * target.now.scale;
    object.rotation = target.rotation =
        target.now.turn == Vec3{} ? target.restRotation : target.restRotation * Quat::Euler(target.now.turn);
    if (target.painted) Paint(object, target.now.color);
}

COMPONENTS(Animator, StateBehaviour)
