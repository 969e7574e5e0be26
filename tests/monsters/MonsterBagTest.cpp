/*
 * Tests how monsters leave the bag, their teams or their levels, and how the bag gets more room,
 * with a client talking to a test server. The fixture fills the price tables, loads the player's
 * data and sorts the monsters' ids by rarity. Tests then act through scripted taps or by sending
 * packets themselves, and several read the client's state twice, once after the answer and once
 * after a full reload. The expected amounts follow from the rows filled here and from starting
 * stocks such as 300 diamond balls and 5000 soul gold.
 */
#include "economy/ItemSystem.h"
#include "monsters/EquipSystem.h"
#include "monsters/MonsterSystem.h"
#include "monsters/MonsterTeamSystem.h"
#include "monsters/MonsterUIPage.h"
#include "tests/app/PanelsFixture.h"

namespace {

// Three partners in the first team, and two wild monsters that nobody needs.
class MonsterBag : public PanelsTest {
protected:
    void FillMore() override {
        // Rows with PayType 0 cost nothing and give 10 of item 401 for a monster; those with
        // PayType 2 cost 120 of item 201 and give 50. The last row prices a new beginning from
        // level 3, and its 999 lies far above what those levels cost, so a refund that followed
        // the table alone would show.
        Fill("monsterdecomposel",
             {"Level", "RarityId", "Star", "PayType", "NeedItem", "NeedQuantity", "ItemId1", "Quantity1"},
             {{1, 1, 0, 0, 0, 0, 401, 10},
              {10, 1, 0, 0, 0, 0, 401, 10},
              {1, 1, 0, 2, 201, 120, 401, 50},
              {10, 1, 0, 2, 201, 120, 401, 50},
              {3, 2, 0, 3, 201, 50, 101, 999}});
        // A row's Quantity1 is the price in soul gold and Quantity2 the price in diamond balls for
        // reaching that size. 99999 is more gold than the player owns, so the step to 60 has to be
        // paid in diamond balls, and 60 is the limit because no row follows it.
        Fill("monsterbackpackexpansion", {"BackpackQuantity", "Quantity1", "Quantity2"},
             {{50, 0, 0}, {55, 1500, 10}, {60, 99999, 10}});
        FillGrowth();
    }
    void SetUp() override {
        PanelsTest::SetUp();
        Load();
        // Ids are kept rather than the monsters themselves, so that they can be looked up again
        // after a reload.
        for (const auto& [id, monster] : User().UserMonsters)
            (monster->RarityId == 1 ? wild : partners).push_back(id);
    }
    void Load() {
        Await(items().SendGetItemListPacket({}, false));
        Await(monsters().SendGetMonsterListPacket({}, false));
        Await(System<EquipSystem>().SendAllGetMonsterEquipListPacket({}, false));
        Await(monsters().SendGetStrengthenList({}, false));
        Await(System<MonsterTeamSystem>().SendMonsterTeamListPacket({}, false));
    }
    // What the client has made of the answers is what the server has.
    template <class Check>
    void AsAnsweredAndAsLoaded(Check check) {
        check("as answered");
        Load();
        check("as loaded");
    }
    static void OpenBag() { Await(Panels().OpenPageAsync<MonsterUIPage>()); }
    // Reads the monsters from the client's data, so it has to run while they are still there,
    // before the sale is answered.
    Farewell Of(const std::vector<int>& ids, int payType) {
        Farewell farewell(payType);
        for (int id : ids) {
            const auto& m = *monsters().GetMonsterBySequenceId(id);
            farewell.Add(m.Level, m.RarityId, m.Star, m.OccupationId, m.Strengthens().StrengthenCount());
        }
        return farewell;
    }
    ItemSystem& items() { return System<ItemSystem>(); }
    MonsterSystem& monsters() { return System<MonsterSystem>(); }
    std::vector<int> wild, partners;
};

}  // namespace

