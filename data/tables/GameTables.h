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

struct ADRewardDataModel;
struct AchievementTaskDataModel;
struct ActiveTaskDataModel;
struct ActivityDrawDataModel;
struct ActivityShopDataModel;
struct AltarDefineDataModel;
struct AltarRewardDataModel;
struct AltarStageDataModel;
struct ArenaEnemyDataModel;
struct ArenaRewardDataModel;
struct ArenaScheduleDataModel;
struct BurstRewardDataModel;
struct CachaponDataModel;
struct CachaponElementDataModel;
struct CommodityDataModel;
struct CycleItemRewardDataModel;
struct DailyChallengeDataModel;
struct DailyChallengeEnemyDataModel;
struct DailyChallengeStageDataModel;
struct DailyRewardDataModel;
struct DareRewardDataModel;
struct DataLanguageDataModel;
struct DefaultNameDataModel;
struct DynamicPromotionDataModel;
struct EnergySkillDataModel;
struct FavorabilityExpDataModel;
struct FriendStageRewardDataModel;
struct GameStageDataModel;
struct GameTrainDataModel;
struct GiftPackProbabilityDataModel;
struct GrailTaskDataModel;
struct GuildDailyExpItemDataModel;
struct GuildHeadDataModel;
struct GuildRewardDataModel;
struct GuildScheduleDataModel;
struct GuildStageDataModel;
struct GuildUpgradeDataModel;
struct HellStageDataModel;
struct HellStageEnemyDataModel;
struct IllustratedBookArmsDataModel;
struct IllustratedBookDataModel;
struct IllustratedBookOccupationDataModel;
struct IllustratedBookRarityDataModel;
struct InterfaceLanguageDataModel;
struct IslandsDataModel;
struct ItemDataModel;
struct ItemExchangeDataModel;
struct KivoServerDataModel;
struct LuckyBoostDataModel;
struct MainActivityDataModel;
struct MaterialActiveDataModel;
struct MonsterBackpackExpansionDataModel;
struct MonsterBaseDataModel;
struct MonsterCPIndexDataModel;
struct MonsterCallDataModel;
struct MonsterDecomposeLDataModel;
struct MonsterDecomposeSDataModel;
struct MonsterEquipDataModel;
struct MonsterEquipSuitDataModel;
struct MonsterLevelDataModel;
struct MonsterProbabilityDotaModel;
struct MonsterTransferDialogueDataModel;
struct NewPlayDataModel;
struct NewStageEnemyDataModel;
struct NewStageInfoDataModel;
struct NodeDataModel;
struct OccupationBaseDataModel;
struct OccupationQualityDataModel;
struct OfflineRewardDataModel;
struct PlayerHeadDataModel;
struct PlayerHeadFrameDataModel;
struct RichManActivityDataModel;
struct RichManMapDataModel;
struct RichManRewardDataModel;
struct RouletteRewardDataModel;
struct SendCostDataModel;
struct SendFriendIncreaseDataModel;
struct SendItemDataModel;
struct SendLimitCostDataModel;
struct SendProbabilityDataModel;
struct SendProbabilityUpDataModel;
struct SendSpeedUpCostDataModel;
struct SendTimeDiscountDataModel;
struct ServerGroupDataModel;
struct SkillDataModel;
struct SoulStoneDataModel;
struct StageBonusDataModel;
struct StageDialogueDataModel;
struct StageInfoDataModel;
struct StageRewardDataModel;
struct StarupGradeDataModel;
struct StrengthenDataModel;
struct TaskDataModel;
struct ThanSizeActivityDataModel;
struct ThanSizeDeckCardDataModel;
struct ThanSizeRewardDataModel;
struct TowerReachRewardDataModel;
struct TowerRewardDataModel;
struct TowerScheduleDataModel;
struct TowerStageDataModel;
struct TransferDataModel;

