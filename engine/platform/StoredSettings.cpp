#include "engine/platform/StoredSettings.h"

#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "engine/platform/Files.h"

// Raise the number when earlier versions would misread what this one writes.
static constexpr const char* kVersionKey = "Version";
static constexpr int kVersion = 1;

static std::string g_path;
static std::function<void()> g_tellUnsaved;
static bool g_unsaved = false;
static nlohmann::json g_values = nlohmann::json::object();

// The first files carried no version.
static int VersionOf(const nlohmann::json& values) {
    auto it = values.find(kVersionKey);
    return it != values.end() && it->is_number_integer() ? it->get<int>() : 0;
}

std::string StoredSettings::Open(const std::string& path) {
    g_path = path;
    std::ifstream file(path);
    g_values = file ? nlohmann::json::parse(file, nullptr, false) : nlohmann::json::object();
    if (g_values.is_object() && VersionOf(g_values) <= kVersion) return {};
    const char* why = g_values.is_object() ? "newer" : "spoilt";
    g_values = nlohmann::json::object();
    return PutAside(path, why);
}

void StoredSettings::TellUnsaved(std::function<void()> tell) { g_tellUnsaved = std::move(tell); }

static void Save() {
    if (g_path.empty()) return;
    g_values[kVersionKey] = kVersion;
    try {
        // Private: it holds credentials.
        ReplaceFile(g_path, g_values.dump(1, '\t', false, nlohmann::json::error_handler_t::replace), true);
        g_unsaved = false;
    } catch (const StorageException& e) {
        if (std::exchange(g_unsaved, true)) return;
        LogError(e.what());
        if (g_tellUnsaved) g_tellUnsaved();
    }
}

template <class T>
static T Get(std::string_view key, T fallback, bool (nlohmann::json::*is)() const) {
    auto it = g_values.find(key);
    return it != g_values.end() && ((*it).*is)() ? it->get<T>() : fallback;
}

bool StoredSettings::Has(std::string_view key) { return g_values.contains(key); }
int StoredSettings::GetInt(std::string_view key, int fallback) {
    return Get(key, fallback, &nlohmann::json::is_number_integer);
}
float StoredSettings::GetFloat(std::string_view key, float fallback) {
    return Get(key, fallback, &nlohmann::json::is_number);
}
std::string StoredSettings::GetString(std::string_view key, std::string_view fallback) {
    return Get(key, std::string(fallback), &nlohmann::json::is_string);
}

template <class T>
static void Store(std::string_view key, const T& value) {
    auto& stored = g_values[std::string(key)];
    if (stored == value && !g_unsaved) return;
    stored = value;
    Save();
}
void StoredSettings::Set(std::string_view key, int value) { Store(key, value); }
void StoredSettings::Set(std::string_view key, float value) { Store(key, value); }
void StoredSettings::Set(std::string_view key, std::string_view value) { Store(key, std::string(value)); }
void StoredSettings::Delete(std::string_view key) {
    if (g_values.erase(std::string(key))) Save();
}
