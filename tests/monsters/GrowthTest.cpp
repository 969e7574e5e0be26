/*
 * Sends the requests by which a monster grows and checks the client's state twice: once as the
 * answer left it, and once after loading everything again from the server. Both must agree,
 * because the client works out its new state from the answer without a reload. Refused requests
 * must change nothing and raise no event. The fixture fills small tables, loads items, monsters
 * and strengthening steps, and keeps the player's first monster as the partner that most tests
 * work on.
 */
#include "economy/ItemSystem.h"
#include "engine/core/Format.h"
#include "monsters/MonsterSystem.h"
#include "tests/app/StartersFixture.h"

namespace {

class Growth : public StartersTest {
protected:
    void FillMore() override {
        Fill("occupationbase",
             {"Id", "RarityId", "Star", "SizeScale", "MaxLevel", "AttackId", "SkillId1", "SkillId2"},
             {{111101, 2, 3, 1.0f, 60, 10, 21, 22}});
        Fill("skill", {"SkillId", "SkillLevel", "SkillTemp"}, {{22, 1, 3}});
        Fill("item", {"ItemId", "ItemType"}, {{601, 1}, {5101, 1}});
        // The steps form a chain through PreposeId: 202 needs 201 and costs 7 of item 401, and 203
        // needs 202 and raises skill 20.
        Fill("strengthen",
             {"StrengthenId", "OccupationId", "RarityId", "PreposeId", "QualityType", "DataType",
              "QualityNumber", "ItemId", "Quantity"},
             {{202, 111101, 2, 201, 102, 2, 0.1f, 401, 7}});
        Fill("strengthen",
             {"StrengthenId", "OccupationId", "RarityId", "PreposeId", "QualityType", "SkillId"},
             {{203, 111101, 2, 202, 108, 20}});
        FillGrowth();
    }
    void SetUp() override {
        StartersTest::SetUp();
        monsters = &System<MonsterSystem>();
        items = &System<ItemSystem>();
        Load();
    }
    // Takes the partner from the user data again after each load, so the tests look at the loaded
    // monster and not at one kept from before.
    void Load() {
        Await(items->SendGetItemListPacket({}, false));
        Await(monsters->SendGetMonsterListPacket({}, false));
        Await(monsters->SendGetStrengthenList({}, false));
        partner = User().UserMonsters.begin()->second;
    }
    Ref<MonsterSystem> monsters;
    Ref<ItemSystem> items;
    MonsterSystem::Monster partner;
};

// Of the monster's own skill and that of its class the player can choose one.
class Chosen : public Growth {
protected:
    // Must call the version in Growth as well, or its tables would stay empty.
    void FillMore() override {
        Growth::FillMore();
        Fill("skill", {"SkillId", "SkillLevel", "SkillTemp"}, {{20, 1, 2}});
    }
};

}  // namespace

TEST_F(Chosen, ANewClassKeepsTheSkill) {
    int id = partner->SequenceId;
    Await(monsters->SendMonsterLevelUpPacket(id, 3, 4925, 1900, {}));
    Await(monsters->SendMonsterActiveSkillSetPacket(id, 21, {}));
    Await(monsters->SendMonsterTransferPacket(id, 112101, {}));
    // The first round checks what the client made of the answers. Load() at its end then brings
    // the server's state, which the second round checks.
    for (const char* when : {"as answered", "as loaded"}) {
        EXPECT_EQ(partner->OccupationId, 112101) << when;
        EXPECT_EQ(partner->SkillSelect()->SkillId, 21) << when;
        Load();
    }
}

TEST_F(Growth, SkillsAreListedWithTheirFirstStar) {
    std::string listed;
    for (const auto& [skill, star] : monsters->GetSkillsByStar(*partner))
        listed += Format("{0} at {1} from {2}, ", skill.SkillId, skill.Index, star);
    // Skill 22 is named in the occupation's row for star 3 and so appears from that star on. The
    // other three are there from star 0.
    EXPECT_EQ(listed, "10 at 1 from 0, 20 at 2 from 0, 21 at 3 from 0, 22 at 4 from 3, ");
    // Index 1 is the second skill listed, number 20, the one that step 203 raises.
    auto level = [&] { return monsters->GetSkillsByStar(*partner).at(1).first.SkillLevel(); };
    EXPECT_EQ(level(), 1);
    partner->StrengthenAbility(203);
    EXPECT_EQ(level(), 2) << "the step has raised it";
}

