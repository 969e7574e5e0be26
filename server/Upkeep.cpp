#include "server/Upkeep.h"

#include <sys/stat.h>

#include <filesystem>

#include "engine/core/Clock.h"
#include "engine/core/DateTime.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/platform/Files.h"
#include "framework/security/PersonalToken.h"
#include "net/wire/Serialization.h"
#include "server/Calendar.h"
#include "server/NewPlayer.h"
#include "server/ServerTables.h"

using Zavel::Data::Blob;
using Zavel::Data::DamagedDatabaseException;
using Zavel::Data::Sqlite;
using Zavel::Runtime::Serializations::Serialization;
using Zavel::Security::PersonalToken;
namespace fs = std::filesystem;

// ---------------------------------------------------------------- the file as a whole

enum class State { Missing, Sound, Newer, Damaged };

static bool IsListed(Sqlite& file, const std::string& table) {
    return file.Query("SELECT 1 FROM sqlite_master WHERE name = ?", table).Next();
}

// SQLite takes a name with a damaged letter for another one, and questions about it fail like wrong ones.
static bool HasProperNames(Sqlite& file) {
    for (const SaveTable& table : SaveTables()) {
        const std::string found = ColumnsIn(file, "main", table.name);
        if (IsListed(file, table.name) == found.empty()) return false;
        if (found.empty()) continue;
        const auto known = Split(table.ColumnNames(), ", ");
        for (const std::string& column : Split(found, ", "))
            if (!std::ranges::count(known, column)) return false;
    }
    // Its own one numbers the answers: with a damaged name none can be kept, and every request fails.
    return !file.Query("SELECT 1 FROM sqlite_master WHERE name = 'sqlite_sequence' AND sql <> ?",
                       "CREATE TABLE sqlite_sequence(name,seq)")
                .Next();
}

static bool IsOk(Sqlite& file, const char* check) {
    auto result = file.Query(check);
    return result.Next() && result.Text(0) == "ok";
}

// Raises whatever else than damage keeps it from being looked at.
static State Look(const std::string& path, Sqlite::Use use) {
    if (!fs::exists(path)) return State::Missing;
    try {
        Sqlite file(path, use);
        if (file.Version() > PlayerStore::kVersion) return State::Newer;
        // Cut to nothing it would pass for a new one.
        if (!IsListed(file, "part") || !HasProperNames(file)) return State::Damaged;
        if (!IsOk(file, "PRAGMA quick_check(1)")) return State::Damaged;
        // Answers have the only index beside a table. Where the two don't agree, the oldest can't be
        // forgotten, and every request fails with that.
        bool agree = !IsListed(file, "answer") || IsOk(file, "PRAGMA integrity_check(answer)");
        return agree ? State::Sound : State::Damaged;
    } catch (const DamagedDatabaseException& e) {
        LogError(e.what());
        return State::Damaged;
    }
}

// Whether only pages are damaged that no table leads to. Should SQLite ever word that otherwise, the file
// counts as damaged.
static bool AreTablesSound(Sqlite& file) {
    auto check = file.Query("PRAGMA quick_check(1000000)");  // or it stops at the hundredth fault
    while (check.Next())
        for (const std::string& fault : Split(check.Text(0), "\n"))
            if (fault != "ok" && !fault.starts_with("***") && !fault.ends_with("never used") &&
                fault.find("reelist") == fault.npos)
                return false;
    return true;
}

// Tells whether all that is for good is sound without the rest, which is then gone: sessions and answers
// count for minutes. Damaged tables can't be dropped, as that reads them, but left out of a new file.
static bool LeaveOutShortLived(const std::string& path) {
    const auto time = fs::last_write_time(path);  // tells of which day a copy is
    try {
        Sqlite file(path);
        file.Run("PRAGMA writable_schema = ON");
        Sqlite::Transaction change(file);
        for (const SaveTable& table : SaveTables())
            if (!table.key)
                file.Run("DELETE FROM sqlite_master WHERE tbl_name IN (?, 'sqlite_sequence')", table.name);
        file.Run("PRAGMA writable_schema = RESET");
        // A table that has lost its upper page looks empty, and what hung on it unused.
        if (!AreTablesSound(file) || !file.Query("SELECT 1 FROM part").Next()) return false;
        change.Commit();
        file.CopyTo(path);
        fs::last_write_time(path, time);
        LogError("left out of " + path + ": damaged sessions or answers");
        return true;
    } catch (const StorageException&) {  // such as a full disk: the next start can still do it
        throw;
    } catch (const IOException& e) {  // some SQLites let nobody change their list of tables
        LogError(e.what());
        return false;
    }
}

