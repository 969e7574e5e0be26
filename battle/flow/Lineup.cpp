// Who stands where before the fight: the player's stored team, and what the stage, or the opponent, sets
// against it.
#include "battle/BattleSetting.h"
#include "battle/KivoExtension.h"
#include "battle/flow/BattleManager.h"
#include "data/tables/Equipment.h"
#include "data/tables/Growth.h"
#include "data/tables/Guilds.h"
#include "data/tables/Modes.h"
#include "data/tables/Monsters.h"
#include "data/tables/Stages.h"
#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"
#include "framework/audio/AudioManager.h"
#include "framework/content/MonoObjectPool.h"
#include "framework/content/ZVAddressable.h"
#include "monsters/ModelKey.h"
#include "shell/Services.h"

static constexpr int kShowArrival = 1000;          // ms
static constexpr const char* kArrival = "100502";  // a cloud of dust
static constexpr Vec3 kFarAway{1000, 1000, 1000};  // until a model is placed
static const Quat kTurnedRound = Quat::Euler({0, 180, 0});

// ---------------------------------------------------------------- the player's side

UserDataModel::Team* BattleManager::GetUserMonsterTeam(int teamId) const {
    UserDataModel& user = User();
    size_t team = teamId >= 1 && teamId <= 5 ? size_t(teamId - 1) : 0;
    switch (BattleSetting::StageType) {
        case BattleSetting::Arena:
        case BattleSetting::Arena_Virtual:
            return &user.UserArenaAtkMonsterTeam;
        case BattleSetting::Arena_BattleLayout:
            return &user.UserArenaDefMonsterTeam;
        case BattleSetting::MagicTower:
            return &user.UserMagicTowerMonsterTeam;
        case BattleSetting::Altar: {
            size_t door = size_t(BattleSetting::StageAltarType) - 1;
            return door < user.UserAltarMonsterTeams.size() ? &user.UserAltarMonsterTeams[door] : nullptr;
        }
        case BattleSetting::Hell_Main_Line:
            return &user.UserHellMonsterTeams[team];
        default:
            return &user.UserMosterTeams[team];
    }
}

BattleManager::PendingList BattleManager::InitializeMonsterPlayer() {
    return GetMainLineTeam(KivoExtension::GetNowTeamId(User()));
}

BattleManager::PendingList BattleManager::GetMainLineTeam(int teamId) {
    PendingList members;
    const auto* team = GetUserMonsterTeam(teamId);
    if (!team) return members;
    for (const auto& [point, sequenceId] : *team) {
        auto* monster = User().UserMonsters.Find(sequenceId);
        ContentHandle<Ref<SceneObject>> model;
        if (!monster || !ZVAddressable::TryInstantiateAsync(ModelKey(**monster), model, kFarAway, {}))
            continue;
        members.push_back({model, point, *monster, MonsterEquipment(User(), **monster)});
    }
    return members;
}

Task<> BattleManager::SwitchMainLineTeam(int teamId) {
    Keep<BattleManager> self(*this);
    for (auto& [point, placed] : _players)
        if (placed.Object) Destroy(*placed.Object);
    _players.clear();
    PendingList members = GetMainLineTeam(teamId);
    std::vector<const Pending*> all;
    for (const Pending& member : members) all.push_back(&member);
    BeginLoadSkillAssets(all);
    co_await PlaceAll(std::move(members), PlayerPoint, _players);
}

void BattleManager::GoToBattleLayout(int point, int lowPoint, std::shared_ptr<UserMonsterDataModel> monster,
                                     Ref<SceneObject> model) {
    int teamId = KivoExtension::GetNowTeamId(User());
    auto* team = GetUserMonsterTeam(teamId);
    if (!team) return;
    auto there = _players.find(point);
    if (there != _players.end() && lowPoint != 0) {
        if (there->second.Object) there->second.Object->SetWorldPosition(GetPlayerPos(lowPoint));
        (*team)[lowPoint] = there->second.Data->SequenceId;
        _players[lowPoint] = std::move(there->second);
    } else if (there != _players.end()) {
        if (there->second.Object) Destroy(*there->second.Object);
        KivoExtension::SetMonsterIsBattle(*there->second.Data, teamId, false);
    }
    KivoExtension::SetMonsterIsBattle(*monster, teamId, true);
    (*team)[point] = monster->SequenceId;
    Pending entry{{}, point, monster, MonsterEquipment(User(), *monster)};
    BeginLoadSkillAssets({&entry});
    _players[point] = Placed(model, std::move(monster), std::move(entry.equipment));
    MonoObjectPool::GetAddressableParticleAuto(kArrival, model->WorldPosition(), kShowArrival);
    AudioManager::PlaySoundEffect(_audioClipGoToBattle);
}

