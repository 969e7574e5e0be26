#include "net/ClientSocketController.h"

#include <condition_variable>
#include <map>
#include <mutex>

#include "engine/core/AwaitedAnswer.h"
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
    int pause = 0;                                    // milliseconds that an insistent question last waited
    bool waits = false;                               // a question, until nothing is being done
    int64_t deedsBefore = 0;                          // had been sent when it was
    int64_t place = 0;                                // in the row of all that were begun
    std::optional<TaskCompletionSource<bool>> again;  // while it is sent once more
    std::shared_ptr<SocketClient> connection;         // of the latest try; none while it asks for another
    int64_t sentAt = 0;                               // steady milliseconds
    Timer timer;
    const AwaitedAnswer awaited{};  // players take their time to say whether it is sent again

    bool AsksTheSame(const Request& other) const {
        auto content = [](RequestInfo packet) {
            packet._RequestNumber = 0;
            return MakeFrame(packet);
        };
        return options.kind == SendOptions::Question && packet._Type3 == other.packet._Type3 &&
               content(packet) == content(other.packet);
    }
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
    Begin(*request);
    ShowMask();
    return request->task.GetTask();
}

Task<bool> ClientSocketController::SendAgain(int64_t requestNumber) {
    constexpr int kTimeOut = 5000;
    TaskCompletionSource<bool> again;
    if (auto found = _requests.find(requestNumber); found != _requests.end()) {
        found->second->again = again;
        Connect(*found->second, kTimeOut);
    } else {
        again.SetResult(true);  // a later answer has ended it
    }
    return again.GetTask();
}

void ClientSocketController::Begin(Request& request) {
    request.waits = request.options.kind == SendOptions::Question && IsDoing();
    if (request.waits) return;
    if (request.options.kind == SendOptions::Deed) ++_deeds;
    request.deedsBefore = _deeds;
    request.place = ++_begun;
    Connect(request, request.options.timeOut);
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

// ---------------------------------------------------------------- questions

bool ClientSocketController::IsDoing() const {
    return std::ranges::any_of(_requests,
                               [](auto& entry) { return entry.second->options.kind == SendOptions::Deed; });
}

void ClientSocketController::AskWaiting() {
    for (auto& [number, request] : _requests)
        if (request->waits) Begin(*request);
}

// With another number, as the server answers the same one the same again.
void ClientSocketController::AskAnew(const Request& question, int pause) {
    const RequestInfo& old = question.packet;
    RequestInfo packet(old._Type1, old._Type2, old._Type3, old._UserId, old._ServerId, old._SessionKey,
                       old._RequestObject);
    const int64_t number = packet._RequestNumber;
    auto& request = _requests[number];
    request.reset(
        new Request{std::move(packet), question.answer, question.callback, question.options, question.task});
    request->pause = std::max(pause, question.pause);
    if (pause == 0) return Begin(*request);
    ShowMask();
    request->timer = Timer(pause, [shared = _shared, number] {
        shared->PostToMain([number](ClientSocketController& self) {
            if (auto asked = self._requests.find(number); asked != self._requests.end())
                self.Begin(*asked->second);
        });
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
    else if (request->options.timeOutEvent && !request->options.insists)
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
    if (errorCode == 0 && body.Class() != &request->answer) errorCode = kUselessAnswerCode;
    constexpr int kFirstPause = 1000, kLongestPause = 60'000;  // milliseconds
    // A refusal can be as old: whoever has just joined a guild has none, it says.
    const bool crossed = request->options.kind == SendOptions::Question && request->deedsBefore != _deeds;
    if (crossed && errorCode != kTimeOutCode)
        AskAnew(*request, 0);
    else if (errorCode != 0 && request->options.insists)
        AskAnew(*request, std::clamp(2 * request->pause, kFirstPause, kLongestPause));
    else
        Tell(*request, errorCode, body);
    if (request->again) request->again->SetResult(true);
    AskWaiting();
}

void ClientSocketController::Tell(const Request& request, int errorCode, const WireObject& body) {
    ShowMask();
    try {
        request.callback(errorCode, body);
        request.task.SetResult(errorCode == 0);
    } catch (...) {
        request.task.SetException(std::current_exception());
    }
    if (errorCode != 0 || request.options.kind != SendOptions::Question) return;
    // Answers may overtake each other. Whoever has asked the same before would get an older one.
    std::vector<int64_t> earlier;
    for (auto& [number, other] : _requests)
        if (other->place < request.place && other->AsksTheSame(request)) earlier.push_back(number);
    for (int64_t number : earlier) End(number, errorCode, body);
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
// bought twice by pressing twice. A question that insists holds nobody up once it has failed.
void ClientSocketController::ShowMask() {
    SetLoading(std::ranges::any_of(
        _requests, [](auto& entry) { return entry.second->options.isLoading && entry.second->pause == 0; }));
}

}  // namespace Zavel::Net
