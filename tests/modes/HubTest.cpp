// The challenge hub and the pages behind it, against the real server: who gets in, what is paid, and that
// both sides count the same.
#include "battle/BattleKind.h"
#include "economy/ItemSystem.h"
#include "economy/items/ItemPops.h"
#include "engine/core/Clock.h"
#include "home/map/MapUIPage.h"
#include "modes/daily/DailyChallengeSystem.h"
#include "modes/material/ActionMenuUIPage.h"
#include "modes/tower/TowerSystem.h"
#include "monsters/MonsterSystem.h"
#include "net/packets/AltarPacket.h"
#include "net/packets/DailyChallengePacket.h"
#include "server/Belongings.h"
#include "story/guide/GuideSystem.h"
#include "tests/app/PanelsFixture.h"

namespace {

// Drives the hub's pages and systems as a player would, by taps and by direct requests, and checks
// both the refusals and the sums paid. The fixture stops the clock on a Wednesday morning, because
// the tables open their stages by weekday. Progress and belongings are written to the server's
// player first and then brought to the client, by ComeTo directly and by Get through a fetch.
// Tests that set the stage on the client alone are about what the pages let through.
constexpr int kPass = 9001, kTowerPass = 9003, kRefused = 10033;

class HubTest : public PanelsTest {
protected:
    // Wednesday morning.
    HubTest() { Clock::TakeOver(DateTime(2026, 12, 23, 10).Ticks()); }
    ~HubTest() override { Clock::GiveBack(); }

    void FillMore() override {
        const char *past = "2000/01/01 00:00:00 000", *future = "2099/01/01 00:00:00 000";
        Fill("item", {"ItemId", "ItemType", "CycleType"}, {{kTowerPass, 1, 1}});
        Fill("cycleitemreward", {"ItemId", "LifeCycle"}, {{kPass, 1440}, {kTowerPass, 1440}});
        // Stages 1 and 2 are open today, 3 is closed on Wednesdays, and 4 asks for more progress
        // than the tests of these stages give. Each has two battles a day and one refill for 40.
        Fill("materialactive",
             {"ActiveId", "PageType", "WednesdayOpen", "LimitStage", "RewardItem1", "Quantity1", "DailyLimit",
              "DailyCBLimit", "CBQuantity", "StageId", "StarDay", "EndDay"},
             {{1, 1, 1, 10, kSoulGold, 50, 2, 1, 40, 12001, past, future},
              {2, 1, 1, 10, kSoulGold, 70, 2, 1, 40, 12002, past, future},
              {3, 1, 0, 10, kSoulGold, 90, 2, 1, 40, 12003, past, future},
              {4, 2, 1, 50, kSoulGold, 90, 2, 1, 40, 12004, past, future}});
        Fill("towerschedule", {"TowerId", "RewardId", "StartTime", "EndTime"}, {{1, 1, past, future}});
        // Floor 2 also gives a 901, which shows up as one more monster; floor 9 is there to be out
        // of reach.
        Fill("towerreachreward",
             {"LayerId", "RewardItemId1", "RewardQuantity1", "RewardItemId2", "RewardQuantity2"},
             {{2, kDiamondBalls, 5, 901, 1}, {9, kDiamondBalls, 5, 0, 0}});
        Fill("dailychallenge", {"WeekId", "StageAMId", "StagePMId"}, {{3, 31, 32}});
    }
    // Both sides are set, since the server checks its own number and the pages look at the
    // client's.
    void ComeTo(int stage) {
        OnServer([&](Player& player) { player.Part<ZVRR_AccountAUTH>()._GameStage = stage; });
        User().SetGameStage(stage);
    }
    void Get(std::vector<ZVItemList> items) {
        OnServer([&](Player& player) { Give(player, items); });
        Await(Items().SendGetItemListPacket({}, false));
        // Passes with a life cycle come in a list of their own, so fetching the items alone would
        // not show them.
        Await(Items().SendGetCycleItemListPacket());
    }
    ItemSystem& Items() { return System<ItemSystem>(); }
    ActionSystem& Stages() { return System<ActionSystem>(); }
    // The stage must be known to the client already; the result is used without a check.
    int Left(int stage) { return Stages().GetActivityData(stage)->CanChallegeTimes; }
    // The client's counts are the server's.
    void ExpectAgreement() {
        auto mine = [&] {
            return std::tuple(Left(1), Left(2), Items().GetOwnItemCount(kSoulGold),
                              Items().GetOwnItemCount(kDiamondBalls));
        };
        // Taken before the fetches, while the numbers are still those the client reckoned by
        // itself.
        auto before = mine();
        Await(Stages().SendAllMaterialRecordGet({}, false));
        Await(Items().SendGetItemListPacket({}, false));
        EXPECT_EQ(mine(), before);
    }
};

}  // namespace

