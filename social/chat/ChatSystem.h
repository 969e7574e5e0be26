// The chat's channels, and the players whose lines are hidden. Screens fetch what they show:
//
//     co_await chat->UpdateChatHistoryAsync(ChatSystem::ChannelType::Guild);
//     _chatHistory->SetSlot(chat->GetChatHistory(ChatSystem::ChannelType::Guild));
#pragma once

#include "net/packets/ChatPacket.h"
#include "shell/FeatureSystem.h"
#include "social/chat/ChatData.h"

using ChatHistory = std::vector<std::shared_ptr<const ChatDataModel>>;

class ChatSystem : public FeatureSystem {
public:
    enum class ChannelType { TW = 1, JP, Intl, Guild };

    // The lines fetched so far, the oldest first. Fetches add to them. The guild's channel is empty for who
    // has just come to another guild.
    const ChatHistory& GetChatHistory(ChannelType channel) { return Held(channel).lines; }
    void ClearChatHistory(ChannelType channel);
    // What came after the newest line held. It goes on in the background: no mask, and no popup for errors.
    Task<bool> UpdateChatHistoryAsync(ChannelType channel);
    // Also fetches the channel, so that the line is there when the task ends.
    Task<bool> SendMessageAsync(ChannelType channel, std::string message);

    const std::vector<BlockListDataModel>& BlockList() const { return _blockList; }
    bool FindInBlockList(int64_t userId, int serverId) const;
    Task<bool> UpdateBlacklistAsync();
    // The player's lines go from all channels.
    Task<bool> BlockUserAsync(BlockListDataModel player);
    // They come back with the next fetch.
    Task<bool> UnBlockUserAsync(BlockListDataModel player);

private:
    struct Channel {
        ChatHistory lines;
        int emptied = 0;  // how often; an answer that was on its way then is void
    };
    Channel& Held(ChannelType channel);
    void Add(Channel& held, const ZVRR_TalkGetMessageList& answer);

    ChatPacket _chatPacket;
    std::map<ChannelType, Channel> _allChatHistory;
    int _guild = 0;  // whose lines the guild's channel holds
    std::vector<BlockListDataModel> _blockList;
};
