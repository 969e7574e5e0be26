/*
 * Keeps players in an SQLite file and seals each row, so that changed bytes can be noticed.
 * Opening the store brings the tables to the form in kTables, with a generated seal column over
 * the others. A Player loads its records one by one through Record, holds them along with the
 * bytes they came from, and Save writes back those that differ. ServerOf and HasPassword go
 * through LookThrough before they report that nothing was found.
 */
#include "server/PlayerStore.h"

#include "engine/core/Format.h"
#include "engine/core/Text.h"
#include "framework/security/Digests.h"
#include "net/wire/Serialization.h"
#include "server/Belongings.h"

using Zavel::Data::Blob;
using Zavel::Runtime::Serializations::Serialization;
using Zavel::Security::ZVSHA256;

static constexpr int kKeptAnswers = 64;  // per player; a retry asks for one of the last few

// ---------------------------------------------------------------- the file's tables

static constexpr SaveTable kTables[] = {
    {"player", "id INTEGER, server INTEGER NOT NULL", "id"},
    {"password", "player INTEGER, digest TEXT", "player, digest"},
    {"identity", "service TEXT, token TEXT, server INTEGER, player INTEGER", "service, token, server"},
    {"part", "player INTEGER, name TEXT, data BLOB NOT NULL", "player, name"},
    {"redeemed", "code TEXT, player INTEGER", "code, player"},
    {"receipts", "receipt TEXT, player INTEGER", "receipt"},
    {"time", "id INTEGER, machine INTEGER NOT NULL, game INTEGER NOT NULL", "id"},
    {"session", "player INTEGER PRIMARY KEY, key TEXT NOT NULL"},
    {"answer",
     "number INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER, request INTEGER, frame BLOB NOT NULL"},
    {"unreadable", "player INTEGER, name TEXT, data BLOB"},  // parts that were put aside
};
std::span<const SaveTable> SaveTables() { return kTables; }

std::string IdentityOf(const std::string& token) { return "#" + ZVSHA256::GetSHA256HashString_String(token); }

// Takes the first word of each column: "id INTEGER, server INTEGER NOT NULL" gives "id, server". A
// column's own declaration must not contain a comma followed by a space, which would split it.
std::string SaveTable::ColumnNames() const {
    std::string names;
    for (const std::string& column : Split(columns, ", "))
        names += (names.empty() ? "" : ", ") + column.substr(0, column.find(' '));
    return names;
}
// DeclareIn compares this text with the one in the file, so a change of even one space makes it
// rebuild the table.
std::string SaveTable::Declaration() const {
    std::string end = key ? Format(", PRIMARY KEY ({0})) WITHOUT ROWID", key) : ")";
    return Format("CREATE TABLE {0} ({1}, seal INTEGER AS (digest({2})) STORED", name, columns,
                  ColumnNames()) +
           end;
}
std::string ColumnsIn(Zavel::Data::Sqlite& file, const std::string& database, const std::string& table) {
    auto names = file.Query("SELECT group_concat(name, ', ') FROM pragma_table_info(?, ?)", table, database);
    names.Next();
    return names.Text(0);
}

std::string IsSoundIn(Zavel::Data::Sqlite& file, const std::string& database, const std::string& table) {
    constexpr int kStored = 3;  // SQLite's number for columns that it computes and writes itself
    auto seal = file.Query("SELECT name FROM pragma_table_xinfo(?, ?) WHERE hidden = ?", table, database,
                           kStored);
    if (!seal.Next()) return "TRUE";
    // Uses the columns that the table has in the file, as its seals were made over those. IS gives
    // true or false even for NULL, so the negation in LookThrough finds such rows too.
    return Format("{0} IS digest({1})", seal.Text(0), ColumnsIn(file, database, table));
}

