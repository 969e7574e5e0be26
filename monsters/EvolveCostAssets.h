// What stars cost, for a page that doesn't show the prices of the game's table. A file of the kind .costs:
//
//     cost rairtyID=1 star=2 cost=900
#pragma once

#include <optional>

#include "engine/scene/Fields.h"

struct EvolveCostAssets {
    struct EvolveCostData {
        int rairtyID = 0, star = 0, cost = 0;
        RECORD(EvolveCostData, field(rairtyID), field(star), field(cost))
    };
    std::vector<EvolveCostData> costDatas;
    // To gain that star. An empty list makes it free; one that only has others doesn't know.
    std::optional<int> GetCost(int rairtyID, int star) const;
};
