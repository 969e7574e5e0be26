#include "engine/platform/ErrorLog.h"

#include <cstdio>
#include <filesystem>
#include <fstream>

#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"

void WriteErrorLog() {
    constexpr size_t kLimit = 1 << 20;  // an error of every frame must not fill the disk
    auto file = std::make_shared<std::ofstream>();
    SetErrorSink([file, folder = PersistentFolder() + "/ErrorLog",
                  size = size_t(0)](const std::string& message) mutable {
        std::fprintf(stderr, "error: %s\n", message.c_str());
        if (size > kLimit) return;
        DateTime now = DateTime::Now();
        if (!file->is_open()) {
            std::error_code ignored;  // without a folder there is just the terminal
            std::filesystem::create_directories(folder, ignored);
            file->open(folder + "/Error_" + std::to_string(now.Ticks()) + ".txt");
        }
        *file << now.ToString() << "  " << message << std::endl;
        size += message.size();
    });
}
