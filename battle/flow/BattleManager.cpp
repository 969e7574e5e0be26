/*
 * Puts the monsters of both sides on their places, answers questions about their strength and
 * make-up, and hands them over to the fight. SetPoints has to come first, because
 * InitializeManagerAsync reads the groups of places that it stores. That method starts the loading
 * for both sides, then fills the two maps of placed monsters as the models arrive, and the power
 * and the counts are worked out from these maps. StartBattle hides the places and lets
 * KivoMainCamera run the fight, whose outcome comes back through its Decided event. Many steps end
 * after a wait, so they check again whether the manager or the model is still there.
 */
#include "battle/flow/BattleManager.h"

#include "battle/flow/KivoMainCamera.h"
#include "battle/flow/TeamMarks.h"
#include "data/MonsterKeys.h"
#include "data/tables/Skills.h"
#include "engine/core/Format.h"
#include "engine/ui/UIScreen.h"
#include "engine/world/ModelRenderer.h"
#include "engine/world/ParticleEffect.h"
#include "framework/ZVDebugMsg.h"
#include "framework/audio/AudioManager.h"
#include "framework/content/MonoObjectPool.h"
#include "framework/content/ZVAddressable.h"
#include "net/packets/AltarPacket.h"
#include "shell/GameSetting.h"
#include "shell/Services.h"

void BattleManager::OnCreate() {
    ZVBehaviour::OnCreate();
    // A second manager removes its own holder and leaves before it touches the camera or the
    // events, so the first one stays in charge.
    if (_instance) return Destroy(Holder());
    _instance = this;
    _sceneMainCamera = Camera::Main();
    // This has to be stored before CameraZoom overwrites the camera's value. Each later zoom
    // starts from it again, so changes of the screen do not add up.
    if (_sceneMainCamera) _usualView = _sceneMainCamera->fieldOfView;
    CameraZoom();
    UIScreen::Changed().Add(this, &BattleManager::CameraZoom);
    _audioSourceAmbientMusic = InitializeAudioSource(true, AudioManager::AudioMixerGroupMouse());
    SetDataCameraMask();
}

AudioSource& BattleManager::InitializeAudioSource(bool loop, AudioGroup group) {
    auto& source = Holder().Add<AudioSource>();
    source.group = group;
    source.loop = loop;
    return source;
}

// Slim screens see as much from side to side as others.
void BattleManager::CameraZoom() {
    constexpr float kUsual = 16.0f / 9;
    Vec2 screen = UIScreen::Size();
    if (!_sceneMainCamera) return;
    // The ratio is height to width, and the field of view grows through its tangent, not in
    // proportion to the angle. A screen of 1080 by 2400 gives 2.22 / 1.78 = 1.25, so a usual view
    // of 60 degrees becomes about 71.6. Broader screens give less than 1, which is raised to 1 and
    // leaves the view as it was.
    float half = std::tan(_usualView / 2 / kDegrees) * std::max(1.0f, screen.y / screen.x / kUsual);
    _sceneMainCamera->fieldOfView = std::atan(half) * 2 * kDegrees;
}

void BattleManager::SetDataCameraMask() {
    if (!_sceneMainCamera) return;
    // One less than the effects' bit sets the bits of all layers below it. If effects were on
    // layer 8, their bit would be 256 and the world's mask 255. Layers above that of the effects
    // are not drawn in either case.
    constexpr int kEffects = 1 << KivoCommon::kEffectsLayer, kWorld = kEffects - 1;
    bool effects = GameSetting::VFXSwitch == GameSetting::SwitchSetting::Open;
    _sceneMainCamera->cullingMask = effects ? kWorld | kEffects : kWorld;
}

void BattleManager::SetPoints(SceneObject& points) {
    // The order of the children in the scene decides which group is which, so it must not change
    // without this.
    PlayerPoint = &points.Child(0);
    EnemyPoint = &points.Child(1);
    FriendPoint_1 = &points.Child(2);
    FriendPoint_2 = &points.Child(3);
}

Vec3 BattleManager::PlaceIn(const Ref<SceneObject>& points, int point) {
    if (point < 1 || point > points->ChildCount()) {
        ZVDebugMsg::CustomDebugLog(points->Name() + " Count", "yellow");
        return {};
    }
    // Places count from 1 but children from 0. The height is dropped, so whoever is put here
    // stands at y = 0, and a place out of range gives the origin.
    Vec3 place = points->Child(point - 1).WorldPosition();
    return {place.x, 0, place.z};
}

