// The five altars and the soul stones.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Altar.h"

// Builds the requests for altar stages, their teams and rewards, and for soul stones. Lists and
// the stored team are asked for through AskAsync; rewards, refreshes, team changes and upgrades
// are sent. The enums name numbers that travel as plain ints, so their values are part of what
// both sides agree on.
class AltarPacket : public PacketBase {
public:
    // The soul stones are here as well: 22006 and 22007 lead to system 20, ALTAR, and not to
    // SOUL_STONE, which is 5.
    PURPOSES(AltarPacket, GetAltarStageList = 22001, GetAltarReward = 22002, GetAltarStageRefresh = 22003,
             AltarTeamSet = 22004, AltarTeamGet = 22005, GetSoulStoneList = 22006, UpgradeSoulStone = 22007)

    // What the numbers of the answers mean, and the one that a battle is told with.
    enum class AltarStageResult { Failed, Success };
    // Counts up from 0, so NotInvolved is 2. A new name belongs at the end, as one in between
    // would shift those after it.
    enum class AltarStageStatus { Failed, Success, NotInvolved };
    enum class AltarStageRefreshResult { Failed, Success };
    enum class SoulStoneUpgradeResult { Failed, Success };

    Task<bool> GetAltarStageList(PacketCallback<ZVRR_GetAltarStageList> callback, bool isLoading) {
        return AskAsync(NetSysEvt::GetAltarStageList, ZVR_GetAltarStageList{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    Task<bool> GetAltarReward(int altarId, AltarStageResult result, std::string activeDay,
                              PacketCallback<ZVRR_GetAltarReward> callback, bool isLoading) {
        // The result goes out as 0 for Failed or 1 for Success.
        return SendAsync(NetSysEvt::GetAltarReward,
                         ZVR_GetAltarReward{altarId, int(result), std::move(activeDay)}, std::move(callback),
                         {.isLoading = isLoading});
    }
    Task<bool> RefreshStageList(int altarType, PacketCallback<ZVRR_GetAltarStageRefresh> callback,
                                bool isLoading) {
        // Sent and not asked for, unlike GetAltarStageList, although both concern the stages.
        return SendAsync(NetSysEvt::GetAltarStageRefresh, ZVR_GetAltarStageRefresh{altarType},
                         std::move(callback), {.isLoading = isLoading});
    }
    Task<bool> SetAltarTeam(int altarType, std::vector<ZVMonsterTeamList> dataList,
                            PacketCallback<ZVRR_AltarTeamSet> callback, bool isLoading) {
        // The team list is moved into the record, so a caller who still needs it passes a copy.
        return SendAsync(NetSysEvt::AltarTeamSet, ZVR_AltarTeamSet{altarType, std::move(dataList)},
                         std::move(callback), {.isLoading = isLoading});
    }
    Task<bool> GetAltarTeam(int altarType, PacketCallback<ZVRR_AltarTeamGet> callback, bool isLoading) {
        return AskAsync(NetSysEvt::AltarTeamGet, ZVR_AltarTeamGet{altarType}, std::move(callback),
                        {.isLoading = isLoading});
    }
    Task<bool> GetSoulStoneList(PacketCallback<ZVRR_GetSoulStoneList> callback, bool isLoading) {
        return AskAsync(NetSysEvt::GetSoulStoneList, ZVR_GetSoulStoneList{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    Task<bool> UpgradeSoulStone(int stoneId, int stoneLevel, int itemId, int quantity,
                                PacketCallback<ZVRR_UpGradeSoulStone> callback, bool isLoading) {
        // Four ints in a row, filled by position: a stone's level and an item's id could change
        // places without a compiler error.
        return SendAsync(NetSysEvt::UpgradeSoulStone,
                         ZVR_UpGradeSoulStone{stoneId, stoneLevel, itemId, quantity}, std::move(callback),
                         {.isLoading = isLoading});
    }
};
