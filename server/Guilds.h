// Guilds: one record for each, which all who belong to it change by these operations. They check what its
// rules allow, and raise ServerError: kNoGuild when the player is in none, kGuildGone when there is no such
// guild, and kNotAllowed when its role is too low, a place is missing or the time hasn't come.
//
// What members pay (founding, donations) is taken by who asks.
#pragma once

#include "data/tables/Guilds.h"
#include "server/World.h"

enum GuildRole { kMaster, kViceMaster, kMember };  // as the protocol has them

struct GuildMember {
    int64_t _UserId = 0;
    int32_t _RoleType = kMember;
    int32_t _WeekActiveValue = 0, _TotalActiveValue = 0;
    int64_t _JoinTime = 0;
    WIRE(GuildMember, property(_UserId), property(_RoleType), property(_WeekActiveValue),
         property(_TotalActiveValue), property(_JoinTime))
};

struct GuildApplicant {
    int64_t _UserId = 0;
    int64_t _ApplyTime = 0;
    WIRE(GuildApplicant, property(_UserId), property(_ApplyTime))
};

// What its leaders choose.
struct GuildSettings {
    std::string introduce;
    int headIconId = 1;
    int joinType = 0;      // 0: at once, 1: by application
    int positionType = 0;  // 1: hardcore, 2: casual
    int claimStage = 0;    // that whoever joins must have won
    std::string roleTalk;  // the leaders' message
};

struct Guild {
    int32_t _SequenceId = 0;
    std::string _Name, _Introduce, _RoleTalk;
    int32_t _Level = 1, _Exp = 0;
    int32_t _HeadIconId = 0, _JoinType = 0, _PositionType = 0, _ClaimStage = 0;
    int64_t _CreateTime = 0;
    std::vector<GuildMember> _Members;  // the first to come first
    std::vector<GuildApplicant> _Applicants;
    // The week's giants: the one that stands, with the life that it has left, and those that have fallen.
    int32_t _GuildStageId = 0;  // 0: all have fallen
    int64_t _GuildStageHP = 0;
    std::vector<int32_t> _ClearedStageList;
    int32_t _LastWeekRanking = 0;  // 0: none
    WIRE(Guild, property(_SequenceId), property(_Name), property(_Introduce), property(_RoleTalk),
         property(_Level), property(_Exp), property(_HeadIconId), property(_JoinType),
         property(_PositionType), property(_ClaimStage), property(_CreateTime), plain(_Members),
         plain(_Applicants), property(_GuildStageId), property(_GuildStageHP), plain(_ClearedStageList),
         property(_LastWeekRanking))

    GuildMember* Member(int64_t player);
    const GuildMember* Master() const;
    float LifeLeft() const;  // of the giant, from 0 to 1
    bool IsFull() const;
    bool CanUpgrade() const;  // donations wait until a leader does
};

class Guilds {
public:
    explicit Guilds(World& world) : _world(world) {}

    std::vector<Guild>& All();
    Guild* Find(int sequenceId);
    Guild* GuildOf(int64_t player);  // none: it is in no guild
    Guild& Own(int64_t player);      // the same, or kNoGuild

    // ---- coming and going
    Guild& Found(int64_t master, const std::string& name, const GuildSettings& settings);
    void Disband(int64_t master);
    // Has come far enough, left none within a day, and finds a place.
    bool MayJoin(int64_t player, const Guild& guild);
    Guild& Join(int64_t player, int sequenceId);  // one that takes everybody at once
    void Apply(int64_t player, int sequenceId);   // again changes nothing
    void Leave(int64_t player);
    // False when a refusal was all there was to it, or the guild is full. kNotOnTheList: it has been
    // withdrawn.
    bool Answer(int64_t leader, int64_t applicant, bool accept);
    void Expel(int64_t leader, int64_t member);

    // ---- leading
    void Change(int64_t leader, const GuildSettings& settings);
    void SetRole(int64_t leader, int64_t member,
                 GuildRole role);  // a new master takes the place of the old one
    void Upgrade(int64_t leader);

    // ---- together
    std::vector<GuildDailyExpItemDataModel::DonateItemSet> SetsToday() const;
    // One of them, so many times.
    void Donate(int64_t member, const GuildDailyExpItemDataModel::DonateItemSet& set, int scale);
    // A fight against the giant of that number counts once a week for each player, whatever its guild, when
    // it begins. None begins against one that has fallen.
    Guild& BeginFight(int64_t member, int stageId);
    int FightsThisWeek(int64_t player);
    // What was done to the giant of that number; one that has fallen meanwhile takes nothing.
    Guild& EndFight(int64_t member, int stageId, int64_t damage);
    // Of this week, from 1; 0: nothing was done yet.
    int RankOf(const Guild& guild);
    // Gives the week's rewards and brings new giants.
    void EndWeek();

private:
    Guild& Led(int64_t leader);
    int64_t& QuitTime(int64_t player);
    void Enter(Guild& guild, int64_t player, GuildRole role);
    void Remove(Guild& guild, int64_t player);
    void FellGiant(Guild& guild);
    World& _world;
};
