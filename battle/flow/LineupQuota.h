// Which limits hold for the coming battle, and what the player unlocks next.
#pragma once

#include <functional>

#include "data/CheckpointDataAssets.h"

class LineupQuota {
public:
    static constexpr int ALLURMaxCount = 6;  // monsters of rarity 3
    using CheckpointData = CheckpointDataAssets::CheckpointData;

    struct Unlock {
        int index = -1, checkpoint = -1, increase = -1;  // -1: there is none
    };

    // Chooses them by the kind of battle. Tiers and stages below the first entry get the first.
    void InitializeCheckpoint(std::shared_ptr<const CheckpointDataAssets> assets, int enemies);

    // Of the league that a tier of the arena belongs to.
    const CheckpointData& ArenaCheckpoint(int tier) const {
        return EntryFor(_checkpointDataAssets->ArenaDatas, tier);
    }

    int OpenPoint() const { return _checkpointData.OpenPoint; }
    int MaxPoint() const { return _checkpointDataAssets->MaxPoint; }
    int GeneralOccupationMaxQuantity() const { return _checkpointData.GeneralQuantity; }
    int SpecialOccupationMaxQuantity() const { return _checkpointData.SpecialQuantity; }
    int MainBattleOccupationMaxQuantity() const { return _checkpointData.MainBattleQuantity; }
    bool IsGeneralAndSpecialTogether() const { return _checkpointData.IsGeneralAndSpecialTogether; }
    int GeneralAndSpecialCommonMaxQuantity() const { return _checkpointData.GeneralAndSpecialCommonQuantity; }
    bool IsAllTogether() const { return _checkpointData.IsAllTogether; }
    int AllCommonMaxQuantity() const { return _checkpointData.AllCommonQuantity; }
    int Capacity() const { return _checkpointData.Capacity(); }

    Unlock NextUnlockOpenPoint() const { return NextUnlock(&CheckpointData::OpenPoint); }
    Unlock NextUnlockCapacity() const { return NextUnlock(&CheckpointData::Capacity); }
    Unlock NextUnlockGeneralOccupationQuantity() const {
        return NextUnlock(&CheckpointData::GeneralQuantity);
    }
    Unlock NextUnlockSpecialOccupationQuantity() const {
        return NextUnlock(&CheckpointData::SpecialQuantity);
    }
    Unlock NextUnlockMainBatleOccupationQuantity() const {
        return NextUnlock(&CheckpointData::MainBattleQuantity);
    }
    Unlock NextUnlockAllQuantity() const { return NextUnlock(&CheckpointData::AllCommonQuantity); }

    // Closed places that progress can open, and those that open next; counted from 0.
    std::vector<int> LockPoint() const;
    std::vector<int> NextLockPoint() const;

private:
    Unlock NextUnlock(const std::function<int(const CheckpointData&)>& value) const;

    std::shared_ptr<const CheckpointDataAssets> _checkpointDataAssets;
    CheckpointData _checkpointData;
};
