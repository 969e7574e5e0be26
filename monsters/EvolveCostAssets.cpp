/*
 * Looks up star prices in a page's own list and registers the loader that reads such lists from
 * files.
 */
#include "monsters/EvolveCostAssets.h"

#include <algorithm>

#include "engine/content/Content.h"
#include "engine/content/ReadFile.h"
#include "engine/content/Settings.h"

std::optional<int> EvolveCostAssets::GetCost(int rairtyID, int star) const {
    if (costDatas.empty()) return 0;
    auto found = std::ranges::find_if(
        costDatas, [=](const auto& data) { return data.rairtyID == rairtyID && data.star == star; });
    // The first match counts, so a duplicate row further down has no effect.
    return found == costDatas.end() ? std::nullopt : std::optional(found->cost);
}

static const bool g_declared = RegisterAsset<EvolveCostAssets>({"costs"}, [](const AssetLocation& at) {
    // The text is parsed here; the returned function builds the asset from the captured outline.
    return std::function([outline = Outline::Parse(ReadText(at), at.file), file = at.file] {
        auto costs = std::make_shared<EvolveCostAssets>();
        for (const Outline& item : outline.items)
            costs->costDatas.push_back(ReadSettings<EvolveCostAssets::EvolveCostData>(item, file));
        return costs;
    });
});