// What is made anew anyway costs nothing else, wherever the disk has hit it.
static State Examine(const std::string& path, Sqlite::Use use) {
    State state = Look(path, use);
    return state == State::Damaged && LeaveOutShortLived(path) ? Look(path, use) : state;
}

static int64_t Number(Sqlite& file, const std::string& query) {
    auto row = file.Query(query);
    row.Next();
    return row.Int(0);
}
static int64_t CountDamaged(Sqlite& file, const SaveTable& table) {
    return Number(file, Format("SELECT COUNT(*) FROM {0} WHERE NOT {1}", table.name,
                               IsSoundIn(file, "main", table.name)));
}
static bool HasDamagedRows(Sqlite& file) {
    return std::ranges::any_of(SaveTables(),
                               [&](const SaveTable& table) { return CountDamaged(file, table) > 0; });
}

// ---------------------------------------------------------------- its copies

// The latest, and the last one of an earlier day.
static std::array<std::string, 2> CopiesOf(const std::string& path) {
    const std::string latest = path + ".copy";
    return {latest, OldNameOf(latest)};
}

static bool IsOfToday(const std::string& path) {
    struct stat status;
    if (stat(path.c_str(), &status) != 0) return false;
    return DateTime::FromUnixSeconds(status.st_mtime).Date() == DateTime::Today();
}

void CopySave(Sqlite& file) {
    if (file.Path() == ":memory:") return;
    auto [latest, old] = CopiesOf(file.Path());
    const std::string next = latest + ".next";
    try {
        // One with accounts never gives way to one without.
        if (!file.Query("SELECT 1 FROM player").Next()) return;
        // The next start needs the last copy to mend them.
        if (HasDamagedRows(file)) throw DamagedDatabaseException("some of them are damaged");
        file.CopyTo(next);  // where there is too little room for it, the others stay
        if (fs::exists(latest) && !IsOfToday(latest)) fs::rename(latest, old);
        fs::rename(next, latest);
    } catch (const std::exception& e) {
        LogError(std::string("no copy of the players: ") + e.what());
    }
}

// ---------------------------------------------------------------- its rows

namespace {
struct Place {
    int64_t player;  // below 0: what a server's players share
    const WireClass* record;
};
}  // namespace

static const WireClass* RecordNamed(std::string_view name) {
    auto record = std::ranges::find(KeptRecords(), name, &WireClass::name);
    return record == KeptRecords().end() ? nullptr : *record;
}

static std::vector<Place> AllRecords(Sqlite& file) {
    std::vector<Place> places;
    for (auto rows = file.Query("SELECT player, name FROM part"); rows.Next();)
        if (auto record = RecordNamed(rows.Text(1))) places.push_back({rows.Int(0), record});
    return places;
}

static std::string DataAt(Sqlite& file, const Place& place) {
    auto row =
        file.Query("SELECT data FROM part WHERE player = ? AND name = ?", place.player, place.record->name);
    return row.Next() ? row.Text(0) : "";
}

static bool IsReadable(const WireClass& record, const std::string& data) {
    try {
        return bool(ReadRecord(record, data));
    } catch (const Exception& e) {  // too little memory, for one, says nothing about the record
        LogError(e.what());
        return false;
    }
}

// Disks also write a page in the place of another one. An empty one looks sound.
static bool LacksAccounts(Sqlite& file) {
    auto isEmpty = [&](const char* table) {
        return !file.Query(Format("SELECT 1 FROM {0} LIMIT 1", table)).Next();
    };
    return !isEmpty("part") && (isEmpty("player") || isEmpty("password"));
}

// A record that nobody knows is another version's, or its name was hit: copies can tell.
static bool IsWhole(Sqlite& file) {
    if (HasDamagedRows(file) || LacksAccounts(file)) return false;
    for (auto rows = file.Query("SELECT name, data FROM part"); rows.Next();) {
        auto record = RecordNamed(rows.Text(0));
        if (!record || !IsReadable(*record, rows.Text(1))) return false;
    }
    return true;
}

