// The player's five teams for the main line, and five more for its hell stages: which monster stands on which
// place.
#pragma once

#include "net/packets/MonsterTeamPacket.h"
#include "shell/FeatureSystem.h"

class MonsterTeamSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    using Team = UserDataModel::Team;

    // ---- loading, after the monsters
    Task<bool> SendMonsterTeamListPacket(Done callback, bool isLoading);
    Task<bool> SendHellMonsterTeamListPacket(Done callback, bool isLoading);

    // ---- saving, as the teams stand in the player's record
    Task<bool> SendMonsterTeamModifyPacket(Done callback);
    Task<bool> SendHellMonsterTeamModifyPacket(Done callback);
    // Other teams; whoever sends them puts them in the record when the server agrees.
    Task<bool> SendMonsterTeamModifyPacket(const std::array<Team, 5>& teams, Done callback);

private:
    using Purpose = MonsterTeamPacket::NetSysEvt;

    MonsterTeamPacket m_MonsterTeamPacket;
};
