// A battle's enemies as monsters, before their models are there.
//
//     .enemies = [] { return OpponentsOf(SelectAltarStage(BattleSetting::AltarId)); }
#pragma once

#include "data/MonsterBattlePower.h"

struct ZVEnemyEquipList;

struct Opponent {
    int point;  // its place, from 1
    std::shared_ptr<UserMonsterDataModel> monster;
    MonsterEquipment equipment;
};
using Opponents = std::vector<Opponent>;

// Passed over when the tables have no such monster.
void AddOpponent(Opponents& opponents, const IEnemyData& enemy);
// By the rows of any table of enemies.
template <class Rows>
Opponents OpponentsOf(const Rows& rows) {
    Opponents opponents;
    for (const auto& row : rows) AddOpponent(opponents, row);
    return opponents;
}

// With whom the first lessons let the player fight the current stage.
Opponents LentTeam();

// A monster of the tables at the given strength, with that share of its life; none, with a note, when they
// have no such stats.
std::shared_ptr<UserMonsterDataModel> MakeMonster(int monsterId, int rarityId, int occupationId, int level,
                                                  int star, float sizeScale, float strength, float life = 1);
MonsterEquipment WornPieces(const std::vector<ZVEnemyEquipList>& pieces);
