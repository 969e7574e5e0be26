// How fast the story battle's time goes. The game's own speed comes back with the end of its object.
#pragma once

#include "engine/core/Clock.h"
#include "engine/scene/SceneObject.h"

class StorySpeedScript : public Component {
    COMPONENT(StorySpeedScript, Component, field(StoryTime))

public:
    float StoryTime = 1;

protected:
    void OnUpdate() override { Clock::SetTimeScale(StoryTime); }
    void OnDisable() override { Clock::SetTimeScale(1); }
};
