/*
 * Keeps guilds as records in one book that the whole world shares, and changes them on behalf of a
 * player or a neighbour, named by account number. A typical operation looks up the caller's guild
 * through Own or Led, checks role and limits with Require, changes the record, and then tells the
 * guild's chat or mails those concerned. Donations raise experience until a leader upgrades;
 * fights go through BeginFight and then EndFight, which wears down the giant and hands over to
 * FellGiant once it has no life left. EndWeek settles ranks and rewards and starts everything
 * weekly afresh. Guilds and members live in vectors, so a pointer or reference to one holds only
 * until its list grows or shrinks.
 */
#include "server/Guilds.h"

#include "data/MonsterBattlePower.h"
#include "data/tables/Answers.h"
#include "engine/core/Number.h"
#include "net/records/Account.h"
#include "server/BattleRewards.h"
#include "server/Chat.h"
#include "server/GameServer.h"
#include "server/Mailbox.h"
#include "server/Neighbours.h"

// A fight is filed under the player and not the guild, so changing guilds doesn't give a second
// one in the same week.
struct GuildFight {
    int64_t _UserId = 0;
    int64_t _BeginTime = 0;
    int32_t _Ended = 0;
    WIRE(GuildFight, property(_UserId), property(_BeginTime), property(_Ended))
};
struct GuildBook {
    // Raised before it is given out, so the first guild is 1. It never goes back, so the number of
    // a disbanded guild isn't used again.
    int32_t _LastId = 0;
    std::vector<Guild> _Guilds;
    std::vector<GuildFight> _Fights;  // of this week
    WIRE(GuildBook, property(_LastId), plain(_Guilds), plain(_Fights))
};
WIRE_RECORDS(GuildMember, GuildApplicant, Guild, GuildFight, GuildBook)

// The titles of the mails that members get.
enum Mail {
    kGiantHasFallen = 50018,  // which monster it was
    kGiantsHaveFallen,        // how many
    kWeekRank,                // which one
    kAnswered,
    // The count skips a number here and runs on, so kActiveWeek is 50026. A name put in between
    // would shift those after it.
    kRoleChanged = 50023,
    kDisbanded,
    kNotAMember,
    kActiveWeek
};

static void Require(bool allowed) {
    if (!allowed) throw ServerError(kNotAllowed);
}

// ---------------------------------------------------------------- what the tables say

struct GuildRules {
    std::map<int, GuildUpgradeDataModel> levels;
    struct Giant {
        int monsterId, activeValue;
        int64_t life;
    };
    std::map<int, Giant> giants;  // in the order in which they come
    std::map<int, std::vector<GuildDailyExpItemDataModel::DonateItemSet>> days;  // 0 is Sunday
};
static const GuildRules& Rules() {
    static Cache<std::monostate, GuildRules> s_rules;
    return s_rules.Get({}, [] {
        GuildRules rules;
        for (const auto& row : SelectAllGuildUpgrade()) rules.levels[row.Level] = row;
        // A giant whose life comes to zero is left out. LifeLeft divides by this life and relies
        // on that.
        for (const auto& row : SelectAllGuildStage())
            if (int64_t life = FullLife(row))
                rules.giants[row.StageId] = {row.MonsterId, row.ActiveValue, life};
        for (int day = 0; day < 7; ++day)
            if (auto row = SelectGuildDailyExpItem(day)) {
                auto sets = row->GetDonateItemSets();
                rules.days[day] = {sets.begin(), sets.end()};
            }
        return rules;
    });
}

// A level that the table doesn't have gives no places, which makes the guild full and lets nobody
// join.
static size_t PlacesIn(const Guild& guild) {
    auto level = Rules().levels.find(guild._Level);
    return level == Rules().levels.end() ? 0 : size_t(level->second.MemberCount);
}

// What it takes to the next level; on the last one it never gets there, as donations would end for good.
static int MostExp(const Guild& guild) {
    auto level = Rules().levels.find(guild._Level);
    if (level == Rules().levels.end()) return 0;
    // The comparison counts as 1 on the last level. With an UpgradeExp of 500 the limit is 500 on
    // the levels before it, and 499 on the last.
    return level->second.UpgradeExp - (std::next(level) == Rules().levels.end());
}

