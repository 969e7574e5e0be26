#include "modes/altar/AltarSystem.h"

#include "modes/ModeTeam.h"

static ModeTeam DoorTeam(AltarSystem::AltarType type) {
    size_t door = size_t(type) - 1;
    if (door >= UserMonsterDataModel::AltarMarks.size()) throw ArgumentException("參數超出範圍");
    return {User().UserAltarMonsterTeams[door], UserMonsterDataModel::AltarMarks[door]};
}

Task<bool> AltarSystem::SendGetAltarBattleTeamAsync(AltarType altarType, Done callback, bool isLoading) {
    auto apply = [team = DoorTeam(altarType)](const ZVRR_AltarTeamGet& answer) {
        team.Load(answer._DataList);
    };
    return _altarPacket.GetAltarTeam(
        int(altarType),
        Receive<ZVRR_AltarTeamGet>(apply, std::move(callback),
                                   PacketError(AltarPacket::NetSysEvt::AltarTeamGet)),
        isLoading);
}

Task<bool> AltarSystem::SendAltarBattleTeamSetAsync(AltarType altarType, Done callback, bool isLoading) {
    return _altarPacket.SetAltarTeam(
        int(altarType), ToTeamList(DoorTeam(altarType).places),
        Receive<ZVRR_AltarTeamSet>([](const auto&) {}, std::move(callback),
                                   PacketError(AltarPacket::NetSysEvt::AltarTeamSet)),
        isLoading);
}

void AltarSystem::ReplaceUserAltarBattleTeam(AltarType altarType, int point, int sequenceId,
                                             bool isInBattle) {
    DoorTeam(altarType).Replace(point, sequenceId, isInBattle);
}
