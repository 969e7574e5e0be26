#include "monsters/MonsterSystem.h"

#include "data/tables/GameTables.h"
#include "data/tables/Texts.h"
#include "economy/ItemSystem.h"
#include "engine/core/Format.h"

// ---------------------------------------------------------------- loading

Task<bool> MonsterSystem::SendGetMonsterListPacket(Done callback, bool isLoading) {
    return m_MonsterPacket.SendGetMonsterListPacket(
        Receive<ZVRR_MonsterList>([this](const auto& answer) { TakeRoster(answer); }, std::move(callback)),
        isLoading);
}

void MonsterSystem::TakeRoster(const ZVRR_MonsterList& answer) {
    UserDataModel& user = User();
    user.UserMonsters.Clear();
    for (const ZVMonsterList& m : answer._DataList) {
        auto monster =
            user.ReplaceMonster({.key = {m._SequenceId, m._MonsterId, m._RarityId, m._OccupationId},
                                 .level = m._Level,
                                 .star = m._Star,
                                 .sizeScale = m._SizeScale,
                                 .myFavourite = m._MyFavourite == 1,
                                 .favour = {m._FavorabilityLevel, m._FavorabilityExp, m._HaveReward == 1},
                                 .equipList = m._EquipList});
        if (monster && m._VocationSkillId) monster->SelectSkill(m._VocationSkillId);
    }
}

Task<bool> MonsterSystem::SendGetStrengthenList(Done callback, bool isLoading) {
    auto apply = [this](const ZVRR_MonsterStrengthenList& answer) {
        for (const auto& [sequenceId, strengthenId] : answer._DataList)
            if (auto monster = GetMonsterBySequenceId(sequenceId)) monster->StrengthenAbility(strengthenId);
    };
    return m_MonsterPacket.SendGetStrengthenList(
        Receive<ZVRR_MonsterStrengthenList>(apply, std::move(callback), "取得強化列表錯誤:{0}"), isLoading);
}

// ---------------------------------------------------------------- new monsters

void MonsterSystem::ReplaceMonsters(const std::vector<ZVSequenceList>& monsters) {
    for (const ZVSequenceList& monster : monsters) ReplaceMonster(monster, false);
}

void MonsterSystem::AddMonsterInPacket(const ZVCachaponRewardList& drawn) {
    ReplaceMonster({drawn._SequenceId, drawn._MonsterId, drawn._RarityId, drawn._OccupationId,
                    drawn._SizeScale, drawn._Level, 0},
                   true);
}

void MonsterSystem::ReplaceMonster(const ZVSequenceList& m, bool cachapon) {
    UserDataModel& user = User();
    if (auto head =
            GameTables::Current().SelectPlayerHeadByMonster(m._MonsterId, m._OccupationId, m._RarityId)) {
        System<ItemSystem>()->ModifyUserItem(head->ItemId, 1, QuantityChange::Replace);
        // The very first monster that is drawn alone becomes the player's picture.
        if (cachapon && user.CachaponNum == 1) user.HeadMarkId = head->IconId;
    }
    user.ReplaceMonster({.key = {m._MonsterSequenceId, m._MonsterId, m._RarityId, m._OccupationId},
                         .level = m._Level,
                         .star = m._Star,
                         .sizeScale = m._SizeScale,
                         .equipList = std::vector<int>(size_t(Enum_EquipPlace::Max) - 1)});
}

// ---------------------------------------------------------------- questions

std::vector<std::shared_ptr<UserMonsterDataModel>> MonsterSystem::GetUserMonsters() const {
    std::vector<std::shared_ptr<UserMonsterDataModel>> monsters;
    for (const auto& [id, monster] : User().UserMonsters) monsters.push_back(monster);
    return monsters;
}

std::shared_ptr<UserMonsterDataModel> MonsterSystem::GetMonsterBySequenceId(int sequenceId) const {
    auto* monster = User().UserMonsters.Find(sequenceId);
    return monster ? *monster : nullptr;
}

bool MonsterSystem::CheckSameOccupationMonster(int monsterId, int occupationId, int rarityId) const {
    const auto& monsters = User().UserMonsters;
    return std::count_if(monsters.begin(), monsters.end(), [&](const auto& entry) {
               const UserMonsterDataModel& m = *entry.second;
               return m.MonsterId == monsterId && m.OccupationId == occupationId && m.RarityId == rarityId;
           }) > 1;
}

// ---------------------------------------------------------------- history

void MonsterSystem::AddMonsterHistory(int monsterId, int occupationId, int rarityId) {
    User().UserMonsterHistory.Add({monsterId, occupationId, rarityId},
                                  Format("{0}-{1}{2}", monsterId, occupationId, "_MonsterIcon"));
}

std::vector<std::string> MonsterSystem::MonsterHistorys() const {
    std::vector<std::string> icons;
    for (const auto& [form, icon] : User().UserMonsterHistory) icons.push_back(icon);
    return icons;
}
