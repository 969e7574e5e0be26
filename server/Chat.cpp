/*
 * Keeps what is said in rooms, one for each channel and guild, in a book that the whole world
 * shares, and has neighbours answer players. Say adds a line and may leave an answer waiting with
 * the time at which it falls due. No timer watches it: Room, through which speaking, reading,
 * searching and guild news all pass, first moves what is due among the lines, so an answer appears
 * with the next of these calls.
 */
#include "server/Chat.h"

#include "data/tables/Neighbours.h"
#include "data/tables/Texts.h"
#include "engine/core/DateTime.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/core/Regex.h"
#include "net/records/Chat.h"
#include "server/GameServer.h"
#include "server/Guilds.h"
#include "server/Neighbours.h"

struct ChatRoom {
    int32_t _Number = 0;  // the channel's; guilds' are counted from kGuildRooms
    int32_t _Last = 0;    // sequence
    std::vector<ChatLine> _Lines;
    std::vector<ChatLine> _Waiting;  // answers that somebody is still typing
    WIRE(ChatRoom, property(_Number), property(_Last), plain(_Lines), plain(_Waiting))
};
struct ChatBook {
    std::vector<ChatRoom> _Rooms;
    WIRE(ChatBook, plain(_Rooms))
};
WIRE_RECORDS(ChatLine, ChatRoom, ChatBook)

static constexpr int kGuildRooms = 100;

// ---------------------------------------------------------------- rooms

static void Add(ChatRoom& room, ChatLine line) {
    constexpr size_t kKept = 50;
    line._Sequence = ++room._Last;
    room._Lines.push_back(std::move(line));
    if (room._Lines.size() > kKept) room._Lines.erase(room._Lines.begin());
}

// Makes the room at its first use. The reference points into a vector, so it holds only until
// another room is added or one is closed.
static ChatRoom& Room(World& world, int number) {
    auto& rooms = world.Shared<ChatBook>()._Rooms;
    auto room = std::ranges::find(rooms, number, &ChatRoom::_Number);
    if (room == rooms.end()) room = rooms.insert(room, {number});
    while (!room->_Waiting.empty() && room->_Waiting.front()._SendTicks <= world.Now()) {
        Add(*room, std::move(room->_Waiting.front()));
        room->_Waiting.erase(room->_Waiting.begin());
    }
    return *room;
}

// None: a guild's channel for somebody without a guild.
static std::optional<int> NumberOf(World& world, int64_t player, ChatChannel channel) {
    // The open channels use their own values, 1 to 3, as room numbers; the guild with _SequenceId
    // 7 gets room 107.
    if (channel != kGuildChannel) return channel;
    Guild* guild = Guilds(world).GuildOf(player);
    return guild ? std::optional(kGuildRooms + guild->_SequenceId) : std::nullopt;
}

static bool WasSaidIn(const ChatRoom& room, const std::string& message) {
    constexpr long kLately = 20;  // lines
    auto words = [](std::string text) {
        // Both sides lose their digits before they are compared, so "Room 12" and "Room 345" count
        // as the same, and so do two messages of digits alone.
        std::erase_if(text, [](unsigned char c) { return std::isdigit(c); });
        return text;
    };
    auto first = room._Lines.end() - std::min<long>(kLately, std::ssize(room._Lines));
    return std::any_of(first, room._Lines.end(),
                       [&](const ChatLine& line) { return words(line._Message) == words(message); });
}

// ---------------------------------------------------------------- answers

static Speech SpeechOf(std::string_view text) {
    // Kana are looked for first, as Japanese mixes them with characters that Chinese uses too.
    // Japanese written without kana is taken for Chinese, and a text with neither for English.
    static const Regex kana("[\\u3041-\\u30ff]"), characters("[\\u3400-\\u9fff]");
    return kana.IsMatch(text)         ? Speech::Japanese
           : characters.IsMatch(text) ? Speech::Chinese
                                      : Speech::English;
}

// One of those that fit as well as any other, rather what the room hasn't heard.
static std::string AnswerTo(const std::string& message, const std::string& name, const ChatRoom& room,
                            Random& chance) {
    // The first row whose pattern matches decides, and all rows with that same pattern are
    // candidates, each worded in the language of the message.
    const auto& all = SelectNeighbourLines(Occasion::Answer);
    auto fits = [&](const auto& line) { return !line.Hears.empty() && Regex(line.Hears).IsMatch(message); };
    auto first = std::ranges::find_if(all, fits);
    std::string hears = first == all.end() ? "" : first->Hears;
    std::vector<std::string> fitting, fresh;
    for (const auto& line : all)
        if (line.Hears == hears) fitting.push_back(Format(line.In(SpeechOf(message)), name));
    std::ranges::copy_if(fitting, std::back_inserter(fresh),
                         [&](const std::string& line) { return !WasSaidIn(room, line); });
    // When the room has heard every candidate lately, one of them is repeated.
    const auto& lines = fresh.empty() ? fitting : fresh;
    return lines.empty() ? "" : lines[size_t(chance.Range(0, int(lines.size())))];
}

