// Chat lines and the list of players whose lines are hidden. Times are 100 ns ticks since year 1.
#pragma once

#include "net/wire/Wire.h"

// A chat line, told from others by _SendTicks and _Sequence.
struct ZVTalkMessageList {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    int32_t _Ranking = 0;
    std::string _HeadMarkId;
    std::string _UserName;
    std::string _GuildName;
    std::string _Message;
    int32_t _MessageType = 0;
    int32_t _MessageOption = 0;
    int64_t _SendTicks = 0;
    int32_t _Sequence = 0;
    int32_t _GameStage = 0;
    WIRE(ZVTalkMessageList, property(_UserId), property(_ServerId), property(_Ranking), property(_HeadMarkId),
         property(_UserName), property(_GuildName), property(_Message), property(_MessageType),
         property(_MessageOption), property(_SendTicks), property(_Sequence), property(_GameStage))
};

// A player whose chat lines are hidden.
struct ZVTalkLockList {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    std::string _UserName;
    WIRE(ZVTalkLockList, property(_UserId), property(_ServerId), property(_UserName))
};

// Asks for what came after the newest line that the client holds.
struct ZVR_TalkGetMessageList {
    int32_t _ChannelId = 0;  // 1: TW, 2: JP, 3: international, 4: guild
    int32_t _LastSequence = 0;
    int64_t _LastTicks = 0;
    int32_t _GuildSequenceId = 0;
    std::string _GuildName;
    WIRE(ZVR_TalkGetMessageList, property(_ChannelId), property(_LastSequence), property(_LastTicks),
         property(_GuildSequenceId), property(_GuildName))
};

struct ZVRR_TalkGetMessageList {
    int64_t _SequenceDateTick = 0;
    std::vector<ZVTalkMessageList> _DataList;
    WIRE(ZVRR_TalkGetMessageList, property(_SequenceDateTick), plain(_DataList))
};

struct ZVRR_TalkGetLockList {
    std::vector<ZVTalkLockList> _DataList;
    WIRE(ZVRR_TalkGetLockList, plain(_DataList))
};

struct ZVR_TalkLockUser {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    std::string _UserName;
    WIRE(ZVR_TalkLockUser, property(_UserId), property(_ServerId), property(_UserName))
};

struct ZVR_TalkUnlockUser {
    int64_t _UserId = 0;
    int32_t _ServerId = 0;
    WIRE(ZVR_TalkUnlockUser, property(_UserId), property(_ServerId))
};

struct ZVR_TalkSendMessage {
    int32_t _ChannelId = 0;
    int32_t _Ranking = 0;
    std::string _HeadMarkId;
    int32_t _GameStage = 0;
    std::string _UserName;
    int32_t _GuildSequenceId = 0;
    std::string _GuildName;
    std::string _Message;
    int32_t _MessageType = 0;
    WIRE(ZVR_TalkSendMessage, property(_ChannelId), property(_Ranking), property(_HeadMarkId),
         property(_GameStage), property(_UserName), property(_GuildSequenceId), property(_GuildName),
         property(_Message), property(_MessageType))
};

// Without members.
WIRE_EMPTY(ZVR_TalkGetLockList)
