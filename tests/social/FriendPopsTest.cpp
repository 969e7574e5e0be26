/*
 * Plays through the friends' popups with short scripts of taps, waits and expected texts, against
 * a test server that holds ten neighbours. The fixture adds the neighbours and the stage rewards;
 * the tests then open a popup or set up a single widget, run a script with Do, and check the
 * screen or the lists kept by SocialSystem. SetFault makes the server answer a chosen request late
 * or with an error, so it has to come before the step that sends that request. Popups and tests
 * look at the same SocialSystem, which is why a list changed by a tap can be counted afterwards.
 */
#include "engine/ui/Screen.h"
#include "server/Friendships.h"
#include "shell/RedDotSystem.h"
#include "social/friends/FriendListPops.h"
#include "social/friends/SocialPop.h"
#include "social/friends/SocialSystem.h"
#include "social/friends/StagePointRewardPop.h"
#include "tests/app/PanelsFixture.h"

// Ten neighbours: five friends and two who ask.
class FriendPopsTest : public PanelsTest {
protected:
    // Rewards 1 to 29 need as many points as their number, while 30 to 40 need 30000 to 40000, far
    // beyond the 75 points the five friends have together. Number 2 gives item 901, which arrives
    // as a monster; the others give one piece of 401 each.
    void FillMore() override {
        FillNeighbours(10);
        for (int id = 1; id <= 40; ++id)
            Fill("friendstagereward", {"StagePoint", "ListId", "ItemId1", "Quantity1"},
                 {{id < 30 ? id : 1000 * id, id, id == 2 ? 901 : 401, 1}});
    }
};

