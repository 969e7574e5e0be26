// The main line's and the hell line's teams.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Team.h"

// Builds the requests that read and store the monster teams of the two lines, with one read and
// one store for each line. The reads go through AskAsync with an empty request, the stores through
// SendAsync with nowTeamId and five lists of monsters. No state is kept between calls: the
// callback is moved on together with the request, and the Task<bool> that comes back is handed
// straight to the caller.
class MonsterTeamPacket : public PacketBase {
public:
    // MONSTER_TEAM_BATTLE has a number and a record, but nobody sends it.
    PURPOSES(MonsterTeamPacket, MONSTER_TEAM_GET = 20401, MONSTER_TEAM_MODIFY = 20402,
             MONSTER_TEAM_BATTLE = 20403, MONSTER_HELL_TEAM_GET = 20404, MONSTER_HELL_TEAM_MODIFY = 20405)

    Task<bool> SendMonsterTeamListPacket(PacketCallback<ZVRR_MonsterTeamList> callback, bool isLoading) {
        return AskAsync(NetSysEvt::MONSTER_TEAM_GET, ZVR_MonsterTeamGet{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    // The five lists are taken by value and moved on, so a caller that is done with a list can
    // move it in and spare a copy.
    Task<bool> SendMonsterTeamModifyPacket(int nowTeamId, std::vector<ZVMonsterTeamList> dataList1,
                                           std::vector<ZVMonsterTeamList> dataList2,
                                           std::vector<ZVMonsterTeamList> dataList3,
                                           std::vector<ZVMonsterTeamList> dataList4,
                                           std::vector<ZVMonsterTeamList> dataList5,
                                           PacketCallback<ZVRR_MonsterTeamModify> callback) {
        // The record is filled by position. The five lists share one type, so the compiler does
        // not notice if two of them change places.
        return SendAsync(
            NetSysEvt::MONSTER_TEAM_MODIFY,
            ZVR_MonsterTeamModify{nowTeamId, std::move(dataList1), std::move(dataList2), std::move(dataList3),
                                  std::move(dataList4), std::move(dataList5)},
            std::move(callback));
    }
    Task<bool> SendHellMonsterTeamListPacket(PacketCallback<ZVRR_HellTeamGet> callback, bool isLoading) {
        return AskAsync(NetSysEvt::MONSTER_HELL_TEAM_GET, ZVR_HellTeamGet{}, std::move(callback),
                        {.isLoading = isLoading});
    }
    // Takes the same arguments as the main line's store, but the callback is typed for
    // ZVRR_HellTeamSet instead of ZVRR_MonsterTeamModify.
    Task<bool> SendHellMonsterTeamModifyPacket(int nowTeamId, std::vector<ZVMonsterTeamList> dataList1,
                                               std::vector<ZVMonsterTeamList> dataList2,
                                               std::vector<ZVMonsterTeamList> dataList3,
                                               std::vector<ZVMonsterTeamList> dataList4,
                                               std::vector<ZVMonsterTeamList> dataList5,
                                               PacketCallback<ZVRR_HellTeamSet> callback) {
        return SendAsync(NetSysEvt::MONSTER_HELL_TEAM_MODIFY,
                         ZVR_HellTeamSet{nowTeamId, std::move(dataList1), std::move(dataList2),
                                         std::move(dataList3), std::move(dataList4), std::move(dataList5)},
                         std::move(callback));
    }
};
