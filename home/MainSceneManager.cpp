#include "home/MainSceneManager.h"

#include "data/MonsterKeys.h"
#include "data/tables/Growth.h"
#include "data/tables/Monsters.h"
#include "engine/core/Random.h"
#include "engine/platform/Memory.h"
#include "framework/content/ZVAddressable.h"
#include "framework/ui/UIManager.h"
#include "home/MainMainPage.h"
#include "shell/Services.h"

void MainSceneManager::OnCreate() {
    ZVBehaviour::OnCreate();
    if (_instance) return Destroy(Holder());
    _instance = this;
    _sceneMainCamera = Camera::Main();
}

void MainSceneManager::OnEnable() {
    ZVBehaviour::OnEnable();
    GameSetting::VFXSwitch.Changed.Add(this, &MainSceneManager::ShowEffects);
}
void MainSceneManager::OnDisable() {
    GameSetting::VFXSwitch.Changed.Remove(this, &MainSceneManager::ShowEffects);
    ZVBehaviour::OnDisable();
}

void MainSceneManager::InItManager(Ref<Camera> vfxCamera, Ref<SceneObject> monsterRoot) {
    _vfxCamera = std::move(vfxCamera);
    _monsterRoot = std::move(monsterRoot);
    ShowEffects(GameSetting::VFXSwitch);
    StartRoutine(InviteEnemies());
    StartRoutine(TidyUp());
}

// Players may stay in this scene for hours, and what each page has loaded would stay as long.
Routine MainSceneManager::TidyUp() {
    for (;;) {
        co_await WaitSeconds(20);
        Content::UnloadUnused();
        co_await WaitSeconds(1);
        GiveSmallPiecesBack();
    }
}

void MainSceneManager::ShowEffects(const GameSetting::SwitchSetting& setting) {
    if (_vfxCamera) _vfxCamera->SetEnabled(setting == GameSetting::SwitchSetting::Open);
}

void MainSceneManager::ClearMonsterModel() {
    if (!_monsterRoot) return;
    for (const auto& model : _monsterRoot->Children()) Destroy(*model);
}

// ---------------------------------------------------------------- strangers on the isle

Ref<MainSceneBattle> MainSceneManager::Nearest(const Monsters& monsters, Vec3 place) {
    Ref<MainSceneBattle> nearest;
    auto distance = [&](const Ref<MainSceneBattle>& monster) {
        return (monster->Holder().position - place).Length();
    };
    for (const auto& monster : monsters)
        if (monster && (!nearest || distance(monster) < distance(nearest))) nearest = monster;
    return nearest;
}

// Only while the player is there to see them.
Routine MainSceneManager::InviteEnemies() {
    for (;;) {
        co_await WaitSeconds(Random::Shared().Range(25.0f, 60.0f));
        if (_enemys.empty() && UIManager::Instance()->GetSceneUI<MainMainPage>())
            co_await CreateEnemyObject();
    }
}

Task<Ref<MainSceneBattle>> MainSceneManager::CreateEnemyObject() {
    constexpr int kWild = 1, kYoung = 120001;  // a type and an occupation
    RowsOf<MonsterBaseDataModel> wild = SelectAllMonsterIdMonsterBase();
    std::erase_if(wild, [](const auto& monster) { return monster.Type != kWild; });
    EraseMonstersToCome(wild, User().GameStage(), &MonsterBaseDataModel::Id);
    if (wild.empty()) co_return {};
    Random& chance = Random::Shared();
    int id = wild[size_t(chance.Range(0, int(wild.size())))].Id;
    float side = chance.Range(0, 2) ? 1.0f : -1.0f;
    auto model = co_await ZVAddressable::InstantiateAsync(ModelKey(id, kYoung));
    if (!model || !Alive()) co_return {};
    MainSceneBattle::Place(*model, {3.6f * side, 0, chance.Range(-2.0f, -0.8f)});
    auto& enemy = model->Add<WildMonster>();
    _enemys.emplace_back(enemy);
    co_return Ref<MainSceneBattle>(enemy);
}

void MainSceneManager::AddPlayer(MainSceneBattle& monster) {
    std::erase(_players, nullptr);
    _players.emplace_back(monster);
}

COMPONENTS(MainSceneManager)
