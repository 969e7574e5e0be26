#include "modes/tower/TowerSystem.h"

#include "modes/ModeTeam.h"

static ModeTeam Team() {
    return {User().UserMagicTowerMonsterTeam, &UserMonsterDataModel::IsMagicTowerBattle};
}

Task<bool> TowerSystem::SendTowerGetTeamAsync(Done callback, bool isLoading) {
    auto apply = [](const ZVRR_TowerTeamGet& answer) { Team().Load(answer._DataList); };
    return m_TowerPacket.SendTowerGetTeamAsync(
        Receive<ZVRR_TowerTeamGet>(apply, std::move(callback),
                                   PacketError(TowerPacket::NetSysEvt::Tower_Get_Team)),
        isLoading);
}

Task<bool> TowerSystem::SendTowerSetTeamAsync(Done callback) {
    return m_TowerPacket.SendTowerSetTeamAsync(
        ToTeamList(Team().places),
        Receive<ZVRR_TowerTeamSet>([](const auto&) {}, std::move(callback),
                                   PacketError(TowerPacket::NetSysEvt::Tower_Set_Team)));
}

void TowerSystem::ReplaceUserMagicTowerMonsterTeam(int point, int sequenceId, bool isBattle) {
    Team().Replace(point, sequenceId, isBattle);
}
