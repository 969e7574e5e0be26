/*
 * Turns monsters into the form in which others see them, whether a player owns them or tables make
 * them up for a neighbour. Both ways end in Measure, which builds the monster for the power
 * formula and writes the result into the record; Lend and PowerOf then only read that number. A
 * player's defenders are stored as sequence numbers and looked up on each call, so a change to a
 * monster shows the next time that somebody asks.
 */
#include "server/Teams.h"

#include "data/MonsterBattlePower.h"
#include "data/tables/GameTables.h"
#include "data/tables/Growth.h"
#include "data/tables/Stages.h"
#include "net/records/Stage.h"
#include "net/records/Team.h"
#include "server/Arena.h"
#include "server/Belongings.h"
#include "server/GameServer.h"
#include "server/Neighbours.h"

// Takes out the whole entry, so the other monsters keep their places and a gap remains. TeamsIn
// gives pointers into the records, which is why the player's own lists change. A new mode that
// stores teams needs a line here, or its teams go on naming the monster.
void LeaveTeams(Player& player, int monsterSequence) {
    auto leave = [=](std::vector<ZVMonsterTeamList>& team) {
        std::erase_if(team, [=](auto& place) { return place._SequenceId == monsterSequence; });
    };
    auto leaveAll = [=](auto& teams) {
        for (auto* team : TeamsIn(teams)) leave(*team);
    };
    leaveAll(player.Part<ZVRR_MonsterTeamList>());
    leaveAll(player.Part<ZVRR_HellTeamGet>());
    leave(player.Part<ZVRR_TowerTeamGet>()._DataList);
    for (auto& team : player.Part<ArenaTeams>()._Teams) leave(team._DataList);
    for (auto& team : player.Part<AltarTeams>()._Teams) leave(team._DataList);
}

// Null when Create has nothing for these ids. Skill and strength are set afterwards, as Create
// doesn't take them.
static std::shared_ptr<UserMonsterDataModel> Grown(const ZVArenaEnemyMonsterTeamList& monster) {
    auto grown =
        UserMonsterDataModel::Create({0, monster._MonsterId, monster._RarityId, monster._OccupationId},
                                     monster._RoleLevel, monster._Star, monster._Scale);
    if (!grown) return nullptr;
    grown->SelectSkill(monster._VocationSkillId);
    grown->StrengthenAbilitys(monster._Strength);
    return grown;
}

// False when the tables know no such monster.
static bool Measure(ZVArenaEnemyMonsterTeamList& monster) {
    auto grown = Grown(monster);
    if (!grown) return false;
    // An empty place has the id 0 and is skipped, and so is a piece that the tables don't know.
    std::vector<MonsterEquipDataModel> worn;
    for (const auto& piece : monster._EquipList)
        if (auto row = piece._EquipId ? SelectEquipMent(piece._EquipId, piece._EquipFluxing) : nullptr)
            worn.push_back(*row);
    monster._AP = int32_t(std::min<int64_t>(
        MonsterBattlePower::MonsterFullAP(*grown, MonsterEquipment(std::move(worn))), INT32_MAX));
    return true;
}

ZVArenaEnemyMonsterTeamList MonsterForOthers(Player& player, int sequenceId, int point) {
    const ZVMonsterList& own = MonsterOf(player, sequenceId);
    ZVArenaEnemyMonsterTeamList monster{point,      own._MonsterId, own._RarityId, own._OccupationId,
                                        own._Level, own._Star,      own._SizeScale};
    monster._Strength = own._Strength;
    monster._VocationSkillId = own._VocationSkillId;
    monster._FavorabilityLevel = own._FavorabilityLevel;
    // The player's list holds sequence numbers of its own pieces; others get the table id and
    // fluxing instead. 0 becomes an empty entry, so that each piece keeps its position.
    for (int piece : own._EquipList)
        monster._EquipList.push_back(
            piece ? ZVEnemyEquipList{EquipmentOf(player, piece)._EquipId, EquipmentOf(player, piece)._Fluxing}
                  : ZVEnemyEquipList{});
    // Must follow the lines above, as the power is reckoned from the strength, skill and equipment
    // that they set.
    if (!Measure(monster)) throw ServerError(kNotOwned);
    return monster;
}

