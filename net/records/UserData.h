// A player's data as the server side keeps it. These records belong to the protocol, but no operation carries
// them.
#pragma once

#include <map>
#include <tuple>

#include "net/wire/Wire.h"

// One item a player holds and how many of it. User, server and item id together tell it from other
// entries, and ClassUsers files it under them.
struct ZVUserItem {
    // The width is part of the format: the decoder takes an Int64 value only for a 64-bit member
    // and an Int32 value only for a 32-bit one, so widening or narrowing a field makes streams
    // with the former type fail.
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    int32_t _ItemId = 0;
    int32_t _Quantity = 0;
    int32_t _EffectType = 0;
    int32_t _UseEffect = 0;
    // Only members named here travel. A field added above but not listed is neither written nor
    // read.
    WIRE(ZVUserItem, property(_UserId), property(_ServerId), property(_ItemId), property(_Quantity),
         property(_EffectType), property(_UseEffect))
};

struct ZVUserMonster {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    // Teams refer to a monster by this number and not by _MonsterId, so two monsters with the same
    // _MonsterId can still be told apart.
    int32_t _SequenceId = 0;
    int32_t _MonsterId = 0;
    int32_t _RarityId = 0;
    int32_t _OccupationId = 0;
    int32_t _Level = 0;
    int64_t _Exp = 0;
    WIRE(ZVUserMonster, property(_UserId), property(_ServerId), property(_SequenceId), property(_MonsterId),
         property(_RarityId), property(_OccupationId), property(_Level), property(_Exp))
};

// One place of a team per record, so a team of three monsters takes three records. There is no
// team number here, unlike the five separate lists of the team messages.
struct ZVUserMonsterTeam {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    int32_t _SetPoint = 0;
    int32_t _SequenceId = 0;
    WIRE(ZVUserMonsterTeam, property(_UserId), property(_ServerId), property(_SetPoint),
         property(_SequenceId))
};

struct ZVUserPayHistory {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    int32_t _CommodityId = 0;
    // Also part of the key in _dictPayHistory. Two purchases of the same commodity stay separate
    // entries only if these texts differ.
    std::string _DealTime;
    int32_t _DealPlatform = 0;
    int32_t _CurrencyType = 0;
    // Single precision: a price such as 0.99 is held only approximately, so exact comparisons and
    // long sums go astray.
    float _Price = 0;
    int32_t _CompileStatus = 0;
    WIRE(ZVUserPayHistory, property(_UserId), property(_ServerId), property(_CommodityId),
         property(_DealTime), property(_DealPlatform), property(_CurrencyType), property(_Price),
         property(_CompileStatus))
};

struct ZVUserTreasureChest {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    int32_t _TreasureId = 0;
    int32_t _Quantity = 0;
    WIRE(ZVUserTreasureChest, property(_UserId), property(_ServerId), property(_TreasureId),
         property(_Quantity))
};

// Shares the user, server and treasure id of ZVUserTreasureChest, but holds a time where that one
// holds a quantity.
struct ZVUserReciprocal {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    int32_t _TreasureId = 0;
    // A number, whereas the payment and task times are texts, so they cannot be compared without
    // conversion.
    int64_t _OverTime = 0;
    WIRE(ZVUserReciprocal, property(_UserId), property(_ServerId), property(_TreasureId), property(_OverTime))
};

// Holds both what the task asks and gives and how far the player has come, so a reader needs no
// second record to compare _ConditionProgress with _ConditionQuantity.
struct ZVUserTaskSchedule {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    int32_t _TaskId = 0;
    int32_t _TaskType = 0;
    int32_t _ConditionType = 0;
    int32_t _ConditionId = 0;
    int32_t _ConditionQuantity = 0;
    // Rewards lie in three numbered slots, and the number pairs item and count: _RewardItemId2
    // goes with _RewardQuantity2. A slot that is not set stays 0 in both.
    int32_t _RewardItemId1 = 0;
    int32_t _RewardItemId2 = 0;
    int32_t _RewardItemId3 = 0;
    int32_t _RewardQuantity1 = 0;
    int32_t _RewardQuantity2 = 0;
    int32_t _RewardQuantity3 = 0;
    std::string _AdscriptionDate;
    // Members are written with their names, so correcting the spelling here would change the
    // stream.
    std::string _TaskStarTime;
    // ZVTaskProgress lists the codes 1 to 4 for its member of this name. The default 0 is none of
    // them.
    int32_t _TaskStatus = 0;
    int32_t _ConditionProgress = 0;
    WIRE(ZVUserTaskSchedule, property(_UserId), property(_ServerId), property(_TaskId), property(_TaskType),
         property(_ConditionType), property(_ConditionId), property(_ConditionQuantity),
         property(_RewardItemId1), property(_RewardItemId2), property(_RewardItemId3),
         property(_RewardQuantity1), property(_RewardQuantity2), property(_RewardQuantity3),
         property(_AdscriptionDate), property(_TaskStarTime), property(_TaskStatus),
         property(_ConditionProgress))
};