TEST_F(HubTest, ModesOpenBehindTheirStage) {
    // 20 is the last stage at which the materials are refused, 21 the first that opens them.
    User().SetGameStage(20);
    Await(Panels().OpenPanelAsync("Page_BattleList"));
    Do("tap materials\n wait Pop_MessageText\n tap Pop_MessageText/\"9903\"\n wait gone Pop_MessageText");
    EXPECT_FALSE(Panels().GetSceneUI<ActionMenuUIPage>());
    User().SetGameStage(21);
    Do("tap materials\n wait Page_ActionMenu");
}

TEST_F(HubTest, NobodyIsRemindedOfBattlesThatAreDoneForTheDay) {
    auto& canvas = SceneObject::Create("guide").Add<UICanvas>();
    Await(ZVAddressable::InstantiateAsync("Pop_Guide", {}, canvas.Holder()));
    auto& guide = System<GuideSystem>();
    // The guide needs its canvas before the map opens, because the map's message is what makes it
    // look for something to show.
    guide.SetGuideCanvas(canvas);
    ComeTo(26);
    for (bool left : {true, false}) {
        // The number is of battles fought, not of those left: with a limit of two, 1 leaves one to
        // be reminded of and 2 leaves none. Stages 3 and 4 need no setting, being closed today and
        // beyond stage 26.
        for (int stage : {1, 2}) Stages().SetCanBattleTimes(stage, left ? 1 : 2);
        Await(Panels().OpenPageAsync<MapUIPage>(
            [](MapUIPage& map) { map.ReceiveMessage({"GoToIslandsResetBattleAndCheckForGuide"}); }));
        // A few steps of the loop let a guidebook appear, so that its absence means something in
        // the second round.
        for (int i = 0; i < 5; ++i) Loop::Step(0.01);
        EXPECT_EQ(guide.HasGuidebook(), left);
        if (guide.HasGuidebook()) guide.CloseGuidebook(true);
    }
}

TEST_F(HubTest, RefusalsNeitherRepeatNorBarTheDay) {
    using Daily = DailyChallengePacket::NetSysEvt;
    using Altar = AltarPacket::NetSysEvt;
    User().SetGameStage(250);
    // The fault outlasts the first request, so each repetition would fail as well and add an error
    // to the list.
    server.SetFault({.purpose = int(Altar::GetAltarStageList), .errorCode = kServerFailed, .times = 9});
    Await(Panels().OpenPanelAsync("Page_BattleList"));
    Until([&] { return !application->Errors.empty(); });
    for (int i = 0; i < 3; ++i) {  // whoever closes what tells so gives the page its focus back
        ItemShowPop::Open(kDiamondBalls);
        Do("wait Pop_ItemShow");
        Panels().Previous();
        Do("wait 0.2");
    }
    // The page got its focus back three times and still told of the failure just once.
    EXPECT_EQ(application->Errors.size(), 1u);

    server.SetFault({.purpose = int(Daily::DailyChallenge_Get_Data), .errorCode = kServerFailed});
    Await(System<DailyChallengeSystem>().SendArenaGetDataAsync({}));
    // The failed fetch leaves the system without its data, yet the tap below must still lead into
    // the battle.
    EXPECT_FALSE(System<DailyChallengeSystem>().Ready());
    Do("tap daily");
    Until([&] { return application->Scene == "003_Battle"; });
}

