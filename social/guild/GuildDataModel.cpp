/*
 * Copies the server's answers into the client's guild records and works out what follows from
 * them, such as who leads and what a level allows. Each UpdateData overload writes just the fields
 * its answer carries, so a guild is filled in bit by bit and keeps the rest as it was. Two
 * templates hold what several answers share, one for the settings and one for the week's giants.
 * The level questions look up the upgrade table by Level each time, so they follow a new level at
 * once.
 */
#include "social/guild/GuildDataModel.h"

#include "data/tables/Guilds.h"

GuildMemberDataModel::GuildMemberDataModel(const ZVGuildMemberList& row)
    : UserId(row._UserId),
      UserName(row._UserName),
      HeadIconId(row._HeadIconId),
      RoleType(GuildRoleType(row._RoleType)),
      WeekActiveValue(row._WeekActiveValue),
      TotalActiveValue(row._TotalActiveValue),
      JoinTime(row._JoinTime),
      LastLogonTime(row._LastLogonTime) {}

GuildApplyDataModel::GuildApplyDataModel(const ZVGuildApplyList& row)
    : UserId(row._UserId),
      UserName(row._UserName),
      HeadIconId(row._HeadIconId),
      GameStage(row._GameStage),
      ApplyTime(row._ApplyTime),
      LastLogonTime(row._LastLogonTime) {}

void GuildDataModel::UpdateData(const GuildDataModel& settings) {
    Introduce = settings.Introduce;
    HeadIconId = settings.HeadIconId;
    JoinType = settings.JoinType;
    PositionType = settings.PositionType;
    ClaimStage = settings.ClaimStage;
    RoleTalk = settings.RoleTalk;
}

template <class Answer>
static void TakeSettings(GuildDataModel& guild, const Answer& answer) {
    guild.Name = answer._Name;
    guild.Introduce = answer._Introduce;
    guild.Level = answer._Level;
    guild.HeadIconId = answer._HeadIconId;
    guild.JoinType = GuildJoinType(answer._JoinType);
    guild.PositionType = GuildPositionType(answer._PositionType);
    guild.ClaimStage = answer._ClaimStage;
    guild.MemberCount = answer._MemberCount;
}

template <class Answer>
static void TakeGiants(GuildDataModel& guild, const Answer& answer) {
    guild.GuildStageId = answer._GuildStageId;
    guild.GuildStageHP = answer._GuildStageHP;
    guild.WeekRanking = answer._WeekRanking;
    guild.ClearedGuildStageIds = answer._ClearedStageList;
    // Zero and below name no giant, so {3, 0, 5} becomes {3, 5} and the size counts fallen giants
    // only.
    std::erase_if(guild.ClearedGuildStageIds, [](int id) { return id <= 0; });
}

void GuildDataModel::UpdateData(const ZVGuildList& row) { TakeSettings(*this, row); }

void GuildDataModel::UpdateData(const ZVRR_GetGuildDetail& detail) {
    TakeSettings(*this, detail);
    TakeGiants(*this, detail);
    Exp = detail._Exp;
    CreateTime = DateTime(detail._CreateTime);
    RoleTalk = detail._RoleTalk;
    LastWeekRanking = detail._LastWeekRanking;
    // It may name the leaders only; whoever isn't named leads no longer.
    for (auto& [id, member] : AllMemberDataByUserId) member.RoleType = GuildRoleType::Member;
    // Has to follow the demotion above; the other way round the leaders just read would become
    // plain members again.
    for (const auto& row : detail._DataList)
        AllMemberDataByUserId.Set(row._UserId, GuildMemberDataModel(row));
}

void GuildDataModel::UpdateData(const ZVGuildRankingList& row) {
    Name = row._Name;
    Level = row._Level;
    HeadIconId = row._HeadIconId;
    WeekRanking = row._WeekRanking;
    ClearedGuildStageCount = row._ClearedGuildStageCount;
    GuildStageHPRate = row._GuildStageHPRate;
}

void GuildDataModel::UpdateData(const ZVRR_GuildSendAns& fight) {
    TakeGiants(*this, fight);
    GuildStageHPRate = fight._GuildStageHPRate;
}

std::vector<GuildMemberDataModel> GuildDataModel::GetViceMasters() const {
    std::vector<GuildMemberDataModel> found;
    for (const auto& [id, member] : AllMemberDataByUserId)
        if (member.RoleType == GuildRoleType::ViceMaster) found.push_back(member);
    return found;
}

// The pointer leads into the member map, so don't keep it across a wait or an update.
// GetViceMasters hands out copies instead.
const GuildMemberDataModel* GuildDataModel::GetMaster() const {
    for (const auto& [id, member] : AllMemberDataByUserId)
        if (member.RoleType == GuildRoleType::Master) return &member;
    return nullptr;
}

int GuildDataModel::UpgradeExp() const {
    auto row = SelectGuildUpgrade(Level);
    // A level without a row gives 0, and with Exp at 0 or more CanDonate is then false.
    // MemberLimit falls back to 0 too, which makes IsFull true.
    return row ? row->UpgradeExp : 0;
}

int GuildDataModel::MemberLimit() const {
    auto row = SelectGuildUpgrade(Level);
    return row ? row->MemberCount : 0;
}

bool GuildDataModel::IsAtHighestLevel() const {
    // With rows for 1 to 5, level 5 is the highest; a row for 6 would make this false. An empty
    // table gives true.
    return std::ranges::none_of(SelectAllGuildUpgrade(), [&](const auto& row) { return row.Level > Level; });
}
