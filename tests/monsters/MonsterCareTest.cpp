/*
 * Tests what can be done with one monster and its equipment: feeding it, changing its occupation,
 * starting its levels anew, dressing it and refining what it wears. The fixture first puts a piece
 * of equipment and ten treats on the server and then loads, so the client learns of them as it
 * would in play. Tests open a popup, drive it with a script and then read both the screen and the
 * client's data, in several cases once more after a reload. Where an outcome must be certain, the
 * tables, the clock or a server fault are set to force it.
 */
#include "economy/ItemSystem.h"
#include "economy/items/ItemConfirmPop.h"
#include "monsters/EquipSystem.h"
#include "monsters/detail/ConvertOccupationUIPop.h"
#include "monsters/detail/MonsterFeedPop.h"
#include "monsters/detail/MonsterInfoUIPop.h"
#include "monsters/equipment/RefinePop.h"
#include "monsters/equipment/Smithy.h"
#include "server/Belongings.h"
#include "story/guide/GuideSystem.h"
#include "tests/app/PanelsFixture.h"

namespace {

// A monster's popup, and all that is opened from it. At stage 101 everything is.
class MonsterCare : public PanelsTest {
protected:
    void FillMore() override {
        // Item 1201 is worth 10 and item 1202 is worth 30. Monster 11101 needs 45 for its first
        // level and 20 for its second, and reaches its last at level 3; the row of level 2 carries
        // the reward of 50 of item 201.
        Fill("favorabilityexp",
             {"MonsterId", "RarityId", "Level", "MaxLevel", "LevelExp", "ItemId1", "Exp1", "ItemId2", "Exp2",
              "FavorabilityItemId", "RewardItem1", "RewardIQuantity1"},
             {{11101, 2, 1, 3, 45, 1201, 10, 1202, 30, 1202, 0, 0},
              {11101, 2, 2, 3, 20, 1201, 10, 1202, 30, 1202, 201, 50},
              {11101, 2, 3, 3, 90, 1201, 10, 1202, 30, 1202, 0, 0},
              {12001, 1, 1, 3, 45, 1201, 10, 1202, 30, 1202, 0, 0},
              {12002, 1, 1, 1, 45, 1201, 10, 1202, 30, 1202, 0, 0}});
        // Teatime on a single afternoon.
        sql.ExecuteReader(
            "UPDATE favorabilityexp SET DoubleStart = ?, DoubleEnd = ?, DailyDoubleStart = ?, "
            "DailyDoubleEnd = ?",
            {}, {"2000/01/01 00:00:00 000", "2000/01/02 00:00:00 000", "16:00:00 000", "18:00:00 000"});
        Fill("monsterdecomposel",
             {"Level", "RarityId", "Star", "PayType", "NeedItem", "NeedQuantity", "ItemId1", "Quantity1"},
             {{2, 2, 0, 3, 201, 50, 101, 27}});
        // The first refining has a chance of 1.0 and must succeed, the second a chance of 0.0 and
        // must fail, so no test depends on luck. A try uses 2 of item 5104. BuffValue1 is shown as
        // a plain number, 200 as +200, and BuffValue2 as a share, 0.116 as +11.6%.
        Fill("equipment",
             {"EquipId", "Fluxing", "EquipPlace", "Arms", "EquipRank", "BuffType1", "BuffAdd1", "BuffValue1",
              "BuffType2", "BuffAdd2", "BuffValue2", "FluxingChance", "FluxingItemId", "FluxingQuantity"},
             {{7230, 0, 3, 2, 0, 0, 5, 200.0f, 1, 5, 0.116f, 1.0f, 5104, 2},
              {7230, 1, 3, 2, 0, 0, 5, 232.0f, 1, 5, 0.116f, 0.0f, 5104, 2},
              {7230, 2, 3, 2, 0, 0, 5, 240.0f, 1, 5, 0.116f, 0.0f, 5104, 2}});
        Fill("item", {"ItemId", "ItemType", "UseConsumable"}, {{1201, 1, 1}, {5104, 1, 0}, {601, 1, 0}});
        // The two outcomes split the range from 1 to 10000 in half without a gap or an overlap.
        Fill("transfer",
             {"MonsterId", "RarityId", "OccupationId", "NextOccupationId", "StartChanceValue",
              "EndChanceValue"},
             {{12001, 1, 120001, 111101, 1, 5000}, {12001, 1, 120001, 111102, 5001, 10000}});
        FillGrowth();
    }
    void SetUp() override {
        PanelsTest::SetUp();
        // This has to come before Load, or the client would not know of the equipment and the
        // treats.
        OnServer([](Player& player) {
            GiveEquipment(player, 7230);
            AddItem(player, 1201, 10);
        });
        User().SetGameStage(101);
        Load();
    }
    void Load() {
        Await(items().SendGetItemListPacket({}, false));
        Await(System<MonsterSystem>().SendGetMonsterListPacket({}, false));
        Await(System<EquipSystem>().SendAllGetMonsterEquipListPacket({}, false));
        Await(System<MonsterSystem>().SendGetStrengthenList({}, false));
        // Taken anew after each load, so that checks made through partner read what was loaded and
        // not a monster held from before.
        partner = User().UserMonsters.begin()->second;
    }
    template <class Check>
    void AsAnsweredAndAsLoaded(Check check) {
        check("as answered");
        Load();
        check("as loaded");
    }
    void OpenMonster(const MonsterSystem::Monster& monster) {
        Open<MonsterInfoUIPop>()->ReceiveMessage(
            {"MonsterData", monster, MonsterInfoUIPop::Receiver([](const ValueList&) {})});
    }
    // The button is off while the result of a refining is being shown, so waiting for this with
    // Until marks the end of that display. A further tap before then would find the button off.
    static bool CanRefine() {
        auto pop = Panels().GetSceneUI<RefinePop>();
        return pop->Holder().FindNamed("_buttonGrow")->Get<UIButton>()->Interactable();
    }
    ItemSystem& items() { return System<ItemSystem>(); }
    MonsterSystem::Monster partner;
};

}  // namespace

