// The widgets of the battle's screens, from their own screen files.
#include "battle/BattleSetting.h"
#include "battle/screens/BattleBars.h"
#include "battle/screens/BattleValues.h"
#include "battle/screens/BattleWidgets.h"
#include "battle/screens/FriendSupport.h"
#include "battle/skills/KivoSkillManager.h"
#include "data/tables/Modes.h"
#include "engine/ui/Screen.h"
#include "tests/battle/BattleFixture.h"

// Screen puts a widget from the game's content into the scene, and Texts reads back what it shows,
// so the tests compare what a player would see and not the widget's fields.
class BattleScreensTest : public BattleTest {
protected:
    template <class T>
    static T& Screen(const std::string& key) {
        // The clone belongs to the scene, so the reference holds after the return. The template
        // must carry a T, as the result is used without a check.
        return *SceneObject::Clone(Content::Get<ObjectTemplate>(key)->Object()).Get<T>();
    }
    // The texts that show, from left to right and top to bottom.
    static std::string Texts(const Component& widget) {
        std::string texts;
        for (const auto& text : widget.Holder().GetAll<UIText>(false)) texts += text->Text() + " ";
        return texts;
    }
};

TEST_F(BattleScreensTest, ClassesAreCountedAndRookiesOnlyWhereThereAreSome) {
    auto& count = Screen<Slot_OccupationCount>("Slot_OccupationCount");
    // Entry 0 holds the rookies, who get a text in front only if there are some: the first list
    // gives five texts, the second six. Its 4 in entry 5 shows nowhere, and a list that is too
    // short leaves everything empty.
    struct {
        std::vector<int> classes;
        const char* texts;  // rogue, sword, archer, mage, spear
    } cases[] = {
        {{0, 2, 1, 0, 1, 0, 3}, "1 2 1 0 3 "}, {{1, 0, 0, 0, 0, 4, 0}, "1 0 0 0 0 0 "}, {{1, 2}, ""}};
    for (const auto& [classes, texts] : cases) {
        count.SetCount(classes);
        EXPECT_EQ(Texts(count), texts);
    }
    // Unknown classes show as question marks, the rookies' place included, whatever the lists
    // hold.
    count.SetCount({}, {}, true);
    EXPECT_EQ(Texts(count), "? ? ? ? ? ? ");
}

TEST_F(BattleScreensTest, MarksPointAtTheMostFrequentClasses) {
    using List = std::vector<int>;
    // Two classes that share the highest count are both marked, but four that share it leave no
    // mark. Entries 0, 5 and 6 get none in the last case, though each holds 9.
    const std::pair<List, List> cases[] = {
        {{0, 3, 3, 1, 0, 0, 0}, {1, 2}}, {{0, 2, 2, 2, 2, 0, 0}, {}}, {{9, 0, 0, 0, 0, 9, 9}, {}}};
    for (const auto& [enemies, marks] : cases)
        EXPECT_EQ(Slot_OccupationCount::GetOccHintArray(enemies), marks);
}

TEST_F(BattleScreensTest, DevelopersSeeWhatTheFirstFighterCanDo) {
    auto& values = SceneObject::Create("values").Add<BattleValues>();
    KivoRoleObject& enemy = Join(1, {}, Monster(12001, 121201));
    // The second value replaces the first under the same name. The number decides the place: "way"
    // with 1 is set last and still stands above "speed" with 2.
    KivoCommon::SetShowValue(2, "speed", "3");
    KivoCommon::SetShowValue(2, "speed", "4");
    KivoCommon::SetShowValue(1, "way", "far");
    Loop::Step(0.1);
    // Values have been set, but nothing is written while the switch is off.
    EXPECT_EQ(values.Text(), "");

    KivoCommon::_ShowEnemyValues = true;
    Loop::Step(0.1);
    // The switch is static, so it goes back at once; the text written in the step before stays to
    // be read.
    KivoCommon::_ShowEnemyValues = false;
    std::string skill = std::to_string(enemy._RoleSkillManager.at(0)->Skill()._SkillId);
    EXPECT_NE(values.Text().find(skill), std::string::npos);
    EXPECT_TRUE(values.Text().ends_with("way:far\nspeed:4\n"));

    // Nobody is harmed while one watches.
    KivoCommon::_HPReduce = false;
    enemy._SufferControl.HPReduce(5);
    KivoCommon::_HPReduce = true;
    EXPECT_EQ(enemy.HP(), enemy._HPMax);
}

