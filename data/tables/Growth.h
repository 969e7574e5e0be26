// How monsters grow beyond their level, what they cost and give back, and how they are won and called.
#pragma once

#include "data/tables/StageRows.h"
#include "framework/data/Table.h"

// A step that raises one stat or skill of an occupation.
struct StrengthenDataModel {
    TABLE(StrengthenDataModel, "strengthen", key(OccupationId, StrengthenId),
          ints(StrengthenId, OccupationId, RarityId,
               PreposeId,  // the step that comes before; below 1: none
               Star,       // that the monster must have
               QualityType, SkillId, SkillLevel,
               DataType),  // 1: QualityNumber is an amount, otherwise a factor of the stat
          floats(QualityNumber), ints(ItemId, Quantity, CPId))
};

// What a star costs: monsters of the same occupation, of the same rarity, and money.
struct StarupGradeDataModel {
    TABLE(StarupGradeDataModel, "starupgrade", key(OccupationId, RarityId, Star),
          ints(OccupationId, RarityId, Star, OccupationQuantity, RarityQuantity, MoneyQuantity))
};

// The occupations that a monster can change to.
struct TransferDataModel {
    TABLE(TransferDataModel, "transfer", key(MonsterId, RarityId, OccupationId, NextOccupationId),
          ints(MonsterId, RarityId, OccupationId, NextOccupationId, StartChanceValue, EndChanceValue))
};

// Three lines said after a change of occupation: the data texts TRANSFERDIALOGUE_1_ to _3_ and the id.
struct MonsterTransferDialogueDataModel {
    TABLE(MonsterTransferDialogueDataModel, "monstertransferdialogue", key(TransferDialogueId),
          ints(TransferDialogueId, MonsterId, OccupationId, DialogueType1, DialogueType2, DialogueType3))
};

// A level of favour: what feeds it and what it gives. Times are yyyy/MM/dd HH:mm:ss fff, the daily ones
// without their date.
struct FavorabilityExpDataModel {
    TABLE(FavorabilityExpDataModel, "favorabilityexp", key(MonsterId, RarityId, Level),
          ints(MonsterId, RarityId, Level, MaxLevel, MonsterType, GetType, LevelExp, ItemId1, Exp1, ItemId2,
               Exp2, ItemId3, Exp3, ItemId4, Exp4, ItemId5, Exp5, SkillId, SkillLevel, RewardItem1,
               RewardIQuantity1, RewardItem2, RewardIQuantity2, RewardItem3, RewardIQuantity3,
               FavorabilityItemId,  // counts double
               DoubleScale),
          texts(DoubleStart, DoubleEnd, DailyDoubleStart, DailyDoubleEnd))
};

// The effect of an altar's stone in battle, and the step to its next level.
struct SoulStoneDataModel {
    TABLE(SoulStoneDataModel, "soulstone", key(StoneId, StoneLevel), ints(StoneId, StoneLevel, PurposeType),
          floats(LifeCycle), ints(CycleCount), floats(CycleValue, HarmRatio), ints(HarmFix, UpgradeQuantity),
          floats(ShowChance))  // 0 to 1
};

// What is given back for the level of a monster that is converted, by the way it is paid: 0 free, 2 diamonds,
// 3 restitution.
struct MonsterDecomposeLDataModel {
    TABLE(MonsterDecomposeLDataModel, "monsterdecomposel", key(Level, RarityId, Star, PayType),
          ints(Level, RarityId, Star, PayType, NeedItem, NeedQuantity, ItemId1, ItemId2, ItemId3, Quantity1,
               Quantity2, Quantity3))

    RewardItems GetItemIdAndQuantitys() const { return REWARDS_3(ItemId, Quantity); }
};
// The same for its strengthening steps, by their number.
struct MonsterDecomposeSDataModel {
    TABLE(MonsterDecomposeSDataModel, "monsterdecomposes", key(OccupationId, RarityId, Strength, PayType),
          ints(OccupationId, RarityId, Strength, PayType, ItemId1, ItemId2, ItemId3, Quantity1, Quantity2,
               Quantity3))

    RewardItems GetItemIdAndQuantitys() const { return REWARDS_3(ItemId, Quantity); }
};

// The monsters that a skill calls into battle.
struct MonsterCallDataModel {
    TABLE(MonsterCallDataModel, "monstercall", key(SkillId, SequenceId),
          ints(SkillId, SequenceId, MonsterId, RarityId, OccupationId, RoleLevel, Star), floats(SizeScale))
};

// The monsters of a recruitment pool.
struct MonsterProbabilityDotaModel {
    TABLE(MonsterProbabilityDotaModel, "monsterprobability", key(CachaponId, RarityId, MonsterId),
          ints(CachaponId, RarityId, MonsterId, StartChanceValue, EndChanceValue), texts(ClientChanceValue),
          ints(OrderBy))
};

// The price of more room for monsters, in money and in diamonds.
struct MonsterBackpackExpansionDataModel {
    TABLE(MonsterBackpackExpansionDataModel, "monsterbackpackexpansion", key(BackpackQuantity),
          ints(BackpackQuantity, Quantity1, Quantity2))
};

// How much battle power a stat is worth: CPValue for every Ratio of it.
struct MonsterCPIndexDataModel {
    TABLE(MonsterCPIndexDataModel, "monstercpindex", key(CPId), ints(CPId), texts(CPName), floats(Ratio),
          ints(CPValue))
};
