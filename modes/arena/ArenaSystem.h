// The arena, where players fight each other's teams, and some that nobody plays.
#pragma once

#include "battle/ModeTeam.h"
#include "modes/arena/ArenaData.h"
#include "net/packets/ArenaPacket.h"
#include "shell/FeatureSystem.h"

class ArenaSystem : public FeatureSystem {
public:
    // Items
    static constexpr int DefensiveItemId = 3001, DetectItemId = 3002, RefreshListItemId = 3003,
                         ResumeChallengeChancesItemId = 3008;
    static constexpr int MaxChallengeChances = 5, MaxRefreshChances = 5;  // a day; more cost an item each

    std::vector<LoginLoad> LoginLoads() override;
    enum TeamType { AttackTeam = 1, DefenceTeam };
    static ModeTeam Team(int teamType);

    Task<bool> SendArenaTeamGetAsync(int teamType, Done callback, bool isLoading);
    // Saves that team as it stands in the player's record.
    Task<bool> SendArenaTeamSetAsync(int teamType, Done callback);

    void ReplaceUserMonsterAtkTeam(int point, int sequenceId, bool isBattle);
    void ReplaceUserMonsterDefTeam(int point, int sequenceId, bool isBattle);

    // ---- the player
    // Brings the player's record and what is left of the day.
    Task<bool> SendArenaGetDataAsync(Done callback = {});
    std::shared_ptr<ArenaUserDataModel> UserArenaRankData;  // none before that; follows each battle
    std::optional<int> TodayBattle;                         // chances left; none: not known today
    int TodayRefresh = 0;                                   // how often there were other opponents
    // Brings the chances back for an item; only when all are used.
    Task<bool> SendResumeChallengeChancesAsync(Done callback = {});
    // Uses up a shield: nobody can attack the player until ProtectEnd.
    Task<bool> SendArenaProtectAsync(PacketCallback<ZVRR_ArenaProtect> callback);
    DateTime ProtectEnd;
    // Nobody fights in the first hours of a season, which ends with the week.
    static bool IsClosed();
    static DateTime SeasonEnd();

    // ---- lists
    std::vector<ArenaRankingDataModel> ArenaRankings;  // the best first
    Task<bool> SendArenaRankingListAsync(Done callback = {});
    std::vector<ArenaHistoryDataModel> ArenaHistorys;  // the last attacks on the player, the latest first
    Task<bool> SendArenaGetHistoryAsync(Done callback = {});

    // ---- battles
    enum RefreshType { AfterBattle, OtherOpponents, SameOpponents };
    std::vector<ArenaBattleEnemyDataModel> ArenaEnemys;
    Task<bool> SendArenaGetEnemyAsync(int refrishType, Done callback = {});
    // What an opponent who isn't virtual fights with.
    Task<bool> SendArenaGetEnemyTeamAsync(const ArenaBattleEnemyDataModel& enemy,
                                          PacketCallback<ZVRR_ArenaGetEnemyTeam> callback);
    // Takes an item to see the opponent's team.
    Task<bool> SendArenaDetectAsync(Done callback = {});
    // Asks whether a battle may begin, which takes one of the chances.
    Task<bool> SendArenaGetGameKeyAsync(Done callback = {});
    // Tells how a battle ended (0 won, 1 lost, 2 out of time).
    Task<bool> SendArenaSendAnsAsync(const ArenaBattleEnemyDataModel& enemy, int resultType, int fpmt,
                                     int targetFPMT, PacketCallback<ZVRR_ArenaSendAns> callback);
    // What that has changed.
    struct RankChange {
        ArenaRank before = ArenaRank::Bronze_1, after = ArenaRank::Bronze_1;
        int points = 0;
    } LastChange;

protected:
    void Initialize() override;

private:
    void OnTimeUpdate(GameApplication::TimeUpdateType turn);

    ArenaPacket m_ArenaPacket;
    std::string _gameKey;  // of the battle that is about to begin
};
