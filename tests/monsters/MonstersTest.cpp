/*
 * Checks the monster, equipment and team systems against the test server, without any window. Load
 * fetches the monsters first and then what refers to them: equipment, strengthening steps and
 * teams. Tests change the client's data, or the server's through OnServer, and load again to see
 * how the two come together. A worn piece is recorded twice, on the piece and on the monster, and
 * CheckWearers holds the two records against each other.
 */
#include "data/MonsterBattlePower.h"
#include "data/state/SimpleMonsterData.h"
#include "economy/ItemSystem.h"
#include "monsters/EquipSystem.h"
#include "monsters/MonsterSystem.h"
#include "monsters/MonsterTeamSystem.h"
#include "tests/app/StartersFixture.h"

namespace {

class Monsters : public StartersTest {
protected:
    // In the order of the game's loading page.
    void Load() {
        Await(System<MonsterSystem>().SendGetMonsterListPacket({}, false));
        Await(System<EquipSystem>().SendAllGetMonsterEquipListPacket({}, false));
        Await(System<MonsterSystem>().SendGetStrengthenList({}, false));
        Await(System<MonsterTeamSystem>().SendMonsterTeamListPacket({}, false));
        Await(System<MonsterTeamSystem>().SendHellMonsterTeamListPacket({}, false));
    }
    // Who wears what and what is worn where say the same.
    void CheckWearers() {
        // Compares two yes or no answers for each pair of piece and monster. This catches a
        // monster that names a piece worn by someone else as well as a piece that names a monster
        // which doesn't have it on.
        for (const auto& [id, piece] : User().UserMonsterEquips)
            for (const auto& [monsterId, monster] : User().UserMonsters)
                EXPECT_EQ(monster->EquipItems.At(piece->EquipPlace()) == id,
                          piece->EquipMonsterSeqID == monsterId)
                    << id;
    }
    // Searches by the kind of equipment, not by the piece's own SequenceID, and returns the first
    // hit or nullptr if the player has none.
    EquipSystem::Piece Piece(int equipId) {
        for (const auto& [id, piece] : User().UserMonsterEquips)
            if (piece->EquipID() == equipId) return piece;
        return nullptr;
    }
};

}  // namespace

TEST_F(Monsters, ANewPlayerHasATeamOfArmedPartners) {
    Load();
    const UserDataModel& user = User();
    ASSERT_EQ(user.UserMonsters.Count(), 5u);
    EXPECT_EQ(user.NowTeamId, 1);
    // Team numbers count from 1 and the list from 0, so team 1 is entry 0.
    ASSERT_EQ(user.UserMosterTeams[0].Count(), 3u);
    for (const auto& [place, sequenceId] : user.UserMosterTeams[0]) {
        const auto& monster = *user.UserMonsters.At(sequenceId);
        EXPECT_TRUE(monster.CheakMonsterBattle(1));
        // Ties the monster to its place, for instance 11102 at place 2.
        EXPECT_EQ(monster.MonsterId, 11100 + place);
        EXPECT_NE(monster.EquipItems.At(Enum_EquipPlace::Weapon), 0);
        EXPECT_EQ(System<MonsterSystem>().GetOccupationArms({user, monster}), monster.Arms());
        EXPECT_EQ(System<MonsterSystem>().GetMonster(sequenceId).front().get(), &monster);
    }
    EXPECT_TRUE(System<MonsterSystem>().GetMonster(999).empty());
    EXPECT_EQ(System<MonsterSystem>().GetOccupationArms(120001, 1, 0, 1), 2);
    // The last argument has to match exactly: 1 finds an entry, while 1.5 is not rounded to it and
    // gives nothing.
    EXPECT_EQ(System<MonsterSystem>().GetOccupationArms(120001, 1, 0, 1.5f), std::nullopt);
    User().UserArenaDefMonsterTeam = user.UserMosterTeams[0];
    EXPECT_EQ(System<MonsterSystem>().UserArenaDefMonsterTeamCount(), 3);
    CheckWearers();
    // Five monsters are there already, so 45 more make 50 and still fit, and 46 would make 51.
    EXPECT_TRUE(System<MonsterSystem>().CheckMonsterBagEnough(45));
    EXPECT_FALSE(System<MonsterSystem>().CheckMonsterBagEnough(46));
}

