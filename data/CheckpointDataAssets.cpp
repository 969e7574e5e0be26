/*
 * Turns a settings file with a single "lineup" at its top into a CheckpointDataAssets. Read takes
 * the settings of that item, then sorts its children by their first word into two lists and two
 * single entries, and EntryFor picks from such a list. Read is reached in two ways: InFile keeps
 * one fixed file for the whole run, while the registered loader builds a new object at each call
 * of the function it returns.
 */
#include "data/CheckpointDataAssets.h"

#include "engine/content/ReadFile.h"
#include "engine/content/Settings.h"
#include "engine/platform/Files.h"

using CheckpointData = CheckpointDataAssets::CheckpointData;

// The last entry whose Checkpoint is not above the value wins, so entries should ascend: with 0,
// 10 and 20, a value of 15 gives the second. A value below all gives the first. The list must not
// be empty, and the result refers into it.
const CheckpointData& EntryFor(const std::vector<CheckpointData>& entries, int value) {
    size_t found = 0;
    for (size_t i = 0; i < entries.size(); ++i)
        if (entries[i].Checkpoint <= value) found = i;
    return entries[found];
}

// With 3 general, 2 special and 1 main battle this is 6; if the first two share 4 places, it is 5.
// When all share, AllCommonQuantity already includes the main battle.
int CheckpointData::Capacity() const {
    if (IsAllTogether) return AllCommonQuantity;
    int others =
        IsGeneralAndSpecialTogether ? GeneralAndSpecialCommonQuantity : GeneralQuantity + SpecialQuantity;
    return others + MainBattleQuantity;
}

CheckpointData CheckpointDataAssets::HellMainLine(int enemies) const {
    // With 5 enemies and an offset of 2 each quantity is 7, and so is Capacity, since all share
    // the same places.
    int quantity = enemies + HellOffset;
    return {.OpenPoint = 39,
            .GeneralQuantity = quantity,
            .SpecialQuantity = quantity,
            .MainBattleQuantity = quantity,
            .IsAllTogether = true,
            .AllCommonQuantity = quantity};
}

static std::shared_ptr<CheckpointDataAssets> Read(const Outline& outline, const std::string& file) {
    if (outline.items.size() != 1 || outline.items[0].Word(0) != "lineup")
        throw FormatException(file + ": it has one \"lineup\" at the top");
    auto lineup =
        std::make_shared<CheckpointDataAssets>(ReadSettings<CheckpointDataAssets>(outline.items[0], file));
    // A second "tower" or "altar" replaces the first, and a missing one keeps its defaults.
    for (const Outline& item : outline.items[0].items) {
        auto data = ReadSettings<CheckpointData>(item, file);
        const std::string kind = item.Word(0);
        if (kind == "progress")
            lineup->CheckpointDatas.push_back(data);
        else if (kind == "arena")
            lineup->ArenaDatas.push_back(data);
        else if (kind == "tower")
            lineup->MagicTowerData = data;
        else if (kind == "altar")
            lineup->AltarData = data;
        else
            throw FormatException(file + ": unknown kind of battle \"" + kind + "\"");
    }
    // EntryFor reads the first entry even if none fits, so neither list may be empty.
    if (lineup->CheckpointDatas.empty() || lineup->ArenaDatas.empty())
        throw FormatException(file + ": it needs a \"progress\" and an \"arena\"");
    return lineup;
}

const CheckpointDataAssets& CheckpointDataAssets::InFile() {
    static const std::string file = ContentFolder() + "/worlds/Lineup.lineup";
    // Read at the first call only. If that throws, the next call tries again.
    static const auto lineup = Read(Outline::Parse(ReadFile(file), file), file);
    return *lineup;
}

static const bool g_declared = RegisterAsset<CheckpointDataAssets>({"lineup"}, [](const AssetLocation& at) {
    return std::function(
        [outline = Outline::Parse(ReadText(at), at.file), file = at.file] { return Read(outline, file); });
});
