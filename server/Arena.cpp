/*
 * Keeps the ladder of arena records and changes the points of those who fight. Of finds a record
 * in the shared ladder or makes one; ranking and matching then work on copies of the ladder. A
 * battle goes through Stake, which weighs the result against what was expected, and Count, which
 * applies it to a record. A player's team power is stored by TeamChanged and read by CanBeAttacked
 * and PowerOf, so it is only as fresh as the last such call. At the end of a day or season, ranks
 * are turned into mails.
 */
#include "server/Arena.h"

#include <cmath>

#include "data/ArenaTiers.h"
#include "data/tables/Modes.h"
#include "data/tables/Texts.h"
#include "engine/core/DateTime.h"
#include "engine/core/Random.h"
#include "net/records/Account.h"
#include "server/BattleRewards.h"
#include "server/Belongings.h"
#include "server/Mailbox.h"
#include "server/Neighbours.h"
#include "server/Teams.h"

struct ArenaLadder {
    std::vector<ArenaRecord> _Records;  // by player
    WIRE(ArenaLadder, plain(_Records))
};
struct ArenaAttacks {
    std::vector<ArenaAttack> _Attacks;
    WIRE(ArenaAttacks, plain(_Attacks))
};
WIRE_RECORDS(ArenaRecord, ArenaAttack, ArenaLadder, ArenaAttacks, ArenaTeams)

static constexpr int kFirstPoints = 700, kFewPoints = 500;

Arena::Arena(World& world) : _world(world) {}

ArenaLadder& Arena::Ladder() const { return _world.Shared<ArenaLadder>(); }

// ---------------------------------------------------------------- the ladder

ArenaRecord& Arena::Of(int64_t player) {
    // The list stays sorted by player, so a new record goes in where the search ended. That may
    // move the others: a reference from an earlier call must not be used once somebody new has
    // entered.
    auto& records = Ladder()._Records;
    auto found = std::ranges::lower_bound(records, player, {}, &ArenaRecord::_UserId);
    if (found == records.end() || found->_UserId != player)
        found = records.insert(found, {player, kFirstPoints});
    return *found;
}

std::vector<ArenaRecord> Arena::Ranking() const {
    auto ranking = Ladder()._Records;
    std::erase_if(ranking, [](auto& record) { return record._Battles == 0; });
    // The ladder is in order of player ids, and the stable sort keeps that order among equal
    // points.
    std::ranges::stable_sort(ranking, std::greater(), &ArenaRecord::_PT);
    return ranking;
}

int Arena::RankOf(int64_t player) const {
    auto ranking = Ranking();
    auto found = std::ranges::find(ranking, player, &ArenaRecord::_UserId);
    return found == ranking.end() ? 0 : int(found - ranking.begin()) + 1;
}

std::vector<int64_t> Arena::Opponents(int64_t player, size_t count, uint64_t seed, int above) {
    constexpr size_t kAsManyAgain = 2;
    int points = Of(player)._PT + above;
    auto others = Ladder()._Records;
    std::erase_if(others, [&](auto& other) { return other._UserId == player || !CanBeAttacked(other); });
    std::ranges::stable_sort(others, {}, [&](auto& other) { return std::abs(other._PT - points); });
    // Twice as many as asked for are kept, the nearest in points, and then shuffled: for a count
    // of 3, three of the six closest are dealt.
    others.resize(std::min(others.size(), kAsManyAgain * count));
    Random(seed).Shuffle(others);
    std::vector<int64_t> dealt;
    for (const auto& other : others)
        if (dealt.size() < count) dealt.push_back(other._UserId);
    return dealt;
}

const std::vector<ArenaRecord>& Arena::All() const { return Ladder()._Records; }

// Neighbours always can be. A player needs a stored power above 0 and a shield that has run out.
bool Arena::CanBeAttacked(const ArenaRecord& record) const {
    if (_world.IsNeighbour(record._UserId)) return true;
    return record._FPMT > 0 &&
           _world.PlayerOf(record._UserId).Part<ZVRR_AccountAUTH>()._ArenaProtectCloseTime <= _world.Now();
}

// ---------------------------------------------------------------- teams

std::vector<ZVMonsterTeamList> Arena::DefendersOf(Player& player) {
    for (const auto& team : player.Part<ArenaTeams>()._Teams)
        if (team._TeamType == ArenaTeams::kDefence) return team._DataList;
    return {};
}

void Arena::TeamChanged(Player& player) { Of(player.Id)._FPMT = ::PowerOf(DefenceOf(_world, player.Id)); }

// Reckoning it takes a while, and neighbours grow slowly.
int32_t Arena::PowerOf(int64_t player) {
    auto* neighbour = _world.NeighbourOf(player);
    if (!neighbour) return Of(player)._FPMT;
    // Reckoned again only when the neighbour has reached another stage, or when no power has been
    // stored yet.
    if (neighbour->_Power == 0 || neighbour->_PowerStage != neighbour->Stage()) {
        neighbour->_Power = ::PowerOf(DefenceOf(_world, player));
        neighbour->_PowerStage = neighbour->Stage();
    }
    return neighbour->_Power;
}

