// Monsters grow: levels, strengthening steps, stars and occupations, each paid with what the tables say.
#include "data/state/UserData.h"
#include "data/tables/Growth.h"
#include "data/tables/Monsters.h"
#include "data/tables/Skills.h"
#include "net/packets/MonsterPacket.h"
#include "server/Belongings.h"
#include "server/CollectionBook.h"
#include "server/Errands.h"
#include "server/TaskBook.h"

// Raises monsters by level, strengthening step, star and occupation, and stores the player's
// choice of skill and favourite. The paid methods find the monster, check the request against the
// tables, and take the price before changing what it pays for. StatsOf is their common ground: it
// reads the row for a monster at a given level and star and throws if there is none, so it also
// tests whether a star exists. Transfer may clear the skill set by ChooseSkill, since both compare
// it with the skills in that row.
static OccupationQualityDataModel StatsOf(const ZVMonsterList& m, int level, int star) {
    auto stats = SelectMonster(m._MonsterId, m._RarityId, m._OccupationId, level, star, m._SizeScale, 1);
    if (!stats) throw ServerError(kBadRequest);
    return *stats;
}

static ZVRR_ReturnSpace LevelUp(RequestContext& context, Player& player, const ZVR_MonsterEvolve& request) {
    auto& monster = MonsterOf(player, request._SequenceId);
    auto stats = StatsOf(monster, monster._Level, monster._Star);
    // A TransferLevel above zero holds the monster back until it changes its occupation. With
    // TransferLevel 30 and MaxLevel 60 the highest is 30; with TransferLevel 0 it is 60.
    int highest = stats.TransferLevel > 0 ? std::min(stats.TransferLevel, stats.MaxLevel) : stats.MaxLevel;
    if (request._TargetLevel <= monster._Level || request._TargetLevel > highest)
        throw ServerError(kBadRequest);
    // Kept now, because the loop raises the monster's level until no difference is left to count.
    int levels = request._TargetLevel - monster._Level;
    // Each level is paid from the row of the level being left: going from 3 to 5 takes the prices
    // of rows 3 and 4.
    for (; monster._Level < request._TargetLevel; ++monster._Level) {
        stats = StatsOf(monster, monster._Level, monster._Star);
        TakeItem(player, kSoulGold, stats.LevelMoney);
        TakeItem(player, kMonsterExperience, stats.LevelEXP);
    }
    CountForTasks(context, player, EnumConditionType::LvUpMonster, 0, levels);
    return {};
}

static ZVRR_ReturnSpace Strengthen(RequestContext& context, Player& player,
                                   const ZVR_MonsterStrengthen& request) {
    auto& monster = MonsterOf(player, request._SequenceId);
    auto& taken = player.Part<ZVRR_MonsterStrengthenList>()._DataList;
    // Steps of all monsters share one list, so both ids must match.
    auto isTaken = [&](int step) {
        return std::any_of(taken.begin(), taken.end(), [&](const ZVMonsterStrengthenList& other) {
            return other._SequenceId == monster._SequenceId && other._StrengthenId == step;
        });
    };
    const auto& steps = SelectStrengthen(monster._OccupationId, monster._RarityId);
    auto step = std::find_if(steps.begin(), steps.end(),
                             [&](const auto& other) { return other.StrengthenId == request._StrengthenId; });
    // The test for the end comes first, since the others read the step. A PreposeId of zero means
    // that no earlier step is needed; otherwise that step must have been taken by this same
    // monster.
    if (step == steps.end() || isTaken(step->StrengthenId) || step->Star > monster._Star ||
        (step->PreposeId > 0 && !isTaken(step->PreposeId)))
        throw ServerError(kBadRequest);
    TakeItem(player, step->ItemId, step->Quantity);
    taken.push_back({monster._SequenceId, step->StrengthenId});
    // Goes up with each record added to the list; Restitute sets it to zero when it erases them.
    ++monster._Strength;
    CountForTasks(context, player, EnumConditionType::LimitBreakMonster);
    return {};
}

// ---------------------------------------------------------------- stars

