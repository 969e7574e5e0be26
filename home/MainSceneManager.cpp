/*
 * Fills the isle with monsters and looks after the scene's cameras and memory. InItManager is to
 * be called once: it takes the cameras and starts two loops, one that tidies up and one that waits
 * for the first guest. The player's monsters and the guests all come through Bring, which loads a
 * model, adds the component for its side and lists it in _players or _enemys. Entries of these
 * lists turn null when a monster goes, so readers have to test them.
 */
#include "home/MainSceneManager.h"

#include "data/MonsterKeys.h"
#include "data/tables/Growth.h"
#include "data/tables/Monsters.h"
#include "engine/core/Random.h"
#include "engine/platform/Memory.h"
#include "framework/content/ZVAddressable.h"
#include "home/HomeMonster.h"
#include "shell/Services.h"

void MainSceneManager::OnCreate() {
    ZVBehaviour::OnCreate();
    // A second manager removes itself with its object, and the first stays in charge.
    if (_instance) return Destroy(Holder());
    _instance = this;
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
    _sceneMainCamera = Camera::Main();
    _vfxCamera = std::move(vfxCamera);
    _monsterRoot = std::move(monsterRoot);
    // Changed tells only of later changes, so the present setting is applied here.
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
        // Follows the unloading, because memory can be given back only once it is free.
        GiveSmallPiecesBack();
    }
}

void MainSceneManager::ShowEffects(const GameSetting::SwitchSetting& setting) {
    // The setting may change before InItManager has brought a camera.
    if (_vfxCamera) _vfxCamera->SetEnabled(setting == GameSetting::SwitchSetting::Open);
}

void MainSceneManager::ClearMonsterModel() {
    if (!_monsterRoot) return;
    for (const auto& model : _monsterRoot->Children()) Destroy(*model);
}

// ---------------------------------------------------------------- who is on the isle

Ref<MainSceneBattle> MainSceneManager::Nearest(const Monsters& monsters, Vec3 place) {
    Ref<MainSceneBattle> nearest;
    auto distance = [&](const Ref<MainSceneBattle>& monster) {
        return (monster->Holder().position - place).Length();
    };
    // Passes over those that are gone, beaten or still walking in. At equal distances the earlier
    // one in the list stays.
    for (const auto& monster : monsters)
        if (monster && monster->HasCome() && monster->Hp() > 0 &&
            (!nearest || distance(monster) < distance(nearest)))
            nearest = monster;
    return nearest;
}

Task<Ref<MainSceneBattle>> MainSceneManager::Bring(std::shared_ptr<UserMonsterDataModel> monster,
                                                   std::string side, Vec3 from, Vec3 place) {
    if (!monster) co_return {};
    auto model = co_await ZVAddressable::InstantiateAsync(ModelKey(*monster), {}, Ref<SceneObject>(Holder()));
    // The manager may have gone while the model was loading.
    if (!model || !Alive()) co_return {};
    bool ours = side == MainSceneBattle::kPlayer;
    model->tag = side;
    MainSceneBattle& fighter = ours ? model->Add<HomeMonster>() : model->Add<MainSceneBattle>();
    fighter.Settle(from, place, *monster);
    Monsters& others = ours ? _players : _enemys;
    // Without this the list would grow with every guest that has come and gone.
    std::erase(others, nullptr);
    others.emplace_back(fighter);
    co_return Ref<MainSceneBattle>(fighter);
}

Task<Ref<MainSceneBattle>> MainSceneManager::CreateMonsterObject(int monsterId, int number) {
    // In front of the cottage; the first stands in the middle.
    static constexpr Vec3 kPlaces[kLawn] = {
        {0, 0, -3.1f}, {-1.25f, 0, -2.3f}, {1.3f, 0, -2.4f}, {-0.7f, 0, -0.9f}, {0.75f, 0, -1.1f}};
    auto* monster = User().UserMonsters.Find(monsterId);
    // A number outside 0 to 4 means the origin. Start and place are the same, so one of the
    // player's own needn't walk.
    Vec3 place = number >= 0 && number < kLawn ? kPlaces[number] : Vec3();
    return Bring(monster ? *monster : nullptr, MainSceneBattle::kPlayer, place, place);
}

Task<Ref<MainSceneBattle>> MainSceneManager::CreateEnemyObject(std::optional<int> side) {
    constexpr int kWild = 1, kCommon = 1, kYoung = 120001;  // a type, a rarity and an occupation
    constexpr float kEdge = 3.6f, kLawnEdge = 2;
    RowsOf<MonsterBaseDataModel> wild = SelectAllMonsterIdMonsterBase();
    std::erase_if(wild, [](const auto& monster) { return monster.Type != kWild; });
    EraseMonstersToCome(wild, User().GameStage(), &MonsterBaseDataModel::Id);
    if (wild.empty()) co_return {};
    Random& chance = Random::Shared();
    int id = wild[size_t(chance.Range(0, int(wild.size())))].Id;
    // Side 0 is the right, any other number the left. A guest from the left walks from x = -3.6 to
    // -2 and keeps its z.
    float right = side.value_or(chance.Range(0, 2)) == 0 ? 1 : -1, z = chance.Range(-1.8f, -0.8f);
    co_return co_await Bring(UserMonsterDataModel::Create({0, id, kCommon, kYoung}, 1, 0, 1),
                             MainSceneBattle::kEnemy, {kEdge * right, 0, z}, {kLawnEdge * right, 0, z});
}

// The first comes when the player has been there for a while, each other one when the last has fallen.
Routine MainSceneManager::InviteEnemies() {
    // Ends once a guest is listed. If none could be brought, for want of a fitting monster or its
    // model, the wait begins again.
    while (_enemys.empty()) {
        co_await WaitSeconds(Random::Shared().Range(25.0f, 60.0f));
        co_await CreateEnemyObject();
    }
}

COMPONENTS(MainSceneManager)
