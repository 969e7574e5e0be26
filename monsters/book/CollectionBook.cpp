// What the monster service knows of the collection book.
#include "data/tables/CollectionBook.h"

#include "economy/ItemSystem.h"
#include "monsters/MonsterSystem.h"
#include "shell/RedDotSystem.h"

// Starts with all dots off and lights them again from the two reward lists, so it must run after
// any change to those lists for the dots to be right.
void MonsterSystem::UpdateArmRedDotState() {
    for (auto& [arms, waits] : ArmRedDots) waits = false;
    auto light = [&](int bookRarityId) {
        for (const auto& tab : SelectIllustratedBookArmsByBookId(bookRarityId))
            if (auto dot = ArmRedDots.find(tab.Arms); dot != ArmRedDots.end()) dot->second = true;
    };
    for (const auto& [group, status] : BookGroupRewards)
        if (status == RewardWaits) light(group);
    // These entries name no group; the table row leads to it. An entry without a row lights
    // nothing.
    for (const auto& [monster, occupation, rarity, status] : BookOccupationRewards)
        if (status == RewardWaits)
            if (auto row = SelectIllustratedBookOccupation(monster, occupation, rarity))
                light(row->IllustratedBookRarityId);
}

Task<bool> MonsterSystem::SendGetBookRewardList(Done callback, bool isLoading) {
    auto apply = [this](const ZVRR_IllustratedBookGetList& answer) {
        // Both lists are replaced as a whole before the dots are worked out from them.
        BookGroupRewards = answer._BookRarityDataList;
        BookOccupationRewards = answer._BookOccupationDataList;
        UpdateArmRedDotState();
    };
    return m_illustratedBookPacket.GetBookList(
        Receive<ZVRR_IllustratedBookGetList>(apply, std::move(callback), "取得圖鑑獎勵狀態表錯誤:{0}"),
        isLoading);
}

// Takes the rewards and marks the state with that key as claimed.
template <class TAnswer, class State>
static auto TakeReward(std::vector<State>& states, State claimed, auto... key) {
    // The claimed state and its keys are copied, but states is held by reference until the answer
    // comes, so it must be a list that lives as long as the service, not a local one.
    return [=, &states](const TAnswer& answer) {
        // All keys have to match. For an occupation reward these are monster, occupation and
        // rarity together, so the same monster at another rarity keeps its own state.
        auto it = std::ranges::find_if(
            states, [&](const State& state) { return ((state.*key == claimed.*key) && ...); });
        // A reward without an entry yet gets one, so that later lookups find it claimed rather
        // than not collected.
        if (it == states.end())
            states.push_back(claimed);
        else
            *it = claimed;
        System<ItemSystem>()->ReceiveRewards(answer.Rewards());
    };
}

Task<bool> MonsterSystem::GetRarityBookReward(int BookRID,
                                              PacketCallback<ZVRR_IllustratedBookRarityGetReward> callback) {
    using Answer = ZVRR_IllustratedBookRarityGetReward;
    using State = ZVIllustratedRarityBookList;
    auto take =
        TakeReward<Answer>(BookGroupRewards, State{BookRID, RewardClaimed}, &State::_IllustratedBookRarityId);
    return m_illustratedBookPacket.GetReward(
        BookRID, Receive<Answer>(take, std::move(callback), "領取圖鑑稀有度獎勵:{0}"));
}

Task<bool> MonsterSystem::GetArmsBookReward(int BookAID,
                                            PacketCallback<ZVRR_IllustratedBookArmsGetReward> callback) {
    using Answer = ZVRR_IllustratedBookArmsGetReward;
    using State = ZVIllustratedBookArmsList;
    auto take =
        TakeReward<Answer>(BookArmsRewards, State{BookAID, RewardClaimed}, &State::_IllustratedBookArmsId);
    return m_illustratedBookPacket.GetArmsReward(
        BookAID, Receive<Answer>(take, std::move(callback), "領取圖鑑職系獎勵錯誤:{0}"));
}

Task<bool> MonsterSystem::GetOccupationBookReward(
    int MonsterID, int OccupationID, int RarityID,
    PacketCallback<ZVRR_IllustratedBookOccupationGetReward> callback) {
    using Answer = ZVRR_IllustratedBookOccupationGetReward;
    using State = ZVIllustratedBookOccupationList;
    // The values stand in the order of the state's fields, with the status last; the member
    // pointers name the three that identify it.
    auto take =
        TakeReward<Answer>(BookOccupationRewards, State{MonsterID, OccupationID, RarityID, RewardClaimed},
                           &State::_MonsterId, &State::_OccupationId, &State::_RarityId);
    return m_illustratedBookPacket.GetOccupationReward(
        MonsterID, OccupationID, RarityID,
        Receive<Answer>(take, std::move(callback), "領取圖鑑職業獎勵錯誤:{0}"));
}

int MonsterSystem::GetBookStatus(int MonsterID, int OccupationID, int RarityID) const {
    for (const auto& entry : BookOccupationRewards)
        if (entry._MonsterId == MonsterID && entry._OccupationId == OccupationID &&
            entry._RarityId == RarityID)
            return entry._Status;
    // The list needn't hold every entry of the book; one that is absent counts as not collected.
    return NotCollected;
}

int MonsterSystem::GetBookGroupStatus(int BookRID) const {
    auto it =
        std::ranges::find(BookGroupRewards, BookRID, &ZVIllustratedRarityBookList::_IllustratedBookRarityId);
    return it == BookGroupRewards.end() ? NotCollected : it->_Status;
}

Enum_RedDotType MonsterSystem::GetMapEnumbyID(int ArmsID, int RairtyID) {
    constexpr int kRarities = 3;
    if (RairtyID < 1 || RairtyID > kRarities) return Enum_RedDotType::Set_MF_Career1_N;
    // Classes 3, 4 and 5 become 1, 2 and 3, class 7 becomes 4, and all others share 0.
    int career = ArmsID == 7 ? 4 : ArmsID >= 3 && ArmsID <= 5 ? ArmsID - 2 : 0;
    // Relies on three consecutive enum values per career, from rarity 3 down to 1. Class 4 at
    // rarity 2 gives 2 * 3 + 3 - 2 = 7 places after Set_MF_Career1_UR.
    return Enum_RedDotType(int(Enum_RedDotType::Set_MF_Career1_UR) + career * kRarities + kRarities -
                           RairtyID);
}
