/*
 * Keeps the arena's state for the client and exchanges it with the server. A Send method hands
 * Receive a function that takes in the answer, the caller's callback and an error handler, then
 * passes the result to m_ArenaPacket with the request. Screens read what was stored from the
 * public fields, while the two teams stay in the user's own record and are reached through Team. A
 * battle needs an order of calls: SendArenaGetGameKeyAsync stores the key that
 * SendArenaSendAnsAsync later sends with the result, and that answer updates the record
 * SendArenaGetDataAsync created.
 */
#include "modes/arena/ArenaSystem.h"

#include "data/ArenaTiers.h"
#include "economy/ItemSystem.h"
#include "shell/GameSetting.h"

using Purpose = ArenaPacket::NetSysEvt;

void ArenaSystem::Initialize() {
    GameApplication::Instance()->OnTimeUpdate.Add(this, &ArenaSystem::OnTimeUpdate);
}

// Yesterday's chances say nothing about today's.
void ArenaSystem::OnTimeUpdate(GameApplication::TimeUpdateType turn) {
    // Reset means "not known", which differs from 0: the page shows a dash for it and offers no
    // way to buy chances back. The next SendArenaGetDataAsync fills it again.
    if (turn == GameApplication::TimeUpdateType::Hour_24) TodayBattle.reset();
}

// ---------------------------------------------------------------- teams

ModeTeam ArenaSystem::Team(int teamType) {
    // Pairs the places of a team with the flag on each monster that marks it as placed there, so
    // that both change together. Any value other than AttackTeam gives the defending team.
    if (teamType == AttackTeam)
        return {User().UserArenaAtkMonsterTeam, &UserMonsterDataModel::IsArenaAtkBattle};
    return {User().UserArenaDefMonsterTeam, &UserMonsterDataModel::IsArenaDefBattle};
}

// Both teams are fetched at login, 1 being AttackTeam and 2 DefenceTeam. The defending one has to
// be there before the arena page opens, because the page takes an empty one as a team still to be
// set.
std::vector<LoginLoad> ArenaSystem::LoginLoads() {
    return {{8, 0.34f, [this] { return SendArenaTeamGetAsync(1, {}, false); }, true},
            {9, 0.36f, [this] { return SendArenaTeamGetAsync(2, {}, false); }, true}};
}

Task<bool> ArenaSystem::SendArenaTeamGetAsync(int teamType, Done callback, bool isLoading) {
    // teamType is captured by value, since the answer arrives after this call has returned.
    auto apply = [teamType](const ZVRR_ArenaTeamGet& answer) { Team(teamType).Load(answer._DataList); };
    return m_ArenaPacket.SendArenaTeamGetAsync(
        teamType,
        Receive<ZVRR_ArenaTeamGet>(apply, std::move(callback), PacketError(Purpose::Arena_Team_Get)),
        isLoading);
}

Task<bool> ArenaSystem::SendArenaTeamSetAsync(int teamType, Done callback) {
    // Sends the places as they are at this moment, so Replace calls have to come first. The answer
    // changes nothing here, as the local team already holds the new state.
    return m_ArenaPacket.SendArenaTeamSetAsync(
        teamType, ToTeamList(Team(teamType).places),
        Receive<ZVRR_ReturnSpace>([](const auto&) {}, std::move(callback),
                                  PacketError(Purpose::Arena_Team_Set)));
}

// Changes only the local team; the server learns of it through SendArenaTeamSetAsync.
void ArenaSystem::ReplaceUserMonsterAtkTeam(int point, int sequenceId, bool isBattle) {
    Team(AttackTeam).Replace(point, sequenceId, isBattle);
}
void ArenaSystem::ReplaceUserMonsterDefTeam(int point, int sequenceId, bool isBattle) {
    Team(DefenceTeam).Replace(point, sequenceId, isBattle);
}

// ---------------------------------------------------------------- players

// The protocol has a record of its own for each list of them.
template <class Model, class Row>
static Model PlayerFrom(const Row& row) {
    // Copies what the records have in common and leaves to the caller what only one list has, such
    // as m_Ranking or m_VirtualNameId.
    Model player;
    player.m_UserId = row._UserId;
    player.m_ServerId = row._ServerId;
    player.m_UserName = row._UserName;
    player.m_UserHeadId = row._HeadMarkId;
    player.m_UserHeadFrameId = row._HeadFrameId;
    // Checked when the template is compiled: a record type without this field skips the line, and
    // the model keeps its default.
    if constexpr (requires { row._Virtual; }) player.m_IsVirtual = row._Virtual == 1;
    // _Rank stands for the whole group here. A record type that has it must also have the guild
    // name, power, points and last rank, or this won't compile.
    if constexpr (requires { row._Rank; }) {
        player.m_GuildName = row._GuildName;
        player.m_DefBattlePower = row._FPMT;
        player.m_Fraction = row._PT;
        player.m_Rank = ArenaRank(row._Rank);
        player.m_LastRank = row._LastRANK;
    }
    return player;
}

