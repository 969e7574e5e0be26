// Errands: who may go, what it costs, and that what they find comes once.
#include "economy/ItemSystem.h"
#include "engine/core/Clock.h"
#include "modes/dispatch/DispatchMonsterSetPop.h"
#include "modes/dispatch/MonsterSendUIPop.h"
#include "modes/dispatch/SendSystem.h"
#include "monsters/MonsterSystem.h"
#include "monsters/MonsterTeamSystem.h"
#include "net/records/Stage.h"
#include "server/Belongings.h"
#include "shell/RedDotSystem.h"
#include "social/friends/SocialSystem.h"
#include "tests/app/PanelsFixture.h"

namespace {

constexpr int kSeeds = 303, kHardStage = 100'007;
constexpr int kArcher = 3, kMage = 4;
constexpr int kForArchers = 3, kForMages = 4;  // errands, whose second place is closed
constexpr int kWild[] = {2, 5};                // of the new player's monsters those that are in no team

// An errand is chosen, started and collected by separate requests. The server decides each of
// them, and the tests compare its answers with the client's copies, which SetUp fetches after
// changing the player.
class DispatchTest : public PanelsTest {
protected:
    // Errands begin at 10:00 and are over by 12:00, where the tests set the clock when they want
    // the finds. The destructor gives the clock back, as it is shared with the tests that follow.
    DispatchTest() { Clock::TakeOver(DateTime(2026, 12, 23, 10).Ticks()); }
    ~DispatchTest() override { Clock::GiveBack(); }
    void SetUp() override {
        PanelsTest::SetUp();
        OnServer([](Player& player) {
            // The whole list is replaced, so the player has 1000 gold and no seeds, and the tests
            // can count seeds from 0.
            player.Part<ZVRR_ItemList>()._DataList = {{kSoulGold, 1000}};
            player.Part<ZVRR_AccountAUTH>()._GameStage = DispatchUnLockLv + 1;
            player.Part<ZVRR_AccountAUTH>()._MaxSendRole = 2;
        });
        // The client's own number is set by hand to match the server's.
        User().MaxSendRoleNum = 2;
        Await(Items().SendGetItemListPacket({}, false));
        Await(System<MonsterSystem>().SendGetMonsterListPacket({}, false));
        Await(System<MonsterTeamSystem>().SendMonsterTeamListPacket({}, false));
        Await(Errands().SendGetListAsync());
    }
    void FillMore() override {
        FillNeighbours(10);
        Fill("item", {"ItemId", "ItemType"}, {{kSeeds, 1}});
        // The first errand asks for no hard stage. The second place of the others stays closed
        // until kHardStage is won, so tests that need two monsters have to record that victory.
        Fill("sendprobability",
             {"SendId", "DifficultStage", "Arms1", "Arms2", "SearchTime", "SearchId1", "SearchId2",
              "SearchId3"},
             {{1, 0, 2, 2, 60, 11, 11, 11},
              {2, kHardStage, 2, 2, 60, 11, 11, 11},
              {kForArchers, kHardStage, kArcher, 2, 60, 11, 11, 11},
              {kForMages, kHardStage, kMage, 2, 60, 11, 11, 11}});
        // All three finds of each errand lead to this row, so whatever is drawn an errand brings
        // four seeds, and two errands bring eight.
        Fill("senditem", {"SearchId", "ItemId1", "Quantity1"}, {{11, kSeeds, 4}});
        Fill("sendcost", {"RarityId", "ItemId", "Quantity"}, {{1, kSoulGold, 10}, {2, kSoulGold, 10}});
        Fill("sendspeedupcost", {"SendId", "ItemId", "Quantity"}, {{1, kSoulGold, 2}});
        // The full chance makes the change of occupation certain; one test relies on it.
        Fill("transfer",
             {"MonsterId", "RarityId", "OccupationId", "NextOccupationId", "StartChanceValue",
              "EndChanceValue"},
             {{12001, 1, 120001, 112101, 0, 10000}});
    }
    ItemSystem& Items() { return System<ItemSystem>(); }
    SendSystem& Errands() { return System<SendSystem>(); }
    // Puts one monster in the first place and leaves the second place and the friend empty;
    // monster 0 takes the choice back. The code starts at -1, so a missing answer counts as a
    // failure.
    int Choose(int errand, int monster) {
        int error = -1;
        Await(Errands().SendSetAsync({{errand, monster}}, [&](int code) { error = code; }));
        return error;
    }
    int Collect(int errand) {
        int error = -1;
        Await(Errands().SendGetRewardAsync({errand}, [&](int code, auto&) { error = code; }));
        return error;
    }
};

TEST_F(DispatchTest, ErrandsAreToldAsTheServerTellsThem) {
    int64_t now = DateTime::Now().Ticks();
    for (int finished : {0, 1}) {
        // The numbers differ from field to field, so two that were swapped on the way to the model
        // and back would show in the text.
        ZVSendList errand{
            2, now + (finished ? -1 : 1) * TimeSpan::kHour, 5, 6, 11101, 11102, 111101, 111102, 7, 11};
        errand._FinishType = finished;
        DispatchDataModel shown(errand);
        EXPECT_EQ(WireObject(ZVSendList(shown)).ToText(), WireObject(errand).ToText());
    }
}

TEST_F(DispatchTest, WhatAnErrandFindsComesOnceAndOnlyWhenItIsOver) {
    int monster = kWild[0];
    EXPECT_NE(Choose(1, 1), 0) << "it fights in the main line";
    ASSERT_EQ(Choose(1, monster), 0);
    // A monster takes up a place as soon as it is chosen, before the errand has started.
    EXPECT_EQ(Errands().MonstersOut(), 1);
    ASSERT_EQ(Errands().SendDatas().size(), 1u);
    EXPECT_EQ(Errands().SendDatas()[0]._MonsterSequence1, monster);
    int gold = Items().GetOwnItemCount(kSoulGold);
    Await(Errands().SendStarAsync({1}, {}));
    EXPECT_LT(Items().GetOwnItemCount(kSoulGold), gold);
    EXPECT_EQ(User().UserMonsters.At(monster)->SendType, UserMonsterDataModel::IsSend);

    // It is away: it can't go elsewhere, and has nothing yet.
    EXPECT_NE(Choose(2, monster), 0);
    EXPECT_NE(Collect(1), 0);
    EXPECT_EQ(Items().GetOwnItemCount(kSeeds), 0);

    // Two hours have gone by, so the errand is over. From here it can't be given up, only
    // collected, and only once.
    Clock::TakeOver(DateTime(2026, 12, 23, 12).Ticks());
    // It starts at 0, unlike the codes above, because a refusal is expected: a callback that isn't
    // called has to fail the test.
    int refused = 0;
    Await(Errands().SendGiveUpAsync(1, [&](int code) { refused = code; }));
    EXPECT_NE(refused, 0) << "called back too late, it brings what it has found";
    EXPECT_EQ(Collect(1), 0);
    EXPECT_EQ(Items().GetOwnItemCount(kSeeds), 4);
    EXPECT_NE(Collect(1), 0);
    EXPECT_EQ(Items().GetOwnItemCount(kSeeds), 4);
    EXPECT_NE(User().UserMonsters.At(monster)->SendType, UserMonsterDataModel::IsSend);
}

TEST_F(DispatchTest, WhoeverSetsOutKeepsTheirPlacesInTeams) {
    auto& teams = System<MonsterTeamSystem>();
    auto& team = User().UserHellMonsterTeams[0];
    auto save = [&] {
        int error = -1;
        Await(teams.SendHellMonsterTeamModifyPacket([&](int code) { error = code; }));
        return error;
    };
    team.Set(1, kWild[0]);
    ASSERT_EQ(save(), 0);
    ASSERT_EQ(Choose(1, kWild[0]), 0);
    Await(Errands().SendStarAsync({1}, {}));
    EXPECT_EQ(save(), 0) << "a place for somebody who is away";
    // The client's team is emptied before it is fetched, so the one monster counted afterwards can
    // only have come from the server.
    team.Clear();
    Await(teams.SendHellMonsterTeamListPacket({}, false));
    EXPECT_EQ(team.Count(), 1u);
}

TEST_F(DispatchTest, ChoicesAreTakenBackByChoosingNobodyOrByTheMainTeam) {
    ASSERT_EQ(Choose(1, kWild[0]), 0);
    ASSERT_EQ(Choose(1, 0), 0);
    // An errand with nobody chosen isn't kept as an empty one; it is gone from the list.
    EXPECT_FALSE(Errands().Find(1));
    ASSERT_EQ(Choose(1, kWild[0]), 0);
    // Chosen is not yet away: until the errand starts, the monster is free for a team. Saving the
    // main team with it makes the server drop the choice, which the client sees after fetching.
    EXPECT_FALSE(HeldByDispatch(*User().UserMonsters.At(kWild[0])));
    User().UserMosterTeams[1].Set(1, kWild[0]);
    Await(System<MonsterTeamSystem>().SendMonsterTeamModifyPacket({}));
    Await(Errands().SendGetListAsync());
    EXPECT_FALSE(Errands().Find(1));
}

// Errands lose a monster or a friend to each other. Prices and pages go by what is held, though the list is
// refused that follows.
TEST_F(DispatchTest, ChoicesAreHeldAsTheServerHoldsThem) {
    // The victory is written to both sides: the server checks the second place by its record, and
    // the client by its own list.
    OnServer([](Player& player) { player.Part<ZVRR_StageGetDifficultRecord>()._DataList = {{kHardStage}}; });
    User().GameStage_Hard = {kHardStage};
    Await(System<SocialSystem>().UpdateMyFriendList(false));
    const int64_t helper = System<SocialSystem>().MyFriendList.at(0)->UserId;
    // Errands are kept by their number, so the order in which they are listed makes no difference
    // to the comparison.
    auto held = [this] {
        std::map<int, std::string> errands;
        for (const ZVSendList& errand : Errands().SendDatas())
            errands[errand._SendId] = WireObject(errand).ToText();
        return errands;
    };
    const auto [a, b] = kWild;
    // Each step starts from what the last one left. Errand 2 first takes the friend from errand 1,
    // then its monster a; after that errand 1 gets b and the friend back while errand 2 is
    // emptied, and at last errand 1 is emptied too.
    const std::vector<ZVSendSetList> kChoices[] = {{{1, a, 0, helper}, {2, 0, b}},
                                                   {{2, b, 0, helper}},
                                                   {{2, b, a}},
                                                   {{1, b, 0, helper}, {2, 0, 0}},
                                                   {{1, 0, 0}}};
    for (const auto& choices : kChoices) {
        // The fault hits the list that follows the choice, so the client has to work out by itself
        // who was lost. The fetch below succeeds and brings the server's view to compare with.
        server.SetFault({.purpose = 21601, .errorCode = 301});
        ASSERT_TRUE(Await(Errands().SendSetAsync(choices, {})));
        auto before = held();
        Await(Errands().SendGetListAsync());
        EXPECT_EQ(before, held()) << &choices - kChoices;
    }
}

// Its next occupation may be of the class that the errand asks for, too.
TEST_F(DispatchTest, WhoeverStaysInItsClassGoesOnItsErrand) {
    ASSERT_EQ(Choose(1, kWild[0]), 0);
    Await(System<MonsterSystem>().SendMonsterTransferPacket(kWild[0], 0, {}));
    // If the occupation hadn't changed, the start below would prove nothing.
    ASSERT_EQ(User().UserMonsters.At(kWild[0])->OccupationId, 112101);
    int error = -1;
    Await(Errands().SendStarAsync({1}, [&](int code) { error = code; }));
    EXPECT_EQ(error, 0);
}

TEST_F(DispatchTest, OneTapChoosesForAllErrands) {
    // Places count monsters, not errands: two of them serve two errands with one monster each, or
    // errand 2 alone with both. The row {1, 0, 0, 0} takes back the choice made for errand 1
    // before the loop; without that choice there would be nothing to give back.
    struct Case {
        const char* name;
        int places;
        bool hardStageWon;
        std::vector<std::array<int, 4>> chosen;  // errand, first, second and friend
    } cases[] = {{"the better one goes first", 2, false, {{1, 5, 0, 8}, {2, 2, 0, 9}}},
                 {"one place", 1, true, {{1, 5, 0, 8}}},
                 {"two go together, and the other errand gives its monster back",
                  2,
                  true,
                  {{2, 5, 2, 8}, {1, 0, 0, 0}}},
                 {"no place", 0, false, {{1, 0, 0, 0}}}};
    // The level makes monster 5 the better of the two free ones, so it is put first in the cases
    // that have a place.
    User().UserMonsters.At(kWild[1])->Level = 19;
    ASSERT_EQ(Choose(1, kWild[0]), 0);
    FriendList helpers;
    for (int id : {8, 9}) {
        ZVFriendList row;
        row._FriendUserId = id;
        helpers.push_back(std::make_shared<FriendData>(row));
    }
    for (const auto& [name, places, won, chosen] : cases) {
        User().MaxSendRoleNum = places;
        // The bool serves as the number of copies: the list is empty, or holds the one stage.
        User().GameStage_Hard.assign(won, kHardStage);
        std::vector<std::array<int, 4>> now;
        for (const auto& choice : ChooseForAll(SelectAllSendProbability(), helpers))
            now.push_back({choice._SendId, choice._MonsterSequence1, choice._MonsterSequence2,
                           int(choice._FriendUserId)});
        EXPECT_EQ(now, chosen) << name;
    }
}

// From the choice to the finds, by the buttons that see to all errands.
TEST_F(DispatchTest, TheListSeesToAllAtOnce) {
    auto list = Open<MonsterSendUIPop>();
    Do("wait 0.3\n tap 21502\n wait 0.3");
    EXPECT_EQ(Errands().MonstersOut(), 2);
    Do("tap 21541\n wait Pop_MessageText\n tap Pop_MessageText/9903\n wait gone Pop_MessageText\n wait 0.3");
    EXPECT_EQ(User().UserMonsters.At(kWild[1])->SendType, UserMonsterDataModel::IsSend);
    EXPECT_FALSE(System<RedDotSystem>().GetRedDot(Enum_RedDotType::Dispatch_Main));
    // Both places are taken at first. One more place changes the reason: there is room then, but
    // both free monsters are away.
    for (std::string why : {"60501", "60508"}) {  // all places are taken, or nobody else is found
        Do("tap 21502\n wait Pop_MessageText\n expect Pop_MessageText/_contentText " + why +
           "\n tap Pop_MessageText/9903\n wait gone Pop_MessageText");
        ++User().MaxSendRoleNum;
    }

    Clock::TakeOver(DateTime(2026, 12, 23, 12).Ticks());
    // The page has to be updated after the clock has moved, as the red dot is expected right
    // afterwards.
    Await(list->UpdatePage());
    EXPECT_TRUE(System<RedDotSystem>().GetRedDot(Enum_RedDotType::Dispatch_Main));
    Do("tap 21542\n wait 0.5");
    // Four seeds from each of the two errands.
    EXPECT_EQ(Items().GetOwnItemCount(kSeeds), 8);
    EXPECT_FALSE(System<RedDotSystem>().GetRedDot(Enum_RedDotType::Dispatch_Main));
}

// Those who fight in the main line come first in the list, and can't go.
TEST_F(DispatchTest, WhoIsChosenTakesAPlaceAndFriendsComeNext) {
    OnServer([](Player& player) { player.Part<ZVRR_StageGetDifficultRecord>()._DataList = {{kHardStage}}; });
    User().GameStage_Hard = {kHardStage};
    Await(System<SocialSystem>().UpdateMyFriendList(false));
    bool closed = false;
    auto open = [&](SendSystem::Errand errand) {
        // The flag outlives the window, whose callback sets it; closed is checked once the window
        // has gone.
        Await(DispatchMonsterSetPop::Open(errand, [&] { closed = true; }));
        Do("wait 0.3");
    };
    auto ready = [] {
        return VisibleTree("Pop_DispatchMonsterSet").find("confirmButton (disabled)") == std::string::npos;
    };

    // Only the errand's number is given, so the window opens with nobody chosen.
    open(std::make_shared<DispatchDataModel>(ZVSendList{2}));
    // The first tap is on one who fights in the main line and takes no place. After the second tap
    // one monster is chosen, so the list of monsters stays and the choice can't be confirmed yet.
    Do("tap ScrollCell_0\n tap ScrollCell_3\n wait monsterScrollRect");
    EXPECT_FALSE(ready()) << "one is missing";
    Do("tap ScrollCell_4\n wait friendScrollRect");
    EXPECT_TRUE(ready()) << "friends needn't help";
    Do("tap friendScrollRect/ScrollCell_1\n wait friendSlot\n tap Pop_DispatchMonsterSet/9903\n"
       "wait gone Pop_DispatchMonsterSet");
    EXPECT_TRUE(closed);
    auto errand = Errands().Find(2);
    ASSERT_TRUE(errand);
    // Either order will do: the sum is 7 for monsters 2 and 5.
    EXPECT_EQ(errand->Monsters[0].SequenceId + errand->Monsters[1].SequenceId, kWild[0] + kWild[1]);
    EXPECT_NE(errand->FriendId, 0);

    // Whoever is asked to stay leaves the first place, and comes back to it.
    open(errand);
    int first = errand->Monsters[0].SequenceId;
    // This empties the first place only. The next one chosen has to fill that gap and not be put
    // behind the second.
    Do("tap monsterSlotButtons\n wait 0.2");
    EXPECT_FALSE(ready());
    Do("tap ScrollCell_3\n wait 0.2\n tap Pop_DispatchMonsterSet/9903\n wait gone Pop_DispatchMonsterSet");
    EXPECT_EQ(Errands().Find(2)->Monsters[0].SequenceId, first);

    // A friend lost meanwhile doesn't come along.
    errand = Errands().Find(2);
    auto& social = System<SocialSystem>();
    auto lost = std::ranges::find(social.MyFriendList, errand->FriendId, &FriendData::UserId);
    ASSERT_NE(lost, social.MyFriendList.end());
    Await(social.DelFriends({(*lost)->UserId}));
    // The errand still names the friend who has just been deleted. Opening and closing the window
    // without a tap has to be enough to drop them.
    open(errand);
    Do("tap Pop_DispatchMonsterSet/9903\n wait gone Pop_DispatchMonsterSet");
    EXPECT_EQ(Errands().Find(2)->FriendId, 0);
}

TEST_F(DispatchTest, NobodyWaitsForACompanionWhoCantCome) {
    OnServer([](Player& player) { player.Part<ZVRR_StageGetDifficultRecord>()._DataList = {{kHardStage}}; });
    User().GameStage_Hard = {kHardStage};
    // None of the player's monsters is of the class that the first place asks for. The choice is
    // kept with only the second place filled, where otherwise both would be needed.
    Await(DispatchMonsterSetPop::Open(std::make_shared<DispatchDataModel>(ZVSendList{kForMages}), {}));
    Do("wait 0.3\n tap ScrollCell_3\n wait 0.4\n tap Pop_DispatchMonsterSet/9903\n"
       "wait gone Pop_DispatchMonsterSet");
    ASSERT_TRUE(Errands().Find(kForMages));
    EXPECT_EQ(Errands().Find(kForMages)->SequenceIds()[0], 0);
}

TEST_F(DispatchTest, WhereNobodyMayGoThePlayerReadsWhy) {
    // Opens the window for an errand with nobody chosen, reads its text and closes it, so that the
    // next question gets a new window.
    auto question = [](int errand) {
        Await(DispatchMonsterSetPop::Open(std::make_shared<DispatchDataModel>(ZVSendList{errand}), {}));
        std::string shown = Panels()
                                .GetSceneUI<DispatchMonsterSetPop>()
                                ->Holder()
                                .FindNamed("content")
                                ->Get<UIText>()
                                ->Text();
        Panels().CloseUI<DispatchMonsterSetPop>(true);
        return shown;
    };
    EXPECT_EQ(question(1), "21535");
    // Monster 1 fights in the main line. As an archer it makes the difference between the two
    // answers: 60506 if somebody fits but is busy, 60507 if nobody fits at all.
    User().UserMonsters.At(1)->MonsterData.Arms = kArcher;
    // Those who have time are for the second place, which doesn't help anybody while it is closed.
    EXPECT_EQ(question(kForArchers), "60506");
    EXPECT_EQ(question(kForMages), "60507");
    // With the last two free monsters defending the arena, even the errand that had its usual text
    // has nobody to send.
    for (int monster : kWild) User().UserMonsters.At(monster)->IsArenaDefBattle = true;
    EXPECT_EQ(question(1), "60506");
}

// The page follows one errand by itself.
TEST_F(DispatchTest, ThePageFollowsAnErrand) {
    auto page = Await(Panels().OpenPanelAsync("Page_Dispatch"));
    Do("wait 0.3\n expect Page_Dispatch/dispatchButtonText 21529");
    ASSERT_EQ(Choose(1, kWild[0]), 0);
    Await(Errands().SendStarAsync({1}, {}));
    // The errand was started past the page, which takes notice when it is shown again.
    page->SetActive(false), page->SetActive(true);
    Do("wait Page_Dispatch/dispatchingGroup");
    // Only the clock moves here. The page has to notice by itself that the errand is over, without
    // being opened again.
    Clock::TakeOver(DateTime(2026, 12, 23, 12).Ticks());
    Do("wait Page_Dispatch/resultGroup\n tap Page_Dispatch/dispatchButton\n wait Pop_MessageGetItem");
    EXPECT_EQ(Items().GetOwnItemCount(kSeeds), 4);
    Do("tap Pop_MessageGetItem/9903\n wait Pop_MessageText\n tap Pop_MessageText/9903\n"
       "wait Page_Dispatch/monsterSetupSlot");
}

// The server lists an errand last whose monsters were chosen again, be it only for a friend to come along.
TEST_F(DispatchTest, ThePageStaysWithTheErrandThatIsChanged) {
    Await(System<SocialSystem>().UpdateMyFriendList(false));
    // Errand 1 gets monster 2 and errand 2 gets monster 5, so there are two errands whose order
    // can change.
    for (int errand : {1, 2}) ASSERT_EQ(Choose(errand, kWild[errand - 1]), 0);
    Await(Panels().OpenPanelAsync("Page_Dispatch"));
    // The friend shows only if the page still stands at the errand that was edited. Had it kept
    // the position in the list, it would show the other one, which has no friend.
    Do("tap Page_Dispatch/editButton\n tap friendScrollRect/ScrollCell_1\n wait 0.4\n"
       "tap Pop_DispatchMonsterSet/9903\n wait gone Pop_DispatchMonsterSet\n wait Page_Dispatch/friendSlot");
}

TEST_F(DispatchTest, MonstersAreMarkedUntilAllMarksAreCleared) {
    std::vector<std::shared_ptr<UserMonsterDataModel>> monsters;
    for (const auto& [id, monster] : User().UserMonsters) monsters.push_back(monster);
    bool closed = false;
    auto pop = Open<DispatchMonsterDownSetPop>();
    // The window takes its title, text, monsters and closing callback in one message, in this
    // order.
    pop->ReceiveMessage({"title", "content", monsters, Action0([&] { closed = true; })});
    // One monster is marked, then 957 clears the marks while the window stays open; only 9903
    // closes it and calls back.
    Do(R"(tap MonsterList/ScrollCell_1
          wait MonsterList/ScrollCell_1/_imageSelected
          tap Pop_DispatchMonsterDownSet/957
          wait gone MonsterList/ScrollCell_1/_imageSelected
          tap Pop_DispatchMonsterDownSet/9903
          wait gone Pop_DispatchMonsterDownSet)");
    EXPECT_TRUE(closed);
}

}  // namespace
