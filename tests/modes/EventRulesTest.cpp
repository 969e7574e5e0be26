// What the server decides in the festivals' games, as the client learns it.
#include "server/Festival.h"
#include "social/mail/MailSystem.h"
#include "tests/modes/EventsFixture.h"

namespace {

// Plays the dice board and the duels through the client's event system and checks the error codes,
// positions, item counts and mails that come back. StandAt skips the play before a scene by
// writing the position into the server's player, then fetches so that the client knows it too. The
// other helpers await one request each and hand back its error, which starts at -1 so that a
// callback that did not run cannot pass for success. The tests then move the calendar past the
// festival's dates to see what is still accepted.
class EventRules : public EventsFixture {
protected:
    void StandAt(int count) {
        OnServer([&](Player& player) {
            auto& board = player.Part<ZVRR_RichManGetData>();
            // The history is cleared along with the position, so a node settled earlier in the
            // test can be settled again.
            board._RichManCount = count, board._MapExploreHistory.clear();
        });
        Await(Events().GetRichManExploreList(false, {}));
    }
    int Throw(int* eyes = nullptr) {
        int error = -1;
        std::shared_ptr<ZVRR_RichManDice> answer;
        Await(Events().SendRichManDicePlay(Ends(error, &answer)));
        if (eyes && answer) *eyes = answer->_OneCount;
        return error;
    }
    int Settle(int node, int outcome) {
        int error = -1;
        Await(Events().SendRichManBattleAns(node, outcome, 1, 1, Ends<ZVRR_RichManSendBattleAns>(error)));
        return error;
    }
    // Gives the key that Report needs or, when the server refuses, the error number as text, so
    // one string serves both. The answer is read only when the error is 0.
    std::string StartDuel() {
        int error = -1;
        std::shared_ptr<ZVRR_ThanSizeBattleStart> answer;
        Await(Events().SendStartThanSizeBattleAsync(Ends(error, &answer)));
        return error == 0 ? answer->_CompletionKey : std::to_string(error);
    }
    int Report(std::string key, int mine, int theirs) {
        int error = -1;
        Await(Events().SendGetThanSizeBattleAnswer(key, mine, theirs, Ends<ZVRR_ThanSizeBattleAns>(error)));
        return error;
    }
    int Claim(int victories) {
        int error = -1;
        Await(Events().SendGetThanSizeReward(victories, Ends<ZVRR_ThanSizeGetReward>(error)));
        return error;
    }
};

TEST_F(EventRules, DiceOfTheDayGoFirstAndNoThrowPassesTheStart) {
    // Five throws a day are free and two dice are owned, which makes seven. After the first, 6 are
    // left and both dice are still there; the dice shrink only once left falls below 2.
    Own(kDie, 2);
    for (int left = 6; left >= 0; --left) {
        StandAt(6);
        int eyes = 0;
        EXPECT_EQ(Throw(&eyes), 0);
        // From 6, two eyes lead to 8, but three or more end on 9, the start of the second lap.
        EXPECT_EQ(Events().AllRichManCount, std::min(6 + eyes, kIsles + 1));
        EXPECT_EQ(Events().RichManDailyQuantity, left);
        EXPECT_EQ(Owned(kDie), std::min(left, 2));
    }
    StandAt(6);
    EXPECT_EQ(Throw(), int(kNotEnough));
    ExpectAgreement();
}

TEST_F(EventRules, BattlesOnTheBoardMoveItsPlayer) {
    // The order matters: these values are sent to the server as the outcome, with 0 for a victory.
    enum { kWon, kLost, kGaveUp };
    struct {
        const char* name;
        int at, outcome, to, gold, tokens;
    } cases[] = {
        {"won: onto gold", 7 + kIsles, kWon, 2 * kIsles + 1, 0, 7},
        {"won on the last isle: the next lap's start", kIsles, kWon, kIsles + 1, 0, 7},
        {"won", 3, kWon, 5, 100, 7},
        {"lost: back to the start", 3, kLost, 1, 0, 0},
        {"given up", 3, kGaveUp, 2, 100, 0},
        {"lost in a later lap", kIsles + 8, kLost, kIsles + 6, 100, 0},
    };
    // A victory moves two ahead but not past a start, a defeat two back, giving up one back. So 15
    // goes to 17, 8 stops at 9, and 16 falls to 14, which is node 6 and pays its gold.
    for (auto& c : cases) {
        StandAt(c.at);
        // Positions count on through the laps while nodes begin again at 1: position 15 is node 7.
        int node = (c.at - 1) % kIsles + 1, gold = Owned(101), tokens = Owned(kTokens);
        EXPECT_EQ(Throw(), int(kBadRequest)) << c.name << ": somebody stands in the way";
        // Naming the node before the one stood on must fail and change nothing, or the settlement
        // after it would not succeed.
        EXPECT_NE(Settle(node - 1, c.outcome), 0) << c.name;
        EXPECT_EQ(Settle(node, c.outcome), 0) << c.name;
        EXPECT_EQ(Events().AllRichManCount, c.to) << c.name;
        EXPECT_EQ(Owned(101) - gold, c.gold) << c.name;
        EXPECT_EQ(Owned(kTokens) - tokens, c.tokens) << c.name;
        EXPECT_NE(Settle(node, c.outcome), 0) << c.name << ": only once";
    }
    ExpectAgreement();
}

TEST_F(EventRules, AfterTheEndOnlyWhatHadBegunIsSettled) {
    StandAt(3);
    std::string key = StartDuel();
    // The very moment the main window ends, which already counts as over for new throws and duels.
    GoTo({2026, 12, 30, 0});
    EXPECT_EQ(Settle(3, 0), 0);
    EXPECT_EQ(Throw(), kEventOver);
    EXPECT_EQ(Report(key, 3, 1), 0);
    EXPECT_EQ(StartDuel(), std::to_string(kEventOver));
    // The next round, 26 days after the first began.
    GoTo({2027, 1, 12, 0});
    Await(Events().GetRichManExploreList(false, {}));
    EXPECT_EQ(Events().AllRichManCount, 1);
    EXPECT_TRUE(Events().RichManExploreHistoryList.empty());
    // The duel reported above was won 3:1, so one victory would have been enough in the old round.
    EXPECT_NE(Claim(1), 0) << "the victories were those of the last one";
}

TEST_F(EventRules, AChestIsForACompletedLapAndOpensOnce) {
    StandAt(kIsles + 1);
    int error = -1;
    auto claim = [&](int lap) {
        Await(RichManPacket().GetCycReward(1, lap, Ends<ZVRR_RichManGetReward>(error)));
        return error;
    };
    // Position 9 means one lap is done, so the second chest is asked for first and must not use up
    // the first.
    EXPECT_EQ(claim(2), int(kNothingToClaim));
    EXPECT_EQ(claim(1), 0);
    EXPECT_EQ(claim(1), int(kNothingToClaim));
}

TEST_F(EventRules, WhatWasLeftBehindComesByMail) {
    constexpr int kGolden = 303;
    auto play = [&](int laps, int victories) {
        StandAt(laps * kIsles + 1);
        OnServer([&](Player& player) { player.Part<ZVRR_ThanSizeGetData>()._Score = victories; });
    };
    auto mailed = [&, last = int64_t(0)]() mutable {
        Await(System<MailSystem>().SendMailGetListPacket({}));
        int whistles = 0;
        // A mail counts when its id is above the highest met so far, and last keeps that mark
        // between calls. This relies on the mails being listed by rising id.
        for (const auto& [id, mail] : System<MailSystem>().UserMails())
            if (std::exchange(last, std::max(last, id)) < id)
                for (const auto& [item, quantity] : mail.Gifts) whistles += item == kGolden ? quantity : 0;
        return whistles;
    };
    // Called for its effect alone: mails that are already there will not count below.
    mailed();
    play(2, 3);
    EXPECT_EQ(Claim(1), 0);
    EXPECT_EQ(mailed(), 0);
    GoTo({2026, 12, 30, 0});
    // Chests hold as many as their lap's number, 1 and 2. Of the victories' rewards the first was
    // claimed by hand, which leaves the 2 for three victories.
    EXPECT_EQ(mailed(), 1 + 2 + 2) << "two chests, and the rest of the victories";
    EXPECT_EQ(Claim(3), int(kNothingToClaim));
    GoTo({2026, 12, 31, 0});
    EXPECT_EQ(mailed(), 0) << "once";
    StandAt(3 * kIsles);  // where a fight had begun in time
    EXPECT_EQ(Settle(kIsles, 0), 0);
    // The victory moves 24 to 25 and completes the third lap, whose chest holds 3. The first two
    // are not sent again.
    EXPECT_EQ(mailed(), 3);

    GoTo({2027, 1, 12, 0});
    // The first fetch of a new round puts the board back to its start, so it has to come before
    // play writes a position.
    Await(Events().GetRichManExploreList(false, {}));
    play(1, 1);
    GoTo({2027, 3, 9, 0});
    EXPECT_EQ(mailed(), 1 + 1) << "who comes back in the next round";
}

TEST_F(EventRules, ADuelIsPaidOnceByItsScore) {
    struct {
        int mine, theirs, error, tokens;
    } cases[] = {{6, 0, kBadRequest, 0}, {3, 3, kBadRequest, 0}, {-1, 2, kBadRequest, 0},
                 {3, 1, 0, 8},           {1, 1, 0, 2},           {1, 3, 0, 0}};
    std::string key = StartDuel();
    // A refused report leaves the duel open, so one key serves the three bad scores and then 3:1.
    // An accepted one uses it up, and the cleared key makes the next case start another duel.
    for (auto& c : cases) {
        if (key.empty()) key = StartDuel();
        int before = Owned(kTokens);
        EXPECT_EQ(Report(key, c.mine, c.theirs), c.error) << c.mine << ":" << c.theirs;
        EXPECT_EQ(Owned(kTokens) - before, c.tokens) << c.mine << ":" << c.theirs;
        if (c.error) continue;
        EXPECT_NE(Report(key, 3, 1), 0) << "the same duel again";
        key.clear();
    }
    EXPECT_EQ(Claim(3), int(kNothingToClaim)) << "one was won";
    EXPECT_EQ(Claim(1), 0);
    EXPECT_EQ(Claim(1), int(kNothingToClaim));

    // Five a day, and one may go on over midnight.
    StartDuel(), key = StartDuel();
    EXPECT_EQ(Events().GetThanSizeDailyBattleRemain(), 0);
    EXPECT_EQ(StartDuel(), std::to_string(kNotEnough));
    GoTo({2026, 12, 24, 0, 1});
    EXPECT_EQ(Report(key, 3, 2), 0);
    Await(Events().SendGetThanSizeDataAsync({}));
    // The duel finished after midnight takes nothing from the new day's five.
    EXPECT_EQ(Events().GetThanSizeDailyBattleRemain(), 5);
    ExpectAgreement();
}

}  // namespace
