// The guilds that the client has heard of, the player's own among them, and all that is done in one. The
// screens draw what it holds and hear from its events when that has changed.
#pragma once

#include "data/tables/Guilds.h"
#include "net/packets/CommonClientPacket.h"
#include "net/packets/GuildPacket.h"
#include "shell/FeatureSystem.h"
#include "social/guild/GuildDataModel.h"

class GuildSystem : public FeatureSystem {
public:
    using Guild = std::shared_ptr<GuildDataModel>;
    // What founding takes: the main line has to be further than this stage.
    static constexpr int CreateClaimStage = 150, CreateConsumeItemId = 201, CreateConsumeQuantity = 500;
    static constexpr int MaxChallengeTimes = 1;  // fights against the giants in a week

    OrderedMap<int, Guild> AllGuildDataByGuildId;
    Event<> GuildListChanged, ApplyListChanged, MemberListChanged;

    // ---- what is held
    Guild TryGetSelfGuildData();  // none when the player has no guild, or no list has come yet
    // One of the player's own guild; none as above, or until the members have come.
    std::optional<GuildMemberDataModel> TryGetSelfGuildMemberData(int64_t userId);

    // ---- asking
    Task<bool> GetSysTicksAsync();
    Task<bool> GetGuildListAsync(Done callback = {});  // of all; members are then asked for anew
    Task<bool> GetGuildDetailAsync(Done callback = {});
    Task<bool> GetGuildMemberListAsync(Done callback = {});
    Task<bool> GetGuildApplyListAsync(Done callback = {});
    Task<bool> GetGuildRankingListAsync(Done callback = {});

    // ---- coming and going
    // Takes its name and its settings.
    Task<bool> CreateGuildAsync(GuildDataModel data, Done callback = {});
    Task<bool> DisbandGuildAsync(Done callback = {});
    Task<bool> JoinGuildAsync(int sequenceId, Done callback = {});
    Task<bool> ApplyGuildAsync(int sequenceId, Done callback = {});
    Task<bool> LeaveGuildAsync(Done callback = {});

    // ---- leading
    Task<bool> ReplyGuildApplyListAsync(std::vector<ReplyGuildApplyDataModel> data, Done callback = {});
    Task<bool> ExpelGuildMemberAsync(int64_t memberId, Done callback = {});
    // Both take a changed copy of what is held, which stays as it was when the server refuses.
    Task<bool> ModifyGuildSettingsAsync(GuildDataModel data, Done callback = {});
    Task<bool> ModifyGuildMemberSettingsAsync(GuildMemberDataModel data, Done callback = {});
    Task<bool> UpgradeGuildAsync(Done callback = {});

    // ---- together
    Task<bool> DonateGuildAsync(int weekly, GuildDailyExpItemDataModel::DonateItemSet donateItem, int scale,
                                Done callback = {});
    // A battle against the guild's giant begins (status 0) or has ended (1). Errors are the caller's to show.
    Task<bool> GuildSendAnsAsync(int guildBattleId, int weekly, int guildStageId, int hurtDamage, int status,
                                 PacketCallback<ZVRR_GuildSendAns> callback);

private:
    template <class TAnswer, class Apply>
    PacketCallback<TAnswer> Take(GuildPacket::NetSysEvt purpose, Apply apply, Done callback);
    GuildDataModel* Held(int sequenceId);  // or none
    template <class Answer>
    void Hold(const Answer& answer);  // the guild that it tells of, as it is now
    void Enter(int sequenceId);       // the player's guild from now on; 0: none
    void ForgetIfGuildless(int errorCode);

    GuildPacket m_GuildPacket;
    CommonClientPacket m_CommonClientPacket;
};
