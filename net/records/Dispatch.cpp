/*
 * Hands the mission records to WIRE_RECORDS; ZVR_SendSet and ZVR_SendGiveUp have no ZVRR_ answer
 * of their own here.
 */
#include "net/records/Dispatch.h"

WIRE_RECORDS(ZVSendIdList, ZVSendSetList, ZVSendList, ZVR_SendGetList, ZVRR_SendGetList, ZVR_SendSet,
             ZVR_SendStart, ZVRR_SendStart, ZVR_SendGetReward, ZVRR_SendGetReward, ZVR_SendLimitUp,
             ZVRR_SendLimitUp, ZVR_SendSpeedFinish, ZVRR_SendSpeedFinish, ZVR_SendGiveUp,
             ZVR_SendGetFriendUseList, ZVRR_SendGetFriendUseList)
