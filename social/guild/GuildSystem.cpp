#include "social/guild/GuildSystem.h"

#include "framework/ZVDebugMsg.h"

using Purpose = GuildPacket::NetSysEvt;

static void PacketError(Purpose purpose, int errorCode) {
    // With these the server says that the player has no guild, or no longer.
    if (errorCode == 23003 || errorCode == 23004 || errorCode == 23023) User().GuildSequenceId = 0;
    ZVDebugMsg::CustomDebugLog(ZVEnvironment::GetResourceString("PacketError", {int(purpose), errorCode}),
                               "red");
}

std::shared_ptr<GuildDataModel> GuildSystem::TryGetSelfGuildData() {
    auto* guild = AllGuildDataByGuildId.Find(User().GuildSequenceId);
    return guild ? *guild : nullptr;
}

std::string GuildSystem::GuildName() {
    auto guild = TryGetSelfGuildData();
    return guild ? guild->Name : "";
}

Task<bool> GuildSystem::GetGuildListAsync(Done callback) {
    return m_GuildPacket.GetGuildListAsync(
        [this, callback = std::move(callback)](int errorCode,
                                               const std::shared_ptr<ZVRR_GetGuildList>& answer) {
            if (errorCode == 0 && answer) {
                User().GuildSequenceId = answer->_GuildSequenceId;
                AllGuildDataByGuildId.Clear();
                for (const auto& row : answer->_DataList)
                    AllGuildDataByGuildId.Set(row._SequenceId, std::make_shared<GuildDataModel>(row));
                GuildListChanged();
            } else {
                ::PacketError(Purpose::GET_GUILD_LIST, errorCode);
            }
            if (callback) callback(errorCode);
        });
}

Task<bool> GuildSystem::GuildSendAnsAsync(int guildBattleId, int weekly, int guildStageId, int hurtDamage,
                                          int status, PacketCallback<ZVRR_GuildSendAns> callback) {
    auto take = [callback = std::move(callback)](int errorCode,
                                                 const std::shared_ptr<ZVRR_GuildSendAns>& answer) {
        if (errorCode == 0)
            ++User().ChallengeTimes;
        else
            ::PacketError(Purpose::GUILD_SEND_ANS, errorCode);
        if (callback) callback(errorCode, answer);
    };
    return m_GuildPacket.GuildSendAnsAsync(
        {User().GuildSequenceId, User().Id, guildStageId, guildBattleId, weekly, hurtDamage, status}, take);
}
