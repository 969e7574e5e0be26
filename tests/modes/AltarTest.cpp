// The altars: lighting them again, strengthening their stones, and the day's end.
#include "battle/BattleKind.h"
#include "economy/ItemSystem.h"
#include "engine/ui/Screen.h"
#include "modes/altar/AltarUIPage.h"
#include "modes/altar/SoulStoneUpgradePop.h"
#include "server/Belongings.h"
#include "tests/app/PanelsFixture.h"

namespace {

using enum BattleSetting::AltarType;
constexpr int kSunStone = 1051, kWindStone = 1054, kSunCandle = 1056, kClover = 709;

class AltarTest : public PanelsTest {
protected:
    // Shortly before midnight.
    AltarTest() { Clock::TakeOver(DateTime(2026, 12, 23, 23, 58).Ticks()); }
    ~AltarTest() override { Clock::GiveBack(); }
    void SetUp() override {
        PanelsTest::SetUp();
        // These gifts are made on the server, so the client has to fetch its items and the state
        // of the altars below before a test can see them.
        OnServer([](Player& player) {
            player.Part<ZVRR_AccountAUTH>()._GameStage = AltarUnLockLv + 1;
            for (auto [item, count] :
                 {std::pair(kSunStone, 10), {kWindStone, 10}, {kSunCandle, 1}, {kClover, 9}})
                AddItem(player, item, count);
        });
        Await(Items().SendGetItemListPacket({}, false));
        Await(Altars().UpdateChallengeStatusAsync());
    }
    void FillMore() override {
        std::vector<ValueList> items;
        for (int item : {kSunStone, kWindStone, kSunCandle, kClover}) items.push_back({item, 1});
        Fill("item", {"ItemId", "ItemType"}, items);
        std::vector<ValueList> stages;
        // Five altars of thirty stages: 1001 to 1030 for the first, which is Sun_Door, up to 5001
        // to 5030 for the last.
        for (int thousand = 1; thousand <= 5; ++thousand)
            for (int grade = 1; grade <= 30; ++grade)
                stages.push_back({1000 * thousand + grade, kSunStone, 1});
        Fill("altarreward", {"AltarId", "RewardItemId1", "RewardQuantity1"}, stages);
        // A clover adds a quarter to the chance, so four of them turn even a chance of zero into
        // certainty.
        Fill("luckyboost", {"ItemId", "IncreaseChance"}, {{kClover, 0.25f}});
        // The wind's stone only grows with luck.
        Fill("soulstone", {"StoneId", "StoneLevel", "UpgradeQuantity", "ShowChance", "HarmFix"},
             {{1, 0, 3, 1.0f, 0},
              {1, 1, 4, 1.0f, 22},
              {1, 2, 5, 1.0f, 44},
              {3, 0, 2, 0.0f, 0},
              {3, 1, 2, 0.0f, 0},
              {1, 49, 9, 0.2f, 1176},
              {1, 50, 9, 0.2f, 1200}});
    }
    ItemSystem& Items() { return System<ItemSystem>(); }
    AltarSystem& Altars() { return System<AltarSystem>(); }
    // This is what the client believes, while Kept asks the server. A payment has to show in both.
    int Owned(int item) { return Items().GetOwnItemCount(item); }
    // What the server has.
    int Kept(int item) {
        return OnServer([&](Player& player) { return ItemCount(player, item); });
    }
    int Fight(int altar, bool won) {
        // Success is 0, so -1 tells that no answer came. The day sent along is the one the client
        // knows for the stage, which after midnight may still be yesterday's.
        int error = -1;
        Await(Altars().SendGetAltarStageRewardAsync(
            altar, won, Altars().GetAltarStageData(altar)->_ActiveDay,
            [&](int code, const auto&) { error = code; }, false));
        return error;
    }
    AltarSystem::ChallengeStatus Sun() { return Altars().GetAltarStageDataSet(Sun_Door).ChallengeStatus; }
};

TEST_F(AltarTest, ACandleLightsAnAltarAgainButNotOneThatBurns) {
    auto relight = [&] { Await(Altars().RefreshStageList(Sun_Door, {}, false)); };
    // Nothing has been lost yet, so no candle may be spent.
    relight();
    EXPECT_EQ(Owned(kSunCandle), 1);
    EXPECT_EQ(Kept(kSunCandle), 1);

    EXPECT_EQ(Fight(1001, true), 0);
    // A lost stage ends the run, even after a win. That is what makes the restore button appear
    // below.
    EXPECT_EQ(Fight(1002, false), 0);
    Await(Altars().UpdateChallengeStatusAsync());
    EXPECT_TRUE(Sun().IsStageFailed && Sun().HasEnded());
    Altars().StartAltarBattle(Sun_Door);
    EXPECT_EQ(application->Scene, "") << "a lost run leads nowhere";

    Await(Panels().OpenPageAsync<AltarUIPage>())->ReceiveMessage({"Caves"});
    Do("tap Page_Altar/_stageRestoreButton\n wait Pop_RestoreChallengeChances\n"
       "tap Pop_RestoreChallengeChances/_confirmButton\n wait gone Pop_RestoreChallengeChances\n"
       "wait gone _stageRestoreButton");
    EXPECT_EQ(Owned(kSunCandle), 0);
    EXPECT_EQ(Kept(kSunCandle), 0);
    // The run starts over, so stage 1001 is on offer again although it was won before.
    EXPECT_EQ(Sun().LastNotInvolvedStage->_AltarId, 1001);
    EXPECT_FALSE(Sun().HasInvolved);
}

// The steps build on each other, so their order matters. The sun's stone costs 3 and then 4, which
// leaves 10 - 3 - 4 = 3, too few for the 5 of the third step, and nothing is taken. The wind's
// stone costs 2 even when it fails, and four clovers at 0.25 lift its chance from 0 to 1.
TEST_F(AltarTest, StonesGrowForTheirPriceAndCloversMakeItCertain) {
    struct {
        const char* name;
        AltarSystem::AltarType stone;
        int clovers;
        bool works;
        int level, sunStones, windStones, left;
    } steps[] = {
        {"certain", Sun_Door, 0, true, 1, 7, 10, 9},
        {"the next is dearer", Sun_Door, 0, true, 2, 3, 10, 9},
        {"too dear", Sun_Door, 0, false, 2, 3, 10, 9},
        {"hopeless, but paid", Wind_Door, 0, false, 0, 3, 8, 9},
        {"with luck", Wind_Door, 4, true, 1, 3, 6, 5},
    };
    for (auto& step : steps) {
        bool works = false;
        Await(Altars().SendUpgradeSoulStoneAsync(step.stone, step.clovers,
                                                 [&](int, bool success) { works = success; }));
        EXPECT_EQ(works, step.works) << step.name;
        EXPECT_EQ(Altars().StoneLevel(step.stone), step.level) << step.name;
        EXPECT_EQ(Owned(kSunStone), step.sunStones) << step.name;
        EXPECT_EQ(Owned(kWindStone), step.windStones) << step.name;
        EXPECT_EQ(Owned(kClover), step.left) << step.name;
        for (int item : {kSunStone, kWindStone, kClover}) EXPECT_EQ(Kept(item), Owned(item)) << step.name;
    }
    // From a chance of 0.5 two clovers reach 1, so more would be wasted. With one in the bag it
    // stays at one, and a certain upgrade takes none.
    EXPECT_EQ(OddsBonusPop::MostClovers(0.5f, 10), 2);
    EXPECT_EQ(OddsBonusPop::MostClovers(0.5f, 1), 1);
    EXPECT_EQ(OddsBonusPop::MostClovers(1, 10), 0);
}

TEST_F(AltarTest, TheLastStepShowsWhatItGives) {
    OnServer([](Player& player) {
        // Level 49 of 50, so the popup has to show the HarmFix of both rows, 1176 and 1200. The
        // server's list is changed behind the client's back, hence the update before the popup
        // opens.
        player.Part<ZVRR_GetSoulStoneList>()._DataList = {
            {._SunstoneLv = AltarSystem::MaxSoulStoneLevel - 1}};
    });
    Await(Altars().UpdateSoulStoneDatas(false));
    Await(SoulStoneUpgradePop::Open(Sun_Door));
    Do("expect _amplitude/_currentText 1176\n expect _amplitude/_nextText \"<color=#28692E>1200</color>\"");
}

TEST_F(AltarTest, ARefusalIsToldOnceAndNotAskedForAgain) {
    // Nine faults are more than the page should meet, so asking again on a focus would fail too
    // and add a second error.
    server.SetFault(
        {.purpose = int(AltarPacket::NetSysEvt::GetAltarStageList), .errorCode = kServerFailed, .times = 9});
    auto page = Await(Panels().OpenPageAsync<AltarUIPage>());
    Do("wait 0.5");
    for (int closed = 0; closed < 3; ++closed) page->OnUIFocus(true);
    Do("wait 0.5");
    EXPECT_EQ(application->Errors.size(), 1u);
    EXPECT_EQ(Sun().LastNotInvolvedStage->_AltarId, 1001) << "what was known stays";
}

TEST_F(AltarTest, NobodyIsLedToTheStageJustWon) {
    auto next = [&] { return Await(Altars().GetNextAvailableAltarStageAsync(Sun_Door)); };
    EXPECT_EQ(Fight(1001, true), 0);
    server.SetFault({.purpose = int(AltarPacket::NetSysEvt::GetAltarStageList), .errorCode = kServerFailed});
    // The one refusal gives an empty result, not stage 1001 from the old list. The second call
    // gets through and finds 1002.
    EXPECT_FALSE(next());
    EXPECT_EQ(next()->_AltarId, 1002);
    EXPECT_EQ(Altars().GetNextAvailableAltarStage(Sun_Door)->_AltarId, 1002) << "as was told last";
    EXPECT_EQ(Altars().GetStage(1002)._StageOrder, 2);
    EXPECT_THROW(Altars().GetStage(7), KeyNotFoundException);
}

TEST_F(AltarTest, ABattleThatMidnightInterruptsStillCounts) {
    std::string yesterday = Altars().GetAltarStageData(1001)->_ActiveDay;
    // 23:58 plus 40 minutes is 00:38, but the client's stages are still those of yesterday, so
    // Fight sends yesterday's day and the win counts. The same stage can't be reported twice.
    Clock::Advance(40 * 60);  // it was paused
    EXPECT_TRUE(Altars().CheckDateSpan());
    EXPECT_EQ(Fight(1001, true), 0);
    EXPECT_NE(Fight(1001, true), 0);
    Await(Altars().UpdateChallengeStatusAsync());
    EXPECT_NE(Altars().GetAltarStageData(1001)->_ActiveDay, yesterday);
    EXPECT_FALSE(Sun().HasInvolved) << "the new day has stages of its own";
}

TEST_F(AltarTest, AFightForYesterdaysStageDoesNotBegin) {
    auto admit = BattleKind::Of(BattleSetting::Altar).admit;
    EXPECT_TRUE(Await(admit()));
    Clock::Advance(5 * 60);  // past midnight
    // The stages fetched in SetUp belong to the day before, so the battle is turned down and the
    // player gets a message.
    EXPECT_FALSE(Await(admit()));
    Do("wait Pop_MessageText");
}

TEST_F(AltarTest, AButtonOnAnyScreenLeadsToTheStones) {
    auto authored = BuildScreen("button AltarUIPageCoordinator", "test", "test");
    SceneObject& button = SceneObject::Clone(authored->Object());
    // Lets the game run on a little between making the button and clicking it.
    Do("wait 0.1");
    button.Get<UIButton>()->onClick();
    Do("wait Page_Altar/_soulStones\n wait gone Page_Altar/_pageSlots");
}

}  // namespace
