/*
 * Holds a copy of the mailbox and changes it as the server's answers come in. Each request hands
 * Receive a function that edits the copy and ends in Changed(), which sets the red dot and then
 * tells the listeners. The list answer replaces everything; the others touch one mail or those
 * that pass a test. ModifyUserMailStatus by itself tells nobody, so whoever calls it has to see to
 * that.
 */
#include "social/mail/MailSystem.h"

#include "economy/ItemSystem.h"
#include "engine/core/Format.h"
#include "shell/RedDotSystem.h"

using Purpose = MailPacket::NetSysEvt;

std::string UserMail::Title() const { return Format(DataText("MAIL_TITLE_", MailTitle), MailContent); }

// A send time in another format makes ParseExact throw; the list request catches that for each
// row.
static UserMail Read(const ZVUserMailList& row) {
    UserMail mail{row._MailId,
                  row._MailTitle,
                  row._MailContent,
                  DateTime::ParseExact(row._SendTime, Zavel::Data::kTableTime),
                  {},
                  row._MailStatus};
    // An id of zero or less marks an empty place, and the gifts close up: ids 7, 0, 9, 0, 0 give
    // two gifts, 7 and 9.
    for (auto [id, quantity] : {std::pair(row._AttachItemId1, row._AttachQuantity1),
                                {row._AttachItemId2, row._AttachQuantity2},
                                {row._AttachItemId3, row._AttachQuantity3},
                                {row._AttachItemId4, row._AttachQuantity4},
                                {row._AttachItemId5, row._AttachQuantity5}})
        if (id > 0) mail.Gifts.push_back({id, quantity});
    return mail;
}

// ---------------------------------------------------------------- what is held

int MailSystem::Count(bool (UserMail::*test)() const) const {
    return int(std::ranges::count_if(_userMails, [&](auto& entry) { return (entry.second.*test)(); }));
}

std::vector<ZVItemList> MailSystem::MailRewardAll() const {
    // Two unclaimed mails with 5 and 3 of the same item give one entry of 8. Quantities of zero or
    // less are left out.
    OrderedMap<int, int> sums;
    for (const auto& [id, mail] : _userMails)
        if (mail.CanReward())
            for (const auto& [item, quantity] : mail.Gifts)
                if (quantity > 0) sums[item] += quantity;
    std::vector<ZVItemList> rewards;
    for (const auto& [item, quantity] : sums) rewards.push_back({item, quantity});
    return rewards;
}

void MailSystem::ModifyUserMailStatus(int64_t mailId, int mailStatus) {
    using enum UserMail::Status;
    bool isOne = false;
    // The statuses lie ten apart, so each is compared by itself; a mere range from 10 to 50 would
    // let 15 through.
    for (int status : {NewGift, OpenedGift, NewLetter, Claimed, OpenedLetter}) isOne |= mailStatus == status;
    if (!isOne) return ZVDebugMsg::CustomLogWarn(Format("狀態錯誤，MailStatus:{0}", mailStatus));
    UserMail* mail = _userMails.Find(mailId);
    if (!mail) return ZVDebugMsg::CustomLogWarn(Format("找不到信件，MailId:{0}", mailId));
    mail->MailStatus = mailStatus;
}

void MailSystem::CheckMailRedDot() {
    System<RedDotSystem>()->SetRedDot(Enum_RedDotType::Mail_Main, MailNewCount() > 0);
}

// The red dot comes first, so listeners find it up to date.
void MailSystem::Changed() {
    CheckMailRedDot();
    MailsChanged();
}

// ---------------------------------------------------------------- requests

