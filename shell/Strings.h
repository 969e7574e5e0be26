// Every text a player reads, in the chosen language:
//     _titleText->SetText(Text(2712));                  // interface texts have numbers
//     _nameText->SetText(DataText("ITEM_NAME_", id));   // texts of the game's data a prefix and an id
// A text that is missing shows its id.
#pragma once

#include <string>
#include <string_view>

class StorageException;

std::string Text(int id);
// The number of a text that reaches Text() by a detour: {kind, 1602_text, "Place_Home"}. The tests look up
// those that are written so, as Text(1602) or as Text(kHome).
constexpr int operator""_text(unsigned long long id) { return int(id); }
std::string DataText(const std::string& id);
inline std::string DataText(std::string_view prefix, int64_t id) {
    return DataText(std::string(prefix) + std::to_string(id));
}
// Why nothing can be saved, and what to do about it.
std::string StorageText(const StorageException& failure);
