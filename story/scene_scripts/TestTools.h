// For artists: each drives one thing of a test scene with mouse and keyboard, so that fighters, camera moves,
// effects and shakes can be looked at. The scenes Test_* in content/scenes/ show them (script command
// "show").
#pragma once

#include "engine/content/Content.h"
#include "engine/ui/UIGraphic.h"
#include "engine/ui/UIPointer.h"
#include "engine/world/Animator.h"
#include "engine/world/ParticleEffect.h"
#include "framework/ShakeBase.h"

// Runs where an on-screen stick points; strikes with the right button, casts with Q, W and E, dashes with
// space.
class Play_Ver1 : public Component {
    COMPONENT(Play_Ver1, Component, field(Play), field(MonsterID), field(SkillVfxArray), field(Joyicon),
              field(MoveSpeed), field(JoyiconSize), field(AtkTimeSet), action(Idle_animation))

public:
    Vec2 MonsterID;  // monster and model
    void Idle_animation() { animator->SetBool("Idle", true); }
    bool AtkMode() const { return AtkTime > 0; }

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    void FollowModel();
    void FollowStick();
    void AssetLoaded(const std::string& key, const Ref<SceneObject>& model);
    void Run();
    void Strike();
    void Cast(const char* key, const char* clip, size_t effect);

    Ref<SceneObject> Play, SkillVfxArray, Joyicon, Joy_Target, PlayModel;
    float MoveSpeed = 2;      // units a second
    float JoyiconSize = 0;    // pixels
    float AtkTimeSet = 0.8f;  // how long a blow takes, in seconds
    float AtkTime = 0;
    Ref<Animator> animator;
    std::vector<Ref<ParticleEffect>> SkillVfx;
    Vec2 Joyicon_Set_pos, _knob;
    std::string _wanted;  // the key of the model that was asked for last
};

// A row of enemies, each of which faces its target; one more can be loaded by its name's two halves.
class Enemy_Ver1 : public Component {
    COMPONENT(Enemy_Ver1, Component, field(Enemy_Array), field(Enemy_Target), field(text1), field(text2))

public:
    std::shared_ptr<ObjectTemplate> data;  // the last one loaded

protected:
    void OnStart() override { Enemy = Enemy_Array->Children(); }
    void OnUpdate() override;

private:
    Ref<SceneObject> Enemy_Array;
    std::vector<Ref<SceneObject>> Enemy, Enemy_Target;
    std::string text1, text2, _wanted;
};

// Each click leads the camera one state on, or back.
class CameraTest : public Component {
    COMPONENT(CameraTest, Component, field(Method))

public:
    int Valut = 0;      // the camera's step
    bool back = false;  // asks it to begin anew

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    void Begin();
    bool Method = true;  // clicks lead on
    Ref<Animator> CameraAnimator;
};

// Plays a model's clip at a press, and what is to happen at times after it; then everything is as before.
class RoleScript : public Component {
public:
    enum class JoyCode { Keyboard, Mouse };
    enum class Eventlist { Hide, Morph, PlayEffect };
    struct EventCount {
        bool EventBool = true;  // takes part
        Eventlist states = Eventlist::Hide;
        float RoleAnimatorTime = 0;  // seconds after the press
        std::vector<std::shared_ptr<ObjectTemplate>> VFX;
        bool done = false;
        RECORD(EventCount, field(EventBool), field(states), field(RoleAnimatorTime), field(VFX))
    };
    COMPONENT(RoleScript, Component, field(Role), field(AnimatorText), field(MorphRole),
              field(MorphRoleAnimatorText), field(_events), field(ResetTime), field(Keystates),
              field(SetKeyCode), field(Mousestates))

protected:
    void OnStart() override { ResetRole(); }
    void OnUpdate() override;

private:
    bool Pressed() const;
    void Happen(const EventCount& event);
    void ResetRole();

    Ref<SceneObject> Role, MorphRole;
    std::string AnimatorText, MorphRoleAnimatorText, SetKeyCode = "space";
    std::vector<EventCount> _events;
    float ResetTime = 4, ResetTimeValue = 0;  // seconds from the press until all is as before
    JoyCode Keystates = JoyCode::Keyboard;
    PointerButton Mousestates = PointerButton::Left;
    bool Reset = false;  // it runs
    std::vector<Ref<SceneObject>> _copies;
};
ENUM_NAMES(RoleScript::JoyCode, Keyboard, Mouse);
ENUM_NAMES(RoleScript::Eventlist, Hide, Morph, PlayEffect);
ENUM_NAMES(PointerButton, Left, Right, Middle);

// Shakes an object as the scene says.
class Demo_Shake_Ver3_1 : public ShakeBase {
    COMPONENT(Demo_Shake_Ver3_1, ShakeBase)
};

// Shows one of several objects; a key leads to the next.
class SwitchObjectScript : public Component {
    COMPONENT(SwitchObjectScript, Component, optional(SwitchObject), field(AutoCalculate), field(SetKeyCode))

public:
    int ObjectValue = 0;

protected:
    void OnUpdate() override;

private:
    std::vector<Ref<SceneObject>> SwitchObject;
    bool AutoCalculate = true;  // they are the children
    std::string SetKeyCode = "space";
};
