// The ways into a battle. What another one was for is forgotten first, so that no kind meets another's
// values.
#include "battle/BattleSetting.h"
#include "shell/GameApplication.h"

using Battle = BattleSetting;

template <class... Values>
static void Clear(Values&... values) {
    ((values = Values()), ...);
}

void BattleSetting::Forget() {
    Clear(Battle::StageId, Battle::ActionId, Battle::FriendUserId1, Battle::FriendUserId2,
          Battle::FriendName1, Battle::FriendName2, Battle::SupportMonster1, Battle::SupportMonster2,
          Battle::UesrArenaRank, Battle::EnemyArenaRank, Battle::EnemyArenaMonsters,
          Battle::EnemyArenaSoulStone, Battle::MagicTowerLayerId, Battle::MagicTowerTowerId,
          Battle::MagicTowerRewardId, Battle::AltarId, Battle::AltarStageOrder, Battle::StageAltarType,
          Battle::GuildBattle, Battle::RichManActivity, Battle::DailyChallenge);
    StageType = Main_Line;
}

static void Choose(int type) {
    Battle::Forget();
    Battle::StageType = Battle::BattleType(type);
}

static void Begin() { GameApplication::Instance()->LoadingScene("003_Battle", true, false); }

void GameApplication::StartBattle(int32_t stageId, int stageType, int32_t actionId) {
    Choose(stageType);
    Battle::StageId = stageId;
    Battle::ActionId = actionId;
    Begin();
}

void GameApplication::StartBattle(int32_t stageId, int stageType, int64_t userId1, int64_t userId2,
                                  std::string userName1, std::string userName2, Monsters supportMonster1,
                                  Monsters supportMonster2) {
    Choose(stageType);
    Battle::StageId = stageId;
    Battle::FriendUserId1 = userId1;
    Battle::FriendUserId2 = userId2;
    Battle::FriendName1 = std::move(userName1);
    Battle::FriendName2 = std::move(userName2);
    Battle::SupportMonster1 = std::move(supportMonster1);
    Battle::SupportMonster2 = std::move(supportMonster2);
    Begin();
}

void GameApplication::StartArenaBattle(int32_t stageId, std::shared_ptr<ArenaUserDataModel> uesrArenaRank,
                                       std::shared_ptr<ArenaBattleEnemyDataModel> enemyArenaRank) {
    Choose(Battle::Arena_Virtual);
    Battle::StageId = stageId;
    Battle::UesrArenaRank = std::move(uesrArenaRank);
    Battle::EnemyArenaRank = std::move(enemyArenaRank);
    Begin();
}

void GameApplication::StartArenaBattle(std::vector<ZVArenaEnemyMonsterTeamList> arenaMonsters,
                                       std::shared_ptr<ArenaUserDataModel> uesrArenaRank,
                                       std::shared_ptr<ArenaBattleEnemyDataModel> enemyArenaRank,
                                       std::vector<ZVSoulStoneList> arenaEnemystone) {
    Choose(Battle::Arena);
    Battle::UesrArenaRank = std::move(uesrArenaRank);
    Battle::EnemyArenaRank = std::move(enemyArenaRank);
    Battle::EnemyArenaMonsters = std::move(arenaMonsters);
    Battle::EnemyArenaSoulStone = std::move(arenaEnemystone);
    Begin();
}

void GameApplication::StartArenaBattleLayout(std::shared_ptr<ArenaUserDataModel> uesrArenaRank) {
    Choose(Battle::Arena_BattleLayout);
    Battle::UesrArenaRank = std::move(uesrArenaRank);
    LoadingScene("005_BattleLayout", true, false);
}

void GameApplication::StartMagicTowerBattle(int32_t layerId, int32_t towerId, int32_t rewardId) {
    Choose(Battle::MagicTower);
    Battle::MagicTowerLayerId = layerId;
    Battle::MagicTowerTowerId = towerId;
    Battle::MagicTowerRewardId = rewardId;
    Begin();
}

void GameApplication::StartAltarBattle(int32_t altarId, int32_t stageOrder, int altarType) {
    Choose(Battle::Altar);
    Battle::AltarId = altarId;
    Battle::AltarStageOrder = stageOrder;
    Battle::StageAltarType = Battle::AltarType(altarType);
    Begin();
}

void GameApplication::StartDailyChallengeBattle(int32_t stageId, DateTime lastDateTime) {
    Choose(Battle::Daily_Challenge);
    Battle::DailyChallenge = {stageId, lastDateTime};
    Begin();
}

void GameApplication::StartGuildBattle(std::vector<int32_t> stageIds, int32_t index, int64_t remainHp) {
    Choose(Battle::Guild);
    Battle::GuildBattle = {std::move(stageIds), index, remainHp};
    Begin();
}

void GameApplication::StartRichManBattle(int32_t stageId, int32_t nodeId) {
    Choose(Battle::Activity_RichMan);
    Battle::RichManActivity = {stageId, nodeId};
    Begin();
}
