/*
 * Runs one buff on one fighter. StartSet settles how long it lasts, gives extra life or a shield
 * at once, and has GainCompile turn the skill's ratio into shares that the fighter's stats read.
 * CheckClose then counts steps into seconds, lets RunSkill act at each full one, and reports the
 * end. StartSet must come first, as the others use the fighter and the skill unchecked.
 */
#include "battle/skills/GainControl.h"

#include "battle/fighters/BattleError.h"
#include "battle/fighters/KivoCommon.h"
#include "engine/core/Number.h"

// ---------------------------------------------------------------- start

void GainControl::StartSet(KivoRoleObject& fighter, std::shared_ptr<KivoSkillObject> skill) {
    _Parent = &fighter;
    _SkillObject = std::move(skill);
    Guarded("GainControl", "StartSet", [&] {
        const KivoSkillObject& buff = *_SkillObject;
        if (buff._CycleType == 1 && buff._LifeCycle == 0) _RunType = Endless;
        // Other cycle types keep a limit of 0, so they end with their first full second.
        if (buff._CycleType == 1 || buff._CycleType == 2)
            _MaxLifeCycle = buff._LifeCycle * KivoCommon::_MillisScale;
        if (buff._PurposeType == Purpose::Life && fighter._STATUS < KivoRoleObject::Dead) {
            // Both rise by the same amount, so no lost health is healed: 300 of 1000 with 200
            // extra becomes 500 of 1200.
            fighter._HPMax += ExtraHP();
            fighter.SetHP(fighter.HP() + ExtraHP());
        }
        if (IsShield(buff)) GiveShield();
        GainCompile();
    });
}

int64_t GainControl::ExtraHP() const {
    // Rests on _RoleHP, which StartSet leaves alone, so the amount is the same before and after
    // _HPMax has risen.
    return Convert<int64_t>(_SkillObject->_HarmRatio * float(_Parent->_RoleHP));
}

void GainControl::GiveShield() {
    SufferControl& stats = _Parent->_SufferControl;
    const KivoSkillObject& buff = *_SkillObject;
    // Asking for the attack is more than a read: CompileATK can give the fighter a rage buff on
    // the way.
    float of = buff._PurposeType == Purpose::ShieldByLife     ? float(_Parent->_HPMax)
               : buff._PurposeType == Purpose::ShieldByAttack ? stats.CompileATK()
                                                              : stats.CompileDEF();
    int64_t shield = Convert<int64_t>(buff._HarmRatio * of + float(buff._HarmFix));
    // With a ratio of 0.5 of 1000 and 20 fixed, the shield is 520; a rate of 0.25 and 30 from the
    // stats make it 1.25 * 520 + 30 = 680.
    stats.SVRaise(Convert<int64_t>((stats.CompileSVRate() + 1) * float(shield) + stats.CompileSV()), this);
}

// ---------------------------------------------------------------- what it adds

// Buffs of a class on oneself count once for each of its fighters that stands on the same side.
static int Times(const KivoSkillObject& buff, const KivoRoleObject& fighter) {
    constexpr int kCaster = 1;
    if (buff._Arms == 0 || buff._TargetType != kCaster) return 1;
    const auto& side = KivoCommon::SideOf(fighter._TeamType);
    // The fallen don't count. Three living fighters turn a ratio of 0.1 into 0.3, and that stays
    // until GainCompile runs again, even if one of them falls.
    return int(std::count_if(side.begin(), side.end(), [&](const auto& entry) {
        return entry.second->HP() >= 1 && entry.second->_Arms == buff._Arms;
    }));
}

