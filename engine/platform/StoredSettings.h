// Small values that last between runs: volumes, choices, credentials. Each change is on disk when the call returns,
// and a program that is killed at any moment leaves either the old file or the new one.
#pragma once

#include <string>
#include <string_view>

class StoredSettings {
public:
    static bool Has(std::string_view key);
    // The fallback when there is no such key, or when it holds another kind of value.
    static int GetInt(std::string_view key, int fallback = 0);
    static float GetFloat(std::string_view key, float fallback = 0);
    static std::string GetString(std::string_view key, std::string_view fallback = {});
    static void Set(std::string_view key, int value);
    static void Set(std::string_view key, float value);
    static void Set(std::string_view key, std::string_view value);
    static void Delete(std::string_view key);

    // Reads another file from here on; one that is missing or spoilt counts as empty.
    static void Open(const std::string& path);
};
