// Items on the screen: the backpack, what can be done with things there, and how rewards are shown.
#include "data/UnLockLv.h"
#include "data/tables/Guilds.h"
#include "economy/ItemSystem.h"
#include "economy/items/BackpackUIPage.h"
#include "economy/items/FilterPop.h"
#include "economy/items/ItemExchangePop.h"
#include "economy/items/ItemPops.h"
#include "economy/items/ItemWidgets.h"
#include "economy/items/MessageGetItemPop.h"
#include "economy/items/MessageGetMonsterPop.h"
#include "economy/items/OpenGiftPackagePop.h"
#include "server/Belongings.h"
#include "shell/GameSetting.h"
#include "tests/app/PanelsFixture.h"

namespace {

// Gives the player the same belongings and stage on the server and in the game, and tables in
// which every present and exchange has a fixed outcome, so that the tests can name exact counts.
class ItemScreens : public PanelsTest {
protected:
    void SetUp() override {
        PanelsTest::SetUp();
        // Comes after the base's SetUp, which readies the server and the player. The list replaces
        // whatever the player had there, and the request below brings it over to the game.
        OnServer([](Player& player) {
            player.Part<ZVRR_ItemList>()._DataList = {{101, 10}, {205, 1},  {401, 5},  {402, 2}, {3001, 2},
                                                      {4001, 7}, {4002, 1}, {4101, 5}, {6101, 1}};
            player.Part<ZVRR_AccountAUTH>()._GameStage = arenaUnLockLv + 1;
        });
        // The stage is set on both sides, since setting it on the server alone would leave the
        // game with the old one.
        User().SetGameStage(arenaUnLockLv + 1);
        Await(Items().SendGetItemListPacket({}, false));
    }
    void FillMore() override {
        // The base already has rows for these two items. They go first, so that the rows below
        // don't stand beside a second one with the same id.
        sql.ExecuteReader("DELETE FROM item WHERE ItemId IN (101, 401)", {});
        Fill("item", {"ItemId", "ItemType", "Place", "UseConsumable", "CycleType"},
             {{101, 1, 1, 0, 0},
              {205, 1, 1, 0, 0},
              {401, 1, 1, 0, 0},
              {402, 1, 1, 0, 0},
              {3001, 1, 1, 1, 0},
              {4001, 4, 1, 1, 0},
              {4002, 4, 1, 1, 1},
              {4101, 5, 1, 1, 0},
              {6101, 7, 1, 0, 0}});
        // The chances run from 1 to 10000, the whole range, so a pack 4001 surely gives ten of
        // item 401, and a pack 4002 one of item 901, which turns into a monster.
        Fill("giftpackprobability",
             {"ItemId", "RewardItemId", "RewardQuantity", "ChanceStar", "ChanceEnd", "ShowType"},
             {{4001, 401, 10, 1, 10000, 1}, {4002, 901, 1, 1, 10000, 0}});
        // The player has five of item 4101: too few for the first exchange at 10, enough for the
        // second at 3, and after that just enough for the third at 2.
        Fill("itemexchange", {"ItemId", "SequenceId", "Quantity", "ExchangeItemId", "ExchangeQuantity"},
             {{4101, 1, 10, 401, 1}, {4101, 2, 3, 402, 1}, {4101, 3, 2, 901, 1}});
    }
    // Presents take a while to open, so this time passes faster.
    static void Do(const std::string& script) {
        // Hides the base's Do for the tests of this class. The clock is taken over at the present
        // calendar time and handed back by the destructor, so it is returned however the script
        // ends.
        struct ByFrames {
            ByFrames() { Clock::TakeOver(Clock::CalendarTicks()); }
            ~ByFrames() { Clock::GiveBack(); }
        } faster;
        PanelsTest::Do(script);
    }
    ItemSystem& Items() { return System<ItemSystem>(); }
    // The counts that a list's cells show, in order.
    static std::string Counts(const char* list) {
        // Each count is followed by a space, the last one too, which is why the expected texts end
        // with one.
        std::string counts;
        for (const auto& cell : Shown(list)->Get<UIScrollView>()->content->Holder().Children())
            counts += cell->FindNamed("count")->Get<UIText>()->Text() + " ";
        return counts;
    }
    // Searches all roots for an active object of that name and gives null if there is none. If
    // several match, the last one visited wins.
    static SceneObject* Shown(const std::string& name) {
        SceneObject* found = nullptr;
        for (const auto& root : Loop::Roots())
            root->Visit([&](SceneObject& object) {
                if (object.IsActive() && object.Name() == name) found = &object;
            });
        return found;
    }
};

}  // namespace

