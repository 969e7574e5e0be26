/*
 * Plays the battle that BattleKind::Now() describes by stepping the simulation in a tight loop.
 * LineUp picks the fighters, Armed gives them points and equipment, and FightOut puts both sides
 * on the field and steps until one is gone or the time is up. StrengthToWin and FightMemory::Fight
 * are built on FightOut, the first repeating it at changing strengths, the second leaving it out
 * where an earlier result already answers. The fighters stand in KivoCommon's shared state, so
 * fights can't overlap, and a battle must have been started beforehand.
 */
#include "tests/months/Fight.h"

#include <cmath>

#include "battle/BattleKind.h"
#include "battle/fighters/KivoCommon.h"
#include "battle/flow/LineupQuota.h"
#include "data/tables/Modes.h"
#include "engine/core/Number.h"
#include "modes/altar/AltarSystem.h"
#include "shell/Services.h"
#include "tests/battle/Battlefield.h"

static int64_t PowerOf(const UserMonsterDataModel& monster) {
    return MonsterBattlePower::MonsterFullAP(monster, MonsterEquipment(User(), monster));
}

// Goes from the strongest to the weakest and takes whoever still fits. One that doesn't fit is
// passed over without ending the search, so a weaker monster of another type can still join. The
// result stays strongest first, and Armed numbers the points in that order.
MonsterList LineUp(MonsterList monsters, int enemies) {
    enum { kGeneral = 1, kSpecial, kPartner };
    LineupQuota quota;
    quota.InitializeCheckpoint(Content::Get<CheckpointDataAssets>("Lineup"), enemies);
    if (const auto& exclude = BattleKind::Now().exclude) exclude(monsters);
    std::erase_if(monsters, [](auto& m) { return m->SendType == UserMonsterDataModel::IsSend; });
    // Powers are worked out once beforehand, because the sort calls its projection again for each
    // comparison.
    std::map<const UserMonsterDataModel*, int64_t> power;
    for (const auto& monster : monsters) power[monster.get()] = PowerOf(*monster);
    std::ranges::stable_sort(monsters, std::greater(), [&](auto& monster) { return power[monster.get()]; });
    std::map<int, int> joined;
    MonsterList team;
    for (const auto& monster : monsters) {
        int type = monster->MonsterData.OccupationType, others = joined[kGeneral] + joined[kSpecial];
        // If general and special share 4 places, three generals and one special fill them: the
        // next of either type is passed over, while a partner is still measured against its own
        // quota.
        bool fits = quota.IsAllTogether() ? std::ssize(team) < quota.AllCommonMaxQuantity()
                    : type == kPartner    ? joined[kPartner] < quota.MainBattleOccupationMaxQuantity()
                    : quota.IsGeneralAndSpecialTogether()
                        ? others < quota.GeneralAndSpecialCommonMaxQuantity()
                        : joined[type] < (type == kSpecial ? quota.SpecialOccupationMaxQuantity()
                                                           : quota.GeneralOccupationMaxQuantity());
        if (!fits || std::ssize(team) >= quota.OpenPoint()) continue;
        ++joined[type];
        team.push_back(monster);
    }
    return team;
}

// The places of both sides, in their order.
static const std::vector<Vec3>& Places(int side) {
    // Read once and kept as plain coordinates, so the cloned object can go at once and clearing
    // the scene between fights does no harm.
    static const auto places = [] {
        std::array<std::vector<Vec3>, 2> read;
        SceneObject& points = SceneObject::Clone(Content::Get<ObjectTemplate>("BattlePoint")->Object());
        for (size_t side : {0, 1})
            for (const auto& place : points.Child(int(side)).Children())
                read[side].push_back({place->WorldPosition().x, 0, place->WorldPosition().z});
        Destroy(points);
        return read;
    }();
    return places.at(size_t(side));
}

static void Join(int side, const Opponents& team, double strength) {
    for (const auto& [point, monster, equipment] : team) {
        const auto& places = Places(side);
        // Points count from 1 and wrap round when there are more fighters than places: with 6
        // places, point 7 stands where point 1 does.
        auto& model = Battlefield::BareModel(places.at(size_t(point - 1) % places.size()));
        float size = monster->SizeScale();
        model.scale = {size, size, size};
        auto fighter =
            side == 0 ? KivoCommon::CreateRoleObject(*monster) : KivoCommon::CreateArenaEnemyObject(*monster);
        // The strength asked for counts for side 0; side 1 takes its factor from the monster's own
        // Magnification.
        KivoCommon::Register(std::move(fighter), {model, monster, equipment}, "fighter", point,
                             side == 0 ? strength : monster->Magnification);
    }
}

static int64_t PowerOf(const Opponents& team) {
    int64_t power = 0;
    for (const auto& [point, monster, equipment] : team)
        power += MonsterBattlePower::MonsterFullAP(*monster, equipment);
    return power;
}

