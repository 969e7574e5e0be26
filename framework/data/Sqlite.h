// A thin hold on SQLite for code that keeps its own data: a file, its statements, and changes that happen as
// a whole or not at all. The game's tables are read through ZVSqlite.
//
//     Sqlite file("players.db");
//     Sqlite::Transaction change(file);
//     file.Run("UPDATE part SET data = ? WHERE user = ?", blob, id);
//     change.Commit();
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Errors.h"

struct sqlite3;
struct sqlite3_stmt;

namespace Zavel::Data {

// The file is no database, or a damaged one.
class DamagedDatabaseException : public IOException {
    using IOException::IOException;
};

// Bytes, as opposed to text.
struct Blob {
    std::string bytes;
};

class Sqlite {
public:
    enum Use { ToChange, ToRead };
    // Creates the file when it is missing, for this user alone, unless it is only to be read. Every committed
    // change is on disk, even if the power fails.
    //
    // Statements may call digest(value, ...), which changes with any one byte of the values.
    explicit Sqlite(const std::string& path, Use use = ToChange);
    ~Sqlite() { Close(); }
    Sqlite(const Sqlite&) = delete;

    // Statements are prepared once; values only ever travel as parameters. Failures raise IOException, or
    // StorageException (engine/platform/Files.h) when nothing can be written.
    template <class... Values>
    void Run(std::string_view sql, const Values&... values) {
        Query(sql, values...).Next();
    }

    class Rows {
    public:
        ~Rows();
        Rows(const Rows&) = delete;
        bool Next();
        int64_t Int(int column) const;
        std::string Text(int column) const;  // also the bytes of a blob

    private:
        friend class Sqlite;
        Rows(Sqlite& file, sqlite3_stmt* statement) : _file(file), _statement(statement) {}
        Sqlite& _file;
        sqlite3_stmt* _statement;
    };
    template <class... Values>
    Rows Query(std::string_view sql, const Values&... values) {
        sqlite3_stmt* statement = Prepare(sql);
        int place = 0;
        (Bind(statement, ++place, values), ...);
        return Rows(*this, statement);
    }

    // Replaces that file with a copy of this one, as a whole or not at all.
    void CopyTo(const std::string& path);

    const std::string& Path() const { return _path; }

    // A number that the file carries for whoever writes it; 0 at first.
    int Version();
    void SetVersion(int version);

    // Takes everything back unless it is committed.
    class Transaction {
    public:
        explicit Transaction(Sqlite& file) : _file(file) { _file.Run("BEGIN IMMEDIATE"); }
        ~Transaction();
        void Commit();

    private:
        Sqlite& _file;
        bool _open = true;
    };

private:
    void SetUp();
    void Close();
    sqlite3_stmt* Prepare(std::string_view sql);
    void Bind(sqlite3_stmt* statement, int place, int64_t value);
    void Bind(sqlite3_stmt* statement, int place, int value) { Bind(statement, place, int64_t(value)); }
    void Bind(sqlite3_stmt* statement, int place, std::string_view value);
    void Bind(sqlite3_stmt* statement, int place, const Blob& value);
    [[noreturn]] void Fail() const;

    const std::string _path;
    sqlite3* _database = nullptr;
    std::unordered_map<std::string, sqlite3_stmt*> _statements;
};

}  // namespace Zavel::Data