TEST_F(MonsterBag, PickedMonstersLeaveForWhatIsPaid) {
    OpenBag();
    // Cell 0 holds a partner that is in a team, so tapping it leaves the counts at 0. Tapping cell
    // 4 twice drops a wild monster and chooses it again, which leaves two. The free offer is then
    // 2 x 10 = 20, until the toggle switches to the paid one.
    Do(R"(tap "702"
          tap _loopScrollMonster/ScrollCell_0
          expect _textSelectMonsterCount "1251：N   0 /R   0 /UR   0 "
          tap _buttonSelectAllN
          expect _textSelectMonsterCount "1251：N   2 /R   0 /UR   0 "
          tap _loopScrollMonster/ScrollCell_4
          tap _loopScrollMonster/ScrollCell_4
          tap _buttonConfirmConvert
          wait Pop_MonsterConvert/"20"
          tap _toggleDiamondBallConvert
          expect Pop_MonsterConvert/_textConsumeQuantity 120
          tap Pop_MonsterConvert/_buttonConfirm
          expect Pop_MessageGetItem/_contentText 749
          wait gone Pop_MonsterConvert
          expect bag/amount 3/50)");
    // Two monsters at 50 each bring 100 experience, while the 120 diamond balls are taken once for
    // both.
    AsAnsweredAndAsLoaded([&](const char* when) {
        EXPECT_EQ(User().UserMonsters.Count(), 3u) << when;
        EXPECT_EQ(items().GetOwnItemCount(kDiamondBalls), 300 - 120) << when;
        EXPECT_EQ(items().GetOwnItemCount(kMonsterExperience), 2000 + 100) << when;
    });
}

TEST_F(MonsterBag, AllOfTheLowestRarityAreChosenOnce) {
    OpenBag();
    auto canChoose = [] {
        auto page = Panels().GetSceneUI<MonsterUIPage>();
        return page->Holder().FindNamed("_buttonSelectAllN")->Get<UIButton>()->Interactable();
    };
    Do("tap \"702\"\n tap _loopScrollMonster/ScrollCell_4");
    EXPECT_TRUE(canChoose());
    // With all chosen and one dropped again, the button stays off. Changing to another tab and
    // back is what makes it usable again.
    Do("tap _buttonSelectAllN\n tap _loopScrollMonster/ScrollCell_4");
    EXPECT_FALSE(canChoose());
    Do("tap \"115\"\n tap \"702\"");
    EXPECT_TRUE(canChoose());
}

TEST_F(MonsterBag, WhoIsNeededStays) {
    Await(monsters().SendMonsterMyFavouritePacket(wild[0], 1, {}));
    // A team member, a favourite, and a list in which 999 belongs to nobody. The last one shows
    // that a sale is all or nothing: wild[1] could go by itself, but stays because of its
    // companion.
    for (const std::vector<int>& leaving : {std::vector{partners[0]}, {wild[0]}, {wild[1], 999}}) {
        int error = 0;
        Await(monsters().SendMonsterSalePacket(leaving, Farewell(0), MonsterSystem::Free,
                                               [&](int errorCode, const auto&) { error = errorCode; }));
        EXPECT_NE(error, 0);
    }
    AsAnsweredAndAsLoaded([&](const char* when) { EXPECT_EQ(User().UserMonsters.Count(), 5u) << when; });
}

TEST_F(MonsterBag, WhoLeavesForGoodLeavesEveryTeamAndItsEquipment) {
    auto& user = User();
    auto piece = user.UserMonsterEquips.begin()->second;
    Await(System<EquipSystem>().SetMonsterEquipPacket(piece, wild[0], Enum_SetEquipType::PUT_ON, {}));
    ASSERT_EQ(piece->EquipMonsterSeqID, wild[0]);
    // Assignment runs from right to left, so all three teams get the same two members. They are
    // written into the client's data directly, so what is tested is that the client clears them
    // itself when the sale is answered.
    user.UserHellMonsterTeams[4] = user.UserMagicTowerMonsterTeam =
        user.UserAltarMonsterTeams[2] = {{1, partners[0]}, {3, wild[0]}};
    Await(monsters().SendMonsterSalePacket({wild[0]}, Of({wild[0]}, 0), MonsterSystem::Free, {}));
    EXPECT_EQ(piece->EquipMonsterSeqID, 0);
    for (const auto& team :
         {user.UserHellMonsterTeams[4], user.UserMagicTowerMonsterTeam, user.UserAltarMonsterTeams[2]})
        EXPECT_EQ(team.Count(), 1u);
}

