/*
 * Keeps the settings as one JSON object in memory and writes it to a file when something has
 * changed. Open picks the better of the file and its ".old" copy, judged by digest and version,
 * and fills in the registered initial values. Setters only mark the change; a callback in the Draw
 * phase, or a direct call, lets Save write it. Open has to come before the setters, because it
 * starts from a fresh object, and without a path Save does nothing.
 */
#include "engine/platform/StoredSettings.h"

#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/core/Digest.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "engine/scene/Loop.h"

using Values = nlohmann::json;

// Raise the number when earlier versions would misread what this one writes.
static constexpr const char* kVersionKey = "Version";
static constexpr int kVersion = 1;
static constexpr const char* kDigestKey = "Digest";

// Empty while no file is open, which keeps Save from writing.
static std::string g_path;
static std::function<void(const StorageException&)> g_tellUnsaved;
// g_failed holds from a failed save to the next good one, so that a lasting trouble is told once.
static bool g_changed = false, g_failed = false;
static int64_t g_nextSave = 0;  // steady milliseconds
static Values g_values = Values::object();

// ---------------------------------------------------------------- the file

static std::string TextOf(const Values& values, int indent = -1) {
    // Compact for the digest, indented for the file. Text that isn't valid UTF-8 gets replacement
    // characters, where dump would otherwise throw.
    return values.dump(indent, '\t', false, Values::error_handler_t::replace);
}

// Works on its own copy, since the digest can't cover itself. Keys are sorted and spacing is left
// out, so the file's layout doesn't matter.
static std::string OwnDigest(Values values) {
    values.erase(kDigestKey);
    return std::to_string(DigestOf(TextOf(values)));
}

namespace {
// Open compares the states with > and >=, so their order carries meaning.
struct Copy {
    // From the worst to the best. Doubtful: damaged, though most of it must still be right.
    enum State { Missing, Locked, Spoilt, Newer, Doubtful, Sound } state = Missing;
    Values values;
    // Kept instead of thrown, so that Open can try the other copy first.
    std::exception_ptr locked;
};
}  // namespace

// The first files carried no version.
static int VersionOf(const Values& values) {
    auto it = values.find(kVersionKey);
    return it != values.end() && it->is_number_integer() ? it->get<int>() : 0;
}

static Copy Read(const std::string& path) {
    try {
        auto text = ReadIfThere(path);
        if (!text) return {};
        // Broken JSON gives a discarded value instead of an exception; that isn't an object, and
        // so counts as spoilt.
        Values values = Values::parse(*text, nullptr, false);
        if (!values.is_object()) return {Copy::Spoilt};
        auto digest = values.find(kDigestKey);
        // A file without a digest passes as sound.
        bool sound = digest == values.end() || *digest == OwnDigest(values);
        // Believed only with a matching digest, as damage could have changed the number too.
        if (sound && VersionOf(values) > kVersion) return {Copy::Newer};
        return {sound ? Copy::Sound : Copy::Doubtful, std::move(values)};
    } catch (const StorageException&) {
        return {Copy::Locked, {}, std::current_exception()};
    } catch (const IOException& e) {
        LogError(e.what());
        return {Copy::Spoilt};
    }
}

// Not a global: those of other files may be made before it.
static std::map<std::string, int>& Initials() {
    static std::map<std::string, int> initials;
    return initials;
}
StoredNumber::StoredNumber(const char* key, int initial) : _key(key), _initial(initial) {
    Initials()[key] = initial;
}

