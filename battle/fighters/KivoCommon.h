// The world that all of a battle shares: both sides' fighters, the pace of its steps, its clock and switches,
// and the pools of its effects. What makes fighters, changes them and rewards them stands beside it.
#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "battle/fighters/KivoRoleObject.h"
#include "battle/fighters/KivoScope.h"
#include "battle/skills/FlyEffectControl.h"
#include "battle/skills/LongEffectControl.h"
#include "data/MonsterBattlePower.h"
#include "engine/core/Task.h"

class ObjectTemplate;
class ParticleEffect;
class SceneObject;
struct MonsterCallDataModel;
struct SoulStoneDataModel;

// Owns a fighter; references to it read as none once it is gone.
struct DestroyFighter {
    void operator()(KivoRoleObject* fighter) const { Destroy(*fighter); }
};
using NewFighter = std::unique_ptr<KivoRoleObject, DestroyFighter>;

// A monster that is to fight, with the model that stands for it.
struct FighterEntry {
    Ref<SceneObject> model;
    std::shared_ptr<UserMonsterDataModel> monster;
    MonsterEquipment equipment;
};

// What sets a summoned monster apart from others of its kind and level.
struct Summoned {
    int star = 0;
    float sizeScale = 1, strength = 1;
};

class KivoCommon {
public:
    // By _ArrayPoint, in the order in which they joined. The dead stay.
    using Side = std::map<int, NewFighter>;

    // ---- the fighters
    static inline Side _MyRole, _EnemyRole;
    static Side& SideOf(int teamType) { return teamType == 0 ? _MyRole : _EnemyRole; }
    // A copy, so that fighters may join meanwhile.
    static std::vector<Ref<KivoRoleObject>> Fighters(int teamType);
    static int PalyerQuantity();  // the living
    static int EnemyQuantity();
    static inline std::unique_ptr<KivoScope> _KivoScope = std::make_unique<KivoScope>();
    static inline LongEffectControl _LongEffectControl;
    static inline FlyEffectControl _FlyEffectControl;

    // ---- pace. 26 steps make a second of the battle.
    static constexpr float kStepTime = 0.033f;  // seconds: two frames of a usual display
    static constexpr int _MillisCount = 26;
    static constexpr float _MillisScale = 33.f / _MillisCount;  // the tables' seconds in the battle's
    static constexpr int _HitBack = 20;                         // steps that a knock-back lasts
    static inline int _Tempo = 1;                               // times as many steps
    static inline bool _Pause = false, _SkillAuto = false, BattleEnd = false;
    // A new battle: no fighters, no effects.
    static void StartSet();
    // Tells this battle from the next while something loads for it.
    static int BattleNumber() { return _battleNumber; }
    // How many steps the time of this frame asks for. Slow displays don't slow the battle down.
    static int CheckNextTick();
    // Everybody and all that flies, once.
    static void Step();
    // What is left of the battle's time, in 100 ns.
    static int64_t GameTimeTicks() { return _gameTimeTicks; }
    static void SetGameTimeTicks(int64_t ticks) { _gameTimeTicks = std::max<int64_t>(ticks, 0); }
    // So long from now, by the clock on the wall, in 100 ns.
    static int64_t CompileEndTick(double milliseconds);

    // ---- effects
    static constexpr int kEffectsLayer = 11;  // players may do without them
    // Hidden, scaled; none when no content has the name. Give it back under the same name.
    static Task<Ref<ParticleEffect>> GetVFXObject(std::string name, float sizeScale);
    static void RecycleVFXObject(std::string_view name, Ref<ParticleEffect> effect);
    static void ClearVFXObject();
    // What its copies are made from; none when no content has the name.
    static Task<std::shared_ptr<ObjectTemplate>> GetEffectObject(std::string name);

    // ---- for whoever looks for a fault; scripts switch it with "debug"
    static inline bool _ShowValues = false, _ShowEnemyValues = false;  // over the fight (BattleValues.h)
    static inline bool _ShowScope = false;                             // marks whom a skill's area takes in
    static inline bool _HPReduce = true;                               // hits take hit points and shields
    struct ShowValue {
        std::string _value;
    };
    // One for each point, as "name:value".
    static void SetShowValue(int point, const std::string& name, const std::string& value);
    static std::vector<ShowValue> GetLookValues();