SupportMonsters Lend(const Team& team) {
    SupportMonsters lent;
    auto places = lent.Places();
    size_t count = std::min(team.size(), places.size());
    for (size_t i = 0; i < count; ++i) {
        const auto& monster = team[i];
        places[i].MonsterArm = SelectOccupationBaseConvertArms(monster._OccupationId).value_or(0);
        places[i].MonsterId = monster._MonsterId;
        places[i].OccupationId = monster._OccupationId;
        places[i].RarityId = monster._RarityId;
        places[i].Level = monster._RoleLevel;
        places[i].Star = monster._Star;
        places[i].Strength = monster._Strength;
        places[i].SizeScale = monster._Scale;
        places[i].MonsterAp = monster._AP;
        places[i].EquipList = monster._EquipList;
        lent._LevelAvg += monster._RoleLevel;
    }
    // A whole-number average of those lent, not of the whole team: levels 10, 11, 12 and 14 sum to
    // 47 and give 11. The check keeps an empty team from dividing by zero.
    if (count) lent._LevelAvg /= int32_t(count);
    return lent;
}

int32_t PowerOf(const Team& team) {
    // Two monsters at the limit of 2147483647 already go beyond 32 bits, so the sum is wider and
    // is cut down only at the end.
    int64_t power = 0;
    for (const auto& monster : team) power += monster._AP;
    return int32_t(std::min<int64_t>(power, INT32_MAX));
}

// ---------------------------------------------------------------- defence

// Those that anybody may find, by turns: each neighbour begins with another one.
static int FavouriteKind(const Neighbour& neighbour, int point) {
    auto kinds = SelectAllMonsterIdMonsterBase();
    std::erase_if(kinds, [](auto& kind) { return kind.Type != 1; });
    EraseMonstersToCome(kinds, neighbour.Stage(), &MonsterBaseDataModel::Id);
    // With 10 kinds left, neighbour 2 gets the indexes 3, 6, 9, 2 and 5 for the points 1 to 5. The
    // choice depends on how many kinds are left, so it can change with the neighbour's stage.
    return kinds.empty() ? 0 : kinds[size_t(5 * neighbour._Id + 3 * point) % kinds.size()].Id;
}

static Team Fielded(const Neighbour& neighbour) {
    Team team;
    // A row whose monster is 0 leaves the choice to FavouriteKind. A monster that Measure can't
    // build is left out, so the team may be smaller than its rows.
    for (const auto& row : SelectNeighbourTeam(neighbour.Stage())) {
        ZVArenaEnemyMonsterTeamList monster{
            row.SetPoint, row.MonsterId ? row.MonsterId : FavouriteKind(neighbour, row.SetPoint),
            row.RarityId, row.OccupationId,
            row.Level,    row.Star,
            row.SizeScale};
        monster._Strength = row.StrengthCount;
        monster._FavorabilityLevel = 1;
        for (auto [id, fluxing] : row.GetEquipDatas()) monster._EquipList.push_back({id, fluxing});
        if (Measure(monster)) team.push_back(std::move(monster));
    }
    return team;
}

Team DefenceOf(World& world, int64_t id) {
    if (auto* neighbour = world.NeighbourOf(id)) return Fielded(*neighbour);
    Player& player = world.PlayerOf(id);
    const auto& owned = player.Part<ZVRR_MonsterList>()._DataList;
    Team team;
    // Without the check, one missing monster would make MonsterForOthers raise and the whole
    // defence would fail.
    for (const auto& [point, sequence] : Arena::DefendersOf(player))
        if (std::ranges::count(owned, sequence, &ZVMonsterList::_SequenceId))  // else it has gone meanwhile
            team.push_back(MonsterForOthers(player, sequence, point));
    return team;
}

ZVSoulStoneList StonesOf(World& world, int64_t id) {
    // Stage 0 counts as 1, and a stage beyond the main line as its last one. Should there be no
    // row even so, the stones keep their default levels.
    if (auto* neighbour = world.NeighbourOf(id)) {
        // As strong as those of the enemies that it fights.
        auto stage =
            SelectStageInfo(std::clamp(neighbour->Stage(), 1, GameTables::Current().MainLineMaxStage()));
        if (!stage) return {};
        return {stage->SunstoneLv, stage->CloudstoneLv, stage->WindstoneLv, stage->ThunderstoneLv,
                stage->RainstoneLv};
    }
    const auto& stones = world.PlayerOf(id).Part<ZVRR_GetSoulStoneList>()._DataList;
    // A player's stones are the first entry of the list; an empty list gives the defaults.
    return stones.empty() ? ZVSoulStoneList() : stones.front();
}
