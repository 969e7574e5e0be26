// The player's mailbox, as it was when it was last fetched, and what the player has done with it since.
//
//     for (const auto& [id, mail] : System<MailSystem>()->UserMails()) ...
//     co_await System<MailSystem>()->SendMailGetRewardPacket(id);    // the gifts are the player's now
#pragma once

#include "net/packets/MailPacket.h"
#include "shell/FeatureSystem.h"

struct UserMail {
    enum Status { NewGift = 10, OpenedGift = 20, NewLetter = 30, Claimed = 40, OpenedLetter = 50 };

    int64_t MailId = 0;
    int MailTitle = 0;  // the text "MAIL_TITLE_<id>"
    std::string MailContent;
    DateTime SendTime;
    std::vector<ZVItemList> Gifts;
    int MailStatus = 0;

    bool IsNew() const { return MailStatus == NewGift || MailStatus == NewLetter; }
    bool CanReward() const { return MailStatus == NewGift || MailStatus == OpenedGift; }
    // Nothing is left to be done with it.
    bool CanDelete() const { return MailStatus == Claimed || MailStatus == OpenedLetter; }
    std::string Title() const;
};

class MailSystem : public FeatureSystem {
public:
    const OrderedMap<int64_t, UserMail>& UserMails() const { return _userMails; }
    int MailNewCount() const { return Count(&UserMail::IsNew); }
    int MailCanRewardCount() const { return Count(&UserMail::CanReward); }
    int MailCanDelectCount() const { return Count(&UserMail::CanDelete); }
    std::vector<ZVItemList> MailRewardAll() const;  // each item once, with all of it
    // To one of UserMail::Status; a mail that isn't there stays away.
    void ModifyUserMailStatus(int64_t mailId, int mailStatus);
    // Told after each answer that changes the mailbox.
    Event<> MailsChanged;
    void CheckMailRedDot();

    // The callback only hears of success.
    Task<bool> SendMailGetListPacket(Done callback, bool insists = false);
    Task<bool> SendMailOpenPacket(int64_t mailId,
                                  std::function<void(const ZVRR_MailContent& content)> callback);
    Task<bool> SendMailGetRewardPacket(int64_t mailId);
    Task<bool> SendMailGetRewardAllPacket();
    Task<bool> SendMailRemovePacket(int64_t mailId);
    Task<bool> SendMailRemoveAllPacket();

private:
    int Count(bool (UserMail::*test)() const) const;
    void Claim(const std::function<bool(const UserMail&)>& which, const ZVRR_MailReward& answer);
    void Changed();

    MailPacket m_MailPacket;
    OrderedMap<int64_t, UserMail> _userMails;
};
