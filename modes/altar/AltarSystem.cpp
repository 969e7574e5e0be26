#include "modes/altar/AltarSystem.h"

#include "modes/ModeTeam.h"

static ModeTeam DoorTeam(AltarSystem::AltarType type) {
    static constexpr bool UserMonsterDataModel::*kMarks[] = {
        &UserMonsterDataModel::IsAltarSunDoorBattle, &UserMonsterDataModel::IsAltarCloudDoorBattle,
        &UserMonsterDataModel::IsAltarWindDoorBattle, &UserMonsterDataModel::IsAltarThunderDoorBattle,
        &UserMonsterDataModel::IsAltarRainDoorBattle};
    size_t door = size_t(type) - 1;
    if (door >= std::size(kMarks)) throw ArgumentException("參數超出範圍");
    return {User().UserAltarMonsterTeams[door], kMarks[door]};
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

void AltarSystem::ReplaceUserAltarBattleTeam(AltarType altarType, int point, int sequenceId,
                                             bool isInBattle) {
    DoorTeam(altarType).Replace(point, sequenceId, isInBattle);
}
