/*
 * Checks the book of monsters a player has met, from the server's history to the client's
 * statuses, rewards and red dots. The tables nest three levels: arms hold rarity groups, and
 * groups hold entries of a monster in an occupation. The fixture fills them, starts a player with
 * some monsters, then loads items before the book, so that rewards can be measured as differences
 * in item counts. Tests that change the server's side by hand call Load() before they look at the
 * client again.
 */
#include "economy/ItemSystem.h"
#include "monsters/MonsterSystem.h"
#include "server/Belongings.h"
#include "server/CollectionBook.h"
#include "shell/RedDotSystem.h"
#include "tests/app/StartersFixture.h"

namespace {

// A new player has 11101 as 111101 and 12001 and 12002 as 120001.
class CollectionBook : public StartersTest {
protected:
    using Status = MonsterSystem::BookStatus;

    void FillMore() override {
        Fill("illustratedbookarms", {"Id", "Arms"}, {{1, 2}, {2, 3}});
        Fill("illustratedbookrarity",
             {"Id", "RarityId", "IllustratedBookArmsId", "RewardItemId1", "RewardQuantity1"},
             {{11, 1, 1, 201, 100}, {12, 2, 1, 201, 200}, {21, 1, 2, 201, 100}});
        // Group 11 is complete from the start, as the player has both of its monsters. Group 12
        // lacks 11101 as 112101, and group 21 lacks 12001 as 111102. The last entry belongs to
        // group 0, which doesn't exist, so it must not appear in the book.
        Fill("illustratedbookoccupation",
             {"MonsterId", "RarityId", "OccupationId", "IllustratedBookRarityId", "RewardItemId1",
              "RewardQuantity1", "RewardItemId2", "RewardQuantity2"},
             {{12001, 1, 120001, 11, 201, 5, 101, 50},
              {12002, 1, 120001, 11, 201, 5, 0, 0},
              {11101, 2, 111101, 12, 201, 10, 0, 0},
              {11101, 2, 112101, 12, 201, 10, 0, 0},
              {12001, 1, 111102, 21, 201, 5, 0, 0},
              {12002, 1, 111102, 0, 201, 5, 0, 0}});
    }
    void Load() { Await(monsters->SendGetBookRewardList({}, false)); }
    int Diamonds() { return System<ItemSystem>().GetOwnItemCount(201); }

    MonsterSystem* monsters = nullptr;
    // The base class has to set up first, since the services and the player's data come from
    // there.
    void SetUp() override {
        StartersTest::SetUp();
        monsters = &System<MonsterSystem>();
        Await(System<ItemSystem>().SendGetItemListPacket({}, false));
        Load();
    }
};

}  // namespace

TEST_F(CollectionBook, KnowsWhomThePlayerHasMet) {
    ASSERT_EQ(monsters->BookOccupationRewards.size(), 5u) << "one entry has no tab";
    // An entry needs the monster in that very occupation: owning 12001 as 120001 doesn't collect
    // 12001 as 111102.
    struct {
        int monster, occupation, rarity;
        Status status;
    } cases[] = {{12001, 120001, 1, Status::RewardWaits},
                 {11101, 111101, 2, Status::RewardWaits},
                 {11101, 112101, 2, Status::NotCollected},
                 {12001, 111102, 1, Status::NotCollected}};
    for (auto& c : cases)
        EXPECT_EQ(monsters->GetBookStatus(c.monster, c.occupation, c.rarity), c.status) << c.occupation;
    // In the order of the table: groups 11, 12 and 21.
    std::vector<int> groups;
    for (const auto& group : monsters->BookGroupRewards) groups.push_back(group._Status);
    EXPECT_EQ(groups, (std::vector<int>{Status::RewardWaits, Status::NotCollected, Status::NotCollected}));
    // The dots are found by the Arms value, 2 or 3, not by the row ids 1 and 2.
    EXPECT_TRUE(monsters->ArmRedDots[2]);
    EXPECT_FALSE(monsters->ArmRedDots[3]);

    // Whom the player gives away again stays in the book.
    OnServer([](Player& player) {
        // Given and taken away before the client loads anything, so the new status can only come
        // from the server's history.
        int id = GiveMonster(player, 12001, 1, 111102)._MonsterSequenceId;
        RemoveMonster(player, id);
    });
    Load();
    EXPECT_EQ(monsters->GetBookStatus(12001, 111102, 1), Status::RewardWaits);
    EXPECT_TRUE(monsters->ArmRedDots[3]);
}

