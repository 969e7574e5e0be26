// Mail and what is attached to it.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Friend.h"
#include "net/records/Mail.h"

// Lists the mail, opens it, collects what is attached and removes it, one mail at a time or all at
// once. The list alone goes through AskAsync; the rest go through SendAsync. The single calls need
// a mailId, which is an int64_t, so it mustn't be kept in an int on the way. No list is held here
// to be corrected after a removal.
class MailPacket : public PacketBase {
public:
    PURPOSES(MailPacket, MAIL_GET_ARRAY = 21101, MAIL_OPEN = 21102, MAIL_GET_REWARD = 21103,
             MAIL_REMOVE = 21104, MAIL_GET_REWARD_ALL = 21105, MAIL_REMOVE_ALL = 21106)

    Task<bool> SendMailGetListPacket(PacketCallback<ZVRR_MailList> callback, bool isLoading,
                                     bool insists = false) {
        return AskAsync(NetSysEvt::MAIL_GET_ARRAY, ZVR_MailGetList{}, std::move(callback),
                        {.insists = insists, .isLoading = isLoading});
    }
    Task<bool> SendMailOpenPacket(int64_t mailId, PacketCallback<ZVRR_MailContent> callback, bool isLoading) {
        // Opening returns the content but is sent as a change, not asked as a question like the
        // list.
        return SendAsync(NetSysEvt::MAIL_OPEN, ZVR_MailOpen{mailId}, std::move(callback),
                         {.isLoading = isLoading});
    }
    Task<bool> SendMailGetRewardPacket(int64_t mailId, PacketCallback<ZVRR_MailReward> callback,
                                       bool isLoading) {
        return SendAsync(NetSysEvt::MAIL_GET_REWARD, ZVR_MailGetReward{mailId}, std::move(callback),
                         {.isLoading = isLoading});
    }
    Task<bool> SendMailRemovePacket(int64_t mailId, PacketCallback<ZVRR_ReturnSpace> callback,
                                    bool isLoading) {
        return SendAsync(NetSysEvt::MAIL_REMOVE, ZVR_MailRemove{mailId}, std::move(callback),
                         {.isLoading = isLoading});
    }
    // Answers with the same ZVRR_MailReward as a single mail, so one handler can serve both.
    Task<bool> SendMailGetRewardAllPacket(PacketCallback<ZVRR_MailReward> callback, bool isLoading) {
        return SendAsync(NetSysEvt::MAIL_GET_REWARD_ALL, ZVR_MailGetAllReward{}, std::move(callback),
                         {.isLoading = isLoading});
    }
    // No id is sent, so the caller can't hold back a mail from this call; use SendMailRemovePacket
    // to pick.
    Task<bool> SendMailRemoveAllPacket(PacketCallback<ZVRR_ReturnSpace> callback, bool isLoading) {
        return SendAsync(NetSysEvt::MAIL_REMOVE_ALL, ZVR_MailRemoveAll{}, std::move(callback),
                         {.isLoading = isLoading});
    }
};
