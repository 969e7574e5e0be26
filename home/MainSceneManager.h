// The one manager of the scene behind the home page. Pages switch its camera off while they cover the scene,
// and screens that show a monster's model put it under the monster root.
//
// Authors of the scene give things to tap a place in it and say what a tap does:
//
//     group MainSceneManager class=MainSceneManager TouchMiner1=miner
//         group miner class=ZVTouch onClick=OnMinerClick(90101)
#pragma once

#include "engine/world/Animator.h"
#include "engine/world/Camera.h"
#include "framework/Names.h"
#include "framework/ui/ZVTouch.h"
#include "home/MainSceneBattle.h"
#include "net/MiningEventArgs.h"
#include "shell/GameSetting.h"

class MainSceneManager : public ZVBehaviour {
    PANEL(MainSceneManager, ZVBehaviour, optional(TouchTreasureChest), optional(TouchKivo),
          optional(TouchCursade), optional(TouchMiner1), optional(TouchMiner2), optional(TouchArena),
          optional(TransformTreasureChest), optional(TransformRootMiner), optional(TransformPointsMiner1),
          optional(TransformPointsMiner2), optional(AnimatorKivo), optional(AnimatorMiner1),
          optional(AnimatorMiner2), optional(CursadeClose), optional(CursadeOpen), optional(ArenaClose),
          optional(ArenaOpen), action(OnMinerClick))

public:
    // None outside of the home scene.
    static Ref<MainSceneManager> Instance() { return _instance; }

    // The effects camera shows only while the player wants to see effects.
    void InItManager(Ref<Camera> vfxCamera, Ref<SceneObject> monsterRoot);
    // Removes whatever screens have put under the monster root.
    void ClearMonsterModel();

    // ---- who is on the isle
    static constexpr int kLawn = 5;  // places
    // One of the player's own, by its sequence id, on a place of the lawn; none when there is no such monster
    // or no model of it.
    Task<Ref<MainSceneBattle>> CreateMonsterObject(int monsterId, int number);
    // A guest from the wild, from the right (0), from the left (1) or from wherever it likes.
    Task<Ref<MainSceneBattle>> CreateEnemyObject(std::optional<int> side = {});
    void RemoveEnemy(MainSceneBattle& enemy) { std::erase(_enemys, Ref<MainSceneBattle>(enemy)); }
    using Monsters = std::vector<Ref<MainSceneBattle>>;  // some may have gone
    const Monsters& Players() const { return _players; }
    const Monsters& Enemys() const { return _enemys; }
    // None when all are beaten or still on their way.
    static Ref<MainSceneBattle> Nearest(const Monsters& monsters, Vec3 place);

    // ---- what the scene may have: things to tap, some with an open and a closed look
    Ref<ZVTouch> TouchTreasureChest, TouchKivo, TouchCursade, TouchMiner1, TouchMiner2, TouchArena;
    Ref<SceneObject> TransformTreasureChest, TransformRootMiner, TransformPointsMiner1, TransformPointsMiner2;
    Ref<Animator> AnimatorKivo, AnimatorMiner1, AnimatorMiner2;
    Ref<SceneObject> CursadeClose, CursadeOpen, ArenaClose, ArenaOpen;
    void OnMinerClick(int minerId) { MinerClick(MiningEventArgs(minerId)); }
    Event<MiningEventArgs> MinerClick;
    // For authors of scenes: the layers that a camera sees with effects and without, and the miners' ids.
    static constexpr int CullingMask_VFX = 4095, CullingMask_NoVFX = 2047;
    static constexpr int MinerMin1 = 90101, MinerMax1 = 90111, MinerMin2 = 90201, MinerMax2 = 90211;

    const Ref<Camera>& SceneMainCamera() const { return _sceneMainCamera; }
    // None unless the scene moves its camera.
    Ref<Animator> AnimatorCamera() const { return _sceneMainCamera->Holder().Get<Animator>(); }
    const Ref<Camera>& VFXCamera() const { return _vfxCamera; }
    const Ref<SceneObject>& MonsterRoot() const { return _monsterRoot; }

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void ShowEffects(const GameSetting::SwitchSetting& setting);
    Task<Ref<MainSceneBattle>> Bring(std::shared_ptr<UserMonsterDataModel> monster, std::string side,
                                     Vec3 from, Vec3 place);
    Routine InviteEnemies();
    static Routine TidyUp();

    inline static Ref<MainSceneManager> _instance;
    Ref<Camera> _sceneMainCamera, _vfxCamera;
    Ref<SceneObject> _monsterRoot;
    Monsters _players, _enemys;
};
