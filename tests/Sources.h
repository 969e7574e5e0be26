// The program's own sources, for tests of what no compiler tells.
#pragma once

#include <filesystem>
#include <map>
#include <sstream>
#include <string>

#include "engine/content/ReadFile.h"

// The text of each file without its comments, by path.
inline std::map<std::string, std::string> ReadSources() {
    namespace fs = std::filesystem;
    std::map<std::string, std::string> sources;
    for (fs::recursive_directory_iterator at("."), end; at != end; ++at) {
        std::string path = at->path().lexically_normal().string();
        if (at->is_directory()) {
            if (path[0] == '.' || path == "build" || path == "tests") at.disable_recursion_pending();
            continue;
        }
        if (!path.ends_with(".h") && !path.ends_with(".cpp")) continue;
        std::istringstream file(ReadFile(path));
        std::string& text = sources[path];
        for (std::string line; std::getline(file, line);) text += line.substr(0, line.find("//")) + "\n";
    }
    return sources;
}
