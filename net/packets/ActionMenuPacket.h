// Material stages: records, battles, and more tries.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Stage.h"

// Builds the requests for material stages and for clearance rewards. The records, the crystal
// quantity and the win list are asked for through AskAsync, which marks them as Questions.
// Rewards, fight keys and resets go through SendAsync, since they are more than a look at what the
// server holds. Each answer type belongs to one operation, so callbacks cannot be exchanged
// between them.
class ActionMenuPacket : public PacketBase {
public:
    // All of these lead to system 6, STAGE: 20603 / 100 is 206, and 206 % 100 is 6. The list
    // passes over 20610. AddPurposes compares numbers across families, so one that is taken
    // elsewhere stops the program at its start.
    PURPOSES(ActionMenuPacket, GetMaterialRecord = 20603, GetMaterialReward = 20604, MaterialADReset = 20605,
             GetMaterialFightKey = 20606, MaterialCBReset = 20607, StageGetClearanceCrystalQuantity = 20608,
             StageGetClearanceReward = 20609, StageGetMaterialWinList = 20611)

    Task<bool> GetAllMaterialRecord(PacketCallback<ZVRR_StageGetMaterialRecordList> callback,
                                    bool isLoading) {
        // AskAsync overwrites only the kind in these options, so isLoading gets through as given.
        return AskAsync(NetSysEvt::GetMaterialRecord, ZVR_StageGetMaterialRecord{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    Task<bool> GetMaterialReward(int activeId, std::string stageGUID,
                                 PacketCallback<ZVRR_StageGetMaterialReward> callback, bool isLoading) {
        return SendAsync(NetSysEvt::GetMaterialReward,
                         ZVR_StageGetMaterialReward{activeId, std::move(stageGUID)}, std::move(callback),
                         {.isLoading = isLoading});
    }
    Task<bool> MaterialADResetChallegeTimes(int activeId, PacketCallback<ZVRR_StageMaterialADReset> callback,
                                            bool isLoading) {
        return SendAsync(NetSysEvt::MaterialADReset, ZVR_StageMaterialADReset{activeId}, std::move(callback),
                         {.isLoading = isLoading});
    }
    Task<bool> GetMaterialGameKey(int activeId, PacketCallback<ZVRR_StageGetMaterialGameKey> callback,
                                  bool isLoading) {
        // Sent, although its name says Get; the purpose calls the same thing a fight key.
        return SendAsync(NetSysEvt::GetMaterialFightKey, ZVR_StageGetMaterialGameKey{activeId},
                         std::move(callback), {.isLoading = isLoading});
    }
    Task<bool> MaterialCBResetChallegeTimes(int activeId, PacketCallback<ZVRR_StageMaterialCBReset> callback,
                                            bool isLoading) {
        // Takes the same activeId as the AD reset but has its own purpose, 20607 instead of 20605,
        // and its own answer.
        return SendAsync(NetSysEvt::MaterialCBReset, ZVR_StageMaterialCBReset{activeId}, std::move(callback),
                         {.isLoading = isLoading});
    }
    Task<bool> SendStageGetClearanceCrystalQuantityAsync(
        int pageType, int activeId, PacketCallback<ZVRR_StageGetClearanceCrystalQuantity> callback) {
        return AskAsync(NetSysEvt::StageGetClearanceCrystalQuantity,
                        ZVR_StageGetClearanceCrystalQuantity{pageType, activeId}, std::move(callback));
    }
    Task<bool> SendStageGetClearanceRewardAsync(int pageType, int activeId,
                                                PacketCallback<ZVRR_StageGetClearanceReward> callback) {
        // Takes the same two numbers as the quantity request above. Both are plain ints, so the
        // compiler does not notice when they are swapped.
        return SendAsync(NetSysEvt::StageGetClearanceReward, ZVR_StageGetClearanceReward{pageType, activeId},
                         std::move(callback));
    }
    Task<bool> SendStageGetMaterialWinListAsync(PacketCallback<ZVRR_StageGetMaterialWinList> callback,
                                                bool isLoading) {
        return AskAsync(NetSysEvt::StageGetMaterialWinList, ZVR_StageGetMaterialWinList{},
                        std::move(callback), {.isLoading = isLoading});
    }
};
