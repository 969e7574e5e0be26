#include "tools/tables/Database.h"

#include <filesystem>

#include "tools/tables/TableReader.h"

namespace fs = std::filesystem;
using namespace Zavel::Data;

static void Fill(const TableData& table, const std::string& file, const Formula::Functions& functions,
                 ZVSqlite& sql) {
    for (const std::string& statement : table.Schema()) sql.ExecuteReader(statement, {});
    std::vector<std::string_view> columns;
    for (const TableColumn& column : table.Columns) columns.push_back(column.name);
    TableReader(table, functions).Read(file, [&](const std::vector<std::string>& row) {
        sql.Insert(table.TableName, columns, std::vector<Value>(row.begin(), row.end()));
    });
}

void MakeDatabase(const std::string& folder, ZVSqlite& sql) {
    Formula::Functions functions = Formula::BuiltIn();
    Formula::ReadFunctions(folder + "/functions.txt", functions);
    std::set<std::string> files;
    for (const auto& entry : fs::directory_iterator(folder))
        if (entry.path().extension() == ".table") files.insert(entry.path().string());
    sql.ExecuteReader("BEGIN", {});
    for (const TableData* table : TableData::All()) {
        std::string file = folder + "/" + std::string(table->TableName) + ".table";
        if (!files.erase(file)) throw IOException("a table has no file: " + file);
        Fill(*table, file, functions, sql);
    }
    if (!files.empty()) throw IOException("no table has this name: " + *files.begin());
    sql.ExecuteReader("COMMIT", {});
}
