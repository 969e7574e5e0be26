// The arena: its service and its screens against the real server.
#include "economy/ItemSystem.h"
#include "modes/arena/ArenaRewardUIPop.h"
#include "modes/arena/ArenaSystem.h"
#include "modes/arena/ArenaUIPage.h"
#include "server/Arena.h"
#include "server/Belongings.h"
#include "server/Mailbox.h"
#include "tests/app/PanelsFixture.h"

using testing::Each, testing::ElementsAre, testing::Field, testing::Gt, testing::SizeIs;

namespace {

// A refresh of the opponents beyond the fifth of a day costs one kOthers, and a new set of five
// battles costs one kFlag. kShield gets nothing more than its row in the item table here.
constexpr int kShield = 3001, kOthers = 3003, kFlag = 3008;

// The helpers send real requests through ArenaSystem and wait for the answer, so a test can read
// both the error code and what the client now holds. Changes behind the client's back go through
// Meanwhile, straight into the server's world.
class ArenaTest : public PanelsTest {
protected:
    // The clock has to stand still before SetUp runs. Ten on a Wednesday is outside the closed
    // Monday hours, and fourteen hours before midnight.
    ArenaTest() { Clock::TakeOver(DateTime(2026, 12, 23, 10).Ticks()); }  // a Wednesday
    ~ArenaTest() override { Clock::GiveBack(); }

    void SetUp() override {
        PanelsTest::SetUp();
        // One stage past arenaUnLockLv, so that the arena is open to the player.
        OnServer([](Player& player) { player.Part<ZVRR_AccountAUTH>()._GameStage = arenaUnLockLv + 1; });
    }
    void FillMore() override {
        Fill("item", {"ItemId", "ItemType"}, {{kShield, 1}, {kOthers, 1}, {kFlag, 1}, {103, 1}});
        for (int tier = 1; tier <= 20; ++tier)
            for (int id = 1; id <= 5; ++id)
                Fill("arenaenemy", {"Id", "RankId", "Score", "StageId"}, {{id, tier, 700, 13000 + tier}});
        Fill("gamestage",
             {"StageId", "SetPoint", "MonsterId", "RarityId", "OccupationId", "Level", "SizeScale",
              "Strength"},
             {{13001, 1, 12001, 1, 120001, 1, 1.0f, 1.0f}, {13002, 1, 12001, 1, 120001, 1, 1.0f, 1.0f}});
        // One schedule that spans the dates used here, the jump into January 2027 included.
        Fill("arenaschedule", {"ArenaId", "StartTime", "EndTime"},
             {{1, "2000/01/01 00:00:00 000", "2099/12/31 23:59:59 999"}});
        // Type 1 is the daily reward and type 2 the season's. Place 1 has a row for the day but
        // none for the season, and the test of the reward pop depends on that gap.
        Fill("arenareward", {"ArenaId", "RewardType", "StartListId", "EndListId", "ItemId1", "Quantity1"},
             {{1, 1, 1, 1, 201, 10}, {1, 1, 2, 99, 201, 5}, {1, 2, 2, 99, 201, 50}});
        // Three for the best hundred, the best ten and the best, and one that is sold.
        for (auto [frame, type, range] :
             {std::tuple(2603, 1, 100), {2604, 1, 10}, {2605, 1, 1}, {2606, 2, 0}}) {
            // 2606 has another GetType and must not turn up among the frames a season gives,
            // although its id lies in the same range.
            Fill("playerheadframe", {"ItemId", "GetType", "RankRange"}, {{frame, type, range}});
            Fill("item", {"ItemId", "ItemType"}, {{frame, 6}});
        }
    }

