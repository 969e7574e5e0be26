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

Task<> FillLineup() {
    MonsterList monsters = EligibleMonsters();
    SortByBattleLayout(monsters);
    int teamId = KivoExtension::GetNowTeamId(User());
    std::vector<Task<>> arrivals;
    auto mayJoin = [&](const auto& monster) {
        return !HeldByDispatch(*monster) && !KivoExtension::GetMonsterIsBattle(*monster, teamId) &&
               NowLineupState().Admits(*monster);
    };
    auto add = [&](int type, bool highest) {
        for (const auto& monster : monsters) {
            if (monster->MonsterData.OccupationType != type ||
                (monster->RarityId == kHighestRarity) != highest || !mayJoin(monster))
                continue;
            // Only one of a kind of the highest rarity fights: its best one, whatever its type.
            auto best = std::ranges::find_if(monsters, [&](const auto& other) {
                return other == monster || (highest && other->MonsterId == monster->MonsterId &&
                                            other->RarityId == kHighestRarity && mayJoin(other));
            });
            arrivals.push_back(BattleManager::Instance()->GoToBattleLayoutAsync(*best));
        }
    };
    for (int type : {General, Special})
        for (bool highest : {true, false}) add(type, highest);
    add(Partner, true);
    co_await WhenAll(std::move(arrivals));
}
