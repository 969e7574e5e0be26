/*
 * Shows skills as slots, list cells and popups, with names and descriptions looked up by skill id
 * and level. A slot keeps a copy of its skill and hands it to the info popup when tapped. The
 * choice popup collects the skills that can be fired, changes only its own selection on a tap, and
 * sends the result when it closes. The level popup fills two slots with neighbouring levels of one
 * skill.
 */
#include "monsters/detail/SkillWidgets.h"

#include "data/tables/Skills.h"
#include "engine/core/Format.h"
#include "framework/ui/UIManager.h"
#include "shell/Pictures.h"
#include "shell/Services.h"

static MonsterSystem& Monsters() { return *System<MonsterSystem>(); }

// An unknown type gives an empty text, and Slot_SkillType hides itself for it.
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

// The key joins id and level: skill 12 at level 3 is looked up as "SKILL_NAME_12-3".
static std::string SkillText(std::string_view prefix, int skillId, int level) {
    return DataText(Format("{0}{1}-{2}", prefix, skillId, level));
}
// Skills that aren't the monster's yet are told as they begin.
static std::string SkillText(std::string_view prefix, const MonsterSkill& skill) {
    return SkillText(prefix, skill.SkillId, std::max(1, skill.SkillLevel()));
}

// Types outside 1 to 3 hide the whole label; they still get the last colour, which nobody sees
// then.
void Slot_SkillType::Show(int skillType) {
    SetActive(skillType >= 1 && skillType <= 3);
    _textType->SetText(SkillTypeName(skillType));
    Holder().Get<UIGraphic>()->SetColor(skillType == 1   ? _iconPassive
                                        : skillType == 2 ? _iconActive
                                                         : _iconAuto);
}

// ---------------------------------------------------------------- one skill

void Slot_newSkill::SetSlot(const MonsterSkill& skill, int star, bool locked) {
    // Kept for the tap, which comes long after this call.
    skillData = skill, _star = star, _locked = locked;
    ShowPicture(SkillIcon, Format("{0}_SkillIcon", skill.SkillId));
    SkillTypeGroup->Show(skill.SkillType);
    SkillLevel->SetText(Format("Lv.{0}", skill.SkillLevel()));
    SkillLevel->SetActive(!locked);
    RequireText->SetText(std::to_string(star));
    RequireGroup->SetActive(locked);
    // Takes away the change button that an earlier monster may have left. SetSkillChange therefore
    // has to be called after SetSlot, not before.
    SetSkillChange(nullptr);
}

void Slot_newSkill::SetBookSkill(const MonsterSkill& skill, bool bShowTypeGroup) {
    SetSlot(skill, 0, false);
    // SetSlot has just shown the level, because the skill isn't locked, so it is hidden
    // afterwards.
    SkillLevel->SetActive(false);
    SkillTypeGroup->SetActive(bShowTypeGroup);
}

