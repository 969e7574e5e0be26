#include "monsters/detail/MonsterWidgets.h"

#include "data/MonsterBattlePower.h"
#include "economy/items/ItemWidgets.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "shell/Pictures.h"
#include "shell/Services.h"

void Slot_Growth::Show(const std::string& caption, bool usable, int64_t gain) {
    Show(caption, usable, false, gain > 0 ? Format("+{0}", gain) : "");
}

void Slot_Growth::ShowLocked(const std::string& caption, const std::string& note) {
    Show(caption, false, true, note);
}

void Slot_Growth::Show(const std::string& caption, bool usable, bool locked, const std::string& note) {
    _caption->SetText(caption);
    _button->SetInteractable(usable);
    _lock->SetActive(locked);
    _noteText->SetText(note);
    _note->SetActive(!note.empty());
}

// ---------------------------------------------------------------- battle power

int64_t MonsterDataDiffSet::SetMonsterDiffSet(const UserMonsterDataModel& monster,
                                              const UserMonsterDataModel& next) {
    MonsterEquipment equipment(User(), monster);
    auto numbers = [&](const UserMonsterDataModel& m) {
        return std::array<int64_t, 4>{MonsterBattlePower::MonsterFullAP(m, equipment), m.BasicHP(),
                                      m.BasicATK(), m.BasicDEF()};
    };
    auto before = numbers(monster), after = numbers(next);
    for (size_t i = 0; i < before.size(); ++i) {
        _now.at(i)->SetText(std::to_string(before[i]));
        _next.at(i)->SetText(std::to_string(after[i]));
    }
    return after[0] - before[0];
}

void MonsterDataDiffSet::PlayGain() const {
    for (const auto& number : _next) PlayGainOn(*number);
}

void PlayGainOn(UIText& number) {
    constexpr int kShown = 1000;  // ms
    GameApplication::Instance()->VFXset("100066", UIRect::Ensure(number.Holder()), kShown);
}

void Slot_BattlePowerInfo::SetSlot(int64_t increasePower, bool inBattleTeam) {
    currentPower = User().GetBattlePower(User().NowTeamId);
    perfectPower = User().GetPerfectPower();
    previewPower = currentPower + increasePower;
    Show(inBattleTeam);
}

void Slot_BattlePowerInfo::UpdateSlot(int64_t increasePower, bool inBattleTeam) {
    currentPower = std::exchange(previewPower, previewPower + increasePower);
    Show(inBattleTeam);
}

void Slot_BattlePowerInfo::Show(bool inBattleTeam) {
    constexpr int kNeeded = 541;
    NormalSet->SetActive(true);
    MaxSet->SetActive(false);
    currentPowerText->SetText(std::to_string(currentPower));
    previewPowerText->SetText(std::to_string(previewPower));
    perfectPowerText->SetText(perfectPower ? Text(kNeeded) + std::to_string(*perfectPower) : "");
    bool reached = perfectPower && previewPower >= *perfectPower;
    remindImage->SetSprite(reached ? overIcon : safeIcon);
    remindImage->SetActive(inBattleTeam);
    previewPowerGroup->SetActive(inBattleTeam);
    isNotBattleText->SetActive(!inBattleTeam);
    powerOver = reached && inBattleTeam;
}

void Slot_BattlePowerInfo::SetMaxTip(int TipKey) {
    NormalSet->SetActive(false);
    MaxSet->SetActive(true);
    MaxTipContent->SetText(Text(TipKey));
}

// ---------------------------------------------------------------- skills

static std::string SkillTypeName(int type) {
    constexpr int kPassive = 417, kActive = 415, kAuto = 416;
    switch (type) {
        case 1:
            return Text(kPassive);
        case 2:
            return Text(kActive);
        case 3:
            return Text(kAuto);
        default:
            return {};
    }
}

// Skills that aren't the monster's yet are told as they begin.
static std::string SkillText(std::string_view prefix, const MonsterSkill& skill) {
    return DataText(Format("{0}{1}-{2}", prefix, skill.SkillId, std::max(1, skill.SkillLevel())));
}

void Slot_newSkill::SetSlot(const MonsterSkill& skill, int star, bool locked) {
    skillData = skill, _star = star, _locked = locked;
    ShowPicture(SkillIcon, Format("{0}_SkillIcon", skill.SkillId));
    SkillTypeText->SetText(SkillTypeName(skill.SkillType));
    SkillTypeImage->SetColor(skill.SkillType == 1   ? PassiveColor
                             : skill.SkillType == 2 ? ActiveColor
                                                    : AutoColor);
    SkillLevel->SetText(Format("Lv.{0}", skill.SkillLevel()));
    SkillLevel->SetActive(!locked);
    RequireText->SetText(std::to_string(star));
    RequireGroup->SetActive(locked);
}

void Slot_newSkill::OnSkillButtonClicked() {
    UIManager::Instance()->OpenPopAsync<MonsterInfoPop_Skill>(
        [skill = skillData, star = _star, locked = _locked](MonsterInfoPop_Skill& pop) {
            pop.SetScrollCell(skill, locked, star);
        });
}

void MonsterInfoPop_Skill::SetScrollCell(const MonsterSkill& skill, bool showMask, int star) {
    constexpr int kOpensWith = 2484;
    ShowPicture(_imageSkillIcon, Format("{0}_SkillIcon", skill.SkillId));
    _textName->SetText(SkillText("SKILL_NAME_", skill));
    _textInfo->SetText(SkillText("SKILL_INFO_", skill));
    _textType->SetText(SkillTypeName(skill.SkillType));
    _textLevel->SetText(Format("Lv.{0}", skill.SkillLevel()));
    _textTip->SetText(Format(Text(kOpensWith), star));
    _textTip->SetActive(showMask);
    _imageSkillIconMask->SetActive(showMask);
}

void MonsterInfoPop_Skill::Close() { UIManager::Instance()->CloseUI(*this, true); }

// ---------------------------------------------------------------- equipment

void Slot_EquipmentGroove::SetGrooveData(const UserMonsterEquipDataModel* piece, bool inSuit) {
    _icon->SetActive(piece);
    _level->SetActive(piece);
    VFX_SuitActive->SetActive(piece && inSuit);
    _border->SetSprite(
        piece ? RankBorders.at(size_t(std::clamp(piece->EquipRank(), 0, int(RankBorders.size()) - 1)))
              : _spriteEmpty);
    if (!piece) return;
    ShowItemIcon(_icon, piece->EquipID());
    _level->SetText(Format("+{0}", piece->Level));
}

COMPONENTS(Group_EvolveStar, Slot_Growth, MonsterDataDiffSet, Slot_BattlePowerInfo, Slot_newSkill,
           MonsterInfoPop_Skill, Slot_EquipmentGroove)