    ArenaSystem& Arena() { return System<ArenaSystem>(); }
    int Owned(int item) { return System<ItemSystem>().GetOwnItemCount(item); }
    // The items are added on the server, where the client doesn't notice them. Without the list
    // requested afterwards, Owned would still give the old count.
    void Own(std::initializer_list<ZVItemList> items) {
        Meanwhile([&](World& world) {
            for (auto [item, count] : items) AddItem(world.PlayerOf(User().Id), item, count);
        });
        Await(System<ItemSystem>().SendGetItemListPacket({}, false));
    }
    // A request that takes a value before its callback is called as Ask<int>, which fixes the type
    // of that parameter.
    template <class... Values>
    int Ask(Task<bool> (ArenaSystem::*request)(Values..., FeatureSystem::Done), Values... values) {
        // No test expects -1, so a callback that is never called fails the comparison instead of
        // passing for success.
        int error = -1;
        Await((Arena().*request)(values..., [&](int code) { error = code; }));
        return error;
    }
    // Beginning fetches the key for one battle and takes one of the day's chances. EndBattle uses
    // that key up, and its result 0 means a victory.
    int BeginBattle() { return Ask(&ArenaSystem::SendArenaGetGameKeyAsync); }
    int EndBattle(const ArenaBattleEnemyDataModel& enemy, int result = 0) {
        int error = -1;
        Await(Arena().SendArenaSendAnsAsync(enemy, result, 1, 1, [&](int code, auto&) { error = code; }));
        return error;
    }
    // The error is dropped here: what comes back is the list as it stands after the request, in
    // its order. Tests that care about a refusal use Ask.
    std::vector<int64_t> Opponents(int refresh) {
        Ask<int>(&ArenaSystem::SendArenaGetEnemyAsync, refresh);
        std::vector<int64_t> ids;
        for (const auto& enemy : Arena().ArenaEnemys) ids.push_back(enemy.m_UserId);
        return ids;
    }
    static std::string TextOf(Component& cell, const char* name) {
        return cell.Holder().FindNamed(name)->Get<UIText>()->Text();
    }
};

}  // namespace

// ---------------------------------------------------------------- rules

TEST_F(ArenaTest, ADayHasFiveBattlesAndAFlagBringsThemBack) {
    Own({{kFlag, 1}});
    EXPECT_EQ(Ask(&ArenaSystem::SendArenaGetDataAsync), 0);
    // With five of five left there is nothing to bring back. The refusal must come before the
    // payment, and the flag still owned further down shows that it did.
    EXPECT_EQ(Ask(&ArenaSystem::SendResumeChallengeChancesAsync), kBadRequest) << "all are left";
    for (int left = 4; left >= 0; --left) {
        EXPECT_EQ(BeginBattle(), 0);
        EXPECT_EQ(Arena().TodayBattle, left);
    }
    // The sixth battle is refused and doesn't spend the flag by itself; that takes a request of
    // its own.
    EXPECT_EQ(BeginBattle(), kNotEnough);
    EXPECT_EQ(Owned(kFlag), 1);
    EXPECT_EQ(Ask(&ArenaSystem::SendResumeChallengeChancesAsync), 0);
    EXPECT_EQ(Arena().TodayBattle, 5);
    EXPECT_EQ(Owned(kFlag), 0);
    // The five regained battles have to be used up again, or the next request would be refused
    // because chances are left and not because the flag is gone.
    for (int i = 0; i < 5; ++i) BeginBattle();
    EXPECT_EQ(Ask(&ArenaSystem::SendResumeChallengeChancesAsync), kNotEnough) << "nothing to pay with";

    // Ten o'clock plus fourteen hours is midnight. The update is then called by hand, and it drops
    // the old count; the new one is known once the data have been requested again.
    Clock::Advance(14 * 3600);
    application->OnTimeUpdate(GameApplication::TimeUpdateType::Hour_24);
    EXPECT_FALSE(Arena().TodayBattle) << "yesterday's count says nothing";
    Ask(&ArenaSystem::SendArenaGetDataAsync);
    EXPECT_EQ(Arena().TodayBattle, 5);
}