TEST_F(ItemScreens, WhatWasReceivedIsShownAndExplained) {
    int closed = 0;
    // Counts every closing in one place, so the checks on closed also show that the callback isn't
    // run early or twice.
    auto receive = [&](std::vector<int> ids, std::vector<int> quantities, int present = 0) {
        Await(application->OpenMessageGetItemScrollUIPop(
            ids, quantities, "", "title", "close", false, [&] { ++closed; }, present));
    };
    // Three items but two quantities: the lists don't match, so nothing opens and the callback
    // isn't run.
    receive({101, 201, 401}, {1, 2});
    EXPECT_FALSE(Panels().GetSceneUI<MessageGetItemPop>());

    receive({101, 201, 401, 402, 205}, {1, 2, 3, 4, 123456});
    // The numbers after # count from one: the fifth count is the last quantity, shown in full, and
    // the second item is 201, whose name the explanation has to carry.
    Do("expect Pop_MessageGetItem/count#5 123456\n tap Pop_MessageGetItem/_itemDatas#2\n"
       "expect Pop_ItemShow/_textItemName ITEM_NAME_201\n wait 0.1\n tap Pop_ItemShow/9903\n wait gone "
       "Pop_ItemShow");
    // Closing the explanation must leave the rewards open beneath it.
    EXPECT_EQ(closed, 0);
    Do("tap Pop_MessageGetItem/9903\n wait gone Pop_MessageGetItem");
    EXPECT_EQ(closed, 1);

    // Six things together with a present open the scrolling form of the window, which offers its
    // close button only after the effect has ended.
    receive({101, 201, 401, 402, 205, 101}, {1, 2, 3, 4, 5, 6}, 4001);
    EXPECT_FALSE(Shown("_buttonClose")) << "the present is still being opened";
    Do("wait 1\n wait gone VFX100041\n tap close\n wait gone Pop_MessageGetItemScroll");
    EXPECT_EQ(closed, 2);
}

TEST_F(ItemScreens, ANewMonsterIsShown) {
    Open<MessageGetMonsterPop>()->InitBySimpleMonsterData({12001, 120001, 1, 7, 0, 0, 0, 1});
    Do("expect monsterCell/LV 7\n wait 0.1\n tap Pop_MessageGetMonster/9903\n wait gone "
       "Pop_MessageGetMonster");
}

