/*
 * Turns a skill that lands on a fighter into changes of its hit points, shield, buffs and control
 * status. EffectHit is the way in: heals measured by a stat end there, and other purposes go on to
 * SufferCompile, which computes the damage, takes it off the shield or the hit points, and adds
 * buffs and statuses only if the fighter still lives. The attacker's own SufferControl supplies
 * its stats and receives what it gains from the hit. Refresh runs once a step and undoes what an
 * ended buff has given. StartSet must come first, because the rest works through _Parent.
 */
#include "battle/skills/SufferControl.h"

#include "battle/BattleSetting.h"
#include "battle/fighters/BattleError.h"
#include "battle/fighters/KivoCommon.h"
#include "data/MonsterBattlePower.h"
#include "data/WeaponClass.h"
#include "engine/core/Number.h"
#include "engine/world/Animator.h"
#include "framework/audio/AudioManager.h"

static constexpr char kClass[] = "SufferControl";
// Refresh also multiplies a buff's _LifeCycle by this to get steps: 4 becomes 120. A change here
// therefore alters more than the short effects.
static constexpr int kEffectTime = 30;  // steps

namespace {

// What a hit does by its skill's purpose. Those that aren't listed only harm.
enum Effect {
    // Has no bit, so it fails the tests for Harms, Rolls and Hits alike.
    Helps = 0,
    Harms = 1,
    Rolls = 2,  // dodges and the like charge skills
    Hits = 4,   // being hit charges skills
    Strikes = Harms | Rolls | Hits
};
struct HitRule {
    int first, last;  // purposes
    int effects;
};
// Both ends of a range belong to it, and EffectsOf takes the first range that fits.
constexpr HitRule kHitRules[] = {
    {0, 0, Helps},
    {Purpose::Life, Purpose::Recovery, Helps},
    {Purpose::Burn, Purpose::Dazzle, Strikes},
    {Purpose::Steadfast, Purpose::Invulnerable, Helps},
    {Purpose::Cheer, Purpose::Cheer, Strikes},
    {Purpose::Hidden, Purpose::Marked, Hits},
    {Purpose::Doll, Purpose::Pumpkin, Harms | Hits},
    {Purpose::Sleep, Purpose::Stone, Strikes},
    {Purpose::Blow, Purpose::Blow, Strikes},
    {Purpose::Strike, Purpose::Giantslayer, Strikes},
    {Purpose::SoulBalls, Purpose::SoulBalls, Helps},
    {Purpose::Volley, Purpose::Thrust, Strikes},
    {Purpose::HealByLife, Purpose::LeapBehind, Helps},
    {Purpose::Drain, Purpose::Drain, Strikes},
    {Purpose::Revive, Purpose::LeapBefore, Helps},
    {Purpose::Summon, Purpose::Summon, Helps},
    {Purpose::Free, Purpose::Recharge, Helps},
};

// The classes that fight each other: how well others do against each, how well others resist it, and the
// statistics of what was done to it.
struct Arms {
    int arms;
    // Read from the attacker, by the class of the one that is hit; the resistance is read from the
    // one that is hit, by the attacker's class.
    float (SufferControl::*against)() const;
    float (SufferControl::*resistance)() const;
    int32_t Failed::*harm, Failed::*extra;
};
constexpr Arms kArms[] = {
    {WeaponClass::Sword, &SufferControl::CompileSHRate, &SufferControl::CompileSHRRate, &Failed::_Sworddamage,
     &Failed::_SworddamageAdd},
    {WeaponClass::Archer, &SufferControl::CompileBHRate, &SufferControl::CompileBHRRate,
     &Failed::_Archerdamage, &Failed::_ArcherdamageAdd},
    {WeaponClass::Mage, &SufferControl::CompileLHRate, &SufferControl::CompileLHRRate, &Failed::_Magedamage,
     &Failed::_MagedamageAdd},
    {WeaponClass::Rogue, &SufferControl::CompilePHRate, &SufferControl::CompilePHRRate, &Failed::_Rougedamage,
     &Failed::_RougedamageAdd},
    {WeaponClass::Spear, &SufferControl::CompileLAHRate, &SufferControl::CompileLAHRRate,
     &Failed::_Speardamage, &Failed::_SpeardamageAdd},
};

}  // namespace

