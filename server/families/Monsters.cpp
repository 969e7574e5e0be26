// The player's monsters, their teams and their equipment.
#include "data/tables/Monsters.h"

#include "data/tables/Equipment.h"
#include "net/packets/EquipmentPacket.h"
#include "net/packets/MonsterPacket.h"
#include "net/packets/MonsterTeamPacket.h"
#include "server/Belongings.h"
#include "server/Errands.h"
#include "server/GameServer.h"
#include "server/NewPlayer.h"
#include "server/Teams.h"

// ---------------------------------------------------------------- teams

template <class TTeams, class TAnswer, class TRequest>
static TAnswer SetTeams(Player& player, const TRequest& teams) {
    // The request replaces all five teams and the current team number together, so a list that
    // comes empty empties that team. The same code serves both sets of teams, and the type decides
    // at compile time whether errands are touched.
    player.Part<TTeams>() = {teams._NowTeamId, teams._DataList1, teams._DataList2,
                             teams._DataList3, teams._DataList4, teams._DataList5};
    // The main line's teams are needed at home.
    if constexpr (std::same_as<TTeams, ZVRR_MonsterTeamList>)
        for (const auto* team : TeamsIn(teams))
            for (const auto& member : *team) LeaveErrands(player, member._SequenceId);
    return {};
}

// ---------------------------------------------------------------- equipment

static constexpr int kTakeOff = 1;

// A link is kept on both sides: the piece names its wearer, and the wearer's _EquipList names the
// piece. Both are cleared here, or one would point to something that no longer agrees. A piece
// that nobody wears, marked by 0, passes through unchanged.
static void TakeOff(Player& player, ZVEquipList& piece) {
    if (piece._MonsterSequenceId != 0)
        for (int32_t& worn : MonsterOf(player, piece._MonsterSequenceId)._EquipList)
            if (worn == piece._EquipSequenceId) worn = 0;
    piece._MonsterSequenceId = 0;
}

static void PutOn(Player& player, ZVEquipList& piece, ZVMonsterList& monster, int place) {
    // Places count from 1, so place 3 is index 2. A place outside the list makes at() throw before
    // anything has changed.
    int32_t& worn = monster._EquipList.at(size_t(place - 1));
    // The old piece is taken off first, so that it does not go on naming this monster. As worn
    // refers to the slot itself, TakeOff sets it to 0 here.
    if (worn != 0) TakeOff(player, EquipmentOf(player, worn));
    // Frees the piece from whoever wore it, or two monsters would list the same one.
    TakeOff(player, piece);
    worn = piece._EquipSequenceId;
    piece._MonsterSequenceId = monster._SequenceId;
}

// The row depends on _Fluxing as well as on the id, so read it again after refining.
static MonsterEquipDataModel EquipmentRow(const ZVEquipList& piece) {
    auto row = SelectEquipMent(piece._EquipId, piece._Fluxing);
    if (!row) throw ServerError(kBadRequest);
    return *row;
}

static ZVRR_SetMonsterEquipMent SetOne(Player& player, const ZVR_SetMonsterEquipMent& request) {
    auto& piece = EquipmentOf(player, request._EquipSequenceId);
    // Taking off finds the wearer through the piece, so the monster named in the request is not
    // looked at.
    if (request._EquipType == kTakeOff) {
        TakeOff(player, piece);
        return {};
    }
    auto& monster = MonsterOf(player, request._MonsterSequenceId);
    auto row = EquipmentRow(piece);
    // Only the arms that the occupation uses will fit. The place then comes from the piece's row,
    // not from the request.
    if (row.Arms != SelectOccupationBaseConvertArms(monster._OccupationId)) throw ServerError(kBadRequest);
    PutOn(player, piece, monster, row.EquipPlace);
    return {};
}

// Puts on what makes it strongest of all that nobody else wears: the best pieces, or those of one rank, as
// six of them make a suit. What it wears stays where nothing is better.
static ZVRR_SetMonsterAllEquipMent SetAll(Player& player, const ZVR_SetMonsterAllEquipMent& request) {
    constexpr int kAnyRank = -1;
    auto& monster = MonsterOf(player, request._MonsterSequenceId);
    auto& pieces = player.Part<ZVRR_GetEquipMentList>()._DataList;
    // A copy, because undress clears the monster's own list, and what it wore is needed later to
    // settle ties.
    const auto before = monster._EquipList;
    auto undress = [&] {
        for (auto& piece : pieces)
            if (piece._MonsterSequenceId == monster._SequenceId) TakeOff(player, piece);
    };
    undress();
    if (request._EquipType == kTakeOff) return {monster._EquipList};

    auto arms = SelectOccupationBaseConvertArms(monster._OccupationId);
    // Tries out one choice for real: it strips the monster, puts on the best piece for each place
    // and returns the _AP that results. Each trial changes the stored equipment, so the last one
    // decides what is worn.
    auto dress = [&](int rank) {
        // Frees the pieces of the trial before. Any piece still worn after this belongs to another
        // monster and is passed over below.
        undress();
        using Value = std::pair<float, bool>;                // of what is worn a little more
        std::map<int, std::pair<Value, ZVEquipList*>> best;  // by place, whose pieces all raise the same stat
        for (auto& piece : pieces) {
            auto row = EquipmentRow(piece);
            if (piece._MonsterSequenceId != 0 || row.Arms != arms) continue;
            if (rank != kAnyRank && row.EquipRank != rank) continue;
            auto& chosen = best[row.EquipPlace];
            // Pairs compare the value first and then the flag. At 12 each, the piece worn before
            // wins, but a new one of 12.5 beats a worn one of 12.
            Value value(row.BuffValue1, std::ranges::count(before, piece._EquipSequenceId) > 0);
            if (!chosen.second || chosen.first < value) chosen = {value, &piece};
        }
        // No pointer is null here: an entry in best is made only for a piece that fits and is
        // filled at once. The pointers lead into the player's list, so nothing may be added to it
        // during a trial.
        for (auto& [place, chosen] : best) PutOn(player, *chosen.second, monster, place);
        return MonsterForOthers(player, monster._SequenceId, 0)._AP;
    };
    std::pair strongest(dress(kAnyRank), kAnyRank);
    // The best pieces of any rank set the mark, and a single rank must exceed it. At 5000 each,
    // the mixed pieces stay.
    for (int rank = 0; rank < int(Enum_EquipRank::Max); ++rank)
        if (int power = dress(rank); power > strongest.first) strongest = {power, rank};
    // The loop ends with the last rank tried on, so the winner has to be put on again.
    dress(strongest.second);
    return {monster._EquipList};
}