TEST_F(ItemScreens, RewardsAreListedWithTheirRanks) {
    auto cell = Await(ZVAddressable::InstantiateAsync("Cell_Reward"))->Get<ScrollCell_Reward>();
    auto range = [&] { return cell->Holder().FindNamed("_textRangge")->Get<UIText>()->Text(); };
    // Every case is shown in two ways, plainly and as a guild's reward. Equal ends give a single
    // number. A plain range is cut to 1000+ when it starts above 1000, so 1000 itself is still
    // written out; a guild's is cut to 500+ from 500 on, and 499 is still written out. A start at
    // 0 is a dash for guilds.
    struct {
        int from, to;
        const char *ranks, *guild;
    } cases[] = {{5, 5, "5", "5"},
                 {1, 3, "1~3", "1~3"},
                 {0, 0, "0", "-"},
                 {499, 600, "499~600", "499~600"},
                 {500, 600, "500~600", "500+"},
                 {1000, 2000, "1000~2000", "500+"},
                 {1001, 2000, "1000+", "500+"}};
    for (auto& c : cases) {
        cell->SetRewardRank(c.from, c.to);
        EXPECT_EQ(range(), c.ranks);
        GuildRewardDataModel row;
        row.StartListId = c.from, row.EndListId = c.to;
        // The second reward is left empty, so the third has to move up into the second slot and
        // the third slot has to be hidden.
        row.RewardItemId1 = 5, row.RewardItemId3 = 9;
        row.RewardQuantity3 = 123456;
        cell->SetScrollCell(row);
        EXPECT_EQ(range(), c.guild);
    }
    auto slots = cell->SlotItemReward();
    EXPECT_TRUE(slots[1]->Holder().ActiveSelf());
    EXPECT_FALSE(slots[2]->Holder().ActiveSelf()) << "empty places are passed over";
    auto count = slots[1]->Holder().FindNamed("count")->Get<UIText>();
    EXPECT_EQ(count->Text(), "123456");
    // The same slot with the short form switched on: 123456 is cut down to 123K, not rounded up,
    // and the last argument becomes the opacity of the text.
    slots[1]->SetItem(101, 123456, true, true, 0.5f);
    EXPECT_EQ(count->Text(), "123K");
    EXPECT_EQ(count->GetColor().a, 0.5f);

    // The entry with id 0 takes no cell, so 1500000 stands in the second one, as 1500K, and there
    // is no third.
    ItemBackpackUIPop::Open({101, 0, 7420}, {1, 0, 1500000});
    Do("expect Pop_ItemBackpack/_textQuantity#2 1500K\n expect Pop_ItemBackpack/title 2407");
    EXPECT_FALSE(Shown("ScrollCell_2"));
    // Opened again without closing it first: the new contents replace the old ones, and a quantity
    // of 0 leaves no cell at all.
    ItemBackpackUIPop::Open({101}, {0});
    Do("wait gone ScrollCell_0");
    ItemBackpackUIPop::Open({101}, {1}, "Gold");
    Do("wait Pop_ItemBackpack/Gold\n tap Pop_ItemBackpack/close\n wait gone Pop_ItemBackpack");
    // The title from the opening before must not stick: without one of its own the window shows
    // 2407 again.
    ItemBackpackUIPop::Open({101}, {1});
    Do("expect Pop_ItemBackpack/title 2407");
}

TEST_F(ItemScreens, TheBackpackSortsThingsOntoItsShelves) {
    Await(Panels().OpenPageAsync<BackpackUIPage>());
    Do("wait ScrollCell_0");
    // In order these are items 205, 401, 101 and then the two with a count of 2, of which 3001 is
    // the last. The later tests rely on that place.
    EXPECT_EQ(Counts("_scrollRectItem"), "1 5 10 2 2 ") << "gold beside the monsters' food, the shield last";
    Do("tap Page_Backpack/1904\n wait 0.1");
    EXPECT_EQ(Counts("_scrollRectItem"), "1 ");
    Do("tap Page_Backpack/1905\n wait 0.1");
    // Items 4001, 4002 and 4101. The single 4002 is the one with a cycle type, so it turns up a
    // second time below.
    EXPECT_EQ(Counts("_scrollRectItem"), "7 1 5 ") << "also on the shelf of what runs out";
    Do("tap Page_Backpack/2488\n wait 0.1");
    EXPECT_EQ(Counts("_scrollRectItem"), "1 ");
}

// As another screen wants it, until it closes.
TEST_F(ItemScreens, TheBackpackListsTheEquipmentThatIsWanted) {
    auto& equipment = System<EquipSystem>();
    Await(equipment.SendAllGetMonsterEquipListPacket({}, false));
    // Noted before the filter is set, since afterwards the sorted list may be shorter.
    size_t all = equipment.GetSortDatas().size();
    equipment.SetFilterCondition(Enum_EquipPlace::Weapon, -1, 5);
    // The filter was set once, yet the second opening has to list everything: closing the window
    // is what clears it.
    for (size_t count : {size_t(1), all}) {
        auto pop = Open<NewItemBackpackPop>();
        Do("tap Pop_NewItemBackpack/2501\n wait EqScrollList/ScrollCell_0");
        EXPECT_EQ(pop->Holder().FindNamed("EqScrollList")->Get<RecycleScrollRect>()->totalCount, int(count));
        Do("tap Pop_NewItemBackpack/frame/close\n wait gone Pop_NewItemBackpack");
    }
}