TEST_F(MonsterBag, TeamsAreLeftOnceTheServerAgrees) {
    OpenBag();
    // The fault meets the first press of the button, after which nobody may have left. The second
    // press goes through, and one of the three partners leaves the team.
    server.SetFault({.purpose = 20402, .errorCode = kServerFailed});
    Do(R"(tap "596"
          tap _loopScrollMonster/ScrollCell_0
          tap _buttonConfirmDown
          wait 0.5
          tap _buttonConfirmDown
          expect Pop_MessageText/_contentText 2901
          tap Pop_MessageText/"9903")");
    AsAnsweredAndAsLoaded([&](const char* when) {
        EXPECT_EQ(User().UserMosterTeams[0].Count(), 2u) << when;
        EXPECT_EQ(
            std::ranges::count_if(
                partners, [&](int id) { return monsters().GetMonsterBySequenceId(id)->InBattleTeam(); }),
            2)
            << when;
    });
}

TEST_F(MonsterBag, MoreRoomIsBoughtOnceForEachPress) {
    OpenBag();
    // The first purchase takes 1500 of 5000 soul gold, hence the 3500 shown beforehand. The second
    // uses the other toggle and takes 10 of 300 diamond balls.
    Do(R"(tap _buttonBagQuantityAdd
          expect Pop_ExpansionBackpack/_textMessage 742
          tap Pop_ExpansionBackpack/_toggles
          expect _textNew 3500
          tap _buttonDetermine
          wait gone Pop_ExpansionBackpack
          expect Pop_MessageText/_contentText 724
          tap Pop_MessageText/"9903"
          wait gone Pop_MessageText
          expect bag/amount 5/55
          tap _buttonBagQuantityAdd
          expect Pop_ExpansionBackpack/_textMessage 744
          wait gone _summary
          tap Pop_ExpansionBackpack/_toggles#2
          tap _buttonDetermine
          expect Pop_MessageText/_contentText MAX
          tap Pop_MessageText/"9903")");
    AsAnsweredAndAsLoaded([&](const char* when) {
        EXPECT_EQ(items().GetOwnItemCount(kSoulGold), 3500) << when;
        EXPECT_EQ(items().GetOwnItemCount(kDiamondBalls), 290) << when;
    });
    EXPECT_EQ(User().MonsterBagSize, 60);
    int error = 0;
    // At 60 there is no further row to buy, so the server itself has to refuse, whatever the
    // window would have allowed.
    Await(monsters().SendMonsterBagAdd(1, [&](int errorCode) { error = errorCode; }));
    EXPECT_EQ(error, kBadRequest);
}

// No more comes back than was spent, whatever the table says.
TEST_F(MonsterBag, ANewBeginningReturnsWhatLevelsHaveCost) {
    // Growing to level 3 takes 75 soul gold and 100 experience. The refund has to be those 75,
    // giving 5000 again, and not the 999 of the table.
    Await(monsters().SendMonsterLevelUpPacket(partners[0], 3, 5000 - 75, 2000 - 100, {}));
    auto price = SelectMonsterDecomposeL(3, 2, 0, MonsterSystem::Restitute);
    // The new beginning is free up to stage 150 and costs 50 diamond balls from 151 on. Client and
    // server are both given the stage, since each keeps its own.
    for (int stage : {150, 151}) {
        User().SetGameStage(stage);
        OnServer([&](Player& player) { player.Part<ZVRR_AccountAUTH>()._GameStage = stage; });
        Await(monsters().SendMonsterRestitutePacket({partners[0]}, *price, {}));
        AsAnsweredAndAsLoaded([&](const char* when) {
            EXPECT_EQ(monsters().GetMonsterBySequenceId(partners[0])->Level, 1) << when;
            EXPECT_EQ(items().GetOwnItemCount(kSoulGold), 5000) << when;
            EXPECT_EQ(items().GetOwnItemCount(kDiamondBalls), stage > 150 ? 250 : 300) << when;
        });
        // Grows again for the next pass. 1800 is 2000 less twice 100, because experience does not
        // come back with the soul gold.
        Await(monsters().SendMonsterLevelUpPacket(partners[0], 3, 5000 - 75, 1800, {}));
    }
}

// A client whose tables are behind can't follow: it says so and loads everything anew.
TEST_F(MonsterBag, WhatCantBeFollowedIsNoSuccess) {
    // 70 matches no row of the expansion table, which ends at 60, so the client finds no next step
    // from there. The callback must still be told of an error.
    User().MonsterBagSize = 70;
    int error = 0;
    Await(monsters().SendMonsterBagAdd(1, [&](int errorCode) { error = errorCode; }));
    EXPECT_NE(error, 0);
    EXPECT_EQ(application->Scene, "002_Main");
}
