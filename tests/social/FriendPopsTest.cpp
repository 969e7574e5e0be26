#include "social/friends/SocialPop.h"
#include "social/friends/SocialSystem.h"
#include "tests/app/PanelsFixture.h"

// Ten neighbours: five friends and two who ask.
class FriendPopsTest : public PanelsTest {
protected:
    void FillMore() override { FillNeighbours(10); }
};

TEST_F(FriendPopsTest, FriendsAreMetGivenGiftsAndPartedWith) {
    Open<SocialPop>();
    Do(R"(
        wait gone WaitPanel
        expect friends/amount 5/30
        tap btnAllGet
        wait GetEffect
        expect sent/amount 5/30
        expect got/amount 5/30

        tap Pop_Social/568
        tap PlayerList/ScrollCell_0/btnOK
        wait Pop_MessageText/953
        tap Pop_MessageText/_button1
        tap btnAllNo
        wait NOList
        tap Pop_PlayerInviteList/frame/close
        expect friends/amount 6/30

        tap DelFriendBtn
        tap DelFriendList/ScrollCell_0
        tap DelFriendList/ScrollCell_2
        tap DelFriendList/ScrollCell_2
        expect DelText 575(1)
        tap btnDel
        tap Pop_MessageText/_button1
        wait DelText
        tap Pop_FriendDelMode/frame/close
        expect friends/amount 5/30
    )");
}

TEST_F(FriendPopsTest, StrangersAreAskedOnce) {
    Open<SocialPop>();
    Do("wait gone WaitPanel\n tap AddFriendBtn\n wait Pop_AddFriend");
    auto& strangers = System<SocialSystem>().RecommandList;
    ASSERT_EQ(strangers.size(), 3u);
    std::string id = std::to_string(strangers[1]->UserId);
    Do("tap PlayerID\n type " + id + R"(
        tap Pop_AddFriend/566
        tap FindPlayer
        tap Pop_MessageText/_button1
        wait gone SearchResult
        tap PlayerID
        type 12345
        tap Pop_AddFriend/566
        wait Pop_MessageText/593
    )");
    EXPECT_EQ(strangers.size(), 2u);
}
