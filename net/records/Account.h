// Login, accounts and the questions that belong to no feature. Times are 100 ns ticks since year 1.
#pragma once

#include "net/Envelopes.h"
#include "net/records/Shop.h"

// Holds what goes out and comes back for logging in, making an account, linking outside accounts,
// changing the profile and checking on a lost request. The ZVR_ records are questions and the
// ZVRR_ records answers, and each lists its members in WIRE. Vectors stand there as plain, other
// members as property, and a new member needs its entry as well. Creating an account brings a
// _UserId and _PW, a login sends the _PW, and its answer is the long ZVRR_AccountAUTH.
struct ZVR_AccountLogin {
    std::string _PW;
    std::string _Version;
    // 0 is both the first of the nine buckets and the starting value, so an unset range looks like
    // a real one.
    int32_t _DelayRange = 0;  // which bucket of answer times is the fullest, 0 to 8
    int32_t _LocationId = 0;
    // Not the numbering of ShopPacket, where the platform outside the two phone stores is 3.
    int32_t _Platform = 0;  // 1: Android, 2: iOS, 0: others
    WIRE(ZVR_AccountLogin, property(_PW), property(_Version), property(_DelayRange), property(_LocationId),
         property(_Platform))
};

// The player's record, as the login and every change of the profile answer it.
struct ZVRR_AccountAUTH {
    std::string _SessionKey;
    std::string _UserName;
    int32_t _UserNameEdit = 0;  // 0: no name chosen yet
    std::string _HeadMarkId;
    int32_t _HeadFrameId = 0;
    std::string _UserIntroduction;
    int32_t _AccessLevel = 0;
    int32_t _GameStage = 0;
    int32_t _HellGameStage = 0;
    int32_t _MonsterBagSize = 0;
    // A second is 10,000,000 ticks, so an int32_t would overflow after about 214 seconds. For Unix
    // seconds, subtract 621,355,968,000,000,000 and divide by 10,000,000.
    int64_t _SysTicks = 0;
    int32_t _CachaponNum = 0;  // draws so far
    int32_t _MustURCount = 0;
    std::vector<ZVCachaponGuaranteedList> _MustURCountDataList;
    int32_t _FreeCachaponCount1 = 0;
    int32_t _FreeCachaponCount2 = 0;
    int32_t _FreeCachaponCount3 = 0;
    // Like the other times here it starts at 0, which is the beginning of year 1, so an unset time
    // reads as long past and not as now.
    int64_t _OfflineRewardTime = 0;
    // With "1/0/1" the rewards of the first and third day were taken and that of the second was
    // not.
    std::string _DailyRewardRecord;  // "1/0/1...": whether the reward of each day of the month was taken
    int32_t _FBVerify = 0;
    int32_t _GoogleVerify = 0;
    int32_t _ApplyVerify = 0;
    int32_t _FriendPoint = 0;
    int32_t _DarePersonalMax = 0;
    int32_t _DareMultiMax = 0;
    int32_t _DareDailyPersonalUse = 0;
    int32_t _DareDailyMultiUse = 0;
    int32_t _DareDailyPersonalRefresh = 0;
    int32_t _DareDailyMultiRefresh = 0;
    int32_t _DifficultStage = 0;
    int32_t _CrystalADPoint = 0;  // next advertisement reward
    int64_t _LastCrystalADTime = 0;
    int64_t _LastSalePromotionTime = 0;
    int32_t _MaxSendRole = 0;  // how many monsters may be on missions
    int64_t _GloryPoints = 0;
    int64_t _ArenaProtectCloseTime = 0;
    int32_t _FriendLoveCount = 0;
    int64_t _NextLoveRewardTick = 0;
    int32_t _LayerId = 0;
    int32_t _TowerId = 0;
    // Both 0 and negative values mean none, so test for 1 or more and not for a value other than
    // 0.
    int32_t _ShowGiftPack = 0;  // to be offered once after login; below 1: none
    int32_t _GuildSequenceId = 0;
    int64_t _GuildQuitTime = 0;
    // Names the members in the order of their declaration; the one vector is the only plain entry.
    WIRE(ZVRR_AccountAUTH, property(_SessionKey), property(_UserName), property(_UserNameEdit),
         property(_HeadMarkId), property(_HeadFrameId), property(_UserIntroduction), property(_AccessLevel),
         property(_GameStage), property(_HellGameStage), property(_MonsterBagSize), property(_SysTicks),
         property(_CachaponNum), property(_MustURCount), plain(_MustURCountDataList),
         property(_FreeCachaponCount1), property(_FreeCachaponCount2), property(_FreeCachaponCount3),
         property(_OfflineRewardTime), property(_DailyRewardRecord), property(_FBVerify),
         property(_GoogleVerify), property(_ApplyVerify), property(_FriendPoint), property(_DarePersonalMax),
         property(_DareMultiMax), property(_DareDailyPersonalUse), property(_DareDailyMultiUse),
         property(_DareDailyPersonalRefresh), property(_DareDailyMultiRefresh), property(_DifficultStage),
         property(_CrystalADPoint), property(_LastCrystalADTime), property(_LastSalePromotionTime),
         property(_MaxSendRole), property(_GloryPoints), property(_ArenaProtectCloseTime),
         property(_FriendLoveCount), property(_NextLoveRewardTick), property(_LayerId), property(_TowerId),
         property(_ShowGiftPack), property(_GuildSequenceId), property(_GuildQuitTime))
};

