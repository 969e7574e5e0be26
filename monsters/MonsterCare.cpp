// What the player gives monsters up for, and gives them: farewells, new beginnings, room and treats.
#include "data/tables/Modes.h"
#include "economy/ItemSystem.h"
#include "economy/items/MessageGetItemPop.h"
#include "monsters/MonsterSystem.h"
#include "social/friends/SocialSystem.h"

static std::vector<ZVItemList> Items(const RewardItems& rewards) {
    std::vector<ZVItemList> items;
    for (const auto& [itemId, quantity] : rewards) items.push_back({itemId, quantity});
    return items;
}

// ---------------------------------------------------------------- farewells

static void Leave(UserDataModel::Team& team, int sequenceId) {
    // Remove changes the team, so the places are collected first and taken out after the loop over
    // it has ended.
    std::vector<int> places;
    for (const auto& [place, member] : team)
        if (member == sequenceId) places.push_back(place);
    for (int place : places) team.Remove(place);
}

// Takes the monster out of the player's teams from both sides: the marks it carries itself, and
// the places that hold its SequenceId. Changing one side alone would leave the two in
// disagreement.
void MonsterSystem::LeaveTeams(UserMonsterDataModel& monster) {
    UserDataModel& user = User();
    TeamsChanged(monster);
    for (int team = 1; team <= int(user.UserMosterTeams.size()); ++team) {
        monster.RemoveMonsterBattle(team);
        monster.RemoveHellMonsterBattle(team);
    }
    monster.IsArenaAtkBattle = monster.IsArenaDefBattle = monster.IsMagicTowerBattle = false;
    for (auto mark : UserMonsterDataModel::AltarMarks) monster.*mark = false;
    auto leave = [&](UserDataModel::Team& team) { Leave(team, monster.SequenceId); };
    for (auto* teams : {&user.UserMosterTeams, &user.UserHellMonsterTeams, &user.UserAltarMonsterTeams})
        std::ranges::for_each(*teams, leave);
    for (auto* team :
         {&user.UserArenaAtkMonsterTeam, &user.UserArenaDefMonsterTeam, &user.UserMagicTowerMonsterTeam})
        leave(*team);
}

// Frees the altars that the monster's present class may not enter, and leaves its other teams
// alone. One index ties three things together: mark i, team i and the altar with number i + 1, so
// mark 0 is checked against altar 1.
void MonsterSystem::LeaveAltars(UserMonsterDataModel& monster) {
    for (size_t i = 0; i < UserMonsterDataModel::AltarMarks.size(); ++i) {
        auto door = SelectAltarDefine(int(i) + 1);
        // An altar without a row sets no limit here, so the monster keeps its place.
        if (!door || door->Admits(monster.Arms())) continue;
        monster.*UserMonsterDataModel::AltarMarks[i] = false;
        Leave(User().UserAltarMonsterTeams[i], monster.SequenceId);
    }
}

// Its equipment goes back into the bag.
void MonsterSystem::RemoveMonster(int sequenceId) {
    UserDataModel& user = User();
    auto monster = GetMonsterBySequenceId(sequenceId);
    if (!monster) return;
    // A piece counts as worn while its EquipMonsterSeqID names a monster, so the link must be
    // cleared when the monster goes.
    for (const auto& [place, equipSeqID] : monster->EquipItems)
        if (auto* piece = user.UserMonsterEquips.Find(equipSeqID)) (*piece)->EquipMonsterSeqID = 0;
    LeaveTeams(*monster);
    // SocialSystem keeps its own records by sequence id, and this monster's must go too.
    std::erase_if(System<SocialSystem>()->MonsterSequences,
                  [=](const SimpleMonsterData& lent) { return lent.Sequence == sequenceId; });
    // Comes last, because the steps above still work on the monster's data.
    user.UserMonsters.Remove(sequenceId);
}

Task<bool> MonsterSystem::SendMonsterSalePacket(std::vector<int> sequenceIds, const Farewell& farewell,
                                                Enum_ConvertPayType saleType,
                                                PacketCallback<ZVRR_MonsterSaleReward> callback) {
    // The price is worked out before sending and captured by value, as are the ids, since the
    // answer may arrive after the caller's farewell has ended.
    auto apply = [this, sequenceIds, price = Items(farewell.Price())](const ZVRR_MonsterSaleReward& answer) {
        System<ItemSystem>()->ModifyUserItems(price, QuantityChange::Less);
        for (int id : sequenceIds) RemoveMonster(id);
        System<ItemSystem>()->ModifyUserItems(answer._DataList, QuantityChange::Add);
    };
    return m_MonsterPacket.SendMonsterSalePacket(sequenceIds, saleType,
                                                 Receive<ZVRR_MonsterSaleReward>(apply, std::move(callback)));
}

// ---------------------------------------------------------------- new beginnings

