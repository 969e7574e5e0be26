// Recruiting against the real server: what is offered, what a draw costs, and what is certain.
#include "data/tables/Recruitment.h"
#include "economy/ItemSystem.h"
#include "economy/gacha/CachaponResultUIPage.h"
#include "economy/gacha/LevelScroll.h"
#include "engine/core/Clock.h"
#include "net/records/Account.h"
#include "tests/app/PanelsFixture.h"

namespace {

constexpr int kFree = 1001, kDiamonds = 3001, kWooden = 4001, kSilver = 5001, kGolden = 6001;
using Rarity = Enum_MonsterRarityType;

// Offers helpers that work on both sides at once, and pools whose chances are set to extremes, so
// that a draw's rarity is known beforehand.
class RecruitmentTest : public PanelsTest {
protected:
    void FillMore() override {
        const char *from = "2000/01/01", *to = "2099/12/31";
        Fill("item", {"ItemId", "ItemType"}, {{301, 1}, {303, 1}, {2506, 1}});
        Fill("playerhead", {"ItemId", "MonsterId", "OccupationId", "RarityId", "IconId"},
             {{2506, 12003, 120001, 1, "Figlet"}});
        // These texts are reduced to their placeholder, so a label that uses one shows the bare
        // time and can be compared with it.
        for (int comeBackAt : {805, 865, 866})
            Fill("lnterfacelanguage", {"Id", "ZHTW"}, {{comeBackAt, "{0}"}});
        // The diamonds' pool never gives the highest rarity by chance.
        Fill("cachapon",
             {"CachaponId", "ItemId", "ItemQuantity", "ChanceValue1", "ChanceValue2", "ChanceValue3",
              "OrderBy", "StarDay", "EndDay"},
             {{kFree, 0, 0, 10000, 10000, 10000, 10, from, to},
              {kDiamonds, 201, 1, 10000, 10000, 10000, 1, from, to},
              {3002, 201, 1, 10000, 10000, 10000, 2, from, "2000/01/02"},
              {kWooden, 301, 3, 10000, 10000, 10000, 30, "", ""},
              {kSilver, 302, 1, 6000, 10000, 10000, 31, "", ""},
              {kGolden, 303, 1, 0, 0, 10000, 3, "", ""}});
        // The start and end values share out a rarity's chance among its monsters: in the
        // diamonds' pool 1 to 10 and 11 to 20 give each of the two one half.
        Fill("monsterprobability",
             {"CachaponId", "RarityId", "MonsterId", "StartChanceValue", "EndChanceValue", "OrderBy"},
             {{kFree, 1, 12003, 1, 10, 1},
              {kDiamonds, 1, 12003, 1, 10, 3},
              {kDiamonds, 3, 12003, 1, 10, 1},
              {kDiamonds, 3, 12020, 11, 20, 2},
              {kWooden, 1, 12003, 1, 10, 1},
              {kGolden, 3, 12003, 1, 10, 1}});
        // Ten shares against thirty. The pool's totals of 6000 and 10000 leave 40% for rarity 2,
        // so the monsters get 10% and 30% once both can be drawn.
        Fill("monsterprobability",
             {"CachaponId", "RarityId", "MonsterId", "StartChanceValue", "EndChanceValue", "OrderBy"},
             {{kSilver, 2, 12003, 1, 10, 2}, {kSilver, 2, 12020, 11, 40, 3}});
        Fill("cachaponpickup", {"CachaponId", "WeekId", "MonsterId", "Parts"},
             {{kDiamonds, 1, 12020, 4}, {kDiamonds, 2, 12003, 4}});
        // Monster 12020 can't be drawn or featured before stage 21, which several tests use by
        // moving the player there and back.
        Fill("monsterarrival", {"MonsterId", "Stage"}, {{12020, 21}});
        Fill("monsterbase", {"Id", "Type", "SkillId", "InitialOccupation", "HighOccupation"},
             {{12003, 1, 20, 120001, 111101}, {12020, 1, 20, 120001, 111101}});
        Fill("occupationbase",
             {"Id", "RarityId", "Star", "SizeScale", "Hierarchy", "Arms", "MaxLevel", "HP", "ATK", "DEF",
              "AS", "AR", "CD", "AttackId", "SkillId1"},
             {{111101, 3, 0, 1.0f, 2, 2, 60, 1000, 100, 100, 1.0f, 1.0f, 1.5f, 10, 21}});
    }
    int Draw(int pool, int quantity) {
        // Starts at -1, so a callback that isn't run can't pass for a success.
        int error = -1;
        // The price is worked out from the pool's own row: ten draws at three whistles cost 30,
        // and the free pool comes to 0.
        int cost = quantity * Recruitment().Pool(pool).ItemQuantity;
        Await(Recruitment().Draw(pool, quantity, cost, [&](int errorCode, const DrawnMonsters& monsters) {
            error = errorCode;
            drawn = monsters;
        }));
        return error;
    }
    // Changes the stage on the server and in the game together, since the rates come from one and
    // are judged by the other.
    void ComeTo(int stage) {
        OnServer([stage](Player& player) { player.Part<ZVRR_AccountAUTH>()._GameStage = stage; });
        User().SetGameStage(stage);
    }
    // Loads the rates anew each time and joins those of one rarity in the order of the list, each
    // followed by a space.
    std::string Chances(int pool, int rarity) {
        Await(Recruitment().GetAllPoolRateList(false));
        std::string text;
        for (const auto& rate : Recruitment().GetCachaponRateList(pool))
            if (rate._RarityId == rarity) text += rate._ClientChanceValue + " ";
        return text;
    }
    int Owned(int item) { return System<ItemSystem>().GetOwnItemCount(item); }
    void LoadItems() { Await(System<ItemSystem>().SendGetItemListPacket({}, false)); }
    CachaponSystem& Recruitment() { return System<CachaponSystem>(); }
    // What the last call of Draw was answered with; a refused draw overwrites it too.
    DrawnMonsters drawn;
};

TEST_F(RecruitmentTest, FirstWhistleIsAloneAndBringsTheHighestRarity) {
    LoadItems();
    // As long as the golden whistle is there, its pool is offered alone, although others are open.
    EXPECT_EQ(Recruitment().GetCurPools(), std::vector{kGolden});
    int before = int(User().UserMonsters.Count());
    ASSERT_EQ(Draw(kGolden, 1), 0);
    ASSERT_EQ(drawn.size(), 1u);
    // The golden pool's totals are 0, 0 and 10000, so the whole range belongs to the highest
    // rarity.
    EXPECT_EQ(drawn[0].rarityType, Rarity::UR);
    EXPECT_EQ(drawn[0].ProfessionID, 111101) << "as the pool shows it";
    EXPECT_TRUE(drawn[0].bRewardShow);
    std::string picture =
        OnServer([](Player& player) { return player.Part<ZVRR_AccountAUTH>()._HeadMarkId; });
    EXPECT_EQ(picture, "Figlet") << "it becomes the player's";
    EXPECT_EQ(User().HeadMarkId, picture);
    EXPECT_EQ(User().UserMonsters.Count(), before + 1);
    EXPECT_EQ(Owned(303), 0);
    // One whistle opens its pool, though a draw costs three; what is over is not offered.
    EXPECT_EQ(Recruitment().GetCurPools(), (std::vector{kDiamonds, kFree, kWooden}));
    LoadItems();
    EXPECT_EQ(Owned(303), 0) << "the server took it too";
}

TEST_F(RecruitmentTest, FreeDrawsRunOutForAWhile) {
    EXPECT_TRUE(Recruitment().HasFreeDraw());
    for (int i = 0; i < kFreeDraws; ++i) EXPECT_EQ(Draw(kFree, 1), 0);
    EXPECT_EQ(CachaponSystem::FreeDrawsUsed(), kFreeDraws);
    EXPECT_FALSE(Recruitment().HasFreeDraw());
    // Makes the game believe that all draws are left. The refusal that follows has to correct the
    // count.
    CachaponSystem::FreeDrawsUsed() = 0;
    EXPECT_EQ(Draw(kFree, 1), int(kNoFreeDraw));
    EXPECT_EQ(CachaponSystem::FreeDrawsUsed(), kFreeDraws) << "the server knows better";
    // The free pool gives single draws; ten at once are refused.
    EXPECT_NE(Draw(kFree, 10), 0);
}

// While the page stays open, in each of the day's three parts.
TEST_F(RecruitmentTest, FreeDrawsAreBackWhenTheButtonSays) {
    // Half past seven lies in the first part of the day, so the three times below follow one
    // another without a gap.
    Clock::TakeOver(DateTime(2026, 12, 24, 7, 30).Ticks());
    User().LoginTime = DateTime::Now();
    Await(Panels().OpenPanelAsync("Page_Cachapon"));
    Panels().SendPanels("RightSwitchPool");
    for (DateTime back : {DateTime(2026, 12, 24, 8), DateTime(2026, 12, 24, 16), DateTime(2026, 12, 25)}) {
        int error = 0;
        // Draws until the server refuses, so it doesn't matter how many free draws were left at
        // the start of a part.
        while (error == 0)
            Await(Recruitment().Draw(kFree, 1, 0, [&](int code, const auto&) { error = code; }));
        EXPECT_EQ(error, int(kNoFreeDraw));
        // The button names the time in the player's own zone, so the expected time has to be
        // converted as well.
        std::string named = back.Local().ToString("HH:mm");
        Do("wait 1.1\n expect Text_Free " + named + "\n wait gone remainTime");
        // Moves the calendar to the very moment that was named and runs the timer by hand, which
        // has to bring the free draws back on the open page.
        Clock::SetCalendar(back.Ticks());
        application->CrossDayTimer();
        Do("wait 1.1\n wait remainTime\n wait 0.1");
    }
    Clock::GiveBack();
}

TEST_F(RecruitmentTest, TenthTenDrawIsCertain) {
    LoadItems();
    // Ten draws of ten bring 100 monsters, so the bag must be large enough or a draw would be
    // refused halfway.
    OnServer([](Player& player) { player.Part<ZVRR_AccountAUTH>()._MonsterBagSize = 200; });
    int owned = Owned(kDiamondBalls);
    // All but the last of the series. Each draw of ten raises the pool's counter by one.
    for (int i = 1; i < kCertainTenDraw; ++i) {
        ASSERT_EQ(Draw(kDiamonds, 10), 0);
        EXPECT_EQ(CachaponSystem::TenDraws(kDiamonds), i);
    }
    ASSERT_EQ(Draw(kDiamonds, 10), 0);
    // This pool has no chance for the highest rarity, so the one monster of it can only come from
    // the guarantee. The counter then starts again from 0.
    EXPECT_EQ(std::ranges::count(drawn, Rarity::UR, &cachaponMonsterData::rarityType), 1);
    EXPECT_EQ(CachaponSystem::TenDraws(kDiamonds), 0);
    EXPECT_EQ(Owned(kDiamondBalls), owned - 100);
}

// The badges are larger than the card's back, and their pictures come when it lies there already.
TEST_F(RecruitmentTest, CardsHideTheirBadgesUntilTheyTurn) {
    cachaponMonsterData monster{.MonsterID = 12003, .rarityType = Rarity::N, .ProfessionID = 120001};
    Await(CachaponResultUIPage::Open(DrawnMonsters(10, monster), kDiamonds));
    // Long enough for the card to lie there with its picture loaded, and too short for the last of
    // the ten to have turned.
    Do("wait 0.4");
    auto cards = Panels().GetSceneUI("Page_CachaponResult")->Holder().GetAll<Slot_CachaponResult>(false);
    Slot_CachaponResult& card = *cards.back();
    auto badge = card.Holder().FindNamed("monsterArmsImage")->Get<UIImage>();
    // Without a picture the next check would pass for the wrong reason.
    ASSERT_TRUE(badge->GetSprite());
    // A badge counts as hidden if it is switched off or fully transparent; either will do.
    EXPECT_FALSE(badge->Enabled() && badge->GetColor().a > 0);
    card.SetRevealed(true);
    EXPECT_TRUE(badge->Enabled() && badge->GetColor().a == 1);
}

TEST_F(RecruitmentTest, MonstersTurnUpOnTheWay) {
    // Monster 12020 hasn't arrived yet, so 12003 gets the whole 40% instead of its 10.
    EXPECT_EQ(Chances(kSilver, 2), "40% ") << "one of the two has all draws";
    EXPECT_FALSE(Recruitment().RatesAreOld());
    ComeTo(21);
    // A new stage may bring new monsters, so the rates loaded before it no longer hold and have to
    // be asked for again.
    EXPECT_TRUE(Recruitment().RatesAreOld());
    EXPECT_EQ(Chances(kSilver, 2), "10% 30% ");
}

TEST_F(RecruitmentTest, AnotherMonsterIsFeaturedEachWeek) {
    Clock::TakeOver(DateTime(2026, 5, 6, 12).Ticks());  // a Wednesday
    // Asks the server each time, so that a changed date or stage is taken into account. The call
    // of value() throws if the pool features nobody.
    auto featured = [&] {
        Await(Recruitment().GetAllPoolRateList(false));
        return Recruitment().Featured(kDiamonds).value();
    };
    EXPECT_EQ(featured().MonsterID, 12003);
    EXPECT_EQ(featured().NextWeekID, 0) << "who hasn't met the other one keeps it";
    EXPECT_EQ(featured().CloseTime, 0);

    ComeTo(21);
    auto first = featured();
    // The week ends on Monday at midnight, five days after that Wednesday.
    EXPECT_EQ(DateTime(first.CloseTime), DateTime(2026, 5, 11));
    // Whichever of the two comes first, the other one must be next. The sum checks this without
    // fixing whose week it is.
    EXPECT_EQ(first.MonsterID + first.NextWeekID, 12003 + 12020);
    EXPECT_EQ(Recruitment().GetMainMonsterList(kDiamonds).front().MonsterID, first.MonsterID);
    EXPECT_FALSE(Recruitment().RatesAreOld());
    // One minute into the new week, which is enough to make the rates old and to change the
    // featured monster.
    Clock::SetCalendar(DateTime(2026, 5, 11, 0, 1).Ticks());
    EXPECT_TRUE(Recruitment().RatesAreOld());
    EXPECT_EQ(featured().MonsterID, first.NextWeekID);
    EXPECT_EQ(DateTime(featured().CloseTime), DateTime(2026, 5, 18));

    ComeTo(1);
    // Two weeks after 11 May, and with two monsters in turn that is the same one's week.
    Clock::SetCalendar(DateTime(2026, 5, 25, 12).Ticks());  // the same one's turn again
    EXPECT_EQ(featured().MonsterID, 12003);
    ComeTo(21);
    EXPECT_EQ(featured().MonsterID, 12003) << "a victory sends nobody away before the week is over";
    Clock::GiveBack();
}

TEST_F(RecruitmentTest, RefusedDrawsChangeNothing) {
    LoadItems();
    int wooden = Owned(301), monsters = int(User().UserMonsters.Count());
    // Ten draws at three whistles each need 30, more than the player has. The second refusal has
    // another reason: pool 3002 ended in the year 2000.
    EXPECT_EQ(Draw(kWooden, 10), int(kNotEnough));
    EXPECT_EQ(Draw(3002, 1), int(kPoolClosed));
    EXPECT_EQ(Owned(301), wooden);
    EXPECT_EQ(User().UserMonsters.Count(), monsters);
    EXPECT_EQ(User().CachaponNum, 0);
}

TEST_F(RecruitmentTest, ClosedPoolsCanBeLetGo) {
    // Drops pool 3002, whose days are over. The silver and the golden pool stay, even though they
    // are offered only to a player who has their whistle.
    Recruitment().GetActiveCachaponPool();
    std::vector<int> left;
    for (const auto& [id, pool] : Recruitment().CachaponDataList) left.push_back(id);
    // Sorted first, so that the check doesn't depend on the order in which the container gives out
    // its pools.
    std::ranges::sort(left);
    EXPECT_EQ(left, (std::vector{kFree, kDiamonds, kWooden, kSilver, kGolden}));
}

TEST(Recruitment, PoolsAreOpenFromMidnightToMidnight) {
    // A pool without days counts as closed here. Pools such as the wooden one have none either and
    // are offered because their item is owned.
    CachaponDataModel pool;
    EXPECT_FALSE(PoolIsOpen(pool, DateTime(2024, 5, 1))) << "it has no days";
    pool.StarDay = DateTime(2024, 5, 1), pool.EndDay = DateTime(2024, 5, 10);
    EXPECT_FALSE(PoolIsOpen(pool, DateTime(2024, 4, 30, 23, 59, 59)));
    EXPECT_TRUE(PoolIsOpen(pool, DateTime(2024, 5, 1)));
    // The last moment is the midnight with which 10 May begins, and one second later the pool is
    // closed.
    EXPECT_TRUE(PoolIsOpen(pool, DateTime(2024, 5, 10)));
    EXPECT_FALSE(PoolIsOpen(pool, DateTime(2024, 5, 10, 0, 0, 1)));
}

TEST(Recruitment, DayHasThreePartsOfFreeDraws) {
    // The next time is given in hours from the midnight before, so 24 is the following midnight.
    // The zone changes within the last minute ahead of 8 and of 24, while 15:59:30 still belongs
    // to zone 1.
    struct {
        int hour, minute, second, zone, next;
    } cases[] = {{0, 0, 0, 3, 8},   {7, 59, 0, 3, 8},   {7, 59, 1, 1, 16},  {15, 59, 30, 1, 16},
                 {16, 0, 0, 2, 24}, {23, 59, 0, 2, 24}, {23, 59, 30, 3, 24}};
    for (auto& c : cases) {
        DateTime time(2024, 5, 1, c.hour, c.minute, c.second);
        EXPECT_EQ(FreeTimeZone(time), c.zone) << time.ToString();
        EXPECT_EQ(NextFreeDraws(time), time.Date() + TimeSpan::FromHours(c.next)) << time.ToString();
    }
}

// Pages of 100 in a view of 100.
TEST(LevelScrollTest, StopsAtTheNearestPage) {
    SceneObject& strip = SceneObject::Create("strip");
    auto& scroll = strip.Add<LevelScroll>();
    UIRect::Ensure(strip).SetSizeDelta({100, 100});
    scroll.content = UIRect::Ensure(SceneObject::Create("pages", &strip));
    scroll.content->SetSizeDelta({300, 100});
    scroll.GeneratePageArray(3);
    int told = 0;
    scroll.ScrollEvent.Add([&] { ++told; });
    // The strip can move by 300 - 100 = 200, so its pages lie at 0, 0.5 and 1. A release at 0.25
    // is halfway between the first two and stays with the page selected before; 0.3 is nearer to
    // the second, and 0.9 to the third.
    struct {
        int selected;
        float releasedAt;
        int stopsAt;
    } cases[] = {{0, 0.25f, 0}, {1, 0.25f, 1}, {0, 0.3f, 1}, {0, 0.9f, 2}, {2, 0.1f, 0}};
    PointerEvent event;
    for (auto& c : cases) {
        scroll.ForwardSelectIndex(c.selected);
        scroll.SetNormalizedPosition(c.releasedAt, 0);
        scroll.OnEndDrag(event);
        EXPECT_EQ(scroll.index, c.stopsAt) << c.selected << " released at " << c.releasedAt;
    }
    // One event for each release, even where the page stays the same. Selecting a page directly
    // raises none.
    EXPECT_EQ(told, 5);
    scroll.RightMoveEvent();
    scroll.ForwardSelectIndex(3);
    EXPECT_EQ(scroll.index, 1) << "there is no fourth page";

    scroll.vertical = false;
    told = 0;
    // Checks after each turn that the strip rests exactly on its page: with three pages, index / 2
    // gives 0, 0.5 or 1.
    auto turn = [&](float towardsUser) {
        event.wheel = {0, -towardsUser};
        scroll.OnScroll(event);
        EXPECT_NEAR(scroll.NormalizedPosition(0), float(scroll.index) / 2, 0.001f) << "between two pages";
        return scroll.index;
    };
    EXPECT_EQ(turn(1), 2);
    EXPECT_EQ(turn(3), 2) << "the last one";
    EXPECT_EQ(turn(-0.5f), 2) << "half a notch";
    // The second half completes the notch begun by the first, so the page turns now.
    EXPECT_EQ(turn(-0.5f), 1);
    // Only real changes count here: from the second page to the third and back. Turning on at the
    // last page and half a notch raise nothing.
    EXPECT_EQ(told, 2);
    // This test has no fixture to clear up after it, so it removes the strip from the loop itself.
    Loop::Clear();
}

}  // namespace
