// What the modes declare about their battles.
#include "battle/BattleKind.h"
#include "battle/flow/BattleManager.h"
#include "battle/screens/BattleResultUIPage.h"
#include "story/guide/GuideSystem.h"
#include "tests/app/PanelsFixture.h"

using Battle = BattleSetting;

// The tests set the static battle settings and the player's progress, and WaysOn then reads the
// buttons that the result page offers for them.
class BattleKinds : public PanelsTest {
protected:
    // Both main lines end at stage 20 here; the cases around the stages 19 to 21 below rely on
    // that.
    void FillMore() override {
        Fill("clientrparameter", {"Key", "Value"},
             {{"MainLineMaxStage", "20"}, {"HellMainLineMaxStage", "20"}});
    }
    // StageType is static and outlives the fixture, so it is put back for the tests that follow.
    ~BattleKinds() override { Battle::StageType = Battle::Main_Line; }

    // The texts of the buttons that the result page has for it.
    static std::string WaysOn(bool won) {
        // The kind comes from BattleSetting::StageType, so that has to be set before the call. The
        // page is opened and closed each time, so no button is left over from the previous case.
        auto page = Await(Panels().OpenPageAsync<BattleResultUIPage>());
        BattleKind::Now().waysOn(*page, won);
        std::string ways;
        // The bottom row is read before the middle one, and a space follows each text. The
        // expected strings below depend on both, down to their last space.
        for (const char* row : {"_groupButtonBotttom", "_groupButtonMid"})
            for (const auto& text : page->Holder().FindNamed(row)->GetAll<UIText>(false))
                ways += text->Text() + " ";
        Panels().CloseUI(*page, true);
        return ways;
    }
};

TEST(BattleKind, ThereIsOneForEachBattle) {
    // Walks over the values of the enum from the first to the last, both included, so a new battle
    // between them is checked without a change here.
    for (int type = Battle::Main_Line; type <= Battle::Activity_RichMan; ++type)
        EXPECT_NO_THROW(BattleKind::Of(Battle::BattleType(type))) << type;
}

// Otherwise whoever writes to the server wins as many of them as it can answer.
TEST(BattleKind, VictoriesOfAllTakeTimeOnTheServer) {
    // Kinds whose request is 0 are passed over.
    for (int type = Battle::Main_Line; type <= Battle::Activity_RichMan; ++type)
        if (int purpose = BattleKind::Of(Battle::BattleType(type)).report.request) {
            auto* operation = FindServerOperation(purpose);
            // Stops the test here, since the next line reads through the pointer.
            ASSERT_TRUE(operation) << type;
            EXPECT_EQ(operation->rules.pace, Pace::Battles) << type << ": declare it as BattleBehind(stage)";
        }
}

TEST_F(BattleKinds, EachLeadsOnItsOwnWay) {
    System<GuideSystem>().IsBeginnerTrain = false;
    User().SetGameStage(8);
    User().HellGameStage = 8;
    Battle::StageId = 7;
    // What many of the defeats below end with: the ways to grow stronger.
    const std::string stronger = "1604 801 1354 ";
    struct {
        Battle::BattleType battle;
        std::string won, lost;
    } cases[] = {
        {Battle::Main_Line, "1602 1609 1603 ", "1602 531 " + stronger},
        {Battle::Main_Line_Hard, "1602 1609 ", "1602 1609 531 " + stronger},
        {Battle::Hell_Main_Line, "1602 1609 1603 ", "1602 531 " + stronger},
        {Battle::Material, "1605 ", "1602 " + stronger},
        {Battle::Cursade, "290 ", "290 531 " + stronger},
        {Battle::Arena, "1606 ", "1606 " + stronger},
        {Battle::MagicTower, "1602 423 424 ", "423 531 " + stronger},
        {Battle::Altar, "2575 ", "2575 "},
        {Battle::Daily_Challenge, "60200 ", "60200 531 " + stronger},
        {Battle::Guild, "1780 ", "1780 "},
        {Battle::Activity_RichMan, "40106 ", "40106 "},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.battle);
        Battle::StageType = c.battle;
        EXPECT_EQ(WaysOn(true), c.won);
        EXPECT_EQ(WaysOn(false), c.lost);
    }
}

TEST_F(BattleKinds, AnIsleLeadsToTheNextAndTheLastOneToTheStorysEnd) {
    System<GuideSystem>().IsBeginnerTrain = false;
    // The stage that was won and the player's progress are set apart. Stage 10 ends an isle and
    // offers a single way, 19 offers the usual three, and 20 is the last. In the row with 9999 the
    // stage lies beyond the last one while the progress stays at 21.
    struct {
        Battle::BattleType battle;
        int won, next;
        std::string ways;
    } cases[] = {{Battle::Main_Line, 10, 11, "1607 "},
                 {Battle::Main_Line, 19, 20, "1602 1609 1603 "},
                 {Battle::Main_Line, 20, 21, "1609 "},
                 {Battle::Main_Line, 9999, 21, "1602 1609 "},
                 {Battle::Hell_Main_Line, 10, 11, "1607 "},
                 {Battle::Hell_Main_Line, 19, 20, "1602 1609 1603 "},
                 {Battle::Hell_Main_Line, 20, 21, "1602 1609 "}};
    for (const auto& c : cases) {
        User().SetGameStage(c.next);
        User().HellGameStage = c.next;
        Battle::StageType = c.battle;
        Battle::StageId = c.won;
        EXPECT_EQ(WaysOn(true), c.ways) << c.battle << ", stage " << c.won;
    }
}

// The limit that keeps a stage's bonus: a giant that still stands takes nothing from it.
TEST_F(BattleKinds, OnlyADefeatLiftsTheLimitOfGrowth) {
    using Switch = GameSetting::SwitchSetting;
    // The result is what the page is opened with, its outcome first; isLimited tells whether the
    // switch must still be open afterwards.
    struct {
        Battle::BattleType battle;
        ValueList result;
        bool isLimited;
    } cases[] = {{Battle::Main_Line, {"Failed"}, false},
                 {Battle::Guild, {"GuildFailed", 1, 100, 5, 20}, true}};
    User().SetGameStage(12);
    SceneObject::Create("battle").Add<BattleManager>();
    for (const auto& c : cases) {
        // Opened again for each case, because the defeat in the first one closes it.
        GameSetting::POWERSwitch = Switch::Open;
        Battle::StageType = c.battle;
        Await(BattleResultUIPage::Open(c.result));
        EXPECT_EQ(GameSetting::POWERSwitch == Switch::Open, c.isLimited) << c.battle;
    }
}
