// Makes the game's database of the text files of its tables. The build calls it:
//
//     make_tables content/tables data.db
#include <cstdio>
#include <filesystem>

#include "tools/tables/Database.h"

int main(int argc, char** argv) {
    if (argc != 3) return std::fputs("make_tables FOLDER DATABASE\n", stderr), 2;
    std::string unfinished = std::string(argv[2]) + ".new";
    std::filesystem::remove(unfinished);
    try {
        Zavel::Data::ZVSqlite sql(unfinished);
        sql.Open();
        sql.ExecuteReader("PRAGMA synchronous = OFF", {});
        MakeDatabase(argv[1], sql);
        sql.Close();
        std::filesystem::rename(unfinished, argv[2]);
        return 0;
    } catch (const std::exception& e) {
        std::fprintf(stderr, "%s\n", e.what());
        std::filesystem::remove(unfinished);
        return 1;
    }
}