static int EffectsOf(const KivoSkillObject& skill) {
    for (const HitRule& rule : kHitRules)
        if (skill._PurposeType >= rule.first && skill._PurposeType <= rule.last) return rule.effects;
    // A purpose outside the ranges takes hit points but runs none of the triggers for being hit,
    // dodging or blocking.
    return Harms;
}
// Decides only whether the triggers of a dodge, block or critical hit run. The rolls themselves
// don't ask for it.
bool SufferControl::IsBlow(const KivoSkillObject& skill) { return EffectsOf(skill) & Rolls; }
// By the hundred of their purpose; round hundreds are neither.
static bool IsBuff(int purpose) { return purpose > 100 && purpose < 200; }
// 250 is a status, but 200 and 300 are not.
static bool IsStatus(int purpose) { return purpose > 200 && purpose < 300; }
// Null for a class that isn't in kArms; such a fighter has no advantage or drawback by class, and
// damage to it isn't counted by class.
static const Arms* ArmsOf(const KivoRoleObject& fighter) {
    for (const Arms& arms : kArms)
        if (arms.arms == fighter._Arms) return &arms;
    return nullptr;
}

// Relies on the order of the states: whatever is numbered from Dead upwards no longer counts as
// living.
static bool Lives(const KivoRoleObject& fighter) { return fighter._STATUS < KivoRoleObject::Dead; }

void SufferControl::StartSet(KivoRoleObject& fighter) {
    _Parent = &fighter;
    _StatusBuffer.StartSet(fighter);
}

// ---------------------------------------------------------------- a hit

void SufferControl::EffectHit(const std::shared_ptr<KivoSkillObject>& skill, KivoRoleObject& attacker) {
    Guarded(kClass, "EffectHit", [&] {
        // Comes before any roll, so the effect and sound of the hit appear even if it is then
        // dodged.
        ShowHit(*skill);
        float of;
        switch (skill->_PurposeType) {
            // This heal is measured by the healed fighter's own maximum, the next two by the stats
            // of whoever casts it. With 1000 hit points at most, a ratio of 0.1, a fixed 50 and a
            // cure rate of 0.2, it gives about (100 + 50) * 1.2 = 180.
            case Purpose::HealByLife:
                of = float(_Parent->_HPMax);
                break;
            case Purpose::HealByAttack:
                of = attacker._SufferControl.CompileATK();
                break;
            case Purpose::HealByDefence:
                of = attacker._SufferControl.CompileDEF();
                break;
            default:
                // Leaves the whole lambda, so the sum below never reads an unset value.
                return SufferCompile(skill, attacker);
        }
        int64_t amount = Convert<int64_t>(of * skill->_HarmRatio + float(skill->_HarmFix));
        HPRaise(Convert<int64_t>((1 + CompileCureRate()) * float(amount)));
    });
}

float SufferControl::EffectSize(const KivoSkillObject& skill) const {
    // A size of zero or less in the skill means that the effect grows with the fighter.
    return skill._HitEffectSizeScale > 0 ? skill._HitEffectSizeScale : _Parent->_SizeScale;
}

void SufferControl::ShowHit(const KivoSkillObject& skill) {
    KivoCommon::_LongEffectControl.AddSkillEffect(skill._HitEffectCloseValue, skill._HitEffectName,
                                                  EffectSize(skill), _Parent->Anchor(skill._HitEffectPoint));
    if (skill._SoundEffectType == 1 && KivoSkillObject::Names(skill._SoundEffectId))
        Zavel::AudioManager::PlaySoundEffect(skill._SoundEffectId + "_SkillSE");
}

