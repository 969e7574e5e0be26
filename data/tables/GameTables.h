// What the game asks its tables. Every question is one operation here; the records that it answers with are
// declared in the headers beside this one, a family each: Monsters.h, Skills.h, Modes.h ...
//
// A row that doesn't exist is none, and a list of none is empty. Rows belong to the caller, who may change
// them; those that are const are kept and shared. Any thread may ask.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <tuple>
#include <vector>

#include "engine/core/DateTime.h"
#include "engine/core/OrderedMap.h"

namespace Zavel::Data {
class ZVSqlite;
}

struct AltarDefineDataModel;
struct AltarRewardDataModel;
struct AltarStageDataModel;
struct ArenaEnemyDataModel;
struct ArenaRewardDataModel;
struct ArenaScheduleDataModel;
struct DailyChallengeDataModel;
struct DailyChallengeEnemyDataModel;
struct DailyChallengeStageDataModel;
struct DareRewardDataModel;
struct EnergySkillDataModel;
struct FavorabilityExpDataModel;
struct MaterialActiveDataModel;
struct MonsterBackpackExpansionDataModel;
struct MonsterBaseDataModel;
struct MonsterCPIndexDataModel;
struct MonsterCallDataModel;
struct MonsterDecomposeLDataModel;
struct MonsterDecomposeSDataModel;
struct MonsterLevelDataModel;
struct MonsterProbabilityDotaModel;
struct MonsterTransferDialogueDataModel;
struct OccupationBaseDataModel;
struct OccupationQualityDataModel;
struct SkillDataModel;
struct SoulStoneDataModel;
struct StarupGradeDataModel;
struct StrengthenDataModel;
struct TowerReachRewardDataModel;
struct TowerRewardDataModel;
struct TowerScheduleDataModel;
struct TowerStageDataModel;

template <class T>
using RowOf = std::shared_ptr<T>;
template <class T>
using RowsOf = std::vector<T>;
// In the order of the table.
template <class Key, class T>
using MapOf = OrderedMap<Key, T>;

class GameTables {
public:
    GameTables();
    virtual ~GameTables();

    // ---- Parameters of the client. A missing one raises KeyNotFoundException, a bad number FormatException.
    int32_t MainSceneId() { return NumberParameter("MainSceneId"); }
    int32_t MainLineMaxStage() { return NumberParameter("MainLineMaxStage"); }
    int32_t HellMainLineMaxStage() { return NumberParameter("HellMainLineMaxStage"); }
    std::string GameServiceUrl() { return Parameter("GameServiceUrl"); }
    std::string PrivacyPolicyUrl() { return Parameter("PrivacyPolicyUrl"); }
    std::string ServerHost() { return Parameter("ReleasesHost"); }
    int32_t ServerPort() { return NumberParameter("ReleasesPort"); }
    float EnemyATK() { return RatioParameter("Monster.Defender.EnemyATK"); }
    float DEFOffset() { return RatioParameter("Monster.Defender.DEFOffset"); }

    // ---- Monsters.h
    // The stats of a monster. Enemies are stronger or weaker by strength, all others have 1.
    RowOf<OccupationQualityDataModel> SelectMonster(int32_t monsterId, int32_t rarityId, int32_t occupationId,
                                                    int32_t roleLevel, int32_t star, float sizeScale,
                                                    float strength);
    MapOf<std::tuple<int32_t, int32_t>, MonsterLevelDataModel>
    SelectMonsterLevelAll();  // by level and rarity
    RowOf<MonsterBaseDataModel> SelectMonsterBase(int32_t id);
    RowsOf<MonsterBaseDataModel> SelectAllMonsterIdMonsterBase();
    RowOf<OccupationBaseDataModel> SelectOccupationBase(int32_t id, int32_t rarityId, int32_t star,
                                                        float sizeScale);
    // By id, rarity, star and size.
    MapOf<std::tuple<int32_t, int32_t, int32_t, float>, OccupationBaseDataModel> SelectOccupationBaseAll();
    // The weapon class of an occupation, and back: an id for every row of the class.
    std::optional<int32_t> SelectOccupationBaseConvertArms(int32_t id);
    std::vector<int32_t> SelectOccupationBaseConvertOccupationId(int32_t arms);

    // ---- Skills.h
    const RowOf<const SkillDataModel>& SelectSkill(int32_t skillId, int32_t skillLevel);
    // Several at once, each id with the level at its place; in no particular order.
    RowsOf<SkillDataModel> SelectSkill(std::span<const int32_t> skillIds,
                                       std::span<const int32_t> skillLevels);
    RowsOf<EnergySkillDataModel> SelectEnergySkill();

