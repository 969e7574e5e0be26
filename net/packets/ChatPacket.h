// Chat lines, and players whose lines are hidden. These go to the chat server.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Chat.h"
#include "net/records/Friend.h"

// Builds the requests for reading and sending chat lines and for locking users. Reading lines is a
// background request of the kind Aside, with all notices turned off, while the list of locked
// users is a Question and the rest is sent with default options. The records carry the channel,
// guild and display values the caller supplies; the sender's identity is in the envelope.
class ChatPacket : public PacketBase {
public:
    // The leading 4 makes the difference to the other families: 41801 / 10000 is 4, CHAT among the
    // servers, and 418 % 100 is 18, CHAT among the systems.
    PURPOSES(ChatPacket, TalkGetMessageList = 41801, TalkGetLockList = 41802, TalkLockUser = 41803,
             TalkUnlockUser = 41804, TalkSendMessage = 41805)

    // Goes on all the time while somebody reads, so nobody is told of it.
    Task<bool> SendTalkGetMessageListAsync(int channelId, int lastSequence, int64_t lastTicks,
                                           int guildSequenceId, std::string guildName,
                                           PacketCallback<ZVRR_TalkGetMessageList> callback) {
        // Errors still reach the callback with their code; only the popup is left out, so a caller
        // who wants to react has to look at the code.
        return SendAsync(
            NetSysEvt::TalkGetMessageList,
            ZVR_TalkGetMessageList{channelId, lastSequence, lastTicks, guildSequenceId, std::move(guildName)},
            std::move(callback),
            {.kind = Options::Aside, .isLoading = false, .showErrorPop = false, .timeOutEvent = false});
    }
    Task<bool> SendTalkGetLockListAsync(PacketCallback<ZVRR_TalkGetLockList> callback) {
        return AskAsync(NetSysEvt::TalkGetLockList, ZVR_TalkGetLockList{}, std::move(callback));
    }
    Task<bool> SendTalkLockUserAsync(int64_t userId, int serverId, std::string userName,
                                     PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::TalkLockUser, ZVR_TalkLockUser{userId, serverId, std::move(userName)},
                         std::move(callback));
    }
    Task<bool> SendTalkUnlockUserAsync(int64_t userId, int serverId,
                                       PacketCallback<ZVRR_ReturnSpace> callback) {
        // Needs only the two ids, whereas locking a user also takes the name.
        return SendAsync(NetSysEvt::TalkUnlockUser, ZVR_TalkUnlockUser{userId, serverId},
                         std::move(callback));
    }
    Task<bool> SendTalkSendMessageAsync(int channelId, int ranking, std::string headMarkId, int gameStage,
                                        std::string userName, int guildSequenceId, std::string guildName,
                                        std::string message, int messageType,
                                        PacketCallback<ZVRR_ReturnSpace> callback) {
        // Nine values filled by position, ints and strings mixed; channelId and ranking, or
        // guildName and message, could be swapped without a compiler error.
        return SendAsync(
            NetSysEvt::TalkSendMessage,
            ZVR_TalkSendMessage{channelId, ranking, std::move(headMarkId), gameStage, std::move(userName),
                                guildSequenceId, std::move(guildName), std::move(message), messageType},
            std::move(callback));
    }
};