void SufferControl::SufferCompile(const std::shared_ptr<KivoSkillObject>& skill, KivoRoleObject& attacker) {
    Guarded(kClass, "SufferCompile", [&] {
        int type = skill->_PurposeType;
        int effects = EffectsOf(*skill);
        // Computed for helpful purposes too, with its rolls and lifesteal; only the call of Lose
        // below leaves the damage out for them.
        int64_t harm = SufferValues(skill->_HarmRatio, attacker, *skill);
        SufferControl& other = attacker._SufferControl;
        // Takes half of the computed damage, before Lose looks at status or shield: 200 gives 100,
        // then the cure rate is applied.
        if (type == Purpose::Drain)
            other.HPRaise(
                Convert<int64_t>((1 + CompileCureRate()) * float(Convert<int64_t>(double(harm) * 0.5))));
        if (float heal = other.CompileFixedSuckHP(); heal > 0) other.HPRaise(Convert<int64_t>(heal));
        Lose(effects & Harms ? harm : 0, attacker);
        // Keeps Die from running twice: one who had fallen before leaves here, and one whose
        // points have just run out goes on to the next line. Neither gets triggers, buffs or
        // statuses from this hit.
        if (!Lives(*_Parent)) return;
        if (_Parent->HP() <= 0) return Die();

        if (effects & Hits) {
            _Parent->RunSufferTrigger();
            if (attacker._Arms == WeaponClass::Archer) _Parent->RunSufferArmTrigger();
            attacker.RunTargetHPDownTrigger();
        }
        // A buff with the HPDown trigger isn't added by the hit, unless it is a shield. Shields
        // are added whatever their purpose is.
        bool buff = IsBuff(type) && skill->_TriggerFunc != KivoSkillObject::HPDown;
        if (buff || GainControl::IsShield(*skill)) AddGain(skill);
        if (IsStatus(type)) _StatusBuffer.AddStatus(skill);
        _StatusBuffer.AddSuitStatus(*skill);
        _Parent->RunHPDownTrigger();
    });
}

// A shield takes the whole hit, even when hardly anything is left of it.
void SufferControl::Lose(int64_t harm, const KivoRoleObject& attacker) {
    // While this is off, hits cost neither shield nor hit points.
    if (!KivoCommon::_HPReduce) return;
    // The held status changes the damage before the shield takes it: 200 becomes 150 under Burn,
    // 250 under Poison, 400 under Ice and 0 under Invulnerable.
    switch (_StatusBuffer.Purpose()) {
        case Purpose::Burn:
            harm = Convert<int64_t>(double(harm) * 0.75);
            break;
        case Purpose::Poison:
            harm = Convert<int64_t>(double(harm) * 1.25);
            break;
        case Purpose::Invulnerable:
            harm = 0;
            break;
        case Purpose::Ice:
            harm *= 2;
            break;
    }
    // Returns before the statistics, so what a shield absorbs is not counted.
    if (_Parent->SV() >= 1) return SVReduce(harm);
    LoseHP(harm);
    if (attacker._TeamType != 0) return;

    Failed& statistics = BattleSetting::failed;
    auto count = [&](int32_t Failed::*member, int64_t amount) {
        statistics.*member = Narrow(statistics.*member + amount);
    };
    // Exactly one of the three grows, and rarity is asked first: an attacker of rarity 3 counts
    // there even if its occupation is 2.
    count(attacker._RarityId == 3         ? &Failed::_URdamage
          : attacker._OccupationType == 2 ? &Failed::_Specialdamage
                                          : &Failed::_Nomaldamage,
          harm);
    const Arms* arms = ArmsOf(*_Parent);
    if (!arms) return;
    count(arms->harm, harm);
    // If the attacker's class has the advantage, a fifth is noted as extra besides the full
    // amount: 500 adds 500 to harm and 100 to extra.
    if (WeaponClass::BeatenBy(attacker._Arms) == arms->arms)
        count(arms->extra, Convert<int64_t>(double(harm) * 0.2));
}

void SufferControl::Die() {
    // Set before the triggers run, so that HPRaise and SVRaise already refuse the fighter when
    // they do.
    _Parent->_STATUS = KivoRoleObject::Dead;
    _StatusBuffer.Die();
    if (_Parent->_Animator) _Parent->_Animator->SetTrigger("Die");
    _Parent->RunDieTrigger();
}

// ---------------------------------------------------------------- its damage

bool SufferControl::Roll(float chance) { return _Parent->_Random.Unit() > 1 - chance; }

void SufferControl::ShowOnHead(const std::string& effectId) {
    KivoCommon::_LongEffectControl.AddLongEffect(_Parent->_Dummy_Head, kEffectTime, effectId, 1);
}

