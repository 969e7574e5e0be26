/*
 * Checks the tea cup, which fills with the stages players win, and the boards that rank them. Win
 * clears a stage on the server and then fetches the count, as GrailSystem learns of a victory only
 * by asking. The rewards that follow depend on that count and on the goals in the grailtask table.
 * The last test looks at the slot that pictures such a reward.
 */
#include "economy/ItemSystem.h"
#include "net/packets/ArenaPacket.h"
#include "net/packets/StagePacket.h"
#include "social/ranking/GrailSystem.h"
#include "social/ranking/RankBoardPop.h"
#include "social/ranking/RankCells.h"
#include "tests/app/PanelsFixture.h"

// Nine neighbours and the player, none of whom has brought anything for the tea cup yet.
class RankingTest : public PanelsTest {
protected:
    // The three goals need 1, 2 and 90 victories of the player's own, so after one victory the
    // first is reached and the second is one short. Text 653 is a bare {0}, which leaves just the
    // number put into it.
    void FillMore() override {
        FillNeighbours(9);
        Fill("stageinfo", {"StageId"}, {{1}, {2}});
        Fill("item", {"ItemId", "ItemType"}, {{7210, 6}});
        Fill("lnterfacelanguage", {"Id", "ZHTW", "EN", "JP"}, {{653, "{0}", "{0}", "{0}"}});
        Fill("grailtask",
             {"GrailId", "ServerGoal", "PersonalGoal", "RewardItemId1", "RewardQuantity1", "RewardItemId2",
              "RewardQuantity2"},
             {{1, 1, 1, 101, 7, 901, 1}, {2, 1, 2, 101, 70, 0, 0}, {3, 1, 90, 101, 700, 0, 0}});
    }
    // Waits for the reward first; a count asked for earlier could miss the victory.
    void Win(int stage) {
        Await(StagePacket().SendGetStageReward(1, stage, true, 0, 100, 1, {}));
        Await(System<GrailSystem>().SendGetGrailCountAsync({}));
    }
};

TEST_F(RankingTest, WonBattlesFillTheCup) {
    auto& grails = System<GrailSystem>();
    int before = grails.PersonalCount();
    Win(1);
    EXPECT_EQ(grails.PersonalCount(), before + 1);
    Win(1);
    EXPECT_EQ(grails.PersonalCount(), before + 1) << "a stage is won once";

    int money = User().OwnMoney;
    // Goal 2 needs two victories and there is one. Goal 1 pays 7 and a monster, once; the repeated
    // claim has to change nothing.
    EXPECT_FALSE(Await(grails.SendGetGrailRewardAsync(2)));
    EXPECT_TRUE(Await(grails.SendGetGrailRewardAsync(1)));
    EXPECT_FALSE(Await(grails.SendGetGrailRewardAsync(1)));
    EXPECT_EQ(User().OwnMoney, money + 7);
    EXPECT_EQ(User().UserMonsters.Count(), 1u);
    EXPECT_EQ(grails.RewardHistory(), std::vector{1});
}

TEST_F(RankingTest, EachBoardShowsWhatItHas) {
    Win(1);
    // The arena fails nine times over, and the other boards still have to show their lists.
    server.SetFault({.purpose = int(ArenaPacket::NetSysEvt::Arena_Get_Data), .errorCode = 90003, .times = 9});
    Open<RankBoardPop>();
    // Goal 1 stands at 1/1 and is claimed. When the script comes back to this board, the first
    // cell is goal 2 with 1/2, as the claimed goal has given up its place.
    Do(R"(
        wait ScrollCell_2
        expect ScrollCell_0/personalNumber 1/1
        tap ScrollCell_0/rewardButton
        tap Pop_MessageGetItem/_buttonClose
        wait finishedImage
        tap Pop_RankBoard/652
        wait SelfGlobalSlot/OwnFrame
        wait ScrollCell_0/Name
        expect SelfGlobalSlot/RankNum 100+
        expect SelfGlobalSlot/GameStageNum 1
        expect ScrollCell_0/GameStageNum 52
        tap Pop_RankBoard/652
        wait SelfGlobalSlot
        tap Pop_RankBoard/1019
        wait gone SelfGlobalSlot
        wait gone SelfArenaRankSlot
        tap Pop_RankBoard/655
        tap Pop_Helper/frame/close
        tap Pop_RankBoard/640
        expect ScrollCell_0/personalNumber 1/2
    )");
}

TEST_F(RankingTest, AGoalsRewardLooksLikeWhatItIs) {
    auto& slot = *Await(ZVAddressable::InstantiateAsync("Slot_GrailRewards"))->Get<Slot_GrailRewards>();
    // The mask and the highlight are looked up inside this piece and not in the whole slot.
    SceneObject& piece = *slot.Holder().FindNamed("_equipmentSlot");
    struct {
        const char* name;
        int item;
        std::string ready, later;
    } cases[] = {
        {"a thing", 101, "_itemSlot", "_itemSlot"},
        {"a monster", 901, "_monsterSlot", "_monsterSlot _monsterSlotMaskImage"},
        {"a piece of no suit that is worn", 7210, "_equipmentSlot Highlight", "_equipmentSlot _mask"},
    };
    for (const auto& c : cases)
        for (bool ready : {true, false}) {
            // One slot serves all six rounds, so a part left over from the round before would show
            // up in the comparison.
            slot.SetSlot({c.item, 1}, ready);
            std::string shown;
            for (const char* form : {"_itemSlot", "_monsterSlot", "_monsterSlotMaskImage", "_equipmentSlot"})
                if (slot.Holder().FindNamed(form)->IsActive()) shown += std::string(" ") + form;
            // The suit effect is in none of the expected texts; if it were active, the case would
            // fail. The names are gathered in a fixed order, and the texts above have to keep to
            // it.
            for (const char* part : {"VFX_SuitActive", "_mask", "Highlight"})
                if (piece.FindNamed(part)->IsActive()) shown += std::string(" ") + part;
            EXPECT_EQ(shown, " " + (ready ? c.ready : c.later)) << c.name;
        }
}
