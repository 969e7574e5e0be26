// Guilds, who is in them, and the giants that they fight together.
#include "data/state/UserData.h"
#include "data/tables/Texts.h"
#include "net/packets/GuildPacket.h"
#include "server/Belongings.h"
#include "server/GameServer.h"
#include "server/Guilds.h"

// ---------------------------------------------------------------- what is told

static int32_t Life(const Guild& guild) {
    // The answers carry life in 32 bits, so more than fits is shown as the largest value:
    // 3000000000 is told as 2147483647. Without the limit the cast could come out negative. The
    // guild's own value isn't touched.
    return int32_t(std::min<int64_t>(guild._GuildStageHP, std::numeric_limits<int32_t>::max()));
}

// Joins two sources: name, picture and last visit come from the player as known to the world,
// while role, activity and time of joining come from the guild. The values are matched to fields
// by position, so their order has to follow ZVGuildMemberList.
static ZVGuildMemberList Tell(World& world, const GuildMember& member) {
    Person person = world.Meet(member._UserId);
    return {member._UserId,          person.name,
            person.headMarkId,       member._RoleType,
            member._WeekActiveValue, member._TotalActiveValue,
            member._JoinTime,        person.lastSeen};
}

// Keeps the guild's own order of members and looks up each person anew, so a changed name shows at
// once.
static std::vector<ZVGuildMemberList> Members(World& world, const Guild& guild) {
    std::vector<ZVGuildMemberList> members;
    for (const GuildMember& member : guild._Members) members.push_back(Tell(world, member));
    return members;
}

// Fills either of the two answers that describe a whole guild, the one to GetDetail and the one to
// Join. It works by field names alone, so both types must go on having each field set here.
template <class TAnswer>
static TAnswer Detail(World& world, int64_t player, const Guild& guild) {
    Guilds guilds(world);
    TAnswer answer;
    answer._SequenceId = guild._SequenceId;
    answer._Name = guild._Name;
    answer._Introduce = guild._Introduce;
    answer._Level = guild._Level;
    answer._Exp = guild._Exp;
    answer._HeadIconId = guild._HeadIconId;
    answer._JoinType = guild._JoinType;
    answer._PositionType = guild._PositionType;
    answer._ClaimStage = guild._ClaimStage;
    answer._CreateTime = guild._CreateTime;
    answer._RoleTalk = guild._RoleTalk;
    // This week's rank is worked out for each answer, while last week's is a stored number that
    // can't be derived any more.
    answer._WeekRanking = guilds.RankOf(guild);
    answer._LastWeekRanking = guild._LastWeekRanking;
    answer._DataList = Members(world, guild);
    answer._MemberCount = int32_t(guild._Members.size());
    // The one value that belongs to the player who asks and not to the guild, which is why the
    // player's id is passed in.
    answer._ChallengeTimes = guilds.FightsThisWeek(player);
    answer._GuildStageId = guild._GuildStageId;
    answer._GuildStageHP = Life(guild);
    answer._ClearedStageList = guild._ClearedStageList;
    return answer;
}

// ---------------------------------------------------------------- asking

static ZVRR_GetGuildList GetGuilds(RequestContext& context, Player& player, const ZVR_GetGuildList&) {
    Guilds guilds(context.world);
    // GuildOf gives a pointer, null for a player without a guild. That is a normal case here, and
    // the answer then carries 0 as the player's guild.
    const Guild* own = guilds.GuildOf(player.Id);
    ZVRR_GetGuildList answer{own ? own->_SequenceId : 0};
    // Lists every guild without a filter, the player's own and those with closed settings
    // included; the join type and claim stage are sent along for the screen to judge by.
    for (const Guild& guild : guilds.All())
        answer._DataList.push_back({guild._SequenceId, guild._Name, guild._Introduce, guild._Level,
                                    guild._HeadIconId, guild._JoinType, guild._PositionType,
                                    guild._ClaimStage, int32_t(guild._Members.size())});
    return answer;
}

