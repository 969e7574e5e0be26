// Fighters that join in the midst of a battle, and those that take on another model for a while.
#include <numbers>

#include "battle/fighters/BattleError.h"
#include "battle/fighters/KivoCommon.h"
#include "data/MonsterKeys.h"
#include "data/tables/Monsters.h"
#include "data/tables/Skills.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/world/Animator.h"
#include "engine/world/NavAgent.h"
#include "framework/ZVDebugMsg.h"
#include "framework/content/ZVAddressable.h"

using Zavel::ZVAddressable;

static constexpr char kClass[] = "KivoCommon";

// ---------------------------------------------------------------- summons

// What its skills show is there before it acts.
static Task<> LoadEffects(OccupationQualityDataModel monster) {
    // Collecting the skill ids in a set drops repeats, and ids of 0 or below name no skill here.
    // SelectSkill takes two parallel lists, so each id is paired with a level of its own, and that
    // is 1 whatever the level of the monster.
    std::set<int32_t> skills;
    for (int32_t id : monster.GetSkillIds())
        if (id > 0) skills.insert(id);
    std::vector<int32_t> ids(skills.begin(), skills.end()), levels(ids.size(), 1);
    std::set<std::string> effects;
    for (const auto& skill : SelectSkill(ids, levels))
        for (const std::string& effect : skill.GetVFXId())
            if (KivoSkillObject::Names(effect)) effects.insert(effect);
    // A false result means that no load has begun, so there is nothing to wait for, and the
    // summons goes on without it.
    ContentHandle<std::vector<std::shared_ptr<ObjectTemplate>>> handle;
    if (ZVAddressable::TryLoadAssetsAsync<ObjectTemplate>(std::vector(effects.begin(), effects.end()),
                                                          handle))
        co_await handle;
}

// The battle's number is taken before the first wait and compared after the last one, since a
// battle may end, and another begin, while the model and its effects load. A fighter whose battle
// is over must not be registered in the next, so its model is destroyed instead. The check for an
// empty model stands before both, as Destroy and Register need a real one.
static Task<> Summon(int teamType, OccupationQualityDataModel monster, Vec3 position, Quat rotation) {
    int battle = KivoCommon::BattleNumber();
    ContentHandle<Ref<SceneObject>> handle;
    std::string key = ModelKey(monster.MonsterId, monster.OccupationId, monster.MonsterType == 2);
    if (!ZVAddressable::TryInstantiateAsync(key, handle, position, rotation)) co_return;
    Ref<SceneObject> model = co_await handle;
    co_await LoadEffects(monster);
    if (!model) co_return;
    if (battle != KivoCommon::BattleNumber()) co_return Destroy(*model);  // its own is over
    bool ally = teamType == 0;
    // The size of the side is read here, after the waits, so it counts those who have joined in
    // the meantime.
    KivoCommon::Register(
        ally ? KivoCommon::CreateRoleObject(monster) : KivoCommon::CreateEmenyObject(monster), {model},
        ally ? "NewRole" : "NewEmeny", int(KivoCommon::SideOf(teamType).size()), 1);
}

void KivoCommon::BeginCreateMonster(int teamType, int monsterId, int occupationId, int level, int rarityId,
                                    Vec3 position, float radius, int createPoint, Quat rotation,
                                    const Summoned& as) {
    if (createPoint < 0 || createPoint > 6) return LogError("_CreatePoint 輸入錯誤");
    // The points lie on a circle round the given position, 60 degrees apart, and point 1 lies
    // straight along x. Point 2 with a radius of 2 gives 60 degrees, and so moves the position by
    // 1 in x and about 1.73 in z. The height stays as it was given.
    double angle = (createPoint * 60 - 60) * std::numbers::pi / 180;
    position += Vec3{float(radius * std::cos(angle)), 0, float(radius * std::sin(angle))};
    BeginCreateMonster(teamType, monsterId, occupationId, level, rarityId, position, rotation, as);
}

void KivoCommon::BeginCreateMonster(int teamType, int monsterId, int occupationId, int level, int rarityId,
                                    Vec3 position, Quat rotation, const Summoned& as) {
    // The row is looked up before anything is loaded, so an unknown mix of id, rarity, occupation
    // and level ends in a warning and leaves the battle as it was.
    auto monster =
        SelectMonster(monsterId, rarityId, occupationId, level, as.star, as.sizeScale, as.strength);
    if (!monster)
        return Zavel::ZVDebugMsg::CustomLogWarn(Format(
            "(203)魔物職業素質資料表無該資料，MonsterId:{0}，OccupationId:{1}，RarityId:{2}，Level:{3}",
            monsterId, occupationId, rarityId, level));
    // Nobody waits for this task: the caller goes on at once, and the fighter joins its side some
    // time later.
    Summon(teamType, *monster, position, rotation);
}

// The fallen are looked for in the side's own map, so a fighter can rise again only while its
// entry is still there. The team is checked first because SideOf is asked with it.
void KivoCommon::ResurrectionMonster(int teamType, int key, int hp) {
    if (teamType != 0 && teamType != 1) return Zavel::ZVDebugMsg::CustomLogWarn("teamType 錯誤");
    auto fallen = SideOf(teamType).find(key);
    if (fallen == SideOf(teamType).end()) return Zavel::ZVDebugMsg::CustomLogWarn("輸入索引錯誤");
    fallen->second->ResurrectionMonster(hp);
}

