// Whatever players do with their monsters, and in whatever order: what the client has made of the answers is
// what it finds when it loads everything anew. With the game's own tables.
#include <random>

#include "data/MonsterBattlePower.h"
#include "economy/ItemSystem.h"
#include "monsters/EquipSystem.h"
#include "monsters/MonsterSystem.h"
#include "monsters/MonsterTeamSystem.h"
#include "server/Belongings.h"
#include "tests/app/ServicesFixture.h"

namespace {

// The parameter seeds the generator that picks the steps, so a failing walk can be repeated. It is
// also the rarity of the monster in one of the tests, which limits the values it can take. Steps
// may be refused by the server; that is part of the walk, as client and server must agree after a
// refusal too.
class GrowthWalk : public ServicesTest, public testing::WithParamInterface<int> {
protected:
    void SetUp() override {
        // Finds the database beside the running test program, whatever directory it was started
        // from.
        auto program = std::filesystem::canonical("/proc/self/exe").parent_path();
        sql.ExecuteReader("ATTACH ? AS game", {}, {(program / "data.db").string()});
        // Copies the known tables into the test's own database. A table's name can't be bound as a
        // parameter, so it is formatted into the text. SELECT * relies on the same columns in the
        // same order on both sides.
        for (auto* table : Zavel::Data::TableData::All())
            sql.ExecuteReader(Format("INSERT INTO main.{0} SELECT * FROM game.{0}", table->TableName), {});
        sql.ExecuteReader("DETACH game", {});
        Begin();
        OnServer([](Player& player) {
            // Plenty of everything, so that a walk is rarely stopped by an empty store.
            for (int item : {101, 401}) AddItem(player, item, 3'000'000);
            for (int item : {201, 601, 602, 603, 604, 1201, 1202, 1203, 1204, 1205, 5101, 5102, 5103, 5104})
                AddItem(player, item, 400);
            // Gives 28 monsters. Each kind comes twice in rarity 1, so that a star can find
            // another of the same kind to use up.
            for (int monster = 12001; monster < 12008; ++monster)
                for (int rarity : {1, 1, 2, 3}) GiveMonster(player, monster, rarity, 120001, 8);
            // Equipment ids are built from arms, place and rank: arms 2 at place 3 with rank 0 is
            // 7000 + 200 + 30 = 7230. This gives 30 pieces, all of rank 0.
            for (int place = 1; place <= 6; ++place)
                for (int arms : {2, 3, 4, 5, 7}) GiveEquipment(player, 7000 + 100 * arms + 10 * place);
        });
        Load();
    }
    void Load() {
        Await(items().SendGetItemListPacket({}, false));
        Await(monsters().SendGetMonsterListPacket({}, false));
        Await(System<EquipSystem>().SendAllGetMonsterEquipListPacket({}, false));
        Await(monsters().SendGetStrengthenList({}, false));
        Await(System<MonsterTeamSystem>().SendMonsterTeamListPacket({}, false));
    }

    // ---- what the player has, a line each
    std::vector<std::string> Belongings() {
        std::vector<std::string> all;
        // Stacks that are used up are left out. A stack of zero that the client keeps would
        // otherwise differ from one that is absent after a load.
        for (const auto& [id, stack] : User().UserItem)
            if (stack->Quantity > 0) all.push_back(Format("item {0}: {1}", id, stack->Quantity));
        for (int id : {101, 201}) all.push_back(Format("item {0}: {1}", id, items().GetOwnItemCount(id)));
        for (const auto& [id, m] : User().UserMonsters) {
            std::string line = Format("monster {0}: {1} level {2} star {3} steps {4}", id, m->OccupationId,
                                      m->Level, m->Star, m->Strengthens().StrengthenCount()) +
                               Format(" fond {0} {1} locked {2} skill {3} power {4} wears",
                                      m->FavorabilityLevel, m->FavorabilityExp, m->MyFavourite,
                                      m->SkillSelect() ? m->SkillSelect()->SkillId : 0, m->FullAP());
            // Who wears what is written from both ends, here by the monster and below by the
            // piece, so a change that reached just one of them shows up as a difference.
            for (const auto& [place, piece] : m->EquipItems) line += Format(" {0}", piece);
            all.push_back(line);
        }
        for (const auto& [id, piece] : User().UserMonsterEquips)
            all.push_back(Format("piece {0}: +{1} on {2}", id, piece->Level, piece->EquipMonsterSeqID));
        // ClientAndServerNeverPart compares two of these lists with a set algorithm that needs
        // sorted input.
        std::ranges::sort(all);
        return all;
    }

