// How fighters charge, choose and cast their skills, and what flies.
#include "battle/skills/KivoSkillManager.h"
#include "engine/core/ForEach.h"
#include "engine/world/Animator.h"
#include "engine/world/NavAgent.h"
#include "tests/battle/BattleFixture.h"

using Skill = KivoSkillObject;

class SkillsTest : public BattleTest {
protected:
    // A skill that hits the nearest enemy, for as much as the fighter's attack.
    static Skill Blow(int id, int type = Skill::Cyclic) {
        Skill skill;
        skill._SkillId = id;
        skill._SkillLevel = 1;
        skill._SkillType = type;
        skill._CycleType = 2;
        skill._TargetType = 3;
        skill._PurposeType = 301;
        skill._AttackDistance = 5;
        skill._CloseType = 1;
        return skill;
    }
    static KivoSkillManager& Give(KivoRoleObject& fighter, const Skill& skill) {
        auto manager = std::make_shared<KivoSkillManager>();
        manager->_Parent = &fighter;
        manager->_MasterSkill = std::make_unique<RoleSkill>(std::make_shared<Skill>(skill));
        manager->_MasterSkill->StartSet(fighter, *manager);
        fighter._RoleSkillManager.push_back(manager);
        return *manager;
    }
};