// ---------------------------------------------------------------- what stands on a place

// What whoever wears a whole suit glows with; empty: nothing.
static std::string SuitEffect(const MonsterEquipment& equipment) {
    if (!equipment.suit) return {};
    // The weakest piece decides: pieces with a Fluxing of 5, 3 and 7 glow as 3. Without pieces it
    // counts as 0.
    auto lowest = std::ranges::min_element(equipment.pieces, {}, &MonsterEquipDataModel::Fluxing);
    return equipment.suit->GetSuitVFX(lowest == equipment.pieces.end() ? 0 : lowest->Fluxing).value_or("");
}

BattleManager::Placed::Placed(Ref<SceneObject> model, std::shared_ptr<UserMonsterDataModel> monster,
                              MonsterEquipment equipment)
    : Object(std::move(model)),
      Data(std::move(monster)),
      Equipment(std::move(equipment)),
      FullAP(MonsterBattlePower::MonsterFullAP(*Data, Equipment)),
      Look(Format("{0} {1} {2}", ModelKey(*Data), Data->SizeScale(), SuitEffect(Equipment))) {}

void BattleManager::Placed::UpdateByData(std::shared_ptr<UserMonsterDataModel> monster) {
    // The equipment is worked out before the monster is moved away in the next step. The model is
    // carried over as it is, even if Look has changed, and it is for the caller to compare the
    // two.
    MonsterEquipment worn(User(), *monster);
    *this = Placed(Object, std::move(monster), std::move(worn));
}

void BattleManager::UpdatePlayers() {
    const auto* team = GetUserMonsterTeam(KivoExtension::GetNowTeamId(User()));
    // A monster stays only if the stored team has the same SequenceId on the same place. Without a
    // team all of them go, and their models with them.
    std::erase_if(_players, [team](auto& entry) {
        auto& [point, placed] = entry;
        const int* stored = team ? team->Find(point) : nullptr;
        bool gone = !stored || *stored != placed.Data->SequenceId;
        if (gone && placed.Object) Destroy(*placed.Object);
        return gone;
    });
    for (auto& [point, placed] : _players) {
        // The look is copied because UpdateByData replaces it. If only the power has changed, the
        // looks are equal and the model stays; another size, model key or suit effect calls for a
        // new one.
        std::string before = placed.Look;
        placed.UpdateByData(placed.Data);
        if (placed.Look != before) BringModel(placed.Data);
    }
}

int64_t BattleManager::PowerOf(const Side& side) {
    int64_t power = 0;
    for (const auto& [point, placed] : side) power += placed.FullAP;
    return power;
}

int BattleManager::Count(const Side& side, const std::function<bool(const UserMonsterDataModel&)>& counts) {
    return int(
        std::count_if(side.begin(), side.end(), [&](auto& entry) { return counts(*entry.second.Data); }));
}

int BattleManager::CountOccupation(const Side& side, int type) {
    return Count(side, [&](auto& monster) { return monster.MonsterData.OccupationType == type; });
}

static constexpr int kUR = 3;

int BattleManager::PlayerAllURQuantity() const {
    return Count(_players, [](auto& monster) { return monster.RarityId == kUR; });
}

int BattleManager::PlayerMainBattleURQuantity() const {
    constexpr int kMainBattle = 3;
    return Count(_players, [](auto& monster) {
        return monster.RarityId == kUR && monster.MonsterData.OccupationType == kMainBattle;
    });
}

std::vector<int> BattleManager::PlayerURMonsterId() const {
    std::vector<int> ids;
    // Each id is listed once, in the order of the places, even if several monsters share it.
    for (const auto& [point, placed] : _players)
        if (placed.Data->RarityId == kUR &&
            std::find(ids.begin(), ids.end(), placed.Data->MonsterId) == ids.end())
            ids.push_back(placed.Data->MonsterId);
    return ids;
}

std::vector<int> BattleManager::NoBattlePointId() const {
    std::vector<int> free;
    for (int point = 1; point <= MaxPoint(); ++point)
        if (!_players.contains(point)) free.push_back(point);
    return free;
}

