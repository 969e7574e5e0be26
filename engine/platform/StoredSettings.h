// Small values that last between runs: volumes, choices, credentials. Changes are written at most twice a
// second, as a slider makes hundreds; whoever can't lose one, not even when the power fails, says Save().
//
//     StoredSettings::Set("Setting.HPSwitch", 2);
//     static const StoredNumber g_auto("BattleSetting.StageAuto", 1);   // there from the first start on
//
// A program that is killed at any moment leaves either the old file or the new one. While the disk is full
// changes only count for this run, until there is room again.
#pragma once

#include <functional>
#include <string>
#include <string_view>

class StorageException;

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
    // Writes what has changed, now.
    static void Save();

    // What Open had to do without the file as it was last written.
    struct Trouble {
        std::string aside;      // where the unreadable file was put
        bool restored = false;  // from the copy of before the last change; otherwise all begins anew
        explicit operator bool() const { return restored || !aside.empty(); }
    };
    // Reads another file from here on. Only one that isn't there, nor its copy, counts as empty. One that is
    // damaged, or that a newer version has written, is put aside. Raises StorageException, and writes nothing
    // from then on, when this user may not open it: then the settings are still there for who sees to that.
    //
    // The file carries a digest; who changes it by hand takes the line "Digest" out.
    static Trouble Open(const std::string& path);
    // Told once each time that nothing can be written any more.
    static void TellUnsaved(std::function<void(const StorageException&)> tell);
};

// A number that is stored with the others from the first start on.
class StoredNumber {
public:
    StoredNumber(const char* key, int initial);
    int Get() const { return StoredSettings::GetInt(_key, _initial); }
    void Set(int value) const { StoredSettings::Set(_key, value); }

private:
    const char* _key;
    int _initial;
};
