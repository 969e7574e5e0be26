// The grail, which all players of a server fill together. Its tasks have a goal for everyone and a share for
// each; who has done that share when the goal is reached can claim the reward, once.
#pragma once

#include "data/tables/Tasks.h"
#include "net/packets/ItemPacket.h"
#include "shell/FeatureSystem.h"

class GrailSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    using GrailTask = std::shared_ptr<GrailTaskDataModel>;

    const std::vector<GrailTask>& GrailTasks() const { return grailTasks; }
    const std::vector<int>& RewardHistory() const { return rewardHistory; }  // claimed tasks
    int ServerCount() const { return serverCount; }
    int PersonalCount() const { return personalCount; }

    Task<bool> SendGetGrailCountAsync(PacketCallback<ZVRR_GetGrailCount> callback);
    Task<bool> SendGetGrailHistoryAsync(PacketCallback<ZVRR_GetGrailHistory> callback);
    // The rewards are the player's when it ends.
    Task<bool> SendGetGrailRewardAsync(int rewardId);
    // What can be claimed comes first, what was claimed last.
    void UpdateGrailTasks();

protected:
    void Initialize() override;

private:
    void CheckReddot();
    void SetCounts(const ZVRR_GetGrailCount& answer);
    void SetHistory(const ZVRR_GetGrailHistory& answer);

    ItemPacket m_ItemPacket;
    std::vector<GrailTask> grailTasks;
    std::vector<int> rewardHistory;
    int serverCount = 0, personalCount = 0;
};