// Tells how many there were.
static int64_t PutUnreadableAside(Sqlite& file) {
    std::vector<Place> unreadable;
    for (const Place& place : AllRecords(file))
        if (!IsReadable(*place.record, DataAt(file, place))) unreadable.push_back(place);
    for (const auto& [player, record] : unreadable) {
        file.Run("INSERT INTO unreadable SELECT player, name, data FROM part WHERE player = ? AND name = ?",
                 player, record->name);
        file.Run("DELETE FROM part WHERE player = ? AND name = ?", player, record->name);
    }
    return int64_t(unreadable.size());
}

// Adds what the table lacks of another one's rows, and tells how many that were.
static int64_t Take(Sqlite& file, const SaveTable& table, const std::string& database,
                    const std::string& from, const std::string& which) {
    file.Run(Format("INSERT OR IGNORE INTO main.{0} ({1}) SELECT {1} FROM {2}.{3} WHERE {4}", table.name,
                    ColumnsIn(file, database, from), database, from, which));
    return Number(file, "SELECT changes()");
}

static int64_t TakeFromCopy(Sqlite& file, const SaveTable& table, const std::string& copy) {
    if (ColumnsIn(file, copy, table.name).empty()) return 0;
    return Take(file, table, copy, table.name, IsSoundIn(file, copy, table.name));
}

// Gives players what they lack of what a new one has, and tells how much that was.
static int64_t BeginAnew(Sqlite& file) {
    std::vector<int64_t> players;  // neighbours have no records of their own
    for (auto rows = file.Query("SELECT id FROM player WHERE id IN (SELECT player FROM part)"); rows.Next();)
        players.push_back(rows.Int(0));
    ServerTables tables;
    GameTables::InUse use(tables);
    int64_t given = 0;
    for (int64_t id : players) {
        PlayerStore store(":memory:");
        Player player(store, id);
        FillNewPlayer(player);
        player.Save();
        for (auto rows = store.File().Query("SELECT name, data FROM part"); rows.Next();) {
            file.Run("INSERT OR IGNORE INTO part VALUES (?, ?, ?)", id, rows.Text(0), Blob{rows.Text(1)});
            given += Number(file, "SELECT changes()");
        }
    }
    return given;
}

// Made anew, as a row whose key was hit stands in a wrong place, where it leads others astray. Rows for good
// are never deleted: what only the copies have was lost.
static void Mend(Sqlite& file, const SaveTable& table, const std::vector<std::string>& copies,
                 SaveTrouble& trouble) {
    const bool holdsRecords = table.name == std::string_view("part");
    int64_t damaged = CountDamaged(file, table), unreadable = 0, back = 0;
    file.Run(Format("ALTER TABLE {0} RENAME TO earlier", table.name));
    file.Run(table.Declaration());
    const std::string isSound = IsSoundIn(file, "main", "earlier");
    Take(file, table, "main", "earlier", isSound);
    if (holdsRecords) damaged += unreadable = PutUnreadableAside(file);
    for (const std::string& copy : copies) back += TakeFromCopy(file, table, copy);
    // Most of what no copy has must be right.
    if (back < damaged) Take(file, table, "main", "earlier", "NOT " + isSound);
    file.Run("DROP TABLE earlier");
    trouble.restored |= back > 0;
    if (!holdsRecords) return;
    unreadable += PutUnreadableAside(file);
    if (back < std::max(damaged, unreadable)) trouble.lost = BeginAnew(file) > 0 || back < unreadable;
}

