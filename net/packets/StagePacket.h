// Main-line battle results.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Stage.h"

// Reports the result of a main-line battle, whose answer brings the rewards, and reads the record
// of the difficult stages. The report goes through SendAsync and the reading through AskAsync;
// neither passes options, so both run with the defaults.
class StagePacket : public PacketBase {
public:
    // GetStage has a number, but nobody asks for it.
    PURPOSES(StagePacket, GetStage = 20601, GetStageReward = 20602, GetDifficultRecord = 20610)

    Task<bool> SendGetStageReward(int stageType, int stageNum, bool won, int battlePower, int stageAp,
                                  int teamId, PacketCallback<ZVRR_StageGetRewardList> callback) {
        // Built with parentheses, not braces, so the compiler does not reject narrowing here; keep
        // the order and the types of the six values.
        return SendAsync(NetSysEvt::GetStageReward,
                         ZVR_StageGetReward(stageType, stageNum, won, battlePower, stageAp, teamId),
                         std::move(callback));
    }
    Task<bool> SendGetStageHardRecord(PacketCallback<ZVRR_StageGetDifficultRecord> callback) {
        return AskAsync(NetSysEvt::GetDifficultRecord, ZVR_StageGetDifficultRecord{}, std::move(callback));
    }
};
