/*
 * Fills list cells with a monster's portrait, frame, level, stars and marks, and answers whether a
 * monster may join a team or leave the player. The ways of filling a ScrollCell_Monster all go
 * through ShowMonster, which clears the marks for selection and favour; what a way adds has to
 * come after that call. ShowMonster leaves the lock and the battle mark alone, so each way sets
 * those two itself. The cells for SimpleMonsterData are filled by one call each and share the
 * static helpers for stars, steps and border with the larger cell.
 */
#include "monsters/MonsterCells.h"

#include "data/MonsterKeys.h"
#include "data/tables/Monsters.h"
#include "engine/core/Format.h"
#include "shell/Pictures.h"
#include "shell/Strings.h"

static void ShowStars(const Ref<SceneObject>& group, const std::vector<Ref<SceneObject>>& stars, int count) {
    group->SetActive(count > 0);
    // Runs over every star, not just the first `count`, so a reused cell loses the stars it had
    // before. With five stars and a count of 3, indices 0 to 2 are lit and 3 and 4 go dark; a
    // count above the size lights them all.
    for (int i = 0; i < int(stars.size()); ++i) stars[size_t(i)]->SetActive(i < count);
}

// A badge for the steps of strengthening, with one picture each for few, many and most of them.
static void ShowSteps(SceneObject& badge, UIImage& image, UIText& text, int count,
                      const std::array<std::shared_ptr<Sprite>, 3>& pictures) {
    badge.SetActive(count > 0);
    text.SetText(std::to_string(count));
    // 19 steps still take the first picture, 20 to 29 the second, 30 and more the third. At 0 the
    // first is set as well, but the badge is hidden.
    image.SetSprite(pictures[count < 20 ? 0 : count < 30 ? 1 : 2]);
}

static void ShowPortrait(const Ref<UIImage>& portrait, const Ref<UIImage>& classIcon, int monsterId,
                         int occupationId, int arms) {
    ShowPicture(classIcon, ClassIconKey(arms));
    ShowPicture(portrait, MonsterIconKey(monsterId, occupationId));
}

bool HeldByDispatch(const UserMonsterDataModel& monster) {
    return monster.SendType == UserMonsterDataModel::IsSend;
}

// Wider than HeldByDispatch: any SendType but NoSend counts, so a monster that is IsSet is needed
// here though no dispatch holds it yet.
bool IsNeeded(const UserMonsterDataModel& monster) {
    return monster.InBattleTeam() || monster.IsArenaDefBattle ||
           monster.SendType != UserMonsterDataModel::NoSend;
}

bool LineupState::Admits(const UserMonsterDataModel& monster) const {
    enum Type { General = 1, Special, BattleMain };
    constexpr int kHighestRarity = 3, kMostOfHighestRarity = 5;
    int type = monster.MonsterData.OccupationType;
    // A shared limit counts only when its kinds are counted together and that shared place is used
    // up; a kind's own limit works by itself. One that applies is enough to turn the monster away.
    bool full = (isGeneralAndSpecialTogether && isGeneralAndSpecialCommonQuantity &&
                 (type == General || type == Special)) ||
                (isAllTogether && isAllCommonQuantity) || (isGeneralMaxQuantity && type == General) ||
                (isSpecialMaxQuantity && type == Special) || (isBattleMainMaxQuantity && type == BattleMain);
    // Decides for everyone but the highest rarity: a full team refuses, any other admits. Below
    // this line there is room and RarityId is 3.
    if (full || monster.RarityId != kHighestRarity) return !full;
    bool countsAsHighest = type >= General && type <= BattleMain;
    // Whatever its kind, a monster of the highest rarity is refused when its MonsterId is already
    // in the team's list, so the same one can't stand there twice.
    return !(countsAsHighest && playerAllURQuantity > kMostOfHighestRarity) &&
           std::ranges::find(highestOccupationId, monster.MonsterId) == highestOccupationId.end();
}

// ---------------------------------------------------------------- the player's own

void ScrollCell_Monster::OnStart() {
    Super::OnStart();
    _scrollCellZVButton->onClick.Add([this] { OnClicked(); });
    _scrollCellZVButton->onLongPress.Add([this] { OnLongPress(); });
}