static void MendRows(Sqlite& file, SaveTrouble& trouble) {
    std::vector<std::string> copies;
    for (const std::string& copy : CopiesOf(file.Path())) {
        if (Examine(copy, Sqlite::ToRead) != State::Sound) continue;
        copies.push_back("copy" + std::to_string(copies.size()));
        file.Run("ATTACH ? AS " + copies.back(), copy);
    }
    Sqlite::Transaction change(file);
    for (const SaveTable& table : SaveTables())
        if (!table.key || !IsListed(file, table.name)) table.DeclareIn(file);
    for (const SaveTable& table : SaveTables()) {
        if (table.key)
            Mend(file, table, copies, trouble);
        else
            file.Run(
                Format("DELETE FROM {0} WHERE NOT {1}", table.name, IsSoundIn(file, "main", table.name)));
    }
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
                // A day may also be told by the ticks at which it began; no count goes as far.
                auto& value = *static_cast<int64_t*>(place);
                TakeBack(value, value > to ? 1 : LengthOf(member.ShortName()));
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
        // Periods are counted from year 1 on, not from either time.
        if (value > to / length && value <= (from + kFurthest) / length) value -= from / length - to / length;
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
        WireObject record = ReadRecord(*place.record, DataAt(store.File(), place));
        leap.TakeBack(*place.record, record.Data());
        store.File().Run("INSERT OR REPLACE INTO part VALUES (?, ?, ?)", place.player, place.record->name,
                         Blob{Serialization::Serialize(record)});
    }
    store.KeepTime({now, now});
    change.Commit();
}

// ---------------------------------------------------------------- its links

// Accounts were once found by the mere name that they are linked with. They stay linked with it, but only
// this user can say it now. Later tokens stand there with a mark (IdentityOf).
static void HideNames(PlayerStore& store) {
    std::vector<std::string> names;
    for (auto rows = store.File().Query("SELECT DISTINCT token FROM identity WHERE token NOT LIKE '#%'");
         rows.Next();)
        names.push_back(rows.Text(0));
    try {
        Sqlite::Transaction change(store.File());
        for (const std::string& name : names) {
            // One that was linked anew since then is right.
            store.File().Run("UPDATE OR IGNORE identity SET token = ? WHERE token = ?",
                             IdentityOf(PersonalToken::OfDigest(name)), name);
            store.File().Run("DELETE FROM identity WHERE token = ?", name);
        }
        change.Commit();
    } catch (const StorageException& e) {  // they can't be found until a start at which it works
        LogError(e.what());
    }
}

// ---------------------------------------------------------------- all of it

static bool LacksTables(Sqlite& file) {
    return std::ranges::any_of(SaveTables(),
                               [&](const SaveTable& table) { return !IsListed(file, table.name); });
}

// Whether players can go on with that file, once it is mended.
static bool PutInOrder(const std::string& path, SaveTrouble& trouble) {
    try {
        {
            Sqlite file(path);
            // Before the store changes tables of earlier versions, which gives their rows new seals.
            if (LacksTables(file) || !IsWhole(file)) MendRows(file, trouble);
        }
        PlayerStore store(path);
        store.KeepTime(store.LastTime());  // a byte in the file's head may forbid all writing
        BelieveMachine(store);
        HideNames(store);
        return true;
    } catch (const DamagedDatabaseException& e) {
        LogError(e.what());
        return false;
    }
}

// Whether there was one that players can go on with.
static bool TakeCopy(const std::string& path, SaveTrouble& trouble) {
    for (const std::string& copy : CopiesOf(path)) {
        if (Examine(copy, Sqlite::ToRead) != State::Sound) continue;
        Sqlite(copy, Sqlite::ToRead).CopyTo(path);
        if (PutInOrder(path, trouble)) return true;
        PutAside(path, "spoilt");
    }
    return false;
}

static SaveTrouble SeeTo(const std::string& path) {
    SaveTrouble trouble;
    State state = Examine(path, Sqlite::ToChange);
    if (state == State::Sound && PutInOrder(path, trouble)) {
        if (trouble.restored || trouble.lost || IsOfToday(CopiesOf(path)[0])) return trouble;
        Sqlite file(path);
        CopySave(file);
        return trouble;
    }
    trouble = {.newer = state == State::Newer};
    if (state != State::Missing) trouble.aside = PutAside(path, trouble.newer ? "newer" : "spoilt");
    if (!trouble.newer) trouble.restored = TakeCopy(path, trouble);
    if (!trouble.restored) PlayerStore begun(path);
    return trouble;
}

SaveTrouble SeeToSave(const std::string& path) {
    try {
        return SeeTo(path);
    } catch (const StorageException&) {
        throw;
    } catch (const fs::filesystem_error&) {  // tells as much
        throw;
    } catch (const std::exception& e) {
        throw UnseenSaveException(path + ": " + e.what());
    }
}