// Five treats of 10 fill a level of 45. Those of the next level bring a reward, which comes by mail.
TEST_F(MonsterCare, HeldTreatsAreSentTogetherAndEndWithTheLevel) {
    OpenMonster(partner);
    // Dragging by 0,0 for 3 seconds holds the button down. The fifth treat makes 50 of 45, and the
    // 5 too many are not carried over, as the next level begins at 0/20. Two more treats fill the
    // 20 and reach the last level, whereupon the window closes by itself.
    Do(R"(tap MonsterFeedLinkBtn
          expect Pop_MonsterFeed/FavorRateStr 0/45
          tap Pop_MonsterFeed/tgSlot
          drag btnAddFavorValue 0,0 3
          expect Pop_MessageText/_contentText 60253
          tap Pop_MessageText/"9903"
          wait gone Pop_MessageText
          expect Pop_MonsterFeed/FavorRateStr 0/20
          tap btnAddFavorValue
          expect Pop_MonsterFeed/FavorRateStr 10/20
          wait 1
          tap btnAddFavorValue
          expect Pop_MessageText/_contentText 1292
          tap Pop_MessageText/"9903"
          wait Pop_MessageText/"60255"
          tap Pop_MessageText/"9903"
          wait gone Pop_MonsterFeed
          expect curFavor_Text 1289Max)");
    AsAnsweredAndAsLoaded([&](const char* when) {
        EXPECT_EQ(partner->FavorabilityLevel, 3) << when;
        // Five treats and then two were used of the ten.
        EXPECT_EQ(items().GetOwnItemCount(1201), 3) << when;
    });
}

TEST_F(MonsterCare, TeatimeBeginsWhileTreatsAreChosen) {
    // Two seconds before teatime. Waiting 3 seconds passes 16:00 with the window open, and the
    // same treat goes from +10 to +20 without being chosen again.
    Clock::TakeOver(DateTime(2000, 1, 1, 15, 59, 58).Ticks());
    Await(MonsterFeedPop::Open(partner->SequenceId));
    Do("expect Pop_MonsterFeed/value +10\n wait 3\n expect Pop_MonsterFeed/value +20\n wait DoubleTip");
    // The clock is shared with whatever runs next, so it has to be given back before the test
    // ends.
    Clock::GiveBack();
}

TEST_F(MonsterCare, ARefusedTreatIsTakenBack) {
    OpenMonster(partner);
    // The treat has to be undone in three places: the number on the screen, the count of items and
    // the monster's own value.
    server.SetFault({.purpose = 20312, .errorCode = kServerFailed});
    Do(R"(tap MonsterFeedLinkBtn
          tap Pop_MonsterFeed/tgSlot
          tap btnAddFavorValue
          wait 0.5
          expect Pop_MonsterFeed/FavorRateStr 0/45)");
    EXPECT_EQ(items().GetOwnItemCount(1201), 10);
    EXPECT_EQ(partner->FavorabilityExp, 0);
}

