/*
 * Builds a battle's scene in steps and reports how far it has come. SetUp takes the current kind's
 * stage, makes floor, manager and places one after the other, and then lets the manager initialise
 * with that stage. Each finished part raises _progress, which OnUpdate passes on to the loading
 * display.
 */
#include "battle/screens/BattleSceneLauncher.h"

#include "battle/BattleKind.h"
#include "battle/flow/BattleManager.h"
#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"
#include "framework/content/ZVAddressable.h"
#include "framework/ui/UIManager.h"
#include "shell/GameSetting.h"
#include "shell/Services.h"

static constexpr int kPlainFloor = 10100, kPlainMusic = 11001, kPlainTime = 180;

// ---------------------------------------------------------------- the stage

static std::shared_ptr<IStageData> StageOrPlain() {
    // A kind without stage data still gets a battle: the plain row keeps the requested StageId and
    // fills in floor, time and music.
    if (auto stage = BattleKind::Now().stage()) return stage;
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

// Three parts of 0.33 reach only 0.99; the full 1 waits for IsEnd.
void BattleSceneLauncherBase::OnUpdate() { GameSetting::LoadingProgress = IsEnd() ? 1 : _progress; }

static Task<Ref<SceneObject>> Make(std::string key) {
    Ref<SceneObject> made = co_await ZVAddressable::InstantiateAsync(key);
    // Throwing ends SetUp at the part that failed, so later steps needn't check for null.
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
    // The launcher may go away during any wait. It is kept so that Alive() can still be asked
    // afterwards, and nothing more is made once it says no.
    Keep<BattleSceneLauncherBase> self(*this);
    auto stage = StageOrPlain();
    std::string plainFloor = Format("{0}_Floor_Prefab", kPlainFloor),
                floor = Format("{0}_Floor_Prefab", stage->StageObjectId);
    // Asked beforehand, because Make would throw for a floor that doesn't exist.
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
    // The manager gets its places before it initialises with the stage.
    BattleManager::Instance()->SetPoints(*points);
    co_await BattleManager::Instance()->InitializeManagerAsync(stage);
}

Task<> BattleSceneLauncherBase::OpenMainPage() {
    co_await UIManager::Instance()->CreateMainPageAsync(BattleKind::Now().page);
}

COMPONENTS(BattleSceneLauncherBase, BattleLayoutSceneLauncher, BattleSceneLauncher)
