#include "engine/platform/StoredSettings.h"

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "engine/platform/Files.h"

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
    // Private: it holds credentials.
    ReplaceFile(g_path, g_values.dump(1, '\t', false, nlohmann::json::error_handler_t::replace), true);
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
