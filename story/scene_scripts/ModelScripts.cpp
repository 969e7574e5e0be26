/*
 * Small habits that scene objects carry: they vary animators, restart an effect, turn lights,
 * scroll a picture's texture and hide a finished story battle. The components work independently
 * of each other, except that all RotationScripts count down one shared Rotationleft. The Animator
 * of AnimatorSetting and the UIGraphic of ScrollingRangeUV are fetched once from their own object,
 * so they must be there by then.
 */
#include "story/scene_scripts/ModelScripts.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/core/Regex.h"
#include "engine/ui/UIRect.h"
#include "story/scene_scripts/OpenBattlePlay.h"

static const AnimatorName kOffset{"Offset"}, kMoveBlend{"MoveBlend"}, kIsBlend{"isBlend"};

// ---------------------------------------------------------------- AnimatorSetting

void AnimatorSetting::OnStart() {
    Super::OnStart();
    _animator = Holder().Get<Animator>();
    SetOffset();
    SetMoveBlend(_animator->Name());
}

void AnimatorSetting::SetOffset() {
    if (_isRandomOffset) _animator->SetFloat(kOffset, Random::Shared().Unit());
}

void AnimatorSetting::SetMoveBlend(const std::string& monsterType) {
    if (!_animator->GetBool(kIsBlend)) return;
    // Pointers to members, so the one static table still reads each object's own settings from the
    // scene.
    static const std::map<std::string, float AnimatorSetting::*> speeds = {
        {"1", &AnimatorSetting::_speed200},
        {"2", &AnimatorSetting::_speed150},
        {"3", &AnimatorSetting::_speed100},
        {"4", &AnimatorSetting::_speed150},
        {"5", &AnimatorSetting::_speed200}};
    auto speed = speeds.find(ConvertMonsterID(monsterType));
    if (speed != speeds.end()) _animator->SetFloat(kMoveBlend, this->*speed->second);
}

std::string AnimatorSetting::ConvertMonsterID(const std::string& value) {
    // 11201-7_Wolf_A gives "2", hence _speed150. A name of another form comes back whole and,
    // unless it is itself a digit from 1 to 5, leaves MoveBlend as it was.
    static const Regex model(R"(^\d{2}(\d{1})\d{2}\-\d+_\S+_\S+$)");
    auto matches = model.Matches(value);
    return matches.empty() ? value : matches.front()[1];
}

// ---------------------------------------------------------------- others

void AnimatorEvent_90001::Play01() {
    FX01->SetActive(false);
    FX01->SetActive(true);
}

void MonsterScript::OnStart() {
    Super::OnStart();
    for (auto& child : Holder().Children())
        if (auto animator = child->Get<Animator>()) MonsterAnimator.push_back(animator);
}

void MonsterScript::OnUpdate() {
    constexpr float kLongest = 0.3f;  // seconds; the longer a frame, the likelier a jump
    Random& chance = Random::Shared();
    if (MonsterAnimator.empty()) return;
    auto& chosen = MonsterAnimator[size_t(chance.Range(0, int(MonsterAnimator.size())))];
    chosen->SetFloat("AnimatorSpeed", chance.Range(0.9f, 1.1f));
    // The chance is frame time / 0.3, at 60 frames a second about 5.6 %, so the whole crowd jumps
    // some 3.3 times a second however short the frames are.
    if (Clock::FrameTime() >= chance.Range(0.0f, kLongest)) chosen->SetTrigger("Happy_s");
}

void RotationScript::OnEnable() {
    Super::OnEnable();
    // Refills the shared remainder for all of them, but wakes only this one.
    Rotationleft = 360;
    StopRotate = 1;
}

void RotationScript::OnUpdate() {
    Quat turn = Quat::AngleAxis(RotateValue * float(StopRotate), {0, 1, 0});
    for (auto& light : LightVFX) light->SetWorldRotation(turn * light->WorldRotation());
    if (RotateValue < Rotationleft) Rotationleft -= RotateValue;
    if (RotateValue > Rotationleft) StopRotate = 0;
}

void ScrollingRangeUV::OnCreate() {
    Super::OnCreate();
    _renderer = Holder().Get<UIGraphic>();
    // A copy of its own, or the offset would move every graphic that shares the material.
    _renderer->material =
        _renderer->material ? std::make_shared<Material>(*_renderer->material) : std::make_shared<Material>();
}

void ScrollingRangeUV::OnEnable() {
    Super::OnEnable();
    uvOffset = uvRateStart;
}

void ScrollingRangeUV::OnLateUpdate() {
    uvOffset += uvRateSpeed * Clock::FrameTime();
    for (int axis : {0, 1}) {
        float &offset = Along(uvOffset, axis), &speed = Along(uvRateSpeed, axis);
        // An axis that overshoots is set on the border and turned round: 1.005 becomes 1, and
        // speed 0.5 becomes -0.5. Start must not exceed end on either axis.
        float inside = std::clamp(offset, Along(uvRateStart, axis), Along(uvRateEnd, axis));
        if (speed == 0 || offset == inside) continue;
        offset = inside;
        speed = -speed;
    }
    if (_renderer->Enabled()) _renderer->material->Set(textureName, {uvOffset.x, uvOffset.y, 0, 0});
}

void OpenBattlePlay::OnUpdate() {
    if (PlayController->GameStatus != StoryScript::Status::End) return;
    // Cleared first, or the object would hide itself again as soon as it is shown anew.
    PlayController->GameStatus = StoryScript::Status::None;
    Holder().SetActive(false);
}

COMPONENTS(AnimatorSetting, AnimatorEvent_100008, AnimatorEvent_100016, AnimatorEvent_90001, HideWeapon,
           MonsterScript, RotationScript, ScrollingRangeUV, OpenBattlePlay)