TEST_F(ItemScreens, ThingsAreUsedUntilNoneIsLeft) {
    Await(Panels().OpenPageAsync<BackpackUIPage>());
    // Opens two of the seven packs 4001, which gives 20 of item 401. Five are left, so the window
    // for the item stays open beneath the rewards.
    Do("tap Page_Backpack/1905\n tap ScrollCell_0\n wait Pop_ItemConfirm\n wait 0.1\n tap "
       "Pop_ItemConfirm/_more\n"
       "expect _textCount 2\n tap Pop_ItemConfirm/1351\n wait _itemDatas\n expect _itemDatas/count 20\n wait "
       "0.1\n"
       "tap Pop_MessageGetItem/9903\n wait gone Pop_MessageGetItem\n expect Pop_ItemConfirm/_textInfo 19075");
    // The second _more button goes straight to all five that are left, and one more tap can't go
    // beyond them. Using them up closes the window by itself.
    Do("tap Pop_ItemConfirm/_more#2\n expect _textCount 5\n tap Pop_ItemConfirm/_more\n expect "
       "_textCount 5\n"
       "tap Pop_ItemConfirm/1351\n wait gone Pop_ItemConfirm\n wait _itemDatas\n wait 0.1\n"
       "tap Pop_MessageGetItem/9903\n wait gone Pop_MessageGetItem");
    // The 5 from the start, 20 from two packs and 50 from five.
    EXPECT_EQ(Items().GetOwnItemCount(401), 75);
    EXPECT_EQ(Counts("_scrollRectItem"), "1 5 ");

    // The fifth cell is item 3001. One of its two is used, and this window closes although another
    // one is left.
    Do("tap Page_Backpack/1903\n tap ScrollCell_4\n wait Pop_ItemConfirm\n wait 0.1\n tap "
       "Pop_ItemConfirm/1909\n"
       "wait gone Pop_ItemConfirm");
    EXPECT_EQ(Items().GetOwnItemCount(3001), 1);
}

TEST_F(ItemScreens, ExchangesOfferWhatCanBePaid) {
    int closed = 0;
    OpenExchange(Items().GetItemData(4101), [&] { ++closed; });
    // Five less the three for the second exchange leaves 2. The tap on the first cell must not
    // change that.
    Do("expect _AfterQuantity 2\n tap Pop_ItemSelect/ScrollCell_0\n expect _AfterQuantity 2");
    // Raised directly rather than by a script, so that the button can be checked before another
    // frame passes. A button still active here would let a second press send the exchange again.
    Shown("btnConfirm")->Get<UIButton>()->onClick.Raise();
    EXPECT_FALSE(Shown("btnConfirm")->Get<UIButton>()->Interactable()) << "until the answer has been read";
    // Two are left and the first exchange costs 10, so the window shows 2 - 10 = -8 in red and
    // can't be confirmed.
    Do("wait Pop_MessageGetItem\n tap Pop_MessageGetItem/9903\n"
       "expect _AfterQuantity \"<color=#FF0000>-8</color>\"");
    EXPECT_FALSE(Shown("btnConfirm")->Get<UIButton>()->Interactable());
    // With no room for monsters the third exchange, which brings one, has to end in a message. The
    // size is put back so that the same exchange can then succeed.
    int room = std::exchange(User().MonsterBagSize, 0);
    Do("tap Pop_ItemSelect/ScrollCell_2\n tap btnConfirm\n wait Pop_MessageText/863\n tap "
       "Pop_MessageText/9903\n"
       "wait gone Pop_MessageText");
    User().MonsterBagSize = room;
    Do("tap Pop_ItemSelect/ScrollCell_2\n tap btnConfirm\n wait Pop_MessageGetItem\n expect _itemDatas/count "
       "1\n"
       "wait gone Pop_ItemSelect");
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(User().UserMonsters.Count(), 1u);
    // No exchange is listed for item 205. The callback still has to run, because the caller waits
    // for it, but no window may stay.
    OpenExchange(Items().GetItemData(205), [&] { ++closed; });
    Do("wait 0.1");
    EXPECT_EQ(closed, 2) << "nothing to exchange it for";
    EXPECT_FALSE(Panels().GetSceneUI<ItemExchangePop>());
}

