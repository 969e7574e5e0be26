#include "social/friends/SocialSystem.h"

#include "engine/core/Format.h"
#include "framework/ZVDebugMsg.h"

// Whether there is something to apply; developers are told when there isn't.
template <class Answer>
static bool Arrived(int errorCode, const std::shared_ptr<Answer>& answer, std::string_view note) {
    if (errorCode == 0 && answer) return true;
    ZVDebugMsg::CustomDebugLog(Format(note, errorCode), "red");
    return false;
}

// A handler may ask again and wait for that answer: those are told the next time.
void SocialSystem::TellReturn(bool applied) {
    auto waiting = std::exchange(OnSocialRequstReturn, {});
    if (applied) waiting();
}

// ---------------------------------------------------------------- lists

Task<bool> SocialSystem::UpdateMyFriendList(bool bLoading) {
    return m_friendPacket.GetMyFriendList(
        [this](int errorCode, const std::shared_ptr<ZVRR_FriendGetList>& answer) {
            if (!Arrived(errorCode, answer, "好友清單取得錯誤 錯誤碼:{0}")) return TellReturn(false);
            DailySendGiftCount = answer->_DailySendGiftCount;
            DailyGetGiftCount = answer->_DailyGetGiftCount;
            MyFriendList.clear();
            for (auto& row : answer->_DataList) MyFriendList.push_back(std::make_shared<FriendData>(row));
            std::stable_sort(MyFriendList.begin(), MyFriendList.end(), [](auto& a, auto& b) {
                return std::pair(a->TimeTicks, a->AvgLevel) > std::pair(b->TimeTicks, b->AvgLevel);
            });
            TellReturn(true);
        },
        bLoading);
}

Task<bool> SocialSystem::UpdateWaitCheckList(bool bLoading) {
    return m_friendPacket.GetFriendWaitList(
        [this](int errorCode, const std::shared_ptr<ZVRR_FriendGetWaitList>& answer) {
            if (!Arrived(errorCode, answer, "待審清單取得錯誤 錯誤碼:{0}")) return TellReturn(false);
            WaitCheckList.clear();
            for (auto& row : answer->_DataList) {
                bool isFriend = std::any_of(MyFriendList.begin(), MyFriendList.end(),
                                            [&](auto& other) { return other->UserId == row._FriendUserId; });
                if (!isFriend) WaitCheckList.push_back(std::make_shared<FriendData>(row));
            }
            CheckWaitList();
            TellReturn(true);
        },
        bLoading);
}

// ---------------------------------------------------------------- what friends give

Task<bool> SocialSystem::CheckOfflineReward(bool bLoading) {
    return m_friendPacket.CheckReward(
        [this](int errorCode, const std::shared_ptr<ZVRR_FriendGetRewardList>& answer) {
            bool arrived = Arrived(errorCode, answer, "查詢離線收益錯誤 錯誤碼:{0}");
            OffLineCount = arrived ? int(answer->_DataList.size()) : 0;
        },
        bLoading);
}

Task<bool> SocialSystem::GetFriendLoveInfo(PacketCallback<ZVRR_FriendGetLoveInfo> callback, bool bLoadMask) {
    return m_friendPacket.GetFriendLoveInfo(
        [callback = std::move(callback)](int errorCode,
                                         const std::shared_ptr<ZVRR_FriendGetLoveInfo>& answer) {
            if (errorCode == 0 && answer) {
                User().FriendLoveCount = answer->_RewardCount;
                User().NextLoveRewardTick = answer->_NextLoveRewardTick;
            }
            if (callback) callback(errorCode, answer);
        },
        bLoadMask);
}

Task<bool> SocialSystem::UpdateStagePointRewardList(Done callback, bool bLoadMask) {
    return m_friendPacket.GetAlreadyGetRewardList(
        [this, callback = std::move(callback)](
            int errorCode, const std::shared_ptr<ZVRR_FriendGetStageRewardFinishList>& answer) {
            if (errorCode != 0 || !answer) return;
            Update(*answer);
            if (callback) callback(0);
        },
        bLoadMask);
}

// ---------------------------------------------------------------- what the player lends

Task<bool> SocialSystem::GetSupportTeam() {
    return m_friendPacket.GetSupportFriendTeam(
        [this](int errorCode, const std::shared_ptr<ZVRR_FriendGetSupportTeam>& answer) {
            if (!Arrived(errorCode, answer, "取得支援魔物錯誤 錯誤碼:{0}")) return TellReturn(false);
            SetSupportTeam(*answer);
            SetDot(Enum_RedDotType::Social_Support, MonsterSequences.empty());
            TellReturn(true);
        });
}

// Its equipment stands by place, empty ones too.
static SimpleMonsterData Lent(const UserMonsterDataModel& monster) {
    SimpleMonsterData lent(User(), monster);
    lent.ArmsId = monster.Arms();
    lent.EquipDatas.clear();
    for (const auto& [place, sequence] : monster.EquipItems) {
        auto* piece = User().UserMonsterEquips.Find(sequence);
        lent.EquipDatas.push_back(piece ? ZVEnemyEquipList{(*piece)->EquipID(), (*piece)->Level}
                                        : ZVEnemyEquipList{});
    }
    return lent;
}

void SocialSystem::SetSupportTeam(const ZVRR_FriendGetSupportTeam& answer) {
    MonsterSequences.clear();
    for (int sequence : {answer._MonsterSequence1, answer._MonsterSequence2, answer._MonsterSequence3,
                         answer._MonsterSequence4, answer._MonsterSequence5})
        if (auto* monster = User().UserMonsters.Find(sequence)) MonsterSequences.push_back(Lent(**monster));
}

// ---------------------------------------------------------------- red dots

bool SocialSystem::SetDot(Enum_RedDotType dot, bool shines) {
    System<RedDotSystem>()->SetRedDot(dot, shines);
    return shines;
}
bool SocialSystem::HasOffLine() { return SetDot(Enum_RedDotType::Social_OfflineBonus, OffLineCount > 0); }
bool SocialSystem::CheckWaitList() {
    return SetDot(Enum_RedDotType::Social_WaitList, !WaitCheckList.empty());
}
bool SocialSystem::CheckGetGiftStatus() {
    return SetDot(Enum_RedDotType::Social_FriedGift,
                  std::any_of(MyFriendList.begin(), MyFriendList.end(),
                              [](auto& other) { return other->RecommendedStatus == 1; }));
}
