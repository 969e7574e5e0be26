// Who stands where before the fight: the player's stored team, and what the stage, or the opponent, sets
// against it.
#include "battle/BattleKind.h"
#include "battle/flow/BattleManager.h"
#include "battle/flow/TeamMarks.h"
#include "data/MonsterKeys.h"
#include "framework/audio/AudioManager.h"
#include "framework/content/MonoObjectPool.h"
#include "framework/content/ZVAddressable.h"
#include "monsters/MonsterCells.h"
#include "shell/Services.h"
#include "story/guide/GuideSystem.h"

static constexpr int kShowArrival = 1000;          // ms
static constexpr const char* kArrival = "100502";  // a cloud of dust
static constexpr Vec3 kFarAway{1000, 1000, 1000};  // until a model is placed
static const Quat kTurnedRound = Quat::Euler({0, 180, 0});

// Starts loading a model for each monster and returns without waiting; each entry carries the
// handle to await. A monster whose model can't be requested is left out, so the side may be
// shorter than the list given.
template <class PendingList>
static PendingList WithModels(Opponents monsters, const Quat& facing) {
    PendingList side;
    for (auto& [point, monster, equipment] : monsters) {
        ContentHandle<Ref<SceneObject>> model;
        if (ZVAddressable::TryInstantiateAsync(ModelKey(*monster), model, kFarAway, facing))
            side.push_back({model, point, monster, std::move(equipment)});
    }
    return side;
}

// ---------------------------------------------------------------- the player's side

UserDataModel::Team* BattleManager::GetUserMonsterTeam(int teamId) const {
    // The result points into the stored data, so whatever callers write through it changes the
    // stored team itself. It is null when the kind of battle brings its own team but has none now.
    const BattleKind& kind = BattleKind::Now();
    if (kind.team) {
        auto team = kind.team();
        return team ? &team->places : nullptr;
    }
    // Ids 1 to 5 become indexes 0 to 4; any other id, such as 0 or 6, falls back to the first
    // team.
    size_t team = teamId >= 1 && teamId <= 5 ? size_t(teamId - 1) : 0;
    return &(kind.hell ? User().UserHellMonsterTeams : User().UserMosterTeams)[team];
}

BattleManager::PendingList BattleManager::InitializeMonsterPlayer() {
    bool lent = BattleKind::IsTraining() && System<GuideSystem>()->IsBeginnerTrain;
    return lent ? WithModels<PendingList>(LentTeam(), {})
                : GetMainLineTeam(KivoExtension::GetNowTeamId(User()));
}

BattleManager::PendingList BattleManager::GetMainLineTeam(int teamId) {
    PendingList members;
    const auto* team = GetUserMonsterTeam(teamId);
    if (!team) return members;
    for (const auto& [point, sequenceId] : *team) {
        auto* monster = User().UserMonsters.Find(sequenceId);
        ContentHandle<Ref<SceneObject>> model;
        // Left out here, such a monster keeps its entry in the stored team. That is how a place
        // can be taken there while _players has nobody at it, which the methods below have to
        // handle.
        if (!monster || HeldByDispatch(**monster) ||
            !ZVAddressable::TryInstantiateAsync(ModelKey(**monster), model, kFarAway, {}))
            continue;
        members.push_back({model, point, *monster, MonsterEquipment(User(), **monster)});
    }
    return members;
}

Task<> BattleManager::SwitchMainLineTeam(int teamId) {
    Keep<BattleManager> self(*this);
    for (auto& [point, placed] : _players)
        if (placed.Object) Destroy(*placed.Object);
    // Emptied before the wait, so nothing finds the destroyed models while the new ones load.
    _players.clear();
    PendingList members = GetMainLineTeam(teamId);
    // These pointers lead into members, so the skills are requested before members is moved on.
    std::vector<const Pending*> all;
    for (const Pending& member : members) all.push_back(&member);
    BeginLoadSkillAssets(all);
    co_await PlaceAll(std::move(members), PlayerPoint, _players);
}

// Whoever is away on an errand has a place in the team, though nobody stands there.
static void Vacate(const UserDataModel::Team& team, int point, int teamId) {
    // Clears only the monster's battle mark, not the entry. Callers run it before they overwrite
    // the place, since the id is read from there.
    const int* sequenceId = team.Find(point);
    auto* monster = sequenceId ? User().UserMonsters.Find(*sequenceId) : nullptr;
    if (monster) KivoExtension::SetMonsterIsBattle(**monster, teamId, false);
}