TEST_F(MonsterCare, TreatsOfAHeldButtonOutliveTheClosedWindow) {
    Await(MonsterFeedPop::Open(partner->SequenceId));
    Do("tap Pop_MonsterFeed/tgSlot");
    auto pop = Panels().GetSceneUI<MonsterFeedPop>();
    // Calls the long press directly and asks for the closing in the same breath, so the treat
    // cannot have been answered yet. The screen holds its closing back until the answer is there,
    // and one treat of ten is then gone.
    pop->Holder().FindNamed("btnAddFavorValue")->Get<KivoZVButton>()->onLongPress();
    UIScreen::RequestClose();
    EXPECT_FALSE(UIScreen::CloseRequested()) << "not before the server knows";
    Do("wait 0.2");
    EXPECT_TRUE(UIScreen::CloseRequested());
    EXPECT_EQ(items().GetOwnItemCount(1201), 9);
}

// A treat from the backpack is chosen already, for whom is the player's to say; whoever was fed before is a
// tap away.
TEST_F(MonsterCare, WhoeverWasFedLatelyIsATapAway) {
    // A second kind of monster is needed to choose between, and it is added on the server, so the
    // client has to load again to see it.
    OnServer([](Player& player) { GiveMonster(player, 12001, 1, 120001); });
    Load();
    Open<ItemConfirmPop>()->ReceiveMessage({User().UserItem.At(1201), ItemConfirmType::Item, Action0()});
    // The first monster gets one treat and stands at 10/45. Choosing another shows 0/45, which
    // proves that the window follows the choice and does not carry the value over.
    Do(R"(tap Pop_ItemConfirm/"1909"
          tap btnAddFavorValue
          expect Pop_MonsterFeed/FavorRateStr 10/45
          wait 0.3
          tap Pop_MonsterFeed/"1260"
          tap Pop_MonsterSelect/ScrollCell_2
          wait 0.3
          tap Pop_MonsterSelect/ScrollCell_1
          wait gone Pop_MonsterSelect
          expect Pop_MonsterFeed/FavorRateStr 0/45
          tap Pop_MonsterFeed/frame/close
          wait gone Pop_MonsterFeed)");
    // Opened without a monster, the window offers the one fed last; a tap on it brings back its
    // 10/45.
    MonsterFeedPop::Open();
    Do(R"(tap Pop_MonsterFeed/tap-area
          expect Pop_MonsterFeed/FavorRateStr 10/45
          tap Pop_MonsterFeed/frame/close
          wait gone Pop_MonsterFeed)");
    // The fed monster is the one whose value is 10. Once it is removed from the player's data the
    // window must not offer it any more.
    auto fed =
        std::ranges::find(User().UserMonsters, 10, [](auto& entry) { return entry.second->FavorabilityExp; });
    User().UserMonsters.Remove(fed->first);
    MonsterFeedPop::Open();
    Do("wait Pop_MonsterFeed\n wait gone Pop_MonsterFeed/SpeedLinkMonster");
}

TEST_F(MonsterCare, AChosenOccupationCostsARibbon) {
    auto sprout = std::ranges::find(User().UserMonsters, 12001, [](auto& entry) {
                      return entry.second->MonsterId;
                  })->second;
    // The sprout is raised to level 3 before its popup is opened, and the change of occupation is
    // made from there.
    Await(System<MonsterSystem>().SendMonsterLevelUpPacket(sprout->SequenceId, 3, 5000, 2000, {}));
    OpenMonster(sprout);
    Do(R"(tap _transfer/_button
          wait Pop_ConvertOccupation
          tap Pop_ConvertOccupation/_toggles#3
          expect Pop_ConvertOccupation/_textItemQuantity 1/5
          tap Pop_ConvertOccupation/_buttonConfirm
          tap Pop_MessageText/"9903"
          tap Page_RewardShow/"822"
          expect Pop_MessageText/_contentText 736
          tap Pop_MessageText/"9903"
          wait gone Pop_ConvertOccupation)");
    // The id is read beforehand because the second check runs after a reload, where the monster is
    // looked up again by it.
    int id = sprout->SequenceId;
    AsAnsweredAndAsLoaded([&](const char* when) {
        // The table would give 111101 or 111102 by chance; the third toggle picks 111102, so the
        // outcome is fixed. It costs one of five of item 601.
        EXPECT_EQ(User().UserMonsters.At(id)->OccupationId, 111102) << when;
        EXPECT_EQ(items().GetOwnItemCount(601), 4) << when;
    });
}

