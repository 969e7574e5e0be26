/*
 * Reads the team limits shown on an instruction page: the first item of the file gives the
 * settings, and the lines below it are sorted by their first word. An unknown word raises
 * FormatException.
 */
#include "data/SystemInstructionDataAssets.h"

#include "engine/content/ReadFile.h"
#include "engine/content/Settings.h"

using Limits = SystemInstructionDataAssets;

static std::shared_ptr<Limits> Read(const Outline& outline, const std::string& file) {
    static const std::map<std::string, Limits::CheckpointData Limits::*> leagues = {
        {"bronze", &Limits::bronzeData},
        {"gold", &Limits::goldData},
        {"platinum", &Limits::platinumData},
        {"diamond", &Limits::diamondData}};
    // at(0) raises on a file without items, which makes the plain index below valid.
    auto limits = std::make_shared<Limits>(ReadSettings<Limits>(outline.items.at(0), file));
    for (const Outline& item : outline.items[0].items) {
        const std::string kind = item.Word(0);
        // These lines add up in file order; a repeated league line replaces the earlier one.
        if (kind == "progress")
            limits->checkpointDatas.push_back(ReadSettings<CheckpointDataAssets::CheckpointData>(item, file));
        else if (auto league = leagues.find(kind); league != leagues.end())
            (*limits).*league->second = ReadSettings<Limits::CheckpointData>(item, file);
        else
            throw FormatException(file + ": unknown limits \"" + kind + "\"");
    }
    return limits;
}

static const bool g_declared = RegisterAsset<Limits>({"instruction"}, [](const AssetLocation& at) {
    // The text is parsed once, here; each call of the returned function builds new limits from
    // that outline.
    return std::function(
        [outline = Outline::Parse(ReadText(at), at.file), file = at.file] { return Read(outline, file); });
});
