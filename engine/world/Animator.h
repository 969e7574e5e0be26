// Plays the timed states of its controller on the objects below it, of the world and of screens alike.
//
//     animator->SetTrigger("Atk_1");       // once, then back
//     animator->SetBool("Move", true);     // until it is false
//
// A trigger starts the state of its name; a name without one becomes a state of a second in which nothing
// moves, so whoever waits for its end gets there. A state that loops also ends when the flag of its name is
// set to false. Of several true flags the one set last counts.
//
// Parameters may be set at any time. Hiding the object forgets them and starts from the beginning; what is
// set while it is hidden holds once it is shown. Switching off only the animator freezes it.
#pragma once

#include "engine/world/AnimatorController.h"

class Animator : public Component {
    COMPONENT(Animator, Component, field(controller), field(rest), field(realTime), field(reach))

public:
    struct State {
        std::string name;          // that of its trigger or flag
        int shortNameHash = 0;     // AnimatorName::Hash(name)
        float normalizedTime = 0;  // 1: at its end; counts on in a loop
    };

    std::shared_ptr<AnimatorController> controller;
    std::string rest;       // the state that runs when nothing else is asked for; empty: the first one
    bool realTime = false;  // ignores the time scale
    float reach = 1;        // multiplies the way that clips move things

    void SetTrigger(const AnimatorName& name);
    void ResetTrigger(const AnimatorName& name);
    void SetBool(const AnimatorName& name, bool value);
    void SetInteger(const AnimatorName& name, int value);
    void SetFloat(const AnimatorName& name, float value);
    bool GetBool(const AnimatorName& name) const { return GetFloat(name) != 0; }
    int GetInteger(const AnimatorName& name) const { return int(GetFloat(name)); }
    float GetFloat(const AnimatorName& name) const;

    // Each state is current for at least one frame, and one of them shows its end.
    State CurrentState() const;
    int ClipCount() const { return controller ? int(controller->States().size()) : 0; }

    void Advance(float seconds);  // the frame calls this

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    struct Pose {
        Vec3 move, turn, scale{1, 1, 1};
        Color color;  // with the alpha
        static Pose Mix(const Pose& a, const Pose& b, float t);
    };
    // A moved object: where it rests, and what was last written to it, so that others may move it meanwhile.
    struct Target {
        Ref<SceneObject> object;
        bool painted = false;
        Pose now, from;
        Vec3 restPosition, position, restScale, scale;
        Quat restRotation, rotation;
    };
    using Clip = std::shared_ptr<const AnimatorController::State>;

    void Hold(const AnimatorName& name, bool on);
    void Enter(const AnimatorName& name, Clip clip, bool byTrigger);
    void EnterWanted();
    Clip Resting() const;  // none without states
    bool Ends(bool finished) const;
    void Call(float from, float to);
    void FindTargets();
    void Show();
    void Apply(Target& target);

    std::unordered_map<int, float> _values;
    std::vector<AnimatorName> _triggers, _held;  // held: the true flags that have a state, the last in front
    AnimatorName _name{""};
    Clip _clip;
    float _time = 0;
    bool _byTrigger = false, _flagged = false;
    std::vector<Target> _targets;  // one for each node of the controller
    const AnimatorController* _bound = nullptr;
};

// Put beside an animator, it is told when a state has been left.
class StateBehaviour : public Component {
    COMPONENT(StateBehaviour, Component)

public:
    virtual void OnStateExit(Animator& /*animator*/, const Animator::State& /*state*/) {}
};