int64_t SufferControl::SufferValues(float harmRatio, KivoRoleObject& attacker, const KivoSkillObject& skill) {
    int64_t result = 0;
    Guarded(kClass, "SufferValues", [&] {
        SufferControl& other = attacker._SufferControl;
        // The ratio comes on top of the plain attack, so a ratio of 0 still strikes with all of
        // it. With attack 1000, ratio 0.5, a fixed 100 and a CompileHD of 0.1 this is (1500 + 100)
        // * 1.1 = 1760.
        float harm = ((harmRatio + 1) * other.CompileATK() + float(skill._HarmFix)) * (other.CompileHD() + 1);
        if (skill._TrueDamageType == 0) harm += other.CompileTrueDamage();
        // A skill without damage leaves before the dodge is rolled, so it shows no dodge and runs
        // no trigger for one. A dodged hit returns 0.
        if (harm == 0 || Dodge(skill)) return;

        // The reductions multiply: 1760 with a defence share of 0.25 and a CompileRD of 0.1 leaves
        // 1760 * 0.75 * 0.9 = 1188. A CompileRD above 1 would turn the sign, hence the lower
        // bound.
        harm = std::max(harm * (1 - DefenceShare(attacker)) * (1 - CompileRD()), 0.f);
        // Resistance can outweigh all else, but no blow heals.
        harm *= std::max(ArmCounteract(attacker) + ArmStrengthenCompile(attacker), 0.f);
        // A critical hit can't be blocked; the block is rolled only when there was none.
        if (!Critical(harm, attacker, skill)) Block(harm, skill);
        if (skill._PurposeType == Purpose::Giantslayer) {
            static constexpr double shares[] = {0.15, 0.1, 0.05};
            // Added last, so neither a critical hit nor a block changes it. It goes by the hit
            // points left and shrinks with size: a middle target with 10000 left takes 1000 more.
            // CheckMonsterKind must stay within 1 to 3, or the index leaves the array.
            harm += float(double(_Parent->HP()) * shares[CheckMonsterKind() - 1]);
        }
        result = Convert<int64_t>(harm);

        float chance = other.CompileSuckHPRate();
        if (chance > 0 && Roll(chance) && Lives(attacker))
            attacker.SetHP(attacker.HP() + Convert<int64_t>(harm * other.CompileSuckHP()));
    });
    return result;
}

bool SufferControl::Dodge(const KivoSkillObject& skill) {
    // A roll succeeds above 1 - chance: at 0.25, a number over 0.75. Sleep sets the chance to 0,
    // yet a number is still drawn.
    if (!Roll(_StatusBuffer.Purpose() == Purpose::Sleep ? 0 : CompileDR())) return false;
    ShowOnHead(skill._DREffectName);
    if (IsBlow(skill)) _Parent->RunDRTrigger();
    return true;
}

float SufferControl::DefenceShare(const KivoRoleObject& attacker) const {
    // Broken more than once, it is gone; below nothing the formula would turn round.
    float defence = std::max(CompileDEF(), 0.f);
    // Defence equal to defOffset stops half of the damage, three times as much stops three
    // quarters; more defence gains less and less.
    float share = defence / (defence + PowerBasis().defOffset);
    // The attacker's Pierce buffs against this class multiply what remains of the share, so
    // _HarmRatio is the part that stays, not the part removed. Two of 0.5 turn a share of 0.4 into
    // 0.1.
    for (const auto& gain : attacker._SufferControl._QualitySuffer)
        if (gain->_SkillObject->_PurposeType == Purpose::Pierce &&
            gain->_SkillObject->_Arms == _Parent->_Arms)
            share *= gain->_SkillObject->_HarmRatio;
    return share;
}

bool SufferControl::Critical(float& harm, KivoRoleObject& attacker, const KivoSkillObject& skill) {
    SufferControl& other = attacker._SufferControl;
    float chance = other.CompileCS();
    // Fear makes the critical hit certain, whatever the roll gives.
    if (!(chance > 0 && Roll(chance)) && _StatusBuffer.Purpose() != Purpose::Fear) return false;
    ShowOnHead(skill._CSEffectName);
    harm *= other.CompileCD();
    if (IsBlow(skill)) attacker.RunCSTrigger();
    // Walks a copy, so the loop holds even if a heal changes the attacker's buffs. The heals use
    // the damage already raised above, and each such buff heals separately.
    for (const auto& gain : std::vector(other._QualitySuffer)) {
        const KivoSkillObject& buff = *gain->_SkillObject;
        if (buff._PurposeType == Purpose::CriticalHeals)
            other.HPRaise(Convert<int64_t>(harm * buff._HarmRatio) + buff._HarmFix);
    }
    return true;
}

