// How neighbours spend their time. Once or twice a day each comes by, fights, donates, chats. When, and what
// it does, is drawn from the server's seed, the day and who it is: the same save always tells the same story.
#include <cmath>

#include "data/ArenaTiers.h"
#include "data/MonsterBattlePower.h"
#include "data/state/UserData.h"
#include "data/tables/Answers.h"
#include "engine/core/DateTime.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "net/records/Account.h"
#include "server/Arena.h"
#include "server/Belongings.h"
#include "server/Chat.h"
#include "server/Friendships.h"
#include "server/Guilds.h"
#include "server/Mailbox.h"
#include "server/Neighbours.h"
#include "server/Teams.h"

struct WorldClock {
    int64_t _Seed = 0;   // 0: the server has yet to begin
    int64_t _Until = 0;  // the last thing that happened
    WIRE(WorldClock, property(_Seed), property(_Until))
};
WIRE_RECORDS(Neighbour, NeighbourBook, WorldClock)

// ---------------------------------------------------------------- strength

// What a team adds up to.
struct Strength {
    double offence = 0;    // harm in a second to somebody without defence
    double endurance = 0;  // the harm that it takes
    double power = 0;
    double defence = 0;  // the share that the last one keeps off
};

template <class Rows>
static Strength Reckon(const Rows& team) {
    constexpr int kAnyKind = 12001, kNotAmongTheFirst = 6;
    Strength sum;
    for (auto member : team) {
        if (member.MonsterId == 0) member.MonsterId = kAnyKind;
        if (member.Strength == 0) member.Strength = 1;
        MonsterEquipment equipment(member);
        auto monster = MonsterBattlePower::CreateEnemy(member, equipment, kNotAmongTheFirst);
        if (!monster) continue;
        const auto& stats = monster->MonsterData;
        sum.defence = stats.RoleDEF / (stats.RoleDEF + PowerBasis().defOffset);
        sum.offence += stats.RoleAS * float(stats.RoleATK);
        sum.endurance += FullLife(*monster, equipment.pieces) / (1 - sum.defence);
        sum.power += double(MonsterBattlePower::MonsterFullAP(*monster, equipment));
    }
    return sum;
}

// Of neighbours who have come that far. It takes a while to reckon, so only every twentieth stage is.
static Strength StrengthAt(int stage) {
    constexpr int kStep = 20;
    static Cache<int, Strength> s_strength;
    auto by = [](int step) {
        return s_strength.Get(step, [&] { return Reckon(SelectNeighbourTeam(std::max(step * kStep, 1))); });
    };
    Strength low = by(stage / kStep), high = by(stage / kStep + 1);
    float part = float(stage % kStep) / kStep;
    return {std::lerp(low.offence, high.offence, part), std::lerp(low.endurance, high.endurance, part),
            std::lerp(low.power, high.power, part)};
}

// The stage where neighbours have as much.
static int StageOfPower(int32_t power) {
    int from = 0, to = 260;
    while (from < to) {
        int middle = (from + to) / 2;
        if (StrengthAt(middle).power < power)
            from = middle + 1;
        else
            to = middle;
    }
    return from;
}

// The points with which a neighbour's rises and falls even out.
static int PointsAt(int stage) { return 600 + 7 * stage; }

// What a fight against a guild's giant does to it. Skills do more than blows, and the fighters fall one after
// the other.
static int64_t HarmToGiant(int stage, int giantId) {
    constexpr double kSkills = 3, kStanding = 0.6;
    static Cache<int, std::pair<Strength, int>> s_giants;
    const auto& [giant, seconds] = s_giants.Get(giantId, [&] {
        auto row = SelectGuildStage(giantId);
        return row ? std::pair(Reckon(std::array{*row}), row->TimeLimit) : std::pair(Strength(), 0);
    });
    Strength team = StrengthAt(stage);
    double time = giant.offence > 0 ? std::min<double>(seconds, team.endurance / giant.offence) : 0;
    return int64_t(team.offence * (1 - giant.defence) * kSkills * kStanding * time);
}

// ---------------------------------------------------------------- a server begins

class Life {
public:
    explicit Life(World& world)
        : _world(world), _clock(world.Shared<WorldClock>()), _arena(world), _guilds(world), _chat(world) {}

    void Until(int64_t now);

private:
    struct Visit {
        int64_t time;
        int32_t who;
    };

    void Begin(int64_t now);
    void BeginNeighbours();
    void BeginGuilds();
    std::vector<Visit> VisitsOn(int64_t day) const;
    void BeginDay();
    void Come(int who);

