/*
 * Runs a draw's scene as a row of steps moved along by taps, timers and one delayed routine. Enter
 * is the single place where a step changes: it restarts the step's clock and lets ShowStep set
 * cameras and lights to match. OnUpdate looks at taps before times and returns after acting on
 * one, so a release moves one step at most.
 */
#include "economy/gacha/FlagScript.h"

#include "engine/core/Clock.h"
#include "engine/ui/UIPointer.h"

static void ShowOnly(const std::vector<Ref<SceneObject>>& objects, int shown) {
    for (int i = 0; i < int(objects.size()); ++i) objects[size_t(i)]->SetActive(i == shown);
}

static void Play(const Ref<SceneObject>& sound) {
    sound->SetActive(false);
    sound->SetActive(true);
}

void FlagScript::OnStart() {
    Super::OnStart();
    ShowOnly(RecruitSE, -1);
    ResetPlay();
    Enter(Intro);
}

void FlagScript::ResetPlay() {
    // A Greet still waiting from an earlier Raise would otherwise set _cuts in the restarted
    // scene.
    StopAllRoutines();
    _cuts = false;
    Kivo->SetInteger("State", 1);
    Kivo->SetTrigger("Recruit_1");
    Enter(NotStarted);
}

Routine FlagScript::DelayAction(std::function<void()> action, float seconds) {
    co_await WaitSeconds(seconds);
    action();
}

void FlagScript::Enter(int step) {
    _step = step;
    _stepTime = 0;
    ShowStep();
}

void FlagScript::ShowStep() {
    // Steps past the last camera keep it: with four cameras, EndLight (4) and End (5) both show
    // number 3.
    ShowOnly(RecruitCamera, std::min<int>(_step, int(RecruitCamera.size()) - 1));
    if (_step < Raised) ShowOnly(AirVFX, -1);
    NextTime->SetActive(_step <= Intro);
    MonsterVFX->SetActive(_step == Monster || _step == EndLight);
    bool light = _step == Monster;
    ShowOnly(DrawoneLightVFX, light && !Draw ? Rare : -1);
    ShowOnly(DraweventLightVFX, light && Draw ? Rare : -1);
    ShowOnly(EndLightVFX, _step == EndLight ? Rare : -1);
}

void FlagScript::OnUpdate() {
    constexpr float kCut = 0.06f, kFanfare = 3.2f, kMonster = 3.4f, kEndLight = 0.6f;
    Super::OnUpdate();
    float before = _stepTime;
    _stepTime += Clock::FrameTime();
    if (UIPointer::Released()) {
        if (_step <= Intro) return Raise();
        if (_step == EndLight) return Enter(End);
    }
    // Greet sets _cuts and zeroes _stepTime, so the 0.06 seconds count from the greeting, not from
    // the tap.
    if (_step == Raised && _cuts && _stepTime >= kCut) {
        Enter(Monster);
        Play(RecruitSE.at(2));
    } else if (_step == Monster) {
        // Comparing the times before and after this frame plays the sound once, as 3.2 seconds are
        // crossed.
        if (before < kFanfare && _stepTime >= kFanfare) Play(RecruitSE.at(3));
        if (_stepTime >= kMonster) Enter(EndLight);
    } else if (_step == EndLight && _stepTime >= kEndLight) {
        Enter(End);
    }
}

void FlagScript::Raise() {
    constexpr float kRises = 0.8f;
    Kivo->SetTrigger("Recruit_2");
    Play(RecruitSE.at(0));
    Enter(Raised);
    StartRoutine(DelayAction([this] { Greet(); }, kRises));
}

void FlagScript::Greet() {
    Shake_Camera();
    ShowOnly(AirVFX, Rare);
    Play(RecruitSE.at(1));
    _cuts = true;
    _stepTime = 0;
}

COMPONENTS(FlagScript)
