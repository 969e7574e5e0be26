// Sees to the file of players before a server uses it, so that one bad sector ends nobody's game. Every row
// is looked at once. What is damaged comes from a copy, or else is put aside alone and begins anew. What only
// counts for minutes, such as answers, costs nothing else.
// Whatever else goes wrong raises UnseenSaveException, or StorageException, and moves nothing.
#pragma once

#include <string>

#include "framework/data/Sqlite.h"

struct SaveTrouble {
    std::string aside;      // where the file was put, when none of it could be used
    bool newer = false;     // as a later version wrote it; otherwise it was damaged
    bool restored = false;  // all or some of it, from the copy
    bool lost = false;      // some of it wasn't in the copy either
};
SaveTrouble SeeToSave(const std::string& path);

// Copies the save beside itself: at each day's first start, when the hour turns and when the server ends. The
// last copy of an earlier day stays too. A damaged save replaces no copy.
void CopySave(Zavel::Data::Sqlite& file);