StoredSettings::Trouble StoredSettings::Open(const std::string& path) {
    Save();
    // Stays empty until all has been read: if this throws, no later Save can overwrite a file that
    // couldn't be opened.
    g_path.clear();
    g_changed = g_failed = false;
    g_values = Values::object();
    Copy file = Read(path), old = file.state == Copy::Sound ? Copy() : Read(OldNameOf(path));
    // On a tie the file itself wins over its older copy.
    const Copy& best = old.state > file.state ? old : file;
    Trouble trouble;
    if (best.state >= Copy::Doubtful) {
        g_values = best.values;
        trouble.restored = file.state != Copy::Sound;
    } else {
        // With no usable values, a locked copy ends the attempt here, before anything is renamed
        // or begun anew.
        for (const Copy* copy : {&file, &old})
            if (copy->locked) std::rethrow_exception(copy->locked);
    }
    // Must come before the save below. With the damaged file still in place, ReplaceFile would
    // keep it as ".old" and lose the good copy there.
    if (file.state != Copy::Sound && file.state != Copy::Missing)
        trouble.aside = PutAside(path, file.state == Copy::Newer ? "newer" : "spoilt");
    g_path = path;
    // Values from the file go first; an initial one only fills a gap, and marks a change.
    for (const auto& [key, value] : Initials())
        if (!Has(key)) Set(key, value);
    if (trouble) {
        g_changed = true;
        Save();
    }
    return trouble;
}

void StoredSettings::TellUnsaved(std::function<void(const StorageException&)> tell) {
    g_tellUnsaved = std::move(tell);
}

// A direct call doesn't wait for g_nextSave. After a failure g_changed stays set, so the callback
// tries again: failed at 20000, not before 25000.
void StoredSettings::Save() {
    constexpr int kPause = 500, kPauseAfterFailure = 5000;  // milliseconds
    if (g_path.empty() || !g_changed) return;
    g_values[kVersionKey] = kVersion;
    // Comes after the version, which the digest covers.
    g_values[kDigestKey] = OwnDigest(g_values);
    try {
        // Private: it holds credentials.
        ReplaceFile(g_path, TextOf(g_values, 1), {.isPrivate = true, .keepsOld = true});
        g_changed = g_failed = false;
    } catch (const StorageException& e) {
        if (!std::exchange(g_failed, true)) {
            LogError(e.what());
            if (g_tellUnsaved) g_tellUnsaved(e);
        }
    }
    g_nextSave = Clock::Milliseconds() + (g_failed ? kPauseAfterFailure : kPause);
}

// The first change after a quiet time is written at the next Draw; those within the following 500
// milliseconds wait and share one write.
static const bool g_saves = Loop::On(Phase::Draw, [] {
    if (g_changed && Clock::Milliseconds() >= g_nextSave) StoredSettings::Save();
});

// ---------------------------------------------------------------- the values

template <class T>
static T Get(std::string_view key, T fallback, bool (Values::*is)() const) {
    // A value of another kind gives the fallback, without conversion: GetInt doesn't take 3.5,
    // while GetFloat accepts a whole 3. Looking up adds no key.
    auto it = g_values.find(key);
    return it != g_values.end() && ((*it).*is)() ? it->get<T>() : fallback;
}

bool StoredSettings::Has(std::string_view key) { return g_values.contains(key); }
int StoredSettings::GetInt(std::string_view key, int fallback) {
    return Get(key, fallback, &Values::is_number_integer);
}
float StoredSettings::GetFloat(std::string_view key, float fallback) {
    return Get(key, fallback, &Values::is_number);
}
std::string StoredSettings::GetString(std::string_view key, std::string_view fallback) {
    return Get(key, std::string(fallback), &Values::is_string);
}

template <class T>
static void Store(std::string_view key, const T& value) {
    // A new key starts as null, which equals no number or string, so its first value counts as a
    // change. Setting the same value again causes no write.
    auto& stored = g_values[std::string(key)];
    if (stored == value) return;
    stored = value;
    g_changed = true;
}
void StoredSettings::Set(std::string_view key, int value) { Store(key, value); }
void StoredSettings::Set(std::string_view key, float value) { Store(key, value); }
void StoredSettings::Set(std::string_view key, std::string_view value) { Store(key, std::string(value)); }
void StoredSettings::Delete(std::string_view key) {
    // Deleting a key that isn't there causes no save.
    if (g_values.erase(std::string(key))) g_changed = true;
}
