// One of the player's monsters at home: it looks about, strolls round its place, drives strangers away, and
// is happy when somebody taps it.
#pragma once

#include "home/MainSceneBattle.h"

class HomeMonster : public MainSceneBattle {
    COMPONENT(HomeMonster, MainSceneBattle)

public:
    void OnRest(bool rests) override;

protected:
    void OnCreate() override;

private:
    Routine Live();
    Routine LookAt(Vec3 target);
    Routine StrollTo(Vec3 target);
    void Greet();

    bool _rests = false;
};
