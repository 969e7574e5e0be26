#include "modes/arena/ArenaSystem.h"

#include "economy/ItemSystem.h"

ModeTeam ArenaSystem::Team(int teamType) {
    if (teamType == AttackTeam)
        return {User().UserArenaAtkMonsterTeam, &UserMonsterDataModel::IsArenaAtkBattle};
    return {User().UserArenaDefMonsterTeam, &UserMonsterDataModel::IsArenaDefBattle};
}

std::vector<LoginLoad> ArenaSystem::LoginLoads() {
    return {{8, 0.34f, [this] { return SendArenaTeamGetAsync(1, {}, false); }, true},
            {9, 0.36f, [this] { return SendArenaTeamGetAsync(2, {}, false); }, true}};
}

Task<bool> ArenaSystem::SendArenaTeamGetAsync(int teamType, Done callback, bool isLoading) {
    auto apply = [teamType](const ZVRR_ArenaTeamGet& answer) { Team(teamType).Load(answer._DataList); };
    return m_ArenaPacket.SendArenaTeamGetAsync(
        teamType,
        Receive<ZVRR_ArenaTeamGet>(apply, std::move(callback),
                                   PacketError(ArenaPacket::NetSysEvt::Arena_Team_Get)),
        isLoading);
}

Task<bool> ArenaSystem::SendArenaTeamSetAsync(int teamType, Done callback) {
    return m_ArenaPacket.SendArenaTeamSetAsync(
        teamType, ToTeamList(Team(teamType).places),
        Receive<ZVRR_ReturnSpace>([](const auto&) {}, std::move(callback),
                                  PacketError(ArenaPacket::NetSysEvt::Arena_Team_Set)));
}

void ArenaSystem::ReplaceUserMonsterAtkTeam(int point, int sequenceId, bool isBattle) {
    Team(AttackTeam).Replace(point, sequenceId, isBattle);
}
void ArenaSystem::ReplaceUserMonsterDefTeam(int point, int sequenceId, bool isBattle) {
    Team(DefenceTeam).Replace(point, sequenceId, isBattle);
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

// ---------------------------------------------------------------- battles

static ArenaBattleEnemyDataModel EnemyOf(const ZVArenaEnemyList& row) {
    ArenaBattleEnemyDataModel enemy;
    enemy.m_UserId = row._UserId;
    enemy.m_ServerId = row._ServerId;
    enemy.m_UserName = row._UserName;
    enemy.m_GuildName = row._GuildName;
    enemy.m_UserHeadId = row._HeadMarkId;
    enemy.m_UserHeadFrameId = row._HeadFrameId;
    enemy.m_IsVirtual = row._Virtual == 1;
    enemy.m_VirtualNameId = row._VirtualNameId;
    enemy.m_DefBattlePower = row._FPMT;
    enemy.m_Fraction = row._PT;
    enemy.m_Rank = ArenaRank(row._Rank);
    enemy.m_LastRank = row._LastRANK;
    return enemy;
}

Task<bool> ArenaSystem::SendArenaGetEnemyAsync(int refrishType, Done callback) {
    auto apply = [this](const ZVRR_ArenaGetEnemy& answer) {
        ArenaEnemys.clear();
        for (const auto& row : answer._DataList) ArenaEnemys.push_back(EnemyOf(row));
    };
    return m_ArenaPacket.SendArenaGetEnemyAsync(
        refrishType, Receive<ZVRR_ArenaGetEnemy>(apply, std::move(callback),
                                                 PacketError(ArenaPacket::NetSysEvt::Arena_Get_Enemy)));
}

Task<bool> ArenaSystem::SendArenaSendAnsAsync(const ArenaBattleEnemyDataModel& enemy, int resultType,
                                              int fpmt, int targetFPMT,
                                              PacketCallback<ZVRR_ArenaSendAns> callback) {
    LastChange = {};
    auto apply = [this](const ZVRR_ArenaSendAns& answer) {
        ArenaUserDataModel& player = *UserArenaRankData;
        LastChange = {player.m_Rank, ArenaRank(answer._RANK), answer._PT - player.m_Fraction};
        player.m_Fraction = answer._PT;
        player.m_Rank = LastChange.after;
        player.m_Ranking = answer._Ranking;
        System<ItemSystem>()->ModifyUserItems(answer._DataList, QuantityChange::Add);
    };
    return m_ArenaPacket.SendArenaSendAnsAsync(
        enemy.m_UserId, enemy.m_ServerId, int(enemy.m_Rank), resultType, fpmt, targetFPMT, {},
        Receive<ZVRR_ArenaSendAns>(apply, std::move(callback),
                                   PacketError(ArenaPacket::NetSysEvt::Arena_SendAns)));
}
