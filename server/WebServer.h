// Serves the files of a folder to this machine's own programs over HTTP: the documents, catalogs and
// databases that the client downloads. Understands GET and HEAD, one request a connection.
#pragma once

#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "server/Listener.h"

class WebServer {
public:
    // What a test or a person makes go wrong with the next answers.
    struct Fault {
        std::string path;                   // "/a.json"; empty: any
        int delay = 0;                      // milliseconds before the answer
        bool breakOff = false;              // the connection ends in the middle of the file
        std::optional<std::string> length;  // in place of the Content-Length; empty: without that header
        int times = 1;
    };

    WebServer(std::string folder, int port);
    std::string Url(const std::string& path = {}) const;  // "http://127.0.0.1:8080" and the path
    void SetFault(Fault fault);
    // How many requests have come for a path so far.
    int Requests(const std::string& path);

private:
    void Serve(int connection);
    Fault Take(const std::string& path, bool withBody);

    std::string _folder;
    std::mutex _lock;
    std::vector<Fault> _faults;
    std::vector<std::string> _requests;
    Listener _listener;  // last: it serves until it goes
};
