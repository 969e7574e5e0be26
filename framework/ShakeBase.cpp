/*
 * Pushes an object out from its starting place and lets it back, for one round or several.
 * Start_Shake_Value requests a round; the update consumes it, and raises it again while rounds are
 * left. Shake_cdTime both times the phases and scales the distance.
 */
#include "framework/ShakeBase.h"

#include "engine/core/Clock.h"
#include "engine/core/Random.h"

void ShakeBase::OnStart() {
    Super::OnStart();
    Object_V3 = Shake_Object->position;
}

void ShakeBase::OnUpdate() {
    struct Preset {
        int direction;
        float speed, time;
        int rounds;
    };
    static constexpr Preset kPresets[] = {{2, 1, 0.07f, 1}, {2, 1, 0.07f, 1}, {8, 5, 0.06f, 5}};
    // Other values leave the fields as they were set.
    if (Hit_Value >= 0 && Hit_Value < int(std::size(kPresets))) {
        const Preset& preset = kPresets[Hit_Value];
        Direction_Value = preset.direction, Shake_Value = preset.speed;
        Shake_Time = preset.time, Round_Value = preset.rounds;
    }
    if (std::exchange(Start_Shake_Value, false)) Round_Shake_Value();
    if (Shake_Mode == Rests) return;
    if (Shake_Mode == GoesOut) {
        Shake_cdTime += Clock::FrameTime();
        if (Shake_cdTime >= Shake_Time) Shake_Mode = ComesBack;
    } else {
        Shake_cdTime -= Clock::FrameTime();
        if (Shake_cdTime <= 0) {
            Shake_Mode = Rests;
            Shake_cdTime = 0;
            Start_Shake_Value = Round_index < Round_Value;
        }
    }
    // The object goes against the direction, as what a camera sees then goes with it.
    int column = (Direction_Value - 1) % 3 - 1, row = (Direction_Value - 1) / 3 - 1;
    Vec3 way = Vec3{float(column), float(row), 0} * (Camera ? -Shake_Value : Shake_Value);
    // Speed 5 over 0.06 seconds reaches about 0.3 units; at time 0 the object is back at
    // Object_V3.
    Shake_Object->position = Object_V3 + way * Shake_cdTime;
}

void ShakeBase::Round_Shake_Value() {
    // 5 is left out, as it gives column 0 and row 0 and so no movement.
    static constexpr int kDirections[] = {1, 2, 3, 4, 6, 7, 8, 9};
    Shake_Mode = GoesOut;
    if (Round_index >= Round_Value) Round_index = 0;
    ++Round_index;
    if (Random_Direction)
        Direction_Value = kDirections[Random::Shared().Range(0, int(std::size(kDirections)))];
}

COMPONENTS(ShakeBase)
