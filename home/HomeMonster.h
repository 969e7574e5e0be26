// A monster at home: it looks about, strolls round its place, and is happy when somebody taps it.
#pragma once

#include "engine/scene/SceneObject.h"

class HomeMonster : public Component {
    COMPONENT(HomeMonster, Component)

public:
    // Puts a model there and brings it to life.
    static void Settle(SceneObject& model, Vec3 place);

private:
    Routine Live();
    Routine TurnTo(float heading);
    Routine StrollTo(Vec3 target);
    void Greet();

    Vec3 _place;
    float _heading = 180;  // degrees; at 180 it faces the player
};
