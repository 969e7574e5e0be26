// The mailbox and its attachments.
#pragma once

#include "net/records/Rewards.h"

// Holds every member of ZVRR_MailContent plus _SendId, so a member changed in one should be
// checked in the other.
struct ZVUserMailList {
    int64_t _MailId = 0;
    // A number, not text, unlike _MailContent beside it.
    int32_t _MailTitle = 0;
    std::string _MailContent;
    int32_t _MailContentId = 0;
    std::string _SendTime;  // "yyyy/MM/dd HH:mm:ss fff"
    // Ids and quantities pair up by their final digit: _AttachItemId3 goes with _AttachQuantity3.
    // WIRE passes five() only the shared stem, so the members must keep their names ending in 1 to
    // 5.
    int32_t _AttachItemId1 = 0, _AttachItemId2 = 0, _AttachItemId3 = 0, _AttachItemId4 = 0,
            _AttachItemId5 = 0;
    int32_t _AttachQuantity1 = 0, _AttachQuantity2 = 0, _AttachQuantity3 = 0, _AttachQuantity4 = 0,
            _AttachQuantity5 = 0;
    int32_t _MailStatus = 0;  // 10, 20, 30, 40 or 50
    int64_t _Sender = 0;
    int64_t _SendId = 0;
    WIRE(ZVUserMailList, property(_MailId), property(_MailTitle), property(_MailContent),
         property(_MailContentId), property(_SendTime), five(_AttachItemId), five(_AttachQuantity),
         property(_MailStatus), property(_Sender), property(_SendId))
};

struct ZVRR_MailList {
    std::vector<ZVUserMailList> _DataList;
    WIRE(ZVRR_MailList, plain(_DataList))
};

struct ZVR_MailOpen {
    // Mail ids are 64-bit throughout this header; narrowing one to int32_t could make it point at
    // another mail.
    int64_t _MailId = 0;
    WIRE(ZVR_MailOpen, property(_MailId))
};

struct ZVRR_MailContent {
    int64_t _MailId = 0;
    int32_t _MailTitle = 0;
    std::string _MailContent;
    int32_t _MailContentId = 0;
    std::string _SendTime;
    int32_t _AttachItemId1 = 0, _AttachItemId2 = 0, _AttachItemId3 = 0, _AttachItemId4 = 0,
            _AttachItemId5 = 0;
    int32_t _AttachQuantity1 = 0, _AttachQuantity2 = 0, _AttachQuantity3 = 0, _AttachQuantity4 = 0,
            _AttachQuantity5 = 0;
    int32_t _MailStatus = 0;
    int64_t _Sender = 0;
    WIRE(ZVRR_MailContent, property(_MailId), property(_MailTitle), property(_MailContent),
         property(_MailContentId), property(_SendTime), five(_AttachItemId), five(_AttachQuantity),
         property(_MailStatus), property(_Sender))
};

struct ZVR_MailGetReward {
    int64_t _MailId = 0;
    WIRE(ZVR_MailGetReward, property(_MailId))
};

// Answers the claim of one mail and of all.
struct ZVRR_MailReward {
    // The first list is called _DataList here, while the other two keep the names fixed by
    // REWARDS. Code that reads Rewards().items need not know the difference.
    REWARDS(_DataList)
    WIRE(ZVRR_MailReward, rewards(_DataList))
};

struct ZVR_MailRemove {
    int64_t _MailId = 0;
    WIRE(ZVR_MailRemove, property(_MailId))
};

// Without members.
WIRE_EMPTY(ZVR_MailGetList, ZVR_MailGetAllReward, ZVR_MailRemoveAll)
