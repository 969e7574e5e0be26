#include "server/Upkeep.h"

#include <sys/stat.h>

#include <filesystem>

#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/core/Log.h"
#include "engine/platform/Files.h"
#include "net/wire/Serialization.h"
#include "server/Calendar.h"
#include "server/NewPlayer.h"
#include "server/ServerTables.h"

using Zavel::Data::Blob;
using Zavel::Data::DamagedDatabaseException;
using Zavel::Data::Sqlite;
using Zavel::Runtime::Serializations::Serialization;
namespace fs = std::filesystem;

// ---------------------------------------------------------------- the file as a whole

enum class State { Missing, Sound, Newer, Damaged };

static State Examine(const std::string& path) {
    if (!fs::exists(path)) return State::Missing;
    try {
        Sqlite file(path);
        if (file.Version() > PlayerStore::kVersion) return State::Newer;
        auto check = file.Query("PRAGMA quick_check(1)");
        return check.Next() && check.Text(0) == "ok" ? State::Sound : State::Damaged;
    } catch (const DamagedDatabaseException& e) {
        LogError(e.what());
        return State::Damaged;
    }
}

// By the calendar of the game, as its days turn.
static bool IsOfToday(const std::string& path) {
    struct stat status;
    if (stat(path.c_str(), &status) != 0) return false;
    return DateTime::FromUnixSeconds(status.st_mtime).Date() == DateTime::Today();
}

static void MakeCopy(Sqlite& file, const std::string& copy) {
    if (IsOfToday(copy)) return;
    try {
        file.CopyTo(copy);
    } catch (const std::exception& e) {
        LogError(std::string("no copy of the players: ") + e.what());
    }
}

// ---------------------------------------------------------------- its records

namespace {
struct Place {
    int64_t player;  // below 0: what a server's players share
    const WireClass* record;
};
}  // namespace

static std::optional<std::string> DataAt(Sqlite& file, const Place& place) {
    auto row =
        file.Query("SELECT data FROM part WHERE player = ? AND name = ?", place.player, place.record->name);
    return row.Next() ? std::optional(row.Text(0)) : std::nullopt;
}

static bool IsReadable(const WireClass& record, const std::string& data) {
    try {
        return bool(ReadRecord(record, data));
    } catch (const std::exception& e) {
        LogError(e.what());
        return false;
    }
}

static std::vector<Place> AllRecords(Sqlite& file) {
    std::vector<Place> places;
    for (auto rows = file.Query("SELECT player, name FROM part"); rows.Next();) {
        std::string name = rows.Text(1);
        auto record = std::ranges::find(KeptRecords(), name, &WireClass::name);
        if (record != KeptRecords().end()) places.push_back({rows.Int(0), *record});
    }
    return places;
}

// As a new player has it; none for what comes with a feature's first use.
static std::optional<std::string> Beginning(const Place& place) {
    if (place.player < 0) return std::nullopt;
    PlayerStore store(":memory:");
    ServerTables tables;
    GameTables::InUse use(tables);
    Player player(store, place.player);
    FillNewPlayer(player);
    player.Save();
    return DataAt(store.File(), place);
}

static void Mend(Sqlite& file, Sqlite* copy, const Place& place, SaveTrouble& trouble) {
    auto data = copy ? DataAt(*copy, place) : std::nullopt;
    if (data && IsReadable(*place.record, *data)) {
        trouble.restored = true;
    } else {
        trouble.lost = true;
        data = Beginning(place);
    }
    file.Run("CREATE TABLE IF NOT EXISTS unreadable (player INTEGER, name TEXT, data BLOB)");
    file.Run("INSERT INTO unreadable SELECT player, name, data FROM part WHERE player = ? AND name = ?",
             place.player, place.record->name);
    file.Run("DELETE FROM part WHERE player = ? AND name = ?", place.player, place.record->name);
    if (data) file.Run("INSERT INTO part VALUES (?, ?, ?)", place.player, place.record->name, Blob{*data});
}

