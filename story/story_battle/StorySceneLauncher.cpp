#include "story/story_battle/StorySceneLauncher.h"

#include "battle/screens/WayOn.h"
#include "framework/ui/UIManager.h"
#include "home/IntroVideo.h"
#include "shell/GameSetting.h"

// With this battle the intro is over, also for whoever has seen enough of it.
static void LeaveIntro() {
    EndIntro();
    GoHome();
}

void StorySceneLauncher::OnCreate() {
    SceneLauncher::OnCreate();
    Launch();
}

void StorySceneLauncher::OnUpdate() {
    SceneLauncher::OnUpdate();
    GameSetting::LoadingProgress = 1;
    if (_begun && !_battle->ActiveSelf()) LeaveIntro();
}

// It begins when the loading page is gone.
Task<> StorySceneLauncher::OpenMainPage() {
    co_await UIManager::Instance()->CreateMainPageAsync<StoryMainPage>();
    if (!Alive()) co_return;
    _battle->SetActive(true);
    _begun = true;
}

void StoryMainPage::Leave() { LeaveIntro(); }

COMPONENTS(StorySceneLauncher, StoryMainPage)
