// How lists show a monster: one of the player's own with all its marks, or a SimpleMonsterData, in short.
//
//     dynamic_cast<ScrollCell_Monster&>(cell).SetScrollCell(*monster, monster->InBattleTeam());
#pragma once

#include "data/state/SimpleMonsterData.h"
#include "data/state/UserMonster.h"
#include "data/tables/Equipment.h"
#include "framework/Names.h"
#include "framework/ui/ScrollCellBase.h"
#include "framework/ui/ZVButton.h"

// Whether a dispatch has the monster, so that no team can.
bool HeldByDispatch(const UserMonsterDataModel& monster);
// Whether it can't leave the player: it is in a team of the main line, defends the arena or is on an errand.
bool IsNeeded(const UserMonsterDataModel& monster);

// How full a team is, for the marks of those who can't join it.
struct LineupState {
    int playerAllURQuantity = 0;           // monsters of the highest rarity in the team
    std::vector<int> highestOccupationId;  // and their monster ids; of each there may be one
    // Whether there is no place left for a kind of occupation, or for several together.
    bool isGeneralMaxQuantity = false, isSpecialMaxQuantity = false, isBattleMainMaxQuantity = false;
    bool isGeneralAndSpecialCommonQuantity = false, isAllCommonQuantity = false;
    // Whether those are counted together at all.
    bool isGeneralAndSpecialTogether = false, isAllTogether = false;

    bool Admits(const UserMonsterDataModel& monster) const;
};

class ScrollCell_Monster : public ScrollCellBase, public LongPressCell {
    PANEL(ScrollCell_Monster, ScrollCellBase, field(_colorLevelMax), field(_colorTransfer),
          field(_spriteStrengthen_1), field(_spriteStrengthen_6), field(_spriteStrengthen_10),
          field(_spriteFrame_Monster_UR_Plus), field(_spriteFrame_Monster_UR2),
          field(_spriteFrame_Monster_UR1), field(_spriteFrame_Monster_R_Plus), field(_spriteFrame_Monster_R),
          field(_spriteFrame_Monster_N_Plus), field(_spriteFrame_Monster_N), field(_scrollCellZVButton),
          field(_imageOccupationIcon), field(_imageMonsterFrame), field(_imageStrengthen),
          field(_imageInBattle), field(_groupStrengthen), field(_imageLock), field(_imageCanSelect),
          field(_imageSelected), field(_textStrengthen), field(textLevelTitle), field(textLevelContent),
          field(_textInBattle), field(Stars), field(StarSet), field(FavorLV), field(LV_TEXT),
          optional(HasEqIcon))

public:
    // Where monsters are converted, those in battle or locked can't be chosen; `AllowIsBattleIn` leaves only
    // the locked ones out.
    void SetScrollCell(const UserMonsterDataModel& data, bool isBattle, bool isConversion, bool select,
                       bool AllowIsBattleIn);
    void SetScrollCell(const UserMonsterDataModel& data, bool isBattle);
    void SetScrollCell_PageDownBattle(const UserMonsterDataModel& data, bool isBattle);
    void SetScrollCell_BattleLayout(const UserMonsterDataModel& data, bool isBattle, const LineupState& team);
    void SetScrollCell_EnemyInfo(const UserMonsterDataModel& data,
                                 const std::vector<MonsterEquipDataModel>& eqDatas);

    // Screens may switch the marks once the cell is filled.
    SceneObject& ImageInBattle() const { return *_imageInBattle; }
    SceneObject& ImageCanSelect() const { return *_imageCanSelect; }  // the monster can't be chosen
    SceneObject& ImageSelected() const { return *_imageSelected; }
    SceneObject& ImageLockState() const { return *_imageLock; }

    int MonsterSeqID = 0;  // whom SetScrollCell showed last

protected:
    void OnStart() override;

private:
    using Picture = std::shared_ptr<Sprite>;
    void OnLongPress() { LongPressed(*this, {Index()}); }
    void ShowMonster(const UserMonsterDataModel& data);
    void SetInBattleText(const UserMonsterDataModel& data, bool isBattleLayout);
    const Picture& FrameOf(int rarityId, int occupationHierarchy) const;
    void DataSet_Level(int level, int maxLevel, bool canTransfer);

    Color _colorLevelMax, _colorTransfer;
    Picture _spriteStrengthen_1, _spriteStrengthen_6, _spriteStrengthen_10;
    Picture _spriteFrame_Monster_UR_Plus, _spriteFrame_Monster_UR2, _spriteFrame_Monster_UR1;
    Picture _spriteFrame_Monster_R_Plus, _spriteFrame_Monster_R;
    Picture _spriteFrame_Monster_N_Plus, _spriteFrame_Monster_N;
    Ref<ZVButton> _scrollCellZVButton;
    Ref<UIImage> _imageOccupationIcon, _imageMonsterFrame, _imageStrengthen;
    Ref<SceneObject> _imageInBattle, _groupStrengthen, _imageLock, _imageCanSelect, _imageSelected;
    Ref<UIText> _textStrengthen, textLevelTitle, textLevelContent, _textInBattle, LV_TEXT;
    std::vector<Ref<SceneObject>> Stars;
    Ref<SceneObject> StarSet, FavorLV, HasEqIcon;
};

// In short, for lists of what monsters wear.
class Slot_EquipmentMonster : public Component {
    PANEL(Slot_EquipmentMonster, Component, field(MonsterIcon), field(MonsterBorder), field(MonsterCareer),
          field(LV), field(LimitBreak), field(StarIcon), field(Star1), field(Star2), field(Star3),
          field(EvolveStars), field(Stars), field(EquippingMask))

public:
    // `isEquipping`: it wears the piece that is looked at.
    void SetMonsterData(const SimpleMonsterData& data, bool isEquipping);

private:
    Ref<UIImage> MonsterIcon, MonsterBorder, MonsterCareer, StarIcon;
    Ref<UIText> LV, LimitBreak;
    std::shared_ptr<Sprite> Star1, Star2, Star3;
    Ref<SceneObject> EvolveStars, EquippingMask;
    std::vector<Ref<SceneObject>> Stars;
};

class ScrollCell_SimpleMonster : public ScrollCellBase {
    PANEL(ScrollCell_SimpleMonster, ScrollCellBase, field(MonsterIcon), field(MonsterBorder),
          field(MonsterCareer), field(LV), field(LimitBreak), field(StarIcon), field(Star1), field(Star2),
          field(Star3), field(MaskSet), field(Highlight), field(SelectMask), field(EvolveStars), field(Stars),
          field(HasEqIcon))

public:
    // Where monsters are chosen, all are veiled until SwtichSelMode.
    void SetMonsterData(const SimpleMonsterData& data, bool isSelectMode = false);
    void SwtichHighlight(bool shown) { Highlight->SetActive(shown); }
    void SwtichSelMode(bool selected) { SelectMask->SetActive(bSelected = selected); }

    SimpleMonsterData ThisMonsData;  // the one shown
    bool bSelected = false;

private:
    Ref<UIImage> MonsterIcon, MonsterBorder, MonsterCareer, StarIcon;
    Ref<UIText> LV, LimitBreak;
    std::shared_ptr<Sprite> Star1, Star2, Star3;
    Ref<SceneObject> MaskSet, Highlight, SelectMask, EvolveStars, HasEqIcon;
    std::vector<Ref<SceneObject>> Stars;
};
