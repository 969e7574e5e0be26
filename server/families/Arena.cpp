// The arena: who the player meets there, how the fights end, and what is left of the day.
#include "server/Arena.h"

#include "data/ArenaTiers.h"
#include "data/CheckpointDataAssets.h"
#include "data/MonsterBattlePower.h"
#include "data/state/UserData.h"
#include "data/tables/Modes.h"
#include "net/packets/ArenaPacket.h"
#include "net/records/Account.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/Calendar.h"
#include "server/Errands.h"
#include "server/GameServer.h"
#include "server/Guilds.h"
#include "server/TaskBook.h"
#include "server/Teams.h"

static constexpr int kTeams = 2;

// Who has fallen to a lower league keeps the team, but it grows no more. Of some defeats players haven't
// heard yet.
static int Quota(const CheckpointDataAssets& limits, RequestContext& context, Player& player) {
    // The league is looked up as if the player had this many points more: with 950 it is the one
    // for 1050. A team that was allowed before such a defeat is still accepted.
    constexpr int kUnheard = 100;  // points
    int teamType = context.request._RequestObject.As<ZVR_ArenaTeamSet>()->_TeamType;
    // The size of the team as stored, read before the request replaces it. If five are stored and
    // the league now allows four, the limit stays five; if three are stored, it is four.
    size_t before = TeamOf<ArenaTeams>(player, teamType, kTeams)._DataList.size();
    int tier = ArenaTierOf(Arena(context.world).Of(player.Id)._PT + kUnheard);
    return std::max(EntryFor(limits.ArenaDatas, tier).Capacity(), int(before));
}
static ZVRR_ReturnSpace SetTeam(RequestContext& context, Player& player, const ZVR_ArenaTeamSet& request) {
    TeamOf<ArenaTeams>(player, request._TeamType, kTeams) = request;
    // The attacking team ends here. Only the defence calls its members back from errands and is
    // reported to the arena.
    if (request._TeamType != ArenaTeams::kDefence) return {};
    for (const auto& member : request._DataList) LeaveErrands(player, member._SequenceId);
    // This comes after the new team has been stored, as the arena is handed the player and not the
    // team.
    Arena(context.world).TeamChanged(player);
    return {};
}
static ZVRR_ArenaTeamGet GetTeam(Player& player, const ZVR_ArenaTeamGet& request) {
    return {TeamOf<ArenaTeams>(player, request._TeamType, kTeams)._DataList};
}

// ---------------------------------------------------------------- the day

constexpr int kChances = 5, kFreeRefreshes = 5;

// Challenges that are left.
static int32_t& Chances(Player& player) {
    // The starting value for a player who has no record yet; after that the number changes only by
    // battles, the daily renewal and Restore.
    auto begin = [](ZVRR_ArenaStageReset& left) { left._ArenaQuantity = kChances; };
    return player.Part<ZVRR_ArenaStageReset>(begin)._ArenaQuantity;
}

// The opponents on offer, and how often there were others today.
static ZVRR_ArenaGetEnemy& Offer(Player& player) { return player.Part<ZVRR_ArenaGetEnemy>(); }

// The day gives back the challenges and the free refreshes. The opponents on offer stay as they
// were.
RENEWAL(Period::Day, [](World&, Player& player) {
    Chances(player) = kChances;
    Offer(player)._TodayRefrish = 0;
})

static ZVRR_ArenaStageReset Restore(Player& player, const ZVR_ArenaStageReset&) {
    constexpr int kFlag = 3008;
    // Challenges can be bought only when none are left, and this is checked before the flag is
    // taken. Restoring sets the number to five and never adds to a rest.
    if (Chances(player) > 0) throw ServerError(kBadRequest);
    TakeItem(player, kFlag, 1);
    return {Chances(player) = kChances};
}

// A second shield begins where the first one ends.
static ZVRR_ArenaProtect Protect(Player& player, const ZVR_ArenaProtect&) {
    constexpr int kShield = 3001, kHours = 8;
    TakeItem(player, kShield, 1);
    int64_t& end = player.Part<ZVRR_AccountAUTH>()._ArenaProtectCloseTime;
    // A shield with three hours left then lasts eleven. One that ran out long ago counts from now,
    // since the later of the two times is taken.
    end = (std::max(DateTime(end), DateTime::Now()) + TimeSpan::FromHours(kHours)).Ticks();
    return {end, ItemCount(player, kShield)};
}

