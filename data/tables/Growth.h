// How monsters grow beyond their level, what they cost and give back, and how they are won and called.
#pragma once

#include <map>

#include "data/tables/Questions.h"
#include "data/tables/StageRows.h"
#include "data/tables/Strengthening.h"
#include "engine/core/DateTime.h"

// What a star costs: monsters of the same occupation, of the same rarity, and money.
struct StarupGradeDataModel {
    TABLE(StarupGradeDataModel, "starupgrade", key(OccupationId, RarityId, Star),
          ints(OccupationId, RarityId, Star, OccupationQuantity, RarityQuantity, MoneyQuantity))
};
inline auto SelectStarupGrade(int32_t occupationId, int32_t rarityId, int32_t star) {
    return SelectRow<StarupGradeDataModel>({occupationId, rarityId, star});
}

// The occupations that a monster can change to.
struct TransferDataModel {
    TABLE(TransferDataModel, "transfer", key(MonsterId, RarityId, OccupationId, NextOccupationId),
          ints(MonsterId, RarityId, OccupationId, NextOccupationId, StartChanceValue, EndChanceValue))
};
inline auto SelectTransfer(int32_t monsterId, int32_t rarityId, int32_t occupationId) {
    return SelectRows<TransferDataModel>({"MonsterId", "RarityId", "OccupationId"},
                                         {monsterId, rarityId, occupationId});
}
std::vector<int32_t> SelectTransferOccupation(int32_t monsterId, int32_t rarityId, int32_t occupationId);

// Three lines said after a change of occupation: the data texts TRANSFERDIALOGUE_1_ to _3_ and the id.
struct MonsterTransferDialogueDataModel {
    TABLE(MonsterTransferDialogueDataModel, "monstertransferdialogue", key(TransferDialogueId),
          ints(TransferDialogueId, MonsterId, OccupationId, DialogueType1, DialogueType2, DialogueType3))
};
inline auto SelectByMonsterIdAndOccupationId(int32_t monsterId, int32_t occupationId) {
    return SelectRow<MonsterTransferDialogueDataModel>({"MonsterId", "OccupationId"},
                                                       {monsterId, occupationId});
}

// A level of favour: what feeds it and what it gives.
struct FavorabilityExpDataModel {
    TABLE(FavorabilityExpDataModel, "favorabilityexp", key(MonsterId, RarityId, Level),
          ints(MonsterId, RarityId, Level, MaxLevel, MonsterType, GetType, LevelExp, ItemId1, Exp1, ItemId2,
               Exp2, ItemId3, Exp3, ItemId4, Exp4, ItemId5, Exp5, SkillId, SkillLevel, RewardItem1,
               RewardIQuantity1, RewardItem2, RewardIQuantity2, RewardItem3, RewardIQuantity3,
               FavorabilityItemId,  // counts double
               DoubleScale),
          optional_times(DoubleStart, DoubleEnd), optional_hours(DailyDoubleStart, DailyDoubleEnd))

    bool IsTeatime(DateTime now) const;  // every treat counts double
    // What it eats, with the experience that each treat gives at that time.
    std::vector<std::pair<int32_t, int32_t>> Treats(DateTime now) const;
};
inline auto SelectFavorabilityExp(int32_t monsterId, int32_t rarityId, int32_t level) {
    return SelectRow<FavorabilityExpDataModel>({monsterId, rarityId, level});
}
inline auto SelectAllFavorabilityExp() { return SelectRows<FavorabilityExpDataModel>(); }

// The effect of an altar's stone in battle, and the step to its next level.
struct SoulStoneDataModel {
    TABLE(SoulStoneDataModel, "soulstone", key(StoneId, StoneLevel), ints(StoneId, StoneLevel, PurposeType),
          floats(LifeCycle), ints(CycleCount), floats(CycleValue, HarmRatio), ints(HarmFix, UpgradeQuantity),
          floats(ShowChance))  // 0 to 1
};
inline auto SelectSoulStone(int32_t stoneId, int32_t stoneLevel) {
    return SelectRow<SoulStoneDataModel>({stoneId, stoneLevel});
}

// What is given back for the level of a monster that is converted, by the way it is paid: 0 free, 2 diamonds.
// 3 is the price of a restitution, which gives back all that was spent.
struct MonsterDecomposeLDataModel {
    TABLE(MonsterDecomposeLDataModel, "monsterdecomposel", key(Level, RarityId, Star, PayType),
          ints(Level, RarityId, Star, PayType, NeedItem, NeedQuantity, ItemId1, ItemId2, ItemId3, Quantity1,
               Quantity2, Quantity3))

