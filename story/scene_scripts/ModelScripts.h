// Small habits of models and pictures in scenes. Their settings stand in the scene files; operations that
// nothing here calls are called by clips (at 0.3 call=Jump).
#pragma once

#include "engine/ui/UIGraphic.h"
#include "engine/world/Animator.h"
#include "framework/audio/AudioManager.h"

// Models of one kind don't all breathe at the same time, and small ones walk with smaller steps.
class AnimatorSetting : public Component {
    COMPONENT(AnimatorSetting, Component, field(_isRandomOffset), field(_speed100), field(_speed150),
              field(_speed200))

public:
    void SetOffset();
    // By the model's name, in which the third digit is its size: 11201-7_Wolf_A.
    void SetMoveBlend(const std::string& monsterType);
    static std::string ConvertMonsterID(const std::string& value);

protected:
    void OnStart() override;

private:
    bool _isRandomOffset = true;
    float _speed100 = 0.33f, _speed150 = 0.5f, _speed200 = 0.75f;
    Ref<Animator> _animator;
};

class AnimatorEvent_100008 : public Component {
    COMPONENT(AnimatorEvent_100008, Component, field(_audioClipJump), field(_audioClipSword),
              field(_audioClipPunch), field(_audioClipDeath), field(_audioClipPortal), field(_audioClipSteps),
              action(Jump), action(Sword), action(Punch), action(Death), action(Portal), action(Steps))

public:
    void Jump() { Zavel::AudioManager::PlaySoundEffect(_audioClipJump); }
    void Sword() { Zavel::AudioManager::PlaySoundEffect(_audioClipSword); }
    void Punch() { Zavel::AudioManager::PlaySoundEffect(_audioClipPunch); }
    void Death() { Zavel::AudioManager::PlaySoundEffect(_audioClipDeath); }
    void Portal() { Zavel::AudioManager::PlaySoundEffect(_audioClipPortal); }
    void Steps() { Zavel::AudioManager::PlaySoundEffect(_audioClipSteps); }

private:
    Zavel::AudioManager::Clip _audioClipJump, _audioClipSword, _audioClipPunch, _audioClipDeath,
        _audioClipPortal, _audioClipSteps;
};

class AnimatorEvent_100016 : public Component {
    COMPONENT(AnimatorEvent_100016, Component, field(_audioClipFlag), action(Flag))

public:
    void Flag() { Zavel::AudioManager::PlaySoundEffect(_audioClipFlag); }

private:
    Zavel::AudioManager::Clip _audioClipFlag;
};

// Starts an effect anew.
class AnimatorEvent_90001 : public Component {
    COMPONENT(AnimatorEvent_90001, Component, field(FX01), action(Play01))

public:
    void Play01();

private:
    Ref<SceneObject> FX01;
};

class HideWeapon : public Component {
    COMPONENT(HideWeapon, Component, field(Weapon), action(Hide), action(Unhide))

public:
    void Hide() { Weapon->SetActive(false); }
    void Unhide() { Weapon->SetActive(true); }

private:
    Ref<SceneObject> Weapon;
};

// A crowd of models that now and then jump for joy, each at its own pace.
class MonsterScript : public Component {
    COMPONENT(MonsterScript, Component)

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    std::vector<Ref<Animator>> MonsterAnimator;
};

// Turns what lies in its object about the world's upright axis. All of them together have one full turn.
class RotationScript : public Component {
    COMPONENT(RotationScript, Component, field(RotateValue))

public:
    float RotateValue = 1;  // degrees a frame

protected:
    void OnEnable() override;
    void OnStart() override { LightVFX = Holder().Children(); }
    void OnUpdate() override;

private:
    inline static float Rotationleft = 360;
    std::vector<Ref<SceneObject>> LightVFX;
    int StopRotate = 1;  // 0: has come to rest
};

// Moves the picture inside its frame to and fro.
class ScrollingRangeUV : public Component {
    COMPONENT(ScrollingRangeUV, Component, field(uvRateStart), field(uvRateEnd), field(uvRateSpeed),
              field(textureName))

public:
    Vec2 uvRateStart{0, 0}, uvRateEnd{1, 0};  // in widths and heights of the picture
    Vec2 uvRateSpeed{0.5f, 0};                // a second
    Vec2 Offset() const { return uvOffset; }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnLateUpdate() override;

private:
    std::string textureName = "_MainTex";
    Vec2 uvOffset;
    Ref<UIGraphic> _renderer;
};
