// An earlier scene of a draw under one sky: a circle gathers strength while the player holds, spheres burst,
// a meteor passes, and the lights of the results come down.
#pragma once

#include "engine/world/Animator.h"
#include "engine/world/ParticleEffect.h"

class GachaV1_Script : public Component {
    COMPONENT(GachaV1_Script, Component, field(Draw), field(PressTimeSet), field(MagicCircleVfxSpeed),
              field(MagicCirclechargeVFXScaleSet), field(MagicCannonChargeSkyVFXScaleSet),
              field(MagicCannonChargeSkyVFXScaleSpeedSet), field(Camera), field(Result),
              field(MagicCirclechargeArray), field(MagicSphereBurstArray), field(MagicSphereVfxArray),
              field(MeteorVFX), field(CircleSkyVFX), field(ChargeSkyVFX), field(ChargeEnvironmentSkyVFX),
              field(MagicCannonVFX), field(EndLightVFX))

public:
    enum { Charging, Spheres, Sky, Cannon, End };
    int Stage() const { return _stage; }

protected:
    void OnStart() override;
    void OnUpdate() override;

private:
    using Effects = std::vector<Ref<ParticleEffect>>;
    void Charge();
    void ShowCharge();
    void Enter(int stage);
    // Whether the current stage has just come to this second.
    bool Passed(float seconds) const;

    bool Draw = false;                       // many at once
    float PressTimeSet = 3;                  // seconds to be held
    float MagicCircleVfxSpeed = 2;           // alpha a frame of a sixtieth, of 255
    float MagicCirclechargeVFXScaleSet = 2;  // the circles' largest size
    float MagicCannonChargeSkyVFXScaleSet = 3, MagicCannonChargeSkyVFXScaleSpeedSet = 2;
    Ref<Animator> Camera;
    Effects Result, MagicCirclechargeArray, MagicSphereBurstArray, MagicSphereVfxArray;
    Ref<ParticleEffect> MeteorVFX, CircleSkyVFX, ChargeSkyVFX, ChargeEnvironmentSkyVFX, MagicCannonVFX,
        EndLightVFX;

    int _stage = Charging;
    float _stageTime = 0, _before = 0, PressTime = 0, _scale = 0, _alpha = 0;
};