// Puts a monster whose model already exists at point. lowPoint is the place an occupant moves to,
// or 0 if there is none. Moving from 2 to 5 with lowPoint 2 sends whoever holds 5 to 2; with 0
// that occupant's model is destroyed and its battle mark cleared. An occupant who is away has no
// model, so only its stored entry moves.
void BattleManager::GoToBattleLayout(int point, int lowPoint, std::shared_ptr<UserMonsterDataModel> monster,
                                     Ref<SceneObject> model) {
    int teamId = KivoExtension::GetNowTeamId(User());
    auto* team = GetUserMonsterTeam(teamId);
    if (!team) return;
    auto there = _players.find(point);
    if (there != _players.end() && lowPoint != 0) {
        if (there->second.Object) there->second.Object->SetWorldPosition(GetPlayerPos(lowPoint));
        (*team)[lowPoint] = there->second.Data->SequenceId;
        // The move empties the entry at point, so SequenceId is read first; the entry is filled
        // anew below.
        _players[lowPoint] = std::move(there->second);
    } else if (there != _players.end()) {
        if (there->second.Object) Destroy(*there->second.Object);
        KivoExtension::SetMonsterIsBattle(*there->second.Data, teamId, false);
    } else if (const int* away = team->Find(point); away && lowPoint != 0) {
        (*team)[lowPoint] = int(*away);
    } else {
        Vacate(*team, point, teamId);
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
    // Whoever is away on an errand makes room first.
    auto away = std::find_if(team->begin(), team->end(),
                             [&](auto& entry) { return !_players.contains(entry.first); });
    // A stored place with nobody in _players is used up before any other: if 3 is stored but empty
    // and 1 is free, the monster goes to 3.
    int point = away != team->end() ? away->first : free.front();
    // The place is taken at once, still without a model, so it counts as filled during the load
    // and BringModel can find the monster by it.
    _players[point] = Placed({}, monster, MonsterEquipment(User(), *monster));
    Vacate(*team, point, teamId);
    KivoExtension::SetMonsterIsBattle(*monster, teamId, true);
    (*team)[point] = monster->SequenceId;
    co_await BringModel(monster);
}

// For one that has its place, instead of the model that stands there.
Task<> BattleManager::BringModel(std::shared_ptr<UserMonsterDataModel> monster) {
    Keep<BattleManager> self(*this);
    // Point 0 is a filler: the real place is looked up after the load, when it may have changed.
    Pending entry{{}, 0, monster, MonsterEquipment(User(), *monster)};
    BeginLoadSkillAssets({&entry});
    if (!ZVAddressable::TryInstantiateAsync(ModelKey(*monster), entry.model, kFarAway, {})) co_return;
    Ref<SceneObject> model = co_await entry.model;
    if (!model) co_return;
    // Meanwhile the player may have taken it off again, or moved it.
    auto now = std::ranges::find_if(_players, [&](auto& placed) { return placed.second.Data == monster; });
    // A model that comes too late belongs to nobody, so it is destroyed here or it would stay at
    // kFarAway.
    if (!Alive() || _fight || now == _players.end()) co_return Destroy(*model);
    if (now->second.Object) Destroy(*now->second.Object);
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
    // Searched by SequenceId in the stored team rather than in _players, so a monster who is away
    // is found as well.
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

// Unlike the overload above, this hands the model to the caller instead of destroying it, so it
// can be set down again with GoToBattleLayout. Both fields stay empty if nobody stands at point;
// monster also does if the stored id is unknown.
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
    auto* team = GetUserMonsterTeam(teamId);
    if (!team) return;
    // Reaches those who have a stored place but don't stand on the field, whom the loop above
    // misses. The team is emptied only afterwards, as Vacate reads its ids.
    for (const auto& [point, sequenceId] : *team) Vacate(*team, point, teamId);
    *team = {};
}

// ---------------------------------------------------------------- the enemies

BattleManager::PendingList BattleManager::InitializeMonsterEnemy() {
    return WithModels<PendingList>(BattleKind::Now().enemies(), kTurnedRound);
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
    // Friends come one at a time, at most as many as points has children. One that can't be loaded
    // is skipped, but its place stays empty and the pause is kept.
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
    // Collected only now: push_back may have moved the entries of arrived, and earlier pointers
    // would dangle.
    std::vector<const Pending*> all;
    for (const Pending& entry : arrived) all.push_back(&entry);
    BeginLoadSkillAssets(all);
    // All friends join together after the last has arrived, and not at all if KivoMainCamera::End
    // has already set BattleEnd.
    if (!KivoCommon::BattleEnd) KivoCommon::CreateSupportMonster(friends);
}
