/*
 * Plays the scene as stages on one clock: Charge handles the hold, and afterwards time alone leads
 * from Spheres to End. Enter zeroes _stageTime, so the seconds in OnUpdate count from the start of
 * the current stage. _before keeps the previous frame's time, from which Passed picks out moments
 * that should act once.
 */
#include "economy/gacha/GachaV1_Script.h"

#include "engine/core/Clock.h"
#include "engine/ui/UIPointer.h"

static constexpr int kMany = 11;

static void ShowAll(const std::vector<Ref<ParticleEffect>>& effects, bool shown) {
    for (auto& effect : effects) effect->SetActive(shown);
}

void GachaV1_Script::OnStart() {
    Super::OnStart();
    // The minimum keeps resize from adding empty references when the scene holds fewer effects
    // than the draw. What is cut off here is no longer touched by ShowAll.
    Result.resize(std::min(Result.size(), size_t(Draw ? kMany : 1)));
    for (const Effects* effects : {&Result, &MagicSphereBurstArray, &MagicSphereVfxArray})
        ShowAll(*effects, false);
    for (auto& effect :
         {MeteorVFX, CircleSkyVFX, ChargeSkyVFX, ChargeEnvironmentSkyVFX, MagicCannonVFX, EndLightVFX})
        effect->SetActive(false);
    ShowCharge();
}

bool GachaV1_Script::Passed(float seconds) const { return _before < seconds && _stageTime >= seconds; }

void GachaV1_Script::OnUpdate() {
    _before = _stageTime;
    _stageTime += Clock::FrameTime();
    if (_stage == Charging) {
        Charge();
    } else if (_stage == Spheres && _stageTime >= 1.5f) {
        MeteorVFX->SetActive(true);
        Enter(Sky);
    } else if (_stage == Sky) {
        if (Passed(1.5f)) CircleSkyVFX->SetActive(true);
        if (Passed(1.9f)) {
            ChargeSkyVFX->SetActive(true);
            ChargeEnvironmentSkyVFX->SetActive(true);
            ShowAll(Result, true);
        }
        if (Passed(2)) Camera->SetInteger("Stage", 2);
        // Size is time over the divisor, up to the limit: with 2 and 3 it starts at 1, reaches 3
        // at 6 seconds and holds until the shot at 6.5. A larger divisor makes it grow more
        // slowly.
        if (_stageTime >= 2)
            ChargeSkyVFX->Holder().scale =
                Vec3{1, 1, 1} *
                std::min(_stageTime / MagicCannonChargeSkyVFXScaleSpeedSet, MagicCannonChargeSkyVFXScaleSet);
        if (_stageTime < 6.5f) return;
        Camera->SetBool("Shoot", true);
        MagicCannonVFX->SetActive(true);
        Enter(Cannon);
    } else if (_stage == Cannon && _stageTime >= 3.5f) {
        EndLightVFX->SetActive(true);
        Enter(End);
    }
}

void GachaV1_Script::Enter(int stage) {
    _stage = stage;
    _stageTime = 0;
}

void GachaV1_Script::Charge() {
    constexpr float kSettles = 0.35f, kFullAlpha = 55, kFrames = 60;
    // Without a hold, or in the stage's first 0.35 seconds, way is -1, and time, size and alpha
    // run back as fast as they grow.
    float frame = Clock::FrameTime(), way = UIPointer::Held() && _stageTime >= kSettles ? 1 : -1;
    Camera->SetBool("Press", way > 0);
    PressTime = std::max(PressTime + way * frame, 0.0f);
    _scale = std::clamp(_scale + way * frame, 0.0f, MagicCirclechargeVFXScaleSet);
    // Speed 2 adds 120 a second, whatever the frame rate, so the limit of 55 is reached in about
    // 0.46 seconds.
    _alpha = std::clamp(_alpha + way * MagicCircleVfxSpeed * frame * kFrames, 0.0f, kFullAlpha);
    ShowCharge();
    if (PressTime <= PressTimeSet) return;
    ShowAll(MagicCirclechargeArray, false);
    ShowAll(MagicSphereBurstArray, true);
    ShowAll(MagicSphereVfxArray, true);
    Camera->SetInteger("Stage", 1);
    Enter(Spheres);
}

void GachaV1_Script::ShowCharge() {
    static const Color kColors[] = {Color::Hex(0xFF8854FF), Color::Hex(0xFFDA70FF), Color::Hex(0xFFC023FF)};
    for (size_t i = 0; i < MagicCirclechargeArray.size(); ++i) {
        MagicCirclechargeArray[i]->Holder().scale = Vec3{1, 1, 1} * _scale;
        MagicCirclechargeArray[i]->startColor = kColors[i % std::size(kColors)].WithAlpha(_alpha / 255);
    }
}

COMPONENTS(GachaV1_Script)