Task<bool> ArenaSystem::SendArenaGetDataAsync(Done callback) {
    auto apply = [this](const ZVRR_ArenaGetData& answer) {
        // Name, id and head come from the local user, as the answer is read only for arena values.
        const UserDataModel& user = User();
        ArenaUserDataModel player;
        player.m_UserId = user.Id;
        player.m_ServerId = user.ServerNumber;
        player.m_UserName = user.UserName;
        player.m_GuildName = answer._GuildName;
        player.m_UserHeadId = user.HeadMarkId;
        player.m_UserHeadFrameId = user.HeadFrameId;
        player.m_DefBattlePower = answer._FPMT;
        player.m_Fraction = answer._PT;
        player.m_Rank = ArenaRank(answer._RANK);
        player.m_LastRank = answer._LastRANK;
        player.m_Ranking = answer._Ranking;
        // Puts a new object in place instead of changing the old one, so whoever still holds the
        // earlier pointer keeps the earlier values. SendArenaSendAnsAsync, in contrast, changes
        // the current object in place.
        UserArenaRankData = std::make_shared<ArenaUserDataModel>(std::move(player));
        ProtectEnd = DateTime(answer._ProtectTick);
        TodayRefresh = answer._TodayRefrish;
        // Makes the number of chances known again after the daily reset.
        TodayBattle = answer._ArenaQuantity;
    };
    return m_ArenaPacket.SendArenaGetDataAsync(
        Receive<ZVRR_ArenaGetData>(apply, std::move(callback), PacketError(Purpose::Arena_Get_Data)));
}

Task<bool> ArenaSystem::SendArenaRankingListAsync(Done callback) {
    constexpr int kEverybody = 1;
    auto apply = [this](const ZVRR_ArenaRankingList& answer) {
        // The answer replaces the whole list; without this, each request would append the same
        // players again. References into the old list end here.
        ArenaRankings.clear();
        for (const auto& row : answer._DataList) {
            auto& player = ArenaRankings.emplace_back(PlayerFrom<ArenaRankingDataModel>(row));
            player.m_GuildId = row._GuildId;
            player.m_Ranking = row._Ranking;
        }
    };
    return m_ArenaPacket.SendArenaRankingListAsync(
        kEverybody,
        Receive<ZVRR_ArenaRankingList>(apply, std::move(callback), PacketError(Purpose::Arena_RankingList)));
}

Task<bool> ArenaSystem::SendArenaGetHistoryAsync(Done callback) {
    auto apply = [this](const ZVRR_ArenaGetHistory& answer) {
        ArenaHistorys.clear();
        for (const auto& row : answer._DataList) {
            auto& attack = ArenaHistorys.emplace_back(PlayerFrom<ArenaHistoryDataModel>(row));
            // The record has no name id of its own that is read here, so the user id serves as
            // one. It is set for real players as well as virtual ones.
            attack.m_VirtualNameId = int32_t(row._UserId);
            // The points this one attack moved, which the history shows with a sign.
            attack.m_Score = row._PT;
        }
    };
    return m_ArenaPacket.SendArenaGetHistoryAsync(
        Receive<ZVRR_ArenaGetHistory>(apply, std::move(callback), PacketError(Purpose::Arena_Get_History)));
}

// ---------------------------------------------------------------- what items do

Task<bool> ArenaSystem::SendArenaProtectAsync(PacketCallback<ZVRR_ArenaProtect> callback) {
    auto apply = [this](const ZVRR_ArenaProtect& answer) {
        // The answer tells how many shields are left, not how many were used, so the count is
        // replaced: with 4 owned and an answer of 3, 3 remain.
        System<ItemSystem>()->ModifyUserItem(DefensiveItemId, answer._ItemQuantity, QuantityChange::Replace);
        ProtectEnd = DateTime(answer._ProtectTick);
    };
    return m_ArenaPacket.SendArenaProtectAsync(
        Receive<ZVRR_ArenaProtect>(apply, std::move(callback), PacketError(Purpose::Arena_Protect)));
}

Task<bool> ArenaSystem::SendArenaDetectAsync(Done callback) {
    auto apply = [](const ZVRR_ArenaDetect& answer) {
        // Here too the answer holds the remaining count, hence Replace.
        System<ItemSystem>()->ModifyUserItem(DetectItemId, answer._ItemQuantity, QuantityChange::Replace);
    };
    return m_ArenaPacket.SendArenaDetectAsync(
        Receive<ZVRR_ArenaDetect>(apply, std::move(callback), PacketError(Purpose::Arena_Detect)));
}

Task<bool> ArenaSystem::SendResumeChallengeChancesAsync(Done callback) {
    auto apply = [this](const ZVRR_ArenaStageReset& answer) {
        TodayBattle = answer._ArenaQuantity;
        // This answer is not read for an item count, so the one item used is subtracted locally.
        System<ItemSystem>()->ModifyUserItem(ResumeChallengeChancesItemId, 1, QuantityChange::Less);
    };
    return m_ArenaPacket.SendArenaResetStageAsync(
        Receive<ZVRR_ArenaStageReset>(apply, std::move(callback), PacketError(Purpose::Arena_Stage_Reset)));
}