void ScrollCell_Monster::SetScrollCell(const UserMonsterDataModel& data, bool isBattle, bool isConversion,
                                       bool select, bool AllowIsBattleIn) {
    // Kept for clicks: MonsterSelectPop reads it back from the cell to learn who was chosen.
    MonsterSeqID = data.SequenceId;
    ShowMonster(data);
    _imageLock->SetActive(data.MyFavourite);
    SetInBattleText(data, false);
    // Whoever is `kept` must not be picked. The lock holds in either mode, a place in battle only
    // while AllowIsBattleIn is false.
    bool kept = data.MyFavourite || (isBattle && !AllowIsBattleIn);
    bool choosing = isConversion || AllowIsBattleIn;
    _imageCanSelect->SetActive(choosing && kept);
    // In a conversion a kept monster never looks selected, even if `select` is true: with isBattle
    // and select both set, only the mark against choosing appears. With AllowIsBattleIn the
    // selection shows even on a locked one. Outside both modes neither mark is lit.
    _imageSelected->SetActive(choosing && select && (AllowIsBattleIn || !kept));
    // Level 1 gets no favour mark; it starts at 2.
    FavorLV->SetActive(data.FavorabilityLevel > 1);
    LV_TEXT->SetText(std::to_string(data.FavorabilityLevel));
}

void ScrollCell_Monster::SetScrollCell(const UserMonsterDataModel& data, bool isBattle) {
    SetScrollCell(data, isBattle, false, false, false);
    // Replaces what SetInBattleText decided, so here the caller's isBattle alone switches the
    // mark, while the text in it stays as chosen from the data.
    _imageInBattle->SetActive(isBattle);
}

void ScrollCell_Monster::SetScrollCell_PageDownBattle(const UserMonsterDataModel& data, bool isBattle) {
    ShowMonster(data);
    _imageLock->SetActive(data.MyFavourite);
    SetInBattleText(data, false);
    _imageSelected->SetActive(isBattle);
}

void ScrollCell_Monster::SetScrollCell_BattleLayout(const UserMonsterDataModel& data, bool isBattle,
                                                    const LineupState& team) {
    ShowMonster(data);
    _imageLock->SetActive(data.MyFavourite);
    // With `true` the texts for team and arena are left out; membership of the team being laid out
    // is shown by the selected mark below.
    SetInBattleText(data, true);
    _imageSelected->SetActive(isBattle);
    // Has to follow ShowMonster, which switches this mark off. A monster out on a dispatch is
    // barred even when the team has room.
    _imageCanSelect->SetActive(HeldByDispatch(data) || !team.Admits(data));
}

void ScrollCell_Monster::SetScrollCell_EnemyInfo(const UserMonsterDataModel& data,
                                                 const std::vector<MonsterEquipDataModel>& eqDatas) {
    ShowMonster(data);
    _imageLock->SetActive(false);
    _imageInBattle->SetActive(false);
    // ShowMonster has just set this icon from data.EquipItems; the separate list of pieces
    // overrides it. An entry whose EquipId is 0 or less counts as no equipment.
    if (HasEqIcon)
        HasEqIcon->SetActive(std::ranges::any_of(eqDatas, [](auto& piece) { return piece.EquipId > 0; }));
}

// Cells are used again, also by other lists: what one way of showing adds, the next one begins without.
void ScrollCell_Monster::ShowMonster(const UserMonsterDataModel& data) {
    for (auto& mark : {_imageCanSelect, _imageSelected, FavorLV}) mark->SetActive(false);
    Holder().tag = Format("Monster_{0}", data.SequenceId);  // lessons point to it
    ShowPortrait(slot_image, _imageOccupationIcon, data.MonsterId, data.OccupationId, data.Arms());
    const Picture& frame = FrameOf(data.RarityId, data.MonsterData.OccupationHierarchy);
    // Without a picture, as for a rarity outside 1 to 3, the image is switched off instead of
    // being drawn without a sprite.
    _imageMonsterFrame->SetEnabled(bool(frame));
    _imageMonsterFrame->SetSprite(frame);
    ShowSteps(*_groupStrengthen, *_imageStrengthen, *_textStrengthen, data.Strengthens().StrengthenCount(),
              {_spriteStrengthen_1, _spriteStrengthen_6, _spriteStrengthen_10});
    DataSet_Level(data.Level, data.MaxLevel(), data.CanTransfer());
    ShowStars(StarSet, Stars, data.Star);
    // The icon is optional in the panel, so it may be null here.
    if (HasEqIcon)
        HasEqIcon->SetActive(
            std::ranges::any_of(data.EquipItems, [](auto& worn) { return worn.second > 0; }));
}

