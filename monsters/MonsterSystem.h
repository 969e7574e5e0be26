// The player's monsters: loads them, takes in new ones and answers questions about them. Nobody else changes
// the roster.
//
//     if (!monsters->CheckMonsterBagEnough(10)) return ShowBagFull();
#pragma once

#include "app/FeatureSystem.h"
#include "net/packets/MonsterPacket.h"
#include "net/records/Shop.h"

class MonsterSystem : public FeatureSystem {
public:
    static constexpr int MaxMonsterStar = 5;

    // ---- loading. The roster comes first: teams, steps and worn equipment belong to the monsters that it
    // makes.
    Task<bool> SendGetMonsterListPacket(Done callback, bool isLoading);
    Task<bool> SendGetStrengthenList(Done callback, bool isLoading);

    // ---- new monsters; one with a number that is taken replaces the other, with all it had
    void ReplaceMonsters(const std::vector<ZVSequenceList>& monsters);
    void AddMonsterInPacket(const ZVCachaponRewardList& drawn);

    // ---- questions
    std::vector<std::shared_ptr<UserMonsterDataModel>> GetUserMonsters() const;
    std::shared_ptr<UserMonsterDataModel> GetMonsterBySequenceId(int sequenceId) const;  // or none
    int UserMonsterCount() const { return int(User().UserMonsters.Count()); }
    // Whether so many more fit in.
    bool CheckMonsterBagEnough(int count) const {
        return User().MonsterBagSize >= UserMonsterCount() + count;
    }
    // Whether there are two or more of that form.
    bool CheckSameOccupationMonster(int monsterId, int occupationId, int rarityId) const;

    // ---- every form ever owned; each is an icon that the player may use
    void AddMonsterHistory(int monsterId, int occupationId, int rarityId);
    std::vector<std::string> MonsterHistorys() const;

private:
    using Purpose = MonsterPacket::NetSysEvt;
    void TakeRoster(const ZVRR_MonsterList& answer);
    void ReplaceMonster(const ZVSequenceList& monster, bool cachapon);

    MonsterPacket m_MonsterPacket;
};