template <class T>
using RowOf = std::shared_ptr<T>;
template <class T>
using RowsOf = std::vector<T>;
// In the order of the table.
template <class Key, class T>
using MapOf = OrderedMap<Key, T>;

struct BattlePowerBasis;

class GameTables {
public:
    GameTables();
    virtual ~GameTables();
    // The tables of the running game; before there are any, asking raises NullReferenceException.
    static GameTables& Current();

    // While it lives, these tables are Current() on its thread: a server beside the client has its own.
    class InUse {
    public:
        explicit InUse(GameTables& tables);
        ~InUse();
        InUse(const InUse&) = delete;
    };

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

    // What every battle power is computed from; kept.
    const BattlePowerBasis& BattlePower();

    // ---- Monsters.h
    // The stats of a monster. Enemies are stronger or weaker by strength, all others have 1.
    RowOf<OccupationQualityDataModel> SelectMonster(int32_t monsterId, int32_t rarityId, int32_t occupationId,
                                                    int32_t roleLevel, int32_t star, float sizeScale,
                                                    float strength);
    MapOf<std::tuple<int32_t, int32_t>, MonsterLevelDataModel>
    SelectMonsterLevelAll();  // by level and rarity
    // What the step from a level to the next costs; 0 where there is none.
    int32_t ConvertLevelExp(int32_t level, int32_t rarity);
    int32_t ConvertLevelMoney(int32_t level, int32_t rarity);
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
    RowsOf<TransferDataModel> SelectTransfer(int32_t monsterId, int32_t rarityId, int32_t occupationId);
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
    RowsOf<DareRewardDataModel> SelectAllDareReward();
    RowOf<MaterialActiveDataModel> SelectMaterialActive(int32_t activeId);
    RowsOf<MaterialActiveDataModel> SelectAllMaterialActive();

    // ---- Texts.h
    RowOf<InterfaceLanguageDataModel> SelectInterfaceLanguage(int32_t id);
    RowOf<DataLanguageDataModel> SelectDataLanguage(std::string_view id);
    RowsOf<DefaultNameDataModel> SelectDefaultNameAll();
    // Whether players may write it: no part of it is a forbidden word.
    bool SelectDisableText(std::string_view text);
    RowOf<PlayerHeadDataModel> SelectPlayerHeadByMonster(int32_t monsterId, int32_t occupationId,
                                                         int32_t rarityId);
    MapOf<int32_t, PlayerHeadDataModel> SelectPlayerHeadAll();
    MapOf<int32_t, PlayerHeadFrameDataModel> SelectPlayerHeadFrameAll();
    RowsOf<KivoServerDataModel> SelectKivoServerByGroupid(int32_t groupid);
    RowsOf<ServerGroupDataModel> SelectServerGroup();

    // ---- Guilds.h
    RowOf<GuildUpgradeDataModel> SelectGuildUpgrade(int32_t level);
    RowsOf<GuildUpgradeDataModel> SelectAllGuildUpgrade();
    RowOf<GuildDailyExpItemDataModel> SelectGuildDailyExpItem(int32_t weekly);
    RowsOf<GuildHeadDataModel> SelectAllGuildHead();
    RowOf<GuildStageDataModel> SelectGuildStage(int32_t stageId);
    RowsOf<GuildStageDataModel> SelectAllGuildStage();
    RowsOf<GuildScheduleDataModel> SelectGuildSchedule(DateTime time);
    RowOf<GuildScheduleDataModel> SelectGuildSchedule(int32_t battleId);
    RowsOf<GuildRewardDataModel> SelectGuildSendRewardWeekly(int32_t rewardId, int32_t ranking);
    RowsOf<GuildRewardDataModel> SelectGuildSendReward(int32_t rewardId);

