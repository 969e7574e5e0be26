/*
 * Lists the mailbox records for WIRE_RECORDS, including those without members.
 */
#include "net/records/Mail.h"

WIRE_RECORDS(ZVUserMailList, ZVR_MailGetList, ZVRR_MailList, ZVR_MailOpen, ZVRR_MailContent,
             ZVR_MailGetReward, ZVRR_MailReward, ZVR_MailRemove, ZVR_MailGetAllReward, ZVR_MailRemoveAll)
