/*
 * Holds the tower's state between pages and battles, and sends its requests to the server. A
 * request hands Receive an apply step, which carries the answer over into the player's record or
 * into this system's fields, together with the caller's callback. The floor still to be won is
 * User().LayerId, while _maxLayer and _alreadyGetLayer serve the rewards for reaching a floor and
 * stay at 0 and empty until they have been asked for.
 */
#include "modes/tower/TowerSystem.h"

#include "data/state/SimpleMonsterData.h"
#include "data/tables/Modes.h"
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
    // What is sent is the team in the player's record, and the answer changes nothing there, so a
    // new line-up must be entered before this call.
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
        // LayerId names the next floor to win: with floor 12 rewarded it goes from 12 to 13, which
        // unlocks 13 on the page.
        ++User().LayerId;
    };
    return m_TowerPacket.SendTowerGetRewardAsync(
        layerId, towerId, rewardId,
        Receive<ZVRR_GetTowerReward>(apply, std::move(callback),
                                     PacketError(TowerPacket::NetSysEvt::Tower_Get_Reward)));
}

const std::map<int, std::vector<SimpleMonsterData>>& TowerSystem::TowerStages() {
    constexpr size_t kMost = 6;
    // Built on the first call and kept; callers get a reference to the member, not a copy.
    if (!_towerStages.empty()) return _towerStages;
    auto rows = SelectTowerStage();
    // Sorting comes before the cut to six: of eight rows for a floor, the two with the highest
    // OrderBy are left out. Equal values keep the table's order.
    std::stable_sort(rows.begin(), rows.end(),
                     [](const auto& a, const auto& b) { return a.OrderBy < b.OrderBy; });
    for (const auto& row : rows) {
        // A floor gets a key only through a row of its own, so a floor that is found here has at
        // least one monster.
        auto& monsters = _towerStages[row.LayerId];
        if (monsters.size() < kMost) monsters.emplace_back(row);
    }
    return _towerStages;
}

// ---------------------------------------------------------------- rewards for reaching a floor

Task<bool> TowerSystem::GetTowerReachRewardHistoryAsync() {
    auto apply = [this](const ZVRR_GetTowerReachRewardHistory& answer) {
        _alreadyGetLayer = {answer._DataList.begin(), answer._DataList.end()};
    };
    return m_ItemPacket.GetTowerReachRewardHistoryAsync(
        Receive<ZVRR_GetTowerReachRewardHistory>(apply, Done()));
}

Task<bool> TowerSystem::GetTowerMaxLayerAsync() {
    auto apply = [this](const ZVRR_GetTowerMaxPass& answer) { _maxLayer = answer._MaxLayerId; };
    return m_ItemPacket.GetTowerMaxPassAsync(Receive<ZVRR_GetTowerMaxPass>(apply, Done()));
}

Task<bool> TowerSystem::TowerReachRewardPacket(int layerId,
                                               PacketCallback<ZVRR_GetTowerReachReward> callback) {
    auto apply = [this, layerId](const ZVRR_GetTowerReachReward& answer) {
        System<ItemSystem>()->ReceiveRewards(answer.Rewards());
        // Noted here at once, so the box can be drawn as claimed without asking for the history
        // again.
        _alreadyGetLayer.insert(layerId);
    };
    return m_ItemPacket.GetTowerReachRewardAsync(
        layerId, Receive<ZVRR_GetTowerReachReward>(apply, std::move(callback)));
}
