/*
 * Plays the chat from both ends: neighbours speak directly on the server, while ChatSystem
 * fetches, sends and blocks for the player on the client. Say changes only the server, so a line
 * reaches the client with the next fetch, either by Fetch or by the open ChatPop. The later tests
 * make the server silent, slow or failing through SetFault and watch what the panel shows
 * meanwhile.
 */
#include <gmock/gmock.h>

#include "net/packets/ChatPacket.h"
#include "server/Chat.h"
#include "server/Guilds.h"
#include "social/chat/ChatPop.h"
#include "tests/app/PanelsFixture.h"

using enum ChatSystem::ChannelType;

class ChatTest : public PanelsTest {
protected:
    void SetUp() override {
        PanelsTest::SetUp();
        // The stage being played is one more than the stages won, so the player has won exactly
        // ChatUnLockLv.
        OnServer([](Player& player) { player.Part<ZVRR_AccountAUTH>()._GameStage = ChatUnLockLv + 1; });
    }
    void FillMore() override {
        FillNeighbours(10);
        Fill("guildupgrade", {"GuildLevel", "GuildUpgradeExp", "GuildMembers"}, {{1, 100, 20}});
    }
    void Say(size_t neighbour, ChatChannel channel, const std::string& message) {
        Meanwhile([&](World& world) { Chat(world).Say(world.Neighbours()[neighbour], channel, message); });
    }
    // Returns the channel's whole history after asking the server for news, not just the new
    // lines; a line fetched twice would show up twice.
    std::vector<std::string> Fetch(ChatSystem::ChannelType channel) {
        Await(System<ChatSystem>().UpdateChatHistoryAsync(channel));
        std::vector<std::string> lines;
        for (const auto& line : System<ChatSystem>().GetChatHistory(channel)) lines.push_back(line->Message);
        return lines;
    }
    using Lines = std::vector<std::string>;
};

TEST_F(ChatTest, LinesComeOnceAndTheServerTellsWhoSpoke) {
    Await(System<ChatSystem>().UpdateBlacklistAsync());
    Say(3, kJapanese, "one");
    Say(4, kInternational, "elsewhere");
    EXPECT_EQ(Fetch(JP), Lines{"one"});
    Say(3, kJapanese, "two");
    EXPECT_EQ(Fetch(JP), (Lines{"one", "two"}));
    EXPECT_EQ(Fetch(JP), (Lines{"one", "two"}));

    // Changed on the client only. The line that comes back must carry the name and stage that the
    // server knows.
    User().UserName = "Somebody else", User().SetGameStage(150);
    EXPECT_TRUE(Await(System<ChatSystem>().SendMessageAsync(JP, "<b>three")));
    const ChatDataModel& own = *System<ChatSystem>().GetChatHistory(JP).back();
    EXPECT_TRUE(own.IsSelf());
    EXPECT_NE(own.UserName, "Somebody else");
    EXPECT_EQ(own.GameStage, ChatUnLockLv) << "stages that were won";
    // Markup in a message is shown as typed and doesn't format the text.
    EXPECT_EQ(own.GetFormattedMessage(), PlainText("<b>three"));
    // The player is in no guild, so sending there must fail.
    EXPECT_FALSE(Await(System<ChatSystem>().SendMessageAsync(Guild, "is anybody there?")));
}

TEST_F(ChatTest, WhoeverIsHiddenIsHeardAgainLater) {
    Say(3, kChinese, "from three");
    Say(4, kChinese, "from four");
    Fetch(TW);
    // A copy, because the history it comes from changes with the blocking below.
    auto speaker = *System<ChatSystem>().GetChatHistory(TW).front();
    BlockListDataModel three{speaker.UserId, speaker.ServerId, speaker.UserName};
    // Blocking somebody twice succeeds both times but leaves a single entry.
    for (int times : {1, 2}) EXPECT_TRUE(Await(System<ChatSystem>().BlockUserAsync(three))) << times;
    EXPECT_EQ(System<ChatSystem>().BlockList().size(), 1u);
    Say(3, kChinese, "unheard");
    EXPECT_EQ(Fetch(TW), Lines{"from four"});
    EXPECT_TRUE(Await(System<ChatSystem>().UnBlockUserAsync(three)));
    // Nothing is lost by blocking: the old line returns to its place, and so does the one said in
    // the meantime.
    EXPECT_EQ(Fetch(TW), (Lines{"from three", "from four", "unheard"}));
}

