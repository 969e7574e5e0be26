/*
 * Keeps the list of stage point rewards, works out their states and cuts them into pages. Load
 * fills the list from the tables with every reward locked; Update then sets the states and page
 * indexes from an answer, so it has to follow each Load.
 */
#include "social/friends/StagePointRewards.h"

#include <algorithm>
#include <set>

#include "data/tables/Stages.h"

void StagePointRewards::Load() {
    auto rows = SelectAllFriendStageReward();
    // Pages are cut by position, so this order decides which page a reward is on. Equal ListIds
    // keep the order of the table.
    std::stable_sort(rows.begin(), rows.end(), [](auto& a, auto& b) { return a.ListId < b.ListId; });
    StagePointRewardList.clear();
    for (const auto& row : rows)
        StagePointRewardList.push_back({.StagePoint = row.StagePoint,
                                        .ListId = row.ListId,
                                        .ItemID = {row.ItemId1, row.ItemId2, row.ItemId3},
                                        .Quantity = {row.Quantity1, row.Quantity2, row.Quantity3}});
}

void StagePointRewards::Update(const ZVRR_FriendGetStageRewardFinishList& answer) {
    TotalStagePoints = answer._FriendStagePoint;
    std::set<int> claimed(answer._DataList.begin(), answer._DataList.end());
    CurSlotIndex = 0;
    for (auto& reward : StagePointRewardList) {
        bool reached = reward.StagePoint <= TotalStagePoints;
        // A claim counts only for a reward that the total reaches; below that it stays locked.
        reward.RewardState = !reached                              ? StagePointRewardData::Locked
                             : claimed.contains(reward.StagePoint) ? StagePointRewardData::Claimed
                                                                   : StagePointRewardData::Reached;
        CurSlotIndex += reached;
    }
    // 60 reached rewards give page 2, and 240 would give 9, which is held at 7.
    LimitPageIndex = std::min(CurSlotIndex / StageRewardGroupNum, MaxGroupID);
    OpenPageIndex = 0;
    // Reads the states set above, so it must come after that loop.
    for (int page = 0; page < LimitPageIndex; ++page)
        OpenPageIndex += std::ranges::all_of(
            Page(page), [](auto& reward) { return reward.RewardState == StagePointRewardData::Claimed; });
}

std::span<const StagePointRewardData> StagePointRewards::Page(int page) const {
    std::span all(StagePointRewardList);
    // Held at the end of the list, since subspan must not start past it; a page beyond gives an
    // empty span. The span views the vector and is void after the next Load.
    auto rest = all.subspan(std::min(size_t(page * StageRewardGroupNum), all.size()));
    // Of 210 rewards, page 7 starts at 175 and holds the remaining 35 instead of 25.
    return page == MaxGroupID ? rest : rest.first(std::min(rest.size(), size_t(StageRewardGroupNum)));
}

void StagePointRewards::SetGroupStageRewardGetState(int page) {
    // Page gives a view that is read-only, so the entries are changed through their positions in
    // the list.
    const size_t count = Page(page).size(), first = size_t(page * StageRewardGroupNum);
    for (size_t i = first; i < first + count; ++i)
        if (int& state = StagePointRewardList[i].RewardState; state == StagePointRewardData::Reached)
            state = StagePointRewardData::Claimed;
}
