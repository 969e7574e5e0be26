// The server's clock, and whether it has handled a request whose answer was lost.
#pragma once

#include "net/PacketBase.h"
#include "net/records/Account.h"
#include "net/records/Friend.h"

// Wraps four small requests, each a single call to SendAsync that joins a purpose, a filled-in
// record and a callback typed for the answer. Nothing is awaited or stored here, so the task
// handed back is the base's own. The finished task keeps the default options; the other three go
// out with kind Aside.
class CommonClientPacket : public PacketBase {
public:
    PURPOSES(CommonClientPacket, ClientRecord = 21401, ClientTaskGM = 21402, CheckTransaction = 21403,
             GetSysTicks = 21404)

    Task<bool> SendOpRecord(int operatingId, int processNumber, std::string actionName,
                            PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::ClientRecord,
                         ZVR_ClientOperatingRecord{operatingId, processNumber, std::move(actionName)},
                         std::move(callback), {.kind = Options::Aside});
    }
    Task<bool> SendTaskCompleteGM(int taskId, PacketCallback<ZVRR_ReturnSpace> callback) {
        return SendAsync(NetSysEvt::ClientTaskGM, ZVR_ClientFinishTask{taskId}, std::move(callback));
    }
    // The caller has to have kept the requestNumber of the request it asks about, for this class
    // remembers none.
    Task<bool> SendClientCheckTransaction(int64_t requestNumber,
                                          PacketCallback<ZVRR_ClientCheckTransaction> callback) {
        // No other request here turns off showErrorPop and timeOutEvent.
        return SendAsync(NetSysEvt::CheckTransaction, ZVR_ClientCheckTransaction{requestNumber},
                         std::move(callback),
                         {.kind = Options::Aside, .showErrorPop = false, .timeOutEvent = false});
    }
    Task<bool> SendGetSysTicksAsync(PacketCallback<ZVRR_GetSysTicks> callback) {
        return SendAsync(NetSysEvt::GetSysTicks, ZVR_GetSysTicks{}, std::move(callback),
                         {.kind = Options::Aside});
    }
};