// A number without a giant sets both fields to 0, the state in which all have fallen. The next
// giant is found by adding 1, so a gap in the numbers would end the week's row there.
static void FaceGiant(Guild& guild, int stageId) {
    auto giant = Rules().giants.find(stageId);
    bool stands = giant != Rules().giants.end();
    guild._GuildStageId = stands ? stageId : 0;
    guild._GuildStageHP = stands ? giant->second.life : 0;
}
static void BeginWeek(Guild& guild) {
    guild._ClearedStageList.clear();
    FaceGiant(guild, Rules().giants.empty() ? 0 : Rules().giants.begin()->first);
}

// ---------------------------------------------------------------- a guild

GuildMember* Guild::Member(int64_t player) {
    auto found = std::ranges::find(_Members, player, &GuildMember::_UserId);
    return found == _Members.end() ? nullptr : &*found;
}
const GuildMember* Guild::Master() const {
    auto found = std::ranges::find(_Members, int32_t(kMaster), &GuildMember::_RoleType);
    return found == _Members.end() ? nullptr : &*found;
}
// 250 left of 1000 gives 0.25. When no giant stands it is 0, and an untouched one gives exactly 1,
// which RankOf compares with.
float Guild::LifeLeft() const {
    auto giant = Rules().giants.find(_GuildStageId);
    return giant == Rules().giants.end() ? 0 : float(_GuildStageHP) / float(giant->second.life);
}
bool Guild::IsFull() const { return _Members.size() >= PlacesIn(*this); }
bool Guild::CanUpgrade() const { return _Exp >= MostExp(*this) && Rules().levels.contains(_Level + 1); }

std::vector<Guild>& Guilds::All() { return _world.Shared<GuildBook>()._Guilds; }

// The pointer leads into the list itself: Found may move all guilds, and Disband shifts those that
// come after the one it erases.
Guild* Guilds::Find(int sequenceId) {
    auto found = std::ranges::find(All(), sequenceId, &Guild::_SequenceId);
    return found == All().end() ? nullptr : &*found;
}
Guild* Guilds::GuildOf(int64_t player) {
    auto found = std::ranges::find_if(All(), [&](Guild& guild) { return guild.Member(player); });
    return found == All().end() ? nullptr : &*found;
}
Guild& Guilds::Own(int64_t player) {
    if (Guild* guild = GuildOf(player)) return *guild;
    throw ServerError(kNoGuild);
}
Guild& Guilds::Led(int64_t leader) {
    Guild& guild = Own(leader);
    // A smaller number is a higher role, so this lets masters and vice masters through. Own has
    // already made sure that Member finds the leader.
    Require(guild.Member(leader)->_RoleType < kMember);
    return guild;
}

// Neighbours get no mail. A player gets one without items in any case, but one with items only if
// IsAround holds; otherwise it is dropped.
static void Inform(World& world, int64_t player, const NewMail& mail) {
    if (!world.IsNeighbour(player) && (mail.items.empty() || world.IsAround(player)))
        SendMail(world, world.PlayerOf(player), mail);
}
static void InformAll(World& world, const Guild& guild, const NewMail& mail) {
    for (const auto& member : guild._Members) Inform(world, member._UserId, mail);
}

// ---------------------------------------------------------------- coming and going

int64_t& Guilds::QuitTime(int64_t player) {
    if (auto* neighbour = _world.NeighbourOf(player)) return neighbour->_GuildQuitTime;
    return _world.PlayerOf(player).Part<ZVRR_AccountAUTH>()._GuildQuitTime;
}

bool Guilds::MayJoin(int64_t player, const Guild& guild) {
    // Counts only where one has to apply: with 30 waiting, the next is refused. A guild that takes
    // everybody at once ignores the length of its list.
    constexpr size_t kMostApplicants = 30;
    bool hasPlace = !guild.IsFull() && (guild._JoinType == 0 || guild._Applicants.size() < kMostApplicants);
    return hasPlace && !GuildOf(player) && _world.Now() >= QuitTime(player) + TimeSpan::kDay &&
           _world.StagesWon(player) >= guild._ClaimStage;
}

void Guilds::Enter(Guild& guild, int64_t player, GuildRole role) {
    // Whoever enters is struck from the lists of all guilds. So nobody on a list belongs to a
    // guild, and Answer can let an applicant in without looking for another membership.
    for (Guild& other : All())
        std::erase_if(other._Applicants, [&](auto& applicant) { return applicant._UserId == player; });
    guild._Members.push_back({player, role, 0, 0, _world.Now()});
    Chat(_world).Tell(guild._SequenceId, GuildNews::Join, _world.Meet(player).name);
}

