// Takes the story battle off the scene once it is over.
#pragma once

#include "story/story_battle/StoryScript.h"

class OpenBattlePlay : public Component {
    COMPONENT(OpenBattlePlay, Component, field(PlayController))

public:
    Ref<StoryScript> PlayController;

protected:
    void OnUpdate() override;
};
