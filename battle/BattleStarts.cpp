// The ways into a battle. Each writes what its kind of battle needs and leaves what belongs to others.
#include "battle/BattleSetting.h"
#include "shell/GameApplication.h"

using Battle = BattleSetting;

// Gives each field the empty value of its type, whatever its initializer in the struct says:
// numbers become 0, texts and lists empty, shared pointers null.
template <class... Values>
static void Clear(Values&... values) {
    ((values = Values()), ...);
}

// The saved choices for auto play and speed are not touched. A new field that belongs to one
// player has to join the list here, or the next player would find it filled.
void BattleSetting::Forget() {
    Clear(Battle::StageId, Battle::ActionId, Battle::FriendUserId1, Battle::FriendUserId2,
          Battle::FriendName1, Battle::FriendName2, Battle::SupportMonster1, Battle::SupportMonster2,
          Battle::UesrArenaRank, Battle::EnemyArenaRank, Battle::EnemyArenaMonsters,
          Battle::EnemyArenaSoulStone, Battle::MagicTowerLayerId, Battle::MagicTowerTowerId,
          Battle::MagicTowerRewardId, Battle::AltarId, Battle::AltarStageOrder, Battle::StageAltarType,
          Battle::GuildBattle, Battle::RichManActivity, Battle::DailyChallenge);
    // Set by hand because Clear would give 0, and the battle types start at 1.
    StageType = Main_Line;
}

// What all battles of a stage share, in the arena too.
static void SetStage(int type, int32_t stageId, int32_t actionId = 0) {
    // The cast checks nothing, so callers must pass a number that BattleType has.
    Battle::StageType = Battle::BattleType(type);
    Battle::StageId = stageId;
    Battle::ActionId = actionId;
    // Friends of an earlier battle must not come along into this one. A start that brings friends
    // therefore writes them after SetStage; before it, they would be wiped.
    Clear(Battle::FriendUserId1, Battle::FriendUserId2, Battle::FriendName1, Battle::FriendName2,
          Battle::SupportMonster1, Battle::SupportMonster2);
}

// Comes last in each start that uses it, because the battle scene takes its orders from
// BattleSetting and the fields must be complete by then.
static void Begin() { GameApplication::Instance()->LoadingScene("003_Battle", true, false); }

// The start without friends: SetStage has emptied their fields, and nothing fills them again.
void GameApplication::StartBattle(int32_t stageId, int stageType, int32_t actionId) {
    SetStage(stageType, stageId, actionId);
    Begin();
}

void GameApplication::StartBattle(int32_t stageId, int stageType, int64_t userId1, int64_t userId2,
                                  std::string userName1, std::string userName2, Monsters supportMonster1,
                                  Monsters supportMonster2) {
    // The 0 is the actionId, for stages that have none. Passing it picks the longer overload,
    // which does the work.
    StartBattle(stageId, stageType, 0, userId1, userId2, std::move(userName1), std::move(userName2),
                std::move(supportMonster1), std::move(supportMonster2));
}

void GameApplication::StartBattle(int32_t stageId, int stageType, int32_t actionId, int64_t userId1,
                                  int64_t userId2, std::string userName1, std::string userName2,
                                  Monsters supportMonster1, Monsters supportMonster2) {
    SetStage(stageType, stageId, actionId);
    Battle::FriendUserId1 = userId1;
    Battle::FriendUserId2 = userId2;
    Battle::FriendName1 = std::move(userName1);
    Battle::FriendName2 = std::move(userName2);
    Battle::SupportMonster1 = std::move(supportMonster1);
    Battle::SupportMonster2 = std::move(supportMonster2);
    Begin();
}

