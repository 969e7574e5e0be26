// One of the player's monsters at home: it looks about, strolls round its place, drives strangers away, and
// is happy when somebody taps it.
#pragma once

#include "home/MainSceneBattle.h"

class HomeMonster : public MainSceneBattle {
    COMPONENT(HomeMonster, MainSceneBattle)

public:
    // Puts a model there and brings it to life.
    static void Settle(SceneObject& model, Vec3 place);

private:
    Routine Live();
    void Greet();

    Vec3 _place;
};
