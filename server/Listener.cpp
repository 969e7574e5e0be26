/*
 * Accepts TCP connections on the loopback address in a thread of its own and passes each to a
 * worker, which calls the given function and then closes the socket. Accept, Serve and the
 * destructor share the list of open descriptors under _lock; each removal signals _connectionGone
 * to whoever waits for room or for the end.
 */
#include "server/Listener.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/Task.h"

Listener::Listener(const char* name, int port, std::function<void(int)> serve)
    : _name(name), _serve(std::move(serve)) {
    _listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    int on = 1;
    setsockopt(_listener, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    if (bind(_listener, reinterpret_cast<sockaddr*>(&address), size) != 0 ||
        listen(_listener, SOMAXCONN) != 0 ||
        getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size) != 0) {
        close(_listener);
        throw IOException(std::string(name) + " can't listen on port " + std::to_string(port));
    }
    _port = ntohs(address.sin_port);
    _accepting = std::thread([this] { Accept(); });
}

Listener::~Listener() {
    {
        // Without the lock, Accept could test its condition, miss this notice and then sleep on.
        std::lock_guard lock(_lock);
        _stopping = true;
        _connectionGone.notify_all();
    }
    // Makes a blocked accept4 fail, so that the loop sees _stopping. The join comes before the
    // connections are ended, as Accept could still add one.
    shutdown(_listener, SHUT_RDWR);
    _accepting.join();
    close(_listener);
    std::unique_lock lock(_lock);
    for (int connection : _connections) shutdown(connection, SHUT_RDWR);
    _connectionGone.wait(lock, [this] { return _connections.empty(); });
}

void Listener::Accept() {
    constexpr size_t kMostConnections = 256;
    while (!_stopping) {
        {
            std::unique_lock lock(_lock);
            // At 256 the oldest is cut off, and the wait lasts until its Serve has removed it.
            if (_connections.size() == kMostConnections) shutdown(_connections.front(), SHUT_RDWR);
            _connectionGone.wait(lock, [&] { return _stopping || _connections.size() < kMostConnections; });
        }
        int connection = accept4(_listener, nullptr, nullptr, SOCK_CLOEXEC);
        if (connection < 0) continue;
        {
            std::lock_guard lock(_lock);
            // Comes before the worker starts, or Serve could end first and leave a closed
            // descriptor in the list.
            _connections.push_back(connection);
        }
        RunOnWorker([this, connection] { Serve(connection); });
    }
}

void Listener::Serve(int connection) {
    int on = 1;
    setsockopt(connection, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    timeval patience{30, 0};
    for (int way : {SO_RCVTIMEO, SO_SNDTIMEO})
        setsockopt(connection, SOL_SOCKET, way, &patience, sizeof patience);
    try {
        _serve(connection);
    } catch (const std::exception& e) {
        LogError(std::string(_name) + ": " + e.what());
    }
    std::lock_guard lock(_lock);
    // Closed and removed under one lock: the system may reuse the number at once, and a shutdown
    // from the list would then hit another socket.
    close(connection);
    std::erase(_connections, connection);
    _connectionGone.notify_all();
}

bool Listener::Send(int connection, std::string_view data) {
    while (!data.empty()) {
        // May take only a part: of 10 bytes with 4 sent, the other 6 go next round. MSG_NOSIGNAL
        // makes a broken connection an error instead of a SIGPIPE.
        ssize_t sent = send(connection, data.data(), data.size(), MSG_NOSIGNAL);
        if (sent <= 0) return false;
        data.remove_prefix(size_t(sent));
    }
    return true;
}
