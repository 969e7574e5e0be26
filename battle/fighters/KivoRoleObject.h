// One fighter of a battle, of either side: who it is, its own stats, what it has left, its model in the
// scene, its skills, and what it does from one step of the battle to the next.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/fighters/FighterBonus.h"
#include "battle/skills/SufferControl.h"
#include "engine/core/Event.h"
#include "engine/core/Maths.h"
#include "engine/core/Object.h"
#include "engine/core/Random.h"
#include "framework/EventArgs.h"

class Animator;
class Collider;
class KivoSkillManager;
class ModelRenderer;
class NavAgent;
class NavObstacle;
class SceneObject;
struct KivoSkillObject;
struct SoulStoneDataModel;

class KivoRoleObject final : public Object {
public:
    static constexpr int kSkills = 12;
    // What _STATUS says.
    enum Status { Idle = 0, Moving = 1, Casting = 2, Dead = 9 };
    using SkillList = std::vector<std::shared_ptr<KivoSkillManager>>;

    KivoRoleObject();
    ~KivoRoleObject() override;

    // ---- who it is
    int _TeamType = 0;    // 0: the player's side, 1: the enemies'
    int _ArrayPoint = 0;  // its key among its side's fighters
    int _PointId = 0;     // where it was placed; tells fighters of a side apart
    int _SequenceId = 0, _MonsterId = 0, _RarityId = 0, _OccupationId = 0, _RoleLevel = 0, _MonsterType = 0;
    int _OccupationType = 0;  // 1 general, 2 special, 3 main battle
    int _Arms = 0;            // its WeaponClass
    float _SizeScale = 0;
    int64_t _BattlePower = 0;  // as the lineup counted it; 0: summoned

    // ---- its own stats, without strengthening, equipment and buffs
    int64_t _RoleHP = 0;
    int _RoleSV = 0;
    float _SVRate = 0, _RoleATK = 0, _RoleDEF = 0;
    float _RoleAS = 0;  // normal attacks in a battle second
    float _RoleMS = 0, _RoleDR = 0, _RoleSB = 0, _RoleSBL = 0, _RoleAR = 0, _RoleRD = 0, _RoleHD = 0,
          _RoleCS = 0, _RoleCD = 0;
    float _SuckHP = 0, _FixedSuckHP = 0, _SuckHPRate = 0;
    float _SHRate = 0, _SHRRate = 0, _PHRate = 0, _PHRRate = 0, _LHRate = 0, _LHRRate = 0, _BHRate = 0,
          _BHRRate = 0, _LAHRate = 0, _LAHRRate = 0, _CureRate = 0;
    int _TrueDamage = 0;
    int _SkillId[kSkills] = {}, _SkillLevel[kSkills] = {};  // 0: none

    // ---- what others add
    SufferControl _SufferControl;  // hits, buffs, control statuses
    StrengthenControl _StrengthenControl;
    EquipmentControl _EquipmentControl;
    EquipmentSuitControl _EquipmentsuitControl;
    Random _Random;

    // ---- what is left of it
    int64_t _HPMax = 0;
    int _SVMax = 0;
    int64_t HP() const { return _hp; }
    void SetHP(int64_t value);  // up to _HPMax
    int SV() const { return _sv; }
    void SetSV(int value);
    // How far the skill that the player fires is charged; 1: it can be fired.
    float Percent() const { return _percent; }
    void SetPercent(float value);
    void ResetPercent() { _percent = 0; }  // tells nobody
    Event<KivoRoleObject&, const Zavel::Events::ValueChangeEventArgs<int64_t>&> HpChanged;
    Event<KivoRoleObject&, const Zavel::Events::ValueChangeEventArgs<int>&> SvChanged;
    Event<KivoRoleObject&> SkillCompleted;  // it is charged

