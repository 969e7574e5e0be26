/*
 * Keeps the lines of the chat channels and the block list in memory, and changes them from the
 * server's answers. A fetch asks for what follows the newest held line, Add merges the answer, and
 * readers get the lines through Held. Blocking takes a player's lines out of the channels;
 * unblocking empties the channels, so that the next fetch can bring those lines again. The emptied
 * counter ties an answer to the lines it was asked for.
 */
#include "social/chat/ChatSystem.h"

#include "modes/arena/ArenaSystem.h"

using Purpose = ChatPacket::NetSysEvt;

// ---------------------------------------------------------------- channels

ChatSystem::Channel& ChatSystem::Held(ChannelType channel) {
    int guild = User().GuildSequenceId;
    // Runs at each access through Held, so a former guild's lines are dropped before they are
    // read, extended or used as the start of a fetch.
    if (std::exchange(_guild, guild) != guild) ClearChatHistory(ChannelType::Guild);
    return _allChatHistory[channel];
}

void ChatSystem::ClearChatHistory(ChannelType channel) {
    Channel& held = _allChatHistory[channel];
    held.lines.clear();
    ++held.emptied;
}

Task<bool> ChatSystem::UpdateChatHistoryAsync(ChannelType channel) {
    const Channel& held = Held(channel);
    auto last = held.lines.empty() ? nullptr : held.lines.back();
    auto apply = [this, channel, emptied = held.emptied](const ZVRR_TalkGetMessageList& answer) {
        // An answer holds what follows a certain line. Had the channel been emptied meanwhile, say
        // from count 0 to 1, adding it would make its last line the newest held, and later fetches
        // would skip the older ones.
        if (Channel& held = Held(channel); held.emptied == emptied) Add(held, answer);
    };
    return _chatPacket.SendTalkGetMessageListAsync(
        int(channel), last ? last->Sequence : 0, last ? last->SendTime.Ticks() : 0, User().GuildSequenceId,
        User().GuildName,
        Receive<ZVRR_TalkGetMessageList>(apply, Done(), PacketError(Purpose::TalkGetMessageList)));
}

// Two fetches at a time may bring the same lines.
void ChatSystem::Add(Channel& held, const ZVRR_TalkGetMessageList& answer) {
    // Time and sequence together tell lines apart and order them: (100, 2) goes after (100, 1).
    // Held lines keep their objects, by which ChatPop sees that a list has merely grown.
    auto time = [](const auto& line) { return std::pair(line->SendTime.Ticks(), line->Sequence); };
    for (const auto& row : answer._DataList)
        if (!std::ranges::count(held.lines, std::pair(row._SendTicks, row._Sequence), time))
            held.lines.push_back(std::make_shared<ChatDataModel>(row, User().GuildSequenceId));
    std::ranges::stable_sort(held.lines, {}, time);
}

// The player's place in the arena, as far as it is known; 0: none.
static int Ranking() {
    const auto& player = System<ArenaSystem>()->UserArenaRankData;
    return player && player->IsRanked() ? player->m_Ranking : 0;
}

Task<bool> ChatSystem::SendMessageAsync(ChannelType channel, std::string message) {
    const UserDataModel& user = User();
    Ref<ChatSystem> self(this);
    bool sent = co_await _chatPacket.SendTalkSendMessageAsync(
        int(channel), Ranking(), user.HeadMarkId, user.GameStage(), user.UserName, user.GuildSequenceId,
        user.GuildName, std::move(message), int(ChatMessageType::General),
        Receive<ZVRR_ReturnSpace>([](auto&) {}, Done(), PacketError(Purpose::TalkSendMessage)));
    // A failed fetch here doesn't change the result, as the line itself was sent.
    if (sent && self) co_await UpdateChatHistoryAsync(channel);
    co_return sent;
}

// ---------------------------------------------------------------- who is hidden

bool ChatSystem::FindInBlockList(int64_t userId, int serverId) const {
    return std::ranges::any_of(_blockList, [&](auto& blocked) { return blocked.Is(userId, serverId); });
}

Task<bool> ChatSystem::UpdateBlacklistAsync() {
    auto apply = [this](const ZVRR_TalkGetLockList& answer) {
        // Merges, so rows already listed aren't doubled when the chat is opened again.
        for (const auto& row : answer._DataList)
            if (!FindInBlockList(row._UserId, row._ServerId))
                _blockList.push_back({row._UserId, row._ServerId, row._UserName});
    };
    return _chatPacket.SendTalkGetLockListAsync(
        Receive<ZVRR_TalkGetLockList>(apply, Done(), PacketError(Purpose::TalkGetLockList)));
}

Task<bool> ChatSystem::BlockUserAsync(BlockListDataModel player) {
    auto apply = [this, player](const ZVRR_ReturnSpace&) {
        if (!FindInBlockList(player.UserId, player.ServerId)) _blockList.push_back(player);
        for (auto& [channel, held] : _allChatHistory)
            std::erase_if(held.lines, [&](auto& line) { return player.Is(line->UserId, line->ServerId); });
    };
    return _chatPacket.SendTalkLockUserAsync(
        player.UserId, player.ServerId, player.UserName,
        Receive<ZVRR_ReturnSpace>(apply, Done(), PacketError(Purpose::TalkLockUser)));
}

Task<bool> ChatSystem::UnBlockUserAsync(BlockListDataModel player) {
    auto apply = [this, player](const ZVRR_ReturnSpace&) {
        std::erase_if(_blockList, [&](auto& blocked) { return blocked.Is(player.UserId, player.ServerId); });
        // Blocked lines may lie before the newest one held, where a fetch wouldn't reach; for an
        // empty channel it starts at 0. The keys exist already, so nothing is inserted into the
        // map during the loop.
        for (auto& [channel, held] : _allChatHistory) ClearChatHistory(channel);
    };
    return _chatPacket.SendTalkUnlockUserAsync(
        player.UserId, player.ServerId,
        Receive<ZVRR_ReturnSpace>(apply, Done(), PacketError(Purpose::TalkUnlockUser)));
}
