/*
 * Drives a non-blocking IPv4 socket as if it blocked: whenever a call would have to wait, Wait
 * polls for the event without a time limit. Connect comes first, then Send, then Receive, all on
 * one thread. Abort comes from another thread and shuts the socket down without closing it, which
 * wakes the poll and leaves the descriptor to its owner.
 */
#include "net/SocketClient.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>

#include "engine/core/Errors.h"
#include "framework/ZVDebugMsg.h"

namespace Zavel::Net::Sockets {

// Returns false so that a caller can log and give up in one statement.
static bool Failed(const char* where, int error) {
    ZVDebugMsg::CustomLogWarn(where + std::string(std::strerror(error)));
    return false;
}

// An error or a hang-up also ends the poll with true; the socket call that follows then reports
// it.
bool SocketClient::Wait(short event) const {
    constexpr int kForEver = -1;
    pollfd wait{_socket, event, 0};
    int ready;
    do ready = poll(&wait, 1, kForEver);
    while (ready < 0 && errno == EINTR);
    return ready > 0;
}

bool SocketClient::Connect() {
    if (Host.empty()) throw ArgumentNullException("Host");
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(Port));
    // Checked before Close, so a bad address leaves an existing connection as it was.
    if (inet_pton(AF_INET, Host.c_str(), &address.sin_addr) != 1)
        throw ArgumentException("not a numeric address: " + Host, "Host");
    // Has to stay outside the block below, since Close takes the same lock and a std::mutex cannot
    // be locked twice by one thread.
    Close();
    {
        std::lock_guard lock(_lock);
        // Catches an Abort that came before there was a socket to shut down.
        if (_aborted) return false;
        _socket = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, IPPROTO_TCP);
        if (_socket < 0) return false;
        int on = 1;
        setsockopt(_socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        if (connect(_socket, reinterpret_cast<sockaddr*>(&address), sizeof address) != 0 &&
            errno != EINPROGRESS)
            return Failed("ConnectCallback() ", errno);
    }
    if (!Wait(POLLOUT)) return Failed("ConnectCallback() ", ETIMEDOUT);
    // A failed connect makes the socket writable as well, so only SO_ERROR tells whether it
    // succeeded.
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(_socket, SOL_SOCKET, SO_ERROR, &error, &size);
    if (error != 0) return Failed("ConnectCallback() ", error);
    ZVDebugMsg::CustomDebugLog("連線成功", "white");
    return true;
}

bool SocketClient::Send(std::string_view data) {
    while (!data.empty()) {
        // MSG_NOSIGNAL turns a write to a closed connection into an error instead of a SIGPIPE
        // that would end the process. The call may take only part of the data, hence the loop.
        ssize_t sent = send(_socket, data.data(), data.size(), MSG_NOSIGNAL);
        if (sent >= 0)
            data.remove_prefix(size_t(sent));
        else if (errno != EINTR && (errno != EAGAIN || !Wait(POLLOUT)))
            return Failed("SendCallback() ", errno);
    }
    return true;
}

void SocketClient::Receive(const std::function<bool(std::string_view)>& received) {
    char buffer[16 * 1024];
    for (;;) {
        ssize_t size = recv(_socket, buffer, sizeof buffer, 0);
        if (size > 0) {
            if (!received({buffer, size_t(size)})) return;
        } else if (size == 0) {
            return ZVDebugMsg::CustomDebugLog("正常斷線", "white");
        } else if (errno != EINTR && (errno != EAGAIN || !Wait(POLLIN))) {
            Failed("ReceiveCallback() ", errno);
            return;
        }
    }
}

void SocketClient::Close() {
    std::lock_guard lock(_lock);
    if (_socket >= 0) close(_socket);
    _socket = -1;
}

void SocketClient::Abort() {
    std::lock_guard lock(_lock);
    _aborted = true;
    if (_socket >= 0) shutdown(_socket, SHUT_RDWR);
}

}  // namespace Zavel::Net::Sockets
