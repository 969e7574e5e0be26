/*
 * Decides which of the player's monsters may still join the coming battle and puts a team together
 * from them. EligibleMonsters narrows the collection to occupations that have places,
 * NowLineupState turns the manager's counts and limits into flags, and MayJoinNow tests a single
 * monster against them. SomebodyMayJoin and FillLineup share that test, but FillLineup is stricter
 * with partners.
 */
#include "battle/flow/LineupRules.h"

#include "battle/BattleKind.h"
#include "battle/flow/BattleManager.h"
#include "battle/flow/TeamMarks.h"
#include "shell/Services.h"

enum OccupationType { General = 1, Special, Partner };
static constexpr int kHighestRarity = 3;

MonsterList EligibleMonsters() {
    auto battle = BattleManager::Instance();
    const std::map<int, int> places = {{General, battle->GeneralOccupationMaxQuantity()},
                                       {Special, battle->SpecialOccupationMaxQuantity()},
                                       {Partner, battle->MainBattleOccupationMaxQuantity()}};
    MonsterList eligible;
    for (const auto& [id, monster] : User().UserMonsters) {
        auto type = places.find(monster->MonsterData.OccupationType);
        // An occupation that isn't in the map is left out, and so is one whose limit is 0: with
        // limits of 3, 2 and 0 no partner gets into the list.
        if (type != places.end() && type->second > 0) eligible.push_back(monster);
    }
    if (BattleKind::Now().exclude) BattleKind::Now().exclude(eligible);
    return eligible;
}

LineupState NowLineupState() {
    auto battle = BattleManager::Instance();
    int general = battle->PlayerGeneralOccupationQuantity(),
        special = battle->PlayerSpecialOccupationQuantity(),
        partners = battle->PlayerMainBatleOccupationQuantity();
    // Monsters that have changed their occupation count elsewhere now, but the team is as large as before.
    bool full = std::ssize(battle->Players()) >= battle->Capacity();
    LineupState state;
    state.playerAllURQuantity = battle->PlayerAllURQuantity();
    state.highestOccupationId = battle->PlayerURMonsterId();
    // A full team closes all three occupations, even one below its own limit: with a capacity of 5
    // and five monsters there, 2 generals out of 3 still give true.
    state.isGeneralMaxQuantity = full || general >= battle->GeneralOccupationMaxQuantity();
    state.isSpecialMaxQuantity = full || special >= battle->SpecialOccupationMaxQuantity();
    state.isBattleMainMaxQuantity = full || partners >= battle->MainBattleOccupationMaxQuantity();
    state.isGeneralAndSpecialTogether = battle->IsGeneralAndSpecialTogether();
    state.isGeneralAndSpecialCommonQuantity =
        general + special >= battle->GeneralAndSpecialCommonMaxQuantity();
    state.isAllTogether = battle->IsAllTogether();
    state.isAllCommonQuantity = general + special + partners >= battle->AllCommonMaxQuantity();
    return state;
}

// Counts the lineup afresh on each call that passes the first two tests, so nothing here goes
// stale while the team changes.
static bool MayJoinNow(const UserMonsterDataModel& monster) {
    return !HeldByDispatch(monster) &&
           !KivoExtension::GetMonsterIsBattle(monster, KivoExtension::GetNowTeamId(User())) &&
           NowLineupState().Admits(monster);
}

bool SomebodyMayJoin() {
    return std::ranges::any_of(EligibleMonsters(), [](auto& monster) { return MayJoinNow(*monster); });
}

// Those of the highest rarity come first in the list. They share their few places, whatever their occupation.
Task<> FillLineup() {
    MonsterList monsters = EligibleMonsters();
    SortByBattleLayout(monsters);
    std::vector<Task<>> arrivals;
    // Whoever comes earlier in the sorted list is asked first and so has the first claim on a
    // place.
    for (const auto& monster : monsters)
        if ((monster->MonsterData.OccupationType != Partner || monster->RarityId == kHighestRarity) &&
            MayJoinNow(*monster))
            arrivals.push_back(BattleManager::Instance()->GoToBattleLayoutAsync(monster));
    co_await WhenAll(std::move(arrivals));
}
