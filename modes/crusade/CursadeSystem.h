// The crusade: twice a day the server deals every player new stages, some to fight alone and some with the
// monsters of friends.
#pragma once

#include "net/packets/CursadePacket.h"
#include "shell/FeatureSystem.h"
#include "social/friends/FriendData.h"

enum class Enum_CursadeType { Single = 1, Friend };
enum class Enum_CursadeDifficulty { Easy = 1, Normal, Hard, Hell };

struct CursadeMenuDeta {
    int Stage_ID = 0;
    Enum_CursadeDifficulty Difficulty = Enum_CursadeDifficulty::Easy;
    Enum_CursadeType Type = Enum_CursadeType::Single;
    int Order = 0;
    std::vector<int> Cursade_Reward_ItemID, Cursade_Reward_Item_Count;
    std::vector<bool> Cursade_Reward_Chance;  // of the same rewards: whether they are not certain
    int DoubleScale = 0;                      // of the rewards, daily between the two times
    TimeSpan DailyDoubleStart, DailyDoubleEnd;
    bool IsClearToday = false;

    bool RewardDouble_Statememt() const;  // whether it gives that now
};

class CursadeSystem : public FeatureSystem {
public:
    std::vector<LoginLoad> LoginLoads() override;
    std::vector<CursadeMenuDeta> DailyCursadeList_Single, DailyCursadeList_Friend;
    bool bReGetStageList = false;  // the lists are out of date
    bool IsDealt(int stageId) const;
    std::vector<int64_t> CanHelpFriendIDList;  // who can still help today

    const CursadeMenuDeta* GetCursadeData(int stageId) const;  // of either list, or none
    const std::vector<CursadeMenuDeta>& GetCursadeMenuDeta(Enum_CursadeType type) const;

    Enum_CursadeType Cur_CursadeType = Enum_CursadeType::Friend;  // last fought, or refreshed

    Task<bool> GetCursadeStageList(bool isLoading);
    Task<bool> GetCanHelpFriendList(bool isLoading);
    // For other stages of that kind: pays for them and fetches them. The first time each half-day is free.
    Task<bool> RefreshCursadeStageList(Enum_CursadeType type);
    static int RefreshPrice(int refreshes) { return 20 * refreshes; }  // after so many

    // ---- a battle, with up to two friends
    static constexpr int kPointsAFriend = 5;
    void StartCursadeBattle(int StageID, Enum_CursadeType type, const FriendList& helpers = {});
    int FriendPoint = 0;  // what the battle under way may earn with the friends who help
    // Tells how a battle ended (1 won, 2 lost) and shows it.
    Task<bool> GetCursadeRewardRequest(int StageID, int Ans, int64_t Friend1_ID, int64_t Friend2_ID,
                                       Done callback = {});

protected:
    void Initialize() override;

private:
    void OnTimeUpdate() { bReGetStageList = true; }
    void SetStages(const ZVRR_DareGetStageList& answer);
    void TakeReward(const ZVRR_DareGetReward& answer);

    CursadePacket _cursadePacket;
};
