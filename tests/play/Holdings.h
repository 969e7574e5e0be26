// All that the client holds of its player: the next login has to bring back the same.
//
//     Holdings held = TakeStock();
//     ...                                 // the player logs in anew
//     co_await AskForPages(held);
//     std::string different = Difference(held, TakeStock());
#pragma once

#include <map>
#include <string>

#include "engine/core/Task.h"

// What each thing is, by its kind and its name.
using Holdings = std::map<std::string, std::map<std::string, std::string>>;

Holdings TakeStock();
// Asks for what no login brings, as the pages do that show it; only for kinds that are held.
Task<> AskForPages(const Holdings& held);
// A line for each thing that isn't the same.
std::string Difference(const Holdings& held, const Holdings& owned);