// The friend counter goes from 5 to 6 with the one request accepted, stays there when btnAllNo
// refuses the rest, and is back at 5 after the deletion.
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
    )");
    // The popup is closed before the answer comes.
    server.SetFault({.purpose = int(FriendPacket::NetSysEvt::FriendDelete), .delay = 300});
    // Cell 2 is tapped twice and so is unmarked again, which leaves cell 0 alone and makes the
    // text 575(1).
    Do(R"(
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

// Once the first request is refused, the second one moves up to cell 0, right under the finger.
// The half second at the end gives a mistaken second refusal time to be answered; without it the
// count could be read too early.
TEST_F(FriendPopsTest, ASecondQuickTapRefusesNobodyElse) {
    Open<SocialPop>();
    Do(R"(
        wait gone WaitPanel
        tap Pop_Social/568
        wait PlayerList/ScrollCell_1
        tap PlayerList/ScrollCell_0/CheckSet/closer 2
        wait gone PlayerList/ScrollCell_1
        wait 0.5
    )");
    EXPECT_EQ(System<SocialSystem>().WaitCheckList.size(), 1u);
}

TEST_F(FriendPopsTest, StrangersAreAskedOnce) {
    Open<SocialPop>();
    Do("wait gone WaitPanel\n tap AddFriendBtn\n wait Pop_AddFriend");
    // A reference, so the size checked at the end is that of the live list: 10 neighbours less 5
    // friends and 2 who ask are 3, and asking one leaves 2.
    auto& strangers = System<SocialSystem>().RecommandList;
    ASSERT_EQ(strangers.size(), 3u);
    // Copied as text now, because the stranger leaves the list once asked.
    std::string id = std::to_string(strangers[1]->UserId);
    Do("tap PlayerID\n type " + id + R"(
        key return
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

// Requests of the friends' list are still under way when the player goes on.
TEST_F(FriendPopsTest, ASlowLinkShowsStrangersAndThenFriends) {
    // The strangers come 400 late, so Pop_AddFriend is open before it has anybody to show. A
    // neighbour who is asked accepts at once, hence 6 friends at the end.
    server.SetFault({.purpose = int(FriendPacket::NetSysEvt::GetRecommendList), .delay = 400});
    Open<SocialPop>();
    Do(R"(
        tap AddFriendBtn
        wait Pop_AddFriend
        tap RecommandSlots/AddPlayerSet
        tap Pop_MessageText/_button1
        tap Pop_AddFriend/frame/close
        expect friends/amount 6/30
    )");
}

// As a list on another screen would show them.
TEST_F(FriendPopsTest, RequestsAreAnsweredElsewhereToo) {
    auto& social = System<SocialSystem>();
    Await(social.UpdateMyFriendList(false));
    Await(social.UpdateWaitCheckList(false));
    auto screen = BuildScreen(R"(panel ScrollCell_Check
    panel PlayerIcon class=Slot_HeadIcon _avatarImage=avatar _frameImage=frame
        image avatar
        image frame
    text PlayerName
    text IslandName
    button Btn_Yes click=YesFunction
    button Btn_No click=NoFunction)",
                              "test", "test");
    size_t friends = social.MyFriendList.size(), others = social.WaitCheckList.size();
    auto& cell = *SceneObject::Clone(screen->Object()).Get<ScrollCell_Check>();
    for (const char* answer : {"Btn_Yes", "Btn_No"}) {
        // Index 0 is read anew in each round: the request just answered has left the list and the
        // next one has taken its place. Yes adds a friend, No doesn't, and both take a request
        // away.
        cell.SetCheckData(social.WaitCheckList.at(0));
        cell.Holder().FindNamed(answer)->Get<UIButton>()->onClick();
        Do("wait 0.2");
    }
    EXPECT_EQ(social.MyFriendList.size(), friends + 1);
    EXPECT_EQ(social.WaitCheckList.size(), others - 2);
}

// Whoever is quick looks at lists that are about to come anew.
TEST_F(FriendPopsTest, ListsFollowWhatComesWhileTheyAreOpen) {
    auto& social = System<SocialSystem>();
    Await(social.UpdateMyFriendList(false));
    // The friendship ends on the server alone, so the client still holds five friends when the
    // popup opens. The id is copied as the lambda is made.
    Meanwhile([gone = social.MyFriendList[0]->UserId](World& world) {
        EndFriendship(world, world.PlayerOf(User().Id), world.PlayerOf(gone));
    });
    // The delay leaves time to mark cells 0 and 1 in the old list. When the new list comes, the
    // friend who is gone drops out of the marked ones, 575(2) becomes 575(1), and the one still
    // marked has moved up to cell 0.
    server.SetFault({.purpose = int(FriendPacket::NetSysEvt::GetFriendList), .delay = 300});
    Open<SocialPop>();
    Do(R"(
        tap DelFriendBtn
        tap DelFriendList/ScrollCell_0
        tap DelFriendList/ScrollCell_1
        expect DelText 575(2)
        wait gone WaitPanel
        expect DelText 575(1)
        expect Pop_FriendDelMode/FriendCount 4/30
        wait DelFriendList/ScrollCell_0/SelMask
        tap btnDel
        tap Pop_MessageText/_button1
        expect Pop_FriendDelMode/FriendCount 3/30
        tap Pop_FriendDelMode/frame/close
        tap Pop_Social/frame/close
    )");
    server.SetFault({.purpose = int(FriendPacket::NetSysEvt::GetWaitList), .delay = 300});
    // Emptied by hand so that the popup starts with NOList and has to fill itself when the delayed
    // answer brings both requests.
    social.WaitCheckList.clear();
    Open<SocialPop>();
    Do(R"(
        tap Pop_Social/568
        wait NOList
        tap PlayerList/ScrollCell_0/btnOK
        wait Pop_MessageText/953
        tap Pop_MessageText/_button1
        wait gone PlayerList/ScrollCell_1
    )");
}

// Two groups, of which the second is short: 25 rewards and 4 more are reached.
TEST_F(FriendPopsTest, StageRewardsAreClaimedOneByOneOrByTheGroup) {
    Await(System<SocialSystem>().UpdateStagePointRewardList({}, false));
    EXPECT_TRUE(System<RedDotSystem>().GetRedDot(Enum_RedDotType::StageReward));
    Open<StagePointRewardPop>();
    // The first claim is refused and leaves the reward unclaimed; the second tap on the same
    // button has to go through.
    server.SetFault({.purpose = 21318, .errorCode = 301});
    Do(R"(
        expect sum/amount 75
        tap ScrollCell_0/btnGet
        wait 0.3
        tap ScrollCell_0/btnGet
        tap Pop_MessageGetItem/9903
        wait ScrollCell_0/FinishMask
        wait gone PageToggles#3
    )");
    auto list =
        Panels().GetSceneUI<StagePointRewardPop>()->Holder().FindNamed("SlotList")->Get<RecycleScrollRect>();
    // Brings cell 11 into view, as the script can't tap a cell that isn't shown.
    list->ScrollToCell(10);
    // The mask on cell 11 has to appear even though the list of claimed rewards is answered with
    // an error.
    server.SetFault({.purpose = int(FriendPacket::NetSysEvt::GetAlreadyGetRewardList), .errorCode = 301});
    Do("wait 0.1\n tap ScrollCell_11/btnGet\n tap Pop_MessageGetItem/9903\n wait ScrollCell_11/FinishMask");
    // Without room for the monster of reward 2 the whole group is held back with message 863. The
    // size is put back before the next try.
    int room = std::exchange(User().MonsterBagSize, 0);
    Do("tap AllGetBtn\n wait Pop_MessageText/863\n tap Pop_MessageText/9903\n wait gone Pop_MessageText");
    User().MonsterBagSize = room;
    // Of the 25 rewards in the first group, cells 0 and 11 are claimed already. The 23 left are
    // one monster and 22 pieces of 401, which are shown as one entry. The page then moves on to
    // reward 26 by itself, and the second group has 26 to 29 to give.
    Do(R"(
        tap AllGetBtn
        expect Pop_MessageGetItem/_itemDatas/count#2 22
        tap Pop_MessageGetItem/9903
        expect ScrollCell_0/ConditionPoint 26
        tap PageToggles
        expect ScrollCell_0/ConditionPoint 1
        tap PageToggles#2
        tap AllGetBtn
        tap Pop_MessageGetItem/9903
        wait ScrollCell_0/FinishMask
    )");
    EXPECT_EQ(User().UserMonsters.Count(), 1u);
    EXPECT_FALSE(System<RedDotSystem>().GetRedDot(Enum_RedDotType::StageReward));
    // Starts at -1 so that a callback that isn't called fails the check as well.
    int errorCode = -1;
    Await(FriendPacket().GetAllStagePointRewards(1, [&](int code, const auto&) { errorCode = code; }));
    EXPECT_EQ(errorCode, 0) << "nothing to claim is no error";
}

TEST_F(FriendPopsTest, AMapShowsFriendsByTheirPictures) {
    SceneObject& place = SceneObject::Clone(Content::Get<ObjectTemplate>("Slot_MapFriend")->Object());
    auto icon = place.GetInChildren<UIImage>();
    auto before = icon->GetSprite();
    place.Get<Slot_MapFriend>()->SetMapFriend("Nobody_Icon");
    Do("wait 0.1");
    // An unknown picture name leaves the old sprite in place, so the same sprite can serve for the
    // comparison below.
    EXPECT_EQ(icon->GetSprite(), before);
    place.Get<Slot_MapFriend>()->SetMapFriend("Home_Guild");
    Do("wait 0.1");
    EXPECT_NE(icon->GetSprite(), before);
}
