// Requests and their answers to one server. Each request has a connection of its own; connecting and sending
// go one at a time, the answers may arrive in any order.
//
// A request ends exactly once, and whoever sent it hears how: with its answer, with the code of a failure, or
// with 999999 when its time was up. Instead of that it may ask, through an event, whether to be sent again.
// Only the end of the player's session ends it without a word.
//
// An answer to a question that crosses a deed may be older than that, or know of it before the client has
// heard that it was done: taken, it would bring back what is gone, or count a reward twice. So questions wait
// while something is being done, and are asked anew when something was done meanwhile.
#pragma once

#include "engine/core/Timer.h"
#include "framework/ThreadBehaviour.h"
#include "net/Envelopes.h"
#include "net/SocketClient.h"

// What a request whose answer did not come in time ends with.
inline constexpr int kTimeOutCode = 999999;
// The server says that all went well, but answers something else than was asked for.
inline constexpr int kUselessAnswerCode = 10021;

namespace Zavel::Net {

class ClientSocketController : public ControllerBase {
public:
    struct SendOptions {
        enum Kind {
            Deed,      // changes what the player has
            Question,  // asks for it, such as a list of items; it can be asked again at any time
            Aside      // neither, or it tells only what is new
        };
        Kind kind = Deed;
        bool insists = false;      // a question is asked until it is answered, and nobody hears of failures
        bool isLoading = true;     // the loading mask shows until the request has ended, or fails and insists
        bool showErrorPop = true;  // an error opens its popup before the callback runs
        bool timeOutEvent = true;  // a time-out raises the event instead of ending the request
        int timeOut = 5000;        // milliseconds, from the call to the answer
    };
    // Gets the error code, and the answer's record. With code 0 it is of the class that was asked for.
    using Callback = std::function<void(int errorCode, const WireObject& body)>;

    ClientSocketController(Ref<ZVBehaviour> behaviour, std::string host, int port);
    ~ClientSocketController() override;

    // The task ends after the callback: true when the error code was 0. What the callback raises ends it too.
    Task<bool> SendAsync(const RequestInfo& sendPacket, const WireClass& answer, Callback callback,
                         SendOptions options);
    // Once more, for a request that raised SendPacketTimeOut. False when there is no answer again: then it
    // still waits for what becomes of it.
    Task<bool> SendAgain(int64_t requestNumber);
    // Ends a request, if it hasn't ended yet.
    void End(int64_t requestNumber, int errorCode, const WireObject& body = {});
    // The session is over: nobody hears of its requests any more.
    void ForgetRequests();
    // Whether every request has ended.
    bool IsIdle() const { return _requests.empty(); }

    // Before a request is sent for the first time.
    Event<RequestInfo> Sending;
    Event<RequestInfo> SendPacketTimeOut;
    // A connection ended before its answer. The request waits on, and ends by its time-out.
    Event<RequestInfo> NetworkError;
    Event<ReturnData> ReceivePacketError;

protected:
    void Initialize() override {}
    void Dispose() override;
    // Shows or hides the loading mask.
    virtual void SetLoading(bool loading) = 0;
    // Called on the main thread with every answer that is still waited for, and with its request's number.
    virtual void OnReceivePacket(const ReturnData& packet, int64_t requestNumber) = 0;
    // How long ago it was sent, in milliseconds.
    int64_t Age(int64_t requestNumber) const;

private:
    struct Request;
    // Survives the controller, so that connections still under way find it.
    struct Shared;
    void Begin(Request& request);
    void Connect(Request& request, int timeOut);
    bool IsDoing() const;
    void AskWaiting();
    // After so many milliseconds.
    void AskAnew(const Request& question, int pause);
    void Tell(const Request& request, int errorCode, const WireObject& body);
    void SetTimer(Request& request, int timeOut);
    // The request that waits for this connection, or none: it has ended, or was sent again.
    Request* WaitingFor(const Sockets::SocketClient& client, int64_t requestNumber) const;
    void OnTimeOut(const Sockets::SocketClient& client, int64_t requestNumber);
    void OnConnectionLost(int64_t requestNumber);
    void ShowMask();

    std::map<int64_t, std::unique_ptr<Request>> _requests;  // those that haven't ended, by number
    int64_t _begun = 0, _deeds = 0;                         // how many requests were, and deeds among them
    std::shared_ptr<Shared> _shared;
};

}  // namespace Zavel::Net
