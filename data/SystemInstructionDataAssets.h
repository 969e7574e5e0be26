// The limits of teams as a page of instructions tells them, apart from those that count
// (CheckpointDataAssets.h):
//
//     instruction maxPoint=40
//         progress Checkpoint=0 OpenPoint=3 GeneralQuantity=3
//         bronze Checkpoint=1 OpenPoint=6 GeneralQuantity=5      # and gold, platinum, diamond
#pragma once

#include "data/CheckpointDataAssets.h"

struct SystemInstructionDataAssets {
    struct CheckpointData {
        int Checkpoint = 0, OpenPoint = 0, GeneralQuantity = 0, SpecialQuantity = 0, MainBattleQuantity = 0;
        int FillQuantity() const { return GeneralQuantity + SpecialQuantity + MainBattleQuantity; }
        RECORD(CheckpointData, field(Checkpoint), field(OpenPoint), field(GeneralQuantity),
               field(SpecialQuantity), field(MainBattleQuantity))
    };
    int maxPoint = 0;
    std::vector<CheckpointDataAssets::CheckpointData> checkpointDatas;
    CheckpointData bronzeData, goldData, platinumData, diamondData;
    RECORD(SystemInstructionDataAssets, field(maxPoint))
};