TEST_F(HubTest, MaterialStagesAreRefilledAndSweptForWhatThePagesSay) {
    ComeTo(30);
    Get({{kDiamondBalls, 100}});
    Await(Stages().SendAllMaterialRecordGet({}, false));
    auto sweep = [&](int stage) {
        int result = -1;
        Await(Stages().SendStageGetClearanceRewardAsync(Enum_ActionPageType::DailyPage, stage,
                                                        [&](int error, const auto&) { result = error; }));
        return result;
    };
    auto refill = [&](int stage) {
        int result = -1;
        Await(Stages().SendMaterialCBResetAsync(stage, [&](int error) { result = error; }));
        return result;
    };
    // Comes before the victories are written, so the refusal can only be for want of one.
    EXPECT_EQ(sweep(1), kRefused) << "never won";
    OnServer([](Player& player) { player.Part<ZVRR_StageGetMaterialWinList>()._DataList = {1, 2, 3, 4}; });
    Await(Stages().SendStageGetMaterialWinListAsync({}, false));

    int gems = Items().GetOwnItemCount(kDiamondBalls), gold = Items().GetOwnItemCount(kSoulGold);
    Await(Panels().OpenPanelAsync("Page_ActionMenu"));
    Do(R"(
        tap ScrollCell_0/"9004"
        wait Pop_CrystalBallSkip
        tap _buttonConfirm
        tap Pop_MessageGetItem/_buttonClose
        wait gone Pop_MessageGetItem
        wait _resumeButton
    )");
    EXPECT_EQ(Items().GetOwnItemCount(kDiamondBalls), gems - 20);
    // The sweep fights both battles that are left, 2 times 50, for a price of 20.
    EXPECT_EQ(Items().GetOwnItemCount(kSoulGold), gold + 100);
    EXPECT_EQ(Left(1), 0);
    ExpectAgreement();
    EXPECT_EQ(sweep(1), kRefused) << "nothing is left";

    EXPECT_EQ(refill(1), 0);
    EXPECT_EQ(Left(1), 2);
    // 20 for the sweep and 40 for the refill.
    EXPECT_EQ(Items().GetOwnItemCount(kDiamondBalls), gems - 60);
    ExpectAgreement();
    EXPECT_NE(refill(1), 0) << "its battles are all there";
    EXPECT_NE(sweep(0), 0) << "takes the pass";

    Get({{kPass, 1}});
    EXPECT_EQ(sweep(0), 0);
    // Stage 1 pays 2 times 50 again after its refill and stage 2 pays 2 times 70. The fourth adds
    // nothing either, as it asks for stage 50 and the player is at 30.
    EXPECT_EQ(Items().GetOwnItemCount(kSoulGold), gold + 100 + 100 + 140) << "the third is closed today";
    EXPECT_TRUE(Stages().GetBattleListActiveTipState());
    ExpectAgreement();
    // Its battles are used up again, so unlike the refusal above this one comes from the limit of
    // one refill a day.
    EXPECT_NE(refill(1), 0) << "once a day";
}

// The page before the fight may stay open over midnight.
TEST_F(HubTest, WhatIsOverDoesNotBegin) {
    ComeTo(30);
    Await(Stages().SendAllMaterialRecordGet({}, false));
    BattleSetting::ActionId = 1;
    // Keeps the time at which the challenge was chosen, as an open page would. A day later that
    // choice is out of date, and stage 1 has no opening entered for Thursday.
    BattleSetting::DailyChallenge = {31, GameSetting::CurrentTime()};
    for (int day = 0; day < 2; ++day) {
        for (auto kind : {BattleSetting::Material, BattleSetting::Daily_Challenge}) {
            EXPECT_EQ(Await(BattleKind::Of(kind).admit()), day == 0) << kind;
            // The refusal puts up a message, which has to be gone before the next kind is tried.
            if (day > 0) Do("tap Pop_MessageText/9903\n wait gone Pop_MessageText");
        }
        Clock::Advance(24 * 3600);
    }
}

TEST_F(HubTest, TheTowerRewardsClimbersWithItsPassOnce) {
    auto& tower = System<TowerSystem>();
    auto claim = [&](int floor) {
        int result = -1;
        Await(tower.TowerReachRewardPacket(floor, [&](int error, const auto&) { result = error; }));
        return result;
    };
    // The player stands at 4, so floor 2 is behind him and the first refusal can only be for the
    // missing pass.
    OnServer([](Player& player) { player.Part<ZVRR_AccountAUTH>()._LayerId = 4; });
    EXPECT_EQ(claim(2), kRefused);
    Get({{kTowerPass, 1}});
    int gems = Items().GetOwnItemCount(kDiamondBalls);
    size_t monsters = User().UserMonsters.Count();
    // The same floor twice: paid first, refused after. The sums below show that the second claim
    // gave nothing.
    for (int error : {0, kRefused}) EXPECT_EQ(claim(2), error);
    EXPECT_EQ(claim(9), kRefused) << "not yet reached";
    EXPECT_EQ(Items().GetOwnItemCount(kDiamondBalls), gems + 5);
    EXPECT_EQ(User().UserMonsters.Count(), monsters + 1);

    Await(tower.GetTowerMaxLayerAsync());
    server.SetFault({.purpose = int(ItemPacket::NetSysEvt::GET_TOWER_MAX_PASS), .errorCode = kServerFailed});
    Await(tower.GetTowerMaxLayerAsync());
    // The server's 4 is read as 3, the highest floor completed. The failed fetch must leave that
    // number as it was.
    EXPECT_EQ(tower.MaxLayer(), 3) << "a refusal takes nobody down";
}
