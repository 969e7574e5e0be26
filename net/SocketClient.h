// The TCP client of one request: connects, sends its frame, reads until whoever listens has enough. It
// blocks, so it runs on a worker thread; only Abort comes from others. It waits as long as nobody aborts it.
#pragma once

#include <functional>
#include <mutex>
#include <string>
#include <string_view>

namespace Zavel::Net::Sockets {

class SocketClient {
public:
    // The host is a numeric IPv4 address; no name is looked up.
    SocketClient(std::string host, int port) : Host(std::move(host)), Port(port) {}
    ~SocketClient() { Close(); }

    // False when there is no connection; a host that is none raises ArgumentException.
    bool Connect();
    // False when not all of it could be sent.
    bool Send(std::string_view data);
    // Hands over what each read brings until `received` returns false or the connection ends.
    void Receive(const std::function<bool(std::string_view)>& received);
    void Close();
    // Ends whatever the client waits for, at once and for good.
    void Abort();

    const std::string Host;
    const int Port;

private:
    bool Wait(short event) const;

    std::mutex _lock;  // guards the socket against Abort
    int _socket = -1;
    bool _aborted = false;
};

}  // namespace Zavel::Net::Sockets