Task<> BattleManager::GoToBattleLayoutAsync(std::shared_ptr<UserMonsterDataModel> monster) {
    Keep<BattleManager> self(*this);
    std::vector<int> free = NoBattlePointId();
    int teamId = KivoExtension::GetNowTeamId(User());
    auto* team = GetUserMonsterTeam(teamId);
    if (free.empty() || !team) co_return;
    int point = free.front();
    Pending entry{{}, point, monster, MonsterEquipment(User(), *monster)};
    _players[point] = Placed({}, monster, entry.equipment);
    KivoExtension::SetMonsterIsBattle(*monster, teamId, true);
    (*team)[point] = monster->SequenceId;
    Vec3 place = GetPlayerPos(point);
    BeginLoadSkillAssets({&entry});
    if (!ZVAddressable::TryInstantiateAsync(ModelKey(*monster), entry.model, place, {})) co_return;
    Ref<SceneObject> model = co_await entry.model;
    if (!model) co_return;
    // Meanwhile the player may have taken it off again, or moved it.
    auto now = std::find_if(_players.begin(), _players.end(), [&](auto& placed) {
        return placed.second.Data == monster && !placed.second.Object;
    });
    if (!Alive() || now == _players.end()) co_return Destroy(*model);
    now->second.Object = model;
    model->SetWorldPosition(GetPlayerPos(now->first));
    model->scale = Vec3{1, 1, 1} * monster->SizeScale();
    MonoObjectPool::GetAddressableParticleAuto(kArrival, model->WorldPosition(), kShowArrival);
    BeginCreateEquipSuitVFX(model, entry.equipment);
}

void BattleManager::GoAwayBattleLayout(UserMonsterDataModel& monster) {
    int teamId = KivoExtension::GetNowTeamId(User());
    KivoExtension::SetMonsterIsBattle(monster, teamId, false);
    auto* team = GetUserMonsterTeam(teamId);
    if (!team) return;
    auto entry = std::find_if(team->begin(), team->end(),
                              [&](auto& entry) { return entry.second == monster.SequenceId; });
    if (entry == team->end()) return;
    int point = entry->first;
    if (auto placed = _players.find(point); placed != _players.end()) {
        if (placed->second.Object) Destroy(*placed->second.Object);
        _players.erase(placed);
    }
    team->Remove(point);
}

BattleManager::Lifted BattleManager::GoAwayBattleLayout(int point) {
    Lifted lifted;
    auto placed = _players.find(point);
    if (placed == _players.end()) return lifted;
    lifted.model = placed->second.Object;
    _players.erase(placed);
    int teamId = KivoExtension::GetNowTeamId(User());
    auto* team = GetUserMonsterTeam(teamId);
    const int* sequenceId = team ? team->Find(point) : nullptr;
    if (!sequenceId) return lifted;
    if (auto* monster = User().UserMonsters.Find(*sequenceId)) {
        lifted.monster = *monster;
        KivoExtension::SetMonsterIsBattle(**monster, teamId, false);
    }
    team->Remove(point);
    return lifted;
}

void BattleManager::GoAwayAllBattleLayout() {
    int teamId = KivoExtension::GetNowTeamId(User());
    for (auto& [point, placed] : _players) {
        KivoExtension::SetMonsterIsBattle(*placed.Data, teamId, false);
        if (placed.Object) Destroy(*placed.Object);
    }
    _players.clear();
    if (auto* team = GetUserMonsterTeam(teamId)) *team = {};
}

