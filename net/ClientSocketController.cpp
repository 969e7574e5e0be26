#include "net/ClientSocketController.h"

#include <condition_variable>
#include <mutex>
#include <unordered_map>

#include "engine/core/Log.h"
#include "net/wire/Frame.h"

namespace Zavel::Net {

using Sockets::SocketClient;

struct ClientSocketController::Shared {
    std::string host;
    int port = 0;

    // Requests by number. The lock is never held while anything else runs.
    std::mutex lock;
    std::unordered_map<int64_t, std::shared_ptr<PendingRequest>> pending;

    // Connecting and sending go one at a time, in the order the requests were made.
    std::mutex gate;
    std::condition_variable turn;
    int64_t drawn = 0, served = 0;

    // Where workers hand their results over; none once the controller has gone.
    std::mutex handOver;
    SocketThreadBehaviour* dispatcher = nullptr;
    ClientSocketController* controller = nullptr;  // main thread only

    // Removes and gives the request of that number; with `only`, none but that very request.
    std::shared_ptr<PendingRequest> Take(int64_t number, const PendingRequest* only = nullptr) {
        std::lock_guard guard(lock);
        auto it = pending.find(number);
        if (it == pending.end() || (only && it->second.get() != only)) return nullptr;
        return pending.extract(it).mapped();
    }
    bool Waits(int64_t number, const std::shared_ptr<PendingRequest>& request) {
        std::lock_guard guard(lock);
        auto it = pending.find(number);
        return it != pending.end() && it->second == request;
    }

    void PostToMain(std::function<void(ClientSocketController&)> action) {
        std::lock_guard guard(handOver);
        if (!dispatcher) return;
        dispatcher->SendMainThread([self = controller, action = std::move(action)] { action(*self); });
    }

    // True when the request is on its way. The next one's turn comes in any case.
    bool Send(const RequestInfo& packet, const std::shared_ptr<PendingRequest>& request, SocketClient& client,
              int64_t ticket) {
        std::unique_lock myTurn(gate);
        turn.wait(myTurn, [&] { return served == ticket; });
        myTurn.unlock();
        bool sent = false;
        try {
            sent =
                Waits(packet._RequestNumber, request) && client.Connect() && client.Send(MakeFrame(packet));
        } catch (const std::exception& e) {
            LogError(std::string("request not sent: ") + e.what());
        }
        myTurn.lock();
        ++served;
        turn.notify_all();
        return sent;
    }

    void Receive(SocketClient& client) {
        FrameReader frame;
        bool complete = false;
        client.Receive([&](std::string_view data) { return !(complete = frame.Add(data)); });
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
    _shared->dispatcher = &SocketThreadBehaviour::Create("SocketThreadService");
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
    request->connection = client;
    {
        std::lock_guard guard(shared->lock);
        shared->pending[packet._RequestNumber] = request;
    }
    request->timer = Timer(options.timeOut, [shared, packet, waiting = std::weak_ptr(request), options] {
        auto request = waiting.lock();
        if (!request || !shared->Take(packet._RequestNumber, request.get())) return;
        request->connection->Abort();
        shared->PostToMain([packet, request, options](ClientSocketController& self) {
            self.EndByTimeOut(packet, request, options.timeOutEvent);
        });
    });
    RunOnWorker([shared, packet, request, client, ticket = shared->drawn++] {
        try {
            if (shared->Send(packet, request, *client, ticket)) shared->Receive(*client);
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
    std::lock_guard guard(_shared->lock);
    for (auto& [number, request] : _shared->pending) request->timer.Stop();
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
