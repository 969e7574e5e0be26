// A monster's skills: what they do, and the choice of the one that the player fires.
#pragma once

#include "framework/ui/AudioControls.h"
#include "framework/ui/RecycleScrollRect.h"
#include "monsters/MonsterSystem.h"
#include "shell/MessagePops.h"
#include "shell/QuitAfter.h"

// Whether the player fires a skill, or it comes by itself, or always works.
class Slot_SkillType : public Component {
    PANEL(Slot_SkillType, Component, field(_textType), field(_iconPassive), field(_iconActive),
          field(_iconAuto))

public:
    void Show(int skillType);

private:
    Ref<UIText> _textType;
    Color _iconPassive, _iconActive, _iconAuto;
};

// A skill; tapped, it tells what it does.
class Slot_newSkill : public Component {
    PANEL(Slot_newSkill, Component, field(SkillIcon), field(SkillTypeGroup), field(SkillLevel),
          field(RequireGroup), field(RequireText), field(ObjSkillChange), action(OnSkillButtonClicked),
          action(OnSkillChangeButtonClicked))

public:
    // `star` is the first with which the monster has the skill; it is `locked` below that.
    void SetSlot(const MonsterSkill& skill, int star, bool locked);
    // As the collection book tells of it, without a level.
    void SetBookSkill(const MonsterSkill& skill, bool bShowTypeGroup);
    // The monster has others that could be fired in its place; none: no choice.
    void SetSkillChange(MonsterSystem::Monster monster);

private:
    void OnSkillButtonClicked();
    void OnSkillChangeButtonClicked();

    Ref<UIImage> SkillIcon;
    Ref<Slot_SkillType> SkillTypeGroup;
    Ref<UIText> SkillLevel, RequireText;
    Ref<SceneObject> RequireGroup, ObjSkillChange;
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

// What a skill does, in a list to choose from.
class ScrollCell_NewSkill : public ScrollCellBase {
    PANEL(ScrollCell_NewSkill, ScrollCellBase, field(_imageSelete), field(_textType), field(_textLevel),
          field(_textInfo))

public:
    void SetScrollCell(const MonsterSkill& skill, bool isSelect);

private:
    Ref<SceneObject> _imageSelete;
    Ref<UIText> _textType, _textLevel, _textInfo;
};

// One of all that a monster has: the first two stand below headings, its own skill and those of its class.
class ScrollCell_Skill : public ScrollCellBase {
    PANEL(ScrollCell_Skill, ScrollCellBase, field(_imageTitle), field(_textTitle), field(_skillType),
          field(_textInfo), field(_imageMask), field(_textMask), field(_imageSelete),
          field(_imageSkillSelect))

public:
    // Those that can be fired have a button, which is lit on the one that is.
    void SetScrollCell(const MonsterSkill& skill);

protected:
    void OnEnable() override;

private:
    Ref<SceneObject> _imageTitle, _imageMask, _imageSelete;
    Ref<UIText> _textTitle, _textInfo, _textMask;
    Ref<Slot_SkillType> _skillType;
    Ref<UIImage> _imageSkillSelect;
};

// A skill as it is at a level, to be compared with itself at another.
class Slot_Skill : public Component {
    PANEL(Slot_Skill, Component, field(_imageSkillIcon), field(_textName), field(_textLevel),
          field(_textInfo), field(_skillType))

public:
    void SetData_Main(int skillId, int SkillLevel);

private:
    Ref<UIImage> _imageSkillIcon;
    Ref<UIText> _textName, _textLevel, _textInfo;
    Ref<Slot_SkillType> _skillType;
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
    bool OnQuit() override {
        return _selected == _default || std::exchange(_quits, true) || QuitAfter(OnClose());
    }

private:
    Task<> OnClose();

    Ref<RecycleVerticalScrollRect> _scrollSkill;
    std::vector<MonsterSkill> _monsterSkill;
    int _sequenceId = 0, _selected = 0, _default = 0;  // the last two: skills
    bool _isClosing = false, _quits = false;
};

// A skill before and after a step of strengthening.
class SkillLevelInfoUIPop : public MessagePopBase {
    PANEL(SkillLevelInfoUIPop, MessagePopBase, field(_skills), action(Close))

public:
    static Task<> Open(int skillId, int level);
    void ReceiveMessage(const ValueList& parameters) override;

private:
    std::vector<Ref<Slot_Skill>> _skills;  // before, after
};
