// Another player, as the friend screens show one.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/state/SimpleMonsterData.h"

struct FriendData {
    int64_t UserId = 0;
    std::string Name, HeadMarkId;
    int HeadFrameId = 0;
    int64_t TimeTicks = 0;  // of the last request
    int GameStage = 0, AvgLevel = 0, LastRank = 0;
    std::vector<SimpleMonsterData> SupportMonsters;
    int RecommendStatus = 0;    // the day's gift to this friend: 1 sent
    int RecommendedStatus = 0;  // the day's gift from this friend: 1 waits, 2 collected

    explicit FriendData(ZVFriendList row);
    explicit FriendData(ZVFriendDetailList row);

private:
    template <class Row>
    void Read(Row& row);
};

// Screens hold on to the friends that they show.
using FriendList = std::vector<std::shared_ptr<FriendData>>;