TEST_F(ChatTest, AnotherGuildsLinesStayThere) {
    int64_t id = User().Id;
    auto found = [&](size_t master, const char* name) {
        int guild = 0;
        Meanwhile([&](World& world) {
            guild = Guilds(world).Found(world.Neighbours()[master], name, {})._SequenceId;
        });
        Say(master, kGuildChannel, name);
        return guild;
    };
    int first = found(1, "first"), second = found(2, "second");
    Meanwhile([&](World& world) { Guilds(world).Join(id, first); });
    // The server made the player a member behind the client's back, so the client is told by hand.
    User().GuildSequenceId = first;
    EXPECT_THAT(Fetch(Guild), testing::Contains("first"));
    const ChatDataModel& news = *System<ChatSystem>().GetChatHistory(Guild).back();
    EXPECT_EQ(news.MessageType, ChatMessageType::System);

    auto late = System<ChatSystem>().UpdateChatHistoryAsync(Guild);
    // The guild changes while the answer for the first one is still on its way. That answer must
    // not end up in the history of the second.
    User().GuildSequenceId = second;
    Await(late);
    EXPECT_TRUE(System<ChatSystem>().GetChatHistory(Guild).empty());
}

TEST_F(ChatTest, ASilentChannelKeepsNoOtherWaiting) {
    Say(3, kInternational, "hello");
    // Leaves a request for lines without any answer. The channel tapped afterwards must still get
    // its own within the 2 seconds.
    server.SetFault({.purpose = int(ChatPacket::NetSysEvt::TalkGetMessageList), .silent = true});
    Open<ChatPop>();
    Do("wait 0.1\n tap Pop_Chat/2704\n wait 2");
    EXPECT_THAT(VisibleTree("chatHistoryScrollRect"), testing::HasSubstr("hello"));
}

TEST_F(ChatTest, ReadersStayWhereTheyAreAndWritersLoseNothing) {
    for (int i = 1; i <= 30; ++i) Say(3, kInternational, "line " + std::to_string(i));
    // At stage 60 the input field shows only a placeholder, at 61 the same player can write.
    User().SetGameStage(60);
    Open<ChatPop>();
    Do("tap Pop_Chat/2704\n wait \"line 30\"\n expect placeholder 2458\n tap frame/close");
    User().SetGameStage(61);
    Open<ChatPop>();
    // Scrolls back until the newest line has left the view; only then can the test tell whether
    // the list jumps.
    Do("tap Pop_Chat/2704\n wait \"line 30\"\n drag chatHistoryScrollRect 0,-900 0.3\n wait gone \"line "
       "30\"\n wait 1.5");
    Say(3, kInternational, "line 31");
    Fetch(Intl);
    // Time enough for the panel to take in the new line, which must not pull the reader down to
    // it.
    Do("wait 6");
    EXPECT_THAT(VisibleTree("chatHistoryScrollRect"), testing::Not(testing::HasSubstr("line 31")));

    // While a line is on its way the next is typed, and nothing is sent twice.
    server.SetFault({.purpose = int(ChatPacket::NetSysEvt::TalkSendMessage), .delay = 500});
    // The first line needs 500 milliseconds to be sent, and the second return comes within that
    // time. The second text must stay in the field and not be sent.
    Do("tap inputField\n type Hello\n key return\n tap inputField\n type \", again\"\n key return\n wait "
       "\"Hello\"");
    Do("expect inputField/textComponent \", again\"\n wait 1");
    auto lines = Fetch(Intl);
    // Counted on the server's lines: the second return must not have sent the first text again.
    EXPECT_EQ(std::ranges::count(lines, "Hello"), 1);
    EXPECT_EQ(lines.back(), "Hello");

    // The server's troubles are no business of who reads.
    server.SetFault(
        {.purpose = int(ChatPacket::NetSysEvt::TalkGetMessageList), .errorCode = 90003, .times = 9});
    // The panel goes on asking for lines during these seconds and gets refusals, none of which may
    // reach the player as an error.
    Do("wait 6");
    EXPECT_TRUE(application->Errors.empty());
}
