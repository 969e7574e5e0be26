// Fills an empty database with the game's tables, from the text files in a folder.
#pragma once

#include <string>

#include "framework/data/ZVSqlite.h"

// Every table needs its file, "item.table"; more of its rows may stand in others, such as
// "item.events.table". "functions.txt" has the formulas that several of them use.
void MakeDatabase(const std::string& folder, Zavel::Data::ZVSqlite& sql);
