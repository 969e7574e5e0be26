/*
 * Starts battles through the application and checks what each start leaves in the static battle
 * settings. These outlive a start, so the order of the calls matters: a value that one start
 * doesn't write is still there from an earlier one.
 */
#include "battle/BattleSetting.h"
#include "battle/screens/FriendSupport.h"
#include "modes/arena/ArenaData.h"
#include "tests/app/ServicesFixture.h"

using Battle = BattleSetting;

class BattleStartsTest : public ServicesTest {
protected:
    void SetUp() override {
        // Gives stage 12 two friends, who show up at 5 and 10.
        Fill("darereward", {"StageId", "FriendShow1", "FriendShow2"}, {{12, 5, 10}});
        Begin();
    }
};

TEST_F(BattleStartsTest, EachWritesOnlyWhatItsKindNeeds) {
    application->StartArenaBattle({{}}, std::make_shared<ArenaUserDataModel>(), nullptr, {{}, {}});
    EXPECT_EQ(Battle::StageType, Battle::Arena);
    EXPECT_EQ(Battle::EnemyArenaSoulStone.size(), 2u);
    application->StartBattle(12, Battle::Cursade_Multi, 7, 8, "Ann", "Bo", {{}}, {{}, {}});
    EXPECT_EQ(FriendSupport::Friends()[1].name, "Bo");
    EXPECT_EQ(Battle::SupportMonster2.size(), 2u);
    EXPECT_EQ(Battle::EnemyArenaSoulStone.size(), 2u);

    application->StartMagicTowerBattle(1, 2, 3);
    EXPECT_EQ(Battle::FriendName2, "Bo");
    EXPECT_FALSE(FriendSupport::Friends()[1].comes) << "a crusade's friends stay out of the tower";
    // A battle without friends clears theirs, but the tower's layer from the start before stays.
    application->StartBattle(13, Battle::Material, 5);
    EXPECT_TRUE(Battle::FriendName2.empty() && Battle::SupportMonster2.empty());
    EXPECT_EQ(Battle::ActionId, 5);
    EXPECT_EQ(Battle::MagicTowerLayerId, 1);
    EXPECT_EQ(application->Scene, "003_Battle");

    application->StartArenaBattleLayout(nullptr);
    EXPECT_EQ(Battle::StageId, 0);
    EXPECT_TRUE(Battle::EnemyArenaSoulStone.empty());
    EXPECT_EQ(application->Scene, "005_BattleLayout");
}

TEST_F(BattleStartsTest, GuildFightsTheChosenStage) {
    // The second argument counts from 0, so 1 picks stage 12. An index of 3 is past the end, and
    // it throws when the stage is asked for, not at the start.
    application->StartGuildBattle({11, 12, 13}, 1, 5000000000);
    EXPECT_EQ(Battle::GuildBattle.StageId(), 12);
    application->StartGuildBattle({11, 12, 13}, 3, 1);
    EXPECT_THROW(Battle::GuildBattle.StageId(), IndexOutOfRangeException);
}