void Guilds::Remove(Guild& guild, int64_t player) {
    std::erase_if(guild._Members, [&](auto& member) { return member._UserId == player; });
    Chat(_world).Tell(guild._SequenceId, GuildNews::Leave, _world.Meet(player).name);
}

static void Apply(Guild& guild, const GuildSettings& settings) {
    guild._Introduce = settings.introduce;
    guild._HeadIconId = settings.headIconId;
    guild._JoinType = settings.joinType;
    guild._PositionType = settings.positionType;
    guild._ClaimStage = settings.claimStage;
    guild._RoleTalk = settings.roleTalk;
}

Guild& Guilds::Found(int64_t master, const std::string& name, const GuildSettings& settings) {
    // Founding doesn't go through MayJoin: neither the day of waiting nor the stage to be won
    // applies. Both checks come before the guild is added, so a refusal leaves no empty one
    // behind.
    Require(!GuildOf(master) && !name.empty());
    if (std::ranges::count(All(), name, &Guild::_Name)) throw ServerError(kGuildNameTaken);
    auto& guild = All().emplace_back();
    guild._SequenceId = ++_world.Shared<GuildBook>()._LastId;
    guild._Name = name;
    guild._CreateTime = _world.Now();
    ::Apply(guild, settings);
    BeginWeek(guild);
    Enter(guild, master, kMaster);
    return guild;
}

void Guilds::Disband(int64_t master) {
    Guild& guild = Own(master);
    Require(guild.Member(master)->_RoleType == kMaster);
    for (const auto& member : guild._Members)
        if (member._UserId != master) Inform(_world, member._UserId, {.title = kDisbanded});
    // Copied, because erasing moves later guilds into this place, and the reference would then
    // show the number of another one.
    int id = guild._SequenceId;
    Chat(_world).Close(id);
    std::erase_if(All(), [&](auto& other) { return other._SequenceId == id; });
}

Guild& Guilds::Join(int64_t player, int sequenceId) {
    Guild* guild = Find(sequenceId);
    if (!guild) throw ServerError(kGuildGone);
    Require(guild->_JoinType == 0 && MayJoin(player, *guild));
    Enter(*guild, player, kMember);
    return *guild;
}

void Guilds::Apply(int64_t player, int sequenceId) {
    Guild* guild = Find(sequenceId);
    if (!guild) throw ServerError(kGuildGone);
    // Comes before MayJoin, so that applying again passes quietly even when the list has filled up
    // since.
    if (std::ranges::count(guild->_Applicants, player, &GuildApplicant::_UserId)) return;
    Require(MayJoin(player, *guild));
    guild->_Applicants.push_back({player, _world.Now()});
}

void Guilds::Leave(int64_t player) {
    Guild& guild = Own(player);
    // A master has to hand over with SetRole first, or disband, so that no guild is left without
    // one.
    Require(guild.Member(player)->_RoleType != kMaster);
    Remove(guild, player);
    QuitTime(player) = _world.Now();
}

bool Guilds::Answer(int64_t leader, int64_t applicant, bool accept) {
    Guild& guild = Led(leader);
    auto isHis = [&](auto& other) { return other._UserId == applicant; };
    if (std::ranges::none_of(guild._Applicants, isHis)) throw ServerError(kNotOnTheList);
    // Being full turns a yes into a no. The applicant leaves the list either way and gets the same
    // mail; only the returned value tells the caller which it was.
    accept = accept && !guild.IsFull();
    std::erase_if(guild._Applicants, isHis);
    if (accept) Enter(guild, applicant, kMember);
    Inform(_world, applicant, {.title = kAnswered});
    return accept;
}

void Guilds::Expel(int64_t leader, int64_t player) {
    Guild& guild = Led(leader);
    GuildMember* member = guild.Member(player);
    if (!member) throw ServerError(kNotOnTheList);
    // Strictly lower in role: a master can expel anybody else, a vice master only plain members,
    // and nobody himself. Unlike Leave, this doesn't set the quit time, so no new day of waiting
    // begins.
    Require(member->_RoleType > guild.Member(leader)->_RoleType);
    Remove(guild, player);
    Inform(_world, player, {.title = kNotAMember});
}

// ---------------------------------------------------------------- leading

void Guilds::Change(int64_t leader, const GuildSettings& settings) { ::Apply(Led(leader), settings); }

