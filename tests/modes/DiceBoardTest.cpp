// The dice board's page: it shows what the server has decided, also after a battle.
#include "battle/BattleSetting.h"
#include "modes/events/dice_board/RichManActivityPage.h"
#include "tests/modes/EventsFixture.h"

namespace {

// StandAt changes only the server, so it has to come before OpenBoard, whose page then shows what
// it has been told. PieceAt and Finished read the board as it is drawn and not the client's data.
class DiceBoardTest : public EventsFixture {
protected:
    // The game's own board: fights on isles 5, 9, 13, 17 and 21 of 25.
    void FillMore() override {
        EventsFixture::FillMore();
        // The map of the base class goes, so that the 25 isles below are the whole board.
        sql.ExecuteReader("DELETE FROM richmanmap", {});
        for (int node = 1; node <= 25; ++node) {
            // Isles 1 and 25 also leave 1 when divided by 4, so they are ruled out by name: the
            // first is the start, and the last pays like an ordinary isle.
            bool fight = node % 4 == 1 && node > 1 && node < 25;
            Fill("richmanmap", {"Id", "NodeId", "NodeType", "StageId", "RewardItemId1", "RewardQuantity1"},
                 {{1, node,
                   node == 1 ? 1
                   : fight   ? 3
                             : 2,
                   fight ? 5 : 0, fight || node == 1 ? 0 : 101, 100}});
        }
    }
    void StandAt(int count, std::vector<ZVRichManExploreHistory> history = {}) {
        OnServer([&](Player& player) {
            auto& board = player.Part<ZVRR_RichManGetData>();
            board._RichManCount = count, board._MapExploreHistory = history;
        });
    }
    Ref<RichManActivityPage> OpenBoard() {
        Await(RichManActivityPage::Open(1));
        return Panels().GetSceneUI<RichManActivityPage>();
    }
    // The isle under the piece, from 1.
    int PieceAt(RichManActivityPage& page) {
        // The isles are counted in the order in which the page holds them. While the piece is
        // between two of them none is near enough, and the answer is 0.
        Vec3 piece = page.Holder().FindNamed("_piece")->WorldPosition();
        int node = 0;
        for (auto& isle : page.Holder().GetAll<Slot_RichManActivityIsland>()) {
            ++node;
            if ((isle->Holder().WorldPosition() - piece).Length() < 0.01f) return node;
        }
        return 0;
    }
    int Finished(RichManActivityPage& page) {
        int count = 0;
        for (auto& isle : page.Holder().GetAll<Slot_RichManActivityIsland>())
            count += isle->Holder().FindNamed("Finished")->IsActive();
        return count;
    }
};

TEST_F(DiceBoardTest, ThePieceGoesWhereTheServerSays) {
    StandAt(24);
    auto page = OpenBoard();
    // The two taps come to one throw: the dice go from 5 to 4.
    Do("wait gone CycChestsMask\n expect PlayItemCount X5\n tap 60854\n tap 60854\n wait 4.5");
    // From the last but one the next lap is two steps away, whatever is thrown.
    int count = Events().AllRichManCount;
    EXPECT_TRUE(count == 25 || count == 26) << count;
    // Isle 25 has a find to close. Count 26 is isle 1 of the next lap, which pays nothing and so
    // shows no window.
    if (count == 25) Do("tap Pop_MessageGetItem/_buttonClose");
    Do("wait gone CycChestsMask\n expect PlayItemCount X4");
    EXPECT_EQ(PieceAt(*page), count == 25 ? 25 : 1);
    EXPECT_EQ(Finished(*page), 1);
    ExpectAgreement();
}

TEST_F(DiceBoardTest, WithoutDiceItSaysWhenNewOnesCome) {
    auto setDice = [&](int dice) {
        // Only the server's number changes. The page learns of it by asking, as the last step of
        // the test needs.
        OnServer([&](Player& player) { player.Part<ZVRR_RichManGetData>()._RichManDailyQuantity = dice; });
    };
    setDice(0);
    OpenBoard();
    Do("wait gone CycChestsMask\n tap 60854\n expect Pop_MessageText/_contentText 231\n tap 9903");
    Do("wait gone Pop_MessageText");
    setDice(5);  // new ones that the page doesn't know of yet
    Do("tap 60854\n wait 1\n expect PlayItemCount X4");
}

TEST_F(DiceBoardTest, WhoStandsInTheWayIsOfferedUntilSettled) {
    StandAt(5);
    auto page = OpenBoard();
    Do("wait Pop_MessageText");
    // The first answer is refused, so the piece stays at 5 and the question comes again. The
    // second goes through and takes the piece back to isle 4, whose find is shown.
    server.SetFault({.purpose = 24104, .errorCode = kServerFailed});
    Do("tap Pop_MessageText/40105\n wait 1\n wait Pop_MessageText");
    EXPECT_EQ(Events().AllRichManCount, 5);
    Do("tap Pop_MessageText/40105\n wait 1\n tap Pop_MessageGetItem/_buttonClose\n wait gone CycChestsMask");
    EXPECT_EQ(PieceAt(*page), 4);
    EXPECT_EQ(Finished(*page), 2);
}

TEST_F(DiceBoardTest, ABattlesEndIsShownOnceIfItFits) {
    // A victory leads two isles on and a defeat two back, so 5 to 7 and 9 to 7 fit the result.
    // From 5 to 12 doesn't, and the piece is then put at 12 without a walk. A find is shown if the
    // isle reached is the newest in the history; in the second case 7 was known before 5.
    struct {
        const char* name;
        int result, before, now;
        std::vector<ZVRichManExploreHistory> history;
        bool moves, finds;
    } cases[] = {
        {"won", 1, 5, 7, {{5, 1}, {7, 1}}, true, true},
        {"won, onto a known isle", 1, 5, 7, {{7, 1}, {5, 1}}, true, false},
        {"lost", 2, 9, 7, {{9, 1}, {7, 1}}, true, true},
        {"told before the board was drawn elsewhere", 1, 5, 12, {{5, 1}, {12, 1}}, false, false},
    };
    for (auto& c : cases) {
        SCOPED_TRACE(c.name);
        // The server already has the final place; the result and the place before the battle are
        // what the client kept. The page needs both to show the walk.
        StandAt(c.now, c.history);
        Events().RichManBattleResult = c.result;
        Events().savePreRichManCount = c.before;
        auto page = OpenBoard();
        // A newly opened page needs some frames until the piece has been placed; none of these
        // cases starts or ends on isle 1.
        Until([&] { return page->Holder().FindNamed("Index") && PieceAt(*page) > 1; });
        EXPECT_EQ(PieceAt(*page), c.moves ? c.before : c.now);
        if (c.finds) Do("tap Pop_MessageGetItem/_buttonClose");
        Do("wait gone CycChestsMask");
        EXPECT_EQ(PieceAt(*page), c.now);
        EXPECT_EQ(Finished(*page), 2);
        // The result is used up by being shown, so the board opened next won't play the same walk
        // again.
        EXPECT_EQ(Events().RichManBattleResult, 0);
        Panels().CloseUI(*page, true);
    }
}

TEST_F(DiceBoardTest, ChestsOpenOnceTheirLapIsDone) {
    int before = Owned(303);
    // Count 27 is isle 2 of the second lap: 27 less the 25 isles of the first. One lap is done, so
    // the first chest pays and the second doesn't.
    StandAt(27, {{2, 2}});
    OpenBoard();
    Do(R"(
        wait gone CycChestsMask
        tap ChestBtn#2
        expect Pop_MessageGetItem/title 40118
        tap Pop_MessageGetItem/_buttonClose
        tap ChestBtn#1
        expect Pop_MessageGetItem/title 40108
        tap Pop_MessageGetItem/_buttonClose
        wait gone Pop_MessageGetItem
        wait gone ChestVFX
    )");
    EXPECT_EQ(Owned(303), before + 1);
    ExpectAgreement();
}

}  // namespace
