// The arena, where players fight each other's teams.
#pragma once

#include "battle/ModeTeam.h"
#include "modes/arena/ArenaData.h"
#include "net/packets/ArenaPacket.h"
#include "shell/FeatureSystem.h"

class ArenaSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    enum TeamType { AttackTeam = 1, DefenceTeam };
    static ModeTeam Team(int teamType);

    Task<bool> SendArenaTeamGetAsync(int teamType, Done callback, bool isLoading);
    // Saves that team as it stands in the player's record.
    Task<bool> SendArenaTeamSetAsync(int teamType, Done callback);

    void ReplaceUserMonsterAtkTeam(int point, int sequenceId, bool isBattle);
    void ReplaceUserMonsterDefTeam(int point, int sequenceId, bool isBattle);

    // The player's record; tier and points follow each battle.
    std::shared_ptr<ArenaUserDataModel> UserArenaRankData = std::make_shared<ArenaUserDataModel>();
    std::vector<ArenaBattleEnemyDataModel> ArenaEnemys;
    Task<bool> SendArenaGetEnemyAsync(int refrishType, Done callback = {});  // 0: after a battle
    // Tells how a battle ended (0 won, 1 lost, 2 out of time).
    Task<bool> SendArenaSendAnsAsync(const ArenaBattleEnemyDataModel& enemy, int resultType, int fpmt,
                                     int targetFPMT, PacketCallback<ZVRR_ArenaSendAns> callback);
    // What that has changed.
    struct RankChange {
        ArenaRank before = ArenaRank::Bronze_1, after = ArenaRank::Bronze_1;
        int points = 0;
    } LastChange;

    // Uses up a shield: nobody can attack the player until ProtectEnd.
    Task<bool> SendArenaProtectAsync(PacketCallback<ZVRR_ArenaProtect> callback);
    DateTime ProtectEnd;

private:
    ArenaPacket m_ArenaPacket;
};
