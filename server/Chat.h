// What is said on a server. Each channel numbers its lines from 1 and keeps the last ones. When a player
// speaks, a neighbour or two may answer a little later, in the language of the question.
#pragma once

#include "server/World.h"

enum ChatChannel { kChinese = 1, kJapanese, kInternational, kGuildChannel };
// Events of guilds, told as the client words them.
enum class GuildNews { Upgrade = 1, Cleared, Join, Leave, NewMaster, NewViceMaster };

struct ChatLine {
    int32_t _Sequence = 0;
    int64_t _SendTicks = 0;
    int64_t _UserId = 0;
    std::string _Message;
    int32_t _MessageOption = 0;  // a GuildNews, which the message is about; 0: somebody said it
    WIRE(ChatLine, property(_Sequence), property(_SendTicks), property(_UserId), property(_Message),
         property(_MessageOption))
};

class Chat {
public:
    explicit Chat(World& world) : _world(world) {}

    // The guild's channel is that of the player's own. Who has none hears nothing, and speaking there raises
    // ServerError.
    void Say(int64_t player, ChatChannel channel, const std::string& message);
    // Lines after that one, the oldest first, without those of players whom the reader has blocked. After 0
    // the newest only.
    std::vector<ChatLine> Read(int64_t reader, ChatChannel channel, int afterSequence);
    // Whether somebody has said it there lately, be it with another number.
    bool WasSaid(int64_t player, ChatChannel channel, const std::string& message);
    void Tell(int guildId, GuildNews news, const std::string& about);
    void Close(int guildId);

private:
    World& _world;
};
