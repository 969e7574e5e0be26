#include "modes/tower/TowerSystem.h"

#include "economy/ItemSystem.h"

ModeTeam TowerSystem::Team() {
    return {User().UserMagicTowerMonsterTeam, &UserMonsterDataModel::IsMagicTowerBattle};
}

std::vector<LoginLoad> TowerSystem::LoginLoads() {
    return {{15, 0.48f, [this] { return SendTowerGetTeamAsync({}, false); }, true}};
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

Task<bool> TowerSystem::SendTowerGetRewardAsync(int layerId, int towerId, int rewardId,
                                                PacketCallback<ZVRR_GetTowerReward> callback) {
    auto apply = [](const ZVRR_GetTowerReward& answer) {
        System<ItemSystem>()->ModifyUserItems(answer._DataList, QuantityChange::Add);
        ++User().LayerId;
    };
    return m_TowerPacket.SendTowerGetRewardAsync(
        layerId, towerId, rewardId,
        Receive<ZVRR_GetTowerReward>(apply, std::move(callback),
                                     PacketError(TowerPacket::NetSysEvt::Tower_Get_Reward)));
}
