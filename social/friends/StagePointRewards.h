// Rewards for the stages that a player's friends have won together: a list that is claimed in pages.
#pragma once

#include <array>
#include <span>
#include <utility>
#include <vector>

#include "net/records/Friend.h"

struct StagePointRewardData {
    enum State { Locked, Reached, Claimed };

    int StagePoint = 0;  // the total from which on it is given, and its key
    int ListId = 0;
    int RewardState = Locked;
    std::array<int, 3> ItemID{}, Quantity{};

    // As (item, quantity), with the empty places.
    std::array<std::pair<int, int>, 3> GetItemIdAndQuantitys() const {
        return {{{ItemID[0], Quantity[0]}, {ItemID[1], Quantity[1]}, {ItemID[2], Quantity[2]}}};
    }
};

struct StagePointRewards {
    static constexpr int StageRewardGroupNum = 25;  // on a page
    static constexpr int MaxGroupID = 7;            // the last page, which holds all that follow

    std::vector<StagePointRewardData> StagePointRewardList;
    int TotalStagePoints = 0;
    int CurSlotIndex = 0;    // how many have been reached
    int LimitPageIndex = 0;  // the last page that may be opened
    int OpenPageIndex = 0;   // how many pages before that one are all claimed

    // Takes all of a page that have been reached for claimed, on this side only.
    void SetGroupStageRewardGetState(int page);
    // Its rewards; none when the list ends before.
    std::span<const StagePointRewardData> Page(int page) const;

    void Load();  // from the tables
    void Update(const ZVRR_FriendGetStageRewardFinishList& answer);
};