namespace {

// What buffs raise by their share, by purpose.
struct Raised {
    int purpose;
    float GainControl::*share;
};
// A stat that is raised by the plain ratio needs just a row here; fixed amounts and special cases
// belong in the switch of GainCompile.
constexpr Raised kRaised[] = {
    {Purpose::Attack, &GainControl::_ATK},
    {Purpose::AttackSpeed, &GainControl::_AS},
    {Purpose::MoveSpeed, &GainControl::_MS},
    {Purpose::Dodging, &GainControl::_DR},
    {Purpose::Blocking, &GainControl::_SB},
    {Purpose::Reach, &GainControl::_AR},
    {Purpose::Defence, &GainControl::_DEF},
    {Purpose::LessHarm, &GainControl::_RD},
    {Purpose::CriticalChance, &GainControl::_CS},
    {Purpose::CriticalHarm, &GainControl::_CD},
    {Purpose::LifestealChance, &GainControl::_SuckHPRate},
    {Purpose::Lifesteal, &GainControl::_SuckHP},
    {Purpose::AgainstSwords, &GainControl::_SHRate},
    {Purpose::ResistSwords, &GainControl::_SHRRate},
    {Purpose::AgainstRogues, &GainControl::_PHRate},
    {Purpose::ResistRogues, &GainControl::_PHRRate},
    {Purpose::AgainstMages, &GainControl::_LHRate},
    {Purpose::ResistMages, &GainControl::_LHRRate},
    {Purpose::AgainstArchers, &GainControl::_BHRate},
    {Purpose::ResistArchers, &GainControl::_BHRRate},
    {Purpose::BlockedShare, &GainControl::_SBL},
    {Purpose::HealingTaken, &GainControl::_CureRate},
    {Purpose::AgainstSpears, &GainControl::_LAHRate},
    {Purpose::ResistSpears, &GainControl::_LAHRRate},
};

// An endless one of these is never cast again.
constexpr int kOnce[] = {Purpose::Regeneration, Purpose::Rage, Purpose::Recovery, Purpose::Hidden};

}  // namespace

// Values are assigned, not added, so a second run doesn't double them.
void GainControl::GainCompile() {
    const KivoSkillObject& buff = *_SkillObject;
    for (const Raised& stat : kRaised)
        if (stat.purpose == buff._PurposeType)
            this->*stat.share = buff._HarmRatio * float(Times(buff, *_Parent));
    switch (buff._PurposeType) {
        case Purpose::Attack:
            _ATKFix = float(buff._HarmFix);
            break;
        case Purpose::Defence:
            _DEFFix = float(buff._HarmFix);
            break;
        case Purpose::Regeneration:
            // A flat tenth more attack speed, whatever the ratio; the healing itself is done in
            // RunSkill.
            _AS = 0.1f;
            break;
        case Purpose::MoreHarm:
            _HD = buff._HarmRatio;
            break;
        case Purpose::Hidden:
            _DR = buff._HarmRatio;
            break;
    }
    if (buff._CycleType == 1 && std::count(std::begin(kOnce), std::end(kOnce), buff._PurposeType))
        _Parent->RemoveSkillById(buff._SkillId);
}

// ---------------------------------------------------------------- its life

bool GainControl::CheckClose() {
    // An endless buff leaves before anything is counted. For others, with 10 steps to a second and
    // a limit of 3, the thirtieth call returns true.
    if (_RunType == Endless || ++_SecCount < KivoCommon::_MillisCount) return false;
    _SecCount = 0;
    ++_LifeCycle;
    // Runs before the test for the end, so the last second still has its effect.
    RunSkill();
    return _LifeCycle >= _MaxLifeCycle;
}

void GainControl::RunSkill() {
    float most = float(_Parent->_HPMax), ratio = _SkillObject->_HarmRatio;
    auto heal = [&](double amount) { _Parent->_SufferControl.HPRaise(Convert<int64_t>(amount)); };
    switch (_SkillObject->_PurposeType) {
        case Purpose::Regeneration:
            return heal(ratio * most + float(_SkillObject->_HarmFix));
        case Purpose::Rage:
            // Adds up with each second: a ratio of 0.05 has become 0.15 after three.
            _ATK += ratio;
            return;
        case Purpose::Recovery:
            return heal(0.01 * double(_Parent->_HPMax));
    }
}

void GainControl::ResetGainControl(int skillId) {
    // Only the time starts again; what rage has gathered in _ATK stays.
    if (_SkillObject->_SkillId == skillId) _SecCount = _LifeCycle = 0;
}
