#include "net/ClientSocketController.h"

#include <condition_variable>
#include <map>
#include <mutex>
#include <unordered_map>

#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "framework/ZVDebugMsg.h"
#include "net/wire/Frame.h"

PendingRequest::~PendingRequest() {
    if (MainThread::IsCurrent() && task.Completed()) return;
    MainThread::Post([task = task] { task.Fail(TaskCanceledException("nobody will answer any more")); });
}

namespace Zavel::Net {

using Sockets::SocketClient;

static void Note(const char* what, const RequestInfo& packet) {
    ZVDebugMsg::CustomDebugLog(Format(what, packet._RequestNumber, packet._Type3));
}

struct ClientSocketController::Shared {
    std::string host;
    int port = 0;

    // Requests by number. The lock is never held while anything else runs.
    std::mutex lock;
    std::unordered_map<int64_t, std::shared_ptr<PendingRequest>> pending;

    // Connecting and sending go one at a time, in the order the requests were made.
    std::mutex gate;
    std::map<int64_t, std::condition_variable> turns;  // by ticket, so that only the next one wakes
    int64_t drawn = 0, served = 0;

    // Where workers hand their results over; none once the controller has gone.
    std::mutex handOver;
    SocketThreadBehaviour* dispatcher = nullptr;
    ClientSocketController* controller = nullptr;  // main thread only

    std::shared_ptr<PendingRequest> Take(int64_t number) {
        std::lock_guard guard(lock);
        auto request = pending.extract(number);
        return request ? request.mapped() : nullptr;
    }
    // False once a request has its answer, was given up or goes over another connection.
    bool Waits(int64_t number, const SocketClient& client) {
        std::lock_guard guard(lock);
        auto it = pending.find(number);
        return it != pending.end() && it->second->connection.get() == &client;
    }
    // Ends the connection and gives the request that waits on it, if it still does.
    std::shared_ptr<PendingRequest> GiveUp(int64_t number, SocketClient& client) {
        std::lock_guard guard(lock);
        auto it = pending.find(number);
        if (it == pending.end() || it->second->connection.get() != &client) return nullptr;
        client.Abort();
        return pending.extract(it).mapped();
    }

    void PostToMain(std::function<void(ClientSocketController&)> action) {
        std::lock_guard guard(handOver);
        if (!dispatcher) return;
        dispatcher->SendMainThread([self = controller, action = std::move(action)] { action(*self); });
    }

    // True when the request is on its way. The next one's turn comes in any case.
    bool Send(const RequestInfo& packet, SocketClient& client, int64_t ticket) {
        std::unique_lock myTurn(gate);
        turns[ticket].wait(myTurn, [&] { return served == ticket; });
        turns.erase(ticket);
        myTurn.unlock();
        bool sent = false;
        try {
            if (Waits(packet._RequestNumber, client) && client.Connect()) {
                Note("封包傳送，RequestNumber: {0}, Type3: {1}", packet);
                sent = client.Send(MakeFrame(packet));
            }
        } catch (const std::exception& e) {
            LogError(std::string("request not sent: ") + e.what());
        }
        myTurn.lock();
        if (auto next = turns.find(++served); next != turns.end()) next->second.notify_one();
        myTurn.unlock();
        if (sent)
            Note("封包傳送完畢，RequestNumber: {0}, Type3: {1}", packet);
        else if (Waits(packet._RequestNumber, client))
            PostToMain([packet](ClientSocketController& self) { self.NetworkError.Raise(packet); });
        return sent;
    }

    void Receive(SocketClient& client) {
        FrameReader frame;
        bool complete = false;
        client.Receive([&](std::string_view data) {
            ZVDebugMsg::CustomDebugLog("收到封包長度為: " + std::to_string(data.size()));
            return !(complete = frame.Add(data));
        });
        if (!complete) return;
        auto answer = frame.Envelope().As<ReturnData>();
        if (!answer) throw Exception("it holds no answer");
        PostToMain([answer](ClientSocketController& self) { self.OnReceivePacket(*answer); });
    }
};

ClientSocketController::ClientSocketController(Ref<ZVBehaviour> behaviour, std::string host, int port)
    : ControllerBase(std::move(behaviour)), _shared(std::make_shared<Shared>()) {
    _shared->host = std::move(host);
    _shared->port = port;
    _shared->controller = this;
    SocketThreadBehaviour::Create("SocketThreadService");  // goes again when there is one already
    _shared->dispatcher = &SocketThreadBehaviour::Instance();
}

void ClientSocketController::Dispose() {
    ForgetRequests();
    std::lock_guard guard(_shared->handOver);
    _shared->dispatcher = nullptr;
}

Task<bool> ClientSocketController::SendAsync(const RequestInfo& packet,
                                             std::shared_ptr<PendingRequest> request, SendOptions options) {
    if (options.isLoading) SetLoading(true);
    auto shared = _shared;
    auto client = std::make_shared<SocketClient>(shared->host, shared->port);
    std::shared_ptr<PendingRequest> replaced = request;
    {
        std::lock_guard guard(shared->lock);
        request->connection = client;
        replaced.swap(shared->pending[packet._RequestNumber]);
    }
    request->timer = Timer(options.timeOut, [shared, packet, client, options] {
        if (auto request = shared->GiveUp(packet._RequestNumber, *client))
            shared->PostToMain([packet, request = std::move(request), options](ClientSocketController& self) {
                self.EndByTimeOut(packet, request, options.timeOutEvent);
            });
    });
    RunOnWorker([shared, packet, client, ticket = shared->drawn++] {
        try {
            if (shared->Send(packet, *client, ticket)) shared->Receive(*client);
        } catch (const std::exception& e) {
            LogError(std::string("bad answer: ") + e.what());
        }
    });
    return request->task.GetTask();
}

void ClientSocketController::EndByTimeOut(const RequestInfo& packet,
                                          const std::shared_ptr<PendingRequest>& request, bool raiseEvent) {
    if (raiseEvent)
        SendPacketTimeOut.Raise({packet, request});
    else
        request->callback(kTimeOutCode, {}, *request);
}

void ClientSocketController::TriggerPacketAction(const ReturnData& packet) {
    if (auto request = _shared->Take(packet._RequestNumber))
        request->callback(packet._ErrorCode, packet._ReturnObject, *request);
}

void ClientSocketController::SendTimersDispose() {
    constexpr int kForgotten = 60'000;  // milliseconds
    std::lock_guard guard(_shared->lock);
    for (auto& [number, request] : _shared->pending)
        request->timer = Timer(kForgotten, [shared = _shared, number = number, client = request->connection] {
            // What the callback holds belongs to the main thread, so the request ends there.
            if (auto request = shared->GiveUp(number, *client))
                shared->PostToMain([request = std::move(request)](ClientSocketController&) {});
        });
}

void ClientSocketController::ForgetRequests() {
    decltype(_shared->pending) forgotten;
    {
        std::lock_guard guard(_shared->lock);
        forgotten.swap(_shared->pending);
    }
    for (auto& [number, request] : forgotten) {
        request->timer.Stop();
        request->connection->Abort();
    }
}

}  // namespace Zavel::Net