    void Grow(Neighbour& me);
    void Compete(Neighbour& me);
    const ArenaRecord* ChooseOpponent(const Neighbour& me);
    int PointsOf(const ArenaRecord& record);
    void HelpGuild(Neighbour& me, Guild& guild);
    void LeadGuild(Neighbour& me, Guild& guild);
    void LookForGuild(Neighbour& me);
    void Speak(Neighbour& me);
    void MeetPlayers(Neighbour& me);
    const std::string& Line(const Neighbour& me, Occasion occasion);

    bool Happens(float chance) { return _chance.Unit() < chance; }
    std::vector<Neighbour>& Neighbours() { return _world.Shared<NeighbourBook>()._Neighbours; }
    const std::vector<int64_t>& Players();  // who have begun

    World& _world;
    WorldClock& _clock;
    Arena _arena;
    Guilds _guilds;
    Chat _chat;
    Random _chance{0};
    std::optional<std::vector<int64_t>> _players;
};

void World::CatchUp() {
    if (int64_t now = _now; now > Shared<WorldClock>()._Until) {
        Life(*this).Until(now);
        _now = now;
    }
}

void Life::Until(int64_t now) {
    constexpr int64_t kLongest = 366 * TimeSpan::kDay;  // whoever stays away longer has missed the rest
    Begin(now);
    _clock._Until = std::max(_clock._Until, now - kLongest);
    auto happens = [&](int64_t time) {
        if (time <= _clock._Until || time > now) return false;
        _world.LiveAt(_clock._Until = time);
        return true;
    };
    // What is refused to one holds up nobody else: the next request would only meet the same refusal.
    auto come = [this](int who) {
        try {
            Come(who);
        } catch (const ServerError& e) {
            LogError(Format("neighbour {0}: {1}", who, e.what()));
        }
    };
    for (int64_t day = _clock._Until / TimeSpan::kDay; day <= now / TimeSpan::kDay; ++day) {
        if (happens(day * TimeSpan::kDay)) BeginDay();
        for (const Visit& visit : VisitsOn(day))
            if (happens(visit.time)) come(visit.who);
    }
}

// It has a past, so that the first player finds guilds with members, and something to read. A server that has
// lost a part of it keeps the others.
void Life::Begin(int64_t now) {
    constexpr int64_t kPast = 14 * TimeSpan::kDay;
    if (_clock._Seed == 0) {
        _clock._Seed = Random::Shared().Range(1, INT32_MAX);
        _clock._Until = now - kPast;
    }
    _world.LiveAt(_clock._Until);
    bool isEmpty = Neighbours().empty();
    if (isEmpty) BeginNeighbours();
    if (isEmpty || _guilds.All().empty()) BeginGuilds();
}

void Life::BeginNeighbours() {
    for (const auto& row : SelectAllNeighbours()) {
        int64_t id = _world.NewAccount();
        Neighbours().push_back({id, row.Id, 100 * row.Begin, 2 * row.Begin, _world.Now()});
        _arena.Of(id)._PT = PointsAt(row.Begin);
    }
}

// Whoever has come furthest leads, the next ones help. Who hasn't won enough yet comes later.
void Life::BeginGuilds() {
    constexpr int kViceMasters = 2;
    for (const auto& row : SelectAllNeighbourGuilds()) {
        std::vector<const Neighbour*> members;
        for (const Neighbour& neighbour : Neighbours())
            if (neighbour.Row()->GuildId == row.Id) members.push_back(&neighbour);
        if (members.empty() || std::ranges::count(_guilds.All(), row.Name, &Guild::_Name)) continue;
        std::ranges::stable_sort(members, std::greater(), &Neighbour::_Progress);
        int64_t master = members.front()->_UserId;
        GuildSettings settings{row.Introduce,    row.HeadIconId, row.JoinType,
                               row.PositionType, row.ClaimStage, Line(*members.front(), Occasion::RoleTalk)};
        Guild& guild = _guilds.Found(master, row.Name, settings);
        guild._Level = row.Level;
        for (const Neighbour* member : members) {
            if (!_guilds.MayJoin(member->_UserId, guild)) continue;
            _guilds.Apply(member->_UserId, guild._SequenceId);
            _guilds.Answer(master, member->_UserId, true);
            if (guild._Members.size() <= 1 + kViceMasters)
                _guilds.SetRole(master, member->_UserId, kViceMaster);
        }
    }
}

// ---------------------------------------------------------------- days

static uint64_t Mix(int64_t seed, int64_t time, int64_t who) {
    return uint64_t(seed) ^ (uint64_t(time) * 0x9E3779B97F4A7C15 + uint64_t(who)) * 0xD1B54A32D192ED03;
}

