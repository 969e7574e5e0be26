// Small values that last between runs: volumes, choices, credentials. Each change is on disk when the call
// returns, and a program that is killed at any moment leaves either the old file or the new one. While the
// disk is full changes only count for this run; all of them are written with the first one that finds room.
#pragma once

#include <functional>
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

    // Reads another file from here on; a missing one counts as empty. One that can't be read, as it is
    // damaged or a newer version has written it, is put aside. Gives its new place then.
    static std::string Open(const std::string& path);
    // Told once each time that the disk has no more room.
    static void TellUnsaved(std::function<void()> tell);
};