// ---------------------------------------------------------------- the enemies

// The first stages are easier than their numbers.
static float HPFactor() {
    if (BattleSetting::StageType != BattleSetting::Main_Line) return 1;
    return BattleSetting::StageId <= 4 ? 0.2f : BattleSetting::StageId == 5 ? 0.5f : 1;
}

// A monster of the tables at the given strength; none, with a note, when they have no such stats.
static std::shared_ptr<UserMonsterDataModel> MakeMonster(int monsterId, int rarityId, int occupationId,
                                                         int level, int star, float sizeScale,
                                                         float strength) {
    auto data = SelectMonster(monsterId, rarityId, occupationId, level, star, sizeScale, strength);
    if (!data) {
        ZVDebugMsg::CustomDebugLog(
            Format("資料庫無該資料 MonsterId:{0}, OccupationId:{1}, RarityId:{2}, Star:{3}, "
                   "Level:{4}, SizeScale:{5}",
                   monsterId, occupationId, rarityId, star, level, sizeScale),
            "white");
        return nullptr;
    }
    data->RoleHP = std::llrint(float(data->RoleHP) * HPFactor());
    auto monster = std::make_shared<UserMonsterDataModel>(
        MonsterKey{0, data->MonsterId, data->RarityId, data->OccupationId}, *data,
        SelectStrengthen(data->OccupationId, data->RarityId), FirstLevelSkills(*data));
    monster->MandatorySelectSkill();
    return monster;
}

template <class Rows>
static void ForEachEnemy(const Rows& rows, const std::function<void(const IEnemyData&)>& add) {
    for (const auto& row : rows) add(row);
}

static void ForEachEnemy(const std::function<void(const IEnemyData&)>& add) {
    int stage = BattleSetting::StageId;
    switch (BattleSetting::StageType) {
        case BattleSetting::MagicTower:
            return ForEachEnemy(SelectTowerStagetByLayerId(BattleSetting::MagicTowerLayerId), add);
        case BattleSetting::Altar:
            return ForEachEnemy(SelectAltarStage(BattleSetting::AltarId), add);
        case BattleSetting::Daily_Challenge:
            return ForEachEnemy(SelectDailyChallengeEnemyByStageId(BattleSetting::DailyChallenge.StageId),
                                add);
        case BattleSetting::Guild:
            if (auto boss = SelectGuildStage(BattleSetting::GuildBattle.StageId())) add(*boss);
            return;
        case BattleSetting::Hell_Main_Line:
            return ForEachEnemy(SelectHellStageEnemy(stage), add);
        case BattleSetting::Activity_RichMan:
            return ForEachEnemy(SelectNewStageEnemy(BattleSetting::RichManActivity.StageId), add);
        default:
            if (constexpr int kTraining = 5;
                BattleSetting::StageType == BattleSetting::Main_Line && stage <= kTraining)
                return ForEachEnemy(SelectGameTrain(stage, 1), add);
            return ForEachEnemy(SelectGameStage(stage), add);
    }
}

BattleManager::PendingList BattleManager::InitializeMonsterEnemy() {
    PendingList side;
    if (BattleSetting::StageType == BattleSetting::Arena)
        AddArenaEnemies(side);
    else
        ForEachEnemy([&](const IEnemyData& enemy) { AddEnemy(side, enemy); });
    return side;
}

void BattleManager::AddEnemy(PendingList& side, const IEnemyData& enemy) {
    auto monster = MakeMonster(enemy.MonsterId, enemy.RarityId, enemy.OccupationId, enemy.Level, enemy.Star,
                               enemy.SizeScale, enemy.TargetPower < 1 ? enemy.Strength : 1);
    if (!monster) return;
    monster->StrengthenAbilitys(enemy.StrengthCount);
    ContentHandle<Ref<SceneObject>> model;
    if (!ZVAddressable::TryInstantiateAsync(ModelKey(*monster), model, kFarAway, kTurnedRound)) return;
    MonsterEquipment equipment(enemy);
    if (enemy.TargetPower > 0)
        monster->Magnification = MonsterBattlePower::ConvertMonsterAP(*monster, equipment, enemy.TargetPower)
                                     .value_or(monster->Magnification);
    side.push_back({model, enemy.SetPoint, monster, std::move(equipment)});
}