// ---------------------------------------------------------------- battles

double Arena::ChanceAgainst(int more) {
    constexpr double kTenToOne = 400;
    // Equal points give 1/2; an opponent with 400 more gives 1 / (1 + 10), about 0.09.
    return 1 / (1 + std::pow(10, more / kTenToOne));
}

// What a battle brings somebody, against who has so many points.
static int Stake(int own, int points, bool won) {
    constexpr int kMost = 32;
    // Between equals a win brings 16 and a defeat costs 16. Against somebody with 400 more, a win
    // brings 29 and a defeat costs 3. The limits of 1 and -1 keep a foregone result from rounding
    // to 0.
    double expected = Arena::ChanceAgainst(points - own);
    return won ? std::max(int(std::lround(kMost * (1 - expected))), 1)
               : std::min(int(std::lround(-kMost * expected)), -1);
}

// Players read what they have gained or lost, and by its sign who has won: at the lower end a defeat still
// costs a point, but no more. Returns what it came to.
static int Count(ArenaRecord& record, int change) {
    // With 505 points a change of -16 becomes -5; with 500 or fewer it becomes -1.
    if (change < 0) change = std::min(std::max(change, kFewPoints - record._PT), -1);
    record._PT += change;
    ++record._Battles;
    return change;
}

int Arena::FightStandIn(int64_t attacker, int points, bool won) {
    auto& record = Of(attacker);
    return Count(record, Stake(record._PT, points, won));
}

int Arena::Fight(int64_t attacker, int64_t defender, bool won) {
    constexpr size_t kKept = 20;
    // Taken before either record changes, so both sides are measured by the points they began
    // with. The defender gets half of it with the sign turned: 16 becomes -8, while 1, whose half
    // is 0, becomes -1.
    int stake = Stake(Of(attacker)._PT, Of(defender)._PT, won);
    int change = Count(Of(attacker), stake);
    // Who only defends has less at stake.
    int back = Count(Of(defender), stake / 2 != 0 ? -stake / 2 : -stake);
    if (_world.IsNeighbour(defender)) return change;
    auto& attacks = _world.PlayerOf(defender).Part<ArenaAttacks>()._Attacks;
    // Inserted at the front, so the one dropped below is the oldest.
    attacks.insert(attacks.begin(), {attacker, _world.Now(), back});
    if (attacks.size() > kKept) attacks.pop_back();
    return change;
}

std::vector<ArenaAttack> Arena::AttacksOn(Player& player) const {
    return player.Part<ArenaAttacks>()._Attacks;
}

// ---------------------------------------------------------------- rewards

static constexpr int kDaily = 50002, kSeason = 50003;  // titles of mails

static void Reward(World& world, int title, int rank, int64_t player,
                   RowsOf<ArenaRewardDataModel> (*select)(int32_t, int32_t)) {
    auto season = SelectArenaSchedule(DateTime(world.Now()));
    // With no season in the schedule for the present time, nobody is sent anything.
    if (season.empty()) return;
    for (const auto& row : select(season.front().ArenaId, rank))
        SendMail(world, world.PlayerOf(player), {title, ItemsOf(row.GetItemIdAndQuantitys())});
}

// Frames for the player's head are won by place, each once.
static void GiveFrames(World& world, int rank, int64_t id) {
    constexpr int kByPlace = 1;  // how one comes by a frame
    Player& player = world.PlayerOf(id);
    std::vector<ZVItemList> frames;
    // RankRange is the worst place that still wins the frame, so rank 1 also gets the frames that
    // lower places win.
    for (const auto& [item, frame] : SelectPlayerHeadFrameAll())
        if (frame.GetType == kByPlace && rank <= frame.RankRange && ItemCount(player, item) == 0)
            frames.push_back({item, 1});
    if (!frames.empty()) SendMail(world, player, {kSeason, frames});
}

// Ranks are only reckoned for who has been here lately: of a long absence, most days cost nothing.
std::vector<int64_t> Arena::Rewarded() const {
    std::vector<int64_t> players;
    for (const auto& record : All())
        if (record._Battles > 0 && !_world.IsNeighbour(record._UserId) && _world.IsAround(record._UserId))
            players.push_back(record._UserId);
    return players;
}

void Arena::EndDay() {
    for (int64_t player : Rewarded()) Reward(_world, kDaily, RankOf(player), player, SelectArenaRewardDaily);
}

void Arena::EndSeason() {
    // Every record gets its tier, also those that Rewarded leaves out. The points stay as they
    // are.
    for (auto& record : Ladder()._Records) record._LastRANK = ArenaTierOf(record._PT);
    for (int64_t player : Rewarded()) {
        int rank = RankOf(player);
        Reward(_world, kSeason, rank, player, SelectArenaRewardWeekly);
        GiveFrames(_world, rank, player);
    }
}