    // ---- making fighters
    static NewFighter CreateRoleObject(const UserMonsterDataModel& monster);        // the player's side
    static NewFighter CreateArenaEnemyObject(const UserMonsterDataModel& monster);  // the enemies'
    static NewFighter CreateRoleObject(const OccupationQualityDataModel& monster);  // summoned
    static NewFighter CreateEmenyObject(const OccupationQualityDataModel& monster);
    // One that knows all skills of its kind, but only their first level.
    static NewFighter CreateEmenyObject(const UserMonsterDataModel& monster);
    // A skill's id if the monster fights with it, else 0; and its level.
    static int SkillLock(const UserMonsterDataModel& monster, int skillId);
    static int GetSkillLevel(const UserMonsterDataModel& monster, int skillId);
    // Binds the fighter to its entry's model, equipment and suit and lets it join its side.
    static KivoRoleObject& Register(NewFighter fighter, const FighterEntry& entry, const std::string& name,
                                    int pointId, double magnification);
    // Entries without a monster or model are passed over.
    static void CreateSupportMonster(const std::vector<FighterEntry>& entries);
    // What makes a fighter stronger, before it joins: the steps that the monster has taken, or the first so
    // many of its kind; what it wears; and the suit that this makes, or none.
    static void GetStrengthen(KivoRoleObject& fighter, const UserMonsterDataModel& monster);
    static void GetStrengthen(KivoRoleObject& fighter, int count);
    static void GetEquipment(KivoRoleObject& fighter, const std::vector<MonsterEquipDataModel>& pieces);
    static void GetEquipmentSuit(KivoRoleObject& fighter, const MonsterEquipSuitDataModel* suit);
    static std::shared_ptr<KivoSkillObject> SearchSkill(int skillId, int skillLevel);  // none: unknown
    static std::vector<MonsterCallDataModel> SearchMonsterCall(int skillId);
    static std::shared_ptr<SoulStoneDataModel> SearchSoulStone(int stoneId, int stoneLevel);

    // ---- joining and changing in the midst of it
    // It joins when its model is there.
    static void BeginCreateMonster(int teamType, int monsterId, int occupationId, int level, int rarityId,
                                   Vec3 position, Quat rotation, const Summoned& as = {});
    // On a circle round the position; points 0 to 6 are 60 degrees apart.
    static void BeginCreateMonster(int teamType, int monsterId, int occupationId, int level, int rarityId,
                                   Vec3 position, float radius, int createPoint, Quat rotation,
                                   const Summoned& as = {});
    // By its key on its side.
    static void ResurrectionMonster(int teamType, int key, int hp);
    static Task<Ref<SceneObject>> CreateVoodooDollAsync(Vec3 position, Quat rotation = {});
    static Task<Ref<SceneObject>> CreatePumpkinAsync(Vec3 position, Quat rotation = {});
    static Task<Ref<SceneObject>> CreateTransformAsync(Vec3 position, int monsterId, int occupation,
                                                       int harmRatio, Quat rotation = {});
    static void MonsterSwitchVoodooDoll(KivoRoleObject& fighter, Ref<SceneObject> model);
    static void VoodooDollSwitchMonster(KivoRoleObject& fighter);
    static void MonsterSwitchPumpkin(KivoRoleObject& fighter, Ref<SceneObject> model);
    static void PumpkinSwitchMonster(KivoRoleObject& fighter);
    static void MonsterSwitchTransform(KivoRoleObject& fighter, Ref<SceneObject> model);
    static void RoleResetDummy(KivoRoleObject& fighter);  // finds the anchors of its model again
    static Ref<SceneObject> GetTargetChildObject(Ref<SceneObject> root, std::string_view name);

    // ---- soul balls: 72001 to 72004; 0: none
    static inline float _StageSoulBall = 20, _KillSoulBall = 20;  // percent
    static int GetSoulBallId();
    static int TrySoulBall();       // of a killed enemy
    static int TryStageSoulBall();  // of the stage, now and then
    // What is seen on whom it helps; false: there is no such ball.
    static bool TrySoulBallHitVFXId(int ballId, int& effectId);
    // One that the player can tap.
    static void CreateSoulBall(int ballId, Vec3 position);
    static void CreateSoulBallNew(int ballId, int teamType);
    static void BeginKivoSoulBallSkillNew(int count, int teamType);
    // To tap, here and there around a place; one after the other, so many milliseconds apart.
    static Task<> BeginKivoSoulBallSkill(Vec3 position, float radius, int count, int interval);
    static SoulBollStatus GetBollStatus();
    static SoulStoneStatus GetMyStoneStatus();
    static SoulStoneStatus GetEnemyStoneStatus();

private:
    static inline int64_t _gameTimeTicks = 0;
    static inline float _untold = 0;  // of the frames' time, less than a step
    static inline int _battleNumber = 0;
    static inline std::set<std::string> _effects;  // whatever was asked for in this battle
    static inline std::map<int, ShowValue> _lookValues;
};
