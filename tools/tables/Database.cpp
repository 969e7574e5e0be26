/*
 * Turns a folder of text files into a filled database. The files are first grouped by the table
 * their names begin with; then each table the program knows is created from its schema and its
 * files are read into it row by row. Formulas from functions.txt are loaded before any table,
 * since all of them may use them.
 */
#include "tools/tables/Database.h"

#include <filesystem>
#include <map>

#include "engine/core/Text.h"
#include "tools/tables/TableReader.h"

namespace fs = std::filesystem;
using namespace Zavel::Data;

// By table. They are read in the order of their names: "skill.kinds.table" before "skill.table".
using TableFiles = std::map<std::string, std::set<std::string>>;

static TableFiles FilesIn(const std::string& folder) {
    TableFiles files;
    for (const auto& entry : fs::directory_iterator(folder))
        if (entry.path().extension() == ".table")
            files[Split(entry.path().filename().string(), ".").at(0)].insert(entry.path().string());
    return files;
}

static void Fill(const TableData& table, const std::set<std::string>& files,
                 const Formula::Functions& functions, ZVSqlite& sql) {
    for (const std::string& statement : table.Schema()) sql.ExecuteReader(statement, {});
    std::vector<std::string_view> columns;
    for (const TableColumn& column : table.Columns) columns.push_back(column.name);
    TableReader reader(table, functions);  // one for all, as no two files may hold the same row
    for (const std::string& file : files)
        reader.Read(file, [&](const std::vector<std::string>& row) {
            // Values and columns are matched by place alone, so both have to follow the order of
            // the table's columns.
            sql.Insert(table.TableName, columns, std::vector<Value>(row.begin(), row.end()));
        });
}

void MakeDatabase(const std::string& folder, ZVSqlite& sql) {
    Formula::Functions functions = Formula::BuiltIn();
    Formula::ReadFunctions(folder + "/functions.txt", functions);
    TableFiles files = FilesIn(folder);
    // An exception on the way skips the COMMIT, so a half-filled database is not kept.
    sql.ExecuteReader("BEGIN", {});
    for (const TableData* table : TableData::All()) {
        // Takes the files out of the list, so whatever is left after the loop belongs to no table,
        // such as one with a misspelt name.
        auto found = files.extract(std::string(table->TableName));
        if (!found) throw IOException("a table has no file: " + std::string(table->TableName));
        Fill(*table, found.mapped(), functions, sql);
    }
    if (!files.empty()) throw IOException("no table has this name: " + files.begin()->first);
    sql.ExecuteReader("COMMIT", {});
}