    // ---- a step; the screens pay for stars, occupations, treats and refining
    void Pay(int errorCode, int item, int quantity) {
        // Charges the client alone, and just when the server has accepted. An item of 0 means that
        // nothing is to be paid.
        if (errorCode == 0 && item) items().ModifyUserItem(item, quantity, QuantityChange::Less);
    }
    // Gives 0 to count - 1. A count of 0 is raised to 1, which avoids dividing by zero. The plain
    // remainder keeps a walk the same everywhere, since the results of the library's distributions
    // may differ between implementations.
    int Any(int count) { return int(chance() % unsigned(std::max(1, count))); }

    // Takes one random step with one random monster and returns a line for the log, or an empty
    // one if the step had nothing to do.
    std::string Step() {
        auto all = monsters().GetUserMonsters();
        auto m = all[size_t(Any(int(all.size())))];
        int id = m->SequenceId;
        switch (Any(11)) {
            case 0: {
                // At the highest level the current one is asked for again. The request still goes
                // out, so a refusal is walked through as well.
                auto next = MonsterSystem::WithNextLevel(*m);
                int target = next ? m->Level + 1 : m->Level;
                Await(monsters().SendMonsterLevelUpPacket(
                    id, target, items().GetOwnItemCount(101) - m->MonsterData.LevelMoney,
                    items().GetOwnItemCount(401) - m->MonsterData.LevelEXP, {}));
                return Format("{0} levels up", id);
            }
            case 1: {
                // Several steps may be open at a time; the first is taken.
                auto next = m->Strengthens().NextStrengthen();
                if (next.empty()) return "";
                auto step = next.front()->Data;
                Await(monsters().SendMonsterStrengthenPacket(id, step.StrengthenId, step.ItemId,
                                                             step.Quantity, {}));
                return Format("{0} takes step {1}", id, step.StrengthenId);
            }
            case 2: {
                auto price = SelectStarupGrade(m->OccupationId, m->RarityId, m->Star);
                if (!price) return "";
                // Collects monsters of the same rarity without a star. Those of the same kind fill
                // the first list up to the price, and the rest, including surplus ones of the same
                // kind, go to the second. If there are too few, the request is sent all the same.
                std::vector<int> own, others;
                for (const auto& other : all) {
                    if (other == m || other->RarityId != m->RarityId || other->Star > 0) continue;
                    if (other->MonsterId == m->MonsterId && int(own.size()) < price->OccupationQuantity)
                        own.push_back(other->SequenceId);
                    else if (int(others.size()) < price->RarityQuantity)
                        others.push_back(other->SequenceId);
                }
                Await(monsters().SendMonsterUpStar(id, own, others, [&](int errorCode, const auto&) {
                    Pay(errorCode, kSoulGold, price->MoneyQuantity);
                }));
                return Format("{0} gets a star", id);
            }
            case 3: {
                auto ways = SelectTransferOccupation(m->MonsterId, m->RarityId, m->OccupationId);
                // Half of the time 0 is sent although there are ways to choose from, which leaves
                // the choice to the server. No occupation has been picked then, so Pay() normally
                // finds no row and charges nothing.
                int next = ways.empty() || Any(2) ? 0 : ways[size_t(Any(int(ways.size())))];
                auto row = SelectOccupationBase(next, m->RarityId, m->Star, m->SizeScale());
                Await(monsters().SendMonsterTransferPacket(id, next, [&](int errorCode, const auto&) {
                    Pay(errorCode, row ? row->TransferItem() : 0, 1);
                }));
                return Format("{0} changes to {1}", id, next);
            }
            case 4: {
                auto payType = Any(2) ? MonsterSystem::Free : MonsterSystem::DiamondBall;
                // What the player gets for the monster is worked out here from its present state,
                // before the request that removes it.
                Farewell farewell(payType);
                farewell.Add(m->Level, m->RarityId, m->Star, m->OccupationId,
                             m->Strengthens().StrengthenCount());
                Await(monsters().SendMonsterSalePacket({id}, farewell, payType, {}));
                return Format("{0} leaves", id);
            }
            case 5: {
                // The price depends on level, rarity and star. Where the table has no row, nothing
                // is sent, though the log still gets its line.
                auto price =
                    SelectMonsterDecomposeL(m->Level, m->RarityId, m->Star, MonsterSystem::Restitute);
                if (price) Await(monsters().SendMonsterRestitutePacket({id}, *price, {}));
                return Format("{0} begins anew", id);
            }
            case 6: {
                // Treats 1201 to 1205, one to three at a time.
                int treat = 1201 + Any(5), count = 1 + Any(3);
                Await(monsters().SendMonsterFavorUp(
                    id, treat, count, [&](int errorCode, const auto&) { Pay(errorCode, treat, count); }));
                return Format("{0} eats {1} of {2}", id, count, treat);
            }
            case 7:
                // Puts on twice as often as it takes off, so that most monsters don't end up bare.
                Await(System<EquipSystem>().SetMonsterAllEquipPacket(
                    id, Any(3) ? Enum_SetEquipType::PUT_ON : Enum_SetEquipType::TAKE_OFF, {}));
                return Format("{0} is dressed or undressed", id);
            case 8: {
                auto pieces = System<EquipSystem>().GetSortDatas();
                auto piece = pieces[size_t(Any(int(pieces.size())))];
                Await(System<EquipSystem>().SetMonsterEquipPacket(
                    piece, id, Any(3) ? Enum_SetEquipType::PUT_ON : Enum_SetEquipType::TAKE_OFF, {}));
                return Format("{0} wears piece {1} or not", id, piece->SequenceID);
            }
            case 9: {
                auto pieces = System<EquipSystem>().GetSortDatas();
                auto piece = pieces[size_t(Any(int(pieces.size())))];
                // Kept from before the request, because refining may give the piece another row,
                // and what has to be paid is the price in the old one.
                auto row = piece->EquipBaseData;
                Await(System<EquipSystem>().UpgradeEquipPacket(
                    piece->SequenceID, row->EquipId, row->Fluxing, [&](int errorCode, const auto&) {
                        Pay(errorCode, row->FluxingItemId, row->FluxingQuantity);
                    }));
                return Format("piece {0} is refined", piece->SequenceID);
            }
            // Any(11) also gives 10, which has no case of its own and ends here.
            default: {
                int kind = 1 + Any(2);
                Await(monsters().SendMonsterBagAdd(kind, {}));
                return Format("more room for {0}", kind);
            }
        }
    }