TEST_F(BattleScreensTest, SoulStonesTellWhatTheyDoAtTheirLevel) {
    auto& stone = Screen<Slot_SoulStone_S>("Slot_SoulStone_S");
    stone.SetData_SoulStone(1, 12, Slot_SoulStone_S::Level);
    EXPECT_EQ(Texts(stone), "Lv.12 ");
    stone.SetData_SoulStone(2, 7, Slot_SoulStone_S::Seconds);
    EXPECT_EQ(Texts(stone), "7S ");
    // With 0 as the first argument there is no stone, and the 7 must not show.
    stone.SetData_SoulStone(0, 7, Slot_SoulStone_S::Seconds);
    EXPECT_EQ(Texts(stone), "");
}

// Half the hit points of three bars: the middle one is half empty, and the lowest shows behind it.
TEST_F(BattleScreensTest, BossLosesBarAfterBar) {
    auto& boss = Screen<BossBar>("Slot_BossBar");
    // Three bars of 2,000,000,000 each, in numbers that don't fit into 32 bits. 5,000,000,000 is
    // two and a half bars, so x3 and half full; 3,000,000,000 is one and a half, so x2. Full hit
    // points fill the top bar instead of emptying it, less than none still counts as x1, and the
    // last bar has none behind it.
    struct {
        int64_t hp;
        const char* text;
        float fill;
        bool lower;
    } cases[] = {{6'000'000'000, "x3 ", 1, true},
                 {3'000'000'000, "x2 ", 0.5f, true},
                 {1'000'000'000, "x1 ", 0.5f, false},
                 {5'000'000'000, "x3 ", 0.5f, true},
                 {-5, "x1 ", 0, false}};
    for (const auto& [hp, text, fill, lower] : cases) {
        boss.SetDataBossHpBar(hp, 6'000'000'000);
        EXPECT_EQ(Texts(boss), text);
        EXPECT_NEAR(boss.Holder().FindNamed("_currentBossHpBarLevelImage")->Get<UIImage>()->FillAmount(),
                    fill, 1e-4);
        EXPECT_EQ(boss.Holder().FindNamed("_lowerBossHpBarLevelImage")->ActiveSelf(), lower) << hp;
    }
}

// A screen may leave out the colours of further bars.
TEST_F(BattleScreensTest, BossWithoutFurtherBarsHasOne) {
    auto screen = BuildScreen(R"(group BossBar
    image _lowerBossHpBarLevelImage
    image _currentBossHpBarLevelImage type=Filled
    image _imageBossSVBar
    image _imageBossIcon
    text _currentBossHpBarLevelText
)",
                              "plain", "PlainBar");
    auto& boss = *SceneObject::Clone(screen->Object()).Get<BossBar>();
    // All hit points are in the one bar, so 1 of 4 fills a quarter.
    boss.SetDataBossHpBar(1, 4);
    EXPECT_EQ(boss.Holder().FindNamed("_currentBossHpBarLevelImage")->Get<UIImage>()->FillAmount(), 0.25f);
    EXPECT_EQ(Texts(boss), "") << "there is nothing to count";
}

TEST_F(BattleScreensTest, FriendsDontComeToABattleThatThePlayerHasLeft) {
    BattleSetting::StageType = BattleSetting::Cursade_Multi;
    BattleSetting::StageId = SelectAllDareReward().front().StageId;
    BattleSetting::SupportMonster1 = {{}};
    Screen<FriendSupport>("Slot_FriendSupport").Begin();
    // The second at which the first friend is due; the loop runs ten seconds past it, though no
    // battle was started.
    int due = FriendSupport::Friends()[0].seconds;
    for (int second = 0; second < due + 10; ++second) Loop::Step(1);
    BattleSetting::Forget();
    // Without a friend who is due at all, the empty log would prove nothing.
    EXPECT_GT(due, 0);
    // Battlefield gathers reported errors in the log, so an empty one means that nothing went
    // wrong when the friend was due.
    EXPECT_EQ(log, "");
}
