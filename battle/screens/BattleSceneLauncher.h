// Prepares a battle's scene: its floor, its places and both sides. "003_Battle" is for every fight,
// "005_BattleLayout" for the team that defends the player in the arena.
#pragma once

#include "data/tables/StageRows.h"
#include "shell/LoaingMainPage.h"

class BattleSceneLauncherBase : public SceneLauncher {
    PANEL(BattleSceneLauncherBase, SceneLauncher)

protected:
    void OnCreate() override;
    void OnUpdate() override;
    Task<> SetUp() override;
    Task<> OpenMainPage() override;

private:
    float _progress = 0;
};

class BattleLayoutSceneLauncher : public BattleSceneLauncherBase {
    PANEL(BattleLayoutSceneLauncher, BattleSceneLauncherBase)
};

class BattleSceneLauncher : public BattleSceneLauncherBase {
    PANEL(BattleSceneLauncher, BattleSceneLauncherBase)
};
