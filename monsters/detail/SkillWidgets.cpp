#include "monsters/detail/SkillWidgets.h"

#include "data/tables/Skills.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "shell/Pictures.h"
#include "shell/Services.h"

static MonsterSystem& Monsters() { return *System<MonsterSystem>(); }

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

// ---------------------------------------------------------------- one skill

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
    SetSkillChange(nullptr);
}

void Slot_newSkill::SetSkillChange(MonsterSystem::Monster monster) {
    _monster = std::move(monster);
    ObjSkillChange->SetActive(bool(_monster));
}

void Slot_newSkill::OnSkillButtonClicked() {
    UIManager::Instance()->OpenPopAsync<MonsterInfoPop_Skill>(
        [skill = skillData, star = _star, locked = _locked](MonsterInfoPop_Skill& pop) {
            pop.SetScrollCell(skill, locked, star);
        });
}

void Slot_newSkill::OnSkillChangeButtonClicked() { MonsterActiveSkillPop::Open(_monster); }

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

void ScrollCell_NewSkill::SetScrollCell(const MonsterSkill& skill, bool isSelect) {
    ShowPicture(slot_image, Format("{0}_SkillIcon", skill.SkillId));
    slot_name->SetText(SkillText("SKILL_NAME_", skill));
    _textInfo->SetText(SkillText("SKILL_INFO_", skill));
    _textType->SetText(SkillTypeName(skill.SkillType));
    _textLevel->SetText(Format("Lv.{0}", skill.SkillLevel()));
    _imageSelete->SetActive(isSelect);
}

// ---------------------------------------------------------------- the choice

Task<> MonsterActiveSkillPop::Open(MonsterSystem::Monster monster) {
    co_await OpenWith<MonsterActiveSkillPop>({std::move(monster)});
}

std::vector<MonsterSkill> MonsterActiveSkillPop::ChoiceOf(const UserMonsterDataModel& monster) {
    std::vector<MonsterSkill> skills;
    for (const auto& [id, skill] : monster.Skills())
        if (skill.SkillType == MonsterSkill::kSelectable && skill.Index > 0 && !skill.IsLock)
            skills.push_back(skill);
    return skills;
}

void MonsterActiveSkillPop::Initialize() {
    _scrollSkill->DataSetEvent.Add([this](ScrollCellBase& cell, DataSetEventArgs e) {
        const MonsterSkill& skill = _monsterSkill.at(size_t(e.index));
        dynamic_cast<ScrollCell_NewSkill&>(cell).SetScrollCell(skill, skill.SkillId == _selected);
    });
    _scrollSkill->Clicked.Add([this](ScrollCellBase&, MyButtonEventArgs e) {
        _selected = _monsterSkill.at(size_t(e.index)).SkillId;
        _scrollSkill->RefreshCells();
    });
}

void MonsterActiveSkillPop::ReceiveMessage(const ValueList& parameters) {
    const auto& monster = *parameters.at(0).As<MonsterSystem::Monster>();
    _sequenceId = monster.SequenceId;
    _monsterSkill = ChoiceOf(monster);
    if (auto* chosen = monster.SkillSelect()) _selected = _default = chosen->SkillId;
    _scrollSkill->totalCount = int(_monsterSkill.size());
    _scrollSkill->RefillCells();
}

// When the server refuses, the monster keeps its old skill.
Task<> MonsterActiveSkillPop::OnClose() {
    if (std::exchange(_isClosing, true)) co_return;
    if (_selected != _default)
        co_await Monsters().SendMonsterActiveSkillSetPacket(_sequenceId, _selected, {});
    if (Alive()) CloseThen({});
}

// ---------------------------------------------------------------- levels

Task<> SkillLevelInfoUIPop::Open(int skillId, int level) {
    co_await OpenWith<SkillLevelInfoUIPop>({skillId, level});
}

void SkillLevelInfoUIPop::ReceiveMessage(const ValueList& parameters) {
    int skillId = parameters.at(0).As<int>(), level = parameters.at(1).As<int>();
    auto row = SelectSkill(skillId, std::max(1, level));
    for (int after : {0, 1}) {
        MonsterSkill skill(skillId, row ? row->SkillTemp : 0, 0);
        skill.StoredLevel = std::max(1, level - 1 + after);
        _skills.at(size_t(after))->SetScrollCell(skill, false);
    }
}

COMPONENTS(Slot_newSkill, MonsterInfoPop_Skill, ScrollCell_NewSkill, MonsterActiveSkillPop,
           SkillLevelInfoUIPop)
