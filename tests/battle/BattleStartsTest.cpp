#include "battle/BattleSetting.h"
#include "tests/app/ServicesFixture.h"

using Battle = BattleSetting;

class BattleStartsTest : public ServicesTest {
protected:
    void SetUp() override { Begin(); }
};

TEST_F(BattleStartsTest, NoneMeetsWhatAnotherWasFor) {
    application->StartArenaBattle({{}}, nullptr, nullptr, {{}, {}});
    EXPECT_EQ(Battle::StageType, Battle::Arena);
    EXPECT_EQ(Battle::EnemyArenaSoulStone.size(), 2u);
    application->StartBattle(12, Battle::Cursade_Multi, 7, 8, "Ann", "Bo", {{}}, {{}, {}});
    EXPECT_EQ(Battle::FriendName2, "Bo");
    EXPECT_EQ(Battle::SupportMonster2.size(), 2u);
    EXPECT_TRUE(Battle::EnemyArenaMonsters.empty() && Battle::EnemyArenaSoulStone.empty());

    application->StartMagicTowerBattle(1, 2, 3);
    EXPECT_TRUE(Battle::FriendName2.empty() && Battle::SupportMonster2.empty());
    EXPECT_EQ(Battle::StageId, 0);
    application->StartBattle(13, Battle::Material, 5);
    EXPECT_EQ(Battle::ActionId, 5);
    EXPECT_EQ(Battle::MagicTowerLayerId, 0);
    EXPECT_EQ(application->Scene, "003_Battle");

    application->StartArenaBattleLayout(nullptr);
    EXPECT_EQ(Battle::StageId, 0);
    EXPECT_EQ(application->Scene, "005_BattleLayout");
}

TEST_F(BattleStartsTest, GuildFightsTheChosenStage) {
    application->StartGuildBattle({11, 12, 13}, 1, 5000000000);
    EXPECT_EQ(Battle::GuildBattle.StageId(), 12);
    application->StartGuildBattle({11, 12, 13}, 3, 1);
    EXPECT_THROW(Battle::GuildBattle.StageId(), IndexOutOfRangeException);
}