static void MendRecords(Sqlite& file, const std::string& copy, SaveTrouble& trouble) {
    std::vector<Place> unreadable;
    for (const Place& place : AllRecords(file))
        if (!IsReadable(*place.record, *DataAt(file, place))) unreadable.push_back(place);
    if (unreadable.empty()) return;
    std::optional<Sqlite> earlier;
    if (Examine(copy) == State::Sound) earlier.emplace(copy);
    Sqlite::Transaction change(file);
    for (const Place& place : unreadable) Mend(file, earlier ? &*earlier : nullptr, place, trouble);
    change.Commit();
}

// ---------------------------------------------------------------- its calendar

namespace {
// Takes back what was written in a time that never came: ticks, and counts of the calendar's periods, which
// are named after them.
struct Leap {
    int64_t from, to;  // ticks

    void TakeBack(const WireClass& record, void* data) const {
        for (const WireMember& member : record.members) {
            void* place = static_cast<char*>(data) + member.offset;
            const WireType& type = *member.type;
            if (type.kind == WireKind::Int64) {
                TakeBack(*static_cast<int64_t*>(place), LengthOf(member.ShortName()));
            } else if (type.kind == WireKind::Object) {
                auto& object = *static_cast<WireObject*>(place);
                if (object) TakeBack(*object.Class(), object.Data());
            } else if (type.record) {
                WireItems items = type.items(place);
                auto* item = static_cast<char*>(const_cast<void*>(items.first));
                for (size_t i = 0; i < items.count; ++i, item += type.record().size)
                    TakeBack(type.record(), item);
            }
        }
    }

private:
    static int64_t LengthOf(std::string_view name) {
        for (auto [counts, length] : {std::pair("_Minute", TimeSpan::kMinute),
                                      {"_HalfDay", TimeSpan::kDay / 2},
                                      {"_Day", TimeSpan::kDay},
                                      {"_Week", 7 * TimeSpan::kDay}})
            if (name == counts) return length;
        return 1;
    }
    void TakeBack(int64_t& value, int64_t length) const {
        constexpr int64_t kFurthest = 366 * TimeSpan::kDay;  // that anything lies ahead
        if (value > to / length && value <= (from + kFurthest) / length) value -= (from - to) / length;
    }
};
}  // namespace

// A machine whose clock had stood far ahead is believed again, or the game's events would be over for good.
// One that is set back by less was right before (AheadOfMachine in GameServer.cpp), as was one that has lost
// its time and names a year without this game.
static void BelieveMachine(PlayerStore& store) {
    constexpr int64_t kMost = 366 * TimeSpan::kDay;
    const int64_t now = Clock::CalendarTicks(), last = store.LastTime().game;
    if (last - now <= kMost || now < DateTime(2026, 1, 1).Ticks()) return;
    LogError("the players' calendar goes back from " + DateTime(last).ToString() + " to the machine's");
    Leap leap{last, now};
    Sqlite::Transaction change(store.File());
    for (const Place& place : AllRecords(store.File())) {
        WireObject record = ReadRecord(*place.record, *DataAt(store.File(), place));
        leap.TakeBack(*place.record, record.Data());
        store.File().Run("INSERT OR REPLACE INTO part VALUES (?, ?, ?)", place.player, place.record->name,
                         Blob{Serialization::Serialize(record)});
    }
    store.KeepTime({now, now});
    change.Commit();
}

SaveTrouble SeeToSave(const std::string& path) {
    const std::string copy = path + ".copy";
    SaveTrouble trouble;
    State state = Examine(path);
    if (state == State::Newer || state == State::Damaged) {
        trouble.newer = state == State::Newer;
        trouble.aside = PutAside(path, trouble.newer ? "newer" : "spoilt");
    }
    if (state != State::Sound && !trouble.newer && Examine(copy) == State::Sound) {
        fs::copy_file(copy, path);
        trouble.restored = true;
    }
    PlayerStore store(path);
    MendRecords(store.File(), copy, trouble);
    BelieveMachine(store);
    if (state == State::Sound && !trouble.restored && !trouble.lost) MakeCopy(store.File(), copy);
    return trouble;
}