// What the client makes of an answer is what it finds when it loads everything anew.
TEST_F(Growth, ClientAndServerAgreeOnWhatHasGrown) {
    int grown = 0;
    auto count = [&](const MonsterSystem::Monster&) { ++grown; };
    // Counts requests that took effect, not levels: going from 1 to 3 in one request is one event.
    // With the two steps that makes 3, and the change of occupation raises neither event.
    monsters->MonsterLeveledUp.Add(count);
    monsters->MonsterStrengthened.Add(count);
    int id = partner->SequenceId;
    auto done = [&](int errorCode, const MonsterSystem::Monster& monster) {
        EXPECT_EQ(errorCode, 0);
        EXPECT_EQ(monster, partner);
    };
    // The client sends what it expects to have left, not the price: 4925 gold and 1900 experience.
    // Step 201 costs nothing and step 202 takes 7, which leaves 1893.
    Await(monsters->SendMonsterLevelUpPacket(id, 3, 5000 - 75, 2000 - 100, done));
    Await(monsters->SendMonsterStrengthenPacket(id, 201, 401, 0, done));
    Await(monsters->SendMonsterStrengthenPacket(id, 202, 401, 7, done));
    Await(monsters->SendMonsterTransferPacket(id, 112101, {}));
    Await(monsters->SendMonsterActiveSkillSetPacket(id, 21, {}));
    Await(monsters->SendMonsterMyFavouritePacket(id, 1, {}));
    EXPECT_EQ(grown, 3);
    // The answer to the transfer doesn't take the item from the client's store. Without this line
    // the first round would find one more than the 4 the server has.
    items->ModifyUserItem(601, 1, QuantityChange::Less);  // as the screen does that chose the occupation
    for (const char* when : {"as answered", "as loaded"}) {
        EXPECT_EQ(partner->Level, 3) << when;
        EXPECT_EQ(partner->OccupationId, 112101) << when;
        EXPECT_EQ(items->GetOwnItemCount(kSoulGold), 4925) << when;
        EXPECT_EQ(items->GetOwnItemCount(kMonsterExperience), 1893) << when;
        EXPECT_EQ(items->GetOwnItemCount(601), 4) << when;
        Load();
    }
    EXPECT_TRUE(partner->MyFavourite);
}

TEST_F(Growth, NothingIsGivenForNothing) {
    int id = partner->SequenceId, error = 0, events = 0;
    monsters->MonsterLeveledUp.Add([&](const MonsterSystem::Monster&) { ++events; });
    // On an error the callback gets an empty monster, so callers must check the code before they
    // use it.
    auto done = [&](int errorCode, const MonsterSystem::Monster& monster) {
        error = errorCode;
        EXPECT_FALSE(monster);
    };
    Await(monsters->SendMonsterLevelUpPacket(id, 4, 0, 0, done));
    EXPECT_EQ(error, kBadRequest) << "it must change its occupation first";
    Await(monsters->SendMonsterLevelUpPacket(999, 2, 0, 0, done));
    EXPECT_EQ(error, kNotOwned);
    // Step 202 is asked for while 201 has not been taken, so the chain in the table is broken.
    Await(monsters->SendMonsterStrengthenPacket(id, 202, 401, 7, done));
    EXPECT_EQ(error, kBadRequest) << "another step comes before";
    EXPECT_EQ(events, 0);
    EXPECT_EQ(partner->Level, 1);
    EXPECT_EQ(items->GetOwnItemCount(kSoulGold), 5000);
}

TEST_F(Growth, AFavoursRewardWaitsNoLongerOnceItWasAskedFor) {
    // Set on the client alone. The request has to clear it without waiting for a new load.
    partner->HaveReward = true;
    Await(monsters->GetFavorReward(partner->SequenceId, {}));
    EXPECT_FALSE(partner->HaveReward);
}

TEST_F(Growth, AStarUsesUpAnotherMonster) {
    std::vector<int> wild;
    for (const auto& [id, monster] : User().UserMonsters)
        if (monster->RarityId == 1) wild.push_back(id);
    ASSERT_EQ(wild.size(), 2u);
    int evolved = 0;
    monsters->MonsterEvolved.Add(
        [&](const MonsterSystem::Monster& monster) { evolved = monster->SequenceId; });
    // The last list names monsters of the same rarity to use up. Naming the monster itself must be
    // refused, or it would vanish while gaining its star.
    Await(monsters->SendMonsterUpStar(wild[0], {}, {wild[0]}, {}));
    EXPECT_EQ(evolved, 0) << "it can't use up itself";
    Await(monsters->SendMonsterUpStar(wild[0], {}, {wild[1]}, {}));
    EXPECT_EQ(evolved, wild[0]);
    for (const char* when : {"as answered", "as loaded"}) {
        EXPECT_EQ(monsters->GetMonsterBySequenceId(wild[0])->Star, 1) << when;
        // The monster used up must be gone from the client's data at once, not just after the next
        // load.
        EXPECT_FALSE(monsters->GetMonsterBySequenceId(wild[1])) << when;
        Load();
    }
}
