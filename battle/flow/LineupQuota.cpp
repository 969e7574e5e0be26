/*
 * Works out which places of the line-up are still locked, and what the next progress opens.
 * InitializeCheckpoint must run first: it keeps the table and picks the entry that applies now,
 * with which the other methods compare the table.
 */
#include "battle/flow/LineupQuota.h"

#include "battle/BattleKind.h"
#include "shell/Services.h"

// end is excluded: 3 and 6 give 3, 4 and 5, and an end at or below first gives an empty list.
static std::vector<int> PointsFrom(int first, int end) {
    std::vector<int> points;
    for (int i = first; i < end; ++i) points.push_back(i);
    return points;
}

void LineupQuota::InitializeCheckpoint(std::shared_ptr<const CheckpointDataAssets> assets, int enemies) {
    _checkpointDataAssets = std::move(assets);
    const CheckpointDataAssets& all = *_checkpointDataAssets;
    const auto& quota = BattleKind::Now().quota;
    _checkpointData = quota ? quota(all, enemies) : EntryFor(all.CheckpointDatas, User().GameStage());
}

// Takes the first entry in table order whose value exceeds the current one: with 3 now and entries
// of 3, 3 and 5 it gives index 2 and 2 more. A negative index means nothing is left to gain.
LineupQuota::Unlock LineupQuota::NextUnlock(const std::function<int(const CheckpointData&)>& value) const {
    if (BattleKind::Now().quota) return {};  // the player's progress doesn't count
    const auto& entries = _checkpointDataAssets->CheckpointDatas;
    for (size_t i = 0; i < entries.size(); ++i)
        if (int more = value(entries[i]) - value(_checkpointData); more > 0)
            return {int(i), entries[i].Checkpoint, more};
    return {};
}

std::vector<int> LineupQuota::LockPoint() const {
    auto locks = BattleKind::Now().locks;
    if (locks == BattleKind::Locks::ArenaTiers) return PointsFrom(OpenPoint(), MaxPoint());
    if (locks == BattleKind::Locks::None || NextUnlockOpenPoint().index < 0) return {};
    // Counts on the last entry having the most open points.
    return PointsFrom(OpenPoint(), _checkpointDataAssets->CheckpointDatas.back().OpenPoint);
}

std::vector<int> LineupQuota::NextLockPoint() const {
    const CheckpointDataAssets& all = *_checkpointDataAssets;
    if (BattleKind::Now().locks == BattleKind::Locks::ArenaTiers) {
        for (const CheckpointData& tier : all.ArenaDatas)
            if (tier.Checkpoint > _checkpointData.Checkpoint) return PointsFrom(OpenPoint(), tier.OpenPoint);
        return {};
    }
    Unlock next = NextUnlockOpenPoint();
    return next.index < 0 ? std::vector<int>()
                          : PointsFrom(OpenPoint(), all.CheckpointDatas[size_t(next.index)].OpenPoint);
}
