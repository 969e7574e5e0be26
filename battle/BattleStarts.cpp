// The ways into a battle. Each writes only its own values; what another kind left stays.
#include "battle/BattleSetting.h"
#include "shell/GameApplication.h"

static void SetStage(int32_t stageId, int stageType, int32_t actionId = 0) {
    BattleSetting::StageId = stageId;
    BattleSetting::StageType = BattleSetting::BattleType(stageType);
    BattleSetting::ActionId = actionId;
    BattleSetting::FriendUserId1 = BattleSetting::FriendUserId2 = 0;
    BattleSetting::FriendName1 = BattleSetting::FriendName2 = "";
    BattleSetting::SupportMonster1 = BattleSetting::SupportMonster2 = {};
}

static void SetArena(std::shared_ptr<ArenaUserDataModel> player,
                     std::shared_ptr<ArenaBattleEnemyDataModel> enemy = {},
                     std::vector<ZVArenaEnemyMonsterTeamList> monsters = {},
                     std::vector<ZVSoulStoneList> stones = {}) {
    BattleSetting::UesrArenaRank = std::move(player);
    BattleSetting::EnemyArenaRank = std::move(enemy);
    BattleSetting::EnemyArenaMonsters = std::move(monsters);
    BattleSetting::EnemyArenaSoulStone = std::move(stones);
}

static void Begin() { GameApplication::Instance()->LoadingScene("003_Battle", true, false); }

void GameApplication::StartBattle(int32_t stageId, int stageType, int32_t actionId) {
    SetStage(stageId, stageType, actionId);
    Begin();
}

void GameApplication::StartBattle(int32_t stageId, int stageType, int64_t userId1, int64_t userId2,
                                  std::string userName1, std::string userName2, Monsters supportMonster1,
                                  Monsters supportMonster2) {
    SetStage(stageId, stageType);
    BattleSetting::FriendUserId1 = userId1;
    BattleSetting::FriendUserId2 = userId2;
    BattleSetting::FriendName1 = std::move(userName1);
    BattleSetting::FriendName2 = std::move(userName2);
    BattleSetting::SupportMonster1 = std::move(supportMonster1);
    BattleSetting::SupportMonster2 = std::move(supportMonster2);
    Begin();
}

void GameApplication::StartArenaBattle(int32_t stageId, std::shared_ptr<ArenaUserDataModel> uesrArenaRank,
                                       std::shared_ptr<ArenaBattleEnemyDataModel> enemyArenaRank) {
    SetStage(stageId, BattleSetting::Arena_Virtual);
    SetArena(std::move(uesrArenaRank), std::move(enemyArenaRank));
    Begin();
}

void GameApplication::StartArenaBattle(std::vector<ZVArenaEnemyMonsterTeamList> arenaMonsters,
                                       std::shared_ptr<ArenaUserDataModel> uesrArenaRank,
                                       std::shared_ptr<ArenaBattleEnemyDataModel> enemyArenaRank,
                                       std::vector<ZVSoulStoneList> arenaEnemystone) {
    SetStage(0, BattleSetting::Arena);
    SetArena(std::move(uesrArenaRank), std::move(enemyArenaRank), std::move(arenaMonsters),
             std::move(arenaEnemystone));
    Begin();
}

void GameApplication::StartArenaBattleLayout(std::shared_ptr<ArenaUserDataModel> uesrArenaRank) {
    SetStage(0, BattleSetting::Arena_BattleLayout);
    SetArena(std::move(uesrArenaRank));
    LoadingScene("005_BattleLayout", true, false);
}

void GameApplication::StartMagicTowerBattle(int32_t layerId, int32_t towerId, int32_t rewardId) {
    BattleSetting::MagicTowerLayerId = layerId;
    BattleSetting::MagicTowerTowerId = towerId;
    BattleSetting::MagicTowerRewardId = rewardId;
    BattleSetting::StageType = BattleSetting::MagicTower;
    Begin();
}

void GameApplication::StartAltarBattle(int32_t altarId, int32_t stageOrder, int altarType) {
    BattleSetting::AltarId = altarId;
    BattleSetting::AltarStageOrder = stageOrder;
    BattleSetting::StageAltarType = BattleSetting::AltarType(altarType);
    BattleSetting::StageType = BattleSetting::Altar;
    Begin();
}

void GameApplication::StartDailyChallengeBattle(int32_t stageId, DateTime lastDateTime) {
    BattleSetting::DailyChallenge = {stageId, lastDateTime};
    BattleSetting::StageType = BattleSetting::Daily_Challenge;
    Begin();
}

void GameApplication::StartGuildBattle(std::vector<int32_t> stageIds, int32_t index, int64_t remainHp) {
    BattleSetting::GuildBattle = {std::move(stageIds), index, remainHp};
    BattleSetting::StageType = BattleSetting::Guild;
    Begin();
}

void GameApplication::StartRichManBattle(int32_t stageId, int32_t nodeId) {
    BattleSetting::RichManActivity = {stageId, nodeId};
    BattleSetting::StageType = BattleSetting::Activity_RichMan;
    Begin();
}
