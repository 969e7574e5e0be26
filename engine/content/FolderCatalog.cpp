/*
 * Makes the files below a folder loadable by name. The constructor lists them once, under their
 * names without extension and under the folders they lie in, then reads "keys.txt" for families,
 * patterns that lead many keys to one file. Locate tries an exact file first, then the families,
 * then the folder names as labels. Nothing is watched afterwards, so files added later stay
 * unknown.
 */
#include "engine/content/FolderCatalog.h"

#include <filesystem>
#include <sstream>

#include "engine/content/ReadFile.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace fs = std::filesystem;

FolderCatalog::FolderCatalog(const std::string& folder) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) files.push_back(entry.path());
    // The order in which a directory is listed is unspecified; sorted, the same file wins every
    // time when two share a key.
    std::sort(files.begin(), files.end());
    for (const auto& path : files) {
        // The extension is looked up without its dot. A file gets one location for each kind it
        // can be loaded as.
        for (const AssetLoader* loader : FindAssetLoaders(path.extension().string().erase(0, 1))) {
            AssetLocation location{path.stem().string(), path.string(), {}, loader};
            // Each folder on the way is a label of its own: ui/icons/star.png is found under "ui"
            // and under "icons".
            for (const auto& label : path.parent_path().lexically_relative(folder))
                _labels[label.string()].push_back(location);
            AddFile(location.key, location);
        }
    }
    if (fs::exists(fs::path(folder) / "keys.txt")) ReadFamilies((fs::path(folder) / "keys.txt").string());
}

// One key may have several files as long as their kinds differ; of the same kind the first stays
// and the other is logged.
void FolderCatalog::AddFile(const std::string& key, AssetLocation location) {
    if (auto* first = FindFile(key, location.loader->kind))
        LogError("content key \"" + key + "\" has two files: " + first->file + " and " + location.file);
    else
        _files[key].push_back(std::move(location));
}

const AssetLocation* FolderCatalog::FindFile(const std::string& key, std::type_index kind) const {
    auto it = _files.find(key);
    if (it != _files.end())
        for (const auto& location : it->second)
            if (location.loader->kind == kind) return &location;
    return nullptr;
}

// Families are found by the end of their keys: the last literal text from its first '_' on.
static std::string_view Ending(std::string_view lastPiece) {
    // "_Big_L" is its own ending, "Big_L" has "_L", and a piece without '_' has an empty one.
    size_t at = lastPiece.find('_');
    return at == lastPiece.npos ? std::string_view() : lastPiece.substr(at);
}

// Splits each key into literal pieces and the names between them. "Icon_{id}_Big = icon" gives the
// pieces "Icon_" and "_Big", the name "id" and the ending "_Big".
void FolderCatalog::ReadFamilies(const std::string& file) {
    std::istringstream lines(ReadFile(file));
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        line.erase(std::remove(line.begin(), line.end(), ' '), line.end());
        if (line.empty() || line[0] == '#') continue;
        size_t equals = line.find('=');
        if (equals == line.npos)
            throw FormatException(file + ":" + std::to_string(number) + ": expected key = file");
        Family family{{}, {}, line.substr(equals + 1)};
        std::string_view key = std::string_view(line).substr(0, equals);
        for (size_t open; (open = key.find('{')) != key.npos;) {
            size_t close = std::min(key.find('}', open), key.size() - 1);
            family.pieces.emplace_back(key.substr(0, open));
            family.names.emplace_back(key.substr(open + 1, close - open - 1));
            key.remove_prefix(close + 1);
        }
        // The rest behind the last name is added even when empty, so there is always one piece
        // more than names, as Match requires.
        family.pieces.emplace_back(key);
        _families[std::string(Ending(key))].push_back(std::move(family));
    }
}

using Parameters = std::vector<std::pair<std::string, std::string>>;

// What stands for each name when the key belongs to the family; nothing when it doesn't.
static std::optional<Parameters> Match(const std::vector<std::string>& pieces,
                                       const std::vector<std::string>& names, std::string_view key) {
    if (!key.starts_with(pieces.front())) return {};
    key.remove_prefix(pieces.front().size());
    Parameters found;
    // "Story_12_en" against Story_{n}_{lang}: behind "Story_" the first name reaches to the next
    // "_" and takes "12", the last takes all that remains, "en".
    for (size_t i = 0; i < names.size(); ++i) {
        const std::string& next = pieces[i + 1];
        bool last = i + 1 == names.size();
        if (last && !key.ends_with(next)) return {};
        // The search starts at 1 because a name must stand for at least one character. Names
        // before the last take as little as they can.
        size_t end = last ? key.size() - next.size() : key.find(next, 1);
        if (end == key.npos || end == 0) return {};
        found.emplace_back(names[i], key.substr(0, end));
        key.remove_prefix(end + next.size());
    }
    // Matters for families without names, whose key must be equal as a whole.
    if (!key.empty()) return {};
    return found;
}

static std::string Fill(std::string text, const Parameters& parameters) {
    for (const auto& [name, value] : parameters) text = Replace(text, "{" + name + "}", value);
    return text;
}

std::vector<AssetLocation> FolderCatalog::Locate(std::string_view key, std::type_index kind) const {
    std::string name(key);
    if (auto* file = FindFile(name, kind)) return {*file};

    // Tries the longest ending first: "Icon_7_Big" looks under "_7_Big", then "_Big", then the
    // empty ending, which is always the last.
    for (size_t at = key.find('_');; at = key.find('_', at + 1)) {
        auto families = _families.find(at == key.npos ? "" : name.substr(at));
        if (families != _families.end()) {
            for (const Family& family : families->second) {
                auto parameters = Match(family.pieces, family.names, key);
                if (!parameters) continue;
                // A family whose file is missing or of another kind is passed over. The location
                // carries the key asked for, so Content caches each member of a family separately,
                // with its own parameters.
                if (auto* file = FindFile(Fill(family.target, *parameters), kind))
                    return {{name, file->file, std::move(*parameters), file->loader}};
            }
        }
        if (at == key.npos) break;
    }

    // Stays empty for an unknown key, which sends Content on to the next catalog.
    std::vector<AssetLocation> labelled;
    if (auto label = _labels.find(name); label != _labels.end())
        for (const auto& location : label->second)
            if (location.loader->kind == kind) labelled.push_back(location);
    return labelled;
}

// Lists real files only; the keys that families would accept don't appear.
std::vector<AssetLocation> FolderCatalog::All(std::type_index kind) const {
    std::vector<AssetLocation> all;
    for (const auto& [key, locations] : _files)
        for (const auto& location : locations)
            if (location.loader->kind == kind) all.push_back(location);
    std::sort(all.begin(), all.end(), [](const auto& a, const auto& b) { return a.key < b.key; });
    return all;
}