Task<bool> MailSystem::SendMailGetListPacket(Done callback, bool insists) {
    auto apply = [this, callback = std::move(callback)](const ZVRR_MailList& answer) {
        // Mails that the answer doesn't name are gone after this, and pointers from an earlier
        // Find must not be used any more.
        _userMails.Clear();
        for (const auto& row : answer._DataList) {
            try {
                // Add refuses an id that is already there, so the first of two equal rows stays.
                if (!_userMails.Add(row._MailId, Read(row)))
                    ZVDebugMsg::CustomLogWarn("a mail came twice: " + std::to_string(row._MailId));
            } catch (const FormatException& e) {
                // A row that can't be read costs only its own mail; the loop goes on with the
                // next.
                ZVDebugMsg::CustomLogWarn(e.Message());
            }
        }
        Changed();
        // Runs after Changed(), so the callback sees the new mailbox. It may be empty, as it is
        // when MailUIPop asks.
        if (callback) callback(0);
    };
    return m_MailPacket.SendMailGetListPacket(
        Receive<ZVRR_MailList>(apply, Done(), PacketError(Purpose::MAIL_GET_ARRAY)), false, insists);
}

Task<bool> MailSystem::SendMailOpenPacket(int64_t mailId,
                                          std::function<void(const ZVRR_MailContent& content)> callback) {
    auto apply = [this, mailId, callback = std::move(callback)](const ZVRR_MailContent& answer) {
        // Looked up only now, since the mailbox may have changed while the request was under way.
        // Only a new mail moves on: 10 becomes 20 and 30 becomes 50, while a claimed one stays at
        // 40 when it is read again.
        if (UserMail* mail = _userMails.Find(mailId); mail && mail->IsNew())
            ModifyUserMailStatus(mailId, mail->CanReward() ? UserMail::OpenedGift : UserMail::OpenedLetter);
        Changed();
        // Called without a check, so callers have to pass a real function.
        callback(answer);
    };
    return m_MailPacket.SendMailOpenPacket(
        mailId, Receive<ZVRR_MailContent>(apply, Done(), PacketError(Purpose::MAIL_OPEN)), true);
}

void MailSystem::Claim(const std::function<bool(const UserMail&)>& which, const ZVRR_MailReward& answer) {
    // Each mail is tested before its own status changes, which matters for CanReward. The items
    // come from the answer, not from the mails' Gifts, and are handed over before Changed(), so
    // listeners see both status and items as they are now.
    for (auto& [id, mail] : _userMails)
        if (which(mail)) mail.MailStatus = UserMail::Claimed;
    System<ItemSystem>()->ReceiveRewards(answer.Rewards());
    Changed();
}

Task<bool> MailSystem::SendMailGetRewardPacket(int64_t mailId) {
    auto apply = [this, mailId](const ZVRR_MailReward& answer) {
        Claim([=](const UserMail& mail) { return mail.MailId == mailId; }, answer);
    };
    return m_MailPacket.SendMailGetRewardPacket(
        mailId, Receive<ZVRR_MailReward>(apply, Done(), PacketError(Purpose::MAIL_GET_REWARD)), true);
}

Task<bool> MailSystem::SendMailGetRewardAllPacket() {
    // The mails are chosen when the answer comes: all that are at 10 or 20 then become claimed.
    auto apply = [this](const ZVRR_MailReward& answer) { Claim(&UserMail::CanReward, answer); };
    return m_MailPacket.SendMailGetRewardAllPacket(
        Receive<ZVRR_MailReward>(apply, Done(), PacketError(Purpose::MAIL_GET_REWARD_ALL)), true);
}

Task<bool> MailSystem::SendMailRemovePacket(int64_t mailId) {
    auto apply = [this, mailId](const ZVRR_ReturnSpace&) {
        _userMails.Remove(mailId);
        Changed();
    };
    return m_MailPacket.SendMailRemovePacket(
        mailId, Receive<ZVRR_ReturnSpace>(apply, Done(), PacketError(Purpose::MAIL_REMOVE)), true);
}

Task<bool> MailSystem::SendMailRemoveAllPacket() {
    auto apply = [this](const ZVRR_ReturnSpace&) {
        // The ids are gathered first, so that nothing is removed from the map while the loop walks
        // through it.
        std::vector<int64_t> read;
        for (const auto& [id, mail] : _userMails)
            if (mail.CanDelete()) read.push_back(id);
        for (int64_t id : read) _userMails.Remove(id);
        Changed();
    };
    return m_MailPacket.SendMailRemoveAllPacket(
        Receive<ZVRR_ReturnSpace>(apply, Done(), PacketError(Purpose::MAIL_REMOVE_ALL)), true);
}
