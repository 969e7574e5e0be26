// Small files whole. Both raise IOException with the path.
#pragma once

#include <string>

struct AssetLocation;

std::string ReadFile(const std::string& path);
// An asset's file of text, with what its family of keys gives in place of {names}.
std::string ReadText(const AssetLocation& location);