BattleManager::Classes BattleManager::GetDataOccupationCount(const Side& side) {
    Classes classes;
    for (const auto& [point, placed] : side) {
        // An Arms of 0 turns into a huge number as size_t, so this one comparison keeps out values
        // that are too low as well as too high. Such a monster still counts for the mean level:
        // levels 10 and 15 give 12.5. An empty side keeps 0, which avoids a division by zero.
        size_t arms = size_t(placed.Data->Arms() - 1);
        if (arms < classes.count.size()) ++classes.count[arms];
        classes.level += placed.Data->Level;
    }
    if (!side.empty()) classes.level /= double(side.size());
    return classes;
}

// ---------------------------------------------------------------- before the fight

Task<> BattleManager::InitializeManagerAsync(std::shared_ptr<IStageData> stageData) {
    _stageData = std::move(stageData);
    PendingList players = InitializeMonsterPlayer(), enemies = InitializeMonsterEnemy();
    // These pointers lead into the two lists, so they may be used only until the lists are moved
    // into PlaceAll below. The effects begin to load before the first wait, alongside the models.
    std::vector<const Pending*> all;
    for (const PendingList* side : {&players, &enemies})
        for (const Pending& monster : *side) all.push_back(&monster);
    BeginLoadSkillAssets(all);
    InitializeCheckpoint(_checkpointDataAssets, int(enemies.size()));
    InitializePlayerPoint();
    co_await PlaceAll(std::move(players), PlayerPoint, _players);
    co_await PlaceAll(std::move(enemies), EnemyPoint, _enemys);
}

void BattleManager::InitializePlayerPoint() {
    for (int i = 0; i < std::min(MaxPoint(), PlayerPoint->ChildCount()); ++i) {
        SceneObject& place = PlayerPoint->Child(i);
        // With three open places, the indexes 0 to 2, which are places 1 to 3, are marked as open.
        // The tag and the tint are set together, so what the player sees agrees with the tag.
        bool open = i < OpenPoint();
        place.tag = open ? "CanPlay" : "CanNoPlay";
        for (auto& renderer : place.GetAll<ModelRenderer>())
            renderer->tint = open ? _colorOpen : _colorClosed;
    }
}

Task<> BattleManager::PlaceAll(PendingList side, const Ref<SceneObject>& points, Side& placed) {
    Keep<BattleManager> self(*this);
    for (Pending& monster : side) {
        // The models are awaited one after another, and a monster enters the map only once its
        // model is there. After each wait the manager may be gone, so this is checked before its
        // places or maps are used.
        Ref<SceneObject> model = co_await monster.model;
        if (!Alive()) co_return;
        if (!model) continue;  // its file is broken, which the log tells
        model->SetWorldPosition(PlaceIn(points, monster.point));
        float size = monster.monster->SizeScale();
        model->scale = {size, size, size};
        // This gets its own copy of the equipment, so it has to stand before the line that moves
        // the equipment away. Nobody waits for the effect.
        BeginCreateEquipSuitVFX(model, monster.equipment);
        placed[monster.point] = Placed(model, monster.monster, std::move(monster.equipment));
    }
}

// ---------------------------------------------------------------- effects

static std::vector<SkillDataModel> Rows(const std::set<std::pair<int, int>>& skills) {
    std::vector<SkillDataModel> rows;
    for (auto [id, level] : skills)
        if (auto row = SelectSkill(id, level)) rows.push_back(*row);
    return rows;
}

void BattleManager::BeginLoadSkillAssets(const std::vector<const Pending*>& monsters) {
    // A skill counts together with its level, so the same skill at two levels is followed twice,
    // while one that several monsters share is looked up once.
    std::set<std::pair<int, int>> pending, known;
    for (const Pending* entry : monsters) {
        for (const auto& [id, skill] : entry->monster->Skills())
            if (skill.SkillLevel() > 0) pending.emplace(id, skill.SkillLevel());
        if (entry->equipment.suit)
            for (auto& skill : entry->equipment.suit->GetMonsterEquipSkills())
                if (skill.SkillId > 0 && skill.SkillLevel > 0)
                    pending.emplace(skill.SkillId, skill.SkillLevel);
    }
    // Skills that follow others have the level of the first. Chains may lead back to where they began.
    std::set<std::string> effects;
    while (!pending.empty()) {
        std::set<std::pair<int, int>> next;
        for (const SkillDataModel& row : Rows(pending)) {
            for (const std::string& effect : row.GetVFXId()) effects.insert(effect);
            if (row.NextId > 0) next.emplace(row.NextId, row.SkillLevel);
        }
        // The finished pairs must be known before the new ones are sifted, or a skill that leads
        // to itself would go round for ever. If skill 10 at level 3 leads to 11, and 11 back to
        // 10, the second round finds (10, 3) known and the loop ends.
        known.merge(pending);
        std::erase_if(next, [&](auto& skill) { return known.contains(skill); });
        pending = std::move(next);
    }
    for (const char* none : {"", "0"}) effects.erase(none);
    auto places = ZVAddressable::GetResourceLocations<ObjectTemplate>({effects.begin(), effects.end()});
    // The load is only started here. Its handle is kept with the manager, beyond the end of this
    // method.
    _skillEffects.push_back(Content::Load<ObjectTemplate>(places));
}