TEST_F(Monsters, TeamsAndStepsBelongToWhoIsThere) {
    Load();
    auto partner = User().UserMonsters.begin()->second;
    // Nobody owns a monster 999. Loading must pass over its step and still give the partner the
    // one that belongs to it.
    OnServer([&](Player& player) {
        player.Part<ZVRR_MonsterStrengthenList>()._DataList = {{partner->SequenceId, 201}, {999, 201}};
    });
    User().UserMosterTeams[3] = {{2, partner->SequenceId}};
    User().NowTeamId = 4;
    Await(System<MonsterTeamSystem>().SendMonsterTeamModifyPacket({}));
    // Goes straight into the server's list for team 4, as the client has no monster 999 that it
    // could send.
    OnServer([](Player& player) { player.Part<ZVRR_MonsterTeamList>()._DataList4.push_back({5, 999}); });
    Load();
    // Taken anew, as the lists were loaded again and the checks must read what they hold now.
    partner = User().UserMonsters.begin()->second;
    EXPECT_EQ(User().NowTeamId, 4);
    EXPECT_EQ(User().UserMosterTeams[3].Count(), 1u) << "the place of a monster that has gone is empty";
    EXPECT_TRUE(partner->CheakMonsterBattle(1) && partner->CheakMonsterBattle(4));
    // Hell teams are numbered on their own, so a place in team 4 is none in hell team 4.
    EXPECT_FALSE(partner->CheakHellMonsterBattle(4));
    EXPECT_EQ(partner->Strengthens().StrengthenCount(), 1);
}

TEST_F(Monsters, AFailedAnswerChangesNothingAndIsTold) {
    Load();
    // Set only after a good load, so there are five monsters that a failed answer could wrongly
    // clear.
    server.SetFault({.purpose = 20301, .errorCode = 301});
    int told = 0;
    Await(System<MonsterSystem>().SendGetMonsterListPacket([&](int errorCode) { told = errorCode; }, false));
    EXPECT_EQ(told, 301);
    EXPECT_EQ(User().UserMonsters.Count(), 5u);
}

TEST_F(Monsters, EquipmentIsWornByOneMonsterAtATime) {
    Load();
    auto& equipment = System<EquipSystem>();
    auto it = User().UserMonsters.begin();
    // The declarators are evaluated from left to right, so first is read before the iterator moves
    // on.
    auto first = it->second, second = (++it)->second;
    auto sword = Piece(7210), hat = Piece(7220);
    // Starts at -1, so that a 0 can come only from a callback that has run.
    int told = -1;
    auto tell = [&](int errorCode) { told = errorCode; };
    Await(equipment.SetMonsterEquipPacket(sword, second->SequenceId, Enum_SetEquipType::PUT_ON, tell));
    EXPECT_EQ(told, 0);
    EXPECT_EQ(second->EquipItems.At(Enum_EquipPlace::Weapon), sword->SequenceID);
    EXPECT_EQ(first->EquipItems.At(Enum_EquipPlace::Weapon), 0) << "taken from who wore it";
    CheckWearers();
    // Reads the helmet's place anew on each call. Before the hat is put on it gives 0 there, and
    // the sword alone makes no suit; afterwards the same call describes a full one.
    auto worn = [&] {
        return std::vector<int>{sword->SequenceID, second->EquipItems.At(Enum_EquipPlace::Helmet), 0};
    };
    EXPECT_FALSE(equipment.CheckSuitActiveState(worn()));
    Await(equipment.SetMonsterEquipPacket(hat, second->SequenceId, Enum_SetEquipType::PUT_ON, tell));
    ASSERT_TRUE(equipment.CheckSuitActiveState(worn()));
    EXPECT_EQ(equipment.CheckSuitActiveState(worn())->EquipSuitId, 2)
        << "a suit without a first piece is none";
    // Level 0 is already an active suit; -1 is the answer where nothing is worn.
    EXPECT_EQ(equipment.GetSuitLevel(worn()), 0);
    EXPECT_EQ(equipment.GetSuitLevel({0, 0}), -1);

    Await(equipment.SetMonsterAllEquipPacket(second->SequenceId, Enum_SetEquipType::TAKE_OFF, tell));
    EXPECT_TRUE(equipment.GetMonsterEquips(*second).empty());
    // The second monster has just been stripped, so sword and hat are free again for the first.
    Await(equipment.SetMonsterAllEquipPacket(first->SequenceId, Enum_SetEquipType::PUT_ON, tell));
    EXPECT_EQ(equipment.GetMonsterEquips(*first).size(), 2u) << "the best of its class at each place";
    CheckWearers();
    Load();
    EXPECT_EQ(User().UserMonsters.begin()->second->EquipItems.At(Enum_EquipPlace::Weapon), sword->SequenceID)
        << "as the server has it too";
    CheckWearers();
}

