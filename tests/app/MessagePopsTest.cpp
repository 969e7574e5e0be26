/*
 * Drives the message windows as a player would: each test opens one, lets a script tap, press keys
 * and wait, and then looks at the shown texts and at how often a callback ran. The counter starts
 * at 0 for a test and is not reset within it, so an expected count is the total so far. One test
 * works on a window of its own, without the panel manager, to see in which order waiting messages
 * come up.
 */
#include "engine/core/Format.h"
#include "shell/MessagePops.h"
#include "tests/app/PanelsFixture.h"

class MessagePopsTest : public PanelsTest {
protected:
    // The action holds the fixture by pointer, so it must not run once the test is over.
    Action0 Count() {
        return [this] { ++calls; };
    }
    int calls = 0;
};

TEST_F(MessagePopsTest, OnlyAPaymentAsksAndRunsItsCallback) {
    application->DispatchRewardPop("title", "pay?", {}, {}, 1, 30, 30, Count());
    // The text is the last number less the one before it: 30 - 30 gives 0 in one colour, and 31 -
    // 30 below gives 1 in another. Leaving by the close button must not run the callback.
    Do("expect _costNum \"<color=#FF0000>0</color>\"\n tap Pop_DispatchReward/frame/close\n"
       "wait gone Pop_DispatchReward");
    EXPECT_EQ(calls, 0);
    application->DispatchRewardPop("title", "pay?", {}, {}, 1, 30, 31, Count());
    Do("expect _costNum \"<color=#FFDC60>1</color>\"\n tap Pop_DispatchReward/9903\n"
       "wait gone Pop_DispatchReward");
    EXPECT_EQ(calls, 1);
    // With zeros for the last three numbers there is no close button, and 9903 merely shuts the
    // window: the count stays at 1.
    application->DispatchRewardPop("title", "received", {101, 201}, {1'500'000, 3}, 0, 0, 0, Count());
    Do("wait gone Pop_DispatchReward/frame/close\n wait _itemDatas/1500000\n"
       "tap Pop_DispatchReward/9903\n wait gone Pop_DispatchReward");
    EXPECT_EQ(calls, 1);
}

TEST_F(MessagePopsTest, AnAnswerMayBeOutOfReach) {
    application->OpenMessageText2Pop("content", "title", "no", "yes", false, Count(), Count(), {}, true,
                                     false);
    Do("wait Pop_MessageText/yes");
    EXPECT_NE(VisibleTree("Pop_MessageText").find("_button2 (disabled)"), std::string::npos);
    Do("tap Pop_MessageText/no\n wait gone Pop_MessageText");
    application->OpenMessageText1Pop("content", "title", "yes", true, Count(), {}, false);
    Do("wait Pop_MessageText/yes");
    EXPECT_NE(VisibleTree("Pop_MessageText").find("_button1 (disabled)"), std::string::npos);
    // The one call comes from the tap on "no"; the second window is only looked at.
    EXPECT_EQ(calls, 1);
}

TEST_F(MessagePopsTest, EscapeLeadsBackAndDeclinesOnlyWhereThatChangesNothing) {
    // Stands beneath the windows that follow. Each escape may shut just the top one, or the last
    // script of this test would wait in vain for this panel.
    Await(Panels().OpenPanelAsync("Pop_OccupationCounter"));
    application->OpenOKCancelPop("content", "title", "yes", Count());
    Do("wait Pop_OKCancelMsg\n key escape\n wait gone Pop_OKCancelMsg");
    application->OpenMessageText2Pop("content", "title", "no", "yes", false, {}, Count());
    Do("wait Pop_MessageText\n key escape\n wait gone Pop_MessageText");
    application->OpenMessageText1Pop("content", "title", "expel", true, Count());
    Do("wait Pop_MessageText\n key escape\n wait gone Pop_MessageText");
    EXPECT_EQ(calls, 0);
    // Here the first button, "lose", has the callback, so escape must do nothing. If it shut the
    // window within the 0.3, the tap on "keep" would find no button.
    application->OpenMessageText2Pop("content", "title", "lose", "keep", false, Count(), {});
    Do("wait Pop_MessageText\n key escape\n wait 0.3\n tap Pop_MessageText/keep\n"
       "wait gone Pop_MessageText");
    EXPECT_EQ(calls, 0);
    Do("wait Pop_OccupationCounter\n key escape\n wait gone Pop_OccupationCounter");
}

