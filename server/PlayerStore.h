// What the server knows of its players, in one SQLite file. A player's state is a set of records of the
// protocol, or declared like them: the list of monsters that a request answers with is also how they are
// kept.
//
//     auto& items = player.Part<ZVRR_ItemList>();   // loaded on first use, saved with the request if it
//     changed
#pragma once

#include <concepts>
#include <map>
#include <span>

#include "framework/data/Sqlite.h"
#include "net/wire/Wire.h"

class PlayerStore;

// Every record that players' files hold. The files name them and their members as the program does, so what
// is renamed here is lost there: tests/server/SavesTest.cpp sees to it.
std::vector<const WireClass*>& KeptRecords();
template <WireRecord T>
inline const bool g_isKept = (KeptRecords().push_back(&T::Wire()), true);

// A record as a file holds it. Raises what the wire format does when it can't be read.
WireObject ReadRecord(const WireClass& record, std::string_view data);

class Player {
public:
    Player(PlayerStore& store, int64_t id) : _store(store), Id(id) {}

    template <WireRecord T>
    T& Part() {
        (void)g_isKept<T>;
        return *static_cast<T*>(Load(T::Wire()));
    }
    // As `begin` fills it while the player has none: accounts are older than many a feature. Such a part is
    // only asked for in this way.
    template <WireRecord T, std::invocable<T&> Begin>
    T& Part(Begin begin) {
        bool isNew = !Has(T::Wire());
        T& part = Part<T>();
        if (isNew) begin(part);
        return part;
    }
    // Writes what has changed since it was loaded.
    void Save();

private:
    struct Loaded {
        WireObject record;
        std::string stored;  // as it stands in the file
    };
    void* Load(const WireClass& record);
    bool Has(const WireClass& record);

    PlayerStore& _store;
    std::map<const WireClass*, Loaded> _parts;

public:
    const int64_t Id;
};

// One of the file's tables. Disks change bytes without a word, so each row ends with its seal: a digest that
// SQLite writes along with it.
struct SaveTable {
    const char* name;
    const char* columns;  // those of later versions can be empty, or have a DEFAULT
    // Rows with one are for good: the player would miss them. The others only count for a while.
    const char* key = nullptr;

    std::string ColumnNames() const;
    std::string Declaration() const;
    // One that is missing is made. One that stands there otherwise is made anew around its sound rows: the
    // first saves had no seals, and with a damaged declaration nothing could be written any more.
    void DeclareIn(Zavel::Data::Sqlite& file) const;
};
std::span<const SaveTable> SaveTables();
// How the table "identity" names whom a sign-in service's token stands for.
std::string IdentityOf(const std::string& token);
// Of one as it stands in a file, "" when it isn't there; an earlier version's may lack some.
std::string ColumnsIn(Zavel::Data::Sqlite& file, const std::string& database, const std::string& table);
// The condition that a row of it is as it was written. Where there were no seals yet, all are.
std::string IsSoundIn(Zavel::Data::Sqlite& file, const std::string& database, const std::string& table);

class PlayerStore {
public:
    // Raise it when earlier versions would misread what this one writes.
    static constexpr int kVersion = 2;

    // ":memory:" keeps nothing.
    explicit PlayerStore(const std::string& path);

    Zavel::Data::Sqlite& File() { return _file; }
    // Comes before anybody hears that an account isn't there, as he would begin anew: a damaged row can't be
    // found either. Raises DamagedDatabaseException.
    void LookThrough(const char* table);
    // Accounts have seven digits: players find each other by them.
    int64_t NewPlayer(int serverNumber);
    // The server that an account belongs to; none for an unknown account.
    std::optional<int> ServerOf(int64_t player);
    // A new password for one more device. Only its digest is kept: the caller is the last to see it.
    std::string AddPassword(int64_t player);
    bool HasPassword(int64_t player, const std::string& password);
    std::vector<int64_t> Players(int serverNumber);
    // None when the player has no such record. One that isn't as it was written raises
    // DamagedDatabaseException: with the next change it would be sealed as if it were sound.
    std::optional<std::string> Record(int64_t player, std::string_view name);

    // Makes the key that the player's requests carry from now on; earlier ones are void.
    std::string OpenSession(int64_t player);
    bool HasSession(int64_t player, const std::string& key);

    // The answers given lately, by player and request number.
    std::optional<std::string> Answer(int64_t player, int64_t request);
    void KeepAnswer(int64_t player, int64_t request, const std::string& frame);

    // When the last change was made: in ticks of the machine's calendar, and of the game's.
    struct Time {
        int64_t machine = 0, game = 0;
    };
    Time LastTime();
    void KeepTime(Time now);

private:
    Zavel::Data::Sqlite _file;
};