TEST_F(Monsters, EquipmentIsFilteredByFlags) {
    Load();
    struct {
        int ranks, classes, parts;
        size_t left;
    } cases[] = {{0x111, 0x11111, 0x111111, 7}, {0, 0x11111, 0x111111, 0}, {0x11, 0x11111, 0x111111, 6},
                 {0x111, 0x1000, 0x111111, 1},  {0x111, 0x11111, 0x10, 3}, {0x1, 0x101, 0x1, 2}};
    // Filters in two ways, by trimming a given list and by fetching a filtered one, and both must
    // leave the same number. Of the seven pieces, 0x11 for the ranks leaves six, so one piece has
    // the rank of the flag 0x100.
    for (auto& c : cases) {
        auto pieces = System<EquipSystem>().GetSortDatas();
        EquipSystem::FilterEquipmentList(pieces, c.ranks, c.classes, c.parts);
        EXPECT_EQ(EquipSystem::GetFilterEquipmentList(c.ranks, c.classes, c.parts).size(), c.left);
        EXPECT_EQ(pieces.size(), c.left) << std::hex << c.ranks << " " << c.classes << " " << c.parts;
    }
    auto sorted = System<EquipSystem>().GetSortDatas();
    // Worn pieces stand before free ones: the third in the list still has a wearer and the fourth
    // has none.
    EXPECT_GT(sorted[2]->EquipMonsterSeqID, 0);
    EXPECT_EQ(sorted[3]->EquipMonsterSeqID, 0);
}

TEST_F(Monsters, BonusesAreReadAsAmountsAndPercentages) {
    constexpr int kAmount = 0, kShare = 1, kAttack = 3, kDodge = 11;
    struct {
        int type, stat;
        float value;
        const char *shown, *ofOwnPiece;
    } cases[] = {{kAmount, kAttack, 30, "+30", "30"},        {kAmount, kAttack, 0, "0", "0"},
                 {kShare, kAttack, 0.046f, "+4.6%", "4.6%"}, {kShare, kDodge, 0.046f, "+4.6", "4.6%"},
                 {kShare, kDodge, 0.05f, "+5", "5.0%"},      {kShare, kDodge, 0.15f, "+15.0", "15.0%"}};
    // A share is shown times 100, so 0.046 becomes 4.6. For kDodge the first text leaves out the
    // percent sign, while the text of an own piece keeps it and has no plus. In float arithmetic
    // 0.05f * 100 is 5 but 0.15f * 100 lands just above 15, which fits +5 beside +15.0.
    for (auto& c : cases) {
        auto row = std::make_shared<MonsterEquipDataModel>();
        row->BuffType1 = c.type, row->BuffAdd1 = c.stat, row->BuffValue1 = c.value;
        EXPECT_EQ(EquipSystem::GetEquipBuffNumbers(*row).at(0).number, c.shown);
        EXPECT_EQ(EquipSystem::GetEachOwnEquipBuffs({1, 0, row, 0}).at(0).number, c.ofOwnPiece);
    }
    Load();
    auto& partner = *User().UserMonsters.begin()->second;
    int64_t power = 0;
    // Each piece is cut to a whole number before it is added, and the total must be built the same
    // way. Two pieces of 10.6 would make 20 and not 21.
    for (const auto& piece : System<EquipSystem>().GetMonsterEquips(partner))
        power += int64_t(piece->Power());
    EXPECT_EQ(System<EquipSystem>().GetAllPowerInMonster(partner), power);
}
