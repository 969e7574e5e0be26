#include "modes/arena/ArenaSystem.h"

#include "economy/ItemSystem.h"
#include "modes/ModeTeam.h"

static ModeTeam Attack() { return {User().UserArenaAtkMonsterTeam, &UserMonsterDataModel::IsArenaAtkBattle}; }
static ModeTeam Defence() {
    return {User().UserArenaDefMonsterTeam, &UserMonsterDataModel::IsArenaDefBattle};
}

Task<bool> ArenaSystem::SendArenaTeamGetAsync(int teamType, Done callback, bool isLoading) {
    auto apply = [teamType](const ZVRR_ArenaTeamGet& answer) {
        if (teamType == AttackTeam) Attack().Load(answer._DataList);
        if (teamType == DefenceTeam) Defence().Load(answer._DataList);
    };
    return m_ArenaPacket.SendArenaTeamGetAsync(
        teamType,
        Receive<ZVRR_ArenaTeamGet>(apply, std::move(callback),
                                   PacketError(ArenaPacket::NetSysEvt::Arena_Team_Get)),
        isLoading);
}

Task<bool> ArenaSystem::SendArenaTeamSetAsync(int teamType, Done callback) {
    const auto& team = (teamType == AttackTeam ? Attack() : Defence()).places;
    return m_ArenaPacket.SendArenaTeamSetAsync(
        teamType, ToTeamList(team),
        Receive<ZVRR_ReturnSpace>([](const auto&) {}, std::move(callback),
                                  PacketError(ArenaPacket::NetSysEvt::Arena_Team_Set)));
}

void ArenaSystem::ReplaceUserMonsterAtkTeam(int point, int sequenceId, bool isBattle) {
    Attack().Replace(point, sequenceId, isBattle);
}
void ArenaSystem::ReplaceUserMonsterDefTeam(int point, int sequenceId, bool isBattle) {
    Defence().Replace(point, sequenceId, isBattle);
}

Task<bool> ArenaSystem::SendArenaProtectAsync(PacketCallback<ZVRR_ArenaProtect> callback) {
    constexpr int kShield = 3001;
    auto apply = [this](const ZVRR_ArenaProtect& answer) {
        System<ItemSystem>()->ModifyUserItem(kShield, answer._ItemQuantity, QuantityChange::Replace);
        ProtectEnd = DateTime(answer._ProtectTick);
    };
    return m_ArenaPacket.SendArenaProtectAsync(Receive<ZVRR_ArenaProtect>(
        apply, std::move(callback), PacketError(ArenaPacket::NetSysEvt::Arena_Protect)));
}