// The client then shows what it knows of the opponent.
static ZVRR_ArenaDetect Scout(Player& player, const ZVR_ArenaDetect&) {
    constexpr int kSpyglass = 3002;
    TakeItem(player, kSpyglass, 1);
    // The shield's end is only reported here; scouting doesn't change it.
    return {player.Part<ZVRR_AccountAUTH>()._ArenaProtectCloseTime, ItemCount(player, kSpyglass)};
}

// ---------------------------------------------------------------- the ladder

static int32_t PlaceOf(const Arena& arena, int64_t player) {
    constexpr int kUnranked = 99'999;
    int rank = arena.RankOf(player);
    // Who has no rank is shown far behind everyone, not at place 0, which would look better than
    // first.
    return rank > 0 ? rank : kUnranked;
}

static std::string GuildNameOf(World& world, int64_t player) {
    Guild* guild = Guilds(world).GuildOf(player);
    return guild ? guild->_Name : "";
}

static ZVRR_ArenaGetData GetData(RequestContext& context, Player& player, const ZVR_ArenaGetData&) {
    Arena arena(context.world);
    // This has to happen before the power is read for the answer below.
    arena.TeamChanged(player);  // its monsters have grown
    ArenaRecord record = arena.Of(player.Id);
    return {GuildNameOf(context.world, player.Id),
            arena.PowerOf(player.Id),
            record._PT,
            ArenaTierOf(record._PT),
            record._LastRANK,
            PlaceOf(arena, player.Id),
            Offer(player)._TodayRefrish,
            player.Part<ZVRR_AccountAUTH>()._ArenaProtectCloseTime,
            Chances(player),
            context.world.Now()};
}

// As the ranking shows it, or the list of opponents.
template <class Row>
static Row Describe(World& world, int64_t player) {
    Arena arena(world);
    Person person = world.Meet(player);
    ArenaRecord record = arena.Of(player);
    // Fills the fields that both kinds of row share. Whatever only one of them has is left for the
    // caller, as GetRanking does with the place and the guild's number.
    Row row;
    row._UserId = player;
    row._ServerId = world.Number;
    row._UserName = person.name;
    row._HeadMarkId = person.headMarkId;
    row._HeadFrameId = person.headFrameId;
    row._GuildName = GuildNameOf(world, player);
    row._PT = record._PT;
    // This is the league that follows from the points, not the place in the ranking.
    row._Rank = ArenaTierOf(record._PT);
    row._LastRANK = record._LastRANK;
    row._FPMT = arena.PowerOf(player);
    return row;
}

static ZVRR_ArenaRankingList GetRanking(RequestContext& context, Player&, const ZVR_ArenaRankingList&) {
    constexpr size_t kShown = 100;
    auto ranking = Arena(context.world).Ranking();
    // Cut before the rows are made, so at most a hundred players are looked up, however long the
    // ranking is.
    ranking.resize(std::min(ranking.size(), kShown));
    ZVRR_ArenaRankingList answer;
    for (const auto& record : ranking) {
        auto& row =
            answer._DataList.emplace_back(Describe<ZVArenaRankingList>(context.world, record._UserId));
        // The row is already in the list, so its size is the place: the first gets 1.
        row._Ranking = int32_t(answer._DataList.size());
        if (Guild* guild = Guilds(context.world).GuildOf(record._UserId)) row._GuildId = guild->_SequenceId;
    }
    return answer;
}

static ZVRR_ArenaGetHistory GetHistory(RequestContext& context, Player& player, const ZVR_ArenaGetHistory&) {
    ZVRR_ArenaGetHistory answer;
    for (const ArenaAttack& attack : Arena(context.world).AttacksOn(player)) {
        // Name and picture are looked up now, so an old attack shows the attacker as they are
        // today.
        Person attacker = context.world.Meet(attack._UserId);
        answer._DataList.push_back({attack._UserId, context.world.Number, attacker.headMarkId,
                                    attacker.headFrameId, attacker.name,
                                    DateTime(attack._Time).ToString(Zavel::Data::kTableTime), attack._PT});
    }
    return answer;
}

// ---------------------------------------------------------------- opponents

