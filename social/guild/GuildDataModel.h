// Guilds, their members and those who would like to be, as the client knows them. Names, introductions and
// messages are written by players.
#pragma once

#include "engine/core/DateTime.h"
#include "engine/core/OrderedMap.h"
#include "net/records/Guild.h"

enum class GuildJoinType { Free, Apply };  // at once, or when a leader agrees
enum class GuildPositionType { None, Hardcore, Casual };
enum class GuildRoleType { Master, ViceMaster, Member };

struct GuildMemberDataModel {
    int64_t UserId = 0;
    std::string UserName, HeadIconId;  // the avatar's key
    GuildRoleType RoleType = GuildRoleType::Member;
    int WeekActiveValue = 0, TotalActiveValue = 0;
    DateTime JoinTime, LastLogonTime;

    GuildMemberDataModel() = default;
    explicit GuildMemberDataModel(const ZVGuildMemberList& row);
    bool Leads() const { return RoleType != GuildRoleType::Member; }
};

struct GuildApplyDataModel {
    int64_t UserId = 0;
    std::string UserName, HeadIconId;
    int GameStage = 0;
    DateTime ApplyTime, LastLogonTime;

    GuildApplyDataModel() = default;
    explicit GuildApplyDataModel(const ZVGuildApplyList& row);
    // The same player.
    bool operator==(const GuildApplyDataModel& other) const { return UserId == other.UserId; }
};

struct ReplyGuildApplyDataModel {
    int64_t UserId = 0;
    bool ApplyResult = false;
};

struct GuildDataModel {
    int SequenceId = 0;
    std::string Name, Introduce;
    int Level = 1;
    int Exp = 0;         // towards the next level
    int HeadIconId = 0;  // its emblem
    GuildJoinType JoinType = GuildJoinType::Free;
    GuildPositionType PositionType = GuildPositionType::None;
    int ClaimStage = 30;  // the stage that whoever joins must have won
    DateTime CreateTime;
    std::string RoleTalk;  // the leaders' message
    // The week's giants: the one that stands, and those that have fallen.
    int GuildStageId = 0;  // 0: none stands
    int GuildStageHP = 0;
    float GuildStageHPRate = 0;
    std::vector<int> ClearedGuildStageIds;
    int ClearedGuildStageCount = 0;
    int WeekRanking = 0, LastWeekRanking = 0;  // 0: none
    int MemberCount = 0;
    // Empty until they are asked for, and again after each list of all guilds.
    OrderedMap<int64_t, GuildMemberDataModel> AllMemberDataByUserId;
    OrderedMap<int64_t, GuildApplyDataModel> AllApplyDataByUserId;

    GuildDataModel() = default;
    // Any answer of the server that tells of a guild.
    template <class Answer>
    explicit GuildDataModel(const Answer& answer) : SequenceId(answer._SequenceId) {
        UpdateData(answer);
    }

    void UpdateData(const GuildDataModel& settings);  // what leaders may change
    void UpdateData(const ZVGuildList& row);
    void UpdateData(const ZVRR_GetGuildDetail& detail);
    void UpdateData(const ZVGuildRankingList& row);
    void UpdateData(const ZVRR_GuildSendAns& fight);
    void UpdateData(const ZVRR_DonateGuild& answer) { Level = answer._Level, Exp = answer._Exp; }
    void UpdateData(const ZVRR_UpgradeGuild& answer) { Level = answer._Level, Exp = answer._Exp; }

    const GuildMemberDataModel* Member(int64_t userId) const { return AllMemberDataByUserId.Find(userId); }
    const GuildMemberDataModel* GetMaster() const;  // none until the members are known
    std::vector<GuildMemberDataModel> GetViceMasters() const;

    // ---- by its level
    int UpgradeExp() const;  // what the next one takes
    int MemberLimit() const;
    bool IsFull() const { return MemberCount >= MemberLimit(); }
    bool CanDonate() const { return Exp < UpgradeExp(); }  // then a leader upgrades first
    bool IsAtHighestLevel() const;
};