const ScrollCell_Monster::Picture& ScrollCell_Monster::FrameOf(int rarityId, int occupationHierarchy) const {
    // The result is a reference, so even the empty picture needs an object that outlives the call.
    static const Picture none;
    // The step in OccupationHierarchy that earns the plus frame rises with rarity: 3 for rarity 1,
    // 4 for rarity 2, 5 for rarity 3. Rarity 3 also has a frame of its own at 4, so hierarchy 4
    // gives UR2 but R_Plus one rarity lower.
    switch (rarityId) {
        case 3:
            return occupationHierarchy >= 5   ? _spriteFrame_Monster_UR_Plus
                   : occupationHierarchy == 4 ? _spriteFrame_Monster_UR2
                                              : _spriteFrame_Monster_UR1;
        case 2:
            return occupationHierarchy >= 4 ? _spriteFrame_Monster_R_Plus : _spriteFrame_Monster_R;
        case 1:
            return occupationHierarchy >= 3 ? _spriteFrame_Monster_N_Plus : _spriteFrame_Monster_N;
        default:
            return none;
    }
}

void ScrollCell_Monster::DataSet_Level(int level, int maxLevel, bool canTransfer) {
    // The highest level wins over a possible transfer: a monster at 60 of 60 reads "Max" in
    // _colorLevelMax even when canTransfer is true.
    bool highest = level == maxLevel;
    for (auto& text : {textLevelTitle, textLevelContent})
        text->SetColor(highest ? _colorLevelMax : canTransfer ? _colorTransfer : Color());
    textLevelContent->SetText(highest ? "Max" : std::to_string(level));
}

void ScrollCell_Monster::SetInBattleText(const UserMonsterDataModel& data, bool isBattleLayout) {
    constexpr int kInTeam = 517_text, kDefending = 639_text, kAway = 21524_text, kReady = 21554_text;
    // The first reason that fits is the one shown: team, then arena, then the state of the
    // dispatch. 0 stands for no text yet, so a team member who is also away still reads as being
    // in the team.
    int text = isBattleLayout ? 0 : data.InBattleTeam() ? kInTeam : data.IsArenaDefBattle ? kDefending : 0;
    if (!text && data.SendType == UserMonsterDataModel::IsSet) text = kReady;
    if (!text && data.SendType == UserMonsterDataModel::IsSend) text = kAway;
    _imageInBattle->SetActive(text || (isBattleLayout && HeldByDispatch(data)));
    // Emptied when nothing applies, or a reused cell would keep the words of the monster before.
    _textInBattle->SetText(text ? Text(text) : "");
}

// ---------------------------------------------------------------- in short

static void ShowBorder(const Ref<UIImage>& border, int rarityId) {
    static constexpr const char* kFrames[] = {"Frame_Monster_C", "Frame_Monster_S", "Frame_Monster_G"};
    // Also guards the index below: rarity 1 reads entry 0 and rarity 3 entry 2, while anything
    // else must not reach the array.
    bool known = rarityId >= 1 && rarityId <= 3;
    border->SetAlpha(known);  // a picture that comes late would enable it again
    if (known) ShowPicture(border, kFrames[rarityId - 1]);
}

void ScrollCell_SimpleMonster::SetMonsterData(const SimpleMonsterData& data, bool isSelectMode) {
    ThisMonsData = data;
    // Friends' monsters and rewards don't say their class; an occupation has one.
    int arms = SelectOccupationBaseConvertArms(data.OccupationId).value_or(0);
    ShowPortrait(MonsterIcon, MonsterCareer, data.MonsterId, data.OccupationId, arms);
    ShowBorder(MonsterBorder, data.RarityId);
    LV->SetText(std::to_string(data.Level));
    ShowSteps(StarIcon->Holder(), *StarIcon, *LimitBreak, data.Strength, {Star1, Star2, Star3});
    // Follows isSelectMode on every fill, so a cell that comes from a list with choosing loses its
    // veil in one without.
    MaskSet->SetActive(isSelectMode);
    ShowStars(EvolveStars, Stars, data.Star);
    HasEqIcon->SetActive(
        std::ranges::any_of(data.EquipDatas, [](auto& piece) { return piece._EquipId > 0; }));
}

void Slot_EquipmentMonster::SetMonsterData(const SimpleMonsterData& data, bool isEquipping) {
    ShowPicture(MonsterIcon, MonsterIconKey(data.MonsterId, data.OccupationId));
    // The icon comes from the occupation itself, so unlike in ScrollCell_SimpleMonster no weapon
    // class has to be looked up.
    ShowPicture(MonsterCareer, OccupationIconKey(data.OccupationId));
    ShowBorder(MonsterBorder, data.RarityId);
    LV->SetText(std::to_string(data.Level));
    ShowSteps(StarIcon->Holder(), *StarIcon, *LimitBreak, data.Strength, {Star1, Star2, Star3});
    ShowStars(EvolveStars, Stars, data.Star);
    EquippingMask->SetActive(isEquipping);
}

COMPONENTS(ScrollCell_Monster, ScrollCell_SimpleMonster, Slot_EquipmentMonster)
