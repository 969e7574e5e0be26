// Months of the game in little time: a steady player against the local server, whose clock runs ahead. The
// test sees the first days. With DAYS=120 it goes on for so long, and tells each day how far the player has
// come and each week what has come in and gone out; best in a release build, which takes two seconds a day.
// SEED=2 tries another player's luck. WALLS=30 tells every 30 days how many times as strong the player would
// have to be for the later stages and the nights.
#include "app/FeatureSystems.h"
#include "battle/BattleKind.h"
#include "economy/ItemSystem.h"
#include "engine/content/FolderCatalog.h"
#include "engine/core/Random.h"
#include "home/TaskSystem.h"
#include "modes/altar/AltarSystem.h"
#include "modes/arena/ArenaSystem.h"
#include "net/packets/StagePacket.h"
#include "server/Belongings.h"
#include "shell/FeatureSystem.h"
#include "shell/Services.h"
#include "tests/app/ServicesFixture.h"
#include "tests/months/Fight.h"
#include "tests/months/SteadyPlayer.h"

using namespace testing;

class MonthsTest : public ServicesTest {
protected:
    void SetUp() override {
        Clock::TakeOver(DateTime(2026, 5, 4, 8, 0, 0).Ticks());
        const char* wish = std::getenv("SEED");
        auto seed = uint64_t(wish ? std::atoi(wish) : 1);
        ::Random::Shared().Seed(seed);
        RepeatDraws(seed);
        namespace fs = std::filesystem;
        std::string tables = fs::canonical("/proc/self/exe").parent_path() / "data.db";
        sql.ExecuteReader("ATTACH ? AS game", {}, {tables});
        for (auto* table : Zavel::Data::TableData::All())
            sql.ExecuteReader(Format("INSERT INTO main.\"{0}\" SELECT * FROM game.\"{0}\"", table->TableName),
                              {});
        sql.ExecuteReader("DETACH game", {});
        KivoGameDataController::BeforeQuestions = [rounds = Rounds()](auto& tables) mutable {
            rounds.Show(tables, GameSetting::CurrentTime());
        };
        Content::AddCatalog(std::make_unique<FolderCatalog>("content"));
        GameApplication::Parts.addServices = AddFeatureSystems;
        Begin();
    }
    ~MonthsTest() override {
        Loop::Clear();
        KivoGameDataController::BeforeQuestions = {};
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

static double Mean(const std::vector<SteadyPlayer::Monster>& team, auto value) {
    double sum = 0;
    for (const auto& monster : team) sum += double(value(*monster));
    return sum / double(std::max<size_t>(team.size(), 1));
}

// How far the player has come, and how many of the team's next steps wait for an item.
static void TellDay(int day, const SteadyPlayer& player) {
    auto team = player.Team();
    std::printf(
        "day %3d  stage %3d  night %3d  tower %3d  team of %2d: level %4.1f, steps %4.1f, stars %3.1f  "
        "missing",
        day, User().GameStage(), User().HellGameStage, User().LayerId, int(team.size()),
        Mean(team, [](auto& m) { return m.Level; }),
        Mean(team, [](auto& m) { return m.Strengthens().StrengthenCount(); }),
        Mean(team, [](auto& m) { return m.Star; }));
    for (auto [item, steps] : player.Missing()) std::printf(" %d (%d)", item, steps);
    std::printf("\n");
    std::fflush(stdout);
}

// From where the main line gets steep.
static void TellWalls() {
    constexpr int kSteep = 100;
    auto tell = [](const char* kind, int stage, int type) {
        GameApplication::Instance()->StartBattle(stage, type);
        auto team =
            LineUp(System<MonsterSystem>()->GetUserMonsters(), int(BattleKind::Now().enemies().size()));
        std::printf("%s %d: %.2f\n", kind, stage, StrengthToWin(team));
        std::fflush(stdout);
    };
    for (int stage = kSteep; stage <= Tables().MainLineMaxStage(); ++stage)
        tell("stage", stage, BattleSetting::Main_Line);
    for (int stage = 1; stage <= Tables().HellMainLineMaxStage(); ++stage)
        tell("night", stage, BattleSetting::Hell_Main_Line);
}

// Those that are listed and not yet done, with how far each has come.
static void TellGoals() {
    auto arena = System<ArenaSystem>()->UserArenaRankData;
    std::printf("    arena %d, altars", arena ? arena->m_Fraction : 0);
    for (auto door : AltarSystem::kAltars) std::printf(" %d", System<AltarSystem>()->StoneLevel(door));
    for (auto page :
         {EnumTaskType::Daily, EnumTaskType::Weekly, EnumTaskType::Mainline, EnumTaskType::Achievement})
        for (const auto& task : System<TaskSystem>()->TasksOf(page))
            if (task->Taskstatus == EnumTaskStatus::Running)
                std::printf(", task %d: %d/%d", task->TaskId, task->ConditionProgress,
                            task->ConditionQuantity);
    std::printf("\n");
}

static void TellWeek(const std::map<int, SteadyPlayer::Flow>& flows) {
    for (auto [item, flow] : flows)
        std::printf("    item %d: %+d %+d = %d\n", item, int(flow.in), -int(flow.out),
                    System<ItemSystem>()->GetOwnItemCount(item));
}

TEST_F(MonthsTest, SteadyPlayersGetOnAndSpendWhatTheyFind) {
    constexpr int kMostDaysOnAStage = 7;
    const char *wish = std::getenv("DAYS"), *walls = std::getenv("WALLS");
    int days = wish ? std::atoi(wish) : 7, since = 1;
    std::pair<int, int> come;  // to that stage, and later to that night
    DateTime begin = DateTime::Today();
    SteadyPlayer player;
    std::map<int, SteadyPlayer::Flow> all;
    for (int day = 1; day <= days; ++day) {
        for (int hour : {8, 20}) {
            Clock::SetCalendar((begin + TimeSpan::FromDays(day - 1) + TimeSpan::FromHours(hour)).Ticks());
            LogIn();
            player.Visit();
        }
        auto [stage, night] = std::pair(User().GameStage(), User().HellGameStage);
        if (std::exchange(come, std::pair(stage, night)) != come) since = day;
        EXPECT_TRUE(night > Tables().HellMainLineMaxStage() || day - since < kMostDaysOnAStage)
            << "day " << day << ", stage " << stage << ", night " << night;
        if (day == 1) EXPECT_THAT(stage, AllOf(Gt(30), Lt(75)));
        if (day == 7) EXPECT_THAT(stage, AllOf(Gt(80), Lt(130)));
        if (wish) TellDay(day, player);
        if (walls && day % std::atoi(walls) == 0) TellWalls();
        if (day % 7 != 0 && day != days) continue;
        auto flows = player.TakeFlows();
        if (wish) TellWeek(flows), TellGoals();
        for (auto [item, flow] : flows) all[item].in += flow.in, all[item].out += flow.out;
    }
    // However much such a player does at once, no rule of the server's is in the way.
    for (int refusal : {kBadRequest, kNotOwned, kTeamTooLarge, kNotOpenYet, kTooFast})
        EXPECT_EQ(std::ranges::count(application->Errors, refusal), 0) << refusal;
    // Gold, gems, sunbread, amber, whetstones and spices. Other currencies are saved for dear things.
    for (int item : {101, 201, 401, 501, 5102, 5103, 5104})
        EXPECT_GE(2 * all[item].out, all[item].in) << "item " << item << " piles up";
}
