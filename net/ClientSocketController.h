// Requests and their answers to one server. Each request has a connection of its own; connecting and sending
// go one at a time, the answers may arrive in any order. On the main thread an answer is paired with its
// request by number and the request's callback runs. When its timer is first, the callback gets 999999, or
// the time-out event is raised with all that is needed to send the request again.
#pragma once

#include "engine/core/Timer.h"
#include "framework/ThreadBehaviour.h"
#include "net/Envelopes.h"
#include "net/SocketClient.h"

// What a request whose answer did not come in time ends with.
inline constexpr int kTimeOutCode = 999999;

// A request that waits for its answer.
struct PendingRequest {
    // Whoever still waits gets a TaskCanceledException: nobody will call back any more.
    ~PendingRequest();

    Timer timer;
    TaskCompletionSource<bool> task;  // completes when the callback has run
    std::function<void(int errorCode, const WireObject& body, PendingRequest&)> callback;
    std::shared_ptr<Zavel::Net::Sockets::SocketClient> connection;
};

struct PacketDataEventArgs {
    RequestInfo SendPacket;
    std::shared_ptr<PendingRequest> Request;
};

namespace Zavel::Net {

class ClientSocketController : public ControllerBase {
public:
    struct SendOptions {
        bool isLoading = true;     // the loading mask shows until the answer
        bool showErrorPop = true;  // an error opens its popup before the callback runs
        bool timeOutEvent = true;  // a time-out raises the event instead of calling back
        int timeOut = 5000;        // milliseconds, from the call to the answer
    };

    ClientSocketController(Ref<ZVBehaviour> behaviour, std::string host, int port);

    // Sends an envelope for a request; a request of that number that still waits is replaced.
    Task<bool> SendAsync(const RequestInfo& sendPacket, std::shared_ptr<PendingRequest> request,
                         SendOptions options);
    // Gives an answer to the request it belongs to; nobody waits for it: nothing happens.
    void TriggerPacketAction(const ReturnData& receivePacket);
    // None of the requests that wait now can time out any more; answers still reach theirs. One that has none
    // after a minute is forgotten.
    void SendTimersDispose();
    // Forgets every request that waits; their answers reach nobody any more.
    void ForgetRequests();

    Event<PacketDataEventArgs> SendPacketTimeOut;
    // A request couldn't be sent. It waits on, and ends by its time-out like one that has no answer.
    Event<RequestInfo> NetworkError;
    Event<ReturnData> ReceivePacketError;

protected:
    void Initialize() override {}
    void Dispose() override;
    // Shows or hides the loading mask.
    virtual void SetLoading(bool loading) = 0;
    // Called on the main thread with every answer.
    virtual void OnReceivePacket(const ReturnData& packet) = 0;

private:
    // Survives the controller, so that connections still under way find it.
    struct Shared;
    void EndByTimeOut(const RequestInfo& packet, const std::shared_ptr<PendingRequest>& request,
                      bool raiseEvent);

    std::shared_ptr<Shared> _shared;
};

}  // namespace Zavel::Net
