#include "battle/flow/LineupQuota.h"

#include "battle/BattleSetting.h"
#include "modes/arena/ArenaData.h"
#include "shell/Services.h"

static bool IsArena() {
    return BattleSetting::StageType == BattleSetting::Arena ||
           BattleSetting::StageType == BattleSetting::Arena_Virtual ||
           BattleSetting::StageType == BattleSetting::Arena_BattleLayout;
}

// The last entry that begins at or below the value.
static int EntryFor(const std::vector<LineupQuota::CheckpointData>& entries, int value) {
    int found = 0;
    for (size_t i = 0; i < entries.size(); ++i)
        if (entries[i].Checkpoint <= value) found = int(i);
    return found;
}

static std::vector<int> PointsFrom(int first, int end) {
    std::vector<int> points;
    for (int i = first; i < end; ++i) points.push_back(i);
    return points;
}

void LineupQuota::InitializeCheckpoint(std::shared_ptr<const CheckpointDataAssets> assets, int enemies) {
    _checkpointDataAssets = std::move(assets);
    const CheckpointDataAssets& all = *_checkpointDataAssets;
    _checkpointIndex = 0;
    if (IsArena()) {
        _checkpointData =
            ArenaCheckpoint(BattleSetting::UesrArenaRank ? int(BattleSetting::UesrArenaRank->m_Rank) : 1);
    } else if (BattleSetting::StageType == BattleSetting::MagicTower) {
        _checkpointData = all.MagicTowerData;
    } else if (BattleSetting::StageType == BattleSetting::Altar) {
        _checkpointData = all.AltarData;
    } else if (BattleSetting::StageType == BattleSetting::Daily_Challenge ||
               BattleSetting::StageType == BattleSetting::Hell_Main_Line) {
        _checkpointData = CheckpointData::HellMainLine(enemies + all.HellOffset);
    } else {
        _checkpointIndex = EntryFor(all.CheckpointDatas, User().GameStage());
        _checkpointData = all.CheckpointDatas[size_t(_checkpointIndex)];
    }
}

const LineupQuota::CheckpointData& LineupQuota::ArenaCheckpoint(int tier) const {
    const auto& tiers = _checkpointDataAssets->ArenaDatas;
    return tiers[size_t(EntryFor(tiers, tier))];
}

LineupQuota::Unlock LineupQuota::NextUnlock(int CheckpointData::*value) const {
    switch (BattleSetting::StageType) {
        case BattleSetting::Arena:
        case BattleSetting::Arena_Virtual:
        case BattleSetting::Arena_BattleLayout:
        case BattleSetting::MagicTower:
        case BattleSetting::Altar:
        case BattleSetting::Hell_Main_Line:
            return {};
        default:
            break;
    }
    const auto& entries = _checkpointDataAssets->CheckpointDatas;
    for (size_t i = 0; i < entries.size(); ++i)
        if (entries[i].*value > _checkpointData.*value)
            return {int(i), entries[i].Checkpoint, entries[i].*value - _checkpointData.*value};
    return {};
}

std::vector<int> LineupQuota::LockPoint() const {
    const auto& entries = _checkpointDataAssets->CheckpointDatas;
    if (IsArena()) return PointsFrom(OpenPoint(), MaxPoint());
    if (BattleSetting::StageType == BattleSetting::MagicTower ||
        BattleSetting::StageType == BattleSetting::Activity_RichMan || NextUnlockOpenPoint().index < 0)
        return {};
    return PointsFrom(entries[size_t(_checkpointIndex)].OpenPoint, entries.back().OpenPoint);
}

std::vector<int> LineupQuota::NextLockPoint() const {
    const CheckpointDataAssets& all = *_checkpointDataAssets;
    if (IsArena()) {
        for (const CheckpointData& tier : all.ArenaDatas)
            if (tier.Checkpoint > _checkpointData.Checkpoint) return PointsFrom(OpenPoint(), tier.OpenPoint);
        return {};
    }
    Unlock next = NextUnlockOpenPoint();
    if (next.index < 0) return {};
    return PointsFrom(all.CheckpointDatas[size_t(_checkpointIndex)].OpenPoint,
                      all.CheckpointDatas[size_t(next.index)].OpenPoint);
}
