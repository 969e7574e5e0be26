// The whole of a small file; raises IOException with its path.
#pragma once

#include <string>

std::string ReadFile(const std::string& path);