static ZVRR_MonsterStarUpgrade StarUp(Player& player, const ZVR_MonsterStarUpgrade& request) {
    auto& monster = MonsterOf(player, request._SequenceId);
    // The price is read for the star that the monster has now, not for the one it will get.
    auto price = SelectStarupGrade(monster._OccupationId, monster._RarityId, monster._Star);
    std::set<int> used(request._DataListA.begin(), request._DataListA.end());
    used.insert(request._DataListB.begin(), request._DataListB.end());
    // Joining both lists in a set shows up repeated ids. With 5 and 6 in the first and 6 in the
    // second, the set holds 2 ids against 3 sent, so the request is refused.
    if (!price || std::ssize(request._DataListA) != price->OccupationQuantity ||
        std::ssize(request._DataListB) != price->RarityQuantity ||
        used.size() != request._DataListA.size() + request._DataListB.size())
        throw ServerError(kBadRequest);
    // Material must be another monster of the same rarity without stars. All of it is checked
    // before gold is taken or a monster removed.
    for (int id : used) {
        const ZVMonsterList& material = LeavingMonster(player, id);
        if (id == monster._SequenceId || material._Star > 0 || material._RarityId != monster._RarityId)
            throw ServerError(kBadRequest);
    }
    // Only the first list must be of the same kind as the monster; the second may hold any kind of
    // that rarity.
    for (int id : request._DataListA)
        if (MonsterOf(player, id)._MonsterId != monster._MonsterId) throw ServerError(kBadRequest);
    StatsOf(monster, monster._Level, monster._Star + 1);  // there is such a star
    TakeItem(player, kSoulGold, price->MoneyQuantity);
    ++monster._Star;
    // Filled in before the material is removed, because the monster is a reference into the
    // player's records and may not hold once others leave them.
    ZVRR_MonsterStarUpgrade answer{
        monster._SequenceId, monster._RarityId,  monster._OccupationId,     monster._Level,
        monster._Star,       monster._SizeScale, {used.begin(), used.end()}};
    for (int id : used) RemoveMonster(player, id);
    return answer;
}

// ---------------------------------------------------------------- occupations

static ZVRR_MonsterTransfer Transfer(RequestContext& context, Player& player,
                                     const ZVR_MonsterTransfer& request) {
    auto& monster = MonsterOf(player, request._SequenceId);
    auto ways = SelectTransfer(monster._MonsterId, monster._RarityId, monster._OccupationId);
    // No ways means that this occupation leads nowhere further. The level needed is that of the
    // present occupation's row.
    if (ways.empty() || monster._Level < StatsOf(monster, monster._Level, monster._Star).TransferLevel)
        throw ServerError(kBadRequest);
    int next = request._OccupationId;
    // Zero leaves the choice to a draw among the ways, weighted by their ranges of chance.
    if (next == 0) {
        next = DrawRow(ways, &TransferDataModel::StartChanceValue, &TransferDataModel::EndChanceValue)
                   .NextOccupationId;
    } else {
        // An occupation asked for by name must be one of the ways and have a TransferItem. One
        // without such an item can only come by chance.
        auto occupation = SelectOccupationBase(next, monster._RarityId, monster._Star, monster._SizeScale);
        if (!occupation || !occupation->TransferItem() ||
            std::none_of(ways.begin(), ways.end(),
                         [&](const auto& way) { return way.NextOccupationId == next; }))
            throw ServerError(kBadRequest);
        TakeItem(player, occupation->TransferItem(), 1);  // chance is free
    }
    auto arms = SelectOccupationBaseConvertArms;
    // Must stand before the new occupation is stored, or both sides would be the same and the
    // monster would never leave its errands.
    if (arms(next) != arms(monster._OccupationId)) LeaveErrands(player, monster._SequenceId);
    monster._OccupationId = next;
    // The skill that the player has chosen stays, if the new occupation has it too.
    auto skills = StatsOf(monster, monster._Level, monster._Star).GetSkillIds();
    // The skills above were read after the occupation had changed, so they are those of the new
    // one.
    if (std::ranges::count(skills, monster._VocationSkillId) == 0) monster._VocationSkillId = 0;
    EnterInBook(player, monster._MonsterId, next, monster._RarityId);
    CountForTasks(context, player, EnumConditionType::MonsterCareerChange);
    return {monster._SequenceId, next};
}

// ---------------------------------------------------------------- choices

static ZVRR_ReturnSpace ChooseSkill(Player& player, const ZVR_MonsterVocationSet& request) {
    constexpr int kSelectable = 2;
    auto& monster = MonsterOf(player, request._SequenceId);
    auto own = StatsOf(monster, monster._Level, monster._Star).GetSkillIds();
    auto skill = SelectSkill(request._VocationSkillId, 1);
    // The skill must be of the selectable kind and also belong to the monster's present row, so
    // the choice depends on its occupation, level and star.
    if (!skill || skill->SkillTemp != kSelectable || std::ranges::count(own, skill->SkillId) == 0)
        throw ServerError(kBadRequest);
    monster._VocationSkillId = skill->SkillId;
    return {};
}

static ZVRR_ReturnSpace Lock(Player& player, const ZVR_MonsterFavourite& request) {
    MonsterOf(player, request._SequenceId)._MyFavourite = request._FavouriteType;
    return {};
}

using Purpose = MonsterPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::MONSTER_LEVEL_UP, LevelUp}, {Purpose::MONSTER_STRENGTHEN, Strengthen},
                  {Purpose::MONSTER_STAR_UP, StarUp}, {Purpose::MONSTER_TRANSFER, Transfer},
                  {Purpose::MONSTER_ACTIVESKILL_SET, ChooseSkill}, {Purpose::MONSTER_MY_FAVOURITE, Lock})
