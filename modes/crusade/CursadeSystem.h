// The crusade: twice a day the server deals every player new stages, some to fight alone and some with the
// monsters of friends.
#pragma once

#include "app/FeatureSystem.h"
#include "net/packets/CursadePacket.h"

enum class Enum_CursadeType { Single = 1, Friend };
enum class Enum_CursadeDifficulty { Easy = 1, Normal, Hard, Hell };

struct CursadeMenuDeta {
    int Stage_ID = 0;
    Enum_CursadeDifficulty Difficulty = Enum_CursadeDifficulty::Easy;
    Enum_CursadeType Type = Enum_CursadeType::Single;
    int Order = 0;
    std::vector<int> Cursade_Reward_ItemID, Cursade_Reward_Item_Count;
    std::vector<bool> Cursade_Reward_Chance;       // of the same rewards: whether they are not certain
    int DoubleScale = 0;                           // of the rewards, daily between the two times
    std::string DailyDoubleStart, DailyDoubleEnd;  // "HH:mm:ss fff"
    bool IsClearToday = false;
};

class CursadeSystem : public FeatureSystem {
public:
    std::vector<CursadeMenuDeta> DailyCursadeList_Single, DailyCursadeList_Friend;
    bool bReGetStageList = false;              // the lists are out of date
    std::vector<int64_t> CanHelpFriendIDList;  // who can still help today

    Task<bool> GetCursadeStageList(bool isLoading);
    Task<bool> GetCanHelpFriendList(bool isLoading);

protected:
    void Initialize() override;

private:
    void OnTimeUpdate() { bReGetStageList = true; }
    void SetStages(const ZVRR_DareGetStageList& answer);

    CursadePacket _cursadePacket;
};