std::vector<Life::Visit> Life::VisitsOn(int64_t day) const {
    constexpr int kWakes = 7 * 60 * 60, kSleeps = 24 * 60 * 60;
    std::vector<Visit> visits;
    int count = int(_world.Shared<NeighbourBook>()._Neighbours.size());
    for (int who = 0; who < count; ++who) {
        Random chance(Mix(_clock._Seed, day, who));
        for (int visit = chance.Range(1, 3); visit > 0; --visit)
            visits.push_back({day * TimeSpan::kDay + chance.Range(kWakes, kSleeps) * TimeSpan::kSecond, who});
    }
    std::ranges::sort(visits, {}, [](const Visit& visit) { return std::pair(visit.time, visit.who); });
    return visits;
}

void Life::BeginDay() {
    constexpr int kMonday = 1;
    bool monday = DateTime(_world.Now()).DayOfWeek() == kMonday;
    _arena.EndDay();
    if (!monday) return;
    _arena.EndSeason();
    _guilds.EndWeek();
}

void Life::Come(int who) {
    _chance.Seed(Mix(_clock._Seed, _world.Now(), who));
    Neighbour& me = Neighbours()[size_t(who)];
    me._LastSeen = _world.Now();
    Grow(me);
    Compete(me);
    if (Guild* guild = _guilds.GuildOf(me._UserId))
        HelpGuild(me, *guild);
    else
        LookForGuild(me);
    Speak(me);
    MeetPlayers(me);
}

// ---------------------------------------------------------------- what they do

// Fast at first, and ever slower towards the stage where they settle.
void Life::Grow(Neighbour& me) {
    constexpr float kShare = 0.02f;
    int reach = me.Row() ? 100 * me.Row()->Reach : 0;
    me._Progress += std::max(int(float(reach - me._Progress) * kShare * _chance.Unit()), 0);
    me._Grails += _chance.Range(0, 3);
}

// Chances are the players': five battles a day at most.
void Life::Compete(Neighbour& me) {
    constexpr float kStandIns = 0.3f;
    constexpr int kAround = 100;
    if (IsArenaClosed(DateTime(_world.Now()))) return;
    auto wins = [&](int points) {
        return Happens(float(Arena::ChanceAgainst(points - PointsAt(me.Stage()))));
    };
    for (int battles = _chance.Range(0, 3); battles > 0; --battles) {
        const ArenaRecord* other = Happens(kStandIns) ? nullptr : ChooseOpponent(me);
        int points = other ? PointsOf(*other) : _arena.Of(me._UserId)._PT + _chance.Range(-kAround, kAround);
        if (other)
            _arena.Fight(me._UserId, other->_UserId, wins(points));
        else
            _arena.FightStandIn(me._UserId, points, wins(points));
    }
}

// The nearest of a few, among whom are sometimes the players. Who has no team, or a shield, is left alone.
const ArenaRecord* Life::ChooseOpponent(const Neighbour& me) {
    constexpr int kOffered = 3;
    constexpr float kPlayers = 0.15f;
    const auto& all = _arena.All();
    int points = _arena.Of(me._UserId)._PT;
    const ArenaRecord* nearest = nullptr;
    for (int i = 0; i < kOffered; ++i) {
        const auto& other = i == 0 && !Players().empty() && Happens(kPlayers)
                                ? _arena.Of(Players()[size_t(_chance.Range(0, int(Players().size())))])
                                : all[size_t(_chance.Range(0, int(all.size())))];
        if (other._UserId == me._UserId || !_arena.CanBeAttacked(other)) continue;
        if (!nearest || std::abs(other._PT - points) < std::abs(nearest->_PT - points)) nearest = &other;
    }
    return nearest;
}

int Life::PointsOf(const ArenaRecord& record) {
    const Neighbour* neighbour = _world.NeighbourOf(record._UserId);
    return PointsAt(neighbour ? neighbour->Stage() : StageOfPower(record._FPMT));
}

void Life::HelpGuild(Neighbour& me, Guild& guild) {
    constexpr float kDonates = 0.7f, kFights = 0.25f, kLeaves = 0.01f;
    constexpr int kCheapSets = 3, kMostSets = 4;
    auto sets = _guilds.SetsToday();
    if (!sets.empty() && !guild.CanUpgrade() && Happens(kDonates))
        _guilds.Donate(me._UserId, sets[size_t(_chance.Range(0, kCheapSets))], _chance.Range(1, kMostSets));
    if (guild._GuildStageId != 0 && Happens(kFights) && _guilds.FightsThisWeek(me._UserId) == 0) {
        int giant = guild._GuildStageId;
        _guilds.BeginFight(me._UserId, giant);
        _guilds.EndFight(me._UserId, giant, HarmToGiant(me.Stage(), giant));
    }
    if (guild.Member(me._UserId)->_RoleType < kMember)
        LeadGuild(me, guild);
    else if (Happens(kLeaves))
        _guilds.Leave(me._UserId);
}

