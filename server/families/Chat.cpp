// The chat: its channels, and whom players don't listen to.
#include "server/Chat.h"

#include "net/packets/ChatPacket.h"
#include "server/Arena.h"
#include "server/GameServer.h"
#include "server/Guilds.h"

static ChatChannel ChannelOf(int32_t number) {
    // Checked before the cast, so that no number outside the two ends becomes a channel.
    if (number < kChinese || number > kGuildChannel) throw ServerError(kBadRequest);
    return ChatChannel(number);
}

// Who spoke is told as it is now.
static ZVTalkMessageList Tell(World& world, const ChatLine& line) {
    enum { kSaid, kEvent };
    ZVTalkMessageList row;
    row._Message = line._Message;
    // Any option other than 0 makes the line an event, and the option itself is sent along
    // unchanged.
    row._MessageType = line._MessageOption == 0 ? kSaid : kEvent;
    row._MessageOption = line._MessageOption;
    row._SendTicks = line._SendTicks;
    row._Sequence = line._Sequence;
    row._ServerId = world.Number;
    // A line without a user has no speaker to look up. It goes out with its text and time, and the
    // speaker's fields keep their initial values.
    if (line._UserId == 0) return row;
    Person speaker = world.Meet(line._UserId);
    row._UserId = line._UserId;
    row._Ranking = Arena(world).RankOf(line._UserId);
    row._HeadMarkId = speaker.headMarkId;
    row._UserName = speaker.name;
    if (const Guild* guild = Guilds(world).GuildOf(line._UserId)) row._GuildName = guild->_Name;
    row._GameStage = world.StagesWon(line._UserId);
    return row;
}

static ZVRR_TalkGetMessageList Read(RequestContext& context, Player& player,
                                    const ZVR_TalkGetMessageList& request) {
    ZVRR_TalkGetMessageList answer;
    answer._SequenceDateTick = context.world.Now();
    for (const ChatLine& line :
         Chat(context.world).Read(player.Id, ChannelOf(request._ChannelId), request._LastSequence))
        answer._DataList.push_back(Tell(context.world, line));
    return answer;
}

static ZVRR_ReturnSpace Say(RequestContext& context, Player& player, const ZVR_TalkSendMessage& request) {
    // A wrong channel number is refused by ChannelOf before anything is said.
    Chat(context.world).Say(player.Id, ChannelOf(request._ChannelId), request._Message);
    return {};
}

// ---------------------------------------------------------------- who is hidden

static ZVRR_ReturnSpace Unblock(Player& player, const ZVR_TalkUnlockUser& request) {
    // User and server must both match. If nobody does, nothing happens and it is no error, which
    // Block relies on.
    std::erase_if(player.Part<ZVRR_TalkGetLockList>()._DataList, [&](const ZVTalkLockList& row) {
        return row._UserId == request._UserId && row._ServerId == request._ServerId;
    });
    return {};
}

static ZVRR_ReturnSpace Block(RequestContext& context, Player& player, const ZVR_TalkLockUser& request) {
    // Players can't block themselves, and the server named must be the one the store knows for
    // that user. Both are tested before the list is touched.
    if (request._UserId == player.Id || context.store.ServerOf(request._UserId) != request._ServerId)
        throw ServerError(kUnknownAccount);
    // Removing a former entry first keeps the user from being listed twice. Blocking again just
    // moves them to the end, with their present name.
    Unblock(player, {request._UserId, request._ServerId});
    // The name is kept as it is at this moment, whereas Tell looks it up anew for each line.
    player.Part<ZVRR_TalkGetLockList>()._DataList.push_back(
        {request._UserId, request._ServerId, context.world.Meet(request._UserId).name});
    return {};
}

using Purpose = ChatPacket::NetSysEvt;
// Speaking is what has to be unlocked and is held to a pace; reading and the list of blocked users
// have neither condition.
SERVER_OPERATIONS({Purpose::TalkGetMessageList, Read},
                  {Purpose::TalkSendMessage, Say, {.opensBehind = ChatUnLockLv, .pace = Pace::ChatLines}},
                  {Purpose::TalkGetLockList, Kept<ZVRR_TalkGetLockList, ZVR_TalkGetLockList>},
                  {Purpose::TalkLockUser, Block}, {Purpose::TalkUnlockUser, Unblock})