static ZVArenaEnemyList StandIn(const ArenaEnemyDataModel& row) {
    ZVArenaEnemyList enemy;
    enemy._UserId = enemy._VirtualNameId = row.Id;
    enemy._Rank = enemy._LastRANK = row.RankId;
    enemy._HeadMarkId = row.HeadId;
    enemy._PT = row.Score;
    // The power is computed in 64 bits but sent in 32; anything larger is sent as the largest
    // number that fits, instead of wrapping round.
    enemy._FPMT = int32_t(std::min<int64_t>(MonsterBattlePower::GetStageBattlePower(row.StageId), INT32_MAX));
    // This flag decides how the others treat the row: GetEnemies doesn't describe it anew,
    // GetEnemyTeam refuses it, and Finish counts the fight by the row's points.
    enemy._Virtual = 1;
    return enemy;
}

// Some about as good as the player, and some better: who has few points yet, but a strong team, climbs
// quickly. Others than before, as far as there are any. What is missing are those whom nobody plays.
static void Deal(World& world, Player& player) {
    constexpr size_t kOpponents = 5, kPeople = 3;
    constexpr int kStep = 100, kNames = 5;
    Arena arena(world);
    auto& offer = Offer(player)._DataList;
    // Empties the offer but keeps the former one at hand, so that isNew can tell who was just
    // shown.
    auto before = std::exchange(offer, {});
    auto isNew = [&](int64_t id) {
        // Both lists are asked: the former offer so that faces change, and the growing one so that
        // nobody stands in it twice.
        return !std::ranges::count(before, id, &ZVArenaEnemyList::_UserId) &&
               !std::ranges::count(offer, id, &ZVArenaEnemyList::_UserId);
    };
    for (size_t i = 0; i < kPeople; ++i) {
        uint64_t seed = uint64_t(DrawNumber(0, INT32_MAX));
        // The three passes ask with steps of 0, 100 and 200, each with its own seed. Ten
        // candidates are requested for one place, so that some remain after those already seen are
        // skipped. A pass that finds nobody new adds nobody.
        auto people = arena.Opponents(player.Id, 2 * kOpponents, seed, kStep * int(i));
        auto found = std::ranges::find_if(people, isNew);
        if (found != people.end()) offer.push_back(Describe<ZVArenaEnemyList>(world, *found));
    }
    int tier = ArenaTierOf(arena.Of(player.Id)._PT), first = DrawNumber(0, kNames);
    // Fills up to five. The first round goes through all five names, and a second one follows only
    // if places are still free.
    for (int i = 0; i < 2 * kNames && offer.size() < kOpponents; ++i) {
        // From here on those of the former offer may return. Those already in the new one are
        // still refused by isNew.
        if (i == kNames) before.clear();  // nobody else is left
        // Starts at a random name and goes round: with first at 3 the numbers are 4, 5, 1, 2, 3.
        int id = 1 + (first + i) % kNames;
        if (!isNew(id)) continue;
        // Every other try is one league higher, but never above the last league.
        if (auto row = SelectArenaEnemy(id, std::min(tier + i % 2, kArenaTiers)))
            offer.push_back(StandIn(*row));
    }
}

static ZVRR_ArenaGetEnemy GetEnemies(RequestContext& context, Player& player,
                                     const ZVR_ArenaGetEnemy& request) {
    constexpr int kOthers = 1, kNewOpponents = 3003;
    auto& offer = Offer(player);
    // The sixth refresh of the day is the first that costs an item, as the count is raised before
    // it is compared with five.
    if (request._RefrishType == kOthers && ++offer._TodayRefrish > kFreeRefreshes)
        TakeItem(player, kNewOpponents, 1);
    // A battle's end empties the list, so who has fought meets others for nothing.
    if (request._RefrishType == kOthers || offer._DataList.empty()) Deal(context.world, player);
    // Whoever was dealt days ago has grown since.
    for (ZVArenaEnemyList& enemy : offer._DataList)
        if (!enemy._Virtual) enemy = Describe<ZVArenaEnemyList>(context.world, enemy._UserId);
    // The rows were renewed in the stored offer itself, so a later fight starts from what the
    // client is shown here.
    return offer;
}

