#include "shell/PacketPanels.h"
#include "tests/app/PanelsFixture.h"

// Gives up early.
class HastyPacket : public PacketBase {
public:
    Task<bool> Ask(int& answers) {
        return SendAsync(CommonClientPacket::NetSysEvt::GetSysTicks, ZVR_GetSysTicks{},
                         PacketCallback<ZVRR_GetSysTicks>(
                             [&](int errorCode, const auto& answer) { answers += errorCode == 0 && answer; }),
                         {.timeOut = 200});
    }
};

class PacketPanelsTest : public PanelsTest {
protected:
    void SetUp() override {
        PanelsTest::SetUp();
        KivoClientSocketController::Current()->SendPacketTimeOut.Add([](const PacketDataEventArgs& e) {
            Panels().OpenPopAsync<PacketErrorUIPop>([e](PacketErrorUIPop& pop) {
                pop.ReceiveMessage({"SetPacketData", e});
            });
        });
    }
};

TEST_F(PacketPanelsTest, OneTrySeesToEveryRequestWithoutAnAnswer) {
    server.SetFault({.silent = true, .times = 2});
    int answers = 0;
    auto first = HastyPacket().Ask(answers), second = HastyPacket().Ask(answers);
    Do("wait _retryButton\n wait 0.5\n tap _retryButton\n wait gone Pop_PacketError");
    EXPECT_TRUE(Await(first));
    EXPECT_TRUE(Await(second));
    EXPECT_EQ(answers, 2);
}