// Who speaks the language, as far as anybody there does.
static int64_t SomebodyIn(World& world, int room, Speech speech, Random& chance) {
    std::vector<int64_t> all, fitting;
    const Guild* guild = room < kGuildRooms ? nullptr : Guilds(world).Find(room - kGuildRooms);
    for (const Neighbour& neighbour : world.Shared<NeighbourBook>()._Neighbours) {
        if (guild && !std::ranges::count(guild->_Members, neighbour._UserId, &GuildMember::_UserId)) continue;
        all.push_back(neighbour._UserId);
        if (neighbour.Row() && neighbour.Row()->Language == int(speech)) fitting.push_back(neighbour._UserId);
    }
    const auto& those = fitting.empty() ? all : fitting;
    return those.empty() ? 0 : those[size_t(chance.Range(0, int(those.size())))];
}

static void AnswerLater(World& world, ChatRoom& room, int64_t player, const std::string& message) {
    constexpr int kQuick = 10, kSlow = 45;  // seconds
    // The player's line has just raised _Last, so each line gives another seed: its number goes
    // into the upper half, and the player's id is mixed in by XOR.
    Random chance(uint64_t(player) ^ uint64_t(room._Last) << 32);
    std::string line = AnswerTo(message, world.Meet(player).name, room, chance);
    int64_t speaker = line.empty() ? 0 : SomebodyIn(world, room._Number, SpeechOf(message), chance);
    if (speaker == 0) return;
    int64_t time = world.Now() + chance.Range(kQuick, kSlow) * TimeSpan::kSecond;
    room._Waiting.push_back({0, time, speaker, std::move(line)});
}

// ---------------------------------------------------------------- speaking and listening

void Chat::Say(int64_t player, ChatChannel channel, const std::string& message) {
    constexpr size_t kLongest = 600;  // bytes
    auto number = NumberOf(_world, player, channel);
    if (!number) throw ServerError(kNoGuild);
    if (message.empty() || message.size() > kLongest) throw ServerError(kBadRequest);
    ChatRoom& room = Room(_world, *number);
    Add(room, {0, _world.Now(), player, message});
    // At most one answer waits in a room, so what is said before it falls due gets none of its
    // own. A neighbour's line calls for none either.
    if (room._Waiting.empty() && !_world.IsNeighbour(player)) AnswerLater(_world, room, player, message);
}

std::vector<ChatLine> Chat::Read(int64_t reader, ChatChannel channel, int afterSequence) {
    constexpr size_t kAtFirst = 30;
    auto number = NumberOf(_world, reader, channel);
    if (!number) return {};
    // A copy, as what this reader has seen or blocked must stay in the room for the others.
    auto lines = Room(_world, *number)._Lines;
    const auto& blocked = _world.PlayerOf(reader).Part<ZVRR_TalkGetLockList>()._DataList;
    std::erase_if(lines, [&](const ChatLine& line) {
        return line._Sequence <= afterSequence ||
               std::ranges::count(blocked, line._UserId, &ZVTalkLockList::_UserId);
    });
    // Cut after the filter: of 50 lines with 10 from blocked players 40 are left, and the last 30
    // of these are returned.
    if (afterSequence == 0 && lines.size() > kAtFirst) lines.erase(lines.begin(), lines.end() - kAtFirst);
    return lines;
}

bool Chat::WasSaid(int64_t player, ChatChannel channel, const std::string& message) {
    auto number = NumberOf(_world, player, channel);
    return number && WasSaidIn(Room(_world, *number), message);
}

void Chat::Tell(int guildId, GuildNews news, const std::string& about) {
    Add(Room(_world, kGuildRooms + guildId), {0, _world.Now(), 0, about, int32_t(news)});
}

// A room made later under the same number counts from 1 again.
void Chat::Close(int guildId) {
    std::erase_if(_world.Shared<ChatBook>()._Rooms,
                  [&](auto& room) { return room._Number == kGuildRooms + guildId; });
}