void SufferControl::Block(float& harm, const KivoSkillObject& skill) {
    float chance = CompileSB();
    if (chance <= 0 || !Roll(_StatusBuffer.Purpose() == Purpose::Sleep ? 0 : chance)) return;
    ShowOnHead(skill._SBEffectName);
    // A CompileSBL of 0.3 lets 70% through; above 1 it stops everything instead of turning the
    // damage negative.
    harm *= std::max(1 - CompileSBL(), 0.f);
    if (IsBlow(skill)) _Parent->RunSBTrigger();
}

float SufferControl::ArmCounteract(const KivoRoleObject& attacker) const {
    const Arms *mine = ArmsOf(*_Parent), *theirs = ArmsOf(attacker);
    if (!mine || !theirs) return 1;
    // Here the attacker's class has the advantage and deals a fifth more; the reverse below costs
    // it a fifth. A fighter whose class isn't in the table gives 1.
    if (WeaponClass::BeatenBy(theirs->arms) == mine->arms) return 1.2f;
    return WeaponClass::BeatenBy(mine->arms) == theirs->arms ? 0.8f : 1;
}

float SufferControl::ArmStrengthenCompile(const KivoRoleObject& attacker) const {
    const Arms *mine = ArmsOf(*_Parent), *theirs = ArmsOf(attacker);
    // SufferValues adds this to the factor of ArmCounteract rather than multiplying: 1.2 with 0.1
    // learned against and 0.3 resistance makes 1.0.
    return (mine ? (attacker._SufferControl.*mine->against)() : 0) -
           (theirs ? (this->*theirs->resistance)() : 0);
}

int SufferControl::CheckMonsterKind() const {
    // Each bound reached adds one: a scale of 1.4 gives 1, 1.5 gives 2 and 2.5 gives 3.
    return 1 + (_Parent->_SizeScale >= 1.5f) + (_Parent->_SizeScale >= 2.5f);
}

// ---------------------------------------------------------------- hit points and shield

void SufferControl::HPRaise(int64_t amount) {
    Guarded(kClass, "HPRaise", [&] {
        // The test for 0 keeps a heal from bringing back a fighter whose points have run out but
        // who isn't marked Dead yet.
        if (_StatusBuffer.Purpose() != Purpose::Withering && Lives(*_Parent) && _Parent->HP() != 0)
            _Parent->SetHP(_Parent->HP() + amount);
    });
}

// Never below none: also the fallen are hit, and may be revived.
void SufferControl::LoseHP(int64_t amount) { _Parent->SetHP(std::max<int64_t>(_Parent->HP() - amount, 0)); }

void SufferControl::HPReduce(int64_t amount) {
    Guarded(kClass, "HPReduce", [&] {
        if (KivoCommon::_HPReduce) LoseHP(amount);
        // Asks for life first, so that a fallen fighter who loses more doesn't die again.
        if (Lives(*_Parent) && _Parent->HP() <= 0) Die();
    });
}

void SufferControl::SVRaise(int64_t amount, const GainControl* by) {
    Guarded(kClass, "SVRaise", [&] {
        int shield = Narrow(amount);
        // An equally strong shield replaces the old one: against 300, an offer of 200 is refused
        // and one of 300 is taken.
        if (!Lives(*_Parent) || _Parent->SV() > shield) return;
        // The buff that gave the former shield loses its claim here, so its end won't break the
        // new one.
        _shieldGain = by;
        _Parent->_SVMax = shield;
        _Parent->SetSV(0);  // so that one that is as strong is told too
        _Parent->SetSV(shield);
    });
}

void SufferControl::SVReduce(int64_t amount) {
    Guarded(kClass, "SVReduce", [&] { _Parent->SetSV(Narrow(_Parent->SV() - amount)); });
}

void SufferControl::BreakShield(float effectSize) {
    // Without a shield there is no breaking effect either.
    if (_Parent->SV() < 1) return;
    SVReduce(_Parent->SV());
    KivoCommon::_LongEffectControl.AddLongEffect(_Parent->_Dummy_Pelvis, kEffectTime, "90015", effectSize);
}

// ---------------------------------------------------------------- buffs

void SufferControl::Refresh() {
    Guarded(kClass, "Refresh", [&] {
        // Walks a copy because ended buffs are erased on the way. The copy also keeps each buff
        // alive through EndGain and the erasing.
        for (const auto& gain : std::vector(_QualitySuffer)) {
            const KivoSkillObject& skill = *gain->_SkillObject;
            // Several healing buffs share one effect. EndGain clears _play when one of them ends,
            // so another that still runs shows it again.
            if (skill._PurposeType == Purpose::Recovery && !_play) {
                KivoCommon::_LongEffectControl.AddSkillEffect(Convert<int>(skill._LifeCycle * kEffectTime),
                                                              "73001", EffectSize(skill),
                                                              _Parent->_Dummy_Root);
                _play = true;
            }
            if (!gain->CheckClose()) continue;
            EndGain(*gain);
            std::erase(_QualitySuffer, gain);
        }
        _StatusBuffer.Refresh();
    });
}