static ZVRR_GetGuildDetail GetDetail(RequestContext& context, Player& player, const ZVR_GetGuildDetail&) {
    return Detail<ZVRR_GetGuildDetail>(context.world, player.Id, Guilds(context.world).Own(player.Id));
}

static ZVRR_GetGuildMemberList GetMembers(RequestContext& context, Player& player,
                                          const ZVR_GetGuildMemberList&) {
    // The Guilds object is gone after this line while the guild is still used, so Own has to refer
    // to something that lives in the world and not inside Guilds. GetApplicants and Join rely on
    // the same.
    const Guild& guild = Guilds(context.world).Own(player.Id);
    return {guild._SequenceId, Members(context.world, guild)};
}

// Members see who would like to join; only leaders answer.
static ZVRR_GetGuildApplyList GetApplicants(RequestContext& context, Player& player,
                                            const ZVR_GetGuildApplyList&) {
    // Own limits this to the player's own guild; the request has no say in which guild is shown.
    const Guild& guild = Guilds(context.world).Own(player.Id);
    ZVRR_GetGuildApplyList answer{guild._SequenceId};
    for (const GuildApplicant& applicant : guild._Applicants) {
        Person person = context.world.Meet(applicant._UserId);
        answer._DataList.push_back({applicant._UserId, person.name, person.headMarkId,
                                    context.world.StagesWon(applicant._UserId), applicant._ApplyTime,
                                    person.lastSeen});
    }
    return answer;
}

static ZVRR_GetGuildRankingList GetRanking(RequestContext& context, Player&, const ZVR_GetGuildRankingList&) {
    // Guilds come in the order of All and aren't sorted here. The place of each is in the rank
    // that is sent with it.
    Guilds guilds(context.world);
    ZVRR_GetGuildRankingList answer;
    for (const Guild& guild : guilds.All())
        answer._DataList.push_back({guild._SequenceId, guild._Name, guild._Level, guild._HeadIconId,
                                    guilds.RankOf(guild), int32_t(guild._ClearedStageList.size()),
                                    guild.LifeLeft()});
    return answer;
}

// ---------------------------------------------------------------- coming and going

template <class TRequest>
static GuildSettings SettingsIn(const TRequest& request) {
    // Checks the settings for both founding and changing a guild, so the same limits hold for the
    // two. It either returns settings that passed every test or throws, and callers needn't look
    // at them again. The length is in bytes: 600 are only 200 characters if each takes three in
    // UTF-8.
    constexpr size_t kLongest = 600;  // bytes
    constexpr int kLowestStage = 30, kJoinTypes = 2, kPositionTypes = 3;
    GuildSettings settings{request._Introduce, request._HeadIconId, request._JoinType, request._PositionType,
                           request._ClaimStage};
    // Not every request type has this field. One without it compiles all the same and leaves
    // roleTalk as GuildSettings starts it.
    if constexpr (requires { request._RoleTalk; }) settings.roleTalk = request._RoleTalk;
    // Both ends are included, so the counts are passed less one: two join types allow 0 and 1,
    // three position types allow 0 to 2.
    auto among = [](int value, int from, int to) { return value >= from && value <= to; };
    // A true from SelectDisableText lets the text pass, whatever its name suggests.
    auto allowed = [](const std::string& text) { return text.size() <= kLongest && SelectDisableText(text); };
    if (!allowed(settings.introduce) || !allowed(settings.roleTalk) ||
        !among(settings.joinType, 0, kJoinTypes - 1) ||
        !among(settings.positionType, 0, kPositionTypes - 1) ||
        !among(settings.claimStage, kLowestStage, GameTables::Current().MainLineMaxStage()) ||
        !std::ranges::count(SelectAllGuildHead(), settings.headIconId, &GuildHeadDataModel::GuildHeadId))
        throw ServerError(kBadRequest);
    return settings;
}

