// What is said in the chat, who said it, and whom the player doesn't listen to.
#pragma once

#include "engine/core/DateTime.h"
#include "net/records/Chat.h"

// What everybody may know of a player.
struct PlayerInfoDataModel {
    int64_t UserId = 0;
    int ServerId = 0;
    int Ranking = 0;  // in the arena
    std::string HeadMarkId, UserName, GuildName;
    int GameStage = 0;  // the last one that was won

    bool IsSelf() const;
};

enum class ChatMessageType {
    General,
    System,  // an event of the guild
};
enum class ChatMessageOption {
    GuildUpgrade = 1,
    GuildCleared,
    GuildMemberJoin,
    GuildMemberLeave,
    GuildChangeMaster,
    GuildChangeViceMaster
};

struct ChatDataModel : PlayerInfoDataModel {
    std::string Message;  // of an event: what or whom it is about
    ChatMessageType MessageType = ChatMessageType::General;
    ChatMessageOption MessageOption{};
    DateTime SendTime;
    int Sequence = 0;
    int GuildSequenceId = 0;  // the reader's, when it came

    ChatDataModel(const ZVTalkMessageList& row, int guildSequenceId);
    // Ready to be shown.
    std::string GetFormattedMessage() const;
};

struct BlockListDataModel {
    int64_t UserId = 0;
    int ServerId = 0;
    std::string UserName;

    bool Is(int64_t userId, int serverId) const { return UserId == userId && ServerId == serverId; }
};
