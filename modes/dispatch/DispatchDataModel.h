// An errand as the screens show it: where it leads, whom it asks for, who goes, and what may be found.
#pragma once

#include <array>

#include "data/tables/Dispatches.h"
#include "engine/core/DateTime.h"
#include "net/records/Dispatch.h"

struct DispatchMonsterDataModel {
    int Arms = 0;                                         // the class that the place asks for
    int SequenceId = 0, MonsterId = 0, OccupationId = 0;  // 0: nobody
};
struct DispatchRewardDataModel {
    int ItemId = 0, Quantity = 0;
    float Chance = 0;  // 0.25 is a quarter
};

struct DispatchDataModel {
    enum class State { Preparing, Dispatching, Finished };

    int SendId = 0, LandId = 0;
    TimeSpan SearchTime;
    DateTime FinishTime;  // 0 ticks: they haven't set out
    std::array<DispatchMonsterDataModel, 2> Monsters;
    std::array<int, 2> SequenceIds() const { return {Monsters[0].SequenceId, Monsters[1].SequenceId}; }
    int64_t FriendId = 0;
    std::array<DispatchRewardDataModel, 6> RewardPreviews;
    int SearchId = 0;  // what was found

    DispatchDataModel() = default;
    // Raises KeyNotFoundException when the tables have no such errand.
    explicit DispatchDataModel(const ZVSendList& sendList);
    // As the protocol tells it: ZVSendList(errand).
    explicit operator ZVSendList() const;
    // By the game's clock, which goes on.
    State CurrentState() const;
    // The second place opens with a hard stage.
    bool IsOpen(size_t place) const;
    // With those who are chosen, as the server will reckon it.
    ErrandCompany Company() const;
    int Minutes() const;
    std::array<float, 3> Chances() const;
    // What a place shows while it is empty: whom it asks for, or a lock.
    std::string PictureOf(size_t place) const;
    std::string LandName() const;  // in the language that is chosen now
    static int LandOf(int stage) { return (stage - 1) / 50 + 101; }
};