    // ---- its model. One that is changed into something else keeps its own, hidden, in _TempObject.
    Ref<SceneObject> _ThisObject, _TempObject, _VoodooDollObject, _PumpkinObject, _TransformObject;
    Ref<SceneObject> _VFX;
    Ref<SceneObject> _Dummy_Root, _Dummy_Pelvis, _Dummy_Head, _Dummy_Back, _Dummy_Emission;
    Ref<Animator> _Animator;
    std::vector<Ref<ModelRenderer>> _Renderers;
    Ref<Collider> _Collider;
    Ref<NavAgent> _NavMeshAgent;
    Ref<NavObstacle> _NavMeshObstacle;
    Vec3 _StartPoint;
    // From now on it is seen, hit and moved as this model, which gets what it lacks for that.
    void TakeBody(SceneObject& model, float radius = 0.1f, float height = 0.6f);
    Vec3 Position() const;
    // By the number that skills name it with: 1 emission, 2 head, 3 root, 4 pelvis, 5 back; others: none.
    Ref<SceneObject> Anchor(int number) const;
    void SetMaterial(std::string_view name, float value);  // on every renderer
    // Turns about the vertical only.
    void Face(Vec3 point);

    // ---- what it does now
    int _STATUS = Idle;
    Ref<KivoRoleObject> _EmenyObject;  // whom it attacks
    SkillList _PassiveSkillManager, _RoleSkillManager;
    SkillList _SkillManagerPlayTemp;  // ready to be fired, the next ones last
    std::shared_ptr<KivoSkillManager> _NowPlaySkillManager;
    float _MinATKScope = 100;                    // how near it goes
    int _ActionCloseTime = 0, _ActionCount = 0;  // steps of its last movement, and since then
    int _DieCount = 0;                           // steps
    float _DieValue = 0;                         // how far it has dissolved; 1: it is gone
    bool _IsDieValue = false;

    // ---- before the fight
    void StartSet(Ref<SceneObject> model);
    // Hit points, shield, attack and defence times the factor, and the skills of its suit.
    void AddValue(double magnification);
    void AddSkill(int skillId, int skillLevel);

    // ---- one step of the battle
    void Refresh();     // of the living
    void DieControl();  // of the dead
    void Dissolve();    // of those who have lain there long enough
    void SkillSequenceControl();
    bool PlaySkill();  // false: there is nothing to fire
    void Move();
    // Turns to the nearest enemy and attacks it from now on.
    void SeekEnemy();

    // ---- what others do to it
    bool EnemyCanSelect() const;
    bool CanTarget() const { return EnemyCanSelect() && _STATUS < Dead; }
    // Takes one hit and answers what is left of it.
    int64_t UnderAttack(const std::shared_ptr<KivoSkillObject>& skill, KivoRoleObject& attacker);
    void ResurrectionMonster(int64_t hp);
    void AddSoulGain(int ballId);
    void AddSoulStone(const SoulStoneDataModel* stone);  // none: nothing

    // ---- its skills
    void ActionControl(int actionTime, const std::string& actionName);
    bool CheckCanAction() const { return _ActionCount >= _ActionCloseTime; }
    void AddVocationSkillToPlay();  // fires what the player fires
    bool CheckVocationSkillOnPlay() const;
    void AddSubPlaySkillById(int skillId, int removeId, int skillLevel);
    void RemoveSkillById(int skillId);  // for good, whatever it was about to do
    void RemovePlaySkillById(int skillId);
    void RefreshSkillTrigger(int triggerFunc);

    // ---- what charges them
    void RunHitTrigger();
    void RunTimeTrigger();  // also moves every cast on by a step
    void RunSufferTrigger();
    void RunSufferArmTrigger();
    void RunHPDownTrigger();
    void RunTargetHPDownTrigger();
    void RunDieTrigger();
    void RunSBTrigger();
    void RunCSTrigger();
    void RunDRTrigger();

private:
    void Charge(const char* operation, int trigger);
    void ObeyStatus();
    bool FindEnemy();
    void Stand();
    void Approach();
    std::shared_ptr<KivoSkillManager> ChooseSkill();
    bool IsQueued(int skillId) const;
    void Queue(const std::shared_ptr<KivoSkillManager>& skill);

    int64_t _hp = 0;
    int _sv = 0;
    float _percent = 0;
};
