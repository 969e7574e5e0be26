// Prepares a battle's scene: its floor, its places and both sides. "003_Battle" is for every fight,
// "005_BattleLayout" for the team that defends the player in the arena.
#pragma once

#include "shell/LoaingMainPage.h"
#include "data/tables/StageRows.h"

class BattleSceneLauncherBase : public SceneLauncher {
    PANEL(BattleSceneLauncherBase, SceneLauncher)

protected:
    void OnCreate() override;
    void OnUpdate() override;
    Task<> SetUp() override;

private:
    float _progress = 0;
};

class BattleLayoutSceneLauncher : public BattleSceneLauncherBase {
    PANEL(BattleLayoutSceneLauncher, BattleSceneLauncherBase)

protected:
    Task<> OpenMainPage() override;
};

class BattleSceneLauncher : public BattleSceneLauncherBase {
    PANEL(BattleSceneLauncher, BattleSceneLauncherBase)

protected:
    Task<> OpenMainPage() override;
};