// Requests for the same opponents, or for new ones after a battle that didn't happen, keep the
// list and cost nothing. Five real changes are free, the sixth takes the item and the seventh is
// refused.
TEST_F(ArenaTest, FiveTimesADayThereAreOthersForNothing) {
    Own({{kOthers, 1}});
    auto first = Opponents(ArenaSystem::SameOpponents);
    EXPECT_THAT(first, SizeIs(5));
    EXPECT_EQ(Opponents(ArenaSystem::SameOpponents), first);
    EXPECT_EQ(Opponents(ArenaSystem::AfterBattle), first) << "there was none";
    for (int i = 1; i <= 5; ++i) {
        Opponents(ArenaSystem::OtherOpponents);
        EXPECT_EQ(Arena().TodayRefresh, i);
    }
    EXPECT_EQ(Owned(kOthers), 1);
    EXPECT_EQ(Ask<int>(&ArenaSystem::SendArenaGetEnemyAsync, ArenaSystem::OtherOpponents), 0);
    EXPECT_EQ(Owned(kOthers), 0);
    EXPECT_EQ(Ask<int>(&ArenaSystem::SendArenaGetEnemyAsync, ArenaSystem::OtherOpponents), kNotEnough);
    // The refused request neither counts nor empties the list: the counter stays at 6 and five
    // opponents remain.
    EXPECT_EQ(Arena().TodayRefresh, 6);
    EXPECT_THAT(Arena().ArenaEnemys, SizeIs(5));
}

TEST_F(ArenaTest, OpponentsAreToldAsTheyAreNow) {
    int64_t other = 0;
    // The first call creates the account and later ones change the same one. The leading colons
    // pick the server's class, since inside the fixture Arena is a method.
    auto grow = [&](int power) {
        Meanwhile([&](World& world) {
            if (other == 0) other = world.NewAccount();
            ::Arena(world).Of(other)._FPMT = power;
        });
    };
    // Gives 0 when the account isn't among the opponents, so the expected 500 also proves that it
    // was chosen.
    auto told = [&] {
        Opponents(ArenaSystem::SameOpponents);
        auto enemy = std::ranges::find(Arena().ArenaEnemys, other, &ArenaBattleEnemyDataModel::m_UserId);
        return enemy == Arena().ArenaEnemys.end() ? 0 : enemy->m_DefBattlePower;
    };
    grow(500);
    EXPECT_EQ(told(), 500);
    // The list stays the same, but the power in it must be read anew for each answer: 900 now, not
    // the 500 from when the opponent was picked.
    grow(900);
    EXPECT_EQ(told(), 900);
}

TEST_F(ArenaTest, OnlyABattleThatWasBegunAgainstSomebodyOnOfferCounts) {
    Ask(&ArenaSystem::SendArenaGetDataAsync);
    Opponents(ArenaSystem::SameOpponents);
    auto enemy = Arena().ArenaEnemys[0], stranger = enemy;
    // A full copy of a real opponent in which just the id differs, so nothing else can be the
    // reason for the refusal.
    stranger.m_UserId = 99;
    EXPECT_EQ(EndBattle(enemy), kNothingToClaim);
    BeginBattle();
    // Naming a stranger must not use up the key, as the report that follows succeeds with it.
    EXPECT_EQ(EndBattle(stranger), kNotOnTheList);
    EXPECT_EQ(EndBattle(enemy), 0);
    EXPECT_EQ(EndBattle(enemy), kNothingToClaim) << "the key is used";
    EXPECT_GT(Arena().LastChange.points, 0) << "a refused report leaves the last change alone";
}

// The total may fall although the battle was won. LastChange has to tell what the battle itself
// brought, not the difference between the client's old and new totals: a win worth 15 after a loss
// of 100 is +15, not -85.
TEST_F(ArenaTest, AttacksSufferedMeanwhileDontSpoilAVictory) {
    Ask(&ArenaSystem::SendArenaGetDataAsync);
    Opponents(ArenaSystem::SameOpponents);
    BeginBattle();
    Meanwhile([](World& world) { ::Arena(world).Of(User().Id)._PT -= 100; });
    // The client hasn't heard of the 100 lost points yet, so this is still the total from before
    // the attack.
    int before = Arena().UserArenaRankData->m_Fraction;
    EXPECT_EQ(EndBattle(Arena().ArenaEnemys[0]), 0);
    EXPECT_LT(Arena().UserArenaRankData->m_Fraction, before);
    EXPECT_GT(Arena().LastChange.points, 0);
}

