/*
 * Answers one HTTP request on each connection that the listener passes to Serve. The request line
 * gives method and path, Take notes the path and picks a planned fault, Load reads the file, and
 * the fault then bends the answer before it is sent. Tests may call SetFault and Requests while
 * requests are being served, so the fault list and the request log are touched only under _lock.
 */
#include "server/WebServer.h"

#include <sys/socket.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/core/Text.h"

namespace fs = std::filesystem;

WebServer::WebServer(std::string folder, int port)
    : _folder(std::move(folder)),
      _listener("web server", port, [this](int connection) { Serve(connection); }) {}

std::string WebServer::Url(const std::string& path) const {
    return "http://127.0.0.1:" + std::to_string(_listener.Port()) + path;
}

void WebServer::SetFault(Fault fault) {
    std::lock_guard lock(_lock);
    _faults.push_back(std::move(fault));
}

int WebServer::Requests(const std::string& path) {
    std::lock_guard lock(_lock);
    return int(std::ranges::count(_requests, path));
}

WebServer::Fault WebServer::Take(const std::string& path, bool withBody) {
    std::lock_guard lock(_lock);
    _requests.push_back(path);
    // The earliest fault that fits wins. One that breaks off needs a body to cut, so a HEAD passes
    // it over and leaves it for a later request.
    auto it = std::ranges::find_if(_faults, [&](const Fault& f) {
        return (f.path.empty() || f.path == path) && (withBody || !f.breakOff);
    });
    if (it == _faults.end()) return {};
    Fault fault = *it;
    // With times = 2 the first match leaves 1, and the second reaches 0 and removes the fault. The
    // copy must come first, since erase destroys the original.
    if (--it->times <= 0) _faults.erase(it);
    return fault;
}

// The request up to its empty line; empty when it never comes or is no reasonable one.
static std::string ReadRequest(int connection) {
    std::string request;
    char buffer[4096];
    while (!request.ends_with("\r\n\r\n")) {
        ssize_t size = recv(connection, buffer, sizeof buffer, 0);
        if (size <= 0 || request.size() > 64 * 1024) return {};
        request.append(buffer, size_t(size));
    }
    return request;
}

// The file at that path, or nothing; never one outside the folder.
static std::optional<std::string> Load(const fs::path& folder, const std::string& path) {
    std::error_code error;
    // Links and ".." are resolved before the comparison, which goes name by name: with the root
    // /srv/a, the file /srv/ab/x already differs at "ab".
    fs::path root = fs::canonical(folder, error), file = fs::canonical(root / path.substr(1), error);
    if (error || !fs::is_regular_file(file) || std::ranges::mismatch(root, file).in1 != root.end())
        return std::nullopt;
    std::ifstream stream(file, std::ios::binary);
    std::ostringstream content;
    content << stream.rdbuf();
    return content.str();
}

void WebServer::Serve(int connection) {
    std::istringstream line(ReadRequest(connection));
    std::string method, path;
    line >> method >> path;
    if (!path.starts_with('/')) return;
    path = path.substr(0, path.find('?'));

    Fault fault = Take(path, method != "HEAD");
    if (fault.delay) std::this_thread::sleep_for(std::chrono::milliseconds(fault.delay));
    bool known = method == "GET" || method == "HEAD";
    auto file = known ? Load(_folder, path) : std::nullopt;
    std::string body = file.value_or("nothing here\n");
    // Taken from the whole body, even for HEAD or a broken answer: a file of 10 bytes then
    // promises 10 and sends 5.
    std::string length = fault.length.value_or(std::to_string(body.size()));
    std::string answer = std::string("HTTP/1.1 ") +
                         (file    ? "200 OK"
                          : known ? "404 Not Found"
                                  : "501 Not Implemented") +
                         "\r\nConnection: close\r\n" +
                         (length.empty() ? "" : "Content-Length: " + length + "\r\n") + "\r\n";
    if (method != "HEAD") answer += fault.breakOff ? body.substr(0, body.size() / 2) : body;
    Listener::Send(connection, answer);
}
