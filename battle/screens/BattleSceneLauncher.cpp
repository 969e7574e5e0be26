#include "battle/screens/BattleSceneLauncher.h"

#include "battle/BattleSetting.h"
#include "battle/flow/BattleManager.h"
#include "battle/screens/BattleLayoutMainPage.h"
#include "battle/screens/BattleMainPage.h"
#include "data/tables/Guilds.h"
#include "data/tables/Modes.h"
#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"
#include "framework/content/ZVAddressable.h"
#include "framework/ui/UIManager.h"
#include "modes/arena/ArenaData.h"
#include "shell/GameSetting.h"
#include "shell/Services.h"

static constexpr int kPlainFloor = 10100, kPlainMusic = 11001, kPlainTime = 180;

// ---------------------------------------------------------------- the stage

template <class Row>
static std::shared_ptr<IStageData> Stage(const std::shared_ptr<Row>& row) {
    return row ? std::make_shared<Row>(*row) : nullptr;
}

// The first tier of the player's league: all its players fight on the same floor.
static int ArenaLeague() {
    int tier = BattleSetting::UesrArenaRank ? int(BattleSetting::UesrArenaRank->m_Rank) : 0;
    return tier >= 1 && tier <= 20 ? (tier - 1) / 5 * 5 + 1 : 0;
}

static std::shared_ptr<IStageData> FindStage() {
    switch (BattleSetting::StageType) {
        case BattleSetting::Arena:
        case BattleSetting::Arena_Virtual:
        case BattleSetting::Arena_BattleLayout: {
            auto enemy = SelectArenaEnemyinfo(ArenaLeague());
            return enemy ? Stage(SelectStageInfo(enemy->StageId)) : nullptr;
        }
        case BattleSetting::MagicTower:
            return Stage(
                SelectTowerReward(BattleSetting::MagicTowerLayerId, BattleSetting::MagicTowerRewardId));
        case BattleSetting::Altar:
            return Stage(SelectAltarReward(BattleSetting::AltarId));
        case BattleSetting::Daily_Challenge:
            return Stage(SelectDailyChallengeStage(BattleSetting::DailyChallenge.StageId));
        case BattleSetting::Guild:
            return Stage(SelectGuildStage(BattleSetting::GuildBattle.StageId()));
        case BattleSetting::Hell_Main_Line:
            return Stage(SelectHellStage(BattleSetting::StageId));
        case BattleSetting::Activity_RichMan:
            return Stage(SelectNewStageInfo(BattleSetting::RichManActivity.StageId));
        default:
            return Stage(SelectStageInfo(BattleSetting::StageId));
    }
}

static std::shared_ptr<IStageData> StageOrPlain() {
    if (auto stage = FindStage()) return stage;
    ZVDebugMsg::CustomDebugLog("關卡數據異常", "yellow");
    auto plain = std::make_shared<IStageData>();
    plain->StageId = BattleSetting::StageId;
    plain->StageObjectId = kPlainFloor;
    plain->TimeLimit = kPlainTime;
    plain->BattleMusic = kPlainMusic;
    return plain;
}

// ---------------------------------------------------------------- the scene

void BattleSceneLauncherBase::OnCreate() {
    SceneLauncher::OnCreate();
    Launch();
}

void BattleSceneLauncherBase::OnUpdate() { GameSetting::LoadingProgress = IsEnd() ? 1 : _progress; }

static Task<Ref<SceneObject>> Make(std::string key) {
    Ref<SceneObject> made = co_await ZVAddressable::InstantiateAsync(key);
    if (!made) throw NullReferenceException(key);
    co_return made;
}

// What lies behind the floor. The battle needn't wait for it.
static Task<> HangSky(int floor) {
    auto sky = co_await ZVAddressable::LoadAssetAsync<Sprite>(Format("{0}_Floor_Sky", floor));
    if (auto camera = Camera::Main(); camera && sky) camera->backdrop = sky->texture;
}

Task<> BattleSceneLauncherBase::SetUp() {
    constexpr float kPart = 0.33f;
    Keep<BattleSceneLauncherBase> self(*this);
    auto stage = StageOrPlain();
    std::string plainFloor = Format("{0}_Floor_Prefab", kPlainFloor),
                floor = Format("{0}_Floor_Prefab", stage->StageObjectId);
    if (ZVAddressable::GetResourceLocations<ObjectTemplate>({floor}).empty()) floor = plainFloor;
    HangSky(stage->StageObjectId);
    co_await Make(floor);
    if (!Alive()) co_return;
    _progress = kPart;
    co_await Make("BattleManager");
    if (!Alive()) co_return;
    _progress = 2 * kPart;
    Ref<SceneObject> points = co_await Make("BattlePoint");
    if (!Alive()) co_return;
    _progress = 3 * kPart;
    BattleManager::Instance()->SetPoints(*points);
    co_await BattleManager::Instance()->InitializeManagerAsync(stage);
}

Task<> BattleSceneLauncher::OpenMainPage() {
    co_await UIManager::Instance()->CreateMainPageAsync<BattleMainPage>();
}

Task<> BattleLayoutSceneLauncher::OpenMainPage() {
    co_await UIManager::Instance()->CreateMainPageAsync<BattleLayoutMainPage>();
}

COMPONENTS(BattleSceneLauncherBase, BattleLayoutSceneLauncher, BattleSceneLauncher)