Task<> BattleManager::BeginCreateEquipSuitVFX(Ref<SceneObject> model, MonsterEquipment equipment) {
    std::string key = SuitEffect(equipment);
    if (key.empty()) co_return;
    auto effect = co_await MonoObjectPool::GetAddressableParticleAsync(key);
    if (!effect) co_return;
    // The model may have gone while the effect loaded, so it is looked at only now. Without a
    // model or a pelvis the effect goes back to the pool under the key it came from.
    Ref<SceneObject> place = model ? KivoCommon::GetTargetChildObject(model, "Dummy_Pelvis") : nullptr;
    if (!place) co_return MonoObjectPool::RecycleAddressableParticle(key, effect);
    // The parent is the whole model and not the pelvis, which only gives the starting position.
    // The effect is shown last, once it is in place.
    effect->Holder().SetParent(model);
    effect->Holder().SetWorldPosition(place->WorldPosition());
    effect->Holder().SetActive(true);
}

// ---------------------------------------------------------------- the fight

void BattleManager::StartBattle() {
    PlayerPoint->SetActive(false);
    EnemyPoint->SetActive(false);
    _fight = Holder().Add<KivoMainCamera>();
    // At once: who closes the game while the winners cheer has won all the same.
    _fight->Decided.Add([this](BattleResultStatus status) { BattleResult(status); });
    // Begin comes after the listener has been added, so no outcome can be missed, however early it
    // is decided.
    _fight->Begin(*this);
}

Task<> BattleManager::BeginPlayBattleMusic() {
    if (!_stageData) co_return;
    GameApplication::Instance()->SwitchMainMusic(Format("{0}_BattleMusic", _stageData->BattleMusic), true);
    auto sound = co_await ZVAddressable::LoadAssetAsync<AudioClip>(
        Format("{0}_AmbientMusic", _stageData->AmbientMusic));
    // The main music has been switched by now, so a stage without an ambient sound still has its
    // battle music.
    if (!Alive() || !sound) co_return;
    _audioSourceAmbientMusic->clip = sound;
    _audioSourceAmbientMusic->Play();
}

void BattleManager::BattleResultPlayOneShot(BattleResultStatus status) {
    _audioSourceAmbientMusic->Stop();
    // Every status other than Victory gets the sound of defeat.
    AudioManager::PlaySoundEffect(status == BattleResultStatus::Victory ? _audioClipVictory
                                                                        : _audioClipFailed);
}

static std::vector<int> Levels(const auto& stones) {
    // The order has to match the list built from the server's answer below, so that an index means
    // the same stone on both sides.
    return {stones.SunstoneLv, stones.CloudstoneLv, stones.WindstoneLv, stones.ThunderstoneLv,
            stones.RainstoneLv};
}

Task<> BattleManager::GetDataSoulStoneLevelAsync() {
    constexpr int kStonesFrom = 200;  // the altars open after this stage
    // The stage data must have been set by InitializeManagerAsync. The enemies get their levels
    // before the early return, so they have them at any stage, while a player at stage 200 or
    // below keeps what was there, at first five zeros.
    EnemysStoneLv = Levels(*_stageData);
    if (User().GameStage() <= kStonesFrom) co_return;
    Ref<BattleManager> self = this;
    co_await AltarPacket().GetSoulStoneList(
        [self](int errorCode, const auto& answer) {
            // The answer may come when the battle's scene is gone, so the manager is checked
            // before it is written to. An error leaves the levels as they were, and if the list
            // has several entries, the last one counts.
            if (!self || errorCode != 0) return;
            for (const auto& stones : answer->_DataList)
                self->PlayersStoneLv = {stones._SunstoneLv, stones._CloudstoneLv, stones._WindstoneLv,
                                        stones._ThunderstoneLv, stones._RainstoneLv};
        },
        true);
}

COMPONENTS(BattleManager)
