// Shakes an object out and back, in rounds; Shake_Camera starts it. Scripts of scenes derive from it.
#pragma once

#include "engine/scene/SceneObject.h"

class ShakeBase : public Component {
    COMPONENT(ShakeBase, Component, field(Shake_Object), field(Camera), field(Random_Direction),
              field(Direction_Value), field(Shake_Value), field(Shake_Time), field(Round_Value),
              field(Hit_Value), action(Shake_Camera))

public:
    int Hit_Value = 0;  // a preset; above 2 the settings below count
    void Shake_Camera() { Start_Shake_Value = true; }
    int Rounds() const { return Round_index; }

protected:
    void OnStart() override;
    void OnUpdate() override;

    Ref<SceneObject> Shake_Object;

private:
    void Round_Shake_Value();

    bool Camera = true;  // false: the other way round
    bool Random_Direction = false;
    int Direction_Value = 2;   // as on a keypad: 8 is up
    float Shake_Value = 1;     // units a second
    float Shake_Time = 0.07f;  // seconds of the way out
    int Round_Value = 1;

    Vec3 Object_V3;  // where it rests
    enum { Rests, GoesOut, ComesBack } Shake_Mode = Rests;
    float Shake_cdTime = 0;
    int Round_index = 0;
    bool Start_Shake_Value = false;
};
