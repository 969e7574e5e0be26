// The one manager of the scene behind the home page. Pages switch its camera off while they cover the scene,
// and screens that show a monster's model put it under the monster root.
#pragma once

#include "engine/world/Camera.h"
#include "framework/Names.h"
#include "framework/ServiceHost.h"
#include "home/MainSceneBattle.h"
#include "shell/GameSetting.h"

class MainSceneManager : public ZVBehaviour {
    PANEL(MainSceneManager, ZVBehaviour)

public:
    // None outside of the home scene.
    static Ref<MainSceneManager> Instance() { return _instance; }

    // The effects camera shows only while the player wants to see effects.
    void InItManager(Ref<Camera> vfxCamera, Ref<SceneObject> monsterRoot);
    // Removes whatever screens have put under the monster root.
    void ClearMonsterModel();

    // ---- strangers on the isle: one at a time, and some time after the last has gone the next
    // A monster of the wild at the isle's edge; none when there is no model of it.
    Task<Ref<MainSceneBattle>> CreateEnemyObject();
    void RemoveEnemy(MainSceneBattle& enemy) { std::erase(_enemys, Ref<MainSceneBattle>(enemy)); }
    void AddPlayer(MainSceneBattle& monster);
    // None when there is nobody.
    Ref<MainSceneBattle> NearestEnemy(Vec3 place) const { return Nearest(_enemys, place); }
    Ref<MainSceneBattle> NearestPlayer(Vec3 place) const { return Nearest(_players, place); }

    const Ref<Camera>& SceneMainCamera() const { return _sceneMainCamera; }
    const Ref<Camera>& VFXCamera() const { return _vfxCamera; }
    const Ref<SceneObject>& MonsterRoot() const { return _monsterRoot; }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    using Monsters = std::vector<Ref<MainSceneBattle>>;
    void ShowEffects(const GameSetting::SwitchSetting& setting);
    static Ref<MainSceneBattle> Nearest(const Monsters& monsters, Vec3 place);
    Routine InviteEnemies();
    static Routine TidyUp();

    inline static Ref<MainSceneManager> _instance;
    Ref<Camera> _sceneMainCamera, _vfxCamera;
    Ref<SceneObject> _monsterRoot;
    Monsters _players, _enemys;
};
