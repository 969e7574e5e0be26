// The arena: its service and its screens against the real server.
#include "modes/arena/ArenaCells.h"
#include "modes/arena/ArenaSystem.h"
#include "tests/app/PanelsFixture.h"

using testing::ElementsAre, testing::Each, testing::Field, testing::Gt, testing::SizeIs;

class ArenaTest : public PanelsTest {
protected:
    ArenaTest() { Clock::TakeOver(DateTime(2026, 12, 23, 10).Ticks()); }  // a Wednesday
    ~ArenaTest() override { Clock::GiveBack(); }

    ArenaSystem& Arena() { return System<ArenaSystem>(); }
    static std::string TextOf(Component& cell, const char* name) {
        return cell.Holder().FindNamed(name)->Get<UIText>()->Text();
    }
};

TEST_F(ArenaTest, CellsTellPlaceMedalAndTier) {
    auto cell = Await(ZVAddressable::InstantiateAsync("Cell_ArenaRank"))->Get<ScrollCell_ArenaRank>();
    auto shown = [&](const char* name) { return cell->Holder().FindNamed(name)->ActiveSelf(); };
    struct {
        int place;
        const char* text;
        bool medal, tier;
    } cases[] = {{1, "1", true, true},
                 {50, "50", true, true},
                 {51, "51", false, true},
                 {99'999, "", false, false},
                 {999'999, "", false, false}};
    for (auto& c : cases) {
        ArenaRankingDataModel player;
        player.m_UserName = "<b>Mika";
        player.m_Ranking = c.place;
        player.m_Fraction = 1350;
        player.m_Rank = ArenaRank::Silver_4;
        cell->SetScrollCell(player);
        EXPECT_EQ(TextOf(*cell, "_textRanking"), c.text) << c.place;
        EXPECT_EQ(shown("_imageRankingIcon"), c.medal) << c.place;
        EXPECT_EQ(shown("_imageRankIcon"), c.tier) << c.place;
        EXPECT_EQ(shown("_imageRankNumber"), c.tier) << c.place;
        EXPECT_EQ(TextOf(*cell, "_textFraction"), "6211350") << "the label's number, and the points";
    }
}
