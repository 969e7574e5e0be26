#include "social/mail/MailSystem.h"

#include "framework/ZVDebugMsg.h"
#include "shell/RedDotSystem.h"

static UserMail Read(const ZVUserMailList& row) {
    return {row._MailId,
            row._MailTitle,
            row._MailContent,
            DateTime::ParseExact(row._SendTime, "yyyy/MM/dd HH:mm:ss fff"),
            {{{row._AttachItemId1, row._AttachQuantity1},
              {row._AttachItemId2, row._AttachQuantity2},
              {row._AttachItemId3, row._AttachQuantity3},
              {row._AttachItemId4, row._AttachQuantity4},
              {row._AttachItemId5, row._AttachQuantity5}}},
            row._MailStatus};
}

Task<bool> MailSystem::SendMailGetListPacket(Done callback) {
    return m_MailPacket.SendMailGetListPacket(
        [this, callback = std::move(callback)](int errorCode, const std::shared_ptr<ZVRR_MailList>& answer) {
            _userMails.Clear();
            if (errorCode != 0)
                return ZVDebugMsg::CustomLogWarn(ZVEnvironment::GetResourceString(
                    "PacketError", {int(MailPacket::NetSysEvt::MAIL_GET_ARRAY), errorCode}));
            for (const auto& row : answer->_DataList) {
                try {
                    if (!_userMails.Add(row._MailId, Read(row)))
                        ZVDebugMsg::CustomLogWarn("a mail came twice: " + std::to_string(row._MailId));
                } catch (const FormatException& e) {
                    ZVDebugMsg::CustomLogWarn(e.Message());
                }
            }
            if (callback) callback(0);
        },
        false);
}

void MailSystem::CheckMailRedDot() {
    System<RedDotSystem>()->SetRedDot(Enum_RedDotType::Mail_Main, MailNewCount() > 0);
}

int MailSystem::MailNewCount() const {
    return int(std::count_if(_userMails.begin(), _userMails.end(), [](auto& entry) {
        int status = entry.second.MailStatus;
        return status == UserMail::NewGift || status == UserMail::NewLetter;
    }));
}
