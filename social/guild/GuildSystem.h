// The guilds that the client has heard of, and the player's own among them.
#pragma once

#include "shell/FeatureSystem.h"
#include "net/packets/GuildPacket.h"
#include "social/guild/GuildDataModel.h"

class GuildSystem : public FeatureSystem {
public:
    OrderedMap<int, std::shared_ptr<GuildDataModel>> AllGuildDataByGuildId;
    Event<> GuildListChanged;

    // None when the player has no guild, or no list has come yet.
    std::shared_ptr<GuildDataModel> TryGetSelfGuildData();
    std::string GuildName();  // the player's; empty as above
    Task<bool> GetGuildListAsync(Done callback);
    // A battle against the guild's giant begins (status 0) or has ended (1). Errors are the caller's to show.
    Task<bool> GuildSendAnsAsync(int guildBattleId, int weekly, int guildStageId, int hurtDamage, int status,
                                 PacketCallback<ZVRR_GuildSendAns> callback);

private:
    GuildPacket m_GuildPacket;
};
