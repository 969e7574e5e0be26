// Errands on which monsters are away. Everybody sees on the monsters themselves who is
// (UserMonsterDataModel::SendType); they fight in no team.
//
//     for (auto& errand : co_await errands->GetAllDispatchDataAsync()) ...
#pragma once

#include "data/tables/Dispatches.h"
#include "modes/dispatch/DispatchDataModel.h"
#include "net/packets/SendPacket.h"
#include "shell/FeatureSystem.h"
#include "social/friends/FriendData.h"

class SendSystem : public FeatureSystem {
public:
    using Errand = std::shared_ptr<DispatchDataModel>;
    std::vector<LoginLoad> LoginLoads() override;

    // Those that have somebody, as the server lists them.
    const OrderedMap<int, Errand>& Errands() const { return m_AllDispatchDataBySendId; }
    Errand Find(int sendId) const;
    std::vector<ZVSendList> SendDatas() const;  // the same, as the protocol tells them
    Task<std::vector<Errand>> GetAllDispatchDataAsync();
    Task<bool> SendGetListAsync(Done callback = {}, bool isLoading = true);

    // ---- choosing: a monster that goes somewhere else leaves its old errand
    Task<bool> SendSetAsync(std::vector<ZVSendSetList> choices, Done callback);
    // Marks it, for everybody who lists monsters.
    static void SetSendIsBattle(UserMonsterDataModel& monster, UserMonsterDataModel::SendState state) {
        monster.SendType = state;
    }
    // Who fights in the main line, defends in the arena or is away already stays.
    static bool MayGo(const UserMonsterDataModel& monster);
    static void StrongestFirst(std::vector<std::shared_ptr<UserMonsterDataModel>>& monsters);
    // Friends who may help today, who has come farthest first.
    Task<FriendList> GetAvailableFriendListAsync();
    int MonstersOut() const;  // of MaxSendRoleNum
    Task<bool> SendLimitUpAsync(SendLimitCostDataModel cost, Done callback);

    // ---- going and coming back; what it costs is taken, and what is brought given
    struct Price {
        OrderedMap<int, int> items;  // item and quantity
        int Total() const;
        bool Affordable() const;  // with something left
    };
    Price StartPrice(const std::vector<int>& sendIds) const;
    Task<bool> SendStarAsync(std::vector<int> sendIds, Done callback);
    using Claimed = std::function<void(int errorCode, const std::shared_ptr<ZVRR_SendGetReward>& answer)>;
    Task<bool> SendGetRewardAsync(std::vector<int> sendIds, Claimed callback);
    Task<bool> SendSpeedFinishAsync(SendSpeedUpCostDataModel cost, int sendId, Done callback);
    Task<bool> SendGiveUpAsync(int sendId, Done callback);

protected:
    void Initialize() override;

private:
    void Hold(const std::vector<ZVSendList>& errands);
    void Choose(const ZVSendSetList& choice);
    void MarkMonsters();
    void RemindOfReturn();
    Task<> LightDotAt(DateTime time);

    void ForgetHelpers() { m_AvailableFriendList.reset(); }

    SendPacket m_SendPacket;
    OrderedMap<int, Errand> m_AllDispatchDataBySendId;
    std::optional<FriendList> m_AvailableFriendList;
    DateTime _nextReturn;
};
