// Who stands where on the field: its places, and the tables and limits that rely on them.
#include "data/CheckpointDataAssets.h"
#include "battle/screens/BattleDisplay.h"
#include "engine/core/Format.h"
#include "tests/battle/BattleFixture.h"

using Zavel::Data::ZVSqlite;

class PlacesTest : public BattleTest {
protected:
    // The values serve as child indexes of the BattlePoint model, so their order has to match its
    // children.
    enum Side { kPlayer, kEnemies };
    std::vector<Vec3> Places(Side side) const {
        std::vector<Vec3> places;
        for (const auto& place : points->Child(side).Children()) places.push_back(place->WorldPosition());
        return places;
    }

    Ref<SceneObject> points = &Model("BattlePoint");
    std::shared_ptr<CheckpointDataAssets> limits = Content::Get<CheckpointDataAssets>("Lineup");
};

TEST_F(PlacesTest, ATeamOfTheArenaStandsAsItsOwnerPlacedIt) {
    auto ours = Places(kPlayer), theirs = Places(kEnemies);
    ASSERT_EQ(int(ours.size()), limits->MaxPoint);
    ASSERT_GT(theirs.size(), ours.size());
    // Their side is ours mirrored in z on the ground: a place at (1, 0, -2) needs its counterpart
    // at (1, 0, 2). The check above that they have more places keeps the index in range.
    for (size_t i = 0; i < ours.size(); ++i)
        EXPECT_LT(Distance(theirs[i], {ours[i].x, 0, -ours[i].z}), 1e-4f) << "place " << i + 1;
}

TEST_F(PlacesTest, EnemiesOfStagesHaveFurtherPlaces) {
    // Each entry is put after FROM as it stands, which lets one of them bring its own condition.
    for (const char* table : {"gamestage", "gametrain WHERE TeamType = 1", "towerstage", "altarstage",
                              "dailychallengeenemy", "guildstage", "hellstageenemy", "newstageenemy"})
        sql.ExecuteReader(
            Format("SELECT MIN(SetPoint) first, MAX(SetPoint) last FROM {0}", table), [&](const auto& row) {
                // The places up to MaxPoint mirror the player's, so enemies of stages have to
                // begin beyond them; with a MaxPoint of 5, at place 6.
                EXPECT_GT(ZVSqlite::GetInt32(row, "first", 0), limits->MaxPoint) << table;
                EXPECT_LE(ZVSqlite::GetInt32(row, "last", 0), int(Places(kEnemies).size())) << table;
            });
}

TEST_F(PlacesTest, TheLargestTeamHasAButtonForEachSkill) {
    int most = std::max(limits->MagicTowerData.Capacity(), limits->AltarData.Capacity());
    for (const auto* entries : {&limits->CheckpointDatas, &limits->ArenaDatas})
        for (const auto& entry : *entries) most = std::max(most, entry.Capacity());
    EXPECT_EQ(int(Model("Battle_Display").GetAll<Slot_MonsterSkill>().size()), most);
}