    RewardItems GetItemIdAndQuantitys() const { return REWARDS_3(ItemId, Quantity); }
};
inline auto SelectMonsterDecomposeL(int32_t level, int32_t rarityId, int32_t star, int32_t payType) {
    return SelectRow<MonsterDecomposeLDataModel>({level, rarityId, star, payType});
}
inline auto SelectMonsterDecomposeLByLevelAndRarityAndStar(int32_t level, int32_t rarityId, int32_t star) {
    return SelectRows<MonsterDecomposeLDataModel>({"Level", "RarityId", "Star"}, {level, rarityId, star});
}

// The same for its strengthening steps, by their number.
struct MonsterDecomposeSDataModel {
    TABLE(MonsterDecomposeSDataModel, "monsterdecomposes", key(OccupationId, RarityId, Strength, PayType),
          ints(OccupationId, RarityId, Strength, PayType, ItemId1, ItemId2, ItemId3, Quantity1, Quantity2,
               Quantity3))

    RewardItems GetItemIdAndQuantitys() const { return REWARDS_3(ItemId, Quantity); }
};
// By the number of strengthening steps taken.
inline auto SelectMonsterDecomposeS(int32_t occupationId, int32_t rarityId, int32_t steps, int32_t payType) {
    return SelectRow<MonsterDecomposeSDataModel>({occupationId, rarityId, steps, payType});
}
inline auto SelectMonsterDecomposeSByOccupationIdAndStar(int32_t occupationId, int32_t rarityId,
                                                         int32_t steps) {
    return SelectRows<MonsterDecomposeSDataModel>({"OccupationId", "RarityId", "Strength"},
                                                  {occupationId, rarityId, steps});
}

// The price and the yield of monsters that go, by item with the highest first. What the player is shown and
// what the server gives is counted here.
class Farewell {
public:
    explicit Farewell(int32_t payType) : _payType(payType) {}
    void Add(int32_t level, int32_t rarityId, int32_t star, int32_t occupationId, int32_t steps);
    RewardItems Price() const { return List(_price); }
    RewardItems Yield() const { return List(_yield); }

private:
    using Sums = std::map<int32_t, int32_t, std::greater<>>;
    static void Sum(Sums& sums, const RewardItems& items);
    static RewardItems List(const Sums& sums);

    int32_t _payType;
    Sums _price, _yield;
};

// The monsters that a skill calls into battle.
struct MonsterCallDataModel {
    TABLE(MonsterCallDataModel, "monstercall", key(SkillId, SequenceId),
          ints(SkillId, SequenceId, MonsterId, RarityId, OccupationId, RoleLevel, Star), floats(SizeScale))
};
inline auto SelectMonsterCall(int32_t skillId) {
    return SelectRows<MonsterCallDataModel>({"SkillId"}, {skillId});
}

// The monsters of a recruitment pool.
struct MonsterProbabilityDotaModel {
    TABLE(MonsterProbabilityDotaModel, "monsterprobability", key(CachaponId, RarityId, MonsterId),
          ints(CachaponId, RarityId, MonsterId, StartChanceValue, EndChanceValue), texts(ClientChanceValue),
          ints(OrderBy))
};
RowsOf<MonsterProbabilityDotaModel> SelectMonsterProbabilityByCachaponId(int32_t cachaponId);

// The stage of the main line from which on a kind of monsters turns up; those without a row were always
// there.
struct MonsterArrivalDataModel {
    TABLE(MonsterArrivalDataModel, "monsterarrival", key(MonsterId), ints(MonsterId, Stage))
};
// None with the tables of a server that has no such table.
RowsOf<MonsterArrivalDataModel> SelectMonsterArrivals();
// Leaves out the rows of those who haven't turned up for who has come to that stage.
template <class Rows>
void EraseMonstersToCome(Rows& rows, int32_t stage, int32_t std::iter_value_t<typename Rows::iterator>::*id) {
    for (const auto& arrival : SelectMonsterArrivals())
        if (arrival.Stage > stage)
            std::erase_if(rows, [&](const auto& row) { return row.*id == arrival.MonsterId; });
}

// The price of more room for monsters, in money and in diamonds.
struct MonsterBackpackExpansionDataModel {
    TABLE(MonsterBackpackExpansionDataModel, "monsterbackpackexpansion", key(BackpackQuantity),
          ints(BackpackQuantity, Quantity1, Quantity2))
};
inline auto SelectMonsterBackpackExpansion(int32_t quantity) {
    return SelectRow<MonsterBackpackExpansionDataModel>({quantity});
}
int32_t SelectMonsterBackpackExpansionQuantityMax();

// How much battle power a stat is worth: CPValue for every Ratio of it.
struct MonsterCPIndexDataModel {
    TABLE(MonsterCPIndexDataModel, "monstercpindex", key(CPId), ints(CPId), texts(CPName), floats(Ratio),
          ints(CPValue))
};
inline auto SelectMonsterCPIndex(int32_t id) { return SelectRow<MonsterCPIndexDataModel>({id}); }
MapOf<int32_t, MonsterCPIndexDataModel> SelectMonsterCPIndexAll();
