/*
 * Builds a FriendData from either of two kinds of row; Read copies what both have in common.
 */
#include "social/friends/FriendData.h"

#include "shell/GameApplication.h"

FriendData::FriendData(ZVFriendList row) {
    Read(row);
    RecommendStatus = row._RecommendStatus;
    RecommendedStatus = row._RecommendedStatus;
}
// These rows set no gift states, so both stay 0.
FriendData::FriendData(ZVFriendDetailList row) { Read(row); }

template <class Row>
void FriendData::Read(Row& row) {
    UserId = row._FriendUserId;
    Name = row._FriendName;
    HeadMarkId = row._HeadMarkId;
    HeadFrameId = row._HeadFrameId;
    TimeTicks = row._LastRequestTime;
    GameStage = row._GameStage;
    AvgLevel = row._LevelAvg;
    LastRank = row._LastRANK;
    for (const auto& lent : row.Places()) {
        // Empty places are left out: monsters 5, 0 and 8 give two entries, so an index here isn't
        // the place's number.
        if (lent.MonsterId == 0) continue;
        SimpleMonsterData& monster =
            SupportMonsters.emplace_back(lent.MonsterId, lent.OccupationId, lent.RarityId, lent.Level,
                                         lent.Star, lent.Strength, 0, lent.SizeScale, lent.EquipList);
        monster.ArmsId = lent.MonsterArm;
        monster.Power = lent.MonsterAp;
    }
}