void SufferControl::EndGain(const GainControl& gain) {
    // Breaks the shield only if this buff still owns it. The pointer is cleared at the same time,
    // so a later buff at the same address can't be taken for the owner.
    if (std::exchange(_shieldGain, _shieldGain == &gain ? nullptr : _shieldGain) == &gain)
        BreakShield(EffectSize(*gain._SkillObject));
    // Takes back the maximum that the buff had added, but leaves a fallen fighter's as it is.
    if (gain._SkillObject->_PurposeType == Purpose::Life && Lives(*_Parent))
        _Parent->_HPMax -= gain.ExtraHP();
    if (gain._SkillObject->_PurposeType == Purpose::Recovery) _play = false;
}

// Also the victor may still be frozen, or something else than itself.
void SufferControl::CloseSet() { _StatusBuffer.Lift(); }

// Doesn't look for an earlier buff of the same skill, so repeated ones pile up, and
// GetSoulBollStatus counts them.
void SufferControl::AddGain(const std::shared_ptr<KivoSkillObject>& skill) {
    auto gain = std::make_shared<GainControl>();
    gain->StartSet(*_Parent, skill);
    _QualitySuffer.push_back(std::move(gain));
}

bool SufferControl::CheckGainInList(int skillId) const {
    return std::any_of(_QualitySuffer.begin(), _QualitySuffer.end(),
                       [&](const auto& gain) { return gain->_SkillObject->_SkillId == skillId; });
}

// ---------------------------------------------------------------- what the battle page shows

template <class Status>
struct SoulPlace {
    int skillId;
    int32_t Status::*quantity, Status::*seconds;
};

// With once set, the quantity is 1 however many buffs match. The seconds are those of the last
// match in the list, since each one overwrites the former.
template <class Status, size_t N>
static Status CountSouls(const SufferControl& fighter, const SoulPlace<Status> (&places)[N], bool once) {
    Status status;
    for (const auto& gain : fighter._QualitySuffer)
        for (const auto& place : places) {
            if (gain->_SkillObject->_SkillId != place.skillId) continue;
            status.*place.quantity = once ? 1 : status.*place.quantity + 1;
            status.*place.seconds = Convert<int32_t>(gain->_MaxLifeCycle - gain->_LifeCycle);
        }
    return status;
}

void SufferControl::ShowLongSpecialEffect(int lifeCycle, const std::string& effectId) const {
    // Other ids are ignored without notice, so a new marking effect has to be added here.
    if (effectId == "10901" || effectId == "60301")
        KivoCommon::_LongEffectControl.AddLongEffect(_Parent->_Dummy_Root, lifeCycle, effectId, 1);
}

SoulBollStatus SufferControl::GetSoulBollStatus() const {
    using S = SoulBollStatus;
    static constexpr SoulPlace<S> places[] = {{72001, &S::_72001Quantity, &S::_72001LeftSec},
                                              {72002, &S::_72002Quantity, &S::_72002LeftSec},
                                              {72003, &S::_72003Quantity, &S::_72003LeftSec},
                                              {72004, &S::_72004Quantity, &S::_72004LeftSec}};
    // Soul balls are counted singly: three buffs of skill 72001 show as 3.
    return CountSouls(*this, places, false);
}

SoulStoneStatus SufferControl::GetSoulStoneStatus() const {
    using S = SoulStoneStatus;
    static constexpr SoulPlace<S> places[] = {{80001, &S::_SunstoneQuantity, &S::_SunstoneSec},
                                              {80002, &S::_CloudstoneQuantity, &S::_CloudstoneSec},
                                              {80003, &S::_WindstoneQuantity, &S::_WindstoneSec},
                                              {80004, &S::_ThunderstoneQuantity, &S::_ThunderstoneSec},
                                              {80005, &S::_RainstoneQuantity, &S::_RainstoneSec}};
    // A stone is either there or not, so several buffs of the same skill still show as 1.
    return CountSouls(*this, places, true);
}
