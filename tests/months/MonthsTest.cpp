// Months of the game in little time: a steady player against the local server, whose clock runs ahead. The test
// sees the first weeks. DAYS=150 ./test months tells how it goes on, day by day.
#include "app/FeatureSystems.h"
#include "data/MonsterBattlePower.h"
#include "economy/ItemSystem.h"
#include "engine/content/FolderCatalog.h"
#include "engine/core/Random.h"
#include "net/packets/StagePacket.h"
#include "shell/FeatureSystem.h"
#include "tests/app/ServicesFixture.h"
#include "tests/months/SteadyPlayer.h"

class MonthsTest : public ServicesTest {
protected:
    void SetUp() override {
        Clock::TakeOver(DateTime(2026, 5, 4, 8, 0, 0).Ticks());
        ::Random::Shared().Seed(1);
        namespace fs = std::filesystem;
        std::string tables = fs::canonical("/proc/self/exe").parent_path() / "data.db";
        sql.ExecuteReader("ATTACH ? AS game", {}, {tables});
        for (auto* table : Zavel::Data::TableData::All())
            sql.ExecuteReader(
                Format("INSERT INTO main.\"{0}\" SELECT * FROM game.\"{0}\"", table->TableName), {});
        sql.ExecuteReader("DETACH game", {});
        Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
        GameApplication::Parts.addServices = AddFeatureSystems;
        Begin();
    }
    ~MonthsTest() override {
        Loop::Clear();
        Content::Clear();
        Clock::GiveBack();
    }

    // As the client does it before the home page opens.
    void LogIn() {
        auto account = AccountSystem::StoredAccount(1).value();
        Finish(System<AccountSystem>().SendLoginPacket(account.UserId, account.Password, 1, {}));
        application->BeginSession();
        std::vector<LoginLoad> loads;
        for (const auto& service : application->Systems())
            if (auto* feature = dynamic_cast<FeatureSystem*>(service.Get()))
                for (LoginLoad& load : feature->LoginLoads()) loads.push_back(std::move(load));
        std::ranges::stable_sort(loads, {}, &LoginLoad::place);
        for (const LoginLoad& load : loads) Finish(load.send());
        Finish(StagePacket().SendGetStageHardRecord([](int, const auto& answer) {
            User().GameStage_Hard = ColumnOf(answer->_DataList, &ZVStageList::_StageId);
        }));
    }
};

// What the player has by then, and what has come in and gone out of each item in the week.
static void Tell(int day, SteadyPlayer& player) {
    int64_t level = 0, steps = 0, stars = 0;
    auto team = player.Team();
    for (const auto& monster : team) {
        level += monster->Level;
        steps += monster->Strengthens().StrengthenCount();
        stars += monster->Star;
    }
    auto mean = [&](int64_t sum) { return double(sum) / double(std::max<size_t>(team.size(), 1)); };
    std::printf("day %3d  stage %3d  tower %3d  hell %3d  team of %2d: level %4.1f, steps %4.1f, stars %3.1f  fights %3d  lost %2d  missing",
                day, User().GameStage(), User().LayerId, User().HellGameStage, int(team.size()), mean(level), mean(steps), mean(stars),
                std::exchange(player.Fights, 0), std::exchange(player.Lost, 0));
    for (auto [item, monsters] : player.Missing()) std::printf(" %d (%d)", item, monsters);
    std::printf("\n");
    if (day % 7 == 0) {
        for (const auto& m : team)
            std::printf("    %d-%d r%d l%d/%d s%d n%d e%zu", m->MonsterId, m->OccupationId, m->RarityId, m->Level, m->LevelUpMax(),
                        m->Star, m->Strengthens().StrengthenCount(), MonsterEquipment(User(), *m).pieces.size());
        std::printf("\n");
        for (auto [item, flow] : player.TakeFlows())
            std::printf("    %d: +%lld -%lld = %d\n", item, (long long)flow.in, (long long)flow.out,
                        ::System<ItemSystem>()->GetOwnItemCount(item));
    }
    std::fflush(stdout);
}

TEST_F(MonthsTest, SteadyPlayersGetOn) {
    const char* wish = std::getenv("DAYS");
    int days = wish ? std::atoi(wish) : 21;
    DateTime begin = DateTime::Today();
    SteadyPlayer player;
    for (int day = 1; day <= days; ++day) {
        for (int hour : {8, 20}) {
            Clock::SetCalendar((begin + TimeSpan::FromDays(day - 1) + TimeSpan::FromHours(hour)).Ticks());
            LogIn();
            player.Visit();
        }
        if (wish) Tell(day, player);
        if (wish) {
            std::map<int, int> errors;
            for (int e : std::exchange(application->Errors, {})) ++errors[e];
            for (auto [e, n] : errors) std::printf("    error %d: %d\n", e, n);
        }
    }
}
