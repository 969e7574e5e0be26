// The small widgets of the screens on which one monster is looked at and grows.
#pragma once

#include "data/state/UserData.h"
#include "engine/ui/UIText.h"
#include "framework/Names.h"
#include "framework/ui/AudioControls.h"
#include "framework/ui/UIBase.h"

// Sparkles where a number has grown.
void PlayGainOn(UIText& number);

// How far its basic attack reaches, in words.
std::string AttackRange(const UserMonsterDataModel& monster);
// Which of three badges stands for so many steps of strengthening.
inline size_t StrengthenBadge(int count) { return count < 20 ? 0 : count < 30 ? 1 : 2; }

class Group_EvolveStar : public Component {
    PANEL(Group_EvolveStar, Component, field(Stars))

public:
    void SetStar(int count) {
        for (int i = 0; i < int(Stars.size()); ++i) Stars[size_t(i)]->SetActive(i < count);
    }

private:
    std::vector<Ref<SceneObject>> Stars;
};

// A button for one way to grow, with the battle power that it would bring.
class Slot_Growth : public Component {
    PANEL(Slot_Growth, Component, field(_button), field(_caption), field(_note), field(_noteText),
          field(_lock))

public:
    void Show(const std::string& caption, bool usable, int64_t gain = 0);
    // Not yet open; the note says when it will be.
    void ShowLocked(const std::string& caption, const std::string& note = {});

private:
    void Show(const std::string& caption, bool usable, bool locked, const std::string& note);

    Ref<AudioButton> _button;
    Ref<UIText> _caption, _noteText;
    Ref<SceneObject> _note, _lock;
};

// A monster's battle power and basic stats, now and after a step.
class MonsterDataDiffSet : public Component {
    PANEL(MonsterDataDiffSet, Component, field(_now), field(_next), optional(_badges), optional(_badgeTexts),
          optional(_spritesStrengthen))

public:
    // Returns the battle power that it gains.
    int64_t SetMonsterDiffSet(const UserMonsterDataModel& monster, const UserMonsterDataModel& next);
    void PlayGain() const;
    // The steps of strengthening before and after, for screens that have badges.
    void SetData_OldStrengthenCount(int count) { ShowBadge(0, count); }
    void SetData_NewStrengthenCount(int count) { ShowBadge(1, count); }

private:
    void ShowBadge(size_t place, int count);

    std::vector<Ref<UIText>> _now, _next;  // battle power, HP, ATK, DEF
    std::vector<Ref<UIImage>> _badges;
    std::vector<Ref<UIText>> _badgeTexts;
    std::vector<std::shared_ptr<Sprite>> _spritesStrengthen;  // for few, many and most steps
};

// The current team's battle power, what it will be after a step of growth, and what the player's stage asks
// for.
class Slot_BattlePowerInfo : public Component {
    PANEL(Slot_BattlePowerInfo, Component, field(NormalSet), field(MaxSet), field(previewPowerGroup),
          field(currentPowerText), field(previewPowerText), field(perfectPowerText), field(isNotBattleText),
          field(MaxTipContent), field(remindImage), field(safeIcon), field(overIcon))

public:
    void SetSlot(int64_t increasePower, bool inBattleTeam);
    // After a step; `increasePower` is what the next one brings.
    void UpdateSlot(int64_t increasePower, bool inBattleTeam);
    // There is no further step: a text by its number.
    void SetMaxTip(int TipKey);

    // The team, to which the monster belongs, will be too strong for its stage's bonus.
    bool powerOver = false;

private:
    void Show(bool inBattleTeam);

    Ref<SceneObject> NormalSet, MaxSet, previewPowerGroup;
    Ref<UIText> currentPowerText, previewPowerText, perfectPowerText, isNotBattleText, MaxTipContent;
    Ref<UIImage> remindImage;
    std::shared_ptr<Sprite> safeIcon, overIcon;
    int64_t currentPower = 0, previewPower = 0;
    std::optional<int64_t> perfectPower;
};