// The defaults matter: a start that names no enemy, monsters or soul stones overwrites those of
// the last arena battle with null and empty lists instead of leaving them.
static void SetArena(Battle::BattleType type, int32_t stageId,
                     std::shared_ptr<ArenaUserDataModel> uesrArenaRank,
                     std::shared_ptr<ArenaBattleEnemyDataModel> enemyArenaRank = nullptr,
                     std::vector<ZVArenaEnemyMonsterTeamList> arenaMonsters = {},
                     std::vector<ZVSoulStoneList> arenaEnemystone = {}) {
    SetStage(type, stageId);
    Battle::UesrArenaRank = std::move(uesrArenaRank);
    Battle::EnemyArenaRank = std::move(enemyArenaRank);
    Battle::EnemyArenaMonsters = std::move(arenaMonsters);
    Battle::EnemyArenaSoulStone = std::move(arenaEnemystone);
}

void GameApplication::StartArenaBattle(int32_t stageId, std::shared_ptr<ArenaUserDataModel> uesrArenaRank,
                                       std::shared_ptr<ArenaBattleEnemyDataModel> enemyArenaRank) {
    // The enemy's monsters and soul stones stay empty here; this kind passes a stage id instead.
    SetArena(Battle::Arena_Virtual, stageId, std::move(uesrArenaRank), std::move(enemyArenaRank));
    Begin();
}

void GameApplication::StartArenaBattle(std::vector<ZVArenaEnemyMonsterTeamList> arenaMonsters,
                                       std::shared_ptr<ArenaUserDataModel> uesrArenaRank,
                                       std::shared_ptr<ArenaBattleEnemyDataModel> enemyArenaRank,
                                       std::vector<ZVSoulStoneList> arenaEnemystone) {
    // The reverse of the virtual arena: the enemy's team and soul stones are handed over, and the
    // stage id is 0.
    SetArena(Battle::Arena, 0, std::move(uesrArenaRank), std::move(enemyArenaRank), std::move(arenaMonsters),
             std::move(arenaEnemystone));
    Begin();
}

// Arranges the defence rather than fighting, so it opens the layout scene directly instead of
// going through Begin. The enemy fields end up null or empty.
void GameApplication::StartArenaBattleLayout(std::shared_ptr<ArenaUserDataModel> uesrArenaRank) {
    SetArena(Battle::Arena_BattleLayout, 0, std::move(uesrArenaRank));
    LoadingScene("005_BattleLayout", true, false);
}

// SetStage is not used here, so StageId and the friends keep their old values: after a battle on
// stage 1203, StageId still reads 1203 in the tower.
void GameApplication::StartMagicTowerBattle(int32_t layerId, int32_t towerId, int32_t rewardId) {
    Battle::StageType = Battle::MagicTower;
    Battle::MagicTowerLayerId = layerId;
    Battle::MagicTowerTowerId = towerId;
    Battle::MagicTowerRewardId = rewardId;
    Begin();
}

void GameApplication::StartAltarBattle(int32_t altarId, int32_t stageOrder, int altarType) {
    Battle::StageType = Battle::Altar;
    Battle::AltarId = altarId;
    Battle::AltarStageOrder = stageOrder;
    // Must be 1 to 5, which the cast doesn't check; 3 gives Wind_Door.
    Battle::StageAltarType = Battle::AltarType(altarType);
    Begin();
}

void GameApplication::StartDailyChallengeBattle(int32_t stageId, DateTime lastDateTime) {
    Battle::StageType = Battle::Daily_Challenge;
    // The stage goes into DailyChallenge.StageId, not into the shared StageId.
    Battle::DailyChallenge = {stageId, lastDateTime};
    Begin();
}

void GameApplication::StartGuildBattle(std::vector<int32_t> stageIds, int32_t index, int64_t remainHp) {
    Battle::StageType = Battle::Guild;
    // The index is stored unchecked. One outside the list shows up later, when
    // GuildSetting::StageId() throws.
    Battle::GuildBattle = {std::move(stageIds), index, remainHp};
    Begin();
}

void GameApplication::StartRichManBattle(int32_t stageId, int32_t nodeId) {
    Battle::StageType = Battle::Activity_RichMan;
    // Stage and node are replaced together, so they always come from the same start.
    Battle::RichManActivity = {stageId, nodeId};
    Begin();
}