void SaveTable::DeclareIn(Zavel::Data::Sqlite& file) const {
    const std::string declaration = Declaration();
    std::string found;
    if (auto row = file.Query("SELECT sql FROM sqlite_master WHERE name = ?", name); row.Next())
        found = row.Text(0);
    if (found == declaration) return;
    if (!found.empty()) file.Run(Format("ALTER TABLE {0} RENAME TO earlier", name));
    file.Run(declaration);
    if (found.empty()) return;
    // Both lists name the earlier table's columns, so each must still exist in the new one; added
    // ones get their default or NULL. Rows that break a constraint of the new table are left out
    // instead of ending the copy.
    file.Run(Format("INSERT OR IGNORE INTO {0} ({1}) SELECT {1} FROM earlier WHERE {2}", name,
                    ColumnsIn(file, "main", "earlier"), IsSoundIn(file, "main", "earlier")));
    file.Run("DROP TABLE earlier");
}

PlayerStore::PlayerStore(const std::string& path) : _file(path) {
    Zavel::Data::Sqlite::Transaction change(_file);
    for (const SaveTable& table : kTables) table.DeclareIn(_file);
    if (int version = _file.Version(); version != kVersion) {
        if (version < 2) _file.Run("DELETE FROM answer");  // some told passwords
        _file.SetVersion(kVersion);
    }
    // Comes after the tables, as an index goes with its table when that is renamed and dropped.
    // Without it, the OR REPLACE in KeepAnswer would see no conflict and keep two answers to one
    // request.
    _file.Run("CREATE UNIQUE INDEX IF NOT EXISTS answer_request ON answer (player, request)");
    change.Commit();
}

// ---------------------------------------------------------------- what it knows

// The first of a file gets any number: devices still know by theirs the players of one that was lost.
int64_t PlayerStore::NewPlayer(int serverNumber) {
    // With no players and a draw of 4200000, the first id is 4200001 and the next 4200002. The
    // seal is computed and so isn't among the values.
    auto id = _file.Query(
        "INSERT INTO player VALUES (COALESCE((SELECT MAX(id) FROM player), ?) + 1, ?) RETURNING id",
        DrawNumber(1'000'000, 9'000'000), serverNumber);
    id.Next();
    return id.Int(0);
}

void PlayerStore::LookThrough(const char* table) {
    // Reads the whole table when nothing is damaged, so it belongs after a failed lookup and not
    // before each one.
    if (_file.Query(Format("SELECT 1 FROM {0} WHERE NOT {1}", table, IsSoundIn(_file, "main", table))).Next())
        throw Zavel::Data::DamagedDatabaseException(Format("{0}: {1} is damaged", _file.Path(), table));
}

std::optional<int> PlayerStore::ServerOf(int64_t player) {
    auto row = _file.Query("SELECT server FROM player WHERE id = ?", player);
    if (row.Next()) return int(row.Int(0));
    LookThrough("player");
    return std::nullopt;
}

// Passwords are drawn at random and as long as their digests: nothing is gained by trying them one by one.
std::string PlayerStore::AddPassword(int64_t player) {
    auto random = _file.Query("SELECT lower(hex(randomblob(16)))");
    random.Next();
    std::string password = random.Text(0);
    _file.Run("INSERT INTO password VALUES (?, ?)", player, ZVSHA256::GetSHA256HashString_String(password));
    return password;
}

bool PlayerStore::HasPassword(int64_t player, const std::string& password) {
    const std::string digest = ZVSHA256::GetSHA256HashString_String(password);
    if (_file.Query("SELECT 1 FROM password WHERE player = ? AND digest = ?", player, digest).Next())
        return true;
    LookThrough("password");
    return false;
}

std::vector<int64_t> PlayerStore::Players(int serverNumber) {
    std::vector<int64_t> ids;
    for (auto rows = _file.Query("SELECT id FROM player WHERE server = ? ORDER BY id", serverNumber);
         rows.Next();)
        ids.push_back(rows.Int(0));
    return ids;
}