    ItemSystem& items() { return System<ItemSystem>(); }
    MonsterSystem& monsters() { return System<MonsterSystem>(); }
    std::mt19937 chance{unsigned(GetParam())};
};

}  // namespace

TEST_P(GrowthWalk, ClientAndServerNeverPart) {
    std::string steps;
    for (int i = 0; i < 150; ++i) {
        steps += Step() + "\n";
        // Compares after steps 10, 20 and so on, 15 times in a walk. In between, the client lives
        // on its answers alone, so small errors can add up and become visible.
        if (i % 10 != 9) continue;
        // Must be taken before Load(), which replaces what the client has made of the answers.
        auto answered = Belongings();
        Load();
        std::vector<std::string> differences;
        // Leaves the lines that occur on one side only, so a failure shows what differs and not
        // the whole store.
        std::ranges::set_symmetric_difference(answered, Belongings(), std::back_inserter(differences));
        ASSERT_EQ(differences, std::vector<std::string>()) << "after\n" << steps;
        steps.clear();
    }
    // A client that has given up and started over would agree with the server as well. The empty
    // scene shows that this didn't happen.
    EXPECT_EQ(application->Scene, "") << "it had to load everything anew";
}

TEST_P(GrowthWalk, WhoBeginsAnewGivesBackAllThatWasSpent) {
    int id = 0;
    // The parameter is the rarity here. The monster is new, so whatever is spent on it is spent
    // below.
    OnServer([&](Player& player) { id = GiveMonster(player, 12002, GetParam(), 121101)._MonsterSequenceId; });
    Load();
    auto before = Belongings();
    auto monster = User().UserMonsters.At(id);
    int gold = items().GetOwnItemCount(kSoulGold), bread = items().GetOwnItemCount(kMonsterExperience);
    // Takes off the price of each level from 1 to 29, since a level's row holds the cost of
    // leaving it. What remains is what the request has to send.
    for (int level = 1; level < 30; ++level)
        gold -= ConvertLevelMoney(level, GetParam()), bread -= ConvertLevelExp(level, GetParam());
    Await(monsters().SendMonsterLevelUpPacket(id, 30, gold, bread, {}));
    for (int step = 0; step < 6; ++step) {
        auto next = monster->Strengthens().NextStrengthen().front()->Data;
        Await(monsters().SendMonsterStrengthenPacket(id, next.StrengthenId, next.ItemId, next.Quantity, {}));
    }
    // Level 30 and six steps. Had one request been refused, there would be less to give back and
    // the comparison would prove little.
    ASSERT_EQ(monster->Level + monster->Strengthens().StrengthenCount(), 36);
    // The row is found by level, rarity and star and knows nothing of the six steps, yet their
    // cost has to come back too.
    auto price = SelectMonsterDecomposeL(30, GetParam(), 0, MonsterSystem::Restitute);
    Await(monsters().SendMonsterRestitutePacket({id}, *price, {}));
    // Compares the whole store and all monsters, first as the client has reckoned and then as the
    // server has it.
    EXPECT_EQ(Belongings(), before);
    Load();
    EXPECT_EQ(Belongings(), before);
}