void Life::LeadGuild(Neighbour& me, Guild& guild) {
    constexpr float kWrites = 0.03f;
    for (const auto& applicant : std::vector(guild._Applicants))
        _guilds.Answer(me._UserId, applicant._UserId, true);
    if (guild.CanUpgrade()) _guilds.Upgrade(me._UserId);
    if (guild.Member(me._UserId)->_RoleType == kMaster && Happens(kWrites))
        guild._RoleTalk = Line(me, Occasion::RoleTalk);
}

// New and small ones are as good as any.
void Life::LookForGuild(Neighbour& me) {
    constexpr float kLooks = 0.3f;
    auto& all = _guilds.All();
    if (all.empty() || !Happens(kLooks)) return;
    Guild& guild = Happens(0.5f)
                       ? *std::ranges::min_element(all, {}, [](auto& other) { return other._Members.size(); })
                       : all[size_t(_chance.Range(0, int(all.size())))];
    if (!_guilds.MayJoin(me._UserId, guild)) return;
    if (guild._JoinType == 0)
        _guilds.Join(me._UserId, guild._SequenceId);
    else
        _guilds.Apply(me._UserId, guild._SequenceId);
}

const std::string& Life::Line(const Neighbour& me, Occasion occasion) {
    static const std::string kNothing;
    const auto& lines = SelectNeighbourLines(occasion);
    if (lines.empty() || !me.Row()) return kNothing;
    size_t drawn = size_t(_chance.Range(0, int(lines.size())));
    int hour = DateTime(_world.Now()).Hour();
    while (hour < lines[drawn].FromHour || hour > lines[drawn].ToHour) drawn = (drawn + 1) % lines.size();
    return lines[drawn].In(Speech(me.Row()->Language));
}

void Life::Speak(Neighbour& me) {
    constexpr float kInTheOpen = 0.12f, kAmongTheGuild = 0.1f;
    constexpr ChatChannel kChannels[] = {kInternational, kChinese, kInternational, kJapanese};  // by Speech
    auto say = [&](ChatChannel channel, Occasion occasion) {
        constexpr int kThinks = 5;  // of something new, or says nothing
        for (int thought = 0; thought < kThinks; ++thought) {
            std::string line = Format(Line(me, occasion), _world.StagesWon(me._UserId));
            if (line.empty() || _chat.WasSaid(me._UserId, channel, line)) continue;
            return _chat.Say(me._UserId, channel, line);
        }
    };
    if (Happens(kInTheOpen) && me.Row()) say(kChannels[me.Row()->Language], Occasion::Chat);
    if (Happens(kAmongTheGuild) && _guilds.GuildOf(me._UserId)) say(kGuildChannel, Occasion::GuildChat);
}

// Friends borrow the monsters that a player lends, and leave something for it. Others, about as far, ask to
// become friends.
void Life::MeetPlayers(Neighbour& me) {
    constexpr float kBorrows = 0.3f, kAsks = 0.02f;
    constexpr int kAsFar = 40;
    constexpr size_t kMostWaiting = 50, kMostAsking = 3;
    for (int64_t id : Players()) {
        Player& player = _world.PlayerOf(id);
        if (FindFriend(_world, player, me._UserId)) {
            auto& waiting = player.Part<ZVRR_FriendGetReward>()._DataList;
            bool lends = player.Part<ZVRR_FriendGetSupportTeam>()._MonsterSequence1 > 0;
            if (lends && Happens(kBorrows) && waiting.size() < kMostWaiting)
                waiting.push_back({kFriendPoints, kGiftPoints});
        } else if (Happens(kAsks) && std::abs(_world.StagesWon(id) - me.Stage()) <= kAsFar &&
                   FriendRequests(_world, player).size() < kMostAsking) {
            AskForFriendship(_world, me._UserId, id);
        }
    }
}

const std::vector<int64_t>& Life::Players() {
    if (_players) return *_players;
    _players.emplace();
    for (int64_t id : _world.Players())
        if (!_world.IsNeighbour(id) && !_world.Meet(id).name.empty()) _players->push_back(id);
    return *_players;
}
