// The content that lies in a folder. A file's name without its extension is its key, the names of the folders
// above it are its labels. "keys.txt" maps whole families of keys to one file:
//
//     {monster}-{occupation}_MonsterIcon = monster{monster}
//     {id}_ItemIcon = item_any
//
// The first line whose file exists counts; what stood in the braces reaches the loader as parameters.
#pragma once

#include <unordered_map>

#include "engine/content/Content.h"

class FolderCatalog : public Catalog {
public:
    explicit FolderCatalog(const std::string& folder);
    std::vector<AssetLocation> Locate(std::string_view key, std::type_index kind) const override;
    // Every asset of a kind, for tests and tools that go through all of them.
    std::vector<AssetLocation> All(std::type_index kind) const;

private:
    struct Family {
        std::vector<std::string> pieces;  // texts around the braces: one more than there are names
        std::vector<std::string> names;
        std::string target;
    };
    void AddFile(const std::string& key, AssetLocation location);
    void ReadFamilies(const std::string& file);
    const AssetLocation* FindFile(const std::string& key, std::type_index kind) const;

    std::unordered_map<std::string, std::vector<AssetLocation>> _files, _labels;
    std::unordered_map<std::string, std::vector<Family>> _families;  // by the text after the last brace
};