void Guilds::SetRole(int64_t leader, int64_t player, GuildRole role) {
    constexpr int kMostViceMasters = 3;
    Guild& guild = Own(leader);
    GuildMember* member = guild.Member(player);
    if (!member) throw ServerError(kNotOnTheList);
    Require(guild.Member(leader)->_RoleType == kMaster && player != leader);
    if (member->_RoleType == role) return;
    // Whoever already has the role has returned above, so the count covers others only: with two
    // the promotion passes, with three it is refused.
    if (role == kViceMaster)
        Require(std::ranges::count(guild._Members, int32_t(kViceMaster), &GuildMember::_RoleType) <
                kMostViceMasters);
    // The old master steps down in the same call that raises the new one, which keeps exactly one
    // master in the guild.
    if (role == kMaster) guild.Member(leader)->_RoleType = kMember;
    member->_RoleType = role;
    Inform(_world, player, {.title = kRoleChanged});
    if (role != kMember)
        Chat(_world).Tell(guild._SequenceId,
                          role == kMaster ? GuildNews::NewMaster : GuildNews::NewViceMaster,
                          _world.Meet(player).name);
}

void Guilds::Upgrade(int64_t leader) {
    Guild& guild = Led(leader);
    Require(guild.CanUpgrade());
    ++guild._Level;
    // Nothing is lost by this, as Donate never lets experience go beyond what the level needs.
    guild._Exp = 0;
    Chat(_world).Tell(guild._SequenceId, GuildNews::Upgrade, std::to_string(guild._Level));
}

// ---------------------------------------------------------------- together

std::vector<GuildDailyExpItemDataModel::DonateItemSet> Guilds::SetsToday() const {
    const auto& days = Rules().days;
    auto day = days.find(DateTime(_world.Now()).DayOfWeek());
    return day == days.end() ? std::vector<GuildDailyExpItemDataModel::DonateItemSet>() : day->second;
}

void Guilds::Donate(int64_t player, const GuildDailyExpItemDataModel::DonateItemSet& set, int scale) {
    constexpr int kMostAtOnce = 10'000;
    Guild& guild = Own(player);
    Require(scale > 0 && scale <= kMostAtOnce && !guild.CanUpgrade());
    // Added up in 64 bits and then capped: at 480 of 500, five sets of 10 give 500 and not 530.
    // The member's activity below still counts all five.
    guild._Exp = int(std::min<int64_t>(guild._Exp + int64_t(set.exp) * scale, MostExp(guild)));
    GuildMember& member = *guild.Member(player);
    for (int32_t* value : {&member._WeekActiveValue, &member._TotalActiveValue})
        *value = Narrow(*value + int64_t(set.activeValue) * scale);
}

int Guilds::FightsThisWeek(int64_t player) {
    return int(std::ranges::count(_world.Shared<GuildBook>()._Fights, player, &GuildFight::_UserId));
}

// A page may refuse to begin after it has told so, and tell it again.
Guild& Guilds::BeginFight(int64_t player, int stageId) {
    constexpr int64_t kPatience = 10 * TimeSpan::kMinute;
    Guild& guild = Own(player);
    Require(stageId != 0 && stageId == guild._GuildStageId);
    auto& fights = _world.Shared<GuildBook>()._Fights;
    auto begun = std::ranges::find(fights, player, &GuildFight::_UserId);
    if (begun == fights.end())
        fights.push_back({player, _world.Now()});
    else
        Require(!begun->_Ended && _world.Now() < begun->_BeginTime + kPatience);
    return guild;
}

Guild& Guilds::EndFight(int64_t player, int stageId, int64_t damage) {
    Guild& guild = Own(player);
    auto& fights = _world.Shared<GuildBook>()._Fights;
    auto fight = std::ranges::find(fights, player, &GuildFight::_UserId);
    Require(fight != fights.end());  // those of the week before are over
    // A result told twice counts once: the second call finds the mark set and changes nothing.
    if (std::exchange(fight->_Ended, 1)) return guild;
    // Activity is earned for the giant that was fought, even if others have felled it meanwhile;
    // only the damage below needs it to be still standing.
    auto fought = Rules().giants.find(stageId);
    if (fought != Rules().giants.end()) {
        guild.Member(player)->_WeekActiveValue += fought->second.activeValue;
        guild.Member(player)->_TotalActiveValue += fought->second.activeValue;
    }
    if (stageId != guild._GuildStageId || stageId == 0) return guild;
    // Keeps the life from going below zero or rising: with 300 left, a damage of 500 takes 300,
    // and a negative one takes nothing.
    guild._GuildStageHP -= std::clamp<int64_t>(damage, 0, guild._GuildStageHP);
    if (guild._GuildStageHP == 0) FellGiant(guild);
    return guild;
}

