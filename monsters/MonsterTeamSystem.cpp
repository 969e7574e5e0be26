/*
 * Copies the server's team lists into the player's record and sends the record's teams back. Both
 * kinds of team go through TakeTeams, which fills the places and also tells each monster which
 * team it has joined. It finds monsters in the roster, so the roster has to be loaded first.
 * Saving sends all five teams at once, together with the id of the current team.
 */
#include "monsters/MonsterTeamSystem.h"

// Monsters that the player doesn't have any more leave their places empty.
template <class TAnswer>
static void TakeTeams(const TAnswer& answer, std::array<UserDataModel::Team, 5>& teams,
                      bool (UserMonsterDataModel::*join)(int team)) {
    // The order matters: the list at index i fills the team at index i.
    const std::vector<ZVMonsterTeamList>* lists[] = {
        &answer._DataList1, &answer._DataList2, &answer._DataList3, &answer._DataList4, &answer._DataList5};
    // Each team is emptied first, so an empty list leaves an empty team.
    for (size_t i = 0; i < teams.size(); ++i) {
        teams[i].Clear();
        for (const auto& [point, sequenceId] : *lists[i]) {
            auto* monster = User().UserMonsters.Find(sequenceId);
            if (!monster) continue;
            ((**monster).*join)(int(i) + 1);
            teams[i].Set(point, sequenceId);
        }
    }
}

std::vector<LoginLoad> MonsterTeamSystem::LoginLoads() {
    return {{7, 0.32f, [this] { return SendMonsterTeamListPacket({}, false); }, true},
            {36, 1, [this] { return SendHellMonsterTeamListPacket({}, false); }, true}};
}

Task<bool> MonsterTeamSystem::SendMonsterTeamListPacket(Done callback, bool isLoading) {
    auto apply = [](const ZVRR_MonsterTeamList& answer) {
        UserDataModel& user = User();
        user.NowTeamId = answer._NowTeamId;
        TakeTeams(answer, user.UserMosterTeams, &UserMonsterDataModel::AddMonsterBattle);
        // The power depends on who stands in these teams; the hell teams below don't set the mark.
        user.BattlePowerIsDirty = true;
    };
    return m_MonsterTeamPacket.SendMonsterTeamListPacket(
        Receive<ZVRR_MonsterTeamList>(apply, std::move(callback), PacketError(Purpose::MONSTER_TEAM_GET)),
        isLoading);
}

Task<bool> MonsterTeamSystem::SendHellMonsterTeamListPacket(Done callback, bool isLoading) {
    auto apply = [](const ZVRR_HellTeamGet& answer) {
        UserDataModel& user = User();
        user.NowHellTeamId = answer._NowTeamId;
        TakeTeams(answer, user.UserHellMonsterTeams, &UserMonsterDataModel::AddHellMonsterBattle);
    };
    return m_MonsterTeamPacket.SendHellMonsterTeamListPacket(
        Receive<ZVRR_HellTeamGet>(apply, std::move(callback), PacketError(Purpose::MONSTER_HELL_TEAM_GET)),
        isLoading);
}

Task<bool> MonsterTeamSystem::SendMonsterTeamModifyPacket(Done callback) {
    return SendMonsterTeamModifyPacket(User().UserMosterTeams, std::move(callback));
}

// The current team's id still comes from the record, even when the teams are the caller's. The
// answer changes nothing here.
Task<bool> MonsterTeamSystem::SendMonsterTeamModifyPacket(const std::array<Team, 5>& t, Done callback) {
    return m_MonsterTeamPacket.SendMonsterTeamModifyPacket(
        User().NowTeamId, ToTeamList(t[0]), ToTeamList(t[1]), ToTeamList(t[2]), ToTeamList(t[3]),
        ToTeamList(t[4]),
        Receive<ZVRR_MonsterTeamModify>([](const auto&) {}, std::move(callback),
                                        PacketError(Purpose::MONSTER_TEAM_MODIFY)));
}

Task<bool> MonsterTeamSystem::SendHellMonsterTeamModifyPacket(Done callback) {
    // Read straight from the record, so changes must be in there before the call.
    const auto& t = User().UserHellMonsterTeams;
    return m_MonsterTeamPacket.SendHellMonsterTeamModifyPacket(
        User().NowHellTeamId, ToTeamList(t[0]), ToTeamList(t[1]), ToTeamList(t[2]), ToTeamList(t[3]),
        ToTeamList(t[4]),
        Receive<ZVRR_HellTeamSet>([](const auto&) {}, std::move(callback),
                                  PacketError(Purpose::MONSTER_HELL_TEAM_MODIFY)));
}