TEST_P(GrowthWalk, AChosenSkillStaysWithANewOccupation) {
    int id = 0;
    OnServer([&](Player& player) { id = GiveMonster(player, 12002, 3, 122101, 50)._MonsterSequenceId; });
    Load();
    Await(monsters().SendMonsterActiveSkillSetPacket(id, 3204, {}));
    // Sends 0 and leaves the new occupation to the server, which makes it 123101. Skill 3204,
    // chosen under the old occupation, must outlast that.
    Await(monsters().SendMonsterTransferPacket(id, 0, {}));
    for (const char* when : {"as answered", "as loaded"}) {
        EXPECT_EQ(User().UserMonsters.At(id)->OccupationId, 123101) << when;
        EXPECT_EQ(User().UserMonsters.At(id)->SkillSelect()->SkillId, 3204) << when;
        Load();
    }
}

// Six pieces of one rank are a suit, which better single pieces may not outweigh.
TEST_P(GrowthWalk, NobodyGetsWeakerByWearingTheBest) {
    constexpr int kPlaces = 6, kSwords = 2;
    int id = 0;
    OnServer([&](Player& player) {
        id = GiveMonster(player, 12002, 3, 121101, 30)._MonsterSequenceId;
        // Each place gets a piece of rank 0 for certain and pieces of ranks 1 and 2 by chance. A
        // full suit of rank 0 always exists, while the better ranks usually have gaps.
        for (int rank = 0; rank <= 2; ++rank)
            for (int place = 1; place <= kPlaces; ++place)
                if (rank == 0 || Any(2)) GiveEquipment(player, 7000 + 100 * kSwords + 10 * place + rank);
        // Refines ranks 0 and 1 and leaves rank 2 new, so a higher rank doesn't simply mean more
        // power.
        for (auto& piece : player.Part<ZVRR_GetEquipMentList>()._DataList)
            if (piece._EquipId % 10 < 2) piece._Fluxing = 9;  // the finest are new
    });
    Load();
    auto& equipment = System<EquipSystem>();
    // Reckons the power anew from what is worn now, not from a number stored earlier.
    auto power = [&] {
        const auto& monster = *User().UserMonsters.At(id);
        return MonsterBattlePower::MonsterFullAP(monster, MonsterEquipment(User(), monster));
    };
    constexpr int kAnyRank = -1;
    // First the strongest piece at each place whatever its rank, then the strongest of one rank.
    // These are the outfits a player might put together by hand.
    for (int rank : {kAnyRank, 0, 1, 2}) {
        for (int place = 1; place <= kPlaces; ++place) {
            auto fit = equipment.GetSpecPlaceEquipList(Enum_EquipPlace(place), rank, kSwords);
            // Where a rank has no piece for a place, the one already worn stays on, so later
            // rounds may be mixed outfits.
            if (fit.empty()) continue;
            auto best = *std::ranges::max_element(fit, {}, [](const auto& piece) { return piece->Power(); });
            Await(equipment.SetMonsterEquipPacket(best, id, Enum_SetEquipType::PUT_ON, {}));
        }
        auto chosen = power();
        Await(equipment.SetMonsterAllEquipPacket(id, Enum_SetEquipType::PUT_ON, {}));
        // Equal is allowed, as the choice by hand may already be the best.
        EXPECT_GE(power(), chosen) << "the strongest of rank " << rank;
    }
}

TEST_P(GrowthWalk, ASuitIsNotBrokenUpForOnePieceThatIsHardlyBetter) {
    // The new piece is 7212: sword, place 1, rank 2. The suit is made of 7211 to 7261, all of rank
    // 1.
    constexpr int kPlaces = 6, kSwords = 7200, kNewSilverOne = kSwords + 12;
    int id = 0;
    OnServer([&](Player& player) {
        id = GiveMonster(player, 12002, 3, 121101, 30)._MonsterSequenceId;
        for (int place = 1; place <= kPlaces; ++place) GiveEquipment(player, kSwords + 10 * place + 1);
        // Has to come before the last gift. The suit is refined and the single piece stays new, so
        // its higher rank gains little.
        for (auto& piece : player.Part<ZVRR_GetEquipMentList>()._DataList) piece._Fluxing = 5;
        GiveEquipment(player, kNewSilverOne);
    });
    Load();
    Await(System<EquipSystem>().SetMonsterAllEquipPacket(id, Enum_SetEquipType::PUT_ON, {}));
    // The last digit of an equipment id is its rank. A 2 at place 1 would mean that the suit was
    // broken up.
    for (const auto& [place, piece] : User().UserMonsters.At(id)->EquipItems)
        EXPECT_EQ(User().UserMonsterEquips.At(piece)->EquipID() % 10, 1) << int(place);
}

// Range leaves out its end, so the tests run with 1 and 2.
INSTANTIATE_TEST_SUITE_P(Growth, GrowthWalk, testing::Range(1, 3));