TEST_F(ItemScreens, ManyPacksOpenAtOnce) {
    Open<OpenGiftPackagePop>();
    Do("tap Pop_OpenGiftPackage/ScrollCell_1\n wait 0.1");
    // The choice starts at one pack, so there is nothing to take away.
    EXPECT_NE(VisibleTree("Pop_OpenGiftPackage").find("_fewer (disabled)"), std::string::npos);
    Do("tap Pop_OpenGiftPackage/1352\n wait Pop_MessageGetItem\n"
       "tap Pop_MessageGetItem/9903\n wait gone Pop_MessageGetItem\n tap Pop_OpenGiftPackage/_more#2\n"
       "expect _textCount 7\n tap Pop_OpenGiftPackage/1352\n wait gone Pop_OpenGiftPackage");
    // The 5 from the start and ten from each of the seven packs 4001. The pack opened first was
    // therefore the single 4002, and the window went on to the others by itself.
    EXPECT_EQ(Items().GetOwnItemCount(401), 75);
}

TEST_F(ItemScreens, ThousandsOfPacksAreOpenedInSeveralGoes) {
    // Replaces everything the player had, so item 401 starts from none and the total below comes
    // from the packs alone.
    OnServer([](Player& player) { player.Part<ZVRR_ItemList>()._DataList = {{4001, 1200}}; });
    Await(Items().SendGetItemListPacket({}, false));
    Await(Panels().OpenPageAsync<BackpackUIPage>());
    // Each number is what should remain after that go: 1000 packs are opened first, then the other
    // 200. While some remain the window stays and has to be closed by hand; after the last go it
    // closes itself.
    for (int left : {200, 0})
        Do("tap Page_Backpack/1905\n wait 0.1\n tap ScrollCell_0\n wait Pop_ItemConfirm\n wait 0.1\n"
           "tap Pop_ItemConfirm/_more#2\n tap Pop_ItemConfirm/1351\n wait Pop_MessageGetItem\n wait 0.1\n"
           "tap Pop_MessageGetItem/9903\n wait gone Pop_MessageGetItem\n" +
           std::string(left ? "tap Pop_ItemConfirm/frame/close\n wait gone Pop_ItemConfirm" : ""));
    EXPECT_EQ(Items().GetOwnItemCount(4001), 0);
    EXPECT_EQ(Items().GetOwnItemCount(401), 12000);
}

TEST_F(ItemScreens, FiltersAreStoredWhenConfirmed) {
    // Two of the three ranks are set, and the tap on 2892 adds the last one. The parts start with
    // nothing chosen and are stored as all of them.
    GameSetting::EquipmentsRanksFilters = GameSetting::Common | GameSetting::Fine;
    GameSetting::EquipmentsPartsFilters = 0;
    Open<FilterPop>();
    Do("tap _ranks/2892\n tap _classes/1038\n tap Pop_Filter/9903\n wait gone Pop_Filter");
    EXPECT_EQ(GameSetting::EquipmentsRanksFilters, int(GameSetting::AllRanks)) << "all three are none";
    EXPECT_EQ(GameSetting::EquipmentsClassesFilters, int(GameSetting::Sword));
    EXPECT_EQ(GameSetting::EquipmentsPartsFilters, int(GameSetting::AllParts));
    Open<FilterPop>();
    // A class tapped twice and a rank tapped once are changes within the window alone, and closing
    // it drops them.
    Do("tap _classes/1252\n tap _classes/1252\n tap _ranks/2890\n tap Pop_Filter/close\n wait gone "
       "Pop_Filter");
    EXPECT_EQ(GameSetting::EquipmentsClassesFilters, int(GameSetting::Sword)) << "closed without confirming";
}