// ---------------------------------------------------------------- other models

Task<Ref<SceneObject>> KivoCommon::CreateVoodooDollAsync(Vec3 position, Quat rotation) {
    return ZVAddressable::InstantiateAsync("310001_Monster_Prefab", {}, position, rotation);
}
Task<Ref<SceneObject>> KivoCommon::CreatePumpkinAsync(Vec3 position, Quat rotation) {
    return ZVAddressable::InstantiateAsync("310002_Monster_Prefab", {}, position, rotation);
}
Task<Ref<SceneObject>> KivoCommon::CreateTransformAsync(Vec3 position, int monsterId, int occupation,
                                                        int harmRatio, Quat rotation) {
    // The third argument picks the kind of model: here a harmRatio of 1 or more sets it, while
    // Summon sets it for a MonsterType of 2.
    return ZVAddressable::InstantiateAsync(ModelKey(monsterId, occupation, harmRatio >= 1), {}, position,
                                           rotation);
}

// The fighter stands where it stood, as another model.
static void Become(KivoRoleObject& fighter, SceneObject& model, float radius = 0.1f, float height = 0.6f) {
    // The old model is fetched before TakeBody hands the fighter its new one. It is only hidden,
    // not destroyed, which lets EndHex bring it back later. The animator is looked at last, after
    // the change of body, and a model may have none.
    Ref<SceneObject> before = fighter._ThisObject;
    model.SetWorldPosition(before->WorldPosition());
    model.SetWorldRotation(before->WorldRotation());
    before->SetActive(false);
    model.SetActive(true);
    fighter.TakeBody(model, radius, height);
    if (fighter._Animator) fighter._Animator->SetBool("Idle", true);
}

// A thing that hangs there, and that others walk round.
static void Hex(KivoRoleObject& fighter, SceneObject& model) {
    // This must come before Become, or the way back to the fighter's own model would be lost. The
    // doll and the pumpkin share this one field.
    fighter._TempObject = fighter._ThisObject;
    Become(fighter, model, 0.08f, 0.4f);
    fighter._NavMeshObstacle->SetEnabled(true);
    if (fighter._Animator) fighter._Animator->SetTrigger("Hanging");
}
static void EndHex(KivoRoleObject& fighter) {
    // The exchange empties _TempObject as it reads it, so ending a hex twice, or ending one that
    // never began, changes nothing. The fighter gets the default radius and height of Become
    // again, 0.1 and 0.6 in place of 0.08 and 0.4.
    if (Ref<SceneObject> own = std::exchange(fighter._TempObject, {})) Become(fighter, *own);
}

void KivoCommon::MonsterSwitchVoodooDoll(KivoRoleObject& fighter, Ref<SceneObject> model) {
    fighter._VoodooDollObject = model;
    Hex(fighter, *model);
}
void KivoCommon::VoodooDollSwitchMonster(KivoRoleObject& fighter) { EndHex(fighter); }
void KivoCommon::MonsterSwitchPumpkin(KivoRoleObject& fighter, Ref<SceneObject> model) {
    fighter._PumpkinObject = model;
    Hex(fighter, *model);
}
void KivoCommon::PumpkinSwitchMonster(KivoRoleObject& fighter) { EndHex(fighter); }

// For the rest of the battle.
void KivoCommon::MonsterSwitchTransform(KivoRoleObject& fighter, Ref<SceneObject> model) {
    // Unlike Hex, this does not store the earlier model in _TempObject, so EndHex gets no way back
    // from here.
    fighter._TransformObject = model;
    Become(fighter, *model);
}

// ---------------------------------------------------------------- anchors

void KivoCommon::RoleResetDummy(KivoRoleObject& fighter) {
    // The anchors are looked up below the model that the fighter has now, so they have to be found
    // again after a change of model. One that the model lacks becomes empty, and does not keep its
    // old value.
    auto find = [&](std::string_view name) { return GetTargetChildObject(fighter._ThisObject, name); };
    fighter._Dummy_Root = find("Dummy_Root");
    fighter._Dummy_Pelvis = find("Dummy_Pelvis");
    fighter._Dummy_Head = find("Dummy_Head");
    fighter._Dummy_Back = find("Dummy_Back");
    fighter._Dummy_Emission = find("Dummy_Emission");
}

// The last one: what a model wears may bring anchors of its own.
Ref<SceneObject> KivoCommon::GetTargetChildObject(Ref<SceneObject> root, std::string_view name) {
    Ref<SceneObject> found;
    Guarded(kClass, "GetTargetChildObject", [&] {
        root->Visit([&](SceneObject& object) {
            // Each match overwrites the one before, and the walk does not stop early. With two
            // active objects of the same name the later visited one is returned, hidden ones are
            // passed over, and without a match the result is empty.
            if (object.IsActive() && object.Name() == name) found = object;
        });
    });
    return found;
}
