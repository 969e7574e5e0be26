// Rows asked for again and again. SelectSkill should take at most 3 times a plain hash look-up, and the stats
// of a roster of 1,000 monsters less than 20 ms; their battle power less than 50 ms.
#include <benchmark/benchmark.h>

#include "data/MonsterBattlePower.h"
#include "data/tables/GameTables.h"
#include "data/tables/Monsters.h"
#include "data/tables/Skills.h"

using namespace Zavel::Data;

namespace {

// Ids run from 0 up to these counts and stars from 0 to 5, so a look-up that keeps its remainders
// by the same constants finds a row.
constexpr int kSkills = 2000, kOccupations = 60, kStars = 6;

class Tables : public GameTables {
public:
    // The schemas of all tables come first, since the inserts need their tables. Only three tables
    // get rows here; the others exist but stay empty.
    Tables() {
        sql.Open();
        for (auto* table : TableData::All())
            for (const std::string& statement : table->Schema()) sql.ExecuteReader(statement, {});
        std::vector<ValueList> skills, monsters, occupations;
        for (int id = 0; id < kSkills; ++id) skills.push_back({id, 1});
        sql.BatchInsert_1("skill", {"SkillId", "SkillLevel"}, skills);
        for (int id = 0; id < kOccupations; ++id) {
            monsters.push_back({id, 1});
            // One row for each star, so 60 occupations make 360 rows.
            for (int star = 0; star < kStars; ++star) occupations.push_back({id, 1, star, 1, 1000, 10.5f});
        }
        sql.BatchInsert_1("monsterbase", {"Id", "Type"}, monsters);
        sql.BatchInsert_1("occupationbase", {"Id", "RarityId", "Star", "SizeScale", "HP", "HPGrowing"},
                          occupations);
    }
    ZVSqlite& Sql() override { return sql; }

private:
    // Built after the base class and before the constructor's body: the body may use it, a
    // constructor of GameTables may not.
    ZVSqlite sql{":memory:"};
};

void SelectSkill(benchmark::State& state) {
    Tables tables;
    int id = 0;
    // 577 and 2,000 have no common divisor, so the ids 577, 1154, 1731, 308 and so on pass through
    // all 2,000 before one comes again. The leading :: is needed, as the bare name would find this
    // benchmark itself.
    for (auto _ : state) benchmark::DoNotOptimize(::SelectSkill(id = (id + 577) % kSkills, 1).get());
}
BENCHMARK(SelectSkill);

void PlainHashLookUp(benchmark::State& state) {
    std::unordered_map<std::tuple<int32_t, int32_t>, std::shared_ptr<SkillDataModel>, KeyHash> skills;
    // Each id that the loop asks for is put in with level 1, so find needs no check against end().
    // The ids follow the same stride as in SelectSkill, which keeps the two times comparable.
    for (int id = 0; id < kSkills; ++id) skills[{id, 1}] = std::make_shared<SkillDataModel>();
    int id = 0;
    for (auto _ : state) benchmark::DoNotOptimize(skills.find({id = (id + 577) % kSkills, 1})->second.get());
}
BENCHMARK(PlainHashLookUp);

// The first time, with all that has to be read.
void StatsOfARoster(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        // New tables for each iteration, or the second one would no longer be a first time. The
        // pointer lets them also be destroyed while the timer rests.
        auto tables = std::make_unique<Tables>();
        state.ResumeTiming();
        // The arguments repeat after 300 monsters, the least common multiple of 60 and 100, so a
        // roster of 1,000 holds 300 different ones.
        for (int i = 0; i < 1000; ++i)
            benchmark::DoNotOptimize(
                SelectMonster(i % kOccupations, 1, i * 7 % kOccupations, 1 + i % 100, i % kStars, 1, 1));
        state.PauseTiming();
        tables.reset();
        state.ResumeTiming();
    }
}
// The count is fixed because the library goes by measured time, and the long pauses would not
// count towards it.
BENCHMARK(StatsOfARoster)->Unit(benchmark::kMillisecond)->Iterations(20);

void BattlePowerOfARoster(benchmark::State& state) {
    Tables tables;
    std::vector<ValueList> parameters = {{"Monster.Defender.EnemyATK", "100"},
                                         {"Monster.Defender.DEFOffset", "100"}};
    tables.Sql().BatchInsert_1("clientrparameter", {"Key", "Value"}, parameters);
    OccupationQualityDataModel stats;
    stats.RoleHP = 1000, stats.RoleATK = stats.RoleDEF = 100, stats.RoleAS = stats.RoleAR = 1;
    std::vector<StrengthenDataModel> steps(30);
    // Ids 1 to 30 with the types 101 to 106 in turn, so each type comes five times.
    for (int i = 0; i < 30; ++i)
        steps[i].StrengthenId = i + 1, steps[i].QualityType = 101 + i % 6, steps[i].DataType = 2,
        steps[i].QualityNumber = 0.01f;
    std::vector<SkillDataModel> skills(12);
    for (int i = 0; i < 12; ++i) skills[i].SkillId = i + 1;
    stats.SkillId1 = 1, stats.SkillId2 = 2, stats.SkillId3 = 3, stats.SkillId4 = 4, stats.SkillId5 = 5;
    UserMonsterDataModel monster({1, 1, 1, 1}, stats, steps, skills);
    monster.StrengthenAbilitys(30);
    // One iteration is a whole roster, so the time shown is that of 1,000 calculations.
    for (auto _ : state)
        for (int i = 0; i < 1000; ++i)
            benchmark::DoNotOptimize(MonsterBattlePower::MonsterFullAP(monster, {}));
}
BENCHMARK(BattlePowerOfARoster)->Unit(benchmark::kMillisecond);

}  // namespace
