// Hands a battle from the page that starts it to the battle scene. Pages that arrange a team read here what
// it is for. Each start writes what its own kind of battle needs and leaves the rest as it was, so ask for
// StageType before you read what belongs to one kind.
#pragma once

#include <memory>

#include "battle/flow/Failed.h"
#include "data/state/SimpleMonsterData.h"
#include "engine/core/DateTime.h"
#include "net/records/Altar.h"
#include "net/records/Arena.h"

struct ArenaUserDataModel;
struct ArenaBattleEnemyDataModel;

struct BattleSetting {
    enum BattleType {
        Main_Line = 1,
        Material,
        Cursade,
        Main_Line_Hard,
        Cursade_Multi,
        Arena,
        Arena_Virtual,
        Arena_BattleLayout,  // the player's own defence
        MagicTower,
        Altar,
        Daily_Challenge,
        Guild,
        Hell_Main_Line,
        Activity_RichMan
    };
    enum AltarType { Sun_Door = 1, Cloud_Door, Wind_Door, Thunder_Door, Rain_Door };

    // Against a guild's boss: the stage at `Index`, with what is left of the boss.
    struct GuildSetting {
        std::vector<int32_t> StageIds;
        int32_t Index;
        int64_t RemainHp;
        int32_t StageId() const;
    };
    struct RichManActivitySetting {
        int32_t StageId, NodeId;
    };
    struct DailyChallengeSetting {
        int32_t StageId;
        DateTime LastDateTime;  // tells the half-day that is fought for
    };

    // ---- what the player chose; the next start of the program finds it again
    static bool StageAuto();  // skills that the player fires fire themselves
    static void SetStageAuto(bool value);
    static bool TowerAuto();  // the tower's layers follow each other
    static void SetTowerAuto(bool value);
    static bool DoubleSpeed();
    static void SetDoubleSpeed(bool value);

    static inline BattleType StageType = Main_Line;
    static inline int32_t StageId = 0;
    static inline int32_t ActionId = 0;   // for material stages
    static inline int32_t CursadeId = 0;  // for whoever needs it: a crusade goes by its stage

    // With friends
    static inline int64_t FriendUserId1 = 0, FriendUserId2 = 0;
    static inline std::string FriendName1, FriendName2;
    static inline std::vector<SimpleMonsterData> SupportMonster1, SupportMonster2;

    // In the arena
    static inline std::shared_ptr<ArenaUserDataModel> UesrArenaRank;
    static inline std::shared_ptr<ArenaBattleEnemyDataModel> EnemyArenaRank;
    static inline std::vector<ZVArenaEnemyMonsterTeamList> EnemyArenaMonsters;
    static inline std::vector<ZVSoulStoneList> EnemyArenaSoulStone;

    static inline int32_t MagicTowerLayerId = 0, MagicTowerTowerId = 0, MagicTowerRewardId = 0;
    static inline int32_t AltarId = 0, AltarStageOrder = 0;
    static inline AltarType StageAltarType = Sun_Door;
    static inline GuildSetting GuildBattle;
    static inline RichManActivitySetting RichManActivity;
    static inline DailyChallengeSetting DailyChallenge;

    // Between two players: none meets another's values.
    static void Forget();

    // Another stage needs the battle's scene to be loaded anew.
    static inline bool ResetBattleScene = false;
    static inline Failed failed;  // of the battle under way, or the last one
};