// Repeats the condition and reward slots of ZVUserTaskSchedule, without type and dates but with
// _FrontTaskId. ClassUsers has no table for this record, nor for the ones between here and
// ClassUsers.
struct ZVUserAchievementTask {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    int32_t _TaskId = 0;
    int32_t _ConditionType = 0;
    int32_t _ConditionId = 0;
    int32_t _ConditionQuantity = 0;
    int32_t _RewardItemId1 = 0;
    int32_t _RewardItemId2 = 0;
    int32_t _RewardItemId3 = 0;
    int32_t _RewardQuantity1 = 0;
    int32_t _RewardQuantity2 = 0;
    int32_t _RewardQuantity3 = 0;
    int32_t _TaskStatus = 0;
    int32_t _ConditionProgress = 0;
    int32_t _FrontTaskId = 0;
    WIRE(ZVUserAchievementTask, property(_UserId), property(_ServerId), property(_TaskId),
         property(_ConditionType), property(_ConditionId), property(_ConditionQuantity),
         property(_RewardItemId1), property(_RewardItemId2), property(_RewardItemId3),
         property(_RewardQuantity1), property(_RewardQuantity2), property(_RewardQuantity3),
         property(_TaskStatus), property(_ConditionProgress), property(_FrontTaskId))
};

// Differs from ZVUserTaskSchedule in having an end as well as a start, both as text, and no task
// type.
struct ZVUserActiveTask {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    int32_t _TaskId = 0;
    std::string _StarTime;
    std::string _EndTime;
    int32_t _ConditionType = 0;
    int32_t _ConditionId = 0;
    int32_t _ConditionQuantity = 0;
    int32_t _RewardItemId1 = 0;
    int32_t _RewardItemId2 = 0;
    int32_t _RewardItemId3 = 0;
    int32_t _RewardQuantity1 = 0;
    int32_t _RewardQuantity2 = 0;
    int32_t _RewardQuantity3 = 0;
    int32_t _TaskStatus = 0;
    int32_t _ConditionProgress = 0;
    WIRE(ZVUserActiveTask, property(_UserId), property(_ServerId), property(_TaskId), property(_StarTime),
         property(_EndTime), property(_ConditionType), property(_ConditionId), property(_ConditionQuantity),
         property(_RewardItemId1), property(_RewardItemId2), property(_RewardItemId3),
         property(_RewardQuantity1), property(_RewardQuantity2), property(_RewardQuantity3),
         property(_TaskStatus), property(_ConditionProgress))
};

struct ZVUserCachaponHistory {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    std::string _Day;
    std::string _CachaponTime;
    int32_t _MonsterId = 0;
    int32_t _RarityId = 0;
    int32_t _CachaponId = 0;
    WIRE(ZVUserCachaponHistory, property(_UserId), property(_ServerId), property(_Day),
         property(_CachaponTime), property(_MonsterId), property(_RarityId), property(_CachaponId))
};

// Battle counts of one player for one day and one battle type. Nothing derives one count from the
// others, so whoever records a battle has to keep the three in step.
struct ZVUserDailyBattle {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    int32_t _BattleType = 0;
    std::string _Day;
    int32_t _BattleCount = 0;
    int32_t _WinCount = 0;
    int32_t _LossCount = 0;
    WIRE(ZVUserDailyBattle, property(_UserId), property(_ServerId), property(_BattleType), property(_Day),
         property(_BattleCount), property(_WinCount), property(_LossCount))
};