static ZVRR_UpgareEquipMent Refine(Player& player, const ZVR_UpgareEquipMent& request) {
    auto& piece = EquipmentOf(player, request._EquipSequenceId);
    auto row = EquipmentRow(piece);
    // The request must name the present _Fluxing. Sent twice with 2, it is refused the second time
    // if the first worked, as the piece is then at 3. Without a row for the next step the piece
    // cannot go higher.
    if (request._Fluxing != piece._Fluxing || !SelectEquipMent(piece._EquipId, piece._Fluxing + 1))
        throw ServerError(kBadRequest);
    // Taken before the draw, so a failed attempt costs as much as one that works.
    TakeItem(player, row.FluxingItemId, row.FluxingQuantity);
    // A FluxingChance of 0.25 becomes 2500, and draws up to that work. Rounding matters, as a
    // float product may fall just short of the whole number and would be cut to one less.
    bool worked = DrawChance() <= std::lround(row.FluxingChance * 10'000);
    if (worked) ++piece._Fluxing;
    return {worked};
}

// ---------------------------------------------------------------- what players begin with

NEW_PLAYER([](Player& player) {
    // The three partners, each with a wooden weapon, and two wild ones. The first lessons raise the first of
    // them and refine its weapon, and give the second, which is ready for that, an occupation.
    constexpr struct {
        // A weapon of 0 means none, and the level is 1 unless a row gives another.
        int monster, rarity, occupation, weapon, level = 1;
    } kStarters[] = {{11101, 2, 111101, 7210},
                     {12001, 1, 120001, 0, 10},
                     {11102, 2, 111102, 7310},
                     {11103, 2, 111103, 7410},
                     {12002, 1, 120001, 0}};
    auto& teams = player.Part<ZVRR_MonsterTeamList>();
    teams._NowTeamId = player.Part<ZVRR_HellTeamGet>()._NowTeamId = 1;
    for (const auto& starter : kStarters) {
        int id = GiveMonster(player, starter.monster, starter.rarity, starter.occupation, starter.level)
                     ._MonsterSequenceId;
        // Those without a weapon also stay out of the team, since this skips both steps below.
        if (starter.weapon == 0) continue;
        // Positions count from 1: the size before adding is 0 for the first member, which gets 1.
        teams._DataList1.push_back({int(teams._DataList1.size()) + 1, id});
        int weapon = GiveEquipment(player, starter.weapon)._EquipSequenceId;
        // Both are looked up again by id, after everything has been given, so no reference is held
        // while the lists grow. The weapon goes to place 1.
        PutOn(player, EquipmentOf(player, weapon), MonsterOf(player, id), 1);
    }
    for (int inTheBag : {7220, 7320, 7420, 7510}) GiveEquipment(player, inTheBag);
})

using Monster = MonsterPacket::NetSysEvt;
using Equipment = EquipmentPacket::NetSysEvt;
using Teams = MonsterTeamPacket::NetSysEvt;
SERVER_OPERATIONS({Monster::GET_MONSTER_ARRAY, Kept<ZVRR_MonsterList, ZVR_MonsterGetList>},
                  {Monster::GET_STRENGTHEN_ARRAY, Kept<ZVRR_MonsterStrengthenList, ZVR_MonsterStrengthenGet>},
                  {Equipment::GetAllEquipments, Kept<ZVRR_GetEquipMentList, ZVR_GetEquipMentList>},
                  {Equipment::SetMonsterEquipment, SetOne}, {Equipment::SpeedEquipment, SetAll},
                  {Equipment::UpgareEquipMent, Refine},
                  {Teams::MONSTER_TEAM_GET, Kept<ZVRR_MonsterTeamList, ZVR_MonsterTeamGet>},
                  {Teams::MONSTER_HELL_TEAM_GET, Kept<ZVRR_HellTeamGet, ZVR_HellTeamGet>},
                  {Teams::MONSTER_TEAM_MODIFY,
                   SetTeams<ZVRR_MonsterTeamList, ZVRR_MonsterTeamModify, ZVR_MonsterTeamModify>},
                  {Teams::MONSTER_HELL_TEAM_MODIFY,
                   SetTeams<ZVRR_HellTeamGet, ZVRR_HellTeamSet, ZVR_HellTeamSet>})
