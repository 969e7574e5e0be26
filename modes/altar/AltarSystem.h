// The five altars and their soul stones. Each altar has five stages a day, fought in their order with the
// team of its door; a lost one ends the run, until a candle lights the altar again. What they give
// strengthens its stone, which helps in every battle.
//
//     co_await altars->UpdateChallengeStatusAsync();
//     if (altars->GetAltarStageDataSet(door).ChallengeStatus.HasCompleted) ...
#pragma once

#include <array>

#include "battle/BattleSetting.h"
#include "battle/ModeTeam.h"
#include "net/packets/AltarPacket.h"
#include "shell/FeatureSystem.h"

class AltarSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    using AltarType = BattleSetting::AltarType;
    static constexpr std::array kAltars = {BattleSetting::Sun_Door, BattleSetting::Cloud_Door,
                                           BattleSetting::Wind_Door, BattleSetting::Thunder_Door,
                                           BattleSetting::Rain_Door};

    static std::optional<ModeTeam> Team(AltarType altarType);  // none: there is no such altar
    // All raise ArgumentException for such.
    Task<bool> SendGetAltarBattleTeamAsync(AltarType altarType, Done callback, bool isLoading);
    // Saves the team as it stands in the player's record.
    Task<bool> SendAltarBattleTeamSetAsync(AltarType altarType, Done callback, bool isLoading);
    void ReplaceUserAltarBattleTeam(AltarType altarType, int point, int sequenceId, bool isInBattle);

    // ---- the day's stages, as they were last asked for
    static constexpr int MaxChallengeChances = 1, RestoreItemCost = 1;
    struct ChallengeStatus {
        std::optional<ZVAltarList> LastSuccessStage, LastNotInvolvedStage;  // the latter: the next one
        bool IsStageFailed = false, HasInvolved = false, HasCompleted = false;
        int ChallengeChancesRemain = 0;
        bool HasEnded() const { return HasCompleted || IsStageFailed; }
    };
    struct AltarStageDataSet {
        std::vector<ZVAltarList> StageDatas;  // in their order
        struct ChallengeStatus ChallengeStatus;
    };
    Task<bool> UpdateChallengeStatusAsync(Done callback = {});
    // The same for whoever needs the answer itself.
    Task<bool> GetAltarStageListAsync(PacketCallback<ZVRR_GetAltarStageList> callback, bool isLoading);
    // By altar; empty until the first list has come.
    const std::map<AltarType, AltarStageDataSet>& StageDataSets() const { return _stageSets; }
    const AltarStageDataSet& GetAltarStageDataSet(AltarType type) const;  // raises KeyNotFoundException
    const ZVAltarList* GetAltarStageData(int altarId) const;              // or none
    const ZVAltarList& GetStage(int altarId) const;                       // raises KeyNotFoundException
    // The door's next stage, as far as is known or after asking anew: none when all are won or one is lost.
    std::optional<ZVAltarList> GetNextAvailableAltarStage(AltarType altarType) const;
    Task<std::optional<ZVAltarList>> GetNextAvailableAltarStageAsync(AltarType altarType);
    // Nothing happens when there is no next stage.
    void StartAltarBattle(AltarType altarType);
    Task<bool> SendGetAltarStageRewardAsync(int altarId, bool won, std::string activeDay,
                                            PacketCallback<ZVRR_GetAltarReward> callback, bool isLoading) {
        using Result = AltarPacket::AltarStageResult;
        return _altarPacket.GetAltarReward(altarId, won ? Result::Success : Result::Failed,
                                           std::move(activeDay), std::move(callback), isLoading);
    }
    // Lights an altar again for a candle. The server may find that it still burns; then it takes none.
    Task<bool> RefreshStageList(AltarType altarType, PacketCallback<ZVRR_GetAltarStageRefresh> callback,
                                bool isLoading);
    // Whether another day has begun since the stages were asked for.
    bool CheckDateSpan() const;
    // Tells the player that it has.
    static Task<> OpenTimeSpanMessagePop();

    // ---- soul stones
    static constexpr int MaxSoulStoneLevel = 50, CloverItemId = 709;
    struct SoulStoneData {
        int StoneItemId, StageRestoreItemId;
        int FeatureId, FeatureEffectsId;  // interface texts
        std::string StageNameId;          // the altar's name, a data text
    };
    static const SoulStoneData& GetSoulStoneData(AltarType type);
    int StoneLevel(AltarType type) const;  // 0 until they have come
    // Asks for the levels and leaves what is known as it is.
    Task<bool> SendGetSoulStoneListAsync(PacketCallback<ZVRR_GetSoulStoneList> callback, bool isLoading) {
        return _altarPacket.GetSoulStoneList(std::move(callback), isLoading);
    }
    // Asks for the levels, unless they are known.
    Task<bool> UpdateSoulStoneDatas(bool isLoading);
    using Upgraded = std::function<void(int errorCode, bool success)>;
    // From the stone's level to the next. What it costs is gone once the server has answered, also when the
    // stone stays as it was.
    Task<bool> SendUpgradeSoulStoneAsync(AltarType stoneType, int cloverAmount, Upgraded callback);
    // What clovers add to the chance, 0 to 1.
    static float GetCloverOddsBonus(int cloverAmount);

    // The text that names one of an altar's five stages, from 1.
    static int GetStageOrderStringDbId(int order) { return 2624 + order; }

private:
    bool SetStages(const std::vector<ZVAltarList>& stages);
    void SetStones(const std::vector<ZVSoulStoneList>& stones);

    AltarPacket _altarPacket;
    std::map<AltarType, AltarStageDataSet> _stageSets;
    std::optional<ZVSoulStoneList> _stones;
    DateTime _lastTime;  // of the stages
};
