// The first objects of the scenes that belong to the shell.
#pragma once

#include "home/HomeIsle.h"
#include "home/MainSceneManager.h"
#include "net/packets/CommonClientPacket.h"
#include "net/packets/StagePacket.h"
#include "shell/LoaingMainPage.h"

// "000_Loading": opens the loading page for the scene that was asked for.
class LoadingSceneLauncher : public ZVBehaviour {
    PANEL(LoadingSceneLauncher, ZVBehaviour)

protected:
    void OnCreate() override;

private:
    Task<> OpenPage();
};

// "004_ReStart": back to the start page.
class ReStartSceneLauncher : public ZVBehaviour {
    PANEL(ReStartSceneLauncher, ZVBehaviour)

protected:
    void OnCreate() override;

private:
    Task<> OpenPage();
};

// "002_Main", the home scene: after a login it first asks the server for its clock and all that the player
// owns.
class MainSceneLauncher : public SceneLauncher {
    PANEL(MainSceneLauncher, SceneLauncher, field(_isle), field(_manager), field(_vfxCamera),
          field(_monsterRoot))

protected:
    void OnStart() override;
    void OnUpdate() override;
    Task<> SetUp() override;
    Task<> OpenMainPage() override;

private:
    Task<> LoadDataAsync();
    Task<bool> LoadClock();
    Task<bool> LoadHardStages();

    Ref<HomeIsle> _isle;
    Ref<MainSceneManager> _manager;
    Ref<Camera> _vfxCamera;
    Ref<SceneObject> _monsterRoot;
    StagePacket _stagePacket;
    CommonClientPacket _commonClientPacket;
};
