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
        if (buff._CycleType == 1 || buff._CycleType == 2)
            _MaxLifeCycle = buff._LifeCycle * KivoCommon::_MillisScale;
        if (buff._PurposeType == 101 && fighter._STATUS < KivoRoleObject::Dead) {
            fighter._HPMax += ExtraHP();
            fighter.SetHP(fighter.HP() + ExtraHP());
        }
        if (IsShield(buff)) GiveShield();
        GainCompile();
    });
}

int64_t GainControl::ExtraHP() const {
    return Convert<int64_t>(_SkillObject->_HarmRatio * float(_Parent->_RoleHP));
}

void GainControl::GiveShield() {
    SufferControl& stats = _Parent->_SufferControl;
    const KivoSkillObject& buff = *_SkillObject;
    float of = buff._PurposeType == 406   ? float(_Parent->_HPMax)
               : buff._PurposeType == 407 ? stats.CompileATK()
                                          : stats.CompileDEF();
    int64_t shield = Convert<int64_t>(buff._HarmRatio * of + float(buff._HarmFix));
    stats.SVRaise(Convert<int64_t>((stats.CompileSVRate() + 1) * float(shield) + stats.CompileSV()), this);
}

// ---------------------------------------------------------------- what it adds

// Buffs of a class on oneself count once for each of its fighters that stands on the same side.
static int Times(const KivoSkillObject& buff, const KivoRoleObject& fighter) {
    constexpr int kCaster = 1;
    if (buff._Arms == 0 || buff._TargetType != kCaster) return 1;
    const auto& side = KivoCommon::SideOf(fighter._TeamType);
    return int(std::count_if(side.begin(), side.end(), [&](const auto& entry) {
        return entry.second->HP() >= 1 && entry.second->_Arms == buff._Arms;
    }));
}

void GainControl::GainCompile() {
    static constexpr struct {
        int purpose;
        float GainControl::*share;
    } kShares[] = {
        {102, &GainControl::_ATK},        {103, &GainControl::_AS},       {104, &GainControl::_MS},
        {105, &GainControl::_DR},         {106, &GainControl::_SB},       {108, &GainControl::_DEF},
        {109, &GainControl::_RD},         {112, &GainControl::_CS},       {113, &GainControl::_CD},
        {114, &GainControl::_SuckHPRate}, {115, &GainControl::_SuckHP},   {116, &GainControl::_SHRate},
        {117, &GainControl::_SHRRate},    {118, &GainControl::_PHRate},   {119, &GainControl::_PHRRate},
        {120, &GainControl::_LHRate},     {121, &GainControl::_LHRRate},  {122, &GainControl::_BHRate},
        {123, &GainControl::_BHRRate},    {124, &GainControl::_SBL},      {125, &GainControl::_CureRate},
        {128, &GainControl::_LAHRate},    {129, &GainControl::_LAHRRate},
    };
    const KivoSkillObject& buff = *_SkillObject;
    for (const auto& entry : kShares)
        if (entry.purpose == buff._PurposeType)
            this->*entry.share = buff._HarmRatio * float(Times(buff, *_Parent));
    switch (buff._PurposeType) {
        case 102:
            _ATKFix = float(buff._HarmFix);
            break;
        case 108:
            _DEFFix = float(buff._HarmFix);
            break;
        case 110:
            _AS = 0.1f;
            break;
        case 130:
            _HD = buff._HarmRatio;
            break;
        case 212:
            _DR = buff._HarmRatio;
            break;
    }
    static constexpr int kOnce[] = {110, 111, 131, 212};
    if (buff._CycleType == 1 && std::count(std::begin(kOnce), std::end(kOnce), buff._PurposeType))
        _Parent->RemoveSkillById(buff._SkillId);
}

// ---------------------------------------------------------------- its life

bool GainControl::CheckClose() {
    if (_RunType == Endless || ++_SecCount < KivoCommon::_MillisCount) return false;
    _SecCount = 0;
    ++_LifeCycle;
    RunSkill();
    return _LifeCycle >= _MaxLifeCycle;
}

void GainControl::RunSkill() {
    float most = float(_Parent->_HPMax), ratio = _SkillObject->_HarmRatio;
    auto heal = [&](double amount) { _Parent->_SufferControl.HPRaise(Convert<int64_t>(amount)); };
    switch (_SkillObject->_PurposeType) {
        case 110:
            return heal(ratio * most + float(_SkillObject->_HarmFix));
        case 111:
            _ATK += ratio;
            return;
        case 131:
            return heal(0.01 * double(_Parent->_HPMax));
    }
}

void GainControl::ResetGainControl(int skillId) {
    if (_SkillObject->_SkillId == skillId) _SecCount = _LifeCycle = 0;
}
