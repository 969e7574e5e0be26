// The card duel: who beats whom, and a whole game on its pages against the real server.
#include "home/MainMainPage.h"
#include "modes/events/LimitedTimeEventUIPage.h"
#include "modes/events/card_duel/ThanSizeActivityPage.h"
#include "modes/events/card_duel/ThanSizeGamePage.h"
#include "modes/events/card_duel/ThanSizeGameResultPage.h"
#include "tests/modes/EventsFixture.h"

namespace {

// The first six rows chain the weapons into a ring: 2 beats 3, 3 beats 5, 5 beats 4, 4 beats 7 and
// 7 beats 2. In those rows the loser has the higher rarity, so a comparison that looked at rarity
// first would fail. The other six pair weapons that don't decide, such as 2 and 5; there the
// higher rarity wins, and equal ones tie.
TEST(DuelRules, WeaponsDecideAndThenRarity) {
    using enum RoundResult;
    // The opponent comes first in both pairs, but the result is told from the player's side: {2,
    // 3, 1, 3, PlayerLose} is a weapon 2 of rarity 1 beating the player's weapon 3 of rarity 3.
    struct {
        int opponentArms, playerArms, opponentRarity, playerRarity;
        RoundResult result;
    } cases[] = {
        {2, 3, 1, 3, PlayerLose}, {3, 2, 3, 1, PlayerWin}, {7, 2, 1, 3, PlayerLose},
        {4, 7, 1, 3, PlayerLose}, {5, 3, 3, 1, PlayerWin}, {5, 4, 1, 3, PlayerLose},
        {2, 5, 1, 2, PlayerWin},  {2, 5, 2, 2, Tie},       {4, 4, 2, 1, PlayerLose},
        {4, 4, 1, 1, Tie},        {1, 2, 1, 2, PlayerWin}, {2, 6, 3, 2, PlayerLose},
    };
    for (auto& c : cases)
        EXPECT_EQ(CompareTable::Compare({.RarityId = c.opponentRarity, .ArmsId = c.opponentArms},
                                        {.RarityId = c.playerRarity, .ArmsId = c.playerArms}),
                  c.result)
            << c.opponentArms << " against " << c.playerArms;
    // The player's wins come first. With five rounds in a game, 4:0 means that one was tied, which
    // is enough to miss the perfect victory.
    EXPECT_EQ(ResultOfDuel(5, 0), DuelResult::PerfectVictory);
    EXPECT_EQ(ResultOfDuel(4, 0), DuelResult::Victory);
    EXPECT_EQ(ResultOfDuel(0, 0), DuelResult::Tie);
    EXPECT_EQ(ResultOfDuel(1, 3), DuelResult::Failed);
}

TEST(DuelRules, CardsAreDrawnFromTheTopAndPlayedInTheirOrder) {
    CardDeck deck({{.Index = 1}, {.Index = 2}});
    OpponentHandCards hand;
    while (auto card = deck.GetOneCard()) hand.cards.push_back(card);
    EXPECT_TRUE(deck.IsCardDeckEmpty());
    // The used cards are noted in the order in which they were drawn, so {2, 1} shows that the
    // deck gives its last card first.
    EXPECT_EQ(ColumnOf(deck.usedDecks, &DuelCard::Index), (std::vector<int>{2, 1}));
    // The hand answers with its lowest filled slot, so emptying slot 0 moves the answer on to slot
    // 1.
    for (size_t slot : {0u, 1u}) {
        EXPECT_EQ(hand.GetSlotWithCard(), slot);
        hand.cards[slot].reset();
    }
    EXPECT_FALSE(hand.GetSlotWithCard());
}

class CardDuelTest : public EventsFixture {
protected:
    // All cards are the same, so each round is a tie.
    void FillMore() override {
        EventsFixture::FillMore();
        // Without a WHERE it makes all cards equal that are in the table by now, so the base class
        // has to fill its tables first.
        sql.ExecuteReader("UPDATE thansizedeckcard SET RarityId = 1, ArmsId = 2", {});
        // The three tokens that the tests expect after a 0:0 game come from this row.
        Fill("thansizereward", {"Id", "RewardType", "WinQuantity", "RewardItemId1", "RewardQuantity1"},
             {{2, 3, 0, kTokens, 3}});
    }
    void SetUp() override {
        EventsFixture::SetUp();
        Await(ThanSizeActivityPage::Open(*SelectMainActivity(kCardDuelEvent)));
    }
    // Frames as long as a tenth of a second.
    static void Pass(double seconds) {
        // Time is rounded up to whole steps: 0.35 takes four of them, thus 0.4 seconds, and the
        // rounding of doubles can add one more. Expectations about time need that much slack.
        for (; seconds > 0; seconds -= 0.1) Loop::Step(0.1);
    }
    // No time passes here after the fifth card, so the caller decides whether to wait for the
    // result or to leave.
    static void PlayAllCards() {
        Do("wait Page_ThanSizeGame");
        Pass(6);
        Do("tap playCardsButton\n wait scoreboardGroup");
        for (int round = 0; round < 5; ++round) {
            Pass(10);
            Do("tap cardButton\n tap playCardsButton");
        }
    }
    static void PlayOneGame() {
        PlayAllCards();
        Pass(5);
        Do("wait Page_ThanSizeGameResult");
    }
    template <class TPanel>
    static bool IsOpen() {
        auto panel = Panels().GetSceneUI<TPanel>();
        return panel && panel->IsActive();
    }
};

TEST_F(CardDuelTest, AGameIsPlayedReportedAndPlayedAgain) {
    // The number after the slash is what is left: 5 here, 4 after the first game and 3 after the
    // second.
    Do("wait startGameButton\n expect startGameButtonFightChancesText 2325/5\n tap startGameButton");
    int tokens = Owned(kTokens);
    PlayOneGame();
    Do("expect Page_ThanSizeGameResult/scoreboardText 0:0\n wait tieObject\n expect fightChancesText 2324/5");
    EXPECT_EQ(Owned(kTokens), tokens + 3);
    ExpectAgreement();
    // The game page that was closed is not taken for the new one.
    Do("tap fightAgainButton\n wait gone Page_ThanSizeGameResult");
    PlayOneGame();
    Do("tap 40106\n wait gone Page_ThanSizeGameResult\n expect startGameButtonFightChancesText 2323/5");
    EXPECT_FALSE(Panels().GetSceneUI<ThanSizeGamePage>());
    EXPECT_TRUE(IsOpen<ThanSizeActivityPage>());
}

TEST_F(CardDuelTest, NobodyLosesADecidedGameByLeaving) {
    Do("wait startGameButton\n tap startGameButton");
    int tokens = Owned(kTokens);
    // The result page isn't waited for: the player leaves the game page itself, and must still get
    // the tokens of the tie.
    PlayAllCards();
    Do("wait 1\n tap Page_ThanSizeGame/icon\n wait gone Page_ThanSizeGame");
    EXPECT_EQ(Owned(kTokens), tokens + 3);
    ExpectAgreement();
}

TEST_F(CardDuelTest, CardsTellWhenTheyHaveCome) {
    UnUsedCardPool pool;
    EXPECT_FALSE(pool.MoveACard({}, {}, 1));
    for (int i = 0; i < 2; ++i)
        pool.cards.push_back(
            Await(ZVAddressable::InstantiateAsync("Slot_ThanSizeCard"))->Get<Slot_ThanSizeCard>());
    // The first card needs 0.5 seconds and the second 2, so the first is done while the second
    // still moves.
    auto first = pool.MoveACard({}, {3, 0, 0}, 0.5f), second = pool.MoveACard({}, {}, 2);
    EXPECT_NE(first, second);
    std::string told;
    // The last argument holds the scaling back for half a second, so it ends after about one
    // second, long after the turn of 0.3. That is why "turned" is told first, and why the scale is
    // still 1 at the first check.
    second->Scale(
        {2, 2, 2}, 0.5f, [&] { told += "scaled "; }, Ease::Linear, 0.5f);
    second->Rotate({0, 0, 90}, 0.3f, [&] { told += "turned "; });
    Pass(0.35);
    EXPECT_TRUE(first->IsActive());
    EXPECT_EQ(second->Holder().scale, Vec3(1, 1, 1)) << "not yet";
    Pass(0.9);
    EXPECT_FALSE(first->IsActive());
    EXPECT_EQ(first->Holder().WorldPosition(), Vec3(3, 0, 0));
    EXPECT_EQ(told, "turned scaled ");
    EXPECT_EQ(&pool.GetACard(), first.Get()) << "they take turns";
}

TEST_F(CardDuelTest, AStartThatFailsCanBeTriedAgain) {
    Do("tap startGameButton\n wait Page_ThanSizeGame");
    Pass(6);
    // The fault strikes one request only: the second tap gets through without anybody clearing it.
    server.SetFault({.purpose = 24202, .errorCode = kServerFailed});
    Do("tap playCardsButton\n wait 0.5");
    // A duel is counted once the server has accepted its start; opening the page or a refused
    // start costs nothing.
    EXPECT_EQ(Events().GetThanSizeDailyBattleRemain(), 5);
    Do("tap playCardsButton\n wait scoreboardGroup");
    EXPECT_EQ(Events().GetThanSizeDailyBattleRemain(), 4);
    // It asks before it gives a duel away that counts already.
    Do("tap Page_ThanSizeGame/icon\n wait Pop_OKCancelMsg\n tap 9903\n wait gone Page_ThanSizeGame");
}

TEST_F(CardDuelTest, PlayersAreToldWhyNoGameBegins) {
    // Four of the five duels are used up on the server alone. The client has to fetch that before
    // the next start takes the last one.
    OnServer([](Player& player) { player.Part<ZVRR_ThanSizeGetData>()._DailyBattleUse = 4; });
    Await(Events().SendGetThanSizeDataAsync({}));
    Await(Events().SendStartThanSizeBattleAsync({}));
    Await(Events().StartThanSizeGame(2));
    Do("expect Pop_MessageText/_contentText 60853\n tap 9903\n wait gone 9903");
    GoTo({2026, 12, 30});
    Await(Events().StartThanSizeGame(2));
    Do("expect Pop_MessageText/_contentText 60852");
    EXPECT_FALSE(Panels().GetSceneUI<ThanSizeGamePage>());
}

TEST_F(CardDuelTest, VictoriesEarnRewardsOnce) {
    OnServer([](Player& player) { player.Part<ZVRR_ThanSizeGetData>()._Score = 2; });
    // The page was opened in SetUp, before the score was changed, so it has to be set anew to show
    // the two victories.
    Await(Panels().GetSceneUI<ThanSizeActivityPage>()->SetPage(*SelectMainActivity(kCardDuelEvent)));
    int tickets = Owned(303);
    // Title 1906 comes where nothing is paid: for the second button, and for the first once its
    // reward has been taken. Title 10009 comes with the reward, so three taps bring a single
    // ticket.
    Do(R"(
        expect accumVictoryCountText 2
        tap receiveButton#2
        expect Pop_MessageGetItem/title 1906
        tap Pop_MessageGetItem/_buttonClose
        wait gone Pop_MessageGetItem
        wait reflectEffectObject
        tap receiveButton
        expect Pop_MessageGetItem/title 10009
        tap Pop_MessageGetItem/_buttonClose
        wait gone reflectEffectObject
        tap receiveButton
        expect Pop_MessageGetItem/title 1906
    )");
    EXPECT_EQ(Owned(303), tickets + 1);
    ExpectAgreement();
}

TEST_F(CardDuelTest, ANewDayBringsNewDuels) {
    // One duel is used first; otherwise the 5 at the end would be right even if the new day
    // changed nothing.
    Await(Events().SendStartThanSizeBattleAsync({}));
    GoTo({2026, 12, 24, 0, 1});
    Panels().SendPanels("CrossDayUpdate");
    Do("wait 0.5\n expect startGameButtonFightChancesText 2325/5");
}

}  // namespace