static MonsterEquipment WornPieces(const std::vector<ZVEnemyEquipList>& pieces) {
    std::vector<MonsterEquipDataModel> rows;
    for (const auto& piece : pieces) {
        if (piece._EquipId == 0) continue;
        if (auto row = SelectEquipMent(piece._EquipId, piece._EquipFluxing))
            rows.push_back(*row);
        else
            ZVDebugMsg::CustomDebugLog(Format("關卡敵人資料表，無該編號資料，Id:{0}、EquipIdFluxing:{1}",
                                              piece._EquipId, piece._EquipFluxing),
                                       "yellow");
    }
    return MonsterEquipment(std::move(rows));
}

void BattleManager::AddArenaEnemies(PendingList& side) {
    for (const ZVSoulStoneList& stones : BattleSetting::EnemyArenaSoulStone) {
        _stageData->SunstoneLv = stones._SunstoneLv;
        _stageData->CloudstoneLv = stones._CloudstoneLv;
        _stageData->WindstoneLv = stones._WindstoneLv;
        _stageData->ThunderstoneLv = stones._ThunderstoneLv;
        _stageData->RainstoneLv = stones._RainstoneLv;
    }
    for (const ZVArenaEnemyMonsterTeamList& enemy : BattleSetting::EnemyArenaMonsters) {
        auto monster = MakeMonster(enemy._MonsterId, enemy._RarityId, enemy._OccupationId, enemy._RoleLevel,
                                   enemy._Star, enemy._Scale, 1);
        if (!monster) continue;
        monster->SelectSkill(enemy._VocationSkillId);
        monster->StrengthenAbilitys(enemy._Strength);
        ContentHandle<Ref<SceneObject>> model;
        if (!ZVAddressable::TryInstantiateAsync(ModelKey(*monster), model, kFarAway, kTurnedRound)) continue;
        side.push_back({model, enemy._PointId, monster, WornPieces(enemy._EquipList)});
    }
}

// ---------------------------------------------------------------- friends

Task<> BattleManager::BeginCreateSupportMonster(int friendIndex) {
    constexpr int kBetween = 200;  // ms
    Keep<BattleManager> self(*this);
    auto monsters = friendIndex == 1 ? BattleSetting::SupportMonster1 : BattleSetting::SupportMonster2;
    Ref<SceneObject> points = friendIndex == 1 ? FriendPoint_1 : FriendPoint_2;
    Quat facing = Quat::Euler({0, friendIndex == 1 ? 60.0f : -60.0f, 0});
    std::vector<FighterEntry> friends;
    std::vector<Pending> arrived;
    for (size_t i = 0; i < monsters.size() && int(i) < points->ChildCount(); ++i) {
        const SimpleMonsterData& support = monsters[i];
        auto monster = MakeMonster(support.MonsterId, support.RarityId, support.OccupationId, support.Level,
                                   support.Star, support.ScaleSize, 1);
        Pending entry{{}, int(i) + 1, monster, {}};
        if (monster && ZVAddressable::TryInstantiateAsync(ModelKey(*monster), entry.model,
                                                          PlaceIn(points, entry.point), facing)) {
            monster->StrengthenAbilitys(support.Strength);
            entry.equipment = WornPieces(support.EquipDatas);
            Ref<SceneObject> model = co_await entry.model;
            if (!Alive()) co_return;
            if (model) {
                model->scale = Vec3{1, 1, 1} * monster->SizeScale();
                MonoObjectPool::GetAddressableParticleAuto(kArrival, model->WorldPosition(), kShowArrival);
                friends.push_back({model, monster, entry.equipment});
                arrived.push_back(std::move(entry));
            }
        }
        co_await Delay(kBetween);
        if (!Alive()) co_return;
    }
    std::vector<const Pending*> all;
    for (const Pending& entry : arrived) all.push_back(&entry);
    BeginLoadSkillAssets(all);
    if (!KivoCommon::BattleEnd) KivoCommon::CreateSupportMonster(friends);
}