// Soul stones help each side every half minute.
static void UseStones(int side, const std::array<int, 5>& levels) {
    // The index plus one is the stone's type, and level 0 means there is no stone. The fallen get
    // none.
    for (size_t i = 0; i < levels.size(); ++i)
        if (auto stone = levels[i] > 0 ? KivoCommon::SearchSoulStone(int(i) + 1, levels[i]) : nullptr)
            for (auto& fighter : KivoCommon::Fighters(side))
                if (fighter->HP() > 0) fighter->AddSoulStone(stone.get());
}

// With `strength`, the team has so many times its life, attack and defence.
static BattleResultStatus FightOut(const Opponents& ours, const Opponents& theirs, double strength = 1) {
    constexpr float kStonesEvery = 30;
    KivoCommon::StartSet();
    KivoCommon::_Tempo = 1;
    KivoCommon::_SkillAuto = true;
    // One floor is as good as another, and finding the ways on it takes longer than a fight.
    static Ref<SceneObject> floor;
    // The scene is cleared after each fight, and the floor has to outlive that to be used again.
    if (!floor) (floor = Battlefield::Model("10101_Floor_Prefab"))->KeepAcrossScenes();
    Join(0, ours, strength);
    Join(1, theirs, 1);
    auto stage = BattleKind::Now().stage();
    // Both arrays must hold the stones in order of type, as UseStones reads them by index; `own`
    // is therefore filled at type - 1.
    std::array<int, 5> own{}, enemies{stage->SunstoneLv, stage->CloudstoneLv, stage->WindstoneLv,
                                      stage->ThunderstoneLv, stage->RainstoneLv};
    for (auto type : AltarSystem::kAltars) own[size_t(type - 1)] = System<AltarSystem>()->StoneLevel(type);

    float time = 0, stones = 0;
    while (time < float(stage->TimeLimit) && KivoCommon::PalyerQuantity() > 0 &&
           KivoCommon::EnemyQuantity() > 0) {
        Battlefield::Steps(1);
        time += KivoCommon::kStepTime;
        stones += KivoCommon::kStepTime;
        // Counts simulated time, so the first stones come after half a minute and not at the
        // start.
        if (stones < kStonesEvery) continue;
        stones = 0;
        UseStones(0, own);
        UseStones(1, enemies);
    }
    // The enemies are looked at first: if both sides lose their last fighter in the same step, it
    // is a victory.
    auto status = KivoCommon::EnemyQuantity() == 0    ? BattleResultStatus::Victory
                  : KivoCommon::PalyerQuantity() == 0 ? BattleResultStatus::Failed
                                                      : BattleResultStatus::TimeOver;
    KivoCommon::StartSet();
    Loop::ClearScene();
    return status;
}

static Opponents Armed(const MonsterList& team) {
    Opponents armed;
    for (const auto& monster : team)
        armed.push_back({int(armed.size()) + 1, monster, MonsterEquipment(User(), *monster)});
    return armed;
}

// Halves the range between a losing and a winning strength by ratio. The first try is sqrt(0.25 *
// 4) = 1; a victory there makes the next one sqrt(0.25 * 1) = 0.5. Seven steps narrow the ratio of
// 16 to about 1.02. Luck differs from fight to fight, so the geometric mean of three searches is
// returned. It can't leave the range from 0.25 to 4, so a value close to 4 may stand for more.
double StrengthToWin(const MonsterList& team) {
    constexpr int kFights = 3, kSteps = 7;
    Opponents ours = Armed(team), theirs = BattleKind::Now().enemies();
    double product = 1;
    for (int fight = 0; fight < kFights; ++fight) {
        double loses = 0.25, wins = 4;
        for (int step = 0; step < kSteps; ++step) {
            double middle = std::sqrt(loses * wins);
            (FightOut(ours, theirs, middle) == BattleResultStatus::Victory ? wins : loses) = middle;
        }
        product *= std::sqrt(loses * wins);
    }
    return std::pow(product, 1.0 / kFights);
}

void FightMemory::HopeAgain() {
    // Victories stay known, so battles already won are still not fought again.
    for (auto& [battle, known] : _known) known.lost = 0;
}

BattleEnd FightMemory::Fight(const MonsterList& team, int tries) {
    constexpr double kStronger = 1.02;
    Opponents ours = Armed(team), theirs = BattleKind::Now().enemies();
    int64_t power = PowerOf(ours), enemyPower = PowerOf(theirs);
    // The enemies' power is part of the key, so the same battle with other enemies starts with
    // nothing known.
    auto& known = _known[{BattleSetting::StageType, BattleKind::Now().name(), enemyPower}];
    auto status = BattleResultStatus::Victory;
    // After a defeat with power 1000, a team of 1010 fails unfought and one of 1030 fights. A
    // fresh entry has lost 0 and won INT64_MAX, which leads to a real fight.
    if (double(power) < double(known.lost) * kStronger) {
        status = BattleResultStatus::Failed;
    } else if (power < known.won) {
        // At least one fight takes place, whatever `tries` is; with 3 there are up to three,
        // ending at the first victory.
        do status = FightOut(ours, theirs);
        while (status != BattleResultStatus::Victory && --tries > 0);
        (status == BattleResultStatus::Victory ? known.won : known.lost) = power;
    }
    return {status, Narrow(power), Narrow(enemyPower)};
}
