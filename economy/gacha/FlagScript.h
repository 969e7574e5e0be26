// A simpler scene of a draw: a friend raises its flag, the player taps, and cameras cut from view to view
// while the lights of the best monster shine.
#pragma once

#include "engine/ui/UIGraphic.h"
#include "engine/world/Animator.h"
#include "framework/ShakeBase.h"

class FlagScript : public ShakeBase {
    COMPONENT(FlagScript, ShakeBase, field(Draw), field(Rare), field(Kivo), field(RecruitCamera),
              field(MonsterVFX), field(AirVFX), field(DrawoneLightVFX), field(DraweventLightVFX),
              field(EndLightVFX), field(RecruitSE), field(NextTime), action(ResetPlay))

public:
    enum { NotStarted, Intro, Raised, Monster, EndLight, End };
    int RecruitValue() const { return _step; }
    void ResetPlay();
    static Routine DelayAction(std::function<void()> action, float seconds);

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    using Objects = std::vector<Ref<SceneObject>>;
    void Raise();
    void Greet();
    void Enter(int step);
    void ShowStep();

    bool Draw = false;  // many at once
    int Rare = 0;       // the best: 0 N, 1 R, 2 UR
    Ref<Animator> Kivo;
    Objects RecruitCamera;                                            // one for each step
    Objects AirVFX, DrawoneLightVFX, DraweventLightVFX, EndLightVFX;  // by the best monster
    Objects RecruitSE;
    Ref<SceneObject> MonsterVFX, NextTime;

    int _step = NotStarted;
    float _stepTime = 0;
    bool _cuts = false;  // the next view follows at once
};