Task<bool> MonsterSystem::SendMonsterRestitutePacket(std::vector<int> sequenceIds,
                                                     const MonsterDecomposeLDataModel& price,
                                                     PacketCallback<ZVRR_MonsterSaleReward> callback) {
    // Copies the price row and the ids, because the answer comes later than the call.
    auto apply = [=, this](const ZVRR_MonsterSaleReward& answer) {
        auto items = System<ItemSystem>();
        // Below stage kRestitutionCosts nothing is charged; the stage is read when the answer
        // arrives.
        if (User().GameStage() >= kRestitutionCosts)
            items->ModifyUserItem(price.NeedItem, price.NeedQuantity, QuantityChange::Less);
        items->ModifyUserItems(answer._DataList, QuantityChange::Add);
        for (int id : sequenceIds) {
            auto monster = GetMonsterBySequenceId(id);
            if (!monster) continue;
            // The level falls back to 1 and the star stays: a monster of level 30 with 3 stars
            // gets the values of level 1 with 3 stars.
            auto young = StatsOf(*monster, 1, monster->Star);
            if (!young) return false;
            monster->LevelUpdate(*young);
            monster->RemoveStrengthens(monster->Strengthens().StrengthenCount());
            TeamsChanged(*monster);
            MonsterLeveledUp(monster);
        }
        return true;
    };
    return m_MonsterPacket.SendMonsterRestitutePacket(
        sequenceIds, Restitute, Receive<ZVRR_MonsterSaleReward>(apply, std::move(callback)));
}

// ---------------------------------------------------------------- room

Task<bool> MonsterSystem::SendMonsterBagAdd(int itemType, Done callback) {
    // Any other itemType is charged as diamonds; ExpansionBackpackPop sends 1 or 2.
    constexpr int kWithGold = 1;
    auto apply = [withGold = itemType == kWithGold](const ZVRR_ReturnSpace&) {
        // Must be read before the size grows, as rows are keyed by the new size: from 50 with a
        // step of 5, the row for 55 sets the price, and then the size becomes 55.
        auto price = SelectMonsterBackpackExpansion(User().MonsterBagSize + kRoomStep);
        if (!price) return false;
        System<ItemSystem>()->ModifyUserItem(withGold ? kSoulGold : kDiamondBalls,
                                             withGold ? price->Quantity1 : price->Quantity2,
                                             QuantityChange::Less);
        User().MonsterBagSize += kRoomStep;
        return true;
    };
    return m_MonsterPacket.SendMonsterBagAdd(
        itemType,
        Receive<ZVRR_ReturnSpace>(apply, std::move(callback), PacketError(Purpose::MONSTER_BAG_ADD)));
}

// ---------------------------------------------------------------- treats

Task<bool> MonsterSystem::SendMonsterFavorUp(int sequenceId, int useItemId, int useCount,
                                             PacketCallback<ZVRR_FavorabilityEvlove> callback) {
    auto apply = [this](const ZVRR_FavorabilityEvlove& answer) {
        auto monster = GetMonsterBySequenceId(answer._SequenceId);
        if (!monster) return;
        // The answer carries the new level and experience, which replace the old ones; nothing is
        // added up here.
        monster->FavorabilityLevel = answer._FavorabilityLevel;
        monster->FavorabilityExp = answer._FavorabilityExp;
        monster->HaveReward = answer._HaveReward == 1;
    };
    return m_MonsterPacket.SendMonsterFavorabilityUp(
        sequenceId, useItemId, useCount, Receive<ZVRR_FavorabilityEvlove>(apply, std::move(callback)));
}

Task<bool> MonsterSystem::GetFavorReward(int sequenceId, Done callback) {
    auto apply = [this](const ZVRR_FavorabilityReward& answer) {
        System<ItemSystem>()->ReceiveRewards(answer.Rewards());
        std::vector<int> items, counts;
        for (const auto& [item, count] : answer._ItemList) items.push_back(item), counts.push_back(count);
        // An answer without items opens no popup, but the reward still counts as taken.
        if (!items.empty()) PopRewardGet(items, counts);
        if (auto monster = GetMonsterBySequenceId(answer._SequenceId)) monster->HaveReward = false;
    };
    return m_MonsterPacket.GetMonsterFavorabilityReward(
        sequenceId, Receive<ZVRR_FavorabilityReward>(apply, std::move(callback)));
}

void MonsterSystem::PopRewardGet(const std::vector<int>& itemIDs, const std::vector<int>& Counts) {
    constexpr int kTitle = 10009, kContent = 10008;
    std::vector<ZVItemList> items;
    // Both lists run in step: a Counts shorter than itemIDs makes at throw, and surplus counts are
    // ignored.
    for (size_t i = 0; i < itemIDs.size(); ++i) items.push_back({itemIDs[i], Counts.at(i)});
    ShowReceived(items, Text(kContent), kTitle);
}
