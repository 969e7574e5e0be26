// Put on an object of a scene, it holds the speed of the game's time at its own value.
#pragma once

#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"

class TimeScale : public Component {
    COMPONENT(TimeScale, Component, field(timescale))

public:
    float timescale = 1;

protected:
    void OnStart() override { Clock::SetTimeScale(timescale); }
    void OnLateUpdate() override { Clock::SetTimeScale(timescale); }
};
