// Services with a new player who has logged in, and tables that know what it begins with.
#pragma once

#include "tests/app/ServicesFixture.h"

// SetUp fills the tables first, then lets FillMore add the rows of a derived fixture, and calls
// Begin last, so that whatever Begin reads is already there. FillGrowth is not part of this: a
// test that needs the costs of growing calls it itself.
class StartersTest : public ServicesTest {
protected:
    void SetUp() override {
        Fill("clientrparameter", {"Key", "Value"},
             {{"Monster.Defender.EnemyATK", "100"}, {"Monster.Defender.DEFOffset", "100"}});
        Fill("monsterbase", {"Id", "Type", "SkillId"},
             {{11101, 2, 20}, {11102, 2, 20}, {11103, 2, 20}, {12001, 1, 20}, {12002, 1, 20}});
        // Five occupations with two rarities and two stars each make 20 rows. They differ in these
        // three columns alone, so a test that compares two forms sees no difference in their
        // stats.
        std::vector<ValueList> forms;
        for (int occupation : {111101, 111102, 111103, 112101, 120001})
            for (int rarity : {1, 2})
                for (int star : {0, 1})
                    forms.push_back({occupation, rarity, star, 1.0f, 2, 2, 60, 3, 1000, 100, 100, 1.0f, 1.0f,
                                     1.5f, 10, 21});
        Fill("occupationbase",
             {"Id", "RarityId", "Star", "SizeScale", "Hierarchy", "Arms", "MaxLevel", "TransferLevel", "HP",
              "ATK", "DEF", "AS", "AR", "CD", "AttackId", "SkillId1"},
             forms);
        Fill("skill", {"SkillId", "SkillLevel", "SkillTemp"}, {{10, 1, 1}, {20, 1, 1}, {21, 1, 2}});
        Fill("strengthen",
             {"StrengthenId", "OccupationId", "RarityId", "PreposeId", "QualityType", "DataType",
              "QualityNumber"},
             {{201, 111101, 2, 0, 102, 2, 0.1f}});
        Fill("equipment", {"EquipId", "Fluxing", "EquipPlace", "Arms", "EquipRank"},
             {{7210, 0, 1, 2, 0},
              {7310, 0, 1, 3, 0},
              {7410, 0, 1, 4, 0},
              {7220, 0, 2, 2, 0},
              {7320, 0, 2, 3, 0},
              {7420, 0, 2, 4, 1},
              {7510, 0, 1, 5, 2}});
        Fill("equipmentsuit", {"EquipSuitId", "EquipId1", "EquipId2"}, {{1, 0, 7210}, {2, 7210, 7220}});
        Fill("item", {"ItemId", "ItemType", "CycleType"},
             {{101, 1, 0}, {201, 1, 0}, {401, 1, 0}, {9001, 1, 1}});
        // The same table once more with other columns, because this item stands for a monster and
        // has to name its rarity, occupation and level.
        Fill("item",
             {"ItemId", "ItemType", "MonsterId", "RarityId", "OccupationId", "RoleLevel", "SizeScale"},
             {{901, 3, 12001, 1, 120001, 1, 1.0f}});
        FillMore();
        Begin();
    }
    virtual void FillMore() {}
    // What the first levels, the next occupation and a star cost.
    void FillGrowth() {
        // Only rarity 2 has rows here, for the levels 1 to 3; a test that grows a monster further
        // or of another rarity needs rows of its own.
        Fill("MonsterLevel", {"Level", "RarityId", "EXP", "Money"},
             {{1, 2, 40, 30}, {2, 2, 60, 45}, {3, 2, 90, 70}});
        Fill("transfer",
             {"MonsterId", "RarityId", "OccupationId", "NextOccupationId", "StartChanceValue",
              "EndChanceValue"},
             {{11101, 2, 111101, 112101, 0, 10000}});
        // This row covers just the step from star 0 of 120001 at rarity 1; its form with star 1 is
        // among those that SetUp fills in.
        Fill("starupgrade",
             {"OccupationId", "RarityId", "Star", "OccupationQuantity", "RarityQuantity", "MoneyQuantity"},
             {{120001, 1, 0, 0, 1, 900}});
    }
};
