// A monster's skills: what they do, and the choice of the one that the player fires.
#pragma once

#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "monsters/MonsterSystem.h"
#include "shell/MessagePops.h"

// A skill; tapped, it tells what it does.
class Slot_newSkill : public Component {
    PANEL(Slot_newSkill, Component, field(SkillIcon), field(SkillTypeImage), field(SkillTypeText),
          field(SkillLevel), field(RequireGroup), field(RequireText), field(ObjSkillChange),
          field(PassiveColor), field(ActiveColor), field(AutoColor), action(OnSkillButtonClicked),
          action(OnSkillChangeButtonClicked))

public:
    // `star` is the first with which the monster has the skill; it is `locked` below that.
    void SetSlot(const MonsterSkill& skill, int star, bool locked);
    // The monster has others that could be fired in its place; none: no choice.
    void SetSkillChange(MonsterSystem::Monster monster);

private:
    void OnSkillButtonClicked();
    void OnSkillChangeButtonClicked();

    Ref<UIImage> SkillIcon, SkillTypeImage;
    Ref<UIText> SkillTypeText, SkillLevel, RequireText;
    Ref<SceneObject> RequireGroup, ObjSkillChange;
    Color PassiveColor, ActiveColor, AutoColor;
    MonsterSkill skillData;
    MonsterSystem::Monster _monster;
    int _star = 0;
    bool _locked = false;
};

class MonsterInfoPop_Skill : public MessagePopBase {
    PANEL(MonsterInfoPop_Skill, MessagePopBase, field(_imageSkillIcon), field(_imageSkillIconMask),
          field(_textName), field(_textType), field(_textLevel), field(_textInfo), field(_textTip),
          action(Close))

public:
    void SetScrollCell(const MonsterSkill& skill, bool showMask, int star);

private:
    Ref<UIImage> _imageSkillIcon;
    Ref<SceneObject> _imageSkillIconMask;
    Ref<UIText> _textName, _textType, _textLevel, _textInfo, _textTip;
};

// What a skill does at a level; also one of a list to choose from.
class ScrollCell_NewSkill : public ScrollCellBase {
    PANEL(ScrollCell_NewSkill, ScrollCellBase, field(_imageSelete), field(_textType), field(_textLevel),
          field(_textInfo))

public:
    void SetScrollCell(const MonsterSkill& skill, bool isSelect);

private:
    Ref<SceneObject> _imageSelete;
    Ref<UIText> _textType, _textLevel, _textInfo;
};

// Which skill the monster has ready for the player to fire. The choice is sent when the popup closes.
class MonsterActiveSkillPop : public MessagePopBase {
    PANEL(MonsterActiveSkillPop, MessagePopBase, field(_scrollSkill), action(Close))

public:
    static Task<> Open(MonsterSystem::Monster monster);
    static std::vector<MonsterSkill> ChoiceOf(const UserMonsterDataModel& monster);
    void ReceiveMessage(const ValueList& parameters) override;

protected:
    void Initialize() override;
    void Close() override { OnClose(); }

private:
    Task<> OnClose();

    Ref<RecycleVerticalScrollRect> _scrollSkill;
    std::vector<MonsterSkill> _monsterSkill;
    int _sequenceId = 0, _selected = 0, _default = 0;  // the last two: skills
    bool _isClosing = false;
};

// A skill before and after a step of strengthening.
class SkillLevelInfoUIPop : public MessagePopBase {
    PANEL(SkillLevelInfoUIPop, MessagePopBase, field(_skills), action(Close))

public:
    static Task<> Open(int skillId, int level);
    void ReceiveMessage(const ValueList& parameters) override;

private:
    std::vector<Ref<ScrollCell_NewSkill>> _skills;  // before, after
};
