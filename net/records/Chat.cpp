/*
 * Hands the chat records to WIRE_RECORDS, list entries ahead of the messages.
 */
#include "net/records/Chat.h"

WIRE_RECORDS(ZVTalkMessageList, ZVTalkLockList, ZVR_TalkGetMessageList, ZVRR_TalkGetMessageList,
             ZVR_TalkGetLockList, ZVRR_TalkGetLockList, ZVR_TalkLockUser, ZVR_TalkUnlockUser,
             ZVR_TalkSendMessage)