TEST_F(MonsterCare, AChangeIsToldAMomentLater) {
    Open<MonsterTransferPop>()->ReceiveMessage({"Transfer"});
    // The popup needs no tap to finish: the message comes by itself, and once it is confirmed the
    // popup closes too.
    Do(R"(expect Pop_MessageText/_contentText 736
          tap Pop_MessageText/"9903"
          wait gone Pop_MonsterTransfer)");
}

TEST_F(MonsterCare, BeginsAnewWithoutAFanfare) {
    // Level 2 leaves 4970 of the 5000 soul gold, and the new beginning has to bring back the
    // missing 30.
    Await(System<MonsterSystem>().SendMonsterLevelUpPacket(partner->SequenceId, 2, 4970, 1960, {}));
    OpenMonster(partner);
    Do(R"(expect _textLevel 2/60
          tap _buttonRestitution
          tap Pop_SystemInstruction/"9903"
          expect _textNowLevel 2
          tap Pop_MonsterRestitute/_buttonConfirm
          expect Pop_MessageGetItem/_contentText 749
          tap Pop_MessageGetItem/_buttonClose
          wait gone Pop_MonsterRestitute
          expect _textLevel 1/60)");
    AsAnsweredAndAsLoaded([&](const char* when) {
        EXPECT_EQ(partner->Level, 1) << when;
        EXPECT_EQ(items().GetOwnItemCount(kSoulGold), 5000) << when;
    });
}

TEST_F(MonsterCare, EachPlaceIsDressedAndRefined) {
    OpenMonster(partner);
    // The third slot belongs to the place of 7230 in the table, so that piece is the one on offer.
    // Refining it once takes 2 of 10 and turns +200 into +232.
    Do(R"(tap Pop_MonsterInfo/EqSlots#3
          tap Pop_ChangeEquipment/ScrollCell_0
          wait gone Pop_ChangeEquipment
          tap Pop_MonsterInfo/EqSlots#3
          wait Pop_EquipmentConfirm/"+200"
          wait Pop_EquipmentConfirm/"+11.6%"
          tap _buttonRefine
          expect _textMaterial 2/10
          tap Pop_Refine/_buttonGrow
          wait Pop_Refine/"+232"
          expect _textNow +1)");
    Until(CanRefine);
    // This try fails by its chance of 0.0. The material is used all the same, 8 becoming 6, while
    // the piece stays at +1.
    Do("tap Pop_Refine/_buttonGrow\n expect _textMaterial 2/6\n expect _textNow +1");
    Until(CanRefine);
    // The piece's own popup has to show the refined +232 after Refine is closed. Choosing the worn
    // piece again from the list takes it off, which leaves the place at 0.
    Do(R"(tap Pop_Refine/frame/close
          wait gone Pop_Refine
          wait Pop_EquipmentConfirm/"+232"
          tap Pop_EquipmentConfirm/"2508"
          tap Pop_ChangeEquipment/ScrollCell_0
          wait gone Pop_ChangeEquipment)");
    AsAnsweredAndAsLoaded([&](const char* when) {
        EXPECT_EQ(partner->EquipItems.At(Enum_EquipPlace::Hand), 0) << when;
        EXPECT_EQ(items().GetOwnItemCount(5104), 6) << when;
    });
}

// A piece that is as good as the worn one changes nothing.
TEST_F(MonsterCare, WhoWearsTheBestIsToldSoAtOnce) {
    OnServer([](Player& player) { GiveEquipment(player, 7210); });
    Load();
    // The order matters: the first pass dresses the monster and says nothing, and the second finds
    // nothing better and says so.
    for (const char* told : {"wait gone Pop_MessageText",
                             "expect Pop_MessageText/_contentText 2534\n tap "
                             "Pop_MessageText/\"9903\""}) {
        OpenMonster(partner);
        Do("tap SpeedAddBtn\n wait 0.5\n " + std::string(told));
        Do("tap Pop_MonsterInfo/closer\n wait gone Pop_MonsterInfo");
    }
    EXPECT_NE(partner->EquipItems.At(Enum_EquipPlace::Hand), 0);
}

