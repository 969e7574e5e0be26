// Sees to the file of players before a server uses it, so that one bad sector ends nobody's game. Every
// record is read once. What can't be read comes from a copy, which each day's first start makes, or else is
// put aside alone and begins anew.
#pragma once

#include <string>

struct SaveTrouble {
    std::string aside;      // where the file was put, when none of it could be used
    bool newer = false;     // as a later version wrote it; otherwise it was damaged
    bool restored = false;  // all or some of it, from the copy
    bool lost = false;      // some of it wasn't in the copy either
};
SaveTrouble SeeToSave(const std::string& path);
