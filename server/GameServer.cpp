#include "server/GameServer.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/core/Log.h"
#include "net/wire/Frame.h"

static std::map<int, ServerOperation>& Operations() {
    static std::map<int, ServerOperation> operations;
    return operations;
}

bool AddServerOperations(std::initializer_list<ServerOperation> operations) {
    for (const ServerOperation& operation : operations) Operations().emplace(operation.purpose, operation);
    return true;
}

// ---------------------------------------------------------------- connections

GameServer::GameServer(const std::string& databasePath, int port) : _store(databasePath) {
    _listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    int on = 1;
    setsockopt(_listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    if (bind(_listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(_listener, 64) != 0 ||
        getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size) != 0) {
        close(_listener);
        throw IOException("the game server can't listen on port " + std::to_string(port));
    }
    _port = ntohs(address.sin_port);
    _accepting = std::thread([this] { Accept(); });
}

GameServer::~GameServer() {
    _stopping = true;
    shutdown(_listener, SHUT_RDWR);
    _accepting.join();
    close(_listener);
    std::unique_lock lock(_connectionsLock);
    for (int connection : _connections) shutdown(connection, SHUT_RDWR);
    _connectionGone.wait(lock, [this] { return _connections.empty(); });
}

void GameServer::Accept() {
    while (!_stopping) {
        int connection = accept4(_listener, nullptr, nullptr, SOCK_CLOEXEC);
        if (connection < 0) continue;
        {
            std::lock_guard lock(_connectionsLock);
            _connections.insert(connection);
        }
        std::thread([this, connection] {
            try {
                Serve(connection);
            } catch (const std::exception& e) {
                LogError(std::string("game server: ") + e.what());
            }
            std::lock_guard lock(_connectionsLock);
            close(connection);
            _connections.erase(connection);
            _connectionGone.notify_all();
        }).detach();
    }
}

void GameServer::Serve(int connection) {
    int on = 1;
    setsockopt(connection, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    timeval patience{30, 0};
    setsockopt(connection, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    FrameReader frame;
    char buffer[16 * 1024];
    for (bool complete = false; !complete;) {
        ssize_t size = recv(connection, buffer, sizeof buffer, 0);
        if (size <= 0) return;
        complete = frame.Add({buffer, size_t(size)});
    }
    auto request = frame.Envelope().As<RequestInfo>();
    if (!request) throw Exception("it holds no request");
    std::string answer = Handle(*request);
    for (std::string_view rest = answer; !rest.empty();) {
        ssize_t sent = send(connection, rest.data(), rest.size(), MSG_NOSIGNAL);
        if (sent <= 0) return;
        rest.remove_prefix(size_t(sent));
    }
}

// ---------------------------------------------------------------- requests

void GameServer::SetFault(Fault fault) {
    std::lock_guard lock(_lock);
    _faults.push_back(fault);
}

std::optional<GameServer::Fault> GameServer::TakeFault(int purpose) {
    std::lock_guard lock(_lock);
    for (auto it = _faults.begin(); it != _faults.end(); ++it) {
        if (it->purpose != 0 && it->purpose != purpose) continue;
        Fault fault = *it;
        if (--it->times <= 0) _faults.erase(it);
        return fault;
    }
    return std::nullopt;
}

static ReturnData EmptyAnswer(const RequestInfo& request) {
    ReturnData answer;
    answer._Type1 = request._Type1;
    answer._Type2 = request._Type2;
    answer._Type3 = request._Type3;
    answer._RequestNumber = request._RequestNumber;
    return answer;
}

std::string GameServer::Handle(RequestInfo request) {
    auto fault = TakeFault(request._Type3);
    if (fault && fault->delay) std::this_thread::sleep_for(std::chrono::milliseconds(fault->delay));
    if (fault && fault->errorCode) {
        ReturnData answer = EmptyAnswer(request);
        answer._ErrorCode = fault->errorCode;
        if (fault->serverFailure) answer._RequestNumber = 0;
        return MakeFrame(answer);
    }

    std::lock_guard lock(_lock);
    std::string frame = HandleOnce(request);
    return fault && fault->silent ? std::string() : frame;
}

// What was answered once is answered the same again: nothing is bought or drawn twice.
std::string GameServer::HandleOnce(RequestInfo& request) {
    int64_t sender = request._UserId, number = request._RequestNumber;
    if (auto given = _store.Answer(sender, number)) return *given;
    ReturnData answer = EmptyAnswer(request);
    try {
        Zavel::Data::Sqlite::Transaction change(_store.File());
        Answer(request, answer);
        std::string frame = MakeFrame(answer);
        _store.KeepAnswer(sender, number, frame);
        change.Commit();
        return frame;
    } catch (const ServerError& e) {
        answer = EmptyAnswer(request);
        answer._ErrorCode = e.Code;
        if (e.Code == kSessionExpired) answer._RequestNumber = 0;
    } catch (const std::exception& e) {
        LogError("game server, operation " + std::to_string(request._Type3) + ": " + e.what());
        answer = EmptyAnswer(request);
        answer._ErrorCode = kServerFailed;
    }
    return MakeFrame(answer);
}

void GameServer::Answer(RequestInfo& request, ReturnData& answer) {
    auto it = Operations().find(request._Type3);
    if (it == Operations().end()) {
        LogError("game server: unknown operation " + std::to_string(request._Type3));
        throw ServerError(kUnknownOperation);
    }
    const ServerOperation& operation = it->second;
    if (request._RequestObject.Class() != operation.takes) throw ServerError(kBadRequest);
    if (!operation.withoutSession && !_store.HasSession(request._UserId, request._SessionKey))
        throw ServerError(kSessionExpired);
    Player player(_store, request._UserId);
    RequestContext context{*this, _store, request, answer};
    answer._ReturnObject = operation.run(context, player, request._RequestObject);
    player.Save();
}
