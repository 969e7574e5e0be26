// The crusade: other giants for a price, and friends who help.
#include "battle/BattleKind.h"
#include "economy/ItemSystem.h"
#include "modes/crusade/CursadeSystem.h"
#include "modes/crusade/CursadeUIPage.h"
#include "modes/crusade/FriendHelpListPop.h"
#include "server/Belongings.h"
#include "social/friends/SocialSystem.h"
#include "tests/app/PanelsFixture.h"

namespace {

// The server's player is changed directly, so SetUp then fetches the client's copies of items,
// giants, friends and helpers. Tests that change the server or pass noon have to fetch again what
// they compare.
class CrusadeTest : public PanelsTest {
protected:
    // Shortly before noon.
    CrusadeTest() { Clock::TakeOver(DateTime(2026, 12, 23, 11, 58).Ticks()); }
    // The clock is shared by the whole process. It is taken before SetUp starts anything that
    // reads the time, and has to be given back or later tests would run at this one's hour.
    ~CrusadeTest() override { Clock::GiveBack(); }
    void SetUp() override {
        PanelsTest::SetUp();
        OnServer([](Player& player) {
            player.Part<ZVRR_AccountAUTH>()._GameStage = cursadeUnLockLv + 1;
            // Adding the difference brings the diamonds to 50 whatever a new player starts with;
            // the prices below are reckoned from that.
            AddItem(player, kDiamondBalls, 50 - ItemCount(player, kDiamondBalls));
        });
        Await(System<ItemSystem>().SendGetItemListPacket({}, false));
        Await(Crusade().GetCursadeStageList(false));
        Await(System<SocialSystem>().UpdateMyFriendList(false));
        Await(Crusade().GetCanHelpFriendList(false));
    }
    void FillMore() override {
        FillNeighbours(3);
        Fill("item", {"ItemId", "ItemType"}, {{int(kFriendPoints), 1}});
        std::vector<ValueList> rows;
        // Stages 100 to 123 take turns between the two types, twelve for each. With five shown at
        // a time, seven are left to choose from when none of the five may come again.
        for (int n = 0; n < 24; ++n) rows.push_back({100 + n, n % 2 + 1, n, kSoulGold, 5, 10'000});
        Fill("darereward", {"StageId", "DareType", "OrderId", "ItemId1", "Quantity1", "Chance1"}, rows);
        // The years are wide open, so only the time of day decides: rewards double from 10:00 to
        // 12:00, and the fixture's clock stands two minutes before the end of that.
        sql.ExecuteReader(
            "UPDATE darereward SET DoubleScale = 2, DoubleStart = '2000/01/01 00:00:00 000', DoubleEnd = "
            "'2099/12/31 00:00:00 000', DailyDoubleStart = '10:00:00 000', DailyDoubleEnd = '12:00:00 000'",
            {});
    }
    CursadeSystem& Crusade() { return System<CursadeSystem>(); }
    // The set is sorted, so begin(), next() and rbegin() name different giants as long as there
    // are enough of them.
    std::set<int> Giants(Enum_CursadeType type) {
        bool single = type == Enum_CursadeType::Single;
        std::set<int> ids;
        for (auto& stage : single ? Crusade().DailyCursadeList_Single : Crusade().DailyCursadeList_Friend)
            ids.insert(stage.Stage_ID);
        return ids;
    }
    // Reports a victory without a battle and returns the answer's code, 0 for success. It starts
    // at -1 so that a callback that isn't called can't pass for success.
    int Win(int stage, int64_t helper1 = 0, int64_t helper2 = 0) {
        BattleSetting::StageId = stage;
        int error = -1;
        Await(Crusade().GetCursadeRewardRequest(stage, 1, helper1, helper2, [&](int code) { error = code; }));
        return error;
    }
};

TEST_F(CrusadeTest, OtherGiantsAreFreeOnceAndThenGetDearer) {
    auto friendGiants = Giants(Enum_CursadeType::Friend);
    int gems = 50;
    // The first change is free and the second costs 20, which leaves 30 of the 50 diamonds. The
    // third would cost 40, so it is refused and neither the diamonds nor the count of changes
    // move.
    for (int price : {0, 20}) {
        auto before = Giants(Enum_CursadeType::Single);
        EXPECT_TRUE(Await(Crusade().RefreshCursadeStageList(Enum_CursadeType::Single)));
        auto after = Giants(Enum_CursadeType::Single);
        EXPECT_EQ(after.size(), 5u);
        for (int giant : after) EXPECT_FALSE(before.contains(giant)) << giant;
        EXPECT_EQ(int(User().OwnDiamond), gems -= price);
    }
    // Each type has its own giants and its own count: changing the single ones leaves those for
    // friends as they were.
    EXPECT_EQ(Giants(Enum_CursadeType::Friend), friendGiants);
    EXPECT_FALSE(Await(Crusade().RefreshCursadeStageList(Enum_CursadeType::Single))) << "40 are not there";
    EXPECT_EQ(int(User().OwnDiamond), 30);
    EXPECT_EQ(User().DareDailyPersonalRefresh, 2);
    EXPECT_EQ(User().DareDailyMultiRefresh, 0);
}

TEST_F(CrusadeTest, GiantsAreFoundByTheirStages) {
    for (auto type : {Enum_CursadeType::Single, Enum_CursadeType::Friend})
        for (const auto& giant : Crusade().GetCursadeMenuDeta(type)) {
            // This has to be an ASSERT, since the next line goes through the result.
            ASSERT_TRUE(Crusade().GetCursadeData(giant.Stage_ID));
            EXPECT_EQ(Crusade().GetCursadeData(giant.Stage_ID)->Type, type);
        }
    EXPECT_FALSE(Crusade().GetCursadeData(0));
}

TEST_F(CrusadeTest, GiantsThatDidNotComeAreNotFought) {
    Await(Panels().OpenPageAsync<CursadeUIPage>());
    // Only the fetching of the list fails. The change itself has gone through on the server, so
    // the client notes in bReGetStageList that the giants it holds are out of date.
    server.SetFault({.purpose = int(CursadePacket::NetSysEvt::GET_CURSADE_LIST), .errorCode = kServerFailed});
    EXPECT_FALSE(Await(Crusade().RefreshCursadeStageList(Enum_CursadeType::Friend)));
    EXPECT_TRUE(Crusade().bReGetStageList);
    auto page = Panels().GetSceneUI<CursadeUIPage>();
    page->OnUIFocus(true);
    for (auto& button : page->Holder().GetAll<UIButton>())
        if (button->Name() == "StartBtn") EXPECT_FALSE(button->Interactable());
    Do("tap Refresh_Button\n wait 0.5");  // asks for those that are paid for
    EXPECT_FALSE(Crusade().bReGetStageList);
    // The count is 1 and not 2: the button fetched the missing list instead of buying a second
    // change.
    EXPECT_EQ(User().DareDailyMultiRefresh, 1);
}

TEST_F(CrusadeTest, NobodySetsOutAgainstAGiantThatHasLeft) {
    Await(Panels().OpenPageAsync<CursadeUIPage>());
    Await(FriendHelpListPop::Open(*Giants(Enum_CursadeType::Friend).begin()));
    Do("wait Pop_FriendHelpList");
    Panels().SendPanels("DailyReset");
    Do("wait Pop_MessageText\n wait gone Pop_FriendHelpList\n wait gone Page_Cursade");
}

TEST_F(CrusadeTest, AFightAgainstAGiantThatHasLeftDoesNotBegin) {
    auto admit = BattleKind::Of(BattleSetting::Cursade).admit;
    BattleSetting::StageId = *Giants(Enum_CursadeType::Single).begin();
    EXPECT_TRUE(Await(admit()));
    // The stage stays the same for both questions, so only the half-day's change can turn the
    // answer from yes to no.
    application->OnTimeUpdate(GameApplication::TimeUpdateType::Hour_12);
    EXPECT_FALSE(Await(admit()));
    Do("wait Pop_MessageText");
}

// The page before it has promised that.
TEST_F(CrusadeTest, AFightPaysWhatItsHourGaveWhenItBegan) {
    auto gold = [&] { return OnServer([](Player& player) { return ItemCount(player, kSoulGold); }); };
    auto giants = Giants(Enum_CursadeType::Single);
    auto admit = BattleKind::Of(BattleSetting::Cursade).admit;
    // Now it is 11:59, still within the doubled hours. The battle is admitted here and won at
    // 12:09.
    Clock::Advance(60);
    int before = gold();
    BattleSetting::StageId = *giants.begin();
    EXPECT_TRUE(Await(admit()));
    Clock::Advance(10 * 60);  // past noon
    EXPECT_EQ(Win(*giants.begin()), 0);
    // Five gold doubled. The second victory below has no admission from before noon, so it brings
    // the plain five, 15 in all.
    EXPECT_EQ(gold(), before + 10);
    // Noon has brought other giants, so the list is fetched before one of them is picked.
    Await(Crusade().GetCursadeStageList(false));
    EXPECT_EQ(Win(*Giants(Enum_CursadeType::Single).begin()), 0);
    EXPECT_EQ(gold(), before + 15);
}

// They have helped, or become friends, since the player logged in.
TEST_F(CrusadeTest, WhoMayHelpIsAskedAnewForEachFight) {
    // The client's list is emptied, so it can only be equal again if opening the page or the list
    // of helpers has asked the server.
    auto helpers = std::exchange(Crusade().CanHelpFriendIDList, {});
    Await(Panels().OpenPageAsync<CursadeUIPage>());
    Await(FriendHelpListPop::Open(*Giants(Enum_CursadeType::Friend).begin()));
    EXPECT_EQ(Crusade().CanHelpFriendIDList, helpers);
}

TEST_F(CrusadeTest, EachFriendHelpsOnceAndGetsThanks) {
    auto helpers = Crusade().CanHelpFriendIDList;
    ASSERT_GE(helpers.size(), 2u);
    auto giants = Giants(Enum_CursadeType::Friend);
    auto points = [&] { return OnServer([](Player& player) { return ItemCount(player, kFriendPoints); }); };
    int before = points();
    // Each helper is worth five points, ten for the two. In the next fight the same helper brings
    // none, but the victory still counts.
    EXPECT_EQ(Win(*giants.begin(), helpers[0], helpers[1]), 0);
    EXPECT_EQ(points(), before + 10);
    EXPECT_EQ(User().FriendPoint, before + 10);
    EXPECT_EQ(Win(*giants.rbegin(), helpers[0], 0), 0);
    EXPECT_EQ(points(), before + 10) << "this one had helped already";
    EXPECT_EQ(User().FriendPoint, before + 10);
    Await(Crusade().GetCanHelpFriendList(false));
    EXPECT_EQ(Crusade().CanHelpFriendIDList.size(), helpers.size() - 2);
    EXPECT_EQ(User().DareDailyMultiUse, 2);

    // It is 12:38 now. The victory over a giant from before noon is the third of the old half-day,
    // so it is accepted without touching the new count; a fourth is refused.
    Clock::Advance(40 * 60);  // past noon, after a long pause
    EXPECT_EQ(Win(*std::next(giants.begin())), 0) << "it began before";
    EXPECT_EQ(User().DareDailyMultiUse, 0) << "and takes no chance from the new half-day";
    EXPECT_EQ(Win(*std::next(giants.begin(), 2)), 10033) << "three are all that one may win in a half-day";
    Await(Crusade().GetCanHelpFriendList(false));
    // The new half-day lets those help again who had helped before noon.
    EXPECT_EQ(Crusade().CanHelpFriendIDList.size(), helpers.size());
}

}  // namespace