struct ZVR_AccountCreate {
    std::string _Version;
    WIRE(ZVR_AccountCreate, property(_Version))
};

// The answer that brings a _PW, which ZVR_AccountLogin has a member for, along with the user and
// the server.
struct ZVRR_AccountData {
    int64_t _UserId = 0;
    std::string _PW;
    int32_t _ServerId = 0;
    WIRE(ZVRR_AccountData, property(_UserId), property(_PW), property(_ServerId))
};

struct ZVR_AUTH_Google {
    std::string _GoogleKey;
    WIRE(ZVR_AUTH_Google, property(_GoogleKey))
};

struct ZVR_AUTH_FB {
    std::string _FBKey;
    WIRE(ZVR_AUTH_FB, property(_FBKey))
};

// Sends the four parts of the profile together, with no mark for what has changed. A member left
// alone goes out as an empty string or 0, not as "keep the old one".
struct ZVR_AccountModify {
    std::string _UserName;
    std::string _HeadMarkId;
    int32_t _HeadFrameId = 0;
    std::string _UserIntroduction;
    WIRE(ZVR_AccountModify, property(_UserName), property(_HeadMarkId), property(_HeadFrameId),
         property(_UserIntroduction))
};

// Has the same single member as ZVR_AUTH_Google but is a type of its own, so one cannot be passed
// where the other is expected. The Facebook and Apple pairs work the same way.
struct ZVR_GetGoogleAccount {
    std::string _GoogleKey;
    WIRE(ZVR_GetGoogleAccount, property(_GoogleKey))
};

// Like ZVRR_AccountData without _ServerId: it tells the user and the _PW but not the server.
struct ZVRR_Account {
    int64_t _UserId = 0;
    std::string _PW;
    WIRE(ZVRR_Account, property(_UserId), property(_PW))
};

struct ZVR_GetFBAccount {
    std::string _FBKey;
    WIRE(ZVR_GetFBAccount, property(_FBKey))
};

struct ZVR_AUTH_Apple {
    std::string _AppleKey;
    WIRE(ZVR_AUTH_Apple, property(_AppleKey))
};

struct ZVR_GetAppleAccount {
    std::string _AppleKey;
    WIRE(ZVR_GetAppleAccount, property(_AppleKey))
};

struct ZVR_ClientOperatingRecord {
    int32_t _OperatingId = 0;
    int32_t _ProcessNumber = 0;
    std::string _ActionName;
    WIRE(ZVR_ClientOperatingRecord, property(_OperatingId), property(_ProcessNumber), property(_ActionName))
};

struct ZVR_ClientFinishTask {
    int32_t _TaskId = 0;
    WIRE(ZVR_ClientFinishTask, property(_TaskId))
};

// Asks whether a request that timed out has been processed.
struct ZVR_ClientCheckTransaction {
    // Has to be the number of the request that timed out, not that of this question.
    int64_t _RequestNumber = 0;
    WIRE(ZVR_ClientCheckTransaction, property(_RequestNumber))
};

struct ZVRR_ClientCheckTransaction {
    // Starts at 0, which means processed, so a record that was never filled in looks like a
    // success without data.
    int32_t _Status = 0;  // 0: processed, and _Data answers it; 1: not processed
    // May be absent, so make sure it holds a value before reading it, even when _Status is 0.
    std::optional<ReturnData> _Data;
    WIRE(ZVRR_ClientCheckTransaction, property(_Status), property(_Data))
};

// Carries the clock alone, in the same ticks as _SysTicks of ZVRR_AccountAUTH.
struct ZVRR_GetSysTicks {
    int64_t _SysTicks = 0;
    WIRE(ZVRR_GetSysTicks, property(_SysTicks))
};

// Without members.
WIRE_EMPTY(ZVR_Space, ZVR_GetSysTicks)