static ZVRR_CreateGuild Create(RequestContext& context, Player& player, const ZVR_CreateGuild& request) {
    constexpr size_t kLongestName = 60;  // bytes
    constexpr int kClaimStage = 150, kPrice = 500;
    if (request._Name.size() > kLongestName || !IsProperName(request._Name)) throw ServerError(kBadRequest);
    // The stage itself isn't enough: at 150 founding is refused, and 151 is the first that is let
    // through.
    if (context.world.Meet(player.Id).gameStage <= kClaimStage) throw ServerError(kNotAllowed);
    Guilds guilds(context.world);
    // The settings are checked while the arguments are being built, so bad ones throw before Found
    // is entered and no guild comes into being.
    const Guild& guild = guilds.Found(player.Id, request._Name, SettingsIn(request));
    TakeItem(player, kDiamondBalls, kPrice);
    return {guild._SequenceId, guilds.FightsThisWeek(player.Id)};
}

// What a player changes is the guild that its screens show; meanwhile it may be in another.
template <class TRequest>
static Guilds In(RequestContext& context, const Player& player, const TRequest& request) {
    // Opens the guilds for a change and hands them back, so callers can go straight on with the
    // call they want. If the screen still shows guild 7 and the player is in 9 by now, a request
    // for 7 is refused instead of changing 9.
    Guilds guilds(context.world);
    if (guilds.Own(player.Id)._SequenceId != request._SequenceId) throw ServerError(kNotAllowed);
    return guilds;
}

// In compares only which guild is meant. The player's id goes on to Guilds, so any question of
// role has to be settled there; the same holds for the other changes made through In.
static ZVRR_ReturnSpace Disband(RequestContext& context, Player& player, const ZVR_DisbandGuild& request) {
    In(context, player, request).Disband(player.Id);
    return {};
}

// Doesn't go through In, since the guild named is the one to enter and not one the player is in.
// The full detail is sent back, as GetDetail would give it.
static ZVRR_JoinGuild Join(RequestContext& context, Player& player, const ZVR_JoinGuild& request) {
    const Guild& guild = Guilds(context.world).Join(player.Id, request._SequenceId);
    return Detail<ZVRR_JoinGuild>(context.world, player.Id, guild);
}

static ZVRR_ReturnSpace Apply(RequestContext& context, Player& player, const ZVR_ApplyGuild& request) {
    Guilds(context.world).Apply(player.Id, request._SequenceId);
    return {};
}

static ZVRR_ReturnSpace Leave(RequestContext& context, Player& player, const ZVR_LeaveGuild& request) {
    In(context, player, request).Leave(player.Id);
    return {};
}

// ---------------------------------------------------------------- leading

static ZVRR_ReplyGuildApplyList Reply(RequestContext& context, Player& player,
                                      const ZVR_ReplyGuildApplyList& request) {
    Guilds guilds = In(context, player, request);
    ZVRR_ReplyGuildApplyList answer{request._SequenceId};
    for (const auto& reply : request._DataList)
        if (guilds.Answer(player.Id, reply._UserId, reply._ApplyResult != 0))
            answer._DataList.push_back(Tell(context.world, *guilds.Own(player.Id).Member(reply._UserId)));
    return answer;
}

static ZVRR_ExpelGuildMember Expel(RequestContext& context, Player& player,
                                   const ZVR_ExpelGuildMember& request) {
    In(context, player, request).Expel(player.Id, request._ExpelId);
    return {request._SequenceId, request._ExpelId};
}

static ZVRR_ReturnSpace Change(RequestContext& context, Player& player,
                               const ZVR_ModifyGuildSettings& request) {
    // The guild is compared before the settings are checked, since the object of a call is
    // evaluated ahead of its arguments. A request for another guild therefore fails as not
    // allowed, even if its texts are bad too.
    In(context, player, request).Change(player.Id, SettingsIn(request));
    return {};
}

static ZVRR_ReturnSpace SetRole(RequestContext& context, Player& player,
                                const ZVR_ModifyGuildMemberSettings& request) {
    // Must come before the cast, which would accept any number and make a role that doesn't exist.
    // It counts on kMaster being the lowest and kMember the highest value, with no gaps between
    // them.
    if (request._RoleType < kMaster || request._RoleType > kMember) throw ServerError(kBadRequest);
    In(context, player, request).SetRole(player.Id, request._MemberId, GuildRole(request._RoleType));
    return {};
}

