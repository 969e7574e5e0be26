#include "engine/platform/StoredSettings.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"

static std::string g_path;
static nlohmann::json g_values = nlohmann::json::object();

void StoredSettings::Open(const std::string& path) {
    g_path = path;
    std::ifstream file(path);
    g_values = file ? nlohmann::json::parse(file, nullptr, false) : nlohmann::json::object();
    if (g_values.is_object()) return;
    LogError("spoilt settings put aside: " + path);
    std::error_code ignored;
    std::filesystem::rename(path, path + ".spoilt", ignored);
    g_values = nlohmann::json::object();
}

static void Save() {
    if (g_path.empty()) return;
    std::string text = g_values.dump(1, '\t', false, nlohmann::json::error_handler_t::replace), next = g_path + ".new";
    std::filesystem::create_directories(std::filesystem::path(g_path).parent_path());
    // Only the player reads it: it holds credentials.
    int file = open(next.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    bool written = file >= 0 && write(file, text.data(), text.size()) == ssize_t(text.size()) && fsync(file) == 0;
    if (file >= 0) close(file);
    if (!written || rename(next.c_str(), g_path.c_str()) != 0) throw IOException("settings can't be written: " + g_path);
}

template <class T>
static T Get(std::string_view key, T fallback, bool (nlohmann::json::*is)() const) {
    auto it = g_values.find(key);
    return it != g_values.end() && ((*it).*is)() ? it->get<T>() : fallback;
}

bool StoredSettings::Has(std::string_view key) { return g_values.contains(key); }
int StoredSettings::GetInt(std::string_view key, int fallback) { return Get(key, fallback, &nlohmann::json::is_number_integer); }
float StoredSettings::GetFloat(std::string_view key, float fallback) { return Get(key, fallback, &nlohmann::json::is_number); }
std::string StoredSettings::GetString(std::string_view key, std::string_view fallback) {
    return Get(key, std::string(fallback), &nlohmann::json::is_string);
}

template <class T>
static void Store(std::string_view key, const T& value) {
    auto& stored = g_values[std::string(key)];
    if (stored == value) return;
    stored = value;
    Save();
}
void StoredSettings::Set(std::string_view key, int value) { Store(key, value); }
void StoredSettings::Set(std::string_view key, float value) { Store(key, value); }
void StoredSettings::Set(std::string_view key, std::string_view value) { Store(key, std::string(value)); }
void StoredSettings::Delete(std::string_view key) {
    if (g_values.erase(std::string(key))) Save();
}