TEST_F(ArenaTest, NobodyFightsOnMondayMornings) {
    // The arena is closed from midnight until just before eight; 7.9 hours is 7:54. A season ends
    // at Monday's midnight, and at that very moment the end moves on by a week.
    DateTime monday(2026, 12, 28), nextMonday(2027, 1, 4);
    struct {
        DateTime now, seasonEnds;
        int error;
    } cases[] = {{monday - TimeSpan::FromSeconds(1), monday, 0},
                 {monday, nextMonday, kArenaClosed},
                 {monday + TimeSpan::FromHours(7.9), nextMonday, kArenaClosed},
                 {monday + TimeSpan::FromHours(8), nextMonday, 0},
                 {nextMonday - TimeSpan::FromSeconds(1), nextMonday, 0}};
    for (auto& c : cases) {
        // Three of the five cases may fight, so the day's five chances can't run out and hide the
        // reason for a refusal.
        Clock::SetCalendar(c.now.Ticks());
        EXPECT_EQ(BeginBattle(), c.error) << c.now.ToString();
        EXPECT_EQ(ArenaSystem::IsClosed(), c.error != 0) << c.now.ToString();
        EXPECT_EQ(ArenaSystem::SeasonEnd(), c.seasonEnds) << c.now.ToString();
    }
}

TEST_F(ArenaTest, SeasonsGiveTheFramesOfAllPlacesReachedOnce) {
    Meanwhile([](World& world) {
        ::Arena arena(world);
        Player& player = world.PlayerOf(User().Id);
        // The mails are cleared first, so each call sees one season's end alone. Rewards with
        // lower ids, such as item 201, are filtered out.
        auto newFrames = [&] {
            std::vector<int> frames;
            auto& mails = MailsOf(world, player);
            mails.clear();
            arena.EndSeason();
            for (const auto& mail : mails)
                for (int item : {mail._AttachItemId1, mail._AttachItemId2, mail._AttachItemId3})
                    if (item > 2600) frames.push_back(item);
            return frames;
        };
        EXPECT_THAT(newFrames(), SizeIs(0)) << "who hasn't fought has no place";
        // Three others fight first, and the player ends up below the best but within the best ten:
        // that gives 2603 and 2604 without 2605.
        for (int other = 1; other <= 3; ++other) arena.FightStandIn(1'000'000 + other, 3000, true);
        arena.FightStandIn(User().Id, 700, false);
        EXPECT_THAT(newFrames(), ElementsAre(2603, 2604));
        // A frame that is owned isn't sent again. 2604 was in a mail that was cleared without
        // being claimed, so it comes once more, and 5000 points add the one for the first place.
        AddItem(player, 2603, 1);
        arena.Of(User().Id)._PT = 5000;
        EXPECT_THAT(newFrames(), ElementsAre(2604, 2605));
    });
}

// ---------------------------------------------------------------- screens

TEST_F(ArenaTest, CellsTellPlaceMedalAndTier) {
    auto cell = Await(ZVAddressable::InstantiateAsync("Cell_ArenaRank"))->Get<ScrollCell_ArenaRank>();
    auto shown = [&](const char* name) { return cell->Holder().FindNamed(name)->ActiveSelf(); };
    // The medal goes as far as place 50. The last two numbers stand for having no place, and then
    // text, medal and tier are all gone.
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
        // One cell is filled again and again, so what an earlier player switched on must be
        // switched off: the medal of place 50 may not remain for place 51.
        cell->SetScrollCell(player);
        EXPECT_EQ(TextOf(*cell, "_textRanking"), c.text) << c.place;
        EXPECT_EQ(shown("_imageRankingIcon"), c.medal) << c.place;
        EXPECT_EQ(shown("_imageRankIcon"), c.tier) << c.place;
        EXPECT_EQ(shown("_imageRankNumber"), c.tier) << c.place;
        EXPECT_EQ(TextOf(*cell, "_textFraction"), "6211350") << "the label's number, and the points";
    }
}

