// How many monsters may fight: how many places are open, and how many of each kind may stand on them. It
// grows with the player's progress, and with the tier in the arena. content/worlds holds the numbers:
//
//     lineup MaxPoint=40 HellOffset=2
//         progress Checkpoint=0 OpenPoint=3 GeneralQuantity=3
//         arena Checkpoint=6 ...             # from this tier on
//         tower ...
//         altar ...
#pragma once

#include <memory>
#include <vector>

#include "engine/content/Content.h"
#include "engine/scene/Fields.h"

struct CheckpointDataAssets {
    struct CheckpointData {
        int Checkpoint = 0;  // the stage, or tier, from which on it counts
        int OpenPoint = 0;   // places 1 to this one are open
        // The most of each kind; where kinds share a limit, that counts beside their own.
        int GeneralQuantity = 0, SpecialQuantity = 0, MainBattleQuantity = 0;
        bool IsGeneralAndSpecialTogether = false, IsAllTogether = false;
        int GeneralAndSpecialCommonQuantity = 0, AllCommonQuantity = 0;
        int Capacity() const;  // of all kinds together
        RECORD(CheckpointData, field(Checkpoint), field(OpenPoint), field(GeneralQuantity),
               field(SpecialQuantity), field(MainBattleQuantity), field(IsGeneralAndSpecialTogether),
               field(IsAllTogether), field(GeneralAndSpecialCommonQuantity), field(AllCommonQuantity))
    };
    int MaxPoint = 0;    // places on the player's side
    int HellOffset = 0;  // how many more than the enemies fight in hell and daily battles
    std::vector<CheckpointData> CheckpointDatas;  // by progress, ascending
    std::vector<CheckpointData> ArenaDatas;       // by tier, ascending: bronze, silver, gold, diamond
    CheckpointData MagicTowerData, AltarData;
    RECORD(CheckpointDataAssets, field(MaxPoint), field(HellOffset))

    CheckpointData HellMainLine(int enemies) const;  // any mix of a few more than those

    // For the server, which has no content of its own.
    static const CheckpointDataAssets& InFile();
};

// The last entry that begins at or below the value; the first when none does.
const CheckpointDataAssets::CheckpointData& EntryFor(
    const std::vector<CheckpointDataAssets::CheckpointData>& entries, int value);