    // ---- Dispatches.h
    RowOf<SendProbabilityDataModel> SelectSendProbability(int32_t sendId);
    RowsOf<SendProbabilityDataModel> SelectAllSendProbability();
    RowOf<SendItemDataModel> SelectSendItem(int32_t searchId);
    RowOf<SendCostDataModel> SelectSendCost(int32_t rarityId);
    RowOf<SendSpeedUpCostDataModel> SelectSendSpeedUpCost(int32_t sendId);
    RowOf<SendLimitCostDataModel> SelectSendLimitCost(int32_t sendLimit);
    int32_t SelectSendLimitMax();
    RowOf<SendTimeDiscountDataModel> SelectSendTimeDiscount(int32_t rarityId, int32_t star);
    RowOf<SendFriendIncreaseDataModel> SelectSendFriendIncrease(int32_t gamestage);
    RowOf<SendProbabilityUpDataModel> SelectSendProbabilityUp(int32_t rarityId, int32_t level);

    // ---- Tasks.h
    RowOf<TaskDataModel> SelectTask(int32_t id, int32_t serverId);
    MapOf<int32_t, TaskDataModel> SelectAllTask();
    RowOf<ActiveTaskDataModel> SelectActiveTask(int32_t id, int32_t serverId);
    MapOf<int32_t, ActiveTaskDataModel> SelectAllActiveTask();
    RowOf<AchievementTaskDataModel> SelectAchievementTask(int32_t id, int32_t serverId);
    MapOf<int32_t, AchievementTaskDataModel> SelectAllAchievementTask();
    RowsOf<GrailTaskDataModel> SelectAllGrailTasks();

    // ---- Stages.h
    RowOf<StageInfoDataModel> SelectStageInfo(int32_t stageId);
    RowsOf<StageInfoDataModel> SelectStageInfoByIslandsId(int32_t islandsId);
    std::vector<int32_t> SelectStageInfoIslandsIds();
    RowsOf<GameStageDataModel> SelectGameStage(int32_t stageId);
    RowOf<IslandsDataModel> SelectIslands(int32_t id);
    RowsOf<IslandsDataModel> SelectIslandsByWorldId(int32_t worldid);
    RowsOf<IslandsDataModel> SelectIslandsAll();
    RowsOf<NodeDataModel> SelectNodeByIslandsId(int32_t islandsId);
    RowsOf<StageRewardDataModel> SelectStageRewardByStageId(int32_t stageId);
    RowOf<StageBonusDataModel> SelectStageBonus(int32_t stageId, int32_t stageType);
    RowOf<BurstRewardDataModel> SelectBurstReward(int32_t stageId);
    RowOf<OfflineRewardDataModel> SelectOffLineReward(int32_t stageId);
    RowOf<FriendStageRewardDataModel> SelectFriendStageReward(int32_t stagepoint);
    RowsOf<FriendStageRewardDataModel> SelectAllFriendStageReward();
    RowsOf<StageDialogueDataModel> SelectStageDialogue(int32_t stageId, int32_t triggerType);
    RowOf<HellStageDataModel> SelectHellStage(int32_t stageId);
    std::vector<int32_t> SelectHellStageIslandsIds();
    RowsOf<HellStageEnemyDataModel> SelectHellStageEnemy(int32_t stageId);
    RowOf<NewStageInfoDataModel> SelectNewStageInfo(int32_t stageId);
    RowsOf<NewStageEnemyDataModel> SelectNewStageEnemy(int32_t stageId);
    RowsOf<GameTrainDataModel> SelectGameTrain(int32_t stageId, int32_t teamType);
    RowOf<NewPlayDataModel> SelectNewPlay(int32_t stepId);