// Limits requests to those on offer. The reference points into the stored list and is void once
// that list is cleared or dealt anew.
static const ZVArenaEnemyList& OpponentOf(Player& player, int64_t id) {
    const auto& offer = Offer(player)._DataList;
    auto found = std::ranges::find(offer, id, &ZVArenaEnemyList::_UserId);
    if (found == offer.end()) throw ServerError(kNotOnTheList);
    return *found;
}

static ZVRR_ArenaGetEnemyTeam GetEnemyTeam(RequestContext& context, Player& player,
                                           const ZVR_ArenaGetEnemyTeam& request) {
    if (OpponentOf(player, request._UserId)._Virtual) throw ServerError(kBadRequest);
    return {DefenceOf(context.world, request._UserId), {StonesOf(context.world, request._UserId)}};
}

// ---------------------------------------------------------------- battles

static ZVRR_ArenaGetGameKey Begin(RequestContext& context, Player& player, const ZVR_ArenaGetGameKey&) {
    DateTime now(context.world.Now());
    // Both refusals come before the challenge is counted.
    if (IsArenaClosed(now)) throw ServerError(kArenaClosed);
    if (Chances(player) <= 0) throw ServerError(kNotEnough);
    // The challenge is spent when the battle begins. Finish doesn't count it again, nor give it
    // back if the battle is never finished.
    --Chances(player);
    // The key is stored and sent in one step. A new one replaces the former, so only the battle
    // begun last can still be finished.
    return player.Part<ZVRR_ArenaGetGameKey>() = {std::to_string(now.Ticks())};
}

// A key is good for one battle.
static ZVRR_ArenaSendAns Finish(RequestContext& context, Player& player, const ZVR_ArenaSendAns& request) {
    constexpr int kWon = 0, kCoins = 10;
    // The key is taken out before it is compared, so a wrong answer uses it up as well, and
    // sending the same result twice fails the second time.
    auto key = std::exchange(player.Part<ZVRR_ArenaGetGameKey>()._GamaKey, {});
    // The stored key is empty when no battle is open. Without the first test a request with an
    // empty key would match it.
    if (key.empty() || key != request._GamaKey) throw ServerError(kNothingToClaim);
    // A copy, since the next line clears the list that OpponentOf points into.
    ZVArenaEnemyList enemy = OpponentOf(player, request._UserId);
    Offer(player)._DataList.clear();

    Arena arena(context.world);
    bool won = request._ResultType == kWon;
    // The league must be read before the fight moves the points; it is compared with the new one
    // below.
    int before = ArenaTierOf(arena.Of(player.Id)._PT);
    int change = enemy._Virtual ? arena.FightStandIn(player.Id, enemy._PT, won)
                                : arena.Fight(player.Id, enemy._UserId, won);
    int points = arena.Of(player.Id)._PT, tier = ArenaTierOf(points);
    CountForTasks(context, player, EnumConditionType::RankChallege);
    // Counts the leagues climbed, not the fact of climbing: from 3 to 5 counts 2. A fall counts
    // nothing.
    if (tier > before) CountForTasks(context, player, EnumConditionType::RankUp, 0, tier - before);
    ZVRR_ArenaSendAns answer{points, change, tier, PlaceOf(arena, player.Id), Offer(player)._TodayRefrish};
    // A defeat ends here with the new standing, but without the grail and the coins.
    if (!won) return answer;
    BringGrail(player);
    answer._DataList = Give(player, {{kOrvoCoin, kCoins}})._ItemList;
    return answer;
}

using Purpose = ArenaPacket::NetSysEvt;
SERVER_OPERATIONS({Purpose::Arena_Get_Data, GetData}, {Purpose::Arena_Get_Enemy, GetEnemies},
                  {Purpose::Arena_Get_EnemyTeam, GetEnemyTeam},
                  {Purpose::Arena_SendAns, Finish, BattleBehind(arenaUnLockLv)},
                  {Purpose::Arena_RankingList, GetRanking},
                  {Purpose::Arena_Protect, Protect, {.opensBehind = arenaUnLockLv}},
                  {Purpose::Arena_Get_History, GetHistory},
                  {Purpose::Arena_Team_Set, SetTeam, {.quota = Quota}}, {Purpose::Arena_Team_Get, GetTeam},
                  {Purpose::Arena_Detect, Scout},
                  {Purpose::Arena_Get_GameKey, Begin, {.opensBehind = arenaUnLockLv}},
                  {Purpose::Arena_Stage_Reset, Restore})