TEST_F(MonsterCare, ALessonWaitsUntilAPieceHasBeenRefined) {
    int told = 0;
    auto& guide = System<GuideSystem>();
    guide.IsBeginnerTrain = true;
    // Counts how often the guide is called, so that calls that come too early or twice are
    // noticed.
    guide.AfterEquipUpgradeAnimations.Add([&] { ++told; });
    auto piece = std::ranges::find(User().UserMonsterEquips, 7230, [](auto& owned) {
                     return owned.second->EquipID();
                 })->second;
    Await(System<EquipSystem>().SetMonsterEquipPacket(piece, partner->SequenceId, Enum_SetEquipType::PUT_ON,
                                                      {}));
    RefinePop::Open(piece);
    // The fault meets the first try alone. The wait after it leaves time for a call that should
    // not come.
    server.SetFault({.purpose = 21904, .errorCode = kServerFailed});
    Do("tap Pop_Refine/_buttonGrow\n wait 2.5");
    EXPECT_EQ(told, 0) << "it was refused";
    // The server has agreed by now and +1 is shown, but the guide is called when the display has
    // ended, not when the answer arrives.
    Do("tap Pop_Refine/_buttonGrow\n expect _textNow +1");
    EXPECT_EQ(told, 0) << "the numbers are still being read";
    Until(CanRefine);
    EXPECT_EQ(told, 1);
}

TEST_F(MonsterCare, OldRewardsAreToldLikeOthers) {
    // Ids and quantities are two lists matched by position, 5 of item 101 and 7 of item 401.
    // Waiting for the 7 shows that the second entry is not lost.
    MonsterSystem::PopRewardGet({101, 401}, {5, 7});
    Do("expect Pop_MessageGetItem/_contentText 10008\n wait Pop_MessageGetItem/\"7\"");
}

TEST_F(MonsterCare, WhoHasNoClassIsToldWhyItWearsNothing) {
    constexpr int kSprouts = 1, kSwords = 2;
    // The class decides which message is given: having none yet is a different reason from owning
    // nothing that fits.
    EXPECT_EQ(EquipSystem::NothingToWear(kSprouts), 62060);
    EXPECT_EQ(EquipSystem::NothingToWear(kSwords), 2512);
}

TEST_F(MonsterCare, TheSmithShowsWhatThereIsAndTakesNoOrders) {
    Await(Panels().OpenPageAsync<SmithyPage>());
    // The button for making a piece leads to a popup and no piece is made. The last steps change
    // to the third place, where the +200 is that of 7230 as filled above.
    Do(R"(expect MakeMenuList/ScrollCell_0/EquipCount 0
          tap MakeMenuList/ScrollCell_3
          expect WantMakeEqName ITEM_NAME_7510
          expect MakeMenuList/ScrollCell_3/EquipCount 1
          tap MakeBtn
          wait Pop_MakeEquipment/"61115"
          tap Pop_MakeEquipment/frame/close
          wait gone Pop_MakeEquipment
          tap _places#3
          tap MakeMenuList/ScrollCell_0
          wait Page_Smithy/"+200")");
}

TEST_F(MonsterCare, WhatHasBeenMadeIsShownOnce) {
    int closed = 0;
    Action0 count = [&] { ++closed; };
    // Without a second piece, or at the highest rank, no page opens and the action is not called
    // either. Nobody may therefore rely on it to go on in these two cases.
    MakeEqResultPage::Open(7210, 0, Enum_EquipRank::Rare, count);
    MakeEqResultPage::Open(7210, 7510, Enum_EquipRank::Max, count);
    Do("wait gone Page_MakeEqResult");
    EXPECT_EQ(closed, 0) << "there is nothing to show";
    // The page is closed by a tap here and by itself below. Both ways call the action exactly
    // once, so the count goes from 1 to 2.
    MakeEqResultPage::Open(7210, 7510, Enum_EquipRank::Rare, count);
    Do("wait Page_MakeEqResult/MakeEqVFX\n tap Page_MakeEqResult\n wait gone Page_MakeEqResult");
    EXPECT_EQ(closed, 1);
    MakeEqResultPage::Open(7210, 7510, Enum_EquipRank::Rare, count);
    Do("wait Page_MakeEqResult/\"2522\"\n wait gone Page_MakeEqResult");
    EXPECT_EQ(closed, 2);
}