using Rewards = std::vector<ZVItemList>;

// Of the last row that the option and the rank reach.
static Rewards RewardsOf(World& world, GuildSendType type, int option, int rank = 0) {
    auto schedule = SelectGuildSchedule(DateTime(world.Now()));
    if (schedule.empty()) return {};
    std::optional<GuildRewardDataModel> best;
    for (const auto& row : SelectGuildSendReward(schedule.front().RewardId)) {
        // Activity has to reach a threshold, the other types must match exactly. With rows for
        // 100, 300 and 500, an activity of 350 gets the one for 300. Types without a rank pass 0,
        // which the row's range must then include.
        bool reached =
            type == GuildSendType::WeekActive ? row.SendOption <= option : row.SendOption == option;
        if (row.SendType == int(type) && reached && row.StartListId <= rank && rank <= row.EndListId &&
            (!best || best->SendOption < row.SendOption))
            best = row;
    }
    return best ? ItemsOf(best->GetRewardItemSets()) : Rewards();
}

void Guilds::FellGiant(Guild& guild) {
    int fallen = guild._GuildStageId;
    guild._ClearedStageList.push_back(fallen);
    FaceGiant(guild, fallen + 1);
    Chat(_world).Tell(guild._SequenceId, GuildNews::Cleared, std::to_string(fallen));
    // A guild of neighbours alone has nobody to mail, so its rewards aren't even looked up.
    bool anyPlayer = std::ranges::any_of(guild._Members,
                                         [&](auto& member) { return !_world.IsNeighbour(member._UserId); });
    if (!anyPlayer) return;
    int count = int(guild._ClearedStageList.size());
    if (auto items = RewardsOf(_world, GuildSendType::StageClear, fallen); !items.empty())
        InformAll(_world, guild, {kGiantHasFallen, items, Rules().giants.at(fallen).monsterId});
    if (auto items = RewardsOf(_world, GuildSendType::WeekCleared, count); !items.empty())
        InformAll(_world, guild, {kGiantsHaveFallen, items, count});
}

// ---------------------------------------------------------------- weeks

int Guilds::RankOf(const Guild& guild) {
    auto done = [](const Guild& other) {
        // Pairs compare the number of fallen giants first, then the life left, negated so that
        // less is better. Three fallen with 200 left beats three with 500, which beats two with
        // 10. Equals share a rank, and the next one skips: 1, 1, 3.
        return std::pair(other._ClearedStageList.size(), -other._GuildStageHP);
    };
    if (guild._ClearedStageList.empty() && (guild._GuildStageId == 0 || guild.LifeLeft() == 1)) return 0;
    return 1 +
           int(std::ranges::count_if(All(), [&](const Guild& other) { return done(other) > done(guild); }));
}

void Guilds::EndWeek() {
    std::vector<int> ranks;
    // All ranks are taken before any guild changes. BeginWeek clears the fallen giants, so ranking
    // inside the loop below would compare later guilds with ones already reset.
    for (const Guild& guild : All()) ranks.push_back(RankOf(guild));
    auto rank = ranks.begin();
    for (Guild& guild : All()) {
        guild._LastWeekRanking = *rank++;
        for (GuildMember& member : guild._Members) {
            // Reset before neighbours are skipped, as theirs has to start from zero too.
            int activity = std::exchange(member._WeekActiveValue, 0);
            if (_world.IsNeighbour(member._UserId)) continue;
            if (guild._LastWeekRanking > 0)
                Inform(_world, member._UserId,
                       {kWeekRank, RewardsOf(_world, GuildSendType::WeekRanking, 0, guild._LastWeekRanking),
                        guild._LastWeekRanking});
            if (auto items = RewardsOf(_world, GuildSendType::WeekActive, activity); !items.empty())
                Inform(_world, member._UserId, {kActiveWeek, items});
        }
        BeginWeek(guild);
    }
    // Gives everyone a new fight. One that was begun but not ended is forgotten, and EndFight will
    // refuse its result.
    _world.Shared<GuildBook>()._Fights.clear();
}