    // ---- Growth.h
    const RowsOf<StrengthenDataModel>& SelectStrengthen(int32_t occupationId, int32_t rarityId);
    RowOf<StarupGradeDataModel> SelectStarupGrade(int32_t occupationId, int32_t rarityId, int32_t star);
    std::vector<int32_t> SelectTransferOccupation(int32_t monsterId, int32_t rarityId, int32_t occupationId);
    RowOf<MonsterTransferDialogueDataModel> SelectByMonsterIdAndOccupationId(int32_t monsterId,
                                                                             int32_t occupationId);
    RowOf<FavorabilityExpDataModel> SelectFavorabilityExp(int32_t monsterId, int32_t rarityId, int32_t level);
    RowsOf<FavorabilityExpDataModel> SelectAllFavorabilityExp();
    RowOf<SoulStoneDataModel> SelectSoulStone(int32_t stoneId, int32_t stoneLevel);
    RowOf<MonsterDecomposeLDataModel> SelectMonsterDecomposeL(int32_t level, int32_t rarityId, int32_t star,
                                                              int32_t payType);
    RowsOf<MonsterDecomposeLDataModel> SelectMonsterDecomposeLByLevelAndRarityAndStar(int32_t level,
                                                                                      int32_t rarityId,
                                                                                      int32_t star);
    // By the number of strengthening steps taken.
    RowOf<MonsterDecomposeSDataModel> SelectMonsterDecomposeS(int32_t occupationId, int32_t rarityId,
                                                              int32_t steps, int32_t payType);
    RowsOf<MonsterDecomposeSDataModel> SelectMonsterDecomposeSByOccupationIdAndStar(int32_t occupationId,
                                                                                    int32_t rarityId,
                                                                                    int32_t steps);
    RowsOf<MonsterCallDataModel> SelectMonsterCall(int32_t skillId);
    RowsOf<MonsterProbabilityDotaModel> SelectMonsterProbabilityByCachaponId(int32_t cachaponId);
    RowOf<MonsterBackpackExpansionDataModel> SelectMonsterBackpackExpansion(int32_t quantity);
    int32_t SelectMonsterBackpackExpansionQuantityMax();
    RowOf<MonsterCPIndexDataModel> SelectMonsterCPIndex(int32_t id);
    MapOf<int32_t, MonsterCPIndexDataModel> SelectMonsterCPIndexAll();

    // ---- Modes.h
    RowsOf<ArenaScheduleDataModel> SelectArenaSchedule(DateTime time);  // the seasons at that time
    RowsOf<ArenaRewardDataModel> SelectArenaReward(int32_t arenaId);
    RowsOf<ArenaRewardDataModel> SelectArenaRewardDaily(int32_t arenaId, int32_t ranking);
    RowsOf<ArenaRewardDataModel> SelectArenaRewardWeekly(int32_t arenaId, int32_t ranking);
    RowOf<ArenaEnemyDataModel> SelectArenaEnemyinfo(int32_t rankId);  // the first of that tier
    RowOf<ArenaEnemyDataModel> SelectArenaEnemy(int32_t id, int32_t rankId);
    RowsOf<TowerScheduleDataModel> SelectTowerSchedule(DateTime time);
    RowOf<TowerRewardDataModel> SelectTowerReward(int32_t layerId, int32_t rewardId);
    RowsOf<TowerRewardDataModel> SelectTowerReward(int32_t rewardId);
    RowsOf<TowerStageDataModel> SelectTowerStagetByLayerId(int32_t layerId);
    RowsOf<TowerStageDataModel> SelectTowerStage();
    RowOf<TowerReachRewardDataModel> SelectTowerReachReward(int32_t layerId);
    RowsOf<TowerReachRewardDataModel> SelectTowerReachRewardAll();
    RowOf<AltarDefineDataModel> SelectAltarDefine(int32_t altarType);
    RowOf<AltarRewardDataModel> SelectAltarReward(int32_t altarId);
    RowsOf<AltarStageDataModel> SelectAltarStage(int32_t altarId);
    RowOf<DailyChallengeDataModel> SelectDailyChallenge(int32_t weekId);
    RowOf<DailyChallengeStageDataModel> SelectDailyChallengeStage(int32_t stageId);
    RowsOf<DailyChallengeEnemyDataModel> SelectDailyChallengeEnemyByStageId(int32_t stageId);
    RowOf<DareRewardDataModel> SelectDareReward(int32_t stageId);
    RowOf<MaterialActiveDataModel> SelectMaterialActive(int32_t activeId);
    RowsOf<MaterialActiveDataModel> SelectAllMaterialActive();

protected:
    // The open database; another one may take its place.
    virtual Zavel::Data::ZVSqlite& Sql() = 0;

private:
    std::string Parameter(std::string_view key);
    int32_t NumberParameter(std::string_view key);
    float RatioParameter(std::string_view key);

    // What is asked for again and again.
    struct Caches;
    std::unique_ptr<Caches> _caches;
};
