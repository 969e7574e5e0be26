// The daily challenge: one stage before noon and another after, which can be cleared once each.
#pragma once

#include "net/packets/DailyChallengePacket.h"
#include "shell/FeatureSystem.h"

class DailyChallengeSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    enum class StageStatus { Not_Clearance, Clearance };

    // The rest counts only while it is ready.
    bool Ready() const { return _ready; }
    int DailyChallengeStageId() const { return _stageId; }
    StageStatus DailyChallengeStageStatus() const { return _stageStatus; }
    // When the stage was set; a report of it names that half day.
    DateTime LastDateTime() const { return _lastDateTime; }
    // That of the morning, or of the afternoon.
    static std::string NameAt(DateTime time);

    Task<bool> SendArenaGetDataAsync(Done callback);
    // The challenge that began at that time has been won.
    Task<bool> SendArenaGetRewardAsync(int stageId, DateTime time, int fpmt, int stageAp,
                                       PacketCallback<ZVRR_DailyChallengeGetReward> callback);
    // The stage of this half day by the table, not yet cleared.
    void ReLoadDailyChallengeData();

protected:
    void Initialize() override;

private:
    void SetStage(int stageId, StageStatus status);

    DailyChallengePacket _dailyChallengePacket;
    int _stageId = 0;
    StageStatus _stageStatus = StageStatus::Not_Clearance;
    DateTime _lastDateTime;
    bool _ready = false;
};