TEST_F(MessagePopsTest, WhatIsNoTextStaysAsItIs) {
    auto pop = Open<MessageUIPop>();
    pop->ReceiveMessage({"title", "content"});
    // An empty value leaves the old title in place, while the content is replaced.
    pop->ReceiveMessage({Value(), "other"});
    Do("expect Pop_MessageUI/title title\n expect Pop_MessageUI/_contentText other\n"
       "tap Pop_MessageUI/frame/close\n wait gone Pop_MessageUI");
}

TEST_F(MessagePopsTest, APriceStandsBesideWhatThePlayerHas) {
    application->OpenitemComsumeUIPop("content", "title", "30", "31", Count());
    Do("expect _Comsume_Gem_Count_Text 30\n expect _User_Gem_Count_Text 31\n tap Pop_ItemComsume/9903\n"
       "wait gone Pop_ItemComsume");
    EXPECT_EQ(calls, 1);
}

// These don't pass through the UI manager.
TEST_F(MessagePopsTest, TheApplicationsOwnMessagesFollowOneAnother) {
    Ref<SceneObject> canvas = &SceneObject::Clone(Panels().CanvasClone());
    canvas->SetActive(true);
    auto object = Await(ZVAddressable::InstantiateAsync("Pop_MessageText", {}, canvas));
    object->SetActive(false);
    auto pop = object->Get<MessageTextPop>();
    std::string answers;
    auto ask = [&](const std::string& what, Action0 then = {}) {
        pop->Show({.content = what,
                   .button1 = "ok",
                   .button1Callback =
                       [&answers, what, then] {
                           // The text and the follow-up are copied, because ask has long returned
                           // when the button is tapped.
                           answers += what + " ";
                           if (then) then();
                       },
                   .local = true});
    };
    // "pay" is shown at once and "later" has to wait. What is asked from within an answer goes
    // ahead of what already waits, hence the order pay, really, later.
    ask("pay", [&] { ask("really"); });
    ask("later");
    for (const char* what : {"pay", "really", "later"})
        Do(Format("expect _contentText {0}\n tap Pop_MessageText/ok", what));
    EXPECT_EQ(answers, "pay really later ");
    EXPECT_FALSE(object->IsActive());
}

TEST_F(MessagePopsTest, RequestsThatFailTogetherAreToldOnce) {
    // The qualified call goes past any override. Four errors hold two different codes, so two taps
    // are enough to empty the window.
    for (int code : {90002, 90002, 90003, 90002}) application->GameApplication::ShowPacketError(code);
    for (const char* code : {"90002", "90003"})
        Do(Format("expect _errorText ErrorCode:{0}\n tap Pop_MessageError/9903", code));
    Do("wait gone Pop_MessageError");
    // A code is only held back while the window still has it to tell; once that is gone, the same
    // code is shown anew.
    application->GameApplication::ShowPacketError(90002);
    Do("expect _errorText ErrorCode:90002");
}

TEST_F(MessagePopsTest, TheGainIsToldBeforeWhatFollows) {
    application->OpenMessageStrengthenPop("content", {}, "title", [this] {
        ++calls;
        // Looks from inside the callback, when the manager must already have let go of the window.
        // The count of 1 below proves that this check ran at all.
        EXPECT_FALSE(Panels().GetSceneUI<MessageStrengthenPop>());
    });
    Do("tap Pop_MessageStrengthen/9903\n wait gone Pop_MessageStrengthen");
    EXPECT_EQ(calls, 1);
}
