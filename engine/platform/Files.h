// Where the program's files lie, and how it writes them.
#pragma once

#include <string>
#include <string_view>

// For what lasts between runs: a folder of the program's own below $XDG_DATA_HOME or ~/.local/share.
std::string PersistentFolder();
void SetPersistentFolder(std::string path);  // another installation's, or a test's

// For what comes with the program: "content", where the client was told to find it.
std::string ShippedFolder();
void SetShippedFolder(std::string path);

// Replaces the whole file, and makes its folder when that is missing. Killed at any moment, or with a full disk,
// it leaves the old content or the new one. Private files are readable for this user only. Raises IOException.
void ReplaceFile(const std::string& path, std::string_view content, bool isPrivate = false);