std::optional<std::string> PlayerStore::Record(int64_t player, std::string_view name) {
    // digest must take the columns in the order of kTables, as the seal does; in another order
    // sound rows would look damaged.
    auto row =
        _file.Query("SELECT data, seal IS digest(player, name, data) FROM part WHERE player = ? AND name = ?",
                    player, name);
    if (!row.Next()) return std::nullopt;
    if (!row.Int(1))
        throw Zavel::Data::DamagedDatabaseException(
            Format("{0}: {1} of {2} is damaged", _file.Path(), std::string(name), player));
    return row.Text(0);
}

std::string PlayerStore::OpenSession(int64_t player) {
    auto key = _file.Query(
        "INSERT OR REPLACE INTO session VALUES (?, lower(hex(randomblob(16)))) RETURNING key", player);
    key.Next();
    return key.Text(0);
}

bool PlayerStore::HasSession(int64_t player, const std::string& key) {
    return _file.Query("SELECT 1 FROM session WHERE player = ? AND key = ?", player, key).Next();
}

std::optional<std::string> PlayerStore::Answer(int64_t player, int64_t request) {
    auto row = _file.Query("SELECT frame FROM answer WHERE player = ? AND request = ?", player, request);
    return row.Next() ? std::optional(row.Text(0)) : std::nullopt;
}

void PlayerStore::KeepAnswer(int64_t player, int64_t request, const std::string& frame) {
    _file.Run("INSERT OR REPLACE INTO answer (player, request, frame) VALUES (?, ?, ?)", player, request,
              Blob{frame});
    // The subquery finds the 65th newest number: with 1 to 65 kept, that is 1, and 2 to 65 stay.
    // With 64 or fewer it is NULL and nothing is deleted.
    _file.Run(
        "DELETE FROM answer WHERE player = ? AND number <= (SELECT number FROM answer WHERE player = ? ORDER "
        "BY number DESC LIMIT 1 OFFSET ?)",
        player, player, kKeptAnswers);
}

PlayerStore::Time PlayerStore::LastTime() {
    auto row = _file.Query("SELECT machine, game FROM time");
    return row.Next() ? Time{row.Int(0), row.Int(1)} : Time();
}

void PlayerStore::KeepTime(Time now) {
    _file.Run("INSERT OR REPLACE INTO time VALUES (1, ?, ?)", now.machine, now.game);
}

std::vector<const WireClass*>& KeptRecords() {
    // Made on first use, so it is there for the g_isKept initialisers of other files, whose order
    // at start isn't fixed.
    static std::vector<const WireClass*> records;
    return records;
}

WireObject ReadRecord(const WireClass& record, std::string_view data) {
    WireObject read = Serialization::Deserialize(data);
    if (read.Class() != &record) throw FormatException("no " + std::string(record.name));
    return read;
}

void* Player::Load(const WireClass& record) {
    auto it = _parts.find(&record);
    if (it == _parts.end()) {
        Loaded part{WireObject(record), {}};
        if (auto data = _store.Record(Id, record.name)) {
            part.stored = std::move(*data);
            part.record = ReadRecord(record, part.stored);
        }
        // Added only after reading went well: a damaged record raises before it is in _parts, so
        // Save can't write an empty one over it. Map nodes don't move, so references from Part
        // outlast later loads.
        it = _parts.emplace(&record, std::move(part)).first;
    }
    return it->second.record.Data();
}

bool Player::Has(const WireClass& record) {
    // Parts in memory count before they are saved, or a second Part(begin) on the same Player
    // would fill them again.
    return _parts.contains(&record) ||
           _store.File().Query("SELECT 1 FROM part WHERE player = ? AND name = ?", Id, record.name).Next();
}

void Player::Save() {
    for (auto& [record, part] : _parts) {
        std::string data = Serialization::Serialize(part.record);
        // For a part that had no row, stored is empty, so whatever it serializes to is written,
        // even if nobody filled it.
        if (data == part.stored) continue;
        _store.File().Run("INSERT OR REPLACE INTO part VALUES (?, ?, ?)", Id, record->name, Blob{data});
        part.stored = std::move(data);
    }
}