    // ---- CollectionBook.h
    RowOf<IllustratedBookArmsDataModel> SelectIllustratedBookArms(int32_t id);
    RowsOf<IllustratedBookArmsDataModel> SelectAllIllustratedBookArms();
    // The tab in which a rarity's group is.
    RowsOf<IllustratedBookArmsDataModel> SelectIllustratedBookArmsByBookId(int32_t illustratedBookRarityId);
    RowOf<IllustratedBookRarityDataModel> SelectIllustratedBookRarity(int32_t id);
    RowsOf<IllustratedBookRarityDataModel> SelectIllustratedBookRarityByBookId(int32_t illustratedBookArmsId);
    RowOf<IllustratedBookOccupationDataModel> SelectIllustratedBookOccupation(int32_t monsterId,
                                                                              int32_t occupationId,
                                                                              int32_t rarityId);
    RowsOf<IllustratedBookOccupationDataModel> SelectIllustratedBookOccupationByBookId(
        int32_t illustratedBookRarityId);
    RowOf<IllustratedBookDataModel> SelectIllustratedBook(int32_t id);
    RowsOf<IllustratedBookDataModel> SelectAllIllustratedBook();

    // ---- Items.h
    RowOf<ItemDataModel> SelectItem(int32_t id);
    RowsOf<ItemExchangeDataModel> SelectItemExchange(int32_t itemId);
    RowOf<CycleItemRewardDataModel> SelectCycleItemReward(int32_t itemId);
    RowsOf<DailyRewardDataModel> SelectDailyReward();
    RowOf<ADRewardDataModel> SelectADReward(int32_t id);

    // ---- Equipment.h
    RowOf<MonsterEquipDataModel> SelectEquipMent(int32_t equipId, int32_t fluxing);
    RowsOf<MonsterEquipDataModel> SelectEquipMent();
    RowsOf<MonsterEquipSuitDataModel> SelectEquipMentSuit();

    // ---- Shop.h
    RowOf<CommodityDataModel> SelectCommodity(int32_t id, int32_t serverId);
    RowsOf<CommodityDataModel> SelectCommodityAll();
    RowOf<DynamicPromotionDataModel> SelectDynamicPromotion(int32_t weekId, int32_t hourId);
    MapOf<int32_t, CachaponDataModel> SelectAllCachapon();
    RowsOf<CachaponElementDataModel> SelectCachaponElementByCachaponId(int32_t cachaponId);
    RowsOf<GiftPackProbabilityDataModel> SelectGiftPackProbability(int32_t itemId);
    RowOf<LuckyBoostDataModel> SelectLuckyBoost(int32_t itemId);

    // ---- Events.h
    RowOf<MainActivityDataModel> SelectMainActivity(int32_t id);
    MapOf<int32_t, MainActivityDataModel> SelectAllMainActivity();
    RowsOf<ActivityDrawDataModel> SelectActivityDraw(int32_t id);
    RowsOf<ActivityShopDataModel> SelectActivityShop(int32_t id);
    RowsOf<RouletteRewardDataModel> SelectRouletteReward();
    RowOf<RichManActivityDataModel> SelectRichManActivity(int32_t id);
    RowOf<RichManMapDataModel> SelectRichManMap(int32_t id, int32_t nodeId);
    RowsOf<RichManMapDataModel> SelectRichManMapAllNode(int32_t id);
    RowOf<RichManRewardDataModel> SelectRichManReward(int32_t id, int32_t cycle);
    RowsOf<RichManRewardDataModel> SelectRichManRewardbyActivityID(int32_t id);
    RowOf<ThanSizeActivityDataModel> SelectThanSizeActivity(int32_t id);
    RowsOf<ThanSizeDeckCardDataModel> SelectThanSizeDeckCard(int32_t id);
    RowsOf<ThanSizeRewardDataModel> SelectThanSizeReward(int32_t id);

protected:
    // Tables that are Current() only while InUse.
    struct Aside {};
    explicit GameTables(Aside);
    // The open database; another one may take its place.
    virtual Zavel::Data::ZVSqlite& Sql() = 0;

private:
    std::string Parameter(std::string_view key);
    int32_t NumberParameter(std::string_view key);
    float RatioParameter(std::string_view key);
    int32_t LevelCost(int32_t level, int32_t rarity, int32_t MonsterLevelDataModel::*cost);

    // What is asked for again and again.
    inline static GameTables* _current = nullptr;
    struct Caches;
    std::unique_ptr<Caches> _caches;
};
