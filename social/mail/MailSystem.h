// The player's mailbox, as it was when it was last fetched.
#pragma once

#include "net/packets/MailPacket.h"
#include "shell/FeatureSystem.h"

struct UserMail {
    enum Status { NewGift = 10, OpenedGift = 20, NewLetter = 30, Claimed = 40, OpenedLetter = 50 };

    int64_t MailId = 0;
    int MailTitle = 0;  // the text "MAIL_TITLE_<id>"
    std::string MailContent;
    DateTime SendTime;
    std::array<std::pair<int, int>, 5> Attachments;  // (item, quantity); an id of 0 is an empty place
    int MailStatus = 0;
};

class MailSystem : public FeatureSystem {
public:
    const OrderedMap<int64_t, UserMail>& UserMails() const { return _userMails; }
    int MailNewCount() const;
    void CheckMailRedDot();

    // The mailbox is emptied first and stays so when this fails; the callback only hears of success.
    Task<bool> SendMailGetListPacket(Done callback);

private:
    MailPacket m_MailPacket;
    OrderedMap<int64_t, UserMail> _userMails;
};
