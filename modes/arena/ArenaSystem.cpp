#include "modes/arena/ArenaSystem.h"

#include "economy/ItemSystem.h"
#include "modes/ModeTeam.h"

static ModeTeam Attack() { return {User().UserArenaAtkMonsterTeam, &UserMonsterDataModel::IsArenaAtkBattle}; }
static ModeTeam Defence() {
    return {User().UserArenaDefMonsterTeam, &UserMonsterDataModel::IsArenaDefBattle};
}

std::vector<LoginLoad> ArenaSystem::LoginLoads() {
    return {{8, 0.34f, [this] { return SendArenaTeamGetAsync(1, {}, false); }},
            {9, 0.36f, [this] { return SendArenaTeamGetAsync(2, {}, false); }}};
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
                                              int fpmt, int targetFPMT, Reported callback) {
    auto change = std::make_shared<RankChange>();
    auto apply = [this, change](const ZVRR_ArenaSendAns& answer) {
        ArenaUserDataModel& player = *UserArenaRankData;
        *change = {player.m_Rank, ArenaRank(answer._RANK), answer._PT - player.m_Fraction};
        player.m_Fraction = answer._PT;
        player.m_Rank = change->after;
        player.m_Ranking = answer._Ranking;
        System<ItemSystem>()->ModifyUserItems(answer._DataList, QuantityChange::Add);
    };
    PacketCallback<ZVRR_ArenaSendAns> tell =
        [change, callback](int errorCode, const std::shared_ptr<ZVRR_ArenaSendAns>& answer) {
            callback(errorCode, answer, *change);
        };
    return m_ArenaPacket.SendArenaSendAnsAsync(
        enemy.m_UserId, enemy.m_ServerId, int(enemy.m_Rank), resultType, fpmt, targetFPMT, {},
        Receive<ZVRR_ArenaSendAns>(apply, tell, PacketError(ArenaPacket::NetSysEvt::Arena_SendAns)));
}
