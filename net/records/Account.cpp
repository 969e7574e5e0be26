/*
 * Passes the records declared in Account.h to WIRE_RECORDS, the two without members included, so a
 * new record there needs its name in this list too.
 */
#include "net/records/Account.h"

WIRE_RECORDS(ZVR_Space, ZVR_AccountLogin, ZVRR_AccountAUTH, ZVR_AccountCreate, ZVRR_AccountData,
             ZVR_AUTH_Google, ZVR_AUTH_FB, ZVR_AccountModify, ZVR_GetGoogleAccount, ZVRR_Account,
             ZVR_GetFBAccount, ZVR_AUTH_Apple, ZVR_GetAppleAccount, ZVR_ClientOperatingRecord,
             ZVR_ClientFinishTask, ZVR_ClientCheckTransaction, ZVRR_ClientCheckTransaction, ZVR_GetSysTicks,
             ZVRR_GetSysTicks)
