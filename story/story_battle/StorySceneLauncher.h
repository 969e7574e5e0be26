// "006_Story": the story battle for players, who come from the prologue and go home after it, or as soon as
// they have seen enough.
#pragma once

#include "shell/LoaingMainPage.h"

class StorySceneLauncher : public SceneLauncher {
    PANEL(StorySceneLauncher, SceneLauncher, field(_battle))

protected:
    void OnCreate() override;
    void OnUpdate() override;
    Task<> SetUp() override { co_return; }
    Task<> OpenMainPage() override;

private:
    Ref<SceneObject> _battle;  // hides itself at its end
    bool _begun = false;
};

// Lies over the battle, with the way out.
class StoryMainPage : public UIPageBase {
    PANEL(StoryMainPage, UIPageBase, action(Leave))

private:
    void Leave();
};
