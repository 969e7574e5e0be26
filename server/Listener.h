// Takes connections of this machine's own programs and serves each on a thread of its own.
#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <mutex>
#include <string_view>
#include <thread>
#include <vector>

class Listener {
public:
    // Port 0 takes a free one. What `serve` raises is logged; the connection closes when it returns. When too
    // many are open, the oldest ends: honest ones take milliseconds.
    Listener(const char* name, int port, std::function<void(int connection)> serve);
    // Ends all connections and waits for their threads.
    ~Listener();
    int Port() const { return _port; }

    // False when the other side has gone.
    static bool Send(int connection, std::string_view data);

private:
    void Accept();
    void Serve(int connection);

    const char* _name;
    std::function<void(int)> _serve;
    int _listener = -1, _port = 0;
    std::thread _accepting;
    std::mutex _lock;
    std::condition_variable _connectionGone;
    std::vector<int> _connections;  // the oldest first
    std::atomic<bool> _stopping = false;
};
