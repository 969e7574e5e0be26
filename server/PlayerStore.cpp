#include "server/PlayerStore.h"

#include "framework/security/Digests.h"
#include "net/wire/Serialization.h"

using Zavel::Data::Blob;
using Zavel::Runtime::Serializations::Serialization;
using Zavel::Security::ZVSHA256;

static constexpr int kKeptAnswers = 64;  // per player; a retry asks for one of the last few

PlayerStore::PlayerStore(const std::string& path) : _file(path) {
    _file.Run("CREATE TABLE IF NOT EXISTS player (id INTEGER PRIMARY KEY, server INTEGER NOT NULL)");
    _file.Run(
        "CREATE TABLE IF NOT EXISTS password (player INTEGER, digest TEXT, PRIMARY KEY (player, digest)) "
        "WITHOUT "
        "ROWID");
    _file.Run("CREATE TABLE IF NOT EXISTS session (player INTEGER PRIMARY KEY, key TEXT NOT NULL)");
    _file.Run(
        "CREATE TABLE IF NOT EXISTS part (player INTEGER, name TEXT, data BLOB NOT NULL, PRIMARY KEY "
        "(player, name)) WITHOUT ROWID");
    _file.Run(
        "CREATE TABLE IF NOT EXISTS answer (number INTEGER PRIMARY KEY AUTOINCREMENT, player INTEGER, "
        "request INTEGER, frame BLOB NOT NULL)");
    _file.Run("CREATE UNIQUE INDEX IF NOT EXISTS answer_request ON answer (player, request)");
    _file.Run(
        "CREATE TABLE IF NOT EXISTS time (id INTEGER PRIMARY KEY, machine INTEGER NOT NULL, game INTEGER NOT "
        "NULL)");
    if (_file.Version() != kVersion) _file.SetVersion(kVersion);
}

int64_t PlayerStore::NewPlayer(int serverNumber) {
    auto id = _file.Query(
        "INSERT INTO player VALUES ((SELECT COALESCE(MAX(id), 1000000) + 1 FROM player), ?) RETURNING id",
        serverNumber);
    id.Next();
    return id.Int(0);
}

std::optional<int> PlayerStore::ServerOf(int64_t player) {
    auto row = _file.Query("SELECT server FROM player WHERE id = ?", player);
    return row.Next() ? std::optional(int(row.Int(0))) : std::nullopt;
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
    return _file
        .Query("SELECT 1 FROM password WHERE player = ? AND digest = ?", player,
               ZVSHA256::GetSHA256HashString_String(password))
        .Next();
}

std::vector<int64_t> PlayerStore::Players(int serverNumber) {
    std::vector<int64_t> ids;
    for (auto rows = _file.Query("SELECT id FROM player WHERE server = ? ORDER BY id", serverNumber);
         rows.Next();)
        ids.push_back(rows.Int(0));
    return ids;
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
        auto row =
            _store.File().Query("SELECT data FROM part WHERE player = ? AND name = ?", Id, record.name);
        if (row.Next()) {
            part.stored = row.Text(0);
            part.record = ReadRecord(record, part.stored);
        }
        it = _parts.emplace(&record, std::move(part)).first;
    }
    return it->second.record.Data();
}

bool Player::Has(const WireClass& record) {
    return _parts.contains(&record) ||
           _store.File().Query("SELECT 1 FROM part WHERE player = ? AND name = ?", Id, record.name).Next();
}

void Player::Save() {
    for (auto& [record, part] : _parts) {
        std::string data = Serialization::Serialize(part.record);
        if (data == part.stored) continue;
        _store.File().Run("INSERT OR REPLACE INTO part VALUES (?, ?, ?)", Id, record->name, Blob{data});
        part.stored = std::move(data);
    }
}