struct ZVUserGetItemHistory {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    std::string _Day;
    int32_t _ItemId = 0;
    int32_t _ItemType = 0;
    int32_t _Quantity = 0;
    WIRE(ZVUserGetItemHistory, property(_UserId), property(_ServerId), property(_Day), property(_ItemId),
         property(_ItemType), property(_Quantity))
};

// Has the same members as ZVUserGetItemHistory but is a class of its own: the decoder compares
// classes, not members, and does not accept one where the other is expected.
struct ZVUserItemUse {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    std::string _Day;
    int32_t _ItemId = 0;
    int32_t _ItemType = 0;
    int32_t _Quantity = 0;
    WIRE(ZVUserItemUse, property(_UserId), property(_ServerId), property(_Day), property(_ItemId),
         property(_ItemType), property(_Quantity))
};

struct ZVUserMonsterAppear {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    std::string _Day;
    int32_t _MonsterId = 0;
    int32_t _RarityId = 0;
    int32_t _OccupationId = 0;
    int32_t _AppearCount = 0;
    // Meant to be read against _AppearCount: 30 wins in 40 appearances make 75 percent. That count
    // starts at 0, so a rate needs a check before dividing.
    int32_t _WinCount = 0;
    WIRE(ZVUserMonsterAppear, property(_UserId), property(_ServerId), property(_Day), property(_MonsterId),
         property(_RarityId), property(_OccupationId), property(_AppearCount), property(_WinCount))
};

// The player's account together with seven tables of the records above. Copying one copies all the
// tables, so pass it by reference.
struct ClassUsers {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    int32_t _LoginType = 0;
    int64_t _DeviceTick = 0;
    std::string _ThirdPartyId;
    std::string _LoginPassWord;
    int32_t _AccessLevel = 0;
    std::string _UserName;
    int32_t _GameLevel = 0;
    int32_t _GameStage = 0;
    std::string _LastRequestTime;
    std::string _DailyRewardLastTime;
    int32_t _MonsterSequence = 0;
    std::string _HeadMarkId;
    std::string _UserIntroduction;
    int32_t _VIPLevel = 0;
    int32_t _VIPPoint = 0;
    int32_t _CachaponNum = 0;
    std::string _OfflineRewardTime;
    int32_t _MonsterBagSize = 0;
    int32_t _UserPower = 0;
    // Stands beside the text _LastRequestTime. Nothing here keeps the two equal, so both have to
    // be set.
    int64_t _LastRequestTimeTick = 0;
    std::string _SessionKey;
    int32_t _ChancePoint = 0;

    // By user, server and id, and payments by their time as well. They stay where they are kept: the protocol
    // has no form for tables.
    using Key = std::tuple<int64_t, int32_t, int32_t>;
    // The map sorts by user, then server, then id, so the entries of one player on one server lie
    // next to each other and can be walked as a range.
    std::map<Key, ZVUserItem> _dictItem;
    std::map<Key, ZVUserMonster> _dictMonster;
    std::map<Key, ZVUserMonsterTeam> _dictMonsterTeam;
    // The time is compared as text, so payments follow each other in time only if the format has a
    // fixed width: "9:00" sorts after "10:00".
    std::map<std::tuple<int64_t, int32_t, int32_t, std::string>, ZVUserPayHistory> _dictPayHistory;
    std::map<Key, ZVUserTreasureChest> _dictTreasureChest;
    std::map<Key, ZVUserReciprocal> _dictReciprocal;
    std::map<Key, ZVUserTaskSchedule> _dictTaskSchedule;
    // The tables are missing from this list, so writing a ClassUsers drops them without an error,
    // and one built from a stream starts with empty tables.
    WIRE(ClassUsers, property(_UserId), property(_ServerId), property(_LoginType), property(_DeviceTick),
         property(_ThirdPartyId), property(_LoginPassWord), property(_AccessLevel), property(_UserName),
         property(_GameLevel), property(_GameStage), property(_LastRequestTime),
         property(_DailyRewardLastTime), property(_MonsterSequence), property(_HeadMarkId),
         property(_UserIntroduction), property(_VIPLevel), property(_VIPPoint), property(_CachaponNum),
         property(_OfflineRewardTime), property(_MonsterBagSize), property(_UserPower),
         plain(_LastRequestTimeTick), plain(_SessionKey), plain(_ChancePoint))
};