static ZVRR_UpgradeGuild Upgrade(RequestContext& context, Player& player, const ZVR_UpgradeGuild& request) {
    Guilds guilds = In(context, player, request);
    guilds.Upgrade(player.Id);
    // Read after the upgrade, so the level and experience told are the new ones.
    const Guild& guild = guilds.Own(player.Id);
    return {guild._SequenceId, guild._Level, guild._Exp};
}

// ---------------------------------------------------------------- together

static ZVRR_DonateGuild Donate(RequestContext& context, Player& player, const ZVR_DonateGuild& request) {
    Guilds guilds = In(context, player, request);
    // Kept in a variable because set points into it; the list has to live until the item is taken
    // below.
    auto sets = guilds.SetsToday();
    auto set = std::ranges::find(sets, request._ItemId, &GuildDailyExpItemDataModel::DonateItemSet::itemId);
    // Yesterday's sets may be worth something else.
    if (set == sets.end() || request._Weekly != DateTime(context.world.Now()).DayOfWeek())
        throw ServerError(kNotAllowed);
    guilds.Donate(player.Id, *set, request._Scale);
    // The scale multiplies the whole set: with a quantity of 100 and a scale of 3, 300 go.
    TakeItem(player, set->itemId, set->quantity * request._Scale);
    const Guild& guild = guilds.Own(player.Id);
    return {guild._SequenceId, guild._Level, guild._Exp};
}

// One request serves for both ends of a fight. Status 1 ends it and brings the damage; any other
// status begins one, and the damage sent is then ignored.
static ZVRR_GuildSendAns Fight(RequestContext& context, Player& player, const ZVR_GuildSendAns& request) {
    constexpr int kEnded = 1;
    Guilds guilds(context.world);
    const Guild& guild = request._Status == kEnded
                             ? guilds.EndFight(player.Id, request._GuildStageId, request._HurtDamage)
                             : guilds.BeginFight(player.Id, request._GuildStageId);
    // Built from the guild that either call returns, so after an ending the stage, life and rank
    // already include this fight.
    return {guild._SequenceId,       guild._GuildStageId, Life(guild),
            guild._ClearedStageList, guild.LifeLeft(),    guilds.RankOf(guild)};
}

using Purpose = GuildPacket::NetSysEvt;
// Joining and applying open only behind GuildUnLockLv, and the fight is bound as a battle behind
// the same level. Founding has no such condition here, as Create tests the player's stage itself.
SERVER_OPERATIONS({Purpose::GET_GUILD_LIST, GetGuilds}, {Purpose::GET_GUILD_DETAIL, GetDetail},
                  {Purpose::GET_GUILD_MEMBER_LIST, GetMembers},
                  {Purpose::GET_GUILD_APPLY_LIST, GetApplicants},
                  {Purpose::GET_GUILD_RANKING_LIST, GetRanking},
                  {Purpose::GUILD_SEND_ANS, Fight, BattleBehind(GuildUnLockLv)},
                  {Purpose::CREATE_GUILD, Create}, {Purpose::DISBAND_GUILD, Disband},
                  {Purpose::JOIN_GUILD, Join, {.opensBehind = GuildUnLockLv}},
                  {Purpose::APPLY_GUILD, Apply, {.opensBehind = GuildUnLockLv}},
                  {Purpose::LEAVE_GUILD, Leave}, {Purpose::REPLY_GUILD_APPLY_LIST, Reply},
                  {Purpose::EXPEL_GUILD_MEMBER, Expel}, {Purpose::MODIFY_GUILD_SETTINGS, Change},
                  {Purpose::MODIFY_GUILD_MEMBER_SETTINGS, SetRole}, {Purpose::DONATE_GUILD, Donate},
                  {Purpose::UPGRADE_GUILD, Upgrade})