void Slot_newSkill::SetSkillChange(MonsterSystem::Monster monster) {
    // The monster is kept for the change button, which passes it to the choice popup. The button
    // is visible only while there is one.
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
    // The text about the needed stars is written in any case but shows only together with the
    // mask.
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

// Lit at once, it would flash whenever the list comes back.
void ScrollCell_Skill::OnEnable() {
    Super::OnEnable();
    _imageSkillSelect->CrossFadeAlpha(0, 0, true);
}

void ScrollCell_Skill::SetScrollCell(const MonsterSkill& skill) {
    constexpr int kOwn = 707, kOfItsClass = 708, kOpensWith = 737;
    ShowPicture(slot_image, Format("{0}_SkillIcon", skill.SkillId));
    slot_name->SetText(SkillText("SKILL_NAME_", skill));
    _textInfo->SetText(SkillText("SKILL_INFO_", skill));
    _skillType->Show(skill.SkillType);
    // Cells are reused, so the heading is switched off again from the third cell on. The first
    // cell says "own", the second "of its class".
    _imageTitle->SetActive(Index() <= 1);
    _textTitle->SetText(Text(Index() == 0 ? kOwn : kOfItsClass));
    _imageMask->SetActive(skill.IsLock);
    _textMask->SetText(Format(Text(kOpensWith), skill.UnlockStrengthenLevel));
    bool canFire = skill.SkillType == MonsterSkill::kSelectable;
    slot_Button->SetActive(canFire);
    _imageSelete->SetActive(canFire && skill.IsSelect);
    // Fades to the new state instead of jumping; OnEnable has put the light out before.
    _imageSkillSelect->CrossFadeAlpha(skill.IsSelect ? 1 : 0, 0.1f, true);
}

// ---------------------------------------------------------------- the choice

Task<> MonsterActiveSkillPop::Open(MonsterSystem::Monster monster) {
    co_await OpenWith<MonsterActiveSkillPop>({std::move(monster)});
}

// Takes skills that are selectable, unlocked and have an index above 0. They are copies, so the
// popup's list doesn't change with the monster.
std::vector<MonsterSkill> MonsterActiveSkillPop::ChoiceOf(const UserMonsterDataModel& monster) {
    std::vector<MonsterSkill> skills;
    for (const auto& [id, skill] : monster.Skills())
        if (skill.SkillType == MonsterSkill::kSelectable && skill.Index > 0 && !skill.IsLock)
            skills.push_back(skill);
    return skills;
}

void MonsterActiveSkillPop::Initialize() {
    // The handlers read the list and the selection when they run, so they can be added before
    // ReceiveMessage fills either.
    _scrollSkill->DataSetEvent.Add([this](ScrollCellBase& cell, DataSetEventArgs e) {
        const MonsterSkill& skill = _monsterSkill.at(size_t(e.index));
        dynamic_cast<ScrollCell_NewSkill&>(cell).SetScrollCell(skill, skill.SkillId == _selected);
    });
    _scrollSkill->Clicked.Add([this](ScrollCellBase&, MyButtonEventArgs e) {
        // Only the mark moves here. Nothing is sent before OnClose, so going back to the first
        // choice costs no packet.
        _selected = _monsterSkill.at(size_t(e.index)).SkillId;
        _scrollSkill->RefreshCells();
    });
}

void MonsterActiveSkillPop::ReceiveMessage(const ValueList& parameters) {
    const auto& monster = *parameters.at(0).As<MonsterSystem::Monster>();
    _sequenceId = monster.SequenceId;
    _monsterSkill = ChoiceOf(monster);
    // Without a chosen skill both stay at 0, and closing without a tap counts as unchanged.
    if (auto* chosen = monster.SkillSelect()) _selected = _default = chosen->SkillId;
    // The count has to match the list, because the cell handler looks up each index with at(),
    // which throws beyond the end.
    _scrollSkill->totalCount = int(_monsterSkill.size());
    _scrollSkill->RefillCells();
}

// When the server refuses, the player may choose again.
Task<> MonsterActiveSkillPop::OnClose() {
    // A second call while the packet is under way ends here, so the choice isn't sent twice.
    if (std::exchange(_isClosing, true)) co_return;
    bool settled = _selected == _default;
    if (!settled) settled = co_await Monsters().SendMonsterActiveSkillSetPacket(_sequenceId, _selected, {});
    // The popup may have gone during the wait; its members must not be touched then.
    if (!Alive()) co_return;
    // Stays true once settled, so the popup closes once. After a refusal it is false again and the
    // next close sends anew.
    _isClosing = settled;
    if (settled) CloseThen({});
}

// ---------------------------------------------------------------- levels

Task<> SkillLevelInfoUIPop::Open(int skillId, int level) {
    co_await OpenWith<SkillLevelInfoUIPop>({skillId, level});
}

void Slot_Skill::SetData_Main(int skillId, int SkillLevel) {
    ShowPicture(_imageSkillIcon, Format("{0}_SkillIcon", skillId));
    _textName->SetText(SkillText("SKILL_NAME_", skillId, SkillLevel));
    _textLevel->SetText(Format("Lv.{0}", SkillLevel));
    _textInfo->SetText(SkillText("SKILL_INFO_", skillId, SkillLevel));
    auto row = SelectSkill(skillId, SkillLevel);
    // Without a table row the type is 0, which hides the type label.
    _skillType->Show(row ? row->SkillTemp : 0);
}

void SkillLevelInfoUIPop::ReceiveMessage(const ValueList& parameters) {
    // The level is the one after the step: 5 shows 4 and 5. Anything below 2 is raised to 2, so
    // the left side never falls below level 1.
    int skillId = parameters.at(0).As<int>(), level = std::max(2, parameters.at(1).As<int>());
    for (int after : {0, 1}) _skills.at(size_t(after))->SetData_Main(skillId, level - 1 + after);
}

COMPONENTS(Slot_SkillType, Slot_newSkill, MonsterInfoPop_Skill, ScrollCell_NewSkill, ScrollCell_Skill,
           Slot_Skill, MonsterActiveSkillPop, SkillLevelInfoUIPop)