// Also those that stand on none of its pages, and those who have left.
TEST_F(CollectionBook, EveryKindThatWasEverOwnedCounts) {
    EXPECT_EQ(OnServer(KindsEverOwned), 5);
    // The first gift adds no kind: 12001 as 120001 is already known, and another rarity doesn't
    // make it new. The second counts although 12009 is in no entry and leaves at once, so 5
    // becomes 6.
    OnServer([](Player& player) {
        GiveMonster(player, 12001, 2, 120001);
        RemoveMonster(player, GiveMonster(player, 12009, 1, 120001)._MonsterSequenceId);
    });
    EXPECT_EQ(OnServer(KindsEverOwned), 6);
}

TEST_F(CollectionBook, WhomThePlayerHasMetMayBeTheirIcon) {
    Await(monsters->SendGetUesrMonsterHistoryPacket({}, false));
    auto icons = monsters->MonsterHistorys();
    EXPECT_EQ(icons.size(), 5u);
    // An icon's name joins the monster's id and its occupation's id, so one monster can offer
    // several icons.
    EXPECT_TRUE(std::ranges::count(icons, "11101-111101_MonsterIcon"));
}

TEST_F(CollectionBook, PaysEachRewardOnce) {
    int diamonds = Diamonds(), gold = System<ItemSystem>().GetOwnItemCount(101);
    // Pays both rewards of the entry, 5 of item 201 and 50 of item 101.
    Await(monsters->GetOccupationBookReward(12001, 120001, 1, {}));
    EXPECT_EQ(Diamonds(), diamonds + 5);
    EXPECT_EQ(System<ItemSystem>().GetOwnItemCount(101), gold + 50);
    EXPECT_EQ(monsters->GetBookStatus(12001, 120001, 1), Status::RewardClaimed);
    // Adds the group's 100, for 105 in all. The entry of 12002 is still unclaimed, so a group asks
    // whether its monsters were met, not whether their rewards were taken.
    Await(monsters->GetRarityBookReward(11, {}));
    EXPECT_EQ(Diamonds(), diamonds + 105);

    int refused = 0;
    // Generic in its second argument, so that one callback fits the three kinds of reward
    // requests.
    auto count = [&](int errorCode, const auto&) { refused += errorCode != 0; };
    Await(monsters->GetOccupationBookReward(12001, 120001, 1, count));  // again
    Await(monsters->GetOccupationBookReward(11101, 112101, 2, count));  // never met
    Await(monsters->GetRarityBookReward(12, count));                    // not complete
    Await(monsters->GetArmsBookReward(1, count));                       // there is none
    EXPECT_EQ(refused, 4);
    EXPECT_TRUE(System<RedDotSystem>().GetRedDot(Enum_RedDotType::Set_MonsterFiles)) << "others still wait";
    EXPECT_EQ(Diamonds(), diamonds + 105);

    monsters->UpdateArmRedDotState();
    EXPECT_TRUE(monsters->ArmRedDots[2]) << "two more wait";
    // With these two claimed nothing waits any more: group 12 still lacks a monster, so its own
    // reward doesn't light the dot.
    Await(monsters->GetOccupationBookReward(12002, 120001, 1, {}));
    Await(monsters->GetOccupationBookReward(11101, 111101, 2, {}));
    monsters->UpdateArmRedDotState();
    EXPECT_FALSE(monsters->ArmRedDots[2]);
    EXPECT_FALSE(System<RedDotSystem>().GetRedDot(Enum_RedDotType::Set_MonsterFiles));
}

TEST_F(CollectionBook, EachGroupHasItsOwnDot) {
    // The number in a dot's name is not the arms number: arms 5 lead to Career4, and arms 6 share
    // Career1 with arms 2.
    struct {
        int arms, rarity;
        Enum_RedDotType type;
    } cases[] = {{2, 3, Enum_RedDotType::Set_MF_Career1_UR},
                 {5, 1, Enum_RedDotType::Set_MF_Career4_N},
                 {7, 2, Enum_RedDotType::Set_MF_Career5_R},
                 {6, 2, Enum_RedDotType::Set_MF_Career1_R},
                 {3, 4, Enum_RedDotType::Set_MF_Career1_N}};
    for (auto& c : cases) EXPECT_EQ(MonsterSystem::GetMapEnumbyID(c.arms, c.rarity), c.type) << c.arms;
}
