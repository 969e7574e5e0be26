#include "net/ClientSocketController.h"

#include <condition_variable>
#include <map>
#include <mutex>

#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "framework/ZVDebugMsg.h"
#include "net/wire/Frame.h"

namespace Zavel::Net {

using Sockets::SocketClient;

static void Note(const char* what, const RequestInfo& packet) {
    ZVDebugMsg::CustomDebugLog(Format(what, packet._RequestNumber, packet._Type3));
}

struct ClientSocketController::Request {
    const RequestInfo packet;
    const WireClass& answer;
    const Callback callback;
    const SendOptions options;
    const TaskCompletionSource<bool> task;
    std::optional<TaskCompletionSource<bool>> again;  // while it is sent once more
    std::shared_ptr<SocketClient> connection;         // of the latest try; none while it asks for another
    int64_t sentAt = 0;                               // steady milliseconds
    Timer timer;
};

struct ClientSocketController::Shared {
    std::string host;
    int port = 0;

    // Connecting and sending go one at a time, in the order the requests were made.
    std::mutex gate;
    std::map<int64_t, std::condition_variable> turns;  // by ticket, so that only the next one wakes
    int64_t drawn = 0, served = 0;

    // Where workers hand their results over; none once the controller has gone.
    std::mutex handOver;
    SocketThreadBehaviour* dispatcher = nullptr;
    ClientSocketController* controller = nullptr;  // main thread only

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
            if (client.Connect()) {
                Note("封包傳送，RequestNumber: {0}, Type3: {1}", packet);
                sent = client.Send(MakeFrame(packet));
            }
        } catch (const std::exception& e) {
            LogError(std::string("request not sent: ") + e.what());
        }
        myTurn.lock();
        if (auto next = turns.find(++served); next != turns.end()) next->second.notify_one();
        if (sent) Note("封包傳送完畢，RequestNumber: {0}, Type3: {1}", packet);
        return sent;
    }

    // None when the connection ends before the answer does.
    std::shared_ptr<ReturnData> Receive(SocketClient& client) {
        FrameReader frame;
        bool complete = false;
        client.Receive([&](std::string_view data) {
            ZVDebugMsg::CustomDebugLog("收到封包長度為: " + std::to_string(data.size()));
            return !(complete = frame.Add(data));
        });
        if (!complete) return nullptr;
        auto answer = frame.Envelope().As<ReturnData>();
        if (!answer) throw Exception("it holds no answer");
        return answer;
    }

    void Exchange(const RequestInfo& packet, std::shared_ptr<SocketClient> client, int64_t ticket) {
        std::shared_ptr<ReturnData> answer;
        try {
            if (Send(packet, *client, ticket)) answer = Receive(*client);
        } catch (const std::exception& e) {
            LogError(std::string("bad answer: ") + e.what());
        }
        PostToMain([answer, client, number = packet._RequestNumber](ClientSocketController& self) {
            if (!self.WaitingFor(*client, number)) return;
            answer ? self.OnReceivePacket(*answer, number) : self.OnConnectionLost(number);
        });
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

ClientSocketController::~ClientSocketController() = default;

void ClientSocketController::Dispose() {
    ForgetRequests();
    std::lock_guard guard(_shared->handOver);
    _shared->dispatcher = nullptr;
}

// ---------------------------------------------------------------- sending

Task<bool> ClientSocketController::SendAsync(const RequestInfo& packet, const WireClass& answer,
                                             Callback callback, SendOptions options) {
    Sending.Raise(RequestInfo(packet));
    auto& request = _requests[packet._RequestNumber];
    request.reset(new Request{packet, answer, std::move(callback), options});
    Connect(*request, options.timeOut);
    ShowMask();
    return request->task.GetTask();
}

Task<bool> ClientSocketController::SendAgain(int64_t requestNumber) {
    constexpr int kTimeOut = 5000;
    Request& request = *_requests.at(requestNumber);
    request.again.emplace();
    Connect(request, kTimeOut);
    return request.again->GetTask();
}

void ClientSocketController::Connect(Request& request, int timeOut) {
    request.connection = std::make_shared<SocketClient>(_shared->host, _shared->port);
    request.sentAt = Clock::Milliseconds();
    SetTimer(request, timeOut);
    RunOnWorker([shared = _shared, packet = request.packet, client = request.connection,
                 ticket = _shared->drawn++] { shared->Exchange(packet, client, ticket); });
}

void ClientSocketController::SetTimer(Request& request, int timeOut) {
    request.timer = Timer(
        timeOut, [shared = _shared, client = request.connection, number = request.packet._RequestNumber] {
            client->Abort();
            shared->PostToMain([=](ClientSocketController& self) { self.OnTimeOut(*client, number); });
        });
}

// ---------------------------------------------------------------- what becomes of it

ClientSocketController::Request* ClientSocketController::WaitingFor(const SocketClient& client,
                                                                    int64_t requestNumber) const {
    auto it = _requests.find(requestNumber);
    bool waits = it != _requests.end() && it->second->connection.get() == &client;
    return waits ? it->second.get() : nullptr;
}

void ClientSocketController::OnTimeOut(const SocketClient& client, int64_t requestNumber) {
    Request* request = WaitingFor(client, requestNumber);
    if (!request) return;
    request->connection = nullptr;
    if (auto again = std::exchange(request->again, {}))
        again->SetResult(false);
    else if (request->options.timeOutEvent)
        SendPacketTimeOut.Raise(RequestInfo(request->packet));
    else
        End(requestNumber, kTimeOutCode);
}

// No answer can come any more, so a request that may take long needn't.
void ClientSocketController::OnConnectionLost(int64_t requestNumber) {
    constexpr int kLongest = 5000;  // milliseconds
    Request& request = *_requests.at(requestNumber);
    if (request.options.timeOut > kLongest) SetTimer(request, kLongest);
    NetworkError.Raise(RequestInfo(request.packet));
}

void ClientSocketController::End(int64_t requestNumber, int errorCode, const WireObject& body) {
    auto it = _requests.find(requestNumber);
    if (it == _requests.end()) return;
    auto request = std::move(it->second);
    _requests.erase(it);
    request->timer.Stop();
    ShowMask();
    if (errorCode == 0 && body.Class() != &request->answer) errorCode = kUselessAnswerCode;
    try {
        request->callback(errorCode, body);
        request->task.SetResult(errorCode == 0);
    } catch (...) {
        request->task.SetException(std::current_exception());
    }
    if (request->again) request->again->SetResult(true);
}

void ClientSocketController::ForgetRequests() {
    // Whoever waits goes with them, and may look here on the way.
    auto forgotten = std::exchange(_requests, {});
    for (auto& [number, request] : forgotten) {
        request->timer.Stop();
        if (request->connection) request->connection->Abort();
    }
    ShowMask();
}

int64_t ClientSocketController::Age(int64_t requestNumber) const {
    return Clock::Milliseconds() - _requests.at(requestNumber)->sentAt;
}

// It stays as long as one of them is under way, also while that asks whether to be sent again: nothing is
// bought twice by pressing twice.
void ClientSocketController::ShowMask() {
    SetLoading(std::ranges::any_of(_requests, [](auto& entry) { return entry.second->options.isLoading; }));
}

}  // namespace Zavel::Net