TEST_F(ArenaTest, ThePageOffersWhatIsPossibleNow) {
    Own({{kFlag, 1}});
    User().UserArenaDefMonsterTeam = {{1, 1}};
    // Refused: nothing can be pressed, and nothing is asked again and again.
    server.SetFault({.purpose = int(ArenaPacket::NetSysEvt::Arena_Get_Data), .errorCode = kServerFailed});
    auto page = Await(Panels().OpenPageAsync<ArenaUIPage>());
    // The extra second gives a page that keeps asking the time to collect more than the one error
    // expected below.
    Do("wait _slotFindOpponents#5\n wait 1");
    auto usable = [&](const char* name) {
        return page->Holder().FindNamed(name)->Get<UIButton>()->Interactable();
    };
    auto shown = [&](const char* name) { return page->Holder().FindNamed(name)->ActiveSelf(); };
    EXPECT_THAT(application->Errors, SizeIs(1));
    for (const char* button : {"_buttonDare", "_buttonDefensive", "_buttonHistory", "_buttonRewardItem"})
        EXPECT_FALSE(usable(button)) << button;
    EXPECT_FALSE(shown("_resumeChallengeChancesButton")) << "five chances wait";

    // The next day.
    Panels().SendPanels("CrossDayUpdate");
    Do("wait _scrollCellUserArenaRank\n wait 1");
    for (const char* button : {"_buttonDare", "_buttonDefensive", "_buttonHistory", "_buttonRewardItem"})
        EXPECT_TRUE(usable(button)) << button;

    // These battles bypass the page, so it has to get the focus again before it shows the new
    // count.
    for (int i = 0; i < 5; ++i) BeginBattle();
    page->OnUIFocus(true);
    EXPECT_TRUE(shown("_resumeChallengeChancesButton"));
    // The label's number 615 comes first, then the coloured count.
    EXPECT_EQ(TextOf(*page, "_textChallengeChances"), "615<color=#EB476F>0/5</color>");
    Do("wait 1");
    EXPECT_FALSE(usable("_buttonDare") || usable("_refreshListButton"));
}

TEST_F(ArenaTest, RewardsAreToldForEachPlaceAndTheOwnOne) {
    Ask(&ArenaSystem::SendArenaGetDataAsync);
    auto pop = Open<ArenaRewardUIPop>();
    Do("wait _scrollCellRewad/ScrollCell_1");
    auto own = [&] { return pop->Holder().FindNamed("_slotUserReward")->ActiveSelf(); };
    EXPECT_FALSE(own()) << "without a place";
    // The place is written into the client's record while the pop is open. The tabs are then
    // switched away and back so that the slot is filled anew.
    Arena().UserArenaRankData->m_Ranking = 1;
    Do("tap _toggleSeasonReward\n tap _toggleDailyReward\n wait _slotUserReward");
    Do("tap _toggleSeasonReward\n wait 0.2");
    EXPECT_FALSE(own()) << "the season gives the first place nothing, and the day's reward must not stay";
    Do("tap _toggleDailyReward\n wait 0.2");
    // Both a row of the list and the player's own slot open the item's pop. It must be gone before
    // the next tap, which it would otherwise cover.
    for (const char* row : {"_scrollCellRewad/ScrollCell_0", "_slotUserReward"})
        Do(std::string("tap ") + row + "\n wait Pop_ItemBackpack\n tap Pop_ItemBackpack/frame/close\n"
           " wait gone Pop_ItemBackpack");
}