// ---------------------------------------------------------------- the season

bool ArenaSystem::IsClosed() { return IsArenaClosed(GameSetting::CurrentTime()); }

// Gives the coming Monday at 0:00. since counts the days passed since Monday, with Sunday as day
// 0: on a Wednesday (3 + 7 - 1) % 7 = 2, so 5 days are added; on a Sunday it is 6, so 1 is added.
// On a Monday it is 0 and the result is a full week away, never today.
DateTime ArenaSystem::SeasonEnd() {
    constexpr int kDays = 7, kMonday = 1;
    DateTime today = GameSetting::CurrentTime().Date();
    int since = (today.DayOfWeek() + kDays - kMonday) % kDays;
    return today + TimeSpan::FromDays(kDays - since);
}

// ---------------------------------------------------------------- battles

Task<bool> ArenaSystem::SendArenaGetEnemyAsync(int refrishType, Done callback) {
    auto apply = [this, refrishType](const ZVRR_ArenaGetEnemy& answer) {
        // Must be stored before the comparison below, which needs the count that includes this
        // refresh.
        TodayRefresh = answer._TodayRefrish;
        // Only asking for other opponents can cost an item, and only beyond the free ones: with a
        // maximum of 5, the fifth refresh is free and the sixth takes one. AfterBattle and
        // SameOpponents leave the items alone.
        if (refrishType == OtherOpponents && TodayRefresh > MaxRefreshChances)
            System<ItemSystem>()->ModifyUserItem(RefreshListItemId, 1, QuantityChange::Less);
        // Also ends the life of references to the opponents listed before.
        ArenaEnemys.clear();
        for (const auto& row : answer._DataList)
            ArenaEnemys.emplace_back(PlayerFrom<ArenaBattleEnemyDataModel>(row)).m_VirtualNameId =
                row._VirtualNameId;
    };
    return m_ArenaPacket.SendArenaGetEnemyAsync(
        refrishType,
        Receive<ZVRR_ArenaGetEnemy>(apply, std::move(callback), PacketError(Purpose::Arena_Get_Enemy)));
}

// Nothing is stored; the team reaches the caller only through the callback. Server and user id
// together name the opponent.
Task<bool> ArenaSystem::SendArenaGetEnemyTeamAsync(const ArenaBattleEnemyDataModel& enemy,
                                                   PacketCallback<ZVRR_ArenaGetEnemyTeam> callback) {
    return m_ArenaPacket.SendArenaGetEnemyTeamAsync(
        enemy.m_UserId, enemy.m_ServerId,
        Receive<ZVRR_ArenaGetEnemyTeam>([](const auto&) {}, std::move(callback),
                                        PacketError(Purpose::Arena_Get_EnemyTeam)));
}

Task<bool> ArenaSystem::SendArenaGetGameKeyAsync(Done callback) {
    auto apply = [this](const ZVRR_ArenaGetGameKey& answer) {
        // Overwrites the key from before, so a result has to be sent before the next key is asked
        // for.
        _gameKey = answer._GamaKey;
        // Counts down locally, so the page is right without asking for the record again. If the
        // number isn't known it stays unknown.
        if (TodayBattle) --*TodayBattle;
    };
    return m_ArenaPacket.SendArenaGetGameKeyAsync(
        Receive<ZVRR_ArenaGetGameKey>(apply, std::move(callback), PacketError(Purpose::Arena_Get_GameKey)));
}

Task<bool> ArenaSystem::SendArenaSendAnsAsync(const ArenaBattleEnemyDataModel& enemy, int resultType,
                                              int fpmt, int targetFPMT,
                                              PacketCallback<ZVRR_ArenaSendAns> callback) {
    auto apply = [this](const ZVRR_ArenaSendAns& answer) {
        // LastChange is built before the record is updated, because it takes the old tier from
        // there. Without a record both tiers are the new one, which reads as no change.
        auto tier = ArenaRank(answer._RANK);
        // The points that were known before may be older than the last attack on the player.
        LastChange = {UserArenaRankData ? UserArenaRankData->m_Rank : tier, tier, answer._SinglePT};
        // A result may arrive when no record was ever loaded; then only LastChange and the items
        // are updated.
        if (UserArenaRankData) {
            UserArenaRankData->m_Fraction = answer._PT;
            UserArenaRankData->m_Rank = tier;
            UserArenaRankData->m_Ranking = answer._Ranking;
        }
        // The list holds what was won, so it is added to the stock, unlike the remaining counts in
        // the answers for shields and detection.
        System<ItemSystem>()->ModifyUserItems(answer._DataList, QuantityChange::Add);
    };
    // The opponent's tier goes along as a plain number, and _gameKey is the one received last.
    return m_ArenaPacket.SendArenaSendAnsAsync(
        enemy.m_UserId, enemy.m_ServerId, int(enemy.m_Rank), resultType, fpmt, targetFPMT, _gameKey,
        Receive<ZVRR_ArenaSendAns>(apply, std::move(callback), PacketError(Purpose::Arena_SendAns)));
}
