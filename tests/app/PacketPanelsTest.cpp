/*
 * Tries what the player sees when the server stays silent. A request that runs out of time raises
 * SendPacketTimeOut, which hands it to the error window, and the window's retry button sends it
 * again. The tests set faults on the server first, then send requests and tap that button, and
 * count the answers that got through to the callbacks.
 */
#include "shell/PacketPanels.h"
#include "shell/QuitAfter.h"
#include "tests/app/PanelsFixture.h"

// Gives up early.
class HastyPacket : public PacketBase {
public:
    // Adds 1 for an answer without an error and 0 for a failure. The counter is held by reference,
    // so it has to outlive the request.
    Task<bool> Ask(int& answers) {
        return SendAsync(CommonClientPacket::NetSysEvt::GetSysTicks, ZVR_GetSysTicks{},
                         PacketCallback<ZVRR_GetSysTicks>(
                             [&](int errorCode, const auto& answer) { answers += errorCode == 0 && answer; }),
                         {.timeOut = 200});
    }
    // The same request by way of AskAsync, for the test in which a later answer settles an earlier
    // request.
    Task<bool> AskForTime(int& answers) {
        return AskAsync(CommonClientPacket::NetSysEvt::GetSysTicks, ZVR_GetSysTicks{},
                        PacketCallback<ZVRR_GetSysTicks>(
                            [&](int errorCode, const auto& answer) { answers += errorCode == 0 && answer; }),
                        {.timeOut = 200});
    }
};

class PacketPanelsTest : public PanelsTest {
protected:
    void SetUp() override {
        // Has to come first, since the connection that is used below must exist by then.
        PanelsTest::SetUp();
        auto& overlays = SceneObject::Create("overlays");
        overlays.Add<UICanvas>();
        auto pop = Await(ZVAddressable::InstantiateAsync("Pop_PacketError", {}, overlays));
        pop->SetActive(false);
        KivoClientSocketController::Current()->SendPacketTimeOut.Add(
            [pop](const RequestInfo& request) { pop->Get<PacketErrorUIPop>()->Ask(request); });
    }
};

TEST_F(PacketPanelsTest, OneTrySeesToEveryRequestWithoutAnAnswer) {
    // Swallows exactly the first two requests, so the repeated ones get through. A single tap must
    // send both again.
    server.SetFault({.silent = true, .times = 2});
    int answers = 0;
    auto first = HastyPacket().Ask(answers), second = HastyPacket().Ask(answers);
    Do("wait _retryButton\n wait 0.5\n tap _retryButton\n wait gone Pop_PacketError");
    EXPECT_TRUE(Await(first));
    EXPECT_TRUE(Await(second));
    EXPECT_EQ(answers, 2);
}

TEST_F(PacketPanelsTest, AfterThreeTriesOnlyTheStartPageIsLeft) {
    server.SetFault({.silent = true});
    server.SetFault({.purpose = 21403, .errorCode = 91001, .times = 3});
    int answers = 0;
    HastyPacket().Ask(answers);
    // Each tap is a try that fails again. After the third the button is gone and only the restart
    // text is left.
    Do("tap _retryButton\n tap _retryButton\n tap _retryButton\n wait _restartText\n wait gone _retryButton");
    EXPECT_TRUE(application->Loading);
    // Ends the session first and then drops the open requests. That takes back the loading state
    // and shuts the window, without running the callback.
    application->OnSessionEnd();
    KivoClientSocketController::Current()->ForgetRequests();
    EXPECT_FALSE(application->Loading);
    Do("wait gone Pop_PacketError");
    EXPECT_EQ(answers, 0) << "nobody is there to hear of it";
}

// The day turns, for one, and its pages ask the same again.
TEST_F(PacketPanelsTest, WhatALaterAnswerHasSettledIsNotSentAgain) {
    // The delay of 2000 is far longer than the timeOut of 200, so the window comes up although the
    // server is going to answer.
    server.SetFault({.purpose = 21404, .delay = 2000});  // it doesn't know of the first one yet
    int answers = 0;
    HastyPacket().AskForTime(answers);
    Do("wait _retryButton\n wait 0.5");
    EXPECT_TRUE(Await(HastyPacket().AskForTime(answers)));
    // Both callers have their answer now, though the window still stands there with the first
    // request.
    EXPECT_EQ(answers, 2);
    Do("tap _retryButton\n wait gone Pop_PacketError\n wait 1");
    server.SetFault({.purpose = 21404, .silent = true});
    // A request that is lost after all this must still bring up the window and be repeated by its
    // button.
    auto lost = HastyPacket().AskForTime(answers);
    Do("tap _retryButton\n wait gone Pop_PacketError");
    EXPECT_TRUE(Await(lost));
}

// Of two panels that send something before the window closes, only one gets its answer.
TEST_F(PacketPanelsTest, WhoeverBeginsAnewDoesNotLeaveTheGame) {
    int answers = 0;
    auto closes = [&](bool beginsAnew) {
        server.SetFault({.purpose = 21404, .silent = true});
        auto lost = HastyPacket().Ask(answers);
        // Asks to quit while the request is still without an answer. Whether the game really
        // closes is read at the end of the round.
        EXPECT_FALSE(QuitAfter(NextFrameTask()));
        Do("wait _retryButton\n wait 0.5");
        // Kept because beginning anew clears the key, and the next round needs a valid one.
        std::string session = User().SessionKey;
        if (beginsAnew) {
            application->OnSessionEnd();
            KivoClientSocketController::Current()->ForgetRequests();
            User().SessionKey.clear();
        } else {
            Do("tap _retryButton");
        }
        Do("wait gone Pop_PacketError\n wait 0.1");
        User().SessionKey = session;
        return UIScreen::CloseRequested();
    };
    EXPECT_TRUE(closes(false));
    EXPECT_FALSE(closes(true));
}
